/*
 * Adapts the shared formation editor to one group of the tournament. The opener passes the group's
 * `cfg` in the module data, and the binder takes from it the sub-id, the team count, the limit of
 * heroes and the layer they are listed for. Heroes go through `mswordUtil.asCopy` on their way to
 * the cards, and their power is read from `SwordLogic`.
 */
import { fClass, type OpenData } from '#src/framework';
import { FormationEditorBase, FormationFSRoleBinder, FormationFSRoleModel } from '#src/game/bases/FormationEditorBase';
import type { CompFSCardModel } from '#src/game/lineup/CompFSCardModel';
import type { LineupHero } from '#src/game/lineup/LineupHero';
import { SwordLogic } from '../SwordLogic';
import { mswordUtil } from '../SwordUtil';

type Data = OpenData<'SwordFSRoleModule'>;

/** Edits a group's attack or defence line-up by its rules, with the heroes as they fight in the tournament. */
@fClass('SwordFSRoleModule')
export class SwordFSRoleModule extends FormationEditorBase<Data> {
  override binderCls = SwordFSRoleBinder;
}

@fClass('SwordFSRoleBinder')
class SwordFSRoleBinder extends FormationFSRoleBinder {
  private get cfg() {
    return (this.moduleData as Data).cfg;
  }

  override get lineup() {
    return { ...this.moduleData, subId: this.cfg.GroupID, teamCount: this.cfg.TeamNum };
  }

  protected override newModel(): FormationFSRoleModel {
    return new SwordFSRoleModel(this);
  }

  /**
   * A hero without a record in `SwordLogic` counts as 0.
   */
  protected override powerOf({ roleId }: LineupHero): number {
    return SwordLogic.instance.getRoleInfoByRoleId(roleId)?.fight ?? 0;
  }

  /**
   * The limit goes in before the base update and the hero list after it, so the list for `LayerID`
   * is the last one the model is given.
   */
  override update(): void {
    this.fsRoleModel.setMaxRoleNum(this.cfg.RoleNum);
    super.update();
    this.fsRoleModel.setRoleList(mswordUtil.heroesFrom(this.cfg.LayerID));
  }
}

@fClass('SwordFSRoleModel')
class SwordFSRoleModel extends FormationFSRoleModel {
  /**
   * A null role is passed on as null, without a conversion.
   */
  override setRoleCardInfo(role: LineupHero | null, card: CompFSCardModel): void {
    super.setRoleCardInfo(role && mswordUtil.asCopy(role), card);
  }

  override updateRoleInfo(role: LineupHero): void {
    super.updateRoleInfo(mswordUtil.asCopy(role));
  }

  override checkCanLongPress(): boolean {
    return false;
  }
}
