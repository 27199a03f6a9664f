/*
 * Passes a random name on as an event, storing nothing, so a listener must be registered before
 * the name arrives.
 */
import { fClass, fSingle, FSingleBase } from '../../framework';

/** With the name. */
export const NAME_EVENT = { RANDOM_NAME: 'RANDOM_NAME' } as const;

@fSingle
@fClass('NameLogic')
export class NameLogic extends FSingleBase {
  static override get instance(): NameLogic {
    return this.single();
  }

  setRandomName(name: string): void {
    this.dispatchEventWith(NAME_EVENT.RANDOM_NAME, name);
  }
}
