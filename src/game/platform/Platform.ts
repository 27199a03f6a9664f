import { mfile } from '#src/framework';
import type { BaseSDK } from './BaseSDK';

/** The adapter of the platform we run on; start-up makes it before anything else. */
export let Platform: BaseSDK;

export function setPlatform(adapter: BaseSDK): void {
  mfile.getFileMd5 = path => adapter.getFileMd5(path);
  Platform = adapter;
}
