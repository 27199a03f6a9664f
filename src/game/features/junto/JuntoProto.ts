/*
 * Carries the guild's traffic with the server, in both directions. Functions that ask send a
 * packet through GameProxy and return nothing; the answer comes back through a handler, which
 * passes the message to JuntoLogic or to its red packet, bounty or banquet store. The table at the
 * end ties packet ids to those handlers. Nothing is kept here. Where a handler both stores a
 * change and raises an event, it stores first, so that listeners read the new state. Only a bounty
 * party and a banquet answer are also noted on the way out.
 */
import { mlang } from '#src/framework';
import type { Messages as M } from '#src/gen/messages';
import { GameProxy } from '#src/game/net/GameProxy';
import { PacketID as P } from '#src/game/net/PacketID';
import { mprotoUtil } from '#src/game/net/ProtoUtil';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import { ALL_GUILDS, ALL_PLAYERS } from './JuntoConst';
import { mjuntoEvent } from './JuntoEvent';
import { JuntoLogic } from './JuntoLogic';
import { JuntoOfferLogic } from './JuntoOfferLogic';

const { JUNTO_OFFER_EVET, JUYI_EVENT } = mjuntoEvent;
/**
 * Looked up on each call, so loading this module does not ask for the instance.
 */
const junto = (): JuntoLogic => JuntoLogic.instance;
/** For a reply that carries nothing: the result arrives as a push. */
const ignore = (): void => {};

/**
 * Members refer to one another as `mjuntoProto`, not `this`: the arrow functions would not get the
 * object as `this`, and the handlers are handed to `bind` as bare functions.
 */
