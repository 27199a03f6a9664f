// Heroes that members lend to their guild. They earn fund by the hour, and go along on other members' bounties.
import { mfunctionUnlockConst } from '#src/game/features/guide/FunctionUnlockConst';
import { ASSIST, ASSIST_CHANGE, BUILD_ID } from '#src/game/features/junto/JuntoConst';
import { type Answer, PacketID, type PacketId } from '#src/game/net/PacketID';
import type { GangAssistRoleInfo, MyAssistRoleInfo } from '#src/gen/fields';
import { isFunctionOpen } from '../../base/functions';
import { guildOf, membersOf } from '../../base/guilds';
import { heroesOf, heroOf } from '../../base/heroes';
import { HOUR, MINUTE } from '../../core/calendar';
import type { Feature } from '../../core/Feature';
import type { GameServer } from '../../core/GameServer';
import type { Player } from '../../core/Player';
import { refuse } from '../../core/Refusal';
import { PlayerState } from '../../core/State';
import { tables } from '../../core/Tables';
import { addFund } from './growth';
import { buildingLevel, ownGuild } from './records';

/** Until a lent hero can be called back. */
const COOLING = 30 * MINUTE;

/**
 * `since` starts the cooling time and `paidUntil` marks how far the hours have been paid. `help`
 * is not removed when it runs out, so read it through `helpOf`, which compares `until` with the
 * clock.
 */
interface Loan {
  roleUId: string;
  since: number;
  paidUntil: number;
  help?: { until: number; playerId: string };
}

/**
 * Holds the owner's loan itself, not a copy, so what `borrow` writes here lands in the owner's
 * state.
 */
export interface LentHero {
  owner: Player;
  loan: Loan;
}

/**
 * The last function tells which loans still stand: those whose hero the owner still has.
 */
const lending = new PlayerState(
  'lentHeroes',
  () => ({ loans: [] as Loan[] }),
  ({ loans }, owner, sift) => sift(loans, ({ roleUId }) => heroesOf(owner).some(hero => hero.roleUId === roleUId)),
);
const loansOf = (player: Player): Loan[] => lending.of(player).loans;
/**
 * Help ends exactly at `until`: at that moment the hero is already free.
 */
const helpOf = ({ game }: Player, { help }: Loan) => (help && help.until > game.clock.now() ? help : undefined);

/** 0 without a guild, while its bounty board is not built, and for whom bounties have not opened yet. */
export function guildBoardLevel(player: Player): number {
  const guild = isFunctionOpen(player, mfunctionUnlockConst.FUNC_ID.BOUNTIES) && guildOf(player);
  return guild ? buildingLevel(player.game, guild, BUILD_ID.OFFER) : 0;
}

/**
 * Leaves out the player himself, who learns of his own changes from the answer to his request.
 * Without a guild the list is empty.
 */
function fellowsOf(player: Player): Player[] {
  const guild = guildOf(player);
  return guild ? membersOf(player.game, guild).filter(member => member !== player) : [];
}

function tellFellows<Id extends PacketId>(player: Player, id: Id, fields: Answer<Id>): void {
  for (const fellow of fellowsOf(player)) fellow.push(id, fields);
}

/**
 * A loan without current help has its help fields undefined, even if an old `help` is still
 * stored.
 */
function ownInfo(owner: Player, loan: Loan): MyAssistRoleInfo {
  const help = helpOf(owner, loan);
  return {
    ...heroOf(owner, loan.roleUId),
    coolingTime: loan.since + COOLING,
    helpTime: help?.until,
    helpPlayerId: help?.playerId,
    helpPlayerName: help && owner.game.playerById(help.playerId)?.name,
  };
}

const sharedInfo = ({ owner, loan }: LentHero): GangAssistRoleInfo => ({
  ...ownInfo(owner, loan),
  playerId: owner.id,
  playerName: owner.name,
});

const lentByFellows = (player: Player): LentHero[] =>
  fellowsOf(player).flatMap(owner => loansOf(owner).map(loan => ({ owner, loan })));

export const lendingInfo = (player: Player) => ({
  myRoleInfos: loansOf(player).map(loan => ownInfo(player, loan)),
  gangRoleInfos: lentByFellows(player).map(sharedInfo),
});

/** Refuses unless another member has lent that hero, and nobody has him now. */
export function freeHelper(player: Player, roleUId: string): LentHero {
  const lent = lentByFellows(player).find(({ loan }) => loan.roleUId === roleUId) ?? refuse('这位侠客不外借');
  return helpOf(lent.owner, lent.loan) ? refuse('这位侠客刚被别人请走') : lent;
}

/**
 * Does not check whether the hero is free, so `lent` should come fresh from `freeHelper`. The news
 * goes to the owner's fellows, the borrower among them, but not to the owner.
 */
export function borrow(player: Player, lent: LentHero, until: number): void {
  lent.loan.help = { until, playerId: player.id };
  const gangRoleInfos = [sharedInfo(lent)];
  tellFellows(lent.owner, PacketID.WS_MSG_OFFER_REWARD_ASSIST_UPDATE, { type: ASSIST_CHANGE.CHANGED, gangRoleInfos });
}

