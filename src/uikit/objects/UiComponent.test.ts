/*
 * Checks the object tree against the scene nodes below it: child order, enable and disable hooks,
 * nodes attached elsewhere, coordinate conversion, cleanup and the cost of hit-testing. Each test
 * gets a fresh `Stage`, which is closed afterwards, and builds its objects under `stage.root`.
 * Names of one character let `names` turn an order of children or nodes into a short string to
 * compare.
 */
import { afterEach, beforeEach, expect, test } from 'vitest';
import { Emitter, engine, SceneNode } from '#src/engine';
import { UiComponent, UiGraph, UiObject, UiPackage } from '#src/uikit';
import { data, Stage } from '#test/stage';

let stage: Stage;
beforeEach(() => void (stage = new Stage()));
afterEach(() => stage.close());

const names = (list: readonly { name: string }[]) => list.map(o => o.name).join('');

function row(parent: UiComponent, letters: string): UiObject[] {
  return [...letters].map(letter => {
    const child = new UiObject();
    // Object and node have separate names; both are set so that the two orders can be compared.
    child.name = child.node.name = letter;
    return parent.addChild(child);
  });
}

test('children keep their order, and plain nodes among them their places', () => {
  const box = stage.root.addChild(new UiComponent());
  const [a, b, c, d] = row(box, 'abcd') as [UiObject, UiObject, UiObject, UiObject];
  box.container.addChild(new SceneNode('-'), -1);
  box.container.insertChild(new SceneNode('|'), 3);
  expect(names(box.container.children)).toBe('-ab|cd');
  // First a moves to the end, then d to the front. In the container d is put right behind b's
  // node, so the two plain nodes stay where they were.
  box.swapChildren(a, d);
  expect([names(box.children), names(box.container.children)]).toEqual(['dbca', '-db|ca']);
  // Indexes are clamped: 99 means the last place and gives dbac, then -1 means the first and gives
  // adbc.
  box.setChildIndex(c, 99);
  box.setChildIndex(a, -1);
  expect(names(box.children)).toBe('adbc');
  // Sorting the list does not touch the nodes; they follow only with `rebuildOrder`.
  box.children.sort((m, n) => (m.name < n.name ? -1 : 1));
  box.rebuildOrder();
  expect(names(box.container.children).replace(/\W/g, '')).toBe('abcd');
  box.removeChild(b);
  box.addChildAt(b, 1);
  expect(names(box.container.children).replace(/\W/g, '')).toBe('abcd');
});

test('enabled and disabled come once for each change of what is seen', () => {
  const told: string[] = [];
  class Probe extends UiComponent {
    protected override onEnable(): void {
      told.push(`+${this.name}`);
    }
    protected override onDisable(): void {
      told.push(`-${this.name}`);
    }
  }
  const outer = new Probe();
  outer.name = 'outer';
  // Neither is on the stage yet, so nothing is told until `outer` is added to the root.
  const inner = outer.addChild(new Probe());
  inner.name = 'inner';
  stage.root.addChild(outer);
  outer.visible = true;
  outer.visible = false;
  // Changes nothing that is seen, as `outer` is already hidden. Showing `outer` next therefore
  // enables it alone, and `inner` follows when it is made visible itself.
  inner.visible = false;
  outer.visible = true;
  inner.visible = true;
  stage.root.removeChild(outer);
  expect(told).toEqual(['+outer', '+inner', '-outer', '-inner', '+outer', '+inner', '-outer', '-inner']);
});

test('a child whose node hangs elsewhere stays a child, is reordered, and outlives the place it hung on', () => {
  const box = stage.root.addChild(new UiComponent());
  const [a, b, c] = row(box, 'abc') as [UiObject, UiObject, UiObject];
  const slot = new SceneNode('slot');
  engine.root!.addChild(slot);
  // Moves only the node; `b.parent` is still the box. Reordering must then change the list and
  // leave the node in the slot.
  slot.addChild(b.node);
  box.setChildIndex(b, 0);
  box.rebuildOrder();
  b.setXY(5, 5);
  expect([names(box.children), b.onStage, b.node.parent]).toEqual(['bac', true, slot]);
  slot.destroy();
  expect([b.node.isValid, b.onStage]).toEqual([true, false]);
  // Adding it to the parent it already has moves it to the end of the list and fetches its node
  // back into the container.
  box.addChild(b);
  expect([names(box.children), names(box.container.children), b.onStage]).toEqual(['acb', 'acb', true]);
  // Destroying the slot a second time must not harm b, which has left it.
  slot.destroy();
  a.dispose();
  c.dispose();
  expect(names(box.children)).toBe('b');
});

