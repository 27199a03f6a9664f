/*
 * Runs the banquet screen: it passes messages about people and boxes on to `BanquetHall` and lets
 * a clock of one second drive quiz, boxes, drinking and contribution. Showing the screen sends a
 * request to join; `updateTextNum` then stores the progress, marks the player as seated, works out
 * the time windows and starts the clock. Handlers that need the stored progress do nothing before
 * that. Each tick compares the time with those windows and redraws the texts and stages. Hiding
 * clears the hall and sends the leave request.
 */
import {
  EventManager,
  fClass,
  FViewBinder,
  type JTimer,
  mapplicationEvent,
  mmodule,
  ModuleManager,
  mtime,
} from '#src/framework';
import { mbagUtil } from '#src/game/features/bag/BagUtil';
import { CommonCfg } from '#src/game/config/CommonCfg';
import { mcommonEvent } from '#src/game/config/CommonEvent';
import { GLOBAL_ID } from '#src/game/config/GlobalId';
import { ModuleName } from '#src/game/config/ModuleName';
import { LIMIT_WINDOW, mactivityConst } from '#src/game/features/activity/ActivityConst';
import { ActivityLimitCfg } from '#src/game/features/activity/ActivityLimitCfg';
import { ActivityLimitLogic } from '#src/game/features/activity/ActivityLimitLogic';
import { DayDataUpLogic } from '#src/game/shell/day/DayDataUpLogic';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import { yesNo } from '#src/game/widgets/yesNo';
import type { JuntoAlertUIGui } from '#src/gen/gui/Junto';
import type { GangPartyProgSC, Messages as M } from '#src/gen/messages';
import { NONE } from '../../JuntoConst';
import { mjuntoEvent } from '../../JuntoEvent';
import { JuntoLogic } from '../../JuntoLogic';
import { mjuntoProto } from '../../JuntoProto';
import { BanquetHall } from './BanquetHall';
import type { JuntoDinnerModule } from './JuntoDinnerModule';

const { DINNER } = mjuntoEvent;
const { JuntoAlertModule: ALERT, JuntoAnswerTipsModule: QUIZ_PANEL } = ModuleName;

/** Pages of `m_istextNode`. */
const STAGE = { QUIZ: '0', BOXES: '1', DRINKS: '2' } as const;
/** Rows of `activity_banquet`, and of `activity_limittext`. */
const CHILD = { QUIZ: 1, BOXES: 2 };
const HELP = { CONTRIBUTION: 2, BOXES: 3 };
const START_OFFSET = 350;
const FLOOR = 360;
/** On a screen no higher than this, the floor is only so deep. */
const LOW = { SCREEN: 1334, FLOOR: 200 };
/**
 * About once a frame at 60 frames a second.
 */
const SORT_SECONDS = 0.016;

/**
 * Negative once the time has passed.
 */
const secondsTo = (time: number): number => (time - mtime.getTime()) / 1000;
/** The clock ticks by seconds, so the last one counts as over. */
const isDue = (time: number, now = mtime.getTime()): boolean => time - now < 1000;
/**
 * Stricter than `isDue`: 400 ms before the time, that one is already true and this one still
 * false.
 */
const hasPassed = (time: number): boolean => secondsTo(time) <= 0;
/**
 * Past times show as zero, not as negative ones.
 */
const duration = (seconds: number): string => mtime.conversionTime(Math.max(0, seconds), mtime.ZMS);
const opensIn = (time: number): string => `${duration(secondsTo(time))}后开启`;
const globalValue = (id: number, index: number): string => String(CommonCfg.getGlobalId(id)?.Value[index] ?? '');

/**
 * Without a child the window is that of the whole activity. A missing one comes out as 0 and 0,
 * which counts as long past.
 */
function windowOf(childId?: number): [start: number, end: number] {
  const { ACTIVITY_LIMIT_201: id } = mactivityConst.ACTIVITY_LIMIT_ID;
  const times = ActivityLimitLogic.instance._getActivityTime(id, LIMIT_WINDOW.OPEN, !!childId, childId);
  return [times?.startStamp ?? 0, times?.endStamp ?? 0];
}

function showHelp(textId: number): void {
  // Each part between bars is one entry; a missing row gives an empty list.
  const contentArr = ActivityLimitCfg.getActivityLimitTextCfg(textId)?.Text.split('|') ?? [];
  mmodule.showGuiModule(ModuleName.CompHelperModule, { title: '提示', contentArr });
}

