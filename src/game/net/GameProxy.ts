import { fClass, fSingle, FSingleBase, mtrace, StoreManager } from '#src/framework';
import { withoutSecrets } from '#src/framework/log/withoutSecrets';
import type { ResFunc } from '#src/framework/network/Client';
import { GameProtobufClient } from '#src/framework/network/GameProtobufClient';
import { GameProtobufMessage } from '#src/framework/network/GameProtobufMessage';
import type { ErrorHintSC } from '#src/gen/messages';
import { OpenRequests } from './OpenRequests';
import {
  ANSWERS_TO,
  MAY_COME_UNASKED,
  ONE_AT_A_TIME,
  PacketID,
  PACKETID_2_PROTO,
  type PacketId,
  type Request,
} from './PacketID';
import { mprotoUtil } from './ProtoUtil';
import { mserverEvent } from './ServerEvent';

const MOST_TRIES = 3;
const logger = mtrace.newTag('Socket');

/** Requests without content may be sent without fields. */
type Args<Id extends PacketId> =
  Request<Id> extends null
    ? []
    : Record<never, never> extends Request<Id>
      ? [fields?: Request<Id>]
      : [fields: Request<Id>];

/** A request that spends, claims, fights or changes something. */
export interface Deed {
  packetId: PacketId;
  /** Its fields, to be compared. */
  asked: string;
}

/** The client's one connection to the game server. A connection lost by an error is tried again up to three times. */
@fSingle
@fClass('GameProxy')
export class GameProxy extends FSingleBase {
  /** In the background a lost connection is only reported. */
  isBackGround: () => boolean = () => false;
  /** Whether a deed may leave now. Whoever holds it back calls `send` later, which asks again, or drops it. */
  admits: (deed: Deed, send: () => void) => boolean = () => true;

  private readonly open = new OpenRequests();
  /** The fields of the last of each request that only asks. */
  private readonly questions = new Map<PacketId, unknown>();
  private client: GameProtobufClient | null = null;
  private host = '';
  private port: string | number = '';
  private scheme = '';
  private tries = 0;
  private canReconnect = false;
  private reconnecting = false;
  /** Something that a tap asked for had no answer when the last connection ended. */
  private lostAnswers = false;

  static override get instance(): GameProxy {
    return this.single();
  }

  static sendMessage<Id extends PacketId>(packetId: Id, ...fields: Args<Id>): void {
    this.trySend(packetId, ...fields);
  }

  /** For what is claimed singly or all at once: a single one is not asked for while all are on their way. */
  static sendOneOrAll<Id extends PacketId>(packetId: Id, fields: Request<Id>, isForAll: boolean): void {
    this.transmit(packetId, fields, isForAll);
  }

  /**
   * False without a connection: the request is dropped, as after a reconnect everything is asked for anew. So is one that
   * spends, claims, fights or changes something while an equal one has no answer: a second tap must not pay twice.
   */
  static trySend<Id extends PacketId>(packetId: Id, ...[fields]: Args<Id>): boolean {
    return this.transmit(packetId, fields, ONE_AT_A_TIME.has(packetId));
  }

  private static transmit<Id extends PacketId>(packetId: Id, fields: Args<Id>[0], isForAll: boolean): boolean {
    const proxy = this.instance;
    if (!proxy.client?.isConnected) {
      logger.log('will not send msg!!!', packetId, withoutSecrets(fields));
      return false;
    }
    const send = () => void this.transmit(packetId, fields, isForAll);
    const isDeed = packetId in ANSWERS_TO;
    const message = StoreManager.new(GameProtobufMessage);
    message.setMessage(packetId, fields);
    const isUnderWay = isDeed && proxy.open.covers(message.bytes!);
    if (isUnderWay) logger.log('under way already, not sent again', packetId, withoutSecrets(fields));
    if (isUnderWay || (isDeed && !proxy.admits({ packetId, asked: JSON.stringify(fields ?? null) }, send))) {
      message.dispose();
      return false;
    }
    if (isDeed) proxy.lostAnswers = false;
    else proxy.questions.set(packetId, fields);
    proxy.open.add(message.bytes!, isForAll);
    proxy.client.sendMessage(message);
    proxy.dispatchEventWith(mserverEvent.SEND_MSG, packetId);
    trace(packetId, '客户端:', 'C_S', fields);
    if (MAY_COME_UNASKED.has(packetId)) this.sendMessage(PacketID.WS_MSG_HEART_BEAT);
    return true;
  }

  /** For a question whose answer opens a screen: the player sees that it is under way. */
  static ask<Id extends PacketId>(packetId: Id, ...fields: Args<Id>): void {
    if (this.trySend(packetId, ...fields)) this.instance.awaitAnswer(packetId);
  }

  /** Sends the last question of each of these packets anew, where there was one on this connection. */
  static askAgain(packetIds: readonly PacketId[]): void {
    const { questions } = this.instance;
    for (const id of packetIds) if (questions.has(id)) this.sendMessage(id, ...([questions.get(id)] as Args<PacketId>));
  }

  get isConnected(): boolean {
    return this.client?.isConnected ?? false;
  }
  /** Whether the present connection was made by a reconnect. */
  get isThisReconnect(): boolean {
    return this.reconnecting;
  }

  /** Whether answers may have been lost before this connection: another run of the client, or another device, knows. */
  get mayHaveMissed(): boolean {
    return !this.reconnecting || this.lostAnswers;
  }

