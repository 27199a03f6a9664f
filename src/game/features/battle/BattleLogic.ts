import { fClass, fSingle, FSingleBase, mevent, mfGlobal, mmodule, mtrace } from '#src/framework';
import type { UiTween } from '#src/uikit';
import { CommonCfg } from '#src/game/config/CommonCfg';
import { mcommonConst } from '#src/game/config/CommonConst';
import { mcommonEvent } from '#src/game/config/CommonEvent';
import type { Row } from '#src/game/config/GameCfg';
import { ModuleName } from '#src/game/config/ModuleName';
import { gmProto } from '#src/game/features/guide/GMProto';
import type { FightTeamsInfo } from '#src/game/lineup/TeamPosInfo';
import { muser } from '#src/game/player/UserData';
import { AudioLogic } from '#src/game/shell/AudioLogic';
import { muiUtil } from '#src/game/shell/UIUtil';
import type { FightSC, FightTeam, ItemListInfo } from '#src/gen/messages';
import {
  type BattleCallbackData,
  type BattleEndFunc,
  type BattlePrepareData,
  type BattleResultData,
  mbattleConst,
} from './BattleConst';
import { mbattleEvent } from './BattleEvent';
import { mbattleProto } from './BattleProto';
import { mbattleUIUtil } from './BattleUIUtil';
import { MissionCfg } from './MissionCfg';
import { BattleAniModel } from './playback/BattleAniModel';
import { BattleAutoNextModel } from './playback/BattleAutoNextModel';
import { BattleEvtDescModel } from './playback/BattleEvtDescModel';
import { BattleHeartModel } from './playback/BattleHeartModel';
import { BattleRoundModel } from './playback/BattleRoundModel';
import { BattleTeamModel } from './playback/BattleTeamModel';
import { ownSideFirst } from '#src/game/features/record/ownSideFirst';

const { BATTLE_EVENT } = mbattleEvent;
const { FIGHT_MODE, FIGHT_TYPE, FIGHT_SPEED_LEVEL, WIN_STATE } = mbattleConst;

const AUTO_NEXT_SECONDS = 5;
/** On the fight's clock; far longer than any step takes. */
const STALL_SECONDS = 30;
/** In debug builds, a multiplier stored under this key replaces that of the speed level. */
const DEBUG_SPEED_KEY = 'bs';

/** Starts fights and holds the state of the running one. Leaving a fight destroys the instance. */
@fSingle
@fClass('BattleLogic')
export class BattleLogic extends FSingleBase {
  // All fields get their first values in `resetData`.
  declare prepareData: BattlePrepareData | null;
  declare battleData: BattleCallbackData;
  declare fightInfo: FightSC | null;
  /** The line-ups shown while editing. */
  declare enemyTeams: FightTeamsInfo | null;
  declare missCfg: Row<'mission'> | null;
  /** The music to return to. */
  declare musicBefore: string | null;
  /** The level privilege that unlocks skipping this fight. */
  declare fightFrom: number | null;
  /** The bout being played. */
  declare curTeamIdx: number;
  declare speedLevel: number;
  declare speedMult: number;
  /** From a fight's start to its result. */
  declare isFightIng: boolean;
  declare isPause: boolean;
  declare isRecord: boolean;
  declare isEditFormation: boolean;
  /** The line-up was sent, so a fight may come. */
  declare private isAsked: boolean;
  declare private isSkip: boolean;
  declare private stallTimeout: UiTween | null;

  // Made anew by each `startBattle`.
  declare oTeamModel: BattleTeamModel | null;
  declare oHeartModel: BattleHeartModel | null;
  declare oRoundModel: BattleRoundModel | null;
  declare oDescModel: BattleEvtDescModel | null;
  declare oAniModel: BattleAniModel | null;
  declare oAutoNextModel: BattleAutoNextModel | null;

  constructor() {
    super();
    this.resetData();
  }

  static override get instance(): BattleLogic {
    return this.single();
  }

