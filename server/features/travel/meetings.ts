// Chance meetings, which come with time or are drawn by hand, and the clues that they leave.
import { mtravelConst } from '#src/game/features/travel/TravelConst';
import { mlevelPriConst } from '#src/game/features/vip/LevelPrivilegeConst';
import { PacketID } from '#src/game/net/PacketID';
import type { MeetAffairInfoSC } from '#src/gen/fields';
import { playAffair } from '../../base/affairs';
import { requireFunction } from '../../base/functions';
import { HOUR } from '../../core/calendar';
import type { Answers } from '../../core/Feature';
import type { Player } from '../../core/Player';
import { countDeed, isReached, PROGRESS } from '../../core/progress';
import { refuse } from '../../core/Refusal';
import { PlayerState } from '../../core/State';
import { tables } from '../../core/Tables';
import { privilegeValue } from '../vip';

const { NOT_READ, READED } = mtravelConst.ACROES_CLUE_READ_STATUS;
const { MEET_LIST_MAX } = mtravelConst;

const MEETING_FUNCTION = 4003;
const AFFAIR_IDS = { FROM: 9001, TO: 9999 };
const MEETING_EVERY = 2 * HOUR;
const DRAW_EVERY = 4 * HOUR;
const FIRST_DRAWS = 3;
const FIRST_MEETINGS = 2;

export const meetings = new PlayerState(
  'meetings',
  () => ({
    list: [] as { uid: number; affairId: number }[],
    lastUid: 0,
    /** When the last meeting and the last draw were due; 0 until meetings have opened. */
    meetingAt: 0,
    drawAt: 0,
    draws: FIRST_DRAWS,
    clues: [] as { affairId: number; read: number }[],
  }),
  ({ list, clues }, _player, sift) => {
    for (const affairs of [list, clues]) sift<{ affairId: number }>(affairs, ({ affairId }) => isAffair(affairId));
  },
);

/**
 * Declared after the state whose callback reads it, so that callback must not run before this line
 * has been evaluated.
 */
const isAffair = tables.has('affair_base', 'AffairID');

const mostDraws = (player: Player): number => privilegeValue(player, mlevelPriConst.LVEL_PRIVILEGE_TYPE.MEET_NUM);

export const meetingPool = () =>
  tables.rows('affair_base').filter(({ AffairID }) => AffairID >= AFFAIR_IDS.FROM && AffairID <= AFFAIR_IDS.TO);

/** Lists a meeting that is not listed yet; its affair's id, or 0 where there is no room. */
function deal(player: Player): number {
  const own = meetings.of(player);
  // Leaving out affairs already listed keeps each affair at most once in the list; it can be dealt
  // again after its meeting has been finished and removed.
  const free = meetingPool().filter(row => own.list.every(({ affairId }) => affairId !== row.AffairID));
  if (own.list.length >= MEET_LIST_MAX || !free.length) return 0;
  const affairId = player.random.pick(free).AffairID;
  own.list.push({ uid: ++own.lastUid, affairId });
  return affairId;
}

/** The state, brought up to now. */
function current(player: Player) {
  const own = meetings.of(player);
  const now = player.game.clock.now();
  const { UnlockType, UnlockProgress } = tables.row('scene_function', 'FunctionID', MEETING_FUNCTION);
  // Until the function is reached both times stay as they are, so the wait before opening does not
  // build up meetings.
  if (!isReached(player, UnlockType, UnlockProgress)) return own;
  // Starting two periods back makes the loop below deal twice on the first call: from now minus 4
  // hours it steps to minus 2 hours, then to now.
  own.meetingAt ||= now - FIRST_MEETINGS * MEETING_EVERY;
  // The time moves on even when deal finds no room, so meetings missed with a full list are lost,
  // not saved up. The remainder is kept: after 5 hours two are dealt and one hour counts towards
  // the next.
  for (; own.meetingAt + MEETING_EVERY <= now; own.meetingAt += MEETING_EVERY) deal(player);
  // Draws come back one per 4 hours up to the maximum. With 1 of 5 left and 9 hours gone, two
  // return and drawAt ends one hour ago.
  for (; own.draws < mostDraws(player) && own.drawAt + DRAW_EVERY <= now; own.drawAt += DRAW_EVERY) own.draws++;
  // At the maximum the time follows the clock, so a full stock earns nothing; the 4 hours run from
  // the last call before a draw is used.
  if (own.draws >= mostDraws(player)) own.drawAt = now;
  return own;
}

