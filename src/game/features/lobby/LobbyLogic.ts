import { fClass, fSingle, FSingleBase, GameLayer, type JTimer, mmodule } from '#src/framework';
import { GLOBAL_ID } from '#src/game/config/GlobalId';
import { ModuleName } from '#src/game/config/ModuleName';
import { CommonEventLogic } from '#src/game/features/guide/CommonEventLogic';
import { mworldMazeProto } from '#src/game/features/maze/WorldMazeProto';
import { Platform } from '#src/game/platform/Platform';
import { ReportType } from '#src/game/platform/PlatformConst';
import { muser } from '#src/game/player/UserData';
import { muniqueProto } from '#src/game/features/practice/UniqueProto';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import { mthinkUtil } from '#src/game/shell/analytics/ThinkUtil';
import { mtaskConst } from '#src/game/features/task/TaskConst';
import { mtravelProto } from '#src/game/features/travel/TravelProto';
import { mplayerUtil } from '#src/game/widgets/heroes/PlayerUtil';
import { mworldProto } from '#src/game/features/world/WorldProto';

/** The debounce delay of the fight power popup. */
const QUIET_SECONDS = 2;

type TaskList = (typeof mtaskConst.TASK_REQ_TYPE)[keyof typeof mtaskConst.TASK_REQ_TYPE];

/** What the task screen shows, and how each part is asked for. */
const TASK_LISTS: Readonly<Record<TaskList, () => void>> = {
  unique: () => muniqueProto.getAllPracticeRoomReq(),
  worldEvent: () => mworldProto.taskListReq(),
  worldMaze: () => mworldMazeProto.mazeListReq(),
  meet: () => mtravelProto.getMeetInfo(),
};

/** Watches the player's level and fight power, and gathers what the task screen needs. */
@fSingle
@fClass('LobbyLogic')
export class LobbyLogic extends FSingleBase {
  /** From where the present run of changes began. */
  private _fristOldFightPower = -1;
  private _fightPowerTime: JTimer | null = null;
  private readonly _mTaskInfo = { click: false, typeData: new Set<TaskList>() };

  constructor() {
    super();
    const user = muser.myData;
    user.addAttrChangeFunc(GLOBAL_ID.USER_LEVEL, this.onLevel, this);
    user.addAttrChangeFunc(GLOBAL_ID.USER_FIGHT, this.onFightPower, this);
    this.addRelationLogic(user);
  }

  static override get instance(): LobbyLogic {
    return this.single();
  }

  get fristOldFightPower(): number {
    return this._fristOldFightPower >= 0
      ? this._fristOldFightPower
      : Number(muser.myData.attrOldInfo[GLOBAL_ID.USER_FIGHT] ?? 0);
  }

  private onLevel(): void {
    const { attrInfo, attrOldInfo } = muser.myData;
    Platform.platformReport(ReportType.LevelUp, mplayerUtil.getPlayerReportData());
    mthinkUtil.levelUp(attrOldInfo.level, attrInfo.level);
    CommonEventLogic.instance.showLevelView(() => mpopupUtil.showPop(ModuleName.UserLvUpgradeModule));
  }

  private onFightPower(): void {
    const { attrInfo, attrOldInfo } = muser.myData;
    if (this._fightPowerTime) this._fightPowerTime.stop();
    else this._fristOldFightPower = attrOldInfo.fight;
    this._fightPowerTime = null;
    if (attrInfo.fight <= attrOldInfo.fight) return;
    this._fightPowerTime = this.timer.scheduleOnce(
      this,
      () => {
        this._fightPowerTime = null;
        mmodule.showGuiModule(ModuleName.FightPowerUpModule, null, GameLayer.Popup);
      },
      QUIET_SECONDS,
    );
  }

  /** The screen opens when the last list has come. */
  showTaskAfterGetData(): void {
    this._mTaskInfo.click = true;
    this._mTaskInfo.typeData.clear();
    for (const ask of Object.values(TASK_LISTS)) ask();
  }

  setTaskReqRet(kind: TaskList): void {
    const { typeData } = this._mTaskInfo;
    typeData.add(kind);
    if (!this._mTaskInfo.click || typeData.size < Object.keys(TASK_LISTS).length) return;
    this._mTaskInfo.click = false;
    mmodule.showGuiModule(ModuleName.TaskMainModule);
  }
}
