// Fund, construction value, buildings and donations.
import { ITEM_ID } from '#src/game/config/ItemId';
import { buildingStep } from '#src/game/features/junto/buildingStep';
import { BUILD_ID, mjuntoConst, RESERVE_DAYS } from '#src/game/features/junto/JuntoConst';
import { mrankConst } from '#src/game/features/rank/RankConst';
import { PacketID } from '#src/game/net/PacketID';
import { reportScore } from '../../base/boards';
import { announce } from '../../base/chat';
import { allGuilds, type Guild, guildOf, membersOf } from '../../base/guilds';
import type { Feature } from '../../core/Feature';
import type { GameServer } from '../../core/GameServer';
import { type Goods, parseGoods } from '../../core/goods';
import type { Player } from '../../core/Player';
import { countDeed, PROGRESS } from '../../core/progress';
import { refuse } from '../../core/Refusal';
import { type Row, tables } from '../../core/Tables';
import { growInfo, liveness } from './messages';
import {
  buildingLevel,
  coffersRow,
  hallRow,
  LOG,
  membership,
  MOST_ENTRIES,
  ownGuild,
  pushToGuild,
  recordOf,
  writeLog,
} from './records';
import { grantPacket } from './redPackets';

/**
 * Keeps what a guild owns together: its fund, construction value and building levels, with the
 * donations that feed them and the upkeep that drains them. A donation takes goods from the donor
 * and gives a reward, whose fund part the keeper below passes to `addFund`, while
 * `addContribution` counts the points. Works go the other way, through `payWorks`, which must
 * succeed before a building level changes. These figures live in the record from `recordOf`, and
 * `pushGrowth` shows online members the result after donations and works.
 */
declare module '../../core/Feature' {
  interface Deeds {
    /** Of each member, whoever had the building made or raised. */
    guildBuilt: { buildingId: number };
  }
}

const { AUTH } = mjuntoConst;
const UPGRADED_LINE = 2004;
/** Ingots in the packet that a member is given to send: for each level of the hall, and for the day's last donation. */
const PACKET = { HALL_LEVEL: 50, DONATIONS: 60 };

/**
 * The growth info is the same for the whole guild, and it is not even built while nobody is
 * online.
 */
export function pushGrowth(game: GameServer, guild: Guild): void {
  if (membersOf(game, guild).some(member => member.isOnline))
    pushToGuild(game, guild, PacketID.WS_MSG_JUNTO_GROW_INFO, { growInfo: growInfo(game, guild) });
}

/**
 * Works the figure out from the guild's present state, so it has to be called after `gains` has
 * changed, as `addContribution` and `turnDay` do.
 */
export const reportLiveness = (game: GameServer, guild: Guild): void =>
  reportScore(game, mrankConst.RANK_ID.JUNTO_ACTIVE, String(guild.id), liveness(game, guild));

/** What the coffers can still take. */
export const fundRoom = (game: GameServer, guild: Guild): number =>
  Math.max(0, coffersRow(game, guild).CapitalHoldMax - recordOf(game, guild).fund);

/** What they could still take when a member last asked for the log. A donation does not say what it was to bring. */
const roomSeen = new WeakMap<Player, number>();

/** Funds above the coffers' capacity are lost. Returns what they took. */
export function addFund(game: GameServer, guild: Guild, num: number): number {
  // With a capacity of 1000 and 950 in the fund, a gift of 80 adds 50 and the other 30 are gone.
  // In full coffers this is 0.
  const added = Math.min(num, fundRoom(game, guild));
  recordOf(game, guild).fund += added;
  pushGrowth(game, guild);
  return added;
}

/** Counts for the member's contribution, and for the guild's construction value and activity. It gives no goods. */
export function addContribution(member: Player, points: number): void {
  const guild = guildOf(member);
  // Without a guild nothing is counted, not even the member's own contribution.
  if (!guild) return;
  const [own, record] = [membership.of(member), recordOf(member.game, guild)];
  own.contribute += points;
  own.contributeWeek += points;
  // The same points go into two figures: `mainExp` is a stock that raising the hall uses up, while
  // `gains[0]` is today's share and is never reduced by works.
  record.mainExp += points;
  record.gains[0]! += points;
  reportLiveness(member.game, guild);
  pushGrowth(member.game, guild);
}

/**
 * Reads only the first entry with that item. Amounts split over two entries are not added up.
 */
export const amountIn = (goods: readonly Goods[], itemId: number): number =>
  goods.find(one => one.itemId === itemId)?.num ?? 0;

/**
 * The kind selects the numbered columns, so kind 2 reads `DonationCost2`, `Contribution2` and
 * `Capital2`. `points` and `fund` are read out of `reward`, not added to it.
 */
export function donationOf(game: GameServer, guild: Guild, kind: 1 | 2) {
  const row = coffersRow(game, guild);
  const reward = [...parseGoods(row[`Contribution${kind}`]), ...parseGoods(row[`Capital${kind}`])];
  return {
    cost: parseGoods(row[`DonationCost${kind}`]),
    reward,
    points: amountIn(reward, ITEM_ID.JUNTO_DONATE),
    fund: amountIn(reward, ITEM_ID.JUNTO_FUND),
  };
}

