/*
 * Shows a card with an icon, title and text for a function, then flies the icon to a point on the
 * stage. The card has two parts: the icon's skeleton, which travels, and the parts in `fading`,
 * which vanish on the way. `show` makes both visible, `flyTo` moves and fades them with two tweens
 * owned by this object, and `hide` ends the tweens and the display.
 */
import type { Point } from '#src/engine';
import { BundleName } from '#src/game/config/BundleName';
import type { Row } from '#src/game/config/GameCfg';
import { PkgBundleName } from '#src/game/config/PkgBundleName';
import { AudioLogic } from '#src/game/shell/AudioLogic';
import { mspineUtil } from '#src/game/widgets/motion/SpineUtil';
import type { GuideGui } from '#src/gen/gui/Guide';
import { type UiObject, UiPackage, UiTween } from '#src/uikit';

const FIGURE = 'gongnengkaiqi';
/** How far the icon stands above the figure's origin. */
const ICON_RISE = 150;
const FLIGHT = { SECONDS: 1, FADE_SECONDS: 0.8, SCALE: 0.4 };

/** Announces the function that a guide is about. */
export class GuideCard {
  private readonly fading: UiObject[];

  constructor(private readonly view: GuideGui) {
    const { m_bgSpine, m_titleLabel, m_contentLabel, m_labelBg0, m_labelBg1, m_labelBg2 } = view;
    this.fading = [m_bgSpine, m_titleLabel, m_contentLabel, m_labelBg0, m_labelBg1, m_labelBg2];
  }

  show({ Icon, FunctionName, FunctionIntroduce }: Row<'functionguide'>): void {
    const { m_iconSpine, m_bgSpine, m_guideIcon, m_titleLabel, m_contentLabel } = this.view;
    const icon = UiPackage.get(PkgBundleName.Icon)?.item(Icon);
    m_titleLabel.text = `开启功能:${FunctionName}`;
    m_contentLabel.text = FunctionIntroduce;
    m_guideIcon.src = icon?.url ?? '';
    m_iconSpine.visible = true;
    // Both are restored because `flyTo` leaves the alpha at 0 and `hide` leaves the parts
    // invisible.
    for (const part of this.fading) [part.visible, part.alpha] = [true, 1];
    mspineUtil.setSpine(BundleName.Guide, FIGURE, m_bgSpine, 'start1_di', false);
    mspineUtil.setSpine(BundleName.Guide, FIGURE, m_iconSpine, 'start2_zi', false, figure => {
      icon?.pkg.picture(
        icon,
        frame => frame && figure.data && mspineUtil.replaceSlotBySpriteFrame(frame, figure, 'gnkq01'),
      );
      // The handler removes itself before the loop starts, or each finished round of Idle would
      // start it anew.
      figure.onComplete = () => {
        figure.onComplete = null;
        figure.play('Idle', true);
      };
    });
    AudioLogic.instance.playByFile('common/success');
  }

  /** The icon flies to the point while the rest fades. */
  flyTo(to: Point, done: () => void): void {
    const { m_iconSpine } = this.view;
    const from = { x: m_iconSpine.x, y: m_iconSpine.y };
    // The icon's rise shrinks with the figure: 150 * 0.4 = 60. For a point at y 500 the origin
    // lands at 560, so that the icon itself covers the point.
    const end = { x: to.x, y: to.y + ICON_RISE * FLIGHT.SCALE };
    const fly = (t: number) => {
      m_iconSpine.setXY(from.x + (end.x - from.x) * t, from.y + (end.y - from.y) * t);
      m_iconSpine.setScale(1 + (FLIGHT.SCALE - 1) * t);
    };
    UiTween.to(1, 0, FLIGHT.FADE_SECONDS)
      .setTarget(this, (alpha: number) => this.fading.forEach(part => (part.alpha = alpha)))
      .setEase('cubicOut');
    UiTween.to(0, 1, FLIGHT.SECONDS).setTarget(this, fly).setEase('linear').onComplete(done);
  }

  hide(): void {
    UiTween.killOf(this);
    for (const part of [this.view.m_iconSpine, ...this.fading]) part.visible = false;
  }
}
