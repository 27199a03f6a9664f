import { clamp, type Point } from '#src/engine';
import { fClass, JTimer } from '#src/framework';
import type { CompFSRoleCardGui, CompFSRoleCardMoveGui } from '#src/gen/gui/Common';
import { UI_EVENT, type UiEvent, uiTouch } from '#src/uikit';
import { mcommonConst } from '#src/game/config/CommonConst';
import { mroleUtil } from '#src/game/widgets/heroes/RoleUtil';
import type { HeadView } from './CommonFilterRole';
import type { CompFSCardModel } from './CompFSCardModel';

/** A finger held this long picks the card up; before that it is a tap. */
const HOLD_SECONDS = 0.1;
/** A move shorter than this is ignored as jitter. */
const SLACK = 10;
/** Of a card in its place. */
const PICKED_SCALE = 0.88;
const TARGET_SCALE = 1.2;

/**
 * Removes a hero from a place on a tap, or drags the hero to another place or back to the list. One card at a time:
 * other touches on cards are ignored meanwhile.
 */
@fClass('CommonFSCardMove')
export class CommonFSCardMove {
  declare readonly fClassName: string;
  declare readonly isValid: boolean;

  private _mCards: CompFSCardModel[] = [];
  private _cardScale = 1;
  private _oCompHeadUI!: Pick<HeadView, 'm_listHead'>;
  private _oMoveUI!: CompFSRoleCardMoveGui;
  /** The card being dragged. */
  private _oCardTmp!: CompFSRoleCardGui;

  private _oCurSelCard: CompFSCardModel | null = null;
  /** The hero on the card when the touch began; a tap elsewhere may replace it. */
  private roleUId = '';
  private touchId = -1;
  private start: Point = { x: 0, y: 0 };
  private finger: Point = { x: 0, y: 0 };
  private _bEnableMove = false;
  private _bCardMoved = false;
  /** The place under the finger, or -1. */
  private _nCurToIdx = -1;
  private _oLastMoveFocusCard: CompFSCardModel | null = null;
  private _oCurSelTimer: JTimer | null = null;

  constructor(
    private _leaveFunc: (roleUId: string) => void,
    private _swapFunc: (from: number, to: number) => void,
  ) {}

  init(heads: Pick<HeadView, 'm_listHead'>, move: CompFSRoleCardMoveGui, cards: CompFSCardModel[]): void {
    this._oCompHeadUI = heads;
    this._oMoveUI = move;
    this._oCardTmp = move.m_cardTmp;
    this._mCards = cards;
    this._cardScale = cards[0]!.card.layer1.scaleX;
    this._oCardTmp.m_picHero.m_loaderHero.setScale(mcommonConst.ROLE_PIC_SCALE);
    this._oCardTmp.setPivot(0.5, 0.5, true);
    this._oCardTmp.setScale(PICKED_SCALE * this._cardScale);
    this.showCardMove(false);
    this.regCardTouchEvt();
  }

  dispose(): void {
    this.stopTimer();
  }

  showCardMove(show: boolean): void {
    this._oMoveUI.visible = show;
  }

  // ---- where the finger is ----

  checkPosInEditorArea({ x, y }: Point): boolean {
    const list = this._oCompHeadUI.m_listHead;
    const p = list.globalToLocal(x, y);
    return p.x >= 0 && p.x <= list.width && p.y >= 0 && p.y <= list.height;
  }

  /** The place there, as large as it is at rest, or -1. */
  findCurCardIdxByPosChange({ x, y }: Point): number {
    const { width, height } = this._mCards[0]!.card.m_iconBg;
    const w = width * this._cardScale;
    const h = height * this._cardScale;
    return this._mCards.findIndex(({ card: { layer1 } }) => {
      const p = layer1.parent!.globalToLocal(x, y);
      const left = layer1.x - layer1.anchorX * layer1.width + layer1.pivotX * (layer1.width - w);
      const top = layer1.y - layer1.anchorY * layer1.height + layer1.pivotY * (layer1.height - h);
      return p.x >= left && p.x <= left + w && p.y >= top && p.y <= top + h;
    });
  }

  // ---- the gesture ----

  regCardTouchEvt(): void {
    for (const card of this._mCards) this.regCardTouch(card);
  }

  regCardTouch(card: CompFSCardModel): void {
    const { m_iconTouch } = card.card;
    for (const type of [UI_EVENT.TOUCH_BEGIN, UI_EVENT.TOUCH_MOVE, UI_EVENT.TOUCH_END]) m_iconTouch.off(type);
    m_iconTouch.on(UI_EVENT.TOUCH_BEGIN, (event: UiEvent) => this.begin(card, event));
    m_iconTouch.on(UI_EVENT.TOUCH_MOVE, (event: UiEvent) => {
      if (!this.isHolding(card, event)) return;
      this.finger = { x: event.x, y: event.y };
      if (this._bEnableMove) this.follow();
    });
    m_iconTouch.on(UI_EVENT.TOUCH_END, (event: UiEvent) => {
      if (!this.isHolding(card, event)) return;
      if (m_iconTouch.onStage) return this.cardTouchEndOrCancel(event);
      // The screen closed during the touch; its pooled cards still get the end event.
      this.doCardTouchEndClear();
      this.doResetTouchCard();
    });
  }

