import { mtrace } from '#src/framework';
import { toNumbers } from '#src/game/config/ItemNum';
import { UNLOCK_TYPE, type UnlockCfgData, type UnlockPair } from './UnlockConst';

/** A cell of a condition set: one value, several as a text or as a list. */
export type UnlockCell = number | string | readonly unknown[] | null | undefined;

const isList = (value: unknown): value is unknown[] => Array.isArray(value);
const isPairs = (value: unknown): value is UnlockPair[] => isList(value) && value.every(isList);

/** Reads the three columns in which many tables say when something opens. Null where they can not be read. */
export const munlockUtil = {
  isDefaultOpen: (type: number): boolean => type === UNLOCK_TYPE.DEFAULT_OPEN,

  parseUnlockTypeOrPro(value: UnlockCell): number[] | null {
    if (!isList(value) && typeof value !== 'string') return [value as number];
    const numbers = (isList(value) ? value : value.split('|')).map(one => parseInt(String(one), 10));
    if (!numbers.some(Number.isNaN)) return numbers;
    mtrace.error(`parse unlock type error${isList(value) ? 1 : 2}!!!`, value);
    return null;
  },

  /** Pairs as a text, as a list, or a single bare one. Most unreadable values are reported and kept as they are. */
  parseUnlockParam(value: UnlockCell): UnlockPair[] | null {
    const list =
      typeof value === 'string' ? value.split(value.includes(',') ? ',' : '|').map(pair => toNumbers(pair)) : value;
    if (isPairs(list)) return list;
    if (isList(list) && list.length === 2 && !list.some(isList)) return [list.map(Number)];
    const error = !isList(list) ? 4 : list.length === 1 ? 1 : list.length === 2 ? 2 : 3;
    mtrace.error(`unlockParam error${error} !!!`, value);
    return error === 3 ? null : (value as UnlockPair[]);
  },

  /** A single condition gets all pairs, several get one each. */
  parseUnlockCfgData(types: UnlockCell, progresses: UnlockCell, params?: UnlockCell): UnlockCfgData[] | null {
    const type = munlockUtil.parseUnlockTypeOrPro(types);
    const progress = munlockUtil.parseUnlockTypeOrPro(progresses);
    const pairs = params ? munlockUtil.parseUnlockParam(params) : [];
    if (!type || !progress || !pairs) return null;
    const wrong =
      type.length !== progress.length ? 1 : type.length > 1 && params && pairs.length !== type.length ? 2 : 0;
    if (wrong) {
      mtrace.error('parse unlock progress error!!!', wrong, types, progresses, params);
      return null;
    }
    // Types that need no pairs are decided even where these can not be read.
    if (type.length === 1)
      return [{ unlockType: type[0]!, unlockProgress: progress[0]!, unlockParam: isPairs(pairs) ? pairs : [] }];
    return type.map((unlockType, i) => ({
      unlockType,
      unlockProgress: progress[i]!,
      unlockParam: params ? [pairs[i]!] : undefined,
    }));
  },
};
