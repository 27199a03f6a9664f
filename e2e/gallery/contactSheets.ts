/*
 * Keeps the contact sheets in step with the gallery's index. Both the new and the previous index
 * are split into sheets by feature, and comparing the two shows which files to delete and which to
 * draw again. Each redrawn sheet is composed from the shrunken pictures on disk and one SVG layer
 * of captions, and the names of the redrawn files are returned.
 */
import fs from 'node:fs';
import sharp from 'sharp';

/** A line of index.json. */
export interface IndexRow {
  screen: string;
  feature: string;
  ok: boolean;
  errors: string[];
  ms: number;
  /** null where the page broke down. */
  picture: string | null;
}

const COLUMNS = 5;
const PER_SHEET = 10;
const CELL = { WIDTH: 390, HEIGHT: 694, CAPTION: 26, GAP: 8 };

/** Draws the sheets that hold a new picture, or other pictures than before. */
export async function updateSheets(out: string, index: IndexRow[], before: IndexRow[], taken: Set<string>) {
  const [sheets, old] = [bySheet(index), bySheet(before)];
  // Joined in order, so a moved row counts as a change too. A sheet without a predecessor compares
  // with an empty text and is drawn.
  const names = (rows: IndexRow[] = []) => rows.map(row => row.screen).join();
  fs.mkdirSync(`${out}/sheets`, { recursive: true });
  // A feature that is gone, or has fewer pages now, leaves sheets that nothing would overwrite.
  for (const file of old.keys()) if (!sheets.has(file)) fs.rmSync(`${out}/sheets/${file}`, { force: true });
  const changed = [...sheets].filter(
    ([file, rows]) => rows.some(row => taken.has(row.screen)) || names(rows) !== names(old.get(file)),
  );
  await Promise.all(changed.map(async ([file, rows]) => (await drawSheet(out, rows)).toFile(`${out}/sheets/${file}`)));
  return changed.map(([file]) => file);
}

function bySheet(index: IndexRow[]): Map<string, IndexRow[]> {
  const sheets = new Map<string, IndexRow[]>();
  const counts = new Map<string, number>();
  for (const row of index) {
    const count = counts.get(row.feature) ?? 0;
    counts.set(row.feature, count + 1);
    // Rows 0 to 9 of a feature go to sheet 1, and row 10 starts sheet 2, since floor(10 / 10) + 1
    // = 2.
    const file = `${row.feature}-${Math.floor(count / PER_SHEET) + 1}.png`;
    sheets.set(file, [...(sheets.get(file) ?? []), row]);
  }
  return sheets;
}

async function drawSheet(out: string, rows: IndexRow[]) {
  const { WIDTH, HEIGHT, CAPTION, GAP } = CELL;
  const background = '#303030';
  // Ten rows fill 5 columns and 2 lines: 8 + 5 * 398 = 1998 wide and 2 * 728 = 1456 high.
  const width = GAP + Math.min(rows.length, COLUMNS) * (WIDTH + GAP);
  const height = Math.ceil(rows.length / COLUMNS) * (CAPTION + HEIGHT + GAP);
  const cells = rows.map((row, i) => ({
    ...row,
    left: GAP + (i % COLUMNS) * (WIDTH + GAP),
    top: CAPTION + Math.floor(i / COLUMNS) * (CAPTION + HEIGHT + GAP),
  }));
  // A row without a picture file leaves its cell blank but still gets its caption.
  const pictures = cells
    .filter(({ picture }) => picture && fs.existsSync(`${out}/${picture}`))
    .map(async ({ picture, left, top }) => {
      // The contain fit pads to exactly the cell's size, which the raw width and height below rely
      // on.
      const small = sharp(`${out}/${picture}`).resize(WIDTH, HEIGHT, { fit: 'contain', background });
      const { data, info } = await small.raw().toBuffer({ resolveWithObject: true });
      return { input: data, raw: { width: WIDTH, height: HEIGHT, channels: info.channels }, left, top };
    });
  const captions = cells.map(({ screen, ok, left, top }) => {
    // Unescaped, a < or & in a name would break the SVG; < becomes &#60;.
    const text = `${ok ? '' : 'FAILED '}${screen}`.replace(/[<&]/g, char => `&#${char.charCodeAt(0)};`);
    return `<text x="${left}" y="${top - 7}" fill="${ok ? '#fff' : '#ff6b6b'}">${text}</text>`;
  });
  const svg = `<svg width="${width}" height="${height}" font-family="sans-serif" font-size="16">${captions.join('')}</svg>`;
  return sharp({ create: { width, height, channels: 3, background } })
    .composite([...(await Promise.all(pictures)), { input: Buffer.from(svg) }])
    .removeAlpha()
    .png({ compressionLevel: 2 });
}
