/*
 * Builds the gallery's pictures of timed events. Those of the sprint share `thirdDay`, which sets
 * the server's opening and then moves time on, and others reach their state by tapping or by
 * closing what lies on top.
 */
import type { Player } from '#server/core/Player';
import { mmodule } from '#src/framework';
import { DAY, HOUR, picture } from '../GalleryEntry';

const [SPURT, TOP_TEN, ROAD] = ['ActivitySpurtModule', 'ActivityJuntoTopTenModule', 'ActivityGreatWayModule'];
const CELEBRATION = 'MysteryCelebrationModule';

/** The server opened an hour ago; two days later the first sprint is over and the second runs. */
const cameToday = (player: Player) => void (player.data.since = player.game.clock.now() - HOUR * 1000);
const thirdDay = { arrange: cameToday, later: 2 * DAY };

export const entries = [
  picture('ActivitySpurtModule', thirdDay),
  picture('ActivitySpurtModule running', { ...thirdDay, tall: true, steps: [SPURT, `${SPURT}.m_listToggle.1`] }),
  picture('ActivitySpurtTargetModule', { ...thirdDay, steps: [SPURT, '全部目标'] }),
  picture('ActivitySpurtRankModule', { ...thirdDay, steps: [SPURT, '排行榜'] }),
  picture('ActivitySpurtTop3Module', {
    ...thirdDay,
    greeted: true,
    async play(game) {
      await game.run(3);
      // Closes the topmost screen until the wanted one appears, five times at the most, so a
      // screen that never comes cannot hang the run.
      for (let left = 5; left > 0 && !game.screens.includes('ActivitySpurtTop3Module'); left--) {
        mmodule.hideModule(game.screens.at(-1)!);
        await game.run(1);
      }
    },
  }),
  picture('ActivityJuntoTopTenModule'),
  picture('ActivityJuntoTopTenModule likes', { later: 9 * DAY, tall: true }),
  picture('ActivityJuntoTopTenRewardModule', { steps: [TOP_TEN, '名次奖励'] }),
  picture('ActivityGreatWayModule'),
  picture('ActivityGreatWayModule ahead', { tall: true, steps: [ROAD, `${ROAD}.m_Btn_4`] }),
  picture('ActivityGreatWayModule claimed', {
    wait: 6,
    async play(game) {
      await game.open(ROAD);
      for (const day of [2, 1, 0]) {
        await game.tap(`${ROAD}.m_Btn_${day}`);
        await game.tap(`${ROAD}.m_list2.1.m_btnGet`);
        // Closes what the claim opened above the road, so the next day's button is free. With
        // screens [lobby, road, reward] the slice starts at 2 and yields the reward alone; it is a
        // copy, so hiding does not upset the loop.
        for (const screen of game.screens.slice(game.screens.indexOf(ROAD) + 1)) mmodule.hideModule(screen);
      }
    },
  }),
  picture('MysteryCelebrationModule'),
  picture('MysteryCelebrationModule exchange', { steps: [CELEBRATION, `${CELEBRATION}.m_btnExchange`] }),
  picture('MysteryCelebrationModule gifts', { tall: true, steps: [CELEBRATION, `${CELEBRATION}.m_btnGift`] }),
];
