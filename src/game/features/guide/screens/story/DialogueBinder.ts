/*
 * Stages one line of a story event at a time: the typed text, its options, and two figures of
 * which the speaker is lit and the listener dimmed. `showLine` hides the options and starts the
 * typing; when that ends, or `showWholeLine` cuts it short, `onTyped` brings up the options or the
 * arrow. `initViews` has to run first, because `showOptions` computes the box from the heights
 * measured there. `shown` remembers which figure each side holds, so that a speaker who goes on
 * talking is not loaded again.
 */
import { Color, engine } from '#src/engine';
import { fClass, FViewBinder } from '#src/framework';
import { CommonCfg } from '#src/game/config/CommonCfg';
import { mcommonConst } from '#src/game/config/CommonConst';
import type { Row } from '#src/game/config/GameCfg';
import { GLOBAL_ID } from '#src/game/config/GlobalId';
import { RoleCfg } from '#src/game/features/knight/RoleCfg';
import { muser } from '#src/game/player/UserData';
import { mspineUtil } from '#src/game/widgets/motion/SpineUtil';
import { yesNo } from '#src/game/widgets/yesNo';
import { MAZE_OPTION_TYPE, OPTIONS } from '../../CommonEventConst';
import type { CommonEventModule } from './CommonEventModule';

type Side = 'left' | 'right';

const { MAN_ROLE, GIRL_ROLE, CARTOOM, NARRATOR } = mcommonConst.DIALOG_ROLE_TYPE;
const PAGES = ['type0', 'type1', 'type2', 'type3'] as const;
const SIDES = ['left', 'right'] as const;
/** What the box gains on a screen twice as high as the design. */
const BOX_GROWTH = 256;
/** A name's plate grows for the longest player's names; its ends are for ornaments. */
const PLATE = { LEAST: 260, MOST: 540, ENDS: 140 };
const LISTENER_SCALE = 0.98;
const LISTENER_TINT = new Color(128, 128, 128);

/** Draws the lines of a story event: who speaks, the typed text and the options. */
@fClass('DialogueBinder')
export class DialogueBinder extends FViewBinder<CommonEventModule> {
  /** A line is being typed. */
  isShowLabelAni = false;
  private optionCount = 0;
  /** The display id of each side's figure. */
  private shown = { left: 0, right: 0 };
  /** By page, as the layout has them. */
  private readonly boxHeights = new Map<string, number>();

  override initViews(): void {
    const { m_btnType, m_bg2 } = this.guiComp.m_chatItem;
    // Each page gives `m_bg2` its own height, so stepping through the pages measures them all.
    // `showOptions` overwrites the height later, hence the measuring comes first.
    for (const page of PAGES) {
      m_btnType.selectedPage = page;
      this.boxHeights.set(page, m_bg2.height);
    }
  }

  override update(): void {
    this.showOptions(0);
    this.removeFigures();
  }

  override beforeHide(): void {
    if (!this.guiComp) return;
    this.removeFigures();
    this.guiComp.m_chatItem.m_comWriter.stopAniTimer();
  }

  showLine(line: Row<'affair_dialogue'>, text: string, options: readonly string[]): void {
    const box = this.guiComp.m_chatItem;
    this.optionCount = options.length;
    for (const n of OPTIONS) {
      box[`m_option${n}`].title = line[`Option${n}`];
      box[`m_fight${n}`].selectedPage = yesNo(line[`OptionType${n}`] === MAZE_OPTION_TYPE.BATTLE);
    }
    this.showOptions(0);
    this.isShowLabelAni = true;
    box.m_arrowAni.visible = false;
    box.m_comWriter.startAni(text, () => this.onTyped());
    this.showSpeaker(line.RoleID[0] ?? NARRATOR, line.RoleRotate === 1 ? 'left' : 'right');
  }

  showWholeLine(): void {
    this.guiComp.m_chatItem.m_comWriter.showAllText();
    this.onTyped();
  }

  /**
   * Works from `optionCount` alone and sets the same state however often it runs, so a second call
   * for the same line changes nothing.
   */
  private onTyped(): void {
    this.isShowLabelAni = false;
    this.showOptions(this.optionCount);
    this.guiComp.m_chatItem.m_arrowAni.visible = !this.optionCount;
  }

