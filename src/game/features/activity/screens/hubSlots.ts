import { type ActivityEntry, mactivityConst } from '../ActivityConst';

const { ACTIVITY_801, ACTIVITY_802, ACTIVITY_803, ACTIVITY_1001, ACTIVITY_1002 } = mactivityConst.ACTIVITY_TYPE;
const LEAST_SLOTS = 12;

const isOf =
  (types: number[]) =>
  ({ activityInfo }: ActivityEntry): boolean =>
    types.includes(activityInfo.businessID);
export const isCycle = isOf([ACTIVITY_801, ACTIVITY_802, ACTIVITY_803]);
export const isMall = isOf([ACTIVITY_1001, ACTIVITY_1002]);

/** The entries of each tile. Cycle gifts between two other entries share a tile, and so do pages of the mall. */
export function hubSlots(entries: readonly ActivityEntry[]): ActivityEntry[][] {
  const slots: ActivityEntry[][] = [];
  const run: ActivityEntry[] = [];
  const closeRun = () => {
    slots.push(...[run.filter(isCycle), run.filter(isMall)].filter(group => group.length));
    run.length = 0;
  };
  for (const entry of entries) {
    if (isCycle(entry) || isMall(entry)) run.push(entry);
    else {
      closeRun();
      slots.push([entry]);
    }
  }
  closeRun();
  while (slots.length < LEAST_SLOTS) slots.push([]);
  return slots;
}
