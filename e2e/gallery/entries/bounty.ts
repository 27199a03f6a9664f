/*
 * Builds the gallery entries for the bounty board and its dialogs. Paths grow from one another:
 * GUILD extends the board, and HARD extends GUILD. The arrange functions write privileges,
 * quality, loans or tasks into the player's records, so that the buttons on those paths lead to
 * the wanted state.
 */
import { leaveGuild } from '#server/base/guilds';
import { heroesOf } from '#server/base/heroes';
import { privilegeGifts } from '#server/base/privileges';
import { dayStart } from '#server/core/calendar';
import type { Player } from '#server/core/Player';
import { addTask, bounties } from '#server/features/junto/bounties';
import { addLoan } from '#server/features/junto/lending';
import { picture } from '../GalleryEntry';

const BOARD = 'JuntoOfferRewardModule';
const GUILD = [BOARD, '帮派悬赏'];
const LEVEL = `${BOARD}.m_btnLevel`;

/**
 * Merges ends for gifts 1 and 2 into the existing record, leaving other gifts as they were.
 */
function withGifts(player: Player): void {
  const end = dayStart(player.game.clock.now(), 30);
  Object.assign(privilegeGifts.of(player).until, { 1: end, 2: end });
}
/**
 * Lends out the first hero, so the player must own at least one.
 */
const withLoan = (player: Player) => addLoan(player, heroesOf(player)[0]!.roleUId);
const canRise = (player: Player) => (bounties.of(player).qualityNum = 11);
/** The guild's hardest task, as its only one. */
function withHardTask(player: Player): void {
  // Marks today's guild tasks as present before adding 2502, which keeps it the only one. The day
  // has to match the game's clock, not the real date.
  const day = dayStart(player.game.clock.now());
  Object.assign(bounties.of(player), { day, hasGuildTasks: true });
  addTask(player, 2502);
}
/**
 * Row 0 is the hard task because withHardTask leaves no other, so entries using this path need
 * that arrangement as well.
 */
const HARD = [...GUILD, `${BOARD}.m_mlistJunto.0.m_assistBtn`];

export const entries = [
  picture(BOARD, { tall: true }),
  picture(`${BOARD} guild`, { arrange: withGifts, steps: GUILD }),
  picture(`${BOARD} no guild`, { arrange: leaveGuild, steps: GUILD }),
  picture('OfferRewardRefreshTipModule', { arrange: withGifts, steps: [BOARD, '换一批'] }),
  picture('OfferRewardTipModule', { steps: [BOARD, LEVEL] }),
  picture('OfferRewardTipModule risen', { arrange: canRise, steps: [BOARD, LEVEL, '升级'], wait: 0 }),
  picture('OfferRewardTipModule guild', { steps: [...GUILD, LEVEL] }),
  picture('OfferRewardAssistModule', { arrange: withHardTask, steps: HARD, tall: true }),
  picture('OfferRewardAssistModule picked', {
    arrange: withHardTask,
    steps: [...HARD, '一键挑人', 'OfferRewardAssistModule.m_mList.2'],
    wait: 0,
  }),
  picture('OfferRewardAssistDetailModule', { arrange: withLoan }),
  picture('OfferRewardAssistDetailModule picker', {
    arrange: withLoan,
    steps: ['OfferRewardAssistDetailModule', 'OfferRewardAssistDetailModule.m_mlist.1.m_addItem'],
    tall: true,
  }),
];
