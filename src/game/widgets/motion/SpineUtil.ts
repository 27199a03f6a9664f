import type { Point, SceneNode, Skeleton, SkeletonAsset, SpriteFrame } from '#src/engine';
import { mload, mtrace } from '#src/framework';
import type { UiObject, UiSkeleton } from '#src/uikit';
import { BundleName } from '#src/game/config/BundleName';
import type { Row } from '#src/game/config/GameCfg';
import { RoleCfg } from '#src/game/features/knight/RoleCfg';

type Display = Row<'roledisplay'>;
/** A column of a hero's display row that says how large he is, his offset, and whether his show animation plays. */
export type PlacementColumn = { [C in keyof Display]: Display[C] extends readonly number[] ? C : never }[keyof Display];
type OnLoaded = ((figure: Skeleton) => void) | null;

const MIX_SECONDS = 0.2;

/** Notes the request on the holder and loads the figure. The load is stale if another request came meanwhile. */
function load(
  holder: UiSkeleton,
  bundle: string,
  path: string,
  aniName: string | null,
  take: (asset: SkeletonAsset) => void,
  onStale?: () => void,
): void {
  holder.aniBundle = bundle;
  holder.aniPath = path;
  holder.aniName = aniName;
  mload.loadSpine(bundle, path, asset => {
    const isWanted = holder.aniBundle === bundle && holder.aniPath === path && holder.aniName === aniName;
    if (isWanted && !holder.disposed) take(asset);
    else onStale?.();
  });
}

/** From here on the holder's position names its centre. The offset's y points up. */
function place(holder: UiSkeleton, scale: number, offset: Point | null): void {
  holder.setScale(scale);
  holder.setPivot(0.5, 0.5, true);
  const from = (holder.srcPos ??= { x: holder.x, y: holder.y });
  holder.setXY(from.x + (offset?.x ?? 0), from.y - (offset?.y ?? 0));
}

function show(holder: UiSkeleton, asset: SkeletonAsset, loop: boolean): void {
  holder.animationName = '';
  holder.loop = loop;
  holder.figure = asset;
  holder.animationName = holder.aniName ?? '';
}

/** Plays jointed figures in the toolkit's holders. */
export const mspineUtil = {
  /**
   * Shows nothing until the figure is there. `onComplete` runs at the end of each loop. `_premultiplied` and `_batching`
   * have no effect: all textures are premultiplied and all figures batched.
   */
  setSpine(
    bundle: string,
    path: string,
    holder: UiSkeleton,
    aniName: string | null = null,
    loop = true,
    onLoaded: OnLoaded = null,
    scale: number | null = 1,
    offset: Point | null = null,
    _premultiplied = false,
    onComplete: (() => void) | null = null,
    _batching = false,
  ): void {
    holder.clear();
    const take = (asset: SkeletonAsset) => {
      const figure = holder.content;
      show(holder, asset, loop);
      holder.setSize(figure.node.width, figure.node.height);
      place(holder, scale || 1, offset);
      if (!holder.onStage) mtrace.warn('icon3d not visible,animation will not play###');
      if (aniName && !figure.animations.includes(aniName)) mtrace.error('no track animation !!!', path, aniName);
      else if (aniName && onComplete) figure.onComplete = onComplete;
      onLoaded?.(figure);
    };
    const drop = () => mtrace.log('setSpine will return !!!', holder.aniPath, holder.aniName, 'before:', path, aniName);
    load(holder, bundle, path, aniName, take, drop);
  },

  /** A looping figure in the place of a picture, which stays until the figure is there. */
  setSpineFor(
    picture: UiObject,
    bundle: string,
    path: string,
    holder: UiSkeleton,
    aniName: string,
    onLoaded: OnLoaded = null,
  ): void {
    picture.visible = true;
    holder.visible = true;
    mspineUtil.setSpine(bundle, path, holder, aniName, true, figure => {
      picture.visible = !holder.visible; // by now the picture may be wanted again
      onLoaded?.(figure);
    });
  },

  /** The old figure stays until the new one is there; size and listeners stay as they are. */
  updateSpine(
    bundle: string,
    path: string,
    holder: UiSkeleton,
    aniName: string | null = null,
    loop = true,
    onLoaded: OnLoaded = null,
    scale = 1,
    offset: Point | null = null,
    _premultiplied = false,
  ): void {
    load(holder, bundle, path, aniName, asset => {
      show(holder, asset, loop);
      place(holder, scale, offset);
      onLoaded?.(holder.content);
    });
  },

  /** Cross-fades from one animation to the other. */
  changeSpineAni(holder: UiSkeleton, aniName: string): void {
    if (!holder.figure) return mtrace.warn('spComponent is not skeleton');
    holder.content.setMix(holder.animationName, aniName, MIX_SECONDS);
    holder.animationName = aniName;
  },

  /** The number of hit events in an animation; -1 if it has no event list. */
  getSpineFrameEvtNum(figure: Skeleton, aniName: string): number {
    if (!figure?.data) mtrace.warn('skeleton should not null!!!');
    else if (figure.animations.includes(aniName)) return figure.eventCount(aniName);
    else mtrace.warn('skeleton not find ani!!!', aniName);
    return -1;
  },

  /** A hero, as large and where the column of his display row says; gives the size. */
  setSpineWithKey(
    displayId: number,
    holder: UiSkeleton,
    column: PlacementColumn,
    aniName: string | null = null,
    loop = true,
    onLoaded: OnLoaded = null,
    onComplete: (() => void) | null = null,
  ): number {
    const row = RoleCfg.getRoleDisplayByDisplayId(displayId);
    if (!row?.RoleAni) return 1;
    const [scale = 1, x = 0, y = 0] = row[column];
    this.setSpine(
      BundleName.RoleAni,
      `${row.RoleAni}/${row.RoleAni}`,
      holder,
      aniName,
      loop,
      onLoaded,
      scale,
      { x, y },
      false,
      onComplete,
    );
    return scale;
  },

  /** Hangs the node on a part of the figure, which carries it along. */
  attachSpineSlot(figure: Skeleton, slotName: string, node: SceneNode, at: Point = { x: 0, y: 0 }): void {
    if (!node?.isValid) return mtrace.error('node is node valid!!!');
    const slot = figure.slotNode(slotName);
    if (!slot) return mtrace.error('not find slotName!!!', slotName);
    slot.addChild(node);
    node.setPosition(at.x, at.y);
  },

  replaceSlotBySpriteFrame: (frame: SpriteFrame, figure: Skeleton, slotName: string): void =>
    void figure.setSlotFrame(slotName, frame),
};
