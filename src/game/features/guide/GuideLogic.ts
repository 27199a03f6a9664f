import {
  EventManager,
  fClass,
  fSingle,
  FSingleBase,
  GameLayer,
  mevent,
  mmodule,
  ModuleEvent,
  ModuleManager,
  mtrace,
} from '#src/framework';
import type { Row } from '#src/game/config/GameCfg';
import { ModuleName } from '#src/game/config/ModuleName';
import { msessionSteps } from '#src/game/net/SessionSteps';
import { TravelCfg } from '#src/game/features/travel/TravelCfg';
import { TravelLogic } from '#src/game/features/travel/TravelLogic';
import { muser } from '#src/game/player/UserData';
import { mthinkUtil } from '#src/game/shell/analytics/ThinkUtil';
import { muiUtil } from '#src/game/shell/UIUtil';
import type { GuideInfo } from '#src/gen/messages';
import type { UiObject } from '#src/uikit';
import { GuideCfg } from './GuideCfg';
import { type GuideViewData, mguideConst, MISSION_CONDITION } from './GuideConst';
import { GUIDE_EVENT_ID } from './GuideEvent';
import { mguideProto } from './GuideProto';
import { UNLOCK_TYPE } from './UnlockConst';

export const GUIDE_STATUES = { NOT: 0, GUIDE_ING: 1 } as const;
/** The column `CompleteType`. A touch on the target completes a step of either type. */
export const GUIDE_COMPLETE_TYPE = { TOUCH: 0, LEVEL: 2 } as const;

const { NOT, GUIDE_ING } = GUIDE_STATUES;
const { GUIDE_ID, GUIDE_POS_UI, GUIDE_NEED_RETURN_TYPE } = mguideConst;
const { GuideMainModule, CommonEventModule, MainSceneModule, KnightAttrUpModule, TransitionAniModule } = ModuleName;
/** In the player's own store, for the guides that the client starts itself: the server doesn't say that they are over. */
const doneKey = (guideId: number): string => `guided${guideId}`;
const isDone = (guideId: number): boolean => !!muser.myData.localStorage?.getItem(doneKey(guideId));
/** The place from which the line-up's guide wants a hero moved. */
const MOVED_FROM = 1;
/** The guides of the first maze, by the number of its finished rooms. */
const FIRST_MAZE_GUIDES = [GUIDE_ID.GUIDE_ID_1, GUIDE_ID.GUIDE_ID_23];

/**
 * Runs when the overlay has opened for the guide. If the overlay does not open now it runs at once, since callers
 * block touches until then.
 */
type ShowCallback = () => void;

/** Leads the player step by step; one guide at a time. */
@fSingle
@fClass('GuideLogic')
export class GuideLogic extends FSingleBase {
  /** For automated play: no guide is queued. */
  static isOff = false;

  private readonly allGuideArray: GuideInfo[] = [];
  /** Every guide that was queued since the login. */
  private readonly _guideIdMap = new Map<number, GuideInfo>();
  private _guideStatus: number = NOT;
  /** `GUIDE_ING` once the current step has been handed to the overlay. */
  private _posStatus: number = NOT;
  private _guideId = 0;
  private _guideCfg: Row<'functionguide'> | null = null;
  private _posIdArr: number[] = [];
  private _posIndex = 0;
  /** The step last handed to the overlay. */
  private _oldPosId = 0;
  /** The step's target, once the overlay has found it. */
  private _curNode: UiObject | null = null;
  /** False while a chapter's box waits. */
  private _isHasGuide = true;
  /** By mission id; `status` is true once the guide was triggered. */
  private _missionIdData: Map<number, { guideId: number; status: boolean }> | null = null;
  /** Of the trigger being handled, until the overlay takes it. */
  private showCallback: ShowCallback | undefined;

  constructor() {
    super();
    const manager = ModuleManager.instance;
    this.listen(manager, ModuleEvent.MODULE_ON_SHOW, this.onScreenChange);
    this.listen(manager, [ModuleEvent.MODULE_ON_HIDE, ModuleEvent.MODULE_ON_DISPOSE], ({ moduleName }) =>
      this.onScreenChange(moduleName),
    );
    this.listen(EventManager.instance, ModuleEvent.MOUSE_TOUCH, this.onTouchGuideBtn);
  }

  static override get instance(): GuideLogic {
    return this.single();
  }

