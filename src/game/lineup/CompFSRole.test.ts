/*
 * Drives the line-up editor as a player would, with fingers and taps in a shell world, and
 * compares the heroes on the cards, the teams as the server would get them, and the heads in the
 * list. Heroes are named by number, 0 being the strongest, and places count from 1. Time is moved
 * on with world.run, so a hold or a motion has to be waited out before the next step or
 * measurement.
 */
import { afterEach, beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { engine, type Point } from '#src/engine';
import { mlang, mmodule, mtrace } from '#src/framework';
import { ModuleName } from '#src/game/config/ModuleName';
import { GuideLogic } from '#src/game/features/guide/GuideLogic';
import { RoleCfg } from '#src/game/features/knight/RoleCfg';
import type { CompFSRole } from '#src/game/lineup/CompFSRole';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import { UiRoot } from '#src/uikit';
import { giveHeroes, openEditor } from '#test/fights/lineupEditor';
import { openShell } from '#test/shellWorld';
import type { World } from '#test/world';

/**
 * Seconds a finger rests before its move carries a card.
 */
const HOLD = 0.2;
const MOTION = 0.3;

let world: World;
/** Unique ids, the strongest first. */
let heroes: string[];
let toasts: string[];
beforeEach(async () => {
  world = await openShell();
  heroes = giveHeroes();
  toasts = [];
  vi.spyOn(mpopupUtil, 'toast').mockImplementation(toast => void toasts.push(String(toast)));
});
afterEach(() => {
  world.close();
  vi.restoreAllMocks();
});

/**
 * One number for each card in order of place; -1 is an empty place.
 */
const shown = (editor: CompFSRole) => editor.mCards.map(card => heroes.indexOf(card.roleInfo?.roleUId ?? ''));
/**
 * From place to hero, read from what getSelRolePosMap returns and not from the cards, so a test
 * sees when the two drift apart.
 */
const team = (editor: CompFSRole, index = 0) =>
  Object.fromEntries(
    editor.getSelRolePosMap()[index]!.posList.map(({ pos, roleUId }) => [pos, heroes.indexOf(roleUId)]),
  );
const place = (editor: CompFSRole, slot: number): Point => editor.mCards[slot - 1]!.middle;
const cellOf = (editor: CompFSRole, hero: number) =>
  editor.oFilterRole.getCellByData(heroes[hero]!)! as unknown as {
    m_maskState: { selectedPage: string };
    m_ctrlTeam: { selectedPage: string };
  };
const pick = (...numbers: number[]) => numbers.map(n => heroes[n]!);

/** One finger: each step is a place, or seconds to wait. */
async function drag(steps: (Point | number)[], id = 1): Promise<void> {
  // Places and the input count y from opposite ends, so each y is turned over: a place at 400 goes
  // in as height - 400.
  const height = engine.screen.size.height;
  const [first, ...rest] = steps as [Point, ...(Point | number)[]];
  let last = first;
  engine.input.begin(id, first.x, height - first.y);
  for (const step of rest) {
    if (typeof step === 'number') await world.run(step);
    else engine.input.move(id, step.x, height - (last = step).y);
  }
  engine.input.end(id, last.x, height - last.y);
}

test('a tap on a hero takes him to the first free place, and back', () => {
  const editor = openEditor(pick(0, 1));
  world.tap(cellOf(editor, 2) as never);
  expect([shown(editor), cellOf(editor, 2).m_maskState.selectedPage, team(editor)]).toEqual([
    [0, 1, 2, -1, -1, -1, -1],
    'yes',
    { 1: 0, 2: 1, 3: 2 },
  ]);
  // Taking off hero 0 leaves a gap at place 1, and the others do not move up. The next hero fills
  // that gap before place 4.
  world.tap(cellOf(editor, 0) as never);
  expect([shown(editor), cellOf(editor, 0).m_maskState.selectedPage, team(editor)]).toEqual([
    [-1, 1, 2, -1, -1, -1, -1],
    'no',
    { 2: 1, 3: 2 },
  ]);
  world.tap(cellOf(editor, 4) as never);
  expect(team(editor)).toEqual({ 1: 4, 2: 1, 3: 2 });
});

test('a hero held for a second tells about himself, and is not placed', async () => {
  const open = vi.spyOn(mmodule, 'showGuiModule').mockReturnValue();
  const editor = openEditor([]);
  const cell = editor.oFilterRole.getCellByData(heroes[3]!)!;
  // Longer than the long press needs. Lifting the finger afterwards must not count as a tap, which
  // would place him.
  await drag([cell.localToGlobal(60, 60), 1.2]);
  expect([open.mock.calls, shown(editor)]).toEqual([
    [[ModuleName.KnightDetailModule, { roleUId: heroes[3], noArrow: true }]],
    Array(7).fill(-1),
  ]);
});

test('a full team and heroes of other teams are refused', () => {
  const editor = openEditor(pick(0, 1, 2, 3), pick(4, 5));
  const { QUEUE_FULL } = mlang.text('BATTLE');
  editor.clickHeadByRoleInfo(editor.getRoleByRoleUId(heroes[4]!)!);
  expect(toasts.splice(0)).toEqual([mlang.text('ROLE_FILTER').IN_OTHER_TEAM]);
  // Now the team is full. Hero 4 of the other team and free hero 6 get the same answer, because
  // room is checked first.
  editor.setMaxRoleNum(4);
  for (const hero of [4, 6]) editor.clickHeadByRoleInfo(editor.getRoleByRoleUId(heroes[hero]!)!);
  expect([toasts, shown(editor).filter(n => n >= 0).length]).toEqual([[QUEUE_FULL, QUEUE_FULL], 4]);
});

test('a card is carried to another place, to an empty one, and to the list', async () => {
  const editor = openEditor(pick(0, 1, 2));
  const [one, two, five] = [1, 2, 5].map(slot => place(editor, slot)) as [Point, Point, Point];
  await drag([one, HOLD, { x: 375, y: 400 }, two, 0.1]);
  expect([shown(editor), team(editor)]).toEqual([[1, 0, 2, -1, -1, -1, -1], { 1: 1, 2: 0, 3: 2 }]);
  await world.run(MOTION);
  expect([place(editor, 1), place(editor, 2)]).toEqual([one, two]);
  await drag([two, HOLD, five]);
  expect([shown(editor), team(editor)]).toEqual([[1, -1, 2, -1, 0, -1, -1], { 1: 1, 5: 0, 3: 2 }]);
  // This point lies in the hero list, where a dropped card gives up its hero.
  await drag([one, HOLD, { x: 375, y: 950 }]);
  expect([shown(editor), team(editor)]).toEqual([[-1, -1, 2, -1, 0, -1, -1], { 5: 0, 3: 2 }]);
});

test('a card dropped anywhere else returns', async () => {
  const editor = openEditor(pick(0));
  const home = place(editor, 1);
  const [card] = editor.mCards;
  const { m_compMove } = editor.mUi;
  // The finger leaves the screen on the left at x -20, yet the carried copy stops at the edge, as
  // copy.x shows.
  await drag([home, HOLD, { x: -20, y: 250 }, 0.1]);
  expect([shown(editor)[0], card!.card.layer1.alpha, m_compMove.visible]).toEqual([0, 1, false]);
  const copy = m_compMove.m_cardTmp.rectTo(m_compMove);
  expect(copy.x).toBeCloseTo(0);
  // Nothing sets the health outside a fight.
  expect([card!.card.m_progressHp.value, m_compMove.m_cardTmp.m_progressHp.value]).toEqual([100, 100]);
  await world.run(MOTION);
  expect(place(editor, 1)).toEqual(home);
});

test('without a move, a touch takes the hero off, however long; fingers may tremble', async () => {
  const editor = openEditor(pick(0, 1, 2));
  const alphas: number[] = [];
  const { setAlpha } = editor.mCards[0]!;
  editor.mCards[0]!.setAlpha = alpha => (alphas.push(alpha), setAlpha.call(editor.mCards[0], alpha));
  await drag([place(editor, 1), 0.04]);
  await drag([place(editor, 2), 1]);
  const { x, y } = place(editor, 3);
  // A shift of 3 by 4 is a distance of 5, which still counts as a touch.
  await drag([{ x, y }, HOLD, { x: x + 3, y: y - 4 }]);
  expect([shown(editor), alphas.includes(0)]).toEqual([Array(7).fill(-1), false]);
});

test('one finger at a time carries a card, and others do not disturb it', async () => {
  const editor = openEditor(pick(0, 1, 2));
  const height = engine.screen.size.height;
  const [one, two, six] = [1, 2, 6].map(slot => place(editor, slot)) as [Point, Point, Point];
  engine.input.begin(1, one.x, height - one.y);
  await world.run(HOLD);
  // While finger 1 holds card 1, a second finger makes a whole drag from place 2 to 6, and nothing
  // may change.
  await drag([two, HOLD, six], 2);
  expect(shown(editor)).toEqual([0, 1, 2, -1, -1, -1, -1]);
  engine.input.move(1, six.x, height - six.y);
  engine.input.end(1, six.x, height - six.y);
  expect(shown(editor)).toEqual([-1, 1, 2, -1, -1, 0, -1]);
  expect(editor.mCards.map(card => card.card.layer1.alpha)).toEqual(Array(7).fill(1));
});

test('only the place under the finger stands out', async () => {
  const editor = openEditor(pick(0));
  const height = engine.screen.size.height;
  // The third layer rests at a scale of 0.9, so 1 means at rest and 1.2 the place under the
  // finger.
  const scales = () => editor.mCards.map(card => Math.round((card.card.layer3.scaleX / 0.9) * 100) / 100);
  const { x, y } = place(editor, 1);
  engine.input.begin(1, x, height - y);
  await world.run(HOLD);
  for (const [slot, seen] of [
    [2, [1, 1.2, 1, 1, 1, 1, 1]],
    [6, [1, 1, 1, 1, 1, 1.2, 1]],
  ] as const) {
    engine.input.move(1, place(editor, slot).x, height - place(editor, slot).y);
    await world.run(MOTION);
    expect(scales()).toEqual(seen);
  }
  engine.input.end(1, 0, height);
  await world.run(MOTION);
  expect(scales()).toEqual(Array(7).fill(1));
});

test('all at once: the strongest, those who shield the others in front', () => {
  // Hero 30 is already in the team and has to give way to stronger ones. Hero 0 belongs to the
  // second team and may not be taken, so heroes 1 to 7 come.
  const editor = openEditor(pick(30), pick(0));
  editor.onClickFactioinUp();
  const locations = editor.mCards.map(card => RoleCfg.getRole(card.roleInfo!.roleId)!.RoleLocation);
  expect(shown(editor).toSorted((a, b) => a - b)).toEqual([1, 2, 3, 4, 5, 6, 7]);
  expect(locations).toEqual(locations.toSorted((a, b) => a - b));
  expect(team(editor)).toEqual(Object.fromEntries(shown(editor).map((hero, i) => [i + 1, hero])));
  editor.onClickFactionDown();
  expect([shown(editor), team(editor), team(editor, 1)]).toEqual([Array(7).fill(-1), {}, { 1: 0 }]);
  // An empty list allows nobody. The fill then has fewer heroes than the minimum and reports that
  // instead of placing.
  editor.setLimitRoles([]);
  editor.onClickFactioinUp();
  expect(shown(editor)).toEqual(Array(7).fill(-1));
  expect(mtrace.takeFaults().join()).toContain('queue list lenght must >= min role num');
});

test("a hero grows on his card, but a mode's own heroes do not grow with the player's", () => {
  const editor = openEditor(pick(0));
  const [card] = editor.mCards;
  const { roleUId, level } = card!.roleInfo!;
  const grow = (by: number) => editor.updateRoleInfo({ ...card!.roleInfo!, level: level + by });
  grow(1);
  expect(card!.roleInfo!.level).toBe(level + 1);
  editor.setRoles({ [roleUId]: card!.roleInfo! });
  // From here on the player's changes are ignored, so the level stays one up, not two.
  grow(2);
  expect(card!.roleInfo!.level).toBe(level + 1);
});

test('another team comes onto the cards, and heads tell who stands where', () => {
  const editor = openEditor(pick(0, 1), pick(2));
  const tabs = editor.mUi.m_team.m_list;
  const states = () =>
    [0, 2].map(hero => [cellOf(editor, hero).m_maskState.selectedPage, cellOf(editor, hero).m_ctrlTeam.selectedPage]);
  // Hero 0 is in the chosen team, so his head is masked; hero 2 is in the other, so his shows a
  // team. After the switch the two change over.
  expect([tabs.children.map(tab => tab.text), states()]).toEqual([
    ['1', '2', 'a'],
    [
      ['yes', 'no'],
      ['no', 'yes'],
    ],
  ]);
  world.tap(tabs.getChildAt(1)!);
  expect([shown(editor), states()]).toEqual([
    [2, -1, -1, -1, -1, -1, -1],
    [
      ['no', 'yes'],
      ['yes', 'no'],
    ],
  ]);
  const order = vi.spyOn(editor.oTeamModel, 'onClickChangeTeamOrder');
  // The last tab is a button, not a team: it asks for the order, and the selection stays on index
  // 1.
  world.tap(tabs.getChildAt(2)!);
  expect([order.mock.calls.length, editor.oTeamModel.selTeamIdx, tabs.selectedIndex]).toEqual([1, 1, 1]);
});

test('while the guide teaches to drag, nobody leaves, and the move takes it on', async () => {
  const guide = GuideLogic.instance as unknown as Record<string, unknown>;
  // The guide's fields are set directly, which makes isRoleCanLeave refuse until the taught move
  // is made.
  Object.assign(guide, { _guideId: 4, _posIdArr: [703, 1] });
  // The guide is one instance that outlives the test, so it is reset even on failure.
  onTestFinished(() => GuideLogic.instance.initGuideData());
  const editor = openEditor(pick(0, 1));
  // Three ways to remove a hero are tried: a touch, a drag to the list, and clearing all. None may
  // work.
  await drag([place(editor, 1), 0.04]);
  await drag([place(editor, 1), HOLD, { x: 375, y: 950 }]);
  editor.onClickFactionDown();
  editor.onClickFactioinUp();
  const all = shown(editor);
  expect([all.slice(0, 2), new Set(all).size]).toEqual([[0, 1], 7]);
  editor.swapMyCards(0, 1);
  expect(GuideLogic.instance.isRoleCanLeave()).toBe(false);
  // The swap from index 1 to 2 is the one the guide waits for; 0 to 1 was not.
  editor.swapMyCards(1, 2);
  expect(GuideLogic.instance.isRoleCanLeave()).toBe(true);
});

test('a closed screen leaves nothing behind', async () => {
  const editor = openEditor(pick(0, 1));
  const { x, y } = place(editor, 1);
  // The finger is still down and cards are changing places when the screen goes. A second of
  // running and the late lift would bring out anything still attached.
  engine.input.begin(1, x, engine.screen.size.height - y);
  editor.swapMyCards(0, 1);
  editor.dispose();
  UiRoot.inst.removeChild(editor.mUi, true);
  await world.run(1);
  engine.input.end(1);
  expect(world.faults).toEqual([]);
});
