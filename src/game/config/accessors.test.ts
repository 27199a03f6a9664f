/*
 * Checks what the config accessors derive from raw table columns: lists, sums, lookups by id and
 * the answers for missing rows. One world loads the config before the first case; most cases then
 * put a few hand-written rows in place with `useTables`, and the others read the loaded tables.
 * What a player owns comes from spies on the hooks in `owned`. Accessors report bad lookups
 * through `mtrace`, so many cases check both the value returned and the faults collected.
 */
import { afterAll, afterEach, beforeAll, describe, expect, it, vi } from 'vitest';
import { mtrace } from '#src/framework';
import { ActivityCfg } from '#src/game/features/activity/ActivityCfg';
import { ItemCfg } from '#src/game/features/bag/ItemCfg';
import { MissionCfg } from '#src/game/features/battle/MissionCfg';
import { CommonCfg } from '#src/game/config/CommonCfg';
import { owned } from '#src/game/config/owned';
import { GuideCfg } from '#src/game/features/guide/GuideCfg';
import { KnightStageCfg } from '#src/game/features/knight/KnightStageCfg';
import { RoleCfg } from '#src/game/features/knight/RoleCfg';
import { FactionCfg } from '#src/game/features/profile/FactionCfg';
import { SpecificSetCfg } from '#src/game/features/profile/SpecificSetCfg';
import { RewardCfg } from '#src/game/features/reward/RewardCfg';
import { TravelCfg } from '#src/game/features/travel/TravelCfg';
import { useTables } from '#test/config';
import { World } from '#test/world';

const world = new World();
beforeAll(() => world.loadConfig());
// The spies sit on the shared `owned` object. Left in place, one case's purse or side would decide
// the next case's results.
afterEach(() => void vi.restoreAllMocks());
afterAll(() => world.close());
/**
 * Taking the faults also clears them, so an expected '' covers what was reported since the last
 * call. Lookups that must stay silent therefore come before those that must complain.
 */
const said = () => mtrace.takeFaults().join('\n');

describe('items', () => {
  it('know what they are a material of', () => {
    useTables({
      item: [
        { ItemID: 1, ItemType: 23, Param1: 30 },
        { ItemID: 2, ItemType: 23, Param1: 40 },
        { ItemID: 3, ItemType: 5, Param1: 0 },
      ],
      item_compose: [
        { ItemID: 90, Cost: '2_5,3_6' },
        { ItemID: 80, Cost: '3_9' },
      ],
    });
    // Item 3 is in the cost of both recipes. The row listed first, 90, is kept with its 6 pieces,
    // not 80 with 9.
    expect(ItemCfg.canMergeTo(3)).toEqual({ toItemId: 90, needNum: 6 });
    // Item 1 is in no recipe and takes 30 from its own Param1, marked by `item: true`. Item 2 has
    // a Param1 of 40 too, but the recipe's 5 goes first.
    expect([1, 2, 3].map(id => ItemCfg.canMergeTo2(id))).toEqual([
      { needNum: 30, item: true },
      { needNum: 5, item: false },
      { needNum: 6, item: false },
    ]);
    expect(ItemCfg.canMergeTo(1)).toBeNull();
  });

  it('give experience by their type', () => {
    useTables({ item: [6, 7, 20].map(ItemType => ({ ItemID: ItemType, ItemType, Param1: 1, Param2: 2 })) });
    // Type 6 reads Param2, types 7 and 20 read Param1, and an unknown id is worth 0 instead of
    // failing.
    expect([6, 7, 20, 999].map(id => ItemCfg.getItemExpByItemId(id))).toEqual([2, 1, 1, 0]);
  });
});

