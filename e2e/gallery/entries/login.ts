import { engine } from '#src/engine';
import { mmodule } from '#src/framework';
import { GameProxy } from '#src/game/net/GameProxy';
import { PacketID } from '#src/game/net/PacketID';
import type { ServedGame } from '#test/ServedGame';
import { picture } from '../GalleryEntry';

const rewards = { itemIds: [3061001, 3140005, 3070001], accompanyBoxId: 3080017 };

async function passNotices(game: ServedGame): Promise<void> {
  await game.logIn();
  mmodule.disposeModule('NoticeMainModule');
}

export const entries = [
  picture('LoginMainModule', { as: 'visitor' }),
  picture('RegisterModule', { as: 'visitor', steps: ['LoginMainModule.m_bottom.m_btnReg'] }),
  picture('LoginEnterModule', { as: 'visitor', play: passNotices }),
  picture('ChooseServerModule', {
    as: 'visitor',
    async play(game) {
      await passNotices(game);
      await game.tap('LoginEnterModule.m_bottom.m_selServer');
    },
  }),
  picture('ReconnectTipModule', {
    play({ server }) {
      server.trouble.deaf = true;
      server.drop();
    },
    logs: /Socket closed/,
  }),
  picture('UnderWayModule', {
    play({ server }) {
      server.trouble.silent.add(PacketID.WS_MSG_JUNTO_DONATE);
      GameProxy.sendMessage(PacketID.WS_MSG_JUNTO_DONATE);
    },
    wait: 1,
  }),
  picture('UnderWayModule leave', {
    play() {
      engine.assets.loadBundle = () => {}; // its files never come
      mmodule.showGuiModule('RankMainModule');
    },
    wait: 1,
    posed: true,
  }),
  picture('AccompanyGiftModule', { as: 'newcomer', wait: 2.5 }),
  picture('AccpGifRedModule', { as: 'newcomer', data: rewards }),
  picture('AccpRewardModule', { as: 'newcomer', data: rewards }),
];
