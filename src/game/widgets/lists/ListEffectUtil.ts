import type { FViewModule } from '#src/framework';
import { type UiComponent, type UiList, type UiObject, UiSkeleton, UiTween } from '#src/uikit';
import { BundleName } from '#src/game/config/BundleName';
import { mspineUtil } from '../motion/SpineUtil';

type Screen = Pick<FViewModule, 'isActive'> | null | undefined;
type Done = () => void;

const BIG = 1.3;
const SMALL = 0.96;
const POP_SECONDS = 0.04;
/** Transparent, but still laid out. */
const HIDDEN = 0.01;

const FLASH = { path: 'Ani/ui_jiesuan_wphd/ui_jiesuan_wphd', animation: 'play1', event: 'chuxian', gap: 0.13 };

/** Sets the count, hides the built rows and blocks touches. Returns false if there is nothing to show. */
function prepare<Row extends UiObject>(list: UiList<Row>, count: number, hide: (row: UiObject) => void): boolean {
  mlistEffectUtil.listToStartAndRemoveChildren(list);
  list.numItems = count;
  list.children.forEach(hide);
  const some = list.numChildren > 0;
  list.touchable = !some;
  return some;
}

/** Ends the entrance of rows: stopped half-way, they would stay transparent or tiny. */
function showAllRows<Row extends UiObject>(list: UiList<Row>): void {
  if (!list.touchable || UiTween.isTweening(list)) {
    UiTween.killOf(list);
    for (const row of list.children) {
      row.alpha = 1;
      row.setScale(1);
    }
  }
  list.touchable = true;
}

/** From too big to a little too small, and from there to its size. */
function pop(owner: object, row: UiObject, small: Done, done?: Done): void {
  row.visible = true;
  mlistEffectUtil.scaleItemSmall(owner, row, POP_SECONDS, () => {
    const settle = UiTween.to(row.scaleX, 1, POP_SECONDS)
      .setTarget(row, row.setScale)
      .setOwner(owner)
      .setEase('linear');
    if (done) settle.onComplete(done);
    small();
  });
}

/**
 * Entrance animations for list rows. The list owns the tweens: a reset kills them without calling their completions.
 */
export const mlistEffectUtil = {
  listToStartAndRemoveChildren<Row extends UiObject>(list: UiList<Row>): void {
    showAllRows(list);
    list.reset();
  },

  /** One row after the other fades in. */
  playListAlphaAni<Row extends UiObject>(
    screen: Screen,
    list: UiList<Row>,
    animated: number,
    count: number,
    seconds = 0.1,
    complete?: Done,
    onEach?: (done: number) => void,
  ): void {
    const shown = animated > 0 && count > 0;
    if (!prepare(list, count, row => void (shown && (row.alpha = 0))) || !shown) {
      list.touchable = true;
      return complete?.();
    }
    let done = 0;
    const all = list.numChildren;
    list.children.forEach((row, i) => {
      const appear = UiTween.to(0, 1, seconds).setTarget(row, 'alpha').setOwner(list).setEase('linear');
      appear.setDelay(i * seconds * 0.5).onComplete(() => {
        done++;
        if (screen?.isActive()) onEach?.(done);
        if (done < all) return;
        list.touchable = true;
        if (screen?.isActive()) complete?.();
      });
    });
  },

  /** The same for an empty list. Rows that are there already are only drawn again: fading in, they would take no taps. */
  fadeInNew<Row extends UiObject>(
    screen: Screen,
    list: UiList<Row>,
    animated: number,
    count: number,
    seconds?: number,
  ): void {
    if (!list.numItems) return mlistEffectUtil.playListAlphaAni(screen, list, animated, count, seconds);
    showAllRows(list);
    list.renew(count);
  },

  /** One row after the other pops in. */
  playItemListScaleAni<Row extends UiObject>(list: UiList<Row>, count: number, complete?: Done, fit = false): void {
    const some = prepare(list, count, row => row.setScale(HIDDEN));
    if (fit) list.setSize(list.scrollPane.contentWidth, list.scrollPane.contentHeight);
    if (!some) return complete?.();
    const next = (index: number) => {
      const row = list.getChildAt(index);
      if (row) return pop(list, row, () => next(index + 1));
      list.touchable = true;
      complete?.();
    };
    next(0);
  },

  /** The same, each row out of a flash that is drawn in `effectCtx`. */
  playItemListScaleWithSpine<Row extends UiObject & { m_btnItem: UiObject }>(
    { list, effectCtx }: { list: UiList<Row>; effectCtx: UiComponent },
    count: number,
    complete?: Done,
  ): void {
    effectCtx.clips = true;
    effectCtx.removeChildren(true);
    if (!prepare(list, count, row => row.setScale(HIDDEN))) return complete?.();
    const last = list.numChildren - 1;
    const start = (index: number) => {
      const row = list.getChildAt(index) as Row;
      const { m_btnItem: item } = row;
      if (index < last) UiTween.delayedCall(FLASH.gap, () => start(index + 1)).setOwner(list);
      const flash = effectCtx.addChild(new UiSkeleton());
      mspineUtil.setSpine(BundleName.Common, FLASH.path, flash, FLASH.animation, false, figure => {
        const middle = item.localToGlobal(item.width / 2, item.height / 2);
        const at = effectCtx.globalToLocal(middle.x, middle.y);
        flash.setXY(at.x, at.y);
        figure.onEvent = name => {
          if (name !== FLASH.event) return;
          pop(list, row, () => {
            if (index !== last) return;
            list.touchable = true;
            complete?.();
          });
        };
      });
    };
    start(0);
  },

  scaleItemSmall(owner: object, item: UiObject, seconds: number, complete?: Done): void {
    UiTween.to(BIG, SMALL, seconds)
      .setTarget(item, item.setScale)
      .setOwner(owner)
      .setEase('linear')
      .onComplete(() => complete?.());
  },
};