it('finds a reward, and foes, in the table that the id names', () => {
  // The menu row is the reward id in whole millions: 1000000 leads to row 1, 10000000 to row 10
  // and 9999999 to row 9, whose name is empty. 999999 leads to 0, which has no row.
  const menu = [1, 2, 9, 10].map(ID => ({ ID, Name: ID === 9 ? '' : ID === 10 ? 'reward_world' : 'reward_maintrip' }));
  // Item 304 stands behind the empty RewardList3 and is not among the rewards expected below.
  const lists = { RewardList1: '301_1', RewardList2: '302_2,303_3', RewardList3: '', RewardList4: '304_4' };
  useTables({
    reward_menu: menu,
    reward_base: [
      { RewardID: 999999, RewardList1: '' },
      { RewardID: 3000000, RewardList1: '305_5' },
    ],
    reward_maintrip: [{ RewardID: 1000000, ...lists }],
    reward_world: [{ RewardID: 10000000, RewardList1: '306_6,307_7' }],
  });
  expect(RewardCfg.getRewardCfg(1000000, true)).toEqual([
    { itemId: 301, num: 1 },
    { itemId: 302, num: 2 },
    { itemId: 303, num: 3 },
  ]);
  // Only the first item of the list comes back, so 307 is left out.
  expect(RewardCfg.getRewardItemCfg(10000000)).toEqual({ itemId: 306, num: 6 });
  expect(RewardCfg.getRewardItemCfg(999999)).toBeNull();
  expect(said()).toBe('');
  expect(RewardCfg.getRewardItemCfg(3000000)).toEqual({ itemId: 305, num: 5 }); // no such menu row: the base table
  // A menu row without a name is a fault, while a missing row falls back quietly to the base
  // table.
  expect(RewardCfg.getRewardCfg(9999999)).toBeNull();
  expect(said()).toContain('rewardId not find name!!!');
});

it('reads global values in their many shapes', () => {
  const values = {
    1070: '1,2,4',
    6051: '2_40_60,3_20_30_50',
    1150: '1_90,3_60',
    1022: '5,7',
    29: '0,4,8,12,16,20,24',
    4106: '1_3010002_50',
  };
  useTables({ globalid: Object.entries(values).map(([ID, Value]) => ({ ID: Number(ID), Value })) });
  // Speeds are keyed by their place in the text, counted from 1, so '1,2,4' gives 4 at key 3.
  expect(CommonCfg.getBattleSpeedVal()).toEqual({ 1: 1, 2: 2, 3: 4 });
  expect(CommonCfg.getHurtMultCfg()).toEqual({ 2: [40, 60], 3: [20, 30, 50] });
  expect([CommonCfg.getRoleMaxLevelByPosition(3), CommonCfg.getKnightFetter(), CommonCfg.getSwordPrice()]).toEqual([
    60,
    { 5: true, 7: true },
    [1, 3010002, 50],
  ]);
  const frames = CommonCfg.getRandomRoleDelayFrames();
  // The random frames are the configured ones in another order. Sorting needs the numeric
  // comparison, since the default one would put 12 before 4.
  expect(frames.toSorted((a, b) => a - b)).toEqual(CommonCfg.getRolePicAniDelayCfg());
  expect(said()).toBe('');
  // '1_90,3_60' has no entry for position 2, which gives null and a fault.
  expect(CommonCfg.getRoleMaxLevelByPosition(2)).toBeNull();
  expect(said()).toContain('not find knight max level by Position!!!');
});

