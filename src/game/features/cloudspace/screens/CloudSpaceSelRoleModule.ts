/*
 * Lets the player put together the roster and enter the dungeon with it. CloudRoleModel holds the
 * choice in mySeleRole and runs the list to pick from; the binder shows the choice in slots with
 * its total power. Picking by hand, filling automatically and opening the screen all end in
 * onChosen, which sorts and redraws. Entering sends the hero ids and hides the screen without
 * waiting for an answer.
 */
import { fClass, FViewBinder, mlang, mmodule } from '#src/framework';
import { ModuleName } from '#src/game/config/ModuleName';
import { KnightDetailLogic } from '#src/game/features/knight/KnightDetailLogic';
import type { RoleInfo } from '#src/game/player/RoleInfo';
import { muser } from '#src/game/player/UserData';
import type { PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import { mroleUtil } from '#src/game/widgets/heroes/RoleUtil';
import { fillCentred } from '#src/game/widgets/lists/fillCentred';
import { CloudSpaceSelRoleUIGui } from '#src/gen/gui/CloudSpace';
import { mcloudSpaceProto } from '../CloudSpaceProto';
import { CloudRoleModel, rosterSize } from './CloudRoleModel';
import { CloudSpacePanel } from './CloudSpacePanel';
import { showHelp } from './CloudSpaceUIUtil';

/**
 * For powers 900 and 700 the result is -200, which puts the 900 first.
 */
const strongestFirst = (a: RoleInfo, b: RoleInfo): number => b.fight - a.fight;

/** Chooses the heroes who walk the floors in this cycle. */
@fClass('CloudSpaceSelRoleModule')
export class CloudSpaceSelRoleModule extends CloudSpacePanel<CloudSpaceSelRoleUIGui> {
  override guiCls = CloudSpaceSelRoleUIGui;
  override binderCls = CloudSpaceSelRoleBinder;
  override defData: PanelOptions = { showBack: true };
}

@fClass('CloudSpaceSelRoleBinder')
class CloudSpaceSelRoleBinder extends FViewBinder<CloudSpaceSelRoleModule> {
  private picker!: CloudRoleModel;

  private get chosen(): RoleInfo[] {
    // No copy is made, so the sort in onChosen works on the very array the picker hands out.
    return this.picker.mySeleRole ?? [];
  }

  override initViews(): void {
    const { m_RoleItem, m_myRole } = this.guiComp;
    this.picker = new CloudRoleModel(m_RoleItem.m_filterFaction, m_RoleItem.m_CompFilterHead, [], true);
    this.picker.setHeadEmptyText(mlang.text('TOAST').NOT_DATA);
    // rosterSize() is called inside the callback, so each change uses the size valid at that time.
    this.picker.init(() => this.onChosen(rosterSize()));
    m_myRole.itemRenderer = (i, slot) => {
      const hero = this.chosen[i];
      // Slots past the last chosen hero use the empty page: with three heroes in five slots,
      // positions 3 and 4 are empty.
      slot.m_isrole.selectedPage = hero ? 'no' : 'yes';
      if (hero) mroleUtil.setRoleHeadCell(slot.m_head, hero);
    };
  }

  override addEvents(): void {
    const { m_helpBtn, m_myRole, m_dmblBtn, m_intoBtn } = this.guiComp;
    m_helpBtn.onClick(showHelp);
    m_dmblBtn.onClick(this.onClickFill, this);
    m_intoBtn.onClick(this.onClickInto, this);
    m_myRole.onClickItem(i => {
      const roleUId = this.chosen[i]?.roleUId;
      if (!roleUId) return;
      // A copy, so that a later sort in onChosen cannot reorder the list given to the detail view.
      KnightDetailLogic.instance.setRoleList([...this.chosen]);
      KnightDetailLogic.instance.setShowRoleUId(roleUId);
    });
  }

  /** The last opening's choice stays, but for heroes who have left since. */
  override beforeShow(): void {
    const heroes = muser.myData.roleInfoList;
    // Filters today's heroes by id instead of keeping the old objects, so the choice also picks up
    // their current data.
    this.picker.mySeleRole = heroes.filter(hero => this.chosen.some(({ roleUId }) => roleUId === hero.roleUId));
    this.picker.setRoleList([...heroes]);
    this.picker.setFactionListState(false);
    this.onChosen(rosterSize());
    this.guiComp.m_fightNode.visible = false;
  }

  private onChosen(slots: number): void {
    const { m_myRole, m_lblFight, m_fightNode } = this.guiComp;
    const fightOf = ({ roleUId }: RoleInfo) => muser.myData.getRoleInfoByRoleUId(roleUId)?.fight ?? 0;
    // Sorted before the slots are filled, so that slot 0 shows the strongest hero.
    this.chosen.sort(strongestFirst);
    fillCentred(m_myRole, slots);
    m_lblFight.text = String(this.chosen.reduce((sum, hero) => sum + fightOf(hero), 0));
    m_fightNode.visible = this.chosen.length > 0;
  }

  private onClickFill(): void {
    // Sorting a copy leaves the player's own hero list in its order. With room for six and four
    // heroes owned, slice simply returns all four.
    this.picker.mySeleRole = [...muser.myData.roleInfoList].sort(strongestFirst).slice(0, rosterSize());
    this.onChosen(this.chosen.length);
    // The choice was replaced from outside the picker, so its head cells are set up again to
    // match.
    this.picker.initHeadCells();
  }

  private onClickInto(): void {
    // Taken at the tap, so a confirmation given later sends exactly this roster.
    const ids = this.chosen.map(hero => hero.roleUId);
    const enter = () => {
      mcloudSpaceProto.toSingledOutChooseRoleReq(ids);
      mmodule.hideModule(ModuleName.CloudSpaceSelRoleModule);
    };
    // With a roster size of six, no heroes brings a toast, one to five ask for confirmation, and
    // six enter at once.
    if (!ids.length) mpopupUtil.toast('请上阵侠客');
    else if (ids.length < rosterSize())
      mpopupUtil.alert({ title: '七天不换人', msg: '当前上阵侠客不满，是否确认参战', justOne: false, yesFunc: enter });
    else enter();
  }
}
