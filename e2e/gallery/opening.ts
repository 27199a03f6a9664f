import { GameCfg } from '#src/game/config/GameCfg';
import { BundleName } from '#src/game/config/BundleName';
import { mcommonConst } from '#src/game/config/CommonConst';
import { mload } from '#src/framework/index';
import { LoginLogic } from '#src/game/session/LoginLogic';
import type { GalleryEntry } from './GalleryEntry';
import { openScreen } from './openScreen';
import { until } from './until';

/** What is there after the login: all tables, and the bundles that every screen may use. */
async function prepare(): Promise<void> {
  let left = 2;
  mload.loadBinFromBundle(BundleName.JsonConfig, 'configs', archive => LoginLogic.instance.parseCfgBin(archive, () => left--));
  mload.loadBundlesAndPkgs([...mcommonConst.COMMON_BUNDLES, ...mcommonConst.GAME_PRELOAD_BUNDLES], () => left--);
  await until(() => !left && GameCfg.isAllInited, 'the tables and the common bundles');
}

const rewards = { itemIds: [3061001, 3140005, 3070001], accompanyBoxId: 3080017 };

export const entries: GalleryEntry[] = [
  {
    screen: 'AccompanyGiftModule',
    async open() {
      await prepare();
      await openScreen('AccompanyGiftModule');
      await new Promise(resolve => setTimeout(resolve, 2500)); // the answers come one after the other
    },
  },
  {
    screen: 'AccpGifRedModule',
    async open() {
      await prepare();
      await openScreen('AccpGifRedModule', rewards);
      await new Promise(resolve => setTimeout(resolve, 800));
    },
  },
  {
    screen: 'AccpRewardModule',
    async open() {
      await prepare();
      await openScreen('AccpRewardModule', rewards);
    },
  },
];
