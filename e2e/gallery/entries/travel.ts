/*
 * Lists gallery entries for the road: its main view, the mazes, idle rewards, speed-ups and chance
 * meetings. Arrange functions place the player on a road node and set rooms, boxes or counters on
 * the server, and the screens then follow from that state. Steps mostly start at the main view.
 * Where a gift offer matters, play pushes it to the client itself before opening anything.
 */
import { character, setLevel, setRoadNode } from '#server/base/character';
import { privilegeGifts } from '#server/base/privileges';
import type { Player } from '#server/core/Player';
import { idle } from '#server/features/travel/idle';
import { meetings } from '#server/features/travel/meetings';
import { road } from '#server/features/travel/road';
import { vip } from '#server/features/vip';
import { PacketID } from '#src/game/net/PacketID';
import type { ServedGame } from '#test/ServedGame';
import { DAY, HOUR, picture } from '../GalleryEntry';

const MAIN = 'TravelMainViewModule';
/**
 * The button that sets out from the current node; the screen it brings up depends on the node and
 * level arranged before.
 */
const SET_OUT = `${MAIN}.m_traveBottonView.m_travelBtn`;

/**
 * Makes an arrange function for a node. Level 50 is the default; the locked entries pass level 2
 * at node 4.
 */
const at =
  (node: number, rooms: number[] = [], level = 50) =>
  (player: Player) => {
    setLevel(player, level);
    setRoadNode(player, node);
    // Clears what was claimed under both keys, so earlier progress of the player does not show.
    // Boxes are left as they are.
    Object.assign(road.of(player), { rooms, claimed: { 1: [], 2: [] } });
  };

function withBox(player: Player): void {
  at(6)(player);
  // Comes after at(6), which does not touch boxes, so the box is added to an otherwise plain node.
  road.of(player).boxes = [5];
}

const offerGift =
  (screen: string, privilegeId: number, status: number, remainingDay = 0) =>
  async (game: ServedGame) => {
    // The offer is pushed first, so the client can know of it when the screen opens. The main view
    // opens next, and the wanted screen on top of it.
    game.player.push(PacketID.WS_MSG_ACTIVITY_PRIVILEGE_GIFT_INFO, {
      privilegeGiftInfos: [{ privilegeId, status, remainingDay }],
    });
    await game.open(MAIN);
    await game.open(screen);
  };

function withPrivileges(player: Player): void {
  vip.of(player).level = 7;
  // The clock counts milliseconds and DAY seconds, hence the factor 1000: the privilege lasts two
  // days from the arranged time.
  privilegeGifts.of(player).until[3] = player.game.clock.now() + 2 * DAY * 1000;
}

/**
 * Amounts fall by 30 from one item to the next: 100, 70, 40, 10. A fifth item would get -20. The
 * cast to never switches off type checking for the list.
 */
const rewardList = [3010004, 3010031, 3010002, 3070001].map((itemId, i) => ({ itemId, num: 100 - 30 * i })) as never;

export const entries = [
  picture('TravelMainViewModule', { as: 'newcomer', arrange: at(2), wait: 19 }),
  picture('TravelMainViewModule river', { arrange: at(9), wait: 27, tall: true }),
  picture('TravelMainViewModule city', { arrange: at(18), wait: 22 }),
  picture('TravelMainViewModule slope', { arrange: at(22), wait: 24, tall: true }),
  picture('TravelMainViewModule books', { arrange: at(29), wait: 24 }),
  picture('TravelMainViewModule locked', { as: 'newcomer', arrange: at(4, [], 2) }),
  picture('TravelMainViewModule rates', {
    arrange: at(7),
    steps: [MAIN],
    // Moves one node on, from 7 to 8, while the main view is already open, so the picture catches
    // the change and not just the new state.
    play: game => setRoadNode(game.player, character.of(game.player).travelId + 1),
    wait: 1.6,
  }),
  picture('TravelTitleTipModule', { arrange: at(6), steps: [MAIN, SET_OUT] }),
  picture('TravelTitleTipModule slope', { arrange: at(19), steps: [MAIN, SET_OUT] }),
  picture('TravelTitleTipModule books', { steps: [MAIN, SET_OUT] }),
  picture('TravelMazeModule', { arrange: at(5, [501, 502]) }),
  picture('TravelMazeModule first room', { arrange: at(13), tall: true }),
  picture('TravelMazeModule river', { arrange: at(7, [701]) }),
  picture('TravelMazeModule slope', { arrange: at(24, [2401, 2402]) }),
  picture('TravelMazeModule books', { arrange: at(31, [3101, 3102]) }),
  picture('TravelResultAniModule', { arrange: withBox, steps: [MAIN] }),
  picture('TravelNextUnlockModule', { data: { travelId: 5 } }),
  picture('TravelNextUnlockModule one', { data: { travelId: 24 } }),
  picture('TravelSummaryModule', {
    data: { data: { traveId: 5, rewardList, addProfile: 110, addJust: -3, just: 40 } },
    wait: 3,
  }),
  picture('TravelStageRewardModule', {
    arrange: player => setRoadNode(player, 15),
    steps: [MAIN, `${MAIN}.m_travelRewardItem`],
  }),
  picture('TravelTipModule', { as: 'newcomer', arrange: at(4, [], 2), steps: [MAIN, SET_OUT] }),
  picture('TraveRewardModule', { later: 8 * HOUR, steps: [MAIN, `${MAIN}.m_traveHangUp.m_rewardBtn`] }),
  picture('TraveRewardModule privileges', {
    arrange: withPrivileges,
    later: DAY,
    play: offerGift('TraveRewardModule', 3, 1, 2),
  }),
  picture('SpeedUpModule', { steps: [MAIN, '加速'] }),
  picture('SpeedUpModule paid', {
    // Two speed-ups used, with gift 5 pushed at status 0. The cooling entry differs in both, with
    // seven used and status 1.
    arrange: player => void (idle.of(player).speedUps = 2),
    play: offerGift('SpeedUpModule', 5, 0),
  }),
  picture('SpeedUpModule cooling', {
    arrange: player => void (idle.of(player).speedUps = 7),
    play: offerGift('SpeedUpModule', 5, 1),
  }),
  picture('SpecialEventModule', { steps: [MAIN, `${MAIN}.m_traveHangUp.m_prop0`] }),
  picture('ComeAcroesModule'),
  picture('ComeAcroesModule empty', {
    // Sets both times to the present and leaves no draws, so that no meeting is waiting.
    arrange: player =>
      void Object.assign(meetings.of(player), {
        meetingAt: player.game.clock.now(),
        drawAt: player.game.clock.now(),
        draws: 0,
      }),
    tall: true,
  }),
  picture('ClueModule'),
  picture('MeetCommentModule', { steps: ['ClueModule', 'ClueModule.m_mlist.0'] }),
];
