/*
 * Draws the game's shared widgets onto boards for the gallery. sheet turns a drawing function into
 * an entry and hands it a new Board when the picture is drawn; the function adds rows and named
 * components and fills them through the item and hero utilities. Some ids are fixed and others are
 * looked up in the config tables, so a change to the tables can change a picture. Special states
 * are mostly set by choosing a controller's page once the widget is filled. kit works without a
 * Board: it loads packages and shows one component.
 */
import { BagGrid } from '#src/game/bases/BagGrid';
import { ItemCfg } from '#src/game/features/bag/ItemCfg';
import { RoleCfg } from '#src/game/features/knight/RoleCfg';
import { manimUtil } from '#src/game/widgets/motion/AnimUtil';
import type { ItemExtData } from '#src/game/features/bag/BagConst';
import type { CompBtnItemExt } from '#src/game/widgets/components/CompBtnItemExt';
import type { CompCostItemExt } from '#src/game/widgets/components/CompCostItemExt';
import type { CompSkillItemExt } from '#src/game/widgets/components/CompSkillItemExt';
import type { CompTopExt } from '#src/game/widgets/components/CompTopExt';
import type { CompWriterTxtExt } from '#src/game/widgets/components/CompWriterTxtExt';
import { type ItemCell, mitemUtil } from '#src/game/widgets/items/ItemUtil';
import { mroleUtil } from '#src/game/widgets/heroes/RoleUtil';
import type * as Gui from '#src/gen/gui/Common';
import { UiComponent, type UiLoader, UiPackage, type UiProgress, UiRoot } from '#src/uikit';
import { Board } from '../Board';
import { board, type EntryOptions, type GalleryEntry } from '../GalleryEntry';
import type { GalleryGame } from '../GalleryGame';
import { madeUpStacks } from '#test/samples/madeUpStacks';

/**
 * The options are spread last, so an entry can replace the default detail of 2. The Board is made
 * inside the callback, not when this list is loaded.
 */
const sheet = (
  name: string,
  look: 'ink' | 'paper',
  draw: (board: Board) => void,
  options: EntryOptions = {},
): GalleryEntry => board(name, () => draw(new Board(look)), { detail: 2, ...options });

/** All standard elements: the theme's pieces under their names, and the controls at work. */
async function kit(game: GalleryGame): Promise<void> {
  // The packages must be there before the next line, which builds a component out of Gallery.
  await game.loadPackages('Icon', 'Store', 'Lobby', 'Gallery');
  UiRoot.inst.addChild(UiPackage.create('ui://Gallery/Kit')!).setScale(0.5);
}

/**
 * Takes the match at position skip among items of this quality and of type 2, 5 or 9: itemOf(6)
 * gives the first, itemOf(6, 1) the second. When there are too few matches it falls back to
 * 3010001, so a picture may repeat that item instead of failing.
 */
const itemOf = (quality: number, skip = 0) =>
  Object.values(ItemCfg.getItemCfgById()!).filter(
    ({ ItemQuality, ItemType }) => ItemQuality === quality && [2, 5, 9].includes(ItemType),
  )[skip]?.ItemID ?? 3010001;
/**
 * Has no fallback, unlike itemOf: firstOf(3, 31) needs at least 32 items of type 3 in the table,
 * or reading ItemID throws.
 */
const firstOf = (type: number, skip = 0) => ItemCfg.getTypeItemCfgByItemType(type)![skip]!.ItemID;

