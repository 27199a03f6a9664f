import { fClass, fSingle, FSingleBase, mmodule, mtrace } from '#src/framework';
import type * as M from '#src/gen/messages';
import { CommonCfg } from '#src/game/config/CommonCfg';
import { mcommonConst } from '#src/game/config/CommonConst';
import { GLOBAL_ID } from '#src/game/config/GlobalId';
import { type ItemNum, sumItemNums, toItemNums } from '#src/game/config/ItemNum';
import { ModuleName } from '#src/game/config/ModuleName';
import { KnightEquipLogic } from '#src/game/features/equip/KnightEquipLogic';
import { GuideLogic } from '#src/game/features/guide/GuideLogic';
import { KnightSkillLogic } from '#src/game/features/skill/KnightSkillLogic';
import type { RoleInfo } from '#src/game/player/RoleInfo';
import { muser } from '#src/game/player/UserData';
import { mknightConst } from './KnightConst';
import { type HeroAttrs, mknightEvent } from './KnightEvent';
import { mknightProto } from './KnightProto';
import { KnightStageCfg } from './KnightStageCfg';
import * as ownSkills from './ownSkills';
import { RoleCfg } from './RoleCfg';

const { ATTR_ID, KNIGHT_HB_REWARD_GETED, KNIGHT_ISPROMOTE, KNIGHT_UPGRADE_REQ_TYPE: OPT } = mknightConst;
const { KNIGHT_EVENT } = mknightEvent;

const EVENT_OF_OPT: Readonly<Record<number, typeof KNIGHT_EVENT.LEVEL_UPDATE>> = {
  [OPT.UPGRADE]: KNIGHT_EVENT.LEVEL_UPDATE,
  [OPT.UP_DEGREE]: KNIGHT_EVENT.LAYER_UPDATE,
  [OPT.AWAKE]: KNIGHT_EVENT.AWAKE_SUCC,
  [OPT.POWER_PASS]: KNIGHT_EVENT.POWER_PASS_SUCC,
  [OPT.POWER_PASS_NO]: KNIGHT_EVENT.POWER_PASS_NO,
};

/** What the popup lists when they rise, in its order. */
const RISE_ATTR_IDS = [ATTR_ID.HP, ATTR_ID.ATTACK, ATTR_ID.DEFENCE, ATTR_ID.FORCE, ATTR_ID.ATTR_521!, ATTR_ID.SPEED];

/** What the screens of heroes share. */
@fSingle
@fClass('KnightDetailLogic')
export class KnightDetailLogic extends FSingleBase {
  /** Whom the hub's arrows walk through, as the page that opened it listed them. */
  private _aRoleList: readonly RoleInfo[] = [];
  private _nCurRoleIdx = 0;
  private readonly _aRoleShowsIsNew: M.GetRoleShowSC[] = [];
  /** The elders, whose levels the power pass follows. None until the server has named them. */
  private _powerPassRoleUidDic: Readonly<Record<string, string>> | undefined;
  private readonly _roleMaxLevelPreviewDic = new Map<number, M.RoleMaxLvPropertViewSC>();
  private _bCleanAllDetail = false;

  readonly getKnightExclusiveSkillArray = ownSkills.exclusiveRows;
  readonly getKnightExclusiveLevel = ownSkills.exclusiveLevel;
  readonly getKnightGeniusLevel = ownSkills.geniusLevel;
  readonly getKnightGeniusLevelUnlocDesc = ownSkills.geniusUnlockText;

  static override get instance(): KnightDetailLogic {
    return this.single();
  }

  // ---- the roster order ----

  setRoleList(list: readonly RoleInfo[]): void {
    this._aRoleList = list;
  }
  get roleList(): readonly RoleInfo[] {
    return this._aRoleList;
  }

  /** Opens the hub with its arrows. */
  setShowRoleUId(roleUId: string, closeCallback?: (() => void) | null): void {
    const index = this._aRoleList.findIndex(role => role.roleUId === roleUId);
    if (index < 0) mtrace.error('not find roleUId', roleUId);
    this._nCurRoleIdx = Math.max(index, 0);
    mmodule.showGuiModule(ModuleName.KnightDetailModule, { roleUId, noArrow: false, closeCallback });
  }

  /** Not in the middle of a guide. */
  showDetailByRoleUId(roleUId: string): void {
    if (!GuideLogic.instance.isGuideIng())
      mmodule.showGuiModule(ModuleName.KnightDetailModule, { roleUId, noArrow: true });
  }

  doLastHeroInfo(move = true, isStagePage = false): string | undefined {
    return this.neighbour(-1, move, isStagePage);
  }
  doNextHeroInfo(move = true, isStagePage = false): string | undefined {
    return this.neighbour(1, move, isStagePage);
  }

  private neighbour(step: number, move: boolean, isStagePage: boolean): string | undefined {
    const list = this._aRoleList;
    let index = this._nCurRoleIdx + step;
    if (isStagePage) while (list[index] && !this.hasStageTab(list[index]!)) index += step;
    if (move && list[index]) this._nCurRoleIdx = index;
    return list[index]?.roleUId;
  }

