import { ModuleName } from '#src/game/config/ModuleName';
import { GameProxy } from '#src/game/net/GameProxy';
import { showAnswer } from '#src/game/shell/showAnswer';
import { muiUtil } from '#src/game/shell/UIUtil';
import type {
  DrawRedPacketSC,
  FitRedPacketQuotaSC,
  GetRedPacketNumSC,
  GetRedPacketSC,
  SendPlayerRedPacketSC,
} from '#src/gen/messages';
import { JuntoCfg } from './JuntoCfg';
import { mjuntoConst, PACKET_UNSENT, type RedPacket } from './JuntoConst';
import { mjuntoEvent } from './JuntoEvent';
import type { JuntoLogic } from './JuntoLogic';

const { REDPACKETSTATE, REDPOINTSTATE } = mjuntoConst;
const { FIT_REDPACKET, GET_PACKETINFO, PACKET_VIEW, PLAY_REDPACKET } = mjuntoEvent.RED_PACKET_EVENT;

/** By id. As in any object, whole numbers come first and ascending, other ids in the order of their arrival. */
type Packets = Record<string, RedPacket>;
const noPackets = (): Packets => Object.create(null) as Packets;

/** Expired packets are listed last. */
const placeOf = ({ state }: RedPacket): number => (state === REDPACKETSTATE.THREE ? Number.MAX_SAFE_INTEGER : state);

/** The red packets of `JuntoLogic`. */
export class RedPacketStore {
  /** How many red packets the player has drawn from, as the server counts. */
  drawCount = 0;
  /** The row of `red_packet_quota` with the amounts that the player may send. */
  _richLv = 0;
  private _gangRedPacke = noPackets();
  private _myRedPackets = noPackets();
  private _screenGangParty: RedPacket[] = [];

  constructor(private readonly logic: JuntoLogic) {}

  /** Each player may draw from so many packets a day. */
  get mayDraw(): boolean {
    return this.drawCount < Number(JuntoCfg.getRedPacketBaseCfg()?.LootLimit?.Value ?? Infinity);
  }

  getGangRedPacke(): Packets {
    return this._gangRedPacke;
  }
  getMyRedPacket(): Packets {
    return this._myRedPackets;
  }
  /** The guild's packets that were open at the last change of the lists. */
  get getScreenRedPack(): RedPacket[] {
    return this._screenGangParty;
  }

  setRedPacketdata(lists: SendPlayerRedPacketSC): void {
    this.mergePackets(lists);
    this.logic.dispatchEventWith(PLAY_REDPACKET);
  }
  updateRedPacketdata(lists: SendPlayerRedPacketSC): void {
    this.mergePackets(lists);
    this.logic.dispatchEventWith(PACKET_VIEW);
    this.logic.dispatchEventWith(PLAY_REDPACKET);
  }
  private mergePackets({ factionViews, personalViews }: SendPlayerRedPacketSC): void {
    for (const packet of factionViews) this._gangRedPacke[packet.redId] = packet;
    for (const packet of personalViews) this._myRedPackets[packet.redId] = packet;
    this.screenRedPackdata();
  }
  clearRedPackets(): void {
    this._gangRedPacke = noPackets();
    this._myRedPackets = noPackets();
    this.screenRedPackdata();
  }
  screenRedPackdata(): void {
    this._screenGangParty = Object.values(this._gangRedPacke).filter(({ state }) => state === REDPACKETSTATE.ONE);
  }

  /** A packet's detail, which is not stored. */
  updateDrawPacketDate(message: GetRedPacketSC): void {
    this.logic.dispatchEventWith(GET_PACKETINFO, message);
  }

  /** The player has drawn, or come too late. */
  setGetPacketInfo(message: DrawRedPacketSC): void {
    const { info, drawNum } = message;
    for (const packets of [this._gangRedPacke, this._myRedPackets]) if (packets[info.redId]) packets[info.redId] = info;
    this.screenRedPackdata();
    this.logic.dispatchEventWith(PACKET_VIEW);
    this.logic.dispatchEventWith(GET_PACKETINFO, message);
    this.logic.dispatchEventWith(PLAY_REDPACKET);
    // The packet's own screen no longer opens for a player who has gone on to another one.
    if (drawNum && !GameProxy.instance.isAskerOnTop) muiUtil.showReward([{ itemId: info.reward, num: drawNum }]);
  }

  /** Offers a known packet if the player may still draw from it, and otherwise tells who had it. */
  setGetPacketdata({ redId, num, info }: GetRedPacketNumSC): void {
    const packet = this._gangRedPacke[redId] ?? this._myRedPackets[redId];
    if (!num && info) this.logic.dispatchEventWith(GET_PACKETINFO, { info });
    else if (num && !this.mayDraw) showAnswer(ModuleName.JuntoRedPacketModule, { redId });
    else if (num && packet) showAnswer(ModuleName.JuntoGrabRedModule, { RedInfo: packet, redId });
  }

  setRedPacketQuota(message: FitRedPacketQuotaSC): void {
    this._richLv = message.richLv;
    this.logic.dispatchEventWith(FIT_REDPACKET, message);
  }
  setPacketCount(drawCount: number): void {
    this.drawCount = drawCount;
  }

  /** The player's own packets or the guild's, in the order of the hall's list. */
  sortRedPacketdata(mine: boolean): RedPacket[] {
    return Object.values(mine ? this._myRedPackets : this._gangRedPacke).sort((a, b) => placeOf(a) - placeOf(b));
  }

  /** A packet can be drawn from, or one of the player's own waits to be sent. */
  checkRedPacketPoint(kind: number = REDPOINTSTATE.DEFAULT): boolean {
    const { _gangRedPacke: guild, _myRedPackets: own, mayDraw } = this;
    if (kind === REDPOINTSTATE.ONE) return Object.values(own).some(({ state }) => state === PACKET_UNSENT);
    return Object.values(kind === REDPOINTSTATE.TWO ? guild : { ...own, ...guild }).some(
      ({ state, mine }) => (state === REDPACKETSTATE.ONE && mayDraw) || (!!mine && state === PACKET_UNSENT),
    );
  }
}
