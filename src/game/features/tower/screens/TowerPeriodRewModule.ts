/*
 * Lists the stage rewards of the tower named in the open data and sends the requests to take them.
 * Each update builds the stages anew from the config and the state held by the tower logic, sorts
 * them and hands them to the shared list. A claim changes nothing here by itself; the rows move
 * when the answer fires the event that runs the update again.
 */
import { fClass, FViewBinder, type OpenData } from '#src/framework';
import { type StageReward, StageRewardList } from '#src/game/bases/StageRewardList';
import { CompPanelUIBase, type PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { type TowerPeriodRewItemGui, TowerPeriodRewUIGui } from '#src/gen/gui/Tower';
import { TowerCfg } from '../TowerCfg';
import { mtowerConst } from '../TowerConst';
import { mtowerEvent } from '../TowerEvent';
import { TowerLogic } from '../TowerLogic';
import { mtowerProto } from '../TowerProto';

/** By `REW_STATE`. */
const PAGES = ['notOver', 'canGet', 'geted'] as const;
/**
 * Gives the place in the list, while PAGES is indexed by the state number, so the two orders must
 * not be merged.
 */
const ORDER: readonly StageReward['state'][] = ['canGet', 'notOver', 'geted'];

/** A tower's stage rewards, those that can be taken first. */
@fClass('TowerPeriodRewModule')
export class TowerPeriodRewModule extends CompPanelUIBase<TowerPeriodRewUIGui, OpenData<'TowerPeriodRewModule'>> {
  override guiCls = TowerPeriodRewUIGui;
  override binderCls = TowerPeriodRewBinder;
  override depLogic = TowerLogic;
  override langKey = mtowerConst.LANG_KEY;
  override defData: PanelOptions = { emptyClose: true };
}

@fClass('TowerPeriodRewBinder')
class TowerPeriodRewBinder extends FViewBinder<TowerPeriodRewModule> {
  private list!: StageRewardList<TowerPeriodRewItemGui>;

  override initViews(): void {
    // Without a floor the request is for everything at once: it carries floor 0 and true as the
    // last argument. A single claim carries its floor and false.
    this.list = new StageRewardList(this.guiComp, floor =>
      mtowerProto.towerGetPeriodRewReq(this.moduleData.towerId, floor ?? 0, !floor),
    );
  }

  override addEvents(): void {
    this.listen(TowerLogic.instance, mtowerEvent.TOWER_PERIOD_GETREW, this.update);
  }

  override update(): void {
    const { towerId } = this.moduleData;
    const stages = TowerCfg.getTowerPeriodRewCfg(towerId).map(({ TierNumber: tier, KeyRewardID: rewardId }) => ({
      tier,
      rewardId,
      state: PAGES[TowerLogic.instance.getPeriodRewState(towerId, tier)]!,
    }));
    // With floor 22 reached and 5 already taken, the list starts 10, 15, 20, goes on with the
    // stages ahead, and puts 5 at the end. The floor decides between equal states.
    stages.sort((a, b) => ORDER.indexOf(a.state) - ORDER.indexOf(b.state) || a.tier - b.tier);
    this.list.show(stages, this.mLang);
  }
}
