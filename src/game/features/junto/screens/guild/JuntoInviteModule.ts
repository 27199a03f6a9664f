/*
 * Lists players who can be invited to the guild, with the number of invitations used and allowed.
 * Each showing first draws whatever list JuntoLogic already holds and then requests a new one; the
 * answer arrives as an event that draws again. The same request follows the refresh button and the
 * change of day. Invitation state is read from JuntoLogic for each row, while the binder keeps
 * only the array it last drew.
 */
import { countUp, fClass, FViewBinder, mstring } from '#src/framework';
import { mcommonEvent } from '#src/game/config/CommonEvent';
import { DayDataUpLogic } from '#src/game/shell/day/DayDataUpLogic';
import { mlistEffectUtil } from '#src/game/widgets/lists/ListEffectUtil';
import { shortName } from '#src/game/widgets/shortName';
import { yesNo } from '#src/game/widgets/yesNo';
import { type JuntoInviteItemGui, JuntoInviteUIGui } from '#src/gen/gui/Junto';
import type { ApplyGangPlayerInfo } from '#src/gen/messages';
import { mjuntoConst } from '../../JuntoConst';
import { mjuntoEvent } from '../../JuntoEvent';
import { JuntoLogic } from '../../JuntoLogic';
import { mjuntoProto } from '../../JuntoProto';
import { drawPerson, JuntoPanel, ROW_FADE, showGuildHelp } from '../juntoScreens';

/** Players without a guild, whom an officer may invite. */
@fClass('JuntoInviteModule')
export class JuntoInviteModule extends JuntoPanel<JuntoInviteUIGui> {
  override guiCls = JuntoInviteUIGui;
  override binderCls = JuntoInviteBinder;
}

@fClass('JuntoInviteBinder')
class JuntoInviteBinder extends FViewBinder<JuntoInviteModule> {
  /**
   * The very array that JuntoLogic holds, not a copy. Draw compares the two by identity to tell a
   * new list from a mere change of counts.
   */
  private candidates: ApplyGangPlayerInfo[] = [];

  override initViews(): void {
    const { m_listPlayer } = this.guiComp;
    m_listPlayer.itemRenderer = (i, row) => this.drawCandidate(row, this.candidates[i]!);
    m_listPlayer.setVirtual();
  }

  override addEvents(): void {
    this.guiComp.m_btnRefresh.onClick(() => mjuntoProto.getInviteListReq());
    this.guiComp.m_btnHelp.onClick(() => showGuildHelp(mjuntoConst.TEXT_ID.INVITE_HELP));
    this.listen(JuntoLogic.instance, mjuntoEvent.JOIN_EVENT.INVITE_LIST_UPDATE, this.draw);
    this.listen(DayDataUpLogic.instance, mcommonEvent.DAY_DATA_REFRESH, () => mjuntoProto.getInviteListReq());
  }

  override updateLang(): void {
    const gui = this.guiComp;
    const { INVITE } = this.mLang;
    gui.m_lblTitName.text = INVITE.TIT_NAME;
    gui.m_lblTitLv.text = INVITE.TIT_LEVEL;
    gui.m_lblTitNum.text = INVITE.TIT_ACT;
    gui.m_lblTitTime.text = INVITE.TIT_STATUS;
  }

  override beforeShow(): void {
    this.draw();
    mjuntoProto.getInviteListReq();
  }

  private draw(): void {
    const { m_listPlayer, m_richInviteNum, m_isEmpty } = this.guiComp;
    // No list at all means that none has arrived yet, which differs from an empty one. The count
    // is left blank and the empty page stays off until there is a list.
    const { inviteList, inviteTimes = 0, maxInviteTimes } = JuntoLogic.instance.inviteList ?? {};
    // An invitation changes only the counts.
    if (inviteList && inviteList === this.candidates) m_listPlayer.refresh();
    else {
      // A different array is a new list, so it is stored for the renderer and its rows fade in.
      // For the same array, the branch above only refreshes the rows, which updates their buttons
      // without playing the fade again.
      this.candidates = inviteList ?? [];
      mlistEffectUtil.playListAlphaAni(this.module, m_listPlayer, 1, this.candidates.length, ROW_FADE);
    }
    // The comparison with 0 fails when the list is undefined, so a list still on its way is not
    // shown as empty.
    m_isEmpty.selectedPage = yesNo(inviteList?.length === 0);
    const text = mstring.replaceString(this.mLang.INVITE.INVITE_NUM, inviteTimes, maxInviteTimes);
    m_richInviteNum.text = inviteList ? text : '';
  }

  private drawCandidate(row: JuntoInviteItemGui, player: ApplyGangPlayerInfo): void {
    // One particular value of the offline time marks a player as online. Any other value is a time
    // to count from.
    const isOnline = player.offlineTime === mjuntoConst.INVITE_OFFLINETIME_ONLINE;
    drawPerson(row, player);
    row.m_lblTit.text = shortName(player.name);
    row.m_compLevel.title = String(player.level);
    row.m_compFight.title = mstring.numFormat(player.fight);
    row.m_lblNum.text = String(player.liveness);
    if (isOnline) row.m_lblTime.text = this.mLang.TIT_ONLINE;
    else countUp(row.m_lblTime, player.offlineTime);
    const { inviteTimes = 0, maxInviteTimes = 0 } = JuntoLogic.instance.inviteList ?? {};
    const isInvited = JuntoLogic.instance.isInvited(player.playerId);
    // With 10 allowed, 9 used still permits an invitation and 10 used does not. Before the counts
    // are known, 0 < 0 is false and the button stays off.
    const canInvite = !isInvited && inviteTimes < maxInviteTimes;
    row.m_btnInvite.title = isInvited ? this.mLang.INVITE.INVITED : this.mLang.INVITE.INVITE;
    // A full guild only greys the button, and a tap still sends the request. A player already
    // invited, or a used-up allowance, also turns touch off below.
    row.m_btnInvite.m_isAsh.selectedPage = yesNo(!canInvite || JuntoLogic.instance.isFull);
    row.m_btnInvite.touchable = canInvite;
    // Set at each draw because a virtual list reuses its rows for other players, and the tap has
    // to concern the player now shown.
    row.m_btnInvite.setClick(() => mjuntoProto.invitePlayerReq(player.playerId));
  }
}