function items(board: Board): void {
  // Adds one item cell to the current row. The optional more runs after setItemInfo, so a page
  // chosen there is not overwritten by the filling.
  const item = (
    id: number,
    count?: number | string,
    ext?: ItemExtData,
    more?: (widget: CompBtnItemExt) => void,
    need?: number,
    red = false,
  ) =>
    board.add<CompBtnItemExt>('CompBtnItem', widget => {
      mitemUtil.setItemInfo(widget, id, count, red, false, ext, need);
      more?.(widget);
    });
  board.row('每种品质');
  // One cell for each quality from 1 to 9, with the count at index quality - 1, so quality 3 shows
  // 36 and quality 9 shows 9999999. The skip of 1 asks for the second matching item.
  for (let quality = 1; quality <= 9; quality++)
    item(itemOf(quality, 1), [1, 8, 36, 120, 999, 12345, 99999, 123456, 9999999][quality - 1]);
  board.row('数量：自有、零、9999.9万、不足、足够、红点、居中');
  // No count is passed here, while the next line passes a real zero; the two must stay distinct,
  // as the row title lists them as separate cases.
  item(3010001);
  item(3010001, 0);
  // 99999000 is 9999.9 times ten thousand, the value that the row title writes with 万.
  item(3010001, 99999000);
  // Here 3 are at hand and 5 are needed, the short case; the next line has 5 of 5, which is just
  // enough.
  item(3010001, 3, undefined, undefined, 5);
  item(3010001, 5, undefined, undefined, 5);
  item(itemOf(5), 12, undefined, undefined, undefined, true);
  board.add<CompBtnItemExt>('CompBtnItem', widget =>
    mitemUtil.setItemInfo(widget, itemOf(4), 26, false, false, undefined, undefined, 'middle'),
  );
  item(itemOf(3), 26, { slv: 12 });
  board.row('装备、碎片、时光匣、名牌、秘籍、头像、头像框、已选、遮罩');
  item(firstOf(3, 1), 1, { slv: 12, star: 7 }, w => void (w.m_numState.selectedPage = 'no'));
  item(firstOf(3, 31), 1, { slv: 3, star: 20 }, w => void (w.m_numState.selectedPage = 'no'));
  item(firstOf(3, 22), 1, undefined, w => void (w.m_numState.selectedPage = 'no'));
  item(firstOf(55, 3), 26);
  // Added directly because the item helper builds only CompBtnItem, and this component is filled
  // through updateItemInfo.
  board.add<CompBtnItemExt & ItemCell>('CompBtnItemWithGrid', cell => mitemUtil.updateItemInfo(cell, firstOf(4), 1));
  item(firstOf(100, 4), 12);
  item(firstOf(6, 2), 3);
  item(firstOf(97), 1);
  item(firstOf(98), 1);
  item(itemOf(6), 5, undefined, w => void (w.m_maskState.selectedPage = 'select'));
  item(itemOf(6, 1), 5, undefined, w => void (w.m_maskState.selectedPage = 'yes'));
  board.row('带名称、特权、可取回、小号');
  for (const [id, privileged] of [
    [itemOf(7), true],
    [firstOf(26, 2), false],
    [firstOf(55, 5), false],
    [itemOf(1), false],
  ] as const)
    board.add<Gui.CompBtnItemWithNameGui>('CompBtnItemWithName', cell => {
      mitemUtil.setItemNameInfo(cell, id, 1234567);
      cell.m_isPrivilege.selectedPage = privileged ? 'yes' : 'no';
    });
  board.add<Gui.CompBtnItemWithSubGui>('CompBtnItemWithSub', cell => {
    mitemUtil.setItemInfo(cell.m_item, itemOf(5), 6);
    cell.m_reduce.selectedPage = 'yes';
  });
  board.add<Gui.CompBtnSmallItemGui>('CompBtnSmallItem', cell => {
    mitemUtil.setItemInfo(cell.m_smalItem, itemOf(5), 6);
    cell.m_smalItem.m_maskState.selectedPage = 'select';
  });
  board.row('未达成、可领取、已领取、锁定、空格');
  // The state is used twice below: as the index of the controller page and as the skip for itemOf.
  // States 0, 1 and 2 therefore ask for different items, while the last pair repeats state 0 and
  // differs from the first only in its lock.
  for (const [state, lock] of [
    [0, 'no'],
    [1, 'no'],
    [2, 'no'],
    [0, 'yes'],
  ] as const)
    board.add<Gui.CompBtnItemWithLockGui>('CompBtnItemWithLock', cell => {
      mitemUtil.updateItemInfo(cell, itemOf(4, state), 20);
      cell.m_state_get.selectedIndex = state;
      cell.m_lock.selectedPage = lock;
    });
  // A null item stands for the empty cell that ends the row title; the next line does the same for
  // the grid variant.
  board.add<ItemCell>('CompBtnItemWithLock', cell => mitemUtil.updateItemInfo(cell, null));
  board.add<ItemCell>('CompBtnItemWithGrid', cell => mitemUtil.updateItemInfo(cell, null));
  board.row('材料、价格、星');
  board.add<Gui.CompCostWithDescItemGui>('CompCostWithDescItem');
  board.add<Gui.CompUniqueItemGui>('CompUniqueItem', cell => void (cell.m_uiType.selectedPage = 'haveBg'));
  board.add<Gui.CompCostItemGui>('CompCostItem');
  board.add<Gui.CompCostItemGui>('CompCostItem', cell => void (cell.m_costState.selectedPage = 'free'));
  for (const red of [false, true])
    board.add<Gui.CompBgIconTxtGui>(
      'CompBgIconTxt',
      tag => void (tag.m_compTxt.m_ctrlColor.selectedPage = red ? 'red' : 'white'),
    );
  for (const stars of [3, 6, 14, 30])
    board.add<UiComponent>('ComStarItemUI', row => void mitemUtil.getStarLv(stars, row));
  board.add('CompStarItem');
  board.add<Gui.CompStarItemGui>('CompStarItem', star => void (star.m_emptyState.selectedPage = 'yes'));
  board.add<Gui.CompStarItemGui>('CompStarItem', star => void (star.m_bigState.selectedPage = 'yes'));
  board.row('页签');
  for (const on of [false, true])
    board.add<Gui.CompBtnBagItemGui>('CompBtnBagItem', tab => void (tab.m_redState.selectedPage = on ? 'yes' : 'no'));
  board.add('CommonBagStateBtn');
  board.add<Gui.CommonBagStateBtnGui>('CommonBagStateBtn', button => void (button.m_clickState.selectedPage = 'no'));
}

