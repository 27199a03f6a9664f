import { muser } from '#src/game/player/UserData';

const keyOf = (id: number): string => `auto_${id}`;

/** For each tower or trial boss, whether the next fight starts by itself. Kept on the device. */
export class AutoNextChoices {
  private readonly on = new Map<number, boolean>();

  restore(ids: readonly number[]): void {
    for (const id of ids) this.on.set(id, muser.myData.localStorage?.getItem(keyOf(id)) === '1');
  }

  set(id: number, on: boolean): void {
    this.on.set(id, on);
    muser.myData.localStorage?.setItem(keyOf(id), on ? '1' : '0');
  }

  isOn(id: number): boolean {
    return !!this.on.get(id);
  }
}
