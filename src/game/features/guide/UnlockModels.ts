/*
 * Answers, for a condition of a given type, whether the player meets it and which text to show if
 * not. UNLOCK_MODELS picks a class by the condition's type, and the work is done by static methods
 * called on that class, so `this` leads to its overrides. In the plain case checkFunc compares the
 * number from typeVFunc with the wanted progress; conditions on roles and NPCs count instead how
 * many ids reach a value. The classes keep no progress of their own: they ask the logic singletons
 * and muser at the time of the call, so an answer holds only for that moment.
 */
import { mlang, mstring, mtrace } from '#src/framework';
import type { LangTable } from '#src/gen/lang';
import { CloudSpaceLogic } from '#src/game/features/cloudspace/CloudSpaceLogic';
import { CommonCfg } from '#src/game/config/CommonCfg';
import { GLOBAL_ID } from '#src/game/config/GlobalId';
import { BUILD_ID } from '#src/game/features/junto/JuntoConst';
import { JuntoLogic } from '#src/game/features/junto/JuntoLogic';
import { KnightStageCfg } from '#src/game/features/knight/KnightStageCfg';
import { RoleCfg } from '#src/game/features/knight/RoleCfg';
import { muser } from '#src/game/player/UserData';
import { DayDataUpLogic } from '#src/game/shell/day/DayDataUpLogic';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import { TowerLogic } from '#src/game/features/tower/TowerLogic';
import { TravelCfg } from '#src/game/features/travel/TravelCfg';
import { TravelLogic } from '#src/game/features/travel/TravelLogic';
import { TreasureEquipLogic } from '#src/game/features/treasure/TreasureEquipLogic';
import { WorldCfg } from '#src/game/features/world/WorldCfg';
import { WorldLogic } from '#src/game/features/world/WorldLogic';
import { UNLOCK_TYPE, type UnlockPair } from './UnlockConst';

/**
 * Each pair is an id with the value it must reach. A lone pair with id 0 stands for anyone, while
 * an empty list is never enough for the checks that count.
 */
type Param = readonly UnlockPair[];
/** Ids of those, among the given or among all, who reach the numbers; no more than the limit. */
type Counter = (ids: number[] | null, props: { key: string; num: number }[], limit: number) => number[];

/**
 * The keys are also keys of the UNLOCK_TIP texts, so whoTxt picks the message and the count text
 * by the same word.
 */
const ZERO_AMONG_SEVERAL = {
  ANY_ROLE: 'not support mult role with roleId=0!!!',
  ANY_NPC: 'not support mult npc with npcId =0!!!',
} as const;

/**
 * The language table is asked at each call, so no text is fixed when the module loads.
 */
const tip = (key: keyof LangTable['UNLOCK_TIP'], ...values: unknown[]): string =>
  mstring.replaceString(mlang.text('UNLOCK_TIP')[key], ...values);

// One short class for each condition type, so they share this file.

/** One condition type: the player's progress, whether it is enough, and the tip to show if not. */
export class UnlockModelBase {
  /**
   * The shared methods log `this.sTag`, so a subclass without its own tag would report its errors
   * under the base's name.
   */
  static sTag = 'UnlockModelBase';

  /** Where the type is about one of several, `id` names it. */
  static typeVFunc(_id?: number): number {
    // With 0 as progress, DEFAULT_OPEN, which maps to this class, is met for a wanted progress of
    // 0 but not for 1.
    return 0;
  }
  static checkFunc(_param: Param, progress: number): boolean {
    // Reaching the number is enough: level 30 meets 30. No id is passed on, so a type that depends
    // on ids has to override this method.
    return this.typeVFunc() >= progress;
  }
  static tipTxtFunc(_param: Param | undefined, _progress: number): string {
    return '';
  }

  /**
   * Only logs. The caller still has to return a value of its own.
   */
  protected static errorNotSupport(func: string): void {
    mtrace.error('func not support !!!', func, this.sTag);
  }

  /**
   * Refuses 0 and NaN. A wanted count of 0 would otherwise be met by an empty result, since 0 >=
   * 0.
   */
  protected static checkUnlockProgress(progress: number): boolean {
    if (!progress) mtrace.error('tip role lv unlock must with unlockProgress!!!', this.sTag);
    return !!progress;
  }

  /** Whether enough of the named ids reach the value. With several pairs, the first one gives the value. */
  protected static checkByParam_Progress_Props_Func(
    pairs: Param,
    progress: number,
    key: string,
    counter: Counter,
  ): boolean {
    // The progress is tested first, so a missing one is logged even if there are no pairs. Empty
    // pairs fail without a log.
    if (!this.checkUnlockProgress(progress) || !pairs.length) return false;
    const ids = pairs.map(([id = 0]) => id);
    // Only reports: the 0 stays among the ids and the count goes on.
    if (ids.length > 1 && ids.includes(0)) mtrace.error('check mult not support id=0 !!!', this.sTag);
    // For [[101, 5], [102, 9]] and progress 2, both ids must reach 5; the 9 plays no part.
    const num = pairs[0]?.[1] ?? 0;
    // A lone id of 0 becomes null, which asks among all. [[0, 50]] with progress 3 thus needs any
    // three who reach 50, and the limit of 3 keeps the counter from collecting more than the
    // comparison needs.
    return counter(ids.length === 1 && !ids[0] ? null : ids, [{ key, num }], progress).length >= progress;
  }

