/*
 * Looks each requested path up on disk when the request comes, so files changed meanwhile are
 * served as they are now, and streams the match to the client.
 */
import { createReadStream, statSync } from 'node:fs';
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { extname, join } from 'node:path';

const TYPES: Record<string, string> = { '.html': 'text/html; charset=utf-8', '.js': 'text/javascript', '.json': 'application/json', '.webp': 'image/webp' };

/** Serves folders, the first that has a file wins, on a free port; gives the address and what ends it. */
export async function serveFiles(...folders: string[]): Promise<{ address: string; close(): void }> {
  const server = createServer((request, response) => {
    const { pathname } = new URL(request.url ?? '/', 'http://host');
    // A missing path gives undefined instead of throwing, and a folder is no file, so `/` is
    // answered with 404 rather than an index page.
    const file = folders.map(folder => join(folder, decodeURIComponent(pathname))).find(f => statSync(f, { throwIfNoEntry: false })?.isFile());
    if (!file) return void response.writeHead(404).end();
    response.writeHead(200, { 'Content-Type': TYPES[extname(file)] ?? 'application/octet-stream' });
    createReadStream(file).pipe(response);
  });
  // Port 0 lets the system choose, so the address can be read only once the server listens.
  await new Promise<void>(resolve => void server.listen(0, '127.0.0.1', resolve));
  return { address: `http://127.0.0.1:${(server.address() as AddressInfo).port}`, close: () => void server.close() };
}
