/*
 * Checks condition evaluation, tip texts and button locks against a started game. The setup runs
 * once and puts the player at level 29 and travel node 13, with heroes 3, 5 and 7 at levels 40, 39
 * and 41; the condition cases count on these numbers. Logged faults are part of the result, so the
 * log is drained between checks. The later tests bring small tables of their own.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';
import { useTables } from '#test/config';
import { PlayedGame } from '#test/playedGame';
import { mtrace } from '#src/framework';
import { UnlockLogic } from '#src/game/features/guide/UnlockLogic';
import { munlockUtil } from '#src/game/features/guide/UnlockUtil';
import { muser } from '#src/game/player/UserData';
import { mtravelProto } from '#src/game/features/travel/TravelProto';

let game: PlayedGame;
beforeAll(async () => {
  game = await PlayedGame.start();
  await game.enter('keeper');
  await game.opens('FirstCartoonModule');
  muser.myData.attrInfo.level = 29;
  mtravelProto.affairInfoRes({ traveId: 13, cmptMazeNode: [], rewardBoxList: [], lastTraveId: 0 });
  // The cases ask for level 40: heroes 3 and 7 reach it and hero 5 misses it by one, so "any two"
  // passes and "any three" does not.
  for (const [roleId, level] of [
    [3, 40],
    [5, 39],
    [7, 41],
  ] as const) {
    muser.myData.addOneRole({ roleUId: `r${roleId}`, roleId, level, breakLv: 50 } as never);
  }
  // Drops what the setup logged, which could otherwise fail the first case that expects no fault.
  mtrace.takeFaults();
});
afterAll(() => game.close());
/**
 * Reading empties the log, so a case sees just its own faults.
 */
const said = () => mtrace.takeFaults().join('\n');

// Title, table row, expected answer, and a piece of the expected fault, empty for none. Columns
// joined by | must match in length: '1001|1000' with the target '29' fails on the target, and with
// '29|1' and the parameter '1_1' on the parameter.
test.each([
  ['nothing asked', {}, true, ''],
  ['a level reached', { UnlockType: 1001, UnlockProgress: 29 }, true, ''],
  ['a level ahead', { UnlockType: 1001, UnlockProgress: 30 }, false, ''],
  ['a node left behind', { UnlockType: 1002, UnlockProgress: 12 }, true, ''],
  ['the node the player stands at', { UnlockType: 1002, UnlockProgress: 13 }, false, ''],
  ['any two heroes', { UnlockType: 1004, UnlockProgress: 2, UnlockParam: '0_40' }, true, ''],
  ['any three', { UnlockType: 1004, UnlockProgress: 3, UnlockParam: '0_40' }, false, ''],
  ['one of two by name', { UnlockType: 1004, UnlockProgress: 1, UnlockParam: '3_40|5_40' }, true, ''],
  ['both by name', { UnlockType: 1004, UnlockProgress: 2, UnlockParam: '3_40,5_40' }, false, ''],
  ["a guild's hall without a guild", { UnlockType: 1081, UnlockProgress: 1 }, true, ''],
  ['what nothing counts', { UnlockType: 1999, UnlockProgress: 9 }, true, ''],
  ['a target left out', { UnlockType: 1001, UnlockProgress: 0 }, false, 'unlockProgress undefined'],
  [
    'a level with an unreadable parameter',
    { UnlockType: 1001, UnlockProgress: 29, UnlockParam: [5] },
    true,
    'unlockParam error1',
  ],
  ['heroes whom nothing names', { UnlockType: 1004, UnlockProgress: 1, UnlockParam: 7 }, false, 'unlockParam error4'],
  ['two conditions, the second open', { UnlockType: '1001|1000', UnlockProgress: '29|3' }, false, ''],
  [
    'two conditions with one target',
    { UnlockType: '1001|1000', UnlockProgress: '29' },
    false,
    'parse unlock progress error!!! 1',
  ],
  [
    'two conditions with one parameter',
    { UnlockType: '1001|1000', UnlockProgress: '29|1', UnlockParam: '1_1' },
    false,
    'parse unlock progress error!!! 2',
  ],
])('%s', (_, row, met, fault) => {
  expect(UnlockLogic.instance.isUnlockByCfg(row)).toBe(met);
  if (fault) expect(said()).toContain(fault);
  else expect(said()).toBe('');
});

test('tips say what is missing, and close only once', () => {
  useTables({
    role: [
      { RoleID: 3, RoleName: '甲' },
      { RoleID: 5, RoleName: '乙' },
    ],
  });
  const tip = (UnlockType: string, UnlockProgress: string, UnlockParam = '') =>
    UnlockLogic.instance.getUnlockTipByCfg({ UnlockType, UnlockProgress, UnlockParam });
  // The first tip joins two conditions, so its level part loses the closing word; the others have
  // one condition and keep it.
  expect([
    tip('1001|1000', '30|3'),
    tip('1002', '12'),
    tip('1004', '2', '0_40'),
    tip('1004', '1', '3_40|5_40'),
  ]).toEqual([
    '声望等级达到30级,开服第3天解锁',
    '完成游历3-1解锁',
    '任意2个侠客达到40级解锁',
    '甲、乙,任意1个侠客达到40级解锁',
  ]);
  // A pair that is already split comes back as a list of one pair.
  expect(munlockUtil.parseUnlockParam([3, 40])).toEqual([[3, 40]]);
});

test('a locked button shows a lock, or nothing', () => {
  // Function 1 is drawn with a lock, function 2 hides its button, and function 3 names a node that
  // the screen lacks. The first two start closed because they have a condition at all; building
  // the entries does not evaluate it.
  useTables({
    scene_function: [
      {
        FunctionID: 1,
        Panel: 'Inn',
        layer: 'm_cellar,m_door',
        Module: 'Cellar',
        UnlockType: 1001,
        UnlockProgress: 30,
        UnlockShow: 2,
      },
      {
        FunctionID: 2,
        Panel: 'Inn',
        layer: 'm_attic',
        Module: '',
        UnlockType: 1001,
        UnlockProgress: 30,
        UnlockShow: 1,
      },
      { FunctionID: 3, Panel: 'Inn', layer: 'm_gone', Module: '', UnlockType: 0, UnlockProgress: 1, UnlockShow: 2 },
    ],
  });
  // An instance builds its entries once, so a new one is needed to read the tables set above.
  UnlockLogic.destroy();
  const unlock = UnlockLogic.instance;
  const door = { m_isDefUnlock: { selectedPage: '' } };
  const attic = { visible: true };
  const inn = { fClassName: 'Inn', guiComp: { m_cellar: { m_door: door }, m_attic: attic } as never };
  const look = () => {
    // Must come first: it registers the buttons, and isUnlockBtn takes an unregistered one for
    // open.
    unlock.updateUIUnlock(inn);
    return [
      door.m_isDefUnlock.selectedPage,
      attic.visible,
      unlock.isUnlockBtn('Inn', 'door'),
      unlock.isUnlockModule('Cellar'),
    ];
  };
  expect(look()).toEqual(['no', false, false, false]);
  expect(said()).toContain('m_gone');
  // Being listed opens a function, whatever its status says. Id 99 has no row and is passed over
  // without harm to the others.
  unlock.updateAllUnlock([
    { functionId: 1, status: 0 },
    { functionId: 2, status: 1 },
    { functionId: 99, status: 0 },
  ]);
  expect(look()).toEqual(['yes', true, true, true]);
  expect([unlock.isUnlockByFunctionId(99), unlock.isUnlockBtn('Inn', 'window')]).toEqual([true, true]);
  // The second look reports m_gone again; this clears it from the log.
  said();
});
