import { HtmlTextParser } from '#src/engine';
import {
  fClass,
  fSingle,
  FSingleBase,
  type JTimer,
  mmodule,
  mstring,
  mtime,
  mtrace,
  ONE_HOUR_MILLSECS,
  type OpenData,
  secondsUntil,
} from '#src/framework';
import { CommonCfg } from '#src/game/config/CommonCfg';
import { mcommonConst } from '#src/game/config/CommonConst';
import type { Row } from '#src/game/config/GameCfg';
import { GLOBAL_ID } from '#src/game/config/GlobalId';
import { ITEM_ID } from '#src/game/config/ItemId';
import type { ItemNum } from '#src/game/config/ItemNum';
import { ModuleName } from '#src/game/config/ModuleName';
import { FuncPreviewLogic } from '#src/game/features/guide/FuncPreviewLogic';
import { mguideProto } from '#src/game/features/guide/GuideProto';
import { RoleCfg } from '#src/game/features/knight/RoleCfg';
import { TreasurePavilionLogic } from '#src/game/features/treasure/TreasurePavilionLogic';
import { mlevelPriConst } from '#src/game/features/vip/LevelPrivilegeConst';
import { LevelPrivilegeLogic } from '#src/game/features/vip/LevelPrivilegeLogic';
import { msessionSteps } from '#src/game/net/SessionSteps';
import { lastTimes } from '#src/game/player/lastTimes';
import { muser } from '#src/game/player/UserData';
import { muiUtil } from '#src/game/shell/UIUtil';
import { mplayerUtil } from '#src/game/widgets/heroes/PlayerUtil';
import type {
  AnimalInfo,
  HangUpInfoSC,
  ItemListInfo,
  MeetAffairInfoSC,
  MeetClueInfo,
  StageRecordInfo,
  TravelInfoSC,
} from '#src/gen/messages';
import { TravelCfg } from './TravelCfg';
import { mtravelConst } from './TravelConst';
import { mtravelEvent } from './TravelEvent';
import { mtravelProto } from './TravelProto';
import {
  mtravelType,
  type PetPlayerModel,
  type PlayerModel,
  type TravelProgress,
  type TravelStageRewardEntry,
  type WalkerFigure,
} from './TravelType';

const { HANGUP_EXP, HANGUP_MONEY } = mlevelPriConst.LVEL_PRIVILEGE_TYPE;
const MINUTE = 60;
/** Until the meetings are requested again where no reply comes. */
const MEET_RETRY_MS = ONE_HOUR_MILLSECS;

/** A reconnect makes the logic anew, but the player has seen the title. */
let lastTitle = '';

/** Seconds of idle time from which the income is worth a word. */
const leastIdle = (): number => CommonCfg.getGlobalNumber(GLOBAL_ID.HANGUP_REWARD_TIME) * MINUTE;

const isUnread = ({ read }: MeetClueInfo): boolean => read === mtravelConst.ACROES_CLUE_READ_STATUS.NOT_READ;

/** The player's progress on the road, the idle income, chance meetings and stage rewards. */
@fSingle
@fClass('TravelLogic')
export class TravelLogic extends FSingleBase {
  /** `traveId` of the last progress record. */
  oldTravelId = 0;
  /** Set when the node, and with it the idle income, has changed; the travel screen clears it. */
  isShowRewardChange = false;
  /** The travel screen tells how the idle income has changed, or is about to. */
  isTellingRates = false;
  isShowBox = false;
  /** The chapter title that was shown last. */
  travelTitleBg = lastTitle;

  hangUpInfo: HangUpInfoSC | null = null;
  /** By how much the server's clock is ahead, in milliseconds. */
  private disTime = 0;
  /** The cap of the idle time; 0 until the privileges have set it. */
  rewardMaxSTime = 0;
  rewardMaxMsTime = 0;
  /** The next idle record decides whether the town offers what came in while the player was away. */
  isShowTravelTip = true;

  meetData: MeetAffairInfoSC | null = null;
  /** When the meetings are requested again. */
  private meetTime = 0;
  clueList: MeetClueInfo[] = [];