export const mjuntoProto = {
  // ---- the own guild. It also arrives unasked, which is how the player learns of having joined ----

  getGangInfoReq: (): void => GameProxy.sendMessage(P.WS_MSG_JUNTO_GET_GANG_INFO),
  // The message holds both the guild and today's donation counts. The counts go in first because
  // setDonateDic raises no event, while onPushMyJuntoInfo does; its listeners then find both up to
  // date. A null guild resets the player's guild id to 0 and empties the member index.
  onGangInfoResp(message: M['GangInfoSC']): void {
    junto().setDonateDic(message);
    junto().onPushMyJuntoInfo(message);
  },

  // ---- finding a guild ----

  createGangReq: (name: string, badge: number, declare: string, newPlayerNotice: number): void =>
    GameProxy.sendMessage(P.WS_MSG_JUNTO_CREATE_GANG, { name, badge, declare, newPlayerNotice }),
  joinReq: (gangId: number): void => GameProxy.sendMessage(P.WS_MSG_JUNTO_JOIN, { gangIds: [gangId] }),
  // ALL_GUILDS goes where a guild's id would stand, so one packet serves both ways of joining.
  oneKeyJoinReq: (): void => mjuntoProto.joinReq(ALL_GUILDS),

  getGangShortListReq: (): void => GameProxy.sendMessage(P.WS_MSG_JUNTO_LIST),
  // JuntoLogic only passes this list on as an event, and does the same with search results, a
  // guild that was looked up and a member list. A screen that is not listening at that moment has
  // to ask again.
  onGangShortListResp: ({ gangList }: M['GangShortInfoSC']): void => junto().setCanJoinJuntoList(gangList),
  searchJuntoReq: (word: string): void => GameProxy.sendMessage(P.WS_MSG_JUNTO_SEARCH_GANG, { word }),
  onSearchJuntoResp: (message: M['SearchGangSC']): void => junto().setSearchGangData(message),
  toLookGangReq: (gangId: number): void => GameProxy.sendMessage(P.WS_MSG_JUNTO_LOOK_JUNTO, { gangId }),
  onLookGangInfoResp: (message: M['GetGangShortInfoSC']): void => junto().setLookJuntoInfo(message),
  getMembersReq: (gangId: number): void => GameProxy.sendMessage(P.WS_MSG_JUNTO_MEMBER_LIST, { gangId }),
  // Leaves the own guild's record alone, even when the list is that of the own guild. Joins,
  // leaves and the full guild record are what change the members there.
  onGetMembersResp: ({ gang }: M['GangPlayersSC']): void => junto().setJuntoMembers(gang),

  getSelfApplyIngReq: (): void => GameProxy.sendMessage(P.WS_MSG_JUNTO_ME_R_LIST),
  // Replaces the former list as a whole: after [3, 7], hasApplyIng(7) is true and hasApplyIng(5)
  // is false. The list is emptied once the player is in a guild.
  onSelfApplyIngResp: ({ applyList }: M['ApplyingGangSC']): void => junto().setSelfApplyIng(applyList),

  getBeInviteListReq: (): void => GameProxy.sendMessage(P.WS_MSG_JUNTO_BEINVITE),
  onBeInviteListResp: ({ gangList }: M['InviteGangSC']): void => junto().setBeInviteList(gangList),
  // The field is called gangId but holds a list here, whereas toLookGangReq sends a bare number
  // under the same name.
  agreeBeInviteReq: (gangId: number): void =>
    GameProxy.sendMessage(P.WS_MSG_JUNTO_AGREE_BEINVITE, { gangId: [gangId] }),
  onAgreeBeInviteResp: ignore,
  // Only sends. The invitations that JuntoLogic holds stay until setBeInviteList is given a new
  // list.
  ignoreAllBeInviteReq: (): void => GameProxy.sendMessage(P.WS_MSG_JUNTO_REJECT_BEINVITE, { gangId: [ALL_GUILDS] }),

  // ---- finding members ----

  getApplyedPlayerListReq: (): void => GameProxy.sendMessage(P.WS_MSG_JUNTO_ALL_R_LIST),
  // The red dot for applicants follows from this list together with the player's right to answer
  // them, so an empty list puts it out.
  onApplyedPlayerListResp: ({ applyList }: M['ApplyPlayerSC']): void => junto().setReqList(applyList),
  // The last argument tells whether everybody is meant, and it looks at the first id alone.
  // ALL_PLAYERS therefore has to come first: [ALL_PLAYERS] gives true, an ordinary id in front of
  // it gives false, and so does an empty list.
  passJoinReq: (playerIds: string[]): void =>
    GameProxy.sendOneOrAll(P.WS_MSG_JUNTO_PASS_REQ, { playerIds }, playerIds[0] === ALL_PLAYERS),
  passAllJoinReq: (): void => mjuntoProto.passJoinReq([ALL_PLAYERS]),
  onAgreeApplyResp: ignore,
  // Unlike passJoinReq this has no flag for the case of everybody; ALL_PLAYERS within the list is
  // all that says so.
  rejectJoinReq: (playerIds: string[]): void => GameProxy.sendMessage(P.WS_MSG_JUNTO_REJECT_REQ, { playerIds }),
  ignoreAllJoinReq: (): void => mjuntoProto.rejectJoinReq([ALL_PLAYERS]),
  onRejectApplyResp: ignore,

  getInviteListReq: (): void => GameProxy.sendMessage(P.WS_MSG_JUNTO_INVITE_LIST),
  // A whole new list also wipes the marks of who was invited, so isInvited is false for everybody
  // until the next onInvitePlayerResp.
  onInvitePlayerListResp: (message: M['InvitePlayerListSC']): void => junto().setInvitePlayersList(message),
  invitePlayerReq: (playerId: string): void => GameProxy.sendMessage(P.WS_MSG_JUNTO_INVITE_PLAYER, { playerId }),
  // Marks the one player as invited and replaces only the two counts, today's invitations and
  // their limit. The players listed stay as they were, so the list need not be asked for again.
  onInvitePlayerResp: (message: M['InviteSC']): void => junto().updateInvite(message),

  // Sends, in spite of its prefix, as do onUpdateNoticeReq, onUpdateDeclareReq and the banquet's
  // functions that end in Rep or Req. Handlers end in Resp.
  onShoutReq: (): void => GameProxy.sendMessage(P.WS_MSG_JUNTO_SHOUTING),
  onShoutResp: ignore,

  // ---- members ----

  onMemberJoinResp({ playerList }: M['PlayerJoinSC']): void {
    // Somebody who is a member already has his record overwritten in place. The event follows the
    // loop, so a push of five members makes listeners redraw once and not five times.
    for (const member of playerList) junto().setPlayerJoin(member);
    junto().dispatchEventWith(JUYI_EVENT.MEMBER_JOIN);
  },
  onMemberLeaveResp({ playerList }: M['PlayerLeaveSC']): void {
    // Ids that are not in the guild are skipped. If the player's own id is among them the whole
    // guild is dropped, and the ids after it then find no members and do nothing.
    for (const playerId of playerList) junto().setPlayerLeave(playerId);
    junto().dispatchEventWith(JUYI_EVENT.MEMBER_LEAVE);
  },

  toGangQuitReq: (): void => GameProxy.sendMessage(P.WS_MSG_JUNTO_QUIT),
  onGangQuitResp(): void {
    // Besides the record this clears the red packets, the marks of invited players and the guild's
    // chat lines. It has to come before the event, or listeners would still see the player in the
    // guild.
    junto().setMyJuntoInfo(null);
    junto().dispatchEventWith(JUYI_EVENT.QUIT_JUNTO);
  },

  toGangFireOutReq: (playerId: string): void => GameProxy.sendMessage(P.WS_MSG_JUNTO_FIRE_OUT, { playerId }),
  onGangFireOutResp({ playerId }: M['FirePlayerSC']): void {
    // Takes the same path as a leave, so it also works when the player himself is the one
    // dismissed. Should a leave push name the same player too, the second removal finds nobody and
    // changes nothing.
    junto().setPlayerLeave(playerId);
    junto().dispatchEventWith(JUYI_EVENT.DRIVE_OUT_PLAYER);
  },

  toGangOccupChangeReq: (playerId: string, occup: number): void =>
    GameProxy.sendMessage(P.WS_MSG_JUNTO_OCCUP_CHANGE, { playerId, occup }),
  onGangOccupChangeResp({ playerId, occup }: M['OccupChangeSC']): void {
    // The member list and the index by id share one record, so a single assignment changes the
    // post for both, and with it the rights that are worked out from the post. An unknown id is
    // ignored, but the event is raised all the same.
    junto().setPlayerOccup(playerId, occup);
    junto().dispatchEventWith(JUYI_EVENT.PLAYER_OCCUP_UPDATE);
  },

  // ---- settings, notice and log ----

  setJuntoReq: (name: string, badge: number, examine: number, fightNeed: number, newPlayerNotice: number): void =>
    GameProxy.sendMessage(P.WS_MSG_JUNTO_SET, {
      ...{ name, badge, examine, fightNeed, newPlayerNotice },
      former: junto().getMyJuntoInfo()?.baseInfo,
    }),
  // Every member's copy of the settings is replaced, but JUNTO_MY_SET is raised only for the
  // player who made the change. A screen that waits for its own save should listen to that one,
  // since GUILD_CHANGED also comes for the changes of others.
  onJuntoSetResp: (message: M['GangSetSC']): void => junto().updateGangBySet(message),
  onUpdateNoticeReq: (notice: string): void => GameProxy.sendMessage(P.WS_MSG_JUNTO_UPDATE_NOTICE, { notice }),
  // Writes just the text into the settings held, and is dropped without a guild. The declaration
  // works likewise, under a packet and an event of its own.
  onUpdateNoticeResp: (message: M['UpdateNoticeSC']): void => junto().setNotice(message),
  onUpdateDeclareReq: (declare: string): void => GameProxy.sendMessage(P.WS_MSG_JUNTO_UPDATE_DECLARE, { declare }),
  onUpdateDeclareResp: (message: M['UpdateDeclareSC']): void => junto().setDeclare(message),
  getNoticeInfoReq: (): void => GameProxy.sendMessage(P.WS_MSG_JUNTO_NOTICE_INFO),
  onNoticeInfoResp: (message: M['GangLivenessSC']): void => junto().setNoticeInfo(message),
  toGangLogInfoReq: (): void => GameProxy.sendMessage(P.WS_MSG_JUNTO_LOG_INFO),
  // The log is not stored; it exists only as the event's payload.
  onGamgLogInfoResp: (message: M['GangLogSC']): void => junto().dispatchEventWith(JUYI_EVENT.JUNTO_LOG_INFO, message),

  // ---- buildings and donations. Fund and levels change only with the growth record, which is pushed first ----

  toGangGrowInfoReq: (): void => GameProxy.sendMessage(P.WS_MSG_JUNTO_GROW_INFO),
  // Replaces the whole growth record, from which building levels, the fund and the room left in
  // the coffers are read. One that arrives after the player has left is dropped.
  onGangGrowInfoResp: ({ growInfo }: M['GangGrowInfoSC']): void => junto().setJuntoGrowInfo(growInfo),

  toGangUnlockBuildingReq: (buildingId: number): void =>
    GameProxy.sendMessage(P.WS_MSG_JUNTO_UNLOCK_BUILDING, { buildingId }),
  // Only announces the unlocking: without a level, onBuildUp shows it as an unlock at level 1. The
  // building's state is not touched here, so the growth record has to be in place before listeners
  // of the event look it up.
  onGangUnlockBuildingResp({ buildingId }: M['UnlockBuildingSC']): void {
    junto().onBuildUp(buildingId);
    junto().dispatchEventWith(JUYI_EVENT.BUILDING_UNLOCK);
  },
  // The default is worked out at the time of the call and is the present level, not the one aimed
  // at: a building at level 3 sends 3. A locked one sends 1, because getBuildingLevel never goes
  // below that.
  toGangLvUpBuildingReq: (buildingId: number, level = junto().getBuildingLevel(buildingId)): void =>
    GameProxy.sendMessage(P.WS_MSG_JUNTO_LV_UP_BUILDING, { buildingId, level }),
  // The level in the reply decides what is shown: 4 appears as a rise to level 4, while 0 would be
  // taken for an unlock.
  onGangLvUpBuildingResp({ buildingId, level }: M['BuildingLvUpSC']): void {
    junto().onBuildUp(buildingId, level);
    junto().dispatchEventWith(JUYI_EVENT.BUILDING_UP_LEVEL);
  },

  toGangDonateReq: (): void => GameProxy.sendMessage(P.WS_MSG_JUNTO_DONATE),
  // Takes over today's counts and nothing else. Adding the gift to the fund here would count it
  // twice, as the growth record brings the new fund. The counts have to be set before the event
  // because the donation's red dot compares them with the day's limit.
  onGangDonateResp(message: M['DonateSC']): void {
    junto().setDonateDic(message);
    junto().dispatchEventWith(JUYI_EVENT.GOLD_DONATE);
  },
  toGangDonateLogReq: (): void => GameProxy.sendMessage(P.WS_MSG_JUNTO_DONATE_LOG),
  onGangDonateLogResp: (message: M['DonateRecSC']): void =>
    junto().dispatchEventWith(JUYI_EVENT.GOLD_DONATE_LOG, message),

  // ---- red packets ----

  toPlayerPacketReq: (): void => GameProxy.sendMessage(P.WS_MSG_JUNTO_PLAYERPACKET),
  onUpdatePlayerPacketResp: (message: M['SendPlayerRedPacketSC']): void => junto().redPackets.setRedPacketdata(message),
  // No request here uses this packet id or that of onPacketCountResp, so neither handler may count
  // on a request having gone before.
  onUpdateGetPacketResp: (message: M['SendRedPacketUpdateSC']): void => junto().redPackets.updateRedPacketdata(message),
  onPacketCountResp: ({ drawCount }: M['SendRedPacketDrawCountSC']): void =>
    junto().redPackets.setPacketCount(drawCount),

  /** Asks for a packet's detail. It draws nothing. */
  toDrawPacketReq: (redId: string): void => GameProxy.ask(P.WS_MSG_JUNTO_GETREDPACKET, { redId }),
  /** The same for a packet that is on show. */
  followPacketReq: (redId: string): void => GameProxy.sendMessage(P.WS_MSG_JUNTO_GETREDPACKET, { redId }),
  // Serves toDrawPacketReq and followPacketReq alike. Both send the same packet id, so the handler
  // cannot tell which of them asked.
  ontoDrawPacketResp: (message: M['GetRedPacketSC']): void => junto().redPackets.updateDrawPacketDate(message),
  /** Where something is left, the reply offers the packet. */
  toGetPacketNumReq: (redId: string): void => GameProxy.ask(P.WS_MSG_JUNTO_GETREDPACKETNUM, { redId }),
  onGetPacketNumResp: (message: M['GetRedPacketNumSC']): void => junto().redPackets.setGetPacketdata(message),
  /** Draws a share. */
  DrawPacketRep: (redId: string): void => GameProxy.sendMessage(P.WS_MSG_JUNTO_DRAWREDPACKET, { redId }),
  // This is the reply to an actual draw. The two handlers above it answer questions about a
  // packet, so the three must not be swapped in the table below.
  onDrawPacketResp: (message: M['DrawRedPacketSC']): void => junto().redPackets.setGetPacketInfo(message),

  /** Sends a packet that the player was given, in `num` shares. */
  toPostPacketReq: (redId: string, num: number): void =>
    GameProxy.sendMessage(P.WS_MSG_JUNTO_POSTPACKET, { redId, num }),
  ontoPostPacketResp: ignore,
  /** Asks which amounts the player may pay into a packet. */
  toFitRedPacketReq: (): void => GameProxy.ask(P.WS_MSG_JUNTO_FITREDPACKET),
  onFitRedPacketResp: (message: M['FitRedPacketQuotaSC']): void => junto().redPackets.setRedPacketQuota(message),
  /** Sends a packet that the player pays for. It shows with the next change of the lists. */
  toDrivingPacketReq: (packet: M['DrivingRedPacketCS']): void =>
    GameProxy.sendMessage(P.WS_MSG_JUNTO_DRIVINGREDPACKET, packet),

  // ---- the bounty board ----

  toJuntoOfferRewardInfo: (): void => GameProxy.sendMessage(P.WS_MSG_OFFER_REWARD_INFO),
  onPushOfferRewardInfoResp: (message: M['SendOfferTaskSC']): void => junto().bounties.updateOfferRewardInfo(message),

  // Own and borrowed heroes are noted together, so both kinds vanish from the lists of eligible
  // heroes while the request is under way. A second call for the same task sends nothing until the
  // first is answered.
  toReceiveOfferTaskReq(taskType: number, taskUId: string, roleUIds: string[], helpRoleUIds?: string[]): void {
    // Noting and sending belong together and in this order. A refusal names no task, so
    // JuntoOfferLogic releases the party noted longest; that is the right one only as long as
    // parties are noted in the order in which their requests go out.
    if (JuntoOfferLogic.instance.noteLeaving(taskUId, [...roleUIds, ...(helpRoleUIds ?? [])]))
      GameProxy.sendMessage(P.WS_MSG_OFFER_REWARD_TASK, { taskUId, taskType, roleUIds, helpRoleUIds });
  },
  onReceiveOfferTaskResp(message: M['ReceiveOfferTaskSC']): void {
    // The store comes first because the event makes JuntoOfferLogic let go of the party. If the
    // store did not count the heroes as away by then, they would look free to listeners in
    // between.
    junto().bounties.receiveOfferTask(message);
    junto().dispatchEventWith(JUNTO_OFFER_EVET.RECEIVE_OFFER_TASK, message);
    mpopupUtil.toast(mlang.text('JUNTO').OFFER_REWARD.TASK_SEND_SUC);
  },
  /** Without a task, all that are finished. */
  toGetOfferRewardReq: (taskType: number, taskUId = '', more: { firstUId?: string; lost?: number } = {}): void =>
    GameProxy.sendMessage(P.WS_MSG_OFFER_REWARD_GET_REWARD, { taskUId, taskType, ...more }),
  onGetOfferRewardResp(message: M['DrawOfferTaskSC']): void {
    // The store settles the task before the event, which carries no data: listeners have to read
    // the board anew.
    junto().bounties.overOfferTask(message);
    junto().dispatchEventWith(JUNTO_OFFER_EVET.GET_OFFER_TASK_REWARD);
  },
  /** The new board arrives as a push. */
  toResetOfferRewardReq: (taskType: number): void =>
    GameProxy.sendMessage(P.WS_MSG_OFFER_REWARD_REPLER_TASK, { taskType }),
  toAssistUpgradeReq: (): void => GameProxy.sendMessage(P.WS_MSG_OFFER_REWARD_LEVEL),
  onAssistUpgradeResp: (message: M['UpLvOfferTaskSC']): void => junto().bounties.updateAssistLvInfo(message),

  /** `type` is one of `ASSIST`. */
  toSetAssistOfferRoleReq: (roleUIds: string[], type: number): void =>
    GameProxy.sendMessage(P.WS_MSG_OFFER_REWARD_ASSIST, { roleUIds, type }),
  onSetAssistOfferRoleResp(message: M['AssistOfferTaskSC']): void {
    junto().bounties.updateMyAssistInfo(message);
    junto().dispatchEventWith(JUNTO_OFFER_EVET.UPDATE_ASSIST);
  },
  // Comes unasked, as does onOffGangAssistRoleResp: neither packet id is sent from here. Both
  // concern the heroes lent to the guild, while the handler above takes the reply to the player's
  // own lending.
  onUpdateGangAssistRoleResp(message: M['SendAssistRoleInfoSC']): void {
    junto().bounties.updateGangAssistInfo(message);
    junto().dispatchEventWith(JUNTO_OFFER_EVET.UPDATE_GANG_ASSIST);
  },
  onOffGangAssistRoleResp(message: M['SendUnAssistRoleSC']): void {
    junto().bounties.offGangAssistInfo(message);
    junto().dispatchEventWith(JUNTO_OFFER_EVET.OFF_GANG_ASSIST);
  },

  // ---- the banquet ----

  /** No schema describes the reply, so it arrives as bytes, which have no `info`. */
  onDinnerDataRep: (): void => GameProxy.sendMessage(P.WS_MSG_JUNTO_DINNER_DATA),
  // Testing with `in` covers both shapes: a byte array has no such key, so setDinnerData gets
  // undefined. Reading `message.info` directly would not pass the type check for the byte array.
  onDinnerDataResp: (message: Uint8Array | { info?: unknown }): void =>
    junto().banquet.setDinnerData('info' in message ? message.info : undefined),

  onGoGangPartyRep: (): void => GameProxy.sendMessage(P.WS_MSG_JUNTO_GO_DINNER),
  onGoGangPartyResp: (message: M['EnterGangPartySC']): void => junto().banquet.setPlayerListData(message),
  onUpdataDinnerDataResp: (message: M['GangPartyProgSC']): void => junto().banquet.setUpdataDinnerData(message),
  // The packet id is shared with onLeaveResp, which removes another player. What has to happen
  // when the player himself leaves therefore cannot hang on that handler.
  onLeaveRep: (): void => GameProxy.sendMessage(P.WS_MSG_JUNTO_LEAVE_DINNER),
  /** Somebody else has left. */
  onLeaveResp: (message: M['LeaveGangPartySC']): void => junto().banquet.setDeletePlayer(message),
  // One letter apart from the next handler, but a different message: this one brings a player who
  // joins, the other a change to a player.
  onUpdataPlayerResp: (message: M['JoinPartyPlayerSC']): void => junto().banquet.setUpdataPlayer(message),
  onUpdateplayerResp: (message: M['UpdatePartyPlayerSC']): void => junto().banquet.setUpdateplayerResp(message),

  onDinneRanswerRep(info: { quesId: number; chooseId: number }): void {
    // The answer is noted only if the packet went out. Noting it regardless would record an answer
    // that the server never received.
    if (GameProxy.trySend(P.WS_MSG_JUNTO_DINNER_ANSWER, { info })) junto().banquet.noteAnswer(info);
  },
  onDinneRanswerResp: (message: M['AnswerSC']): void => junto().banquet.setDinneRanswer(message),

  /** Collects the contribution that is due. */
  onDinnerBanggongRep: (): void => GameProxy.sendMessage(P.WS_MSG_JUNTO_DINNER_BANGGONG),
  onDinnerBanggongResp: (message: M['AddContributeSC']): void => junto().banquet.setDinnerBanggong(message),
  onDinnerSpeedReq: (): void => GameProxy.sendMessage(P.WS_MSG_JUNTO_DINNER_SPEED),
  onDinnerSpeedResp: (message: M['SpeedUpAddContributeSC']): void => junto().banquet.setDinnerSpeed(message),

  /** The outcome arrives as a change of the boxes, and a reward. */
  onOpenBoxReq: (boxId: number): void => GameProxy.sendMessage(P.WS_MSG_JUNTO_OPENBOX_BOX, { boxId }),
  // Boxes appear and change through this handler and the next. Opening one has no entry of its own
  // in the table below, so a screen has to wait for these changes.
  onLaunchBoxResp: (message: M['LaunchBoxSC']): void => junto().banquet.setLaunchBox(message),
  onUpdateBoxResp: (message: M['UpdateBoxSC']): void => junto().banquet.setUpdateBoxResp(message),

  /** Whether the server has the player in the venue. */
  onDinnerStaeReq: (): void => GameProxy.sendMessage(P.WS_MSG_JUNTO_OPENDINNER),
  // Does more than keep the flag: it also has ActivityLimitLogic set up its times, from which the
  // banquet's red dot learns whether the doors are open. It raises no event itself.
  onDinnerStaeResp: ({ inParty }: M['CheckInPartySC']): void => junto().setDinnerStaeResp(inParty),
};

