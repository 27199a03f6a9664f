/*
 * Describes fight events in words for the log. A table keyed by event id holds one small function
 * per kind of event, which unpacks the positional parameters and turns ids into names through the
 * config tables. Single events are traced while they play and a whole bout can be printed at once;
 * both ways end in traceOn, which puts the hero's side, place and name in front. Names of missing
 * heroes or config rows come out as empty text.
 */
import { mfGlobal, mtrace } from '#src/framework';
import { RoleCfg } from '#src/game/features/knight/RoleCfg';
import { KnightMeridiansCfg } from '#src/game/features/skill/KnightMeridiansCfg';
import { KnightSkillCfg } from '#src/game/features/skill/KnightSkillCfg';
import type { FightEvent } from '#src/gen/messages';
import { mbattleConst } from '../BattleConst';
import type { BattleLogic } from '../BattleLogic';
import { groupBy, isSet, listOf } from './eventParams';

const { FIGHT_EVENT, FIGHT_EVENT_DESC } = mbattleConst;

type Param = string | undefined;

const skill = (id: Param) => KnightSkillCfg.getSkillCfg(Number(id))?.SkillName ?? '';
const buff = (id: Param) => KnightSkillCfg.getSkillBuffCfg(Number(id))?.BuffName ?? '';
/**
 * A comma follows each name, the last one too, so two heroes give [A,B,] and an empty list gives
 * [].
 */
const names = (ids: string[], nameOf: (id: string) => string) => `[${ids.map(id => `${nameOf(id)},`).join('')}]`;
/**
 * The first parameter is skipped: 7, 12, 2, 1 prints buff 12 with 2 rounds left and 1 stack.
 */
const gainedBuff = ([, id, rounds, stacks, extra]: Param[]) =>
  ` buff名称:${buff(id)} 剩余回合:${rounds} 叠加数量:${stacks} 附加参数:${extra}`;

/** Turns fight events into log lines. It writes only while the debug switch is on. */
export class BattleEvtDescModel {
  /**
   * An arrow field, so that it can be passed to names as a plain function and still reach the
   * logic.
   */
  private readonly hero = (roleUId: Param): string => {
    const role = this.logic.oTeamModel?.getAllRoleInfo().map.get(roleUId ?? '');
    return (role && RoleCfg.getRoleCfg(role.roleId)?.RoleName) ?? '';
  };

  /**
   * An event id without an entry here still gets its title, with nothing after it.
   */
  private readonly describers: Partial<Record<number, (params: Param[]) => string>> = {
    [FIGHT_EVENT.USE_SKILL]: ([id, target, all]) =>
      ` 技能名称:${skill(id)} 目标:${this.hero(target)}` +
      (all?.includes(',') ? ` 群攻列表:${names(listOf(all), this.hero)}` : ''),
    // The skill is named only when an attacker is set as well; the buff is independent of both.
    [FIGHT_EVENT.DROP_BLOOD]: ([value, critical, left, attacker, skillId, buffId]) =>
      ` 本次掉血:${value} 是否暴击:${critical === '1' ? '是' : '否'} 剩余血量:${left}` +
      (isSet(attacker) ? ` 攻击者:${this.hero(attacker)}` : '') +
      (isSet(attacker) && isSet(skillId) ? ` 技能:${skill(skillId)}` : '') +
      (isSet(buffId) ? ` Buff:${buff(buffId)}` : ''),
    [FIGHT_EVENT.DIE]: ([killer, id]) => ` 击杀者:${this.hero(killer)}${isSet(id) ? ` 技能名称:${skill(id)}` : ''}`,
    [FIGHT_EVENT.GET_BUFF]: gainedBuff,
    [FIGHT_EVENT.SYNC_BUFF]: gainedBuff,
    [FIGHT_EVENT.REMOVE_BUFF]: ([, id]) => ` buff名称:${buff(id)}`,
    [FIGHT_EVENT.ATTRIBUTE_CHANGE]: ([id, change]) =>
      ` 属性名:${RoleCfg.getRoleFightPower(Number(id))?.PropertyName ?? ''} 变化值:${change}`,
    [FIGHT_EVENT.EXTRA_DROP_BLOOD]: ([value]) => ` 掉血值:${value}`,
    [FIGHT_EVENT.ACUPUNCTURE]: ([target, id, points]) =>
      ` 目标角色:${this.hero(target)} 点穴手法:${KnightMeridiansCfg.getMeridiansSkillCfgBySkillId(Number(id))?.Name ?? ''}` +
      ` 穴位列表:${names(listOf(points), point => KnightMeridiansCfg.getAcupointCfgByAcupointId(Number(point))?.AcupointName ?? '')}`,
    [FIGHT_EVENT.DYING]: ([hp]) => ` 恢复血量:${hp}`,
    [FIGHT_EVENT.WEAPON_BLOOD]: ([value, left, attacker, id]) =>
      ` 武器精通伤害 攻击者:${this.hero(attacker)} 掉血值:${value} 剩余血量:${left} 技能名称:${skill(id)}`,
  };

  constructor(private readonly logic: BattleLogic) {}

  parseEvtDesc(evtId: number, params: string[]): string {
    return `事件:${FIGHT_EVENT_DESC[evtId] ?? ''}${this.describers[evtId]?.(params) ?? ''}`;
  }

  traceLogic(...values: unknown[]): void {
    if (mfGlobal.isDebug()) mtrace.log(...values);
  }

  /** One event of a round; `round` and `action` count from 1. */
  traceEvent(event: FightEvent, round: number, action: number, steps: number): void {
    const { totRound } = this.logic.oTeamModel!;
    const place = ['总回合:', totRound, '当前回合:', round, '出手侠客回合:', action];
    this.traceOn(event.attId, event, [...place, '总步骤：', steps, '当前步骤:', event.stepId, '敌我：']);
  }

  traceHeartEvent(roleUId: string, event: FightEvent): void {
    this.traceOn(roleUId, event, ['心法事件敌我：']);
  }

  private traceOn(roleUId: string, { evtId, paramList }: FightEvent, lead: unknown[]): void {
    // The debug check comes first, so with the switch off neither the lookup nor the text is made.
    // A hero who is not in the bout drops the line too.
    const role = mfGlobal.isDebug() && this.logic.oTeamModel?.getAllRoleInfo().map.get(roleUId);
    if (!role) return;
    const who = [role.cardSide, '位置：', role.pos, '角色:', `${this.hero(roleUId)}_${role.roleId}`];
    this.traceLogic(...lead, ...who, `${this.parseEvtDesc(evtId, paramList)} 参数:${paramList.join(',')}`);
  }

  /** Logs every event of the current bout. */
  doPrint(): void {
    if (!mfGlobal.isDebug()) return;
    this.traceLogic('##############fight step data begin#####################');
    this.logic.oTeamModel?.roundList.forEach(({ attackInfo }, round) =>
      attackInfo.forEach(({ fightEvents }, action) => {
        // Steps are put in ascending order by number, and their count is that of the different
        // ids: events with ids 4, 1, 1 make two steps, 1 and then 4.
        const steps = [...groupBy(fightEvents, event => event.stepId)].sort(([a], [b]) => a - b);
        for (const [, events] of steps)
          for (const event of events) this.traceEvent(event, round + 1, action + 1, steps.length);
      }),
    );
    this.traceLogic('##############fight step data end#####################');
  }
}