  /** Closes the overlay; the step stays current. */
  static removeGuide(): void {
    mmodule.hideModule(GuideMainModule);
  }

  // ---- queries ----

  private get _posId(): number {
    return this._posIdArr[this._posIndex] ?? 0;
  }

  /** A step is being shown. */
  isGuideIng(): boolean {
    return this._guideId > 0 && this._posIdArr.length > 0 && this._posStatus === GUIDE_ING;
  }
  /** Guides are queued, or steps are left. */
  isShowGuide(): boolean {
    return this.allGuideArray.length > 0 || this._posIdArr.length > 0;
  }
  /** 0 without a guide. */
  getCurPosId(): number {
    return this._posId;
  }
  getCurGuideId(): number {
    return this._guideId;
  }
  /** The guide is at its first step. */
  isFistGuide(): boolean {
    return this._posIndex === 0;
  }
  /** Whether heroes may be taken off their places in a line-up. */
  isRoleCanLeave(): boolean {
    return this._posId !== GUIDE_POS_UI.GUIDE_POS_703;
  }
  isTowerRewardGuide(): boolean {
    return this._posId === GUIDE_POS_UI.GUIDE_POS_202;
  }
  isRewardGuide(): boolean {
    return this._posId === GUIDE_POS_UI.GUIDE_POS_32;
  }

  // ---- the queue ----

  /** The server's list at login. */
  initGuide(infos: readonly GuideInfo[]): void {
    if (!infos.length) return;
    this.enqueue(infos);
    this.startGuide();
  }

  /** A guide that opens with the end of a chapter waits until the chapter's screens have closed. */
  updateSinleGuideData(infos: readonly GuideInfo[], showCallback?: ShowCallback): void {
    this.enqueue(infos);
    if (!infos.some(({ guideId }) => waitsForChapterBox(guideId))) return this.checkGuide(showCallback);
    mtrace.log('------>>>当前有章节宝箱，不引导,等章节总结后再引导');
    this.updateIsHasGuide(false);
    showCallback?.();
  }

  updateIsHasGuide(flag: boolean): void {
    this._isHasGuide = flag;
    if (flag) this.startGuide();
  }

  private enqueue(infos: readonly GuideInfo[]): void {
    if (GuideLogic.isOff) return;
    for (const info of infos) {
      if (this._guideIdMap.has(info.guideId)) continue;
      this._guideIdMap.set(info.guideId, info);
      if (stepsOf(info.guideId).length) this.allGuideArray.push(info);
      else mtrace.warn('guide has no steps', info.guideId);
    }
  }

  // ---- the client's own triggers ----

  checkFistTravelMazeItem(showCallback?: ShowCallback): void {
    const { traveId, cmptMazeNode } = TravelLogic.instance.mazeData;
    const guideId = traveId === 1 && FIRST_MAZE_GUIDES[cmptMazeNode.length];
    if (guideId) this.updateSinleGuideData([{ guideId, nodeId: 0 }], showCallback);
    else showCallback?.();
  }

  checkFistTravel(): void {
    const { traveId, cmptMazeNode } = TravelLogic.instance.mazeData;
    if (traveId === 2 && !cmptMazeNode.length && !isDone(GUIDE_ID.GUIDE_ID_3))
      this.updateSinleGuideData([{ guideId: GUIDE_ID.GUIDE_ID_3, nodeId: 0 }]);
  }

  /** Triggers the mission's guide, once a login and until it has been finished, and tells whether it did. */
  checkBattleGuide(missionId: number, showCallback?: ShowCallback): boolean {
    this._missionIdData ??= new Map(
      Object.values(GuideCfg.getGuideCfg() ?? {})
        .filter(row => row.UnlockCondition[0] === MISSION_CONDITION)
        .map(row => [row.UnlockProgress[0]!, { guideId: row.GuideID, status: false }]),
    );
    const entry = this._missionIdData.get(missionId);
    if (!entry || entry.status || isDone(entry.guideId)) {
      showCallback?.();
      return false;
    }
    entry.status = true;
    this.updateSinleGuideData([{ guideId: entry.guideId, nodeId: 0 }], showCallback);
    return true;
  }

  // ---- showing ----

  private onScreenChange(moduleName: string): void {
    if (moduleName === GuideMainModule) this.forgetCoveredStep();
    else if (this.isShowGuide()) this.checkGuide();
  }

