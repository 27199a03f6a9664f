import { afterEach, expect, test } from 'vitest';
import { mtrace } from '#src/framework/index';
import { muser } from '#src/game/player/UserData';
import { World } from '#test/world';

let world: World | null = null;
afterEach(() => {
  world?.close();
  world = null;
});

test('the game starts, again and again', async () => {
  for (let i = 0; i < 2; i++) {
    const t = performance.now();
    world = await World.start();
    console.error('ms', performance.now() - t);
    expect(mtrace.takeFaults()).toEqual([]);
    expect(muser.myData).toBeInstanceOf(muser.UserData);
    world.close();
  }
  world = null;
});
