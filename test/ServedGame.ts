// Also runs in the gallery's page: no imports of Node.js.
import type { GameServer } from '#server/core/GameServer';
import type { Player } from '#server/core/Player';
import { mmodule } from '#src/framework';
import { ModuleName } from '#src/game/config/ModuleName';
import { LoginLogic } from '#src/game/features/login/LoginLogic';
import { GameControls } from './GameControls';
import { tap } from './touch';

/** A game whose server runs in the same process. */
export abstract class ServedGame extends GameControls {
  abstract readonly server: GameServer;
  /** Of whoever plays. */
  account = 'a';

  /** The player as the server keeps him. */
  get player(): Player {
    return this.server.players.get(this.account)!;
  }

  /** From the login screen to the notices, which open over the choice of servers. */
  async logIn(account = this.account): Promise<void> {
    this.account = account;
    this.type('LoginMainModule.m_bottom.m_inputAccount', account);
    this.type('LoginMainModule.m_bottom.m_inputPwd', '1');
    tap('LoginMainModule.m_bottom.m_btnLogin');
    await this.shown(ModuleName.NoticeMainModule);
  }

  /** Logs in, agrees and presses enter. */
  async enter(account = this.account): Promise<void> {
    await this.logIn(account);
    mmodule.hideModule(ModuleName.NoticeMainModule);
    await this.run(1);
    if (!LoginLogic.instance.isAgreePrivacy()) tap('LoginEnterModule.m_bottom.m_btnCheckAgree');
    tap('LoginEnterModule.m_bottom.m_btnEnter');
  }
}