  /** Lesser heroes get there by the level button, which a linked hero can't use. */
  hasStageTab({ roleId, breakLv, linkStatus }: RoleInfo): boolean {
    const isLinked = linkStatus === mknightConst.KNIGHT_POWER_PASS_STATE.ON;
    return (
      breakLv >= CommonCfg.getGlobalNumber(GLOBAL_ID.KNIGHT_SHOW_LAYER) ||
      (isLinked && this.checkKnightMaxLevel(roleId))
    );
  }

  /** By the tab, or by the level button at the stage's last level. */
  canReachStages(role: RoleInfo): boolean {
    return this.hasStageTab(role) || this.checkKnightMaxLevel(role.roleId);
  }

  // ---- what the server tells ----

  onGetKnightDetail(hero: M.SingleRoleInfoSC): void {
    this.dispatchEventWith(KNIGHT_EVENT.GET_KNIGHT_DETAIL, hero);
  }

  optKnightInfoUpdate(reply: M.OptKnightInfoSC): void {
    const { roleInfo, opt, attrList } = reply;
    if (!muser.myData.getRoleInfoByRoleUId(roleInfo.roleUId)) return;
    muser.myData.doUpdateRoleInfo(roleInfo);
    const isBreak = opt === OPT.UPGRADE && roleInfo.level > 1 && this.checkRoleNeedBreak(roleInfo.level - 1);
    this.updateAttrInfo({ roleUId: roleInfo.roleUId, attrList, isBreak });
    const event = EVENT_OF_OPT[opt];
    if (event) this.dispatchEventWith(event, reply);
  }

  /** Replaces all attributes of a hero. */
  updateAttrInfo(data: HeroAttrs, popup = true): void {
    const { roleUId, attrList, isBreak } = data;
    if (!muser.myData.getRoleInfoByRoleUId(roleUId)) return;
    const role = muser.myData.resetRoleAttrInfo({ roleUId });
    for (const attr of attrList) muser.myData.doUpdateKnightAttrInfo(roleUId, attr);
    this.dispatchEventWith(KNIGHT_EVENT.ATTR_UPDATE, data);
    // Without an old copy the rise is NaN; a rise from 0 is the first list of a new hero.
    const rise = role.deltaId(ATTR_ID.FIGHT);
    if (popup && !isBreak && rise > 0 && rise < role.fight) this.showAttrUp(roleUId);
  }

  updateModelAttrInfo({ roleUId, funAttrList }: M.BiographySC): void {
    if (!muser.myData.getRoleInfoByRoleUId(roleUId)) return;
    for (const { modelId, attrList } of funAttrList)
      for (const attr of attrList) muser.myData.doUpdateModelAttrInfo(roleUId, modelId, attr);
  }

  updateBiography(message: M.BiographySC, popup = true): void {
    this.updateAttrInfo(message, popup);
    this.updateModelAttrInfo(message);
  }

  setKnightAttrList({ knightAttrList }: M.KnightAttrListSC): void {
    for (const hero of knightAttrList) this.updateBiography(hero, false);
  }

  setKnightInfoArrayUpdate({ roleInfoAttrs }: M.SendRoleInfoAttrSC): void {
    for (const { roleInfo, attrList } of roleInfoAttrs) {
      const { roleUId } = roleInfo;
      muser.myData.doCopyOldRoleInfo(roleUId);
      muser.myData.updateOneRole(roleInfo);
      this.updateAttrInfo({ roleUId, attrList });
      this.dispatchEventWith(KNIGHT_EVENT.KNIGHT_INFO_UPDATE, { roleUId });
    }
  }

  setKnightHBRewGeted(message: M.FirstRoleRewardSC): void {
    muser.myData.setRoleHBRewGeted(message.roleUId);
    this.dispatchEventWith(KNIGHT_EVENT.HB_REW_GETED, message);
  }

  setKnightReset(message: M.ResetKnightSC): void {
    this.dispatchEventWith(KNIGHT_EVENT.KNIGHT_RESET, message);
  }

  setKnightMaxLevelPreviewInfo(message: M.RoleMaxLvPropertViewSC): void {
    this._roleMaxLevelPreviewDic.set(message.roleInfo.roleId, message);
  }
  getKnightMaxLevelPreviewInfo(roleId: number): M.RoleMaxLvPropertViewSC | undefined {
    return this._roleMaxLevelPreviewDic.get(roleId);
  }

  /** Opens the popup with those of the attributes that rose since the hero's old copy. */
  showAttrUp(roleUId: string, attrIds: readonly number[] = RISE_ATTR_IDS, isBreak = false): void {
    const role = muser.myData.getRoleInfoByRoleUId(roleUId);
    if (!role) return mtrace.warn('showAttrUp not find role info###', roleUId);
    const attrs = attrIds.map(attrId => ({ attrId, val: role.deltaId(attrId) })).filter(({ val }) => val > 0);
    if (attrs.length) mmodule.showGuiModule(ModuleName.KnightAttrUpModule, { roleUId, attrs, isBreak });
  }

