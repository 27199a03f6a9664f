// The secret space's panels. They are registered by name, but have no layout, and nothing opens them.
import { fClass, FViewBinder } from '#src/framework';
import { BundleName } from '#src/game/config/BundleName';
import { PkgBundleName } from '#src/game/config/PkgBundleName';
import { CompPanelUIBase, type PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { msecretSpaceConst } from '../../SecretSpaceConst';
import { SecretSpaceLogic } from '../../SecretSpaceLogic';

/**
 * Holds what the eight panels below have in common: the bundle and package their view is looked up
 * in, the logic they depend on, their language key and a back button. Each panel then adds only
 * its binder. A change here reaches all of them, while a panel that needs something else can
 * override the field itself.
 */
abstract class SecretSpacePanel extends CompPanelUIBase {
  override bundleName = BundleName.SecretSpace;
  override guiPackageName = PkgBundleName.SecretSpace;
  /**
   * Names the class itself, not an instance, so nothing is created by this line.
   */
  override depLogic = SecretSpaceLogic;
  override langKey = msecretSpaceConst.LANG_KEY;
  override defData: PanelOptions = { showBack: true };
}

@fClass('SecretSpaceHireModule')
export class SecretSpaceHireModule extends SecretSpacePanel {
  /**
   * The binder class is declared further down. This works because a field's initialiser runs when
   * a panel is created, by which time the whole module has been loaded; a static field here would
   * fail.
   */
  override binderCls = SecretSpaceHireBinder;
}

/**
 * Empty, so its behaviour is wholly that of `FViewBinder`. The type argument ties it to its own
 * panel, so code added here sees that panel's members. It is not exported and is reached through
 * `binderCls`.
 */
@fClass('SecretSpaceHireBinder')
class SecretSpaceHireBinder extends FViewBinder<SecretSpaceHireModule> {}

@fClass('SecretSpaceLvSelModule')
export class SecretSpaceLvSelModule extends SecretSpacePanel {
  override binderCls = SecretSpaceLvSelBinder;
}

@fClass('SecretSpaceLvSelBinder')
class SecretSpaceLvSelBinder extends FViewBinder<SecretSpaceLvSelModule> {}

@fClass('SecretSpacePAllModule')
export class SecretSpacePAllModule extends SecretSpacePanel {
  override binderCls = SecretSpacePAllBinder;
}

@fClass('SecretSpacePAllBinder')
class SecretSpacePAllBinder extends FViewBinder<SecretSpacePAllModule> {}

@fClass('SecretSpaceRelicModule')
export class SecretSpaceRelicModule extends SecretSpacePanel {
  override binderCls = SecretSpaceRelicBinder;
}

@fClass('SecretSpaceRelicBinder')
class SecretSpaceRelicBinder extends FViewBinder<SecretSpaceRelicModule> {}

@fClass('SecretSpaceRelicBagModule')
export class SecretSpaceRelicBagModule extends SecretSpacePanel {
  override binderCls = SecretSpaceRelicBagBinder;
}

@fClass('SecretSpaceRelicBagBinder')
class SecretSpaceRelicBagBinder extends FViewBinder<SecretSpaceRelicBagModule> {}

@fClass('SecretSpaceReviveModule')
export class SecretSpaceReviveModule extends SecretSpacePanel {
  override binderCls = SecretSpaceReviveBinder;
}

@fClass('SecretSpaceReviveBinder')
class SecretSpaceReviveBinder extends FViewBinder<SecretSpaceReviveModule> {}

@fClass('SecretSpaceStarRewModule')
export class SecretSpaceStarRewModule extends SecretSpacePanel {
  override binderCls = SecretSpaceStarRewBinder;
}

@fClass('SecretSpaceStarRewBinder')
class SecretSpaceStarRewBinder extends FViewBinder<SecretSpaceStarRewModule> {}

/**
 * Follows the same pattern as the panels above: the exported class carries the registered name,
 * and the binder after it has a name of its own.
 */
@fClass('SecretSpaceTraderModule')
export class SecretSpaceTraderModule extends SecretSpacePanel {
  override binderCls = SecretSpaceTraderBinder;
}

@fClass('SecretSpaceTraderBinder')
class SecretSpaceTraderBinder extends FViewBinder<SecretSpaceTraderModule> {}
