// What the two compose panels share.
import { mlang, mstring } from '#src/framework';
import type { Pairs } from '#src/game/config/ItemNum';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import { BagLogic } from '../BagLogic';
import { mbagProto } from '../BagProto';
import type { CountPicker } from '#src/game/widgets/components/CountPicker';

/** Starts the count at the most that the materials allow. */
export function resetToMostMakes(count: CountPicker, cost: Pairs): void {
  const makes = cost.map(([itemId, need]) => Math.floor(BagLogic.instance.getItemNumById(itemId) / need));
  const most = makes.length ? Math.min(...makes) : 0;
  count.reset(most, most);
}

export const makesText = ({ currentNum, maxNum }: CountPicker): string =>
  mstring.replaceString(mlang.text('BAG').MERGE.PROCESS, currentNum, maxNum);

export function confirmCompose(toItemId: number, { currentNum, maxNum }: CountPicker): void {
  const { NEED_NO, MIN } = mlang.text('BAG').MERGE;
  if (maxNum <= 0) mpopupUtil.toast(NEED_NO);
  else if (currentNum <= 0) mpopupUtil.toast(MIN);
  else mbagProto.composeItemReq(toItemId, currentNum);
}
