import { engine, type Rect, type SceneNode, SDFLabel, Skeleton, Sprite } from '#src/engine';
import { GameLayer, mmodule } from '#src/framework';
import { ModuleName } from '#src/game/config/ModuleName';
import { CompPanelUIBase } from '#src/game/shell/CompPanelUIBase';
import { CompUIBase } from '#src/game/shell/CompUIBase';
import type { CompBtnChatItemExt } from '#src/game/widgets/components/CompBtnChatItemExt';
import { UiObject, UiRoot, UiSkeleton, UiTextBox, uiTouch } from '#src/uikit';
import { pathOf, takesTouches, textsOf } from './touch';

/** What a missing value or an unfilled placeholder leaves in a text. */
const LEFTOVER = /undefined|NaN|(?<![a-zA-Z])null(?![a-zA-Z])|\{\d+\}|\[object /;
/** Units by which a text's box may pass the stage's edge: a line is higher than its letters. */
const SLACK = 4;
/** Pixels on a stage of 750: anything smaller can't be read on a phone. */
const LEAST_TEXT = 18;
/** A container this many times as wide or high as the stage is taken for a map. */
const MAP_SIZE = 1.3;
/** How texts begin that tell what a tap does, and the one below a dialog. */
const TAP_HINT = '点击';
const CLOSE_HINT = '点击空白处关闭';

interface Box {
  left: number;
  right: number;
  bottom: number;
  top: number;
}
const EVERYWHERE: Box = { left: -Infinity, right: Infinity, bottom: -Infinity, top: Infinity };
const ALIGN = { left: 0, center: 0.5, right: 1, bottom: 0, middle: 0.5, top: 1 };

/**
 * What is wrong with the texts, figures and dialogs that can be seen now. Ask while nothing is loading or sliding in. What a list or another
 * clipping box cuts off is not seen. `detail`: pixels to a unit of the stage.
 */
export function stageFaults(detail = 1): string[] {
  const faults: string[] = [];
  const { width, height } = engine.screen.size;
  for (const [node, clip] of visibleNodes(engine.root!, EVERYWHERE)) {
    const { owner } = node;
    if (owner instanceof UiSkeleton && lacksAnimation(owner))
      faults.push(`the figure in ${placeOf(node)} has no animation ${owner.animationName}`);
    const asset = node.getComponent(Sprite)?.frame ?? node.getComponent(Skeleton)?.data;
    if (asset && !asset.isValid) faults.push(`${asset.path} in ${placeOf(node)} is shown, but was unloaded`);
    const label = node.getComponent(SDFLabel);
    if (!label?.enabled || !label.string.trim()) continue;
    const seen = overlap(boxOf(node, textRect(label)), clip);
    if (!seen) continue;
    const report = (fault: string) => faults.push(`${fault}: "${label.string}" in ${placeOf(node)}`);
    if (LEFTOVER.test(label.string)) report('a text shows a missing value');
    const beyond = Math.max(-seen.left, -seen.bottom, seen.right - width, seen.top - height);
    if (beyond > SLACK && !mayLeaveStage(node)) report('a text is outside the stage');
    if (label.actualFontSize * heightOf(node) * detail < LEAST_TEXT - 0.1)
      report(`a text is smaller than ${LEAST_TEXT} px`);
    if (lacksLetters(label)) report('letters of a text have not come');
  }
  return [...faults, ...screenFaults()];
}

/** Dialogs dim what lies below them and say what a tap beside them does. The chat button covers nothing to tap. */
function screenFaults(): string[] {
  const screens = Object.values(GameLayer).flatMap(layer => mmodule.getManager().getLayerModule(layer) ?? []);
  return screens.flatMap(screen => {
    if (!(screen instanceof CompUIBase) || !screen.isOpened || !screen.isActive()) return [];
    const { compBack, defData, moduleData, moduleName } = screen;
    const covered = underChatButton(screen);
    const faults = covered ? [`the chat button lies on ${pathOf(covered)}`] : [];
    if (!(screen instanceof CompPanelUIBase)) return faults;
    const dims = !!screen.bg?.visible && screen.bg.m_loaderBg.alpha >= 0.5;
    const texts = textsOf(screen);
    if (!dims && !compBack && texts.some(text => text.startsWith(CLOSE_HINT)))
      faults.push(`${moduleName} does not dim what lies below`);
    const closes = (defData.emptyClose || moduleData.emptyClose) && moduleName !== ModuleName.TypeWriterModule; // it has an arrow
    if (closes && dims && !compBack && !texts.some(text => text.startsWith(TAP_HINT)))
      faults.push(`${moduleName} does not say that a tap beside it closes it`);
    return faults;
  });
}

/** What a finger would meet there without the button. On a chat strip it covers the strip's own. */
function underChatButton({ compChatBtn }: CompUIBase): UiObject | undefined {
  const { m_btn: button, m_overStrip } = (compChatBtn ?? {}) as Partial<CompBtnChatItemExt>;
  if (!button?.onStage || m_overStrip!.selectedPage === 'yes') return undefined;
  button.touchable = false;
  const hits = [0.1, 0.9].flatMap(x =>
    [0.1, 0.9].map(y => {
      const at = button.localToGlobal(x * button.width, y * button.height);
      let hit = uiTouch.objectAt(at.x, at.y);
      while (hit && !takesTouches(hit)) hit = hit.above;
      return hit;
    }),
  );
  button.touchable = true;
  // What is larger is a scene or a panel's ground.
  return hits.find(hit => hit && hit.height < engine.screen.size.height / 3) ?? undefined;
}

/** Whether the node or one below it puts anything on the stage. */
export function drawsAnything(root: SceneNode): boolean {
  if (!root.activeInTree) return false;
  return [...visibleNodes(root, EVERYWHERE)].some(([node]) => node.view.parts.length);
}

function* visibleNodes(node: SceneNode, clip: Box): Generator<[SceneNode, Box]> {
  if (!node.active || !node.drawn || !node.opacity || !node.scaleX || !node.scaleY) return;
  yield [node, clip];
  // The toolkit's root clips to the stage, and what that cuts off is what we look for.
  const inner = node.clip && node !== UiRoot.inst.node ? overlap(boxOf(node, node.clip), clip) : clip;
  if (inner) for (const child of node.children) yield* visibleNodes(child, inner);
}

/** Where the letters lie within the label's node. */
function textRect({ node, textWidth, textHeight, overflow, horizontalAlign, verticalAlign }: SDFLabel): Rect {
  const width = overflow === 'clamp' ? Math.min(textWidth, node.width) : textWidth;
  const height = overflow === 'clamp' ? Math.min(textHeight, node.height) : textHeight;
  const x = (node.width - width) * ALIGN[horizontalAlign] - node.anchorX * node.width;
  const y = (node.height - height) * ALIGN[verticalAlign] - node.anchorY * node.height;
  return { x, y, width, height };
}

function boxOf(node: SceneNode, { x, y, width, height }: Rect): Box {
  const corners = [x, x + width].flatMap(cx => [y, y + height].map(cy => node.toWorld(cx, cy)));
  const [xs, ys] = [corners.map(corner => corner.x), corners.map(corner => corner.y)];
  return { left: Math.min(...xs), right: Math.max(...xs), bottom: Math.min(...ys), top: Math.max(...ys) };
}

/** Pixels that a unit of the node is high. */
function heightOf(node: SceneNode): number {
  const [from, to] = [node.toWorld(0, 0), node.toWorld(0, 1)];
  return Math.hypot(to.x - from.x, to.y - from.y);
}

function overlap(a: Box, b: Box): Box | null {
  const [left, right] = [Math.max(a.left, b.left), Math.min(a.right, b.right)];
  const [bottom, top] = [Math.max(a.bottom, b.bottom), Math.min(a.top, b.top)];
  return left <= right && bottom <= top ? { left, right, bottom, top } : null;
}

/** A letter that the font lacks altogether is logged by the label; here the font or a page of it is not loaded. */
function lacksLetters({ fontConfig: font, string }: SDFLabel): boolean {
  if (!font) return true;
  return string.split('').some(char => {
    const letter = font.letterOf(char.charCodeAt(0));
    return !!letter?.w && !font.getTexture(letter.textureId);
  });
}

const lacksAnimation = ({ figure, animationName, content }: UiSkeleton): boolean =>
  !!figure && !!animationName && !content.animations.includes(animationName);

/** The marquee runs over the stage's edge, and so does a map that is panned, such as the town. */
function mayLeaveStage(node: SceneNode): boolean {
  const { width, height } = engine.screen.size;
  for (let above = node.parent; above; above = above.parent) {
    const isMap = above.width > MAP_SIZE * width || above.height > MAP_SIZE * height;
    if (above.name === ModuleName.MarqueeModule || (isMap && !(above.owner instanceof UiTextBox))) return true;
  }
  return false;
}

function placeOf(node: SceneNode): string {
  if (node.owner instanceof UiObject) return pathOf(node.owner);
  return node.parent ? placeOf(node.parent) : node.name;
}