const HEROES = [
  1020103, 1020302, 1020402, 1020602, 1020101, 1020201, 1020801, 1021304, 1021316, 1020203, 1020503, 1021102,
];
const STAGES = [30, 40, 50, 52, 61, 62, 72, 81, 90];

function heroes(board: Board): void {
  board.row('各品阶的头像');
  // Pairs each of the nine stages with the hero at the same index, so HEROES must stay at least as
  // long as STAGES. The number 12 * i + 1 runs from 1 to 97, which shows both one and two digits.
  STAGES.forEach((stage, i) =>
    board.add<Gui.CompHeadGui>('CompHead', head =>
      mroleUtil.setRoleHeadInfo(head, HEROES[i]!, 12 * i + 1, false, stage),
    ),
  );
  board.row('只有头像、遮罩、掌门、空位、未知');
  board.add<Gui.CompHeadGui>('CompHead', head => mroleUtil.setRoleHeadInfo(head, HEROES[5]!, 60, true, 70, false));
  board.add<Gui.CompHeadGui>('CompHead', head => {
    // Fill first, then choose the page: the mask is an extra state on top of an ordinary head.
    mroleUtil.setRoleHeadInfo(head, HEROES[6]!, 60, false, 72);
    head.m_maskState.selectedPage = 'yes';
  });
  board.add<Gui.CompHeadGui>('CompHead', head => {
    mroleUtil.setRoleHeadInfo(head, HEROES[7]!, 60, false, 52);
    head.m_isMc.selectedPage = 'yes';
  });
  board.add<Gui.CompHeadGui>('CompHead', head => mroleUtil.setRoleHeadInfoNull(head));
  board.add<Gui.CompHeadGui>('CompHead', head => mroleUtil.setRoleHeadInfoNull(head, true));
  board.add('CompHeadWithMask');
  board.add<Gui.CompHeadWithNameGui>('CompHeadWithName', cell => {
    mroleUtil.setRoleHeadInfo(cell.m_head, 1020302, 20, false, 40);
    cell.m_nameLabel.text = RoleCfg.getRoleCfg(1020302)!.RoleName;
  });
  board.row('可上阵的侠客：可选、已上阵、助战、在别队；名册：在队、红点');
  // Fills a cell with a level 60 hero and then applies the optional change, so the cells of this
  // row differ only in the hero and in the state set by the caller.
  const cell = (id: number, set?: (cell: Gui.CompHeadCellGui) => void) =>
    board.add<Gui.CompHeadCellGui>('CompHeadCell', one => {
      mroleUtil.setRoleHeadCell(one, { roleId: id, level: 60, breakLv: 72 });
      set?.(one);
    });
  cell(1020101);
  cell(1020201, one => void (one.m_maskState.selectedPage = 'yes'));
  cell(1020801, one => void (one.m_assistState.selectedPage = 'yes'));
  cell(1020401, one => void (one.m_ctrlTeam.selectedPage = 'yes'));
  // The two controllers spell their pages differently: m_inQueueState takes NO and YES as they
  // are, m_redState needs lower case, hence the mapping below.
  for (const state of ['NO', 'YES'] as const)
    board.add<Gui.CompKnightCardItemGui>('CompKnightCardItem', card => {
      mroleUtil.setRoleHeadInfo(card.m_btnItem, 1020901, 45, false, 72);
      card.m_inQueueState.selectedPage = state;
      card.m_redState.selectedPage = state === 'YES' ? 'yes' : 'no';
    });
  board.add('CompSelectMask');
  board.add('CompSelectCircleMask');
  board.row('武学：绝技、主动、心法、带名、空位、已满');
  // The ids follow the first three words of the row title. Only 10101, the first of them, passes
  // true as the last argument of setSkillTypeIcon.
  for (const id of [10101, 2011, 201])
    board.add<CompSkillItemExt>('CompSkillItem', skill => {
      mitemUtil.setSkillItem(id, skill, 1, 1);
      skill.m_showSkillTag.selectedPage = 'yes';
      mroleUtil.setSkillTypeIcon(skill.m_iconFlag, id, id === 10101);
    });
  board.add<CompSkillItemExt>('CompSkillItem', skill => {
    mitemUtil.setSkillItem(10201, skill, 1, 1);
    skill.m_skillNameControl.selectedPage = 'yes';
    skill.m_skillName.text = '后半句';
  });
  board.add('CompSkillBaseItem');
  board.add<Gui.CompSkillBaseItemGui>('CompSkillBaseItem', skill => void (skill.m_emptyState.selectedPage = 'yes'));
  board.add<Gui.CompSkillBaseItemGui>('CompSkillBaseItem', skill => {
    skill.m_maxLevelState.selectedPage = 'yes';
    skill.m_redState.selectedPage = 'yes';
  });
  board.add('CommonRoleSkillItem');
  board.add('CommonRoleAttrItem');
  board.row('品阶、门派、阵营、位置、职责、状态');
  for (const stage of [30, 52, 72])
    board.add<Gui.CommonKnightQualityItemGui>('CommonKnightQualityItem', one =>
      mroleUtil.setRoleQualityLayerInfo(one, stage),
    );
  // Adds a small cell and hands its icon loader to the given setter, so the various icon setters
  // of mroleUtil can share one way onto the board.
  const sign = (set: (target: UiLoader) => void) =>
    board.add<Gui.CompKnightQualityItemGui>('CompKnightQualityItem', one => set(one.m_icon), 8);
  for (const stage of STAGES) sign(target => mroleUtil.setRoleQualityIcon(target, stage));
  for (let faction = 1; faction <= 13; faction++) sign(target => mroleUtil.setFactionIconByFacId(target, faction));
  // Three signs for each of four heroes, twelve in all, in the order camp, location, duty.
  for (const id of [1020101, 1020501, 1020901, 1021304]) {
    sign(target => mroleUtil.setCampIcon(target, id));
    sign(target => mroleUtil.setLocationIcon(target, id));
    sign(target => mroleUtil.setDutyIcon(target, id));
  }
  for (let buff = 1; buff <= 6; buff++) {
    // A buff sign needs two loaders. This cell supplies the background, the one added by sign
    // supplies the buff, and setRoleBuffIcon receives both together. The cell is added first
    // because its loader must exist when the setter runs.
    const { m_icon: m_loaderBg } = board.add<Gui.CompKnightQualityItemGui>('CompKnightQualityItem', undefined, -56);
    sign(m_loaderBuff => mroleUtil.setRoleBuffIcon(buff, { m_loaderBuff, m_loaderBg }));
  }
  board.row('侠客牌');
  // Eight cards use the stages at index 0 to 7, that is 30 up to 81; stage 90 does not appear
  // here.
  HEROES.slice(0, 8).forEach((roleId, i) =>
    board.add<Gui.CompFSRoleCardGui>('CompFSRoleCard', card => {
      mroleUtil.setCardHeroInfo(card, { roleId, level: 60, breakLv: STAGES[i] });
      card.m_lblName.text = RoleCfg.getRoleCfg(roleId)!.RoleName;
    }),
  );
}

