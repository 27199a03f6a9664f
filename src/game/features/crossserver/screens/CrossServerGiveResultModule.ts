/*
 * Shows the rewards of a hand-in in up to three rows, once an opening animation has played. An
 * update empties the rows, sets the scale and starts the animation, whose callback then draws the
 * rows prepared beforehand.
 */
import { fClass, FViewBinder, type OpenData } from '#src/framework';
import { BundleName } from '#src/game/config/BundleName';
import { SoundId } from '#src/game/config/SoundConst';
import { CompPanelUIBase, type PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { mitemUtil } from '#src/game/widgets/items/ItemUtil';
import { fillCentred } from '#src/game/widgets/lists/fillCentred';
import { mspineUtil } from '#src/game/widgets/motion/SpineUtil';
import { CrossServerGiveResultUIGui } from '#src/gen/gui/CrossServer';
import type { CrossUnlockGiveRw } from '#src/gen/messages';
import { mCrossServerConst } from '../CrossServerConst';

/** What a hand-in yielded, in rows of three, four and three. */
@fClass('CrossServerGiveResultModule')
export class CrossServerGiveResultModule extends CompPanelUIBase<
  CrossServerGiveResultUIGui,
  OpenData<'CrossServerGiveResultModule'>
> {
  override guiCls = CrossServerGiveResultUIGui;
  override binderCls = CrossServerGiveResultBinder;
  override isMoment = true;
  override langKey = mCrossServerConst.LANG_KEY;
  override soundId = SoundId.GET_REWARD;
  override defData: PanelOptions = { emptyClose: true };
}

/** A single reward fills the middle. */
const LARGE = 1.6;

@fClass('CrossServerGiveResultBinder')
class CrossServerGiveResultBinder extends FViewBinder<CrossServerGiveResultModule> {
  override update({ list }: OpenData<'CrossServerGiveResultModule'>): void {
    const { m_bgAniNode, m_list1 } = this.guiComp;
    // Seven rewards give rows of 3, 4 and 0, and entries past the tenth are not drawn. A single
    // one goes to the middle row, the one that is enlarged.
    const rows = list.length === 1 ? [[], list, []] : [list.slice(0, 3), list.slice(3, 7), list.slice(7, 10)];
    const path = 'Ani/ui_TBtanchuang/ui_TBtanchuang';
    // Clears what an earlier showing left, which would otherwise stand there during the animation.
    this.drawRows([]);
    // Set back to 1 for longer lists, since an earlier single reward may have left the row
    // enlarged.
    m_list1.setScale(list.length === 1 ? LARGE : 1);
    // Stored the first time and kept from then on, so a later move of the node does not replace
    // its starting place.
    m_bgAniNode.srcPos ??= { x: m_bgAniNode.x, y: m_bgAniNode.y };
    mspineUtil.setSpine(BundleName.Common, path, m_bgAniNode, 'play1', false, null, 1, null, false, () =>
      this.drawRows(rows),
    );
  }

  private drawRows(rows: readonly (readonly CrossUnlockGiveRw[])[]): void {
    const { m_list0, m_list1, m_list2 } = this.guiComp;
    [m_list0, m_list1, m_list2].forEach(({ m_list }, row) => {
      const rewards = rows[row] ?? [];
      // Set before the list is filled, because it closes over this row's own rewards and the cells
      // are drawn from them.
      m_list.itemRenderer = (i, cell) => {
        mitemUtil.setItemNameInfo(cell, rewards[i]!.itemId, rewards[i]!.count);
        cell.m_transScale.play();
      };
      fillCentred(m_list, rewards.length);
    });
  }
}
