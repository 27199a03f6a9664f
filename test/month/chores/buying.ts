// Boxes, draws and shops: what the team's next steps lack comes first.
import { shops, unlockedGoods } from '#server/base/shops';
import { stacksOf } from '#server/base/stacks';
import { rewardGoods, toGoods } from '#server/core/goods';
import { type Row, tables } from '#server/core/Tables';
import { speedUpCounts } from '#server/features/travel/idle';
import { ITEM_ID, ITEM_TYPE } from '#src/game/config/ItemId';
import { optionalRewardId, piecesPerPick } from '#src/game/features/bag/boxRules';
import { mrecruitConst } from '#src/game/features/recruit/RecruitConst';
import { mstoreConst } from '#src/game/features/store/StoreConst';
import { EXCHANGE_TYPE } from '#src/game/features/treasure/TreasureEquipConst';
import { PacketID } from '#src/game/net/PacketID';
import type { Regular } from '../Regular';

/**
 * Turns what the bag and the purse hold into goods for the team, through server requests that may
 * be refused without stopping the rest. The team's need is worked out afresh from the bag by
 * wantedBy, and it steers the picks from boxes, the shop orders, the auction and the market
 * restocks. Regular calls openBoxes and then buy whenever it collects, so that the contents of
 * boxes count before money is spent. The draws of recruitMore and the purchases of buyMaterials
 * come at the end of a sitting, when the team has had its share. Purchases in shops all pass
 * through order, which keeps to limits and funds.
 */
const { REFRESH_SHOP } = mstoreConst.SHOP_TYPE;
const { RECRUIT_XK, RECRUIT_MX } = mrecruitConst.RECRUIT_TYPE;
const { NO_PREVIEW_TREASURE_BOX, RANDOM_TREASURE_BOX, REWARD_BOX, ACCOMPANY_ITEM, ITEM_MERGE_NUM_RANDOM } = ITEM_TYPE;
const { OPTIONAL_TREASURE_BOX, PRE_CAMP_BOX, OPTIONAL_FRAG_BOX, EQUIP_STRONG, EQUIP_UPSTAR, EXP_BOOKS } = ITEM_TYPE;
/**
 * These are used with an empty param, while the boxes in CHOSEN need a param that names the pick.
 */
const OPENED: readonly number[] = [NO_PREVIEW_TREASURE_BOX, RANDOM_TREASURE_BOX, REWARD_BOX, ACCOMPANY_ITEM];
const CHOSEN: readonly number[] = [OPTIONAL_TREASURE_BOX, PRE_CAMP_BOX, OPTIONAL_FRAG_BOX];
/** For gear and skills. */
const MATERIALS: readonly number[] = [EQUIP_STRONG, EQUIP_UPSTAR, EXP_BOOKS];
/** Currencies that many shops take. */
const SHARED: readonly number[] = [ITEM_ID.INGOT, ITEM_ID.SILVER, ITEM_ID.YU_CHEN];
/** For the next levels of the team. */
const COPPER_FOR_HEROES = 500_000;
/** Ingots for quick hang-ups and invitations are worth it up to these prices. */
const DEAREST = { SPEED_UP: 80, INVITATION: 100 };
/** For a restock and what it may bring. */
const LEFT_FOR_MARKET = 100;
const NEUTRAL = 3;
/**
 * Caps one use request. Of a stack of 1500, 999 are used and the other 501 wait for the next call
 * of openBoxes.
 */
const MOST_AT_ONCE = 999;

/** What the next stages of the team ask for and the bag lacks, and what its next levels ask for besides currencies. */
export function wantedBy(regular: Regular): Map<number, number> {
  // Sums the needs of the whole team before the bag is set against them. If two heroes need 30 of
  // an item each and the bag holds 40, the result is 20.
  const wanted = new Map<number, number>();
  for (const { roleId, breakLv, level } of regular.team) {
    const row = tables.where('role_promote', 'RoleID', roleId).find(one => one.LayerID === breakLv);
    // Only the third entry of the level's cost is taken. With fewer than three entries snacks
    // stays undefined and adds nothing.
    const [, , snacks] = toGoods(tables.row('role_upgradeexp', 'RoleLevel', level).UpgradeExp1);
    for (const { itemId, num } of [...toGoods(row?.ConsumeID), ...(snacks ? [snacks] : [])])
      wanted.set(itemId, (wanted.get(itemId) ?? 0) + num);
  }
  // The map may change while it is walked: setting an existing key adds no new entry, and deleting
  // the current one skips no other.
  for (const [itemId, num] of wanted) {
    const left = num - regular.player.count(itemId);
    if (left > 0) wanted.set(itemId, left);
    else wanted.delete(itemId);
  }
  return wanted;
}

