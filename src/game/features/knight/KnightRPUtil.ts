import { BagLogic } from '#src/game/features/bag/BagLogic';
import { CommonCfg } from '#src/game/config/CommonCfg';
import { mcommonConst } from '#src/game/config/CommonConst';
import { GLOBAL_ID } from '#src/game/config/GlobalId';
import { UnlockLogic } from '#src/game/features/guide/UnlockLogic';
import type { RoleInfo } from '#src/game/player/RoleInfo';
import { muser } from '#src/game/player/UserData';
import { mknightConst } from './KnightConst';
import { KnightDetailLogic } from './KnightDetailLogic';
import { pageRedPoints } from './KnightPages';
import { KnightStageCfg } from './KnightStageCfg';
import { RoleCfg } from './RoleCfg';

const { TRAVEL } = mcommonConst.FORMATION_FID;
const { KNIGHT_POWER_PASS_STATE, KNIGHT_STAGE_TYPE } = mknightConst;

/** The heroes' red dots. */
export const KnightRPUtil = {
  /** The dot of the heroes button: a handbook reward, or an upgrade for a hero in the road's line-up. */
  checkKnightEntryRP: (): boolean => muser.myData.hasKnightHBReward || KnightRPUtil.checkKnightBagRedPoint(TRAVEL, 0),

  /** In a line-up or, without one, among all. */
  checkKnightBagRedPoint(formationId?: number, subId = 0): boolean {
    const heroes = formationId ? (muser.myData.getFmtTeamPosMap(formationId, subId) ?? []) : muser.myData.roleInfoList;
    return heroes.some(({ roleUId }) => KnightRPUtil.checkKnightRoleRedPoint(String(roleUId)));
  },

  checkKnightRoleRedPoint: (roleUId: string): boolean =>
    muser.myData.hasFetterCanAct(roleUId) ||
    KnightRPUtil.checkKnightUpLayerRedPoint(roleUId) ||
    KnightRPUtil.checkKnightUpLevelRedPoint(roleUId) ||
    !!pageRedPoints.checkHasSkillTreeGridRP?.(roleUId) ||
    !!pageRedPoints.checkSoulJadeOneKeyDress?.(roleUId),

  /** To the next stage, or to awakening. */
  checkKnightUpLayerRedPoint(roleUId: string): boolean {
    const role = muser.myData.getRoleInfoByRoleUId(roleUId);
    const row = role && RoleCfg.getRoleCfg(role.roleId);
    const stage = role && KnightStageCfg.getKnightStageCfg(role.breakLv);
    if (!row || !stage || !KnightDetailLogic.instance.canReachStages(role)) return false;
    if (role.breakLv === CommonCfg.getRoleMaxLevelByPosition(row.Position)) return false;
    if (stage.IsLayerMax === KNIGHT_STAGE_TYPE.NO_UP) return false;
    const isAwake = stage.IsLayerMax === KNIGHT_STAGE_TYPE.AWAKE;
    const cost = isAwake
      ? RoleCfg.getToAwakeCostItem(role.roleId)
      : RoleCfg.getUpLayerCostItem(role.roleId, role.breakLv);
    return cost.length > 0 && BagLogic.instance.checkItemArrayEnough(cost);
  },

  /** Only for heroes in the road's line-up whose level does not come from the power pass. */
  checkKnightUpLevelRedPoint(roleUId: string): boolean {
    const role = muser.myData.getRoleInfoByRoleUId(roleUId);
    if (!role || !muser.myData.isRoleInFormation(roleUId, TRAVEL, 0) || role.linkStatus === KNIGHT_POWER_PASS_STATE.ON)
      return false;
    if (KnightDetailLogic.instance.checkKnightMaxLevel(role.roleId) || !isPowerPassReady(role)) return false;
    return BagLogic.instance.checkItemArrayEnough(RoleCfg.getUpLevelCostItem(role.roleId, role.level));
  },
};

/** High levels require the elders to have reached them first. */
function isPowerPassReady({ level }: RoleInfo): boolean {
  const limit = CommonCfg.getGlobalNumber(GLOBAL_ID.KNIGHT_LEVEL_LIMIT);
  if (level >= limit && !UnlockLogic.instance.isUnlockByGlobalId(GLOBAL_ID.KNIGHT_POWER_PASS_UNLOCK)) return false;
  return (RoleCfg.getRoleExpByLevel(level)?.ResonanceLevel ?? 0) <= KnightDetailLogic.instance.getPowerPassLevel();
}
