// Compares prices, and the ratios that offers print, with the table item_worth: what one piece of a good is worth, in
// ingots.
const INGOT = 3010002;
const DUEL_TICKET = 3010053;
/** Their prices stand among the constants. */
const SWORD_COIN = { GOODS: '3010020_1', PRICE_ROW: 4106 };
const POISON = { GOODS: '3030402_1', PRICE_ROW: 11 };
const INGOTS_A_YUAN = 100;
/** For which a card without an end is reckoned. */
const DAYS_OF_A_LASTING_CARD = 365;
const CHOICE_BOXES = [26, 27, 34];
const PASS_TRACKS = { 1: 'battlepass_daily', 2: 'battlepass_maze', 3: 'battlepass_arena', 4: 'battlepass_club' };

/** The least and the most that may be asked, as a share of the worth. */
const SHOP = [0.5, 1.5];
/** Can be bought once, or a few times. */
const OFFER = [0.1, 1.1];
/** What an offer says to have cost before. */
const STRUCK = [0.75, 1.1];
/** No exchange gives back more than it took. */
const EXCHANGE = [0.95, Infinity];
/** By how much a printed ratio may be off. */
const ROUNDING = 0.1;

const ingots = num => `${INGOT}_${num}`;
const joined = (rows, column) => rows.flatMap(row => row[column] || []).join(',');

/** "八五折" and "8.5折" are 0.85; other labels tell no ratio. */
function shareOf(label) {
  const digits = /^([一二三四五六七八九\d.]+)折$/.exec(label)?.[1];
  return (
    digits && Number(`0.${digits.replace('.', '').replace(/\D/g, one => String('零一二三四五六七八九'.indexOf(one)))}`)
  );
}

/**
 * Every sale: what a row gives (of a list, one) and takes, and the band for its price. What it prints is the price as a
 * `share` of the worth, or how many `times` the worth holds the price.
 */
