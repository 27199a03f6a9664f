// The texts that compare two layers of a skill.
import { fillWord, skillPowerText } from '#src/game/bases/heroes/skillWords';
import type { Row } from '#src/game/config/GameCfg';

type Layer = Row<'skilllayer'>;

const powerChange = (before: Layer, after: Layer): string => `${skillPowerText(before)}→${skillPowerText(after)}`;

/** Effect texts, each value with what the break makes of it. */
export function changedWords(texts: readonly (string | number)[], before: Layer, after: Layer): string[] {
  const values = before.SymbolValue.map((value, i) => {
    const next = after.SymbolValue[i] ?? value;
    return next === value ? value : `${value}→${next}`;
  });
  return texts.map(text => fillWord(String(text), powerChange(before, after), values));
}

/** The effects that the break adds; one that it only makes stronger is among the changed. */
export function addedWords(before: Layer, after: Layer, color: string): string[] {
  const known = [...before.EffectDes, ...before.UnsenseEffectDes].map(String);
  return after.UnsenseEffectDes.map(String)
    .filter(text => !known.includes(text))
    .map(text => `<color=${color}>${fillWord(text, powerChange(before, after), after.SymbolValue)}</c>`);
}
