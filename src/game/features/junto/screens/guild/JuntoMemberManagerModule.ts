/*
 * Lets the player change one member's post or expel them, showing just the buttons the player's
 * own post permits. The opener's record serves for its player id; the current one is fetched from
 * JuntoLogic at each use. Guild events redraw the panel or close it, so it does not wait for the
 * result of its own request. The layout positions are recorded once and reused at every redraw to
 * close the gaps left by hidden buttons.
 */
import { HtmlTextParser } from '#src/engine';
import { fClass, FViewBinder, mmodule, mstring, type OpenData } from '#src/framework';
import { ModuleName } from '#src/game/config/ModuleName';
import { mplayerUtil } from '#src/game/widgets/heroes/PlayerUtil';
import { yesNo } from '#src/game/widgets/yesNo';
import { JuntoMemberManagerUIGui, type JuntoPosBtnItemGui } from '#src/gen/gui/Junto';
import type { GangPlayerInfo } from '#src/gen/messages';
import { JuntoCfg } from '../../JuntoCfg';
import { mjuntoConst } from '../../JuntoConst';
import { mjuntoEvent } from '../../JuntoEvent';
import { JuntoLogic } from '../../JuntoLogic';
import { mjuntoProto } from '../../JuntoProto';
import { drawTitle, JuntoPanel, postName } from '../juntoScreens';
import { mpopupUtil } from '#src/game/shell/PopupUtil';

const { AUTH, POST } = mjuntoConst;
const { DRIVE_OUT_PLAYER, MEMBER_JOIN, MEMBER_LEAVE, PLAYER_OCCUP_UPDATE } = mjuntoEvent.JUYI_EVENT;

/** Appoints, dismisses or expels a member, as far as the player's post allows. */
@fClass('JuntoMemberManagerModule')
export class JuntoMemberManagerModule extends JuntoPanel<
  JuntoMemberManagerUIGui,
  OpenData<'JuntoMemberManagerModule'>
> {
  override guiCls = JuntoMemberManagerUIGui;
  override binderCls = JuntoMemberManagerBinder;
}

@fClass('JuntoMemberManagerBinder')
class JuntoMemberManagerBinder extends FViewBinder<JuntoMemberManagerModule> {
  /**
   * The order matters: buttons that are shown fill the slots in this order, starting from the
   * first.
   */
  private buttons: JuntoPosBtnItemGui[] = [];
  /** Where the buttons stand in the layout, from the corner of their group. */
  private slots: { x: number; y: number }[] = [];

  /** Looked up each time, because every guild message brings new records. None once the member has left. */
  private get member(): GangPlayerInfo | undefined {
    return JuntoLogic.instance.getJuntoPlayerInfo(this.moduleData.playerInfo.playerId);
  }

  override initViews(): void {
    const { m_btnLeader, m_btnDeputyLeader, m_btnElder, m_btnDriveOut, m_groupSetPos: group } = this.guiComp;
    this.buttons = [m_btnLeader, m_btnDeputyLeader, m_btnElder, m_btnDriveOut];
    // Must be read before showPlayerInfo moves anything. Offsets from the group are stored, so a
    // button at x 130 in a group at x 100 gives 30, and the buttons still follow if the group
    // moves.
    this.slots = this.buttons.map(({ x, y }) => ({ x: x - group.x, y: y - group.y }));
  }

  override addEvents(): void {
    const { m_btnLeader, m_btnDeputyLeader, m_btnElder, m_btnDriveOut } = this.guiComp;
    const junto = JuntoLogic.instance;
    m_btnLeader.onClick(() => {
      // The name is escaped because it goes into a message that may hold markup. Handing over
      // leadership is the one appointment here that asks for confirmation first.
      const msg = mstring.replaceString(this.mLang.JUYI.HAND_OVER, HtmlTextParser.escape(this.member?.name ?? ''));
      mpopupUtil.alert({ msg, yesFunc: () => this.appoint(POST.BANG_ZHU) });
    });
    m_btnDeputyLeader.onClick(() => this.appoint(POST.FU_BANG_ZHU));
    m_btnElder.onClick(() => this.appoint(POST.ZHANG_LAO));
    m_btnDriveOut.onClick(() =>
      mmodule.showGuiModule(ModuleName.JuntoDriveOutMemModule, { playerInfo: this.moduleData.playerInfo }),
    );
    // These events can concern someone else, so the panel closes only if its own member can no
    // longer be found.
    this.listen(junto, [DRIVE_OUT_PLAYER, MEMBER_LEAVE], () => {
      if (!this.member) this.module.hide();
    });
    this.listen(junto, [MEMBER_JOIN, PLAYER_OCCUP_UPDATE], this.showPlayerInfo);
  }

