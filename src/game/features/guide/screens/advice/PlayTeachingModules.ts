/*
 * Holds two full-screen explanations that close on their confirm button or through the emptyClose
 * option. The cross-server one also fills its reward cells from a fixed table before it is shown,
 * and opens a tip panel with text from the config.
 */
import { fClass, mmodule } from '#src/framework';
import { ITEM_ID } from '#src/game/config/ItemId';
import { ModuleName } from '#src/game/config/ModuleName';
import { CrossServerCfg } from '#src/game/features/crossserver/CrossServerCfg';
import { CompFullUIBase, type FullScreenOptions } from '#src/game/shell/CompFullUIBase';
import { mitemUtil } from '#src/game/widgets/items/ItemUtil';
import { PlayTeachingCrossUIGui, PlayTeachingSkillUIGui } from '#src/gen/gui/PlayTeaching';

const { SILVER, INGOT, XIAKE_POST, FAMOUSXIA_POST } = ITEM_ID;
/**
 * Pairs a cell's field name with an item. `as const` keeps the names literal, so `guiComp[cell]`
 * is type-checked and a renamed cell fails to compile.
 */
const REWARDS = [
  ['m_reward1', 3011001],
  ['m_reward2', SILVER],
  ['m_reward3', INGOT],
  ['m_reward4', XIAKE_POST],
  ['m_reward5', SILVER],
  ['m_reward6', INGOT],
  ['m_reward7', FAMOUSXIA_POST],
] as const;

/** Explains cross-server play at the player's first visit. */
@fClass('PlayTeachingCrossModule')
export class PlayTeachingCrossModule extends CompFullUIBase<PlayTeachingCrossUIGui> {
  override guiCls = PlayTeachingCrossUIGui;
  override defData: FullScreenOptions = { emptyClose: true };

  protected override addEvents(): void {
    const { m_btnKnow, m_btnPingDao, m_btnPaiHang } = this.guiComp;
    m_btnKnow.onClick(() => this.hide());
    m_btnPingDao.onClick(() => this.showTip(1));
    m_btnPaiHang.onClick(() => this.showTip(2));
  }

  protected override beforeShow(): void {
    // The table holds no amounts, so every cell gets the count 0.
    for (const [cell, itemId] of REWARDS) mitemUtil.setItemInfo(this.guiComp[cell], itemId, 0, false, true);
    super.beforeShow();
  }

  private showTip(id: number): void {
    // The id is the key of a config row; without that row the tip still opens, with empty text.
    const txt = CrossServerCfg.getCrossServerUnlockCfgById(id)?.Des ?? '';
    mmodule.showGuiModule(ModuleName.CrossServerTipModule, { txt });
  }
}

/** Explains skills when a hero's breakthrough opens them. */
@fClass('PlayTeachingSkillModule')
export class PlayTeachingSkillModule extends CompFullUIBase<PlayTeachingSkillUIGui> {
  override guiCls = PlayTeachingSkillUIGui;
  override defData: FullScreenOptions = { emptyClose: true };

  protected override addEvents(): void {
    this.guiComp.m_btnKnow.onClick(() => this.hide());
  }
}