  isShowHeroReward = true;
  isShowItemReward = true;

  selfPlayerModel: PlayerModel | null = null;
  /** By the pet's uuid. */
  readonly petMap = new Map<string, PetPlayerModel>();

  private record: TravelInfoSC & { sectionId?: number } = {
    traveId: 0,
    cmptMazeNode: [],
    rewardBoxList: [],
    lastTraveId: 0,
  };
  private isHasHangupReward = false;
  private readonly heroRewardMap = new Map<number, TravelStageRewardEntry<Row<'travel_reward_hero'>, boolean>>();
  private readonly itemRewardMap = new Map<number, TravelStageRewardEntry>();
  private loop: JTimer | null = null;
  private timeIndex = 0;
  /** Up to which minute of the idle time the income is known, or asked for. */
  incomeMinute = 0;

  static override get instance(): TravelLogic {
    return this.single();
  }

  /** At every login. */
  initData(): void {
    this.isShowTravelTip = true;
    this.isHasHangupReward = this.isShowBox = false;
    this.initTime();
  }

  initTime(): void {
    this.stopTimer();
    this.loop = this.timer.schedule(this, MINUTE, () => this.onMinute());
  }

  stopTimer(): void {
    this.loop?.stop();
    this.loop = null;
  }

  override dispose(): void {
    this.stopTimer();
    super.dispose();
  }

  private onMinute(): void {
    if (++this.timeIndex % mtravelConst.HANGUPINFO_TIME === 0) {
      lastTimes.note('LAST_HERE');
      mtravelProto.getHangUpInfo();
    }
    if (secondsUntil(this.meetTime)) return;
    this.meetTime = mtime.getTime() + MEET_RETRY_MS;
    mtravelProto.getMeetInfo();
  }

  // ---- the road ----

  /** `traveId` is the node to play next; with `lastTraveId` 1 it is the last node, and passed. */
  get mazeData(): TravelInfoSC & { sectionId?: number } {
    return this.record;
  }

  updateMazeData(info: TravelInfoSC): void {
    if (info.traveId !== this.record.traveId || info.lastTraveId !== this.record.lastTraveId)
      this.isShowRewardChange = true;
    this.record = {
      traveId: info.traveId,
      lastTraveId: info.lastTraveId,
      cmptMazeNode: [...info.cmptMazeNode],
      rewardBoxList: [...info.rewardBoxList],
      sectionId: TravelCfg.getTravelCfg(info.traveId)?.Section,
    };
    this.oldTravelId = info.traveId;
    this.dispatchEventWith(mtravelEvent.TRAVEL_EVENT_ID.UPDATE_TRAVEL_PROGREE);
  }

  updateMazeNodeData(roomId: number): void {
    const { cmptMazeNode } = this.record;
    if (!cmptMazeNode.includes(roomId)) cmptMazeNode.push(roomId);
  }

  removeBox(travelId: number): void {
    const { rewardBoxList } = this.record;
    const index = rewardBoxList.indexOf(travelId);
    if (index >= 0) rewardBoxList.splice(index, 1);
  }

  isRoadFinished(): boolean {
    return this.record.lastTraveId === 1;
  }

  /** Of the current node unless another is named. */
  getTravelProgress(node = 0): TravelProgress {
    const travelId = node || this.record.traveId;
    const section = node ? TravelCfg.getTravelCfg(node)?.Section : this.record.sectionId;
    const nodes = section === undefined ? null : TravelCfg.getTravelCfgSections(section);
    return {
      section,
      travelIndex: (nodes?.findIndex(row => row.TravelID === travelId) ?? -1) + 1,
      travelId,
      overTravelId: !node && this.isRoadFinished() ? travelId : travelId - 1,
    };
  }

  /** As "3-7". */
  getProgressText(node = 0): string {
    const { section, travelIndex } = this.getTravelProgress(node);
    return `${section}-${travelIndex}`;
  }

