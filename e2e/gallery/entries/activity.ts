/*
 * Builds the gallery entries for the activity, recharge and gift screens. Where a screen depends
 * on server state, an arrange function writes that state straight into the player's feature
 * records. Where it depends on earlier input, steps or a play function open a module and tap
 * through it. offerBags and pay each serve several entries, so changing one value in them alters
 * several pictures.
 */
import { privilegeGifts } from '#server/base/privileges';
import { recharges } from '#server/base/recharges';
import { setAmount } from '#server/base/wallet';
import type { Player } from '#server/core/Player';
import { dailySpecial } from '#server/features/activity/dailySpecial';
import { firstCharge } from '#server/features/activity/firstCharge';
import { funds } from '#server/features/activity/funds';
import { monthCards } from '#server/features/activity/monthCards';
import { pushGifts } from '#server/features/activity/pushGifts';
import { ITEM_ID } from '#src/game/config/ItemId';
import type { UiList } from '#src/uikit';
import { DAY, HOUR, picture } from '../GalleryEntry';

const MALL = 'ActivitySpecialMallModule';

/**
 * Gives three push gifts staggered end times. The index sets the distance: 101 ends 5 hours from
 * now, 202 after 6 and 301 after 7, so the countdowns differ. The clock counts milliseconds, hence
 * the factor 1000.
 */
function offerBags(player: Player): void {
  [101, 202, 301].forEach(
    (id, i) => (pushGifts.of(player).until[id] = player.game.clock.now() + (i + 5) * HOUR * 1000),
  );
}

/**
 * Puts the player in the state of someone who has paid, across five features at once. It writes
 * the records directly and makes no purchase, so the values have to agree with one another by
 * hand.
 */
function pay(player: Player): void {
  const reachedAt = player.game.clock.now() - DAY * 1000;
  Object.assign(recharges.of(player), { total: 18, today: 6 });
  // Tier 2 is reached with nothing picked, while tiers 1 and 3 already have pick 1, so one picture
  // shows both conditions.
  firstCharge.of(player).tiers = {
    1: { reachedAt, picked: [1] },
    2: { reachedAt, picked: [] },
    3: { reachedAt, picked: [1] },
  };
  Object.assign(funds.of(player), { bought: [1], claimed: [1101, 1102, 1103, 1104, 1105, 1106] });
  // Card 2 counts from reachedAt, which lies one day back, so it has 19 days left rather than 20.
  // Card 3 has an end of 0.
  Object.assign(monthCards.of(player), { until: { 2: reachedAt + 20 * DAY * 1000, 3: 0 }, claimed: [2] });
  Object.assign(dailySpecial.of(player), { bought: [3], fullDays: 7 });
}

export const entries = [
  picture('ActivityEnterModule'),
  picture('ActivityEnterModule tall', { tall: true, arrange: offerBags }),
  picture('ActivityBannerModule'),
  picture('ActivityBannerModule open', { steps: ['ActivityBannerModule', 'ActivityBannerModule.m_btnOpen'] }),
  picture('ActivityPushModule', { arrange: offerBags }),
  picture('ActivityAlertModule', { data: { num: 30, what: '终身卡' } }),
  picture('ActivityRechargeModule', {
    data: { activityId: 1011, uniqueId: 3, itemId: 3019901, num: 6, what: '月卡', price: 6, payMoney() {} },
  }),
  picture('FirstChargeMainUIModule'),
  picture('FirstChargeMainUIModule paid', {
    arrange: pay,
    steps: ['FirstChargeMainUIModule', 'FirstChargeMainUIModule.m_hero3'],
  }),
  picture('ActivityLoginModule'),
  picture('ActivityLoginModule claimed', {
    // The claim brings up PropModule, which has to be dismissed or it would cover the login screen
    // in the picture.
    async play(game) {
      await game.open('ActivityLoginModule');
      await game.tap('ActivityLoginModule.m_item0');
      await game.dismiss('PropModule');
    },
    wait: 2,
  }),
  picture('ActivityMonthlyCardModule'),
  picture('ActivityMonthlyCardModule held', { arrange: pay, tall: true }),
  picture('ActivityFundModule'),
  picture('ActivityFundModule bought', { arrange: pay }),
  picture('ActCycleGiftModule'),
  picture('ActCycleGiftModule poor', { arrange: player => setAmount(player, ITEM_ID.INGOT, 40) }),
  picture('ActCycleGiftModule tall', { tall: true, steps: ['ActCycleGiftModule', 'ActCycleGiftModule.m_typeBtn1'] }),
  picture('ActCycleGiftModule sold out', {
    // Taps the item by its visible label, so renaming that item breaks this entry. The list is
    // scrolled last, after the reward is dismissed and the game has run on, so that the picture
    // shows its bottom rows.
    async play(game) {
      await game.open('ActCycleGiftModule');
      await game.tap('白送的早饭');
      await game.dismiss('PropModule');
      await game.run(1);
      game.find<UiList>('ActCycleGiftModule.m_itemList').scrollPane.scrollBottom();
    },
    wait: 2,
  }),
  picture('ActivityCycleGiftTipModule', { steps: ['ActCycleGiftModule', '赶路干粮'] }),
  picture('ActivitySpecialMallModule'),
  picture('ActivitySpecialMallModule streak', { arrange: pay, tall: true }),
  picture('ActivitySpecialMallModule sale', { data: { jump: true, index: 1 } }),
  picture('ActGiftOpenServerModule', { steps: [MALL, `${MALL}.m_typeList.2`, '逛全场'] }),
  picture('ActivityGoldShopModule'),
  picture('ActivityDailyRechargeModule'),
  picture('ActivityDailyRechargeModule due', { arrange: pay }),
  picture('ActivityDailyRechargeModule claimed', {
    arrange: pay,
    // Starts from the same pay state as the due picture above and goes one tap further, claiming
    // the reward and clearing PropModule away.
    play: async game => {
      await game.open('ActivityDailyRechargeModule');
      await game.tap('领取');
      await game.dismiss('PropModule');
    },
    wait: 4,
  }),
  picture('ActivityPrivilegeGiftModule'),
  picture('ActivityPrivilegeGiftModule held', {
    tall: true,
    // Replaces the whole until record, so gifts other than 3 and 4 have no entry in it. One ends
    // in 2 days and the other in 20, giving a short and a long remaining time.
    arrange(player) {
      const now = player.game.clock.now();
      privilegeGifts.of(player).until = { 3: now + 2 * DAY * 1000, 4: now + 20 * DAY * 1000 };
    },
  }),
  picture('ActivityVQModule'),
];
