/*
 * Presents a single hero full screen with painting, voice, skill and short explanations on tap,
 * and for certain positions an entrance with light effects and a shaking view. The open data
 * decides what is shown; `update` redraws everything from it and may run again for another hero
 * while the screen exists. It therefore ends the previous timer and entrance before starting new
 * ones. The entrance loads its effects asynchronously, and the counter `showing` ties each of them
 * to the hero it was started for.
 */
import { fClass, FViewBinder, type JTimer, mmodule, mtrace, type OpenData } from '#src/framework';
import { HeroVoice } from '#src/game/bases/heroes/HeroVoice';
import { BundleName } from '#src/game/config/BundleName';
import { mcommonConst } from '#src/game/config/CommonConst';
import type { Row } from '#src/game/config/GameCfg';
import { ModuleName } from '#src/game/config/ModuleName';
import { PkgBundleName } from '#src/game/config/PkgBundleName';
import { mknightConst } from '#src/game/features/knight/KnightConst';
import { KnightDetailLogic } from '#src/game/features/knight/KnightDetailLogic';
import { RoleCfg } from '#src/game/features/knight/RoleCfg';
import { KnightSkillCfg } from '#src/game/features/skill/KnightSkillCfg';
import { muser } from '#src/game/player/UserData';
import { CompPanelUIBase, type PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { muiUtil } from '#src/game/shell/UIUtil';
import { mroleUtil } from '#src/game/widgets/heroes/RoleUtil';
import { mitemUtil } from '#src/game/widgets/items/ItemUtil';
import { manimUtil } from '#src/game/widgets/motion/AnimUtil';
import type { SpAniQueueStep } from '#src/game/widgets/motion/spineQueues';
import { mspineUtil } from '#src/game/widgets/motion/SpineUtil';
import { mspriteUtil } from '#src/game/widgets/SpriteUtil';
import { yesNo } from '#src/game/widgets/yesNo';
import { KnightPreviewUIGui } from '#src/gen/gui/Prop';
import { UI_EVENT, type UiObject, type UiSkeleton, UiTween } from '#src/uikit';
import { mrecruitConst } from '../RecruitConst';

/**
 * Together with the module name this identifies the effect queue, so the calls that stop it must
 * use the same key as the one that plays it.
 */
const QUEUE_KEY = 'effect';
const ENTRANCE = 'Ani/Recruit/eff_zm_chengse_01';
const RARE_ENTRANCE = 'Ani/Recruit/eff_zm_jueshi_01';
const SHAKE_PIXELS = 10;
const TIP_PADDING = 48;

/** One hero on the whole screen: just recruited, or looked at from an item. */
@fClass('RecruitRoleModule')
export class RecruitRoleModule extends CompPanelUIBase<KnightPreviewUIGui, OpenData<'RecruitRoleModule'>> {
  override guiCls = KnightPreviewUIGui;
  override binderCls = RecruitRoleBinder;
  override isMoment = true;
  override defData: PanelOptions = { emptyClose: true, showChatBtn: false };
}

@fClass('RecruitRoleBinder')
class RecruitRoleBinder extends FViewBinder<RecruitRoleModule> {
  private readonly voice = new HeroVoice();
  private skillId = 0;
  /** Counts the heroes shown, so that an effect that loads late knows it is no longer wanted. */
  private showing = 0;
  /** Closes the screen by itself. */
  private closing: JTimer | null = null;

  private get role(): Row<'role'> {
    // Looked up on every access, so the tap handlers, which are registered apart from `update`,
    // follow the hero now on show. The id must have a row in the role table.
    return RoleCfg.getRole(this.moduleData.roleId)!;
  }

  override addEvents(): void {
    // Any touch on the screen cancels the automatic closing, so a player who wants to look longer
    // can.
    this.guiComp.on(UI_EVENT.TOUCH_BEGIN, () => this.closing?.stop());
    const { m_camp, m_faction, m_roleLocation, m_roleDuty, m_skill, m_look } = this.guiComp;
    const faction = () => RoleCfg.getRoleFactionById(this.role.FactionID);
    m_camp.onClick(() => this._showTipInfo(m_camp, faction()?.CampDesc));
    m_faction.onClick(() => this._showTipInfo(m_faction, faction()?.FactionsName));
    m_roleLocation.onClick(() => this._showTipInfo(m_roleLocation, RoleCfg.getRoleText(this.role.RoleLocation)?.Text));
    m_roleDuty.onClick(() => this._showTipInfo(m_roleDuty, RoleCfg.getRoleText(this.role.RoleDuty)?.Text));
    m_skill.onClick(() => muiUtil.showSkillPreview(this.skillId));
    m_look.onClick(() =>
      mmodule.showGuiModule(ModuleName.KnightHandbookModule, { roleId: this.role.RoleID, campArray: [this.role] }),
    );
  }

  override update({ roleId, isNew, break: isBroken, preview, shownFor }: OpenData<'RecruitRoleModule'>): void {
    const view = this.guiComp;
    // Callers that know whether the hero is new say so; without that, the hero counts as new if
    // the player doesn't have it.
    view.m_stateNewHero.selectedPage = yesNo(isNew ?? !muser.myData.hasRoleByRoleId(roleId));
    view.m_groupNewHero.visible = !preview;
    view.m_groupAutoBreak.visible = !!isBroken && !preview;
    view.m_groupTip.visible = false;
    KnightDetailLogic.instance.deleteRoleShows(roleId);
    this.drawHero();
    this.drawSkill();
    this.voice.play(roleId);
    // The timer of the hero before would otherwise close the screen on this one. Without
    // `shownFor` the screen stays open.
    this.closing?.stop();
    if (shownFor) this.closing = this.module.timer.scheduleOnce(this, () => this.module.hide(), shownFor);
    // Must come before `playEntrance`, which remembers the counter that this call raises. In the
    // other order the new effects would be taken for outdated ones and stay invisible.
    this.stopEntrance();
    // Previews have no entrance, nor do positions without an entry in the light table.
    if (!preview && mrecruitConst.RECRUIT_LIGHT_POSITION[this.role.Position]) this.playEntrance();
  }

  override onHide(): void {
    this.voice.stop();
    this.stopEntrance();
  }

  override onDispose(): void {
    manimUtil.stopSpAniQueue(ModuleName.RecruitRoleModule, QUEUE_KEY);
    UiTween.killOf(this);
  }

  private drawHero(): void {
    const { guiComp: view, role } = this;
    const title = mknightConst.KNIGHT_POSITION_INFO[role.Position];
    view.m_nameLabel.text = role.RoleName;
    view.m_compLabel.text = RoleCfg.getRoleFactionById(role.FactionID)?.FactionsName ?? '';
    // Not every position has a title. Hiding the loader keeps the title of the hero before from
    // showing.
    view.m_loaderLeader.visible = !!title;
    if (title) mspriteUtil.setSpriteFrameFromPkg(PkgBundleName.Common, title.titleIcon, view.m_loaderLeader);
    mroleUtil.setCampIcon(view.m_camp.m_sign, role.RoleID);
    mroleUtil.setFactionIcon(view.m_faction.m_sign, role.RoleID);
    mroleUtil.setLocationIcon(view.m_roleLocation.m_sign, role);
    mroleUtil.setDutyIcon(view.m_roleDuty.m_sign, role);
    mroleUtil.setRoleQualityLayerInfo(view.m_iconTitle, role.InitLayerID);
    const duty = RoleCfg.getRoleText(role.RoleDuty)?.Picture;
    mspriteUtil.setSpriteFrameFromPkg(PkgBundleName.Icon, duty, view.m_loaderRoleText);

    view.m_roleBgAnim.visible = role.Quality >= mcommonConst.QUALITY.YELLOW;
    if (view.m_roleBgAnim.visible)
      mspineUtil.setSpine(BundleName.Common, 'Ani/Recruit/huankazhanshi', view.m_roleBgAnim, 'play');
    mroleUtil.setRoleAni(view.m_roleIconView.m_3dIcon, role.RoleID, 'RolePainting', this.module);
    mroleUtil.setRoleAnimBg(view.m_roleIconViewBg.m_3dIcon, role.RoleID, 'RoleBack');
  }

  private drawSkill(): void {
    const { m_skill } = this.guiComp;
    const { RoleID, SkillConfigID } = this.role;
    // A hero without a skill row gets 0, which hides the button and logs the ids, so the preview
    // can't be opened with an empty skill.
    this.skillId = KnightSkillCfg.getSkillRoleCfg(SkillConfigID)?.SkillID2 ?? 0;
    m_skill.visible = !!this.skillId;
    if (!this.skillId) return mtrace.error('no skill row for hero', RoleID, SkillConfigID);
    mitemUtil.setSkillIcon(this.skillId, m_skill.m_icon);
    mroleUtil.setSkillTypeIcon(m_skill.m_iconFlag, this.skillId, true);
  }

  private _showTipInfo(button: UiObject, text = ''): void {
    const { m_groupTip, m_iconTipBg, m_lblTip, m_tipAni } = this.guiComp;
    m_groupTip.visible = true;
    m_lblTip.text = text;
    // Measured after the text is set, since the background follows its width.
    m_iconTipBg.width = m_lblTip.textWidth + TIP_PADDING;
    // Centres both parts on the button. For a button at x 100 with width 60 and a text 152 wide,
    // the background is 200 wide and lands at 100 + (60 - 200) / 2 = 30.
    for (const part of [m_iconTipBg, m_lblTip]) part.x = button.x + (button.width - part.width) / 2;
    m_tipAni.play();
  }

  // ---- entrance ----

  private playEntrance(): void {
    const { m_roleEffect, m_rareEffect } = this.guiComp;
    // A copy of the counter for this entrance; the load callback below compares it with the
    // current value.
    const { showing } = this;
    const step = (target: UiSkeleton, spPath: string, seconds: number, delay: number): SpAniQueueStep => ({
      target,
      spPath,
      bundle: BundleName.Common,
      aniName: 'play1',
      loadCallback: () => {
        // An effect whose loading ends after another hero was shown or the screen was hidden stays
        // transparent and shakes nothing.
        if (showing !== this.showing) return;
        target.alpha = 1;
        this.shake(seconds, delay);
      },
    });
    // The common effect shakes the view at once for 0.5 seconds. Positions in the second table add
    // the rare effect, whose shake lasts 0.75 seconds and starts 0.75 seconds after loading.
    const spAnis = [step(m_roleEffect, ENTRANCE, 0.5, 0)];
    if (mrecruitConst.RECRUIT_JUE_POSITION[this.role.Position])
      spAnis.push(step(m_rareEffect, RARE_ENTRANCE, 0.75, 0.75));
    const callback = () => {
      m_roleEffect.alpha = 0;
      // Also runs where no rare step was queued. There `m_rareEffect` still has the alpha 0 from
      // `stopEntrance`, so nothing of it is seen.
      mspineUtil.setSpine(BundleName.Common, RARE_ENTRANCE, m_rareEffect, 'play2');
    };
    manimUtil.playSpAniQueue(ModuleName.RecruitRoleModule, QUEUE_KEY, { spAnis, callback });
  }

  private stopEntrance(): void {
    const view = this.guiComp;
    // Makes every load callback still under way outdated: one that remembered 4 finds 5 and gives
    // up.
    this.showing++;
    manimUtil.stopSpAniQueue(ModuleName.RecruitRoleModule, QUEUE_KEY);
    UiTween.killOf(this);
    // A shake that is cut off can leave the view beside its place, so it is centred again once the
    // tween is gone.
    view.center();
    view.m_roleEffect.alpha = view.m_rareEffect.alpha = 0;
  }

  private shake(seconds: number, delay: number): void {
    const view = this.guiComp;
    UiTween.shake(0, 0, SHAKE_PIXELS, seconds)
      .setDelay(delay)
      .setOwner(this)
      .onUpdate(({ x, y }) => {
        // The tween gives offsets from the resting place. Without centring first they would add
        // up: 4 and then 3 would put the view at 7 instead of 3.
        view.center();
        view.setXY(view.x + x, view.y + y);
      });
  }
}
