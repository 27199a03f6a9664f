/*
 * Lays out small screens written as XML and checks where the toolkit puts their elements after a
 * resize, a move or a change of page. The build helper compiles the XML beside the theme and the
 * package Loading, registers the packages that result and creates Main of Bag from them.
 * Registered packages are shared state, so they are reset after each test. Elements nested in a
 * picture or group are compared in the coordinates of the whole component, not of what holds them.
 */
import { afterEach, expect, test } from 'vitest';
import { engine } from '#src/engine';
import { UiPackage } from '#src/uikit';
import { useTestFonts } from '#test/font';
import { readLayouts } from './testSheet.mjs';

afterEach(() => {
  UiPackage.reset();
  engine.frame.clear();
});

/** Builds a layout as the game does. */
async function build(xml) {
  useTestFonts();
  const { sheet, made, problems } = await readLayouts({ 'Bag/Main': xml });
  // A mistake in the layout shows here with its text, before it can pass for a wrong position.
  expect(problems).toEqual([]);
  for (const [name, components] of Object.entries(made)) {
    const items = components.map(({ component, data }) => ({
      id: component.id,
      name: component.name,
      component: data,
    }));
    UiPackage.add({ id: sheet.packages[name].id, name, items });
  }
  return UiPackage.create('ui://Bag/Main');
}
const boxOf = o => [o.x, o.y, o.width, o.height];

test('on a taller stage everything keeps to its edge, and groups take their members along', async () => {
  const screen = await build(`<screen>
    <group name="topNode"><text name="lbl" x="10" y="20" w="80">字</text></group>
    <group name="centerNode"><image name="mid" look="dot"/></group>
    <image name="panel" look="panel-ink" x="15" right="15" y="112" bottom="216"><image name="corner" look="dot" right="0" bottom="0"/></image>
    <image name="bar" look="bottom-bar" bottom="0"><button name="btn" look="small" right="16">熔炼</button></image>
  </screen>`);
  const { m_lbl, m_mid, m_panel, m_corner, m_bar, m_btn, m_topNode } = screen;
  // The corner ends with its panel: 15 + 720 - 28 = 707 and 112 + 1006 - 28 = 1090.
  expect([m_mid, m_panel, m_corner, m_bar, m_btn].map(boxOf)).toEqual([
    [361, 653, 28, 28],
    [15, 112, 720, 1006],
    [707, 1090, 28, 28],
    [0, 1206, 750, 128],
    [606, 1240, 128, 60],
  ]);

  screen.setSize(750, 1534);
  // With 200 more in height, the middle moves by 100 and the lower edge by 200.
  expect([m_lbl, m_mid, m_panel, m_corner, m_bar, m_btn].map(o => o.y)).toEqual([20, 753, 112, 1290, 1406, 1440]);
  expect(m_panel.height).toBe(1206);

  m_topNode.y += 50;
  m_bar.x -= 10;
  m_bar.visible = false;
  expect([m_lbl.y, m_btn.x, m_btn.node.active]).toEqual([70, 596, false]);
});

test('on a taller stage a centerNode with a lower edge reaches down, and what has none stays in the middle', async () => {
  const screen = await build(`<screen>
    <group name="centerNode" bottom="0">
      <image name="mid" look="dot" y="100"/>
      <image name="panel" look="panel-ink" y="500" bottom="142"/>
      <image name="foot" look="dot" bottom="150"/>
    </group>
  </screen>`);
  screen.setSize(750, 1534);
  // The panel's top moves by 100 while its lower edge keeps 142 from the stage's: 1534 - 142 - 600
  // = 792.
  expect([screen.m_mid, screen.m_panel, screen.m_foot].map(o => [o.y, o.height])).toEqual([
    [200, 28],
    [600, 792],
    [1356, 28],
  ]);
});

test('pages move a picture with what lies on it, and back', async () => {
  const screen = await build(`<component w="400" h="200"><pages s="no yes"/>
    <image name="panel" look="row" x="0" y="0" w="100" h="100"><when is="s" x="50" w="200"/><image name="dot" look="dot" right="0"/></image>
  </component>`);
  expect(screen.m_dot.x).toBe(72);
  screen.m_s.selectedPage = 'yes';
  expect([screen.m_panel.x, screen.m_panel.width, screen.m_dot.x]).toEqual([50, 200, 222]);
  screen.m_s.selectedPage = 'no';
  expect(screen.m_dot.x).toBe(72);
});
