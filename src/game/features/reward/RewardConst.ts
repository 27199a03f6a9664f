import type { UiObject } from '#src/uikit';
import type { ItemNum } from '#src/game/config/ItemNum';

/** What the player gained; more than a number and an item where the server says so. */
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
