/** Milliseconds without a byte after which a file is given up: lines get lost without a word. */
const PATIENCE = 20_000;

/** Reads a file of the net. Fails rather than keep whoever waits for ever; a slow one may take its time. */
export async function fetchFile(url: string, fresh = false): Promise<Uint8Array> {
  const line = new AbortController();
  let timer: ReturnType<typeof setTimeout> | undefined;
  const wait = () => {
    clearTimeout(timer);
    timer = setTimeout(() => line.abort(new Error('nothing comes any more')), PATIENCE);
  };
  wait();
  try {
    const reply = await fetch(url, { cache: fresh ? 'no-cache' : 'default', signal: line.signal });
    if (!reply.ok) throw new Error(`status ${reply.status}`);
    const reader = reply.body!.getReader();
    const parts: BlobPart[] = [];
    for (let part = await reader.read(); !part.done; part = await reader.read()) {
      parts.push(part.value as Uint8Array<ArrayBuffer>);
      wait();
    }
    return new Uint8Array(await new Blob(parts).arrayBuffer());
  } finally {
    clearTimeout(timer);
  }
}
