import type { FViewModule } from '#src/framework';
import { BundleName } from '#src/game/config/BundleName';
import { CHEST_SPINE } from '#src/game/features/travel/TravelConst';
import type { UiSkeleton } from '#src/uikit';
import { mspineUtil } from './SpineUtil';

/** Seconds. The chest opens in less. */
const PATIENCE = 4;

/** Opens the gold chest and calls back once, also where the figure can't be loaded. Not if the screen closes before. */
export function openChest(screen: Pick<FViewModule, 'timer'>, holder: UiSkeleton, done: () => void): void {
  const patience = screen.timer.timeOut(screen, PATIENCE, () => finish());
  const finish = (): void => {
    holder.content.onComplete = null;
    patience.stop();
    done();
  };
  mspineUtil.updateSpine(BundleName.Travel, CHEST_SPINE, holder, 'show', false, chest => (chest.onComplete = finish));
}
