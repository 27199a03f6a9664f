import type { Row } from '#src/game/config/GameCfg';
import type { ItemNum } from '#src/game/config/ItemNum';

export const UserInfoConst = {
  /** The kinds of things that make up a player's look. */
  PersonalSetType: { HEAD: 1, HEADBOX: 2, HONORARY_TITILE: 3, CHATBOX: 4, IMAGE: 5 },
  /** Keys of the player's own store. */
  PERSONAL_LOCAL_KEY: 'unCheckePersonalItems',
  FIRST_VIDEO_PLAYED: 'firstVideoPlayed',
  /** Red, green, blue and alpha of list texts: `ZONGSE` for rows reached, `HUISE` or `GRAY` for rows ahead. */
  PRISTIGE_COLOR: {
    YELLOW: [190, 144, 45, 255],
    GRAY: [150, 150, 150, 255],
    GREEN: [51, 109, 69, 255],
    ZONGSE: [111, 71, 14, 255],
    HUISE: [143, 133, 124, 255],
  },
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
    /** The level before; the last one if absent. */
    UserLvUpgradeModule: { from?: number };
    /** Asks before a look that is owned already turns into the goods of `RepeatConversion`. */
    PersonalItemTipModule: {
      personalcfg: Pick<Row<'personal_head'>, 'RepeatConversion'>;
      titleStr: string;
      sureCallback: () => void;
    };
    /** Another player's; one's own where absent. */
    UserInfoModule: {
      playerId?: string;
      serverId?: number;
      formationId?: number;
      /** 0 settings, 1 prestige, 2 title, 3 information. */
      pageIndex?: number;
    };
    RoleTitleChangeModule: {
      oldLevel: number;
      /** The reward of a promotion, or what a reset returns. */
      itemList: ItemNum[];
      /** After a reset: 1 righteous, 2 evil. */
      oldCamp?: number;
    };
    /** With that kind's page open and that item chosen. */
    SpecificSetModule: { personalType?: number; tempId?: number };
  }
}
