/*
 * Draws a fight's temporary overlays into holders of the card field and reports their ends through
 * the callbacks that come with each request. Cut-ins are created once per id and kept in a pool,
 * while full-screen attacks share one skeleton that is made on first use. Transitions run on the
 * battle's animation model, which ties them to the fight that started them. Clearing empties the
 * pool and the holders, and later requests build what they need again.
 */
import type { Skeleton } from '#src/engine';
import { mstring } from '#src/framework';
import { UiSkeleton } from '#src/uikit';
import { BundleName } from '#src/game/config/BundleName';
import type { RoleRoundInfo } from '#src/gen/messages';
import type { CartoonRequest, FullSkillRequest, SkillNameRequest } from '../../BattleEvent';
import type { BattleLogic } from '../../BattleLogic';
import { type CartoonPool, mbattleUIUtil } from '../../BattleUIUtil';
import { dropEffect, playEffect } from '../../playback/effects';
import type { BattleCardsExt } from '../../playback/card/BattleCardsExt';

/** What a fight draws over the cards: name banners, cut-ins, full-screen attacks and an action's totals. */
export class FightOverlays {
  /**
   * Keyed by cartoon id. The creation helper is handed this same map, and play looks the finished
   * cut-in up in it.
   */
  readonly cartoonPool: CartoonPool = new Map();
  private fullLoader: UiSkeleton | null = null;

  constructor(
    private readonly logic: BattleLogic,
    private readonly field: BattleCardsExt,
  ) {}

  showSkillName({ skillIdCfg, bMe, cb }: SkillNameRequest): void {
    const banner = this.field.m_skillNTip;
    // The one banner serves all skills, so what the last skill left is removed before the next is
    // played.
    banner.clear();
    banner.visible = true;
    banner.playBySkillCfg(skillIdCfg, bMe, cb);
  }

  /** A cut-in that cannot be made is left out, and the skill goes on. */
  showCartoon({ cartoonId, aniName = 'ani', cb }: CartoonRequest): void {
    const { logic, cartoonPool } = this;
    // Taken at request time, so that play can tell whether the fight still runs on the same model
    // after loading.
    const clock = logic.oAniModel;
    const play = () => {
      // A cut-in that arrives after the fight has ended or its model has been replaced does
      // nothing, and its cb is not called, so a late load cannot drive a different fight onwards.
      if (!logic.isFightIng || !clock || clock !== logic.oAniModel) return;
      const cartoon = cartoonPool.get(cartoonId);
      const transition = cartoon?.getTransition(aniName);
      if (!cartoon || !transition) return cb();
      if (!cartoon.parent) this.field.m_cartoonCtx.addChild(cartoon);
      cartoon.center();
      cartoon.visible = true;
      // Two heroes of one step may ask for the same cut-in; restarting its transition would lose the first completion.
      if (!transition.playing) clock.playTransition(transition, () => (cartoon.visible = false));
      // The callback hangs on a delay of its own and not on the transition's end. A second request
      // for a running cut-in therefore still gets its cb, one full duration after it asked.
      clock.tween.delayedCall(transition.duration, cb);
    };
    if (cartoonPool.has(cartoonId)) play();
    else mbattleUIUtil.createCartoonAni(cartoonPool, cartoonId, play);
  }

  showFullSkill({ aniPath, aniName, hookFunc, skillCb }: FullSkillRequest): void {
    if (!this.fullLoader) {
      const holders = this.field.m_skillAniCtx;
      this.fullLoader = holders.addChild(new UiSkeleton());
      this.fullLoader.setXY(holders.width / 2, holders.height / 2);
    }
    // Each event of the animation calls hookFunc, which may happen several times in one attack;
    // skillCb is separate and goes to the effect as its done.
    const onLoaded = (figure: Skeleton) => void (figure.onEvent = () => hookFunc(figure, aniName));
    const effect = { bundle: BundleName.EffectAni, path: aniPath, ani: aniName };
    playEffect(this.logic, this.fullLoader, effect, { onLoaded, done: skillCb });
  }

  showTotals({ harm, recovery }: RoleRoundInfo): void {
    const { field } = this;
    if (harm > 0) {
      field.m_hurtTip.m_lblHurt.text = mstring.numFormat(harm);
      this.logic.oAniModel?.playTransition(field.m_hurtTipAni);
    }
    if (recovery > 0) {
      field.m_recoverTip.m_lblRecover.text = mstring.numFormat(recovery);
      this.logic.oAniModel?.playTransition(field.m_cureTipAni);
    }
  }

  clear(): void {
    const { field } = this;
    if (this.fullLoader) dropEffect(this.fullLoader);
    // The holder is emptied just below, so the reference must go too, or the next attack would
    // play on a removed skeleton.
    this.fullLoader = null;
    field.m_skillAniCtx.removeChildren(true);
    // Pooled cut-ins are disposed before the map forgets them, since the map is what still reaches
    // them here.
    for (const cartoon of this.cartoonPool.values()) cartoon.dispose();
    this.cartoonPool.clear();
    field.m_skillNTip.clear();
    field.m_hurtTipAni.kill();
    field.m_cureTipAni.kill();
  }
}
