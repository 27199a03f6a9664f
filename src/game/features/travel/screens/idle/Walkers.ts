/*
 * Decides once a second what the player and each pet do, and carries it out with tweens, bubbles
 * and spines. A task starts with `begin`, which keeps the walker busy, and its last callback calls
 * `complete`, which starts the rest. The player wanders or seeks an event figure; a pet chases the
 * player, wanders or thinks aloud. The state lies on the models in `TravelLogic`, so `stop` has to
 * reset it there.
 */
import type { EaseName, Point } from '#src/engine';
import { mrandom, mtrace } from '#src/framework';
import { BundleName } from '#src/game/config/BundleName';
import { mspineUtil } from '#src/game/widgets/motion/SpineUtil';
import { mtweenUtil } from '#src/game/widgets/motion/TweenUtil';
import { CompTravelBoxGui } from '#src/gen/gui/Travel';
import { type UiObject, UiSkeleton } from '#src/uikit';
import { TravelCfg } from '../../TravelCfg';
import { mtravelConst } from '../../TravelConst';
import { TravelLogic } from '../../TravelLogic';
import type { PlayerModel } from '../../TravelType';
import type { TravelMainViewModule } from '../TravelMainViewModule';
import { distance, type EventFigure, type EventFigures } from './EventFigures';
import type { SpeechBubbles } from './SpeechBubbles';

const { EMonstorEventType, PET_MAG_MAX, PET_MAG_MIN, PET_RANGE_MAX, PLAYER_ANI_STATUS, PLAYER_STATUS, PLAYER_TASK } =
  mtravelConst;
const WANDER_STEPS = 2;
const WANDER_REACH = { x: 100, y: 150 };
/** Seconds of rest after a task. */
const REST = 2;
/** The player stands this far left of an event figure. */
const APPROACH = 70;
const COLLECT_SECONDS = 4;

const { getRandomNum } = mrandom;
/**
 * A positive `x` means that the target lies to the left: from 300 to 200 gives 100.
 */
const facing = (from: Point, to: Point): Point => ({ x: from.x - to.x, y: from.y - to.y });
/**
 * Takes a size, not an end: with `from` 50 and `size` 200, 300 becomes 250 and 10 becomes 50.
 */
const clamp = (value: number, from: number, size: number): number => Math.max(from, Math.min(from + size, value));

export interface IdleStage {
  host: TravelMainViewModule;
  /** The figures walk within its rectangle. */
  area: UiObject;
  events: EventFigures;
  bubbles: SpeechBubbles;
  flyCoin(from: Point): void;
}

/** What the player and the pets do in the idle scene. */
export class Walkers {
  constructor(private readonly stage: IdleStage) {}

  /** Once a second. */
  decide(): void {
    const { selfPlayerModel: hero, petMap } = TravelLogic.instance;
    if (!hero) return;
    this.decideHero(hero);
    for (const pet of petMap.values()) this.decidePet(pet, hero);
  }

  /** Ends whatever they do. */
  stop(): void {
    const { selfPlayerModel: hero, petMap } = TravelLogic.instance;
    for (const walker of hero ? [hero, ...petMap.values()] : []) {
      // A disposed figure is left alone, and its model keeps its fields.
      if (walker.node.disposed) continue;
      walker.node.stopAllCustomActions();
      walker.node.updatePlayerAni(PLAYER_ANI_STATUS.IDLE);
      // This tween runs on the progress bar, not on the walker, so `stopAllCustomActions` does not
      // reach it.
      walker.collecting?.kill();
      walker.battle3d?.dispose();
      walker.state = PLAYER_STATUS.IDLE;
      // `battle3d` must be null after its disposal, or the next fight would reuse a disposed
      // skeleton.
      walker.taskType = walker.collecting = walker.battle3d = null;
    }
  }

