import type { BattleResultData } from '#src/game/features/battle/BattleConst';
import type { TeamPosInfo } from '#src/game/lineup/TeamPosInfo';
import type { FightRecordBaseInfo } from '#src/gen/messages';

export const mbattleRecordConst = {
  /** The pages of the fight record screen. */
  RECORD_DATA_TYPE: { EQUIP: 'EQUIP', HURT: 'HURT' },
  LANG_KEY: 'BATTLE_INFO',
  /** Reports of fights that the player started, and of those that others started. */
  AD_TYPE: { ATTACK: 1, DEFEND: 2 },
  AD_PAGE_CTRL: { ATTACK: 'attack', DEFEND: 'defend' },
  AD_CTRL_2_TYPE: { attack: 1, defend: 2 },
  AD_TYPE_2_CTRL: { 1: 'attack', 2: 'defend' },
  AD_WIN: 1,
  AD_ROBOT: 1,
} as const;

export type RecordDataType = keyof typeof mbattleRecordConst.RECORD_DATA_TYPE;
export type ADType = keyof typeof mbattleRecordConst.AD_TYPE_2_CTRL;

declare module '#src/framework/screen/ScreenData' {
  interface ScreenData {
    BattleWinModule: BattleResultData;
    BattleFailModule: BattleResultData;
    BattleMTResultModule: BattleResultData;
    BattleResultModule: BattleResultData;
    BattleRecordModule: {
      /** One entry for each side. */
      dataList: readonly FightRecordBaseInfo[];
      /** The stored fight that the play button asks for, unless `playFunc` is given. */
      fightId?: string;
      fightType?: number;
      playFunc?: () => void;
      selPage?: RecordDataType;
    };
    BattleADRecordModule: { type?: ADType };
    BattleMFOrderModule: {
      fid: number;
      subId?: number;
      teamCount?: number;
      /** The caller's own teams, which the save reorders in place; the stored ones by default. */
      formation?: TeamPosInfo[][];
    };
    /** A `PositionId`. */
    BattlePosAdditionModule: { formationId?: number };
    FormationFSRoleModule: {
      fid: number;
      subId?: number;
      teamCount?: number;
      /** Replaces the stored line-up. */
      formation?: { posList: TeamPosInfo[][] };
      /** Gets the edited teams when the screen closes, saved or not. */
      callBack?: (teams: TeamPosInfo[][]) => void;
    };
  }
}
