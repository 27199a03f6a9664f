/*
 * Keeps the event figures of the idle scene: draws an event by weight, puts its figure on a free
 * spot, and gives the spot back when the figure is removed. `setSpots` has to come before `spawn`,
 * which otherwise finds no place. Callers pick a figure with `nearest`, mark it through
 * `isLooking`, and hand the same entry to `remove` when they are done.
 */
import type { Point } from '#src/engine';
import { mrandom, mtrace } from '#src/framework';
import type { Row } from '#src/game/config/GameCfg';
import { mroleQUtil } from '#src/game/widgets/heroes/RoleQUtil';
import { mtweenUtil } from '#src/game/widgets/motion/TweenUtil';
import { CompTravelBoxGui, CompTravelLaodaoGui, CompTravelMonsterGui } from '#src/gen/gui/Travel';
import { type UiComponent, UiTween } from '#src/uikit';
import { TravelCfg } from '../../TravelCfg';
import { mtravelConst } from '../../TravelConst';
import { stand } from '../place';

const { EMonstorEventType, MAX_MONSTOR, MAZE_HIDE_ANI_TIME, MONSTER_NAME, MOSTOR_SCALE, PLAYER_ANI_STATUS } =
  mtravelConst;
const PERSON_SCALE = 0.5;

export interface EventFigure {
  /** One of `EMonstorEventType`. */
  type: number;
  node: UiComponent;
  /** The player is on the way to it. */
  isLooking: boolean;
  pos: Point;
  eventData: Row<'afk_event'>;
}

export const distance = (a: Point, b: Point): number => Math.hypot(a.x - b.x, a.y - b.y);

/** The things to collect, talkers and bandits that appear on the spots of a map. */
export class EventFigures {
  private monstorArray: EventFigure[] = [];
  /**
   * A spot is either here or held by an entry of `monstorArray`: `spawn` takes it out and `remove`
   * puts it back.
   */
  private freeSpots: Point[] = [];
  /** Each with the sum of the weights up to and including its own. */
  private readonly weights: { upTo: number; event: Row<'afk_event'> }[] = [];

  constructor(private readonly layer: UiComponent) {
    let upTo = 0;
    // Weights of 10, 30 and 60 become the upper bounds 10, 40 and 100.
    for (const event of Object.values(TravelCfg.getTravlEventById() ?? {}))
      this.weights.push({ upTo: (upTo += Number(event.Weight)), event });
  }

  /** Spots on which a figure still stands stay taken. */
  setSpots(spots: readonly Point[]): void {
    // Spots are compared by their coordinates, since the same place may come as a new object.
    this.freeSpots = spots.filter(spot => this.monstorArray.every(({ pos }) => distance(pos, spot) > 0));
  }

  /** Adds one figure, unless there are enough. */
  spawn(): void {
    if (this.monstorArray.length >= MAX_MONSTOR) return;
    const drawn = mrandom.getRandomNum(0, this.weights.at(-1)?.upTo ?? 0);
    // With the bounds 10, 40 and 100, a draw of 25 finds the second event. An empty table finds
    // none, and nothing is added.
    const event = this.weights.find(({ upTo }) => upTo >= drawn)?.event;
    if (!event) return;
    if (!this.freeSpots.length) return mtrace.error('no npc pos left !!!');
    // `splice` takes the spot out of the list, so no second figure can be put on it.
    const [pos] = this.freeSpots.splice(mrandom.getRandomNum(0, this.freeSpots.length - 1), 1) as [Point];
    const node = this.create(event.EventType, pos);
    node.setScale(0);
    mtweenUtil.showGuiTweenTo(node, node.setScale, 0, MOSTOR_SCALE, MAZE_HIDE_ANI_TIME, null, 'bounceOut');
    this.monstorArray.push({ type: event.EventType, node, isLooking: false, pos, eventData: event });
  }

  /** Of those that nobody has chosen yet; the earlier of two equally near ones. */
  nearest(from: Point): EventFigure | undefined {
    // `filter` makes a new array, so sorting leaves `monstorArray` in its order.
    return this.monstorArray
      .filter(entry => !entry.isLooking)
      .sort((a, b) => distance(from, a.pos) - distance(from, b.pos))[0];
  }

  remove(entry: EventFigure): void {
    this.monstorArray = this.monstorArray.filter(other => other !== entry);
    this.freeSpots.push(entry.pos);
    entry.node.dispose();
  }

  /**
   * Does not give the spots back; the next `setSpots` does that.
   */
  removeAll(animated: boolean): void {
    // The list is emptied first, so figures that still shrink are neither counted nor found.
    for (const { node } of this.monstorArray.splice(0)) {
      // A figure may still be growing; both tweens would set its scale at once.
      UiTween.killOf(node);
      if (animated)
        mtweenUtil.showGuiTweenTo(
          node,
          node.setScale,
          node.scaleX,
          0,
          MAZE_HIDE_ANI_TIME,
          () => node.dispose(),
          'bounceIn',
        );
      else node.dispose();
    }
  }

  private create(type: number, { x, y }: Point): UiComponent {
    if (type === EMonstorEventType.COLLECTION)
      return stand(CompTravelBoxGui.createInstance(), MONSTER_NAME.PROFIT_NPC, this.layer, x, y);
    const isTalker = type === EMonstorEventType.CHAT;
    const person = (isTalker ? CompTravelLaodaoGui : CompTravelMonsterGui).createInstance();
    const { laodao, daozai } = mroleQUtil.PET_Q;
    stand(person, isTalker ? MONSTER_NAME.CHAT_NPC : MONSTER_NAME.BATTLE_NPC, this.layer, x, y);
    // The player comes from the left.
    const faceLeft = () => void (person.m_animation.scaleX = -PERSON_SCALE);
    mroleQUtil.setRoleQSpine(
      isTalker ? laodao : daozai,
      person.m_animation,
      PLAYER_ANI_STATUS.IDLE,
      true,
      faceLeft,
      PERSON_SCALE,
    );
    return person;
  }
}