function meetingInfo(player: Player): MeetAffairInfoSC {
  // Going through current first deals what is due; times still at 0, before meetings open, are
  // told as a full period from now.
  const { list, meetingAt, drawAt, draws } = current(player);
  const now = player.game.clock.now();
  return {
    meetAffairList: list.map(meet => ({
      ...meet,
      type: tables.row('affair_base', 'AffairID', meet.affairId).AffairType,
    })),
    nextTime: (meetingAt || now) + MEETING_EVERY,
    manualTimes: draws,
    manualAddTime: (drawAt || now) + DRAW_EVERY,
    manualMax: mostDraws(player),
  };
}

function leaveClue(player: Player, affairId: number): void {
  const { clues } = meetings.of(player);
  // One clue per affair: meeting the same affair again neither adds a second nor turns a read one
  // back to unread.
  if (clues.some(clue => clue.affairId === affairId)) return;
  clues.push({ affairId, read: NOT_READ });
  player.push(PacketID.WS_MSG_MEET_UPDATECLUE, { affairId, read: NOT_READ });
}

export const meetingAnswers: Answers = {
  [PacketID.WS_MSG_MEET_INFO]: meetingInfo,

  [PacketID.WS_MSG_MEET_UPDATE]: (player, { uid, ...step }) => {
    const own = meetings.of(player);
    const meet = own.list.find(one => one.uid === uid) ?? refuse('人已经走了');
    const result = playAffair(player, meet.affairId, step);
    if (result.eventFlag) {
      own.list = own.list.filter(one => one !== meet);
      leaveClue(player, meet.affairId);
      countDeed(player, PROGRESS.MEETINGS);
    }
    return { uid, result };
  },

  /** A draw that finds nobody is not used up. */
  [PacketID.WS_MSG_MEET_NEWCENET]: player => {
    requireFunction(player, MEETING_FUNCTION);
    // Draws that have come back are credited before the check below, not after it.
    const own = current(player);
    if (!own.draws) refuse('次数达到上限');
    const affairId = deal(player);
    if (affairId) {
      own.draws--;
      countDeed(player, PROGRESS.MEETINGS_SOUGHT);
      player.push(PacketID.WS_MSG_MEET_INFO, meetingInfo(player));
    }
    return { affairId };
  },

  [PacketID.WS_MSG_MEET_GETCLUE]: player => ({ clueList: meetings.of(player).clues }),

  [PacketID.WS_MSG_MEET_UPDATESTATE]: (player, { id }) => {
    const clue = meetings.of(player).clues.find(({ affairId }) => affairId === id) ?? refuse('没有这条线索');
    // Counted before the status changes, so reading the same clue again adds nothing.
    if (clue.read === NOT_READ) countDeed(player, PROGRESS.CLUES_READ);
    clue.read = READED;
    player.push(PacketID.WS_MSG_MEET_UPDATECLUE, clue);
  },
};

export function meetingVeteran(player: Player): void {
  const own = meetings.of(player);
  // A nonzero time skips the two-meeting start; once meetings are open, the next call to current
  // deals five instead, as far as there is room.
  own.meetingAt = player.game.clock.now() - 5 * MEETING_EVERY;
  own.clues = meetingPool()
    .slice(0, 6)
    .map(({ AffairID }, i) => ({ affairId: AffairID, read: i < 4 ? READED : NOT_READ }));
  countDeed(player, PROGRESS.MEETINGS, own.clues.length);
  countDeed(player, PROGRESS.CLUES_READ, own.clues.filter(({ read }) => read === READED).length);
}
