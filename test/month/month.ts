// `npm run month [-- --seed N] [--days N] [--from DAY]`: a free player who leaves nothing undone, day by day. Read it after
// any change of rows that give, cost or unlock something. Every fifth day is kept, so that `--from` can go on from it.
import fs from 'node:fs';
import { parseArgs } from 'node:util';
import '../device';
import type { Saved } from './Diary';

const { Diary, HEAD } = await import('./Diary');

const FOLDER = 'out/month';
const KEPT_EVERY = 5;

const { values } = parseArgs({
  options: {
    seed: { type: 'string', default: '1' },
    days: { type: 'string', default: '30' },
    from: { type: 'string', default: '0' },
  },
});
const [seed, days, from] = [values.seed, values.days, values.from].map(Number) as [number, number, number];
const fileOf = (day: number) => `${FOLDER}/${seed}-${day}.json`;
const diary = new Diary(seed, from ? (JSON.parse(fs.readFileSync(fileOf(from), 'utf8')) as Saved) : undefined);
fs.mkdirSync(FOLDER, { recursive: true });
print(HEAD);
for (let day = from + 1; day <= days; day++) {
  print(diary.live());
  if (day % KEPT_EVERY === 0) fs.writeFileSync(fileOf(day), JSON.stringify(diary.save()));
}
process.exit();

/** The game silences the console. */
function print(line: string): void {
  process.stdout.write(`${line}\n`);
}