  /**
   * For the handler of an answer that opens a screen or a replay: whether the player is still on the screen from which he
   * asked. It must not cover what he has gone on to.
   */
  get isAskerOnTop(): boolean {
    return this.open.isOnTop();
  }
  /** The same, to be asked when it is the screen's turn. */
  get isAskerStillOnTop(): () => boolean {
    return this.open.isOnTop;
  }

  /** Something that a tap asked for has no answer yet. */
  get isWaiting(): boolean {
    return this.open.isDeedAwaited;
  }
  /** One of these requests has no answer yet. Until then an empty list does not say that there is nothing. */
  isWaitingFor(...packetIds: PacketId[]): boolean {
    return this.open.has(packetIds);
  }
  /** The answer will open a screen over the one on which the player still is. */
  get isScreenAwaited(): boolean {
    return this.open.isScreenAwaited;
  }
  /** For how many seconds the player has waited for what a tap asked for; 0 while everything is answered. */
  get waited(): number {
    return this.open.waited;
  }
  /** The same as `ask`, for questions that were sent already. */
  awaitAnswer(...packetIds: PacketId[]): void {
    this.open.await(packetIds);
  }

  setCanReconnect(flag: boolean): void {
    this.canReconnect = flag;
  }
  checkCanReconnect(): boolean {
    return this.canReconnect;
  }

  connectServer(host: string, port: string | number, scheme: string): void {
    this.reconnecting = false;
    this.host = host;
    this.port = port;
    this.scheme = scheme;
    this.connect();
  }

  reconnect(): void {
    logger.warn('reconnect==proxy==>');
    this.tries = 0;
    this.tryAgain();
  }

  addResFunc(packetId: number, handler: ResFunc, receiver: object): void {
    this.client?.addResFunc(packetId, handler, receiver);
  }

  destroyClient(): void {
    this.lostAnswers ||= this.open.isDeedAwaited;
    this.open.clear();
    this.questions.clear();
    if (!this.client) return;
    logger.warn('server destroyClient==proxy==> ', this.client.serverUrl);
    this.client.dispose();
    this.client = null;
  }

  doConnectFail(eventName: string): void {
    logger.warn('auto connect fail==proxy==>');
    this.destroyClient();
    if (!this.canReconnect || this.isBackGround()) return this.dispatchEventWith(eventName);
    logger.warn('_destroyClientAndReconnect==proxy==>', this.tries);
    if (this.tries < MOST_TRIES) this.tryAgain();
    else this.dispatchEventWith(mserverEvent.CONNECT_FAIL);
  }

  override dispose(): void {
    this.destroyClient();
    super.dispose();
  }

  private tryAgain(): void {
    this.dispatchEventWith(mserverEvent.CONNECT_ING);
    logger.warn('try reconnect==proxy==> ', this.tries, MOST_TRIES);
    this.tries++;
    this.reconnecting = true;
    this.connect();
  }

  private connect(): void {
    const { host, port, scheme } = this;
    if (!host || !port || !scheme) {
      return logger.error(
        '_connectWithIpAndPort should set ip ,port or protocol first!!! ip:',
        host,
        'prot:',
        port,
        'protocol:',
        scheme,
      );
    }
    this.destroyClient();
    const client = (this.client = new GameProtobufClient());
    client.setOnRecvHook(this.onReceive.bind(this));
    mprotoUtil.addProtoListener(this);
    client.setClientCb(this, this.onConnected, null, this.onClosed, this.onError, this.onTimeOut);
    client.connect(host, port, scheme);
  }

  private onReceive({ packetId, refusedId, content }: GameProtobufMessage): void {
    if (refusedId) this.open.refused(refusedId);
    else this.open.answered(packetId);
    if (refusedId) this.dispatchEventWith(mserverEvent.REFUSED, refusedId);
    this.dispatchEventWith(mserverEvent.RECV_MSG, packetId);
    trace(packetId, '服务器:', 'S_C', content);
    if (refusedId === PacketID.WS_MSG_LOGIN)
      this.dispatchEventWith(mserverEvent.LOGIN_REFUSED, (content as ErrorHintSC).message);
  }

  private onConnected(): void {
    logger.log('server connected==proxy==> ', this.client?.serverUrl);
    this.tries = 0;
    this.dispatchEventWith(mserverEvent.CONNECTED);
  }

  private onClosed(): void {
    logger.log('server closed==proxy==> ', this.client?.serverUrl);
    this.dispatchEventWith(mserverEvent.CLOSED);
  }

  private onError(): void {
    logger.log('server error==proxy==> ', this.client?.serverUrl);
    this.doConnectFail(mserverEvent.SERVER_ERROR);
  }

  private onTimeOut(): void {
    logger.log('server connect fail==proxy==>', this.client?.serverUrl);
    this.doConnectFail(mserverEvent.CONNECT_FAIL);
  }
}

function trace(packetId: number, who: string, side: 'C_S' | 'S_C', content: unknown): void {
  if (packetId === PacketID.WS_MSG_HEART_BEAT || !logger.isEnable()) return;
  logger.log(
    `0x${packetId.toString(16)}`,
    who,
    PACKETID_2_PROTO[packetId]?.[side],
    packetId === PacketID.WS_MSG_LOGIN ? withoutSecrets(content) : content,
  );
}
