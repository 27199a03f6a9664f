import { BundleName } from '#src/game/config/BundleName';
import { mspineUtil } from '../motion/SpineUtil';

type SpineOptions = Parameters<typeof mspineUtil.setSpine> extends [string, string, ...infer Rest] ? Rest : never;

const NAMES = [
  'laodao',
  'daozai',
  'baichier',
  'dae',
  'huamurongQ',
  'hanningziQ',
  'huaqingyuanQ',
  'lanfenghuanQ',
  'lingyunwuQ',
  'luogangQ',
  'muwanqingQ',
  'susuQ',
  'temuerQ',
  'wangrongQ',
  'xiaolengQ',
  'zhaohaoQ',
  'chongrenzhenrenQ',
  'chenghuanQ',
] as const;

/** The small figures that stand for people on maps and in lists. */
export const mroleQUtil = {
  PET_Q: Object.fromEntries(NAMES.map(name => [name, name])) as { readonly [Name in (typeof NAMES)[number]]: Name },

  /** Plays a figure by its name; the rest is as for `setSpine`. */
  setRoleQSpine: (name: string, ...how: SpineOptions): void =>
    mspineUtil.setSpine(BundleName.Common, `Ani/pet/${name}`, ...how),
};
