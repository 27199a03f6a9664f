/*
 * Shows one of two pages in the same panel: an earning of a building with its amount, rate, time
 * limit and active treasures, or a treasure box with its text. The entry in the open data chooses
 * the page, and update hands over to drawEarning or drawBox. Showing the panel asks for the world
 * info; its answer, like a change of a building's earnings, runs update again. Nothing but the ids
 * of the listed treasures is kept here, so each redraw reads the current records.
 */
import { fClass, FViewBinder, mmodule, mstring, mtrace, type OpenData } from '#src/framework';
import { WorldTaxDetailGui } from '#src/gen/gui/World';
import { ModuleName } from '#src/game/config/ModuleName';
import { TreasureEquipCfg } from '#src/game/features/treasure/TreasureEquipCfg';
import { TreasureEquipLogic } from '#src/game/features/treasure/TreasureEquipLogic';
import { CompPanelUIBase, type PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { mitemUtil } from '#src/game/widgets/items/ItemUtil';
import { mworldConst } from '../../WorldConst';
import { mworldEvent } from '../../WorldEvent';
import { WorldLogic } from '../../WorldLogic';
import { mworldProto } from '../../WorldProto';
import { drawTreasure, rateText } from './drawEarning';

const { TAX, BOX } = mworldConst.TAX_ENTRY;

/** One earning of a building with the treasures behind it, or the building's jewellery box. */
@fClass('WorldTaxDetailModule')
export class WorldTaxDetailModule extends CompPanelUIBase<WorldTaxDetailGui, OpenData<'WorldTaxDetailModule'>> {
  override guiCls = WorldTaxDetailGui;
  override binderCls = WorldTaxDetailBinder;
  override depLogic = WorldLogic;
  override langKey = 'WORLD' as const;
  override defData: PanelOptions = { emptyClose: true };

  protected override beforeShow(): void {
    super.beforeShow();
    mworldProto.worldInfoReq();
  }
}

@fClass('WorldTaxDetailBinder')
class WorldTaxDetailBinder extends FViewBinder<WorldTaxDetailModule> {
  /**
   * Read by index in both the renderer and the click handler, so it must be filled before numItems
   * is set.
   */
  private treasureIds: number[] = [];

  override initViews(): void {
    this.guiComp.m_listTreasures.itemRenderer = (i, row) => {
      // The cell can also do without a name; here the name is switched on.
      row.m_hasName.selectedPage = 'yes';
      row.m_lblName.text = drawTreasure(row.m_buffIcon, this.treasureIds[i]!);
    };
  }

  override addEvents(): void {
    const { m_imgTaxBox, m_listTreasures } = this.guiComp;
    // The ids are read at the click, so the request is for the earning that the panel shows at
    // that time.
    m_imgTaxBox.onClick(() => mworldProto.buildTreasureEarnReq(this.moduleData.buildId, this.moduleData.profitId));
    m_listTreasures.onClickItem(i =>
      mmodule.showGuiModule(ModuleName.TreasurePerviewModule, { treasureId: this.treasureIds[i]! }),
    );
    // Since update takes no arguments and reads moduleData afresh, it serves as the handler for
    // both events whatever they carry.
    this.listen(WorldLogic.instance, [mworldEvent.UPDATE_BUILD_EARN, mworldEvent.WORLD_INFO], this.update);
  }

  override update(): void {
    // Callers may leave the entry out to get the earning page.
    const { entry = TAX } = this.moduleData;
    if (entry !== TAX && entry !== BOX) return mtrace.error('no pages!!', entry);
    // The entry doubles as the page index, so the values of TAX and BOX must stay in step with the
    // order of pages in the GUI.
    this.guiComp.m_showState.selectedIndex = entry;
    if (entry === TAX) this.drawEarning();
    else this.drawBox();
  }

  private drawEarning(): void {
    const { m_lblTitle, m_lblTaxCount, m_imgTaxIcon, m_richSpeed, m_lblTime, m_listTreasures } = this.guiComp;
    const { mapId, buildId, profitId = 0 } = this.moduleData;
    const cfg = TreasureEquipCfg.getEffectProfit(profitId);
    const record = WorldLogic.instance.getBuildProfitData(mapId, buildId, profitId);
    // Without a config row or a record the page keeps what it had; the answer to the request made
    // in beforeShow brings another try.
    if (!cfg || !record) return;
    m_lblTitle.text = cfg.ProfitName;
    m_lblTaxCount.text = String(record.itemNum);
    mitemUtil.setItemIcon(record.itemId, m_imgTaxIcon);
    m_richSpeed.text = rateText(record.speed);
    // The limit is in minutes and is split into hours and a remainder: 90 gives 1 and 30.
    m_lblTime.text = mstring.replaceString(this.mLang.MINUTE, Math.floor(record.limit / 60), record.limit % 60);
    // The order is fixed, with the activating treasure first. Treasures that are not active are
    // left out, so the list has between none and three cells.
    this.treasureIds = [cfg.ActiviteTreasureID, cfg.TreasureID1, cfg.TreasureID2].filter(id =>
      TreasureEquipLogic.instance.isTreasureActive(id),
    );
    m_listTreasures.numItems = this.treasureIds.length;
  }

  private drawBox(): void {
    const { m_lblTitle, m_boxIcon, m_lblTreasureName, m_lblDesc } = this.guiComp;
    // A missing id or level is looked up as 0, and if that finds no box the labels stay as they
    // are.
    const box = TreasureEquipCfg.getEntryBox(this.moduleData.boxId ?? 0, this.moduleData.boxLev ?? 0);
    if (!box) return;
    m_lblTitle.text = box.BoxName;
    m_lblTreasureName.text = drawTreasure(m_boxIcon, box.TreasureID);
    m_lblDesc.text = box.BoxDesc;
  }
}
