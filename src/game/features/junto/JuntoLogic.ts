import { fClass, fSingle, FSingleBase, mlang, mtime } from '#src/framework';
import type {
  ApplyGangPlayerInfo,
  DonateSC,
  GangGrowInfo,
  GangInfo,
  GangInfoSC,
  GangInviteInfo,
  GangLivenessSC,
  GangPlayerInfo,
  GangSetSC,
  GangShortInfo,
  GetGangShortInfoSC,
  InvitePlayerListSC,
  InviteSC,
  SearchGangSC,
  UpdateDeclareSC,
  UpdateNoticeSC,
} from '#src/gen/messages';
import { AHIEVEMENT_TYPE } from '#src/game/features/achievement/AchievementConst';
import { AchievementLogic } from '#src/game/features/achievement/AchievementLogic';
import { LIMIT_WINDOW, mactivityConst } from '#src/game/features/activity/ActivityConst';
import { ActivityLimitLogic } from '#src/game/features/activity/ActivityLimitLogic';
import { BagLogic } from '#src/game/features/bag/BagLogic';
import { ChatLogic } from '#src/game/features/chat/ChatLogic';
import { ModuleName } from '#src/game/config/ModuleName';
import { showAnswer } from '#src/game/shell/showAnswer';
import { muser } from '#src/game/player/UserData';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import { BanquetStore } from './BanquetStore';
import { BountyStore } from './BountyStore';
import { JuntoCfg } from './JuntoCfg';
import { mjuntoConst, RESERVE_DAYS } from './JuntoConst';
import { mjuntoEvent } from './JuntoEvent';
import { mjuntoUIUtil } from './JuntoUIUtil';
import { RedPacketStore } from './RedPacketStore';

const { AUTH, BUILD_ID } = mjuntoConst;
const { PERSONAL, GANG } = mjuntoConst.OFFER_REWARD_TYPE;
const { CREATE_EVENT, JOIN_EVENT, NOTICE_EVENT } = mjuntoEvent;

/** The player's guild and the ways into one, with its red packets, bounty board and banquet. */
@fSingle
@fClass('JuntoLogic')
export class JuntoLogic extends FSingleBase {
  readonly redPackets = new RedPacketStore(this);
  readonly bounties = new BountyStore(this);
  readonly banquet = new BanquetStore(this);

  private _myJuntoInfo: GangInfo | null = null;
  /** The records of `playerList`, by player id. */
  private _juntoPlayerDic = new Map<string, GangPlayerInfo>();
  private _aMeReqIngList: number[] | null = null;
  private _aBeInviteList: GangInviteInfo[] | null = null;
  private _aReqList: ApplyGangPlayerInfo[] | null = null;
  private _aInvitePlayerList: Partial<InvitePlayerListSC> | null = null;
  /** Of those listed, by this player. */
  private readonly invited = new Set<string>();
  private _donateDic: DonateSC | null = null;

  /** The banquet's venue has been opened since the login. */
  isCheakFirs = false;
  private inParty = 0;

  static override get instance(): JuntoLogic {
    return this.single();
  }

  // ---- the guild ----

  onPushMyJuntoInfo({ gang }: GangInfoSC): void {
    this.setMyJuntoInfo(gang);
    this.dispatchEventWith(mjuntoEvent.MY_JUNTO_UPDATE);
  }

  /** None for a player who has left. */
  setMyJuntoInfo(gang: GangInfo | null): void {
    const former = this._myJuntoInfo?.baseInfo.gangId;
    muser.myData.setGangId(gang?.baseInfo.gangId ?? 0);
    this._myJuntoInfo = gang;
    this._juntoPlayerDic = new Map(gang?.playerList.map(member => [member.playerId, member]));
    if (muser.myData.checkIsInJunto()) this.setSelfApplyIng(null);
    if (!gang) {
      this.redPackets.clearRedPackets();
      this.invited.clear();
    }
    if (former && former !== gang?.baseInfo.gangId) ChatLogic.instance.forgetGuildLines();
  }
  getMyJuntoInfo(): GangInfo | null {
    return this._myJuntoInfo;
  }
  /** What the coffers can hold. */
  get mostFund(): number {
    return JuntoCfg.getGoldHouseCfgByLevel(this.getBuildingLevel(BUILD_ID.GOLD_HOUSE))?.CapitalHoldMax ?? 0;
  }
  /** What they can still take. Whatever is given beyond it is lost. */
  get fundRoom(): number {
    return Math.max(0, this.mostFund - (this._myJuntoInfo?.growInfo.fund ?? 0));
  }

