/*
 * Writes the table of each locale as JSON, in a bundle named after that locale.
 */
import { locales, table } from '../lib/lang.mjs';

export function make(output) {
  for (const locale of locales) output.put(locale, 'lang', 'json', 'json', JSON.stringify(table(locale)));
}
