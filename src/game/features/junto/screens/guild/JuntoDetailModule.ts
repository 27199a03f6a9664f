/*
 * Shows another guild and lets the player apply to join it. The opener passes the guild's data, an
 * id to look it up by, or both; draw accepts the data from either source and stores it in the
 * guild field, which the condition rows and button handlers then read. Later events feed the same
 * path: new guild data redraws everything, an application redraws the join button, and a refused
 * join asks for the data again.
 */
import { fClass, FViewBinder, mmodule, mstring, type OpenData } from '#src/framework';
import { ModuleName } from '#src/game/config/ModuleName';
import { GameProxy } from '#src/game/net/GameProxy';
import { PacketID } from '#src/game/net/PacketID';
import { mserverEvent } from '#src/game/net/ServerEvent';
import { muser } from '#src/game/player/UserData';
import { setLive } from '#src/game/widgets/components/setLive';
import { yesNo } from '#src/game/widgets/yesNo';
import { type JuntoDetailConItemGui, JuntoDetailUIGui } from '#src/gen/gui/Junto';
import type { GangShortInfo } from '#src/gen/messages';
import { mjuntoConst } from '../../JuntoConst';
import { mjuntoEvent } from '../../JuntoEvent';
import { JuntoLogic } from '../../JuntoLogic';
import { mjuntoProto } from '../../JuntoProto';
import { mjuntoUIUtil } from '../../JuntoUIUtil';
import { JuntoPanel } from '../juntoScreens';

const { JOIN_CON_TYPE, JUNTO_JOIN_CHECK } = mjuntoConst;
/**
 * The order of these values is the order of the rows, because the list renderer picks a condition
 * by its row index.
 */
const CONDITIONS = Object.values(JOIN_CON_TYPE);

/** Another guild, and what it asks of those who join. */
@fClass('JuntoDetailModule')
export class JuntoDetailModule extends JuntoPanel<JuntoDetailUIGui, OpenData<'JuntoDetailModule'>> {
  override guiCls = JuntoDetailUIGui;
  override binderCls = JuntoDetailBinder;
}

@fClass('JuntoDetailBinder')
class JuntoDetailBinder extends FViewBinder<JuntoDetailModule> {
  /** None while it is being fetched. The buttons are hidden then. */
  private guild?: GangShortInfo;
  /** The player came with a guild. */
  private wasMember = false;

  override initViews(): void {
    const { m_listCon, m_btnReport } = this.guiComp;
    m_btnReport.visible = false;
    m_listCon.itemRenderer = (i, row) => this.drawCondition(row, CONDITIONS[i]!);
    m_listCon.setVirtual();
  }

  override addEvents(): void {
    const { m_btnJoin, m_btnAllPeople } = this.guiComp;
    m_btnJoin.onClick(() => mjuntoProto.joinReq(this.guild!.gangId));
    m_btnAllPeople.onClick(() =>
      mmodule.showGuiModule(ModuleName.JuntoMemberListModule, { gangId: this.guild!.gangId }),
    );
    // A player who came without a guild is done here once one is gained, so the view closes. For
    // someone who already had a guild, an update of that guild leaves the view open.
    this.listen(JuntoLogic.instance, mjuntoEvent.MY_JUNTO_UPDATE, () => {
      if (!this.wasMember) this.module.hide(); // has just joined one
    });
    this.listen(JuntoLogic.instance, mjuntoEvent.CREATE_EVENT.APPLY_JOIN, this.drawJoin);
    this.listen(JuntoLogic.instance, mjuntoEvent.LOOK_JUNTO_INFO, ({ gang }) => {
      // Answers about other guilds are ignored. The id to match is that of the guild on view or,
      // before any has arrived, the id that was asked for: with guild 7 on view, an answer about
      // guild 9 changes nothing.
      if (gang.gangId === (this.guild?.gangId ?? this.moduleData.lookJuntoId)) this.draw(gang);
    });
    this.listen(GameProxy.instance, mserverEvent.REFUSED, id => {
      // A refusal can mean that the figures on view are out of date. The new answer comes back
      // through the listener above and redraws them.
      if (id === PacketID.WS_MSG_JUNTO_JOIN && this.guild) mjuntoProto.toLookGangReq(this.guild.gangId);
    });
  }

