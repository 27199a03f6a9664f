import { fClass, FViewBinder, type OpenData } from '#src/framework';
import { fillWord } from '#src/game/bases/heroes/skillWords';
import { BundleName } from '#src/game/config/BundleName';
import type { Row } from '#src/game/config/GameCfg';
import { PkgBundleName } from '#src/game/config/PkgBundleName';
import { KnightSkillUIUtil } from '#src/game/features/skill/KnightSkillUIUtil';
import type { RoleInfo } from '#src/game/player/RoleInfo';
import { CompPanelUIBase, type PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { mspineUtil } from '#src/game/widgets/motion/SpineUtil';
import { mspriteUtil } from '#src/game/widgets/SpriteUtil';
import { yesNo } from '#src/game/widgets/yesNo';
import { KnightUpLevelSuccUIGui } from '#src/gen/gui/Knight';
import { mknightConst } from '../../KnightConst';
import { KnightDetailLogic } from '../../KnightDetailLogic';
import { beforeAndAfter, compareAttrs, drawComparisons, drawFights } from '../drawing';

/** The first effect of a layer, with its power in whole percent. */
function effectText({ EffectDes, SkillPower, RestorePower, SymbolValue }: Row<'skilllayer'>): string {
  const power = SkillPower || RestorePower;
  return fillWord(String(EffectDes[0] ?? ''), power ? `${Math.floor(power / 100)}%` : '', SymbolValue);
}

/** A break level is passed: the attributes before and after, and the skill it brought. */
@fClass('KnightUpLevelSuccModule')
export class KnightUpLevelSuccModule extends CompPanelUIBase<
  KnightUpLevelSuccUIGui,
  OpenData<'KnightUpLevelSuccModule'>
> {
  override guiCls = KnightUpLevelSuccUIGui;
  override binderCls = KnightUpLevelSuccBinder;
  override depLogic = KnightDetailLogic;
  override langKey = 'KNIGHT' as const;
  override defData: PanelOptions = { emptyClose: true, bgAlpha: 0.85 };
}

@fClass('KnightUpLevelSuccBinder')
class KnightUpLevelSuccBinder extends FViewBinder<KnightUpLevelSuccModule> {
  override beforeShow(): void {
    const view = this.guiComp;
    const [before, after] = beforeAndAfter(this.moduleData.roleUId);
    drawComparisons(view.m_attrList, compareAttrs(mknightConst.MAIN_ATTR_ID, before, after));
    drawFights(view, before.fight, after.fight);
    for (const tip of [view.m_fightTip1, view.m_fightTip2])
      mspriteUtil.setSpriteFrameFromPkg(PkgBundleName.Common, 'T_sj_jianl_bg2', tip.m_loaderBg);
    this.drawSkill(after);
  }

  private drawSkill({ roleId, level }: RoleInfo): void {
    const view = this.guiComp;
    const exclusive = KnightDetailLogic.instance.getKnightExclusiveSkillByLevel(roleId, level);
    const genius = KnightDetailLogic.instance.getKnightGeniusSkillByLevel(roleId, level);
    const skill = exclusive ?? genius;
    view.m_upSkillState.selectedPage = yesNo(skill);
    if (!skill) {
      const path = 'Ani/KnightLevelUpAnim/ui_tuopo_guangmang';
      return mspineUtil.setSpine(BundleName.Common, path, view.m_3dloaerIcon, 'play1', true, null, 1, {
        x: 50,
        y: -50,
      });
    }
    const reached = exclusive?.skillCfg.SkillPos[1] ?? genius!.skillCfg.SkillLevel;
    view.m_lblSkillName.text = skill.skillName;
    view.m_lblSkillDesc.text = exclusive ? effectText(exclusive.skillCfg) : genius!.skillCfg.SkillDes;
    KnightSkillUIUtil.initSkillStageItem(view.m_itemSkill, reached, skill.skillIcon);
    mspineUtil.setSpine(BundleName.Common, 'Ani/IconAnim/ui_ty_guangmang', view.m_3dloaderIconAnim, 'play1');
  }
}