function* sales(tables) {
  const yuan = new Map(tables.recharge_config.map(row => [row.RechargeID, row.RechargeAmount]));
  const priceOf = ({ Price, RechargeID }) => ingots(Price || INGOTS_A_YUAN * (yuan.get(RechargeID) ?? 0));
  const towerGoods = new Map(tables.reward_infinitytower.map(row => [row.RewardID, row.RewardList1]));

  for (const table of ['shop', 'singledout_shop'])
    for (const row of tables[table]) {
      const share = shareOf(row.Discount);
      yield { table, row, gives: row.ItemNum, takes: `${row.Coin}_${row.Price}`, band: SHOP, share };
    }
  for (const row of tables.autoshop)
    yield { table: 'autoshop', row, gives: `${row.Item}_1`, takes: `${row.Coin}_${row.Price}`, band: SHOP };
  for (const row of tables.arena_price)
    yield { table: 'arena_price', row, gives: `${DUEL_TICKET}_1`, takes: ingots(row.Price), band: SHOP };
  for (const row of tables.globalid.filter(({ ID }) => ID === SWORD_COIN.PRICE_ROW))
    yield { table: 'globalid', row, gives: SWORD_COIN.GOODS, takes: row.Value.replace(/^\d+_/, ''), band: SHOP };
  for (const row of tables.singledout_constant.filter(({ Id }) => Id === POISON.PRICE_ROW))
    yield { table: 'singledout_constant', row, gives: POISON.GOODS, takes: row.Value, band: SHOP };
  for (const row of tables.summon_base) {
    const [ticket, instead] = row.Cast.split(',');
    yield { table: 'summon_base', row, gives: ticket, takes: instead, band: SHOP };
  }
  for (const row of tables.activity_conversion)
    yield { table: 'activity_conversion', row, gives: row.ConversionItem, takes: row.ConversionCost, band: SHOP };
  for (const row of tables.item_compose)
    yield { table: 'item_compose', row, gives: `${row.ItemID}_1`, takes: row.Cost, band: EXCHANGE };
  for (const row of tables.exquisite_config)
    yield { table: 'exquisite_config', row, gives: row.ResolveReturn, takes: `${row.ExquisiteID}_1`, band: EXCHANGE };

  // A box of which one thing may be taken, or pieces that make up such a box.
  const boxes = tables.item.filter(({ ItemType }) => CHOICE_BOXES.includes(ItemType));
  for (const row of boxes) {
    const choices = tables.reward_base.filter(({ RewardID }) => [row.Param2, row.Param3].includes(RewardID));
    const gives = choices.flatMap(({ RewardList1 }) => RewardList1.split(','));
    yield { table: 'item', row, gives, takes: `${row.ItemID}_${row.Param4 || 1}`, band: EXCHANGE, share: 1 };
  }

  for (const table of ['treasure_gift', 'treasure_draw_gift'])
    for (const row of tables[table]) yield { table, row, gives: row.Reward, takes: ingots(row.Cast), band: OFFER };
  for (const row of tables.vip_upgrade)
    yield { table: 'vip_upgrade', row, gives: row.LevelGift, takes: row.GiftCost, band: OFFER };
  for (const row of tables.achieve_gift)
    yield { table: 'achieve_gift', row, gives: row.item, takes: row.prize, band: OFFER, share: row.prizeDiscount / 10 };
  for (const row of tables.main_tower.filter(({ RewardID }) => RewardID)) {
    const gives = towerGoods.get(row.RewardID);
    yield { table: 'main_tower', row, gives, takes: row.CurrentPrice, band: OFFER };
    yield { table: 'main_tower', row, gives, takes: row.OriginalPrice, band: OFFER, share: 1 };
  }
  for (const table of [
    'cycle_gift_config',
    'festival_gift_config',
    'dailygift_config',
    'activity_gift',
    'popup_config',
  ])
    for (const row of tables[table]) {
      const share = row.Discount && 100 / row.Discount;
      yield { table, row, gives: row.ChargedGift ?? row.GiftContent, takes: priceOf(row), band: OFFER, share };
    }

  // They print the worth in hundredths of the price, and above the price what they would cost in whole yuan.
  for (const row of tables.teachingtask_config) {
    const gives = row.Content;
    yield { table: 'teachingtask_config', row, gives, takes: priceOf(row), band: OFFER, share: 100 / row.Cut };
    yield { table: 'teachingtask_config', row, gives, takes: ingots(INGOTS_A_YUAN * row.Discount), band: STRUCK };
  }

  const packs = [
    ...tables.monthly_card.map(row => {
      const days = Array(row.Validity || DAYS_OF_A_LASTING_CARD).fill(row.Daily);
      return ['monthly_card', row, [row.Stand, ...days].join(','), row.Total, row.Magnification];
    }),
    ...tables.fund_config.map(row => {
      const stages = tables.fund_config.filter(({ Type }) => Type === row.Type);
      return ['fund_config', row, joined(stages, 'GetGift'), row.TotalValue, row.DiscountMagnification];
    }),
    ...tables.battle_pass.map(row => {
      const goods = joined(tables[PASS_TRACKS[row.BattlePassID]], 'PayReward');
      return ['battle_pass', row, goods, row.BattlePassWorth, row.BattlePassRebate];
    }),
  ];
  for (const [table, row, gives, total, times] of packs) {
    yield { table, row, gives, takes: ingots(total), band: OFFER, share: 1 };
    yield { table, row, gives, takes: priceOf(row), band: OFFER, times };
  }
}

/** `report` is called with the table, the row and the text of each fault. */
export function findWorthFaults(tables, report) {
  const worths = new Map(tables.item_worth.map(row => [String(row.ItemID), row.Worth]));
  for (const { table, row, gives, takes, band, share, times } of sales(tables)) {
    if (!gives) continue;
    const worthOf = goods =>
      goods.split(',').reduce((sum, pair) => {
        const [id, num] = pair.split('_');
        if (!worths.has(id)) report(table, row, `item_worth has no ${id}`);
        return sum + worths.get(id) * num;
      }, 0);
    const worth = Math.max(...[gives].flat().map(worthOf));
    const price = worthOf(takes);
    if (!price) continue;
    const text = `asks ${+price.toFixed(1)} ingots for goods worth ${+worth.toFixed(1)}`;
    if (price < band[0] * worth || price > band[1] * worth) report(table, row, text);
    if (share && Math.abs(price / worth / share - 1) > ROUNDING) report(table, row, `${text}, which is not ${share}`);
    if (times && Math.floor(worth / price) !== times)
      report(table, row, `${text}, which is not ${times} times as much`);
  }
}
