/*
 * Prepares the client's global state without login or server: settings first, then the texts of
 * the chosen language, the tables, the shared packages and finally a made-up player. Each load is
 * awaited before the next step, since later ones build on earlier results, as the language's
 * bundle is named by the settings.
 */
import { BinaryAsset, JsonAsset } from '#src/engine';
import { mclass, mlang, mload } from '#src/framework';
import { type GlobalSettings, mglobal } from '#src/game/config/GlobalData';
import { BundleName } from '#src/game/config/BundleName';
import { GameCfg } from '#src/game/config/GameCfg';
import { GLOBAL_ID } from '#src/game/config/GlobalId';
import { ITEM_ID } from '#src/game/config/ItemId';
import { readArchive } from '#src/game/config/reading/readArchive';
import { setPlatform } from '#src/game/platform/Platform';
import { WindowsSDK } from '#src/game/platform/WindowsSDK';
import { muser } from '#src/game/player/UserData';
import type { LoginSC } from '#src/gen/messages';

/**
 * Turns a loader with two callbacks into a promise: the first resolves it, the second rejects it.
 */
const loaded = <T>(start: (ok: (asset: T) => void, fail: (error: unknown) => void) => void): Promise<T> =>
  new Promise(start);

/** Settings, texts, tables and a player, as after a login; nothing else of the start. */
export async function asPlayer(): Promise<void> {
  setPlatform(new WindowsSDK());
  mclass.runOnTagCls(mclass.TAG.GUI_BINDER, [{ propName: 'bindAll', type: mclass.PROP_TYPE.FUNC }]);
  const settings = await loaded<JsonAsset>((ok, fail) => mload.loadRes('global', JsonAsset, ok, fail));
  const { langs = {}, lang = '' } = settings.json as GlobalSettings;
  // A language without an entry in the settings makes this line throw.
  const { bundle, res } = langs[lang]!;
  await loaded<void>((ok, fail) =>
    mload.loadBundlesAndPkgs([{ bundleName: bundle, resPaths: [res] }], ok, undefined, fail),
  );
  mglobal.initGlobal(settings.json as GlobalSettings);
  // A plain string for this key is taken as the sign that the texts are missing.
  if (typeof mlang.text('ALERT') === 'string') throw new Error('the texts did not come');
  // The tables outlive a call, so a second one in the same process skips reading them.
  if (!GameCfg.isAllInited) {
    const archive = await loaded<BinaryAsset>((ok, fail) =>
      mload.loadBinFromBundle(BundleName.JsonConfig, 'configs', ok, fail),
    );
    // The archive is handed over with a callback, and nothing goes on until it has been called.
    await new Promise<void>(done => readArchive(archive.bytes, done));
  }
  await loaded<void>((ok, fail) =>
    mload.loadBundlesAndPkgs(
      ['Loading', 'Common', 'Icon'].map(bundleName => ({ bundleName, pkgNames: [bundleName] })),
      ok,
      undefined,
      fail,
    ),
  );
  // A fresh object for each call, so nothing set on the former player carries over.
  muser.myData = new muser.UserData();
  muser.myData.doSetPlayerInfo({ playerId: '7', playerName: '凌小七' } as LoginSC);
  // Laid over the attributes that are already there; keys not named here keep their values.
  Object.assign(muser.myData.attrInfo, {
    [GLOBAL_ID.USER_LEVEL]: 58,
    [GLOBAL_ID.USER_FIGHT]: 1286000,
    [ITEM_ID.SILVER]: 864000,
    [ITEM_ID.INGOT]: 12850,
    [ITEM_ID.POPULARITY]: 700,
    [ITEM_ID.MORAL]: 12,
    personal: { 1: 1, 2: 1 },
    title: 2,
  });
}