test('points and rectangles go from one object to another through scale, turn and mirror', () => {
  const box = stage.root.addChild(new UiComponent());
  box.setXY(100, 200);
  box.setSize(100, 100);
  box.setPivot(0.5, 0.5);
  box.setScale(-2, 2);
  const child = box.addChild(new UiObject());
  child.setXY(10, 20);
  child.setSize(30, 40);
  // The pivot lies at (150, 250). The child's corner is (-40, -30) away from it, which the scale
  // turns into (80, -60), hence (230, 190).
  expect(child.localToGlobal(0, 0)).toEqual({ x: 230, y: 190 });
  // Mirroring makes the child's right edge the left one: x 40 in the box is -10 from the pivot, so
  // it lands at 170.
  expect(child.rectTo(null)).toEqual({ x: 170, y: 190, width: 60, height: 80 });
  expect(child.rectTo(box)).toEqual({ x: 10, y: 20, width: 30, height: 40 });
  box.rotation = 90;
  const p = child.localToGlobal(0, 0);
  // A clockwise quarter turn takes the offset (80, -60) to (60, 80). Rounding removes the float
  // error of the rotation.
  expect([Math.round(p.x), Math.round(p.y)]).toEqual([210, 330]);
  child.setSize(10.2, 3.0001);
  // Sizes are rounded up to whole units, even for a tiny excess.
  expect([child.width, child.height]).toEqual([11, 4]);
});

test('ten restarts leave as much behind as one', () => {
  const screen = data(
    [
      { kind: 'text', name: 'a', text: 'one', w: 50, h: 20 },
      {
        kind: 'component',
        src: 'ui://Test/Part',
        w: 10,
        h: 10,
        ties: [
          [-1, 'width'],
          [0, 'left-right'],
        ],
      },
      { kind: 'loader', src: 'ui://Test/Part', w: 10, h: 10 },
      { kind: 'input', w: 10, h: 10 },
    ],
    { pages: [['p', 'a', 'b']] },
  );
  // Nodes alive and event handlers registered, counted right after a stage has closed.
  const left = () => [SceneNode.alive, Emitter.handlers];
  const counts: number[][] = [];
  for (let i = 0; i < 10; i++) {
    // The first round closes the plain stage from `beforeEach`, the later ones a stage with a
    // screen on it. Equal counts thus mean that the screens left nothing behind.
    stage.close();
    counts.push(left());
    stage = new Stage({ Screen: screen, Part: data([{ kind: 'graph', w: 5, h: 5 }], { kind: 'button' }) });
    const shown = stage.show('Screen');
    shown.onClick(() => {});
    shown.onLongPress(() => {});
    // The finger is not lifted before the stage closes, so the restart also happens in the middle
    // of a touch.
    stage.down(5, 5);
    UiPackage.createAsync('ui://Test/Screen', () => {});
  }
  expect(counts.at(-1)).toEqual(counts[0]);
});

test('a touch looks at what lies on its way only', () => {
  const deep = stage.root.addChild(new UiComponent());
  deep.setSize(750, 1334);
  let asked = 0;
  class Counted extends UiGraph {
    override hitTest(x: number, y: number) {
      asked++;
      return super.hitTest(x, y);
    }
  }
  // All thousand lie on the same spot. The search starts at the topmost and ends at the first hit,
  // so a whole tap asks twice and not two thousand times.
  for (let i = 0; i < 1000; i++) deep.addChild(new Counted()).setSize(100, 100);
  stage.tap(50, 50);
  expect(asked).toBe(2);
});