export function addLoan(owner: Player, roleUId: string): Loan {
  const now = owner.game.clock.now();
  const loan = { roleUId, since: now, paidUntil: now };
  loansOf(owner).push(loan);
  return loan;
}

/**
 * The checks come before the first loan is added, so a refusal lends none of the heroes.
 */
function lend(owner: Player, ids: string[]): MyAssistRoleInfo[] {
  ownGuild(owner);
  const level = guildBoardLevel(owner) || refuse('帮里的悬赏榜还没盖好');
  for (const id of ids) heroOf(owner, id);
  if (loansOf(owner).some(({ roleUId }) => ids.includes(roleUId))) refuse('已经借出去了');
  // Counts the heroes already out along with the new ones. If the board allows 3 and 2 are out,
  // asking for 2 more makes 4 and is refused as a whole.
  if (loansOf(owner).length + ids.length > tables.row('task_guild_list', 'GuildListlev', level).AssistNum)
    refuse('不能再借了，家里得留人');
  const loans = ids.map(id => addLoan(owner, id));
  const gangRoleInfos = loans.map(loan => sharedInfo({ owner, loan }));
  tellFellows(owner, PacketID.WS_MSG_OFFER_REWARD_ASSIST_UPDATE, { type: ASSIST_CHANGE.ADDED, gangRoleInfos });
  return loans.map(loan => ownInfo(owner, loan));
}

function recall(owner: Player, ids: string[]): string[] {
  // Goes through the whole request before anything is removed. One hero still cooling or helping
  // keeps the others out as well.
  for (const id of ids) {
    const loan = loansOf(owner).find(({ roleUId }) => roleUId === id) ?? refuse('这位侠客没有借出去');
    if (owner.game.clock.now() < loan.since + COOLING) refuse('刚借出去，过一会儿再叫');
    if (helpOf(owner, loan)) refuse('正在给人搭手，办完才能叫回');
  }
  lending.of(owner).loans = loansOf(owner).filter(({ roleUId }) => !ids.includes(roleUId));
  tellFellows(owner, PacketID.WS_MSG_OFFER_REWARD_ASSIST_OFF, { unRoleUIds: ids });
  return ids;
}

/** What bots bring in is part of their daily donation. */
const earners = (game: GameServer): LentHero[] =>
  [...game.players.values()].flatMap(owner => loansOf(owner).map(loan => ({ owner, loan })));

/**
 * Rung when the earliest loan completes an hour. Without loans `Math.min` gets no values and gives
 * Infinity, so no time comes due.
 */
function payHours(game: GameServer): void {
  for (const { owner, loan } of earners(game)) {
    const hours = Math.floor((game.clock.now() - loan.paidUntil) / HOUR);
    if (hours < 1) continue;
    // Moves on by whole hours, not to the present. Paid until 10:00 and rung at 12:30, a loan
    // earns 2 hours and stands at 12:00, so the half hour counts next time. This happens even
    // without a guild or pay, or the alarm would stay due.
    loan.paidUntil += hours * HOUR;
    const [guild, { breakLv }] = [guildOf(owner), heroOf(owner, loan.roleUId)];
    // The pay for an hour follows the hero's present `breakLv`. A level without a row earns
    // nothing.
    const pay = tables.find('task_assist_reward', 'LayerID', breakLv)?.Contribution ?? 0;
    // Subject to the coffers' capacity, so what does not fit is lost though the hours count as
    // paid.
    if (guild) addFund(owner.game, guild, hours * pay);
  }
}

export const feature: Feature = {
  answers: {
    [PacketID.WS_MSG_OFFER_REWARD_ASSIST]: (player, { type, roleUIds }) => {
      // A repeated id would otherwise take two places under the limit and create two loans of one
      // hero.
      const ids = [...new Set(roleUIds)];
      return type === ASSIST.LEND
        ? { type, myRoleInfos: lend(player, ids) }
        : { type, unRoleUIds: recall(player, ids) };
    },
  },
  alarms: [{ next: game => Math.min(...earners(game).map(({ loan }) => loan.paidUntil + HOUR)), ring: payHours }],
  on: {
    guildChanged(player) {
      // Empties the stored list in place and keeps the removed ids for the message. Neither
      // cooling nor current help holds a hero back here.
      const unRoleUIds = loansOf(player)
        .splice(0)
        .map(({ roleUId }) => roleUId);
      // The former guild is not known any more; those who never had these heroes lose nothing.
      if (unRoleUIds.length)
        for (const other of player.game.online) other.push(PacketID.WS_MSG_OFFER_REWARD_ASSIST_OFF, { unRoleUIds });
    },
  },
  bot(bot) {
    // Sorts a copy, so the bot's own hero order stays. The highest `breakLv` is lent directly
    // through `addLoan`, without the checks on guild, board and limit that `lend` makes.
    const [best] = heroesOf(bot).toSorted((a, b) => b.breakLv - a.breakLv);
    if (best) addLoan(bot, best.roleUId);
  },
};
