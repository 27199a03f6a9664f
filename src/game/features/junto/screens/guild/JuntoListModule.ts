/*
 * Lists the guilds a player can apply to, and moves the player on to the guild map once membership
 * arrives. Requests go out through mjuntoProto and the answers come back as JuntoLogic events, so
 * no sender waits for its result. The rows are drawn from one array, filled by the full list or by
 * a search answer. The text in the name box decides which of the two is asked for again when the
 * day's data refreshes or a join is refused.
 */
import { fClass, FViewBinder, mmodule, mstring } from '#src/framework';
import { mcommonEvent } from '#src/game/config/CommonEvent';
import { ModuleName } from '#src/game/config/ModuleName';
import { GameProxy } from '#src/game/net/GameProxy';
import { PacketID } from '#src/game/net/PacketID';
import { mserverEvent } from '#src/game/net/ServerEvent';
import type { FullScreenOptions } from '#src/game/shell/CompFullUIBase';
import { DayDataUpLogic } from '#src/game/shell/day/DayDataUpLogic';
import { mlistEffectUtil } from '#src/game/widgets/lists/ListEffectUtil';
import { yesNo } from '#src/game/widgets/yesNo';
import { type JuntoGangInfoItemGui, JuntoListUIGui } from '#src/gen/gui/Junto';
import type { GangShortInfo } from '#src/gen/messages';
import { UI_EVENT } from '#src/uikit';
import { JuntoCfg } from '../../JuntoCfg';
import { mjuntoConst } from '../../JuntoConst';
import { mjuntoEvent } from '../../JuntoEvent';
import { JuntoLogic } from '../../JuntoLogic';
import { mjuntoProto } from '../../JuntoProto';
import { mjuntoUIUtil } from '../../JuntoUIUtil';
import { JuntoFullScreen, JuntoPanel, ROW_FADE, showGuildHelp } from '../juntoScreens';

const { CREATE_EVENT, JOIN_EVENT } = mjuntoEvent;

/** For a player without a guild: the guilds to join, and the other ways in. */
@fClass('JuntoListModule')
export class JuntoListModule extends JuntoFullScreen<JuntoListUIGui> {
  override guiCls = JuntoListUIGui;
  override binderCls = JuntoListBinder;
  override defData: FullScreenOptions = { showBack: true, showLobbyTop: true, notShowHead: true };
}

@fClass('JuntoListBinder')
class JuntoListBinder extends FViewBinder<JuntoListModule> {
  /**
   * The last full list received. It is kept apart from the shown rows so that emptying the name
   * box can bring it back without a new request.
   */
  private all: GangShortInfo[] = [];
  /** All, or the result of a search. */
  private shown: GangShortInfo[] = [];

  override initViews(): void {
    const { m_listJunTo } = this.guiComp;
    // Rows read this.shown when they are drawn, so the array must be in place before the list
    // learns its new length.
    m_listJunTo.itemRenderer = (i, row) => this.drawGuild(row, this.shown[i]!);
    m_listJunTo.setVirtual();
  }

  override addEvents(): void {
    const gui = this.guiComp;
    const junto = JuntoLogic.instance;
    gui.m_listJunTo.onClickItem(i => mmodule.showGuiModule(ModuleName.JuntoDetailModule, { info: this.shown[i]! }));
    // An empty box sends nothing, and void keeps the text from becoming the handler's result.
    const search = () => void (gui.m_inputName.text && mjuntoProto.searchJuntoReq(gui.m_inputName.text));
    gui.m_btnSearch.onClick(search);
    gui.m_inputName.on(UI_EVENT.SUBMIT, search);
    gui.m_inputName.on(UI_EVENT.TEXT_CHANGED, () => !gui.m_inputName.text && this.showList(this.all));
    gui.m_btnRefresh.onClick(() => mjuntoProto.getGangShortListReq());
    gui.m_btnOneKeyApply.onClick(() => mjuntoProto.oneKeyJoinReq());
    gui.m_btnBeInvite.onClick(() => mmodule.showGuiModule(ModuleName.JuntoBeInviteModule));
    gui.m_btnCreate.onClick(() => mmodule.showGuiModule(ModuleName.JuntoCreateModule));
    gui.m_helperBtn.onClick(() => showGuildHelp(mjuntoConst.TEXT_ID.BANG_ZHU_HELP));
    // The full list is both stored and shown, even while a name is still in the box, as after a
    // press of the refresh button.
    this.listen(junto, CREATE_EVENT.JUNTO_LIST, guilds => this.showList((this.all = guilds)));
    this.listen(junto, JOIN_EVENT.SEARCH_GANG_DATA, found => {
      if (gui.m_inputName.text) this.showList(found); // the search may have been given up
    });
    // Repeats the request that fits the box: with a name typed the search runs again, with an
    // empty box the full list is fetched.
    const askAgain = () => (gui.m_inputName.text ? search() : mjuntoProto.getGangShortListReq());
    this.listen(DayDataUpLogic.instance, mcommonEvent.DAY_DATA_REFRESH, askAgain);
    // Others may have taken the last seats.
    this.listen(GameProxy.instance, mserverEvent.REFUSED, id => id === PacketID.WS_MSG_JUNTO_JOIN && askAgain());
    this.listen(junto, JOIN_EVENT.BEINVITE_LIST_UPDATE, this.drawInvited);
    // An application changes no guild data, only the applied mark, which drawGuild looks up per
    // row. A plain refresh is enough and skips the fade.
    this.listen(junto, CREATE_EVENT.APPLY_JOIN, () => gui.m_listJunTo.refresh());
    this.listen(junto, mjuntoEvent.MY_JUNTO_UPDATE, this.goIn);
  }

