// Every published page is shown once: the decoded pictures stay within their budget, and a released one comes back the same.
import assert from 'node:assert/strict';
import fs from 'node:fs';
import { launch, openPage } from '../openPage';
import type { PicturesPage } from '../pages/pictures';

declare const window: { pictures: PicturesPage };

/**
 * In bytes; `megabytes` divides by a million, so this is 200 MB.
 */
const LIMIT = 200e6;
const FIRST = 'Loading';
const megabytes = (bytes: number) => Math.round(bytes / 1e6);

const browser = await launch();
try {
  const { page, faults } = await openPage(browser, 'pictures', { viewport: { width: 150, height: 267 } });
  await page.waitForFunction('window.pictures');
  const visit = (bundles: string[]) => page.evaluate(names => window.pictures.visit(names), bundles);
  const showFirst = () => page.evaluate(() => window.pictures.showFirst());

  // The blank page, to prove that the picture compared later shows something at all.
  const empty = await page.screenshot();
  // Visited alone and before the others, then hidden, so that it is the picture hidden longest
  // when the rest need room.
  const first = await visit([FIRST]);
  await showFirst();
  const before = await page.screenshot();
  assert(!before.equals(empty), 'the first picture is not drawn');
  await page.evaluate(() => window.pictures.hideFirst());

  // `most` is the peak of decoded bytes and is held against the limit. `all` leaves out the first
  // bundle, which is why the last message adds `first.all`.
  const { all, most } = await visit(fs.readdirSync('dist/assets').filter(name => name !== FIRST));
  assert(most <= LIMIT, `${megabytes(most)} MB stay decoded`);
  // `decoded` says that showing it needed decoding again. Without that, an equal picture would
  // only prove that it had been kept.
  const { decoded, ms } = await showFirst();
  assert(decoded, 'the picture hidden longest was not released');
  assert((await page.screenshot()).equals(before), 'it came back changed');
  // The picture is still shown at this point, so it has to be drawn again without another call to
  // show it.
  await page.evaluate(() => window.pictures.loseContext());
  assert((await page.screenshot()).equals(before), 'it came back changed after a lost drawing context');
  assert.deepEqual(faults, []);
  console.log(
    `${megabytes(all + first.all)} MB of pictures shown, at most ${megabytes(most)} MB decoded; one came back in ${Math.round(ms)} ms`,
  );
} finally {
  await browser.close();
}
