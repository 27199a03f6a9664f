/*
 * Shows the roles of both sides in two lists, each row with its buff icons, and redraws single
 * rows as the fight changes them. update takes the role info from the team model and sizes both
 * lists by it, and the renderers read that same object. The module passes buff and death events on
 * to its binder, which looks up the row concerned. Clicking a row opens the detail panel for that
 * role.
 */
import { fClass, FViewBinder, mmodule } from '#src/framework';
import { ModuleName } from '#src/game/config/ModuleName';
import { CompPanelUIBase, type PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { mroleUtil } from '#src/game/widgets/heroes/RoleUtil';
import { yesNo } from '#src/game/widgets/yesNo';
import { BattleBuffInfoUIGui, type BattleBuffItemGui, type BattleBuffListItemGui } from '#src/gen/gui/Battle';
import { type CardSide, mbattleConst } from '../BattleConst';
import { mbattleEvent } from '../BattleEvent';
import { BattleLogic } from '../BattleLogic';
import { type AllRoleInfo, type BattleRole, buffIdsOf } from '../playback/BattleTeamModel';

const { HERO_BUFF_CHAGNE, ROLE_DEAD } = mbattleEvent.BATTLE_EVENT;
const { ME, ENEMY } = mbattleConst.CARD_SIDE;

/** The buffs of every hero of the bout. It follows the fight while it is open. */
@fClass('BattleBuffInfoModule')
export class BattleBuffInfoModule extends CompPanelUIBase<BattleBuffInfoUIGui> {
  override guiCls = BattleBuffInfoUIGui;
  override binderCls = BattleBuffInfoBinder;
  override depLogic = BattleLogic;
  override langKey = mbattleConst.LANG_KEY;
  override defData: PanelOptions = { emptyClose: true };

  protected override addLogicEvents(): void {
    this.listen(this.logic!, [HERO_BUFF_CHAGNE, ROLE_DEAD], role => this.binder!.updateRoleBuff(role));
  }
}

@fClass('BattleBuffInfoBinder')
class BattleBuffInfoBinder extends FViewBinder<BattleBuffInfoModule> {
  /**
   * Row counts, rendering and row lookup all use this one object, so their indexes agree. Without
   * a team model it is undefined and both lists are empty.
   */
  private _mRoleInfo: AllRoleInfo | undefined;

  private blockOf(side: CardSide): BattleBuffItemGui {
    return side === ME ? this.guiComp.m_attack : this.guiComp.m_beAttack;
  }

  override initViews(): void {
    for (const side of [ME, ENEMY]) {
      const block = this.blockOf(side);
      block.m_winState.selectedPage = yesNo(side === ME);
      block.m_list.itemRenderer = (index, row) => this.roleItemRender(side, index, row);
    }
  }

  override updateLang(): void {
    const { guiComp, mLang } = this;
    guiComp.m_lblTit.text = mLang.TIT_BUFF;
    guiComp.m_attack.m_lblTit.text = mLang.TOT_HRUT_ATTACK;
    guiComp.m_beAttack.m_lblTit.text = mLang.TOT_HRUT_BEATTACK;
  }

  override update(): void {
    this._mRoleInfo = this.module.logic!.oTeamModel?.getAllRoleInfo();
    for (const side of [ME, ENEMY]) this.blockOf(side).m_list.numItems = this._mRoleInfo?.list[side].length ?? 0;
  }

  /**
   * The detail panel is a module of its own and would otherwise stay open after the list it was
   * opened from.
   */
  override onHide(): void {
    mmodule.hideModule(ModuleName.BattleBuffHeroInfoModule);
  }

  updateRoleBuff({ cardSide, roleUId }: BattleRole): void {
    // A role that is not listed, or an event before the first update, gives -1 and is ignored.
    const index = this._mRoleInfo?.list[cardSide].indexOf(roleUId) ?? -1;
    if (index >= 0) this.blockOf(cardSide).m_list.refresh(index);
  }

  private roleItemRender(side: CardSide, index: number, row: BattleBuffListItemGui): void {
    const { list, map } = this._mRoleInfo!;
    // The list holds role ids in row order; the map leads from an id to the role itself.
    this._initBuffList(map.get(list[side][index]!)!, row);
  }

  private _initBuffList(role: BattleRole, row: BattleBuffListItemGui): void {
    const buffIds = buffIdsOf(role);
    // The renderer closes over this call's ids, so it is replaced before numItems asks for cells;
    // otherwise a row drawn again would use the ids of its previous rendering.
    row.m_list.itemRenderer = (i, cell) => mroleUtil.setRoleBuffIcon(buffIds[i]!, cell);
    row.m_list.numItems = buffIds.length;
    row.m_lblNone.visible = !buffIds.length;
    mroleUtil.setRoleHeadCell(row.m_head, { roleId: role.roleId, level: 1 }, true);
    row.m_head.m_maskState.selectedPage = yesNo(role.isDead);
    row.m_head.m_imgTit.visible = false;
    row.setClick(() => {
      // Collected at the click and not at rendering, so the detail panel gets the buffs of that
      // moment. A role without buffs opens nothing.
      const buffArray = Object.values(role.buffUIdMap);
      if (buffArray.length) mmodule.showGuiModule(ModuleName.BattleBuffHeroInfoModule, { buffArray });
    });
  }
}
