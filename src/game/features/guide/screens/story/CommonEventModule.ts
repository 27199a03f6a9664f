/*
 * Runs a story event as a walk through dialogue lines, where each line's option types say what
 * happens next: another line, a box, a price, a fight, a new name or the end. `updateView` shows a
 * line, taps lead to `setOptionParam`, which carries out an option, and `nextEvent` moves to the
 * following line. Panels and fights report back through one shared event, which `onUpdateEvent`
 * interprets by `nCurEvtType`. Sending is guarded by `canSend` and `bCanNext`, and closing goes
 * through `hideView`, which waits for pending answers.
 */
import { HtmlTextParser } from '#src/engine';
import { EventManager, fClass, mevent, mmodule, mstring, mtrace } from '#src/framework';
import { CommonCfg } from '#src/game/config/CommonCfg';
import { mcommonConst } from '#src/game/config/CommonConst';
import type { Row } from '#src/game/config/GameCfg';
import { ModuleName } from '#src/game/config/ModuleName';
import { mnewNameConst } from '#src/game/features/profile/NewNameConst';
import { TravelCfg } from '#src/game/features/travel/TravelCfg';
import { mtravelEvent } from '#src/game/features/travel/TravelEvent';
import { GameProxy } from '#src/game/net/GameProxy';
import { muser } from '#src/game/player/UserData';
import { mthinkUtil } from '#src/game/shell/analytics/ThinkUtil';
import { CompPanelUIBase, type PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { ComEventChatUIGui } from '#src/gen/gui/Prop';
import {
  type CommonEventOpenData,
  MAZE_OPTION_TYPE,
  MAZE_STATE,
  type OptionIndex,
  OPTIONS,
} from '../../CommonEventConst';
import { CommonEventLogic } from '../../CommonEventLogic';
import { mcommonType } from '../../CommonType';
import { DialogueBinder } from './DialogueBinder';
import { startEventFight } from './startEventFight';

type Line = Row<'affair_dialogue'>;

const { NEXT_CHAT, BOX_EVENT, CONSUME, EVENT_END, BATTLE, CLOSE, REWACR, CHANGE_NAME, BATTLE_NOT_UI, MAZE_MERCHANT } =
  MAZE_OPTION_TYPE;
const { SHOW_MAZE_REWAVE } = mtravelEvent.TRAVEL_EVENT_ID;
/** Options of these types are not sent when they are taken. */
const UNSENT: readonly number[] = [NEXT_CHAT, CHANGE_NAME, BATTLE, CLOSE];
const ANIMATED_CARTOON = 1;

/** Plays a story event line by line. Its binder draws the lines; what follows each is decided here. */
@fClass('CommonEventModule')
export class CommonEventModule extends CompPanelUIBase<ComEventChatUIGui, CommonEventOpenData> {
  override guiCls = ComEventChatUIGui;
  override binderCls = DialogueBinder;
  override defData: PanelOptions = { bgAlpha: 0.001, noHideAni: true };

  private lines: readonly Line[] = [];
  private currentData: Line | null = null;
  /**
   * The option type being carried out. It tells `onUpdateEvent` what an incoming event is the
   * answer to, and goes along with what is sent.
   */
  private nCurEvtType: number = NEXT_CHAT;
  /** The option by which the current line was reached. */
  private currentOption: OptionIndex = 1;
  /** False while the line offers options. */
  private bCanNext = true;
  /** The next dispatch closes the screen. */
  private bStop = false;
  /** Every send clears it. */
  private canSend = false;
  /** The line that the server chose, for the next move. */
  private battleOption = 0;
  /**
   * Reported when the screen closes. `leaveUnfinished` changes it to an error.
   */
  private mazeStatus: number = MAZE_STATE.COMPLETE;
  /** From the start of the event until its close has been reported. */
  private isPlaying = false;
  /** A fight was begun here, and its end not told yet. */
  private isFightOpen = false;
  private lastTouch = 0;

  protected override addEvents(): void {
    const { m_bg, m_chatItem } = this.guiComp;
    m_bg.onClick(() => this.onTouchToNext());
    for (const n of OPTIONS) m_chatItem[`m_option${n}`].onClick(() => this.onClickOption(n));
  }

  protected override addLogicEvents(): void {
    this.listen(EventManager.instance, SHOW_MAZE_REWAVE, this.onUpdateEvent);
  }

  protected override beforeShow(): void {
    super.beforeShow();
    const { affairID, isShowReward = true, sendCallback, eventEndCallback, allEndCallback } = this.moduleData;
    this.currentOption = 1;
    this.battleOption = 0;
    this.bCanNext = this.isPlaying = true;
    this.bStop = this.canSend = this.isFightOpen = false;
    this.mazeStatus = MAZE_STATE.COMPLETE;
    // Has to precede the first line, since drawing it may already send something through these
    // callbacks.
    CommonEventLogic.instance.initEventData(isShowReward, sendCallback, eventEndCallback, allEndCallback);

    const affair = TravelCfg.getAffairCfg(affairID);
    this.lines = (affair && TravelCfg.getAffairDialogCfg(affair.DialogueID)) || [];
    this.currentData = this.lines[0] ?? null;
    if (!this.currentData) {
      mtrace.error('找不到事件基础配置 affairID == ', affairID);
      return this.leaveUnfinished();
    }
    this.nCurEvtType = this.currentData.OptionType1;
    // Two kinds of event have no dialogue: a reward is sent and closed at once, and a fight
    // without a screen starts directly.
    if (this.nCurEvtType === REWACR) this.setOptionParam(1);
    else if (this.nCurEvtType === BATTLE_NOT_UI) {
      this.hideView();
      this.startBattle(1);
    } else this.updateView();
  }

  private updateView(): void {
    const line = this.currentData!;
    const options = OPTIONS.map(n => line[`Option${n}`]).filter(Boolean);
    this.bCanNext = !options.length;
    // A line without options is sent as it appears, unless its type is one of the unsent. With
    // options, `sendData` holds back until the player has chosen.
    if (this.bCanNext && !UNSENT.includes(line.OptionType1)) this.canSend = true;
    this.sendData();
    const { DialogueDesc, Ergodicity, RoleID } = line;
    const text = Ergodicity === 1 ? mstring.replaceString(DialogueDesc, playerNameAsText()) : DialogueDesc;
    this.binder!.showLine(line, text, options);
    // The closing of the picture or animation moves the dialogue on, in place of a tap.
    if (RoleID[0] === mcommonConst.DIALOG_ROLE_TYPE.CARTOOM) this.showAni(RoleID[1]!);
  }

  // ---- taps ----

  private onTouchToNext(): void {
    // The first tap completes a line that is still being written; it takes another to go on.
    if (this.binder!.isShowLabelAni) return this.binder!.showWholeLine();
    const now = Date.now();
    // The absolute value keeps taps working when the device's clock is set back: a plain
    // difference would be negative and count as too fast.
    if (Math.abs(now - this.lastTouch) < mcommonType.CLICK_TIME) return mtrace.log('点击太快了，老铁');
    this.lastTouch = now;
    if (this.bCanNext) this.setOptionParam(1);
  }

  private onClickOption(n: OptionIndex): void {
    // The options of a price stay until it is answered.
    if (this.nCurEvtType === CONSUME && GameProxy.instance.isWaiting) return;
    // The progress bar of a price comes after the payment, in `updateConsumeResult`.
    const bar = this.nCurEvtType === CONSUME ? [] : this.currentData![`ProgressBar${n}`];
    this.afterProgress(bar, () => this.onTouchOptionBtn(n));
  }

  private onTouchOptionBtn(n: OptionIndex): void {
    const line = this.currentData!;
    const type = line[`OptionType${n}`];
    const param = String(line[`OptionParam${n}`]);
    // The choice is made. Without this, `nextEvent` and `sendData` would both return early.
    this.bCanNext = true;
    if (!UNSENT.includes(type)) this.canSend = true;
    this.nCurEvtType = type;
    // A fight is reported later with its outcome, in `updateBattleNetData`.
    if (type === BATTLE) return this.startBattle(n);
    if (type !== CONSUME) this.binder!.showOptions(0);
    this.reportChoice(param);
    this.setOptionParam(n);
    // Sends only what has not gone out yet. A price was already sent by `sendNow`, which cleared
    // `canSend`; a box is sent here.
    this.sendData(n, param);
  }

  // ---- going on ----

  /** Does what option n of the current line says. */
  private setOptionParam(n: OptionIndex = 1): void {
    // Callbacks of other panels can arrive after the event was closed.
    if (!this.currentData || !this.isPlaying) return;
    if (this.bStop) return this.hideView();
    const type = (this.nCurEvtType = this.currentData[`OptionType${n}`]);
    // Takes effect on the next call. A box sets it and shows its panel; when the opened box
    // reports back, this method runs again and closes the screen. After `EVENT_END` the following
    // line is still shown, and the tap after it closes.
    this.bStop = type === BOX_EVENT || type === EVENT_END || type === CHANGE_NAME;
    switch (type) {
      case NEXT_CHAT:
      case EVENT_END:
        return this.nextEvent(n);
      case BOX_EVENT:
        return this.showBox();
      case CONSUME:
        return this.sendNow(n);
      case BATTLE:
        return this.onClickOption(n);
      case CLOSE:
        return this.leaveUnfinished();
      case REWACR:
        this.sendNow(1);
        return this.hideView();
      case CHANGE_NAME:
        return this.showChangeName();
      case MAZE_MERCHANT:
        return this.hideView();
    }
  }

  private nextEvent(n: OptionIndex = 1): void {
    const from = this.currentData!;
    if (!this.bCanNext) return;
    // The server's line outranks the table's and serves once; 0 means that it named none. A
    // parameter such as '0,12,15' is no number, so without the server's choice no line is found
    // and the event ends unfinished.
    const next = this.battleOption || Number(from[`OptionParam${n}`]);
    this.battleOption = 0;
    // A line that names itself is the last.
    if (OPTIONS.some(i => namesItself(from, i))) return this.hideView();
    const line = this.lines.find(one => one.DialogueOrder === next);
    if (!line) {
      mtrace.error('数据异常 事件id == ', this.moduleData.affairID);
      return this.leaveUnfinished();
    }
    this.currentOption = n;
    this.currentData = line;
    this.updateView();
    this.nCurEvtType = line[`OptionType${n}`];
    // A last line without text is carried out at once, rather than showing an empty bubble until a
    // tap.
    if (namesItself(line, 1) && !line.DialogueDesc) this.setOptionParam(1);
  }

  /** A box was opened, a payment answered, or the battle screen left. */
  private onUpdateEvent(): void {
    this.battleOption = CommonEventLogic.instance.eventData?.nextDlg ?? 0;
    if (this.nCurEvtType === BOX_EVENT) this.setOptionParam(1);
    else if (this.nCurEvtType === BATTLE) this.updateBattleNetData();
    else if (this.nCurEvtType === BATTLE_NOT_UI) this.hideView();
    else if (this.nCurEvtType === CONSUME) this.updateConsumeResult();
  }

  private updateConsumeResult(): void {
    const isPaid = this.outcome(1) === String(this.battleOption);
    this.afterProgress(isPaid ? this.currentData![`ProgressBar${this.currentOption}`] : [], () => this.nextEvent(1));
  }

  /** The result screen also leads to the heroes, without a word to whoever had the fight. */
  override onBeVisible(): void {
    super.onBeVisible();
    // The flags are read when the timer fires, not now. If the fight has reported its end by then,
    // `isFightOpen` is cleared and the event is not handled twice.
    this.timer.scheduleOnce(this, () => void (this.isFightOpen && this.isPlaying && this.onUpdateEvent()));
  }

  private updateBattleNetData(): void {
    this.isFightOpen = false;
    const fight = CommonEventLogic.instance.battleResultData;
    if (!fight) return this.hideView();
    const next = this.outcome(fight.result.result);
    this.reportChoice(next);
    // An outcome that leads back to the same line means that the event is not over, so it closes
    // as unfinished.
    if (next === String(this.currentData!.DialogueOrder)) this.leaveUnfinished();
    else this.nextEvent(1);
  }

  /** The line that the table names for success (1) or failure (2). */
  private outcome(index: number): string {
    // The parts are counted from 0: for '0,12,15' index 1 gives '12' and index 2 gives '15'. A
    // missing part gives an empty string.
    return String(this.currentData![`OptionParam${this.currentOption}`]).split(',')[index] ?? '';
  }

  // ---- sending ----

  private sendNow(n: OptionIndex, para?: string): void {
    // Opens both guards of `sendData`, so this sends whatever state the line was in.
    this.canSend = this.bCanNext = true;
    this.sendData(n, para);
  }

  private sendData(n: OptionIndex = 1, para = ''): void {
    if (!this.canSend || !this.bCanNext) return;
    CommonEventLogic.instance.updateEventType(this.nCurEvtType);
    this.sendToServerParam(n, para);
  }

  private sendToServerParam(option: OptionIndex, para: string): void {
    this.canSend = false;
    const req = { dlgId: this.currentData!.DialogueOrder, option, para };
    CommonEventLogic.instance.eventData?.sendCallback?.(req, this.nCurEvtType);
  }

  private reportChoice(select: string): void {
    const { fromType = 0, mainNode = '', subNode = '', mazeId = '' } = this.moduleData;
    mthinkUtil.eventSelect({
      stage_type: mcommonConst.EVT_FROM_TYPE_NAME[fromType] ?? '',
      select,
      stage_node: String(mainNode),
      stage_subNode: String(subNode),
      cell_id: String(mazeId),
    });
  }

  // ---- panels over the dialogue ----

  private afterProgress([time, titleId]: readonly number[], then: () => void): void {
    // An empty list or a row without a time or title goes on at once. Otherwise `then` waits for
    // the panel to close, and is dropped if the event has ended meanwhile.
    if (!time || !titleId) return then();
    const closeCallback = () => this.isPlaying && then();
    mmodule.showGuiModule(ModuleName.CompEventProgressModule, { time, titleId, closeCallback });
  }

  private startBattle(n: OptionIndex = 1): void {
    this.isFightOpen = true;
    // Handed to the fight as a callback that bypasses the guards, since `BATTLE` is among the
    // types not sent on choice.
    const send = () => this.sendToServerParam(n, '');
    startEventFight(this.moduleData, this.currentData!, send, () => mevent.dispatchFEventWith(SHOW_MAZE_REWAVE));
  }

  private showBox(): void {
    const { mazeId } = this.moduleData;
    // Outside a maze there is no icon, and the box panel falls back to its silver picture.
    const imgName = mazeId ? TravelCfg.getMazeTravelCfg(mazeId)?.BoxIcon : undefined;
    mmodule.showGuiModule(ModuleName.BoxGameModule, { imgName, randomOneGold: true });
  }

  /** Whichever option asked for the name, the first one carries it. */
  private showChangeName(): void {
    mmodule.showGuiModule(ModuleName.NewNameModule, {
      newNameModuleType: mnewNameConst.NEW_NAME_TYPE.TRAVEL_EVENT,
      sendData: name => this.sendNow(1, name),
      // Calls `nextEvent` directly, because `bStop` is already set and `setOptionParam` would
      // close the screen before the next line.
      completeCallback: () => this.nextEvent(1),
    });
  }

  private showAni(cartoonID: number): void {
    const closeCallback = () => this.setOptionParam(1);
    if (CommonCfg.getCartoon(cartoonID)?.CartoonType !== ANIMATED_CARTOON)
      return mmodule.showGuiModule(ModuleName.CartoonModule, { cartoonID, closeCallback });
    mmodule.showGuiModule(ModuleName.AnimationModule, {
      type: mcommonConst.ANIMATION_TYPE.SPINE,
      aniPath: 'Event/yinwo/yinwo',
      aniName: 'animation',
      // A tap that reached the dialogue would move it on a second time.
      opaque: true,
      closeCallback,
    });
  }

  // ---- closing ----

  private leaveUnfinished(): void {
    // Set before hiding, since `onHide` reports it.
    this.mazeStatus = MAZE_STATE.ERROR;
    this.hideView();
  }

  /** Only once the last step has its answer: until then the feature would offer the event again. */
  private hideView(): void {
    this.bStop = true;
    // Tries again by timer until no answer is pending. `bStop` is set already, so a tap in the
    // meantime cannot move the dialogue on.
    if (GameProxy.instance.isWaiting) this.timer.scheduleOnce(this, this.hideView);
    else if (this.isShow()) this.hide();
  }

  protected override onHide(): void {
    const { isPlaying } = this;
    // Cleared before the base class closes the screen, so that late callbacks stop here and the
    // status is reported once per event.
    this.isPlaying = false;
    super.onHide();
    if (isPlaying) CommonEventLogic.instanceJustGet()?.updateEventClientStatus(this.mazeStatus);
  }
}

const namesItself = (line: Line, n: OptionIndex): boolean =>
  String(line[`OptionParam${n}`]) === String(line.DialogueOrder);

/**
 * The line is drawn as rich text, where markup characters in a name would be read as tags.
 */
const playerNameAsText = (): string => HtmlTextParser.escape(muser.myData.attrInfo.playerName);
