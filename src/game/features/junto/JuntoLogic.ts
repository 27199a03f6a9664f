import { fClass, fSingle, FSingleBase, mmodule, mtime } from '#src/framework';
import type {
  DrawRedPacketSC,
  GangGrowInfo,
  GangInfo,
  GangInfoSC,
  GangPlayerInfo,
  GetRedPacketNumSC,
  RedPacketView,
  SendOfferTaskInfo,
  SendOfferTaskSC,
} from '#src/gen/messages';
import { AHIEVEMENT_TYPE } from '#src/game/features/achievement/AchievementConst';
import { AchievementLogic } from '#src/game/features/achievement/AchievementLogic';
import { ActivityLimitLogic } from '#src/game/features/activity/ActivityLimitLogic';
import { BagLogic } from '#src/game/features/bag/BagLogic';
import { ModuleName } from '#src/game/config/ModuleName';
import { muser } from '#src/game/player/UserData';
import { JuntoCfg } from './JuntoCfg';
import { mjuntoConst, type RedPacket } from './JuntoConst';
import { mjuntoEvent } from './JuntoEvent';

const { AUTH, BUILD_ID, OFFER_REWARD_TYPE, REDPACKETSTATE } = mjuntoConst;
const { PACKET_VIEW, GET_PACKETINFO, PLAY_REDPACKET } = mjuntoEvent.RED_PACKET_EVENT;
/** So many days of upkeep stay in the coffers. */
const RESERVE_DAYS = 3;

/** The player's guild, with its red packets and its bounty board. */
@fSingle
@fClass('JuntoLogic')
export class JuntoLogic extends FSingleBase {
  /** How many red packets the player has drawn from, as the server counts. */
  drawCount = 0;
  private _myJuntoInfo: GangInfo | null = null;
  private donateNum1 = 0;
  private inParty = 0;
  private _offerRewardInfo: SendOfferTaskSC | null = null;
  private readonly _gangRedPacke = new Map<string, RedPacket>();
  private readonly _myRedPackets = new Map<string, RedPacket>();

  static override get instance(): JuntoLogic {
    return this.single();
  }

  // ---- the guild ----

  onPushMyJuntoInfo({ gang, donateNum1 }: GangInfoSC): void {
    this.donateNum1 = donateNum1;
    this.setMyJuntoInfo(gang);
    this.dispatchEventWith(mjuntoEvent.MY_JUNTO_UPDATE);
  }

  /** None for a player who has left. */
  setMyJuntoInfo(gang: GangInfo | null): void {
    muser.myData.setGangId(gang?.baseInfo.gangId ?? 0);
    this._myJuntoInfo = gang;
    if (gang) return;
    this._gangRedPacke.clear();
    this._myRedPackets.clear();
  }
  getMyJuntoInfo(): GangInfo | null {
    return this._myJuntoInfo;
  }
  setJuntoGrowInfo(info: GangGrowInfo): void {
    if (this._myJuntoInfo) this._myJuntoInfo.growInfo = info;
  }

  /** The player as a member. */
  get selGangInfo(): GangPlayerInfo | undefined {
    return this._myJuntoInfo?.playerList.find(({ playerId }) => playerId === muser.myData.attrInfo.playerId);
  }

  checkOccupPower(occup: number, right: number): boolean {
    return !!JuntoCfg.getPosCfgById(occup)?.Authority.includes(right);
  }

  /** Every visit to the lobby asks, and from then on knows today's events. */
  setDinnerStaeResp(inParty: number): void {
    this.inParty = inParty;
    ActivityLimitLogic.instance._initActivityLimitTime();
  }
  /** 1 while the guild dines. */
  getDinnerState(): number {
    return this.inParty;
  }

  // ---- its buildings ----

  /** At least 1, also without a guild. */
  getBuildingLevel(buildingId: number): number {
    return this._myJuntoInfo?.growInfo.buildingInfo[buildingId] || 1;
  }
  checkBuildingUnLock(buildingId: number): boolean {
    return !!this._myJuntoInfo?.growInfo.buildingInfo[buildingId];
  }

