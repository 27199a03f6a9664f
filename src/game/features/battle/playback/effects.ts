import type { Skeleton, SkeletonAsset, SkeletonData } from '#src/engine';
import { mload, mtrace } from '#src/framework';
import type { UiSkeleton } from '#src/uikit';
import { BundleName } from '#src/game/config/BundleName';
import { mspineUtil } from '#src/game/widgets/motion/SpineUtil';
import type { BattleLogic } from '../BattleLogic';
import type { Done } from './completions';

export interface Effect {
  bundle: string;
  path: string;
  ani: string;
}

export interface EffectOptions {
  loop?: boolean;
  onLoaded?: (figure: Skeleton) => void;
  done?: Done;
}

/** The request that each holder is serving. */
const requests = new WeakMap<UiSkeleton, EffectOptions>();

export const effectPath = (folder: string): string => `${folder}/${folder}`;

/** An effect as the tables name it: folder and animation. */
export const tableEffect = (folder = '', ani = ''): Effect => ({
  bundle: BundleName.EffectAni,
  path: effectPath(folder),
  ani,
});

export const battleEffect = (path: string, ani: string): Effect => ({ bundle: BundleName.Battle, path, ani });

/**
 * Shows the holder and plays an effect in it on the fight's clock; one that does not loop hides it again.
 * The replay waits for `done`, so it also runs if the effect cannot be played or another takes its holder.
 * Once the fight is over, nothing starts and `done` never runs.
 */
export function playEffect(logic: BattleLogic, holder: UiSkeleton, effect: Effect, options: EffectOptions = {}): void {
  const { bundle, path, ani } = effect;
  const clock = logic.oAniModel;
  // The completion of the effect that is replaced may itself start another one here.
  while (requests.has(holder)) end(holder);
  holder.clear();
  requests.set(holder, options);

  const isWanted = () => requests.get(holder) === options && logic.isFightIng && logic.oAniModel === clock;
  const finish = () => void (isWanted() && end(holder));
  const start = (figure: Skeleton) => {
    clock?.addSpine(figure);
    options.onLoaded?.(figure);
  };
  const play = (asset: SkeletonAsset) => {
    if (!isWanted()) return;
    if (!(ani in (asset.json as SkeletonData).animations)) {
      mtrace.error('no track animation !!!', path, ani);
      return finish();
    }
    holder.visible = true;
    mspineUtil.setSpine(bundle, path, holder, ani, !!options.loop, start, 1, null, false, options.loop ? null : finish);
  };
  mload.loadSpine(bundle, path, play, finish);
}

function end(holder: UiSkeleton): void {
  const done = requests.get(holder)?.done;
  requests.delete(holder);
  holder.visible = false;
  done?.();
}

/** Empties and hides the holder. Whoever waited for its effect is not called. */
export function dropEffect(holder: UiSkeleton): void {
  requests.delete(holder);
  holder.clear();
  holder.visible = false;
}
