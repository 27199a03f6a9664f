/*
 * Keeps the figures and boxes on the banquet floor and lets the player walk and open boxes. Other
 * guests wander in a loop of walking and waiting, while the player's own figure goes where the
 * floor or a box is tapped. A box opens only after the figure has reached it and the progress bar
 * has filled; then a request is sent, and the box stays until `updataDeleBox` or a new wave
 * removes it. Guests and boxes share one layer, which has to be sorted again and again as figures
 * move.
 */
import type { Point } from '#src/engine';
import { ActivityLimitCfg } from '#src/game/features/activity/ActivityLimitCfg';
import { showIcon } from '#src/game/widgets/heroes/PersonalUtil';
import { mtweenUtil } from '#src/game/widgets/motion/TweenUtil';
import { yesNo } from '#src/game/widgets/yesNo';
import { JuntoBoxGui, type JuntoMapCtxGui } from '#src/gen/gui/Junto';
import type { Box, PartyPlayer, UpdateBoxSC } from '#src/gen/messages';
import { type UiEvent, type UiObject, UiTween } from '#src/uikit';
import { BOX_TYPE } from '../../JuntoConst';
import { mjuntoProto } from '../../JuntoProto';
import { BanquetGuest } from './BanquetGuest';

/** Seconds until another player's figure first sets off, and between its walks. */
const FIRST_WAIT = 5;
/**
 * One is drawn for each rest.
 */
const WAITS = [5, 3, 2];
const OPENING_SECONDS = 4;

/** Of so many points drawn by chance, the one with the most room is taken. */
const DRAWS = 16;

/**
 * With whole bounds, `from` can come up and `to` cannot: 0 and 3 give 0, 1 or 2. Should `to` be
 * the smaller, the result still lies between them.
 */
const wholeBetween = (from: number, to: number): number => Math.floor(from + Math.random() * (to - from));

/** The floor of the venue: the people on it and the boxes. */
export class BanquetHall {
  /**
   * Kept apart from `npcNode`, so that it neither wanders nor goes with a delete message.
   */
  private selfPlayer: BanquetGuest | null = null;
  private npcNode: BanquetGuest[] = [];
  /** By their ids. */
  private readonly boxes = new Map<number, JuntoBoxGui>();
  /**
   * The one box being opened, or null; at most one fills its bar at a time.
   */
  private OpenBoxId: { boxId: number; Box: JuntoBoxGui } | null = null;

  constructor(private readonly gui: JuntoMapCtxGui) {
    gui.m_playerView.onClick(this.onTouchEnd, this, 0, undefined, true);
  }

  clear(): void {
    for (const guest of [this.selfPlayer, ...this.npcNode]) guest?.dispose();
    this.selfPlayer = null;
    this.npcNode = [];
    this.clearBoxes();
  }

  /** What stands lower is drawn in front. */
  onUpdatePlayZidx(): void {
    const layer = this.gui.m_moveVew;
    // A copy is sorted, as the order of the layer itself changes in the loop. Whole pixels are
    // compared, and equals keep their order, so neighbours don't flicker.
    [...layer.children]
      .sort((a, b) => Math.ceil(a.y) - Math.ceil(b.y))
      .forEach((child, i) => layer.getChildAt(i) !== child && layer.setChildIndex(child, i));
  }

  /**
   * Leaves a margin of the widget's own size: 100 wide on a floor of 1000, x runs from 100 to 899.
   */
  private initMonstorPoint({ width, height }: UiObject): Point {
    const area = this.gui.m_playerView;
    return { x: wholeBetween(width, area.width - width), y: wholeBetween(height, area.height - height) };
  }

  /** Keeps names readable, and boxes apart. Only the width counts: the floor is shallow. */
  private roomyPoint(view: UiObject, taken: readonly Point[]): Point {
    // Distance to the nearest neighbour: with others at 100 and 400, x 220 has 120 and beats x
    // 300, which has 100. If nothing is taken, all draws are equal and the first stays.
    const room = ({ x }: Point) => Math.min(Number.MAX_VALUE, ...taken.map(other => Math.abs(other.x - x)));
    return Array.from({ length: DRAWS }, () => this.initMonstorPoint(view)).reduce((best, point) =>
      room(point) > room(best) ? point : best,
    );
  }

  // ---- people ----

  private get middle(): Point {
    const { width, height } = this.gui.m_playerView;
    return { x: width / 2, y: height / 2 };
  }

  private freePlace(guest: BanquetGuest): Point {
    // Goals count, not present positions, so that two walkers don't head for the same spot. Until
    // one's own figure is there, the middle is kept free for it.
    const others = this.npcNode.filter(other => other !== guest).map(({ goal }) => goal);
    return this.roomyPoint(guest.view, [this.selfPlayer?.goal ?? this.middle, ...others]);
  }

  private guestOf({ playerId }: PartyPlayer): BanquetGuest | undefined {
    return [this.selfPlayer, ...this.npcNode].find(guest => guest?.PlayID === playerId) ?? undefined;
  }