  /** The node to draw: that of a chapter box that waits, or else the current one. */
  getShowTravelId(): number {
    const { rewardBoxList, traveId } = this.record;
    if (rewardBoxList.length > 1) mtrace.error('should exist just one!!!', rewardBoxList);
    return rewardBoxList.at(-1) ?? traveId;
  }

  isAccordTravelWillLevel(): boolean {
    return muser.myData.attrInfo.level >= (TravelCfg.getTravelCfg(this.record.traveId)?.LevelRequire ?? 0);
  }

  showTravel(data: OpenData<'TravelMainViewModule'> = {}): void {
    if (FuncPreviewLogic.instance.hasUnlockPreview()) mguideProto.getGuidelistReq();
    muiUtil.showTransitionWillModule(ModuleName.TravelMainViewModule, data);
  }

  updateShowBox(flag: boolean): void {
    this.isShowBox = flag;
  }

  updateTravelTitleBg(name: string): void {
    this.travelTitleBg = lastTitle = name;
  }

  /** Whether to point at the back button; true once for each node that follows one marked `isReturn`. */
  isShowGuideBack(): boolean {
    const { traveId } = this.record;
    if (this.isShowBox || traveId <= 1 || TravelCfg.getTravelCfg(traveId - 1)?.isReturn !== 1) return false;
    const { localStorage: store, loginInfo } = muser.myData;
    const key = `${loginInfo.account}_travelId_${traveId}`;
    if (store?.getItem(key) === '1') return false;
    store?.setItem(key, '1');
    return true;
  }

  // ---- idle income ----

  updateRewardTime(hours: number): void {
    this.rewardMaxSTime = hours * 3600;
    this.rewardMaxMsTime = this.rewardMaxSTime * 1000;
  }

  updateHangUpInfo(info: HangUpInfoSC): void {
    for (const key of ['speedNumber', 'buyNumber', 'freeNumber'] as const) info[key] = Math.max(0, info[key]);
    this.hangUpInfo = info;
    this.disTime = info.currTime - Date.now();
    this.incomeMinute = Math.floor(this.getTimestampDisparity() / MINUTE);
  }

  updateSurplusSpeedUpNumber(count: number): void {
    if (this.hangUpInfo) this.hangUpInfo.speedNumber = Math.max(0, count);
  }

  setSurplusSpeedUpNumber(delta: number): void {
    this.updateSurplusSpeedUpNumber((this.hangUpInfo?.speedNumber ?? 0) + delta);
  }

  updateDiffTime(time: number): void {
    if (this.hangUpInfo) this.hangUpInfo.diffTime = time;
  }

  updateReward(list: ItemListInfo[]): void {
    const income = this.hangUpInfo?.HangUpList[0];
    if (income) income.itemList = list;
  }

  /** Decides, once after each login, whether the town offers what came in while the player was away. */
  checkAway(): void {
    if (!this.isShowTravelTip) return;
    this.isShowTravelTip = false;
    const away = (mtime.getTime() - lastTimes.get('LAST_HERE')) / 1000;
    this.timer.scheduleOnce(this, () => lastTimes.note('LAST_HERE'), 1); // the town waits for the first answers
    if (away >= leastIdle() && this.hasMuchIncome) this.setHasHangupReward(true);
  }

  /** Enough has come in to speak of. */
  get hasMuchIncome(): boolean {
    return this.getTimestampDisparity() >= leastIdle() && !!this.hangUpInfo?.HangUpList[0]?.itemList.length;
  }

  setHasHangupReward(flag: boolean): void {
    this.isHasHangupReward = flag;
  }
  getHasHangupReward(): boolean {
    return this.isHasHangupReward;
  }

  /** Seconds of idle time so far. `diffTime` is the server's time at which it reaches the cap. */
  getTimestampDisparity(diffTime = 0): number {
    const fullAt = diffTime || (this.hangUpInfo?.diffTime ?? 0);
    if (fullAt <= 0) return 0;
    const seconds = (Date.now() + this.disTime - (fullAt - this.rewardMaxMsTime)) / 1000;
    return Math.max(0, Math.min(seconds, this.rewardMaxSTime));
  }

