/*
 * Plays a hero's spine figure in a holder at a given scale and offset, and mixes a show animation
 * into the idle loop. playHero loads the figure and passes on a callback for the end of a round.
 * setRoleAni uses that callback to start randomShowRoleAni, which then sets its own onComplete on
 * the figure and changes between idle and show. The screen decides whether this starts, and the
 * delayed calls belong to the holder, so they can be ended through it.
 */
import type { Skeleton } from '#src/engine';
import { type FViewModule, mrandom } from '#src/framework';
import { type UiSkeleton, UiTween } from '#src/uikit';
import { BundleName } from '#src/game/config/BundleName';
import { CommonCfg } from '#src/game/config/CommonCfg';
import type { Row } from '#src/game/config/GameCfg';
import { GLOBAL_ID } from '#src/game/config/GlobalId';
import { mknightConst } from '#src/game/features/knight/KnightConst';
import { RoleCfg } from '#src/game/features/knight/RoleCfg';
import { mspineUtil, type PlacementColumn } from '../motion/SpineUtil';

const { SPINE_ANI_NAME, KNIGHT_PLAY_SHOW } = mknightConst;
const FAINT = 0.08;

type Screen = Pick<FViewModule, 'isActive'> & { readonly isValid?: boolean };
type OnLoaded = ((figure: Skeleton) => void) | null;
/** Equivalent values may take the place of a column. */
export type Placement = PlacementColumn | readonly number[];

/** The hero's figure, idle; `onComplete` runs at the end of each round. */
export function playHero(
  holder: UiSkeleton,
  roleId: number,
  at: Placement,
  onLoaded: OnLoaded = null,
  onComplete: (() => void) | null = null,
): void {
  const display = RoleCfg.getRoleDisplay(roleId);
  if (!display) return;
  // A placement is scale, x, y and a show flag; [0.8] alone gives scale 0.8 at 0, 0.
  const [scale, x = 0, y = 0] = placementOf(display, at);
  mspineUtil.setSpine(
    BundleName.RoleAni,
    `${display.RoleAni}/${display.RoleAni}`,
    holder,
    SPINE_ANI_NAME.IDLE,
    true,
    onLoaded,
    scale,
    { x, y },
    false,
    onComplete,
  );
}

const placementOf = (display: Row<'roledisplay'>, at: Placement): readonly number[] =>
  typeof at === 'string' ? display[at] : at;

export const heroFigures = {
  setRoleAni(
    holder: UiSkeleton,
    roleId: number,
    at: Placement,
    screen?: Screen | null,
    paused = false,
    onLoaded: OnLoaded = null,
    noShow = false,
  ): void {
    const display = RoleCfg.getRoleDisplay(roleId);
    if (!display) return;
    // The fourth number of the placement has to allow the show, so a list of only scale and offset
    // turns it off.
    const showsOff = !paused && !noShow && placementOf(display, at)[3] === KNIGHT_PLAY_SHOW.YES;
    const loaded = (figure: Skeleton) => {
      figure.paused = paused;
      onLoaded?.(figure);
    };
    playHero(holder, roleId, at, loaded, () => void (showsOff && heroFigures.randomShowRoleAni(screen, holder)));
  },

  /** Plays the show animation at once, and then occasionally at the end of an idle loop. */
  randomShowRoleAni(
    screen: Screen | null | undefined,
    holder: UiSkeleton | null,
    show: string = SPINE_ANI_NAME.SHOW,
  ): void {
    if (!holder) return;
    // A missing or invalid screen ends the holder's pending tweens; an inactive one merely starts
    // nothing.
    if (!screen || screen.isValid === false) return UiTween.killOf(holder);
    if (!screen.isActive()) return;
    const [wait = 0, percent = 0] = [CommonCfg.getGlobalId(GLOBAL_ID.ROLE_SHOW)?.Value ?? []].flat().map(Number);
    const figure = holder.content;
    // Read before show is played; otherwise the loop would return to show instead of idle.
    const idle = figure.animation;
    let armed = false;
    // Only arms, because it can run in the middle of an idle round; the switch waits for
    // onComplete, so idle is not cut short. With a Value of [5000, 30] the delay is 5 seconds, and
    // a random number below 30 arms the show.
    const check = () => {
      if (!armed && figure.animation !== show && mrandom.getRandomNum(0, 100) < percent) armed = true;
    };
    figure.onComplete = () => {
      if (armed) {
        armed = false;
        figure.play(show);
      } else {
        UiTween.delayedCall(wait / 1000, check).setOwner(holder);
        figure.play(idle);
      }
    };
    figure.play(show);
  },

  /** Faint and still, behind everything. */
  setRoleAnimBg(holder: UiSkeleton, roleId: number, at: Placement): void {
    holder.alpha = FAINT;
    // Paused in the callback, because the figure is there only once it has loaded.
    playHero(holder, roleId, at, figure => void (figure.paused = true));
  },
};
