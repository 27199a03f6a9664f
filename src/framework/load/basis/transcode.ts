// The worker is built from the source text of these functions: they must refer to nothing outside themselves.

/** A texture file opened by the transcoder. */
interface BasisFile {
  startTranscoding(): number;
  getImageTranscodedSizeInBytes(image: number, level: number, target: number): number;
  transcodeImage(out: Uint8Array, image: number, level: number, target: number, unused: number, alpha: number): number;
  close(): void;
  delete(): void;
}

export type BasisFileClass = new (bytes: Uint8Array) => BasisFile;

/** What the transcoder's script defines: it fills the given object with the transcoder's classes. */
export type TranscoderFactory = (module: object) => void;

/** The bytes of the first level, or the name of the step that failed. */
export type Level = Uint8Array | 'startTranscoding' | 'transcodeImage';

export function startTranscoder(factory: TranscoderFactory, wasmBinary: Uint8Array): Promise<BasisFileClass> {
  return new Promise((resolve, reject) => {
    const module = {
      wasmBinary,
      onAbort: (reason: unknown) => reject(new Error(String(reason))),
      onRuntimeInitialized() {
        const ready = module as unknown as { initializeBasis(): void; BasisFile: BasisFileClass };
        ready.initializeBasis();
        resolve(ready.BasisFile);
      },
    };
    factory(module);
  });
}

export function transcodeLevel(FileClass: BasisFileClass, bytes: Uint8Array, target: number): Level {
  const file = new FileClass(bytes);
  try {
    if (!file.startTranscoding()) return 'startTranscoding';
    const data = new Uint8Array(file.getImageTranscodedSizeInBytes(0, 0, target));
    return file.transcodeImage(data, 0, 0, target, 1, 0) ? data : 'transcodeImage';
  } finally {
    file.close();
    file.delete();
  }
}
