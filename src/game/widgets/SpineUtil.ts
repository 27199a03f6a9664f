import type { Skeleton } from '../../engine';
import { mload } from '../../framework';
import type { UiSkeleton } from '../../uikit';

/** What each holder was last given. */
const wanted = new WeakMap<UiSkeleton, string>();

export const mspineUtil = {
  /** Shows a figure in the holder, and plays the animation if one is named. A holder given another one meanwhile keeps that. */
  setSpine(bundle: string, path: string, holder: UiSkeleton, animation = '', loop = true, onLoaded?: (figure: Skeleton) => void): void {
    const address = `${bundle}/${path}`;
    wanted.set(holder, address);
    mload.loadSpine(bundle, path, asset => {
      if (holder.disposed || wanted.get(holder) !== address) return;
      holder.loop = loop;
      holder.animationName = animation;
      holder.figure = asset;
      onLoaded?.(holder.content);
    });
  },
};