describe('heroes', () => {
  it('rise as far as the bag pays', () => {
    // Each level costs 100, and the running total is what must fit the purse: with 150, level 1
    // reaches 2, as 3 would need 200. With plenty, level 1 stops at 4, the promotion row, and
    // level 5 stops at 6, the LevelMax of layer 50.
    const cost = { ShowLayer: 1, UpgradeExp1: '301_100', UpgradeExp2: '' };
    useTables({
      role: [{ RoleID: 7, UpgradeExpID: 1 }],
      role_layer: [{ LayerID: 50, LevelMax: 6 }],
      role_upgradeexp: [1, 2, 3, 4, 5, 6, 7].map(RoleLevel => ({
        RoleLevel,
        isPromote: RoleLevel === 4 ? 1 : 0,
        ...cost,
      })),
    });
    let purse = 150;
    vi.spyOn(owned, 'heroByRoleId').mockReturnValue({ roleId: 7, breakLv: 50 });
    // The spy reads `purse` when it is called, so raising the variable later is enough to make the
    // hero rich.
    vi.spyOn(owned, 'itemEnough').mockImplementation((_, num) => num <= purse);
    expect([1, 4, 6].map(level => RoleCfg.getRoleExpCanUpToLevel(7, level))).toEqual([2, 4, 6]);
    purse = 9999;
    expect([1, 5].map(level => RoleCfg.getRoleExpCanUpToLevel(7, level))).toEqual([4, 6]);
  });

  it('draw fight power from bands of levels', () => {
    const bands = [
      [11, 20, 8],
      [1, 10, 5],
    ].map(([LevelMin, LevelMax, Power]) => ({ RuleID: 1, LevelMin, LevelMax, Power }));
    useTables({ role_upgrade: bands });
    // Each level adds the power of its band: level 15 has 10 × 5 + 5 × 8 = 90. Levels past the
    // last band add nothing, so 99 stays at 130. The bands are listed highest first to show that
    // their order does not matter.
    expect([0, 1, 10, 15, 20, 99].map(level => RoleCfg.getRoleUpLevelPower(1, level))).toEqual([
      0, 5, 50, 90, 130, 130,
    ]);
  });

  it('count signs of their own only once for a breakthrough', () => {
    useTables({
      role: [
        { RoleID: 1, Position: 3 },
        { RoleID: 2, Position: 3 },
        { RoleID: 3, Position: 1 },
      ],
      item: [1, 2, 3].map(role => ({ ItemID: 100 + role, ItemType: 100, Param1: role, Param2: 8 })),
      role_promote: [{ RoleID: 1, LayerID: 50, ConsumeID: '101_10,301_5', ConsumeSeries: '1_8_20,1_9_4' }],
    });
    // This count has to agree with the 25 that `heroSigns` gives for item 101, as both describe
    // the same bag.
    vi.spyOn(owned, 'itemNum').mockReturnValue(25);
    const signs = vi.spyOn(owned, 'heroSigns').mockReturnValue([
      { itemId: 101, num: 25 },
      { itemId: 102, num: 3 },
      { itemId: 103, num: 50 },
    ]);
    // The series asks for 20 + 4 = 24 signs. Of the hero's own 25, 10 already go to the direct
    // cost, which leaves 15; item 102 adds 3. The 50 of item 103 do not count, because its hero
    // has another Position.
    expect(RoleCfg.getUpLayerCostItem(1, 50)).toEqual([
      { itemId: 101, num: 10 },
      { itemId: 301, num: 5 },
      { itemId: 3179999, num: 24, hasNum: 15 + 3 },
    ]);
    expect(signs).toHaveBeenCalledWith([8, 9]);
  });

  it('show attributes as whole numbers, with decimals or in percent', () => {
    useTables({
      role_fight_power: [1, 2, 3].map(PropertyShow => ({ PropertyID: 500 + PropertyShow, PropertyShow, ViewType: 1 })),
    });
    const show = (id: number, ...values: number[]) =>
      values.map(value => RoleCfg.getRoleFightPowerPropertyShowText(id, value));
    // Kind 2 divides by 100 and keeps two decimals, so 100 reads '1.00'. Kind 3 divides likewise
    // but drops trailing zeros, so 50 reads '0.5%'.
    expect([show(501, 1234), show(502, 5, 42, 100, 1234), show(503, 1234, 50)]).toEqual([
      ['1234'],
      ['0.05', '0.42', '1.00', '12.34'],
      ['12.34%', '0.5%'],
    ]);
  });

  it('have trees from the second place on', () => {
    useTables({ role: [{ RoleID: 1, SkillTree: '204,207' }] });
    expect([2, 3].map(place => RoleCfg.getRoleSkillTreeIdByRoleIdTreePos(1, place))).toEqual([204, 207]);
    // The way back from tree to place; a tree that the hero lacks gives null.
    expect([204, 207, 9].map(tree => RoleCfg.getSkillTreeSlotIdByTreeId(1, tree))).toEqual([2, 3, null]);
    // The third argument turns a missing place into null; without it the call throws.
    expect(RoleCfg.getRoleSkillTreeIdByRoleIdTreePos(1, 4, true)).toBeNull();
    expect(() => RoleCfg.getRoleSkillTreeIdByRoleIdTreePos(1, 4)).toThrow();
  });

  it('go from stage to stage until one leads nowhere', () => {
    useTables({
      role_layer: [
        { LayerID: 60, IsLayerMax: 1 },
        { LayerID: 40, IsLayerMax: 0 },
        { LayerID: 30, IsLayerMax: 1 },
      ],
    });
    // A stage leads on only where IsLayerMax is 1, whatever the name suggests: 40 has 0 and ends
    // although 60 exists. 60 has the 1 but nothing above it, and 99 has no row.
    expect([30, 40, 60, 99].map(id => KnightStageCfg.getKnightNextStageCfg(id)?.LayerID)).toEqual([
      40,
      undefined,
      undefined,
      undefined,
    ]);
  });

  it('start with every attribute of the real table at 0', () => {
    const attrs = RoleCfg.getDefAttrCfg();
    expect(attrs).toMatchObject({ fight: 0, hp: 0, speed: 0 });
    RoleCfg.initAttrList();
    // Both checks ask only that these ids are present, so the real table may hold more attributes.
    expect(RoleCfg.baseAttrInfo).toEqual(expect.arrayContaining([501, 502, 503, 504, 505]));
    expect(RoleCfg.specialInfo).toContain(511);
    expect(said()).toBe('');
  });
});

