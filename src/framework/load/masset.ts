import { type Asset, type AssetClass, engine } from '#src/engine';
import { mtrace } from '../log/mtrace';
import { mtime } from '../timers/mtime';

type AssetsByClass = Record<string, Asset[]>;

const records = new Map<string, { info: AssetsByClass; time: string; types?: AssetClass[] }>();

/** Cached assets by the name of their class: of all, or only of these. */
function assetCache(classes?: AssetClass[]): AssetsByClass {
  const found: AssetsByClass = {};
  for (const asset of engine.assets.all())
    if (!classes || classes.some(cls => asset.constructor === cls)) (found[asset.constructor.name] ??= []).push(asset);
  return found;
}

/** For hunting leaks: records what is cached, and tells later what has come since. */
export const masset = {
  init: (): void => records.clear(),
  assetCache,

  recordCurCache(tag: string, types?: AssetClass[]): void {
    records.set(tag, { info: assetCache(types), time: mtime.nowToHHMMSS(), types });
  },

  diffNowByRecordTag(tag: string): void {
    const record = records.get(tag);
    if (!record) return mtrace.error('not find record tag!!!', tag);
    const since = Object.entries(assetCache(record.types)).map(([name, list]) => [
      name,
      list.filter(a => !record.info[name]?.includes(a)),
    ]);
    mtrace.log('now diff cache assets!!!! tag:', tag, record.time, Object.fromEntries(since));
  },
};
