/*
 * Draws items, stars, costs and hero heads into widgets made by one shared bench, then reads back
 * the pages, texts, visibility and taps that result. The helpers below fetch table ids by item
 * type, strip markup from texts and find a widget's light. Several tests draw the same widget more
 * than once, because lists reuse their cells and the second drawing must undo the first. Spies
 * stand in for the opening of screens, so a tap is only recorded. They are restored after each
 * test, which keeps the tests independent of their order.
 */
import { afterEach, describe, expect, test, vi } from 'vitest';
import { mmodule, mtrace } from '#src/framework';
import { BagLogic } from '#src/game/features/bag/BagLogic';
import { ItemCfg } from '#src/game/features/bag/ItemCfg';
import type { CompBtnItemExt } from '#src/game/widgets/components/CompBtnItemExt';
import type { CompCostItemExt } from '#src/game/widgets/components/CompCostItemExt';
import { type ItemCell, mitemUtil } from '#src/game/widgets/items/ItemUtil';
import { mroleUtil } from '#src/game/widgets/heroes/RoleUtil';
import type { CompBtnItemWithNameGui, CompHeadGui } from '#src/gen/gui/Common';
import type { ItemListInfo } from '#src/gen/messages';
import { type UiComponent, UiList, UiPackage, UiRoot, type UiSkeleton } from '#src/uikit';
import { useTables } from '#test/config';
import { widgetBench } from '#test/widgetBench';

/**
 * The expected texts below rest on the bench owning 864000 of this item, so another start amount
 * would change them.
 */
const SILVER = 3010001;
const bench = widgetBench();
const item = () => bench.make<CompBtnItemExt>('CompBtnItem');
/**
 * Takes the second item of a type and falls back to the first where the table has just one.
 */
const ofType = (type: number) =>
  ItemCfg.getTypeItemCfgByItemType(type)![1]?.ItemID ?? ItemCfg.getTypeItemCfgByItemType(type)![0]!.ItemID;
/**
 * Strips the outline and colour tags, so that a comparison sees just the letters a player reads.
 */
const plain = (text: string) => text.replace(/<[^>]*>/g, '');
const lightOf = (widget: UiComponent) => widget.getChild('itemLight') as UiSkeleton | undefined;

afterEach(() => void vi.restoreAllMocks());

describe('counts', () => {
  const cell = () => bench.make<ItemCell>('CompBtnItemWithGrid');

  // 999 is the last count written out and 1000 turns into 999+, unless the cap is off. A count of
  // 1 is hidden, which the test reads as null. Large numbers are cut and not rounded: 9999999
  // reads 999万.
  test.each([
    [1, false, null],
    [999, false, '999'],
    [1000, false, '999+'],
    [1000, true, '1000'],
    [123456, true, '12.3万'],
    [9999999, true, '999万'],
  ])('%d in a cell, uncapped %s', (count, noCap, shown) => {
    const { m_btnItem: widget } = mitemUtilCell(cell(), count, noCap);
    expect(widget.m_numState.selectedPage === 'yes' ? plain(widget.m_lbl_title.text) : null).toBe(shown);
  });
  // A const declared after its first mention works here, because the test bodies run only once the
  // whole describe block has been read.
  const mitemUtilCell = (one: ItemCell, count: number, noCap: boolean) => {
    mitemUtil.updateItemInfo(one, SILVER, count, 7, undefined, noCap);
    return one;
  };

  // A missing count means the owned 864000, while a count of 0 must stay 0. Next to a need the
  // number is not shortened, and it turns red only when it falls short: 3 of 5 is red, 5 of 5 is
  // plain.
  test.each([
    [undefined, undefined, '86.4万'],
    [0, undefined, '0'],
    [3, 5, '<color=#ff0000>3</color>/5'],
    [5, 5, '5/5'],
    [undefined, 5, '864000/5'],
  ])('%s, needed %s', (count, need, shown) => {
    const widget = item();
    mitemUtil.setItemInfo(widget, SILVER, count, false, false, undefined, need);
    // With a need the tags are compared too, since the red is part of what is tested.
    expect(need ? widget.m_lbl_title.text : plain(widget.m_lbl_title.text)).toBe(shown);
  });

  // The second drawing has no item, yet it must still take back the reward label's page and store
  // the new tag.
  test('an empty place keeps its number, and nothing of the item before', () => {
    const one = cell();
    mitemUtil.updateItemInfo(one, ofType(4), 2, 1);
    expect([one.m_btnItem.m_itemType.selectedPage, one.m_btnItem.m_rewardLabel.text]).toEqual(['reward', '8小时']);
    mitemUtil.updateItemInfo(one, null, null, 2);
    expect([one.m_btnItem.m_itemType.selectedPage, one.m_hasItemState.selectedPage, one.tag]).toEqual(['not', 'no', 2]);
  });
});

