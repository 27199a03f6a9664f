import { FIGHT_EVENT, FIGHT_TYPE, FIGHT_TYPE_2_FID, WIN_STATE } from './FightConst';

export const mbattleConst = {
  FIGHT_EVENT,
  FIGHT_TYPE,
  FIGHT_TYPE_2_FID,
  WIN_STATE,
  /** Places of a line-up, and of the helpers beside it. */
  ROLE_NUM_MAX: 7,
  ROLE_NUM_MIN: 1,
  CONFIG_ASSIST_NUM_MAX: 7,
} as const;

declare module '#src/framework/screen/ScreenData' {
  interface ScreenData {
    /** The cards of a line-up, whose heroes are counted. */
    BattleFactionAdditionModule: { data: readonly { readonly roleInfo: { roleId: number } | null }[] };
  }
}
