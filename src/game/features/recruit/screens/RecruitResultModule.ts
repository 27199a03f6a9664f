/*
 * Shows the result of a draw as cards and leads the player through turning them, one by one, in
 * timed order or by skipping. Every turn goes through `onTouchCard` and `showIdleView`; cards that
 * deserve it also open the reveal screen, one at a time, with the rest queued in `reveals`. Once
 * each card is seen and no reveal is open, `endTurning` brings up the button to draw again.
 * `update` starts over for the next draw, and `onHide` settles whatever was not looked at. The
 * flags `flipType`, `isFullStaue` and `isCkInt` are shared by taps, timer and reveal callbacks, so
 * a change to one affects all three.
 */
import { Color } from '#src/engine';
import { fClass, FViewBinder, type JTimer, mmodule, mstring } from '#src/framework';
import { mcommonConst } from '#src/game/config/CommonConst';
import { CommonCfg } from '#src/game/config/CommonCfg';
import { GLOBAL_ID } from '#src/game/config/GlobalId';
import { ModuleName } from '#src/game/config/ModuleName';
import { followGoods } from '#src/game/features/bag/followGoods';
import { ChatChannel } from '#src/game/features/chat/ChatConst';
import { mchatProto } from '#src/game/features/chat/ChatProto';
import { UnlockLogic } from '#src/game/features/guide/UnlockLogic';
import { ShareLogic } from '#src/game/features/reward/ShareLogic';
import { CompFullUIBase } from '#src/game/shell/CompFullUIBase';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import { muiUtil } from '#src/game/shell/UIUtil';
import { costColor } from '#src/game/widgets/costColor';
import { mitemUtil } from '#src/game/widgets/items/ItemUtil';
import { yesNo } from '#src/game/widgets/yesNo';
import { type RecruitItemGui, RecruitResultGui } from '#src/gen/gui/Recruit';
import { RecruitCfg } from '../RecruitCfg';
import { type DrawResult, mrecruitConst } from '../RecruitConst';
import { mRecruitEventEvent } from '../RecruitEvent';
import { RecruitLogic } from '../RecruitLogic';
import { mrecruitProto } from '../RecruitProto';
import { canPayDraw, COUNT_COLOR, sendDraw, sendScoreDraw, showRecruitPicture } from './drawing';
import { DrawnCard } from './DrawnCard';

const { RECRUIT_XS, RECRUIT_XK, RECRUIT_MX } = mrecruitConst.RECRUIT_TYPE;
const { RECRUIT_ONCE, RECRUIT_TEN } = mrecruitConst.RECRUIT_NUM;

/** Automatic turning. While it runs, taps on cards are ignored. */
const FLIP = { NOT_START: 0, START: 1, END: 2 } as const;
/** How far taps on the background have gone. */
const STAGE = { NONE: 0, QUICK: 1, SKIPPED: 2, ALL_TURNED: -1 } as const;
const CARD_SCALE = { ONCE: 1.28, TEN: 0.93 };
const LAY_INTERVAL = 0.1;
const TURN_INTERVAL = 0.2;
/** In seconds: after a skip, the reveal of a hero whom the player already has closes by itself. */
const KNOWN_SHOWN = 1;
const SHARE_ID = { PLAIN: 1001, FAMOUS: 1002 };

/** The cards of a draw, to be turned. A draw made here replaces them. */
@fClass('RecruitResultModule')
export class RecruitResultModule extends CompFullUIBase<RecruitResultGui, DrawResult> {
  override guiCls = RecruitResultGui;
  override binderCls = RecruitResultBinder;
  override isMoment = true;
  override depLogic = RecruitLogic;
  override langKey = 'RECRUIT' as const;
  override defData = { showBack: true, noShowAni: true, noHideAni: true };

  protected override addLogicEvents(): void {
    const binder = this.binder!;
    this.listen(RecruitLogic.instance, mRecruitEventEvent.RECRUIT_EVENT_ID.UPDATE_RECRUIT_BD, () =>
      binder.onUpdateBD(),
    );
  }

  protected override onClickBack(): void {
    // While a golden card is still appearing, back only finishes that appearance; the screen
    // closes on a press that finds none.
    if (!this.binder?.hurryReveal()) super.onClickBack();
  }
}

@fClass('RecruitResultBinder')
class RecruitResultBinder extends FViewBinder<RecruitResultModule> {
  /**
   * Same order as the heroes in the draw and the slots on screen, so slot i belongs to entry i.
   */
  private nodeArray: DrawnCard[] = [];
  private flipType: number = FLIP.NOT_START;
  private isFullStaue: number = STAGE.NONE;
  private isQuick = false;
  /** The reveal screen is open. */
  private isCkInt = false;
  private turning: JTimer | null = null;
  /** The draw on show is in the chat. */
  private isShared = false;
  /** Cards whose reveal waits for the one that is open. */
  private reveals: DrawnCard[] = [];