  override updateLang(): void {
    this.guiComp.m_lblDeclareTit.text = this.mLang.DETAIL.DECLARE_T;
  }

  override beforeShow(): void {
    const { info, lookJuntoId } = this.moduleData;
    // Taken anew at each showing, before any update can arrive, because the listener above
    // compares against the state on entry.
    this.wasMember = muser.myData.checkIsInJunto();
    this.draw(info);
    // Data passed by the opener is already on view by now, and the answer replaces it. With only
    // an id, the view stays in its unknown state until the answer comes.
    if (lookJuntoId) mjuntoProto.toLookGangReq(lookJuntoId);
  }

  private draw(guild?: GangShortInfo): void {
    const gui = this.guiComp;
    // Has to be set before the row count below, because drawCondition reads this field without a
    // check. With no guild the count is 0, so no row is drawn from missing data.
    this.guild = guild;
    gui.m_isKnown.selectedPage = yesNo(guild);
    gui.m_lblTitle.text = guild?.name ?? '';
    gui.m_listCon.numItems = guild ? CONDITIONS.length : 0;
    if (!guild) return;
    mjuntoUIUtil.setJuntoLogo(guild.badge, gui.m_compLogo.m_icon);
    gui.m_lblDeclare.text = guild.declare;
    gui.m_compFight.title = mstring.numFormat(guild.gangFight);
    this.drawJoin();
  }

  private drawJoin(): void {
    const { m_btnJoin } = this.guiComp;
    const { JOIN, APPLIED, MEMBER } = this.mLang.DETAIL;
    const hasApplied = !!this.guild && JuntoLogic.instance.hasApplyIng(this.guild.gangId);
    const isMember = muser.myData.checkIsInJunto();
    // Membership outranks an application: a player who has a guild sees the member title even if
    // an application to this one is still pending.
    m_btnJoin.title = isMember ? MEMBER : hasApplied ? APPLIED : JOIN;
    setLive(m_btnJoin, !isMember && !hasApplied);
    // A tap still tells why.
    m_btnJoin.m_isAsh.selectedPage = yesNo(!!this.guild && !this.hasRoomFor(this.guild));
  }

  private hasRoomFor({ playerNum, playerMaxNum, fightNeed }: GangShortInfo): boolean {
    // A place must be free, and the strength must reach the demand. With 50 places, 49 members
    // leave room and 50 do not; a strength equal to the demand is enough.
    return playerNum < playerMaxNum && muser.myData.attrInfo.fight >= fightNeed;
  }

  private drawCondition(row: JuntoDetailConItemGui, type: (typeof CONDITIONS)[number]): void {
    const { CON, CHECK_TXT, CON_LEVEL, PLAYER } = this.mLang.DETAIL;
    const { fightNeed, examine, mainLv, playerNum, playerMaxNum } = this.guild!;
    row.m_lblTit.text = CON[type];
    row.m_iconState.selectedPage = yesNo(type === JOIN_CON_TYPE.FIGHT);
    // All four texts are built for each row and the one for its type is picked, so every condition
    // type needs an entry here. For the check, text 1 says that applications are examined and text
    // 0 covers any other value.
    row.m_lblV.text = {
      [JOIN_CON_TYPE.FIGHT]: mstring.numFormat(fightNeed),
      [JOIN_CON_TYPE.CHECK]: CHECK_TXT[examine === JUNTO_JOIN_CHECK.YES ? 1 : 0]!,
      [JOIN_CON_TYPE.LEVEL]: mstring.replaceString(CON_LEVEL, mainLv),
      [JOIN_CON_TYPE.NUM_MAX]: mstring.replaceString(PLAYER, playerNum, playerMaxNum),
    }[type];
  }
}
