import { withData } from '#src/framework';
import type { FirstRoleRewardSC, SingleRoleInfoSC } from '#src/gen/messages';

export const mknightEvent = {
  KNIGHT_EVENT: {
    /** A hero's equipment and skills are there. */
    GET_KNIGHT_DETAIL: withData<SingleRoleInfoSC>('GET_KNIGHT_DETAIL'),
    /** The handbook's reward was claimed. */
    HB_REW_GETED: withData<FirstRoleRewardSC>('HB_REW_GETED'),
  },
  KNIGHT_SKILL_EVENT: { SKILL_STATE_CHANGE: withData<{ roleUId: string; skillId: number }>('SKILL_STATE_CHANGE') },
} as const;
