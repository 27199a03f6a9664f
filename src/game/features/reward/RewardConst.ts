import type { LookPlayerRoleSC } from '#src/gen/messages';
import type { UiObject } from '#src/uikit';
import type { ItemNum } from '#src/game/config/ItemNum';
import type { AttrMap, KnightDetailPage } from '#src/game/features/knight/KnightConst';

/** A gain: an item and its count, with optional extra fields from the server. */
export interface RewardItem extends ItemNum {
  /** Above 0: by a privilege. */
  privile?: number;
  extData?: Record<string, string>;
}

export interface RewardPopupData {
  list: RewardItem[];
  /** The list is in order already. */
  isSort?: boolean;
  /** 1: heroes in the list get no card first. */
  isNotShowRole?: number;
  /** Address of the title picture. */
  titleImg?: string;
  /** The window type of the push, for those who watch the popup close. */
  windType?: number;
}

declare module '#src/framework/screen/ScreenData' {
  interface ScreenData {
    PropModule: RewardPopupData;
    /** `sunTime` is the idle time in milliseconds. */
    CompHangupRewardModule: { list: RewardItem[]; sunTime?: number };
    PropCollectAnimModule: { list: readonly { itemId: number }[] };
    /** `type` is a `PersonalSetType`. */
    PersonalPopModule: { personalItem: { type: number; id: number }; titleImg?: string };
    AlertPropCostModule: { msg: string; costPropArray: readonly ItemNum[]; yesFunc?: () => void; noFunc?: () => void };
    PropItemPreviewModule: { itemId: number };
    PropEquipPreviewModule: { itemId: number; equipInfo?: Record<string, string | number> };
    PropSkillPreviewModule: { skillId: number; level?: number; layer?: number };
    ShareKnightModule: { info: LookPlayerRoleSC; showPage?: KnightDetailPage };
    SharePropModule: { info: { cfgId: number } };
    ShareEquipModule: { info: { cfgId: number; slv: number; exp: number; star: number; fight: number } };
    ShareSkillModule: { info: { cfgId: number; lv: number; breakLv: number } };
    /** `funAttrList` is keyed by `KNIGHT_ATTR_MODEL_ID`. */
    ShareAttrModule: { info: AttrMap; funAttrList?: Readonly<Record<number, number>> };
    /** `oValue` is the luck of the draw. */
    ShareRecruitResultModule: { roleList: readonly number[]; oValue: number };
    BoxPreviewModule: {
      /** A reward's id, or the items themselves. */
      items: number | ItemNum[];
      size?: { width?: number; height?: number };
      /** All are shown as claimed. */
      select?: boolean;
      /** The preview opens below it; in the middle otherwise. */
      content?: UiObject;
    };
  }
}