  /** A fight closes the overlay. A step that waits below the battle screen must then be handed over again. */
  private forgetCoveredStep(): void {
    const screen = this._oldPosId && GuideCfg.getGuideCfgByOrderFunctionId(this._oldPosId)?.Module;
    if (
      screen &&
      !mmodule.isShowByModule(GuideMainModule) &&
      mmodule.isShowByModule(ModuleName.BattleModule) &&
      !mmodule.isModuleTop(screen)
    )
      this._oldPosId = 0;
  }

  /** Starts the next guide, or shows the step that waits for its screen. */
  checkGuide(showCallback?: ShowCallback): void {
    this.showCallback ??= showCallback;
    this.startGuide();
    this.startSlineGuide();
    const left = this.showCallback;
    this.showCallback = undefined;
    left?.();
  }

  /** Starts the next guide if there is one. */
  isAllGuideArray(): boolean {
    if (!this.isShowGuide()) return false;
    this.startGuide();
    return true;
  }

  private startGuide(): void {
    if (this._guideStatus !== NOT || this._posStatus !== NOT)
      return mtrace.log('----->>引导未结束', this._guideStatus, this._posStatus);
    if (!this._isHasGuide) return mtrace.log('----->>此时无法引导');
    if (!this.allGuideArray.length) return mtrace.log('----->>无引导');
    if (mmodule.isModuleTop(CommonEventModule)) return mtrace.log('----->>>startGuide 对话期间不能引导');
    // Its overlay would close the transition, and the next screen would not open.
    if (mmodule.isShowByModule(TransitionAniModule)) return mtrace.log('----->>正在换场景，稍后引导');
    const next = this.allGuideArray.sort((a, b) => a.guideId - b.guideId).findIndex(({ guideId }) => canStart(guideId));
    if (next < 0) return;
    const { guideId } = this.allGuideArray.splice(next, 1)[0]!;
    this._guideStatus = GUIDE_ING;
    this._guideId = guideId;
    this._guideCfg = GuideCfg.getGuideCfgByGuideId(guideId);
    this._posIdArr = stepsOf(guideId);
    this._posIndex = 0;
    if (leadsBack(guideId) && !mmodule.isModuleTop(MainSceneModule)) this.leadBack();
    else this.startSlineGuide();
    mthinkUtil.newGuide(guideId, 'begin');
  }

  /** Points at the back button of every screen over the lobby. Without any, the guide waits for the lobby. */
  private leadBack(): void {
    const nodeArray = (ModuleManager.instance.getLayerModule() ?? [])
      .filter(screen => screen.moduleName !== KnightAttrUpModule)
      .flatMap(screen => (screen as { btnBack?: UiObject | null }).btnBack ?? []);
    if (!nodeArray.length) return;
    mevent.dispatchFEventWith(GUIDE_EVENT_ID.HIDE_BOX);
    this.handToOverlay({ nodeArray });
  }

  private startSlineGuide(): boolean {
    const curPosId = this._posId;
    if (!curPosId) {
      mtrace.log('----->>>没有引导步骤id');
      return false;
    }
    const screen = GuideCfg.getGuideCfgByOrderFunctionId(curPosId)?.Module;
    if (!screen || mmodule.isModuleTop(CommonEventModule) || !mmodule.isModuleTop(screen)) return false;
    this._posStatus = GUIDE_ING;
    if (curPosId !== this._oldPosId) mevent.dispatchFEventWith(GUIDE_EVENT_ID.UPDATE_ZERO_WINDOW);
    mevent.dispatchFEventWith(GUIDE_EVENT_ID.HIDE_BOX);
    if (curPosId !== this._oldPosId) this.handToOverlay({ curPosId });
    return true;
  }

  private handToOverlay(data: GuideViewData): void {
    // First, since closing the popups checks the guide again.
    this._oldPosId = data.curPosId ?? 0;
    if (mmodule.isShowByModule(GuideMainModule)) return mevent.dispatchFEventWith(GUIDE_EVENT_ID.UPDATE_NEXT, data);
    const { showCallback } = this;
    this.showCallback = undefined;
    mmodule.removeLayerModule(GameLayer.Popup);
    muiUtil.showGuideView({ ...data, showCallback });
  }

  // ---- going on ----

  updateCurBtn(node: UiObject | null): void {
    this._curNode = node;
  }