  override updateLang(): void {
    const gui = this.guiComp;
    const { CREATE } = this.mLang;
    gui.m_inputName.prompt = CREATE.INPUT_NAME;
    gui.m_lblName.text = CREATE.NAME;
    gui.m_lblLevel.text = CREATE.LEVEL;
    gui.m_lblCondition.text = CREATE.CONDITION;
    gui.m_lblNum.text = CREATE.PEOPLE_NUM_TIP;
    gui.m_lblActive.text = CREATE.ACTIVE;
  }

  override beforeShow(): void {
    this.guiComp.m_inputName.text = '';
    this.showList([]);
    // Must follow showList([]), which has just set the page for an empty list. Without this the
    // empty notice would show before the server has answered.
    this.guiComp.m_isEmpty.selectedPage = 'no';
    this.drawInvited();
    mjuntoProto.getGangShortListReq();
    mjuntoProto.getBeInviteListReq();
  }

  /** The player is a member. What was opened from here, such as the invitations, closes too. */
  private goIn(): void {
    // The screens to close are picked before the guild map is asked for, so the map itself cannot
    // be among them. They are hidden in showCallback, not here. With this screen at showIdx 4 and
    // guild panels at 3 and 6, this screen and panel 6 close while panel 3 stays.
    const { module } = this;
    const screens = mmodule.getManager().getLayerModule() ?? [];
    const left = screens.filter(one => one === module || (one instanceof JuntoPanel && one.showIdx > module.showIdx));
    const showCallback = () => left.forEach(screen => screen.hide());
    mmodule.showGuiModule(ModuleName.JuntoMainModule, { showCallback });
  }

  private drawInvited(): void {
    this.guiComp.m_btnBeInvite.setRed(JuntoLogic.instance.beInviteList.length > 0);
  }

  private showList(guilds: GangShortInfo[]): void {
    // Set before the list call below, because the renderer indexes this array for each of
    // guilds.length rows.
    this.shown = guilds;
    this.guiComp.m_isEmpty.selectedPage = yesNo(!guilds.length);
    mlistEffectUtil.playListAlphaAni(this.module, this.guiComp.m_listJunTo, 1, guilds.length, ROW_FADE);
  }

  private drawGuild(row: JuntoGangInfoItemGui, guild: GangShortInfo): void {
    // The seat count comes from the config row for the guild's level, and the guild's own
    // playerMaxNum is used only if that row or value is missing. A row with StaffNumMax 30 gives
    // 30 even if the guild reports 20; without a row the result is 20.
    const seats = JuntoCfg.getJuntoCfgByLevel(guild.mainLv)?.StaffNumMax ?? guild.playerMaxNum;
    mjuntoUIUtil.setJuntoLogo(guild.badge, row.m_loaderIcon);
    row.m_lblName.text = guild.name;
    row.m_lblLevel.text = String(guild.mainLv);
    row.m_lblPower.text = String(guild.fightNeed);
    row.m_lblPepoleNum.text = mstring.replaceString(this.mLang.CREATE.PEOPLE_NUM, guild.playerNum, seats);
    row.m_lblActiveNum.text = String(guild.lastExp);
    row.m_ctrlApplyed.selectedPage = yesNo(JuntoLogic.instance.hasApplyIng(guild.gangId));
  }
}
