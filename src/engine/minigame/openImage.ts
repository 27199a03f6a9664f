import type { MiniGameRuntime } from './MiniGameRuntime';

/** A picture from a file of the first package, or from an address that holds its data. */
export function openImage(host: Pick<MiniGameRuntime, 'createImage'>, src: string): Promise<HTMLImageElement> {
  return new Promise((resolve, reject) => {
    const image = host.createImage();
    // oxlint-disable unicorn/prefer-add-event-listener -- the mini-game host's pictures have no such function
    image.onload = () => resolve(image);
    image.onerror = () => reject(new Error('not a picture'));
    // oxlint-enable unicorn/prefer-add-event-listener
    image.src = src;
  });
}
