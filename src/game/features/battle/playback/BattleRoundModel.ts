/*
 * Drives the rounds of a fight through chained callbacks. Each action is sorted into steps, each
 * step into named lists, and each event in a list goes through a handler table to its hero's card.
 * A skill step starts only its SKILL list here; the acting card then calls back for the buffs,
 * hits and deaths while the skill plays. Finished events are counted per list, and a step that
 * ends with a list incomplete makes the fight skip to its result. After the last action the team
 * model moves on to the next round.
 */
import { mtrace } from '#src/framework';
import { CommonCfg } from '#src/game/config/CommonCfg';
import { KnightSkillCfg } from '#src/game/features/skill/KnightSkillCfg';
import { mskillConst } from '#src/game/features/skill/SkillConst';
import type { FightEvent, FightRoundInfo, RoleRoundInfo } from '#src/gen/messages';
import { mbattleConst } from '../BattleConst';
import { mbattleEvent } from '../BattleEvent';
import type { BattleLogic } from '../BattleLogic';
import type { BattleCardModel } from './card/BattleCardModel';
import type { BattleTeamModel } from './BattleTeamModel';
import { buffParams, type CardMap, commonHandlers, type EventHandlers } from './cardEvents';
import { type Done, inTurn, type Task, together } from './completions';
import { groupBy } from './eventParams';
import { _fightEvtsArrToStep, type EvtKey, type StepState } from './fightSteps';

const { FIGHT_EVENT, EFFECT_WORD_CN, EFFECT_WORD_ID } = mbattleConst;
const { BUFF_TYPE } = mskillConst;

/** In a step without a skill these lists come first, in this order. */
const PLAIN_STEP_KEYS = ['BUFF_BLOOD', 'EXTRA_BLOOD', 'DEAD'] as const;
const AFTER_HIT_KEYS = ['WEAPON_BLOOD', 'BUFF_BLOOD', 'EXTRA_BLOOD', 'AFTER_SKILL'] as const;
/** The word before the damage of a buff, by its type. */
const BUFF_WORDS: Partial<Record<number, string>> = {
  [BUFF_TYPE.BLOOD]: EFFECT_WORD_CN[EFFECT_WORD_ID.LIUXUE],
  [BUFF_TYPE.POISON]: EFFECT_WORD_CN[EFFECT_WORD_ID.ZHONGDU],
  [BUFF_TYPE.FIRE]: EFFECT_WORD_CN[EFFECT_WORD_ID.ZHUOSHAO],
};

/** Plays a round: its actions one after another, each action step by step, each event on its hero's card. */
export class BattleRoundModel {
  private cards: CardMap = new Map();
  private actions: readonly RoleRoundInfo[] = [];
  /**
   * Stands at -1 before a round because addAttackIdx raises it before reading.
   */
  private actionIdx = -1;
  /**
   * Set before the first step of an action plays; the handlers read it and stepId when an event
   * runs, not when the table is built.
   */
  private steps!: StepState;
  private stepId = 0;
  private readonly handlers: EventHandlers;

  constructor(
    private readonly logic: BattleLogic,
    private readonly team: BattleTeamModel,
  ) {
    this.handlers = {
      ...commonHandlers(team),
      [FIGHT_EVENT.USE_SKILL]: (card, _, done) => card.eventFightSkill({ stepId: this.stepId }, done, this.steps),
      [FIGHT_EVENT.DROP_BLOOD]: (card, params, done) => {
        // A skill id together with an attacker means damage by a skill, anything else is read as a
        // buff's: with h1 and 3001 the skill branch runs, with h1 and 0 the buff branch.
        if (Number(params[4]) && params[3]) this.bloodBySkill(card, params);
        else this.bloodByBuff(card, params);
        done();
      },
      [FIGHT_EVENT.DIE]: (card, [, , showKill], done) => {
        // Marked dead before the card plays the death, since the card then asks whether the whole
        // side has fallen and this hero has to count.
        team.setRoleDead(card.roleUId);
        card.eventDie(showKill === '1', done);
      },
      [FIGHT_EVENT.GET_BUFF]: (card, params, done) =>
        card.eventGetBuff(...buffParams(params), done, this.roleCfgOf(params[5])),
      [FIGHT_EVENT.EXTRA_DROP_BLOOD]: (card, [value, left, paramEvtId], done) => {
        this.setHp(card, left);
        card.eventExtraDropBlood(Number(value), Number(left), Number(paramEvtId), done);
      },
      [FIGHT_EVENT.ACUPUNCTURE]: (card, [target = '', methodId, points = ''], done) =>
        card.eventAcupuncture(target, Number(methodId), points, done),
      [FIGHT_EVENT.DYING]: (card, [hp], done) => {
        this.setHp(card, hp);
        card.eventDying(Number(hp), done);
      },
      [FIGHT_EVENT.WEAPON_BLOOD]: (card, [value, left, attacker], done) => {
        this.setHp(card, left);
        // The word depends on the attacker's series; an attacker without a card falls back to
        // entry 0.
        const word = EFFECT_WORD_CN[this.roleCfgOf(attacker)?.SeriesID ?? 0];
        card.eventExtraWeaponBlood(Number(value), Number(left), -1, done, word);
      },
      [FIGHT_EVENT.IMMUNITY]: (card, [buffId], done) => card.eventImmunity(Number(buffId), done),
    };
  }