  private get tenSlots(): RecruitItemGui[] {
    return Array.from({ length: mrecruitConst.RECRUIT_MAX }, (_, i) => this.guiComp[`m_ten${i}` as 'm_ten0']);
  }
  private get draws(): number {
    // Any length other than RECRUIT_ONCE is treated as a draw of ten.
    return this.moduleData.data.roleList.length === RECRUIT_ONCE ? RECRUIT_ONCE : RECRUIT_TEN;
  }
  /** A reveal is coming or open; automatic turning waits. */
  private get isStop(): boolean {
    // `isFile` is set as soon as a card begins to turn and `isSeen` when its hero is shown, so the
    // second half covers the time in which the card is still moving and `isCkInt` is not yet set.
    return this.isCkInt || this.nodeArray.some(card => card.isFile && card.deservesReveal && !card.isSeen);
  }

  override addEvents(): void {
    const view = this.guiComp;
    // The card is looked up at the moment of the tap, because `update` replaces `nodeArray` with
    // every draw while these handlers stay.
    this.tenSlots.forEach((slot, i) => slot.onClick(() => this.onTouchCard(this.nodeArray[i]!, true)));
    view.m_once1.onClick(() => this.onTouchCard(this.nodeArray[0]!, true));
    view.m_bg.onClick(this.onTouchBg, this);
    view.m_quickBtn.onClick(this.onTouchQuick, this);
    view.m_sendChatBtn.onClick(this.onTouchSendChat, this);
    view.m_tenBtn.onClick(this.onTouchRecruit, this);
    followGoods(this, () => this.updataItemNum());
  }

  override update({ data, type, itemArray }: DrawResult): void {
    const view = this.guiComp;
    const isSingle = this.draws === RECRUIT_ONCE;
    // Has to come before `nodeArray` is replaced: it stops the running timer and clears the old
    // cards, which could no longer be reached afterwards.
    this.stopCards();
    this.isCkInt = this.isQuick = this.isShared = false;
    this.flipType = FLIP.NOT_START;
    view.m_titleLabel.text = RecruitCfg.getSummonBaseCfg(type)?.SummonName ?? '';
    RecruitLogic.instance.updateDisItem(itemArray);

    for (const slot of [view.m_once1, ...this.tenSlots]) slot.visible = false;
    const [slots, scale] = isSingle ? [[view.m_once1], CARD_SCALE.ONCE] : [this.tenSlots, CARD_SCALE.TEN];
    this.nodeArray = data.roleList.slice(0, slots.length).map((hero, i) => new DrawnCard(slots[i]!, hero, scale));
    // Cards are laid one after another: in a draw of ten the first has delay 0 and the fourth 0.1
    // * 3 = 0.3. A single card has delay 0.1.
    this.nodeArray.forEach((card, i) => card.lay(LAY_INTERVAL * (isSingle ? 1 : i)));

    showRecruitPicture(isSingle ? 'Z_ty_btn_b' : 'Z_ty_btn_y', view.m_tenBtn.m_face);
    view.m_tenBtn.title = isSingle ? '招募一次' : '招募十次';
    this.updataItemNum();
    this.updateLabelVisible(false);
    this.onUpdateBD();
  }

  override onHide(): void {
    this.stopCards();
    this.settle();
  }

  private stopCards(): void {
    this.turning?.stop();
    this.isFullStaue = STAGE.NONE;
    this.reveals = [];
    for (const card of this.nodeArray) card.clear();
  }

  // ---- turning ----

  private onTouchCard(card: DrawnCard, isTap = false, isImmediate = false): void {
    card.playTurnSound();
    // Only real taps are held back here; the timer and `skip` call with `isTap` false and pass.
    if (isTap && this.flipType === FLIP.START) return;
    // A card that has been turned is never turned again. A tap opens its hero once more if it was
    // already seen, and other calls do nothing, so `skip` may pass over turned cards.
    if (card.isFile) return void (isTap && card.isSeen && this.showIdleView(card, true));
    // Set before any animation starts, so that a second call during the animation ends at the
    // check above and `isStop` counts this card at once.
    card.isFile = true;

    // Golden cards have their own appearance, with one callback for the reveal and one for the
    // announcement. For the others `isStop` already includes this very card, so one that deserves
    // a reveal goes to it without the squeeze.
    if (card.quality === mcommonConst.QUALITY.YELLOW)
      card.isShowAni(
        () => this.showIdleView(card),
        () => announce([card]),
      );
    else if (isImmediate || this.isStop) this.showIdleView(card);
    else card.squeeze(() => this.showIdleView(card));
  }

  /** Whoever leaves while a golden card is turning sees the hero first. False where none is. */
  hurryReveal(): boolean {
    const turning = this.nodeArray.filter(card => card.isAppearing);
    for (const card of turning) card.endAppearance();
    return turning.length > 0;
  }