function plain(board: Board): void {
  board.row('说话、空列表、提示');
  board.add<CompWriterTxtExt>('CompWriterTxt', text => {
    // The text has to be started before showAllText can complete it. Asking for the whole line at
    // once keeps the picture from depending on how far the writing has come.
    text.startAni('你来晚了。<color=#a83523>钟</color>我先替你敲了，粥也替你喝了。');
    text.showAllText();
  });
  board.add('CompEmptyTip2');
  board.row('数量、花费');
  board.add<Gui.CommonSliderViewGui>('CommonSliderView', view => void ((view.m_proSlider as UiProgress).value = 60));
  for (const [itemId, num] of [
    [3010001, 1800],
    [3010002, 99999],
    [firstOf(100, 2), 20],
  ] as const)
    board.add<CompCostItemExt>('CompCostItem2', cost => mitemUtil.setItemCost(cost, { itemId, num }));
  board.add('CompCostItem3');
  board.row('标题、线、数字');
  board.add('CompTxtLine');
  board.add('CompIconLine');
  board.add('CompFightTxt4');
  board.add('CompFightTxt3');
  board.add('CompFightWithBg');
  board.add('CompIdx');
  board.add('CompTimeItem');
  board.add('CompEmptyCloseTxt');
  board.add('CompEmptyTip');
  board.row('底板');
  // These panels get one common size, so that their frames can be compared side by side.
  for (const name of ['CompCommonBg', 'CompCommonBg1', 'CompCommonBg3', 'CompCommonBg4'])
    board.add(name, panel => panel.setSize(440, 260));
  board.row('');
  board.add('CompCommonBg2');
}

