/*
 * Leads the player through guide steps by dimming the stage, leaving a hole over one object and
 * pointing at it with a finger, an arrow and a tip. `update` picks one of two paths: objects
 * handed over by the caller, or the step that `GuideLogic` names as current. Both end in a tick
 * that runs ten times a second, finds the target's rectangle and opens, closes or lifts the
 * overlay accordingly. `standBy` comes between targets, since it stops the timers and clears what
 * belonged to the last one.
 */
import type { Point, Rect } from '#src/engine';
import { EventManager, fClass, FViewBinder, type JTimer, mlang, mmodule, mtrace, screenOf } from '#src/framework';
import type { Row } from '#src/game/config/GameCfg';
import { ModuleName } from '#src/game/config/ModuleName';
import { TravelLogic } from '#src/game/features/travel/TravelLogic';
import { muser } from '#src/game/player/UserData';
import { AudioLogic } from '#src/game/shell/AudioLogic';
import { BARE, CompPanelUIBase, type PanelOptions } from '#src/game/shell/CompPanelUIBase';
import type { CompUIBase } from '#src/game/shell/CompUIBase';
import { GuideMainGui } from '#src/gen/gui/Guide';
import type { UiObject } from '#src/uikit';
import { GuideCfg } from '../../GuideCfg';
import { type GuideViewData, mguideConst } from '../../GuideConst';
import { GUIDE_EVENT_ID } from '../../GuideEvent';
import { GUIDE_COMPLETE_TYPE, GuideLogic } from '../../GuideLogic';
import { GuideCard } from './GuideCard';
import { GuideFinger, HAND_SIZE } from './GuideFinger';
import { findTarget, reachOf, rectOf, rectOfPlaces, scrollIntoView } from './guideTarget';

type Step = Row<'guide_pos'>;
type StepScreen = CompUIBase<GuideMainGui, { roleUId?: string }> & { updateScrollViewOffset?(offset: number): void };

const { GUIDE_POS_UI, GUIDE_ARROW_TYPE } = mguideConst;
/** They tell in numbers what the player has just gained, which the veil would hide. */
const GAINS = [ModuleName.PropCollectAnimModule, ModuleName.PropToasttModule, ModuleName.FightPowerUpModule];
/** The column `GuideType`. Any other value is strong too, but waits for its target. */
const GUIDE_TYPE = { STRONG: 0, WEAK: 1 };
/**
 * A track tick comes every 0.1 seconds, so 20 misses in a row take about two seconds.
 */
const SECONDS = { DELAY: 0.2, TRACK: 0.1, SKIP_BUTTON: 3, CARD: 2.5 };
/** After so many ticks without its target, a step is given up. */
const MOST_MISSES = 20;
/**
 * Used where the step's own `Pos` is missing or 0.
 */
const LOBBY_OFFSET = -25;
/** The tip lies above a hole that starts below `SPLIT`, and otherwise below it. */
const TIP = { SPLIT: 667, ABOVE: -330, BELOW: 70 };
const FRAME_MARGIN = 10;
const ARROW_GAP = 48;
/** Of the line-up whose drag is taught. The hole leaves out the buttons that would start or leave the fight. */
const ALL_PLACES = [1, 2, 3, 4, 5, 6, 7];
const DRAGGED_PLACE = 2;

/** Dims the screens except for a hole over the step's target, and points at it. Also serves for single pointers. */
@fClass('GuideMainModule')
export class GuideMainModule extends CompPanelUIBase<GuideMainGui, GuideViewData> {
  override guiCls = GuideMainGui;
  override binderCls = GuideMainBinder;
  override defData: PanelOptions = { ...BARE };
}

/**
 * At most one of `m_bg`, `m_rechTouchBg` and `m_layer` is visible once `update` has run: the full
 * veil, the catcher of taps during a wait, or the veil with the hole. With none of them, the
 * screens below take the touches.
 */
