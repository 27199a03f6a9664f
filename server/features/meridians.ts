/*
 * Keeps for each hero a body with a store of qi and the meridians opened so far. Qi comes from a
 * timed practice, once harvested, or from medicine, and is spent on acupoints one at a time. A
 * meridian first needs a direction; activating its last acupoint completes it, which yields its
 * techniques and a bonus and opens the next of the hero's set. Attributes and techniques are
 * worked out from this state whenever they are asked for, so changes to acupoints or direction end
 * with `refreshHero`.
 */
import { GLOBAL_ID } from '#src/game/config/GlobalId';
import { mmeridiansConst, nextAcupoint } from '#src/game/features/skill/MeridiansConst';
import { PacketID } from '#src/game/net/PacketID';
import type { MeridiansInfo, PracticeInfo } from '#src/gen/fields';
import { ATTR, type Attrs, attrsFrom, sumAttrs } from '../base/attributes';
import { ADEPT, findHero, type Hero, heroesOf, heroOf, refreshHero } from '../base/heroes';
import type { Feature } from '../core/Feature';
import type { Player } from '../core/Player';
import { refuse } from '../core/Refusal';
import { PlayerState } from '../core/State';
import { tables } from '../core/Tables';
import { HOUR } from '../core/calendar';

const { MERIDIANS_DIR: DIR, MERIDIANS_OPT: OPT, MERIDIANS_STATUS: STATUS } = mmeridiansConst;
/** In milliseconds: the length of a practice, and the time in which it gathers one point of qi. */
const PRACTICE = { LENGTH: 8 * HOUR, PER_QI: 5000 };
/**
 * Fighting power for each active acupoint, and once more for a completed meridian.
 */
const POWER = { ACUPOINT: 15, MERIDIAN: 100 };

type Meridian = Required<MeridiansInfo>;

interface Body {
  /**
   * In the order of the hero's set, without gaps: entry 0 is the set's first. `openNext` and
   * `mend` both rely on the position.
   */
  meridians: Meridian[];
  /**
   * What can be spent. The yield of a running practice is not in it until the harvest.
   */
  qi: number;
  /** Of the practice; 0 without one. */
  startTime: number;
}

const state = new PlayerState(
  'meridians',
  () => ({ bodies: {} as Record<string, Body> }),
  ({ bodies }, player) => {
    // A hero without a body hands over a throwaway empty list, so nothing is created for him here.
    for (const hero of heroesOf(player)) mend(bodies[hero.roleUId]?.meridians ?? [], setOf(hero));
  },
);

/** Which meridians and acupoints there are follows from their number. */
function mend(meridians: Meridian[], set: readonly number[]): void {
  // Cuts what lies beyond the set's present length, and does nothing to a shorter list.
  meridians.splice(set.length);
  for (const [i, meridian] of meridians.entries()) {
    // The position decides the id, while the status and the number of active acupoints are kept.
    meridian.meridiansId = set[i]!;
    const { MeridianAcupoint } = mainRow(meridian.meridiansId);
    const active = meridian.activeAcupoints;
    active.splice(MeridianAcupoint.length);
    const left = MeridianAcupoint.filter(id => !active.some(({ acupointId }) => acupointId === id));
    // Unknown acupoints take the unused ids in table order. With 11, 12 and 13 in the table and 11
    // and 99 active, 12 and 13 are unused and 99 becomes 12. Levels stay as they are.
    for (const one of active) if (!MeridianAcupoint.includes(one.acupointId!)) one.acupointId = left.shift();
  }
}

const mainRow = (meridiansId: number) => tables.row('meridian_main', 'MeridianID', meridiansId);
const acupointRow = (acupointId: number) => tables.row('meridian_acupoint', 'MeridianAcupoint', acupointId);
/**
 * Relies on the order of the status values: both completed ones must be at or above
 * `ORDER_COMPLETE`, and the unfinished ones below it.
 */
const isComplete = ({ status }: Meridian): boolean => status >= STATUS.ORDER_COMPLETE;
/**
 * An empty pair, or one with a 0 in it, means no cost and gives an empty list.
 */
const pairToGoods = ([itemId, num]: readonly number[]) => (itemId && num ? [{ itemId, num }] : []);
/**
 * Reads without creating a body, unlike `bodyOf`, so working out attributes does not change the
 * state.
 */
const meridiansOf = (player: Player, hero: Hero): Meridian[] => state.of(player).bodies[hero.roleUId]?.meridians ?? [];

const methodsOf = (meridians: readonly Meridian[]): number[] =>
  meridians
    .filter(isComplete)
    .flatMap(one => tables.where('meridian_skill', 'MeridianId', one.meridiansId).map(row => row.MeridianSkill));

const setOf = ({ roleId }: Hero): readonly number[] =>
  tables.row('meridian_role', 'ConfigID', tables.row('role', 'RoleID', roleId).MeridianConfigID).MeridianList;

/** None after the last of the hero's set. */
function openNext(hero: Hero, body: Body): Meridian | undefined {
  // The number opened is the index of the next: with two opened, `set[2]` is the third. Past the
  // end it is undefined.
  const meridiansId = setOf(hero)[body.meridians.length];
  if (!meridiansId) return undefined;
  body.meridians.push({ meridiansId, status: STATUS.INIT, activeAcupoints: [] });
  return body.meridians.at(-1);
}

