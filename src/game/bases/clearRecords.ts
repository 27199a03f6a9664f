// The rows of a panel that shows a stage's reward and who has cleared it.
import { mstring } from '#src/framework';
import { mcommonConst } from '#src/game/config/CommonConst';
import type { ItemNum } from '#src/game/config/ItemNum';
import type { CompBtnItemExt } from '#src/game/widgets/components/CompBtnItemExt';
import { mplayerUtil } from '#src/game/widgets/heroes/PlayerUtil';
import { mitemUtil } from '#src/game/widgets/items/ItemUtil';
import { fillCentred } from '#src/game/widgets/lists/fillCentred';
import { shortName } from '#src/game/widgets/shortName';
import type { CompEmptyTip2Gui } from '#src/gen/gui/Common';
import type { TowerRecordItemGui } from '#src/gen/gui/Tower';
import type { RecordInfo } from '#src/gen/messages';
import type { UiList, UiObject } from '#src/uikit';

/** The members of the template `clear-record-row`. */
type RecordRow = UiObject &
  Pick<TowerRecordItemGui, 'm_lblName' | 'm_lblTime' | 'm_head' | 'm_roleTitle' | 'm_btnData'>;

/**
 * The renderer reads this call's rewards, so it is set before the list is filled.
 */
export function showClearRewards(list: UiList<CompBtnItemExt>, rewards: readonly ItemNum[]): void {
  list.itemRenderer = (i, cell) => mitemUtil.setItemInfo(cell, rewards[i]!.itemId, rewards[i]!.num);
  fillCentred(list, rewards.length);
}

/** `powerText` has a placeholder for the power; `onData` runs when a record's statistics are wanted. */
export function showClearRecords<Row extends RecordRow>(
  list: UiList<Row>,
  emptyTip: CompEmptyTip2Gui,
  records: readonly RecordInfo[],
  powerText: string,
  onData: (recordId: number) => void,
): void {
  // Clears the list's earlier state before the renderer is exchanged for one that reads the new
  // records.
  list.reset();
  list.itemRenderer = (i, row) => {
    const { playerName, fight, personal, title, camp, recordId } = records[i]!;
    row.m_lblName.text = shortName(playerName);
    // The label named for time shows the power here: a fight of 5000 is put into the placeholder
    // of powerText.
    row.m_lblTime.text = mstring.replaceString(powerText, fight);
    mplayerUtil.setCircleHeadbyPersonal(row.m_head, personal);
    // The last argument tells whether the player belongs to the HONEST camp; any other camp gives
    // false.
    mplayerUtil.setTitle(title, row.m_roleTitle, camp === mcommonConst.ROLE_CAMPID.HONEST);
    // Bound at each draw, so that a reused row reports the record that it shows now.
    row.m_btnData.setClick(() => onData(recordId));
  };
  // Set after the renderer, which needs one record for each index below this count.
  list.numItems = records.length;
  // The tip's text is set on each call, but it is seen only when there are no records.
  emptyTip.m_rich.text = '还没有人过去，等你来留名';
  emptyTip.visible = !records.length;
}
