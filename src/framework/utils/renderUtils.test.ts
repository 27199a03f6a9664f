/*
 * Checks helpers that work on nodes and their graphics: scale effects, the choice of a skeleton
 * animation and the search for textures. Time is moved by hand through `engine.frame.step`, so the
 * results do not depend on real frames. The animation tests use a plain object for the display and
 * set the runtime version themselves.
 */
import { Texture, TextureSource } from 'pixi.js';
import { expect, test } from 'vitest';
import { Color, engine, fonts, Graph, SceneNode, SDFLabel, Sprite, SpriteFrame } from '#src/engine';
import { mdragonbone } from '#src/framework/utils/mdragonbone';
import { mscaleEff } from '#src/framework/utils/mscaleEff';
import { mmultex } from '#src/framework/utils/mmultex';
import { useTestFonts } from '#test/font';

test('hiding a node that is just being shown calls back for the hiding only', () => {
  engine.start(() => {});
  const node = new SceneNode();
  const done: string[] = [];
  mscaleEff.scaleShowNodeEffect(node, () => done.push('shown'));
  // Half of the default 0.2 seconds, so the callback for showing is still pending when hiding
  // begins.
  engine.frame.step(0.1);
  mscaleEff.scaleHideNodeEffect(node, () => done.push('hidden'));
  // Hiding puts the node at its own start scale at once, before another frame has passed.
  expect(node.scaleX).toBe(1);
  // Longer than the 0.2 seconds of hiding, so that both the tween and its callback are through.
  engine.frame.step(0.3);
  expect([node.scaleX, done]).toEqual([0.5, ['hidden']]);
  engine.stop();
});

test.each([
  ['5.6.1', true],
  ['5.6.2', true],
  ['5.6', true],
  ['5.6.3', false],
  ['5.7', false],
  ['4.9.9', true],
])('a file of version %s suits a runtime of 5.6.2: %s; without a runtime none does', (version, suits) => {
  mdragonbone.runtimeVersion = '5.6.2';
  expect(mdragonbone.compareVersion(version)).toBe(suits);
  mdragonbone.runtimeVersion = '';
  expect(mdragonbone.compareVersion(version)).toBe(false);
});

test('plays the first animation there is, and nothing where there is none', () => {
  const played: unknown[] = [];
  const display = {
    armatureName: '',
    playTimes: 2,
    // Reads the armature's name at the moment of the call, which proves that it is set before the
    // animation starts.
    playAnimation: (...all: unknown[]) => played.push(display.armatureName, ...all),
  };
  const file = (armature: unknown) => ({ dragonBonesJson: JSON.stringify({ armature }) });
  mdragonbone.autoPlayAnimation(display, file([{ name: 'empty', animation: [] }]), {});
  mdragonbone.autoPlayAnimation(
    display,
    file([
      { name: 'empty', animation: [] },
      { name: 'fan', animation: [{ name: 'open' }, { name: 'shut' }] },
    ]),
    {},
  );
  // The first file adds nothing. In the second, 'empty' is passed over and 'fan' plays 'open',
  // with the display's own 2 as the play count.
  expect(played).toEqual(['fan', 'open', 2]);
});

test('lists the textures of sprites and labels below a node, depth first, and none for shapes', () => {
  useTestFonts();
  const [root, picture, text, shape] = [new SceneNode(), new SceneNode(), new SceneNode(), new SceneNode()];
  root.addChild(picture);
  picture.addChild(text);
  root.addChild(shape);
  const texture = new Texture({ source: new TextureSource({ width: 4, height: 4 }) });
  picture.addComponent(Sprite).frame = Object.assign(new SpriteFrame('dot'), { texture, width: 4, height: 4 });
  const label = text.addComponent(SDFLabel);
  label.string = '一二';
  label.setOutline(Color.BLACK, 2);
  // No frame is stepped in this test, so the layout is forced before the label's texture is looked
  // for.
  label.forceLayout();
  shape.setSize(10, 10);
  shape.addComponent(Graph);
  const page = fonts.get('text')!.getTexture(0)!.texture;
  // The label hangs below the picture, so its font page comes second; the shape adds no entry.
  expect(mmultex.getAllNodeTexture(root).map(({ uid }) => uid)).toEqual([texture.source.uid, page.source.uid]);
  root.destroy();
  fonts.clear();
});
