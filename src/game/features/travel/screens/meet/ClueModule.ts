/*
 * Shows the clues in two virtual lists, one per tab, and opens a clue's dialogue on a click. Both
 * lists are cut from `TravelLogic.clueList` by `updateLists`, which runs on each change of tab and
 * on `UPDATE_MEET_CLUEDATA`. Opening the panel or choosing the first tab also asks the server for
 * the list, and clicking a clue there reports it.
 */
import { EventManager, fClass, FViewBinder, mmodule } from '#src/framework';
import { ModuleName } from '#src/game/config/ModuleName';
import { CompPanelUIBase, type PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { type TravelClueItemGui, TravelClueUIGui } from '#src/gen/gui/Travel';
import { TravelCfg } from '../../TravelCfg';
import { mtravelConst } from '../../TravelConst';
import { mtravelEvent } from '../../TravelEvent';
import { TravelLogic } from '../../TravelLogic';
import { mtravelProto } from '../../TravelProto';
import { type Affair, drawAffair, isDialog, NO_DATA } from './drawAffair';

const { MEET_NOTREAD, MEET_READ } = mtravelConst.MEET_VIEW_TYPE;

interface Clue {
  affair: Affair;
  isRead: boolean;
}

function drawClue(row: TravelClueItemGui, { affair, isRead }: Clue): void {
  drawAffair(row, affair);
  // Set on each drawing, as a virtual list uses its rows again for other clues.
  row.m_redDot.visible = !isRead;
}

const showDialog = ({ affair }: Clue): void =>
  mmodule.showGuiModule(ModuleName.MeetCommentModule, {
    showMask: false,
    emptyClose: true,
    dialogueID: affair.DialogueID,
  });

/** The clues that meetings left: all of them on the first tab, the read ones on the second. */
@fClass('ClueModule')
export class ClueModule extends CompPanelUIBase<TravelClueUIGui> {
  override guiCls = TravelClueUIGui;
  override binderCls = ClueBinder;
  override defData: PanelOptions = { showBack: true, showLobbyTop: true };
}

@fClass('ClueBinder')
class ClueBinder extends FViewBinder<ClueModule> {
  private clues: Clue[] = [];
  private readClues: Clue[] = [];
  /**
   * Kept because `updateLists` also runs on an event and must know which list the empty tip speaks
   * for.
   */
  private tab: number = MEET_NOTREAD;

  override initViews(): void {
    const { m_mlist, m_readList, m_notDataTip } = this.guiComp;
    // Looks up `this.clues` at the time of drawing, so the array and `numItems` have to change
    // together.
    m_mlist.itemRenderer = (i, row) => drawClue(row, this.clues[i]!);
    m_readList.itemRenderer = (i, row) => drawClue(row, this.readClues[i]!);
    m_mlist.setVirtual();
    m_readList.setVirtual();
    m_notDataTip.m_rich.text = NO_DATA;
  }

  override addEvents(): void {
    const { m_mlist, m_readList, m_notReadBtn, m_readBtn } = this.guiComp;
    m_notReadBtn.onClick(() => this.selectTab(MEET_NOTREAD));
    m_readBtn.onClick(() => this.selectTab(MEET_READ));
    m_mlist.onClickItem(i => {
      showDialog(this.clues[i]!);
      // Sent on each click, also for a clue already read. The second list sends nothing, since its
      // clues are read.
      mtravelProto.updateMeetClueState(this.clues[i]!.affair.AffairID);
    });
    m_readList.onClickItem(i => showDialog(this.readClues[i]!));
    this.listen(EventManager.instance, mtravelEvent.TRAVEL_EVENT_ID.UPDATE_MEET_CLUEDATA, this.updateLists);
  }

  override update(): void {
    this.guiComp.m_mlist.reset();
    this.guiComp.m_readList.reset();
    this.selectTab(MEET_NOTREAD);
  }

  private selectTab(tab: number): void {
    const { m_tab, m_mlist, m_readList } = this.guiComp;
    // Set before `updateLists`, which reads it for the empty tip.
    this.tab = tab;
    m_tab.selectedPage = tab === MEET_READ ? 'read' : 'clues';
    m_mlist.visible = tab === MEET_NOTREAD;
    m_readList.visible = tab === MEET_READ;
    this.updateLists();
    // The known clues are drawn first, without waiting for this request. The second tab asks for
    // nothing and shows what is already there.
    if (tab === MEET_NOTREAD) mtravelProto.getMeetClueList();
  }

  /** Dialogues first, by falling id; the others as the server lists them. */
  private updateLists(): void {
    const { m_mlist, m_readList, m_achievenDot, m_notDataTip } = this.guiComp;
    const all = TravelLogic.instance.clueList.flatMap(({ affairId, read }) => {
      const affair = TravelCfg.getAffairCfg(affairId);
      // A clue without a config row is left out; any status but `NOT_READ` counts as read.
      return affair ? { affair, isRead: read !== mtravelConst.ACROES_CLUE_READ_STATUS.NOT_READ } : [];
    });
    // Dialogues 3 and 9 with the others 5 and 2 give 9, 3, 5, 2.
    const dialogs = all.filter(({ affair }) => isDialog(affair)).sort((a, b) => b.affair.AffairID - a.affair.AffairID);
    this.clues = [...dialogs, ...all.filter(({ affair }) => !isDialog(affair))];
    // Cut from the sorted list, so both tabs have the same order.
    this.readClues = this.clues.filter(clue => clue.isRead);
    m_mlist.numItems = this.clues.length;
    m_readList.numItems = this.readClues.length;
    m_achievenDot.visible = TravelLogic.instance.clueDot();
    m_notDataTip.visible = !(this.tab === MEET_READ ? this.readClues : this.clues).length;
  }
}
