/*
 * Tells listeners that the player's name or signature has changed. Nothing is kept here: the name
 * event carries the whole server message, the signature event only the text, so a listener that
 * registers later gets neither.
 */
import { fClass, fSingle, FSingleBase } from '../../framework';
import type { PlayerNameSC } from '../../gen/messages';

export const USER_INFO_EVENT = {
  /** With the server's message. */
  UPDATE_USER_NAME: 'UPDATE_USER_NAME',
  /** With the text. */
  UPDATE_USER_SIGN: 'UPDATE_USER_SIGN',
} as const;

@fSingle
@fClass('UserInfoLogic')
export class UserInfoLogic extends FSingleBase {
  static override get instance(): UserInfoLogic {
    return this.single();
  }

  updateUserName(message: PlayerNameSC): void {
    this.dispatchEventWith(USER_INFO_EVENT.UPDATE_USER_NAME, message);
  }
  updateUserSign(sign: string): void {
    this.dispatchEventWith(USER_INFO_EVENT.UPDATE_USER_SIGN, sign);
  }
}
