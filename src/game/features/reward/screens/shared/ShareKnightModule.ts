/*
 * Shows a hero from data in the opener's message, page by page, in a layout made for one's own
 * heroes. initViews adapts that layout once: it hides controls, closes the gaps they leave and
 * creates the helpers that draw the sheet and the equipment. update runs for each hero: it builds
 * the attribute map, draws the first page, then goes to the wanted one. Page changes from there
 * and from the tabs meet in showPage, which checks the lock, and page holds the last one that was
 * open.
 */
import { fClass, FViewBinder, mmodule, mstring, type OpenData } from '#src/framework';
import { KnightDetailUIGui } from '#src/gen/gui/Knight';
import type { BiographyAttr, RoleInfoSC } from '#src/gen/messages';
import { KnightSheet } from '#src/game/bases/heroes/KnightSheet';
import { ModuleName } from '#src/game/config/ModuleName';
import { KnightSoulJadeUtil } from '#src/game/features/equip/KnightSoulJadeUtil';
import { type AttrMap, type KnightDetailPage, mknightConst } from '#src/game/features/knight/KnightConst';
import { KnightDetailLogic } from '#src/game/features/knight/KnightDetailLogic';
import { KnightStageCfg } from '#src/game/features/knight/KnightStageCfg';
import { ownSkillLevel } from '#src/game/features/knight/ownSkills';
import { RoleCfg } from '#src/game/features/knight/RoleCfg';
import { KnightSkillSlotGridUtil } from '#src/game/features/skill/KnightSkillSlotGridUtil';
import { mskillConst } from '#src/game/features/skill/SkillConst';
import { SoundId } from '#src/game/config/SoundConst';
import { AudioLogic } from '#src/game/shell/AudioLogic';
import { CompPanelUIBase, type PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { mplayerUtil } from '#src/game/widgets/heroes/PlayerUtil';
import { mroleUtil } from '#src/game/widgets/heroes/RoleUtil';
import { yesNo } from '#src/game/widgets/yesNo';
import { ShareEquipModel } from './ShareEquipModel';
import { ShareSkillTreeModel } from './ShareSkillTreeModel';
import { ShareSoulJadeModel } from './ShareSoulJadeModel';

/**
 * ATTR_ID picks single values out of an attribute map, KNIGHT_ATTR_MODEL_ID names the source a
 * whole map belongs to.
 */
const { ATTR_ID, KNIGHT_ATTR_MODEL_ID } = mknightConst;

/** The height of the row with the level's price, which this view lacks. */
const SPARE_ROW = 98;

/**
 * Turns pairs into a lookup by id: ids 1 and 2 with values 50 and 7 become { 1: 50, 2: 7 }. If an
 * id occurs twice, the later value stays.
 */
const toMap = (attrs: readonly BiographyAttr[]): AttrMap =>
  Object.fromEntries(attrs.map(({ attrId, value }) => [attrId, value]));

/** Another player's hero, in the layout of one's own, with nothing that would change the hero. */
@fClass('ShareKnightModule')
export class ShareKnightModule extends CompPanelUIBase<KnightDetailUIGui, OpenData<'ShareKnightModule'>> {
  override guiCls = KnightDetailUIGui;
  override binderCls = ShareKnightBinder;
  override depLogic = KnightDetailLogic;
  override langKey = 'KNIGHT' as const;
  override defData: PanelOptions = { showBack: true, showChatBtn: false };
}

@fClass('ShareKnightBinder')
class ShareKnightBinder extends FViewBinder<ShareKnightModule> {
  private sheet!: KnightSheet;
  private equipModel!: ShareEquipModel;
  private readonly skillTreeModel = new ShareSkillTreeModel();
  private readonly soulJadeModel = new ShareSoulJadeModel();
  /**
   * Changes only when a page opens, so a tap on a locked tab leaves it as it was.
   */
  private page: KnightDetailPage = 'knight';
  private attrs: AttrMap = {};

  /**
   * Read from moduleData on each use, so callbacks made once in initViews get the hero now shown.
   */
  private get roleInfo(): RoleInfoSC {
    return this.moduleData.info.roleInfo;
  }

  /**
   * Must run once per view: the shifts below are added to the present positions, and a second run
   * would move the groups by another 98.
   */
  override initViews(): void {
    const gui = this.guiComp;
    for (const part of [
      gui.m_btnRecord,
      gui.m_btnFetter,
      gui.m_btnReset,
      gui.m_disscussBtn,
      gui.m_groupUpBtns,
      gui.m_groupPowerPass,
      gui.m_btnLast,
      gui.m_btnNext,
      gui.m_btnStage,
    ])
      part.visible = false;
    gui.m_isShared.selectedPage = 'yes';
    for (const part of [gui.m_groupInfo, gui.m_groupBottomBg, gui.m_groupInfoBottom, gui.m_groupLevelBottom])
      part.y += SPARE_ROW;
    // The background moved down with its group, so it loses the same height and its lower edge
    // stays. From y 700 and height 300 it goes to 798 and 202, ending at 1000 both times.
    gui.m_groupBottomBg.height -= SPARE_ROW;
    // The other tabs close the gap.
    gui.m_btnKnight.x = gui.m_btnStage.x;
    // The sheet reports only the index of the tapped skill; the hero is added here, at the time of
    // the tap.
    this.sheet = new KnightSheet(gui, skillIndex =>
      mmodule.showGuiModule(ModuleName.SkillGeniusInfoModule, { roleInfo: this.roleInfo, skillIndex }),
    );
    this.equipModel = new ShareEquipModel(gui);
  }

  override addEvents(): void {
    const gui = this.guiComp;
    // The keys are the names of the pages, which the cast in the click handler relies on.
    const tabs = { knight: gui.m_btnKnight, stage: gui.m_btnStage, soulJade: gui.m_btnSoulJade, skill: gui.m_btnSkill };
    for (const [page, tab] of Object.entries(tabs))
      tab.onClick(() => {
        AudioLogic.instance.playById(SoundId.PAGE);
        this.showPage(page as KnightDetailPage);
      });
    gui.m_btnAttr.onClick(this.showAllAttrs, this);
  }

  override update({ info, showPage = 'knight' }: OpenData<'ShareKnightModule'>): void {
    const gui = this.guiComp;
    // Built before showPage, because drawing the first page reads it.
    this.attrs = toMap(info.biography.attrList);
    if (info.playerInfo) {
      mplayerUtil.setCircleHeadbyPersonal(gui.m_playerInfo.m_head, info.playerInfo.personal);
      gui.m_playerInfo.m_nameLabel.text = info.playerInfo.playerName;
    }
    // Where the wanted page is locked, the view falls back to this hero's first page, not to the last hero's.
    this.showPage('knight');
    // If the wanted page is the skill page and it is locked, showPage gives its notice and the
    // first page, drawn just before, stays.
    if (showPage !== 'knight') this.showPage(showPage);
    // Asked without a notice, since this only sets the lock marks on the tabs.
    gui.m_btnSkill.m_isDefUnlock.selectedPage = yesNo(this.isOpen('skill'));
    gui.m_btnSoulJade.m_isDefUnlock.selectedPage = yesNo(this.isOpen('soulJade'));
    // Started before setRoleAni, whose callback stops it. In the other order, a callback that came
    // at once would stop it too early and leave it playing.
    gui.m_hideAnim.play();
    mroleUtil.setRoleAni(gui.m_role.m_3dIcon, this.roleInfo.roleId, 'RoleBody', this.module, false, () => {
      gui.m_hideAnim.stop();
      gui.m_attrAnim.play();
      gui.m_equipAnim.play();
    });
  }

  /**
   * Two pages can be locked: skill depends on the second skill slot, soulJade on the hero's level
   * for slot 1. Other pages count as open. With toast set, the check may also tell the player why
   * not.
   */
  private isOpen(page: KnightDetailPage, toast = false): boolean {
    if (page === 'skill')
      return KnightSkillSlotGridUtil.checkSlotUnlock(this.roleInfo, mskillConst.SKILL_SLOT_ID.SLOT_2, toast);
    return page !== 'soulJade' || KnightSoulJadeUtil.checkSoulJadeSlotUnlock(this.roleInfo.level, 1, toast);
  }

  private showPage(page: KnightDetailPage): void {
    const { m_roleState, m_playerInfo, m_compSoulJade, m_compSkillTree } = this.guiComp;
    const { roleInfo, biography, roleSkillInfo, playerInfo } = this.moduleData.info;
    const isOpen = this.isOpen(page, true);
    if (isOpen) this.page = page;
    // Also written when the page is locked, which puts the state back if the tap itself had
    // changed it.
    m_roleState.selectedPage = this.page;
    if (!isOpen) return;
    // The player's plate belongs to the first page, and is left out when the message names no
    // player.
    m_playerInfo.visible = page === 'knight' && !!playerInfo;
    // The first page is drawn directly. The other two pass their filling as a callback to initUI,
    // so it runs when the model calls for it.
    if (page === 'knight') this.drawHero();
    else if (page === 'soulJade')
      this.soulJadeModel.initUI(m_compSoulJade, () => this.soulJadeModel.showSoulJadeInfo(roleInfo, biography));
    else if (page === 'skill')
      this.skillTreeModel.initUI(m_compSkillTree, () => this.skillTreeModel.updateByRole(roleInfo, roleSkillInfo));
  }

  private drawHero(): void {
    const gui = this.guiComp;
    const { roleId, level, breakLv } = this.roleInfo;
    const role = RoleCfg.getRole(roleId);
    // Without a role row nothing is redrawn, since the name below comes from that row.
    if (!role) return;
    const levelText = mstring.replaceString(
      this.mLang.KNIGHT_DETAIL.LEVEL,
      level,
      KnightStageCfg.getKnightStageCfg(breakLv)?.LevelMax,
    );
    this.sheet.drawHero(roleId, levelText, skill => ownSkillLevel(this.roleInfo, skill));
    // Comes before the power text is set, so the full number replaces anything written there by
    // this call.
    this.sheet.drawAttrs(this.attrs);
    // In full here, however large.
    gui.m_powerComp.text = String(this.attrs[ATTR_ID.FIGHT] ?? 0);
    // The nickname stands in front in white with brackets; a hero without one shows the name
    // alone.
    gui.m_nickname.text = (role.RoleNickname ? `<color=#FFFFFF>【${role.RoleNickname}】</color>` : '') + role.RoleName;
    mroleUtil.setRoleQualityLayerInfo(gui.m_quality, breakLv);
    // equipInfo may be undefined, in which case the slots are drawn without pieces.
    this.equipModel.updateByRoleUId(roleId, this.moduleData.info.equipInfo);
  }

  /**
   * Hands over one attribute map for each source, put together at the time of the tap.
   */
  private showAllAttrs(): void {
    const shares = this.moduleData.info.biography.funAttrList.map(
      ({ modelId, attrList }) => [modelId, toMap(attrList)] as const,
    );
    // The hero's own attributes go in first, so an entry in funAttrList with the same model id
    // would replace them.
    const attrTypeMap = { [KNIGHT_ATTR_MODEL_ID.ROLE]: this.attrs, ...Object.fromEntries(shares) };
    mmodule.showGuiModule(ModuleName.KnightAttrModule, { roleId: this.roleInfo.roleId, attrTypeMap });
  }
}
