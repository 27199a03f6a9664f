import { fClass, fSingle, FSingleBase, type JTimer, type ModuleShowData, mtrace } from '#src/framework';
import type { HangUpInfoSC, MeetAffairInfoSC, MeetClueInfo, TravelInfoSC } from '#src/gen/messages';
import { CommonCfg } from '#src/game/config/CommonCfg';
import { GLOBAL_ID } from '#src/game/config/GlobalId';
import { ModuleName } from '#src/game/config/ModuleName';
import { FuncPreviewLogic } from '#src/game/features/guide/FuncPreviewLogic';
import { mguideProto } from '#src/game/features/guide/GuideProto';
import { msessionSteps } from '#src/game/net/SessionSteps';
import { muiUtil } from '#src/game/shell/UIUtil';
import { TravelCfg } from './TravelCfg';
import { mtravelConst } from './TravelConst';
import { mtravelEvent } from './TravelEvent';
import { mtravelProto } from './TravelProto';

const { UPDATE_TRAVEL_PROGREE, UPDATE_HANGUP_INFO, UPDATE_TRAVEL_REDDOT } = mtravelEvent.TRAVEL_EVENT_ID;
const MINUTE = 60;

/** How far the player is in the story, and what comes in meanwhile. */
@fSingle
@fClass('TravelLogic')
export class TravelLogic extends FSingleBase {
  /** As it last arrived. */
  oldTravelId = 0;
  mazeData: TravelInfoSC = { traveId: 0, cmptMazeNode: [], rewardBoxList: [], lastTraveId: 0 };
  /** Idle income as the server last told it. */
  hangUpInfo: HangUpInfoSC | null = null;
  clueList: MeetClueInfo[] = [];
  meetData: MeetAffairInfoSC | null = null;

  /** By how much the server's clock is ahead, in milliseconds. */
  private disTime = 0;
  /** Idle income stops at so many seconds. */
  private rewardMaxSTime = 0;
  private isShowTravelTip = true;
  private isHasHangupReward = false;
  private loop: JTimer | null = null;
  private minutes = 0;
  private meetUpdateTime = 0;

  static override get instance(): TravelLogic {
    return this.single();
  }

  /** At every login. */
  initData(): void {
    this.isShowTravelTip = true;
    this.isHasHangupReward = false;
    this.loop?.stop();
    this.loop = this.timer.schedule(this, MINUTE, () => this.onMinute());
  }

  private onMinute(): void {
    if (++this.minutes % mtravelConst.HANGUPINFO_TIME === 0) mtravelProto.getHangUpInfo();
    if (--this.meetUpdateTime > 0) return;
    this.meetUpdateTime = MINUTE;
    mtravelProto.getMeetInfo();
  }

  // ---- the road ----

  updateMazeData(info: TravelInfoSC): void {
    this.mazeData = info;
    this.oldTravelId = info.traveId;
    this.dispatchEventWith(UPDATE_TRAVEL_PROGREE);
  }

  /** Chapter and place within it; of the present node unless another is named. */
  getTravelProgress(travelId = this.mazeData.traveId): {
    section: number | undefined;
    travelIndex: number;
    travelId: number;
    overTravelId: number;
  } {
    const section = travelId ? TravelCfg.getTravelCfg(travelId)?.Section : undefined;
    const nodes = section === undefined ? null : TravelCfg.getTravelCfgSections(section);
    return {
      section,
      travelIndex: (nodes?.findIndex(node => node.TravelID === travelId) ?? -1) + 1,
      travelId,
      overTravelId: travelId - 1,
    };
  }

  /** A chapter's box waits where it stands. */
  getShowTravelId(): number {
    const { rewardBoxList, traveId } = this.mazeData;
    if (rewardBoxList.length > 1) mtrace.error('should exist just one!!!', rewardBoxList);
    return rewardBoxList.at(-1) ?? traveId;
  }

  showTravel(data: ModuleShowData & { type?: number } = {}): void {
    if (FuncPreviewLogic.instance.hasUnlockPreview()) mguideProto.getGuidelistReq();
    muiUtil.showTransitionWillModule(ModuleName.TravelMainViewModule, data);
  }

  // ---- idle income ----

  /** In hours. */
  updateRewardTime(hours: number): void {
    this.rewardMaxSTime = hours * 3600;
  }

  updateHangUpInfo(info: HangUpInfoSC): void {
    for (const key of ['speedNumber', 'buyNumber', 'freeNumber'] as const) info[key] = Math.max(0, info[key]);
    this.hangUpInfo = info;
    this.disTime = info.currTime - Date.now();
    if (this.isShowTravelTip) this.checkAway();
    this.dispatchEventWith(UPDATE_TRAVEL_REDDOT);
    this.dispatchEventWith(UPDATE_HANGUP_INFO);
  }

  /** What came in while the player was away is offered once after each login. */
  private checkAway(): void {
    this.isShowTravelTip = false;
    const least = Number(CommonCfg.getGlobalId(GLOBAL_ID.HANGUP_REWARD_TIME)?.Value[0]) * MINUTE;
    if (this.getTimestampDisparity() >= least && this.hangUpInfo?.HangUpList[0]?.itemList.length)
      this.isHasHangupReward = true;
  }
  setHasHangupReward(flag: boolean): void {
    this.isHasHangupReward = flag;
  }
  getHasHangupReward(): boolean {
    return this.isHasHangupReward;
  }

  /** Seconds for which income has come in. The server tells when it will be full. */
  getTimestampDisparity(diffTime = this.hangUpInfo?.diffTime ?? 0): number {
    if (diffTime <= 0) return 0;
    const start = diffTime - this.rewardMaxSTime * 1000;
    return Math.min((Date.now() + this.disTime - start) / 1000, this.rewardMaxSTime);
  }

  // ---- chance meetings ----

  /** The rates of the last node passed; none before the first. */
  getHangUpRewardData() {
    return TravelCfg.getTravelReward()?.[this.mazeData.traveId - 1] ?? null;
  }

  updateMeetInfo(info: MeetAffairInfoSC): void {
    info.meetAffairList = info.meetAffairList.toSorted((a, b) => b.type - a.type);
    this.meetData = info;
    this.meetUpdateTime = Math.ceil((info.nextTime - Date.now() - this.disTime) / (MINUTE * 1000));
  }

  updateMeetClue(clue: MeetClueInfo): void {
    const known = this.clueList.find(({ affairId }) => affairId === clue.affairId);
    if (known) known.read = clue.read;
    else this.clueList = [...this.clueList, clue];
  }

  /** Something was heard that the player has not read yet. */
  isReadDotFormMeet(): boolean {
    return this.clueList.some(({ read }) => read === mtravelConst.ACROES_CLUE_READ_STATUS.NOT_READ);
  }
}

msessionSteps.bind({ login: () => TravelLogic.instance.initData() });