@fClass('GuideMainBinder')
class GuideMainBinder extends FViewBinder<GuideMainModule> {
  private finger!: GuideFinger;
  private card!: GuideCard;
  /**
   * Whatever is scheduled here has to be listed, because `standBy` stops just these.
   */
  private timers: JTimer[] = [];
  /** Of a lead-back or a pointer: what is still to be pointed at, the last first. */
  private nodeArray: UiObject[] = [];
  /**
   * A pointer ends at a tap and leaves the guide's progress alone. It may still carry a step, for
   * its text.
   */
  private isPointer = false;
  private step: Step | null = null;
  /**
   * Null also while a step shows a fixed window from its table row.
   */
  private target: UiObject | null = null;
  /** The hole; none while it is closed. */
  private nodePos: Rect | null = null;
  private hasTip = false;
  /**
   * Set by a timer, and read by `openHole` on its next tick.
   */
  private canSkip = false;
  /**
   * A step starts counting again as soon as its target is reachable. For a pointer the misses add
   * up until the next object.
   */
  private misses = 0;
  /** The card waits for a tap or for its time. */
  private isCardUp = false;
  /** The player has tapped while gains were told. */
  private isHurried = false;
  /** By step: how many of its fixed windows have been shown. */
  private readonly usedRects = new Map<number, number>();

  override initViews(): void {
    const { m_guide } = this.guiComp;
    this.finger = new GuideFinger(m_guide.m_arrowSpine);
    this.card = new GuideCard(m_guide);
  }

  override addEvents(): void {
    const { m_bg, m_rechTouchBg, m_layer, m_guide } = this.guiComp;
    const bus = EventManager.instance;
    m_bg.onClick(() => (this.isCardUp ? this.dismissCard() : this.onTouchNext()));
    m_rechTouchBg.onClick(() => (this.isHurried = true));
    m_layer.onClick(() => this.onTouchNext());
    m_guide.m_skipBtn.onClick(() => this.onTouchSkip());
    this.listen(bus, GUIDE_EVENT_ID.UPDATE_NEXT, this.update);
    this.listen(bus, GUIDE_EVENT_ID.UPDATE_ZERO_WINDOW, this.closeHole);
    this.listen(bus, GUIDE_EVENT_ID.COMPLETE_CUR_POS, this.standBy);
    // Ignored during a step, which advances through `GuideLogic` and not through the list of
    // objects.
    this.listen(bus, GUIDE_EVENT_ID.UPDATE_GUIDE_NEXT, () => !this.isStep && this.nextObject());
    this.listen(bus, GUIDE_EVENT_ID.CLOSE_HIDE, () => this.module.hide());
  }

  private get isStep(): boolean {
    return !!this.step && !this.isPointer;
  }

  override update({ nodeArray = [], isTouchNext = false, curPosId }: GuideViewData): void {
    this.standBy();
    // Copied, since `nextObject` takes objects off the end and the caller's array must stay whole.
    this.nodeArray = [...nodeArray];
    this.isPointer = isTouchNext;
    this.step = isTouchNext && curPosId ? GuideCfg.getGuideCfgByOrderFunctionId(curPosId) : null;
    if (nodeArray.length || isTouchNext) return this.nextObject();
    // The veil closes at once, so that no tap reaches the screens in the pause before the step is
    // known.
    if (!this.hasToWait) this.closeHole();
    // Repeats every 0.2 seconds until the gains are told and the step's screen has loaded. The
    // step is read anew each time, as it may change during the wait.
    const timer = this.module.timer.schedule(this, SECONDS.DELAY, () => {
      if (this.hasToWait) return this.waitForGains();
      const posId = GuideLogic.instance.getCurPosId();
      const step = (this.step = posId ? GuideCfg.getGuideCfgByOrderFunctionId(posId) : null);
      if (step && isAwaited(step)) return this.lift();
      // Stopped before the step is shown, which brings timers of its own. Otherwise the next tick
      // would show the step again.
      timer.stop();
      this.showStep(step);
    });
    this.timers.push(timer);
  }

  override onHide(): void {
    // The screen may be hidden before its view exists, and `standBy` works on the view.
    if (this.guiComp) this.standBy();
    this.step = null;
  }

  // ---- a lead-back or a pointer ----

  private nextObject(): void {
    // Ends the tracking of the previous object and gives the next one a full count of misses. The
    // list itself is kept.
    this.standBy();
    this.target = this.nodeArray.pop() ?? null;
    // With the list used up, a pointer closes the screen, while a lead-back stays invisible until
    // it is given something new.
    if (!this.target) return void (this.isPointer && this.onTouchSkip());
    this.setTip();
    this.startTracking(() => this.trackObject());
  }

  private trackObject(): void {
    const target = this.target!;
    if (target.disposed || !screenOf(target)?.isShow()) {
      mtrace.log('------>>>要被引导的界面已被关闭');
      return this.nextObject();
    }
    // A pointer does not wait for gains; a lead-back does.
    if (!this.isPointer && this.hasToWait) return this.waitForGains();
    if (reachOf(target, this.module) === 'reachable') this.openHole(rectOf(target));
    else if (this.isPointer && ++this.misses >= MOST_MISSES) this.onTouchSkip();
    else this.lift();
  }