  override beforeShow(): void {
    this.showPlayerInfo();
  }

  private appoint(post: number): void {
    const { member } = this;
    // The same button appoints and dismisses. A press for a post the member already holds sends
    // BANG_ZHONG instead, so an elder for whom ZHANG_LAO is pressed is put back to that post.
    if (member) mjuntoProto.toGangOccupChangeReq(member.playerId, member.occup === post ? POST.BANG_ZHONG : post);
    else this.module.hide();
  }

  private showPlayerInfo(): void {
    const { guiComp: gui, member } = this;
    const junto = JuntoLogic.instance;
    // Rights are checked on every redraw, because a change of post can take them away while the
    // panel is open.
    if (!member || !junto.canManage(member)) return this.module.hide();
    const { POS_MEMBER, CONTRIBUTE_MEMBER, CONTRIBUTE_TOTLE, POS_TIP, MEM_MANAGER_ARRAY } = this.mLang.JUYI;
    const [handOver = '', appoint = '', dismiss = '', expel = ''] = MEM_MANAGER_ARRAY;
    mplayerUtil.setCircleHeadbyPersonal(gui.m_playerHead, member.personal);
    drawTitle(gui.m_roleTitle, member);
    gui.m_lblName.text = member.name;
    gui.m_lblPos.text = mstring.replaceString(POS_MEMBER, postName(member.occup));
    gui.m_lblContribute.text = mstring.replaceString(CONTRIBUTE_MEMBER, member.contributeWeek);
    gui.m_lblContributeTotal.text = mstring.replaceString(CONTRIBUTE_TOTLE, member.contribute);

    const label = (button: JuntoPosBtnItemGui, title: string, tip = '', isTaken = false) => {
      button.m_btnSetPos.title = title;
      button.m_btnSetPos.m_isAsh.selectedPage = yesNo(isTaken);
      button.m_lblPosTip.text = tip;
    };
    const labelPost = (button: JuntoPosBtnItemGui, post: number) => {
      // Without a config row Num is 0, so the post counts as full for anyone who does not hold it.
      const { Name = '', Num = 0 } = JuntoCfg.getPosCfgById(post) ?? {};
      const [holds, holders] = [member.occup === post, junto.getPosNumByOccup(post)];
      const tip = mstring.replaceString(POS_TIP, Name, holders, Num);
      // A holder sees the dismiss text and never the ash look, even when the post is full. With
      // Num 2 and 2 holders, another member's button turns ash; with 1 holder it does not.
      label(button, mstring.replaceString(holds ? dismiss : appoint, Name), tip, !holds && holders >= Num);
    };
    label(gui.m_btnLeader, mstring.replaceString(handOver, postName(POST.BANG_ZHU)));
    labelPost(gui.m_btnDeputyLeader, POST.FU_BANG_ZHU);
    labelPost(gui.m_btnElder, POST.ZHANG_LAO);
    label(gui.m_btnDriveOut, expel);

    // Lower numbers are higher posts. The assertion needs the player's guild record to be loaded
    // by this point.
    gui.m_btnLeader.visible = gui.m_btnDeputyLeader.visible = junto.selGangInfo!.occup <= POST.BANG_ZHU;
    gui.m_btnElder.visible = junto.hasPower(AUTH.APPOINT);
    gui.m_btnDriveOut.visible = junto.hasPower(AUTH.KICKOFF);
    const { x, y, width } = gui.m_groupSetPos;
    // Runs after the visibility above is settled. If only the elder and expel buttons remain, they
    // take slots 0 and 1, not their own 2 and 3.
    const shown = this.buttons.filter(button => button.visible);
    shown.forEach((button, i) => button.setXY(x + this.slots[i]!.x, y + this.slots[i]!.y));
    // A lone button is centred in the group: at x 100 with width 400, a button 120 wide goes to
    // 100 + 280 / 2 = 240. Its y stays that of the first slot.
    if (shown.length === 1) shown[0]!.x = x + (width - shown[0]!.width) / 2;
  }
}
