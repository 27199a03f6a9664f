/*
 * Lets the player pick bag stacks and feed them to a worn piece as experience. updateUI builds a
 * StrongPlan from the piece and the bag; picking changes `sel` on the plan's entries, and the
 * reached level, attributes, bar and silver cost are then redrawn from the plan. The strengthen
 * button sends what is picked, and the answer leads back to updateUI. Each new plan starts without
 * a selection, so anything needed later must be saved before that.
 */
import { fClass, FViewBinder, mlang, mmodule, mstring, mtrace, type OpenData } from '#src/framework';
import { drawPiece } from '#src/game/bases/heroes/equipViews';
import { CommonCfg } from '#src/game/config/CommonCfg';
import { mcommonConst } from '#src/game/config/CommonConst';
import { GLOBAL_ID } from '#src/game/config/GlobalId';
import { ITEM_ID, ITEM_TYPE } from '#src/game/config/ItemId';
import type { ItemNum } from '#src/game/config/ItemNum';
import { ModuleName } from '#src/game/config/ModuleName';
import type { BagStack } from '#src/game/features/bag/BagConst';
import { BagLogic } from '#src/game/features/bag/BagLogic';
import { ItemCfg } from '#src/game/features/bag/ItemCfg';
import { followGoods } from '#src/game/features/bag/followGoods';
import { mknightEvent } from '#src/game/features/knight/KnightEvent';
import { muploadEvent } from '#src/game/shell/analytics/UploadEvent';
import { CompPanelUIBase, type PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import { setLive } from '#src/game/widgets/components/setLive';
import { growthPage } from '#src/game/widgets/growthPage';
import { attrName, attrValue } from '#src/game/widgets/heroes/attrName';
import { mitemUtil } from '#src/game/widgets/items/ItemUtil';
import { yesNo } from '#src/game/widgets/yesNo';
import {
  KnightEquipStrongUIGui,
  type KnightStrongAttrItemGui,
  type KnightStrongCostItemGui,
} from '#src/gen/gui/Knight';
import type { StrengthEquipSC } from '#src/gen/messages';
import { type UiEvent, UiTween } from '#src/uikit';
import { KnightEquipCfg } from '../../KnightEquipCfg';
import { KnightEquipLogic, type WornEquip } from '../../KnightEquipLogic';
import { mknightEquipProto } from '../../KnightEquipProto';
import { askForGrown } from '../../grownPieces';
import { type CostEntry, StrongPlan } from '../../StrongPlan';
import { setLight } from '../drawing';
import { pieceAttr, reportGrowth } from './growth';

const { UPDATE_STRENG_SUCCESS, TAKE_OFF_EQUIP } = mknightEvent.KNIGHT_EQUIP_EVENT;

/**
 * A bag stack with the fields the plan works on. `sel` is changed in place, from 0 up to the
 * stack's num.
 */
type Entry = BagStack & CostEntry;

const HELP_TEXT = 1;
/** Both ends of the bar's frame together. */
const BAR_INSET = 10;
const BAR_TIME = 0.2;

/**
 * Only equipment counts here; a material of high quality is picked without this question.
 */
const isPrecious = ({ type, ItemQuality }: BagStack): boolean =>
  type === ITEM_TYPE.EQUIP && ItemQuality >= mcommonConst.QUALITY.YELLOW;

/**
 * A piece of equipment is worth the experience stored in it, a material what its config says. The
 * spread makes a new object, so picking writes `sel` there and not on the bag's own stack.
 */
function toEntry(stack: BagStack): Entry {
  const exp = stack.type === ITEM_TYPE.EQUIP ? Number(stack.extData.tExp) : ItemCfg.getItemExpByItemId(stack.itemId);
  return { ...stack, exp, sel: 0 };
}

/** Feeds materials and spare equipment to a worn piece. */
@fClass('EquipStrongModule')
export class EquipStrongModule extends CompPanelUIBase<KnightEquipStrongUIGui, OpenData<'EquipStrongModule'>> {
  override guiCls = KnightEquipStrongUIGui;
  override binderCls = EquipStrongBinder;
  override langKey = 'KNIGHT' as const;
  override defData: PanelOptions = { emptyClose: true };
}

@fClass('EquipStrongBinder')
class EquipStrongBinder extends FViewBinder<EquipStrongModule> {
  /**
   * Replaced by each updateUI. The cost list shows its entries in the same order, so a row's index
   * is also the index in aCostItemList.
   */
  private plan!: StrongPlan<Entry>;
  private attrIds: number[] = [];
  /** Silver for a point of experience. */
  private nExpRateGold = 1;
  /** Of the last request, for the report. */
  private consumed: ItemNum[] = [];

  /**
   * Looked up at each read, so after an answer it gives the data as the logic then holds it.
   */
  private get piece(): WornEquip {
    return KnightEquipLogic.instance.getEquipInfo(this.moduleData.roleUId, this.moduleData.equipUId)!;
  }
  private get texts() {
    return this.mLang.EQUIP.STRONG;
  }
  /**
   * At a rate of 2, 300 points of charged experience cost 600 silver.
   */
  private get nCurNeedGold(): number {
    return this.plan.chargedExp * this.nExpRateGold;
  }

  /**
   * The renderers read the plan only when a row is drawn. They can be set before a plan exists
   * because no list gets a row count until updateUI.
   */
  override initViews(): void {
    const { m_attrList, m_costList, m_progress } = this.guiComp;
    m_attrList.itemRenderer = (i, row) => this.attrListRenderer(row, this.attrIds[i]!);
    m_attrList.setVirtual();
    m_costList.itemRenderer = (i, row) => this.costListRenderer(row, this.plan.aCostItemList[i]!);
    m_costList.setVirtual();
    setLight(m_progress.m_compLv.m_iconEffect, false);
  }

  override updateLang(): void {
    const { m_allSelectBtn, m_strongBtn, m_lv } = this.guiComp;
    m_allSelectBtn.title = this.texts.BTN_ONE_KEY;
    m_strongBtn.title = this.texts.BTN_STRONG;
    m_lv.m_attrName.text = this.texts.ATTR_LEVEL;
  }

  override addEvents(): void {
    const { m_costList, m_allSelectBtn, m_strongBtn, m_helperBtn } = this.guiComp;
    m_costList.onClickItem(i => this.onClickCostItem(this.plan.aCostItemList[i]!));
    m_allSelectBtn.onClick(() => this.onClickOneKey());
    m_strongBtn.onClick(() => this.onClickStrong());
    m_helperBtn.onClick(() => {
      // A missing text row still opens the help, with an empty content.
      const { Title, Text = '' } = KnightEquipCfg.getEquipTexTCfg(HELP_TEXT) ?? {};
      mmodule.showGuiModule(ModuleName.CompHelperModule, { title: Title, contentArr: [Text] });
    });
    this.listen(KnightEquipLogic.instance, UPDATE_STRENG_SUCCESS, this.onStrongSucc);
    // A change of goods redraws only the silver part; the stacks and the selection stay as they
    // are until the next updateUI.
    followGoods(this, this.updateGoldCost);
    // The screen only makes sense for a worn piece, so it closes once its own piece is among those
    // taken off.
    this.listen(KnightEquipLogic.instance, TAKE_OFF_EQUIP, ({ equipUIds }) => {
      if (equipUIds.includes(this.moduleData.equipUId)) this.module.hide();
    });
  }

  override update(): void {
    // The rate must be there before updateUI, which ends by drawing the silver cost.
    this.nExpRateGold = CommonCfg.getGlobalNumber(GLOBAL_ID.STRENG_EXO_COIN);
    // The bar animates from its present width, so without this it would start from where the last
    // piece left it.
    this.guiComp.m_progress.m_compLv.m_iconBar.width = 0;
    this.updateUI();
  }

  // ---- drawing ----

  private updateUI(): void {
    const { m_equipItem, m_tipName, m_costList, m_emptyTip, m_allSelectBtn, m_strongBtn } = this.guiComp;
    const entries = KnightEquipLogic.instance.getStongCostList().map(toEntry);
    // Has to precede the setting of numItems and the drawing of the levels, since both read the
    // new plan.
    this.plan = new StrongPlan(this.piece, entries);
    drawPiece(m_equipItem, this.piece, m_tipName);
    m_emptyTip.visible = !entries.length;
    m_strongBtn.title = this.plan.isMax ? this.texts.LEVEL_MAX : this.texts.BTN_STRONG;
    // At the highest level both buttons are switched off; their handlers check isMax for
    // themselves as well.
    for (const button of [m_allSelectBtn, m_strongBtn]) setLive(button, !this.plan.isMax);
    m_costList.reset();
    m_costList.numItems = entries.length;
    this.updateToLevelBySelCost();
  }

  /**
   * Redraws everything that depends on the selection, and is the last step both of a new plan and
   * of every change in picking.
   */
  private updateToLevelBySelCost(): void {
    this.updateAttr();
    this.updateProgressAttr();
    this.updateGoldCost();
  }

  private updateAttr(): void {
    const { m_lv, m_attrList } = this.guiComp;
    const { isMax, reachedLv } = this.plan;
    // The attributes to list come from the row of the level the selection would reach. Without
    // such a row the levels are still drawn, but the list keeps its former content.
    const row = KnightEquipCfg.strongRow(this.piece.equipId, reachedLv);
    m_lv.m_attrValue1.text = String(this.piece.sLv);
    m_lv.m_attrValue2.text = String(reachedLv);
    m_lv.m_noState.selectedPage = isMax ? 'v2' : 'no';
    if (!row) return mtrace.error('not find attr info!!!');
    this.attrIds = row.StrengthAttr.map(([id]) => id);
    m_attrList.numItems = this.attrIds.length;
  }

  private attrListRenderer(row: KnightStrongAttrItemGui, id: number): void {
    row.m_attrName.text = attrName(id);
    // Both columns use the same formula with a different level. If the piece is at 10 and the
    // selection reaches 12, the left value is for 10 and the right one for 12; growthPage then
    // compares the finished texts.
    const [now, next] = [this.piece.sLv, this.plan.reachedLv].map(sLv =>
      attrValue(id, pieceAttr(this.piece, id, { sLv })),
    );
    [row.m_attrValue1.text, row.m_attrValue2.text] = [now!, next!];
    row.m_noState.selectedPage = growthPage(now!, next!);
  }

  private updateProgressAttr(): void {
    const { m_compLv, m_beforeLv, m_afterLv } = this.guiComp.m_progress;
    const { m_title, m_iconBg, m_iconBeforeExp, m_iconBar } = m_compLv;
    const { isMax, nToLv, progress } = this.plan;
    const { before, picked, whole } = progress;
    const { ATTR_LEVEL, LEVEL_MAX } = this.texts;
    // With a background 210 wide, 200 remain after the inset. For whole 1000, before 300 and
    // picked 900, the old part is 60 wide and the new part is cut to the remaining 700, so 140,
    // while the title shows 1200/1000 uncut.
    const widthOf = (exp: number) => ((m_iconBg.width - BAR_INSET) * exp) / whole;
    m_title.text = `${before + picked}/${whole}`;
    // The bar spans the step up to nToLv: for 11 the ends read 10 and 11. At the highest level
    // there is no further step, so the left end shows nToLv itself.
    m_beforeLv.text = `${ATTR_LEVEL}：${isMax ? nToLv : nToLv - 1}`;
    m_afterLv.text = `${ATTR_LEVEL}：${isMax ? LEVEL_MAX : nToLv}`;
    m_iconBeforeExp.width = widthOf(before);
    // The picked part begins where the old part ends, so the old part's width must be set first.
    m_iconBar.x = m_iconBeforeExp.x + m_iconBeforeExp.width;
    // The room for the picked part may have shrunk since the last drawing. Cutting the present
    // width first keeps the animation from starting beyond the frame.
    m_iconBar.width = Math.min(m_iconBar.width, widthOf(whole - before));
    // Quick picks would otherwise leave two animations writing the same width.
    UiTween.killOf(m_iconBar);
    UiTween.to(m_iconBar.width, widthOf(Math.min(picked, whole - before)), BAR_TIME).setTarget(
      m_iconBar,
      (width: number) => (m_iconBar.width = width),
    );
  }

  /**
   * Called after picking and also when goods change, so the mark for too little silver follows
   * both the price and the purse.
   */
  private updateGoldCost(): void {
    const { m_costGold, m_goldLessState } = this.guiComp;
    m_costGold.text = mstring.numFormat(this.nCurNeedGold);
    m_goldLessState.selectedPage = yesNo(!this.checkGoldEnough());
  }

  private checkGoldEnough(): boolean {
    return BagLogic.instance.checkItemEnough(ITEM_ID.SILVER, this.nCurNeedGold);
  }

  private costListRenderer({ m_iconMask: { m_item, m_reduceBtn } }: KnightStrongCostItemGui, entry: Entry): void {
    m_item.closeItemPreview();
    mitemUtil.setItemInfo(m_item, entry.itemId, entry.num, false, false, entry.extData);
    // Comes after setItemInfo, which is given the plain number. With 3 of 20 picked the label
    // reads 3/20.
    if (entry.sel) m_item.m_lbl_title.text = `${entry.sel}/${entry.num}`;
    m_reduceBtn.visible = entry.sel > 0;
    m_reduceBtn.setClick((event: UiEvent) => {
      // Without this the click would go on to the list, whose handler picks one unit, and so undo
      // the removal.
      event.stop();
      this.changeSelCostItem([[entry, -1]]);
    });
  }

  // ---- picking ----

  private changeSelCostItem(changes: Iterable<readonly [Entry, number]>): void {
    for (const [entry, by] of changes) {
      // Keeps the selection between 0 and the size of the stack: 4 of 5 picked plus 3 more gives
      // 5.
      entry.sel = Math.max(0, Math.min(entry.num, entry.sel + by));
      // Finds the row by object identity, so the entries must come from the present plan and not
      // be copies.
      this.guiComp.m_costList.refresh(this.plan.aCostItemList.indexOf(entry));
    }
    this.updateToLevelBySelCost();
  }

  /** Asks first where grown or good equipment is among them. */
  private pick(units: ReadonlyMap<Entry, number>): void {
    const yesFunc = () => this.changeSelCostItem(units);
    // A true result means the question has been taken over there and yesFunc waits for its answer.
    // The question about quality is then skipped, so the player is asked once at most.
    if (askForGrown([...units.keys()], yesFunc)) return;
    if ([...units.keys()].some(isPrecious)) mpopupUtil.alert({ msg: this.texts.TIP_HIGH_QUALITY, yesFunc });
    else yesFunc();
  }

  /**
   * One unit for each click. The check looks at the experience before the pick, so the last unit
   * may overshoot: with room for 500 and 450 picked, a unit of 100 is still accepted, and only the
   * next click is refused.
   */
  private onClickCostItem(entry: Entry): void {
    const { isMax, room, totExp } = this.plan;
    if (isMax) mpopupUtil.toast(this.texts.TIP_LEVEL_MAX);
    else if (totExp >= room || entry.sel >= entry.num) mpopupUtil.toast(this.texts.TIP_COST_SEL_MAX);
    else this.pick(new Map([[entry, 1]]));
  }

  private onClickOneKey(): void {
    const { isMax, room, totExp } = this.plan;
    if (isMax) return mpopupUtil.toast(this.texts.TIP_LEVEL_MAX);
    if (totExp >= room) return mpopupUtil.toast(this.texts.TIP_COST_SEL_MAX);
    const units = this.plan.calculateSelByNeedExp();
    // An empty result beside an existing selection is no error and passes without a message. Only
    // when nothing is picked and nothing can be added does the player hear that there is no
    // material.
    if (units.size || totExp) this.pick(units);
    else mpopupUtil.toast(this.texts.TIP_NO_COST);
  }

  // ---- strengthening ----

  private onClickStrong(): void {
    // Checks from the most basic obstacle on: highest level, nothing picked, too little silver.
    // Each ends with its own message, and no request goes out.
    const { isMax, totExp, picked } = this.plan;
    if (isMax) return mpopupUtil.toast(this.texts.TIP_HAD_MAX_LEVEL);
    if (totExp <= 0) return mpopupUtil.toast(this.texts.TIP_NOT_SELECT_COST);
    if (!this.checkGoldEnough())
      return mpopupUtil.toast(
        mstring.replaceString(mlang.text('COMMON').NOT_ENOUGH, ItemCfg.getItemCfgById(ITEM_ID.SILVER)?.ItemName),
      );
    const { roleUId, equipUId } = this.moduleData;
    // Kept now because the answer rebuilds the plan, after which the selection is gone.
    this.consumed = picked.map(({ itemId, sel }) => ({ itemId, num: sel }));
    // The field equipUId of each cost carries the uuid of the stack, for materials as well as for
    // equipment.
    mknightEquipProto.strengthEquipReq(
      roleUId,
      equipUId,
      picked.map(({ uuid, sel }) => ({ equipUId: uuid, num: sel })),
    );
  }

  private onStrongSucc({ equipUId }: StrengthEquipSC): void {
    // The late answer about another piece has taken materials, too.
    this.updateUI();
    // For another piece the redrawn list is enough; the gleam and the report belong to the piece
    // in view.
    if (equipUId !== this.moduleData.equipUId) return;
    this.showLightEffect();
    reportGrowth(this.piece, muploadEvent.EQUIP.ENHANCE, this.consumed);
    this.consumed = [];
  }

  private showLightEffect(): void {
    const { m_lightState, m_iconEffect } = this.guiComp.m_progress.m_compLv;
    m_lightState.selectedPage = 'yes';
    setLight(m_iconEffect, true);
  }
}