// Runs once, when the module is first loaded, so the module has to be imported before the first of
// these packets arrives. A reply comes under the id of its request, as with WS_MSG_JUNTO_LIST. A
// new handler needs a row here to be reached, and a second row with the same id would replace the
// first.
mprotoUtil.bind(mjuntoProto, {
  [P.WS_MSG_JUNTO_GET_GANG_INFO]: mjuntoProto.onGangInfoResp,
  [P.WS_MSG_JUNTO_LIST]: mjuntoProto.onGangShortListResp,
  [P.WS_MSG_JUNTO_SET]: mjuntoProto.onJuntoSetResp,
  [P.WS_MSG_JUNTO_ME_R_LIST]: mjuntoProto.onSelfApplyIngResp,
  [P.WS_MSG_JUNTO_ALL_R_LIST]: mjuntoProto.onApplyedPlayerListResp,
  [P.WS_MSG_JUNTO_PASS_REQ]: mjuntoProto.onAgreeApplyResp,
  [P.WS_MSG_JUNTO_REJECT_REQ]: mjuntoProto.onRejectApplyResp,
  [P.WS_MSG_JUNTO_INVITE_LIST]: mjuntoProto.onInvitePlayerListResp,
  [P.WS_MSG_JUNTO_INVITE_PLAYER]: mjuntoProto.onInvitePlayerResp,
  [P.WS_MSG_JUNTO_BEINVITE]: mjuntoProto.onBeInviteListResp,
  [P.WS_MSG_JUNTO_AGREE_BEINVITE]: mjuntoProto.onAgreeBeInviteResp,
  [P.WS_MSG_JUNTO_QUIT]: mjuntoProto.onGangQuitResp,
  [P.WS_MSG_JUNTO_FIRE_OUT]: mjuntoProto.onGangFireOutResp,
  [P.WS_MSG_JUNTO_MEMBER_LIST]: mjuntoProto.onGetMembersResp,
  [P.WS_MSG_JUNTO_MEMBER_JOIN]: mjuntoProto.onMemberJoinResp,
  [P.WS_MSG_JUNTO_MEMBER_LEAVE]: mjuntoProto.onMemberLeaveResp,
  [P.WS_MSG_JUNTO_SEARCH_GANG]: mjuntoProto.onSearchJuntoResp,
  [P.WS_MSG_JUNTO_LOOK_JUNTO]: mjuntoProto.onLookGangInfoResp,
  [P.WS_MSG_JUNTO_OCCUP_CHANGE]: mjuntoProto.onGangOccupChangeResp,
  [P.WS_MSG_JUNTO_LV_UP_BUILDING]: mjuntoProto.onGangLvUpBuildingResp,
  [P.WS_MSG_JUNTO_DONATE]: mjuntoProto.onGangDonateResp,
  [P.WS_MSG_JUNTO_GROW_INFO]: mjuntoProto.onGangGrowInfoResp,
  [P.WS_MSG_JUNTO_UNLOCK_BUILDING]: mjuntoProto.onGangUnlockBuildingResp,
  [P.WS_MSG_JUNTO_UPDATE_NOTICE]: mjuntoProto.onUpdateNoticeResp,
  [P.WS_MSG_JUNTO_UPDATE_DECLARE]: mjuntoProto.onUpdateDeclareResp,
  [P.WS_MSG_JUNTO_SHOUTING]: mjuntoProto.onShoutResp,
  [P.WS_MSG_JUNTO_DONATE_LOG]: mjuntoProto.onGangDonateLogResp,
  [P.WS_MSG_JUNTO_NOTICE_INFO]: mjuntoProto.onNoticeInfoResp,
  [P.WS_MSG_JUNTO_LOG_INFO]: mjuntoProto.onGamgLogInfoResp,
  [P.WS_MSG_JUNTO_DINNER_DATA]: mjuntoProto.onDinnerDataResp,
  [P.WS_MSG_JUNTO_GO_DINNER]: mjuntoProto.onGoGangPartyResp,
  [P.WS_MSG_JUNTO_LEAVE_DINNER]: mjuntoProto.onLeaveResp,
  [P.WS_MSG_JUNTO_DINNER_ANSWER]: mjuntoProto.onDinneRanswerResp,
  [P.WS_MSG_JUNTO_DINNER_BANGGONG]: mjuntoProto.onDinnerBanggongResp,
  [P.WS_MSG_JUNTO_DINNER_SPEED]: mjuntoProto.onDinnerSpeedResp,
  [P.WS_MSG_JUNTO_UPDATA_DINNER_DATA]: mjuntoProto.onUpdataDinnerDataResp,
  [P.WS_MSG_JUNTO_UPDATA_PLAYER_DATA]: mjuntoProto.onUpdataPlayerResp,
  [P.WS_MSG_JUNTO_LAUNCH_BOX]: mjuntoProto.onLaunchBoxResp,
  [P.WS_MSG_JUNTO_UPDATE_BOX]: mjuntoProto.onUpdateBoxResp,
  [P.WS_MSG_JUNTO_UPDATEPLAYER]: mjuntoProto.onUpdateplayerResp,
  [P.WS_MSG_JUNTO_OPENDINNER]: mjuntoProto.onDinnerStaeResp,
  [P.WS_MSG_OFFER_REWARD_INFO]: mjuntoProto.onPushOfferRewardInfoResp,
  [P.WS_MSG_OFFER_REWARD_TASK]: mjuntoProto.onReceiveOfferTaskResp,
  [P.WS_MSG_OFFER_REWARD_GET_REWARD]: mjuntoProto.onGetOfferRewardResp,
  [P.WS_MSG_OFFER_REWARD_ASSIST]: mjuntoProto.onSetAssistOfferRoleResp,
  [P.WS_MSG_OFFER_REWARD_ASSIST_UPDATE]: mjuntoProto.onUpdateGangAssistRoleResp,
  [P.WS_MSG_OFFER_REWARD_ASSIST_OFF]: mjuntoProto.onOffGangAssistRoleResp,
  [P.WS_MSG_OFFER_REWARD_LEVEL]: mjuntoProto.onAssistUpgradeResp,
  [P.WS_MSG_JUNTO_PLAYERPACKET]: mjuntoProto.onUpdatePlayerPacketResp,
  [P.WS_MSG_JUNTO_REDPACKETUPDATE]: mjuntoProto.onUpdateGetPacketResp,
  [P.WS_MSG_JUNTO_GETREDPACKET]: mjuntoProto.ontoDrawPacketResp,
  [P.WS_MSG_JUNTO_POSTPACKET]: mjuntoProto.ontoPostPacketResp,
  [P.WS_MSG_JUNTO_DRAWREDPACKET]: mjuntoProto.onDrawPacketResp,
  [P.WS_MSG_JUNTO_GETREDPACKETNUM]: mjuntoProto.onGetPacketNumResp,
  [P.WS_MSG_JUNTO_FITREDPACKET]: mjuntoProto.onFitRedPacketResp,
  [P.WS_MSG_JUNTO_REDPACKETDRAWCOUNT]: mjuntoProto.onPacketCountResp,
});