/**
 * Creates the body at first use and opens its first meridian, so callers can count on one being
 * there if the set has any.
 */
function bodyOf(player: Player, hero: Hero): Body {
  const body = (state.of(player).bodies[hero.roleUId] ??= { meridians: [], qi: 0, startTime: 0 });
  if (!body.meridians.length) openNext(hero, body);
  return body;
}

function find(player: Player, roleUId: string, meridiansId: number) {
  const hero = heroOf(player, roleUId);
  const body = bodyOf(player, hero);
  const meridian = body.meridians.find(one => one.meridiansId === meridiansId) ?? refuse('这条经脉还没练到');
  return { hero, body, meridian };
}

/**
 * The time counts up to the end of the practice and unfinished points are dropped: 12 seconds give
 * 2, and the full 8 hours give 28,800,000 / 5000 = 5760, however late the harvest. `totalPower`
 * leaves this yield out.
 */
function practiceOf(player: Player, { qi, startTime }: Body): PracticeInfo & { power: number } {
  if (!startTime) return { power: 0, totalPower: qi };
  const overTime = startTime + PRACTICE.LENGTH;
  const calcTime = Math.min(player.game.clock.now(), overTime);
  return { startTime, overTime, calcTime, power: Math.floor((calcTime - startTime) / PRACTICE.PER_QI), totalPower: qi };
}

/**
 * The acupoint to activate next, from the status and the number already active. Callers take a
 * negative result to mean that none can be activated now.
 */
const waitingAcupoint = ({ meridiansId, status, activeAcupoints }: Meridian): number =>
  nextAcupoint(mainRow(meridiansId).MeridianAcupoint, status, activeAcupoints.length);

/**
 * The caller makes sure that an acupoint is waiting and that it is paid for.
 */
function activate(meridian: Meridian): void {
  meridian.activeAcupoints.push({ acupointId: waitingAcupoint(meridian), level: 1 });
  // Asked again after the push, with one more active: if another is waiting, the meridian is not
  // complete yet. The status must still be the unfinished one here, since it tells the direction.
  if (waitingAcupoint(meridian) > 0) return;
  meridian.status = meridian.status === STATUS.ORDER_ING ? STATUS.ORDER_COMPLETE : STATUS.REVERSE_COMPLETE;
}

/** Activates so many acupoints forwards, from meridian to meridian. For veterans and tests. */
export function openAcupoints(player: Player, hero: Hero, count: number): Body {
  const body = bodyOf(player, hero);
  for (let i = 0; i < count; i++) {
    const meridian = body.meridians.at(-1)!;
    meridian.status = STATUS.ORDER_ING;
    activate(meridian);
    // The meridian just opened becomes the last one, so the next round goes on there.
    if (isComplete(meridian)) openNext(hero, body);
  }
  return body;
}

/** Its acupoints, and once it is complete the bonus of its direction. */
function attrsOfMeridian(meridian: Meridian): Attrs {
  const { meridiansId, status, activeAcupoints } = meridian;
  // An unfinished meridian also lands on REVERSE, without effect, as it has no bonuses to filter.
  const dir = status === STATUS.ORDER_COMPLETE ? DIR.ORDER : DIR.REVERSE;
  const bonuses = isComplete(meridian) ? tables.where('meridian_attr', 'MeridianId', meridiansId) : [];
  const rows = [
    ...activeAcupoints.map(one => acupointRow(one.acupointId!)),
    ...bonuses.filter(row => row.Type === dir),
  ];
  // Three acupoints of an unfinished meridian give 45; eight of a completed one give 8 * 15 + 100
  // = 220. The sum is set over whatever the rows yield for `FIGHT`.
  const power = activeAcupoints.length * POWER.ACUPOINT + (isComplete(meridian) ? POWER.MERIDIAN : 0);
  return attrsFrom(rows.flatMap(row => row.AddProperty)).set(ATTR.FIGHT, power);
}

