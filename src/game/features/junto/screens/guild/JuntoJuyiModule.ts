/*
 * Shows the guild's hall with its figures and members, and opens the views for building,
 * recruiting, applications, settings and leaving. JuntoLogic owns the guild; its events lead to
 * showJuntoInfo, which redraws the figures and, when asked, the member list too. A showing draws
 * the known guild first and then requests fresh data. Without a guild, a redraw leads back to the
 * lobby. The management menu is laid out anew with each redraw, since the player's post decides
 * which entries it has.
 */
import { countUp, fClass, FViewBinder, mmodule, mstring } from '#src/framework';
import { mcommonConst } from '#src/game/config/CommonConst';
import { ModuleName } from '#src/game/config/ModuleName';
import type { FullScreenOptions } from '#src/game/shell/CompFullUIBase';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import { JuntoJuyiUIGui, type JuntoMemberInfoItemGui } from '#src/gen/gui/Junto';
import type { GangPlayerInfo } from '#src/gen/messages';
import { UI_EVENT, type UiText } from '#src/uikit';
import { JuntoCfg } from '../../JuntoCfg';
import { mjuntoConst } from '../../JuntoConst';
import { mjuntoEvent } from '../../JuntoEvent';
import { JuntoLogic } from '../../JuntoLogic';
import { mjuntoProto } from '../../JuntoProto';
import { mjuntoUIUtil } from '../../JuntoUIUtil';
import { drawPerson, JuntoMemberScreen, postName, showGuildHelp } from '../juntoScreens';

const { AUTH, BUILD_ID, TEXT_ID } = mjuntoConst;
const { JUYI_EVENT, JOIN_EVENT } = mjuntoEvent;
const { LESS, WHITE } = mcommonConst.PROP_NUM_COLOR;
/** Of the management menu: the space above and below its entries, and the distance from one to the next. */
const MENU = { PAD: 26, STEP: 96 };

/** The hall: the guild's figures, its members, and the menu for its management. */
@fClass('JuntoJuyiModule')
export class JuntoJuyiModule extends JuntoMemberScreen<JuntoJuyiUIGui> {
  override guiCls = JuntoJuyiUIGui;
  override binderCls = JuntoJuyiBinder;
  override defData: FullScreenOptions = { showBack: true };
}

@fClass('JuntoJuyiBinder')
class JuntoJuyiBinder extends FViewBinder<JuntoJuyiModule> {
  /**
   * The sorted list that the rows are drawn from. It is replaced only together with a renewal of
   * the list, so that row indexes keep matching.
   */
  private members: GangPlayerInfo[] = [];

  override initViews(): void {
    const { m_listMember, m_lblName } = this.guiComp;
    m_lblName.text = '';
    m_listMember.itemRenderer = (i, row) => this.memberItemRender(row, this.members[i]!);
    m_listMember.setVirtual();
  }

  override addEvents(): void {
    const { m_helperBtn, m_btnBuild, m_btnManager, m_groupManager, m_loaderManagerBg, m_managerLayer } = this.guiComp;
    m_helperBtn.onClick(() => showGuildHelp(TEXT_ID.BUILD_EXP));
    m_btnBuild.onClick(() => mmodule.showGuiModule(ModuleName.JuntoBuildUpModule));
    this.module.addMenu(m_groupManager);
    m_btnManager.onClick(() => (m_groupManager.visible = !m_groupManager.visible));
    // A touch on the background closes the menu as soon as it begins, without waiting for a full
    // click.
    m_loaderManagerBg.on(UI_EVENT.TOUCH_BEGIN, () => (m_groupManager.visible = false));
    m_managerLayer.m_btnRecruitMem.onClick(() => mmodule.showGuiModule(ModuleName.JuntoInviteModule));
    m_managerLayer.m_btnApplyList.onClick(() => mmodule.showGuiModule(ModuleName.JuntoReqListModule));
    m_managerLayer.m_btnJuntoSet.onClick(() => mmodule.showGuiModule(ModuleName.JuntoSetModule));
    m_managerLayer.m_btnQuitJunto.onClick(this.onClickQuitJunto, this);

    const junto = JuntoLogic.instance;
    const { DRIVE_OUT_PLAYER, PLAYER_OCCUP_UPDATE, MEMBER_JOIN, MEMBER_LEAVE } = JUYI_EVENT;
    const { BUILDING_UP_LEVEL, BUILDING_UNLOCK, GUILD_CHANGED } = JUYI_EVENT;
    // These events can change who is in the guild or which post they hold, so the member list is
    // sorted and drawn again.
    this.listen(
      junto,
      [mjuntoEvent.MY_JUNTO_UPDATE, DRIVE_OUT_PLAYER, PLAYER_OCCUP_UPDATE, MEMBER_JOIN, MEMBER_LEAVE],
      () => this.showJuntoInfo(true),
    );
    // Buildings and guild figures do not affect the order of members, so the list is left as it
    // is.
    this.listen(junto, [BUILDING_UP_LEVEL, BUILDING_UNLOCK, GUILD_CHANGED], () => this.showJuntoInfo(false));
    this.listen(junto, JOIN_EVENT.REQ_LIST_UPDATE, this.updateRedPoint);
  }

