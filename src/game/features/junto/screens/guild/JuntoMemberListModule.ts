/*
 * Shows a guild's members in order of post and opens a member's profile on a click. The opener may
 * hand over the players or just a guild id, in which case the list starts empty and is filled when
 * the server answers.
 */
import { fClass, FViewBinder, mmodule, mstring, type OpenData } from '#src/framework';
import { mcommonConst } from '#src/game/config/CommonConst';
import { ModuleName } from '#src/game/config/ModuleName';
import type { PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { type JuntoMemberListItemGui, JuntoMemberListUIGui } from '#src/gen/gui/Junto';
import type { GangPlayerInfo } from '#src/gen/messages';
import { mjuntoEvent } from '../../JuntoEvent';
import { JuntoLogic } from '../../JuntoLogic';
import { mjuntoProto } from '../../JuntoProto';
import { drawPerson, JuntoPanel, postName } from '../juntoScreens';

/** The members of any guild. */
@fClass('JuntoMemberListModule')
export class JuntoMemberListModule extends JuntoPanel<JuntoMemberListUIGui, OpenData<'JuntoMemberListModule'>> {
  override guiCls = JuntoMemberListUIGui;
  override binderCls = JuntoMemberListBinder;
  override defData: PanelOptions = { emptyClose: true };
}

@fClass('JuntoMemberListBinder')
class JuntoMemberListBinder extends FViewBinder<JuntoMemberListModule> {
  private members: GangPlayerInfo[] = [];

  override initViews(): void {
    const { m_listPeople } = this.guiComp;
    m_listPeople.itemRenderer = (i, row) => this.listPeopleItemRender(row, this.members[i]!);
    m_listPeople.setVirtual();
  }

  override addEvents(): void {
    this.guiComp.m_listPeople.onClickItem(i => this.onClickOnePeople(this.members[i]!));
    // The event carries the members of whichever guild was asked for, so an answer for another
    // guild is ignored. Otherwise a late one could replace the list on display.
    this.listen(JuntoLogic.instance, mjuntoEvent.MEMBERS_LIST_UPDATE, ({ baseInfo, playerList }) => {
      if (baseInfo.gangId === this.moduleData.gangId) this.draw(playerList);
    });
  }

  override updateLang(): void {
    this.guiComp.m_title.text = this.mLang.ALL_PEOPLE.TIT;
  }

  override beforeShow(): void {
    const { gangId, playerList } = this.moduleData;
    this.guiComp.m_listPeople.reset();
    this.draw(playerList ?? []);
    // A list that was handed over is used as it is, even an empty one. The server is asked only
    // when there is no list and the guild id is not 0 or missing.
    if (!playerList && gangId) mjuntoProto.getMembersReq(gangId);
  }

  private draw(members: GangPlayerInfo[]): void {
    // Sorts by post number, lowest first: posts 3, 1, 2 become 1, 2, 3. The sort works in place,
    // so the array of the opener or of the event is reordered too; copy it first if its order
    // matters there.
    this.members = members.sort((a, b) => a.occup - b.occup);
    this.guiComp.m_listPeople.numItems = members.length;
  }

  private listPeopleItemRender(row: JuntoMemberListItemGui, member: GangPlayerInfo): void {
    drawPerson(row, member);
    row.m_head.stopPropagation(true); // the row would open the profile a second time
    row.m_lblName.text = member.name;
    row.m_lblPost.text = mstring.replaceString(this.mLang.ALL_PEOPLE.POST, postName(member.occup));
    row.m_compLevel.title = String(member.level);
    row.m_compFight.title = mstring.numFormat(member.fight);
  }

  private onClickOnePeople({ playerId, serverId }: GangPlayerInfo): void {
    const formationId = mcommonConst.FORMATION_FID.TRAVEL;
    mmodule.showGuiModule(ModuleName.UserInfoModule, { playerId, serverId, formationId });
  }
}
