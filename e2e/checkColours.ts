import assert from 'node:assert/strict';
import type { Page } from 'playwright-core';
import sharp from 'sharp';

/** A colour that the page must show at a place, in pixels of its screenshot. */
export type Spot = [what: string, x: number, y: number, colour: number[]];

/** `tolerance` is the largest difference allowed in one channel. */
export async function checkColours(page: Page, spots: Spot[], tolerance = 3): Promise<void> {
  const { data, info } = await sharp(await page.screenshot())
    .removeAlpha()
    .raw()
    .toBuffer({ resolveWithObject: true });
  for (const [what, x, y, colour] of spots) {
    const found = [...data.subarray((y * info.width + x) * 3, (y * info.width + x) * 3 + 3)];
    assert(
      found.every((v, i) => Math.abs(v - colour[i]!) <= tolerance),
      `${what}: ${found} instead of ${colour}`,
    );
  }
}
