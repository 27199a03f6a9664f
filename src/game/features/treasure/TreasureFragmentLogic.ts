import { fClass, fSingle, FSingleBase } from '#src/framework';
import { ModuleName } from '#src/game/config/ModuleName';
import { UnlockLogic } from '#src/game/features/guide/UnlockLogic';
import { muser } from '#src/game/player/UserData';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import { UiTween } from '#src/uikit';
import { TreasureEquipLogic } from './TreasureEquipLogic';

const KEY_PREFIX = 'frag_';
/** Seconds; a draw's reply comes within them and takes the tip over. */
const WAIT = 0.25;
/** Before every other popup. */
const PRIORITY = 101;

/** Tells the player, once for each treasure, that there are fragments enough to activate it. */
@fSingle
@fClass('TreasureFragmentLogic')
export class TreasureFragmentLogic extends FSingleBase {
  private callback: (() => void) | undefined;
  /** What a reward has brought so far; one tip tells of all. */
  private waiting: number[] = [];

  static override get instance(): TreasureFragmentLogic {
    return this.single();
  }

  override dispose(): void {
    this.stop();
    super.dispose();
  }

  setFrags(itemIds: number | readonly number[]): void {
    if (!this.waiting.length) UiTween.delayedCall(WAIT, () => this.check(this.waiting.splice(0))).setOwner(this);
    this.waiting.push(...[itemIds].flat());
  }

  /** `callback` runs when the tip has closed, or at once if there is none to show. */
  showProp(itemIds: readonly number[], callback?: () => void): void {
    this.callback = callback;
    UiTween.delayedCall(0, () => this.check(itemIds)).setOwner(this);
  }

  stop(): void {
    this.waiting = [];
    UiTween.killOf(this);
  }

  hasShow(itemId: number): boolean {
    return !!muser.myData.localStorage?.getItem(KEY_PREFIX + itemId);
  }
  setShow(itemId: number): void {
    muser.myData.localStorage?.setItem(KEY_PREFIX + itemId, 1);
  }

  private check(itemIds: readonly number[]): void {
    const logic = TreasureEquipLogic.instance;
    if (!UnlockLogic.instance.isUnlockModule(ModuleName.TreasureEquipMainModule, false)) return this.finish();
    const treasureIds: number[] = [];
    for (const itemId of itemIds) {
      const treasureId = logic.fragId2TreasureId(itemId);
      if (!treasureId || !logic.canActivate(treasureId) || this.hasShow(itemId)) continue;
      this.setShow(itemId);
      treasureIds.push(treasureId);
    }
    if (!treasureIds.length) return this.finish();
    const data = { treasureIds, closeCallback: () => this.finish(), closeTarget: this };
    mpopupUtil.showPop(ModuleName.TreasureActiveTipModule, data, null, PRIORITY, () => {
      // The player may have activated one before its turn came.
      data.treasureIds = data.treasureIds.filter(id => logic.canActivate(id));
      if (!data.treasureIds.length) this.finish();
      return data.treasureIds.length > 0;
    });
  }

  private finish(): void {
    const { callback } = this;
    this.callback = undefined;
    callback?.();
  }
}
