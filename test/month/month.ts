// `npm run month [-- --seed N] [--days N]`: a free player who leaves nothing undone, day by day. Read it after any
// change of rows that give, cost or unlock something.
import { parseArgs } from 'node:util';
import '../device';

const { Diary, HEAD } = await import('./Diary');

const { values } = parseArgs({
  options: { seed: { type: 'string', default: '1' }, days: { type: 'string', default: '30' } },
});
const diary = new Diary(Number(values.seed));
print(HEAD);
for (let day = 1; day <= Number(values.days); day++) print(diary.live());
process.exit();

/** The game silences the console. */
function print(line: string): void {
  process.stdout.write(`${line}\n`);
}
