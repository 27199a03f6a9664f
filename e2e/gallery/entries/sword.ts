/*
 * Lists gallery entries for the sword tournament, from sign-up through matches and ranks to the
 * settlement. What a picture shows depends mainly on time: the same main screen is opened at
 * different moments of the season, set through later. Arrange functions change the entrant, teams,
 * scores or coins on the server, and steps then tap through the screens. Entries without later
 * stay at the starting time, Monday noon, when matches are on.
 */
import { reportScore } from '#server/base/boards';
import { setRoadNode } from '#server/base/character';
import { setAmount } from '#server/base/wallet';
import type { Player } from '#server/core/Player';
import { saveTeams } from '#server/base/lineups';
import { enter } from '#server/features/sword/index';
import { dealtTeams, SWORD_ATTACK, SWORD_DEFEND } from '#server/features/sword/teams';
import { boardOf, entrant, groupById } from '#server/features/sword/season';
import { countFight } from '#server/features/sword/tasks';
import { ITEM_ID } from '#src/game/config/ItemId';
import { DAY, picture } from '../GalleryEntry';

/**
 * Also the first step of most entries, and the start of the paths to the buttons on the screen
 * itself.
 */
const MAIN = 'SwordMainModule';
/** The page on which the screen opened. */
const PAGE = `${MAIN}.m_compChildPanel.0`;
/** From Monday noon, in the matches: to the season's last hour, to Friday noon, and to the next season's Monday. */
const [SETTLEMENT, SIGN_UP, NEXT_SEASON] = [3.73 * DAY, 4 * DAY, 7 * DAY];
/** Friday morning, between one season's end and the next sign-up. */
const CLOSED = 3.8 * DAY;
/**
 * The row counts from zero: signUp(0) opens the first group's sign-up, signUp(2) the third's.
 */
const signUp = (row: number) => [MAIN, `${PAGE}.m_listTeam.${row}.m_btnSign`];
/**
 * Completes the button's name, so behind('Task') taps m_btnTask on the page. It returns a fresh
 * options object that entries spread and extend.
 */
const behind = (button: string) => ({ steps: [MAIN, `${PAGE}.m_btn${button}`] });
/**
 * Sets which rank the player has last seen. The SwordRankCModule entries open just the main screen
 * after setting 30 or 2, so the screen about a changed rank follows from this value.
 */
const seenAt = (rank: number) => (player: Player) => void (entrant.of(player).seenRank = rank);

function fightOften(player: Player): void {
  // Counts twelve fights, of which the first two are won and the other ten lost; none is a
  // revenge.
  for (let i = 0; i < 12; i++) countFight(player, { won: i < 2, isRevenge: false });
}

function enterAlone(player: Player): void {
  // The teams are stored for the same group 1 that is entered next, so fights there find them.
  // Both lines must keep naming one group.
  saveTeams(player, SWORD_ATTACK, dealtTeams(player, groupById(1)!), 1);
  enter(player, groupById(1)!, 1200);
  seenAt(0)(player);
}

/**
 * With Monday noon as the start, SETTLEMENT at 3.73 days falls on Friday about 05:31 and CLOSED at
 * 3.8 days on Friday 07:12. The narrow gap between them decides whether the season still counts as
 * running.
 */
export const entries = [
  picture('ArenaMainModule before the tournament', { later: CLOSED }),
  picture('ArenaMainModule tournament sign-up', { later: SIGN_UP }),
  picture('UserInfoModule from the tournament', { steps: [MAIN, `${PAGE}.m_rank1.m_btnBg`] }),
  picture(MAIN, { steps: [MAIN] }),
  picture(`${MAIN} leading tall`, {
    // Reports the score to the board of the entrant's own group, then marks rank 1 as seen, so the
    // rank already seen agrees with the leading place.
    arrange(player) {
      reportScore(player.game, boardOf(entrant.of(player).groupId), player.id, 2480, { fight: 1286000 });
      seenAt(1)(player);
    },
    steps: [MAIN],
    tall: true,
  }),
  picture(`${MAIN} settlement`, { later: SETTLEMENT, arrange: seenAt(0), steps: [MAIN] }),
  picture(`${MAIN} not signed up`, { later: NEXT_SEASON, steps: [MAIN] }),
  picture(`${MAIN} groups`, { later: SIGN_UP, steps: [MAIN] }),
  picture(`${MAIN} groups locked tall`, {
    arrange: player => setRoadNode(player, 16),
    later: SIGN_UP,
    steps: [MAIN],
    tall: true,
  }),
  picture(`${MAIN} groups signed`, {
    later: SIGN_UP,
    steps: [...signUp(1), 'SwordSignModule.m_btnSign', 'SwordSignConfirmModule.m_btnSure'],
    wait: 3,
  }),
  picture(`${MAIN} groups in the matches`, { steps: [MAIN, `${MAIN}.m_btnSign`] }),
  picture(`${MAIN} before the matches`, { later: SIGN_UP, steps: [MAIN, `${MAIN}.m_btnScore`] }),
  picture('StoreHuaShanModule in the tournament', { steps: [MAIN, `${MAIN}.m_btnShop`] }),
  picture('SwordNoticeSignModule', { later: SIGN_UP, data: { showType: 0 } }),
  picture('SwordNoticeMatchModule', { data: { showType: 1 } }),
  picture('SwordSignModule', { later: SIGN_UP, steps: signUp(0) }),
  picture('SwordSignModule one team', { later: SIGN_UP, steps: signUp(2) }),
  picture('SwordSignConfirmModule', { later: SIGN_UP, steps: [...signUp(0), 'SwordSignModule.m_btnSign'] }),
  picture('SwordRewDescModule', { later: SIGN_UP, steps: [MAIN, 'SwordRewDescModule'] }),
  picture('SwordMatchRewDescModule', behind('Reward')),
  picture('SwordTaskModule', behind('Task')),
  picture('SwordTaskModule season', { arrange: fightOften, steps: [...behind('Task').steps, '赛季'] }),
  picture('SwordFSRoleModule', behind('Defence')),
  picture('SwordADRecordModule', behind('Report')),
  picture('SwordADRecordModule defeats', {
    // Stores three empty defending teams for the entrant's group, so the fights of the next two
    // and a half days meet no defenders.
    arrange: player => saveTeams(player, SWORD_DEFEND, [[], [], []], entrant.of(player).groupId),
    later: 2.5 * DAY,
    steps: ['SwordADRecordModule'],
  }),
  picture('SwordRankCModule', { arrange: seenAt(30), steps: [MAIN] }),
  picture('SwordRankCModule fall', { arrange: seenAt(2), steps: [MAIN] }),
  picture('SwordMatchModule', { ...behind('StartMatch'), wait: 0.1 }),
  picture('SwordPreVSModule', { ...behind('StartMatch'), wait: 5 }),
  picture('SwordPreVSModule one team', { arrange: enterAlone, ...behind('StartMatch'), wait: 5 }),
  picture('SwordPreVSModule one team tall', { arrange: enterAlone, ...behind('StartMatch'), wait: 5, tall: true }),
  picture('BattleModule tournament editor', {
    ...behind('StartMatch'),
    // Runs after the steps, once the match screen has been reached through the start button.
    play: game => game.tap('SwordPreVSModule.m_btnChangeFid'),
  }),
  picture('BagDetailModule tournament coins', {
    // Without coins the start button leads to the coin's detail screen instead of a match.
    arrange: player => setAmount(player, ITEM_ID.SWORD_COIN, 0),
    ...behind('StartMatch'),
  }),
];