  /** What has to stay in the coffers. */
  getJuntoMinNeedFund(): number {
    return RESERVE_DAYS * (JuntoCfg.getJuntoCfgByLevel(this.getBuildingLevel(BUILD_ID.JUYI))?.CapitalDailyCost ?? 0);
  }

  checkBuildingCanUnLock(buildingId: number): boolean {
    if (!this.mayBuild() || this.checkBuildingUnLock(buildingId)) return false;
    const cost = JuntoCfg.getBuidCfgById(buildingId)?.UnlockCost;
    return cost !== undefined && this._myJuntoInfo!.growInfo.fund - this.getJuntoMinNeedFund() >= cost;
  }

  /** None rises above the hall. */
  checkBuildingCanUpLevel(buildingId: number): boolean {
    if (!this.mayBuild() || !this.checkBuildingUnLock(buildingId)) return false;
    const { fund, mainExp } = this._myJuntoInfo!.growInfo;
    const next = this.nextLevel(buildingId);
    return (
      !!next &&
      this.getBuildingLevel(BUILD_ID.JUYI) >= next.hall &&
      fund >= next.cost + this.getJuntoMinNeedFund() &&
      mainExp >= next.exp
    );
  }

  private mayBuild(): boolean {
    const me = this.selGangInfo;
    return !!me && this.checkOccupPower(me.occup, AUTH.BUIPD_OPT);
  }

  /** What the next level asks for; none after the last. */
  private nextLevel(buildingId: number): { cost: number; hall: number; exp: number } | null {
    const level = this.getBuildingLevel(buildingId);
    if (buildingId === BUILD_ID.JUYI) {
      const hall = JuntoCfg.getJuntoCfgByLevel(level);
      return hall && hall.ConstructionNeed > 0
        ? { cost: hall.CapitalLevelUpCost, hall: 0, exp: hall.ConstructionNeed }
        : null;
    }
    const board = buildingId === BUILD_ID.OFFER ? JuntoCfg.getOfferRewardGuildByTaskId(level) : null;
    const row =
      board ??
      (buildingId === BUILD_ID.GOLD_HOUSE
        ? JuntoCfg.getGoldHouseCfgByLevel(level)
        : JuntoCfg.getStoreCfgByLevel(level));
    return row && row.LevelUpCost > 0
      ? { cost: row.LevelUpCost, hall: board ? board.MainBuilding : level + 1, exp: 0 }
      : null;
  }

  // ---- red packets ----

  setRedPacketdata(lists: PacketLists): void {
    this.mergePackets(lists);
    this.dispatchEventWith(PLAY_REDPACKET);
  }
  updateRedPacketdata(lists: PacketLists): void {
    this.mergePackets(lists);
    this.dispatchEventWith(PACKET_VIEW);
    this.dispatchEventWith(PLAY_REDPACKET);
  }
  private mergePackets({ factionViews, personalViews }: PacketLists): void {
    for (const packet of factionViews) this._gangRedPacke.set(packet.redId, packet);
    for (const packet of personalViews) this._myRedPackets.set(packet.redId, packet);
  }

  /** Somebody has drawn. */
  setGetPacketInfo(message: DrawRedPacketSC): void {
    const { info } = message;
    for (const packets of [this._gangRedPacke, this._myRedPackets])
      if (packets.has(info.redId)) packets.set(info.redId, info);
    this.dispatchEventWith(PACKET_VIEW);
    this.dispatchEventWith(GET_PACKETINFO, message);
    this.dispatchEventWith(PLAY_REDPACKET);
  }

  /** Offers the packet if something is left in it. */
  setGetPacketdata({ redId, num }: GetRedPacketNumSC): void {
    const packet = this._gangRedPacke.get(redId) ?? this._myRedPackets.get(redId);
    if (num && packet) mmodule.showGuiModule(ModuleName.JuntoGrabRedModule, { RedInfo: packet, redId });
  }
  setPacketCount(drawCount: number): void {
    this.drawCount = drawCount;
  }

