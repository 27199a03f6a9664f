/*
 * Runs the opening heart skills of a bout and then lets the rounds begin. The skills are grouped
 * by hero, and each skill is shown on its owner's card before its events run in turn through a
 * handler table. Once the groups have all reported done, the team model starts the first round, so
 * a skill that never calls done would hold up the whole bout.
 */
import { mtrace } from '#src/framework';
import type { FightEvent, RoleHeartSkill } from '#src/gen/messages';
import { mbattleConst } from '../BattleConst';
import type { BattleLogic } from '../BattleLogic';
import type { BattleCardModel } from './card/BattleCardModel';
import type { BattleTeamModel } from './BattleTeamModel';
import { buffParams, type CardMap, commonHandlers, type EventHandlers } from './cardEvents';
import { type Done, inTurn, type Task, together } from './completions';
import { groupBy } from './eventParams';

const { HEART_EVENT } = mbattleConst;

/** Plays the heart skills that open a bout: the heroes side by side, each hero's skills one after another. */
export class BattleHeartModel {
  private readonly handlers: EventHandlers;

  constructor(
    private readonly logic: BattleLogic,
    private readonly team: BattleTeamModel,
  ) {
    // The shared handlers are spread first, so an entry below replaces a shared one with the same
    // id.
    this.handlers = {
      ...commonHandlers(team),
      [HEART_EVENT.USE_SKILL]: (card, [skillId], done) => card.eventHeartSkill(Number(skillId), done),
      [HEART_EVENT.DROP_BLOOD]: (card, [value, critical, left], done) => {
        // The record changes before the card shows the number, because the card draws its bar from
        // the record.
        team.roleHpChange(card.roleUId, Number(left), true);
        card.eventDropBlood(Number(value), critical === '1', done);
      },
      [HEART_EVENT.DIE]: (card, _, done) => card.eventDie(false, done),
      [HEART_EVENT.GET_BUFF]: (card, params, done) => card.eventGetBuff(...buffParams(params), done),
      [HEART_EVENT.EXTRA_DROP_BLOOD]: (card, [value], done) => card.eventDropBlood(Number(value), false, done),
    };
  }

  doPlayHeartSkills(cards: CardMap, hearts?: readonly RoleHeartSkill[] | null): void {
    const heroes = [...groupBy(hearts ?? [], heart => heart.roleUId).values()].map(
      (own): Task =>
        done =>
          inTurn(
            own.map(heart => next => this.playHeart(cards.get(heart.roleUId), heart, next)),
            done,
          ),
    );
    together(heroes, () => this.team.doRoundBySkillAndHeartOver());
  }

  /** All its events play on the owner's card, whomever they name. */
  private playHeart(card: BattleCardModel | undefined, heart: RoleHeartSkill, done: Done): void {
    if (!card) {
      // Reporting done here lets the hero's other skills and the bout go on without the card.
      mtrace.error('card can not be null!!!', heart);
      return done();
    }
    this.logic.expectProgress();
    const events = heart.roleHeartEvents.map(
      (event): Task =>
        next =>
          this.playEvent(card, event, next),
    );
    card.eventHeartSkill(heart.skillId, () => inTurn(events, done));
  }

  private playEvent(card: BattleCardModel, event: FightEvent, done: Done): void {
    this.logic.oDescModel?.traceHeartEvent(card.roleUId, event);
    const handler = this.handlers[event.evtId];
    if (handler) return handler(card, event.paramList, done);
    // An unknown event is logged and counted as played, so the ones after it still run.
    mtrace.warn('can not find heart event class ###', event);
    done();
  }
}
