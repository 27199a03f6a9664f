// The events that open at set hours of every day (`activity_limit`): their windows, alarms and sign-ups.
import { PacketID } from '#src/game/net/PacketID';
import { nextTimeOfDay, timeOfDay } from '../core/calendar';
import type { Alarm, Feature } from '../core/Feature';
import type { GameServer } from '../core/GameServer';
import type { Player } from '../core/Player';
import { refuse } from '../core/Refusal';
import { PlayerState } from '../core/State';
import { tables } from '../core/Tables';
import { requireFunction } from './functions';
import { guildOf } from './guilds';

/** `QUIZ` and `BOXES` are stages of the banquet. */
export const LIMITED_EVENT = { QUIZ: 1, BOXES: 2, WORLD_BOSS: 101, AUCTION: 102, BANQUET: 201, PEAK: 301 } as const;

type Phase = 'SignTime' | 'PreTime' | 'OpenTime';

declare module '../core/Feature' {
  interface Deeds {
    /** The event's own feature pays its `SignReward`. */
    signedUp: { eventId: number };
  }
}

const signUps = new PlayerState('limitedEvents', () => ({ today: [] as number[] }));

const rowOf = (eventId: number) =>
  tables.find('activity_limit', 'ActivityID', eventId) ?? tables.row('activity_banquet', 'ActivityID', eventId);

/** Two times of day, or none where the event has no such phase. */
const timesOf = (eventId: number, phase: Phase): string[] => [rowOf(eventId)[phase]].flat().filter(Boolean);

/** On the present game day. A phase that the event lacks starts and ends at 0. */
export function eventWindow(game: GameServer, eventId: number, phase: Phase = 'OpenTime') {
  const [start = 0, end = 0] = timesOf(eventId, phase).map(text => timeOfDay(game.clock.now(), text));
  return { start, end };
}

export function isEventIn(game: GameServer, eventId: number, phase: Phase = 'OpenTime'): boolean {
  const { start, end } = eventWindow(game, eventId, phase);
  return start <= game.clock.now() && game.clock.now() < end;
}

/** Refuses outside that phase, and a player without the guild that the event asks for. */
export function requireEvent(player: Player, eventId: number, phase: Phase = 'OpenTime'): void {
  const { Name, NeedClub } = rowOf(eventId);
  if (NeedClub && !guildOf(player)) refuse('先找个帮派坐下');
  if (isEventIn(player.game, eventId, phase)) return;
  const hours = timesOf(eventId, phase).map(text => text.slice(0, 'hh:mm'.length));
  refuse(phase === 'SignTime' ? `现在不收报名，${hours.join('到')}再来` : `${Name}现在没开`);
}

/** Rings every day when the phase starts or ends. */
export function eventAlarm(
  eventId: number,
  edge: 'start' | 'end',
  ring: Alarm['ring'],
  phase: Phase = 'OpenTime',
): Alarm {
  const next = (_game: GameServer, after: number) => {
    const text = timesOf(eventId, phase)[edge === 'start' ? 0 : 1];
    return text ? nextTimeOfDay(after, text) : Infinity;
  };
  return { next, ring };
}

export const isSignedUp = (player: Player, eventId: number): boolean => signUps.of(player).today.includes(eventId);

export const feature: Feature = {
  answers: {
    [PacketID.WS_MSG_ACTIVITY_LIMIT_SIGN_INFO]: player => ({ actIdList: signUps.of(player).today }),

    [PacketID.WS_MSG_ACTIVITY_LIMIT_SIGN]: (player, { actId }) => {
      const row = tables.find('activity_limit', 'ActivityID', actId) ?? refuse('没有这场活动');
      requireFunction(player, row.SignPanel);
      requireEvent(player, actId, 'SignTime');
      if (isSignedUp(player, actId)) refuse('已经报过名了');
      signUps.of(player).today.push(actId);
      player.did('signedUp', { eventId: actId });
      return { actId };
    },
  },
  onNewDay: player => void (signUps.of(player).today = []),
};