describe('fights', () => {
  it('line up the foes that their rows name', () => {
    // Fills the columns of all seven places with 0, so that the row below names only what differs.
    const foe = {
      ...Object.fromEntries(
        [1, 2, 3, 4, 5, 6, 7].flatMap(n => [
          [`Position${n}`, 0],
          [`Level${n}`, 0],
          [`Promote${n}`, 0],
        ]),
      ),
      FightPower: 900,
    };
    useTables({
      mission: [{ MissionID: 1, EnemyConfigID: '10,11' }],
      monster_base: [
        {
          ConfigID: 10,
          ...foe,
          Position2: 7,
          Level2: 5,
          Position3: 7,
          Position4: 7,
          Level4: 6,
          Promote4: 70,
          BossLocation: '2,4',
        },
      ],
      role: [{ RoleID: 7, InitLayerID: 50 }],
      role_layer: [
        { LayerID: 50, Quality: 5 },
        { LayerID: 70, Quality: 7 },
      ],
    });
    // Config 11 has no row, so one team remains. Place 3 names a hero but has level 0 and is
    // dropped. Place 2 has no Promote and takes the hero's InitLayerID 50, hence quality 5; place
    // 4 takes its own 70.
    const { teamIdxList, teams } = MissionCfg.getMissionFormation(1)!;
    expect(teamIdxList).toEqual([0]);
    expect(teams).toMatchObject([
      {
        power: 900,
        infos: [
          { pos: 2, level: 5, breakLv: 50, quality: 5 },
          { pos: 4, level: 6, breakLv: 70, quality: 7 },
        ],
      },
    ]);
    expect([2, 3].map(pos => MissionCfg.checkEnemyIsBossByPos(1, 0, pos))).toEqual([true, false]);
    expect(MissionCfg.checkEnemyIsBossByPos(1, 5, 2)).toBe(false);
  });
});

