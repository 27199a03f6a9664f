/*
 * Shows a single treasure in one of three states, not owned, owned or awakened, and leads to its
 * activation, growth and comments. update draws the whole panel from the treasure id in the
 * module's data. The buttons draw nothing themselves: activation sends a request, and the panel is
 * redrawn when the logic reports the event. Changes in the player's goods redraw just the
 * activation part, and changes of the red dots just the dots.
 */
import { fClass, FViewBinder, mmodule, type OpenData } from '#src/framework';
import { ModuleName } from '#src/game/config/ModuleName';
import { followGoods } from '#src/game/features/bag/followGoods';
import { mdisscussConst } from '#src/game/features/discuss/DisscussConst';
import { DisscussLogic } from '#src/game/features/discuss/DisscussLogic';
import { yesNo } from '#src/game/widgets/yesNo';
import { TreasureEquipDetailUIGui } from '#src/gen/gui/TreasureEquip';
import { TreasureEquipCfg, type TreasureRow } from '../../TreasureEquipCfg';
import { mtreasureEquipEvent } from '../../TreasureEquipEvent';
import { TreasureEquipLogic } from '../../TreasureEquipLogic';
import { mtreasureEquipProto } from '../../TreasureEquipProto';
import { TreasureRedDotLogic } from '../../TreasureRedDotLogic';
import { drawSections } from '../drawing';
import { TreasureEquipItemModel } from '../TreasureEquipItemModel';
import { TreasurePanelBase } from '../TreasurePanelBase';
import { announceActivation, canPayActivation, drawActivation } from './activation';

const { TREASURE_EQUIP_EVENT: EVENT } = mtreasureEquipEvent;

/** One treasure with its description, and the ways to its activation, its growth and its comments. */
@fClass('TreasureEquipDetailModule')
export class TreasureEquipDetailModule extends TreasurePanelBase<
  TreasureEquipDetailUIGui,
  OpenData<'TreasureEquipDetailModule'>
> {
  override guiCls = TreasureEquipDetailUIGui;
  override binderCls = TreasureEquipDetailBinder;
}

@fClass('TreasureEquipDetailBinder')
class TreasureEquipDetailBinder extends FViewBinder<TreasureEquipDetailModule> {
  /**
   * Looked up anew at each use, so it follows the id in the module's data. The id must exist in
   * the table, as the result is used without a check.
   */
  private get cfg(): TreasureRow {
    return TreasureEquipCfg.getBaseConfig(this.moduleData.treasureId)!;
  }

  override addEvents(): void {
    const { m_btnActive, m_btnTrain, m_disscussBtn } = this.guiComp;
    const logic = TreasureEquipLogic.instance;
    m_btnActive.onClick(() => {
      // The request goes out only if canPayActivation agrees. The panel still shows the old state
      // until TREASURE_EQUIP_ACTIVE arrives.
      if (canPayActivation(this.cfg)) mtreasureEquipProto.activateTreasureReq(this.cfg.TreasureID);
    });
    m_btnTrain.onClick(() => {
      const { treasureId } = this.moduleData;
      // Whether awakening is possible is asked at the click, so the growth panel opens by the
      // state of that moment.
      mmodule.showGuiModule(ModuleName.TreasureEquipUpgradeModule, { treasureId, awake: logic.canAwake(treasureId) });
    });
    m_disscussBtn.onClick(() =>
      DisscussLogic.instance.showDisscuss(
        this.cfg.TreasureID,
        this.cfg.TreasureName,
        mdisscussConst.DISSCUSS_FUNCTION_ID.TREASURE,
      ),
    );
    this.listen(logic, EVENT.TREASURE_EQUIP_ACTIVE, ({ modelId }) => {
      // The event can be about another treasure, which must neither redraw this panel nor be
      // announced under this treasure's name.
      if (modelId !== this.cfg.TreasureID) return;
      this.update(this.moduleData);
      announceActivation(this.mLang.TREASURE_ACTIVE_TIP, this.cfg.TreasureName, modelId);
    });
    // These events are not filtered by treasure: a redraw from the current data is right whichever
    // one has changed.
    this.listen(
      logic,
      [EVENT.TREASURE_EQUIP_AWAKE, EVENT.TREASURE_EQUIP_UPGRADE_STAR, EVENT.TREASURE_EQUIP_UPGRADE_LEV],
      () => this.update(this.moduleData),
    );
    // The price depends on what the player holds, so it is drawn again when goods change, without
    // a redraw of the description.
    followGoods(this, () => drawActivation(this.guiComp, this.cfg));
    this.listen(
      TreasureRedDotLogic.instance,
      [EVENT.TREASURE_RED_DOT_UPADTE, EVENT.TREASURE_RED_DOT_UPADTE_SINGLE],
      this.drawDots,
    );
  }

  override update({ treasureId }: OpenData<'TreasureEquipDetailModule'>): void {
    const { m_active, m_equipItem, m_powerComp, m_list, m_lblDesc } = this.guiComp;
    const info = TreasureEquipLogic.instance.getTreasureEquipData(treasureId);
    // No data means the treasure is not owned, which gives the 'yes' side of yesNo; owned but not
    // awakened gives the other. Awakening is tested first because it overrides both.
    m_active.selectedPage = info?.awaken ? 'awake' : yesNo(!info);
    // The price of the activation matters only while the treasure is not owned.
    if (!info) drawActivation(this.guiComp, this.cfg);
    TreasureEquipItemModel.draw(m_equipItem, treasureId);
    // Power exists only for an owned treasure; otherwise the display is hidden and its title falls
    // back to 0.
    m_powerComp.visible = !!info;
    m_powerComp.title = String(info?.power ?? 0);
    drawSections(m_list, treasureId);
    m_lblDesc.text = this.cfg.TreasureDesc;
    this.drawDots();
  }

  private drawDots(): void {
    const { merge, level, star, awake } = TreasureRedDotLogic.instance.getItemRed(this.moduleData.treasureId);
    this.guiComp.m_btnActive.setRed(merge);
    // One button leads to three kinds of growth, so a single open one is enough for its dot.
    this.guiComp.m_btnTrain.setRed(level || star || awake);
  }
}
