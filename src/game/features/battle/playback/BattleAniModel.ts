import type { Color, Skeleton } from '#src/engine';
import { mtrace } from '#src/framework';
import { MotionGroup, type Transition, UiTween } from '#src/uikit';
import { mspineUtil } from '#src/game/widgets/motion/SpineUtil';

type Four = [number, number, number, number];

export interface HitCount {
  /** Hits of the attack animation. */
  tot: number;
  /** The current hit; 0 before the first. */
  curIdx: number;
}

/** The one clock of a fight: speed, pause and the final kill reach every tween, transition and skeleton through it. */
export class BattleAniModel {
  private readonly group = new MotionGroup();
  private readonly spines = new Set<Skeleton>();
  private readonly hits = new Map<number, HitCount>();
  private nextTag = 1;
  private fighting = false;

  /** Tweens on this clock. Outside a fight they are killed at once and never complete. */
  readonly tween = {
    to: (start: number, end: number, seconds: number) => this.take(UiTween.to(start, end, seconds)),
    to2: (...values: Parameters<typeof UiTween.to2>) => this.take(UiTween.to2(...values)),
    to3: (...values: Parameters<typeof UiTween.to3>) => this.take(UiTween.to3(...values)),
    to4: (start: Four, end: Four, seconds: number) => this.take(UiTween.to4(start, end, seconds)),
    toColor: (start: Color, end: Color, seconds: number) => this.take(UiTween.toColor(start, end, seconds)),
    delayedCall: (seconds: number, done: () => void) => this.take(UiTween.delayedCall(seconds, done)),
    shake: (...values: Parameters<typeof UiTween.shake>) => this.take(UiTween.shake(...values)),
  };

  private take(tween: UiTween): UiTween {
    tween.nTag = this.nextTag++;
    if (this.fighting) this.group.add(tween);
    else tween.kill();
    return tween;
  }

  setFightIng(flag: boolean): void {
    this.fighting = flag;
  }

  setPause(flag: boolean): void {
    if (flag) this.pauseAllAni();
    else this.resumeAllAni();
  }
  pauseAllAni(): void {
    this.group.paused = true;
  }
  resumeAllAni(): void {
    this.group.paused = false;
  }

  setTimeScale(scale: number): void {
    if (scale !== this.group.timeScale) this.group.timeScale = scale;
  }

  /** Plays it once. Outside a fight nothing happens and `done` is never called. */
  playTransition(transition: Transition, done?: () => void): void {
    if (!this.fighting) return;
    transition.play({ times: 1, done });
    this.group.add(transition);
  }

  /** For one that already plays by itself. */
  addTransition(transition: Transition): void {
    if (this.fighting) this.group.add(transition);
  }
  removeTransition(transition: Transition): void {
    if (transition.clock === this.group) transition.clock = null;
  }

  addSpine(figure: Skeleton): void {
    if (!this.fighting) return;
    this.spines.add(figure);
    this.group.follow(figure);
  }

  /** Holds for each skeleton until it is added again or the speed changes. */
  updateAllSpineSpeed(scale: number): void {
    for (const figure of this.spines) figure.timeScale = scale;
  }

  /** No completion is called. */
  killAllAni(): void {
    this.group.kill();
  }

  destroy(): void {
    this.killAllAni();
    this.fighting = false;
    this.group.paused = false;
    this.spines.clear();
  }

  // ---- hits ----

  /** Counted once for each skill; -1 if the animation is missing. */
  getSkillFrameEvtN(figure: Skeleton, skillId: number, aniName: string): number {
    let count = this.hits.get(skillId);
    if (!count) this.hits.set(skillId, (count = { tot: mspineUtil.getSpineFrameEvtNum(figure, aniName), curIdx: 0 }));
    return count.tot;
  }

  /** A skill that was never counted has one hit. */
  getSkillHurtMultN(skillId: number): HitCount {
    const count = this.hits.get(skillId);
    if (!count) mtrace.error('not find hurt mult!!!!', skillId);
    return count ?? { tot: 1, curIdx: 1 };
  }

  setSkillHurtMultIdx(skillId: number, hit: number): void {
    const count = this.hits.get(skillId);
    if (count) count.curIdx = hit;
    else mtrace.error('setSkillHurtMultIdx not find hurt mult!!!!', skillId);
  }
}