  private onTouchGuideBtn(touched: UiObject): void {
    const target = this._curNode;
    if (!target || !this._posId) return;
    if (touched !== target && (touched as { guiComp?: UiObject }).guiComp !== target) return;
    mevent.dispatchFEventWith(GUIDE_EVENT_ID.COMPLETE_CUR_POS);
    this.nextGuide();
  }

  /** For targets whose touch is no plain click. `before` runs only if the object is the target. */
  touchNextGuide(node: UiObject | null | undefined, before?: () => void): void {
    if (!node || node !== this._curNode) return;
    before?.();
    this.nextGuide();
  }

  /** A hero was dropped on a place; both count from 0. */
  checkBattlePos(from: number, to: number): void {
    if (this._guideId === GUIDE_ID.GUIDE_ID_4 && from === MOVED_FROM && to !== from) this.nextGuide();
  }

  /** The current step is done. */
  nextGuide(): void {
    this._curNode = null;
    const isLast = this._posIndex >= this._posIdArr.length - 1;
    this.sendGuide(Number(isLast));
    if (isLast) {
      GuideLogic.removeGuide();
      this.initGuideData();
      this.timer.scheduleOnce(this, () => this.startGuide());
      return;
    }
    this._posIndex++;
    this._posStatus = NOT;
    this.startSlineGuide();
  }

  private sendGuide(complete: number): void {
    const guide = this._guideCfg;
    if (!guide) return;
    const isCrux = GuideCfg.getGuideCfgByOrderFunctionId(this._posId)?.IsCrux === 1;
    if (!guide.ClentOnly && (complete || isCrux))
      mguideProto.updateGuideCompleteReq(guide.GuideID, this._posId, complete);
    if (complete) this.onFinished(guide.GuideID, 'finish');
  }

  private onFinished(guideId: number, how: 'finish' | 'skip'): void {
    muser.myData.localStorage?.setItem(doneKey(guideId), 1);
    mthinkUtil.newGuide(guideId, how);
  }

  /** The whole guide counts as complete. */
  skipGuideSkip(): void {
    const guide = this._guideCfg;
    if (guide) {
      if (!guide.ClentOnly) mguideProto.updateGuideCompleteReq(guide.GuideID, this._posIdArr.at(-1)!, 1);
      this.onFinished(guide.GuideID, 'skip');
    }
    this.initGuideData();
  }

  /** Ends the running guide locally; the queue stays. */
  initGuideData(): void {
    this._guideStatus = this._posStatus = NOT;
    this._guideId = this._posIndex = this._oldPosId = 0;
    this._guideCfg = this._curNode = null;
    this._posIdArr = [];
    mtrace.log('----->>>单个引导结束');
  }
}

/** Steps without a row are left out: they would hold up every later guide. */
function stepsOf(guideId: number): number[] {
  const script = GuideCfg.getGuideCfg()?.[guideId]?.Script ?? [];
  return script.filter(posId => posId > 0 && GuideCfg.getGuideCfgByOrderFunctionId(posId));
}

const leadsBack = (guideId: number): boolean =>
  GuideCfg.getGuideCfgByGuideId(guideId)?.NeedReturn === GUIDE_NEED_RETURN_TYPE.YES;

/** One that leads nobody back waits until the player comes by, and holds up no other. */
function canStart(guideId: number): boolean {
  const screen = GuideCfg.getGuideCfgByOrderFunctionId(stepsOf(guideId)[0]!)?.Module;
  return leadsBack(guideId) || (!!screen && mmodule.isModuleTop(screen));
}

/** It opens with the end of a chapter whose box waits, or is still to be told. Who was moved along the road has none. */
function waitsForChapterBox(guideId: number): boolean {
  const guide = GuideCfg.getGuideCfg()?.[guideId];
  const { mazeData } = TravelLogic.instance;
  const { overTravelId } = TravelLogic.instance.getTravelProgress();
  return !!guide?.UnlockCondition.some((type, i) => {
    const node = guide.UnlockProgress[i]!;
    const isEnd = type === UNLOCK_TYPE.TRAVEL_NODE && !!TravelCfg.getTravelCfg(node)?.RewardID;
    return isEnd && (mazeData.rewardBoxList.length > 0 || overTravelId < node);
  });
}

msessionSteps.bind({ login: () => GuideLogic.instance.initGuideData() });