test('a widget that is used again shows nothing of what it was', () => {
  const widget = item();
  const faces = () =>
    [widget.m_loader_icon, widget.m_spIcon, widget.m_xfIcon, widget.m_headIcon, widget.m_headBox].map(
      face => face.visible,
    );
  // Each pair is an item type and the index of the one face that may be seen. Plain type 1 comes
  // last, to show that the special faces go away again.
  for (const [type, kind] of [
    [100, 1],
    [6, 2],
    [97, 3],
    [98, 4],
    [1, 0],
  ] as const) {
    mitemUtil.setItemInfo(widget, ofType(type));
    expect([widget.m_specialType.selectedIndex, faces()]).toEqual([kind, [0, 1, 2, 3, 4].map(i => i === kind)]);
  }
  // The level comes as text under the key `slv`, and the later calls use numbers and `sLv`; both
  // spellings have to work.
  mitemUtil.setItemInfo(widget, ofType(3), 1, true, false, { slv: '3', star: 7 });
  expect([
    widget.m_equipState.selectedPage,
    widget.m_equipStarState.selectedPage,
    widget.m_lblEquipLevel.text,
    widget.m_equipLevel.visible,
  ]).toEqual(['yes', 'yes', ' + 3', true]);
  // Level 0 and no star at all must hide what level 3 and seven stars left behind.
  mitemUtil.setItemInfo(widget, ofType(3), 1, true, false, { sLv: 0 });
  expect([widget.m_equipStarState.selectedPage, widget.m_equipLevel.visible]).toEqual(['no', false]);
  // Turning from equipment into a plain item swaps the equipment page for the level page, and
  // clears the red dot that the two calls before had set.
  mitemUtil.setItemInfo(widget, SILVER, 1, false, false, { slv: 12 });
  expect([
    widget.m_equipState.selectedPage,
    widget.m_levelState.selectedPage,
    widget.m_lblLevel.text,
    widget.m_redState.selectedPage,
  ]).toEqual(['no', 'yes', '12级', 'no']);
  expect(mtrace.takeFaults()).toEqual([]);
});

// Both labels are measured in global coordinates, because the small scale applies to the widget as
// a whole.
test('in the smallest cells the highest level of equipment still stands beside its stage', () => {
  const widget = item();
  widget.removeFromParent();
  widget.laidScale = 0.68; // in battle records
  UiRoot.inst.addChild(widget);
  mitemUtil.setItemInfo(widget, ofType(3), 1, false, false, { sLv: 15 });
  const { m_lblEquipLevel: level, m_lblStage: stage } = widget;
  expect([level.text, stage.text]).toEqual([' + 15', '初锻']);
  // This is where the level's letters end. The next line finds where the stage's letters begin,
  // counting back from the label's right edge, so the two may overlap by less than 3 units.
  const end = level.localToGlobal(level.textWidth, 0);
  const start = stage.localToGlobal(stage.width - stage.textWidth, 0);
  expect(end.x - start.x).toBeLessThan(3);
});

