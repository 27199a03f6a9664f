// What the guild feature keeps for each guild and each member, and the checks that its requests share.
import { BUILD_ID, mjuntoConst } from '#src/game/features/junto/JuntoConst';
import type { Answer, PacketId } from '#src/game/net/PacketID';
import { allGuilds, type Guild, guildOf, membersOf, postOf } from '../../base/guilds';
import type { GameServer } from '../../core/GameServer';
import type { Player } from '../../core/Player';
import { refuse } from '../../core/Refusal';
import { PlayerState, SharedState } from '../../core/State';
import { type Row, tables } from '../../core/Tables';

const { JUNTO_JOIN_CHECK, TEXT_ID, TEXT_TYPE } = mjuntoConst;

/** Rows of `club_log`. */
export const LOG = {
  JOINED: 1,
  LEFT: 2,
  EXPELLED: 3,
  APPOINTED: 4,
  DISMISSED: 5,
  HANDED_OVER: 6,
  UNLOCKED: 7,
  UPGRADED: 8,
  RENAMED: 9,
  NOTICE: 10,
  DONATED: 11,
  BROKE: 12,
} as const;
/** Entries kept of the log, and of the donations. */
export const MOST_ENTRIES = 50;

/** An application or an invitation. */
export interface Pending {
  playerId: string;
  time: number;
}

const blank = () => ({
  notice: '',
  declare: '',
  examine: JUNTO_JOIN_CHECK.YES as number,
  fightNeed: 0,
  newPlayerNotice: tables.where('club_text', 'Type', TEXT_TYPE.WELCOME)[0]?.TextId ?? 0,
  /** Construction value. */
  mainExp: 0,
  fund: 0,
  /** Levels by `BUILD_ID`; a locked building has none. */
  buildings: { [BUILD_ID.JUYI]: 1 } as Record<number, number>,
  /** Contribution of all members on each of the last seven days, today's first. */
  gains: [0],
  bountiesToday: 0,
  bountiesYesterday: 0,
  applicants: [] as Pending[],
  invited: [] as Pending[],
  log: [] as { id: number; time: number; params: string[] }[],
  donations: [] as { playerName: string; time: number }[],
  lastShout: 0,
});
export type GuildRecord = ReturnType<typeof blank>;

const records = new SharedState(
  'guildRecords',
  () => ({ byId: {} as Record<number, GuildRecord> }),
  ({ byId }, game, sift) => {
    for (const record of Object.values(byId)) {
      for (const list of [record.applicants, record.invited]) sift(list, ({ playerId }) => !!game.playerById(playerId));
      record.buildings[BUILD_ID.JUYI] ||= 1;
    }
  },
);

export const membership = new PlayerState('guildMember', () => ({
  /** In the present guild. */
  contribute: 0,
  contributeWeek: 0,
  /** Today's, in any guild. */
  donateNum1: 0,
  donateNum2: 0,
  inviteTimes: 0,
  /** After quitting, no guild can be joined before this time. */
  restUntil: 0,
  wasWelcomed: false,
}));

export const recordOf = (game: GameServer, guild: Guild): GuildRecord => (records.of(game).byId[guild.id] ??= blank());
export const forgetGuild = (game: GameServer, guild: Guild): void => void delete records.of(game).byId[guild.id];

export const findGuild = (game: GameServer, id: number): Guild | undefined =>
  allGuilds(game).find(guild => guild.id === id);
export const guildById = (game: GameServer, id: number): Guild => findGuild(game, id) ?? refuse('这个帮派已经散了');

export function hasRight(guild: Guild, playerId: string, right: number): boolean {
  return tables.row('club_post', 'Id', postOf(guild, playerId)).Authority.includes(right);
}

/** The player's guild. Refuses a player who has none, or whose post lacks the right (`AUTH`). */
export function ownGuild(player: Player, right?: number): Guild {
  const guild = guildOf(player) ?? refuse('你还没有帮派');
  if (right && !hasRight(guild, player.id, right)) refuse(tables.row('club_text', 'TextId', TEXT_ID.NO_POWER).Text);
  return guild;
}

/** 0 while it is locked. */
export const buildingLevel = (game: GameServer, guild: Guild, buildingId: number): number =>
  recordOf(game, guild).buildings[buildingId] ?? 0;

export const hallRow = (game: GameServer, guild: Guild): Row<'club_upgrade'> =>
  tables.row('club_upgrade', 'Level', buildingLevel(game, guild, BUILD_ID.JUYI));

/** Locked coffers hold as much as those of level 1. */
export const coffersRow = (game: GameServer, guild: Guild): Row<'clubcoffers_upgrade'> =>
  tables.row('clubcoffers_upgrade', 'Level', buildingLevel(game, guild, BUILD_ID.GOLD_HOUSE) || 1);

export const isFull = (game: GameServer, guild: Guild): boolean =>
  guild.memberIds.length >= hallRow(game, guild).StaffNumMax;

export function writeLog(game: GameServer, guild: Guild, id: number, ...params: (string | number)[]): void {
  const record = recordOf(game, guild);
  record.log = [...record.log, { id, time: game.clock.now(), params: params.map(String) }].slice(-MOST_ENTRIES);
}

export function pushToGuild<Id extends PacketId>(game: GameServer, guild: Guild, id: Id, fields: Answer<Id>): void {
  for (const member of membersOf(game, guild)) member.push(id, fields);
}
