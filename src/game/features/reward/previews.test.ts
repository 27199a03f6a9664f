/*
 * Opens the preview popups in a played game and compares what they show with the server's tables
 * or with an earlier opening. Several tests open the same popup repeatedly with different data,
 * because leftovers of the previous content show up only then. Helpers such as `detail` and
 * `frame` look the elements up anew on each call, so they read the current state.
 */
import { expect, test } from 'vitest';
import { tables } from '#server/core/Tables';
import type { CompEqEffectItemGui, CompEquipDetailGui } from '#src/gen/gui/Common';
import type { UiList } from '#src/uikit';
import { ITEM_ID, ITEM_TYPE } from '#src/game/config/ItemId';
import { ModuleName } from '#src/game/config/ModuleName';
import { muiUtil } from '#src/game/shell/UIUtil';
import { PlayedGame } from '#test/playedGame';
import { suitPiece } from '#test/samples/sharedHero';

const {
  EQUIP,
  ITEM_ROLE,
  RANDOM_TREASURE_BOX,
  OPTIONAL_TREASURE_BOX,
  PRE_CAMP_BOX,
  OPTIONAL_FRAG_BOX,
  TREASURE_EQUIP_FRAGMENT,
} = ITEM_TYPE;

test('a cell of every item type opens its preview', async () => {
  const game = await PlayedGame.as('veteran');
  // Item types with a preview of their own. Any type not listed here is expected to open
  // `PropItemPreviewModule`.
  const special: Record<number, string> = {
    [EQUIP]: 'PropEquipPreviewModule',
    [ITEM_ROLE]: 'RecruitRoleModule',
    [TREASURE_EQUIP_FRAGMENT]: ModuleName.TreasurePerviewModule,
    ...Object.fromEntries(
      [RANDOM_TREASURE_BOX, OPTIONAL_TREASURE_BOX, PRE_CAMP_BOX, OPTIONAL_FRAG_BOX].map(type => [
        type,
        'BagBoxDetailModule',
      ]),
    ),
  };
  // The map is keyed by item type and later rows replace earlier ones, so each type is tested
  // once, with its last row in the table.
  for (const item of new Map(tables.rows('item').map(row => [row.ItemType, row])).values()) {
    const screen = special[item.ItemType] ?? 'PropItemPreviewModule';
    await game.open('BoxPreviewModule', { items: [{ itemId: item.ItemID, num: 1 }] });
    await game.tap('BoxPreviewModule.m_list.0');
    // `splice(0)` also empties the list, so the next round sees only the screens that it asked for
    // itself.
    expect(game.wanted.splice(0), item.ItemName).toContain(screen);
    if (screen.startsWith('Prop')) {
      expect(game.texts(screen)).toContain(item.ItemName);
      // The source button is expected exactly when the item's `ButtonLabel` contains 7.
      expect(game.find(`${screen}.m_btnSource`).visible).toBe(item.ButtonLabel.includes(7));
    }
    await game.arrive();
  }
});

test('equipment shows what its stars and level add, and the reused panel keeps nothing of it', async () => {
  const game = await PlayedGame.as('veteran');
  const plain = { itemId: tables.rows('equipment')[0]!.EquipID };
  const detail = () => game.find<CompEquipDetailGui>('PropEquipPreviewModule.m_list.0');
  // Pairs the text of each line with its colour state, which tells lit lines from unlit ones.
  const lines = (list: UiList<CompEqEffectItemGui>) =>
    (list.children as CompEqEffectItemGui[]).map(cell => [cell.m_richText.text, cell.m_isColor.selectedPage]);
  const attack = () => game.find('PropEquipPreviewModule.m_list.0.m_list0.0.m_richText').text;
  const height = () => game.find('PropEquipPreviewModule.m_bg').height;
  await game.open('PropEquipPreviewModule', plain);
  // Measured before any richer equipment is shown, as the reference for the last check.
  const plainHeight = height();

  // The values are strings here, which `equipInfo` allows besides numbers.
  await game.open('PropEquipPreviewModule', { itemId: suitPiece().EquipID, equipInfo: { star: '3', slv: '5' } });
  expect(attack()).toBe('攻击  <color=#FF7500>82</color><color=#307647>  +30</color>');
  expect(lines(detail().m_list2).map(([, lit]) => lit)).toEqual(['yes', 'yes', 'no']);
  expect(lines(detail().m_list3)).toEqual([
    ['伤害加成+3%', 'yes'],
    ['锻成后，多一分长明', 'yes'],
    ['夜里也看得清对手(未激活)', 'no'],
  ]);
  expect(height()).toBeGreaterThan(plainHeight);

  // The same piece without `equipInfo` must lose its lit state, and the plain one must then look
  // as it did at first: attack 12 with no bonus, the second attribute block hidden and the old
  // height.
  await game.open('PropEquipPreviewModule', { itemId: suitPiece().EquipID });
  expect(detail().m_isColor.selectedPage).toBe('no');
  await game.open('PropEquipPreviewModule', plain);
  expect([attack(), detail().m_attrMask2.visible, height()]).toEqual(['攻击  12', false, plainHeight]);
});

test('a skill is shown at its layer, else at its level, else at its top', async () => {
  const game = await PlayedGame.as('veteran');
  const skill = tables.rows('skill_main').find(row => row.LayerRuleID && row.SkillType === 3)!;
  const layers = tables.where('skilllayer', 'LayerRuleID', skill.LayerRuleID);
  // Each case gives level, layer and the expected row. Layer 2 beats level 1 and leads to index 1;
  // with layer 0, level 3 leads to index 2; with both 0 the last row is taken.
  for (const [level, layer, row] of [
    [1, 2, layers[1]],
    [3, 0, layers[2]],
    [0, 0, layers.at(-1)],
  ] as const) {
    muiUtil.showSkillPreview(skill.SkillID, level, layer);
    await game.run(0.5);
    expect(game.texts('PropSkillPreviewModule')).toEqual(
      expect.arrayContaining([
        row!.State,
        '基础效果',
        expect.stringContaining(`${(row!.SkillPower || row!.RestorePower) / 100}%`),
      ]),
    );
  }
});

test('a box preview forgets the size and the anchor of the one before, and stays on the screen', async () => {
  const game = await PlayedGame.as('veteran');
  const items = [{ itemId: ITEM_ID.SILVER, num: 1 }];
  // Opens the preview and returns its frame after half a second, when the layout is expected to
  // have settled.
  const frame = async (...args: Parameters<typeof muiUtil.showRewardPreview>) => {
    muiUtil.showRewardPreview(...args);
    await game.run(0.5);
    const { y, width, height } = game.find('BoxPreviewModule.m_iconBg');
    return { y, width, height };
  };
  const first = await frame(items);
  // A given width must leave the height alone, and the anchor near the bottom must move the frame
  // down.
  const anchored = await frame(items, { width: 460 }, true, game.find('MainSceneModule.m_bottomNode'));
  expect(anchored).toMatchObject({ width: 460, height: first.height });
  expect(anchored.y).toBeGreaterThan(first.y);
  // The lower edge is `y` plus height, and it has to stay within the popup's full-screen area.
  expect(anchored.y + anchored.height).toBeLessThan(game.find('BoxPreviewModule').height);
  // Neither size nor anchor is passed this time, so the frame must equal the very first one.
  expect(await frame(items)).toEqual(first);
});
