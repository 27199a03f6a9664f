import { fClass, fSingle, FSingleBase, GameLayer, type JTimer, mmodule } from '#src/framework';
import { GLOBAL_ID } from '#src/game/config/GlobalId';
import { ModuleName } from '#src/game/config/ModuleName';
import { CommonEventLogic } from '#src/game/features/guide/CommonEventLogic';
import { mworldMazeProto } from '#src/game/features/maze/WorldMazeProto';
import { GameProxy } from '#src/game/net/GameProxy';
import { PacketID, type PacketId } from '#src/game/net/PacketID';
import { mserverEvent } from '#src/game/net/ServerEvent';
import { Platform } from '#src/game/platform/Platform';
import { ReportType } from '#src/game/platform/PlatformConst';
import { muser } from '#src/game/player/UserData';
import { POPUP_ZINDEX } from '#src/game/shell/alerts/PopupLogic';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import { mthinkUtil } from '#src/game/shell/analytics/ThinkUtil';
import { mtaskConst } from '#src/game/features/task/TaskConst';
import { mtravelProto } from '#src/game/features/travel/TravelProto';
import { mplayerUtil } from '#src/game/widgets/heroes/PlayerUtil';

/** The debounce delay of the fight power popup. */
const QUIET_SECONDS = 2;

type TaskList = (typeof mtaskConst.TASK_REQ_TYPE)[keyof typeof mtaskConst.TASK_REQ_TYPE];

/** What the task screen shows, and how each part is asked for. */
const TASK_LISTS: Readonly<Record<TaskList, () => void>> = {
  worldMaze: () => mworldMazeProto.mazeListReq(),
  meet: () => mtravelProto.getMeetInfo(),
};

/** The screens that open with the answer, and the requests whose refusal keeps them closed. */
const LATE_SCREENS = {
  tasks: [PacketID.WS_MSG_WORLD_MAZE_LIST, PacketID.WS_MSG_MEET_INFO],
  tower: [PacketID.WS_MSG_TOWER_ALL_INFO],
} satisfies Record<string, readonly PacketId[]>;
type LateScreen = keyof typeof LATE_SCREENS;

/** Watches the player's level and fight power, and gathers what the task screen needs. */
@fSingle
@fClass('LobbyLogic')
export class LobbyLogic extends FSingleBase {
  /** From where the present run of changes began. */
  private _fristOldFightPower = -1;
  private _fightPowerTime: JTimer | null = null;
  /** The popups that wait for their turn tell of all that rises until then. */
  private isRiseQueued = false;
  private levelFrom = 0;
  private readonly taskLists = new Set<TaskList>();
  /** What a tap in the town opens once its data has come. */
  private awaited: LateScreen | null = null;

  constructor() {
    super();
    const user = muser.myData;
    user.addAttrChangeFunc(GLOBAL_ID.USER_LEVEL, this.onLevel, this);
    user.addAttrChangeFunc(GLOBAL_ID.USER_FIGHT, this.onFightPower, this);
    this.addRelationLogic(user);
    this.listen(GameProxy.instance, mserverEvent.REFUSED, id => {
      if (this.awaited && LATE_SCREENS[this.awaited].some(asked => asked === id)) this.awaitScreen(null);
    });
  }

  static override get instance(): LobbyLogic {
    return this.single();
  }

  get fristOldFightPower(): number {
    return this._fristOldFightPower >= 0
      ? this._fristOldFightPower
      : Number(muser.myData.attrOldInfo[GLOBAL_ID.USER_FIGHT] ?? 0);
  }

  /** A new level waits to be celebrated, with its gift. */
  get isLevelQueued(): boolean {
    return !!this.levelFrom;
  }

  private onLevel(): void {
    const { attrInfo, attrOldInfo } = muser.myData;
    Platform.platformReport(ReportType.LevelUp, mplayerUtil.getPlayerReportData());
    mthinkUtil.levelUp(attrOldInfo.level, attrInfo.level);
    if (this.levelFrom) return;
    this.levelFrom = attrOldInfo.level;
    const takeTurn = () => {
      this.levelFrom = 0;
      return true;
    };
    CommonEventLogic.instance.showLevelView(() =>
      mpopupUtil.showPop(
        ModuleName.UserLvUpgradeModule,
        { from: this.levelFrom },
        null,
        POPUP_ZINDEX.ORDINARY,
        takeTurn,
      ),
    );
  }

  private onFightPower(): void {
    const { attrInfo, attrOldInfo } = muser.myData;
    if (this._fightPowerTime) this._fightPowerTime.stop();
    else if (!this.isRiseQueued) this._fristOldFightPower = attrOldInfo.fight;
    this._fightPowerTime = null;
    if (attrInfo.fight <= attrOldInfo.fight) return;
    this._fightPowerTime = this.timer.scheduleOnce(
      this,
      () => {
        this._fightPowerTime = null;
        this.queueRise();
      },
      QUIET_SECONDS,
    );
  }

  private queueRise(): void {
    if (this.isRiseQueued) return;
    this.isRiseQueued = true;
    mpopupUtil.showPop(ModuleName.FightPowerUpModule, null, GameLayer.Popup, POPUP_ZINDEX.POWER, () => {
      this.isRiseQueued = false;
      return muser.myData.attrInfo.fight > this.fristOldFightPower;
    });
  }

  // ---- screens that open with the answer ----

  /** Called after its requests. */
  awaitScreen(screen: LateScreen | null): void {
    this.awaited = screen;
    if (screen) GameProxy.instance.awaitAnswer(...LATE_SCREENS[screen]);
  }

  /** Whether the screen is to open now that its data is there: not over what the player has gone on to. */
  isAwaited(screen: LateScreen): boolean {
    if (this.awaited !== screen) return false;
    this.awaited = null;
    return mmodule.isModuleTop(ModuleName.MainSceneModule);
  }

  /** The screen opens when the last list has come. */
  showTaskAfterGetData(): void {
    this.taskLists.clear();
    for (const ask of Object.values(TASK_LISTS)) ask();
    this.awaitScreen('tasks');
  }

  setTaskReqRet(kind: TaskList): void {
    this.taskLists.add(kind);
    if (this.taskLists.size === Object.keys(TASK_LISTS).length && this.isAwaited('tasks'))
      mmodule.showGuiModule(ModuleName.TaskMainModule);
  }
}