  // ---- a step ----

  private showStep(step: Step | null): void {
    const logic = GuideLogic.instance;
    if (!step) {
      mtrace.error('------>>>引导数据异常', logic.getCurGuideId(), logic.getCurPosId());
      return this.module.hide();
    }
    // The card is for guides whose row has an `Icon`, and just while `isFistGuide()` holds.
    // Otherwise the step is pointed at directly.
    const guide = logic.isFistGuide() ? GuideCfg.getGuideCfgByGuideId(logic.getCurGuideId()) : null;
    if (!guide?.Icon) return this.pointAtStep(step);
    this.isCardUp = true;
    // The full veil also receives the tap that dismisses the card.
    this.closeHole();
    this.card.show(guide);
    this.after(SECONDS.CARD, () => this.dismissCard());
  }

  private dismissCard(): void {
    const { step, guiComp } = this;
    // The tap and the timer both lead here. Whichever comes second finds the flag cleared, so the
    // icon flies once.
    if (!this.isCardUp || !step) return;
    this.isCardUp = false;
    // Without a target yet, the icon flies to the middle of the overlay, and the tracking that
    // follows keeps searching.
    const target = this.search(step);
    this.card.flyTo(middleOf(rectOf(target ?? guiComp)), () => {
      this.card.hide();
      this.pointAtStep(step);
    });
  }

  private pointAtStep(step: Step): void {
    const used = this.usedRects.get(step.NodeID) ?? 0;
    // Each showing of the step uses up one window. With two in the row, the first two showings
    // take entries 0 and 1, and the third finds none, gets width 0 and searches for the target by
    // its path.
    const [x = 0, y = 0, width = 0, height = 0] = step.rect[used] ?? [];
    this.target = width ? null : this.search(step);
    this.setTip();
    if (!width) return this.startTracking(() => this.trackStep(step));
    this.usedRects.set(step.NodeID, used + 1);
    // The hole's top lies half a height below the table's y: y 100 and height 80 give a hole from
    // 140 to 220. The rectangle never changes, but the ticks are still needed to bring up the skip
    // button once `canSkip` is set.
    this.startTracking(() => this.openHole({ x, y: y + height / 2, width, height }));
  }

  private screenOfStep(step: Step): StepScreen | undefined {
    return mmodule.getManager().getModule(step.Module) as StepScreen | undefined;
  }

  /** Finds the target, and brings it into view when it is new. */
  private search(step: Step): UiObject | null {
    const screen = this.screenOfStep(step);
    if (!screen?.guiComp || !screen.isRenderComplete()) {
      mtrace.log(screen?.guiComp ? '----->>>还没有开始渲染 == ' : '----->>>找不到node', step.Module);
      return null;
    }
    const target = findTarget(screen.guiComp, step);
    // `this.target` still holds the result of the previous tick here. Scrolling on every tick
    // would pull the lobby back while the player moves it.
    if (target && target !== this.target && step.Module === ModuleName.MainSceneModule)
      screen.updateScrollViewOffset?.(step.Pos[0] || LOBBY_OFFSET);
    return target;
  }

  private trackStep(step: Step): void {
    const logic = GuideLogic.instance;
    // Completed without a touch, and the next step waits for its screen.
    if (logic.getCurPosId() !== step.NodeID) return this.standBy();
    const screen = this.screenOfStep(step);
    // While the screen loads or something lies on top of it, the overlay gets out of the way and
    // no miss is counted.
    if (isAwaited(step) || (screen?.isShow() && !mmodule.isModuleTop(step.Module))) return this.lift();
    if (this.hasToWait) return this.waitForGains();
    const target = (this.target = screen?.isShow() ? this.search(step) : null);
    // Passed on at each tick that gets this far, null included.
    logic.updateCurBtn(target);
    if (!screen || !target) return this.onMiss(step);
    // The level can be there already when the step begins, and then no touch is needed.
    if (isLevelReached(step, screen)) return logic.nextGuide();
    const isDrag = step.NodeID === GUIDE_POS_UI.GUIDE_POS_703;
    const isArea = isDrag || target === screen.guiComp;
    // The battlefield and a whole screen only have to be on the stage; the hit test is for single
    // objects.
    const reach = isArea && target.onStage ? 'reachable' : reachOf(target, this.module);
    if (reach === 'covered') return this.lift();
    if (reach === 'missing') {
      // The target may be scrolled out of view. The next tick tests it again, and until then this
      // counts as a miss.
      scrollIntoView(target);
      return this.onMiss(step);
    }
    this.misses = 0;
    this.openHole(isDrag ? rectOfPlaces(target, ALL_PLACES) : rectOf(target));
  }

