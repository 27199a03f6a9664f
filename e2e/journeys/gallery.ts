// The gallery fails on each kind of fault, and a picture does not depend on what was taken before it.
import assert from 'node:assert/strict';
import { Studio } from '../gallery/Studio';

/**
 * Each key is a gallery entry and each pattern a fault that the entry must report. The patterns
 * are tried on all errors of the entry joined by line breaks, so their order is free and further
 * errors do no harm; `texts` has to report four faults in one take.
 */
const EXPECTED: Record<string, RegExp[]> = {
  log: [/on purpose/],
  picture: [/ui:\/\/Common\/nothing/],
  figure: [/cannot load Common\/Ani\/nothing/],
  sound: [/cannot load Sound\/nothing/],
  'sound id': [/no sound with the id 987654/],
  animation: [/has no animation nothing/],
  texts: [/value: "共undefined个"/, /value: "NaN%"/, /value: "名号：null"/, /value: "还差\{0\}级"/],
  edge: [/outside the stage: "出了边界"/],
  small: [/smaller than 18 px: "看不清"/],
  request: [/no feature answers packet \d+ \(WS_MSG_WORLD_INFO\)/],
  'ToastModule gone': [/ToastModule is not shown/],
  'MainSceneModule covered': [/MainSceneModule is not shown/],
};

const studio = await Studio.open('galleryFaults');
try {
  const camera = await studio.addCamera();
  // Taken before the faulty entries, to be compared with the take after them. Both must be free of
  // errors, or the comparison would say nothing about a sound entry.
  const first = await camera.take('AlertModule');
  assert.deepEqual(first.errors, []);
  for (const [name, faults] of Object.entries(EXPECTED)) {
    const { errors } = await camera.take(name);
    for (const fault of faults)
      assert.match(errors.join('\n'), fault, `${name}: ${fault} is not among\n${errors.join('\n')}`);
  }
  const again = await camera.take('AlertModule');
  assert.deepEqual(again.errors, []);
  // The files are compared byte for byte, so a single differing pixel left behind by an entry in
  // between is enough to fail.
  assert.ok(first.png!.equals(again.png!), 'the same entry gave another picture');
} finally {
  await studio.close();
}
