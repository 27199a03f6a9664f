import type { FightSkillUp, RoleInfoSC } from '#src/gen/messages';

export const mskillConst = {
  /** Slots 2 to 4 hold the hero's skill trees. */
  SKILL_SLOT_ID: { SLOT_1: 1, SLOT_2: 2, SLOT_3: 3, SLOT_4: 4 },
  /** Upright, level, and bent from a predecessor on the left or on the right. */
  SKILL_TREE_LINE_TYPE: { V: 1, H: 2, L_V_H_V: 3, R_V_H_V: 4 },
  BUFF_TYPE: { POISON: 1, SHIELD: 10, BLOOD: 101, FIRE: 102 },
  SKILL_TYPE: { HEART_SKILL: 1, NORMAL_SKILL: 2, SPECIAL_SKILL: 3 },
} as const;

declare module '#src/framework/screen/ScreenData' {
  interface ScreenData {
    SkillUpgradeSuccessModule: { skillUpInfo: FightSkillUp; isPreview?: boolean };
    /** `isNotRole`: the player need not own the hero. */
    SkillGeniusInfoModule: { roleInfo: RoleInfoSC; skillIndex: number; isNotRole?: boolean };
    SkillSlotUpSuccModule: { roleUId: string };
    SkillGeniusUpSuccModule: { roleUId: string };
  }
}
