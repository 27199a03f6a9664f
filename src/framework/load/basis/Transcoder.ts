import { type Asset, type AssetClass, BinaryAsset, TextAsset } from '#src/engine';
import { mload } from '../mload';
import { type BasisFileClass, type Level, startTranscoder, transcodeLevel, type TranscoderFactory } from './transcode';

const BUNDLE = 'Transcoder';

export interface Transcoder {
  /** Rejects where the transcoder itself breaks; a bad file gives the name of the failed step. */
  transcode(bytes: Uint8Array, target: number): Promise<Level>;
  destroy(): void;
}

interface Request {
  action: 'transcode';
  id: number;
  imgData: ArrayBuffer;
  target: number;
}
type ToWorker = { action: 'init'; wasm: Uint8Array } | Request;
type FromWorker = { id: number; level?: Level; error?: string };

/** Downloads the transcoder and starts it, on a worker where that is wanted and the host has workers. */
export async function loadTranscoder(onWorker: boolean): Promise<Transcoder> {
  const [{ text }, { bytes }] = await Promise.all([load('script', TextAsset), load('wasm', BinaryAsset)]);
  mload.releseBundle(BUNDLE);
  if (onWorker && typeof Worker === 'function') return new WorkerTranscoder(text, bytes);
  // `process` is hidden from the script, which would otherwise take over a Node process's error handling.
  const factory = new Function('process', `${text};return BASIS`)() as TranscoderFactory;
  const FileClass = await startTranscoder(factory, bytes);
  return { transcode: async (file, target) => transcodeLevel(FileClass, file, target), destroy() {} };
}

const load = <T extends Asset>(path: string, type: AssetClass<T>): Promise<T> =>
  new Promise((resolve, reject) => mload.checkBundleLoadBeforeLoad(BUNDLE, path, type, true, resolve, reject));

class WorkerTranscoder implements Transcoder {
  private worker: Worker;
  private nextId = 0;
  private pending = new Map<number, { succCb(level: Level): void; failCb(error: Error): void }>();
  /** Set once the worker can answer no more. */
  private ended: Error | null = null;

  constructor(script: string, wasm: Uint8Array) {
    const source = `${script};(${runWorker})(self, BASIS, ${startTranscoder}, ${transcodeLevel})`;
    const url = URL.createObjectURL(new Blob([source], { type: 'text/javascript' }));
    this.worker = new Worker(url);
    URL.revokeObjectURL(url);
    this.worker.addEventListener('message', ({ data }: MessageEvent<FromWorker>) => this.onAnswer(data));
    this.worker.addEventListener('error', ({ message }) => this.end(new Error(message ?? 'the worker failed')));
    this.worker.postMessage({ action: 'init', wasm } satisfies ToWorker);
  }

  transcode(bytes: Uint8Array, target: number): Promise<Level> {
    if (this.ended) return Promise.reject(this.ended);
    const id = this.nextId++;
    const imgData = bytes.slice().buffer; // the file may be a view of a larger buffer
    this.worker.postMessage({ action: 'transcode', id, imgData, target } satisfies ToWorker, [imgData]);
    return new Promise((succCb, failCb) => this.pending.set(id, { succCb, failCb }));
  }

  destroy(): void {
    this.end(new Error('the transcoder was stopped'));
  }

  private onAnswer({ id, level, error }: FromWorker): void {
    const request = this.pending.get(id);
    this.pending.delete(id);
    if (level) request?.succCb(level);
    else request?.failCb(new Error(error));
  }

  private end(reason: Error): void {
    this.ended = reason;
    this.worker.terminate();
    for (const { failCb } of this.pending.values()) failCb(reason);
    this.pending.clear();
  }
}

/** Runs in the worker, from its source text: it must refer to nothing outside itself. */
function runWorker(
  scope: Worker,
  factory: TranscoderFactory,
  start: typeof startTranscoder,
  transcode: typeof transcodeLevel,
): void {
  let ready: Promise<BasisFileClass>;
  scope.addEventListener('message', ({ data }: MessageEvent<ToWorker>) => {
    if (data.action === 'init') return void (ready = start(factory, data.wasm));
    const { id, imgData, target } = data;
    ready
      .then(FileClass => transcode(FileClass, new Uint8Array(imgData), target))
      .then(
        level => scope.postMessage({ id, level }, typeof level === 'string' ? [] : [level.buffer]),
        error => scope.postMessage({ id, error: String(error) }),
      );
  });
}
