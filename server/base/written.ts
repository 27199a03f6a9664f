// Rules for what players write in chat and comments.
import type { Player } from '../core/Player';
import { isReached } from '../core/progress';
import { refuse } from '../core/Refusal';
import { tables } from '../core/Tables';

/** Control characters become blanks, so indexes into the text still hold. */
export const plainText = (text: string): string => text.replace(/[\p{Cc}\p{Zl}\p{Zp}\p{Bidi_Control}]/gu, ' ');

/** Refuses a text longer than that global value, and makes it plain. */
export function writtenText(text: string, limitId: number): string {
  if (text.length > tables.globalNumber(limitId)) refuse('超过字数限制');
  return plainText(text);
}

/** Refuses until the condition in that global value is met; its element `promptAt` says why. */
export function requireWriting(player: Player, conditionId: number, promptAt: number): void {
  const condition = tables.global(conditionId);
  if (!isReached(player, Number(condition[0]), Number(condition[1]))) refuse(String(condition[promptAt]));
}
