/*
 * Checks that hand-kept lists stay in step with the code: the filling order with the defined
 * accessors, and the table groups with `Json_Key`. The last case checks that a failed fill leaves
 * no tables behind.
 */
import { expect, it } from 'vitest';
import '#src/gen/modules';
import { mclass } from '#src/framework';
import { CFG_ORDER, fillConfigs } from '#src/game/config/reading/fillConfigs';
import { GameCfg } from '#src/game/config/GameCfg';
import { Json_Key } from '#src/game/config/Json_Key';
import * as groups from '#src/game/config/JsonCfg';

it('knows every accessor and its turn', () => {
  expect(
    CFG_ORDER.filter(name => !mclass.hasClass(name)),
    'in the order, but nowhere defined',
  ).toEqual([]);
  const unlisted: string[] = [];
  const note = { propName: 'note', type: mclass.PROP_TYPE.FUNC, v: unlisted };
  Object.assign(GameCfg, {
    note: function (this: { fClassName: string }, list: string[]) {
      list.push(this.fClassName);
    },
  });
  // Classes named in CFG_ORDER are passed over, so only forgotten ones add their name. `note` goes
  // again before the expectation, which may throw.
  mclass.runOnTagCls(mclass.TAG.CONFIG, [note], CFG_ORDER);
  Reflect.deleteProperty(GameCfg, 'note');
  expect(unlisted, 'defined, but not in the order').toEqual([]);
});

it('has a rule for each table of each group', () => {
  const names = Object.values(groups).flatMap(group => Object.values(group));
  expect(new Set(names)).toEqual(new Set(Object.keys(Json_Key)));
});

it('takes all tables back when an accessor fails over them', () => {
  // Starts empty, so that tables from an earlier fill can't blur the final check.
  GameCfg.forget();
  // What an accessor derives from such rows can not be derived.
  expect(fillConfigs({ item_compose: { json: [], filter: {}, ItemID: { 1: { ItemID: 1, Cost: null } } } })).toBe(false);
  expect(Object.keys(GameCfg.allCfgs)).toEqual([]);
});