  /** As "01:05:09/12:00:00". With `refresh`, each whole minute below the cap requests the record again. */
  getDisTimeText(refresh = false, diffTime = 0): string {
    if ((diffTime || (this.hangUpInfo?.diffTime ?? 0)) <= 0 || !this.rewardMaxSTime) return '';
    const seconds = this.getTimestampDisparity(diffTime);
    const minute = Math.floor(seconds / MINUTE);
    if (refresh && minute !== this.incomeMinute) {
      this.incomeMinute = minute;
      mtravelProto.getHangUpInfo();
    }
    return `${mtime.convertSec2HHMMSS(seconds)}/${mtime.convertSec2HHMMSS(this.rewardMaxSTime)}`;
  }

  checkTimestampIsMax(): boolean {
    return this.rewardMaxSTime > 0 && Math.floor(this.getTimestampDisparity()) === Math.floor(this.rewardMaxSTime);
  }

  /** The plain rates of a node that is passed, of the last one unless another is named; none before the first. */
  getHangUpRewardData(passed = this.getTravelProgress().overTravelId): Row<'afk_reward'> | null {
    return TravelCfg.getTravelReward()?.[passed] ?? null;
  }

  /** The same with what privileges and treasures add: prestige, experience and copper in a minute. */
  getIdleRates(passed?: number): ItemNum[] | null {
    const row = this.getHangUpRewardData(passed);
    if (!row) return null;
    const [exp, money] = [HANGUP_EXP, HANGUP_MONEY].map(type =>
      LevelPrivilegeLogic.instance.getValueFormFunctionId(type),
    ) as [number, number];
    const rate = ([itemId = 0, num = 0]: readonly number[], factor = 1) => ({ itemId, num: Math.floor(num * factor) });
    const copper = money * TreasurePavilionLogic.instance.getIncomeFactor(ITEM_ID.SILVER);
    return [rate(row.Reward1), rate(row.Reward2, exp), rate(row.Reward3, copper)];
  }

  // ---- chance meetings ----

  updateMeetInfo(info: MeetAffairInfoSC): void {
    info.meetAffairList = [...info.meetAffairList].sort((a, b) => b.type - a.type);
    this.meetData = info;
    const isDrawDue = info.manualTimes < info.manualMax;
    this.meetTime = isDrawDue ? Math.min(info.nextTime, info.manualAddTime) : info.nextTime;
  }

  removeMeet(uid: number): void {
    if (this.meetData) this.meetData.meetAffairList = this.meetData.meetAffairList.filter(meet => meet.uid !== uid);
  }

  updateMeetClue(clue: MeetClueInfo): void {
    const known = this.clueList.find(({ affairId }) => affairId === clue.affairId);
    if (known) known.read = clue.read;
    else this.clueList = [...this.clueList, clue];
  }

  showClueDialog(clue: MeetClueInfo): void {
    if (isUnread(clue)) mtravelProto.updateMeetClueState(clue.affairId);
    const affair = TravelCfg.getAffairCfg(clue.affairId);
    if (affair)
      mmodule.showGuiModule(ModuleName.MeetCommentModule, {
        showMask: false,
        emptyClose: true,
        dialogueID: affair.DialogueID,
      });
  }

  /** Some clue is unread. */
  clueDot(): boolean {
    return this.clueList.some(isUnread);
  }
  isReadDotFormMeet(): boolean {
    return this.clueDot();
  }

  /** A meeting can be drawn by hand. */
  manualTimesDot(): boolean {
    const { manualTimes = 0, meetAffairList = [] } = this.meetData ?? {};
    return manualTimes > 0 && meetAffairList.length < mtravelConst.MEET_LIST_MAX;
  }

