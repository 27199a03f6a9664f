/*
 * Turns one entry of the world boss log into a line of rich text. The entry's type, and for
 * snatches its outcome, picks a format from the boss parameters, which is then filled with names
 * and score.
 */
import { HtmlTextParser } from '#src/engine';
import { mstring } from '#src/framework';
import type { LogInfo } from '#src/gen/messages';
import { LOG_TYPE } from '../WorldBossConst';
import { bossParam } from './bossViews';

/** A line of the fight log, as rich text; empty for a type that has no format. */
export function logText({ type, log }: LogInfo): string {
  const { win, score } = log;
  // Player names are free text and the result is shown as rich text, so unescaped markup in a name
  // would take effect.
  const [snatcher, target] = [log.lootName, log.lootedName].map(name => HtmlTextParser.escape(name ?? ''));
  // The score goes in last: it fills the first placeholder of Note1, which has no names, and the
  // third of Note6.
  const fill = (note: string, ...names: (string | undefined)[]) =>
    mstring.replaceString(bossParam(note), ...names, score);
  switch (type) {
    case LOG_TYPE.SNATCH:
      return fill(win ? 'Note5' : 'Note4', target);
    case LOG_TYPE.SNATCHED:
      return fill(win ? 'Note2' : 'Note3', snatcher);
    case LOG_TYPE.BOSS:
      return fill('Note1');
    case LOG_TYPE.OTHERS:
      return fill('Note6', snatcher, target);
    case LOG_TYPE.OTHERS_LARGE:
      return fill('Note7', snatcher, target);
    default:
      return '';
  }
}
