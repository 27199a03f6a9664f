// Passes chat lines on and keeps the latest. Features speak through `announce`.
import { ChatChannel, ChatLineType } from '#src/game/features/chat/ChatConst';
import { PacketID } from '#src/game/net/PacketID';
import type { BaseChatInfo } from '#src/gen/fields';
import type { Feature } from '../core/Feature';
import type { GameServer } from '../core/GameServer';
import type { Player } from '../core/Player';
import { SharedState } from '../core/State';
import { cardOf } from './cards';
import { guildOf, postOf } from './guilds';

/** A link in a player's line. The bytes are a plain list, so that they can be saved. */
export interface Share {
  startIdx: number;
  len: number;
  type: number;
  data: number[];
}

type Speaker = Pick<
  ReturnType<typeof cardOf>,
  'serverId' | 'serverName' | 'playerId' | 'playerName' | 'title' | 'camp' | 'personal'
>;

interface Line {
  channelId: number;
  /** Only this guild reads it. */
  guildId?: number;
  /** Only this player reads it. */
  playerId?: string;
  time: number;
  said?: Speaker & { msg: string; shares: Share[] };
  /** The speaker's row of `club_post`. */
  occupation?: number;
  system?: { messageId: number; msgParams: string[]; functionParams: string[] };
  /** Whoever logs in later does not get it. */
  until?: number;
}

/** Lines kept for each channel and each guild. */
const HISTORY = 30;

const history = new SharedState('chat', () => ({ lines: [] as Line[] }));
/** Who has fetched the history since the login. A line pushed before that would arrive twice. */
const listeners = new WeakSet<Player>();

/** Checks nothing. A line of the guild channel goes to the speaker's guild. */
export function speak(player: Player, channelId: number, msg: string, shares: Share[] = []): void {
  const { serverId, serverName, playerId, playerName, title, camp, personal } = cardOf(player);
  const guild = channelId === ChatChannel.Gang ? guildOf(player) : undefined;
  post(player.game, {
    channelId,
    said: { serverId, serverName, playerId, playerName, title, camp, personal, msg, shares },
    ...(guild && { guildId: guild.id, occupation: postOf(guild, player.id) }),
  });
}

interface Announcement {
  /** Fill {0}, {1} and so on. */
  values?: readonly (string | number)[];
  /** Arguments of the row's link. */
  link?: readonly (string | number)[];
  /** The system channel by default, the guild channel where `guildId` is given. */
  channel?: number;
  guildId?: number;
  /** The only one who reads it. */
  to?: Player;
  /** Also runs across the screens of those who can read the line. */
  marquee?: boolean;
  /** The end of what it calls to. */
  until?: number;
}

/** Posts a row of the table `system_message`. */
export function announce(game: GameServer, messageId: number, options: Announcement = {}): void {
  const { values = [], link = [], guildId, to, until } = options;
  const { channel = guildId ? ChatChannel.Gang : ChatChannel.System } = options;
  const system = { messageId, msgParams: values.map(String), functionParams: link.map(String) };
  const scope = { ...(guildId && { guildId }), ...(to && { playerId: to.id }), ...(until && { until }) };
  const readers = post(game, { channelId: channel, system, ...scope });
  if (options.marquee) for (const reader of readers) reader.push(PacketID.WS_MSG_CHAT_MARQUEE, system);
}

/** Returns who is online and may read the line. */
function post(game: GameServer, draft: Omit<Line, 'time'>): Player[] {
  const line = { ...draft, time: game.clock.now() };
  const { lines } = history.of(game);
  lines.push(line);
  const alike = lines.filter(
    ({ channelId, guildId, playerId }) =>
      channelId === line.channelId && guildId === line.guildId && playerId === line.playerId,
  );
  if (alike.length > HISTORY) lines.splice(lines.indexOf(alike[0]!), 1);
  const readers = game.online.filter(player => mayRead(player, line));
  const chatInfos = [infoOf(game, line)];
  for (const reader of readers)
    if (listeners.has(reader)) reader.push(PacketID.WS_MSG_CHAT_FETCH_CHANNEL_INFO, { chatInfos });
  return readers;
}

const mayRead = (player: Player, { channelId, guildId, playerId = player.id }: Line): boolean =>
  playerId === player.id && (channelId !== ChatChannel.Gang || (!!guildId && guildOf(player)?.id === guildId));

const infoOf = (game: GameServer, { channelId, time, said, occupation, system }: Line): BaseChatInfo => ({
  type: said ? ChatLineType.Player : ChatLineType.System,
  channelId,
  ...(said && {
    chatInfo: { ...said, time, shareInfoList: said.shares.map(one => ({ ...one, data: Uint8Array.from(one.data) })) },
  }),
  ...(system && { systemInfo: { ...system, time } }),
  ...(occupation && { extraInfo: game.protocol.pack('GangChannelExtraInfo', { occupation }) }),
});

export const feature: Feature = {
  atLogin: player => void listeners.delete(player),
  answers: {
    [PacketID.WS_MSG_CHAT_FETCH_CHANNEL_INFO]: player => {
      listeners.add(player);
      const now = player.game.clock.now();
      const lines = history
        .of(player.game)
        .lines.filter(line => mayRead(player, line) && now < (line.until ?? Infinity));
      return { chatInfos: lines.map(line => infoOf(player.game, line)) };
    },
  },
};
