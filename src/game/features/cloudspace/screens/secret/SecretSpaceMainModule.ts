/*
 * Opens the secret space as a full screen and hands its level map to a
 * `SecretSpaceLevelMoveModel`, which does the dragging. The binder adds nothing of its own.
 */
import { fClass, FViewBinder } from '#src/framework';
import { CompFullUIBase } from '#src/game/shell/CompFullUIBase';
import type { ScreenOptions } from '#src/game/shell/CompUIBase';
import { SecretSpaceMainUIGui } from '#src/gen/gui/SecretSpace';
import { SecretSpaceLevelMoveModel } from './SecretSpaceLevelMoveModel';

/** The secret space: a map to drag up and down. Its three buttons stay locked. */
@fClass('SecretSpaceMainModule')
export class SecretSpaceMainModule extends CompFullUIBase<SecretSpaceMainUIGui> {
  override guiCls = SecretSpaceMainUIGui;
  override guiResName = 'SecretSpaceMainUI';
  override binderCls = SecretSpaceMainBinder;
  override defData: ScreenOptions = { showBack: true, showLobbyTop: true, notShowHead: true };

  moveModel: SecretSpaceLevelMoveModel | null = null;

  protected override initViews(): void {
    // The model measures the level and adds its nodes to it while being constructed, so the
    // level's view must exist by now. No update callback is passed, as nothing here follows the
    // map's position.
    this.moveModel = new SecretSpaceLevelMoveModel(this.guiComp.m_levelUI);
  }
}

@fClass('SecretSpaceMainBinder')
class SecretSpaceMainBinder extends FViewBinder<SecretSpaceMainModule> {}