  resetData(): void {
    this.prepareData = this.fightInfo = this.enemyTeams = this.missCfg = this.fightFrom = null;
    this.battleData = {};
    this.musicBefore = null;
    this.curTeamIdx = -1;
    this.speedLevel = FIGHT_SPEED_LEVEL.LEVEL1;
    this.speedMult = 1;
    this.isFightIng = this.isPause = this.isSkip = this.isRecord = this.isEditFormation = this.isAsked = false;
    this.oHeartModel = this.oRoundModel = this.stallTimeout = null;
    this.oTeamModel = this.oDescModel = this.oAniModel = this.oAutoNextModel = null;
  }

  get fightType(): number {
    return this.prepareData?.fightType ?? FIGHT_TYPE.NORMAL;
  }
  get fightMode(): number | undefined {
    return this.prepareData?.fightMode;
  }
  get missionId(): number {
    return this.prepareData?.missionId ?? 0;
  }
  get limitRoles(): readonly number[] | null {
    return this.prepareData?.limitRoles ?? null;
  }
  get limitFactions(): readonly number[] | null {
    return this.prepareData?.limitFaction ?? null;
  }
  /** The number of bouts. */
  get totTeamFight(): number {
    return this.fightInfo?.processList.length ?? 0;
  }

  // ---- preparing ----

  /** Opens the battle screen. `from` is the level privilege that unlocks skipping. */
  doBattle(data: BattlePrepareData, callbacks?: BattleCallbackData | null, from?: number | null): void {
    if (this.isFightIng) return mtrace.warn('is fight ing ###');
    const isPushed = data.fightMode === FIGHT_MODE.SERVER_PUSH;
    if (data.enemyTeams?.teams.length) this.enemyTeams = data.enemyTeams;
    else if (isPushed) this.enemyTeams = null;
    else if (data.missionId) this.enemyTeams = MissionCfg.getMissionFormation(data.missionId);
    else
      return mtrace.error('not server push mode missionId and enemyTeams should not be 0 or null============>', data);

    // The last fight's screen may still lie below others that its result has led to, with what belongs to that fight.
    mmodule.hideModule(ModuleName.BattleModule);
    this.prepareData = data;
    this.fightFrom = from ?? null;
    this.battleData = callbacks ?? {};
    data.autoSec ||= AUTO_NEXT_SECONDS;
    this.missCfg = data.missionId ? MissionCfg.getMissionCfg(data.missionId) : null;
    if (isPushed) {
      if (!data.fightInfo) return mtrace.error('server push mode fight info should not be null!!!');
      this.fightInfo = data.fightInfo;
    } else if (data.fightType === FIGHT_TYPE.KNIGHT_SKILL_BREAK && !data.limitRoles?.[0])
      mtrace.error('knight skill break should set limitRoles!!!!');

    this.isAsked = isPushed;
    this.setRecord(!!data.isRecord);
    this.setEditFormation(!isPushed);
    data.maxRole ||= mbattleConst.ROLE_NUM_MAX;
    mmodule.showGuiModule(ModuleName.BattleModule, callbacks, null, true);
  }

  /** Saves the line-up; the mode's own request follows the reply. */
  toStartFightReq(teams: FightTeam[]): void {
    this.isAsked = true;
    this.setEditFormation(false);
    muser.myData.removeByTarget(this);
    this.listen(muser.myData, mcommonEvent.FORMATION_SC, this.onSetFormation);
    mbattleProto.toSendTeamsReq(teams);
  }

  /** Back to editing after a refusal or a timeout: a save that is answered later starts no fight. */
  cancelStartFightReq(): void {
    this.setEditFormation(true);
    muser.myData.removeByTarget(this);
  }

  private onSetFormation(): void {
    muser.myData.removeByTarget(this);
    const { battleReqFunc } = this.battleData;
    if (battleReqFunc) battleReqFunc();
    else gmProto.GMReq('fightTest2', String(this.missionId));
  }

  setRecord(flag: boolean): void {
    this.isRecord = flag;
  }
  setEditFormation(flag: boolean): void {
    this.isEditFormation = flag;
  }
  setFightEndFunc(func: BattleEndFunc | null): void {
    this.battleData.battleEndFunc = func;
  }