export function openBoxes(regular: Regular): void {
  const { player } = regular;
  // The copy fixes which stacks are visited, because using a box changes the bag. A new stack that
  // comes out of a box waits for the next call.
  for (const { uuid, itemId, num: held } of [...stacksOf(player)]) {
    const item = tables.row('item', 'ItemID', itemId);
    const num = Math.min(held, MOST_AT_ONCE);
    const use = (count: number, param = '') =>
      regular.attempt(() => regular.ask(PacketID.WS_MSG_ITEM_USE, { uuid, num: count, param }));
    // The first two kinds go in as they are, except that merging takes whole lots only: with
    // Param1 at 10 and 37 held, 30 are used and 7 stay.
    if (OPENED.includes(item.ItemType)) use(num);
    else if (item.ItemType === ITEM_MERGE_NUM_RANDOM && num >= item.Param1) use(num - (num % item.Param1));
    else if (CHOSEN.includes(item.ItemType)) choose(regular, item, num, use);
    else if (tables.find('item_compose', 'ItemID', itemId)) continue;
  }
  // Composing follows the boxes, so their contents can pay for it. It goes one piece at a time,
  // and a refusal ends the loop even if the cost could still be paid.
  for (const { ItemID: itemId, Cost } of tables.rows('item_compose'))
    while (
      player.canPay(toGoods(Cost)) &&
      regular.attempt(() => regular.ask(PacketID.WS_MSG_ITEM_COMPOSE, { itemId, num: 1 }))
    );
}

function choose(regular: Regular, item: Row<'item'>, num: number, use: (num: number, param: string) => void): void {
  const offers = rewardGoods(optionalRewardId(item, regular.player.count(ITEM_ID.MORAL) >= 0));
  const wanted = wantedBy(regular);
  // The first offer that the team lacks wins, otherwise the first of the list. Without offers pick
  // is undefined and the box stays closed.
  const pick = offers.find(({ itemId }) => wanted.has(itemId)) ?? offers[0];
  const pieces = item.ItemType === OPTIONAL_FRAG_BOX ? piecesPerPick(item) : 1;
  // Only whole picks are made. At 50 pieces per pick, 120 pieces give 2 picks: 100 are used, the
  // param ends in _2, and 20 stay.
  const picks = Math.floor(num / pieces);
  if (pick && picks) use(picks * pieces, `${pick.itemId}_${picks}`);
}

/**
 * The order matters: the shops serve the needs first, the auction is asked only for what is still
 * lacking, and ingots go into restocks last. Restocking ends when the market sells nothing that is
 * lacking, when 100 ingots or fewer are left, or when the server refuses. Invitations are judged
 * by the price of one: 10 for 900 are bought at 90 each, 1 for 120 is not.
 */
export function buy(regular: Regular): void {
  const { player } = regular;
  if (speedUpCounts(player).freeNumber) regular.attempt(() => regular.ask(PacketID.WS_MSG_OP_SPEEDUP));
  regular.attempt(() => regular.ask(PacketID.WS_MSG_STOP_INFO));
  buyWanted(regular);
  winWanted(regular);
  // The market has other goods after each restock.
  while (
    isSoldAtMarket(wantedBy(regular)) &&
    player.count(ITEM_ID.INGOT) > LEFT_FOR_MARKET &&
    regular.attempt(() => regular.ask(PacketID.WS_MSG_STOP_REP, { ShopType: REFRESH_SHOP }))
  )
    buyWanted(regular);
  // The money of a single shop has no better use.
  for (const goods of offersOf(regular))
    if (!SHARED.includes(goods.Coin)) order(regular, goods, Infinity);
    else if (goods.ItemNum[0] === ITEM_ID.XIAKE_POST && goods.Price / goods.ItemNum[1]! <= DEAREST.INVITATION)
      order(regular, goods, Infinity);
}

/**
 * The list is complete before a caller starts to buy, so orders do not disturb the walk through
 * it. Shops without an entry in the player's stocks offer nothing.
 */
const offersOf = ({ player }: Regular) =>
  tables.rows('shop_type').flatMap(shop => (shops.of(player).stocks[shop.ShopType] ? unlockedGoods(player, shop) : []));

/**
 * Looks at all rows of the market and not at its present stock, since the question is whether a
 * restock could bring something useful.
 */
const isSoldAtMarket = (wanted: Map<number, number>): boolean =>
  tables.where('shop', 'ShopType', REFRESH_SHOP).some(({ ItemNum }) => wanted.has(ItemNum[0]!));

function buyWanted(regular: Regular): void {
  const wanted = wantedBy(regular);
  for (const goods of offersOf(regular)) {
    const [itemId = 0, each = 1] = goods.ItemNum;
    // Rounds up to whole purchases: if 25 are lacking and one purchase brings 10, three are
    // ordered.
    const lacking = Math.ceil((wanted.get(itemId) ?? 0) / each);
    // Goods without a price are taken up to their limit, wanted or not.
    if (!goods.Price) order(regular, goods, Infinity);
    else if (lacking) order(regular, goods, lacking);
  }
}

