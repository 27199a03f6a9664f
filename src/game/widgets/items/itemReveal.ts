import type { FViewModule } from '#src/framework';
import { type UiList, UiTween } from '#src/uikit';
import type { ItemCell } from './ItemUtil';
import { mlistEffectUtil } from '../lists/ListEffectUtil';

/** How many cells appear at once. */
const BATCH = 5;
const APPEAR = 0.05;
const CLEAR = 0.1;
const VEIL = 0.5;

/** One cell fades in under a veil that then lifts. */
export function playItemAni(owner: object, cell: ItemCell, seconds: number, onDone?: () => void): void {
  const { m_btnItem: item } = cell;
  const { m_iconMask: veil, m_maskState: mask } = item;
  mask.selectedPage = 'yes';
  item.alpha = 0;
  veil.alpha = VEIL;
  const lift = () => {
    onDone?.();
    UiTween.to(veil.alpha, 0, CLEAR)
      .setTarget(veil, 'alpha')
      .setOwner(owner)
      .setEase('linear')
      .onComplete(() => {
        mask.selectedPage = 'no';
        veil.alpha = 1; // for screens that show it
      });
  };
  UiTween.to(0, 1, seconds).setTarget(item, 'alpha').setOwner(owner).setEase('linear').onComplete(lift);
}

/** The pool hands on cells as they are, so those of a reveal that is cut short are completed first. */
function complete({ m_btnItem: item }: ItemCell): void {
  item.alpha = item.m_iconMask.alpha = 1;
  item.m_maskState.selectedPage = 'no';
}

/** Fills a list and reveals its first cells in batches. Touches are blocked until all are shown. */
export function playItemListAlphaAni<Cell extends ItemCell>(
  screen: Pick<FViewModule, 'isActive'>,
  list: UiList<Cell>,
  animated: number,
  count: number,
  onDone?: () => void,
  onEach?: (begun: number) => void,
): void {
  if (!screen.isActive()) return;
  if (UiTween.isTweening(list)) list.children.forEach(cell => complete(cell as ItemCell));
  mlistEffectUtil.listToStartAndRemoveChildren(list);
  list.numItems = count;
  if (animated <= 0 || count <= 0) return onDone?.();
  list.touchable = false;
  for (const cell of list.children as ItemCell[]) cell.m_btnItem.alpha = 0;
  const last = Math.min(animated, list.numChildren);

  const finish = () => {
    list.touchable = true;
    for (const cell of list.children.slice(last) as ItemCell[]) cell.m_btnItem.alpha = 1;
    if (screen.isActive()) onDone?.();
  };
  const next = (first: number) => {
    if (first >= last) return finish();
    const end = Math.min(first + BATCH, last);
    let left = end - first;
    const done = () => void (--left || next(end));
    for (let i = first; i < end; i++) {
      const cell = list.getChildAt(list.itemIndexToChildIndex(i)) as ItemCell | undefined;
      if (screen.isActive()) onEach?.(i + 1);
      if (!cell) {
        done();
        continue;
      }
      cell.m_hasItemState.selectedPage = 'yes';
      playItemAni(list, cell, APPEAR, done);
    }
  };
  next(0);
}
