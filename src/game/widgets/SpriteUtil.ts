import { Sprite, type SpriteFrame, type SpriteMode } from '#src/engine';
import { mload, mtrace } from '#src/framework';
import { fillPlace, UiLoader, UiPackage } from '#src/uikit';

export type SpriteTarget = Sprite | UiLoader;

/** The last picture requested for each target, so that an earlier load that finishes late is ignored. */
const wanted = new WeakMap<SpriteTarget, string>();

/** Shows the frame if the target still wants it, and has not got it already. */
function apply(target: SpriteTarget, address: string, frame: SpriteFrame | null, mode: SpriteMode = 'simple'): void {
  const isGone = target instanceof UiLoader ? target.disposed : !target.node.isValid;
  if (isGone || wanted.get(target) !== address || target.frame === frame) return;
  if (target instanceof Sprite) target.mode = mode;
  target.frame = frame;
}

/** Shows pictures that configuration names. A missing one leaves what was there. */
export const mspriteUtil = {
  /** From a UI package that is loaded. */
  setSpriteFrameFromPkg(pkgName: string, name: string | null | undefined, target: SpriteTarget): void {
    if (!pkgName || name === null || name === undefined)
      return mtrace.error('setSpriteFrameFromPkg pkgName and spFrameName should not be null!!!');
    const pkg = UiPackage.get(pkgName);
    if (!pkg) return mtrace.error('can not find pkg!!!', pkgName);
    const item = pkg.item(name);
    if (!item?.data.frame) return mtrace.error('can not find spriteframe!!!', name);
    wanted.set(target, item.url);
    if (target instanceof UiLoader) target.src = item.url;
    else
      fillPlace(
        target.frame,
        done => item.pkg.picture(item, done),
        frame => apply(target, item.url, frame, frame?.mode),
      );
  },

  setSpriteFrameFromBundle(bundleName: string, path: string, target: SpriteTarget): void {
    const address = `${bundleName}/${path}`;
    wanted.set(target, address);
    fillPlace(
      target.frame,
      done => mload.loadSpriteFrameFromBundle(bundleName, path, done, () => done(null)),
      frame => apply(target, address, frame),
    );
  },
};
