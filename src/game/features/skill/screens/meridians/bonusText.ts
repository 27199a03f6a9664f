import { KnightMeridiansCfg } from '../../KnightMeridiansCfg';
import { mmeridiansConst } from '../../MeridiansConst';

/** What a meridian gives that is completed in that direction. */
export const bonusText = (meridiansId: number, dir: number): string =>
  KnightMeridiansCfg.getMeridiansAttrCfgByIdAndDir(meridiansId, dir)?.Des ?? '';

export function otherDir(dir: number): number {
  const { ORDER, REVERSE } = mmeridiansConst.MERIDIANS_DIR;
  return dir === ORDER ? REVERSE : ORDER;
}