  /** The guild's red packets that are still open. */
  get getScreenRedPack(): RedPacket[] {
    return [...this._gangRedPacke.values()].filter(({ state }) => state === REDPACKETSTATE.ONE);
  }

  /** One can be drawn from, or the player's own waits to be sent. */
  checkRedPacketPoint(): boolean {
    const packets = new Map([...this._myRedPackets, ...this._gangRedPacke]);
    return [...packets.values()].some(
      ({ state, mine }) => state === REDPACKETSTATE.ONE || (!!mine && state === REDPACKETSTATE.UNSENT),
    );
  }

  // ---- the bounty board ----

  updateOfferRewardInfo(message: SendOfferTaskSC): void {
    this._offerRewardInfo = message;
    this.dispatchEventWith(mjuntoEvent.JUNTO_OFFER_EVET.UPDATE_OFFER_REWARD, message);
  }

  /** The player's own board, or the guild's. */
  getOfferRewardInfo(type: number): SendOfferTaskInfo | undefined {
    return this._offerRewardInfo?.sendOfferTaskInfos.find(board => board.type === type);
  }

  /** The player's own board can rise. */
  checkOfferSelfLevelUp(): boolean {
    const board = this.getOfferRewardInfo(OFFER_REWARD_TYPE.PERSONAL);
    const levels = JuntoCfg.getOfferRewardPersonal();
    const need = board && levels?.[board.level + 1] && levels[board.level]?.UpgradeNum[1];
    return need !== undefined && board!.qualityNum >= need;
  }

  /** The player may lend more heroes to the guild. */
  checkJuntoOfferHelpRedPoint(): boolean {
    const board = this.getOfferRewardInfo(OFFER_REWARD_TYPE.GANG);
    if (!board || !muser.myData.checkIsInJunto()) return false;
    return (
      (JuntoCfg.getOfferRewardGuildByTaskId(board.level)?.AssistNum ?? 0) > this._offerRewardInfo!.myRoleInfos.length
    );
  }

  /** Beside that, a task may be done. */
  checkJuntoOfferTaskRedPoint(type: number): boolean {
    if (type === OFFER_REWARD_TYPE.PERSONAL ? this.checkOfferSelfLevelUp() : this.checkJuntoOfferHelpRedPoint())
      return true;
    const now = mtime.getTime();
    return !!this.getOfferRewardInfo(type)?.taskInfos.some(
      ({ completionTime }) => completionTime && completionTime <= now,
    );
  }

  // ---- red dots ----

  checkAllRedPoint(): boolean {
    if (!this._myJuntoInfo) return false;
    const canBuild = (id: number) => this.checkBuildingCanUnLock(id) || this.checkBuildingCanUpLevel(id);
    return (
      this.checkRedPacketPoint() ||
      Object.values(BUILD_ID).some(canBuild) ||
      this.checkJuntoDonateRedPoint() ||
      this.checkJuntoOfferRedPoint() ||
      AchievementLogic.instance.achieventDot(AHIEVEMENT_TYPE.JUNTO)
    );
  }

  checkJuntoOfferRedPoint(): boolean {
    return Object.values(OFFER_REWARD_TYPE).some(type => this.checkJuntoOfferTaskRedPoint(type));
  }

  /** The player can give of the cheaper kind. */
  checkJuntoDonateRedPoint(): boolean {
    if (!this.checkBuildingUnLock(BUILD_ID.GOLD_HOUSE)) return false;
    const row = JuntoCfg.getGoldHouseCfgByLevel(this.getBuildingLevel(BUILD_ID.GOLD_HOUSE));
    if (!row || this.donateNum1 >= row.Num1) return false;
    const [itemId, num] = row.DonationCost1.split(',')[0]!.split('_').map(Number);
    return BagLogic.instance.checkItemEnough(itemId!, num!);
  }
}

interface PacketLists {
  factionViews: readonly RedPacketView[];
  personalViews: readonly RedPacketView[];
}
