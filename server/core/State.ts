import type { GameServer } from './GameServer';
import type { Player } from './Player';

/** The defaults of each state, by its class and name. */
const starts = new Map<string, () => object>();

export const isRecord = (value: unknown): value is Record<string, unknown> =>
  typeof value === 'object' && value !== null && !Array.isArray(value);

/** What is missing gets its default, and what is null at first may be anything. A number that was none is saved as null. */
function isAlike(value: unknown, saved: unknown): boolean {
  if (value === null || value === undefined || saved === undefined) return true;
  if (typeof value !== 'object') return saved === null || typeof saved === typeof value;
  return Array.isArray(value) ? Array.isArray(saved) : isRecord(saved);
}

/** Named plain data that is saved with its owner and made when first asked for. */
abstract class State<
  Owner extends { data: { states: Record<string, object> }; touch(state: string): void },
  Data extends object,
> {
  private completed = new WeakSet<object>();

  /** `start` gives the defaults and changes nothing. A top-level field that a saved state lacks gets its default. */
  constructor(
    private name: string,
    private start: () => Data,
  ) {
    const key = `${new.target.name} ${name}`;
    if (starts.has(key)) throw new Error(`${key} is declared twice`);
    starts.set(key, start);
  }

  /** Whether the fields of a saved state have the types of their defaults. */
  static fits(name: string, saved: unknown): boolean {
    const defaults = Object.entries(starts.get(`${this.name} ${name}`)?.() ?? {});
    return isRecord(saved) && defaults.every(([field, value]) => isAlike(value, saved[field]));
  }

  of(owner: Owner): Data {
    owner.touch(this.name);
    const { states } = owner.data;
    let state = states[this.name];
    if (!state || !this.completed.has(state)) {
      state = states[this.name] = { ...this.start(), ...state };
      this.completed.add(state);
    }
    return state as Data;
  }
}

/** What a feature keeps for each player. */
export class PlayerState<Data extends object> extends State<Player, Data> {}

/** What a feature keeps for the whole world. */
export class SharedState<Data extends object> extends State<GameServer, Data> {}
