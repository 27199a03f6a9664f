import { fClass } from '#src/framework';
import { TagBtnGui } from '#src/gen/gui/Lobby';
import type { UiEvent } from '#src/uikit';
import { ModuleName } from '#src/game/config/ModuleName';
import { UnlockLogic } from '#src/game/features/guide/UnlockLogic';
import { CompLockRedBase } from '#src/game/widgets/components/CompLockRedBase';

/** A building in the town. A tap opens its function, or shows the unlock condition while that is locked. */
@fClass('TagBtnExt')
export class TagBtnExt extends CompLockRedBase(TagBtnGui) {
  checkIsUnlock(showTip = false): boolean {
    return this._bDefUnlock || UnlockLogic.instance.isUnlockBtn(ModuleName.MainSceneModule, this.name, showTip);
  }

  override onClick(
    listener: (event: UiEvent) => void,
    target?: unknown,
    minIntervalMs?: number,
    hookArg?: unknown,
    skipHook?: boolean,
  ): void {
    const enter = (event: UiEvent) => {
      if (this.checkIsUnlock(true)) listener.call(target, event);
    };
    super.onClick(enter, target, minIntervalMs, hookArg, skipHook);
  }
}
