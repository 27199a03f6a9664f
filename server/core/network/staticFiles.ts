import type { IncomingMessage, RequestListener, ServerResponse } from 'node:http';
import compression from 'compression';
import serveStatic from 'serve-static';

/** The publisher writes `name.0123abcd.ext` and `Name-0123abcd.webp`, the bundler `name-aB3_x-Yz.js`. */
const HASHED_NAME = /[.-][0-9a-f]{8}\.\w+$|-[\w-]{8}\.(js|css)$/;

const compress = compression() as (request: IncomingMessage, response: ServerResponse, next: () => void) => void;

function setHeaders(response: ServerResponse, file: string): void {
  response.setHeader('Cache-Control', HASHED_NAME.test(file) ? 'public, max-age=31536000, immutable' : 'no-cache');
  response.setHeader('X-Content-Type-Options', 'nosniff');
}

/** Answers GET and HEAD from the first of these folders that has the file. Texts are compressed. */
export function staticFiles(folders: readonly string[]): RequestListener {
  const handlers = folders.map(folder => serveStatic(folder, { redirect: false, setHeaders }));
  return (request, response) => {
    const tryFolder = (index: number) => (error?: unknown) => {
      const serve = handlers[index];
      if (serve && !error) serve(request, response, tryFolder(index + 1));
      else if (response.headersSent) response.destroy();
      else response.writeHead((error as { status?: number } | undefined)?.status ?? 404, { 'Content-Length': 0 }).end();
    };
    compress(request, response, tryFolder(0));
  };
}
