import { savedFields } from '#src/gen/savedFields';
import type { GameServer } from './GameServer';
import type { Player } from './Player';
import { complete, loadedFields, type Shape } from './Shape';

/** Given since the copy was made, and no longer listed. */
const LOST_IDS = 1000;
const MOST_LOGGED = 300;
/** By class and name. */
const shapes = new Map<string, Shape>();

/** Takes out, and logs, what fails the test. */
export type Sift = <Value>(
  values: Value[] | Partial<Record<string, Value>>,
  isSound: (value: Value, key: string) => boolean,
) => void;

/** Named plain data that is saved with its owner and made when first asked for. */
abstract class State<
  Owner extends { data: { states: Record<string, object> }; touch(state: string): void; log(text: string): void },
  Data extends object,
> {
  private key: string;
  private completed = new WeakSet<object>();

  /**
   * `start` gives the defaults and changes nothing. A field that a saved state lacks gets its default, one that an entry
   * lacks is empty. The types of what was saved are right; `check` sees to the rest that the feature relies on, such as ids
   * that must exist.
   */
  constructor(
    private name: string,
    private start: () => Data,
    private check?: (saved: Data, owner: Owner, sift: Sift) => void,
  ) {
    this.key = `${new.target.name} ${name}`;
    if (shapes.has(this.key)) throw new Error(`${this.key} is declared twice`);
    shapes.set(this.key, { fields: savedFields[this.key] ?? {}, start });
  }

  /** Of all states of this class together. */
  static get shape(): Shape {
    const own = [...shapes].filter(([key]) => key.startsWith(`${this.name} `));
    const byName = own.map(([key, shape]) => [key.slice(this.name.length + 1), shape]);
    return loadedFields(Object.fromEntries(byName) as Record<string, Shape>);
  }

  of(owner: Owner): Data {
    owner.touch(this.name);
    const { states } = owner.data;
    const saved = states[this.name];
    if (saved && this.completed.has(saved)) return saved as Data;
    const start = this.start();
    const state = { ...start, ...saved };
    if (saved) complete(shapes.get(this.key)!, state, start);
    states[this.name] = state;
    this.completed.add(state);
    try {
      if (saved) this.check?.(state, owner, this.siftOf(owner));
    } catch (error) {
      owner.log(`${this.name} can't be checked: ${String(error)}`);
    }
    return state;
  }

  private siftOf(owner: Owner): Sift {
    return (values, isSound) => {
      const wrong = Object.entries(values).filter(([key, value]) => !isSound(value as never, key));
      if (!wrong.length) return;
      const lost = JSON.stringify(Object.fromEntries(wrong));
      owner.log(`${this.name} is damaged and loses ${lost.slice(0, MOST_LOGGED)}`);
      for (const [key] of wrong.reverse())
        if (Array.isArray(values)) values.splice(Number(key), 1);
        else delete values[key];
    };
  }
}

/** For levels and the like, whose values follow each other. A lost one is the least. */
export const nearest = (value: number | undefined, least: number, most: number): number =>
  Math.min(Math.max(Math.round(value ?? least), least), most);

/** The next id, or a later one if that was given already: a damaged counter may have come from an old copy. */
export function freeId(next: number, given: readonly (number | string)[]): number {
  const last = given.reduce<number>((most, id) => Math.max(most, Number(/\d*$/.exec(String(id))![0])), 0);
  return next > last ? next : last + LOST_IDS;
}

/** What a feature keeps for each player. */
export class PlayerState<Data extends object> extends State<Player, Data> {}

/** What a feature keeps for the whole world. */
export class SharedState<Data extends object> extends State<GameServer, Data> {}
