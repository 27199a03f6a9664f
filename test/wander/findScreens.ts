// Which screens a word means, read from the game's sources.
import fs from 'node:fs';
import path from 'node:path';
import { ModuleName } from '#src/game/config/ModuleName';

export interface FoundScreen {
  name: string;
  /** A feature's screen that may be opened from the town without data. */
  opensBare: boolean;
}

const ROOT = 'src/game';
/** They need no data, but belong to a fight, to the prologue, to a layer of their own, to a host screen or to a reply. */
const NEVER_BARE: string[] = [
  ModuleName.BattleModule,
  ModuleName.FirstCartoonModule,
  ModuleName.GuideMainModule,
  ModuleName.KnightFormationModule,
  ModuleName.LogModule,
  ModuleName.PeakCheerStatisticsModule,
  ModuleName.StoreHuaShanModule,
];

/** The screens whose name or folder has one of the words; all without any. */
export function findScreens(words: readonly string[]): FoundScreen[] {
  const sources = fs
    .readdirSync(ROOT, { recursive: true, encoding: 'utf8' })
    .filter(file => file.endsWith('.ts') && !file.endsWith('.test.ts'))
    .sort()
    .map(file => ({ file, text: fs.readFileSync(path.join(ROOT, file), 'utf8').replace(/\/\*[^]*?\*\//g, '') }));
  const code = sources.map(({ text }) => text).join('\n');
  const names: string[] = Object.values(ModuleName);
  return sources.flatMap(({ file, text }) => {
    const folders = path.dirname(file).split(path.sep);
    const isFeature = folders[0] === 'features' && folders[1] !== 'login';
    // A class with an empty body, or a secret-space panel, only reserves its name.
    return [...text.matchAll(/@fClass\('(\w+)'\)(?!\n.* (?:\{\}|SecretSpacePanel \{)\n)/g)]
      .map(([, name]) => name!)
      .filter(name => names.includes(name))
      .filter(name => !words.length || words.some(word => isMeant(word, name, folders)))
      .map(name => ({ name, opensBare: isFeature && !NEVER_BARE.includes(name) && !needsData(name, code) }));
  });
}

const isMeant = (word: string, name: string, folders: string[]): boolean =>
  folders.includes(word) || name.toLowerCase().includes(word.toLowerCase());

/** Whether the screen's entry in `ScreenData` has a required field. A type that is not understood counts as one. */
function needsData(name: string, code: string): boolean {
  if (new RegExp(`show(GuiModule|Pop)\\(ModuleName\\.${name}\\)`).test(code)) return false;
  const entries = [...code.matchAll(/interface ScreenData \{[^]*?\n\}/g)].join('\n');
  const entry = new RegExp(`^ {4}${name}: ([^]*?);\\n(?! {5})(?! {4}\\})`, 'm').exec(entries)?.[1];
  if (!entry) return false;
  const fields = /^\w+$/.test(entry) ? new RegExp(`interface ${entry} (\\{[^]*?\\n\\})`).exec(code)?.[1] : entry;
  if (!fields?.startsWith('{')) return true;
  let own = fields.slice(1, -1);
  for (let before = ''; before !== own;) [before, own] = [own, own.replace(/\{[^{}]*\}|\([^()]*\)|\[[^[\]]*\]/g, '')];
  return /\w:/.test(own);
}
