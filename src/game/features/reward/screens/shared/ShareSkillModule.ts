/*
 * Shows one skill at the level and break level that the opening data names. Each update looks up
 * the skill's row and then the row of its layer, and hides the panel when either is missing.
 * Otherwise it prepares the discussion button and lets the detail view draw. The skill's row stays
 * in a field, because the button's handler needs it after the update is over.
 */
import { fClass, FViewBinder, type OpenData } from '#src/framework';
import { KnightSkillDetailUIGui } from '#src/gen/gui/Knight';
import { SkillDetailView } from '#src/game/bases/heroes/SkillDetailView';
import type { Row } from '#src/game/config/GameCfg';
import { ChatUtils } from '#src/game/features/chat/ChatUtils';
import { mdisscussConst } from '#src/game/features/discuss/DisscussConst';
import { DisscussLogic } from '#src/game/features/discuss/DisscussLogic';
import { KnightSkillCfg } from '#src/game/features/skill/KnightSkillCfg';
import { CompPanelUIBase, type PanelOptions } from '#src/game/shell/CompPanelUIBase';

/** A skill of another player's hero. */
@fClass('ShareSkillModule')
export class ShareSkillModule extends CompPanelUIBase<KnightSkillDetailUIGui, OpenData<'ShareSkillModule'>> {
  override guiCls = KnightSkillDetailUIGui;
  override binderCls = ShareSkillBinder;
  override defData: PanelOptions = { emptyClose: true, showChatBtn: false };
}

@fClass('ShareSkillBinder')
class ShareSkillBinder extends FViewBinder<ShareSkillModule> {
  private view!: SkillDetailView;
  private skillCfg: Row<'skill_main'> | null = null;

  override initViews(): void {
    this.guiComp.m_skillState.selectedPage = 'hideAll';
    this.view = new SkillDetailView(this.guiComp);
  }

  override addEvents(): void {
    this.guiComp.m_disscussBtn.onClick(this.onClickDiscuss, this);
  }

  override update({ info: { cfgId, lv, breakLv } }: OpenData<'ShareSkillModule'>): void {
    const skill = (this.skillCfg = KnightSkillCfg.getSkillCfg(cfgId));
    // A missing skill passes through `&&` as null, so the single check below covers both lookups
    // and `skill` is known to be present when it is drawn.
    const skillLayerCfg = skill && KnightSkillCfg.getSkillLayerRuleLevelCfg(skill.LayerRuleID, breakLv, false);
    // A forged hero may bring a layer that the skill does not have.
    if (!skillLayerCfg) return this.module.hide();
    ChatUtils.updateSkillDiscuss(cfgId, this.guiComp.m_disscussBtn);
    this.view.draw(skill, lv, skillLayerCfg);
  }

  private onClickDiscuss(): void {
    // The `!` relies on update having run: it sets the row and hides the panel when there is none.
    const { SkillID, SkillName } = this.skillCfg!;
    DisscussLogic.instance.showDisscuss(SkillID, SkillName, mdisscussConst.DISSCUSS_FUNCTION_ID.SKILL);
  }
}
