/*
 * Checks the bonus list of a line-up by working a whole editor in a shell world and reading which
 * bonuses are listed and what was toasted. Before each test the bonus table is replaced by three
 * small rows, heroes are given out and toasts are caught in an array. The last test compares the
 * bonus table on disk with the icon package instead.
 */
import { readFileSync } from 'node:fs';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { mmodule } from '#src/framework';
import { ModuleName } from '#src/game/config/ModuleName';
import { RoleCfg } from '#src/game/features/knight/RoleCfg';
import type { CompFSRole } from '#src/game/lineup/CompFSRole';
import { muser } from '#src/game/player/UserData';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import { useTables } from '#test/config';
import { giveHeroes, loadTeams, openEditor } from '#test/fights/lineupEditor';
import { openShell } from '#test/shellWorld';
import type { World } from '#test/world';
import { LONER_MARKS, MARK_PICTURE, MARKS } from './factionBonuses';

const LONERS = 13;

let world: World;
let toasts: string[];
beforeEach(async () => {
  world = await openShell();
  const bonus = (id: number, factionId: number, num: number) => ({
    FactionsAttributeID: id,
    FactionsID: factionId,
    FactionsName: `F${factionId}`,
    Num: num,
    PositionAttribute1: '503_60',
  });
  // Must come before an editor is opened, because the model reads the bonuses as it is built.
  // Factions 1 and 2 want three heroes, the loners two; the keys 1, 2 and 3 are what `shown` gives
  // back.
  useTables({ role_factionsattribute: [bonus(1, 1, 3), bonus(2, 2, 3), bonus(3, LONERS, 2)] });
  giveHeroes();
  toasts = [];
  vi.spyOn(mpopupUtil, 'toast').mockImplementation(toast => void toasts.push(String(toast)));
});
afterEach(() => {
  world.close();
  vi.restoreAllMocks();
});

const of = (faction: number) =>
  muser.myData.roleInfoList.filter(role => RoleCfg.getRole(role.roleId)!.FactionID === faction);
const uids = (faction: number, count: number) =>
  of(faction)
    .slice(0, count)
    .map(role => role.roleUId);
const shown = (editor: CompFSRole) => editor.oFacModel.factionListData.map(Number);

test('a bonus is told when it is won, not when the editor opens with it', () => {
  const [last] = uids(1, 3).slice(-1);
  const editor = openEditor([...uids(1, 3), ...uids(2, 1)]);
  expect([shown(editor), toasts]).toEqual([[1, 2], []]);
  // With two of three left the bonus is lost and forgotten, so the hero's return wins it anew.
  editor.roleLeaveByRoleUId(last!);
  editor.roleToQueue(muser.myData.getRoleInfoByRoleUId(last!)!);
  expect(toasts).toEqual(['(F1)同门并肩，防御<color=#94eb80>+60</color>']);
  // Loading counts as opening: both bonuses are active at once, the loners' first, and the toast
  // count stays at one.
  loadTeams(editor, [...uids(2, 3), ...uids(LONERS, 2)]);
  expect([shown(editor), toasts.length]).toEqual([[3, 2], 1]);
});

test('an automatic fill tells only the bonuses that it has won, once', () => {
  const editor = openEditor(uids(1, 3));
  const result = () => editor.oFacModel.factionListData.length;
  editor.onClickFactioinUp();
  const first = [...toasts];
  expect(new Set(first).size).toBe(first.length);
  expect(first.join()).not.toContain('(F1)');
  const count = result();
  // A second fill chooses the same heroes, so nothing is won again.
  editor.onClickFactioinUp();
  expect([toasts, result()]).toEqual([first, count]);
});

test('loners count only in their exact number, come first, and are told once until all have left', () => {
  const loners = of(LONERS);
  const editor = openEditor([...uids(1, 2)]);
  const add = (n: number) => editor.roleToQueue(loners[n]!);
  add(0);
  expect(shown(editor)).toEqual([1]);
  add(1);
  expect([shown(editor), toasts.length]).toEqual([[3, 1], 1]);
  // A third loner passes the exact number two, so the bonus leaves the list. It comes back when he
  // goes, but untold, because the model remembers two loners.
  add(2);
  expect(shown(editor)).toEqual([1]);
  editor.roleLeaveByRoleUId(loners[2]!.roleUId);
  expect([shown(editor), toasts.length]).toEqual([[3, 1], 1]);
  // An empty line-up wipes that memory, so the next two loners are told again.
  editor.onClickFactionDown();
  expect(editor.mUi.m_compFSFac.m_hasFaction.selectedPage).toBe('no');
  add(0);
  add(1);
  expect(toasts).toHaveLength(2);
});

test('marks light up one after the other, and a tap opens all bonuses', async () => {
  const open = vi.spyOn(mmodule, 'showGuiModule').mockReturnValue();
  const editor = openEditor(uids(1, 2));
  // Time for the marks' animations to end; then still pictures stand where the lights played. Two
  // heroes of three give two marks.
  await world.run(1);
  const row = editor.mUi.m_compFSFac.m_factionList.getChildAt(0) as unknown as Record<string, { visible: boolean }>;
  expect([0, 1, 2, 3].map(i => [row[`m_line${i}`]!.visible, row[`m_lineSp${i}`]!.visible])).toEqual([
    [true, false],
    [true, false],
    [false, false],
    [false, false],
  ]);
  world.tap(editor.mUi.m_compFSFac.m_factionList.getChildAt(0)!);
  // Clearing the cards brings up the page without factions, whose own area opens the same
  // overview.
  editor.onClickFactionDown();
  world.tap(editor.mUi.m_compFSFac.m_noFaction);
  const opened = [ModuleName.BattleFactionAdditionModule, { data: editor.mCards }];
  expect(open.mock.calls).toEqual([opened, opened]);
  expect(world.faults).toEqual([]);
});

test('the ring around a sign has as many arcs as the bonus wants heroes', () => {
  const pictures = readFileSync('assets/Icon/ui/package.xml', 'utf8');
  const rows = JSON.parse(readFileSync('assets/JsonConfig/tables/role_factionsattribute.json', 'utf8')) as {
    FactionsID: number;
    Num: number;
  }[];
  const wrong = rows.filter(({ FactionsID, Num }) => {
    // The ring depends on the kind of bonus alone, so a new Num in the table without a matching
    // picture ends up in `wrong`.
    const { ring } = FactionsID === LONERS ? LONER_MARKS : MARKS;
    return !pictures.includes(`"${MARK_PICTURE}${ring}" look="arcs/${Num}"`);
  });
  expect(wrong).toEqual([]);
});
