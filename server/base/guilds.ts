// Which guilds there are and who belongs to them. The guild feature keeps the rest under the guild's id.
import { mjuntoConst } from '#src/game/features/junto/JuntoConst';
import type { Feature } from '../core/Feature';
import type { GameServer } from '../core/GameServer';
import type { Player } from '../core/Player';
import { PROGRESS } from '../core/progress';
import { freeId, SharedState } from '../core/State';

export interface Guild {
  id: number;
  name: string;
  /** Row of `club_badge`. */
  badge: number;
  leaderId: string;
  /** In the order of joining, the leader included. */
  memberIds: string[];
  /** Rows of `club_post` by player id, for members other than the leader. */
  posts?: Record<string, number>;
}

declare module '../core/Feature' {
  interface Deeds {
    /** Without a guild, the player has left the `former` one. */
    guildChanged: { guild?: Guild; former?: Guild };
  }
}

const { BANG_ZHU: LEADER, BANG_ZHONG: MEMBER } = mjuntoConst.POST;

const BOT_GUILDS = ['添双筷子', '屋檐下', '慢慢走镖局', '夜粥同好会', '不打不相识', '半截桥头'];
/** Every fifth bot belongs to no guild. */
const LONER_EVERY = 5;

const FIRST_ID = 1001;
const register = new SharedState(
  'guilds',
  () => ({ nextId: FIRST_ID, guilds: [] as Guild[] }),
  (saved, game, sift) => {
    for (const { memberIds } of saved.guilds) sift(memberIds, id => !!game.playerById(id));
    sift(saved.guilds, ({ memberIds }) => memberIds.length > 0);
    saved.nextId = freeId(
      saved.nextId,
      saved.guilds.map(({ id }) => id),
    );
    if (!saved.guilds.length) foundBotGuilds(game);
    for (const guild of saved.guilds) {
      guild.id ||= saved.nextId++;
      if (!guild.memberIds.includes(guild.leaderId)) setPost(guild, heirOf(guild)!, LEADER);
    }
  },
);

export const allGuilds = (game: GameServer): readonly Guild[] => register.of(game).guilds;

/** Whether some guild has or had this id. */
export const wasGuild = (game: GameServer, id: string): boolean =>
  Number(id) >= FIRST_ID && Number(id) < register.of(game).nextId;

export const guildOf = (player: Player): Guild | undefined =>
  allGuilds(player.game).find(guild => guild.memberIds.includes(player.id));

export const membersOf = (game: GameServer, guild: Guild): Player[] => guild.memberIds.map(id => game.playerById(id)!);

export const postOf = (guild: Guild, playerId: string): number =>
  playerId === guild.leaderId ? LEADER : (guild.posts?.[playerId] ?? MEMBER);

/** A new leader makes the former one a plain member. */
export function setPost(guild: Guild, playerId: string, post: number): void {
  const posts = (guild.posts ??= {});
  delete posts[playerId];
  if (post === LEADER) guild.leaderId = playerId;
  else if (post !== MEMBER) posts[playerId] = post;
}

export function foundGuild(leader: Player, name: string, badge: number): Guild {
  const all = register.of(leader.game);
  const guild: Guild = { id: all.nextId++, name, badge, leaderId: leader.id, memberIds: [] };
  all.guilds.push(guild);
  joinGuild(leader, guild);
  return guild;
}

export function joinGuild(player: Player, guild: Guild): void {
  if (guildOf(player) === guild) return;
  leaveGuild(player);
  guild.memberIds.push(player.id);
  player.did('guildChanged', { guild });
}

/** The longest-serving member of the highest post. */
const heirOf = (guild: Guild): string | undefined =>
  guild.memberIds.toSorted((a, b) => postOf(guild, a) - postOf(guild, b))[0];

/** A leader is succeeded by the heir. The guild ends when its last member leaves. */
export function leaveGuild(player: Player): void {
  const guild = guildOf(player);
  if (!guild) return;
  guild.memberIds = guild.memberIds.filter(id => id !== player.id);
  setPost(guild, player.id, MEMBER);
  const heir = heirOf(guild);
  const { guilds } = register.of(player.game);
  if (!heir) guilds.splice(guilds.indexOf(guild), 1);
  else if (guild.leaderId === player.id) setPost(guild, heir, LEADER);
  player.did('guildChanged', { former: guild });
}

function foundBotGuilds(game: GameServer): void {
  const members = game.bots.filter((_, i) => (i + 1) % LONER_EVERY);
  const guilds = BOT_GUILDS.map((name, i) => foundGuild(members[i]!, name, i + 1));
  // The first guilds are the largest.
  for (const bot of members.slice(guilds.length))
    joinGuild(
      bot,
      game.random.pick(guilds, guild => guilds.length + 2 - guilds.indexOf(guild)),
    );
}

export const feature: Feature = {
  atLogin: player => ({ gangId: guildOf(player)?.id ?? 0 }),
  measures: { [PROGRESS.GUILD_JOINED]: player => (guildOf(player) ? 1 : 0) },
  world: foundBotGuilds,
  /** The first veteran leads the first guild, so that its management can be tried. */
  veteran(player) {
    const [guild] = allGuilds(player.game);
    if (!guild) return;
    joinGuild(player, guild);
    const former = guild.leaderId;
    if (!player.game.playerById(former)!.isBot) return;
    setPost(guild, player.id, LEADER);
    setPost(guild, former, mjuntoConst.POST.FU_BANG_ZHU);
  },
};
