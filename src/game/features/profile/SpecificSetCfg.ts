/*
 * Offers lookups into five cosmetics tables, each by its own id column.
 */
import { fClass, fConfig } from '#src/framework';
import { GameCfg } from '#src/game/config/GameCfg';
import { JSON_SpecificSet } from '#src/game/config/JsonCfg';

/** The player's cosmetics: figures, heads, frames, titles and bubbles. */
@fConfig
@fClass('SpecificSetCfg')
export class SpecificSetCfg extends GameCfg {
  static override preloadCfg = [JSON_SpecificSet];

  /**
   * In a static field `this` is the class itself, so these lookups are built once, when the class
   * is defined.
   */
  static getPersonalHeadCfgById = this.pick('personal_head', 'HeadID');
  static getPersonalHeadFrameById = this.pick('personal_headframe', 'HeadFrameID');
  static getPersonalSalutationById = this.pick('personal_salutation', 'SalutationID');
  static getPersonalChatbubbleById = this.pick('personal_chatbubble', 'BubbleID');
  static getPersonalSurfaceById = this.pick('personal_surface', 'SurfaceID');
}
