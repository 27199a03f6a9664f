/*
 * Chooses which cosmetics of a player to draw, checks that their ids are there, and leaves the
 * drawing to mpersonalUtil and showIcon. A look maps the kinds of PersonalSetType to ids; methods
 * with an optional look read the current player's from muser.myData at the time of the call. A
 * head is drawn in two steps, first the face and then the frame. The same player data supplies the
 * title, the figure and the publisher's report.
 */
import type { Skeleton } from '#src/engine';
import { mtrace } from '#src/framework';
import type { ComHonoraryTitleGui, CompCircleHeadGui } from '#src/gen/gui/Common';
import type { UiLoader, UiSkeleton } from '#src/uikit';
import { mcommonConst } from '#src/game/config/CommonConst';
import { RoleCfg } from '#src/game/features/knight/RoleCfg';
import type { PlayerReport } from '#src/game/platform/PlatformTypes';
import { muser } from '#src/game/player/UserData';
import { FactionCfg } from '#src/game/features/profile/FactionCfg';
import { SpecificSetCfg } from '#src/game/features/profile/SpecificSetCfg';
import { type Personal, type PlayerLook, UserInfoConst } from '#src/game/features/profile/UserInfoConst';
import { LoginLogic } from '#src/game/features/login/LoginLogic';
import { mtravelConst } from '#src/game/features/travel/TravelConst';
import type { CompPlayerCircleHeadExt } from '../components/CompPlayerCircleHeadExt';
import { type BubbleWidget, mpersonalUtil, showIcon, type TitleWidget } from './PersonalUtil';

const { HEAD, HEADBOX, HONORARY_TITILE, CHATBOX, IMAGE } = UserInfoConst.PersonalSetType;
/**
 * Drawn when a role has no head icon of its own.
 */
const UNKNOWN_HEAD = 'userHead';

/**
 * Player data without a personal part gives an empty look, so callers find the id undefined and
 * warn instead of throwing.
 */
const ownLook = (): Personal => muser.myData.attrInfo?.personal ?? {};

/** The place for the face inside the ring. */
const faceOf = (head: CompCircleHeadGui): UiLoader | undefined =>
  (head.getChild('icon') as UiLoader | undefined)?.component?.getChild('icon') as UiLoader | undefined;

/** Draws players by their look: their own where none is given. */
export const mplayerUtil = {
  // ---- heads ----

  setCircleHeadbyPersonal(head: CompCircleHeadGui, look: Personal = ownLook()): void {
    // Without a head id the frame stays unchanged too, since this returns before both steps.
    if (!look[HEAD]) return mtrace.warn('personal HEAD is undefind###');
    this.setCircleHeadById(head, look[HEAD]);
    this.setFrame(head, look[HEADBOX]);
  },

  /** A tap on the head also opens that player's profile. */
  setCircleHead(info: PlayerLook, head: CompPlayerCircleHeadExt): void {
    this.setCircleHeadbyPersonal(head, info.personal);
    head.setPlayerInfo(info);
  },

  setCircleHeadById(head: CompCircleHeadGui, id: number): void {
    const row = SpecificSetCfg.getPersonalHeadCfgById(id);
    const face = faceOf(head);
    if (row && face) showIcon(row.HeadportraitID, face);
  },

  setFrame(head: CompCircleHeadGui, id: number | undefined): void {
    // Id 0 and undefined skip the lookup, and the frame already on the head stays.
    const row = id ? SpecificSetCfg.getPersonalHeadFrameById(id) : null;
    if (row) showIcon(row.HeadFramePic, head.m_iconFrame);
  },

  setCircleHeadByRoleId(head: CompCircleHeadGui, roleId: number | string): void {
    this.setIconByHeadId(Number(roleId), faceOf(head));
  },

  setCircleHeadIcon(head: CompCircleHeadGui | null, name: string): void {
    const face = head && faceOf(head);
    // The face sits two levels down, inside the component that "icon" has loaded, so it can be
    // absent; the call then ends silently.
    if (!head || !face) return;
    if (!name) return mtrace.error('path should not be empty');
    showIcon(name, face);
    // This one icon comes with a frame of its own, that of id 1; for other names the frame is left
    // alone.
    if (name === mcommonConst.ICON_WHY) this.setFrame(head, 1);
  },

  setIconByHeadId(roleId: number, target: UiLoader | undefined): void {
    if (!target) return mtrace.error('headIcon should not null!!!');
    // The operator is || and not ??, so an empty icon name also gives the fallback.
    showIcon(RoleCfg.getRoleHeadIcon(roleId) || UNKNOWN_HEAD, target);
  },

  // ---- what else they wear ----

  setPlayerChatBubble(bubble: BubbleWidget, look: Personal = ownLook()): void {
    if (look[CHATBOX]) mpersonalUtil.setBubblePics(bubble, look[CHATBOX]);
    else mtrace.warn('personal CHATBOX is undefind ###');
  },

  setPlayerHonoTitle(widget: ComHonoraryTitleGui, look: Personal = ownLook()): void {
    const id = look[HONORARY_TITILE];
    if (id === undefined) mtrace.warn('personal HONORARY_TITILE is undefind ###');
    // Made visible here because setComHonoTitle only hides. Id 0 hides the title without the
    // warning that undefined gets.
    widget.visible = !!id && id > 0;
    if (widget.visible) mpersonalUtil.setComHonoTitle(widget, id);
  },

  /** By prestige, and by which side they are on. */
  setTitle(level: number, widget: TitleWidget, isGood: boolean): void {
    // Hidden first, so that both early returns leave no title of an earlier player.
    widget.visible = false;
    if (!level) return;
    const row = FactionCfg.getRoleTitlebyTitleLevel(level);
    // Both sides' pictures are required although one side is drawn, so a half-filled row shows no
    // title for either side.
    if (!row?.TitleResouceGood || !row.TitleResouceEvil) return mtrace.error('rect error---> ', row);
    widget.visible = true;
    mpersonalUtil.setTitleIcon(level, widget, isGood);
  },
  setTitleByLevel(level: number, widget: TitleWidget, moral: number): void {
    // A moral of 0 counts as good.
    this.setTitle(level, widget, moral >= 0);
  },
  setPlayerTitle(widget: TitleWidget): void {
    const { attrInfo, isHonest } = muser.myData;
    if (attrInfo) this.setTitle(attrInfo.title, widget, isHonest);
    else mtrace.error('attrInfo is undefind');
  },

  setPlayerAni(
    holder: UiSkeleton,
    scale: number = mtravelConst.PLAYER_SCALE,
    onLoaded: ((figure: Skeleton) => void) | null = null,
  ): void {
    const id = ownLook()[IMAGE];
    if (id) mpersonalUtil.setComImageById(id, holder, onLoaded, scale);
    else mtrace.warn('personal IMAGE is undefind ###');
  },

  /** The player and server details that are reported to the publisher. */
  getPlayerReportData(): PlayerReport {
    // Ids are reported as text, and a level of 0 or none as "1".
    const { loginInfo, attrInfo } = muser.myData;
    const { id, name } = LoginLogic.instance.selServer;
    return {
      userID: String(loginInfo.account),
      roleId: String(attrInfo.playerId),
      roleLevel: String(attrInfo.level || 1),
      roleName: attrInfo.playerName || '',
      serverId: String(id),
      serverName: name,
    };
  },
};
