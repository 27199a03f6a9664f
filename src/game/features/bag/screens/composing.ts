// What the two compose panels share.
import { mlang, mstring } from '#src/framework';
import type { Pairs } from '#src/game/config/ItemNum';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import { BagLogic } from '../BagLogic';
import { mbagProto } from '../BagProto';
import type { CountPicker } from '#src/game/widgets/components/CountPicker';

function mostMakes(cost: Pairs): number {
  const makes = cost.map(([itemId, need]) => Math.floor(BagLogic.instance.getItemNumById(itemId) / need));
  return makes.length ? Math.min(...makes) : 0;
}

/** Starts the count at the most that the materials allow. */
export function resetToMostMakes(count: CountPicker, cost: Pairs): void {
  const most = mostMakes(cost);
  count.reset(most, most);
}

/** After a change of the bag. The player's count stays where the materials allow no other number than before. */
export function followMostMakes(count: CountPicker, cost: Pairs): void {
  if (mostMakes(cost) !== count.maxNum) resetToMostMakes(count, cost);
}

export const makesText = ({ currentNum, maxNum }: CountPicker): string =>
  mstring.replaceString(mlang.text('BAG').MERGE.PROCESS, currentNum, maxNum);

export function confirmCompose(toItemId: number, { currentNum, maxNum }: CountPicker): void {
  const { NEED_NO, MIN } = mlang.text('BAG').MERGE;
  if (maxNum <= 0) mpopupUtil.toast(NEED_NO);
  else if (currentNum <= 0) mpopupUtil.toast(MIN);
  else mbagProto.composeItemReq(toItemId, currentNum);
}
