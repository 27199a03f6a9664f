import type { IncomingMessage } from 'node:http';

/** Takes a host name or an address, IPv6 with or without brackets. */
export function isLoopback(host: string): boolean {
  return /^(localhost|(::ffff:)?127(\.\d{1,3}){3}|::1|\[::1\])$/.test(host);
}

/**
 * False for a request made by another site's page: its `Origin` is foreign, or, after DNS rebinding, its `Host`.
 * Any port passes, because `npm run dev` serves the page from a second one.
 */
export function isFromLoopback({ headers: { host, origin } }: IncomingMessage): boolean {
  const isLocal = (url: string) => URL.canParse(url) && isLoopback(new URL(url).hostname);
  return isLocal(`http://${host}`) && (origin === undefined || isLocal(origin));
}
