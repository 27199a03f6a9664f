/*
 * Answers HTTP requests with files from one folder. A request's address is turned into a path and
 * checked, then the headers for caching and ranges are settled, and only then is the file
 * streamed. What isn't found gets a 404, and an unchanged file a 304 without a body.
 */
import fs from 'node:fs';
import type { IncomingMessage, ServerResponse } from 'node:http';
import path from 'node:path';
import { pipeline } from 'node:stream';

const TYPES: Record<string, string> = {
  html: 'text/html; charset=utf-8',
  js: 'text/javascript; charset=utf-8',
  css: 'text/css; charset=utf-8',
  json: 'application/json',
  svg: 'image/svg+xml',
  png: 'image/png',
  webp: 'image/webp',
  mp3: 'audio/mpeg',
  ogg: 'audio/ogg',
  wav: 'audio/wav',
  mp4: 'video/mp4',
  webm: 'video/webm',
  wasm: 'application/wasm',
  woff2: 'font/woff2',
};
/** Names that bear a hash of their content. */
const HASHED = /\.[0-9a-f]{8}\.\w+$|-[\w-]{8}\.(js|css)$/;

/** The built game, from one folder and nowhere else. */
export class StaticFiles {
  private root: string;

  constructor(folder: string) {
    this.root = path.resolve(folder);
  }

  answer(request: IncomingMessage, response: ServerResponse): void {
    const found = this.find(request.url ?? '/');
    if (!found) return void response.writeHead(404).end();
    const { file, stat } = found;
    // Made from size and time of change, so the content needn't be read: 1000 bytes begin the tag
    // with rs.
    const tag = `"${stat.size.toString(36)}-${Math.trunc(stat.mtimeMs).toString(36)}"`;
    response.setHeader('Cache-Control', HASHED.test(file) ? 'public, max-age=31536000, immutable' : 'no-cache');
    response.setHeader('ETag', tag);
    response.setHeader('X-Content-Type-Options', 'nosniff');
    if (request.headers['if-none-match'] === tag) return void response.writeHead(304).end();
    const type = TYPES[path.extname(file).slice(1)] ?? 'application/octet-stream';
    const range = rangeOf(request.headers.range, stat.size);
    // A start past the end, as with bytes=1000- for 1000 bytes, can't be met.
    if (range && range.start > range.end)
      return void response.writeHead(416, { 'Content-Range': `bytes */${stat.size}` }).end();
    response.setHeader('Accept-Ranges', 'bytes');
    if (range) response.setHeader('Content-Range', `bytes ${range.start}-${range.end}/${stat.size}`);
    const length = range ? range.end - range.start + 1 : stat.size;
    response.writeHead(range ? 206 : 200, { 'Content-Type': type, 'Content-Length': length });
    // The stream counts both ends in, as rangeOf does; without a range it reads the whole file.
    // The empty callback takes the error when a client leaves early.
    if (request.method === 'HEAD') response.end();
    else pipeline(fs.createReadStream(file, range), response, () => {});
  }

  private find(url: string): { file: string; stat: fs.Stats } | null {
    try {
      const { pathname } = new URL(url, 'http://host');
      const file = path.join(
        this.root,
        decodeURIComponent(pathname.endsWith('/') ? `${pathname}index.html` : pathname),
      );
      // Decoding can bring in new .. steps, which join then follows. The separator keeps out a
      // neighbour such as game-old beside game.
      const stat = file.startsWith(this.root + path.sep) ? fs.statSync(file) : null;
      return stat?.isFile() ? { file, stat } : null;
    } catch {
      return null; // no such file, or no such address
    }
  }
}

/** The bytes that a Range header asks for, both ends included. Browsers need ranges to seek in a film. */
function rangeOf(header: string | undefined, size: number): { start: number; end: number } | undefined {
  // Several ranges or another unit don't match, and the whole file is sent.
  const [, first, last] = /^bytes=(\d*)-(\d*)$/.exec(header ?? '') ?? [];
  if (first) return { start: +first, end: Math.min(last ? +last : size, size - 1) };
  // Without a first number it is the last bytes that are wanted: bytes=-100 of 1000 gives 900 to
  // 999.
  return last ? { start: Math.max(0, size - +last), end: size - 1 } : undefined;
}