  /**
   * Counts the rest down as it asks, so it may be called only once per walker and second. After
   * `complete` sets 2, the first call leaves 1 and says busy; the second leaves 0 and says free.
   */
  private isBusy(walker: PlayerModel): boolean {
    return (
      walker.state === PLAYER_STATUS.TASK_ING || (walker.state === PLAYER_STATUS.TASK_COMPLETE && --walker.delay > 0)
    );
  }

  private decideHero(hero: PlayerModel): void {
    if (this.isBusy(hero)) return;
    // 3 and 4 send the player wandering, 1 and 2 to an event figure.
    if (getRandomNum(1, 4) > 2) this.wander(hero);
    else this.seek(hero);
  }

  /** A pet that has thought aloud rests until the player moves away. */
  private decidePet(pet: PlayerModel, hero: PlayerModel): void {
    // `complete` leaves `taskType` as it is, so this also holds after the bubble has gone. Such a
    // pet skips `isBusy` and may start a chase even while its bubble is up.
    const isResting = pet.taskType === PLAYER_TASK.THINK_ALOUD;
    if (!isResting && this.isBusy(pet)) return;
    if (distance(pet.node, hero.node) > PET_RANGE_MAX) this.chase(pet, hero.node);
    else if (isResting) return;
    else if (getRandomNum(0, 100) <= 1) this.wander(pet);
    else this.thinkAloud(pet);
  }

  /**
   * From here on `decide` passes the walker over until `complete` is called; the exception is a
   * pet that thinks aloud.
   */
  private begin(walker: PlayerModel, task: number): void {
    walker.taskType = task;
    walker.state = PLAYER_STATUS.TASK_ING;
  }

  private complete(walker: PlayerModel): void {
    walker.state = PLAYER_STATUS.TASK_COMPLETE;
    walker.delay = REST;
    if (!walker.node.disposed) walker.node.updatePlayerAni(PLAYER_ANI_STATUS.IDLE);
  }

  // ---- moving ----

  private run({ node }: PlayerModel, to: Point, done: () => void, seconds?: number, ease?: EaseName): void {
    node.updatePlayerAni(PLAYER_ANI_STATUS.RUN, facing(node, to));
    // Without `seconds` the time follows from the distance.
    const time = seconds ?? TravelLogic.instance.getTimeFormDistance(distance(node, to));
    mtweenUtil.showGuiTweenTo2(node, node.setXY, node.x, node.y, to.x, to.y, time, done, ease);
  }

  private wander(walker: PlayerModel): void {
    this.begin(walker, PLAYER_TASK.WANDER);
    walker.wanderNum = WANDER_STEPS;
    this.wanderStep(walker);
  }

  /** A step that would leave the area goes the other way. */
  private wanderStep(walker: PlayerModel): void {
    const { area } = this.stage;
    const aim = (at: number, reach: number, from: number, size: number) => {
      const offset = getRandomNum(-reach, reach);
      // In an area from 0 to 500, a walker at 480 with an offset of 60 would reach 540, so it goes
      // to 420. The clamp matters where the other way leads outside too.
      return clamp(at + offset, from, size) === at + offset ? at + offset : clamp(at - offset, from, size);
    };
    const to = {
      x: aim(walker.node.x, WANDER_REACH.x, area.x, area.width),
      y: aim(walker.node.y, WANDER_REACH.y, area.y, area.height),
    };
    // Counted before the run, so that its end sees what is left: 2 becomes 1 and a second step
    // follows, then 0 completes the task.
    walker.wanderNum--;
    this.run(walker, to, () => (walker.wanderNum > 0 ? this.wanderStep(walker) : this.complete(walker)));
  }

  private chase(pet: PlayerModel, hero: Point): void {
    const { area } = this.stage;
    const [radius, angle] = [getRandomNum(PET_MAG_MIN, PET_MAG_MAX), getRandomNum(0, 360)];
    // The target is fixed when the chase starts. If the player walks on, a later decision starts
    // another one.
    const to = {
      x: clamp(hero.x + radius * Math.sin(angle), area.x, area.width),
      y: clamp(hero.y + radius * Math.cos(angle), area.y, area.height),
    };
    this.begin(pet, PLAYER_TASK.CHASE_PLAYER);
    this.run(pet, to, () => this.complete(pet), pet.moveSpeedTime, 'sineOut');
  }