  private isHolding(card: CompFSCardModel, { touchId }: UiEvent): boolean {
    return card === this._oCurSelCard && touchId === this.touchId;
  }

  private begin(card: CompFSCardModel, event: UiEvent): void {
    event.stop();
    const { touchId } = event;
    if (this._oCurSelCard && touchId !== this.touchId && uiTouch.downTargets(this.touchId).length) return;
    event.capture();
    this.doCardTouchEndClear();
    this.doResetTouchCard();
    if (!card.roleInfo) return;
    this._oCurSelCard = card;
    this.roleUId = card.roleInfo.roleUId;
    this.touchId = touchId;
    this.start = this.finger = { x: event.x, y: event.y };
    this._oCurSelTimer = JTimer.timeOut(this, HOLD_SECONDS, () => this.pickUp());
  }

  doResetTouchCard(): void {
    this._oCurSelCard = null;
    this._bEnableMove = false;
    this._bCardMoved = false;
    this._nCurToIdx = -1;
    this._oLastMoveFocusCard = null;
  }

  private pickUp(): void {
    const card = this._oCurSelCard;
    this._oCurSelTimer = null;
    if (!card?.roleInfo) return;
    this._bEnableMove = true;
    card.setAlpha(0);
    mroleUtil.setCardHeroInfo(this._oCardTmp, card.roleInfo);
    this.showCardMove(true);
    this.follow();
  }

  private follow(): void {
    const { start, finger } = this;
    this.placeCopy();
    this._bCardMoved ||= Math.hypot(finger.x - start.x, finger.y - start.y) >= SLACK;
    if (!this._bCardMoved) return;
    this._nCurToIdx = this.findCurCardIdxByPosChange(finger);
    const target = this._mCards[this._nCurToIdx] ?? null;
    if (target === this._oLastMoveFocusCard) return;
    this._oLastMoveFocusCard?.growTo(this._cardScale);
    target?.growTo(TARGET_SCALE * this._cardScale);
    this._oLastMoveFocusCard = target;
  }

  /** Under the finger, but wholly inside the layer. */
  private placeCopy(): void {
    const { _oMoveUI: layer, _oCardTmp: copy } = this;
    const p = layer.globalToLocal(this.finger.x, this.finger.y);
    const hw = (copy.width * copy.scaleX) / 2;
    const hh = (copy.height * copy.scaleY) / 2;
    copy.setXY(clamp(p.x, hw, layer.width - hw), clamp(p.y, hh, layer.height - hh));
  }

  cardTouchEndOrCancel(point: Point): void {
    const card = this._oCurSelCard;
    if (!card) return;
    this.doCardTouchEndClear();
    if (card.roleInfo?.roleUId === this.roleUId) {
      if (!this._bCardMoved) this._leaveFunc(this.roleUId);
      else if (!this.checkShouldSwapCards() && this.checkPosInEditorArea(point)) this._leaveFunc(this.roleUId);
      if (this._bEnableMove) this.land(card);
    }
    this.doResetTouchCard();
  }

  /** Ends the drag and clears the highlights. */
  doCardTouchEndClear(): void {
    this.stopTimer();
    this._oCurSelCard?.setAlpha(1);
    this._oLastMoveFocusCard?.growTo(this._cardScale);
    this.showCardMove(false);
  }

  checkShouldSwapCards(): boolean {
    if (this._nCurToIdx < 0 || !this._oCurSelCard) return false;
    this._swapFunc(this._oCurSelCard.idx, this._nCurToIdx);
    return true;
  }

  /** The dragged hero glides from the finger to the new place; a swapped hero glides from the old one. */
  private land(from: CompFSCardModel): void {
    const to = this._mCards[this._nCurToIdx];
    const { width, height } = this._oCardTmp;
    const dropped = this._oCardTmp.localToGlobal(width / 2, height / 2);
    const isHere = (card: CompFSCardModel | undefined) => card?.roleInfo?.roleUId === this.roleUId;
    if (isHere(from)) from.comeFrom(dropped);
    else if (to && isHere(to)) {
      if (from.roleInfo) from.comeFrom(to.middle);
      to.comeFrom(dropped);
    }
  }

  private stopTimer(): void {
    this._oCurSelTimer?.stop();
    this._oCurSelTimer = null;
  }
}