  /** Nobody is there twice. Who comes in stands in the middle; those who `wereThere` have spread already. */
  onUpdataPlayer(player: PartyPlayer, wereThere = false): void {
    if (!this.guestOf(player)) {
      const guest = new BanquetGuest(player.playerId);
      this.gui.m_moveVew.addChild(guest.view);
      guest.placeAt(wereThere && !guest.isSelf ? this.freePlace(guest) : this.middle);
      if (guest.isSelf) this.selfPlayer = guest;
      else this.npcNode.push(guest);
    }
    this.onUpdatePlayerPersona(player);
  }

  /**
   * Dressing has ended the guest's walk or wait, so its wandering must be started anew.
   */
  onUpdatePlayerPersona(player: PartyPlayer): void {
    const guest = this.guestOf(player);
    guest?.dress(player);
    if (guest && !guest.isSelf) guest.wait(FIRST_WAIT, () => this.onSortTween(guest));
  }

  onDeletePlaye(player: PartyPlayer): void {
    const guest = this.guestOf(player);
    if (!guest || guest.isSelf) return;
    this.npcNode = this.npcNode.filter(other => other !== guest);
    guest.dispose();
  }

  /**
   * Each walk ends in a rest and each rest in a walk, until `stopAni` breaks the chain.
   */
  private onSortTween(guest: BanquetGuest): void {
    const rest = () => guest.wait(WAITS[wholeBetween(0, WAITS.length)]!, () => this.onSortTween(guest));
    guest.walkTo(this.freePlace(guest), rest);
  }

  /**
   * Walking off gives up a box being opened, and also one being walked to, as `walkTo` drops the
   * earlier `arrive`. A tap on the spot where one stands changes nothing.
   */
  private onTouchEnd({ x, y }: UiEvent): void {
    const point = this.gui.m_playerView.globalToLocal(x, y);
    if (!this.selfPlayer || this.selfPlayer.standsAt(point)) return;
    this.stopOpenBox();
    this.selfPlayer.walkTo(point);
  }

  // ---- boxes ----

  /** A wave takes the place of what was left of the one before. */
  initBox(wave: readonly Box[]): void {
    this.clearBoxes();
    for (const box of wave) this.addBox(box);
  }

  /** Tells whether that box was here. */
  updataDeleBox({ delBoxId = 0, box }: UpdateBoxSC): boolean {
    const gone = this.boxes.get(delBoxId);
    if (!gone) return false;
    // A replacement ends any opening under way; without one, only that of the box that has gone.
    if (box || this.OpenBoxId?.boxId === delBoxId) this.stopOpenBox();
    // Taken out before `addBox`, which would otherwise keep clear of the old box's place.
    this.boxes.delete(delBoxId);
    gone.dispose();
    if (box) this.addBox(box);
    return true;
  }

  private clearBoxes(): void {
    // Must come before the views are disposed, as the tween works on one of their bars.
    this.stopOpenBox();
    for (const view of this.boxes.values()) view.dispose();
    this.boxes.clear();
  }

  private addBox({ id, type }: Box): void {
    const view = this.gui.m_moveVew.addChild(JuntoBoxGui.createInstance());
    // Looked up before the box is listed, or it would count as its own neighbour.
    const { x, y } = this.roomyPoint(view, [...this.boxes.values()]);
    this.boxes.set(id, view);
    view.setPivot(0.5, 1, true);
    view.setXY(x, y);
    view.m_isJin.selectedPage = yesNo(type === BOX_TYPE.GOLD);
    showIcon(ActivityLimitCfg.getActivityBoxCfg(type)?.Resource, view.m_boxIcon);
    view.m_progressbar.visible = false;
    view.m_fall.play();
    view.onClick(() => this.onBoxClick(id, view));
  }

  private onBoxClick(boxId: number, view: JuntoBoxGui): void {
    // During the walk the box may have gone or its id passed to another view, so both are checked
    // on arrival.
    const open = () => this.boxes.get(boxId) === view && this.onOpenProgress(boxId, view);
    // A second tap on a box being opened starts its bar from 0 again.
    this.stopOpenBox();
    if (this.selfPlayer?.standsAt(view)) open();
    else this.selfPlayer?.walkTo(view, open);
  }

  private onOpenProgress(boxId: number, Box: JuntoBoxGui): void {
    const bar = Box.m_progressbar;
    bar.visible = true;
    mtweenUtil.showGuiTweenTo(bar, 'value', 0, 100, OPENING_SECONDS, () => {
      // Resets the bar first; the finished tween has no more to do.
      this.stopOpenBox();
      mjuntoProto.onOpenBoxReq(boxId);
    });
    this.OpenBoxId = { boxId, Box };
  }

  /**
   * Cut short this way, an opening sends no request.
   */
  private stopOpenBox(): void {
    if (!this.OpenBoxId) return;
    const { Box } = this.OpenBoxId;
    UiTween.killOf(Box.m_progressbar);
    Box.m_progressbar.value = 0;
    Box.m_progressbar.visible = false;
    this.OpenBoxId = null;
  }
}