  private thinkAloud(pet: PlayerModel): void {
    const thoughts = TravelCfg.getEmojiCfg() ?? {};
    const text = thoughts[getRandomNum(1, Object.keys(thoughts).length - 1)]?.EmojiConTent;
    // Without a text no task has begun, and the pet decides again a second later.
    if (!text) return;
    this.begin(pet, PLAYER_TASK.THINK_ALOUD);
    const isLeft = this.stage.bubbles.showChatUI(pet.node, text, () => {
      // The pet may have begun a chase while the bubble was up; completing here would end that
      // chase too early.
      if (pet.taskType === PLAYER_TASK.THINK_ALOUD) this.complete(pet);
    });
    // The pet looks towards its bubble: a positive `x` turns it left.
    pet.node.updatePlayerAni(PLAYER_ANI_STATUS.IDLE, { x: isLeft ? 1 : -1, y: 0 });
  }

  // ---- events ----

  private seek(hero: PlayerModel): void {
    const entry = this.stage.events.nearest(hero.node);
    // With no figure to seek the player stays free and decides again a second later.
    if (!entry) return;
    // Takes the figure out of `nearest` for good; it leaves the list through `remove` or
    // `removeAll`.
    entry.isLooking = true;
    this.begin(hero, PLAYER_TASK.TASK);
    // For a figure at 400 the player stops at 330 and then turns right towards it.
    this.run(hero, { x: entry.pos.x - APPROACH, y: entry.pos.y }, () => {
      const finish = () => this.finishEvent(hero, entry);
      hero.node.updatePlayerAni(PLAYER_ANI_STATUS.IDLE, facing(hero.node, entry.pos));
      if (entry.node instanceof CompTravelBoxGui) this.collect(hero, entry.node, finish);
      else if (entry.type === EMonstorEventType.CHAT) this.talk(hero, entry, finish);
      else this.fight(hero, finish);
    });
  }

  private finishEvent(hero: PlayerModel, entry: EventFigure): void {
    this.stage.flyCoin(entry.pos);
    // Disposes the figure, so nothing after this may use its node.
    this.stage.events.remove(entry);
    this.complete(hero);
  }

  private collect(hero: PlayerModel, { m_progressbar: bar, m_title }: CompTravelBoxGui, finish: () => void): void {
    bar.visible = m_title.visible = true;
    // Kept so that `stop` can end the collecting before `finish` runs.
    hero.collecting = mtweenUtil.showGuiTweenTo(bar, 'value', 0, bar.max, COLLECT_SECONDS, finish);
  }

  private talk(hero: PlayerModel, talker: EventFigure, finish: () => void): void {
    if (!hero.node.parent) return mtrace.error('player should not run this!!!');
    const { bubbles } = this.stage;
    const talks = TravelCfg.getTravlEventByType(EMonstorEventType.CHAT) ?? [];
    const { Param1, Param2 } = talks[getRandomNum(0, talks.length - 1)]!;
    // The talker answers when the player's bubble is through. Each takes 0.5 + 1.5 + 0.5 seconds,
    // so `finish` runs after about 5.
    bubbles.showChatUI(hero.node, Param1, () => bubbles.showChatUI(talker.node, Param2, finish));
  }

  private fight(hero: PlayerModel, finish: () => void): void {
    // One skeleton serves all fights until `stop` disposes it; between them it is only hidden.
    const dust = (hero.battle3d ??= this.stage.host.guiComp.m_playerAniCom.addChild(new UiSkeleton()));
    const place = () => dust.setXY(hero.node.x + 20, hero.node.y);
    dust.visible = true;
    mspineUtil.setSpine(
      BundleName.Travel,
      'spine/guaji_yan_fx',
      dust,
      'guaji_yan',
      false,
      place,
      1,
      null,
      false,
      () => {
        dust.visible = false;
        finish();
      },
    );
  }
}
