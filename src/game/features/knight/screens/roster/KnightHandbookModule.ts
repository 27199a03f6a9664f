/*
 * Shows a hero as he would be at his highest stage, whether or not the player owns him, and lets
 * the player step through the list handed over on opening. showAt is the centre: update and the
 * two arrows go through it, and it fixes the index that roleId and preview derive from. Attributes
 * come from a preview that may not be there yet, so the page is drawn without them and filled in
 * when the preview event arrives.
 */
import { fClass, FViewBinder, mmodule, mstring, type OpenData } from '#src/framework';
import { KnightSheet } from '#src/game/bases/heroes/KnightSheet';
import { BundleName } from '#src/game/config/BundleName';
import { CommonCfg } from '#src/game/config/CommonCfg';
import { mcommonConst } from '#src/game/config/CommonConst';
import { ModuleName } from '#src/game/config/ModuleName';
import { PkgBundleName } from '#src/game/config/PkgBundleName';
import { muser } from '#src/game/player/UserData';
import { CompPanelUIBase, type PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { mroleUtil } from '#src/game/widgets/heroes/RoleUtil';
import { mspineUtil } from '#src/game/widgets/motion/SpineUtil';
import { mspriteUtil } from '#src/game/widgets/SpriteUtil';
import { KnightHBookUIGui } from '#src/gen/gui/Knight';
import { mknightConst } from '../../KnightConst';
import { KnightDetailLogic } from '../../KnightDetailLogic';
import { mknightEvent } from '../../KnightEvent';
import { mknightProto } from '../../KnightProto';
import { KnightStageCfg } from '../../KnightStageCfg';
import { ownSkillLevel } from '../../ownSkills';
import { RoleCfg } from '../../RoleCfg';
import { setRed } from '#src/game/widgets/setRed';
import { HeroVoice } from '#src/game/bases/heroes/HeroVoice';

const PLAIN_TITLE_BG = 'T_yj_bg_name_dadz';

/** Any hero of the game, at the highest level. */
@fClass('KnightHandbookModule')
export class KnightHandbookModule extends CompPanelUIBase<KnightHBookUIGui, OpenData<'KnightHandbookModule'>> {
  override guiCls = KnightHBookUIGui;
  override binderCls = KnightHandbookBinder;
  override langKey = 'KNIGHT' as const;
  override defData: PanelOptions = { showBack: true };
}

@fClass('KnightHandbookBinder')
class KnightHandbookBinder extends FViewBinder<KnightHandbookModule> {
  private readonly voice = new HeroVoice();
  private sheet!: KnightSheet;
  /**
   * A position in campArray. showAt alone changes it, and roleId relies on its being in range.
   */
  private index = 0;

  private get roleId(): number {
    return this.moduleData.campArray[this.index]!.RoleID;
  }
  /**
   * Empty until the data for this hero has arrived, so each user of it has to cope with none.
   */
  private get preview() {
    return KnightDetailLogic.instance.getKnightMaxLevelPreviewInfo(this.roleId);
  }

  override initViews(): void {
    this.sheet = new KnightSheet(this.guiComp, skillIndex => {
      // A click on a skill does nothing until the preview is there, since the skill page needs its
      // roleInfo.
      const roleInfo = this.preview?.roleInfo;
      if (roleInfo) mmodule.showGuiModule(ModuleName.SkillGeniusInfoModule, { roleInfo, skillIndex, isNotRole: true });
    });
  }

  override addEvents(): void {
    const { m_btnLast, m_btnNext, m_clickNode, m_btnAttr, m_btnRecord } = this.guiComp;
    const { HB_REW_GETED, KNIGHT_MAX_LEVEL_PREVIEW } = mknightEvent.KNIGHT_EVENT;
    // No check of the ends is needed here, as showAt clamps the index.
    m_btnLast.onClick(() => this.showAt(this.index - 1));
    m_btnNext.onClick(() => this.showAt(this.index + 1));
    m_clickNode.onClick(() => this.voice.play(this.roleId, true));
    m_btnAttr.onClick(() => this.openAttrs());
    m_btnRecord.onClick(() => mmodule.showGuiModule(ModuleName.KnightIntroductionUIModule, { roleId: this.roleId }));
    this.listen(KnightDetailLogic.instance, HB_REW_GETED, this.updateRecordRed);
    this.listen(KnightDetailLogic.instance, KNIGHT_MAX_LEVEL_PREVIEW, this.updateAttrs);
  }

  override update({ roleId, campArray }: OpenData<'KnightHandbookModule'>): void {
    // A hero missing from the list gives -1, which showAt turns into 0, so the first hero is
    // shown.
    this.showAt(campArray.findIndex(role => role.RoleID === roleId));
  }

  override onHide(): void {
    this.voice.stop();
  }

  private showAt(index: number): void {
    const last = this.moduleData.campArray.length - 1;
    // With five heroes, -1 becomes 0 and 5 becomes 4. The list must not be empty: last would then
    // be -1 and roleId would have no entry to read.
    this.index = Math.min(Math.max(index, 0), last);
    this.guiComp.m_btnLast.visible = this.index > 0;
    this.guiComp.m_btnNext.visible = this.index < last;
    this.drawHero();
    this.updateRecordRed();
    this.updateAttrs();
    // Asked for only when nothing is held, so paging back to a hero whose preview is known sends
    // no request. The answer reaches updateAttrs through the event bound in addEvents.
    if (!this.preview) mknightProto.toKnightMaxLevelPreviewReq(this.roleId);
  }

  private drawHero(): void {
    const { guiComp: view, roleId } = this;
    const { RoleName, InitLayerID, Position, Quality } = RoleCfg.getRoleCfg(roleId)!;
    // Positions with an entry show a title icon on their own background; the others get the plain
    // background and a text instead.
    const title = mknightConst.KNIGHT_POSITION_INFO[Position];
    mroleUtil.setRoleQualityLayerInfo(view.m_quality, InitLayerID);
    view.m_nameLabel.text = RoleName;
    view.m_compLabel.text = RoleCfg.getRoleFactionByRoleId(roleId)?.FactionsName ?? '';
    mspriteUtil.setSpriteFrameFromPkg(PkgBundleName.Common, title?.titleBg ?? PLAIN_TITLE_BG, view.m_loaderTittleBg);
    view.m_loaderTittleIcon.visible = !!title;
    if (title) mspriteUtil.setSpriteFrameFromPkg(PkgBundleName.Common, title.titleIcon, view.m_loaderTittleIcon);
    view.m_lblPosition.text = title ? '' : this.mLang.POSITION[Position as 4 | 5];

    view.m_roleBgAnim.visible = Quality >= mcommonConst.QUALITY.YELLOW;
    // The animation is set up only for heroes of yellow quality or above, the ones it is visible
    // for.
    if (view.m_roleBgAnim.visible)
      mspineUtil.setSpine(BundleName.Common, 'Ani/Recruit/huankazhanshi', view.m_roleBgAnim, 'play');
    mroleUtil.setRoleAni(view.m_role.m_3dIcon, roleId, 'RolePainting', this.module);
    mroleUtil.setRoleAnimBg(view.m_roleBg.m_3dIcon, roleId, 'RoleBack');
    this.voice.play(roleId);

    // The top stage depends on the hero's position; without a configured maximum his initial stage
    // stands in.
    const highest = KnightStageCfg.getKnightStageCfg(CommonCfg.getRoleMaxLevelByPosition(Position) ?? InitLayerID);
    // Stands for a fully grown hero, so the sheet's level text and skill levels do not depend on
    // the player's own copy. Without a stage row it falls to level 1 at the initial stage.
    const grown = { level: highest?.LevelMax ?? 1, breakLv: highest?.LayerID ?? InitLayerID };
    const levelText = mstring.replaceString(this.mLang.KNIGHT_DETAIL.LEVEL_CUR, grown.level);
    this.sheet.drawHero(roleId, levelText, skill => ownSkillLevel(grown, skill));
  }

  private updateAttrs(): void {
    // Also runs before the preview arrives, and then passes undefined to the sheet.
    this.sheet.drawAttrs(this.preview?.attrMap);
  }

  private updateRecordRed(): void {
    // Runs on every change of hero and again once a reward has been taken, as the dot belongs to
    // the hero in view.
    setRed(this.guiComp.m_btnRecord, muser.myData.hasRoleHBRewCanGet(this.roleId));
  }

  private openAttrs(): void {
    const { preview, roleId } = this;
    if (!preview) return;
    // The attribute page takes a map by group; just the hero's own group is filled here.
    const attrTypeMap = { [mknightConst.KNIGHT_ATTR_MODEL_ID.ROLE]: preview.attrMap };
    mmodule.showGuiModule(ModuleName.KnightAttrModule, { roleId, attrTypeMap });
  }
}
