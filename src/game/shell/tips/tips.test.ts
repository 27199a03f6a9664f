/*
 * Opens the two help panels in a shell and compares their heights with those of their contents.
 * The expected numbers repeat the panels' own constants, so a change of layout there has to be
 * made here as well.
 */
import { afterEach, beforeEach, expect, test } from 'vitest';
import { ModuleName } from '#src/game/config/ModuleName';
import type { CompCommonHelperGui, CompHelperUIGui } from '#src/gen/gui/Common';
import { openShell } from '#test/shellWorld';
import type { World } from '#test/world';

let world: World;
beforeEach(async () => void (world = await openShell()));
afterEach(() => world.close());

test('a help panel is as high as its text needs, up to a limit', async () => {
  const sizes = async (count: number) => {
    const contentArr = Array.from({ length: count }, (_, i) => `第${i}条`);
    const { guiComp } = await world.open(ModuleName.CompHelperModule, { contentArr });
    // Longer than the 0.1 seconds the panel waits before it fits itself.
    await world.run(0.2);
    const { m_mlist, m_centerNode } = guiComp as unknown as CompHelperUIGui;
    return [m_mlist.height, m_mlist.scrollPane.contentHeight, m_centerNode.height];
  };
  const [height, content, panel] = await sizes(3);
  expect([height, panel]).toEqual([content, content! + 217]);
  // Thirty rows exceed the limit: the list stops at 700, and the panel at 700 + 217 = 917.
  expect([(await sizes(30))[0], (await sizes(30))[2]]).toEqual([700, 917]);
});

// A single string is cut at its line breaks, while a break inside an entry of an array stays
// within one row.
test.each([
  ['a text in rows', '甲\n乙\n丙', 3],
  ['a list as it is', ['甲\n乙'], 1],
])('the panel without a title: %s', async (_, content, rows) => {
  const { guiComp } = await world.open(ModuleName.CommonHelperModule, { content });
  const { m_list, m_centerNode } = guiComp as unknown as CompCommonHelperGui;
  const text = m_list.children.reduce((sum, row) => sum + row.height, 0);
  // The list has 20 below its last row; the panel adds another 217, which makes 237.
  expect([m_list.numItems, m_list.height, m_centerNode.height]).toEqual([rows, text + 20, text + 237]);
});
