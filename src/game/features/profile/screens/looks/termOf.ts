import { mlang, mtime } from '#src/framework';
import type { PersonalItemInfo } from '#src/gen/messages';

export interface Term {
  text: string;
  /** Without them the field keeps its colour. */
  colors?: { onInk: string; onPaper: string };
}

const GREY = { onInk: '#c5c5c5', onPaper: '#434343' };

/** How long a look is the player's; `owned` is absent for one that is not. */
export function termOf(owned: PersonalItemInfo | undefined, now: number): Term {
  if (!owned) return { text: mlang.text('PERSONAL_TITLE').NOT_UNLOCK, colors: GREY };
  const { endTime } = owned;
  if (endTime === 0) return { text: '永久', colors: { onInk: '#e7dd91', onPaper: '#945a16' } };
  if (!(endTime > 0)) return { text: '未知' };
  if (endTime < now) return { text: '已失效', colors: GREY };
  return {
    text: `${mtime.timeToDHM(endTime - now) || '1分钟'}后失效`,
    colors: { onInk: '#a4e2f2', onPaper: '#446a8f' },
  };
}