/** The banquet's clocks: quiz, boxes, drinking and contribution. */
@fClass('JuntoDinnerBinder')
export class JuntoDinnerBinder extends FViewBinder<JuntoDinnerModule> {
  /**
   * Made once with the views and emptied at each hide, so it serves every visit.
   */
  private hall!: BanquetHall;
  /** The stored progress, once it has arrived for this visit. */
  private party!: GangPartyProgSC & { progress: M['Progress'] };
  private _JTimer: JTimer | null = null;

  /**
   * These times are stamps in milliseconds, read anew with each progress message.
   */
  private openTime = 0;
  private onEndTime = 0;
  private answerStartTime = 0;
  private answerEndTime = 0;
  private boxesOpenTime = 0;
  private boxesEndTime = 0;
  /**
   * Infinity means that no such time is known, and `hasPassed` is false for it.
   */
  private boxDisapTime = Infinity;

  /** When the first question was asked. */
  private quizStart = 0;
  /**
   * 0 stands for none yet, so the first tick within the quiz always calls `ask`.
   */
  private askCurrNum = 0;
  /** The quiz panel has been opened during this question. */
  private isOpneAnswerModule = false;
  /** Contribution is collected when it falls due. */
  private GetContTime = false;
  private isBoxActivity = false;

  override initViews(): void {
    this.hall = new BanquetHall(this.guiComp.m_bg.m_mapCtx);
    JuntoLogic.instance.isCheakFirs = true;
  }

  override addEvents(): void {
    const { guiComp: gui, hall } = this;
    const junto = JuntoLogic.instance;
    this.listen(EventManager.instance, mapplicationEvent.ON_WIN_RESIZE, this.fitFloor);
    gui.m_node2.onClick(() => showHelp(HELP.CONTRIBUTION));
    gui.m_node3.onClick(this.onAnswer, this);
    gui.m_node4.onClick(() => showHelp(HELP.BOXES));
    this.jar.onClick(this.onBanggongSpeed, this);
    this.listen(junto, DINNER.GANG_PARTY, this.initPlayer);
    this.listen(junto, DINNER.UPDATA_PLAYER, ({ player }) => hall.onUpdataPlayer(player));
    this.listen(junto, DINNER.DELETE_PLAYE, ({ player }) => hall.onDeletePlaye(player));
    this.listen(junto, DINNER.ONUPDATE_PLAYER, ({ player }) => hall.onUpdatePlayerPersona(player));
    this.listen(junto, DINNER.UPDATA_DINNER, this.updateTextNum);
    this.listen(junto, DINNER.LAUNCH_BOX, this.onLaunchBox);
    this.listen(junto, DINNER.UPDATE_BOX, this.onUpdateBox);
    this.listen(junto, DINNER.UPDATE_BANGGONG, this.onUpdateBanggong);
    this.listen(junto, DINNER.DINNER_SPEED, this.onDinnerSpeed);
    this.listen(junto, mjuntoEvent.JUYI_EVENT.DRIVE_OUT_PLAYER, this.onMemberExpelled);
    // Last night's seat is no seat at the next banquet.
    this.listen(DayDataUpLogic.instance, mcommonEvent.DAY_DATA_REFRESH, () => this.module.hide());
  }

  override beforeShow(): void {
    // Done before the screen is seen, so that nothing of the last visit shows until new progress
    // arrives.
    this.clearDate();
  }

  override onShow(): void {
    this.scrollMapCenter();
    mjuntoProto.onGoGangPartyRep();
    // Figures change their depth as they walk, so one sorting on arrival would not be enough.
    this.module.timer.schedule(this, SORT_SECONDS, () => this.module.isActive() && this.hall.onUpdatePlayZidx());
  }

  override onHide(): void {
    this.isOpneAnswerModule = false;
    this.hall.clear();
    mjuntoProto.onLeaveRep();
  }

  override onDispose(): void {
    this.hall.clear();
  }

  /** The screen is kept, and may last have shown yesterday's banquet. */
  private clearDate(): void {
    const { m_istextNode, m_isSeated, m_textNode1 } = this.guiComp;
    this.GetContTime = this.isBoxActivity = false;
    this.askCurrNum = 0;
    this.showJar(false);
    // Also holds back the handlers that read `party`, until `updateTextNum` sets 'yes'.
    m_isSeated.selectedPage = 'no';
    m_istextNode.selectedPage = STAGE.QUIZ;
    m_textNode1.visible = true;
  }

  private scrollMapCenter(): void {
    this.guiComp.m_bg.scrollPane?.setPosX(START_OFFSET, true);
    this.fitFloor();
  }