  /**
   * The stage stays dim while the target is sought. At the limit a strong step skips the guide,
   * while any other type shows the skip button and keeps searching. The button is set again on
   * each further miss, since `closeHole` has just hidden it.
   */
  private onMiss(step: Step): void {
    this.closeHole();
    if (++this.misses < MOST_MISSES) return;
    if (step.GuideType !== GUIDE_TYPE.STRONG) return void (this.guiComp.m_guide.m_skipBtn.visible = true);
    mtrace.warn('没有找到引导需要的按钮，跳过当前引导:', GuideLogic.instance.getCurGuideId(), step.NodeID);
    this.onTouchSkip();
  }

  // ---- drawing ----

  private setTip(): void {
    const { step, target } = this;
    // The step's own text comes first. A back button without one gets the common tip, and the
    // voice plays for the step's own text alone.
    const text = step?.Text || (target?.name === 'btnBack' ? mlang.text('GUIDE').GUIDE_BACK_TIP : '');
    this.hasTip = !!text;
    this.guiComp.m_guide.m_notDataTip.m_rich.text = text;
    if (step?.Text && step.dubbing) AudioLogic.instance.playById(step.dubbing);
    // A target without a tip does not get the skip button this way, however long it is shown.
    this.after(SECONDS.SKIP_BUTTON, () => (this.canSkip = this.hasTip));
  }

  private openHole(rect: Rect): void {
    const { m_bg, m_rechTouchBg, m_layer, m_guide } = this.guiComp;
    const old = this.nodePos;
    // Comes before the comparison, because `canSkip` can change while the hole stands still.
    m_guide.m_skipBtn.visible = this.canSkip;
    // The ticks repeat the same rectangle as long as nothing moves, and then there is nothing to
    // draw.
    if (old?.x === rect.x && old.y === rect.y && old.width === rect.width && old.height === rect.height) return;
    this.nodePos = rect;
    m_bg.visible = m_rechTouchBg.visible = false;
    m_layer.visible = true;
    fit(m_layer.m_window, rect, 0);
    fit(m_layer.m_frame, rect, FRAME_MARGIN);
    const aim = this.aimOf(rect);
    this.placeFinger(aim);
    this.placeArrow(aim);
    this.placeTip(aim);
  }

  /** Where the whole screen is the target, the finger points at an empty place of it. */
  private aimOf(hole: Rect): Rect {
    const { step, guiComp } = this;
    if (!step || !this.target || this.target !== screenOf(this.target)?.guiComp) return hole;
    return rectOf(step.NodeID === GUIDE_POS_UI.GUIDE_POS_320 ? guiComp.m_emptyClosePos2 : guiComp.m_emptyClosePos);
  }

  private placeFinger(aim: Rect): void {
    const { step, target } = this;
    if (step?.NodeID === GUIDE_POS_UI.GUIDE_POS_703)
      return this.finger.dragFrom(middleOf(target ? rectOfPlaces(target, [DRAGGED_PLACE]) : aim));
    // Only an explicit 0 hides the finger. A pointer without a step has no such column and gets
    // one.
    if (step?.IfShowFinger === 0) this.finger.hide();
    else this.finger.moveTo(aim);
  }

  private placeArrow(aim: Rect): void {
    const { m_arrow } = this.guiComp.m_guide;
    const isSideways = this.moduleData.dir === GUIDE_ARROW_TYPE.HORIZONTAL;
    const { x, y } = middleOf(aim);
    m_arrow.visible = this.isPointer;
    m_arrow.rotation = isSideways ? 270 : 0;
    m_arrow.setPivot(0.5, 0.5, true);
    // The arrow stands 48 before the target's edge: for a target at x 200 the sideways arrow is
    // put at x 152, level with the target's middle.
    m_arrow.setXY(isSideways ? aim.x - ARROW_GAP : x, isSideways ? y : aim.y - ARROW_GAP);
  }

