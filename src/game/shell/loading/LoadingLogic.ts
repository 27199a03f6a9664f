import { fClass, fSingle, FSingleBase } from '#src/framework';

/** Holds no state: the loading screen takes its progress from its open data and from events. */
@fSingle
@fClass('LoadingLogic')
export class LoadingLogic extends FSingleBase {
  static override get instance(): LoadingLogic {
    return this.single();
  }
}
