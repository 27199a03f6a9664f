import { fClass, fSingle, FSingleBase, mmodule } from '../../framework';
import { ModuleName } from '../config/ModuleName';

/** A story event: its dialogue here, its outcome from the server. */
@fSingle
@fClass('CommonEventLogic')
export class CommonEventLogic extends FSingleBase {
  static override get instance(): CommonEventLogic {
    return this.single();
  }

  /** No dialogue is on the screen. */
  isEventEnd(): boolean {
    return !mmodule.isShowByModule(ModuleName.CommonEventModule);
  }
}
