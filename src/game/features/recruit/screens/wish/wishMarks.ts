/*
 * Sets two states on a hero's head: whether it has a tag, and what the tag says. Level and
 * completion are read from `RecruitLogic` on each call, while the wish comes from the caller.
 */
import type { RecruitWishItemHeadCellGui } from '#src/gen/gui/Recruit';
import { mrecruitConst } from '../../RecruitConst';
import { RecruitLogic } from '../../RecruitLogic';

const { ITEM_DONE_TYPE, ITEM_DONE_STRING_TYPE } = mrecruitConst;
const { ITEM_FULL, ITEM_COMPLETED, ITEM_WISHING } = ITEM_DONE_STRING_TYPE;

/** Tags a head as full, completed or (with `isWishing`) wished for. Returns whether it got a tag. */
export function drawDoneTag(cell: RecruitWishItemHeadCellGui, roleId: number, isWishing = false): boolean {
  const logic = RecruitLogic.instance;
  const [isFull, isCompleted] = [logic.isRoleFullLevel(roleId), logic.isWishRoleCompleted(roleId)];
  const isTagged = isFull || isCompleted || isWishing;
  cell.m_doneState.selectedPage = isTagged ? ITEM_DONE_TYPE.ITEM_COMPLETED : ITEM_DONE_TYPE.ITEM_NO;
  // Full level wins over completed, and completed over wished for. A head without a tag gets
  // `ITEM_WISHING` here too, but its `m_doneState` is then `ITEM_NO`.
  cell.m_doneString.m_txtState.selectedPage = isFull ? ITEM_FULL : isCompleted ? ITEM_COMPLETED : ITEM_WISHING;
  return isTagged;
}