  // A change that arrives after the player has left is dropped.
  setJuntoGrowInfo(info: GangGrowInfo): void {
    if (!this._myJuntoInfo) return;
    this._myJuntoInfo.growInfo = info;
    this.dispatchEventWith(mjuntoEvent.JUYI_EVENT.GUILD_CHANGED);
  }
  updateGangBySet({ playerId, baseInfo }: GangSetSC): void {
    if (!this._myJuntoInfo) return;
    this._myJuntoInfo.baseInfo = baseInfo;
    this.dispatchEventWith(mjuntoEvent.JUYI_EVENT.GUILD_CHANGED);
    if (playerId === muser.myData.attrInfo.playerId) this.dispatchEventWith(mjuntoEvent.JUNTO_MY_SET);
  }
  setNotice({ notice }: UpdateNoticeSC): void {
    if (!this._myJuntoInfo) return;
    this._myJuntoInfo.baseInfo.notice = notice;
    this.dispatchEventWith(NOTICE_EVENT.UPDATE_NOTICE, notice);
  }
  setDeclare({ declare }: UpdateDeclareSC): void {
    if (!this._myJuntoInfo) return;
    this._myJuntoInfo.baseInfo.declare = declare;
    this.dispatchEventWith(NOTICE_EVENT.UPDATE_DECLARE, declare);
  }

  setDonateDic({ donateNum1, donateNum2 }: DonateSC): void {
    this._donateDic = { donateNum1, donateNum2 };
  }
  /** Today's donations of either kind. */
  getDonateDic(): DonateSC | null {
    return this._donateDic;
  }

  // ---- its members ----

  /** For a member who is known already it is a new record, in the same place: the order tells who succeeds the leader. */
  setPlayerJoin(member: GangPlayerInfo): void {
    if (!this._myJuntoInfo) return;
    const known = this.getJuntoPlayerInfo(member.playerId);
    if (known) return void Object.assign(known, member);
    this._juntoPlayerDic.set(member.playerId, member);
    this._myJuntoInfo.playerList.push(member);
  }
  setPlayerLeave(playerId: string): void {
    if (!this._juntoPlayerDic.has(playerId)) return;
    if (playerId === muser.myData.attrInfo.playerId) this.setMyJuntoInfo(null);
    else this.removeMember(playerId);
  }
  private removeMember(playerId: string): void {
    const guild = this._myJuntoInfo!;
    this._juntoPlayerDic.delete(playerId);
    guild.playerList = guild.playerList.filter(member => member.playerId !== playerId);
  }
  setPlayerOccup(playerId: string, occup: number): void {
    const member = this.getJuntoPlayerInfo(playerId);
    if (member) member.occup = occup;
  }

  getJuntoPlayerInfo(playerId: string): GangPlayerInfo | undefined {
    return this._juntoPlayerDic.get(playerId);
  }
  /** The player as a member. */
  get selGangInfo(): GangPlayerInfo | undefined {
    return this.getJuntoPlayerInfo(muser.myData.attrInfo.playerId);
  }
  /** How many the hall seats. */
  get seats(): number {
    return JuntoCfg.getJuntoCfgByLevel(this.getBuildingLevel(BUILD_ID.JUYI))?.StaffNumMax ?? 0;
  }
  get isFull(): boolean {
    return (this._myJuntoInfo?.playerList.length ?? 0) >= this.seats;
  }
  /** Who leads the guild when the player has left: of the highest post whoever joined first. */
  get heir(): GangPlayerInfo | undefined {
    const others = [...this._juntoPlayerDic.values()].filter(member => member !== this.selGangInfo);
    return others.sort((a, b) => a.occup - b.occup)[0];
  }
  getPosNumByOccup(occup: number): number {
    return this._myJuntoInfo?.playerList.filter(member => member.occup === occup).length ?? 0;
  }

  // ---- rights ----

  checkOccupPower(occup: number, right: number): boolean {
    return !!JuntoCfg.getPosCfgById(occup)?.Authority.includes(right);
  }
  /** Of the player's own post; false without a guild. */
  hasPower(right: number): boolean {
    const me = this.selGangInfo;
    return !!me && this.checkOccupPower(me.occup, right);
  }
  checkHasManagerPower(playerId: string): boolean {
    const member = this.getJuntoPlayerInfo(playerId);
    return !!member && [AUTH.KICKOFF, AUTH.APPOINT].some(right => this.checkOccupPower(member.occup, right));
  }
  /** Officers manage those who rank below them. */
  canManage(member: GangPlayerInfo): boolean {
    const me = this.selGangInfo;
    return !!me && me.occup < member.occup && this.checkHasManagerPower(me.playerId);
  }
  /** Runs the action if the player may answer applicants. */
  checkPowerBeforeDo(action: () => void, fallback?: (() => void) | null, showToast = true): void {
    if (this.hasPower(AUTH.CHECK)) return action();
    if (showToast) mjuntoUIUtil.toastNoPower();
    fallback?.();
  }

  // ---- replies that only screens keep ----

