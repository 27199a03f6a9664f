import { fClass, fSingle, FSingleBase } from '../../framework';
import type { RedPacketInfo } from '../../gen/messages';

/** The player's guild. */
@fSingle
@fClass('JuntoLogic')
export class JuntoLogic extends FSingleBase {
  /** How many red packets the player has drawn from, as the server counts. */
  drawCount = 0;
  private _screenGangParty: RedPacketInfo[] = [];

  static override get instance(): JuntoLogic {
    return this.single();
  }

  /** The guild's red packets that are still open. */
  get getScreenRedPack(): RedPacketInfo[] {
    return this._screenGangParty;
  }
}
