import { fClass, type OpenData } from '#src/framework';
import { FormationEditorBase, FormationFSRoleBinder, FormationFSRoleModel } from '#src/game/bases/FormationEditorBase';
import type { CompFSCardModel } from '#src/game/lineup/CompFSCardModel';
import type { LineupHero } from '#src/game/lineup/LineupHero';
import { mroleUtil } from '#src/game/widgets/heroes/RoleUtil';
import type { CompHeadCellGui } from '#src/gen/gui/Common';
import type { UiObject } from '#src/uikit';
import { SwordLogic } from '../SwordLogic';

type Data = OpenData<'SwordFSRoleModule'>;

const copyOf = ({ roleId }: LineupHero) => SwordLogic.instance.getRoleInfoByRoleId(roleId);
const atTournamentLevel = (hero: LineupHero): LineupHero => ({ ...hero, level: copyOf(hero)?.lv ?? hero.level });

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

  protected override powerOf(hero: LineupHero): number {
    return copyOf(hero)?.fight ?? 0;
  }

  override update(): void {
    this.fsRoleModel.setMaxRoleNum(this.cfg.RoleNum);
    super.update();
    this.fsRoleModel.setLimitRoles(mroleUtil.filterRoleListByLayer(this.cfg.LayerID) as number[]);
  }
}

@fClass('SwordFSRoleModel')
class SwordFSRoleModel extends FormationFSRoleModel {
  override setRoleCardInfo(role: LineupHero | null, card: CompFSCardModel): void {
    super.setRoleCardInfo(role && atTournamentLevel(role), card);
  }

  override updateRoleInfo(role: LineupHero): void {
    super.updateRoleInfo(role);
    this.mRoleUIdCard.get(role.roleUId)?.setRoleInfo(atTournamentLevel(role));
  }

  override initHeadCellInfo(cell: UiObject, role: LineupHero): void {
    mroleUtil.setRoleHeadCell(cell as CompHeadCellGui, atTournamentLevel(role));
    super.initHeadCellInfo(cell, role);
  }

  override checkCanLongPress(): boolean {
    return false;
  }
}