export function noteDonation(donor: Player, guild: Guild, time = donor.game.clock.now()): void {
  const record = recordOf(donor.game, guild);
  // The newest entry stands last, so the negative slice drops the oldest ones once there are more
  // than `MOST_ENTRIES`.
  record.donations = [...record.donations, { playerName: donor.name, time }].slice(-MOST_ENTRIES);
  pushToGuild(donor.game, guild, PacketID.WS_MSG_JUNTO_DONATE_LOG, { recList: record.donations });
}

const rowOf = (buildingId: number): Row<'club_build'> =>
  tables.find('club_build', 'BuildId', buildingId) ?? refuse('没有这间屋');

/**
 * Both checks come before the subtraction, so a refusal leaves the fund as it was. If the reserve
 * were 3 days at 100 a day, works for 500 would need a fund of 800: with 799 only 299 would
 * remain, which is too little.
 */
function payWorks(game: GameServer, guild: Guild, cost: number): void {
  const record = recordOf(game, guild);
  if (record.fund < cost) refuse('帮派资金不够');
  if (record.fund - cost < RESERVE_DAYS * hallRow(game, guild).CapitalDailyCost) refuse('库房里得留够三天的开销');
  record.fund -= cost;
}

export function unlockBuilding(player: Player, buildingId: number): void {
  const { game } = player;
  const guild = ownGuild(player, AUTH.BUIPD_OPT);
  const { BuildName, UnlockCost } = rowOf(buildingId);
  // Level 0 stands for a building that is not there yet, so any other level stops a second
  // payment.
  if (buildingLevel(game, guild, buildingId)) refuse('这间屋已经盖好了');
  payWorks(game, guild, UnlockCost);
  recordOf(game, guild).buildings[buildingId] = 1;
  writeLog(game, guild, LOG.UNLOCKED, player.name, BuildName);
  pushGrowth(game, guild);
  // The deed belongs to the whole guild, not only to the officer who gave the order.
  for (const member of membersOf(game, guild)) member.did('guildBuilt', { buildingId });
}

/** Returns the new level. Who saw another level than the present one has not agreed to the price. */
export function raiseBuilding(player: Player, buildingId: number, seen?: number): number {
  const { game } = player;
  const guild = ownGuild(player, AUTH.BUIPD_OPT);
  const record = recordOf(game, guild);
  const { BuildName } = rowOf(buildingId);
  const from = buildingLevel(game, guild, buildingId) || refuse('这间屋还没盖好');
  // Two officers may both look at level 3. After the first has raised it to 4, the second still
  // sends 3 and is refused, instead of paying the price of the next step unseen. A missing or zero
  // `seen` skips the check.
  if (seen && seen !== from) refuse(`${BuildName}已经修到${from}级，看清价再来`);
  // The rows are handed over as functions, so a table is searched only when `buildingStep` calls
  // for it.
  const step = buildingStep(buildingId, {
    hall: () => tables.find('club_upgrade', 'Level', from),
    coffers: () => tables.find('clubcoffers_upgrade', 'Level', from),
    store: () => tables.find('clubstore_upgrade', 'Level', from),
    board: () => tables.find('task_guild_list', 'GuildListlev', from),
  });
  if (!step || step.isLast) return refuse('已经修到头了');
  const isHall = buildingId === BUILD_ID.JUYI;
  // `step.need` has two meanings: for the hall it is construction value, for the other buildings
  // it is the level that the hall must have reached.
  if (isHall && record.mainExp < step.need) refuse('建设度还不够');
  if (!isHall && hallRow(game, guild).Level < step.need) refuse(`先把大堂修到${step.need}级`);
  payWorks(game, guild, step.cost);
  const level = (record.buildings[buildingId] = from + 1);
  // Taken only after `payWorks` has accepted the cost, so a refused payment costs no construction
  // value.
  if (isHall) record.mainExp -= step.need;
  writeLog(game, guild, LOG.UPGRADED, player.name, BuildName, level);
  announce(game, UPGRADED_LINE, { values: [BuildName, level], guildId: guild.id });
  // Uses the new level: raising the hall from 3 to 4 gives a packet of 50 * 4 = 200.
  if (isHall) grantPacket(player, PACKET.HALL_LEVEL * level, '大堂翻新，都来踩踩。');
  pushGrowth(game, guild);
  for (const member of membersOf(game, guild)) member.did('guildBuilt', { buildingId });
  return level;
}