  override updateLang(): void {
    const gui = this.guiComp;
    const { JUYI } = this.mLang;
    gui.m_lblBuildTip.text = JUYI.BUILD_TIP;
    gui.m_lblPlayerName.text = JUYI.NAME;
    gui.m_lblPlayerPower.text = JUYI.POWER_TIP;
    gui.m_lblPlayerContribute.text = JUYI.CONTRIBUTE;
    gui.m_lblPlayerState.text = JUYI.STATE;
  }

  override beforeShow(): void {
    this.guiComp.m_groupManager.visible = false;
    this.guiComp.m_listMember.reset();
    // The check keeps a guild that has not been loaded yet from being taken for no guild, which
    // would send the player to the lobby before the answer to the request below.
    if (JuntoLogic.instance.getMyJuntoInfo()) this.showJuntoInfo(true);
    mjuntoProto.getGangInfoReq();
  }

  private showJuntoInfo(withList: boolean): void {
    const junto = JuntoLogic.instance;
    const guild = junto.getMyJuntoInfo();
    // Reached when an update leaves the player without a guild while the hall is open. Nothing
    // below could be drawn.
    if (!guild) return this.module.leaveToLobby();
    const gui = this.guiComp;
    const { JUYI } = this.mLang;
    const { baseInfo, growInfo, playerList } = guild;
    const level = junto.getBuildingLevel(BUILD_ID.JUYI);
    // A need of 0, whether from the config or from a missing row, is treated as the top level
    // further down.
    const { ConstructionNeed = 0 } = JuntoCfg.getJuntoCfgByLevel(level) ?? {};
    mjuntoUIUtil.setJuntoLogo(baseInfo.badge, gui.m_loaderIcon);
    gui.m_lblName.text = baseInfo.name;
    gui.m_lblPower.text = mstring.replaceString(JUYI.POWER, mstring.numFormat(growInfo.gangFight));
    gui.m_lblLevel.text = mstring.replaceString(JUYI.LEVEL, level);
    // With a need of 500 and 200 gained, the bar stands at 200 of 500. With a need of 0 it stands
    // at 1 of 1, which is full and avoids a maximum of 0.
    gui.m_progressBar.max = Math.max(ConstructionNeed, 1);
    gui.m_progressBar.value = ConstructionNeed > 0 ? growInfo.mainExp : 1;
    if (!ConstructionNeed) (gui.m_progressBar.titleObject as UiText).text = JUYI.TOP_LEVEL;
    gui.m_richPeopleNum.text = mstring.replaceString(JUYI.PEOPLE_NUM, playerList.length, junto.seats);
    // The colour changes as soon as the fund reaches the limit, not only beyond it. It is the
    // first value put into the text, before the two figures, so the order of arguments matters.
    const fundColor = growInfo.fund >= junto.mostFund ? LESS : WHITE;
    const figures = [growInfo.fund, junto.mostFund].map(num => mstring.numFormat(num));
    gui.m_richGoldNum.text = mstring.replaceString(JUYI.GOLD_NUM, fundColor, ...figures);
    gui.m_btnBuild.m_redPoint.visible = junto.checkJuntoBuildRedPoint();
    // The sole member dissolves the guild by leaving. The handler for this button uses the same
    // test, so the two have to be changed together.
    gui.m_managerLayer.m_btnQuitJunto.title = playerList.length > 1 ? JUYI.QUIT_JUNTO : JUYI.DISSOLVE_JUNTO;
    this.drawMenu();
    this.updateRedPoint();
    if (withList) this.showJuntoMemberList(playerList);
  }

