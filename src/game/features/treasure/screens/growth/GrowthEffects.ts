/*
 * Plays the animations of the growth panel and reports their end through the callback that the
 * caller hands in. Fires are lit at once or through a queue that is kept under the screen's name;
 * a new star first runs that queue over all the fires and then plays its burst. Row flashes are
 * made for the occasion and held in a set until they end. stop() cuts all of this short, which is
 * why both the queue's name and the set are kept.
 */
import { BundleName } from '#src/game/config/BundleName';
import { manimUtil } from '#src/game/widgets/motion/AnimUtil';
import { mspineUtil } from '#src/game/widgets/motion/SpineUtil';
import { yesNo } from '#src/game/widgets/yesNo';
import type { CompTreasureFireGui, TreasureEquipUpLevelUIGui } from '#src/gen/gui/TreasureEquip';
import { type UiComponent, UiSkeleton } from '#src/uikit';

const FIRE = 'Ani/zhenbaoshengjijiemian';
const ROW_FLASH = 'Equip/Progress/qianghuan_jingdutiao';

type Done = () => void;

/** What moves on the growth panel: the five fires, the burst of a new star, and the flash on changed effects. */
export class GrowthEffects {
  private readonly fires: CompTreasureFireGui[];
  /**
   * The flashes still playing. One that ends removes itself, so stop() disposes only those that
   * are left.
   */
  private readonly flashes = new Set<UiSkeleton>();

  constructor(
    private readonly view: TreasureEquipUpLevelUIGui,
    private readonly screenName: string,
  ) {
    this.fires = [view.m_star0, view.m_star1, view.m_star2, view.m_star3, view.m_star4];
  }

  /** Lights the first `count` fires. */
  _updateStars(count: number): void {
    // playStarUp leaves the group hidden, so it has to be shown again here.
    this.view.m_groupStar.visible = true;
    this.fires.forEach((fire, i) => setFire(fire, i < count));
  }

  /** One fire after the other is lit; with `waiting`, each when the shine before has ended. */
  _playLevelUpAni(from: number, to: number, waiting: boolean, done: Done): void {
    // At most five fires are queued, and none when `to` is not above `from`. The index wraps: from
    // 3 to 5 lights fires 3 and 4, from 4 to 6 lights fires 4 and 0.
    const spAnis = Array.from({ length: Math.min(Math.max(0, to - from), this.fires.length) }, (_, i) => {
      const fire = this.fires[(from + i) % this.fires.length]!;
      // Lighting is left to the queue's callback, so building the queue changes no fire yet.
      const loadCallback = () => setFire(fire, true);
      return {
        target: fire.m_aniNodeShine,
        bundle: BundleName.TreasureEquip,
        spPath: FIRE,
        aniName: 'p1',
        loadCallback,
      };
    });
    manimUtil.playSpAniQueue(this.screenName, 'fire', { spAnis, interval: waiting ? -1 : 0, callback: done });
  }

  playStarUp(done: Done): void {
    // The fires are hidden only once their queue has ended, and `done` is passed on to the burst,
    // so it comes after both.
    this._playLevelUpAni(0, this.fires.length, false, () => {
      this.view.m_groupStar.visible = false;
      playOnce(BundleName.TreasureEquip, FIRE, this.view.m_aniNode, 'p3', done);
    });
  }

  /** Flashes those of the effect rows that exist. */
  _playProgressAni(positions: readonly number[], done: Done): void {
    // A position without a child gives an empty array, which flatMap drops, so the count below
    // covers real rows only.
    const rows = positions.flatMap(i => (this.view.m_list.children[i] as UiComponent | undefined) ?? []);
    let left = rows.length;
    // With no row there is no flash whose end could call `done`, so it is called at once.
    if (!left) return done();
    for (const row of rows) {
      const flash = row.addChild(new UiSkeleton());
      flash.setXY(row.width / 2, row.height / 2);
      this.flashes.add(flash);
      playOnce(BundleName.Animation, ROW_FLASH, flash, 'jingdutiao', () => {
        this.flashes.delete(flash);
        flash.dispose();
        // Each flash counts down as it ends, and the last one calls `done`, a single time for all
        // the rows.
        if (!--left) done();
      });
    }
  }

  /** Nothing that was waiting for an end is called. */
  stop(): void {
    // The queue is found by the same screen name under which _playLevelUpAni started it.
    manimUtil.stopModuleSpAniQueues(this.screenName);
    for (const holder of [this.view.m_aniNode, ...this.fires.map(fire => fire.m_aniNodeShine)]) holder.clear();
    for (const flash of this.flashes) flash.dispose();
    this.flashes.clear();
  }
}

function setFire(fire: CompTreasureFireGui, isLit: boolean): void {
  fire.m_fire.selectedPage = yesNo(isLit);
  if (isLit) mspineUtil.setSpine(BundleName.TreasureEquip, FIRE, fire.m_aniNode, 'p2');
  else fire.m_aniNode.clear();
}

function playOnce(bundle: string, path: string, holder: UiSkeleton, animation: string, done: Done): void {
  mspineUtil.setSpine(bundle, path, holder, animation, false, null, 1, null, false, done);
}