  // ---- playing ----

  /** Plays the fight. One that arrives after the player left, or while he prepares or watches another, is dropped. */
  setFightInfo(fight: FightSC | null | undefined, rewList?: ItemListInfo[] | null, extData?: unknown): void {
    if (!fight?.result || !fight.processList?.length) return mtrace.error('fight data not correct-------->', fight);
    if (!this.prepareData || !this.isAsked) return mtrace.warn('no fight was asked for, this one is dropped');
    if (this.isFightIng) return mtrace.warn('is fight ing ###');
    if (extData !== undefined && extData !== null) this.prepareData.extData = extData;
    this.fightInfo = fight;
    this.prepareData.rewList = rewList;
    this.startBattle();
  }

  startBattle(): void {
    this.initSpeed();
    this.isFightIng = true;
    this.isPause = this.isSkip = false;
    this.curTeamIdx = -1;
    this.oAniModel?.destroy();
    this.oAutoNextModel?.stopNextCountdown();
    this.oTeamModel = new BattleTeamModel(this, () => this.onOneTeamFightOver());
    this.oHeartModel = new BattleHeartModel(this, this.oTeamModel);
    this.oRoundModel = new BattleRoundModel(this, this.oTeamModel);
    this.oDescModel = new BattleEvtDescModel(this);
    this.oAniModel = new BattleAniModel();
    this.oAniModel.setFightIng(true);
    this.oAniModel.setTimeScale(this.speedMult);
    this.oAutoNextModel = new BattleAutoNextModel(this);
    this.nextTeam();
    this.dispatchEventWith(BATTLE_EVENT.FIGHT_START);
  }

  private nextTeam(): void {
    this.stallTimeout?.kill();
    this.curTeamIdx++;
    mtrace.log('change team idx========>', this.curTeamIdx);
    this.oTeamModel!.setTeamProcess(this.fightInfo!.processList[this.curTeamIdx]!);
  }

  doPlayHeartSkill(): void {
    if (this.isFightIng) this.dispatchEventWith(BATTLE_EVENT.PLAY_HEART_SKILLS, this.oTeamModel!.roleHeartList);
  }

  /** Called as each step begins. The replay advances only on completions; if one never comes, it skips to the result. */
  expectProgress(): void {
    this.stallTimeout?.kill();
    this.stallTimeout = this.oAniModel!.tween.delayedCall(STALL_SECONDS, () => {
      mtrace.error('the replay has stalled and skips to its result');
      this.setSkip(true);
    });
  }

  isLastTeam(): boolean {
    return this.curTeamIdx + 1 >= this.totTeamFight;
  }

  onOneTeamFightOver(): void {
    if (!this.isFightIng) return;
    if (this.isLastTeam()) return this.endBattleByResult();
    this.nextTeam();
    this.dispatchEventWith(BATTLE_EVENT.TEAM_CHANGE, this.curTeamIdx);
  }

  /** Only the first request of a fight counts. */
  setSkip(flag: boolean): void {
    if (this.isSkip) return;
    this.isSkip = flag;
    this.dispatchEventWith(BATTLE_EVENT.FIGHT_SKIP);
  }

  doSkipToResult(): void {
    this.endBattleByResult();
  }

  setPause(flag: boolean): void {
    // After the end the registry stays frozen.
    if (flag === this.isPause || !this.isFightIng) return;
    this.isPause = flag;
    this.oAniModel?.setPause(flag);
    mtrace.log(flag ? 'battle pause------>' : 'battle resume------>');
    this.dispatchEventWith(flag ? BATTLE_EVENT.FIGHT_PAUSE : BATTLE_EVENT.FIGHT_RESUME);
  }

  // ---- speed ----

  initSpeed(): void {
    this.setSpeedLevel(
      muser.myData.getSetByOptId(mcommonConst.PLAYER_SETTING_OPT.FIGHT_SPEED) || FIGHT_SPEED_LEVEL.LEVEL1,
    );
    if (mfGlobal.isDebug()) this.speedMult = Number(mfGlobal.localStorage?.getItem(DEBUG_SPEED_KEY)) || this.speedMult;
  }