  setJuntoMembers(gang: GangInfo): void {
    this.dispatchEventWith(mjuntoEvent.MEMBERS_LIST_UPDATE, gang);
  }
  setLookJuntoInfo(message: GetGangShortInfoSC): void {
    this.dispatchEventWith(mjuntoEvent.LOOK_JUNTO_INFO, message);
  }
  setCanJoinJuntoList(guilds: GangShortInfo[]): void {
    this.dispatchEventWith(CREATE_EVENT.JUNTO_LIST, guilds);
  }
  setSearchGangData({ gangList }: SearchGangSC): void {
    this.dispatchEventWith(JOIN_EVENT.SEARCH_GANG_DATA, gangList);
  }
  setNoticeInfo(message: GangLivenessSC): void {
    this.dispatchEventWith(NOTICE_EVENT.NOTICE_INFO, message);
  }

  // ---- applications and invitations ----

  setSelfApplyIng(gangIds: number[] | null): void {
    this._aMeReqIngList = gangIds;
    this.dispatchEventWith(CREATE_EVENT.APPLY_JOIN);
  }
  /** The guilds that the player has applied to. */
  get meReqIngList(): number[] {
    return this._aMeReqIngList ?? [];
  }
  hasApplyIng(gangId: number): boolean {
    return this.meReqIngList.includes(gangId);
  }

  setBeInviteList(invitations: GangInviteInfo[]): void {
    this._aBeInviteList = invitations;
    this.dispatchEventWith(JOIN_EVENT.BEINVITE_LIST_UPDATE);
  }
  get beInviteList(): GangInviteInfo[] {
    return this._aBeInviteList ?? [];
  }

  setReqList(applicants: ApplyGangPlayerInfo[]): void {
    this._aReqList = applicants;
    this.dispatchEventWith(JOIN_EVENT.REQ_LIST_UPDATE);
  }
  get reqPlayerList(): ApplyGangPlayerInfo[] {
    return this._aReqList ?? [];
  }
  /** Whether there is an applicant whom the player may approve. */
  get hasReqPlayer(): boolean {
    return this.reqPlayerList.length > 0 && this.hasPower(AUTH.CHECK);
  }

  /** Whoever is listed anew may be invited again, having declined or left since. */
  setInvitePlayersList(record: Partial<InvitePlayerListSC>): void {
    this.invited.clear();
    this.changeInvites(record);
  }
  private changeInvites(record: Partial<InvitePlayerListSC>): void {
    this._aInvitePlayerList = record;
    this.dispatchEventWith(JOIN_EVENT.INVITE_LIST_UPDATE);
  }
  /** Whom the guild may invite, and how many invitations were sent today. */
  get inviteList(): Partial<InvitePlayerListSC> | null {
    return this._aInvitePlayerList;
  }
  isInvited(playerId: string): boolean {
    return this.invited.has(playerId);
  }
  updateInvite({ playerId, inviteTimes, maxInviteTimes }: InviteSC): void {
    this.invited.add(playerId);
    this.changeInvites({ ...this._aInvitePlayerList, inviteTimes, maxInviteTimes });
  }

  // ---- buildings ----

  /** At least 1, also when locked or without a guild. */
  getBuildingLevel(buildingId: number): number {
    return this._myJuntoInfo?.growInfo.buildingInfo[buildingId] || 1;
  }
  checkBuildingUnLock(buildingId: number, showTip = false): boolean {
    const isUnlocked = !!this._myJuntoInfo?.growInfo.buildingInfo[buildingId];
    if (!isUnlocked && showTip) mpopupUtil.toast(mlang.text('JUNTO').JUYI.BUILDING_LOCK_TIP);
    return isUnlocked;
  }
  checkBuildingMaxLevel(buildingId: number): boolean {
    return !!JuntoCfg.getBuildingStep(buildingId, this.getBuildingLevel(buildingId))?.isLast;
  }

  /** The reserve that must stay in the coffers. */
  getJuntoMinNeedFund(): number {
    return RESERVE_DAYS * (JuntoCfg.getJuntoCfgByLevel(this.getBuildingLevel(BUILD_ID.JUYI))?.CapitalDailyCost ?? 0);
  }
  private canAfford(cost: number): boolean {
    return this._myJuntoInfo!.growInfo.fund - this.getJuntoMinNeedFund() >= cost;
  }

  checkBuildingCanUnLock(buildingId: number): boolean {
    if (!this.hasPower(AUTH.BUIPD_OPT) || this.checkBuildingUnLock(buildingId)) return false;
    const row = JuntoCfg.getBuidCfgById(buildingId);
    return !!row && this.canAfford(row.UnlockCost);
  }

