/*
 * Checks which calls the analytics helper passes on, and in what form, through a phone bridge or
 * through the object of a mini-game. Every test runs in a freshly opened shell world, while the
 * bridge, the service and the switch are shared objects that are put back after each one. On the
 * phone path `callStatic` records everything and `sent` turns it into a short readable list.
 */
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest';
import { mapp, mtrace } from '#src/framework';
import { mthinkUtil } from '#src/game/shell/analytics/ThinkUtil';
import { type MiniGameService, thinkService } from '#src/game/shell/analytics/thinkService';
import { openShell } from '#test/shellWorld';
import type { World } from '#test/world';

let world: World;
/**
 * One spy for all tests: `onPhone` hands it to the bridge and `sent` reads its calls, so it has to
 * be emptied between them.
 */
const callStatic = vi.fn();
beforeEach(async () => void (world = await openShell()));
afterEach(() => {
  mapp.bridge = null;
  thinkService.setMiniGame(null);
  mthinkUtil.setEnable(false);
  callStatic.mockClear();
  world.close();
  mtrace.takeFaults();
});

/** What reached the service: events with their properties, other calls by name. */
const sent = () =>
  callStatic.mock.calls.map(([, method, , args]) =>
    method === 'track' ? [args[0], JSON.parse(args[1] as string)] : method,
  );
const onPhone = (on: boolean) => {
  mapp.bridge = { os: 'android', callStatic };
  mthinkUtil.setEnable(on);
};

// Two ways to be quiet: switched on without a bridge or a mini-game, and a bridge whose switch is
// off. Neither may leave a fault in the trace.
test.each<[string, () => void]>([
  ['nobody to tell', () => mthinkUtil.setEnable(true)],
  ['switched off on a phone', () => onPhone(false)],
])('%s: all is quiet', (_, start) => {
  start();
  mthinkUtil.levelUp(1, 2);
  mthinkUtil.setId('7');
  mthinkUtil.identify('a');
  expect(callStatic).not.toHaveBeenCalled();
  expect(mtrace.takeFaults()).toEqual([]);
});

describe('on a phone, switched on', () => {
  beforeEach(() => {
    onPhone(true);
    // The test calls this global itself, in place of the phone's side.
    (globalThis as unknown as { onThinkInit(): void }).onThinkInit();
    expect(sent()).toEqual(['init', 'enableAutoTrack', ['game_start', {}]]);
    // Drops the three calls of the start, so that each test below sees only its own.
    callStatic.mockClear();
  });

  // A plain string is a call by its name, a pair is a tracked event with its properties. The order
  // counts: a new level sets the player's properties before its event, a new name after it.
  test.each<[string, () => void, unknown[]]>([
    [
      'a level goes with the player',
      () => mthinkUtil.levelUp(1, 2),
      ['setSuperProperties', 'userSet', ['level_up', { b_level: 1, a_level: 2 }]],
    ],
    [
      'a new name goes before',
      () => mthinkUtil.setName(),
      [['set_name', { role_name: '凌小七' }], 'setSuperProperties', 'userSet'],
    ],
    [
      'materials in pairs, as far as there are counts',
      () => mthinkUtil.treasure('9', 'treasure_lv', '101|102', '5', 1, 2, 3),
      [
        'setSuperProperties',
        [
          'treasure',
          {
            treasure_id: '9',
            oper_type: 'treasure_lv',
            meterials: [{ meterial: '101', meterial_num: '5' }, { meterial: '102' }],
            treasure_lv: 1,
            wakeup_lv: 3,
            grade_lv: 2,
          },
        ],
      ],
    ],
    [
      'money as texts',
      () => mthinkUtil.pay(0, 12, 3, '', 600, 1, 2),
      [
        'setSuperProperties',
        [
          'pay',
          {
            pay_state: '0',
            order_id: '12',
            product_id: '3',
            product_name: '',
            product_price: '600',
            node: '1',
            subnode: '2',
          },
        ],
      ],
    ],
  ])('%s', (_, act, calls) => {
    act();
    expect(sent()).toEqual(calls);
  });

  test('an error is told once in a row, and without what must stay secret', () => {
    // Only the text told last is compared: a, a, b, a gives a, b, a.
    for (const text of ['a', 'a', 'b', 'a']) mthinkUtil.gameError(text);
    // The token is masked up to the next `&`, so `b=1` stays readable; in the JSON only the value
    // of the password goes.
    mthinkUtil.gameError('GET /x?token=abc123&b=1 {"password":"hunter2"}');
    const told = sent().map(call => (call as [string, { msg: string }])[1].msg);
    expect(told).toEqual(['a', 'b', 'a', 'GET /x?token=***&b=1 {"password":"***"}']);
  });
});

test('a mini-game sends through its own object, whatever the switch says', () => {
  const calls: unknown[] = [];
  // Answers to any method name with a recorder, so a call the test doesn't expect would show up in
  // the list too.
  const service = new Proxy({} as MiniGameService, {
    get:
      (_, name) =>
      (...args: unknown[]) =>
        calls.push([name, ...args]),
  });
  thinkService.setMiniGame(() => service);
  mthinkUtil.setEnable(false);
  mthinkUtil.setId('x');
  mthinkUtil.privacyOper('agree');
  // `game_start` has to come first, although the test never asks for it.
  expect(calls).toEqual([
    ['track', 'game_start', {}],
    ['login', 'x'],
    ['track', 'privacy_oper', { oper: 'agree' }],
  ]);
});
