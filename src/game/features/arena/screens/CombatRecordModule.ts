/*
 * Shows the arena fight records of the player and reacts to clicks on them. Requests go out
 * through `marenaProto`; their results come back as events of `ArenaLogic`, which the binder
 * listens to. A click on a record first fetches its statistics, and only the play button of that
 * view fetches the fight for the replay. Revenge skips the server round trip here and hands over
 * to `ArenaLogic.prepareFight`.
 */
import { fClass, mlang, type OpenData } from '#src/framework';
import { type ADRecord, BattleADRecordBinder, BattleADRecordModule } from '#src/game/bases/BattleADRecordModule';
import { ITEM_ID } from '#src/game/config/ItemId';
import { mbattleRecordConst } from '#src/game/features/record/BattleRecordConst';
import { mbattleRecUIUtil } from '#src/game/features/record/BattleRecUIUtil';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import { itemIconUrl } from '#src/game/widgets/items/itemIconUrl';
import { setRed } from '#src/game/widgets/setRed';
import type { BattleADRecordItemGui } from '#src/gen/gui/Lobby';
import type { ArenaRecordSC, FightbackSC, FightStatisticsSC } from '#src/gen/messages';
import { ArenaRedNode, marenaConst } from '../ArenaConst';
import { marenaEvent } from '../ArenaEvent';
import { ArenaLogic } from '../ArenaLogic';
import { marenaProto } from '../ArenaProto';
import { ArenaRedLogic } from '../ArenaRedLogic';

/** The player's attacks and defences, with statistics, replay and revenge. */
@fClass('CombatRecordModule')
export class CombatRecordModule extends BattleADRecordModule {
  /**
   * The binder class is declared further down. That works because an instance field is evaluated
   * when the module is constructed, after the whole file has been loaded.
   */
  override binderCls = CombatRecordBinder;
  override depLogic = ArenaLogic;

  protected override beforeShow(): void {
    super.beforeShow();
    // Each showing asks for fresh records of the page that is current, so the base class must have
    // done its part first.
    marenaProto.toArenaRecordReq(this.binder?.getTypeByCurPage());
  }
}

@fClass('CombatRecordBinder')
class CombatRecordBinder extends BattleADRecordBinder {
  protected override mRevengeItem = { itemId: ITEM_ID.COMBAT_COIN, num: 1 };

  override addEvents(): void {
    const { AD_RECORD, AD_REC_DATA, AD_FIGHT_DATA, UPDATE_RANK_CHANGE } = marenaEvent.UPDATE_EVENT;
    this.listen(ArenaLogic.instance, AD_RECORD, this.onGetADRecord);
    this.listen(ArenaLogic.instance, AD_REC_DATA, this.onGetADRecData);
    // Answers to the statistics request of `onClickRecord` arrive here, those to the replay
    // request on the line below.
    this.listen(ArenaLogic.instance, AD_FIGHT_DATA, this.onGetADFightData);
    // Somebody has just attacked.
    this.listen(ArenaLogic.instance, UPDATE_RANK_CHANGE, () => marenaProto.toArenaRecordReq(this.getTypeByCurPage()));
  }

  override update(data: OpenData<'CombatRecordModule'>): void {
    super.update(data);
    this.refreshDefendRed();
  }

  /** Lost defences count as seen once the screen has been open. */
  override onHide(): void {
    ArenaRedLogic.instance.clearAttackedIds();
  }

  protected override initTitle(): void {
    this.guiComp.m_compTit.text = mlang.text(marenaConst.LANG_KEY).AD_REC.TIT;
  }

  protected override setItemScore(row: BattleADRecordItemGui): void {
    row.m_compRank.icon = itemIconUrl(ITEM_ID.COMBAT_SCORE);
  }

  protected override onClickRecord({ info }: ADRecord): void {
    marenaProto.toArenaFightStatisticsReq(info.uuid);
  }

  protected override onClickRevenge(record: ADRecord): void {
    // The ticket check comes first, so without a ticket not even the toast about robots appears.
    if (ArenaLogic.instance.requireTicket()) this.revenge(record);
  }

  private revenge({ info, robot }: ADRecord): void {
    // A robot's record ends in a toast and never reaches `prepareFight`.
    if (robot === mbattleRecordConst.AD_ROBOT) mpopupUtil.toast('机器人不能复仇');
    else ArenaLogic.instance.prepareFight(info, true, this.getTypeByCurPage());
  }

  private refreshDefendRed(): void {
    const isRed = ArenaRedLogic.instance.getAttackedRed(ArenaRedNode.Arena);
    setRed(this.guiComp.m_btnDefend, isRed);
  }

  private onGetADRecord({ infos }: ArenaRecordSC): void {
    this.setRecList(infos);
  }

  private onGetADRecData({ reportId, fightRecordList }: FightStatisticsSC): void {
    // The report id is kept in the closure, so the replay asked for belongs to the statistics on
    // view, even if other records arrive meanwhile.
    const playFunc = () => marenaProto.toArenaFightBackReq(reportId);
    mbattleRecUIUtil.showBattleRecord({ fightId: reportId, dataList: fightRecordList, playFunc });
  }

  private onGetADFightData({ fightInfo }: FightbackSC): void {
    // The list is asked for again before the replay opens.
    marenaProto.toArenaRecordReq(this.getTypeByCurPage());
    mbattleRecUIUtil.showBattleByReplay(fightInfo);
  }
}
