import { fClass } from '#src/framework';
import type { FightRoundInfo, RoleHeartSkill } from '#src/gen/messages';
import type { CardSide } from '../BattleConst';
import type { BattleLogic } from '../BattleLogic';
import type { BattleCardModel } from './card/BattleCardModel';
import { type Done, type Task, together } from './completions';

/** Each side's seven cards, in the order of their places. */
export type SideCards = Record<CardSide, BattleCardModel[]>;

/** Binds the heroes of a bout to the screen's fourteen cards. */
@fClass('BattleFightModel')
export class BattleFightModel {
  private sideCards: SideCards = { ME: [], ENEMY: [] };
  private readonly cardMap = new Map<string, BattleCardModel>();

  constructor(private readonly owner: { readonly logic: BattleLogic }) {}

  get cards(): BattleCardModel[] {
    return [...this.sideCards.ENEMY, ...this.sideCards.ME];
  }

  initSideCards(sideCards: SideCards): void {
    this.sideCards = sideCards;
  }

  /** Gives every card its hero of this bout; `done` runs when all of them are ready. */
  setFormationRoles(done: Done): void {
    const { rolesMy, rolesEny } = this.owner.logic.oTeamModel!;
    this.cardMap.clear();
    const place =
      (card: BattleCardModel): Task =>
      ready => {
        const role = (card.isMe ? rolesMy : rolesEny).find(({ pos, roleId }) => pos === card.pos && roleId) ?? null;
        card.setVisible(!!role);
        card.setRoleInfo(role, !card.isMe, ready);
        if (!role) return ready();
        card.setLayer4FacAndLv();
        this.cardMap.set(role.roleUId, card);
      };
    together(this.cards.map(place), done);
  }

  /** Lights the named heroes and dims the other living ones of that side. */
  fightRoundCardMaskExceptCard(side: CardSide, roleUIds: readonly string[], enlarge: boolean): void {
    for (const card of this.living(side))
      if (roleUIds.includes(card.roleUId)) card.showHeroCur(enlarge);
      else card.showHeroWait(true);
  }

  fightCardAttackOver(side: CardSide): void {
    for (const card of this.living(side)) card.showHeroWait(false);
  }

  private living(side: CardSide): BattleCardModel[] {
    return this.sideCards[side].filter(card => card.roleInfo && !card.isDie);
  }

  playHeartSkill(hearts: readonly RoleHeartSkill[]): void {
    this.owner.logic.oHeartModel?.doPlayHeartSkills(this.cardMap, hearts);
  }

  playRoundAttack(round: FightRoundInfo): void {
    this.owner.logic.oRoundModel?.doPlayRoundAttack(this.cardMap, round);
  }

  /** The hit effect is part of the damage event, so this shows nothing. */
  playBeAttacked(_roleUId: string, _skillId: number, done: Done): void {
    done();
  }

  resetCards(): void {
    for (const card of this.cards) card.resetCard();
  }

  removeHeroAndEff(): void {
    for (const card of this.cards) card.removeEffects();
  }
}
