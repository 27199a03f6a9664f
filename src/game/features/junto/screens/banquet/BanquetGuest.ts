/*
 * Draws one person at the banquet and moves them about. `dress` takes the look from a message, and
 * the figure loads by callback, so status and facing are kept here and put on it once it is there.
 * Name plate and title are separate widgets that hang on slots of the loaded figure. Walks and
 * waits are tweens owned by the guest, so `stopAni` ends whichever is running, and new ones must
 * be started afterwards.
 */
import type { Point, Skeleton } from '#src/engine';
import { mcommonConst } from '#src/game/config/CommonConst';
import { UserInfoConst } from '#src/game/features/profile/UserInfoConst';
import { mtravelConst } from '#src/game/features/travel/TravelConst';
import { muser } from '#src/game/player/UserData';
import { mpersonalUtil } from '#src/game/widgets/heroes/PersonalUtil';
import { mplayerUtil } from '#src/game/widgets/heroes/PlayerUtil';
import { mspineUtil } from '#src/game/widgets/motion/SpineUtil';
import { ComHonoraryTitleGui } from '#src/gen/gui/Common';
import { juntoNameGui } from '#src/gen/gui/Junto';
import { CompTravelPlayerGui } from '#src/gen/gui/Travel';
import type { PartyPlayer } from '#src/gen/messages';
import { type UiObject, UiTween } from '#src/uikit';
import { mjuntoConst } from '../../JuntoConst';

const { IDLE, RUN } = mjuntoConst.PLAYER_ANI_STATUS;
const FIGURE_SCALE = 0.27;
/** What hangs over a head, in the figure's own units. */
const NAME = { slot: 'bn_name', scale: 1.9, above: 30 };
/**
 * Shrunk along with the figure, the title comes out at about 0.74 of its size (2.75 × 0.27).
 */
const TITLE = { slot: 'bn_title', scale: 2.75, above: 80 };

/**
 * Seconds for the straight line, so that long and short walks go at one pace.
 */
const getTimeFormDistance = (from: Point, to: Point): number =>
  Math.hypot(to.x - from.x, to.y - from.y) / mtravelConst.PLAYER_MOVE_SPEED;

/** A player's figure in the venue. Its position is that of its feet. */
export class BanquetGuest {
  readonly view = CompTravelPlayerGui.createInstance();
  readonly isSelf: boolean;
  private readonly plate = juntoNameGui.createInstance();
  private readonly honour = ComHonoraryTitleGui.createInstance();
  /** Where it stands, or is walking to. */
  goal: Point = { x: 0, y: 0 };
  private status: string = IDLE;
  /**
   * 1 faces right, -1 left; it multiplies the horizontal scales.
   */
  private facing = 1;

  constructor(readonly PlayID: string) {
    this.isSelf = PlayID === muser.myData.attrInfo.playerId;
    // With the anchor at the bottom centre, `setXY` places the feet.
    this.view.setPivot(0.5, 1, true);
    this.view.touchable = false;
    this.view.m_ani.m_ani.visible = this.isSelf;
    for (const widget of [this.plate, this.honour]) widget.setPivot(0.5, 0.5, true);
  }

  /**
   * Ends a walk where it has got to, without its `arrive`; the caller has to set the figure going
   * again.
   */
  dress({ playerName, title, camp, personal }: PartyPlayer): void {
    const { m_nameLabel, m_roleIcon } = this.plate;
    this.stopAni();
    this.updatePlayerAni(IDLE, 1);
    m_nameLabel.text = playerName;
    // One's own title, if the message has any, is read from the local data instead.
    const level = title && this.isSelf ? muser.myData.attrInfo.title : title;
    mplayerUtil.setTitle(level, m_roleIcon, camp === mcommonConst.ROLE_CAMPID.HONEST);
    // The 0 holds only where `personal` brings no honorary title of its own.
    mplayerUtil.setPlayerHonoTitle(this.honour, { [UserInfoConst.PersonalSetType.HONORARY_TITILE]: 0, ...personal });
    this.unhang();
    const look = personal[UserInfoConst.PersonalSetType.IMAGE];
    if (look) mpersonalUtil.setComImageById(look, this.view.m_animation, figure => this.onLoaded(figure), FIGURE_SCALE);
  }

  private onLoaded(figure: Skeleton): void {
    const hang = (widget: UiObject, { slot, above }: typeof NAME) =>
      mspineUtil.attachSpineSlot(figure, slot, widget.node, { x: 0, y: above });
    // A figure that lacks either slot gets neither widget.
    if (figure.slotNode(NAME.slot) && figure.slotNode(TITLE.slot)) {
      hang(this.plate, NAME);
      hang(this.honour, TITLE);
    }
    this.updatePlayerAni(this.status);
  }

  /** A new look takes the old figure away, and what hangs on it. */
  private unhang(): void {
    for (const { node } of [this.plate, this.honour]) node.removeFromParent();
  }

  /** Name and title are mirrored back, so that they can be read. */
  private updatePlayerAni(status: string, facing = this.facing): void {
    const holder = this.view.m_animation;
    // Stored before the figure is looked for, so that one still loading gets them in `onLoaded`.
    [this.status, this.facing] = [status, facing];
    if (holder.figure && holder.animationName !== status) holder.animationName = status;
    holder.scaleX = facing * FIGURE_SCALE;
    // Facing left, -0.27 × -1.9 is positive again, so the text reads the right way round.
    this.plate.setScale(facing * NAME.scale, NAME.scale);
    this.honour.setScale(facing * TITLE.scale, TITLE.scale);
  }

  placeAt(point: Point): void {
    this.goal = point;
    this.view.setXY(point.x, point.y);
  }

  /**
   * Exact comparison will do, because a finished walk sets the very coordinates of its goal.
   */
  standsAt({ x, y }: Point): boolean {
    return this.view.x === x && this.view.y === y;
  }

  walkTo({ x, y }: Point, arrive?: () => void): void {
    const { view } = this;
    // Copied, since the view moves while the tween reckons from its start: from x 100 to 300, a
    // share of 0.25 gives 150.
    const from = { x: view.x, y: view.y };
    this.goal = { x, y };
    this.stopAni();
    this.updatePlayerAni(RUN, x >= from.x ? 1 : -1);
    UiTween.to(0, 1, getTimeFormDistance(from, { x, y }))
      .setOwner(this)
      .setEase('linear')
      .setTarget(view, (share: number) => view.setXY(from.x + (x - from.x) * share, from.y + (y - from.y) * share))
      .onComplete(() => {
        view.setXY(x, y);
        // Idle comes before `arrive`, which may start the next movement.
        this.updatePlayerAni(IDLE);
        arrive?.();
      });
  }

  wait(seconds: number, then: () => void): void {
    UiTween.delayedCall(seconds, then).setOwner(this);
  }

  /** Ends the walk or the wait, and whatever would have followed it. */
  stopAni(): void {
    UiTween.killOf(this);
  }

  dispose(): void {
    // Tweens go first, so that none calls back into disposed widgets.
    this.stopAni();
    this.unhang();
    for (const part of [this.plate, this.honour, this.view]) part.dispose();
  }
}
