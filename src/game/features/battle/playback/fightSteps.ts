import { mtrace } from '#src/framework';
import type { FightEvent, RoleRoundInfo } from '#src/gen/messages';
import { mbattleConst } from '../BattleConst';
import { isSet, listOf } from './eventParams';

const { FIGHT_EVENT, FIGHT_EVT_KEY } = mbattleConst;

export type EvtKey = keyof typeof FIGHT_EVT_KEY;

/** The events of one kind in a step; `cur` of `tot` have completed. */
export interface EvtList {
  list: FightEvent[];
  cur: number;
  tot: number;
}

export interface StepSkill {
  fromRoleUId: string;
  stepId: number;
  skillId: number;
  /** The main target. */
  roleUId: string;
  roleUIds: string[];
}

/** One hero's action, cut into steps. */
export interface StepState {
  stepMap: Map<number, Record<EvtKey, EvtList>>;
  stepSkill: Map<number, StepSkill>;
  roundInfo: RoleRoundInfo;
  /** The action's totals have been shown. */
  totHurt: boolean;
  /** The last step with skill, buff or weapon damage; 0 if there is none. */
  lastBloodStep: number;
  /** Step ids, ascending. */
  stepArr: number[];
  stepLen: number;
  /** The action's index in its round. */
  roundNum: number;
}

/** Null for damage without a source, which cannot be played. */
function keyOf(event: FightEvent, isSkillStep: boolean): EvtKey | null {
  const { evtId, paramList } = event;
  switch (evtId) {
    case FIGHT_EVENT.USE_SKILL:
      return FIGHT_EVT_KEY.SKILL;
    case FIGHT_EVENT.GET_BUFF:
    case FIGHT_EVENT.SYNC_BUFF:
    case FIGHT_EVENT.REMOVE_BUFF:
      return isSkillStep ? FIGHT_EVT_KEY.BUFF : FIGHT_EVT_KEY.EVT;
    case FIGHT_EVENT.DROP_BLOOD:
      if (isSet(paramList[4])) return FIGHT_EVT_KEY.SKILL_BLOOD;
      if (isSet(paramList[5])) return FIGHT_EVT_KEY.BUFF_BLOOD;
      mtrace.error('drop blood should only by skill or buff!!!', event);
      return null;
    case FIGHT_EVENT.WEAPON_BLOOD:
      if (paramList[3] && isSkillStep) return FIGHT_EVT_KEY.WEAPON_BLOOD;
      mtrace.error('should not just weapon blood!!!', event);
      return null;
    case FIGHT_EVENT.EXTRA_DROP_BLOOD:
      return FIGHT_EVT_KEY.EXTRA_BLOOD;
    case FIGHT_EVENT.DIE:
      return FIGHT_EVT_KEY.DEAD;
    default:
      return isSkillStep ? FIGHT_EVT_KEY.AFTER_SKILL : FIGHT_EVT_KEY.EVT;
  }
}

const emptyLists = () =>
  Object.fromEntries(Object.keys(FIGHT_EVT_KEY).map(key => [key, { list: [], cur: 0, tot: 0 } as EvtList])) as Record<
    EvtKey,
    EvtList
  >;

/** Sorts an action's events into the lists of its steps. Null if the action is faulty. */
export function _fightEvtsArrToStep(roundInfo: RoleRoundInfo, roundNum: number): StepState | null {
  const stepSkill = new Map<number, StepSkill>();
  for (const event of roundInfo.fightEvents) {
    if (event.evtId !== FIGHT_EVENT.USE_SKILL) continue;
    const { stepId, attId: fromRoleUId } = event;
    const [skillId, roleUId = '', targets] = event.paramList;
    if (stepSkill.has(stepId)) mtrace.error('should not occur this!!!', stepSkill.get(stepId), event);
    stepSkill.set(stepId, { fromRoleUId, stepId, skillId: Number(skillId), roleUId, roleUIds: listOf(targets) });
  }

  const stepMap: StepState['stepMap'] = new Map();
  let lastBloodStep = 0;
  for (const event of roundInfo.fightEvents) {
    const { stepId, evtId } = event;
    const key = keyOf(event, stepSkill.has(stepId));
    if (!key) return null;
    if (!stepMap.has(stepId)) stepMap.set(stepId, emptyLists());
    const events = stepMap.get(stepId)![key];
    // A step plays one skill: of two, the later.
    if (key === FIGHT_EVT_KEY.SKILL) events.list = [];
    events.tot = events.list.push(event);
    if (evtId === FIGHT_EVENT.DROP_BLOOD || evtId === FIGHT_EVENT.WEAPON_BLOOD)
      lastBloodStep = Math.max(lastBloodStep, stepId);
  }
  const stepArr = [...stepMap.keys()].sort((a, b) => a - b);
  return { stepMap, stepSkill, roundInfo, totHurt: false, lastBloodStep, stepArr, stepLen: stepArr.length, roundNum };
}
