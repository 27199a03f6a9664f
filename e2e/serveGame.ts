import fs from 'node:fs';
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import path from 'node:path';
import { gzipSync } from 'node:zlib';

const TYPES: Record<string, string> = {
  '.html': 'text/html; charset=utf-8',
  '.js': 'text/javascript',
  '.json': 'application/json',
  '.webp': 'image/webp',
  '.proto': 'text/plain',
};

export interface ServedGame {
  address: string;
  /** What was asked for, in order, and the bytes that went out, as they were sent. */
  requests: { file: string; bytes: number }[];
  /** Answers for a file in place of its content: a status, or a text. */
  instead: (file: string) => number | string | undefined;
  close(): void;
}

/** The built game behind a plain web server, which packs texts and lets browsers keep what bears a hash. */
export async function serveGame(): Promise<ServedGame> {
  const packed = new Map<string, Buffer>();
  const read = (file: string): Buffer => {
    const known = packed.get(file);
    if (known) return known;
    const content = fs.readFileSync(path.join('dist', file));
    const sent = file.endsWith('.webp') ? content : gzipSync(content);
    packed.set(file, sent);
    return sent;
  };
  const server = createServer((request, response) => {
    const file = new URL(request.url!, 'http://host').pathname.slice(1) || 'index.html';
    const instead = game.instead(file);
    const whole = instead === undefined && fs.existsSync(path.join('dist', file));
    const body = typeof instead === 'string' ? gzipSync(instead) : whole ? read(file) : Buffer.alloc(0);
    game.requests.push({ file, bytes: body.length });
    response.writeHead(typeof instead === 'number' ? instead : whole || instead ? 200 : 404, {
      'Content-Type': TYPES[path.extname(file)] ?? 'application/octet-stream',
      'Cache-Control': !whole
        ? 'no-store'
        : /\.html$|bundle\.json$/.test(file)
          ? 'no-cache'
          : 'public, max-age=31536000, immutable',
      'Content-Length': body.length,
      ...(file.endsWith('.webp') ? {} : { 'Content-Encoding': 'gzip' }),
    });
    response.end(body);
  });
  await new Promise<void>(resolve => void server.listen(0, '127.0.0.1', resolve));
  const game: ServedGame = {
    address: `http://127.0.0.1:${(server.address() as AddressInfo).port}/`,
    requests: [],
    instead: () => undefined,
    close: () => {
      server.closeAllConnections();
      server.close();
    },
  };
  return game;
}
