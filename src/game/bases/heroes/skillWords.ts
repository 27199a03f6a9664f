import { mlang, mstring } from '#src/framework';
import type { Row } from '#src/game/config/GameCfg';

type Layer = Row<'skilllayer'>;

/** The power of a skill's layer in percent; of a healing skill, what it restores. */
export const skillPowerText = ({ SkillPower, RestorePower }: Layer): string => `${(SkillPower || RestorePower) / 100}%`;

/** Fills "{0}" with the power, and "{1}" and on with the layer's values. */
export const fillWord = (text: string, power: string, values: readonly (string | number)[]): string =>
  mstring.replaceString(text, power, ...values);

/** The finished texts of all effects of a layer. */
export const layerWords = (layer: Layer): string[] =>
  [...layer.EffectDes, ...layer.UnsenseEffectDes].map(text =>
    fillWord(String(text), skillPowerText(layer), layer.SymbolValue),
  );

/** The heading of a skill's effect, counted from 0. */
export function wordTitle(index: number): string {
  const { BASE_WORDS, COMMON_WORDS } = mlang.text('SKILL').SKILL_WORDS;
  return index ? mstring.replaceString(COMMON_WORDS, index) : BASE_WORDS;
}
