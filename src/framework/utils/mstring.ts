import { Color } from '#src/engine';
import { mlang } from '../lang/LangManager';

/** Replaces every {0}, {1} … with the value at that index. A placeholder without a value is removed. */
function replaceString(template: string, ...values: unknown[]): string {
  if (!values.length) return template;
  return template.replace(/\{(\d+)\}/g, (_, n: string) => String(values[Number(n)] ?? ''));
}

/** From each threshold on: leading digits, decimals and the unit. */
const UNITS = [
  [10000000000, 3, 0, 'UNIT_Y'],
  [1000000000, 2, 1, 'UNIT_Y'],
  [100000000, 1, 2, 'UNIT_Y'],
  [1000000, 3, 0, 'UNIT_W'],
  [100000, 2, 1, 'UNIT_W'],
] as const;

/** 123456 reads 12.3万. Digits are cut, never rounded. */
function numFormat(n: number): string {
  const digits = String(Math.floor(Number(n)));
  const row = UNITS.find(([threshold]) => Number(n) >= threshold);
  if (!row) return String(n);
  const [threshold, lead, decimals, unit] = row;
  const whole = lead + digits.length - String(threshold).length;
  const rest = decimals ? `.${digits.slice(whole, whole + decimals)}` : '';
  return digits.slice(0, whole) + rest + mlang.text('COMMON')[unit];
}

/** Characters above U+00FF count 2; as soon as the count reaches n the text ends in "...". */
function cut(text: string, n: number): string {
  let count = 0;
  let taken = '';
  for (const ch of text) {
    taken += ch;
    count += ch.codePointAt(0)! > 0xff ? 2 : 1;
    if (count >= n) return `${taken}...`;
  }
  return text;
}

/** Positive when a is newer. Missing fields count as 0, and so do fields that are no numbers. */
function verCmp(a: string, b: string): number {
  const [left, right] = [a, b].map(v => v.split('.').map(field => parseInt(field, 10) || 0)) as [number[], number[]];
  for (let i = 0; i < Math.max(left.length, right.length); i++) {
    const d = (left[i] ?? 0) - (right[i] ?? 0);
    if (d) return d;
  }
  return 0;
}

export const mstring = {
  replaceString,
  replaceWithFmt: (text: string, marker: string, ...values: unknown[]) =>
    values.reduce<string>((out, v) => out.replaceAll(marker, () => String(v)), text),
  numFormat,
  cut,
  hasChinese: (text: string) => !text.includes('\n') && /[\u4e00-\u9fa5]/.test(text),
  isAllChinese: (text: string) => !/[^\u4e00-\u9fa5]/.test(text),
  hexToColor: (text: string) => Color.hex(text),
  verCmp,
  toUtf8Array: (text: string): number[] => Array.from(new TextEncoder().encode(text)),
};
