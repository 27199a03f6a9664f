import { withData } from '#src/framework';
import type {
  GiftTypeInfo,
  ItemListInfo,
  JewelleryChallengeSC,
  JewelleryDrawSC,
  JewelleryInfo,
} from '#src/gen/messages';
import type { RedState } from './TreasureRedDotLogic';

type ChangedItem = Pick<ItemListInfo, 'itemId'>;

/** Fired on `TreasureEquipLogic` unless said otherwise. */
export const mtreasureEquipEvent = {
  TREASURE_EQUIP_EVENT: {
    /** For every record that is stored, before the event that tells why. */
    TREASURE_EQUIP_UPDATE: withData<JewelleryInfo>('TREASURE_EQUIP_UPDATE'),
    TREASURE_EQUIP_UPDATE_ALL: withData<JewelleryInfo[]>('TREASURE_EQUIP_UPDATE_ALL'),
    TREASURE_EQUIP_ACTIVE: withData<JewelleryInfo>('TREASURE_EQUIP_ACTIVE'),
    TREASURE_EQUIP_UPGRADE_LEV: withData<JewelleryInfo>('TREASURE_EQUIP_UPGRADE_LEV'),
    TREASURE_EQUIP_UPGRADE_STAR: withData<JewelleryInfo>('TREASURE_EQUIP_UPGRADE_STAR'),
    TREASURE_EQUIP_AWAKE: withData<JewelleryInfo>('TREASURE_EQUIP_AWAKE'),
    TREASURE_FRAGMENT_CHANGE: withData<ChangedItem>('TREASURE_FRAGMENT_CHANGE'),
    /** These two on `TreasureRedDotLogic`; `itemId` is the treasure's id. */
    TREASURE_RED_DOT_UPADTE: 'TREASURE_RED_DOT_UPADTE',
    TREASURE_RED_DOT_UPADTE_SINGLE: withData<{ itemId: number; redState: RedState }>('TREASURE_RED_DOT_UPADTE_SINGLE'),
  },
  DRAW: {
    /** For one draw and for ten. */
    DRAW_ONE: withData<JewelleryDrawSC>('DRAW_ONE'),
    /** With the unlocked pools. */
    AREA_UPDATE: withData<number[]>('AREA_UPDATE'),
    /** On `TreasureRedDotLogic`. */
    TICKETS_UPADTE: withData<ChangedItem>('TICKETS_UPADTE'),
    /** These three on `TreasureDrawLogic`. */
    DRAW_REWARD_UPDATE: 'DRAW_REWARD_UPDATE',
    DRAW_ONE_MORE: 'DRAW_ONE_MORE',
    DRAW_TEN_MORE: 'DRAW_TEN_MORE',
  },
  /** On `TreasurePavilionLogic`. */
  PAVILION: {
    GIFTS_UPDATE: withData<GiftTypeInfo>('GIFTS_UPDATE'),
    GIFTS_UPDATE_SINGLE: withData<GiftTypeInfo & { giftId: number }>('GIFTS_UPDATE_SINGLE'),
    TALENT_UPDATE: 'TALENT_UPDATE',
    CHALLENGE_FIGHT_RESULT: withData<JewelleryChallengeSC>('CHALLENGE_FIGHT_RESULT'),
  },
} as const;
