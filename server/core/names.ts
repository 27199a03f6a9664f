// What a name may be, whoever or whatever bears it.

/** Marks that stand alone look like nothing, or change the letter before; the rest cannot be seen at all. */
const UNSEEN = /[\p{M}\p{C}\p{Zl}\p{Zp}\p{Default_Ignorable_Code_Point}\u2800]/u;
/** Letters of scripts that few players read, which pass for others, and parts of letters. */
const STRANGE =
  /[^\P{L}A-Za-zÀ-ɏḀ-ỿー\p{Script=Han}\p{Script=Hiragana}\p{Script=Katakana}\p{Script=Hangul}\p{Script=Greek}\p{Script=Cyrillic}]|[\u2800-\u28ff\u2e80-\u2fff\ufffc\ufffd]/u;
/** Names that speak for the house, by their look. New players are called 掌柜 and a number. */
const HOUSE =
  /系[统統]|官方|客服|管理[员員]|[运運][营營]|公告|^掌柜[\doi]*$|(?<![a-z])(?:gm|admin|administrator|system)[\doi]*(?![a-z])/;
/** They set nothing apart. */
const MARKS = /[\s\p{P}\p{Sk}]/gu;

/** Letters that look alike, each group led by the one that stands for all. */
const ALIKE = [
  'aаα',
  'bьвβ',
  'cсϲ',
  'eеєε',
  'hнһΗ',
  'iіιıl1|丨ӏ',
  'jј',
  'kкκ',
  'mмμ',
  'nηпΝ',
  'oоο0〇',
  'pрρ',
  'sѕ',
  'tтτ',
  'uυ',
  'vνѵ',
  'wѡω',
  'xхχ×',
  'yуγΥ',
  'zζ',
  '己已巳',
  '未末',
  '人入亻',
  '天夭',
  '千干于',
  '王壬',
  '今令',
  '免兔',
  '乌鸟',
  '午牛',
  '治冶',
  '侯候',
  '晴睛',
  '住往',
  '茶荼',
  '刀刁',
  '下丅',
  '上丄',
  '土士',
  '日曰',
  '戊戌戍',
  '口囗ロ',
  '一ー—―─',
  '二ニ',
  '力カ',
  '夕タ',
  '工エ',
  '八ハ',
  '卜ト',
  '汨汩',
  '系糸',
  '官宫宦',
];
const LOOKS = new Map(ALIKE.flatMap(([first = '', ...others]) => others.map(one => [one, first] as const)));
/** Where the letters from A on begin that stand in a circle, in a square, and for flags. */
for (const start of [0x1f150, 0x1f170, 0x1f1e6])
  for (let i = 0; i < 26; i++) {
    const letter = String.fromCharCode(0x61 + i);
    LOOKS.set(String.fromCodePoint(start + i), LOOKS.get(letter) ?? letter);
  }

/** A name as it is kept: wide letters, ligatures and the like in their plain forms, emoji without their variant. */
export const plainName = (name: string): string => name.normalize('NFKC').replace(/\ufe0f/g, '');

/** Names with the same look pass for each other. Blanks, punctuation and accents do not count. */
export const lookOf = (name: string): string =>
  Array.from(plainName(name).normalize('NFD'), char => {
    const small = char.toLowerCase();
    return LOOKS.get(char) ?? LOOKS.get(small) ?? small;
  })
    .join('')
    .replace(/([a-z])\p{M}+/gu, '$1')
    .replace(MARKS, '');

/** Whether all of a name can be seen. */
export const isReadable = (name: string): boolean => name !== '' && name === name.trim() && !UNSEEN.test(name);

/** What speaks against a new name, or nothing; `taken` are the names of the others. */
export function nameFault(name: string, taken: Iterable<string>): string {
  if (!isReadable(name)) return '名字首尾不能有空格，也不能有看不见的字符';
  if (STRANGE.test(name)) return '名字里有大家不认得的字';
  const look = lookOf(name);
  if (!look) return '名字里总得有个字';
  if (HOUSE.test(look.replaceAll('一', ''))) return '这个名字客栈自己留着';
  for (const other of taken) if (lookOf(other) === look) return '这个名字已经有人用了';
  return '';
}