  /** Describes the targets: by name, or as a count. */
  protected static whoTxt(
    pairs: Param,
    progress: number,
    any: 'ANY_ROLE' | 'ANY_NPC',
    nameOf: (id: number) => string | undefined,
  ): string {
    // Reported only; the text is still built, with the zero ids left out of the names.
    if (pairs.length > 1 && pairs.some(([id]) => !id)) mtrace.error(ZERO_AMONG_SEVERAL[any]);
    const names = pairs.flatMap(([id]) => (id ? (nameOf(id) ?? '') : [])).join('、');
    // The count is added where the names alone don't tell enough. Two named targets with progress
    // 1 give the names and the count, with progress 2 just the names. A lone id of 0 gives no
    // names, so the count stands alone.
    return [names, !names || progress < pairs.length ? tip(any, progress) : ''].filter(Boolean).join(',');
  }
}

export class UnlockServerModel extends UnlockModelBase {
  static override sTag = 'UnlockServerModel';

  static override typeVFunc(): number {
    return DayDataUpLogic.instance.getServerStartDay();
  }
  static override tipTxtFunc(_param: Param | undefined, progress: number): string {
    return tip('SERVER_START', progress);
  }

  /** Toasts the day on which cross-server play opens; by default the day in the global values. */
  static toastServerCrossUnlock(days = CommonCfg.getGlobalNumber(GLOBAL_ID.CROSS_OPEN_DAY)): void {
    // The default is read anew at each call. A day of 0 is logged and shows no toast.
    if (this.checkUnlockProgress(days)) mpopupUtil.toast(this.tipTxtFunc(undefined, days));
  }
}

export class UnlockPlayerModel extends UnlockModelBase {
  static override sTag = 'UnlockPlayerModel';

  static override typeVFunc(): number {
    // Before attrInfo is there, the level counts as 0 and any positive progress is unmet.
    return muser.myData.attrInfo?.level ?? 0;
  }
  static override tipTxtFunc(_param: Param | undefined, progress: number): string {
    return tip('LEVEL', progress);
  }
}

export class UnlockTravelModel extends UnlockModelBase {
  static override sTag = 'UnlockTravelModel';

  /** The last node that was finished. */
  static override typeVFunc(): number {
    // The inherited check compares node ids as numbers, so it relies on later nodes having higher
    // ids.
    return TravelLogic.instance.getTravelProgress().overTravelId;
  }
  static override tipTxtFunc(_param: Param | undefined, progress: number): string {
    // Here the progress is a node id. With it the method describes that node, without it the
    // player's own position.
    const { section, travelIndex } = TravelLogic.instance.getTravelProgress(progress);
    return tip('TRAVEL', section, travelIndex);
  }
}

export class UnlockTowerModel extends UnlockModelBase {
  static override sTag = 'UnlockTowerModel';

  static override typeVFunc(): number {
    return TowerLogic.instance.getMainTowerTier();
  }
  /** Only sets of several conditions can ask for it. */
  static override checkFunc(): boolean {
    this.errorNotSupport('checkFunc');
    return false;
  }
  static override tipTxtFunc(_param: Param | undefined, progress: number): string {
    return tip('TOWER', progress);
  }
}

export class UnlockRoleLvModel extends UnlockModelBase {
  static override sTag = 'UnlockRoleLvModel';

  static override typeVFunc(roleId = 0): number {
    const { myData } = muser;
    // A role the player doesn't own counts as level 0. Asking first is also what justifies the `!`
    // on the role's info.
    return myData.hasRoleByRoleId(roleId) ? myData.getRoleInfoByRoleId(roleId)!.level : 0;
  }
  static override checkFunc(param: Param, progress: number): boolean {
    // countRoles is a const further down the module. That works because it is read when the method
    // runs; a call while the module is still loading would throw.
    return this.checkByParam_Progress_Props_Func(param, progress, 'level', countRoles);
  }
  /**
   * The default stands in for undefined, which condition sets without pairs carry. The tip then
   * gives the count without names.
   */
  static override tipTxtFunc(param: Param = [], progress: number): string {
    return tip('ROLE_LV', this.whoTxt(param, progress, 'ANY_ROLE', roleName), param.at(-1)?.[1]);
  }
}

export class UnlockRoleLayerModel extends UnlockModelBase {
  static override sTag = 'UnlockRoleLayerModel';

  static override checkFunc(param: Param, progress: number): boolean {
    // Counts by `breakLv` instead of `level`; the tip turns the same kind of number into a
    // LayerName.
    return this.checkByParam_Progress_Props_Func(param, progress, 'breakLv', countRoles);
  }
  static override tipTxtFunc(param: Param = [], progress: number): string {
    return tip(
      'ROLE_LAYER',
      this.whoTxt(param, progress, 'ANY_ROLE', roleName),
      KnightStageCfg.getKnightStageCfg(param.at(-1)?.[1] ?? 0)?.LayerName,
    );
  }
}