  // ---- heroes waiting to be presented ----

  RoleShowsInfo({ roleId, isNew }: M.GetRoleShowSC): void {
    this._aRoleShowsIsNew.push({ roleId, isNew });
  }
  get RoleShows(): readonly M.GetRoleShowSC[] {
    return this._aRoleShowsIsNew;
  }
  deleteRoleShows(roleId: number): void {
    const index = this._aRoleShowsIsNew.findIndex(show => show.roleId === roleId);
    if (index >= 0) this._aRoleShowsIsNew.splice(index, 1);
  }

  // ---- cached skills and equipment ----

  /** Both arrive together, and only the equipment store can tell that it has none. */
  hasRoleSkillAndEquipInfo(roleUId: string, request = false): boolean {
    if (KnightEquipLogic.instance.getRoleEquip(roleUId)) return true;
    if (request) mknightProto.kinghtDetailReq(roleUId);
    return false;
  }

  /** While the hub is shown the cleaning waits until it hides. */
  setShouldCleanAllDetail(flag: boolean): void {
    this._bCleanAllDetail = flag;
    if (flag && !mmodule.isModuleShow(ModuleName.KnightDetailModule)) this.doCleanAllDetail();
  }
  get cleanAllDetail(): boolean {
    return this._bCleanAllDetail;
  }
  doCleanAllDetail(): void {
    this._bCleanAllDetail = false;
    KnightSkillLogic.instance.cleanSkill();
    KnightEquipLogic.instance.cleanEquip();
  }

  // ---- the power pass ----

  setKnightPowerPassList(roleUIds: readonly string[]): void {
    this._powerPassRoleUidDic = Object.fromEntries(roleUIds.map(roleUId => [roleUId, roleUId]));
  }
  getKnightPowerPassDic(): Readonly<Record<string, string>> | undefined {
    return this._powerPassRoleUidDic;
  }
  /** Whether the hero is an elder. */
  checkKnightIsPowerPass(roleUId: string): boolean {
    return !!this._powerPassRoleUidDic?.[roleUId];
  }

  getPowerPassRoles(): RoleInfo[] {
    const roleUIds = Object.values(this.getKnightPowerPassDic() ?? {});
    return roleUIds.flatMap(roleUId => muser.myData.getRoleInfoByRoleUId(roleUId) ?? []);
  }

  /** The lowest level among the elders. */
  getPowerPassLevel(): number {
    const levels = this.getPowerPassRoles().map(role => role.level);
    return levels.length ? Math.min(...levels) : 0;
  }

  // ---- limits and costs ----

  checkRoleNeedBreak(level: number): boolean {
    return RoleCfg.getRoleExpByLevel(level)?.isPromote === KNIGHT_ISPROMOTE.CAN_UP_BREAK;
  }

  /** As high as the hero's stage allows. */
  checkKnightMaxLevel(roleId: number): boolean {
    const role = muser.myData.getRoleInfoByRoleId(roleId);
    const stage = role && KnightStageCfg.getKnightStageCfg(role.breakLv);
    return !!stage && role.level >= stage.LevelMax;
  }

  /** At the last stage of the hero's rank in the sect. */
  checkKnightMaxLayer(roleId: number): boolean {
    const role = muser.myData.getRoleInfoByRoleId(roleId);
    const row = role && RoleCfg.getRoleCfg(roleId);
    return !!row && role.breakLv === CommonCfg.getRoleMaxLevelByPosition(row.Position);
  }

  /** Only for heroes in the road's line-up. */
  getKnightHasHBReward(): boolean {
    const team = muser.myData.getFmtTeamPosMap(mcommonConst.FORMATION_FID.TRAVEL, 0) ?? [];
    return team.some(
      ({ roleUId }) => muser.myData.getRoleInfoByRoleUId(String(roleUId))?.first === KNIGHT_HB_REWARD_GETED.NO,
    );
  }

  /** What it costs to get to that level. */
  getRoleLevelItemCost(roleId: number, level: number, from = 1): ItemNum[] {
    const passed = Object.keys(RoleCfg.getRoleExpByLevel() ?? {})
      .map(Number)
      .filter(one => one >= from && one < level);
    return sumItemNums(passed.flatMap(one => RoleCfg.getUpLevelCostItem(roleId, one)));
  }

  /** What it costs to get from the hero's first stage to that stage, without the signs that the player chooses. */
  getRoleStageItemCost(roleId: number, stage: number): ItemNum[] {
    const first = RoleCfg.getRoleCfg(roleId)?.InitLayerID ?? stage;
    const passed = KnightStageCfg.getKnightStageCfgArray().filter(row => row.LayerID >= first && row.LayerID < stage);
    return sumItemNums(
      passed.flatMap(row => toItemNums(RoleCfg.getRolePromoteCfgByLayer(roleId, row.LayerID)?.ConsumeID)),
    );
  }

  getKnightAttrFromList(attrId: number, list: readonly M.BiographyAttr[]): number {
    return list.find(attr => attr.attrId === attrId)?.value ?? 0;
  }
}