/** Coins and goods on their way to the bar and the head, over a full bag. */
function flights(board: Board): void {
  const grid = board.add<Gui.CompBagListGui>('CompBagList');
  // Leaves out item types 100 and 15, both for the bag below and for the goods that fly later.
  const stacks = Object.values(ItemCfg.getItemCfgById()!).filter(({ ItemType }) => ItemType !== 100 && ItemType !== 15);
  new BagGrid(grid).show(madeUpStacks(stacks, 200));
  // Scrolled only after show has filled the list, since an empty list has nothing to scroll.
  grid.m_list_ItemInfo.scrollPane.posY = 90;
  const top = UiRoot.inst.addChild(UiPackage.create('ui://Common/CompTop') as CompTopExt);
  // Added to the root after the top bar, so what flies in this layer is drawn over the bar. It is
  // sized to the root on the next line.
  const layer = UiRoot.inst.addChild(new UiComponent());
  layer.setSize(UiRoot.inst.width, UiRoot.inst.height);
  const { m_gold: gold } = top.m_topBg;
  // The coins start at 350, 900 and head for the gold display of the bar, which is also passed as
  // the node to animate.
  manimUtil.coinBoomAnim({
    texName: '3010001',
    iconSize: { width: 54, height: 54 },
    aimNode: gold,
    initPos: { x: 350, y: 900 },
    animParent: layer,
    animNode: gold,
  });
  // Takes up to eight items, at index 60 to 67 of the filtered list, and keeps only their ids.
  const goods = stacks.slice(60, 68).map(({ ItemID }) => ({ itemId: ItemID }));
  manimUtil.goodsAnim({ goods, aimNode: top.m_role.m_head, animParent: layer });
}

/**
 * The flights entry asks for a wait of 0.9 so that the picture catches the pieces under way; a
 * change to the length of those animations may call for another value.
 */
export const entries = [
  board('kit', kit, { height: 2630, detail: 2, logs: /smaller than 18 px/ }),
  sheet('widgets items', 'ink', items),
  sheet('widgets heroes', 'ink', heroes, { tall: true }),
  sheet('widgets plain', 'paper', plain, { height: 2000 }),
  sheet('widgets flights', 'ink', flights, { wait: 0.9 }),
  sheet('TaskTipsUI', 'paper', board => board.add('TaskTipsUI')),
];