  /** The panel below covers the front of the floor on low screens. */
  private fitFloor(): void {
    const { m_playerView, m_moveVew } = this.guiComp.m_bg.m_mapCtx;
    // Both get the same height, as places are drawn in one and used in the other. A screen of 1334
    // gets 200, one of 1335 gets 360.
    m_playerView.height = m_moveVew.height = this.guiComp.height <= LOW.SCREEN ? LOW.FLOOR : FLOOR;
  }

  private get jar() {
    return this.guiComp.m_bg.m_mapCtx.m_jinjiu;
  }
  private showJar(isThere: boolean): void {
    this.jar.visible = isThere;
    this.guiComp.m_lblHint.text = isThere ? '点地毯走动，点酒坛添酒，点箱子去开' : '点地毯走动';
  }
  /**
   * The page itself is the flag; no second one has to be kept in step.
   */
  private get isSeated(): boolean {
    return this.guiComp.m_isSeated.selectedPage === 'yes';
  }

  private initPlayer(): void {
    // True spreads the others over the floor, instead of heaping them in the middle.
    for (const player of JuntoLogic.instance.banquet.DinnerPlayerList) this.hall.onUpdataPlayer(player, true);
  }

  private onMemberExpelled(): void {
    // Still having a junto means that somebody else was expelled.
    if (JuntoLogic.instance.getMyJuntoInfo()) return;
    mmodule.hideModule(QUIZ_PANEL);
    mmodule.hideModule(ALERT);
  }

  // ---- the progress and the clock ----

  private updateTextNum(message: GangPartyProgSC): void {
    const { progress, boxEndTime } = message;
    // A message without progress leaves everything as it is, the seat included.
    if (!progress) return;
    // The message object itself becomes `party`, not a copy of it.
    this.party = Object.assign(message, { progress });
    this.guiComp.m_isSeated.selectedPage = 'yes';
    // A missing or zero time keeps the one known before.
    this.boxDisapTime = boxEndTime || this.boxDisapTime;
    // Must run first: it sets `quizStart` to the planned start, which the next step corrects, and
    // that step needs the quiz window.
    this.upsetDataTime();
    const { askCurrNum = NONE, nextQuesTime = NONE } = progress;
    // Reckons back from the time left. With 20 seconds a question, the third being asked and 5000
    // ms to go, the quiz began 55 seconds ago (5 - 3 × 20).
    if (askCurrNum !== NONE && nextQuesTime > 0)
      this.quizStart = mtime.getTime() + nextQuesTime - 1000 * askCurrNum * this.questionSeconds;
    this.setTextNum();
    if (this.isBoxActivity) {
      this.drawWave(progress.boxCurrNum);
      // Has to follow `setTextNum`, which may just have turned to the boxes page.
      if (progress.boxBatchCurrNum === NONE) this.guiComp.m_istextNode.selectedPage = STAGE.DRINKS;
      this.hall.initBox(progress.boxList);
    }
  }

  private upsetDataTime(): void {
    [this.openTime, this.onEndTime] = windowOf();
    [this.answerStartTime, this.answerEndTime] = windowOf(CHILD.QUIZ);
    [this.boxesOpenTime, this.boxesEndTime] = windowOf(CHILD.BOXES);
    // Assumes a start on time, until the progress says otherwise.
    this.quizStart = this.answerStartTime;
    if (hasPassed(this.boxesOpenTime) && !hasPassed(this.boxesEndTime)) this.isBoxActivity = true;
  }

  /** Draws everything, and starts the clock anew. */
  private setTextNum(): void {
    const { m_node3, m_text5, m_istextNode } = this.guiComp;
    // The tick below shows it again if the quiz is running.
    m_node3.visible = false;
    this.drawRate();
    if (!this.isBoxActivity) m_text5.text = '【天降宝箱倒计时】';
    if (isDue(this.boxesOpenTime)) m_istextNode.selectedPage = STAGE.BOXES;
    // Set before the tick, so that contribution already due is collected at once.
    this.GetContTime = true;
    // Without this, every progress message would add another clock.
    this._JTimer?.stop();
    this._JTimer = this.module.timer.schedule(this, 1, () => this.tick());
    // The timer is stored by now, as this very tick may have to stop it when the banquet is over.
    this.tick();
  }

  private tick(): void {
    this.updataAnswerTime();
    this.updataboxSignTime();
    this.updataDrinkTime();
    // Comes after the step that may stop the clock, so the last tick still collects.
    this.onBanggong();
  }

