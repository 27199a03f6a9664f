/*
 * Joins the banquet's generated layout to its binder and states which parts of the shell surround
 * it. The Travel bundle is requested alongside the screen's own.
 */
import { fClass } from '#src/framework';
import { BundleName } from '#src/game/config/BundleName';
import { PkgBundleName } from '#src/game/config/PkgBundleName';
import type { FullScreenOptions } from '#src/game/shell/CompFullUIBase';
import { JuntoDinnerUIGui } from '#src/gen/gui/Junto';
import { JuntoMemberScreen } from '../juntoScreens';
import { JuntoDinnerBinder } from './JuntoDinnerBinder';

/** The venue of the guild's banquet. */
@fClass('JuntoDinnerModule')
export class JuntoDinnerModule extends JuntoMemberScreen<JuntoDinnerUIGui> {
  override guiCls = JuntoDinnerUIGui;
  override binderCls = JuntoDinnerBinder;
  override bundles = [{ bundleName: BundleName.Travel, pkgNames: [PkgBundleName.Travel] }];
  override defData: FullScreenOptions = {
    showBack: true,
    showLobbyTop: true,
    showChatWin: true,
    showRedBtn: true,
    showChatBtn: false,
  };

  /**
   * The chat view belongs to this screen's layout, so it is handed over only after the base has
   * done its own attaching.
   */
  protected override addToParent(): void {
    super.addToParent();
    this.putChatAt(this.guiComp.m_chatView);
  }
}