  // ---- actions and steps ----

  doPlayRoundAttack(cards: CardMap, round: FightRoundInfo): void {
    this.cards = cards;
    this.actions = round.attackInfo;
    this.actionIdx = -1;
    this.trace('战斗回合开始================>', this.team.curRound + 1);
    this.addAttackIdx();
  }

  addAttackIdx(): void {
    const action = this.actions[++this.actionIdx];
    if (!action) return this.team.doNextRound();
    const place = [this.team.curRound + 1, '当前攻击回合:', this.actionIdx + 1, '总攻击回合:', this.actions.length];
    this.trace('攻击回合开始================>当前战斗回合:', ...place);
    this._playFightEvtLists(_fightEvtsArrToStep(action, this.actionIdx));
  }

  /** A faulty action ends the fight with its result. Gaps between step ids are passed over. */
  private _playFightEvtLists(steps: StepState | null): void {
    if (!steps) return this.logic.setSkip(true);
    this.steps = steps;
    inTurn(
      steps.stepArr.map(stepId => done => this._playAttackFirstFight(stepId, done)),
      () => this.addAttackIdx(),
    );
  }

  private _playAttackFirstFight(stepId: number, done: Done): void {
    // Once the fight has ended, the chain is dropped without calling done, so no later step,
    // action or round starts from it.
    if (!this.logic.isFightIng) return;
    this.logic.expectProgress();
    this.stepId = stepId;
    const lists = this.steps.stepMap.get(stepId)!;
    const keys: EvtKey[] = this.steps.stepSkill.has(stepId) ? ['SKILL'] : [...PLAIN_STEP_KEYS, 'EVT'];
    this.playLists(stepId, keys, () => {
      // Looks through all lists of the step, not only those started here, so it also catches one
      // the acting card never asked for. A list at 3 of 3 passes, while 2 of 3 stops the replay.
      const unplayed = Object.entries(lists).find(([, { cur, tot }]) => cur < tot)?.[0];
      if (!unplayed) return done();
      const where = [stepId, 'evt:', unplayed, 'evtKey:', keys.at(-1), 'stepInfo:', lists];
      mtrace.error('_playEvtOneStep--------------curStepId', ...where);
      this.logic.setSkip(true);
    });
  }

  private playLists(stepId: number, keys: readonly EvtKey[], done: Done): void {
    inTurn(
      keys.map(key => next => this._playOneFightStep(stepId, key, next)),
      done,
    );
  }

  /** The events of a list start together, except that one hero's gained buffs follow one another. */
  private _playOneFightStep(stepId: number, key: EvtKey, done: Done): void {
    const events = this.steps.stepMap.get(stepId)![key];
    // The hit list is played again for each hit, so the count starts over; otherwise 3 events in 2
    // hits would count to 6.
    events.cur = 0;
    if (events.tot) this.trace('fightEvent=start==>', key, '步骤:', stepId, '事件总数：', events.tot);
    const play =
      (event: FightEvent): Task =>
      next =>
        this._doOneFightEvtWithCb(event, () => {
          events.cur++;
          this.trace('fightEvent=over==>', key, '步骤:', stepId, '当前完成数：', events.cur, '事件总数：', events.tot);
          next();
        });
    // Grouping by the event object gives each event a queue of its own, while grouping by attId
    // puts one hero's gained buffs into a single queue.
    const queueOf = (event: FightEvent) =>
      key === 'BUFF' && event.evtId === FIGHT_EVENT.GET_BUFF ? event.attId : event;
    together(
      [...groupBy(events.list, queueOf).values()].map(queue => next => inTurn(queue.map(play), next)),
      done,
    );
  }