export const feature: Feature = {
  answers: {
    [PacketID.WS_MSG_MERIDIANS_INFO]: (player, { roleUId }) => {
      const body = bodyOf(player, heroOf(player, roleUId));
      const { meridians } = body;
      return {
        roleUId,
        practiceInfo: practiceOf(player, body),
        meridiansList: meridians,
        meridiansSkillList: methodsOf(meridians),
      };
    },

    // Lists practices that are over but not harvested too, since `startTime` goes back to 0 just
    // with the harvest.
    [PacketID.WS_MSG_MERIDIANS_PRACTICE_ROLE]: player => ({
      practiceStatus: Object.entries(state.of(player).bodies).flatMap(([roleUId, { startTime }]) =>
        startTime ? { roleUId, overTime: startTime + PRACTICE.LENGTH } : [],
      ),
    }),

    /** A harvest ends the practice, also before its time. */
    [PacketID.WS_MSG_MERIDIANS_PRACTICE]: (player, { roleUId, opt }) => {
      const body = bodyOf(player, heroOf(player, roleUId));
      // Worked out before the harvest clears `startTime`, after which the yield would read 0.
      const gotPower = opt === OPT.GET_MAXVP ? practiceOf(player, body).power : 0;
      if (opt === OPT.OPEN_PRACTICE) {
        if (body.startTime) refuse('已经在行功了');
        body.startTime = player.game.clock.now();
      } else if (opt === OPT.GET_MAXVP) {
        if (!body.startTime) refuse('还没开始行功');
        Object.assign(body, { qi: body.qi + gotPower, startTime: 0 });
      } else if (opt !== OPT.SYNC_PRACTICE) refuse('没有这种行功');
      // Read after the change, so a harvest answers with the new total and no running practice. A
      // sync changes nothing and reports the present state.
      return { roleUId, opt, gotPower, practiceInfo: practiceOf(player, body) };
    },

    [PacketID.WS_MSG_MERIDIANS_MEDICINE_MAXVP]: (player, { roleUId, itemId }) => {
      const body = bodyOf(player, heroOf(player, roleUId));
      // Checked before the item is spent, so that an item outside the list is not used up.
      if (!tables.global(GLOBAL_ID.MAXVP).map(Number).includes(itemId)) refuse('这个不养气');
      player.spend([{ itemId, num: 1 }]);
      const addPower = tables.row('item', 'ItemID', itemId).Param1;
      return { roleUId, addPower, totalPower: (body.qi += addPower) };
    },

    [PacketID.WS_MSG_MERIDIANS_SET_DIR]: (player, { roleUId, meridiansId, dir }) => {
      const { meridian } = find(player, roleUId, meridiansId);
      if (dir !== DIR.ORDER && dir !== DIR.REVERSE) refuse('没有这种炼法');
      // The direction is chosen once, before the first acupoint. Later it can change just by
      // reversing a completed meridian.
      if (meridian.status !== STATUS.INIT) refuse('炼法已经选好了');
      meridian.status = dir === DIR.ORDER ? STATUS.ORDER_ING : STATUS.REVERSE_ING;
      return { roleUId, meridiansId, dir };
    },

    /** The reply goes first: the client describes the completed meridian when it hears of the next. */
    [PacketID.WS_MSG_MERIDIANS_ACUPOINT_ACTIVE]: (player, { roleUId, meridiansId }) => {
      const { hero, body, meridian } = find(player, roleUId, meridiansId);
      const acupointId = waitingAcupoint(meridian);
      if (acupointId < 0) refuse(isComplete(meridian) ? '这条经脉已经通了' : '先选正炼还是逆炼');
      const { Cost_value, Cost_product } = acupointRow(acupointId);
      // Qi is checked before the goods are spent, so a shortage costs nothing; it is taken off
      // after them.
      if (body.qi < Cost_value) refuse('真气不足');
      player.spend(pairToGoods(Cost_product));
      body.qi -= Cost_value;
      activate(meridian);
      player.push(PacketID.WS_MSG_MERIDIANS_ACUPOINT_ACTIVE, {
        roleUId,
        meridiansId,
        acupointId,
        meridians: meridian,
        totalPower: body.qi,
      });
      // Gives nothing while the meridian is unfinished, so techniques are announced just with its
      // last acupoint.
      for (const meridiansSkill of methodsOf([meridian]))
        player.push(PacketID.WS_MSG_MERIDIANS_NEW_SKILL, { roleUId, meridiansSkill });
      // False while the meridian is unfinished and undefined after the last of the set; in both
      // cases nothing new is announced.
      const next = isComplete(meridian) && openNext(hero, body);
      if (next) player.push(PacketID.WS_MSG_MERIDIANS_NEW, { roleUId, meridians: next });
      refreshHero(player, hero);
    },

    [PacketID.WS_MSG_MERIDIANS_REVERSE]: (player, { roleUId, meridiansId }) => {
      const { hero, meridian } = find(player, roleUId, meridiansId);
      if (!isComplete(meridian)) refuse('这条经脉还没通');
      player.spend(pairToGoods(mainRow(meridiansId).RebuildCost));
      // Just the direction of the bonus flips. The acupoints stay active, and the techniques do
      // not depend on the direction.
      meridian.status = meridian.status === STATUS.ORDER_COMPLETE ? STATUS.REVERSE_COMPLETE : STATUS.ORDER_COMPLETE;
      refreshHero(player, hero);
      return { roleUId, meridiansId, meridians: meridian };
    },
  },

  heroShare: { of: (player, hero) => sumAttrs(meridiansOf(player, hero).map(attrsOfMeridian)) },
  // Completed meridians add their techniques, in either direction.
  armFighter: (player, hero, fighter) => void fighter.techniques.push(...methodsOf(meridiansOf(player, hero))),

  /** With a practice that has ended, and waits to be harvested. */
  veteran(player) {
    const body = openAcupoints(player, findHero(player, ADEPT)!, 12);
    // Starting exactly one full length ago makes 5760 qi ready for harvest, on top of the 1500 in
    // store.
    Object.assign(body, { qi: 1500, startTime: player.game.clock.now() - PRACTICE.LENGTH });
  },
};