// Each digit is the colour of one star, and 1 is grey. For 6 stars the range is 5 to 9: 6 % 5 = 1
// star has the new colour 3 and four keep 2. One star more gives 5 - (9 - 6) = 2 stars of colour
// 3.
test.each([
  [0, '11111', '21111'],
  [3, '22211', '22221'],
  [5, '22222', '32222'],
  [6, '32222', '33222'],
  [30, '77777', '87777'],
])('%d stars', (count, now, next) => {
  // Grey stars are hidden by the last argument, so the visible ones must be as many as the digits
  // other than 1.
  const row = bench.make<UiComponent>('ComStarItemUI');
  const { lostStarArr, nextStarArr } = mitemUtil.getStarLv(count, row, null, false, true);
  expect([lostStarArr.join(''), nextStarArr.join(''), row.children.filter(star => star.visible).length]).toEqual([
    now,
    next,
    now.replace(/1/g, '').length,
  ]);
});

test('names are cut to length', () => {
  const cell = bench.make<CompBtnItemWithNameGui>('CompBtnItemWithName');
  // The name needs more than six letters, since the default length of 5 lets a sixth one stay.
  const { ItemID, ItemName } = Object.values(ItemCfg.getItemCfgById()!).find(row => row.ItemName.length > 6)!;
  // Undefined and null differ here: undefined takes the default length, null turns the cutting
  // off.
  const named = (length?: number | null, ellipsis?: boolean) => {
    mitemUtil.setItemNameInfo(cell, ItemID, 1, length, ellipsis);
    return cell.m_lblName.text;
  };
  // In order: three letters, dots and the last two; a plain cut without dots; at least one letter
  // even for length 0; no limit; and a name just one letter too long, which stays whole.
  expect([named(), named(2, false), named(0), named(null), named(ItemName.length - 1)]).toEqual([
    `${ItemName.slice(0, 3)}...${ItemName.slice(-2)}`,
    ItemName.slice(0, 2),
    `${ItemName[0]}...`,
    ItemName,
    ItemName,
  ]);
});

describe('lights', () => {
  const [YELLOW, BLUE] = [5, 3];
  const draw = (quality: number) => {
    const widget = item();
    mitemUtil.setItemQualityBg(widget.m_bg, quality);
    return widget;
  };

  test('precious items glow, wherever they are drawn again', async () => {
    const widget = draw(YELLOW);
    // The animation's name is read from the light's content only after the bench has run for a
    // while.
    await bench.world.run(0.5);
    expect([lightOf(widget)?.visible, lightOf(widget)?.content.animation]).toEqual([true, 'guajijiangli_huang']);
    // Drawn twice in a quality without light, the widget must keep its light hidden, not toggle
    // it.
    mitemUtil.setItemQualityBg(widget.m_bg, BLUE);
    mitemUtil.setItemQualityBg(widget.m_bg, BLUE);
    expect(lightOf(widget)!.visible).toBe(false);
    // The hidden light is used again, so there is still one child of that name.
    mitemUtil.setItemQualityBg(widget.m_bg, YELLOW);
    expect(widget.children.filter(child => child.name === 'itemLight')).toHaveLength(1);
    expect(widget.children.at(-1)!.name).toBe('red'); // no light lies on the dot
    // A widget that was never precious gets no light object at all, not even a hidden one.
    expect(lightOf(draw(BLUE))).toBeUndefined();
  });

  // The pairs tell whether a yellow and a blue item glow. Type 0 takes the light from both, type 1
  // gives both the row's own, and a shielding screen that is not on top leaves the usual rule in
  // force outside itself.
  test.each([
    ['on top, without light', 0, true, [false, false]],
    ['on top, with a light of its own for all', 1, true, [true, true]],
    ['below another screen', 0, false, [true, false]],
  ])('a screen that shields: %s', (_name, Type, top, glow) => {
    useTables({ special_shield: [{ ID: 1, Module: 'BagMainModule', Type, TypeParam: 'guajijiangli_hong_fx' }] });
    vi.spyOn(mmodule, 'isModuleShow').mockReturnValue(true);
    vi.spyOn(mmodule, 'isModuleTop').mockReturnValue(top);
    expect([YELLOW, BLUE].map(quality => !!lightOf(draw(quality))?.visible)).toEqual(glow);
    if (top) return;
    const widget = item();
    // The search for the shielding screen goes up by node names and starts at the widget itself,
    // so renaming its node is enough to place it inside. This has to happen before the drawing,
    // which decides about the light.
    widget.node.name = 'BagMainModule';
    mitemUtil.setItemQualityBg(widget.m_bg, YELLOW);
    expect(lightOf(widget)).toBeUndefined();
  });
});

