import { fClass, fSingle, FSingleBase } from '#src/framework';

/** The secret space has an entrance and a map, but no play and no state. */
@fSingle
@fClass('SecretSpaceLogic')
export class SecretSpaceLogic extends FSingleBase {
  static override get instance(): SecretSpaceLogic {
    return this.single();
  }

  setRoleInfo(): void {}
}