  private updataDrinkTime(): void {
    const { m_huiyiNode, m_textNode1, m_text2, m_endTime } = this.guiComp;
    const [hasBegun, isOver] = [isDue(this.openTime), isDue(this.onEndTime)];
    m_huiyiNode.visible = !isOver;
    // The jar can be tapped only between beginning and end.
    this.showJar(hasBegun && !isOver);
    if (isOver) {
      m_text2.text = '今晚的席散了';
      m_textNode1.visible = this.isBoxActivity = false;
      // Nothing counts down any more; a new progress message would start the clock again.
      this._JTimer?.stop();
      mmodule.hideModule(ALERT); // no more wine
    } else
      m_endTime.text = `会饮活动${hasBegun ? `${duration(secondsTo(this.onEndTime))}后结束` : opensIn(this.openTime)}`;
  }

  // ---- the quiz ----

  private get questionSeconds(): number {
    // Shares the quiz window out evenly: 200 seconds and 10 questions give 20 each.
    return (this.answerEndTime - this.answerStartTime) / 1000 / this.party.qaaList.length;
  }
  private updataAnswerTime(): void {
    const { m_text3, m_text4, m_node3 } = this.guiComp;
    m_text3.text = '答题倒计时';
    // `hasPassed` lets the last question run its full time, whereas the start counts up to a
    // second early.
    if (hasPassed(this.answerEndTime)) {
      mmodule.hideModule(QUIZ_PANEL);
      this.endQuiz();
    } else if (!isDue(this.answerStartTime)) m_text4.text = opensIn(this.answerStartTime);
    else {
      const { progress, qaaList } = this.party;
      // 55 seconds after the start, at 20 a question, floor(2.75) + 1 gives the third.
      const asked = Math.floor(-secondsTo(this.quizStart) / this.questionSeconds) + 1;
      // In the early second before the start `asked` is 0, and late in the quiz it can exceed the
      // list; both are brought into range.
      const number = Math.min(Math.max(asked, 1), qaaList.length);
      const next = this.quizStart + 1000 * number * this.questionSeconds;
      m_node3.visible = true;
      m_text3.text = `答题进度${number}/${qaaList.length}`;
      m_text4.text = `下一道题倒计时:${duration(secondsTo(next))}`;
      // The number is stored in the progress before `ask` sends its event, so listeners find it
      // there.
      if (number !== this.askCurrNum) this.ask((progress.askCurrNum = number));
      // Opens the panel by itself once a question; if the player closes it, it stays closed until
      // the next.
      if (!this.isOpneAnswerModule && !mmodule.isModuleOpened(QUIZ_PANEL)) this.onAnswer();
    }
  }

  private ask(number: number): void {
    this.askCurrNum = number;
    // An open panel turns the page on the event below; a closed one is to be opened again by the
    // tick.
    if (!mmodule.isModuleOpened(QUIZ_PANEL)) this.isOpneAnswerModule = false;
    JuntoLogic.instance.dispatchEventWith(DINNER.TOPIC_REFRESH, number);
  }

  private endQuiz(): void {
    const { m_node3, m_istextNode } = this.guiComp;
    m_node3.visible = false;
    // Called at every tick after the quiz, so it leaves the page alone once that has moved on to
    // the drinks.
    if (m_istextNode.selectedPage === STAGE.QUIZ) m_istextNode.selectedPage = STAGE.BOXES;
  }

  private onAnswer(): void {
    // While the screen is hidden the flag stays unset, so a later tick tries again.
    if (!this.module.isActive()) return;
    this.isOpneAnswerModule = true;
    mmodule.showGuiModule(QUIZ_PANEL);
  }

  // ---- the boxes ----

  private updataboxSignTime(): void {
    const { m_istextNode, m_text6 } = this.guiComp;
    // Either time ends the boxes, whichever comes first. While they run, the clock leaves
    // `m_text6` to `drawWave`.
    if (isDue(this.boxesEndTime) || hasPassed(this.boxDisapTime)) m_istextNode.selectedPage = STAGE.DRINKS;
    else if (isDue(this.boxesOpenTime)) this.isBoxActivity = true;
    else m_text6.text = opensIn(this.boxesOpenTime);
  }

  private onLaunchBox({ boxList, boxBatchCurrNum = 0 }: M['LaunchBoxSC']): void {
    // An empty wave is passed over, and the boxes already there stay.
    if (!this.isSeated || !boxList.length) return;
    const boxNumMax = ActivityLimitCfg.getActivityBoxbatchCfg(boxBatchCurrNum)?.Num;
    // The total comes from the table of waves, as the message brings only the list. It must be
    // stored before `drawWave` reads it.
    Object.assign(this.party.progress, { boxBatchCurrNum, boxNumMax });
    this.drawWave(boxList.length);
    this.hall.initBox(boxList);
  }