  /** The entries that the player's post has, without gaps. The menu keeps its lower edge. */
  private drawMenu(): void {
    const menu = this.guiComp.m_managerLayer;
    const junto = JuntoLogic.instance;
    menu.m_btnRecruitMem.visible = junto.hasPower(AUTH.RECRUIT);
    menu.m_btnApplyList.visible = junto.hasPower(AUTH.CHECK);
    menu.m_btnJuntoSet.visible = junto.hasPower(AUTH.CHANGE_SET);
    // The array gives the order from top to bottom. Quitting is open to every post and is not
    // hidden here, so at least one entry is left and the height below stays positive.
    const all = [menu.m_btnRecruitMem, menu.m_btnApplyList, menu.m_btnJuntoSet, menu.m_btnQuitJunto];
    const shown = all.filter(button => button.visible);
    // For a button height of 80, four entries need 52 + 3 × 96 + 80 = 420, and quitting alone
    // needs 52 + 0 + 80 = 132.
    const height = 2 * MENU.PAD + (shown.length - 1) * MENU.STEP + menu.m_btnQuitJunto.height;
    // Taken before the height changes, or the lower edge would be lost. A menu at 100 with height
    // 420 ends at 520; shrunk to 132, it moves to 388 and still ends at 520.
    const foot = menu.y + menu.height;
    menu.height = height;
    menu.y = foot - height;
    // Places count only the visible entries, at 26, 122, 218 and 314, so a hidden one leaves no
    // hole.
    shown.forEach((button, i) => (button.y = MENU.PAD + i * MENU.STEP));
  }

  /**
   * Also called on its own when the list of applications changes, which needs no other part of the
   * hall redrawn.
   */
  private updateRedPoint(): void {
    const junto = JuntoLogic.instance;
    this.guiComp.m_btnManager.m_redPoint.visible = junto.checkJuntoManagerRedPoint();
    this.guiComp.m_managerLayer.m_btnApplyList.setRed(junto.hasReqPlayer);
  }

  private showJuntoMemberList(playerList: GangPlayerInfo[]): void {
    // The lower post number comes first, and within a post the greater weekly contribution: post 1
    // with 10 stands before post 2 with 900. The sort works in place, so it also reorders the
    // array that belongs to the guild's data.
    this.members = playerList.sort((a, b) => a.occup - b.occup || b.contributeWeek - a.contributeWeek);
    this.guiComp.m_listMember.renew(playerList.length);
  }

  private memberItemRender(row: JuntoMemberInfoItemGui, member: GangPlayerInfo): void {
    const { STATE_INFO, ON_GAME } = this.mLang.JUYI;
    // Puts the post in front of either text. It is also handed to the running counter, so the post
    // stays in the label as the time is updated.
    const state = (seen: string) => mstring.replaceString(STATE_INFO, postName(member.occup), seen);
    drawPerson(row, member);
    row.m_lblName.text = member.name;
    row.m_lblPower.text = mstring.numFormat(member.fight);
    row.m_lblContributeNum.text = String(member.contributeWeek);
    // An offline time of 0 means that the member is online, and a fixed text takes the place of
    // the counter.
    if (member.offlineTime) countUp(row.m_lblState, member.offlineTime, state);
    else row.m_lblState.text = state(ON_GAME);
    row.m_btnManager.visible = JuntoLogic.instance.canManage(member);
    // Set again at each draw, since rows are reused and the button has to open the view for the
    // member now shown.
    row.m_btnManager.setClick(() => mmodule.showGuiModule(ModuleName.JuntoMemberManagerModule, { playerInfo: member }));
  }

  /**
   * The guild is read again at the click, because members may have come or gone since the button
   * was titled. With others present, a separate view handles leaving; a sole member is asked here,
   * and the request is sent only on yes.
   */
  private onClickQuitJunto(): void {
    const guild = JuntoLogic.instance.getMyJuntoInfo();
    if (!guild) return this.module.leaveToLobby();
    if (guild.playerList.length > 1) return mmodule.showGuiModule(ModuleName.JuntoQuitModule);
    mpopupUtil.alert({ msg: this.mLang.JUYI.DISSOLVE_JUNTO_TIP, yesFunc: () => mjuntoProto.toGangQuitReq() });
  }
}
