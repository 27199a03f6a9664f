/*
 * Builds the gallery entries for the arena: its main screen, the combat screen behind the first
 * item, and the dialogs opened from there. Most paths start with duel and are extended by from,
 * while arrange functions set the score or the tickets that a picture depends on. The rank change
 * pictures take their two ranks as plain data instead.
 */
import { setScore } from '#server/features/arena/ladder';
import { tickets } from '#server/features/arena/tickets';
import type { Player } from '#server/core/Player';
import { marenaConst } from '#src/game/features/arena/ArenaConst';
import { picture } from '../GalleryEntry';

/**
 * In seconds, so the 9.6 hours used below come to 34560.
 */
const HOUR = 3600;
const duel = ['ArenaMainModule', 'ArenaMainModule.m_items.m_item0'];
/**
 * Prefixes the member names with CombatMainModule: from('m_btnPlus') yields the two duel steps and
 * then 'CombatMainModule.m_btnPlus'.
 */
const from = (...members: string[]) => [...duel, ...members.map(member => `CombatMainModule.${member}`)];
/**
 * Spends exactly the number held, which leaves zero tickets whatever the player started with.
 */
const noTickets = (player: Player) =>
  player.spend([{ itemId: marenaConst.TicketID, num: player.count(marenaConst.TicketID) }]);

export const entries = [
  picture('ArenaMainModule'),
  picture('ArenaMainModule tall', { tall: true, later: 9.6 * HOUR }),
  picture('CombatMainModule', { steps: duel, wait: 7 }),
  picture('CombatMainModule tall', {
    steps: from('m_btnMatchTime'),
    tall: true,
    arrange: player => setScore(player, 3120),
  }),
  picture('CombatMainModule first', { steps: from('m_imgTicketIcon'), arrange: player => setScore(player, 0) }),
  picture('BagDetailModule tickets', { steps: from('m_listPlayers.0.m_btnGo'), arrange: noTickets }),
  picture('BagDetailModule tickets sold out', {
    steps: from('m_btnPlus'),
    arrange: player => void (tickets.of(player).boughtToday = 10),
  }),
  picture('CombatRankRewardsModule', { steps: from('m_imgBox') }),
  picture('CombatRecordModule', { steps: from('m_btnRecord') }),
  picture('CombatRankChangeModule', { data: { curRankId: 9, nextRankId: 10 }, wait: 3 }),
  picture('CombatRankChangeModule down', { data: { curRankId: 6, nextRankId: 5 }, wait: 3 }),
  picture('CombatRankChangeModule season', { data: { curRankId: 6, nextRankId: 4, isSeasonOver: true }, wait: 3 }),
];
