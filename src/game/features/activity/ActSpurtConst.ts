import type { Row } from '#src/game/config/GameCfg';
import type { RankInfoSC, RankSprintTop3SC } from '#src/gen/messages';
import type { OfferData } from './ActivityConst';

export const mactSpurtConst = {
  /** The pages of a target's row. */
  RECEIVESTATE_PAGE: { CANNOT_RECEIVE: 'canNotReceive', CAN_RECEIVE: 'canReceive', RECEIVED: 'received', OVER: 'over' },
  /** In the player's own store: when the winners were last looked for. */
  TOP3_NOT_OPEN_AGAIN: 'TOP3_NOT_OPEN_AGAIN',
  /** What a sprint can be run on. Its board always comes from its row. */
  RANK_TYPE: { TOWER: 1003, TRAVEL: 1090, FIGHT: 1101, SINGLE_OUT: 1217, KNIGHT: 1221, ARENA: 1231 },
} as const;

declare module '#src/framework/screen/ScreenData' {
  interface ScreenData {
    /** With `jump` a new screen starts on the tab of `spurtId`. */
    ActivitySpurtModule: OfferData & { jump?: boolean; spurtId?: number };
    /** `index` is the sprint's position among all. */
    ActivitySpurtTargetModule: {
      targetList: readonly Row<'ranksprint_rate_reward'>[];
      actId: number;
      spurtId: number;
      rankInfo: RankInfoSC;
      index: number;
    };
    ActivitySpurtTop3Module: { rankId: number; rank3Info: RankSprintTop3SC['ranks']; cfg: Row<'ranksprint'> };
  }
}