  private placeTip(aim: Rect): void {
    const { m_notDataTip: tip, height } = this.guiComp.m_guide;
    const shift = this.target?.name === 'btnBack' ? 0 : (this.step?.Ymove ?? 0);
    const isAbove = aim.y > TIP.SPLIT;
    const wanted = aim.y + (isAbove ? TIP.ABOVE : TIP.BELOW) + shift;
    const hand = this.step?.NodeID === GUIDE_POS_UI.GUIDE_POS_703 ? 0 : HAND_SIZE;
    // The shift from the table must not push the tip over the target. With a target at y 300 and
    // height 100, the wanted 370 becomes 300 + 100 + 120 = 520, which leaves room for the hand.
    // With one at y 800 and a tip 200 high, the wanted 470 already ends above it and stays.
    const clear = isAbove ? Math.min(wanted, aim.y - tip.height) : Math.max(wanted, aim.y + aim.height + hand);
    tip.visible = this.hasTip;
    // Staying inside the view outranks staying clear of the target. A tip taller than the view
    // starts at 0.
    tip.y = Math.max(0, Math.min(height - tip.height, clear));
  }

  /** Everything is dim and takes no touches. */
  private closeHole(): void {
    // Has to come first, as it hides `m_bg` too.
    this.lift();
    this.guiComp.m_bg.visible = true;
  }

  private get hasToWait(): boolean {
    // A tap ends the wait until the next `standBy`, which clears the flag.
    return !this.isHurried && areGainsTold();
  }

  /** Nothing is dim. A tap ends the wait. */
  private waitForGains(): void {
    this.lift();
    this.guiComp.m_rechTouchBg.visible = true;
  }

  /** Nothing shows, and the screens take touches as if there were no guide. */
  private lift(): void {
    const { m_bg, m_rechTouchBg, m_layer, m_guide } = this.guiComp;
    const { m_notDataTip, m_skipBtn, m_arrow } = m_guide;
    m_bg.visible =
      m_rechTouchBg.visible =
      m_layer.visible =
      m_notDataTip.visible =
      m_skipBtn.visible =
      m_arrow.visible =
        false;
    // Forgotten so that the same rectangle is drawn again when the hole reopens; `openHole` would
    // otherwise take it for unchanged.
    this.nodePos = null;
    this.finger.hide();
  }

  /** Until the next step is handed over, which may be never: its screen may fail to open. */
  private standBy(): void {
    for (const timer of this.timers.splice(0)) timer.stop();
    this.lift();
    this.card.hide();
    this.target = null;
    this.hasTip = this.canSkip = this.isCardUp = this.isHurried = false;
    this.misses = 0;
  }

  // ---- touches and timers ----

  private onTouchNext(): void {
    // A strong step ignores taps beside its target. A weak one is skipped by them, but not before
    // its hole has opened or a miss was counted, so that a stray tap during the first delay does
    // not end it.
    if (this.isPointer || (this.step?.GuideType === GUIDE_TYPE.WEAK && (this.nodePos || this.misses)))
      this.onTouchSkip();
  }

  private onTouchSkip(): void {
    const { isPointer } = this;
    mtrace.log('----->>>跳过引导');
    this.module.hide();
    // A pointer is no part of the guide's progress, so closing is enough.
    if (isPointer) return;
    GuideLogic.instance.skipGuideSkip();
    GuideLogic.instance.isAllGuideArray();
  }

  private after(seconds: number, then: () => void): void {
    this.timers.push(this.module.timer.scheduleOnce(this, then, seconds));
  }

  private startTracking(tick: () => void): void {
    // Listed before the first tick, which may itself call `standBy` and must then find this timer
    // to stop.
    this.timers.push(this.module.timer.schedule(this, SECONDS.TRACK, tick));
    tick();
  }
}

/** Its screen is still loading. */
const isAwaited = ({ Module }: Step): boolean =>
  mmodule.isModuleOpenIng(Module) || mmodule.isShowByModule(ModuleName.LoadingMainModule);

const areGainsTold = (): boolean => TravelLogic.instance.isTellingRates || GAINS.some(mmodule.isShowByModule);
const middleOf = ({ x, y, width, height }: Rect): Point => ({ x: x + width / 2, y: y + height / 2 });

/**
 * Grows the rectangle on all sides: x 100 and width 80 with margin 10 become x 90 and width 100.
 */
function fit(object: UiObject, { x, y, width, height }: Rect, margin: number): void {
  object.setXY(x - margin, y - margin);
  object.setSize(width + 2 * margin, height + 2 * margin);
}

function isLevelReached({ CompleteType, CompleteParam }: Step, { moduleData: { roleUId } }: StepScreen): boolean {
  if (CompleteType !== GUIDE_COMPLETE_TYPE.LEVEL || !roleUId) return false;
  // A role that the player does not have counts as level 0.
  return (muser.myData.getRoleInfoByRoleUId(roleUId)?.level ?? 0) >= CompleteParam;
}
