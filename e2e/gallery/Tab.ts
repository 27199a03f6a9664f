/*
 * Plays gallery entries inside the browser's tab, each in a fresh iframe, while the outer page
 * keeps the fetched files, the images and one canvas across them. Listing the entries already
 * needs a frame, which is kept for the next picture and used up by it; later pictures open their
 * own.
 */
import type { GalleryPage } from './GalleryEntry';
import type { ServerSources } from './pageServer';
import { SharedCanvas } from './SharedCanvas';

/** Gives each entry a frame of its own, in which all modules start anew. Only files and pictures are kept between them. */
export class Tab {
  readonly sources = fetch('server.json').then(reply => reply.json() as Promise<ServerSources>);
  readonly canvas = new SharedCanvas();
  private files = new Map<string, Promise<ArrayBuffer>>();
  private images = new Map<string, Promise<HTMLImageElement>>();
  private unused: Promise<GalleryPage> | null = null;

  async entries(): Promise<GalleryPage['entries']> {
    return (await (this.unused ??= openFrame())).entries;
  }

  async take(name: string, timed: boolean): ReturnType<GalleryPage['take']> {
    // The field is cleared before the first await, so no second call can get the same frame.
    const page = this.unused ?? openFrame();
    this.unused = null;
    return (await page).take(name, timed);
  }

  read(url: string): Promise<ArrayBuffer> {
    return cached(this.files, url, async () => {
      const reply = await fetch(url);
      // fetch resolves even for a status such as 404, so this has to be turned into a failure
      // here.
      if (!reply.ok) throw new Error(`status ${reply.status}`);
      return reply.arrayBuffer();
    });
  }

  /** Unlike a bitmap, an image element is decoded only when it is drawn; most pictures never are. */
  image(url: string): Promise<HTMLImageElement> {
    return cached(this.images, url, () => loaded(Object.assign(new Image(), { src: url })));
  }
}

async function openFrame(): Promise<GalleryPage> {
  const frame = Object.assign(document.createElement('iframe'), { src: '/', hidden: true });
  // This also removes the frame of the entry before, so only one is attached at a time.
  document.body.replaceChildren(frame);
  const inner = (await loaded(frame)).contentWindow as unknown as typeof globalThis & { gallery: GalleryPage };
  // The inner window's own eval makes the import belong to the frame, so the modules are evaluated
  // anew there.
  await inner.eval("import('/page.js')");
  return inner.gallery;
}

/**
 * Tab stores promises here, so requests for the same address share one load even while it is under
 * way.
 */
function cached<T>(cache: Map<string, T>, key: string, make: () => T): T {
  if (!cache.has(key)) cache.set(key, make());
  return cache.get(key)!;
}

function loaded<T extends HTMLElement>(element: T): Promise<T> {
  return new Promise((resolve, reject) => {
    element.addEventListener('load', () => resolve(element));
    element.addEventListener('error', reject);
  });
}

Object.assign(window, { tab: new Tab() });
