/*
 * Ties the login's first view to its bundle, its package and the component LoginMain; all
 * behaviour comes from the base class.
 */
import { fClass, FViewModule } from '../../framework';
import type { LoginMainGui } from '../../gen/gui/Login';
import { BundleName } from '../config/BundleName';
import { PkgBundleName } from '../config/PkgBundleName';

/** The first screen: who plays. */
@fClass('LoginMainModule')
export class LoginMainModule extends FViewModule<LoginMainGui> {
  override bundleName = BundleName.Login;
  override guiPackageName = PkgBundleName.Login;
  override guiResName = 'LoginMain';
}