describe('the road', () => {
  it('leads from the first room on', () => {
    // Rooms name their predecessors, and the accessor turns that round: 11 forks to 12 and 13,
    // which both lead to 14. The 0 marks the start.
    const before = { 11: '0', 12: '11', 13: '11', 14: '12,13' };
    useTables({
      maze_travel: Object.entries(before).map(([id, PreMazeid]) => ({ TravelId: 1, MazeId: Number(id), PreMazeid })),
    });
    expect(TravelCfg.getMazeFirstData(1).MazeId).toBe(11);
    expect([11, 12, 13, 14].map(id => TravelCfg.getTravelMazeNextIdArr(1, id))).toEqual([[12, 13], [14], [14], []]);
  });

  it('can not be entered without one', () => {
    // The only room names itself as predecessor, so none has the 0 of a first room.
    useTables({ maze_travel: [{ TravelId: 1, MazeId: 5, PreMazeid: '5' }] });
    expect(() => TravelCfg.getMazeFirstData(1)).toThrow();
    expect(said()).toContain('not find start mazeId');
  });
});

describe('activities', () => {
  it('stand at each entry by priority', () => {
    const faults = useTables({ business_config: [{ BusinessID: 5, Batch: 2, Position: '1,3', Priority: '10,0' }] });
    // Position and Priority pair up by index, so place 3 gets 0. That is reported while the tables
    // are filled, and `useTables` hands the fault back, which leaves none for `said` below.
    expect(faults).toEqual([expect.stringContaining('优先级配置错误!!! business_config 3')]);
    expect(ActivityCfg.getActivityPriority(5, 2, 1)).toBe(10);
    expect(said()).toBe('');
    // Both lookups report a fault, though place 3 still returns its 0 and place 4 has nothing to
    // return.
    expect([3, 4].map(place => ActivityCfg.getActivityPriority(5, 2, place))).toEqual([0, null]);
    expect(said().match(/not find cfg from Business_Config!!!/g)).toHaveLength(2);
  });

  it('list sprints by id', () => {
    const rows = [3, 1, 2].map(SprintID => ({ SprintID }));
    useTables({ ranksprint: rows, ranksprint_reward: rows });
    expect(ActivityCfg.getSpurtRank().map(row => row.SprintID)).toEqual([1, 2, 3]);
    // A Map keeps the order of insertion, so these keys show that the rewards were entered by id
    // and not in row order.
    expect([...ActivityCfg.getSpurtReward().keys()]).toEqual([1, 2, 3]);
  });
});

it('gives a whole index without an id, and nothing where nothing is', () => {
  expect(Object.keys(GuideCfg.getFunctionCfgByFunctionId()!).length).toBeGreaterThan(20);
  // A missing head frame is a quiet null, unlike the two lookups at the end, which each report a
  // fault.
  expect(SpecificSetCfg.getPersonalHeadFrameById(99999)).toBeNull();
  expect(ActivityCfg.getGoldShopItemArray(1)).not.toEqual([]);
  expect(said()).toBe('');
  expect([ActivityCfg.getGoldShopItemArray(99), GuideCfg.getGuideCfgByGuideId(99999)]).toEqual([[], null]);
  expect(said().match(/not find cfg by name,key and key1!!!/g)).toHaveLength(2);
});

it('calls a player by the title of their side', () => {
  useTables({ title_config: [{ TitleLevel: 1, TitleNameGood: '好', TitleNameEvil: '坏' }] });
  vi.spyOn(owned, 'isHonest').mockReturnValue(false);
  // Without a side the player's own decides, here evil. An explicit 1 is CAMP.HONEST and overrides
  // it. Level 0 has no row and gives an empty title.
  expect([
    FactionCfg.getRoleTitleNameByLevel(1),
    FactionCfg.getRoleTitleNameByLevel(1, 1),
    FactionCfg.getRoleTitleNameByLevel(0, 1),
  ]).toEqual(['坏', '好', '']);
});
