import type { GameServer } from './GameServer';
import type { Player } from './Player';

const names = new Set<string>();

/** Named plain data that is saved with its owner and made when first asked for. */
abstract class State<
  Owner extends { data: { states: Record<string, object> }; touch(state: string): void },
  Data extends object,
> {
  private completed = new WeakSet<object>();

  /** `start` gives the defaults and changes nothing. A top-level field that a saved state lacks gets its default. */
  constructor(
    private name: string,
    private start: (owner: Owner) => Data,
  ) {
    const key = `${new.target.name} ${name}`;
    if (names.has(key)) throw new Error(`${key} is declared twice`);
    names.add(key);
  }

  of(owner: Owner): Data {
    owner.touch(this.name);
    const { states } = owner.data;
    let state = states[this.name];
    if (!state || !this.completed.has(state)) {
      state = states[this.name] = { ...this.start(owner), ...state };
      this.completed.add(state);
    }
    return state as Data;
  }
}

/** What a feature keeps for each player. */
export class PlayerState<Data extends object> extends State<Player, Data> {}

/** What a feature keeps for the whole world. */
export class SharedState<Data extends object> extends State<GameServer, Data> {}
