/*
 * Shows the dialogue of one `dialogueID` in a scrollable text, with an arrow for each end. An
 * update fills the text, measures how far it can scroll and returns it to the top; scroll events
 * then switch the arrows by comparing the position with that stored range.
 */
import { fClass, FViewBinder, type OpenData } from '#src/framework';
import { CompPanelUIBase, type PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { TravelMeetCommentUIGui } from '#src/gen/gui/Travel';
import { UI_EVENT } from '#src/uikit';
import { TravelCfg } from '../../TravelCfg';
import { TravelLogic } from '../../TravelLogic';

type Data = OpenData<'MeetCommentModule'>;

/** A single line that is lower than this does not scroll. */
const SCROLL_HEIGHT = 800;

/** The whole dialogue of a clue as one text. */
@fClass('MeetCommentModule')
export class MeetCommentModule extends CompPanelUIBase<TravelMeetCommentUIGui, Data> {
  override guiCls = TravelMeetCommentUIGui;
  override binderCls = MeetCommentBinder;
  override defData: PanelOptions = { showBack: true };
}

@fClass('MeetCommentBinder')
class MeetCommentBinder extends FViewBinder<MeetCommentModule> {
  /**
   * Distance between the top and bottom scroll positions, 0 or less when the text fits. It starts
   * at 0, so a scroll event before the first update changes no arrow.
   */
  private scrollRange = 0;

  override addEvents(): void {
    this.guiComp.m_richRext.on(UI_EVENT.SCROLL, () => this.updateArrows());
  }

  override update({ dialogueID }: Data): void {
    const { m_richRext: view, m_touchBg, m_topArrow, m_bottomArrow } = this.guiComp;
    const lines = TravelCfg.getAffairDialogCfg(dialogueID)?.length ?? 0;
    view.m_contentLabel.text = TravelLogic.getAffairDialog([dialogueID]);
    m_touchBg.visible = lines <= 1 && view.m_contentLabel.height < SCROLL_HEIGHT;
    // Measured after the new text is set, since the content height depends on it. Content of 1000
    // in a view of 800 gives a range of 200.
    this.scrollRange = view.scrollPane!.contentHeight - view.height;
    view.scrollPane!.scrollTop();
    m_topArrow.visible = false;
    m_bottomArrow.visible = this.scrollRange > 0;
  }

  /** Between the two ends the arrows stay as they are. */
  private updateArrows(): void {
    const { m_richRext, m_topArrow, m_bottomArrow } = this.guiComp;
    const { posY } = m_richRext.scrollPane!;
    if (this.scrollRange <= 0 || (posY > 0 && posY < this.scrollRange)) return;
    // Only the two ends get here, so exactly one arrow shows: the bottom one at the top, the top
    // one once `posY` has reached the range.
    m_bottomArrow.visible = posY <= 0;
    m_topArrow.visible = posY > 0;
  }
}
