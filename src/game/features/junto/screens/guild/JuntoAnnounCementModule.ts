import { fClass, FViewBinder } from '#src/framework';
import { CommonCfg } from '#src/game/config/CommonCfg';
import { GLOBAL_ID } from '#src/game/config/GlobalId';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import { mplayerUtil } from '#src/game/widgets/heroes/PlayerUtil';
import { JuntoAnnounCementUIGui } from '#src/gen/gui/Junto';
import type { GangLivenessSC } from '#src/gen/messages';
import { UI_EVENT, type UiInput, type UiText } from '#src/uikit';
import { mjuntoConst } from '../../JuntoConst';
import { mjuntoEvent } from '../../JuntoEvent';
import { JuntoLogic } from '../../JuntoLogic';
import { mjuntoProto } from '../../JuntoProto';
import { drawTitle, JuntoPanel } from '../juntoScreens';

const { AUTH } = mjuntoConst;
const { NOTICE_INFO, UPDATE_DECLARE, UPDATE_NOTICE } = mjuntoEvent.NOTICE_EVENT;

interface EditorParts {
  input: UiInput;
  /** In place of the input, for a post without the right. */
  readOnly: UiText;
  hint: UiText;
  counter: UiText;
}

/** A text that some posts may edit. It is sent when the typing ends. */
class TextEditor {
  private readonly limit: number;
  /** As the guild has it. */
  private text = '';

  constructor(
    private readonly parts: EditorParts,
    private readonly right: number,
    limitId: number,
    private readonly send: (text: string) => void,
  ) {
    const { input, hint } = parts;
    this.limit = CommonCfg.getGlobalNumber(limitId);
    input.on(UI_EVENT.FOCUS_IN, () => (hint.visible = false));
    input.on(UI_EVENT.TEXT_CHANGED, () => this.count());
    input.on(UI_EVENT.FOCUS_OUT, () => this.finish());
  }

  show(text: string): void {
    const { input, readOnly, hint } = this.parts;
    const mayEdit = JuntoLogic.instance.hasPower(this.right);
    this.text = text;
    input.text = readOnly.text = text;
    input.visible = mayEdit;
    readOnly.visible = !mayEdit;
    hint.visible = mayEdit && !text;
    this.count();
  }

  /** The guild's text has changed. What is being typed stays. */
  follow(text: string): void {
    if (this.parts.input.focused) this.text = text;
    else this.show(text);
  }

  private count(): void {
    this.parts.counter.text = `${this.parts.input.text.length}/${this.limit}`;
  }

  private finish(): void {
    const { input, hint } = this.parts;
    hint.visible = !input.text;
    if (input.text.length > this.limit) mpopupUtil.toast('不符合长度');
    else if (input.text || this.text) this.send(input.text);
  }
}

/** The notice for members, the declaration for strangers, and yesterday's figures. */
@fClass('JuntoAnnounCementModule')
export class JuntoAnnounCementModule extends JuntoPanel<JuntoAnnounCementUIGui> {
  override guiCls = JuntoAnnounCementUIGui;
  override binderCls = JuntoAnnounCementBinder;
}

@fClass('JuntoAnnounCementBinder')
class JuntoAnnounCementBinder extends FViewBinder<JuntoAnnounCementModule> {
  private notice!: TextEditor;
  private declaration!: TextEditor;

  override initViews(): void {
    const gui = this.guiComp;
    this.notice = new TextEditor(
      { input: gui.m_GamguiText, readOnly: gui.m_Gamgui, hint: gui.m_GamguiTip, counter: gui.m_GamguiLimit },
      AUTH.CHANGE_NOTICE,
      GLOBAL_ID.JUNTO_NOTICE_LIMIT,
      mjuntoProto.onUpdateNoticeReq,
    );
    this.declaration = new TextEditor(
      { input: gui.m_XuanyanText, readOnly: gui.m_Xuanyan, hint: gui.m_XuanyanTip, counter: gui.m_XuanyanLimit },
      AUTH.CHANGE_DECLARE,
      GLOBAL_ID.JUNTO_DECLARE_LIMIT,
      mjuntoProto.onUpdateDeclareReq,
    );
  }

  override addEvents(): void {
    const junto = JuntoLogic.instance;
    this.guiComp.m_shoutBtn.onClick(() => mjuntoProto.onShoutReq());
    this.listen(junto, UPDATE_NOTICE, text => this.notice.follow(text));
    this.listen(junto, UPDATE_DECLARE, text => this.declaration.follow(text));
    this.listen(junto, NOTICE_INFO, this.drawSummary);
  }

  override beforeShow(): void {
    const { m_shoutBtn, m_lastInfo, m_playerInfo } = this.guiComp;
    const junto = JuntoLogic.instance;
    const { notice = '', declare = '' } = junto.getMyJuntoInfo()?.baseInfo ?? {};
    this.notice.show(notice);
    this.declaration.show(declare);
    m_shoutBtn.visible = junto.hasPower(AUTH.SHOUT);
    m_lastInfo.visible = m_playerInfo.visible = false;
    mjuntoProto.getNoticeInfoReq();
  }

  private drawSummary(summary: GangLivenessSC): void {
    const { m_lastInfo, m_playerInfo } = this.guiComp;
    m_lastInfo.m_title11.text = String(summary.lastMainExp);
    m_lastInfo.m_title22.text = String(summary.lastOfferTotal);
    m_lastInfo.m_title33.text = String(summary.fightRank);
    m_playerInfo.m_gameName.text = summary.firPName;
    mplayerUtil.setCircleHeadbyPersonal(m_playerInfo.m_head, summary.firPersonal);
    drawTitle(m_playerInfo.m_roleTitle, summary);
    m_lastInfo.visible = m_playerInfo.visible = true;
  }
}
