// The figures of people as the engine's own player shows them.
import { expect, test } from 'vitest';
import { PER_BONE, Rig } from '#src/engine/skeleton/Rig';
import { figure } from '../../art/lib/figure.mjs';
import { person } from '../../art/lib/people.mjs';
import { table } from '../../art/lib/tables.mjs';

/** What is seen at a share of an animation: the slots with their pictures, places and angles. */
function player(id) {
  const { skeleton, pictures } = figure(person(id));
  const frames = Object.fromEntries(Object.keys(pictures).map(name => [name, { name }]));
  const rig = Rig.of({ json: JSON.parse(JSON.stringify(skeleton)), frames });
  return (animation, share) => {
    const [pose, plates] = [rig.rest.slice(), rig.restPlates.slice()];
    const { seconds } = rig.animations.get(animation);
    rig.read(rig.animations.get(animation), seconds * share, pose, plates);
    return plates.flatMap((plate, i) => {
      const alpha = pose[rig.parents.length * PER_BONE + i];
      if (!plate || !alpha) return [];
      // From the slot's bone up to the root, whose parent is negative, each bone adds its x, y and
      // angle, so a joint turned anywhere along the way shows. Scale is not compared.
      const bones = [];
      for (let bone = rig.slotBones[i]; bone >= 0; bone = rig.parents[bone])
        bones.push(...pose.slice(bone * PER_BONE, bone * PER_BONE + 3).map(Math.round));
      // Joined into text, -0 and 0 are the same, while toEqual would tell them apart as numbers.
      return [{ slot: skeleton.slots[i].name, picture: plate.frame.name, bones: bones.join(' ') }];
    });
  };
}

test('whatever the pose, movements begin in it, blows end in it, and the weapon is in the hand while it is used', () => {
  for (const { DisplayID: id } of table('roledisplay')) {
    const seen = player(id);
    // Equality with this covers the slots seen, their order and their pictures as well as the
    // bones, so a weapon that changes its slot at the start of a blow fails too.
    const pose = seen('idle', 0);
    for (const [animation, share] of [
      ['attack', 0],
      ['attack', 1],
      ['show', 0],
      ['show', 1],
      ['hit', 0],
      ['hit', 1],
      ['die', 0],
    ])
      expect(seen(animation, share), `${id} ${animation} ${share}`).toEqual(pose);
    for (const [animation, share] of [
      ['attack', 0.5],
      ['run', 0],
      ['run', 0.5],
      ['die', 1],
    ]) {
      // Filtered by picture and not by slot: the test fails if the weapon is drawn in another
      // slot, in two at once, or not at all.
      const weapons = seen(animation, share).filter(one => one.picture === 'weapon');
      expect(
        weapons.map(one => one.slot),
        `${id} ${animation} ${share}`,
      ).toEqual(['weapon']);
    }
  }
});

test('heads are at one height, where screens frame them', () => {
  const heights = table('roledisplay').map(({ DisplayID: id }) => {
    const { bones } = figure(person(id)).skeleton;
    // Adds up y from the bone to the root and ignores angles, so this is the height with no bone
    // turned: 60 on 100 on 200 gives 360.
    const heightOf = ({ parent, y }) => y + (parent === undefined ? 0 : heightOf(bones[parent]));
    return heightOf(bones.find(bone => bone.name === 'head'));
  });
  expect(Math.max(...heights) - Math.min(...heights)).toBeLessThan(30);
});
