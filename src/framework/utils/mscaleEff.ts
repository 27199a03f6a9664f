/*
 * Animates a node's scale from a start value to an end value and then calls back; showing and
 * hiding share one routine and differ in their default sizes and easing.
 */
import { call, easeByName, type SceneNode, scaleTo, sequence } from '#src/engine';

function scale(
  node: SceneNode,
  done: (() => void) | null | undefined,
  time: number,
  from: number,
  to: number,
  easing: string,
): void {
  // Drops a running effect together with its pending callback, and any other action of the node.
  node.stopAllActions();
  node.setScale(from);
  node.runAction(
    sequence(
      scaleTo(time, to, to, easeByName(easing)),
      call(() => done?.()),
    ),
  );
}

function scaleHideNodeEffect(
  node: SceneNode,
  done?: (() => void) | null,
  time = 0.2,
  from = 1,
  to = 0.5,
  easing = 'backIn',
): void {
  scale(node, done, time, from, to, easing);
}

function scaleShowNodeEffect(
  node: SceneNode,
  done?: (() => void) | null,
  time = 0.2,
  from = 0.5,
  to = 1,
  easing = 'backOut',
): void {
  scale(node, done, time, from, to, easing);
}

export const mscaleEff = { scaleHideNodeEffect, scaleShowNodeEffect };
