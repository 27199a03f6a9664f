import type { Point, Skeleton } from '#src/engine';
import type { UiSkeleton } from '#src/uikit';
import { BundleName } from '#src/game/config/BundleName';
import { mspineUtil } from '../motion/SpineUtil';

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

  setRoleQSpine(
    name: string,
    holder: UiSkeleton,
    aniName: string | null,
    loop: boolean,
    onLoaded: ((figure: Skeleton) => void) | null = null,
    scale: number | null = 1,
    offset: Point | null = null,
    premultiplied = false,
    onComplete: (() => void) | null = null,
  ): void {
    mspineUtil.setSpine(
      BundleName.Common,
      `Ani/pet/${name}`,
      holder,
      aniName,
      loop,
      onLoaded,
      scale,
      offset,
      premultiplied,
      onComplete,
    );
  },
};
