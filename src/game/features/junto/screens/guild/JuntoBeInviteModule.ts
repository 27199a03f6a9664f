/*
 * Shows the guild invitations held by `JuntoLogic` and lets the player accept one or ignore them
 * all. Taps only send requests; the list changes when `BEINVITE_LIST_UPDATE` arrives and `draw`
 * takes the new invitations over. The rows are then rendered by index from `invitations`, the
 * binder's own copy of what is on screen.
 */
import { countUp, fClass, FViewBinder, mstring } from '#src/framework';
import { GameProxy } from '#src/game/net/GameProxy';
import { PacketID } from '#src/game/net/PacketID';
import { mserverEvent } from '#src/game/net/ServerEvent';
import { inPlace } from '#src/game/widgets/lists/inPlace';
import { yesNo } from '#src/game/widgets/yesNo';
import { type JuntoBeInviteItemGui, JuntoBeInviteUIGui } from '#src/gen/gui/Junto';
import type { GangInviteInfo } from '#src/gen/messages';
import { mjuntoEvent } from '../../JuntoEvent';
import { JuntoLogic } from '../../JuntoLogic';
import { mjuntoProto } from '../../JuntoProto';
import { mjuntoUIUtil } from '../../JuntoUIUtil';
import { JuntoPanel } from '../juntoScreens';

/** The invitations that the player has received. The guild list has asked for them. */
@fClass('JuntoBeInviteModule')
export class JuntoBeInviteModule extends JuntoPanel<JuntoBeInviteUIGui> {
  override guiCls = JuntoBeInviteUIGui;
  override binderCls = JuntoBeInviteBinder;
}

@fClass('JuntoBeInviteBinder')
class JuntoBeInviteBinder extends FViewBinder<JuntoBeInviteModule> {
  private invitations: GangInviteInfo[] = [];

  override initViews(): void {
    const { m_listJunto } = this.guiComp;
    m_listJunto.itemRenderer = (i, row) => this.drawInvitation(row, this.invitations[i]!);
    m_listJunto.setVirtual();
  }

  override addEvents(): void {
    this.guiComp.m_btnIgnore.onClick(() => mjuntoProto.ignoreAllBeInviteReq());
    this.listen(JuntoLogic.instance, mjuntoEvent.JOIN_EVENT.BEINVITE_LIST_UPDATE, this.draw);
    this.listen(GameProxy.instance, mserverEvent.REFUSED, id => {
      // A refused acceptance suggests that the list is out of date, so it is asked for again.
      // Refusals of other requests are of no concern here.
      if (id === PacketID.WS_MSG_JUNTO_AGREE_BEINVITE) mjuntoProto.getBeInviteListReq();
    });
  }

  override updateLang(): void {
    const gui = this.guiComp;
    const { TIT_NAME, TIT_LV, TIT_NUM, TIT_TIME } = this.mLang.BE_INVITE;
    gui.m_lblTitName.text = TIT_NAME;
    gui.m_lblTitLv.text = TIT_LV;
    gui.m_lblTitNum.text = TIT_NUM;
    gui.m_lblTitTime.text = TIT_TIME;
  }

  override beforeShow(): void {
    // Done on opening only; an update while the screen is open goes straight to `draw` and doesn't
    // reset the list.
    this.guiComp.m_listJunto.reset();
    this.draw();
  }

  private draw(): void {
    const { m_listJunto } = this.guiComp;
    // Invitations are told apart by `gangId`. The renderer reads the array returned here, so the
    // row count has to come from it too, and not from the list in `JuntoLogic`.
    this.invitations = inPlace(m_listJunto, JuntoLogic.instance.beInviteList, ({ gangId }) => gangId);
    m_listJunto.numItems = this.invitations.length;
    this.guiComp.m_isEmpty.selectedPage = yesNo(!this.invitations.length);
  }

  private drawInvitation(row: JuntoBeInviteItemGui, guild: GangInviteInfo): void {
    mjuntoUIUtil.setJuntoLogo(guild.badge, row.m_compLogo.m_icon);
    row.m_lblTit.text = guild.name;
    row.m_lblLv.text = String(guild.mainLv);
    row.m_lblNum.text = mstring.replaceString(this.mLang.BE_INVITE.NUM_PRO, guild.playerNum, guild.playerMaxNum);
    countUp(row.m_lblTime, guild.inviteTime);
    // Greyed once the guild is full: 30 of 30 members greys the button, 29 of 30 doesn't.
    row.m_btnJoin.m_isAsh.selectedPage = yesNo(guild.playerNum >= guild.playerMaxNum);
    row.m_btnJoin.setClick(() => mjuntoProto.agreeBeInviteReq(guild.gangId));
  }
}
