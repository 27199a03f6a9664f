/*
 * Picks the agreement row and a random loading tip from the login tables, which `preloadCfg` names
 * along with the class.
 */
import { fClass, fConfig, mrandom } from '#src/framework';
import { GameCfg } from '#src/game/config/GameCfg';
import { Json_Login } from '#src/game/config/JsonCfg';

@fConfig
@fClass('LoginCfg')
export class LoginCfg extends GameCfg {
  static override preloadCfg = [Json_Login];

  private static getAgreement = this.by('login_agreement', 'Channel');

  static getAgreementCfg() {
    return this.getAgreement(0);
  }

  /** A line to read while the game loads; none before the tables are there. */
  static getLoadingCfg(wantTip: boolean, type = 1): string | undefined {
    if (!wantTip || !this.allCfgs.login_loading) return undefined;
    const rows = this.getCfgByKey('login_loading')?.Type[type];
    // For an empty list any index yields undefined, so the caller gets no tip.
    return rows?.[mrandom.getRandomNum(0, rows.length - 1)]?.Tips;
  }
}
