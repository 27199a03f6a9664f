import { writeFrame } from '#src/framework/network/gameFrame';
import { seeded } from '../random';

const COUNT = 10_000;

/**
 * Ten thousand frames that went wrong on their way: cut short, with bytes changed, with anything behind them, or
 * nothing but noise; the same in every run.
 */
export function* brokenFrames(
  whole: readonly Uint8Array[],
  mostBytes: number,
  seed = 1,
): Generator<Uint8Array<ArrayBuffer>> {
  const random = seeded(seed);
  const below = (n: number) => Math.floor(random() * n);
  const noise = (length: number) => Uint8Array.from({ length }, () => below(256));
  for (let i = 0; i < COUNT; i++) {
    const frame = whole[i % whole.length]!.slice();
    switch (below(5)) {
      case 0:
        yield frame.slice(0, below(frame.length));
        break;
      case 1:
        for (let n = 1 + below(4); n > 0; n--) frame[below(frame.length)] = below(256);
        yield frame;
        break;
      case 2:
        yield Uint8Array.from([...frame, ...noise(1 + below(40))]);
        break;
      case 3:
        yield noise(below(60));
        break;
      default:
        yield i % 50
          ? writeFrame(below(12_000), noise(below(200)), below(3))
          : writeFrame(below(12_000), new Uint8Array(mostBytes));
    }
  }
}
