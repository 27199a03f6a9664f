// Plays the journeys in a real browser, one after another: `npm run journey [-- name …]`; `npm test` ends with all of them.
import { spawnSync } from 'node:child_process';
import fs from 'node:fs';
import { canOpenFirefox, NO_FIREFOX } from './openFirefox';
import { findBrowser, NO_BROWSER } from './openPage';

const FOLDER = '.build/e2e/journeys';
/**
 * What is left are names of journeys; none at all means every journey in the folder.
 */
const wanted = process.argv.slice(2).filter(word => word !== '--if-possible');
let names = fs
  .readdirSync(FOLDER)
  .map(file => file.slice(0, -4))
  .filter(name => !wanted.length || wanted.includes(name));

if (!names.length) {
  console.error(`no journey is called ${wanted.join(' or ')}`);
  process.exit(1);
}
if (!findBrowser()) {
  console.error(`${NO_BROWSER} The journeys were not made.`);
  // With `--if-possible` a machine without a browser counts as a success, so a longer run of
  // checks can go on.
  process.exit(process.argv.includes('--if-possible') ? 0 : 1);
}
if (names.includes('firefox') && !canOpenFirefox()) {
  console.error(`${NO_FIREFOX} Its journey was not made.`);
  // Taken out of the list, so it counts neither as failed nor in the total.
  names = names.filter(name => name !== 'firefox');
}
const failed = names.filter(name => {
  const start = performance.now();
  // Waits for the journey to end, so no two run at once. One killed by a signal has the status
  // null and counts as failed.
  const { status } = spawnSync('node', [`${FOLDER}/${name}.mjs`], { stdio: 'inherit' });
  console.log(
    `${status === 0 ? 'ok    ' : 'failed'} journey ${name} ${Math.round((performance.now() - start) / 1000)} s`,
  );
  return status !== 0;
});
console.log(`${names.length - failed.length} of ${names.length} journeys ended well`);
process.exitCode = failed.length ? 1 : 0;