/** Only names the event; the server decides whether it is finished. */
export class UnlockAffairModel extends UnlockModelBase {
  static override sTag = 'UnlockAffairModel';

  static override typeVFunc(): number {
    this.errorNotSupport('getAffairId');
    return 0;
  }
  static override checkFunc(): boolean {
    // Logs and answers false, so a condition of this type is never met by a check made here.
    mtrace.error('unlock not support affair check!!!');
    return false;
  }
  static override tipTxtFunc(_param: Param | undefined, progress: number): string {
    // The progress is the id of an affair and not an amount, so it can't be compared as the base
    // does.
    return tip('EVENT', TravelCfg.getAffairCfg(progress)?.AffairName);
  }
}

export class UnlockWorldNpcModel extends UnlockModelBase {
  static override sTag = 'UnlockWorldNpcModel';

  static override typeVFunc(): number {
    this.errorNotSupport('getWorldNpcFavLv');
    return 0;
  }
  static override checkFunc(param: Param, progress: number): boolean {
    // The arrow keeps the method bound to its instance, which is fetched only when the count is
    // made.
    const count: Counter = (ids, props, limit) => WorldLogic.instance.checkNpcIdsByPropOk(ids, props, limit);
    return this.checkByParam_Progress_Props_Func(param, progress, 'favLv', count);
  }
  static override tipTxtFunc(param: Param = [], progress: number): string {
    return this.getWorldNpcFavLvTip(param, progress);
  }
  static getWorldNpcFavLvTip(param: Param, count: number): string {
    // A count of 0 is logged and gives an empty text, before any name is looked up.
    if (!this.checkUnlockProgress(count)) return '';
    const name = (id: number) => WorldCfg.getNpcRoleInfoByNpcId(id)?.RoleName;
    return tip(
      'WORLD_NPC_FAVLV',
      this.whoTxt(param, count, 'ANY_NPC', name),
      WorldCfg.getNpcIntimacyLevelName(param.at(-1)?.[1] ?? 0),
    );
  }
}

export class UnlockTreasureDrawModel extends UnlockModelBase {
  static override sTag = 'UnlockTreasureDrawModel';

  static override typeVFunc(): number {
    return TreasureEquipLogic.instance.drawTimes;
  }
  static override tipTxtFunc(_param: Param | undefined, progress: number): string {
    return tip('TREASURE_DRAW', progress);
  }
}

export class UnlockJuntoModel extends UnlockModelBase {
  static override sTag = 'UnlockJuntoModel';

  static override typeVFunc(): number {
    return JuntoLogic.instance.getBuildingLevel(BUILD_ID.JUYI);
  }
  static override tipTxtFunc(_param: Param | undefined, progress: number): string {
    return tip('JUNTO_LEVEL', progress);
  }
}

/**
 * Has no tip of its own, so it inherits the empty text of the base.
 */
export class UnlockCloudSpaceModel extends UnlockModelBase {
  static override sTag = 'UnlockCloudSpaceModel';

  static override typeVFunc(): number {
    // Without loaded data the top floor counts as 0.
    return CloudSpaceLogic.instance.cloudSpaceAllData?.topFloor ?? 0;
  }
}

/**
 * Wrapped in an arrow so that muser.myData is read at each count and not once at load.
 */
const countRoles: Counter = (ids, props, limit) => muser.myData.getRoleIdsByPropOk(ids, props, limit);
const roleName = (id: number) => RoleCfg.getRoleCfg(id)?.RoleName;

/** A condition type without a model counts as met. */
export const UNLOCK_MODELS: Readonly<Record<number, typeof UnlockModelBase>> = {
  [UNLOCK_TYPE.DEFAULT_OPEN]: UnlockModelBase,
  [UNLOCK_TYPE.SERVER_START]: UnlockServerModel,
  [UNLOCK_TYPE.PRESTIGE_LEVEL]: UnlockPlayerModel,
  [UNLOCK_TYPE.TRAVEL_NODE]: UnlockTravelModel,
  [UNLOCK_TYPE.TOWER_LEVEL]: UnlockTowerModel,
  [UNLOCK_TYPE.KNIGHT_LEVEL]: UnlockRoleLvModel,
  [UNLOCK_TYPE.BRANCH_LINE]: UnlockAffairModel,
  [UNLOCK_TYPE.WORLD_NPC_FAVLV]: UnlockWorldNpcModel,
  [UNLOCK_TYPE.KNIGHT_LAYER]: UnlockRoleLayerModel,
  [UNLOCK_TYPE.TREASURE_DRAW_TIMES]: UnlockTreasureDrawModel,
  [UNLOCK_TYPE.JUNTO_LEVEL]: UnlockJuntoModel,
  [UNLOCK_TYPE.CLOUDSAPCE_MAX_LAYER]: UnlockCloudSpaceModel,
};