  checkBuildingCanUpLevel(buildingId: number): boolean {
    if (!this.hasPower(AUTH.BUIPD_OPT) || !this.checkBuildingUnLock(buildingId)) return false;
    const level = this.getBuildingLevel(buildingId);
    const step = JuntoCfg.getBuildingStep(buildingId, level);
    if (!step || step.isLast || !this.canAfford(step.cost)) return false;
    if (buildingId === BUILD_ID.JUYI) return this._myJuntoInfo!.growInfo.mainExp >= step.need;
    // Coffers and store never rise above the hall, whatever their rows say.
    return this.getBuildingLevel(BUILD_ID.JUYI) >= (buildingId === BUILD_ID.OFFER ? step.need : level + 1);
  }

  /** Without a level, the building was unlocked. */
  onBuildUp(buildingId: number, level?: number): void {
    const type = level ? 'levelup' : 'unlock';
    showAnswer(ModuleName.JuntoBuildUpSuccessModule, { type, buildingId, level: level || 1 });
  }

  // ---- the banquet's hours ----

  /** Every visit to the lobby asks, and from then on knows today's events. */
  setDinnerStaeResp(inParty: number): void {
    this.inParty = inParty;
    ActivityLimitLogic.instance._initActivityLimitTime();
  }
  /** 1 while the server has the player in the venue. */
  getDinnerState(): number {
    return this.inParty;
  }
  /** The banquet is open, and the player has not looked in. */
  checkRedHYTPoint(): boolean {
    const open = ActivityLimitLogic.instance._getActivityTime(
      mactivityConst.ACTIVITY_LIMIT_ID.ACTIVITY_LIMIT_201,
      LIMIT_WINDOW.OPEN,
    );
    return !!open?.isOpening && !this.isCheakFirs;
  }

  // ---- red dots ----

  /** Of the town's guild button. Applicants and the banquet don't count. */
  checkAllRedPoint(): boolean {
    if (!this._myJuntoInfo) return false;
    return (
      this.redPackets.checkRedPacketPoint() ||
      this.checkJuntoBuildRedPoint() ||
      this.checkJuntoDonateRedPoint() ||
      this.checkJuntoOfferRedPoint() ||
      AchievementLogic.instance.achieventDot(AHIEVEMENT_TYPE.JUNTO)
    );
  }

  checkBuildingRedPoint(buildingId: number): boolean {
    return this.checkBuildingCanUnLock(buildingId) || this.checkBuildingCanUpLevel(buildingId);
  }
  checkJuntoBuildRedPoint(): boolean {
    return Object.values(BUILD_ID).some(id => this.checkBuildingRedPoint(id));
  }
  checkJuntoManagerRedPoint(): boolean {
    return this.hasReqPlayer;
  }
  checkJuntoJuyiRedPoint(): boolean {
    return this.checkJuntoBuildRedPoint() || this.checkJuntoManagerRedPoint();
  }

  /** The player's own board can rise. */
  checkOfferSelfLevelUp(): boolean {
    const board = this.bounties.getOfferRewardInfo(PERSONAL);
    const levels = JuntoCfg.getOfferRewardPersonal();
    if (!board || !levels?.[board.level + 1]) return false;
    return board.qualityNum >= (levels[board.level]?.UpgradeNum[1] ?? Infinity);
  }
  checkJuntoOfferSelfLevelRedPoint(): boolean {
    return this.checkOfferSelfLevelUp();
  }

  /** The player may lend more heroes to the guild. */
  checkJuntoOfferHelpRedPoint(): boolean {
    const lent = this.bounties.getAllOfferRewardInfo()?.myRoleInfos;
    return !!lent && muser.myData.checkIsInJunto() && this.bounties.getAssistLimit() > lent.length;
  }

  /** Beside that, a task may be done. */
  checkJuntoOfferTaskRedPoint(type: number): boolean {
    if (type === PERSONAL ? this.checkOfferSelfLevelUp() : this.checkJuntoOfferHelpRedPoint()) return true;
    const now = mtime.getTime();
    return !!this.bounties
      .getOfferRewardInfo(type)
      ?.taskInfos.some(({ completionTime }) => completionTime && completionTime <= now);
  }

  checkJuntoOfferRedPoint(): boolean {
    return [PERSONAL, GANG].some(type => this.checkJuntoOfferTaskRedPoint(type));
  }

  /** The player can give of the cheaper kind. */
  checkJuntoDonateRedPoint(): boolean {
    if (!this.checkBuildingUnLock(BUILD_ID.GOLD_HOUSE)) return false;
    const row = JuntoCfg.getGoldHouseCfgByLevel(this.getBuildingLevel(BUILD_ID.GOLD_HOUSE));
    if (!row || (this._donateDic?.donateNum1 ?? 0) >= row.Num1) return false;
    const [cost] = BagLogic.instance.getItemCfg(row.DonationCost1);
    return !!cost && BagLogic.instance.checkItemEnough(cost.itemId, cost.num);
  }
}