/** At once, before a bot bids more. */
function winWanted(regular: Regular): void {
  // The need is worked out again for each open lot, because a lot won just before may have met it.
  for (const { type = 0, lots = [] } of regular.ask(PacketID.WS_MSG_AUCTION_INFO)!.auctionHouseInfo ?? [])
    for (const { lotId = 0, itemId = 0, status } of lots)
      if (!status && wantedBy(regular).has(itemId))
        regular.attempt(() => regular.ask(PacketID.WS_MSG_AUCTION_DIRECTLY_LOT, { type, lotId }));
}

function order(regular: Regular, { ShopID, ShopType, Coin, Price, Limit_Num }: Row<'shop'>, most: number): void {
  const { player } = regular;
  const bought = shops.of(player).stocks[ShopType]?.bought[ShopID];
  // Goods without a purchase record are not in the shop's present stock, so nothing is asked.
  if (bought === undefined) return;
  // The smallest of three bounds counts. With no wish for a maximum, a limit of 5, 2 already
  // bought, a price of 300 and 700 in hand, it is min(Infinity, 3, 2) = 2. A price of zero skips
  // the division.
  const num = Math.min(most, Limit_Num - bought, Price ? Math.floor(player.count(Coin) / Price) : Infinity);
  // Also turns away zero and negative numbers, which buyMaterials passes when the copper is below
  // its reserve.
  if (num >= 1) regular.attempt(() => regular.ask(PacketID.WS_MSG_STOP_PAY, { ShopID, num }));
}

/** With the copper that the heroes leave over, and the dust that the treasures do. */
export function buyMaterials(regular: Regular): void {
  for (const goods of offersOf(regular)) {
    if (goods.Coin === ITEM_ID.YU_CHEN) order(regular, goods, Infinity);
    const { ItemType } = tables.row('item', 'ItemID', goods.ItemNum[0]!);
    // Read again for each offer, as earlier orders lower the copper. With 620,000 in hand and a
    // price of 30,000, four are ordered; with 450,000 the spare is negative and order does
    // nothing.
    const spare = regular.player.count(ITEM_ID.SILVER) - COPPER_FOR_HEROES;
    if (goods.Coin === ITEM_ID.SILVER && goods.Price && MATERIALS.includes(ItemType))
      order(regular, goods, Math.floor(spare / goods.Price));
  }
}

/** The tickets of all draws; at the end of the day also ingots, which have no better use then. */
export function recruitMore(regular: Regular): void {
  const { player } = regular;
  // The price is read again before each speed-up, so the loop ends as soon as the next one costs
  // more than 80 ingots.
  if (regular.isEvening)
    while (speedUpCounts(player).speedNumber && speedUpCounts(player).costNum <= DEAREST.SPEED_UP)
      if (!regular.attempt(() => regular.ask(PacketID.WS_MSG_OP_SPEEDUP))) break;
  while (player.count(ITEM_ID.FAMOUSXIA_POST))
    if (!regular.attempt(() => regular.ask(PacketID.WS_MSG_RECRUIT_ROLE, { type: RECRUIT_MX, num: 1, camp: NEUTRAL })))
      break;
  pray(regular);
  // A refusal leaves only the loop of this draw type, and the next type still gets its turn.
  for (const { DrawType: drawType, Cast } of tables.rows('treasure_draw_base'))
    while (player.canPay(toGoods(Cast)))
      if (!regular.attempt(() => regular.ask(PacketID.WS_MSG_TREASURE_DRAW, { drawType, type: 0, count: 1 }))) break;
  for (const { DrawType: drawType } of tables.rows('treasure_draw_exchange'))
    for (const exchangeType of Object.values(EXCHANGE_TYPE))
      regular.repeat(() => regular.ask(PacketID.WS_MSG_TREASURE_DRAW_EXCHANGE, { drawType, exchangeType }));
  for (const { SummonType: type, SummonNum } of tables.rows('summon_scoreexchange'))
    if (SummonNum) regular.repeat(() => regular.ask(PacketID.WS_MSG_RECRUIT_REQ_EXCHANGE_REWARD, { type }));
  // No funds are checked here: the tens go on until the server refuses or repeat reaches its 99.
  if (regular.isEvening)
    regular.repeat(() => regular.ask(PacketID.WS_MSG_RECRUIT_ROLE, { type: RECRUIT_XK, num: 10, camp: 0 }));
}

/** For the first of the team who can be prayed for. */
function pray(regular: Regular): void {
  const { player, team } = regular;
  const rows = tables.rows('select_pool');
  const wished = team.filter(({ roleId }) => rows.some(row => row.RoleID === roleId)).map(({ roleId }) => roleId);
  // Wished heroes come in the order of the team, strongest first. The whole pool follows, so that
  // orders are also spent when nobody of the team is in it.
  for (const roleId of [...wished, ...rows.map(row => row.RoleID)]) {
    const asked = { roleId, num: 1, moneyType: mrecruitConst.MONEY_TYPE.ITEM };
    // Without orders the whole search ends, not just the prayers for this hero.
    if (!player.count(ITEM_ID.JIANGHU_ORDER)) return;
    regular.repeat(() => regular.ask(PacketID.WS_MSG_RECRUIT_JHL, asked));
  }
}