  private _doOneFightEvtWithCb(event: FightEvent, done: Done): void {
    if (!this.logic.isFightIng) return;
    const card = this.cards.get(event.attId);
    const handler = this.handlers[event.evtId];
    this.logic.oDescModel?.traceEvent(event, this.team.curRound + 1, this.actionIdx + 1, this.steps.stepLen);
    // An event without a card or handler, or on a dead hero, shows nothing but still reports done,
    // which keeps the count of its list complete.
    if (!card) mtrace.error('can not find card----!!!', event.attId);
    else if (!handler) mtrace.warn('can not find fight event class ###', event);
    else if (!card.isDie) return handler(card, event.paramList, done);
    done();
  }

  // ---- called by the acting card while its skill plays ----

  showStepSkillBuff(stepId: number, done: Done): void {
    this._playOneFightStep(stepId, 'BUFF', done);
  }
  /** Plays the whole list again for each hit; the registry knows which hit it is. */
  showStepSkillHurtMultByIdx(stepId: number, _hit: number, done: Done): void {
    this._playOneFightStep(stepId, 'SKILL_BLOOD', done);
  }
  showAfterSkillHurtMult(stepId: number, done: Done): void {
    this.playLists(stepId, AFTER_HIT_KEYS, done);
  }
  showStepDead(stepId: number, done: Done): void {
    this._playOneFightStep(stepId, 'DEAD', done);
  }

  // ---- damage ----

  /** One hit's share of a skill's damage or healing. The last hit sets the server's hit points. */
  private bloodBySkill(card: BattleCardModel, [total, critical, left, , skillId]: string[]): void {
    const value = Number(total);
    const { tot, curIdx } = this.logic.oAniModel!.getSkillHurtMultN(Number(skillId));
    const shares = CommonCfg.getHurtMultCfg()[tot];
    // The configured share is a percentage, or 100 when there is none for this hit. Rounding goes
    // downwards: 30 percent of -205 is -61.5 and becomes -62, while the same share of 205 healing
    // gives 61.
    const part = Math.floor((value * (shares?.[curIdx - 1] ?? 100)) / 100);
    // Earlier hits add their rounded part to the hit points; the last one sets the exact
    // remainder, so rounding cannot build up.
    if (shares && curIdx < tot) this.team.roleHpChange(card.roleUId, part);
    else {
      this.shouldTipRoleTotHurt(this.stepId);
      this.setHp(card, left);
    }
    const skill = KnightSkillCfg.getSkillCfg(Number(skillId));
    if (skill) card.showSkillAni(false, skill);
    // Healing does not blink. A value of 0 blinks but shows no number.
    if (value <= 0) card.showBeAttackedBlink();
    if (value) this.stepShakeBlood(card, part, critical === '1', skill);
  }

  private stepShakeBlood(
    card: BattleCardModel,
    part: number,
    isCritical: boolean,
    skill: { HitShake: number; DamageTime: number } | null,
  ): void {
    card.eventDropBlood(part, isCritical);
    if (skill) card.shake(skill.HitShake, skill.DamageTime / 1000);
  }

  private bloodByBuff(card: BattleCardModel, [value, critical, left, , , id]: string[]): void {
    const buffId = Number(id);
    const buff = KnightSkillCfg.getSkillBuffCfg(buffId);
    const display = buff?.DisplayID.length ? KnightSkillCfg.getBuffDisplay(buff.DisplayID[0]!) : null;
    if (display?.TriggerEffect.length) card.showEffectAni(buffId, display, false, 'TriggerEffect');
    card.showBeAttackedBlink();
    // Without a value the effect and the blink are all there is, and the hit points stay as they
    // are.
    if (!Number(value)) return;
    this.shouldTipRoleTotHurt(this.stepId);
    // Before the card draws its bar, which would otherwise lag one tick behind.
    this.setHp(card, left);
    // A buff type without a word leaves this undefined, and the card then uses its plain font
    // unless the hit is critical.
    const word = BUFF_WORDS[buff?.BuffType ?? 0];
    card.eventDropBlood(Number(value), critical === '1', undefined, Number(left), this.steps, word);
  }

  /** Shows the action's totals once, in its last step with damage. */
  private shouldTipRoleTotHurt(stepId: number): void {
    const { steps } = this;
    // The last step with damage can hold several hits and targets, so the flag lets only the first
    // of them announce the totals.
    if (stepId !== steps.lastBloodStep || steps.totHurt) return;
    steps.totHurt = true;
    this.logic.dispatchEventWith(mbattleEvent.BATTLE_EVENT.SHOW_ROUND_TOT_HURT, steps.roundInfo);
  }

  private setHp(card: BattleCardModel, hp: string | undefined): void {
    this.team.roleHpChange(card.roleUId, Number(hp), true);
  }

  private roleCfgOf(roleUId = '') {
    return this.cards.get(roleUId)?.roleCfg ?? null;
  }

  private trace(...values: unknown[]): void {
    this.logic.oDescModel?.traceLogic(...values);
  }
}