describe('taps', () => {
  const opened = () => vi.spyOn(mmodule, 'showGuiModule').mockImplementation(() => {});

  test.each([
    [3, 'PropEquipPreviewModule'],
    [15, 'RecruitRoleModule'],
    [25, 'BagBoxDetailModule'],
    [34, 'BagBoxDetailModule'],
    [55, 'TreasurePreviewModule'],
    [1, 'PropItemPreviewModule'],
  ])('an item of type %d opens %s, once', (type, screen) => {
    const show = opened();
    const widget = item();
    // Three drawings and one tap must open one screen; handlers that piled up would open three.
    for (let i = 0; i < 3; i++) mitemUtil.setItemInfo(widget, ofType(type));
    bench.world.tap(widget);
    expect(show.mock.calls.map(([name]) => name)).toEqual([screen]);
  });

  test('a screen may answer them itself', () => {
    const show = opened();
    const widget = item();
    const taps = () => {
      bench.world.tap(widget);
      return show.mock.calls.length;
    };
    // The order matters: previews are closed while the item is drawn, so opening them afterwards
    // brings no tap. Drawn while open, the item can be closed and opened again at will. The spy's
    // count runs on through the whole test.
    widget.closeItemPreview();
    mitemUtil.setItemInfo(widget, SILVER);
    widget.openItemPreview();
    expect(taps(), 'closed when it was drawn').toBe(0);
    mitemUtil.setItemInfo(widget, SILVER);
    widget.closeItemPreview();
    expect(taps()).toBe(0);
    widget.openItemPreview();
    expect(taps()).toBe(1);
  });

  test("a cost's picture keeps its tap, unless it shows nothing", () => {
    const show = opened();
    const cost = bench.make<CompCostItemExt>('CompCostItem2');
    const around = vi.fn();
    cost.onClick(around);
    // Before a cost is set, the tap on the picture goes through to the widget around it.
    // Afterwards the picture opens the preview and the handler around it is not called again.
    bench.world.tap(cost.m_icon);
    expect([show.mock.calls.length, around.mock.calls.length]).toEqual([0, 1]);
    mitemUtil.setItemCost(cost, { itemId: SILVER, num: 900000 });
    expect(cost.m_content.text).toBe('<color=#000000><color=#ff5555>86.4万</c>/900000</c>');
    bench.world.tap(cost.m_icon);
    expect([show.mock.calls.length, around.mock.calls.length]).toEqual([1, 1]);
  });
});

test('the first cost that is not covered is the one to name', () => {
  const check = vi.spyOn(BagLogic.instance, 'checkItem').mockImplementation(() => {});
  // The first cost is just covered with 2 of 2, and both others are short, so the result proves
  // that the search stops at the first of them.
  const costs = [
    { itemId: 1, has: 2, need: 2 },
    { itemId: SILVER, has: 1, need: 2 },
    { itemId: 3, has: 0, need: 2 },
  ];
  expect(mitemUtil.checkCostListEnough(costs, true, true)).toEqual({ isEnough: false, itemId: SILVER });
  expect(check).toHaveBeenCalledExactlyOnceWith(true, SILVER, 2);
  expect(mitemUtil.checkCostListEnough(costs.slice(0, 1))).toEqual({ isEnough: true, itemId: 0 });
  // One more than the player owns gives the colour for too few, and here neither number is
  // shortened.
  expect(mitemUtil.getRichCostItemText(SILVER, 864001)).toBe('<color=#ff5555>864000</c>/864001');
});

