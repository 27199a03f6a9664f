/*
 * Lets officers edit the guild's notice and declaration, and shows the figures of the day before.
 * Each text has its own `TextEditor`, which holds the guild's version in `text` and compares the
 * input with it. Typing is kept as a draft, leaving the input sends it after a short delay, and
 * the guild's changes come back through `follow`. `beforeShow` fills both editors and asks for the
 * figures, which `drawSummary` draws when they arrive.
 */
import { fClass, FViewBinder, type JTimer, mlang } from '#src/framework';
import { CommonCfg } from '#src/game/config/CommonCfg';
import { GLOBAL_ID } from '#src/game/config/GlobalId';
import { mdrafts } from '#src/game/player/drafts';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import { mplayerUtil } from '#src/game/widgets/heroes/PlayerUtil';
import { JuntoAnnounCementUIGui } from '#src/gen/gui/Junto';
import type { GangLivenessSC } from '#src/gen/messages';
import { UI_EVENT, type UiEvent, type UiInput, type UiText } from '#src/uikit';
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

/** Seconds in which the player may still turn out to be leaving. */
const BEFORE_SENDING = 0.5;

/** A text that some posts may edit. It is sent when the typing ends, but stays a draft where the player backs out. */
class TextEditor {
  private readonly limit: number;
  /**
   * The pending send, kept so that `finish` can stop it when the text goes out sooner.
   */
  private finishing: JTimer | null = null;
  /** As the guild has it. */
  private text = '';

  constructor(
    private readonly parts: EditorParts,
    private readonly screen: { readonly timer: JTimer },
    private readonly right: number,
    limitId: number,
    private readonly send: (text: string) => void,
  ) {
    const { input, hint } = parts;
    this.limit = CommonCfg.getGlobalNumber(limitId);
    input.on(UI_EVENT.FOCUS_IN, () => (hint.visible = false));
    input.on(UI_EVENT.TEXT_CHANGED, () => {
      mdrafts.keep(this.draft, input.text, this.text);
      this.count();
    });
    input.on(UI_EVENT.FOCUS_OUT, ({ data: backsOut }: UiEvent) => {
      hint.visible = !input.text;
      // Backing out schedules nothing, and the draft stays. Otherwise the timer looks again when
      // it fires: if the player is back in the input by then, it sends nothing and waits for the
      // next time he leaves.
      if (!backsOut)
        this.finishing = this.screen.timer.scheduleOnce(this, () => input.focused || this.finish(), BEFORE_SENDING);
    });
  }

  show(text: string): void {
    const { input, readOnly, hint } = this.parts;
    const mayEdit = JuntoLogic.instance.hasPower(this.right);
    this.text = text;
    readOnly.text = text;
    // A draft takes precedence over the guild's text, but only for a post that may edit; others
    // get the guild's text.
    input.text = (mayEdit ? mdrafts.get<string>(this.draft, text) : undefined) ?? text;
    input.visible = mayEdit;
    readOnly.visible = !mayEdit;
    hint.visible = mayEdit && !input.text;
    this.count();
  }

  private get draft(): string {
    // Named after the right, which differs between the two editors, so their drafts don't mix.
    return `guild text ${this.right}`;
  }

  /** The guild's text has changed. What is being typed stays. */
  follow(text: string): void {
    // The guild now has exactly what the input holds, so there is nothing left to keep as a draft.
    if (this.parts.input.text === text) mdrafts.drop(this.draft);
    // Moving only the base keeps the typed text and the cursor in place, and `isChanged` then
    // compares with the guild's latest version.
    if (this.parts.input.focused) this.text = text;
    else this.show(text);
  }

  get isChanged(): boolean {
    // The input is hidden from a post without the right, so such a player never counts as having
    // unsaved changes.
    return this.parts.input.visible && this.parts.input.text !== this.text;
  }

  private count(): void {
    this.parts.counter.text = `${this.parts.input.text.length}/${this.limit}`;
  }

  /** For a deed that uses the text: sends what has been typed. False if it can't be sent. */
  sendNow(): boolean {
    // A text over the limit isn't sent and stays changed: with a limit of 50, typing 51 characters
    // brings the toast and returns false, and the shout is held back.
    if (this.isChanged) this.finish();
    return !this.isChanged;
  }

  private finish(): void {
    const { text } = this.parts.input;
    // Leaving the input by tapping the shout button has already scheduled a send; stopping it
    // avoids a second one.
    this.finishing?.stop();
    if (text.length > this.limit) mpopupUtil.toast('不符合长度');
    else if (text || this.text) {
      // Taken as the guild's version without waiting for the answer. That is why `sendNow` can
      // report success at once.
      this.text = text;
      this.send(text);
    }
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
      this.module,
      AUTH.CHANGE_NOTICE,
      GLOBAL_ID.JUNTO_NOTICE_LIMIT,
      mjuntoProto.onUpdateNoticeReq,
    );
    this.declaration = new TextEditor(
      { input: gui.m_XuanyanText, readOnly: gui.m_Xuanyan, hint: gui.m_XuanyanTip, counter: gui.m_XuanyanLimit },
      this.module,
      AUTH.CHANGE_DECLARE,
      GLOBAL_ID.JUNTO_DECLARE_LIMIT,
      mjuntoProto.onUpdateDeclareReq,
    );
  }

  override addEvents(): void {
    const junto = JuntoLogic.instance;
    // The declaration goes out before the shout that uses it.
    this.guiComp.m_shoutBtn.onClick(() => void (this.declaration.sendNow() && mjuntoProto.onShoutReq()));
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
    // Hidden and blanked until the answer comes, so the figures of an earlier opening don't show
    // meanwhile.
    m_playerInfo.visible = false;
    for (const figure of [m_lastInfo.m_title11, m_lastInfo.m_title22, m_lastInfo.m_title33]) figure.text = '';
    mjuntoProto.getNoticeInfoReq();
  }

  override beforeHide(): void {
    // Only a warning: closing isn't stopped, and nothing is sent from here.
    if (this.notice.isChanged || this.declaration.isChanged) mpopupUtil.toast(mlang.text('TOAST').NOT_SAVED);
  }

  private drawSummary(summary: GangLivenessSC): void {
    const { m_lastInfo, m_playerInfo } = this.guiComp;
    m_lastInfo.m_title11.text = String(summary.lastMainExp);
    m_lastInfo.m_title22.text = String(summary.lastOfferTotal);
    m_lastInfo.m_title33.text = String(summary.fightRank);
    m_playerInfo.m_gameName.text = summary.firPName;
    mplayerUtil.setCircleHeadbyPersonal(m_playerInfo.m_head, summary.firPersonal);
    drawTitle(m_playerInfo.m_roleTitle, summary);
    m_playerInfo.visible = true;
  }
}
