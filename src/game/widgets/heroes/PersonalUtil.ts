/*
 * Looks up the config row for a cosmetic's id and puts its pictures, name or animated figure on
 * the widget passed in. Pictures go through showIcon, which loads from the Icon package, and
 * figures go through mroleQUtil. An id without a row loads no picture, so a reused widget can keep
 * the one it had. No state is held between calls.
 */
import type { Skeleton } from '#src/engine';
import { mtrace } from '#src/framework';
import type { ComBubbleGui, ComHeadBoxItemGui, ComHonoraryTitleGui } from '#src/gen/gui/Common';
import type { UiLoader, UiObject, UiSkeleton } from '#src/uikit';
import { mcommonConst } from '#src/game/config/CommonConst';
import { PkgBundleName } from '#src/game/config/PkgBundleName';
import { FactionCfg } from '#src/game/features/profile/FactionCfg';
import { SpecificSetCfg } from '#src/game/features/profile/SpecificSetCfg';
import { mtravelConst } from '#src/game/features/travel/TravelConst';
import { mroleQUtil } from './RoleQUtil';
import { mspriteUtil } from '../SpriteUtil';

export type BubbleWidget = Pick<ComBubbleGui, 'm_boxNum' | 'm_bubble0' | 'm_bubble1' | 'm_bubble2'>;
/** Anything with places for the one or two pictures of a title. */
export type TitleWidget = UiObject & { m_icon1: UiLoader; m_icon2: UiLoader };

/**
 * An absent name becomes the text "undefined" here, so a caller that must tell absence apart has
 * to test before calling.
 */
export const showIcon = (name: unknown, target: UiLoader): void =>
  mspriteUtil.setSpriteFrameFromPkg(PkgBundleName.Icon, String(name), target);

/** Draws the player's cosmetics by id. */
export const mpersonalUtil = {
  /** Returns the row, because only some callers draw its name. */
  setBubblePics(bubble: BubbleWidget, id: number) {
    const row = SpecificSetCfg.getPersonalChatbubbleById(id);
    if (!row) return null;
    // The column holds one name or a list, and flat() makes both a list. Two pictures select page
    // index 1; names beyond the third place are skipped.
    const pictures = [row.BubblePic].flat();
    bubble.m_boxNum.selectedIndex = pictures.length - 1;
    const places = [bubble.m_bubble0, bubble.m_bubble1, bubble.m_bubble2];
    pictures.forEach((name, i) => places[i] && showIcon(name, places[i]));
    return row;
  },

  setComChatBubble(bubble: ComBubbleGui, id: number): void {
    const row = this.setBubblePics(bubble, id);
    if (row) bubble.m_bubbleName.text = row.BubbleName;
  },

  setComHonoTitle(widget: ComHonoraryTitleGui, id?: number): void {
    if (id === undefined) mtrace.error('personal HONORARY_TITILE is undefind');
    // Id 0, a negative id and undefined hide the title. A valid id does not show it again, so the
    // caller has to make a reused widget visible.
    if (!id || id < 1) widget.visible = false;
    else {
      const row = SpecificSetCfg.getPersonalSalutationById(id);
      if (row) showIcon(row.TitlePic, widget.m_titleIcon);
    }
  },

  setComHeadBox(widget: ComHeadBoxItemGui, id: number, scale = 1): void {
    const row = SpecificSetCfg.getPersonalHeadFrameById(id);
    if (row) showIcon(row.HeadFramePic, widget.m_box);
    widget.setScale(scale);
  },

  setComImageById(
    id: number,
    holder: UiSkeleton,
    onLoaded: ((figure: Skeleton) => void) | null = null,
    scale: number = mtravelConst.PLAYER_SCALE,
  ): void {
    // Without a row the empty list leaves figure undefined: nothing is loaded and onLoaded is not
    // called.
    const [figure, animation] = SpecificSetCfg.getPersonalSurfaceById(id)?.SurfacePic ?? [];
    if (figure) mroleQUtil.setRoleQSpine(String(figure), holder, String(animation), true, onLoaded, scale);
  },

  getCampIconPathByCamp: (camp: number): string => mcommonConst.CAMP_ICON2[camp] ?? '',

  /** Sets only the pictures; the caller controls the widget's visibility. */
  setTitleIcon(level: number, widget: TitleWidget, isGood: boolean): void {
    const row = FactionCfg.getRoleTitlebyTitleLevel(level);
    const [first, second] = [(isGood ? row?.TitleResouceGood : row?.TitleResouceEvil) ?? []].flat();
    if (first) showIcon(first, widget.m_icon1);
    // Set in both cases, so a title with one picture does not keep the second of an earlier title.
    widget.m_icon2.visible = !!second;
    if (second) showIcon(second, widget.m_icon2);
  },
};
