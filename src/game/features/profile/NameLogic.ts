/*
 * Passes a random name on to listeners of `RANDOM_NAME` on the single instance, without storing
 * it.
 */
import { fClass, fSingle, FSingleBase } from '#src/framework';
import { NAME_EVENT } from './UserInfoEvent';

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