  private showIdleView(card: DrawnCard, isReopen = false): void {
    card.showFace();
    // Cards that go to the reveal screen are marked as seen there; the rest count as seen once
    // their face shows.
    if (isReopen || card.deservesReveal) return this.showRoleModule(card);
    card.isSeen = true;
    this.endTurning();
  }

  /** The offer to draw again waits until every hero has been seen. */
  private endTurning(): void {
    // Called after each plain card and after the last queued reveal, so whichever comes last
    // completes the draw.
    if (this.isCkInt || !this.nodeArray.every(card => card.isSeen)) return;
    this.flipType = FLIP.END;
    this.isFullStaue = STAGE.ALL_TURNED;
    this.updateLabelVisible(true);
  }

  private showRoleModule(card: DrawnCard): void {
    // Only one reveal is open at a time. Later cards wait here, and the close callback takes them
    // in the order they came.
    if (this.isCkInt) return void this.reveals.push(card);
    const { roleId, isNew } = card.hero;
    // Must be worked out before the next line sets `isSeen`. After a skip, a hero the player
    // already has gets `shownFor` 1 and closes by itself; a new hero, or a card tapped again
    // later, stays until closed.
    const isPassing = this.isFullStaue === STAGE.SKIPPED && card.deservesReveal && !card.isSeen && !isNew;
    card.isSeen = this.isCkInt = true;
    const closeCallback = () => {
      this.isCkInt = false;
      const next = this.reveals.shift();
      if (next) this.showRoleModule(next);
      else this.endTurning();
    };
    mmodule.showGuiModule(ModuleName.RecruitRoleModule, {
      roleId,
      isNew,
      break: !isNew,
      shownFor: isPassing ? KNOWN_SHOWN : undefined,
      closeCallback,
      closeTarget: this.module,
    });
  }

  private onTouchBg(): void {
    if (this.isFullStaue === STAGE.NONE) this.onTouchQuick();
    else if (this.isFullStaue === STAGE.QUICK) this.skip();
  }

  private onTouchQuick(): void {
    // Reset only by `update`, so the timed turning can be started once per draw.
    if (this.isQuick) return;
    this.isQuick = true;
    this.isFullStaue = STAGE.QUICK;
    this.flipType = FLIP.START;
    this.guiComp.m_quickBtn.visible = false;
    this.turnInOrder(this.nodeArray.filter(card => !card.isFile));
  }

  /** All common cards at once; rare ones keep their turn. */
  private skip(): void {
    this.isFullStaue = STAGE.SKIPPED;
    // Plain cards show their face without the squeeze, and those already turned are left alone.
    for (const card of this.nodeArray) if (!card.isRare) this.onTouchCard(card, false, true);
    // Replaces the timer of the quick turning. A rare card that was turned before just uses up one
    // tick.
    this.turnInOrder(this.nodeArray.filter(card => card.isRare));
  }

  private turnInOrder(cards: DrawnCard[]): void {
    // Takes one card off the list, which is therefore used up. When it is empty the timer stops
    // and END lets taps on cards through again.
    const turnNext = () => {
      const card = cards.shift();
      if (card) this.onTouchCard(card);
      if (cards.length) return;
      this.turning?.stop();
      this.flipType = FLIP.END;
    };
    this.turning?.stop();
    // A single card, or an empty list, is handled at once without a timer. Otherwise each tick
    // turns one card, and ticks during a reveal pass without effect, so ten cards need ten free
    // ticks.
    if (this.draws === RECRUIT_ONCE || !cards.length) turnNext();
    else this.turning = this.module.timer.schedule(this, TURN_INTERVAL, () => void (this.isStop || turnNext()));
  }

  // ---- once the cards are turned ----

  private updateLabelVisible(isShown: boolean): void {
    const view = this.guiComp;
    view.m_tenLabel.visible = view.m_tenMaxLabel.visible = view.m_tenBtn.visible = isShown;
    view.m_iconBg.visible = view.m_tenIcon.visible = isShown && !this.moduleData.isScore;
    // A single draw never offers quick turning, as there is only one card to tap.
    view.m_quickBtn.visible = !isShown && this.draws === RECRUIT_TEN;
    view.m_turnTip.visible = !isShown;
    if (isShown && this.draws === RECRUIT_TEN) for (const card of this.nodeArray) if (card.isRare) card.grow();
    this.updateEuropean(isShown);
  }

