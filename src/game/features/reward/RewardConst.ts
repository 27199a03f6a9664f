import type { ItemNum } from '#src/game/config/ItemNum';

/** What the player gained; more than a number and an item where the server says so. */
export interface RewardItem extends ItemNum {
  /** Above 0: by a privilege. */
  privile?: number;
  extData?: Record<string, string>;
}

declare module '#src/framework/screen/ScreenData' {
  interface ScreenData {
    /** With a window type where the server named one. */
    PropModule: { list: RewardItem[]; windType?: number };
    CompHangupRewardModule: { list: RewardItem[] };
    PropCollectAnimModule: { list: RewardItem[] };
    PropItemPreviewModule: { itemId: number };
    PropEquipPreviewModule: { itemId: number; equipInfo?: Record<string, string | number> };
    PropSkillPreviewModule: { skillId: number; level?: number; layer?: number };
    BoxPreviewModule: {
      /** A reward's id, or the items themselves. */
      items: number | ItemNum[];
      size?: { width?: number; height?: number };
      /** All are shown as claimed. */
      select?: boolean;
      /** Where the preview opens; in the middle otherwise. */
      obj?: import('#src/uikit').UiObject;
    };
  }
}
