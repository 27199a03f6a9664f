/*
 * Shows a skill's step from an old level to a new one, as the result of a level-up or as a
 * preview. The texts are filled from the levels in the module data and not from the hero's current
 * skill, so a step that has not been taken can be drawn as well. After that the title is chosen
 * and the result animation is played. A preview gets a still picture, while a result gets a sound
 * and an animated title.
 */
import { fClass, FViewBinder, mstring, type OpenData } from '#src/framework';
import { layerWords } from '#src/game/bases/heroes/skillWords';
import { PkgBundleName } from '#src/game/config/PkgBundleName';
import { SoundId } from '#src/game/config/SoundConst';
import { RoleCfg } from '#src/game/features/knight/RoleCfg';
import { muser } from '#src/game/player/UserData';
import { AudioLogic } from '#src/game/shell/AudioLogic';
import { CompPanelUIBase, type PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { showIcon } from '#src/game/widgets/heroes/PersonalUtil';
import { mroleUtil } from '#src/game/widgets/heroes/RoleUtil';
import { mspineUtil } from '#src/game/widgets/motion/SpineUtil';
import { mspriteUtil } from '#src/game/widgets/SpriteUtil';
import { KnightSkillUpgradeSuccessUIGui } from '#src/gen/gui/Knight';
import type { FightSkillUp } from '#src/gen/messages';
import { UiPackage } from '#src/uikit';
import { KnightSkillBreakUtil } from '../../KnightSkillBreakUtil';
import { KnightSkillCfg } from '../../KnightSkillCfg';
import { playIntoLoop } from '../drawing';

const TITLE = 'Ani/KnightEquipUpStarAnim/piaoti_tyfx_sxcg';

/** A skill's step from one level to the next: as a result, or after a fight as a preview. */
@fClass('SkillUpgradeSuccessModule')
export class SkillUpgradeSuccessModule extends CompPanelUIBase<
  KnightSkillUpgradeSuccessUIGui,
  OpenData<'SkillUpgradeSuccessModule'>
> {
  override guiCls = KnightSkillUpgradeSuccessUIGui;
  override binderCls = SkillUpgradeSuccessBinder;
  override isMoment = true;
  override langKey = 'KNIGHT' as const;
  override defData: PanelOptions = { emptyClose: true, bgAlpha: 0.9 };
}

@fClass('SkillUpgradeSuccessBinder')
class SkillUpgradeSuccessBinder extends FViewBinder<SkillUpgradeSuccessModule> {
  override beforeShow(): void {
    // Without the flag the step counts as a result.
    const { skillUpInfo, isPreview = false } = this.moduleData;
    this.updateUI(skillUpInfo);
    this.drawTitle(isPreview);
    this.guiComp.m_resultAnim.play();
  }

  private updateUI({ roleUId, skillId, oLv, nLv, breakLvl }: FightSkillUp): void {
    const view = this.guiComp;
    const { SKILL_INFO, SKILL_ATTR } = this.mLang.SKILL_UPGRADE;
    const { roleId, breakLv } = muser.myData.getRoleInfoByRoleUId(roleUId)!;
    const skill = KnightSkillCfg.getSkillCfg(skillId)!;
    const layer = KnightSkillBreakUtil.getLayerCfg(skillId, breakLvl);
    const from = KnightSkillCfg.getSkillUpgradeLevelCfg(skillId, oLv);
    // The old level decides which attributes appear and in what order; the new value of each is
    // then looked up by its name.
    const before = Object.entries(KnightSkillCfg.getSkillAttrInfoByLevel(skillId, oLv, breakLvl));
    const after = KnightSkillCfg.getSkillAttrInfoByLevel(skillId, nLv, breakLvl);
    const lines = before.map(([name, value]) => mstring.replaceString(SKILL_ATTR, name, value, after[name]));
    mroleUtil.setHeadByRoleId(roleId, view.m_heroHead.m_icon, breakLv);
    showIcon(skill.SkillIcon, view.m_skill.m_icon.m_icon);
    view.m_richSkillInfo.text = mstring.replaceString(
      SKILL_INFO,
      RoleCfg.getRoleCfg(roleId)?.RoleName,
      skill.SkillName,
    );
    // There is room for two attributes: further lines are not shown, and a missing one leaves its
    // text blank.
    view.m_richAttr1.text = lines[0] ?? '';
    view.m_richAttr2.text = lines[1] ?? '';
    view.m_richSkillDesc.text = (layer && layerWords(layer)[0]) ?? '';
    // A level row marked isBreak names the starting state by LevelDesAfter instead of LevelDes.
    // The new level below uses LevelDes in either case.
    view.m_stateDsc1.text = (from?.isBreak ? from.LevelDesAfter : from?.LevelDes) ?? '';
    view.m_stateDsc2.text = KnightSkillCfg.getSkillUpgradeLevelCfg(skillId, nLv)?.LevelDes ?? '';
  }

  private drawTitle(isPreview: boolean): void {
    const { m_lblUpTip, m_txtClose, m_lblTittleTip, m_loaderTitle, m_aniNode } = this.guiComp;
    const { UP_PREVIEW, UP_STATE } = this.mLang.SKILL_UPGRADE;
    // The upgrade tip and the still picture belong to the preview, the closing hint and the
    // animation holder to the result, so exactly one pair is visible.
    m_lblUpTip.visible = m_loaderTitle.visible = isPreview;
    m_txtClose.visible = m_aniNode.visible = !isPreview;
    m_lblTittleTip.text = isPreview ? UP_PREVIEW : UP_STATE;
    // Leaves here, so a preview plays no sound and loads no title animation.
    if (isPreview) return mspriteUtil.setSpriteFrameFromPkg(PkgBundleName.Knight, 'X_ks_zt_jnksj', m_loaderTitle);
    const words = UiPackage.get(PkgBundleName.Common)!.item('X_sj_zt_jnsj')!;
    AudioLogic.instance.playById(SoundId.KNIGHT_LEVEL_UP);
    // The words can go into 'slot1' only when the skeleton exists, so the picture is requested in
    // the load callback. If it yields no frame, the slot is left as it is.
    playIntoLoop(m_aniNode, TITLE, ['start', 'idle'], figure =>
      words.pkg.picture(words, frame => frame && mspineUtil.replaceSlotBySpriteFrame(frame, figure, 'slot1')),
    );
  }
}
