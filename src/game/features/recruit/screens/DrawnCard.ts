import { drawCardFace } from '#src/game/bases/heroes/recruitCard';
import { BundleName } from '#src/game/config/BundleName';
import { mcommonConst } from '#src/game/config/CommonConst';
import { SoundId } from '#src/game/config/SoundConst';
import { RoleCfg } from '#src/game/features/knight/RoleCfg';
import { AudioLogic } from '#src/game/shell/AudioLogic';
import { mspineUtil } from '#src/game/widgets/motion/SpineUtil';
import type { RecruitItemGui } from '#src/gen/gui/Recruit';
import type { SummonRole } from '#src/gen/messages';
import { UiTween } from '#src/uikit';
import { mrecruitConst } from '../RecruitConst';

const { PURPLE, YELLOW, RED } = mcommonConst.QUALITY;
const FADE_IN = 0.5;
const HALF_TURN = 0.1;
/** A rare card among ten, once all are turned; it then touches its neighbours. */
const GROWN = 1.01;
const GROWTH = 0.3;
/** In seconds: a golden card whose effect has not loaded by then turns without it. */
const EFFECT_WAIT = 1;

/** One card of a draw: how it is laid and how it turns. The result screen says when. */
export class DrawnCard {
  /** It has been turned, or is turning. */
  isFile = false;
  /** Its face shows and, where the hero deserves a reveal, this has opened. */
  isSeen = false;
  readonly quality: number;
  /** Announced to everybody. */
  readonly isMarquee: boolean;
  private finishAppearance: (() => void) | null = null;

  constructor(
    private readonly view: RecruitItemGui,
    readonly hero: SummonRole,
    private readonly aniScaleX: number,
  ) {
    const { Quality = 0, Position = 0 } = RoleCfg.getRole(hero.roleId) ?? {};
    this.quality = Quality;
    this.isMarquee = !!mrecruitConst.MARQUEE_POSITION[Position];
  }

  get isRare(): boolean {
    return this.quality >= YELLOW;
  }
  get deservesReveal(): boolean {
    return this.isRare || this.hero.showMark === 1;
  }

  /** Face down; a light behind the card gives its quality away. */
  lay(delay: number): void {
    const { view, hero } = this;
    const { m_bg, m_img, m_list, m_aura } = view;
    drawCardFace(view, hero.roleId);
    m_img.visible = m_bg.m_heroBg.visible = false;
    view.visible = m_bg.visible = true;
    view.m_fresh.visible = false;
    m_list.itemRenderer = (i, { m_num }) => void (m_num.text = `+${hero.disItems[i]!.num}`);
    m_list.numItems = hero.disItems.length;
    m_aura.visible = this.quality >= PURPLE;
    if (m_aura.visible) mspineUtil.setSpine(BundleName.Recruit, 'card_aura', m_aura, `q${Math.min(this.quality, RED)}`);
    view.setScale(this.aniScaleX);
    view.alpha = 0;
    UiTween.to(0, 1, FADE_IN).setDelay(delay).setTarget(view, 'alpha').setOwner(this);
    AudioLogic.instance.playById(SoundId.KNIGHT_CARD_BRUSH);
  }

  /** Stops whatever is under way; none of its callbacks runs any more. */
  clear(): void {
    this.finishAppearance = null;
    UiTween.killOf(this);
    this.view.m_showJS.clear();
    this.view.m_liugJS.clear();
  }

  playTurnSound(): void {
    AudioLogic.instance.playById(this.isRare ? SoundId.KNIGHT_CARD_YELLOW : SoundId.KNIGHT_CARD_TURNUP);
  }

  /** The card narrows to its edge and widens again, face up. */
  squeeze(done: () => void): void {
    const half = (from: number, to: number) =>
      UiTween.to(from, to, HALF_TURN).setTarget(this.view, 'scaleX').setOwner(this);
    half(this.aniScaleX, 0).onComplete(() => {
      this.uncover();
      half(0, this.aniScaleX).onComplete(done);
    });
  }

  showFace(): void {
    const { view } = this;
    this.uncover();
    view.m_tlile.visible = view.m_list.visible = !this.hero.isNew;
    view.m_fresh.visible = !!this.hero.isNew;
    view.m_aura.visible = this.quality > YELLOW; // lower qualities have a running light instead
    view.m_ani.play();
    view.m_img.m_ani.play();
    if (this.quality === PURPLE) this.showLight('play_zi');
  }

  get isAppearing(): boolean {
    return !!this.finishAppearance;
  }
  endAppearance(): void {
    this.finishAppearance?.();
  }

  /** The golden appearance: the effect stands in for the card until `onReplace`. */
  isShowAni(onReplace: () => void, onComplete: () => void): void {
    const { view } = this;
    const { m_bg, m_showJS } = view;
    const replace = () => {
      this.finishAppearance = null;
      m_bg.visible = true;
      this.showLight('play_jin');
      onReplace();
    };
    this.finishAppearance = () => {
      m_showJS.clear();
      replace();
      onComplete();
    };
    m_showJS.visible = true;
    const waiting = UiTween.delayedCall(EFFECT_WAIT, () => this.endAppearance()).setOwner(this);
    mspineUtil.setSpine(BundleName.Recruit, 'jinsekapai_chuxian', m_showJS, 'play_b', false, figure => {
      waiting.kill();
      if (!this.isAppearing) return;
      m_bg.visible = false;
      view.parent!.setChildIndex(view, view.parent!.numChildren - 1);
      figure.onEvent = name => void (name === 'replace' && replace());
      figure.onComplete = () => {
        m_showJS.visible = false;
        onComplete();
      };
    });
  }

  grow(): void {
    const { view } = this;
    UiTween.to(view.scaleX, GROWN, GROWTH)
      .setEase('backOut')
      .setTarget(view, scale => view.setScale(scale))
      .setOwner(this);
  }

  private uncover(): void {
    this.view.m_img.visible = this.view.m_bg.m_heroBg.visible = true;
  }

  private showLight(animation: string): void {
    this.view.m_liugJS.visible = true;
    mspineUtil.setSpine(BundleName.Recruit, 'kapai_liuguang', this.view.m_liugJS, animation);
  }
}
