/*
 * Holds the live heroes of one bout and moves its round counter. Setting the process builds the
 * records, which the side lists and the id map share, so a change of hit points, buffs or death is
 * seen wherever a record is held. Rounds start at 0 after the heart skills and are announced by
 * event; asking for one past the last calls onOver instead. The process has to be set first,
 * because without it there are neither heroes nor rounds.
 */
import { mtrace } from '#src/framework';
import { KnightSkillCfg } from '#src/game/features/skill/KnightSkillCfg';
import type { LineupHero } from '#src/game/lineup/LineupHero';
import type { FightRoleInfo, FightRoundInfo, RoleHeartSkill, TeamFightProcess } from '#src/gen/messages';
import { type CardSide, mbattleConst, type RoleBuff } from '../BattleConst';
import { mbattleEvent } from '../BattleEvent';
import type { BattleLogic } from '../BattleLogic';

const { BATTLE_EVENT } = mbattleEvent;
const { FIGHT_EVENT, CARD_SIDE } = mbattleConst;

/** A hero's live state in a bout. His card draws from this very record. */
export interface BattleRole extends FightRoleInfo, LineupHero {
  roleUId: string;
  /** By buff uid. */
  buffUIdMap: Record<string, RoleBuff>;
  cardSide: CardSide;
  isDead: boolean;
}

export interface AllRoleInfo {
  map: Map<string, BattleRole>;
  /** Unique ids in the order of the message. */
  list: Record<CardSide, string[]>;
}

/** Each buff id once, in the order of the hero's buffs. */
export const buffIdsOf = (role: Partial<BattleRole> | null): number[] => [
  ...new Set(Object.values(role?.buffUIdMap ?? {}).map(({ buffId }) => buffId)),
];

/** One bout: its heroes and its round counter. */
export class BattleTeamModel {
  /** From 0. */
  curRound = 0;
  rolesMy: BattleRole[] = [];
  rolesEny: BattleRole[] = [];
  private process: TeamFightProcess | null = null;
  private roles: AllRoleInfo = { map: new Map(), list: { ME: [], ENEMY: [] } };

  constructor(
    private readonly logic: BattleLogic,
    private readonly onOver: () => void,
  ) {}

  get roleHeartList(): RoleHeartSkill[] {
    return this.process?.roleHeartList ?? [];
  }
  get roundList(): FightRoundInfo[] {
    return this.process?.roundList ?? [];
  }
  get totRound(): number {
    return this.roundList.length;
  }

  setTeamProcess(process: TeamFightProcess): void {
    // Each record is a new object, so losing hit points does not alter the message, and setting
    // the same process again starts from its first values.
    const records = (roles: FightRoleInfo[], cardSide: CardSide): BattleRole[] =>
      roles.map(role => ({ ...role, potential: 0, buffUIdMap: {}, cardSide, isDead: false }));
    const ids = (roles: BattleRole[]) => roles.map(({ roleUId }) => roleUId);
    this.process = process;
    this.curRound = 0;
    this.rolesMy = records(process.rolesA, CARD_SIDE.ME);
    this.rolesEny = records(process.rolesB, CARD_SIDE.ENEMY);
    // The map holds the same objects as the side lists. If a unique id appeared twice, the later
    // record, an enemy before an own hero, would win in the map.
    this.roles = {
      map: new Map([...this.rolesMy, ...this.rolesEny].map(role => [role.roleUId, role])),
      list: { ME: ids(this.rolesMy), ENEMY: ids(this.rolesEny) },
    };
  }

  getAllRoleInfo(): AllRoleInfo {
    return this.roles;
  }

  getRoleInfo(roleUId: string): BattleRole | null {
    const role = this.roles.map.get(roleUId);
    if (!role) mtrace.error('not find role info !!!', roleUId);
    return role ?? null;
  }

  isSideAllDead(side: CardSide): boolean {
    // A side without heroes counts as all dead.
    return (side === CARD_SIDE.ME ? this.rolesMy : this.rolesEny).every(({ isDead }) => isDead);
  }

  // ---- rounds ----

  doRoundBySkillAndHeartOver(): void {
    this.doRoundFight(0);
  }
  doNextRound(): void {
    this.doRoundFight(this.curRound + 1);
  }

  private doRoundFight(index: number): void {
    const round = this.roundList[index];
    // The counter stays on the last round here: with 3 rounds, index 3 finds nothing, onOver runs
    // and curRound remains 2.
    if (!round) return this.onOver();
    this.curRound = index;
    mtrace.log('doRoundFight------->', index + 1, this.totRound);
    this.logic.dispatchEventWith(BATTLE_EVENT.ROUND_CHANGE, round);
  }

  // ---- heroes ----

  roleHpChange(roleUId: string, value: number, absolute = false): void {
    const role = this.getRoleInfo(roleUId);
    // With 500 hit points, -120 leaves 380, while the absolute form with 380 simply sets it.
    // Nothing is clamped here; the card limits its bar itself.
    if (role) role.hp = absolute ? value : role.hp + value;
  }

  /** Buffs without a display are not recorded. */
  roleBuffChange(
    roleUId: string,
    buffUId: string,
    buffId: number,
    leftRound: number,
    dualNum: number,
    isRemove = false,
    extra: string[] = [],
  ): void {
    const role = this.getRoleInfo(roleUId);
    if (!role) return;
    // Removal comes before the display check, so it needs no config row, and the event goes out
    // even if the buff was never recorded.
    if (isRemove) delete role.buffUIdMap[buffUId];
    else if (!KnightSkillCfg.getSkillBuffCfg(buffId)?.DisplayID.length) return;
    else role.buffUIdMap[buffUId] = { buffId, leftRound, dualNum, extra };
    this.logic.dispatchEventWith(BATTLE_EVENT.HERO_BUFF_CHAGNE, role);
  }

  roleHasBuff(roleUId: string, buffId: number): boolean {
    // An unknown hero is logged by getRoleInfo and has no buffs, so the answer is false.
    return buffIdsOf(this.getRoleInfo(roleUId)).includes(buffId);
  }

  setRoleDead(roleUId: string): void {
    const role = this.getRoleInfo(roleUId);
    if (!role) return;
    // The whole record is settled before the event, so listeners already see a dead hero without
    // hit points or buffs.
    role.isDead = true;
    role.hp = 0;
    role.buffUIdMap = {};
    mtrace.log('setRoleDead------->', role.cardSide, role.pos, roleUId);
    this.logic.dispatchEventWith(BATTLE_EVENT.ROLE_DEAD, role);
  }

  /** The skills used and the buffs gained in the rounds, each once. */
  findAllSkillAndBuffs(): { skills: number[]; buffs: number[] } {
    const events = this.roundList.flatMap(round => round.attackInfo.flatMap(action => action.fightEvents));
    // Collects one parameter position of all events of a kind: place 0 holds the skill id of a
    // used skill, place 1 the buff id of a gained buff.
    const ids = (evtId: number, param: number) => [
      ...new Set(events.filter(event => event.evtId === evtId).map(event => Number(event.paramList[param]))),
    ];
    return { skills: ids(FIGHT_EVENT.USE_SKILL, 0), buffs: ids(FIGHT_EVENT.GET_BUFF, 1) };
  }
}
