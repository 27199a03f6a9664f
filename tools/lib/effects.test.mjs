// Effects as the kit bakes them, read by the engine's own player.
import { expect, test } from 'vitest';
import { PER_BONE, Rig } from '#src/engine/skeleton/Rig';
import { burst, event, group, held, into, loop, rays, slot, sprite, wave } from '../../art/lib/effects.mjs';
import { bake } from '../../art/lib/effects/bake.mjs';
import { svg } from '../../art/lib/svg.mjs';

const [A, B] = ['a', 'b'].map(name => svg(10, 10, `<g id="${name}"/>`));

/** Gives what is seen at a moment, from back to front. */
function player(animations) {
  const { skeleton, pictures } = bake(animations);
  const frames = Object.fromEntries(Object.entries(pictures).map(([name, { drawing }]) => [name, { drawing }]));
  const rig = Rig.of({ json: JSON.parse(JSON.stringify(skeleton)), frames });
  const seen = (name, time) => {
    // Each moment starts from fresh copies of the rest pose, since the read writes into them;
    // without the copies one moment would leak into the next.
    const [pose, plates] = [rig.rest.slice(), rig.restPlates.slice()];
    rig.read(rig.animations.get(name), time, pose, plates);
    return plates.flatMap((plate, i) => {
      const [x, y, angle, scale] = pose.subarray(rig.slotBones[i] * PER_BONE);
      // Behind the numbers of all bones the pose holds one alpha for each slot. A slot with no
      // plate or an alpha of 0 counts as unseen.
      const alpha = pose[rig.parents.length * PER_BONE + i];
      return plate && alpha
        ? [{ drawing: plate.frame.drawing, slot: skeleton.slots[i].name, x, y, angle, scale, alpha }]
        : [];
    });
  };
  return { seen, skeleton };
}

test('layers come and go at their times and in their order, whatever other animations use the slots', () => {
  const { seen, skeleton } = player({
    one: [
      sprite(A, { seconds: 1, y: [0, 100], angle: 30, ease: 'linear' }),
      group({ at: 0.5 }, sprite(B, { seconds: 1, stay: true }), event(0.25, 'hit')),
    ],
    two: loop(1, sprite(B, { light: true }), sprite(A)),
  });
  const drawings = (name, time) => seen(name, time).map(one => one.drawing);
  // A lasts from 0 to 1. The group moves B to 0.5 through 1.5, where `stay` keeps it in sight on
  // the last frame.
  expect([0.25, 0.75, 1.5].map(time => drawings('one', time))).toEqual([[A], [A, B], [B]]);
  expect(drawings('two', 0.5)).toEqual([B, A]);
  // In the file, y runs up and angles are counter-clockwise.
  expect(seen('one', 0.25)[0]).toMatchObject({ y: expect.closeTo(-25, 0), angle: -30 });
  expect(skeleton.animations.one).toMatchObject({ seconds: 1.5, events: [[0.75, 'hit']] });
});

test('an entrance ends on the first frame of its loop, with one slot for code in both, and leaves nothing else', () => {
  const heading = group({ y: 40, seconds: 1, stay: true }, slot('words', { scale: [3, 1] }), burst());
  const light = loop(4, rays(), sprite(A, { x: wave(0, 50, 1, 0.25) }));
  const { seen, skeleton } = player({ start: [into(light), heading], idle: [light, held(heading)] });
  // Slot names are left out, and angles a multiple of 60 apart count as equal. 360 is added first
  // because % keeps a minus sign: -30 becomes 330, then 30.
  const rounded = list =>
    list.map(({ drawing, x, y, angle, scale, alpha }) => [drawing, x, y, (angle + 360) % 60, scale, alpha]);
  expect(rounded(seen('start', 1))).toEqual(rounded(seen('idle', 0)));
  // The last one seen is the frontmost. The burst comes after the words in the group, so it would
  // stand here if it were still seen.
  expect(seen('idle', 2).at(-1)).toMatchObject({ slot: 'words', y: -40, scale: 1 });
  expect(skeleton.slots.filter(one => one.name === 'words')).toHaveLength(1);
});

// Each recipe is wrapped in a function so that it throws inside the expectation and not while this
// list is built.
test.each([
  [() => bake({ play: rays() }), 'has no length'],
  [() => burst({ colour: 'red' }), 'no option colour'],
  [() => burst({ color: 'rouge' }), 'no colour rouge'],
])('a mistake in a recipe is named: %#', (make, message) => expect(make).toThrow(message));
