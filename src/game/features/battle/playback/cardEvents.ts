import { mbattleConst } from '../BattleConst';
import type { BattleCardModel } from './card/BattleCardModel';
import type { BattleTeamModel } from './BattleTeamModel';
import type { Done } from './completions';
import { isSet } from './eventParams';

const { FIGHT_EVENT } = mbattleConst;

/** The cards of a bout, by their heroes' unique ids. */
export type CardMap = ReadonlyMap<string, BattleCardModel>;
/** By event id. */
export type EventHandlers = Partial<Record<number, (card: BattleCardModel, params: string[], done: Done) => void>>;

/** The events that rounds and heart skills play alike. */
export const commonHandlers = (team: BattleTeamModel): EventHandlers => ({
  [FIGHT_EVENT.FIGHT_BACK]: (card, _, done) => card.eventFightback(done),
  [FIGHT_EVENT.DODGE]: (card, _, done) => card.eventDodge(done),
  [FIGHT_EVENT.COMBO]: (card, _, done) => card.eventCombo(done),
  [FIGHT_EVENT.CHOP]: (card, _, done) => card.eventChop(done),
  [FIGHT_EVENT.BREAK_UP]: (card, _, done) => card.eventBreakUp(done),
  [FIGHT_EVENT.SYNC_BUFF]: (card, params, done) => card.eventSyncBuf(...buffParams(params), done),
  [FIGHT_EVENT.REMOVE_BUFF]: (card, [buffUId = ''], done) => card.eventRemoveBuff(buffUId, done),
  [FIGHT_EVENT.ATTRIBUTE_CHANGE]: (card, [attrId, change, hp], done) => {
    if (isSet(hp)) {
      team.roleHpChange(card.roleUId, Number(hp), true);
      card.updateHpProgress();
    }
    card.eventAttributeChange(Number(attrId), Number(change), done);
  },
});

/** Uid, id, rounds left, stacks and extra values of a gained or synchronised buff. */
export const buffParams = ([uid = '', id, rounds, stacks, extra = '']: string[]) =>
  [uid, Number(id), Number(rounds), Number(stacks), extra] as const;
