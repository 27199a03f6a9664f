/*
 * Plays the guide's overlays in a running game and checks, after set spans of game time, whether
 * the panel is still up and how often its callback has run. Each test starts its own 'veteran'
 * game, opens something, advances the clock with game.run and then reads the result. The waits lie
 * on both sides of the expected closing, so a changed animation or fade length can fail a test.
 */
import { expect, test, vi } from 'vitest';
import { engine, FVideo, SceneNode, VideoClip } from '#src/engine';
import { mload } from '#src/framework';
import { ModuleName } from '#src/game/config/ModuleName';
import { CompVideo } from '#src/game/features/guide/CompVideo';
import { muiUtil } from '#src/game/shell/UIUtil';
import { type UiComponent, UiRoot } from '#src/uikit';
import { PlayedGame } from '#test/playedGame';

const { AnimationModule, TypeWriterModule } = ModuleName;

test('animations play in a row and end once; one that cannot be loaded ends too', async () => {
  const game = await PlayedGame.as('veteran');
  const complete = vi.fn();
  muiUtil.showSpine('Guide', 'skeleton', ['hand_texiao', 'jiantou'], undefined, complete);
  await game.run(2.5);
  expect([game.screens.includes(AnimationModule), complete.mock.calls.length]).toEqual([true, 0]);
  const figure = game.find<UiComponent>(AnimationModule).container.children.find(({ name }) => name === 'spine');
  // AnimationModule sets the figure at half the panel's width and minus half its height, so its
  // origin must land in the middle.
  expect(figure?.toWorld(0, 0)).toEqual({ x: 375, y: 667 });
  await game.run(1);
  expect([game.screens.includes(AnimationModule), complete.mock.calls.length]).toEqual([false, 1]);

  // The same mock is passed again, so its count goes on from 1 to 2.
  muiUtil.showSpine('Guide', 'nothing', 'play1', undefined, complete);
  await game.run(1);
  expect([game.screens.includes(AnimationModule), complete.mock.calls.length]).toEqual([false, 2]);
  expect(game.takeFaults().join()).toContain('nothing');
});

test('a typed text that waits for a tap fades by itself once a tap has cut the typing short', async () => {
  const game = await PlayedGame.as('veteran');
  const data = { str: '半山上有家客栈，屋顶漏雨。', autoHide: false, showArrow: true };
  await game.open(TypeWriterModule, data);
  await game.run(8);
  await game.tap(TypeWriterModule, 1);
  expect(game.screens).not.toContain(TypeWriterModule);

  await game.open(TypeWriterModule, data);
  // This tap comes while the text is still being typed, so it only completes the string; no second
  // tap follows before the panel goes.
  await game.tap(TypeWriterModule, 2.5);
  expect(game.texts(TypeWriterModule)).toContain(data.str);
  await game.run(1.5);
  expect(game.screens).not.toContain(TypeWriterModule);
});

test('a film on a node hides the screens until it ends', async () => {
  const game = await PlayedGame.as('veteran');
  let clip: VideoClip | null = null;
  mload.checkBundleLoadBeforeLoad('Comics', 'video/fistVideo', VideoClip, true, loaded => (clip = loaded));
  await game.until('the clip', () => clip);
  const node = new SceneNode('film');
  engine.root!.addChild(node);
  node.addComponent(FVideo);
  const done = vi.fn();
  node.addComponent(CompVideo).playVideo(clip, false, true, done);
  await game.run(1);
  expect(UiRoot.inst.drawn).toBe(false);
  await game.run(2);
  expect([UiRoot.inst.drawn, node.active, done.mock.calls.length]).toEqual([true, false, 1]);
  // The node hangs on the engine root and the film only deactivates it, so the test destroys it.
  node.destroy();
});
