import type { Row } from '#src/game/config/GameCfg';

export const UserInfoConst = {
  /** The kinds of things that make up a player's look. */
  PersonalSetType: { HEAD: 1, HEADBOX: 2, HONORARY_TITILE: 3, CHATBOX: 4, IMAGE: 5 },
} as const;

/** A player's look: kind to item. */
export type Personal = Readonly<Record<number, number>>;

/** With the names they go by in the server's messages. */
export interface PlayerLook {
  personal?: Personal;
  playerId?: string;
  serverId?: number;
  formationId?: number;
}

declare module '#src/framework/screen/ScreenData' {
  interface ScreenData {
    /** Asks before a look that is owned already turns into the goods of `RepeatConversion`. */
    PersonalItemTipModule: {
      personalcfg: Pick<Row<'personal_head'>, 'RepeatConversion'>;
      titleStr: string;
      sureCallback: () => void;
    };
    /** Another player's; one's own where absent. */
    UserInfoModule: { playerId?: string; serverId?: number; formationId?: number };
    /** With that kind's page open and that item chosen. */
    SpecificSetModule: { personalType?: number; tempId?: number };
  }
}
