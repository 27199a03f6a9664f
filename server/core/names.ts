// What a name may be, whoever or whatever bears it.

/** Marks that stand alone look like nothing, or change the letter before; the rest cannot be seen at all. */
const UNSEEN = /[\p{M}\p{C}\p{Zl}\p{Zp}\p{Default_Ignorable_Code_Point}\u2800]/u;
/** Names that speak for the house, by their look. */
const HOUSE = /系统|官方|客服|管理员|^(?:gm|admin|system)[\doi]*$/;

/** Letters that look alike, each group led by the one that stands for all. */
const ALIKE = [
  'aаα',
  'bьв',
  'cсϲ',
  'eеє',
  'hнһ',
  'iіιl1|丨ӏ',
  'jј',
  'kкκ',
  'mм',
  'nηп',
  'oоο0〇',
  'pрρ',
  'sѕ',
  'tтτ',
  'uυ',
  'vνѵ',
  'wѡω',
  'xхχ',
  'yуγ',
  '己已巳',
  '未末',
  '土士',
  '日曰',
  '戊戌戍',
  '口囗ロ',
  '一ー—–-―─',
  '二ニ',
  '力カ',
  '夕タ',
  '工エ',
  '八ハ',
  '卜ト',
  '汨汩',
];
const LOOKS = new Map(ALIKE.flatMap(([first = '', ...others]) => others.map(one => [one, first] as const)));

/** A name as it is kept: wide letters, ligatures and the like in their plain forms, emoji without their variant. */
export const plainName = (name: string): string => name.normalize('NFKC').replace(/\ufe0f/g, '');

/** Names with the same look pass for each other. Blanks do not count. */
export const lookOf = (name: string): string =>
  Array.from(plainName(name).toLowerCase().replace(/\s/g, ''), char => LOOKS.get(char) ?? char).join('');

/** Whether all of a name can be seen. */
export const isReadable = (name: string): boolean => name !== '' && name === name.trim() && !UNSEEN.test(name);

/** What speaks against a new name, or nothing; `taken` are the names of the others. */
export function nameFault(name: string, taken: Iterable<string>): string {
  if (!isReadable(name)) return '名字首尾不能有空格，也不能有看不见的字符';
  const look = lookOf(name);
  if (HOUSE.test(look)) return '这个名字只有掌柜能用';
  for (const other of taken) if (lookOf(other) === look) return '这个名字已经有人用了';
  return '';
}
