/*
 * Runs the same three steps on one virtual list, with many rows and with few, and compares the
 * medians. A list that only works on the rows in view should come out near 1. The engine, the root
 * and a small package are set up for this and taken down afterwards. Within a round the order of
 * the steps counts: the first sets the number of rows that the other two work with.
 */
import { engine } from '#src/engine';
import { type ChildData, UiList, UiPackage, UiRoot } from '#src/uikit';
import type { Row } from './Row';

const LONG = 10000;
const SHORT = 100;
const ROUNDS = 200;

/** What a long virtual list costs, as a multiple of the same work on a short one, measured in turns. Needs no page. */
export async function measure(): Promise<Row[]> {
  let root!: UiRoot;
  // The callback has to fill `root` before `start` returns, as the list is added to it below.
  engine.start(() => (root = new UiRoot()));
  const children: ChildData[] = [
    { kind: 'text', name: 'title', w: 200, h: 30, text: '' },
    { kind: 'component', src: 'ui://Bench/Cell', x: 220 },
  ];
  UiPackage.add({
    id: 'benchben',
    name: 'Bench',
    items: [
      { id: 'row', name: 'Row', component: { w: 300, h: 80, children } },
      { id: 'cell', name: 'Cell', component: { w: 80, h: 80, children: [{ kind: 'text', w: 80, h: 30 }] } },
    ],
  });
  const list = root.addChild(new UiList());
  list.setSize(300, 800);
  list.arrange({ item: 'ui://Bench/Row' });
  list.setVirtual();
  list.itemRenderer = (index, row) => (row.tag = index);

  const steps: Record<string, (items: number) => void> = {
    'set the count': items => (list.numItems = items),
    // Goes through 172 positions, up to 5985. A hundred rows of 80 are 8000 high, of which 800 are
    // in view, so the short list can follow as far as the long one.
    scroll: () => {
      for (let y = 0; y < 6000; y += 35) list.scrollPane.posY = y;
    },
    reset: () => list.reset(),
  };
  const times = new Map<string, number[]>();
  // Even rounds are short and odd ones long, which gives each length 200 times for each step.
  for (let round = 0; round < ROUNDS * 2; round++) {
    const items = round % 2 ? LONG : SHORT;
    for (const [name, step] of Object.entries(steps)) {
      const start = performance.now();
      step(items);
      const key = `${name} ${items}`;
      times.set(key, [...(times.get(key) ?? []), performance.now() - start]);
    }
  }
  root.dispose();
  UiPackage.remove('Bench');
  engine.stop();
  // Index 100 of 200 sorted times is the upper of the middle two. Medians of 0.11 and 0.1 ms make
  // about 1.1, within the limit.
  const median = (key: string) => times.get(key)!.sort((a, b) => a - b)[ROUNDS / 2]!;
  return Object.keys(steps).map(name => ({
    name: `list of ${LONG} rows against ${SHORT}: ${name}`,
    value: median(`${name} ${LONG}`) / median(`${name} ${SHORT}`),
    unit: 'x',
    limit: 1.2,
  }));
}
