import { Color, type Ease, easeByName, eases, mix } from '#src/engine';
import type { TrackData } from '../packages/PackageData';
import type { UiObject } from '../objects/UiObject';

/**
 * Where an object rests on one axis, and where a transition last put it. A move by other code shifts the rest position.
 * All transitions of a component share it, so that one may start where another has left the object.
 */
export class RestPlace {
  rest = 0;
  given = NaN;
}

/** Animates one property of one object. Before the first key it holds that key's value. */
export class TransitionTrack {
  target: UiObject | undefined;
  private readonly ease: Ease;
  /** What is shown now. */
  private value = NaN;
  private readonly colors: Color[];

  constructor(
    readonly data: TrackData,
    target: UiObject | undefined,
    private place: RestPlace,
  ) {
    this.target = target;
    this.ease = (data.ease && easeByName(data.ease)) || eases.quadOut;
    this.colors = data.prop === 'color' ? data.keys.map(key => Color.hex(String(key[1]))) : [];
  }

  get start(): number {
    return this.data.keys[0]?.[0] ?? 0;
  }
  get end(): number {
    return this.data.keys.at(-1)?.[0] ?? 0;
  }

  aim(target: UiObject): void {
    this.target = target;
    this.place = new RestPlace();
    this.begin();
  }

  /** Called on a restart: if the object was moved since the last run, that becomes its rest position. */
  begin(): void {
    const { target, data, place } = this;
    this.value = NaN;
    if (!target || (data.prop !== 'x' && data.prop !== 'y')) return;
    if (target[data.prop] !== place.given) place.given = place.rest = target[data.prop];
  }

  /** Writes only values that changed, so that code may set a property that has stopped animating. */
  show(time: number): void {
    const { target, data } = this;
    const { keys, prop } = data;
    if (!target || target.disposed || !keys.length || prop === 'transition') return;
    let i = 0;
    while (i < keys.length - 1 && time >= keys[i + 1]![0]) i++;
    const [from, key] = keys[i]!;
    const next = keys[i + 1];
    const share = next && time > from ? this.ease((time - from) / (next[0] - from)) : 0;
    if (prop === 'visible' && time < from) return;
    let value = i + share; // colours are identified by their key index
    if (prop === 'visible') value = +key;
    else if (prop !== 'color') value = next ? mix(+key, +next[1], share) : +key;
    if (value === this.value) return;
    this.value = value;
    if (prop === 'visible') target.visible = !!value;
    else if (prop === 'color') target.color = mixColors(this.colors[i]!, this.colors[i + 1], share);
    else this.set(target, prop, value);
  }

  private set(target: UiObject, prop: 'x' | 'y' | 'w' | 'h' | 'scale' | 'rotation' | 'alpha', value: number): void {
    if (prop === 'x' || prop === 'y') {
      const { place } = this;
      place.rest += target[prop] - place.given;
      target[prop] = place.rest + value;
      place.given = target[prop];
    } else if (prop === 'scale') target.setScale(value);
    else if (prop === 'w') target.width = value;
    else if (prop === 'h') target.height = value;
    else target[prop] = value;
  }
}

function mixColors(a: Color, b: Color | undefined, share: number): Color {
  if (!b || !share) return a;
  const at = (from: number, to: number) => Math.round(mix(from, to, share));
  return new Color(at(a.r, b.r), at(a.g, b.g), at(a.b, b.b), at(a.a, b.a));
}
