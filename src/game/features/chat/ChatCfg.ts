/*
 * Preloads the chat table and offers a lookup of its system_message rows by their MessageID.
 */
import { fClass, fConfig } from '#src/framework';
import { GameCfg } from '#src/game/config/GameCfg';
import { JSON_Chat } from '#src/game/config/JsonCfg';

/** The chat's system messages. */
@fConfig
@fClass('ChatCfg')
export class ChatCfg extends GameCfg {
  static override preloadCfg = [JSON_Chat];

  static getMessage = this.by('system_message', 'MessageID');
}