/** Pays the upkeep, and starts the day's figures anew. */
function turnDay(game: GameServer, guild: Guild): void {
  const record = recordOf(game, guild);
  // Without coffers a guild has no income, and upkeep would eat what it needs to build them.
  const upkeep = buildingLevel(game, guild, BUILD_ID.GOLD_HOUSE) ? hallRow(game, guild).CapitalDailyCost : 0;
  // Must be noted before the next line. A fund of 80 facing an upkeep of 100 is logged as broke
  // and then ends at 0, not at -20.
  if (record.fund < upkeep) writeLog(game, guild, LOG.BROKE);
  record.fund = Math.max(0, record.fund - upkeep);
  // Index 0 is today and higher indexes lie further back, up to seven days. The fresh 0 is what
  // `addContribution` adds to.
  record.gains = [0, ...record.gains].slice(0, 7);
  // The right side is read before either field is written, so yesterday receives today's count
  // before that is cleared.
  [record.bountiesYesterday, record.bountiesToday] = [record.bountiesToday, 0];
  reportLiveness(game, guild);
}

function levelFor(player: Player, buildingId: number): number {
  const guild = guildOf(player);
  return guild ? buildingLevel(player.game, guild, buildingId) : 0;
}

export const feature: Feature = {
  answers: {
    [PacketID.WS_MSG_JUNTO_GROW_INFO]: player => ({ growInfo: growInfo(player.game, ownGuild(player)) }),

    [PacketID.WS_MSG_JUNTO_UNLOCK_BUILDING]: (player, { buildingId }) => {
      unlockBuilding(player, buildingId);
      return { buildingId };
    },
    [PacketID.WS_MSG_JUNTO_LV_UP_BUILDING]: (player, { buildingId, level }) => ({
      buildingId,
      level: raiseBuilding(player, buildingId, level),
    }),

    [PacketID.WS_MSG_JUNTO_DONATE]: player => {
      const { game } = player;
      const guild = ownGuild(player);
      if (!buildingLevel(game, guild, BUILD_ID.GOLD_HOUSE)) refuse('库房还没盖好');
      const own = membership.of(player);
      const { Num1, Num2 } = coffersRow(game, guild);
      // The first kind is used up before the second begins. With `Num1` 1 and `Num2` 3, the first
      // donation is of kind 1, the next three are of kind 2, and the fifth is refused.
      const kind = own.donateNum1 < Num1 ? 1 : own.donateNum2 < Num2 ? 2 : refuse('今天捐够了，明天再来');
      const { cost, reward, points, fund: offered } = donationOf(game, guild, kind);
      // Refuses only if the donation would bring less than the donor could expect. With 100
      // offered and room for 80 seen, a present room of 50 is refused and one of 80 is accepted.
      // Whoever saw full coffers, or never looked, expects 0 and passes.
      if (fundRoom(game, guild) < Math.min(offered, roomSeen.get(player) ?? 0)) refuse('库房又满了些，看一眼再捐');
      player.spend(cost);
      own[`donateNum${kind}`]++;
      // Counts what the coffers really took, which may be less than `offered`. The toast and the
      // log below rely on this.
      const fund = amountIn(player.give(reward), ITEM_ID.JUNTO_FUND);
      addContribution(player, points);
      noteDonation(player, guild);
      countDeed(player, PROGRESS.GUILD_DONATIONS);
      player.toast(`帮贡+${points}，${fund ? `帮派资金+${fund}` : '库房已经装满'}`);
      if (kind === 2 && fund) writeLog(game, guild, LOG.DONATED, player.name, fund);
      // The count was raised above, so it equals `Num2` just once a day, on the last donation.
      if (kind === 2 && own.donateNum2 === Num2) grantPacket(player, PACKET.DONATIONS, '库房添满了，大家沾沾光。');
      return own;
    },
    [PacketID.WS_MSG_JUNTO_DONATE_LOG]: player => {
      const guild = ownGuild(player);
      // Remembers the room at the moment of looking, for the check that the next donation makes.
      roomSeen.set(player, fundRoom(player.game, guild));
      return { recList: recordOf(player.game, guild).donations };
    },
  },

  /** Fund that a member is given goes to the guild. No member can spend it. */
  keeper: {
    keeps: itemId => itemId === ITEM_ID.JUNTO_FUND,
    count: () => 0,
    change(player, itemId, by) {
      const guild = guildOf(player);
      // Reports what the coffers took, not what was offered, so the giver of the goods learns the
      // real amount.
      return [{ itemId, num: guild ? addFund(player.game, guild, by) : 0 }];
    },
  },
  measures: { [PROGRESS.GUILD_LEVEL]: player => levelFor(player, BUILD_ID.JUYI) },
  guildStoreLevel: player => levelFor(player, BUILD_ID.STORE),
  on: {
    counted(player, { type, by }) {
      const guild = type === PROGRESS.BOUNTIES && guildOf(player);
      if (guild) recordOf(player.game, guild).bountiesToday += by;
    },
  },
  onNewDay: player => void Object.assign(membership.of(player), { donateNum1: 0, donateNum2: 0 }),
  onWorldsNewDay: game => allGuilds(game).forEach(guild => turnDay(game, guild)),
  onWorldsNewWeek(game) {
    for (const guild of allGuilds(game))
      for (const member of membersOf(game, guild)) membership.of(member).contributeWeek = 0;
  },
};
