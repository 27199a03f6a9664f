/*
 * Drives the hero filter inside a running shell: taps on camp tabs and faction rows, limits on
 * factions and heroes, and the order of the result. Each test gets a new world and two new views
 * on the stage, held in shared variables that the helpers read, so a filter has to be opened
 * before a tap can reach it. Heroes are compared by their index in `heroes`, where 0 is the
 * strongest, so a plain ascending list means correct sorting.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { mlang } from '#src/framework';
import { mcommonConst } from '#src/game/config/CommonConst';
import { RoleCfg } from '#src/game/features/knight/RoleCfg';
import { CommonFilterRole } from '#src/game/lineup/CommonFilterRole';
import type { RoleInfo } from '#src/game/player/RoleInfo';
import { muser } from '#src/game/player/UserData';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import { CompFilterFactionGui, CompFilterHeadGui } from '#src/gen/gui/Common';
import type { FightFormation } from '#src/gen/messages';
import { UiRoot } from '#src/uikit';
import { giveHeroes } from '#test/fights/lineupEditor';
import { openShell } from '#test/shellWorld';
import type { World } from '#test/world';

const { ROLE_CAMPID, FORMATION_FID } = mcommonConst;

let world: World;
let heroes: string[];
let view: CompFilterFactionGui;
let heads: CompFilterHeadGui;
beforeEach(async () => {
  world = await openShell();
  heroes = giveHeroes();
  view = UiRoot.inst.addChild(CompFilterFactionGui.createInstance());
  heads = UiRoot.inst.addChild(CompFilterHeadGui.createInstance());
  heads.y = 300;
});
afterEach(() => {
  world.close();
  vi.restoreAllMocks();
});

/**
 * The heroes go in weakest first, so the ascending order expected below can only come from the
 * filter's own sort.
 */
const open = (inFormation = false) =>
  new CommonFilterRole<RoleInfo>(view, heads, muser.myData.roleInfoList.reverse(), true, false, inFormation);
const shown = (filter: CommonFilterRole) => filter.getRoleList().map(role => heroes.indexOf(role.roleUId));
/**
 * A uid is one leading character followed by the config id, hence the slice before the lookup.
 */
const campOf = (hero: number) => RoleCfg.getRoleFactionByRoleId(Number(heroes[hero]!.slice(1)))!.CampID;
/**
 * The camp id doubles as the tab's child index, which holds because the tabs stand in the order of
 * the ids.
 */
const tap = (camp: number) => world.tap(view.m_listCamp.getChildAt(camp)!);

test('camps and factions show their heroes, the strongest first', async () => {
  const filter = open();
  const all = heroes.map((_, i) => i);
  // Constant as long as the heads move down by exactly what the faction row grows.
  const gap = () => heads.m_listHead.y - view.m_listFaction.height;
  const folded = gap();
  expect([shown(filter), heads.m_headHasRole.selectedPage, view.m_hasFaction.selectedPage]).toEqual([all, 'yes', 'no']);
  // The list is virtual: it builds cells for the heroes in view, not for all of them.
  expect(heads.m_listHead.numChildren).toBeLessThan(heroes.length);

  tap(ROLE_CAMPID.EVIL);
  // Longer than the 0.2 seconds of the unfolding, so the heights are final when compared.
  await world.run(0.3);
  expect([shown(filter), view.m_hasFaction.selectedPage]).toEqual([
    all.filter(hero => campOf(hero) === ROLE_CAMPID.EVIL),
    'yes',
  ]);
  expect(gap()).toBe(folded); // the heads have made room
  const factions = RoleCfg.getCamp(ROLE_CAMPID.EVIL)!;
  expect(view.m_listFaction.children.map(item => item.text)).toEqual(factions.map(row => row.FactionsName));

  world.tap(view.m_listFaction.getChildAt(1)!);
  expect(new Set(filter.getRoleList().map(role => RoleCfg.getRole(role.roleId)!.FactionID))).toEqual(
    new Set([factions[1]!.FactionsID]),
  );
  // The camp is already selected, but with a faction chosen a second tap returns to the whole
  // camp.
  tap(ROLE_CAMPID.EVIL);
  expect(shown(filter)).toEqual(all.filter(hero => campOf(hero) === ROLE_CAMPID.EVIL));
  tap(ROLE_CAMPID.ALL);
  expect(shown(filter)).toEqual(all);
});

test('a limit on factions refuses other camps', () => {
  const toast = vi.spyOn(mpopupUtil, 'toast').mockReturnValue();
  const filter = open();
  filter.setLimitFactions([1, 2]);
  const factions = () => new Set(filter.getRoleList().map(role => RoleCfg.getRole(role.roleId)!.FactionID));
  expect(factions()).toEqual(new Set([1, 2]));
  tap(ROLE_CAMPID.EVIL);
  expect([
    toast.mock.calls,
    view.m_listCamp.selectedIndex,
    view.m_listCamp.children.map(tab => (tab as unknown as { selected: boolean }).selected),
  ]).toEqual([[[mlang.text('ROLE_FILTER').LIMIT_TIP]], 0, [true, false, false, false, false]]);
  tap(ROLE_CAMPID.HONEST);
  expect([factions(), view.m_listFaction.numItems]).toEqual([new Set([1, 2]), 2]);
  // Lifting the limit does not bring back the heroes it removed; the full list has to be set
  // again. The selected camp survives that, so the 4 factions are those of HONEST.
  filter.setLimitFactions();
  filter.setRoleList(muser.myData.roleInfoList);
  expect(factions().size).toBe(4);
});

test('a limit on heroes may leave nobody', () => {
  const filter = open();
  filter.setLimitRoles([]);
  expect([shown(filter), heads.m_headHasRole.selectedPage, heads.m_empty.m_rich.text]).toEqual([
    [],
    'no',
    mlang.text('BATTLE').EMPTY,
  ]);
  filter.setLimitRoles();
  filter.setRoleList(muser.myData.roleInfoList);
  expect(shown(filter)).toHaveLength(heroes.length);
});

test('heroes of the story line-up come first where wanted', () => {
  // Hero 20 takes position 1 and hero 9 position 2, yet 9 is expected first: strength decides
  // within the line-up too.
  const posList = [20, 9].map((hero, i) => ({ pos: i + 1, roleUId: heroes[hero]! }));
  muser.myData.setFormation({
    id: FORMATION_FID.TRAVEL,
    subId: 3,
    teamCount: 1,
    teamList: [{ posList }],
  } as FightFormation);
  expect(shown(open(true)).slice(0, 4)).toEqual([9, 20, 0, 1]);
});