  /** The dialogues as one text, a line for each of their lines. */
  static getAffairDialog(dialogueIds: readonly number[]): string {
    const { NARRATOR, CARTOOM, MAN_ROLE, GIRL_ROLE } = mcommonConst.DIALOG_ROLE_TYPE;
    const playerName = HtmlTextParser.escape(muser.myData.attrInfo.playerName);
    const nameOf = (speaker: number) => {
      if (speaker === MAN_ROLE) return playerName;
      return speaker === GIRL_ROLE
        ? CommonCfg.getGlobalId(GLOBAL_ID.USER_NAME_W)?.Value[0]
        : RoleCfg.getRole(speaker)?.RoleName;
    };
    const write = ({ RoleID: [speaker], DialogueDesc, Ergodicity }: Row<'affair_dialogue'>): string => {
      const name = speaker === NARRATOR || speaker === CARTOOM ? '' : `[${nameOf(speaker!)}]:`;
      const line = `${name}${DialogueDesc}\n`;
      return Ergodicity === 1 ? mstring.replaceString(line, playerName) : line;
    };
    return dialogueIds
      .flatMap(id => TravelCfg.getAffairDialogCfg(id) ?? [])
      .map(write)
      .join('');
  }

  // ---- stage rewards ----

  /** The records stand for all heroes claimed. */
  setTravelRewardHero(records: readonly StageRecordInfo[]): void {
    for (const config of TravelCfg.getTravelRewardHeroCfg() ?? [])
      this.heroRewardMap.set(config.TravelID, {
        config,
        state: records.some(({ travelId }) => travelId === config.TravelID),
      });
  }

  /** The first hero that is not claimed. */
  getTravelRewardHeroCfg(): Row<'travel_reward_hero'> | null {
    return TravelCfg.getTravelRewardHeroCfg()?.find(row => !this.heroRewardMap.get(row.TravelID)?.state) ?? null;
  }

  /** States only move forward, so the records may be just the new ones. */
  setTravelRewardItem(records: readonly StageRecordInfo[]): void {
    const { ZERO, ONE, TWO } = mtravelConst.TRAVEL_STAGE_REWARD_STATE;
    const { overTravelId } = this.getTravelProgress();
    for (const config of TravelCfg.getTravelRewardItemCfg() ?? []) {
      const entry: TravelStageRewardEntry = this.itemRewardMap.get(config.TravelID) ?? { config, state: ZERO };
      const record = records.findLast(({ travelId }) => travelId === config.TravelID);
      if (record) Object.assign(entry, { state: TWO, camp: record.camp });
      else if (overTravelId >= config.TravelID && entry.state !== TWO) entry.state = ONE;
      this.itemRewardMap.set(config.TravelID, entry);
    }
  }

  getAllTravelRewardItemArray(): TravelStageRewardEntry[] {
    return [...this.itemRewardMap.values()];
  }

  getTravelRewardItemByTravelId(travelId: number): TravelStageRewardEntry | undefined {
    return this.itemRewardMap.get(travelId);
  }

  /** The first reward whose node is not passed. */
  getTravelRewardItemNextCfg(): Row<'travel_reward_item'> | null {
    return (
      TravelCfg.getTravelRewardItemCfg()?.find(row => !this.getTravelRewardItemByTravelId(row.TravelID)?.state) ?? null
    );
  }

  checkTravelRewardItemRed(): boolean {
    return this.getAllTravelRewardItemArray().some(({ state }) => state === mtravelConst.TRAVEL_STAGE_REWARD_STATE.ONE);
  }

  // ---- the walkers of the idle scene ----

  initPlayerMode(node: WalkerFigure): void {
    this.selfPlayerModel = new mtravelType.PlayerModel(node, CommonCfg.getGlobalNumber(GLOBAL_ID.ROLE_SPEED));
    mplayerUtil.setPlayerAni(node.m_animation);
  }

  createPets(node: WalkerFigure, pet: AnimalInfo): void {
    this.petMap.set(
      pet.uuid,
      new mtravelType.PetPlayerModel(node, CommonCfg.getGlobalNumber(GLOBAL_ID.PET_SPEED), pet),
    );
  }

  /** Seconds of a walk. */
  getTimeFormDistance(distance: number): number {
    return distance / mtravelConst.PLAYER_MOVE_SPEED;
  }
}

msessionSteps.bind({ login: () => TravelLogic.instance.initData(), restart: () => void (lastTitle = '') });
