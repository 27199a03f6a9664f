/*
 * Shows the result of passing a break level: attributes and fight power before and after, and the
 * skills gained, one at a time. gains works as a queue that beforeShow fills and showNextSkill
 * empties from the front. The first skill appears with the screen, and each accepted tap on the
 * empty area brings the next. When none is left, the tap hides the panel.
 */
import { fClass, FViewBinder, type OpenData } from '#src/framework';
import { fillWord } from '#src/game/bases/heroes/skillWords';
import { BundleName } from '#src/game/config/BundleName';
import type { Row } from '#src/game/config/GameCfg';
import { PkgBundleName } from '#src/game/config/PkgBundleName';
import { KnightSkillUIUtil } from '#src/game/features/skill/KnightSkillUIUtil';
import { CompPanelUIBase, type PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { mspineUtil } from '#src/game/widgets/motion/SpineUtil';
import { mspriteUtil } from '#src/game/widgets/SpriteUtil';
import { yesNo } from '#src/game/widgets/yesNo';
import { KnightUpLevelSuccUIGui } from '#src/gen/gui/Knight';
import { mknightConst } from '../../KnightConst';
import { KnightDetailLogic } from '../../KnightDetailLogic';
import { type SkillGain, skillGains } from '../../ownSkills';
import { beforeAndAfter, compareAttrs, drawComparisons, drawFights } from '../drawing';

/** The first effect of a layer, with its power in whole percent. */
function effectText({ EffectDes, SkillPower, RestorePower, SymbolValue }: Row<'skilllayer'>): string {
  // RestorePower is used when SkillPower is 0. The power is divided by 100 and rounded down, so
  // 12550 becomes 125%. If both are 0 the word stays empty, and no 0% appears.
  const power = SkillPower || RestorePower;
  return fillWord(String(EffectDes[0] ?? ''), power ? `${Math.floor(power / 100)}%` : '', SymbolValue);
}

/** A break level is passed: the attributes before and after, and one after the other the skills it brought. */
@fClass('KnightUpLevelSuccModule')
export class KnightUpLevelSuccModule extends CompPanelUIBase<
  KnightUpLevelSuccUIGui,
  OpenData<'KnightUpLevelSuccModule'>
> {
  override guiCls = KnightUpLevelSuccUIGui;
  override binderCls = KnightUpLevelSuccBinder;
  override isMoment = true;
  override depLogic = KnightDetailLogic;
  override langKey = 'KNIGHT' as const;
  override defData: PanelOptions = { emptyClose: true, bgAlpha: 0.85 };

  protected override onClickEmptyClose(): void {
    // The order of the two tests matters. showNextSkill takes a gain off the queue, so it may run
    // only when the tap is accepted, or a skill would be skipped unseen.
    if (this.checkCanCloseByEmpty() && !this.binder?.showNextSkill()) this.hide();
  }
}

@fClass('KnightUpLevelSuccBinder')
class KnightUpLevelSuccBinder extends FViewBinder<KnightUpLevelSuccModule> {
  private gains: SkillGain[] = [];

  override beforeShow(): void {
    const view = this.guiComp;
    // The caller can pass the pair of states along. beforeAndAfter is asked for it only when
    // change is undefined.
    const { roleUId, change = beforeAndAfter(roleUId) } = this.moduleData;
    const [before, after] = change;
    drawComparisons(view.m_attrList, compareAttrs(mknightConst.MAIN_ATTR_ID, before, after));
    drawFights(view, before.fight, after.fight);
    for (const tip of [view.m_fightTip1, view.m_fightTip2])
      mspriteUtil.setSpriteFrameFromPkg(PkgBundleName.Common, 'T_sj_jianl_bg2', tip.m_loaderBg);
    this.gains = skillGains(after.roleId, before, after);
    // The length has to be read before showNextSkill takes the first gain away. With a single gain
    // it is 1 here and 0 afterwards, which would choose the page without skills.
    view.m_upSkillState.selectedPage = yesNo(this.gains.length);
    // The light effect below is for a result without any skill. Otherwise showNextSkill has
    // already started an effect of its own.
    if (this.showNextSkill()) return;
    const path = 'Ani/KnightLevelUpAnim/ui_tuopo_guangmang';
    mspineUtil.setSpine(BundleName.Common, path, view.m_3dloaerIcon, 'play1', true, null, 1, { x: 50, y: -50 });
  }

  /** False when all have been shown. */
  showNextSkill(): boolean {
    const view = this.guiComp;
    const gain = this.gains.shift();
    if (!gain) return false;
    const { skillCfg, skillName, skillIcon, reached } = gain;
    view.m_lblSkillName.text = skillName;
    // A gain can rest on two kinds of row. One carries its finished text in SkillDes, while the
    // other is a skill layer whose text effectText puts together.
    view.m_lblSkillDesc.text = 'SkillDes' in skillCfg ? skillCfg.SkillDes : effectText(skillCfg);
    KnightSkillUIUtil.initSkillStageItem(view.m_itemSkill, reached, skillIcon);
    mspineUtil.setSpine(BundleName.Common, 'Ani/IconAnim/ui_ty_guangmang', view.m_3dloaderIconAnim, 'play1');
    return true;
  }
}
