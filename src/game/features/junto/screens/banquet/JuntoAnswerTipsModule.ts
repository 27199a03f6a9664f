/*
 * Shows one quiz question at a time, lets the player leaf back through earlier ones and sends the
 * chosen answer. Questions and answers given are read from `JuntoLogic` whenever they are needed,
 * so the binder itself holds only two numbers. Opening the panel and `TOPIC_REFRESH` both jump to
 * the question being asked, while an incoming answer redraws the page in view. All drawing runs
 * through `upDataText`, which also keeps the number in range.
 */
import { fClass, FViewBinder } from '#src/framework';
import type { PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { yesNo } from '#src/game/widgets/yesNo';
import { JuntoAnswerTipsGui, type JuntoAnswerTipsIteamGui } from '#src/gen/gui/Junto';
import type { AnswerInfo, GangPartyProgSC, QuesAndAnswer } from '#src/gen/messages';
import { mjuntoEvent } from '../../JuntoEvent';
import { JuntoLogic } from '../../JuntoLogic';
import { mjuntoProto } from '../../JuntoProto';
import { JuntoPanel } from '../juntoScreens';

const { DINNE_RANSWER, TOPIC_REFRESH } = mjuntoEvent.DINNER;
const LABELS = ['A:', 'B:', 'C:', 'D:'];
/** Pages of an option's `m_isDui`. */
const MARK = { NONE: '0', RIGHT: '1', WRONG: '2' } as const;

/** A question of the banquet's quiz. The venue's clock opens it and turns to the next. */
@fClass('JuntoAnswerTipsModule')
export class JuntoAnswerTipsModule extends JuntoPanel<JuntoAnswerTipsGui> {
  override guiCls = JuntoAnswerTipsGui;
  /**
   * Evaluated per instance, so the class may be declared further down.
   */
  override binderCls = JuntoAnswerTipsBinder;
  override defData: PanelOptions = {};

  protected override onEnable(): void {
    super.onEnable();
    this.binder?.onTopicRefresh();
  }
}

@fClass('JuntoAnswerTipsBinder')
class JuntoAnswerTipsBinder extends FViewBinder<JuntoAnswerTipsModule> {
  /** The numbers of the question being asked, and of the one shown. */
  private askCurrNum = 1;
  /**
   * Counts from 1 and never goes past `askCurrNum`, so that later questions stay hidden.
   */
  private moveIndex = 1;

  override addEvents(): void {
    const { m_btn_sq, m_Btn_left, m_btn_right } = this.guiComp;
    this.module.leaveBy(m_btn_sq);
    m_Btn_left.onClick(this.onLeft, this);
    m_btn_right.onClick(this.onRight, this);
    // The option's index, from 0, is what goes out as `chooseId`.
    this.options.forEach((option, i) => option.onClick(() => this.answer(i)));
    this.listen(JuntoLogic.instance, DINNE_RANSWER, this.onDinneRanswer);
    this.listen(JuntoLogic.instance, TOPIC_REFRESH, this.onTopicRefresh);
  }

  private get party(): GangPartyProgSC | null {
    return JuntoLogic.instance.banquet.GangPartyProg;
  }
  private get options(): JuntoAnswerTipsIteamGui[] {
    const { m_AnswerBg0, m_AnswerBg1, m_AnswerBg2, m_AnswerBg3 } = this.guiComp;
    return [m_AnswerBg0, m_AnswerBg1, m_AnswerBg2, m_AnswerBg3];
  }
  private get question(): QuesAndAnswer | undefined {
    // Undefined as long as there is no progress or the list is empty.
    return this.party?.qaaList[this.moveIndex - 1];
  }
  private recordOf(id: number): AnswerInfo | undefined {
    return this.party?.answerInfoList.find(({ quesId }) => quesId === id);
  }

  /**
   * No check at the ends here, as `upDataText` brings the number back into range.
   */
  private onLeft(): void {
    this.upDataText(this.moveIndex - 1);
  }
  private onRight(): void {
    this.upDataText(this.moveIndex + 1);
  }

  onTopicRefresh(): void {
    // A missing number, or one below 1, counts as the first question.
    this.askCurrNum = Math.max(1, this.party?.progress?.askCurrNum ?? 1);
    this.upDataText(this.askCurrNum);
  }

  private upDataText(number: number): void {
    const { m_tltle, m_tltleName, m_Mask, m_Btn_left, m_btn_right } = this.guiComp;
    const last = Math.min(this.askCurrNum, this.party?.qaaList.length ?? 0);
    // With five questions and the third being asked, `last` is 3, so a step right from 3 stays at
    // 3. An empty list gives 1, for which no question is found, and the panel is left as it was.
    this.moveIndex = Math.max(1, Math.min(number, last));
    if (!this.question) return;
    const { id, question, answerList, rightAnswer } = this.question;
    const record = this.recordOf(id);
    // Settled means answered, or already followed by a later question; until then the right answer
    // isn't marked.
    const isSettled = !!record || this.moveIndex < this.askCurrNum;
    m_tltle.text = `第${this.moveIndex}题`;
    m_tltleName.text = question;
    m_Mask.visible = false;
    m_Btn_left.grayed = this.moveIndex === 1;
    m_btn_right.grayed = this.moveIndex === last;
    this.options.forEach((option, i) => {
      // Without a record this compares with undefined and holds for no option.
      const isChosen = i === record?.chooseId;
      option.stake = id;
      option.visible = i < answerList.length;
      option.m_text.text = LABELS[i]! + (answerList[i] ?? '');
      // Right is tested first, so a correct choice isn't marked wrong. If 2 is right and 0 was
      // chosen, 2 shows right, 0 wrong and the others nothing.
      option.m_isDui.selectedPage = isSettled && i === rightAnswer ? MARK.RIGHT : isChosen ? MARK.WRONG : MARK.NONE;
      option.m_isDouble.selectedPage = yesNo(isChosen && record.top3 === 1);
    });
  }

  /** An earlier question shows its answer, and takes none; nor does one that has been answered. The first tap counts. */
  private answer(askIndex: number): void {
    const { question } = this;
    if (!question || this.moveIndex !== this.askCurrNum || this.recordOf(question.id)) return;
    mjuntoProto.onDinneRanswerRep({ quesId: question.id, chooseId: askIndex });
  }

  /**
   * Keeps the page in view, even if the player has leafed back.
   */
  private onDinneRanswer(): void {
    this.upDataText(this.moveIndex);
  }
}
