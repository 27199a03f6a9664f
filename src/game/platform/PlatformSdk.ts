import { mapp, mclass, mtrace } from '#src/framework';
import { BaseSDK } from './BaseSDK';
import { findNativeHost } from './host/NativeHost';

/** The adapters by the names they register under. */
const NAMES = { android: 'AndroidU8SDK', ios: 'OrbelSDK', other: 'WindowsSDK', miniGame: 'WeiXinu8SDK' } as const;

export const PlatformSdk = {
  /** The adapter's class for the platform we run on. */
  choose(): new () => BaseSDK {
    findNativeHost();
    const os = mapp.bridge?.os;
    const name = os ? NAMES[os] : globalThis.miniGameHost ? NAMES.miniGame : NAMES.other;
    mtrace.log('Platform info:', !!os, os ?? globalThis.navigator?.userAgent, name);
    if (mclass.hasClass(name)) return mclass.getClassByName(name) as new () => BaseSDK;
    mtrace.error('not support for this os!!!', os ?? name);
    return BaseSDK;
  },
};
