/*
 * Builds the gallery's pictures of login, server choice, connection trouble and the gifts for new
 * players. Entries for visitors go through `passNotices` where they must be logged in, and the
 * trouble entries interfere with the test server or the asset loader before they trigger the
 * screen.
 */
import { engine } from '#src/engine';
import { mmodule } from '#src/framework';
import type { LoginMainBottomGui } from '#src/gen/gui/Login';
import { LoginLogic } from '#src/game/features/login/LoginLogic';
import { GameProxy } from '#src/game/net/GameProxy';
import { PacketID } from '#src/game/net/PacketID';
import type { ServedGame } from '#test/ServedGame';
import { picture } from '../GalleryEntry';

const rewards = { itemIds: [3061001, 3140005, 3070001], accompanyBoxId: 3080017 };

async function passNotices(game: ServedGame): Promise<void> {
  await game.logIn();
  // Removes the notices that would otherwise cover the screen below.
  mmodule.disposeModule('NoticeMainModule');
}

export const entries = [
  picture('LoginMainModule', { as: 'visitor' }),
  picture('LoginMainModule os', {
    as: 'visitor',
    play(game) {
      game.find<LoginMainBottomGui>('LoginMainModule.m_bottom').m_platformType.selectedPage = 'os';
    },
  }),
  picture('RegisterModule', { as: 'visitor', steps: ['LoginMainModule.m_bottom.m_btnReg'] }),
  picture('LoginEnterModule', { as: 'visitor', play: passNotices }),
  picture('ChooseServerModule', {
    as: 'visitor',
    async play(game) {
      await passNotices(game);
      await game.tap('LoginEnterModule.m_bottom.m_selServer');
    },
  }),
  picture('ChooseServerModule many', {
    as: 'visitor',
    async play(game) {
      await passNotices(game);
      // Remainders mix the cases: at i = 3 the server has id 104, the short name, zone 4, status 2
      // and is recommended.
      const servers = Array.from({ length: 9 }, (_, i) => ({
        id: i + 101,
        name: i % 2 ? '候船棚' : '白头关守灯营的暖房',
        zone_id: (i % 5) + 1,
        status: i % 4 === 3 ? 2 : 1,
        recommend: i % 3 ? 0 : 1,
      }));
      const zones = ['半山镇', '柳汀渡', '石碗城', '云脚岭', '晒书州'].map((name, i) => ({ id: i + 1, name }));
      // Replaces the list before the chooser is opened. The player's own servers are those from
      // the third on, 103 to 109.
      LoginLogic.instance.setServerList({
        zones,
        servers,
        selfSvr: servers.slice(2).map(({ id: server_id }) => ({ server_id })),
        newSvr: [101, 107],
      });
      await game.tap('LoginEnterModule.m_bottom.m_selServer');
    },
  }),
  picture('ReconnectTipModule', {
    play({ server }) {
      // Set before the drop, so that the server is already deaf when the client tries to come
      // back.
      server.trouble.deaf = true;
      server.drop();
    },
    logs: /Socket closed/,
  }),
  picture('UnderWayModule', {
    play({ server }) {
      // Silenced before the request is sent, so no answer ends the waiting.
      server.trouble.silent.add(PacketID.WS_MSG_JUNTO_DONATE);
      GameProxy.sendMessage(PacketID.WS_MSG_JUNTO_DONATE);
    },
    wait: 1,
  }),
  picture('UnderWayModule leave', {
    play() {
      // Must be replaced before the module is asked for, or the loading would begin.
      engine.assets.loadBundle = () => {}; // its files never come
      mmodule.showGuiModule('RankMainModule');
    },
    wait: 1,
    posed: true,
  }),
  picture('AccompanyGiftModule', { as: 'newcomer', wait: 2.5 }),
  picture('AccompanyGiftModule last', {
    as: 'newcomer',
    async play(game) {
      await game.open('AccompanyGiftModule');
      await game.run(2.5);
      // Two picks, for pages 1 and 2, lead to the last page.
      for (let page = 1; page < 3; page++) await game.tap('AccompanyGiftModule.m_selectItemsLsit.0', 6.5);
    },
  }),
  picture('AccpGifRedModule', { as: 'newcomer', data: rewards }),
  picture('AccpRewardModule', { as: 'newcomer', data: rewards }),
];
