/** The download times out after this many milliseconds without data, since a connection can drop silently. */
const PATIENCE = 6000;

/** A transient failure that is worth a retry: a network error or an overloaded server. */
export class TransientError extends Error {}

export const isTransient = (status: number): boolean => status >= 500 || status === 408 || status === 429;

/** Downloads a file. A stalled download times out; a slow one does not. */
export async function fetchFile(url: string, fresh = false): Promise<Uint8Array> {
  const line = new AbortController();
  let timer: ReturnType<typeof setTimeout> | undefined;
  const wait = () => {
    clearTimeout(timer);
    timer = setTimeout(() => line.abort(new Error('nothing comes any more')), PATIENCE);
  };
  let isFinal = false;
  wait();
  try {
    const reply = await fetch(url, { cache: fresh ? 'no-cache' : 'default', signal: line.signal });
    isFinal = !reply.ok && !isTransient(reply.status);
    if (!reply.ok) throw new Error(`status ${reply.status}`);
    const reader = reply.body!.getReader();
    const parts: BlobPart[] = [];
    for (let part = await reader.read(); !part.done; part = await reader.read()) {
      parts.push(part.value as Uint8Array<ArrayBuffer>);
      wait();
    }
    return new Uint8Array(await new Blob(parts).arrayBuffer());
  } catch (error) {
    throw isFinal ? error : new TransientError((error as Error).message, { cause: error });
  } finally {
    clearTimeout(timer);
  }
}