  /** A level that the table lacks plays at normal speed. */
  setSpeedLevel(level: number): void {
    this.speedLevel = level;
    this.speedMult = CommonCfg.getBattleSpeedVal()[level] || 1;
  }

  changeSpeedLevel(level: number): void {
    this.setSpeedLevel(level);
    this.oAniModel?.setTimeScale(this.speedMult);
    this.dispatchEventWith(BATTLE_EVENT.FIGHT_SPEED_CHANGE);
  }

  // ---- the result ----

  isBattleWin(): boolean {
    return this.fightInfo?.result.result === WIN_STATE;
  }

  isTeamWin(teamIdx: number): boolean {
    return this.fightInfo?.fightRecordList[0]?.teamWins[teamIdx] === WIN_STATE;
  }

  get rewards(): ItemListInfo[] {
    return this.prepareData?.rewList ?? this.fightInfo!.rewardList;
  }

  endBattleByResult(): void {
    if (!this.isFightIng) return;
    this.isFightIng = false;
    this.oAniModel?.setPause(true);
    const data = this.resultData(this.prepareData?.extData);
    const { battleResultFunc } = this.battleData;
    if (battleResultFunc) battleResultFunc(data);
    else this.dispatchEventWith(BATTLE_EVENT.FIGHT_END, data);
  }

  private resultData(extData: unknown): BattleResultData {
    const fightInfo = this.fightInfo!;
    return { result: fightInfo.result, rewList: this.rewards, win: this.isBattleWin(), fightInfo, extData };
  }

  /** Shows the result of a fight without playing it. */
  showBattleResult(fightType: number, fight: FightSC, extData?: unknown, endFunc?: BattleEndFunc | null): void {
    this.prepareData = { fightType, fightMode: FIGHT_MODE.SERVER_PUSH };
    this.fightInfo = fight;
    this.battleData = { battleEndFunc: endFunc };
    mmodule.hideModule(ModuleName.BattleModule);
    mbattleUIUtil.showResultModule({ ...this.resultData(extData), fightType, withOutBattle: true });
  }

  /** Plays the same fight again on the same screen. */
  doPlayBack(): void {
    this.dispatchEventWith(BATTLE_EVENT.WILL_PLAY_BACK);
    this.setRecord(true);
    this.startBattle();
  }

  /** Opens the statistics. */
  showRecord(): void {
    const dataList = ownSideFirst(this.fightInfo?.fightRecordList ?? []);
    const playFunc = () => {
      mmodule.hideModule(ModuleName.BattleResultModule);
      this.oAutoNextModel?.stopNextCountdown();
      this.doPlayBack();
    };
    mmodule.showGuiModule(ModuleName.BattleRecordModule, { dataList, playFunc });
  }

  // ---- leaving ----

  exitBattle(isBack = false): void {
    const win = this.isBattleWin();
    const { fightType } = this;
    const { battleEndFunc } = this.battleData;
    this.disposeBattle();
    mevent.dispatchFEventWith(BATTLE_EVENT.FIGHT_EXIT, fightType);
    if (battleEndFunc) battleEndFunc(win, isBack);
    else muiUtil.toLobby();
  }

  /** Closes every battle screen and destroys this instance. */
  disposeBattle(): void {
    this.isFightIng = false;
    this.oAniModel?.destroy();
    mbattleUIUtil.disposeBattleModules();
    if (this.musicBefore) AudioLogic.instance.playByFile(this.musicBefore, true, true);
    else AudioLogic.instance.stopBMusicAnim();
    if (!this.isDisposed) BattleLogic.destroy();
  }

  /** Pauses when the connection is lost; otherwise the fight would end and uncover screens that have no player data. */
  override setEnable(flag: boolean): void {
    super.setEnable(flag);
    if (!flag) this.setPause(true);
  }

  override dispose(): void {
    this.isFightIng = false;
    this.oAniModel?.destroy();
    super.dispose();
  }
}
