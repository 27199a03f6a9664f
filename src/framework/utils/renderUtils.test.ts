import { expect, test } from 'vitest';
import { engine, SceneNode } from '#src/engine';
import { mdragonbone } from '#src/framework/utils/mdragonbone';
import { mscaleEff } from '#src/framework/utils/mscaleEff';

test('hiding a node that is just being shown calls back for the hiding only', () => {
  engine.start(() => {});
  const node = new SceneNode();
  const done: string[] = [];
  mscaleEff.scaleShowNodeEffect(node, () => done.push('shown'));
  engine.frame.step(0.1);
  mscaleEff.scaleHideNodeEffect(node, () => done.push('hidden'));
  expect(node.scaleX).toBe(1);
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
])('a file of version %s can be played: %s', (version, playable) =>
  expect(mdragonbone.compareVersion(version)).toBe(playable),
);

test('plays the first animation there is, and nothing where there is none', () => {
  const played: unknown[] = [];
  const display = {
    armatureName: '',
    playTimes: 2,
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
  expect(played).toEqual(['fan', 'open', 2]);
});