  showOptions(count: number): void {
    const { m_btnType, m_bg2 } = this.guiComp.m_chatItem;
    const page = PAGES[count]!;
    m_btnType.selectedPage = page;
    // On a screen 1.25 times as high as the design the box gains 256 * 0.25 = 64, at the design
    // height nothing. `count` must lie within 0 to 3, or there is neither a page nor a measured
    // height.
    m_bg2.height =
      this.boxHeights.get(page)! + BOX_GROWTH * (engine.screen.size.height / engine.screen.design.height - 1);
  }

  // ---- figures ----

  private showSpeaker(roleId: number, side: Side): void {
    if (roleId === NARRATOR || roleId === CARTOOM) return this.removeFigures();
    const speaker = speakerOf(roleId);
    if (!speaker) return;
    const view = this.guiComp;
    const holder = view[`m_${side}Role`];
    const other = view[side === 'left' ? 'm_rightRole' : 'm_leftRole'];
    view.m_uiType.selectedPage = side;
    this.showName(side, speaker.name);
    holder.visible = true;
    if (this.shown[side] !== speaker.displayId) this.loadFigure(side, speaker.displayId);
    // The speaker gets the higher index and so is drawn over the listener.
    view.setChildIndex(other, 1);
    view.setChildIndex(holder, 2);
    // Figures are drawn facing right. Both holders are mirrored, and `isMirror` turns the left figure back.
    holder.setScale(-1, 1);
    other.setScale(-LISTENER_SCALE, LISTENER_SCALE);
    holder.m_3dIcon.content.node.color = Color.WHITE;
    other.m_3dIcon.content.node.color = LISTENER_TINT;
  }

  private showName(side: Side, name: string): void {
    const { [`m_${side}Bg` as const]: plate, [`m_${side}NameLabel` as const]: label } = this.guiComp;
    // Taken before the width changes: the right plate keeps its right edge and grows to the left.
    // With x 400 and width 300 the edge is 700, and a new width of 260 moves x to 440.
    const right = plate.x + plate.width;
    plate.width = PLATE.MOST;
    label.text = name;
    // The text is measured while the plate is at its widest. A text of 100 gives 240, raised to
    // 260; one of 200 gives 340; one of 450 gives 590, cut to 540.
    plate.width = Math.max(PLATE.LEAST, Math.min(PLATE.MOST, label.textWidth + PLATE.ENDS));
    if (side === 'right') plate.x = right - plate.width;
  }

  private loadFigure(side: Side, displayId: number): void {
    const view = this.guiComp;
    const { m_3dIcon } = view[`m_${side}Role`];
    const isMirrored = side === 'left' && RoleCfg.getRoleDisplayByDisplayId(displayId)?.isMirror === 1;
    this.shown[side] = displayId;
    mspineUtil.setSpineWithKey(displayId, m_3dIcon, 'RoleHalfBody', 'idle', true, () => {
      // Derived from `scaleY` and not from the old `scaleX`, so running it again does not flip the
      // figure back.
      if (isMirrored) m_3dIcon.scaleX = -m_3dIcon.scaleY;
    });
    view[side === 'left' ? 'm_horeAni1' : 'm_horeAni2'].play();
  }

  private removeFigures(): void {
    this.guiComp.m_uiType.selectedPage = 'notHero';
    for (const side of SIDES) {
      const holder = this.guiComp[`m_${side}Role`];
      holder.m_3dIcon.clear();
      holder.visible = false;
      // The icon is empty now. With the old id left here, `showSpeaker` would skip the loading
      // when the same figure speaks next.
      this.shown[side] = 0;
    }
  }
}

/**
 * The two leads have no row of their own here: one takes the player's current name, the other a
 * name from the global settings, and both their figures. Everyone else comes from the role table.
 */
function speakerOf(roleId: number): { name: string; displayId: number } | null {
  const global = (id: number) => CommonCfg.getGlobalId(id)?.Value[0];
  if (roleId === MAN_ROLE)
    return { name: muser.myData.attrInfo.playerName, displayId: Number(global(GLOBAL_ID.ROLE_HALFBODY_M)) };
  if (roleId === GIRL_ROLE)
    return { name: String(global(GLOBAL_ID.USER_NAME_W)), displayId: Number(global(GLOBAL_ID.ROLE_HALFBODY_W)) };
  const role = RoleCfg.getRole(roleId);
  return role && { name: role.RoleName, displayId: role.RoleDisplay };
}