  private onUpdateBox(message: M['UpdateBoxSC']): void {
    // The count is redrawn only if the box was on the floor, so late news of an earlier wave
    // changes nothing.
    if (this.hall.updataDeleBox(message)) this.drawWave(message.boxCurrNum);
  }

  private drawWave(count = 0): void {
    const { boxBatchCurrNum = 0, boxBatchNumMax = 0, boxNumMax = 0 } = this.party.progress;
    this.guiComp.m_text5.text = '[天降宝箱]';
    // In the second of five waves, with 3 of 8 boxes left, it ends in 2/5 and 3/8.
    this.guiComp.m_text6.text = `第${boxBatchCurrNum}/${boxBatchNumMax}波 ${count}/${boxNumMax}`;
  }

  // ---- contribution ----

  /** A minute. */
  private get BanggongNum(): number {
    // The basic rate plus what the wine has added, which `drawRate` shows apart.
    return this.party.addContEff + this.party.addContNum;
  }

  private drawRate(): void {
    const { addContEff, addContNum } = this.party;
    this.guiComp.m_text2.text = `${addContEff}<color=#d23e03>+${addContNum}</color>贡献/分钟`;
  }

  private onBanggong(): void {
    // What fell due before the end is still paid after it.
    const now = Math.min(mtime.getTime(), this.onEndTime);
    if (!this.GetContTime || !isDue(this.party.nextGetContTime, now)) return;
    // Cleared before the request, or each tick until the reply would ask and toast again.
    this.GetContTime = false;
    const minutes = Number(globalValue(GLOBAL_ID.CLUBBANTIME, 0)) / 60;
    // Rounded down: 90 seconds at 5 a minute make 7. The figure is only for the toast; the request
    // carries no amount.
    mpopupUtil.toast(`恭喜获得${Math.floor(minutes * this.BanggongNum)}帮贡`);
    mjuntoProto.onDinnerBanggongRep();
  }

  private onUpdateBanggong({ nextGetContTime }: M['AddContributeSC']): void {
    if (!this.isSeated) return;
    this.party.nextGetContTime = nextGetContTime;
    // If the new time is due as well, the call below collects again, and so on until it has caught
    // up.
    this.GetContTime = true;
    this.onBanggong(); // the clock stands still after the end
  }

  /**
   * Worked out at each reading, so that text and cap follow the present rate. A rate equal to the
   * cap counts as capped.
   */
  private get speedOffer(): { msg: string; isCapped: boolean } {
    const cap = Number(globalValue(GLOBAL_ID.JUNTO_BONUSLIMIT, 1));
    const rate = `当前帮贡获取速度: <outline width=2 color=#1e0e32><color=#beaae6>${this.BanggongNum}点/分钟</c></outline>(上限${cap})`;
    return { msg: globalValue(GLOBAL_ID.JUNTO_BONUSBONUS, 2) + rate, isCapped: this.BanggongNum >= cap };
  }

  private onBanggongSpeed(): void {
    // Item and number are joined by an underscore: '12_3' would be 3 of item 12.
    const [itmeid, itmeNum] = globalValue(GLOBAL_ID.JUNTO_BONUSBONUS, 0).split('_');
    const cost = [Number(itmeid), Number(itmeNum)];
    mmodule.showGuiModule(ALERT, {
      msg: this.speedOffer.msg,
      isItmeBool: true,
      itmeid,
      itmeNum,
      // The cap is looked up when the player agrees, not when the alert opens. If it has been
      // reached meanwhile, the cost is an empty list.
      yesFunc: () => mbagUtil.pay(this.speedOffer.isCapped ? [] : cost, mjuntoProto.onDinnerSpeedReq),
      showCallback: () => this.drawSpeedAlert(),
    });
  }

  private onDinnerSpeed({ addContNum }: M['SpeedUpAddContributeSC']): void {
    if (!this.isSeated) return;
    // The message brings the new total of the addition, so it replaces the old one.
    this.party.addContNum = addContNum;
    this.drawRate();
    this.drawSpeedAlert();
  }

  private drawSpeedAlert(): void {
    // A speed message can arrive with the alert closed, and then there is no window to redraw.
    if (!mmodule.isModuleOpened(ALERT)) return;
    const alert = ModuleManager.instance.getModule(ALERT)!.guiComp as JuntoAlertUIGui;
    const { msg, isCapped } = this.speedOffer;
    alert.m_richCtx.text = msg;
    alert.m_btnYes.m_isAsh.selectedPage = yesNo(isCapped);
  }
}
