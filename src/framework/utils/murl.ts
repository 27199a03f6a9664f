import { mtrace } from '../log/mtrace';

export interface ParsedUrl {
  url: string;
  /** Up to the first question mark. */
  host: string;
  params: Record<string, string>;
}

export const murl = {
  /** Takes an address apart, the page's own by default. Values stay as they are written. */
  parseUrl(address: string = globalThis.location?.href ?? ''): ParsedUrl {
    mtrace.log('href===============>', address);
    const [host = '', query = ''] = address.split('?');
    const params: Record<string, string> = {};
    for (const piece of query.split('&')) {
      const [name, value, ...more] = piece.split('=');
      if (value !== undefined && !more.length) params[name!] = value;
    }
    return { url: address, host, params };
  },
};
