/*
 * Declares the full-screen module for the bounty boards and joins the generated layout to
 * `JuntoOfferRewardBinder`, where the behaviour lives. It has the Activity bundle loaded as well,
 * and sets the shell to show the back button and lobby top without the head.
 */
import { fClass, type OpenData } from '#src/framework';
import { BundleName } from '#src/game/config/BundleName';
import { PkgBundleName } from '#src/game/config/PkgBundleName';
import type { FullScreenOptions } from '#src/game/shell/CompFullUIBase';
import { OfferRewardMainUIGui } from '#src/gen/gui/Junto';
import { JuntoFullScreen } from '../juntoScreens';
import { JuntoOfferRewardBinder } from './JuntoOfferRewardBinder';

/** The player's bounty board and the guild's. */
@fClass('JuntoOfferRewardModule')
export class JuntoOfferRewardModule extends JuntoFullScreen<OfferRewardMainUIGui, OpenData<'JuntoOfferRewardModule'>> {
  override guiCls = OfferRewardMainUIGui;
  override binderCls = JuntoOfferRewardBinder;
  override bundles = [{ bundleName: BundleName.Activity, pkgNames: [PkgBundleName.Activity] }];
  override defData: FullScreenOptions = { showBack: true, showLobbyTop: true, notShowHead: true };
}
