import type { GeniusGain } from '#src/game/features/knight/ownSkills';
import type { FightSkillUp, RoleInfoSC } from '#src/gen/messages';

export const mskillConst = {
  /** As a skill's `LayerRuleID`: it has no layers. */
  SKILL_NO_LAYER_RULE: 0,
  /** The quality at which the first tree opens. The rules read the slot table instead. */
  SKILL_TREE_UNLOCK_LAYER: 3,
  /** A skill's `isBreak`: the break that it waits for. A special break follows the rules of a plain one. */
  SKILL_IS_BREAK_TYPE: { UPGRADE: 0, BREAK: 1, SPECIAL_BREAK: 2, FIGHT_BREAK: 3 },
  SKILL_TYPE: { HEART_SKILL: 1, NORMAL_SKILL: 2, SPECIAL_SKILL: 3 },
  SKILL_BREAK_TYPE: { GO_BREAK: 1, BREAK_DONE: 2, FIGHT: 3 },
  /** The layers that have a picture. */
  SKILL_STATE: { LEVEL_1: 1, LEVEL_2: 2, LEVEL_3: 3, LEVEL_4: 4, LEVEL_5: 5, LEVEL_6: 6, LEVEL_7: 7, LEVEL_8: 8 },
  /** Slots 2 to 4 hold the hero's skill trees. */
  SKILL_SLOT_ID: { SLOT_1: 1, SLOT_2: 2, SLOT_3: 3, SLOT_4: 4 },
  BUFF_TYPE: { POISON: 1, SHIELD: 10, BLOOD: 101, FIRE: 102 },
  /** Upright, level, and bent from a predecessor on the left or on the right. */
  SKILL_TREE_LINE_TYPE: { V: 1, H: 2, L_V_H_V: 3, R_V_H_V: 4 },
  SKILL_TREE_TEXT_ID: { HELP: 1 },
} as const;

/** Where a hero has a skill. In slot 1, tree and grid are 0. */
export interface SkillPlace {
  roleUId: string;
  slotId: number;
  treeId: number;
  gridId: number;
  skillId: number;
}

/** A bag stack that may pay a series cost. */
export interface BreakCostCandidate {
  itemId: number;
  uuid: string;
  idx: number;
  /** The bag's count of the item. */
  num: number;
  sel: number;
}

export interface BreakItemCost {
  costType: 'item';
  itemId: number;
  needTot: number;
  /** The bag's count. */
  selTot: number;
}

/** So many items of a type, a quality and a series, chosen by the player. */
export interface BreakSeriesCost {
  costType: 'series';
  /** Of the candidate chosen last. */
  itemId?: number;
  itemType: number;
  itemQuality: number;
  /** 0 for any. */
  seriesId: number;
  needTot: number;
  selTot: number;
  selInfo: { selUuids: Set<string>; map: Map<string, BreakCostCandidate> };
}

export type BreakCostEntry = BreakItemCost | BreakSeriesCost;

declare module '#src/framework/screen/ScreenData' {
  interface ScreenData {
    SkillDetailModule: SkillPlace & { roleId: number };
    SkillStudyResultModule: { roleUId: string; pos: number; skillId: number };
    SkillUpgradeModule: SkillPlace;
    SkillUpgradeSuccessModule: { skillUpInfo: FightSkillUp; isPreview?: boolean };
    SkillBreakModule: SkillPlace;
    /** The popup changes the entry in place. */
    SkillBreakSelectModule: { itemTQS: BreakSeriesCost };
    SkillBreakTimeModule: SkillPlace;
    SkillBreakResultModule: { skillId: number; beforeLayer: number; curLayer: number };
    /** `isNotRole`: the player need not own the hero. */
    SkillGeniusInfoModule: { roleInfo: RoleInfoSC; skillIndex: number; isNotRole?: boolean };
    SkillSlotUpSuccModule: { roleUId: string };
    SkillGeniusUpSuccModule: { gains: readonly GeniusGain[] };
  }
}