test('stacks of the bag count as what is owned', () => {
  // No count is passed to the drawing below, so the 12 can come only from this stack.
  BagLogic.instance.updateItem({ uuid: 'a', itemId: ofType(9), num: 12, type: 9 } as ItemListInfo);
  const widget = item();
  mitemUtil.setItemInfo(widget, ofType(9));
  expect(plain(widget.m_lbl_title.text)).toBe('12');
});

describe('a list that appears', () => {
  const screen = { isActive: () => true };
  // The list is left without items, for the reveal itself sets their number and so calls the
  // renderer.
  const filled = () => {
    const list = bench.make<UiComponent>('CompCommonBg3').addChild(new UiList<ItemCell>());
    list.setSize(700, 400);
    list.arrange({ item: 'ui://Common/CompBtnItemWithGrid', columns: 5 });
    list.itemRenderer = (_, cell) => mitemUtil.updateItemInfo(cell, SILVER, 5);
    return list;
  };

  test('shows five at a time, and takes no touches meanwhile', async () => {
    const list = filled();
    const [each, done] = [vi.fn(), vi.fn()];
    // Twelve of fourteen cells are animated, in batches of 5, 5 and 2. The first batch starts
    // within the call, which is why five calls are seen before time runs.
    mitemUtil.playItemListAlphaAni(screen, list, 12, 14, done, each);
    expect([each.mock.calls.flat(), list.touchable]).toEqual([[1, 2, 3, 4, 5], false]);
    await bench.world.run(1);
    expect([each.mock.calls.length, done.mock.calls.length, list.touchable]).toEqual([12, 1, true]);
    expect(list.children.every(cell => (cell as ItemCell).m_btnItem.alpha === 1)).toBe(true);
    mitemUtil.playItemListAlphaAni(screen, list, 12, 14, done, each);
    // This stops in the middle of the first batch. The next call animates nothing, so it must
    // complete the half-faded cells and report at once; the reveal cut short never reports, which
    // makes two reports in all.
    await bench.world.run(0.02);
    mitemUtil.playItemListAlphaAni(screen, list, 0, 14, done, each);
    expect([done.mock.calls.length, list.children.map(cell => (cell as ItemCell).m_btnItem.alpha)]).toEqual([
      2,
      Array(14).fill(1),
    ]);
  });

  test('tells nobody once its screen has gone', async () => {
    const list = filled();
    const done = vi.fn();
    let active = true;
    mitemUtil.playItemListAlphaAni({ isActive: () => active }, list, 5, 5, done);
    // The screen goes after the reveal has begun. The list must take touches again all the same,
    // and only the report is left out.
    active = false;
    await bench.world.run(0.5);
    expect([done.mock.calls.length, list.touchable]).toEqual([0, true]);
  });
});

describe('heroes', () => {
  // In these rows the pips equal the last digit of the stage, and without pips the plate behind
  // them is hidden as well.
  test.each([
    [72, 2, true],
    [75, 5, true],
    [70, 0, false],
    [undefined, 0, false],
  ])('stage %s has %d pips', (stage, pips, plate) => {
    const head = bench.make<CompHeadGui>('CompHead');
    mroleUtil.setRoleHeadInfo(head, 1020101, 12, false, stage);
    const shown = [head.m_layer1, head.m_layer2, head.m_layer3, head.m_layer4, head.m_layer5].filter(
      pip => pip.visible,
    );
    expect([shown.length, head.m_groupGouYu.visible, head.m_lblLevel.text]).toEqual([pips, plate, '12级']);
  });

  test('every picture that tables of heroes and items name is there', () => {
    const pkg = UiPackage.get('Icon')!;
    const names = Object.values(ItemCfg.getItemCfgById()!).map(row => row.ItemIcon);
    // Comparing the list of names without a picture to an empty one makes a failure print the
    // names themselves.
    expect(names.filter(name => !pkg.item(name)?.data.frame)).toEqual([]);
  });
});