  private updateEuropean(isDone: boolean): void {
    const { m_tipLabel, m_tipBg, m_sendChatBtn, m_chatBtnBg } = this.guiComp;
    const { oValue = 0 } = this.moduleData.data;
    // A missing or zero `oValue` hides both the luck text and the chat button, as does a single
    // draw.
    const isShown = isDone && !!oValue && this.draws === RECRUIT_TEN;
    m_tipLabel.visible = m_tipBg.visible = isShown;
    m_sendChatBtn.visible = m_chatBtnBg.visible = isShown && !this.isShared;
    if (isShown) m_tipLabel.text = RecruitCfg.getLuckText(oValue) ?? m_tipLabel.text;
  }

  /** The price of drawing again. */
  private updataItemNum(): void {
    const { m_tenLabel, m_tenMaxLabel, m_tenIcon } = this.guiComp;
    const { type, isScore } = this.moduleData;
    const score = isScore ? RecruitLogic.instance.getScoreCost(type) : null;
    // `num` is what the player has and `consumeNum` what the draw costs. With a score of 3 against
    // a price of 10, the labels read 3 and /10, the first in the SHORT colour.
    const { itemId, num, consumeNum } = score ?? RecruitLogic.instance.getDrawCost(type, this.draws);
    m_tenLabel.text = score ? String(num) : mstring.numFormat(num);
    m_tenLabel.color = score
      ? Color.hex(COUNT_COLOR[num < consumeNum ? 'SHORT' : 'ENOUGH'])
      : costColor('ink', num >= consumeNum);
    m_tenMaxLabel.text = `/${consumeNum}`;
    mitemUtil.setItemIcon(itemId, m_tenIcon);
  }

  onUpdateBD(): void {
    const { m_recruitTipLabel, m_tenBtn, m_isBtnRecru } = this.guiComp;
    const isNovice = this.moduleData.type === RECRUIT_XS;
    const left = RecruitLogic.instance.noviceDrawsLeft;
    m_recruitTipLabel.visible = isNovice;
    m_recruitTipLabel.text = `新手卡池剩余次数:<color=#F59A23>${left}</color>`;
    // With 5 novice draws left, a draw of ten turns this page on while the next line still gives
    // 'yes'; only at 0 left does that one become 'no'.
    m_tenBtn.m_isAsh.selectedPage = yesNo(isNovice && this.draws > left);
    m_isBtnRecru.selectedPage = isNovice && !left ? 'no' : 'yes';
  }

  private onTouchSendChat(): void {
    // The server shares the latest draw, which would be the one still on its way.
    if (RecruitLogic.instance.isDrawPending) return;
    if (!UnlockLogic.instance.isUnlockByGlobalId(GLOBAL_ID.CHAT_UNLOCK))
      return mpopupUtil.toast(String(CommonCfg.getGlobalId(GLOBAL_ID.CHAT_UNLOCK)?.Value[2]));
    const { data, type } = this.moduleData;
    const shareId = type === RECRUIT_MX ? SHARE_ID.FAMOUS : SHARE_ID.PLAIN;
    const draw = { roleList: data.roleList, oValue: data.oValue ?? 0 };
    const { msg, shareInfoList } = ShareLogic.instance.shareRecruit(shareId, draw, ChatChannel.Local);
    mchatProto.publishChatReq(ChatChannel.Local, msg, shareInfoList);
    // Hides the chat button through the call below until `update` brings another draw, so each
    // draw is sent once from here.
    this.isShared = true;
    this.updateEuropean(true);
    mpopupUtil.toast(this.mLang.RECRUIT_COMPLETE);
  }

  private onTouchRecruit(): void {
    const { draws } = this;
    const { type, isScore } = this.moduleData;
    const logic = RecruitLogic.instance;
    if (logic.isDrawPending) return;
    if (isScore) return sendScoreDraw(type);
    this.isFullStaue = STAGE.NONE;
    if (type === RECRUIT_XS && logic.noviceDrawsLeft < draws) return mpopupUtil.toast(this.mLang.XIAKENUM);
    // RECRUIT_XK skips the check that opens the source panel and leaves a shortage to the
    // conversion inside `sendDraw`. The other pools send nothing when the player has too little.
    if (type === RECRUIT_XK || canPayDraw(type, draws)) sendDraw(type, draws);
  }

  /** Announces the heroes that were never seen, and shows them with what the draws gave besides. */
  private settle(): void {
    const logic = RecruitLogic.instance;
    const unseen = this.nodeArray.filter(card => !card.isSeen);
    // The goods are copied into the list here, before `clearItemData` empties their source.
    const list = [...logic.getNewHeroItems(unseen.map(card => card.hero)), ...logic.itemData.values()];
    announce(unseen);
    logic.clearItemData();
    muiUtil.showReward(list);
  }
}

function announce(cards: DrawnCard[]): void {
  const roleCfgId = cards.filter(card => card.isMarquee).map(card => card.hero.roleId);
  // No request goes out when none of the cards is meant for the marquee.
  if (roleCfgId.length) mrecruitProto.sendRecruitMarqueeReq({ roleCfgId });
}
