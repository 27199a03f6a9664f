/** What was done, as the analytics events call it. */
export const muploadEvent = {
  GUIDE: { BEGIN: 'begin', SKIP: 'skip', FINISH: 'finish' },
  TREASURE: { TREASURE_LV: 'treasure_lv', GRADE_LV: 'grade_lv', WAKE_LV: 'wakeup_lv' },
  EQUIP: { ENHANCE: 'enhance', STAR_UP: 'star_up' },
  SKILL: { LV_UP: 'lv_up', BREAK: 'break' },
  KNIGHT: { LV_UP: 'lv_up', GRADE: 'grade', WAKEUP: 'wakeup' },
} as const;

type Values<T> = T[keyof T];
/**
 * The union of a group's values: `Oper<'EQUIP'>` is 'enhance' | 'star_up'. Without `as const`
 * above it would be any string.
 */
export type Oper<Group extends keyof typeof muploadEvent> = Values<(typeof muploadEvent)[Group]>;
