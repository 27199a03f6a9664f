/*
 * Lists the players who have applied to the guild and lets them be admitted one by one, or all be
 * admitted or ignored at once. Opening draws what JuntoLogic already holds and asks the server for
 * the current list; REQ_LIST_UPDATE then draws again. Admitting and ignoring pass through
 * checkPowerBeforeDo, which is handed the request as a function.
 */
import { fClass, FViewBinder, mstring } from '#src/framework';
import { inPlace } from '#src/game/widgets/lists/inPlace';
import { yesNo } from '#src/game/widgets/yesNo';
import { type JuntoReqListItemGui, JuntoReqListUIGui } from '#src/gen/gui/Junto';
import type { ApplyGangPlayerInfo } from '#src/gen/messages';
import { MOST_APPLICANTS } from '../../JuntoConst';
import { mjuntoEvent } from '../../JuntoEvent';
import { JuntoLogic } from '../../JuntoLogic';
import { mjuntoProto } from '../../JuntoProto';
import { drawPerson, JuntoPanel } from '../juntoScreens';

/** The guild's applicants. */
@fClass('JuntoReqListModule')
export class JuntoReqListModule extends JuntoPanel<JuntoReqListUIGui> {
  override guiCls = JuntoReqListUIGui;
  override binderCls = JuntoReqListBinder;
}

@fClass('JuntoReqListBinder')
class JuntoReqListBinder extends FViewBinder<JuntoReqListModule> {
  private applicants: ApplyGangPlayerInfo[] = [];

  override initViews(): void {
    const { m_listReq } = this.guiComp;
    // Rows are drawn by index from `applicants`, so that array has to be replaced before the list
    // is told its new length.
    m_listReq.itemRenderer = (i, row) => this.drawApplicant(row, this.applicants[i]!);
    m_listReq.setVirtual();
  }

  override addEvents(): void {
    const junto = JuntoLogic.instance;
    this.guiComp.m_btnAllPass.onClick(() => junto.checkPowerBeforeDo(mjuntoProto.passAllJoinReq));
    this.guiComp.m_btnAllIgnore.onClick(() => junto.checkPowerBeforeDo(mjuntoProto.ignoreAllJoinReq));
    this.listen(junto, mjuntoEvent.JOIN_EVENT.REQ_LIST_UPDATE, this.draw);
  }

  override beforeShow(): void {
    this.guiComp.m_listReq.reset();
    this.draw();
    // Only the answer can say that nobody has applied.
    if (!this.applicants.length) {
      // These two lines take back what draw() has just set: an empty list would show as "nobody"
      // before the server has answered. The next draw() sets both again.
      this.guiComp.m_isEmpty.selectedPage = 'no';
      this.guiComp.m_lblReqPro.text = '';
    }
    mjuntoProto.getApplyedPlayerListReq();
  }

  private draw(): void {
    const { m_listReq, m_lblReqPro, m_lblNumPro, m_isEmpty, m_btnAllPass } = this.guiComp;
    const { REQ_PRO, NUM_PRO } = this.mLang.JOIN_REQ;
    const junto = JuntoLogic.instance;
    // The player id is what identifies an applicant from one list to the next, since the index
    // shifts when somebody is admitted.
    this.applicants = inPlace(m_listReq, junto.reqPlayerList, ({ playerId }) => playerId);
    m_listReq.renew(this.applicants.length);
    m_isEmpty.selectedPage = yesNo(!this.applicants.length);
    m_lblReqPro.text = mstring.replaceString(REQ_PRO, junto.reqPlayerList.length, MOST_APPLICANTS);
    // Before the guild's data is there, the member count shows as 0.
    m_lblNumPro.text = mstring.replaceString(NUM_PRO, junto.getMyJuntoInfo()?.playerList.length ?? 0, junto.seats);
    m_btnAllPass.m_isAsh.selectedPage = yesNo(junto.isFull);
  }

  private drawApplicant(row: JuntoReqListItemGui, applicant: ApplyGangPlayerInfo): void {
    drawPerson(row, applicant);
    row.m_lblName.text = applicant.name;
    row.m_compLevel.title = String(applicant.level);
    row.m_compFight.title = mstring.numFormat(applicant.fight);
    row.m_btnPass.m_isAsh.selectedPage = yesNo(JuntoLogic.instance.isFull);
    // A virtual list reuses its rows, so the handler is set at each drawing and holds the
    // applicant now in the row. The request takes a list of ids, here with a single one.
    row.m_btnPass.setClick(() =>
      JuntoLogic.instance.checkPowerBeforeDo(() => mjuntoProto.passJoinReq([applicant.playerId])),
    );
  }
}
