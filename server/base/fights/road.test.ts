// How hard the road is, by the server's own fights. `ROAD_FIGHTS=20 npm test -- fights/road` writes the whole table to out/road.txt.
import fs from 'node:fs';
import { afterAll, expect, test } from 'vitest';
import { ATTR } from '#server/base/attributes';
import { roadEnd } from '#server/base/character';
import { fight } from '#server/base/fights/fight';
import { missionSide, type Side } from '#server/base/fights/sides';
import { tables } from '#server/core/Tables';
import { FIGHT_TYPE } from '#src/game/features/battle/FightConst';
import { RoadWalker } from '#test/fights/RoadWalker';

/**
 * Measures win shares by playing the same pairing under many seeds, and checks them against the
 * limits set for different ways of growing. `walk` leads a `RoadWalker` from node to node, and its
 * callbacks call `chance`, which returns the share and also notes it in the shared `rows`. Without
 * `ROAD_FIGHTS` this is 0, which means one player, few fights and no table; with 20, two players,
 * 20 fights a pairing and a table written after the last test.
 */
const FIGHTS = Number(process.env.ROAD_FIGHTS ?? 0);
/** The chance that each player begins with. */
const PLAYERS = FIGHTS ? [1, 2] : [1];
const SAFE_NODES = 3;
const CHAPTER_END = 3;
const WHOLE_TEAM = 7;
/** Missions of the tower, the world map and a maze. */
const ELSEWHERE = [5_000_139, 3_000_116, 4_000_116];

const rows = new Map<number, Record<string, string>>();
afterAll(() => {
  if (!FIGHTS) return;
  fs.mkdirSync('out', { recursive: true });
  fs.writeFileSync(
    'out/road.txt',
    [...rows].map(([id, row]) => `${[id, ...Object.values(row)].join('  ')}\n`).join(''),
  );
});

const powerOf = (side: Side) => side.teams[0]!.reduce((sum, { attrs }) => sum + attrs.get(ATTR.FIGHT)!, 0);
/**
 * The hundreds above 100000 are the node: mission 100312 would give floor(312 / 100) = 3.
 */
const nodeOf = (missionId: number) => tables.row('travel', 'TravelID', Math.floor((missionId - 100_000) / 100));

/** The share of won fights. */
function chance(own: Side, foe: Side, player: string, count = FIGHTS || 5): number {
  // Seeds run from 0 to `count` - 1, so each run of the tests meets the same ones.
  const fights = Array.from({ length: count }, (_, seed) => fight(own, foe, { type: FIGHT_TYPE.EVENT, seed }));
  const won = fights.filter(one => one.won).length / count;
  const row = rows.get(Number(foe.id)) ?? { foe: `foes ${powerOf(foe)}` };
  rows.set(Number(foe.id), row);
  // A later call with the same mission and label overwrites the earlier text, so the table shows
  // the last measurement.
  row[player] = `${player} ${powerOf(own)}: ${Math.round(won * 100)}%`;
  return won;
}

/** Foes of the mission whose shown power is this much. */
function foesWith(missionId: number, power: number): Side {
  const side = missionSide(missionId);
  const scale = power / powerOf(side);
  // Changed in place, which is fine because `missionSide` builds new fighters on each call. Foes
  // of power 20000 wanted at 5000 keep a quarter of each value; the shown power shrinks along with
  // them, so `powerOf` agrees.
  for (const { attrs } of side.teams[0]!)
    for (const id of [ATTR.FIGHT, ATTR.HP, ATTR.ATTACK, ATTR.DEFENCE, ATTR.FORCE])
      attrs.set(id, attrs.get(id)! * scale);
  return side;
}

/** Walks the whole road, growing before each node. */
function walk(walker: RoadWalker, grow: () => void, onFight: (missionId: number) => void): void {
  // Ends only because `passNode` moves the walker on. `grow` runs once before each node, while the
  // second callback uses the walker's plain `grow` in every test that comes through here.
  while (walker.node < roadEnd()) {
    grow();
    walker.passNode(onFight, () => walker.grow());
  }
}

const fightsOfRoad = () =>
  tables.rows('monster_maintrip').map(({ ConfigID }) => tables.where('mission', 'RewardID', ConfigID)[0]!.MissionID);

test('the first nodes cannot be lost, and from the fourth on nobody gets through who never grows', () => {
  const own = new RoadWalker(1).side;
  // The share must be exactly 1 up to node 3 and exactly 0 after it, so a single lucky win fails.
  // The id stands in the pair to show which mission broke the rule.
  for (const id of fightsOfRoad())
    expect([id, chance(own, missionSide(id), 'never grows')]).toEqual([id, Number(nodeOf(id).TravelID <= SAFE_NODES)]);
});

test.each(PLAYERS)('whoever spends what the road gives wins at the first or second try: player %i', seed => {
  const walker = new RoadWalker(seed);
  const equals: Record<string, number[]> = {};
  walk(
    walker,
    () => walker.grow(),
    id => {
      // With five fights this asks for three wins. At a share of 0.6 two defeats in a row have a
      // chance of 0.4 × 0.4 = 0.16.
      expect(chance(walker.side, missionSide(id), `guided ${seed}`), `fight ${id}`).toBeGreaterThanOrEqual(0.6);
      if (nodeOf(id).TravelType !== CHAPTER_END) return;
      for (const mission of [id, ...ELSEWHERE])
        (equals[mission === id ? 'road' : mission] ??= []).push(
          chance(walker.side, foesWith(mission, powerOf(walker.side)), `against its equals ${seed}`, FIGHTS || 12),
        );
    },
  );
  // Only the mean over the chapter ends is bounded: shares of 1, 0.25 and 0.25 pass with 0.5.
  for (const [where, shares] of Object.entries(equals)) {
    const mean = shares.reduce((sum, one) => sum + one, 0) / shares.length;
    expect(mean, where).toBeGreaterThan(0.2);
    expect(mean, where).toBeLessThan(0.8);
  }
});

test('whoever grows only after a defeat is stopped about once a chapter', () => {
  const sections = tables.rows('travelsection').length;
  const stops = PLAYERS.map(seed => {
    const walker = new RoadWalker(seed);
    const chapters: number[] = [];
    while (walker.node < roadEnd()) {
      // Read before `passNode`, which may move the walker into the next chapter.
      const { Section } = tables.row('travel', 'TravelID', walker.node);
      walker.passNode(
        () => {},
        () => {
          chapters.push(Section);
          walker.grow();
        },
      );
    }
    return chapters;
  });
  // At most one chapter may pass without a defeat.
  for (const chapters of stops) expect(new Set(chapters).size).toBeGreaterThanOrEqual(sections - 1);
  // Repeated defeats in a chapter count here: for one player and 10 chapters, 21 stops give 2.1
  // and pass, 23 give 2.3 and fail.
  expect(stops.flat().length / stops.length / sections).toBeLessThan(2.2);
});

// Expects nothing of the shares and only fills the table, so it is skipped when none is written.
test.runIf(FIGHTS)('a player who uses everything', () => {
  const walker = new RoadWalker(1, WHOLE_TEAM);
  walk(
    walker,
    () => walker.growByEverything(),
    id => void chance(walker.side, missionSide(id), 'uses everything'),
  );
});
