/*
 * Loads each name of PET_Q and three player figures through setRoleQSpine in an opened shell, and
 * checks that all of them accept "run" without a fault.
 */
import { expect, test } from 'vitest';
import { mroleQUtil } from '#src/game/widgets/heroes/RoleQUtil';
import { UiRoot, UiSkeleton } from '#src/uikit';
import { openShell } from '#test/shellWorld';

test('every small figure and every look of the player loads, and can stand and run', async () => {
  const world = await openShell();
  const names = [...Object.values(mroleQUtil.PET_Q), 'player_m', 'player_f', 'player_road'];
  const able: string[] = [];
  for (const name of names)
    mroleQUtil.setRoleQSpine(name, UiRoot.inst.addChild(new UiSkeleton()), 'idle', true, figure => {
      if (figure.play('run')) able.push(name);
    });
  await world.run(3);
  // Both lists are sorted because figures may finish loading in another order.
  expect(able.sort()).toEqual(names.sort());
  expect(world.faults).toEqual([]);
  world.close();
});
