/*
 * Works out what a reset of a hero gives back and what it costs. The check box decides between
 * levels alone and levels with stages. Showing the panel, returning to it and a change of the box
 * all lead to the same draw, which reads the hero and the box afresh. It passes the kind of reset,
 * the refund and the price to the ResetSheet.
 */
import { fClass, FViewBinder, type OpenData } from '#src/framework';
import { CommonCfg } from '#src/game/config/CommonCfg';
import { GLOBAL_ID } from '#src/game/config/GlobalId';
import { type ItemNum, sumItemNums, toNumbers } from '#src/game/config/ItemNum';
import type { RoleInfo } from '#src/game/player/RoleInfo';
import { CompPanelUIBase } from '#src/game/shell/CompPanelUIBase';
import { KnightResetUIGui } from '#src/gen/gui/Knight';
import { UI_EVENT } from '#src/uikit';
import { mknightConst } from '../../KnightConst';
import { KnightDetailLogic } from '../../KnightDetailLogic';
import { KnightStageCfg } from '../../KnightStageCfg';
import { RoleCfg } from '../../RoleCfg';
import { heroOf } from '../drawing';
import { ResetSheet } from './ResetSheet';

const EXPLANATION = 1;

/** Stages that the hero came with cost nothing. */
function priceOf({ roleId, level, breakLv }: RoleInfo, withStages: boolean): ItemNum {
  // The first entry holds the hero level from which a reset costs something, then the item and its
  // count.
  const [from = 0, itemId = 0, num = 0] = CommonCfg.getGlobalNumbers(GLOBAL_ID.KNIGHT_RESET)[0] ?? [];
  // If the hero has no row in the table, its own stage stands in, so no stage counts as gained.
  const gained = withStages && breakLv > (RoleCfg.getRoleCfg(roleId)?.InitLayerID ?? breakLv);
  const [stageItem, extra = 0] = gained ? toNumbers(KnightStageCfg.getKnightStageCfg(breakLv)?.ResetCost ?? '') : [];
  // Below the starting level this part of the price is nothing.
  const base = level >= from ? { itemId, num } : { itemId: 0, num: 0 };
  // The total is counted in the stage's item. A base of 50 and 30 more for the stage make 80, and
  // a hero below the starting level pays just the 30.
  return stageItem ? { itemId: stageItem, num: base.num + extra } : base;
}

/** With what the hero has consumed beyond the table's costs. */
const stageRefund = ({ roleId, breakLv, consumeItems }: RoleInfo): ItemNum[] => [
  ...KnightDetailLogic.instance.getRoleStageItemCost(roleId, breakLv),
  ...consumeItems.map(({ cfgId, num }) => ({ itemId: cfgId, num })),
];

/** Takes back a hero's levels and, with the box ticked, the stages. */
@fClass('KnightResetModule')
export class KnightResetModule extends CompPanelUIBase<KnightResetUIGui, OpenData<'KnightResetModule'>> {
  override guiCls = KnightResetUIGui;
  override binderCls = KnightResetBinder;
  override depLogic = KnightDetailLogic;
}

@fClass('KnightResetBinder')
class KnightResetBinder extends FViewBinder<KnightResetModule> {
  private sheet!: ResetSheet;

  override initViews(): void {
    this.sheet = new ResetSheet(this.module, EXPLANATION);
    this.guiComp.m_checkBox.on(UI_EVENT.STATUS_CHANGED, () => this.draw());
  }

  override beforeShow(): void {
    // A hero of the first level has only stages to give back.
    this.guiComp.m_checkBox.selected = heroOf(this.moduleData.roleUId).level <= 1;
    this.draw();
  }

  override onBeVisible(): void {
    // The hero may have changed while the panel was out of sight.
    this.draw();
  }

  private draw(): void {
    const { LEVEL, STAGE } = mknightConst.KNIGHT_RESET_TYPE;
    const hero = heroOf(this.moduleData.roleUId);
    const withStages = this.guiComp.m_checkBox.selected;
    // Levels are given back in both kinds of reset; the stages only add to this list.
    const refund = KnightDetailLogic.instance.getRoleLevelItemCost(hero.roleId, hero.level);
    if (withStages) refund.push(...stageRefund(hero));
    // Levels and stages may give back the same item, so the joined list goes through sumItemNums
    // before it is shown.
    this.sheet.draw(withStages ? STAGE : LEVEL, sumItemNums(refund), priceOf(hero, withStages));
  }
}
