import { fClass, fSingle, FSingleBase, mmodule } from '#src/framework';
import type { FirstRoleRewardSC, SingleRoleInfoSC } from '#src/gen/messages';
import { ModuleName } from '#src/game/config/ModuleName';
import { GuideLogic } from '#src/game/features/guide/GuideLogic';
import { muser } from '#src/game/player/UserData';
import { KnightSkillLogic } from '#src/game/features/skill/KnightSkillLogic';
import { mknightEvent } from './KnightEvent';
import { KnightStageCfg } from './KnightStageCfg';

/** What the screens of heroes share. */
@fSingle
@fClass('KnightDetailLogic')
export class KnightDetailLogic extends FSingleBase {
  /** Whose levels the power pass follows. */
  private elders: readonly string[] = [];
  /** Heroes that wait to be revealed. */
  readonly RoleShows: { roleId: number; isNew: number }[] = [];

  static override get instance(): KnightDetailLogic {
    return this.single();
  }

  /** Not in the middle of a guide. */
  showDetailByRoleUId(roleUId: string): void {
    if (!GuideLogic.instance.isGuideIng())
      mmodule.showGuiModule(ModuleName.KnightDetailModule, { roleUId, noArrow: true });
  }

  onGetKnightDetail(hero: SingleRoleInfoSC): void {
    if (hero.skillInfo) KnightSkillLogic.instance.setRoleSkillInfo(hero.skillInfo);
    if (hero.roleInfo) muser.myData.doUpdateRoleInfo(hero.roleInfo);
    this.dispatchEventWith(mknightEvent.KNIGHT_EVENT.GET_KNIGHT_DETAIL, hero);
  }

  setKnightHBRewGeted(message: FirstRoleRewardSC): void {
    muser.myData.setRoleHBRewGeted(message.roleUId);
    this.dispatchEventWith(mknightEvent.KNIGHT_EVENT.HB_REW_GETED, message);
  }

  setKnightPowerPassList(roleUIds: readonly string[]): void {
    this.elders = roleUIds;
  }

  /** The lowest level among the elders. */
  getPowerPassLevel(): number {
    const levels = this.elders.flatMap(roleUId => muser.myData.getRoleInfoByRoleUId(roleUId)?.level ?? []);
    return levels.length ? Math.min(...levels) : 0;
  }

  /** As high as the hero's stage allows. */
  checkKnightMaxLevel(roleId: number): boolean {
    const role = muser.myData.getRoleInfoByRoleId(roleId);
    const stage = role && KnightStageCfg.getKnightStageCfg(role.breakLv);
    return !!stage && role.level >= stage.LevelMax;
  }
}
