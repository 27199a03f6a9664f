import { type FViewModule, mlang, mstring } from '#src/framework';
import { CommonCfg } from '#src/game/config/CommonCfg';
import { GLOBAL_ID } from '#src/game/config/GlobalId';
import type { BagStack } from '#src/game/features/bag/BagConst';
import { UnlockLogic } from '#src/game/features/guide/UnlockLogic';
import { RoleCfg } from '#src/game/features/knight/RoleCfg';
import type { RoleInfo } from '#src/game/player/RoleInfo';
import { muser } from '#src/game/player/UserData';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import type { ChatInputUIGui } from '#src/gen/gui/Chat';
import { UI_EVENT } from '#src/uikit';
import { ChatChannel, mchatConst, mchatType, ShareMsgType } from '../ChatConst';
import { mchatProto } from '../ChatProto';
import { ChatUtils } from '../ChatUtils';
import { ChatInputItemModel } from './ChatInputItemModel';
import { ChatInputKnightModel } from './ChatInputKnightModel';
import type { InputShareInfo } from '../ChatDrafts';
import { followMarker } from './shareMarker';
import { GameProxy } from '#src/game/net/GameProxy';
import { yesNo } from '#src/game/widgets/yesNo';
import { ChatLogic } from '../ChatLogic';

const { System, Gang } = ChatChannel;
const { InputFactionType } = mchatType;

const setting = (id: number) => CommonCfg.getGlobalId(id)?.Value ?? [];
const texts = () => mlang.text(mchatConst.LANG_KEY);
const toastTooLong = () => mpopupUtil.toast(mlang.text('SIGN').SIGN_OUT_OF_LENGTH);
const twoDigits = (index: number) => String(index).padStart(2, '0');
/** An entry of the interval setting, such as "1_10", in seconds. */
const intervalOf = (index: number) => Number(String(setting(GLOBAL_ID.CHAT_INTERVAL_TIME)[index]).split('_')[1]);

/** The full chat's text field, with the panel of emojis, heroes and items. */
export class ChatInputBar {
  readonly itemPicker: ChatInputItemModel;
  private readonly knightPicker: ChatInputKnightModel;

  /** Unlock type and value, then the prompts: locked, outside a guild, locked inside a guild. */
  private readonly _conditionArray = setting(GLOBAL_ID.CHAT_UNLOCK);
  private readonly _inputMaxStrNum = Number(setting(GLOBAL_ID.CHAT_CHAR_LIMIT)[0] ?? 100);
  /** In seconds, like the two times below. The world interval also holds for the local channel. */
  private readonly _worldMessageSendCD = intervalOf(0);
  private readonly _juntoMessageSendCD = intervalOf(1);
  private _worldMessageLastTime = 0;
  private _juntoMessageLastTime = 0;

  private _preInputText = '';
  /** At most one. */
  private _aShareInfo: InputShareInfo[] = [];

  constructor(
    private readonly view: ChatInputUIGui,
    screen: Pick<FViewModule, 'isActive'>,
    private readonly getCurChannel: () => number,
  ) {
    const { m_inputMsg, m_listEmoji, m_factionState, m_openState } = view;
    m_inputMsg.maxLength = this._inputMaxStrNum;
    m_inputMsg.prompt = texts().INPUT_EMPTY_TIP;
    m_inputMsg.on(UI_EVENT.TEXT_CHANGED, () => this._onInputChanged());

    this.itemPicker = new ChatInputItemModel(view, screen, stack => this._inputItemSelectCallback(stack));
    this.itemPicker.init();
    this.knightPicker = new ChatInputKnightModel(view.m_filterFaction, view, [...muser.myData.roleInfoList], true);
    this.knightPicker.setHeadEmptyText(mlang.text('TOAST').NOT_DATA);
    this.knightPicker.init(hero => this._inputKnightItemClick(hero));

    m_listEmoji.itemRenderer = (i, button) => (button.icon = ChatUtils.emojiUrl(twoDigits(i)));
    m_listEmoji.numItems = mchatConst.EMOJI_NUM;
    m_listEmoji.onClickItem(i => this._onClickEmoji(`$${twoDigits(i)}`));

    // Closing turns back one page and opening turns forth again, so the panel reopens where it was.
    m_openState.on(UI_EVENT.STATUS_CHANGED, () => {
      m_factionState.selectedIndex = Math.max(m_factionState.previousIndex, InputFactionType.Emoji);
    });
    m_factionState.on(UI_EVENT.STATUS_CHANGED, () => {
      if (m_factionState.selectedIndex === InputFactionType.Knight)
        this.knightPicker.setRoleList([...muser.myData.roleInfoList]);
    });
    view.m_btnOpen.onClick(() => this.openPanel());
    view.m_btnClose.onClick(() => this._closeItemState());
    view.m_btnSend.onClick(() => this._onSendMessageClick());
    m_inputMsg.on(UI_EVENT.SUBMIT, () => {
      this._onSendMessageClick();
      m_inputMsg.focus(); // for the next line
    });
  }

  // ---- who may write ----

  private get isUnlocked(): boolean {
    const [type, value] = this._conditionArray;
    return UnlockLogic.instance.isUnlock(Number(type), Number(value));
  }

  private get mayWrite(): boolean {
    return this.isUnlocked && (this.getCurChannel() !== Gang || muser.myData.checkIsInJunto());
  }

  updateInputStatus(): void {
    if (this.getCurChannel() === System) return;
    const { m_inputMsg: field } = this.view;
    field.enabled = this.mayWrite;
    field.align = field.enabled ? 'left' : 'center';
    field.prompt = field.enabled ? texts().INPUT_EMPTY_TIP : this.lockedPrompt();
    if (!field.enabled) {
      this._closeItemState(); // the player may have been writing when the guild was lost
      this._clearInput(false);
    } else this.showDraft();
  }

  /** Each channel has its own. */
  private showDraft(): void {
    const { text, share } = ChatLogic.instance.drafts.of(this.getCurChannel());
    this._aShareInfo = share ? [share] : [];
    if (text !== this.view.m_inputMsg.text) this.setText(text);
  }

  /** The line comes back, and may be sent again at once. */
  lineRefused(): void {
    this._worldMessageLastTime = this._juntoMessageLastTime = 0;
    this.updateInputStatus();
  }

  private lockedPrompt(): string {
    const [, , locked, noGuild, lockedMember] = this._conditionArray;
    if (this.getCurChannel() !== Gang) return String(locked);
    if (this.isUnlocked) return String(noGuild);
    return String(muser.myData.checkIsInJunto() ? lockedMember : locked);
  }

  _updateInputLimit(): void {
    const isLimited = this.getCurChannel() === System;
    this.view.m_limitState.selectedPage = yesNo(isLimited);
    if (isLimited) this._closeItemState();
  }

  // ---- the panel ----

  private openPanel(): void {
    if (this.getCurChannel() === System) return;
    if (this.mayWrite) this.view.m_openState.selectedPage = 'yes';
    else mpopupUtil.toast(texts().LOCK_TIP);
  }

  _closeItemState(): void {
    this.view.m_openState.selectedPage = 'no';
  }

  // ---- the text ----

  /** The character limit does not count the marker. */
  private get room(): number {
    return this._inputMaxStrNum + (this._aShareInfo[0]?.len ?? 0);
  }

  private setText(text: string, focus = false): void {
    const { m_inputMsg: field } = this.view;
    field.maxLength = this.room;
    field.text = text;
    this._preInputText = field.text;
    if (focus) field.focus();
  }

  /** What the player does to the text is kept for the channel. */
  private write(text: string, focus = false): void {
    this.setText(text, focus);
    ChatLogic.instance.drafts.keep(this.getCurChannel(), { text: this._preInputText, share: this._aShareInfo[0] });
  }

  _clearInput(focus = true): void {
    this._aShareInfo = [];
    this.setText('', focus);
  }

  private _onInputChanged(): void {
    let { text } = this.view.m_inputMsg;
    const [share] = this._aShareInfo;
    if (text.length >= this._preInputText.length && text.length > this.room) {
      toastTooLong();
      text = this._preInputText;
    } else if (share) {
      ({ text, startIdx: share.startIdx } = followMarker(share, this._preInputText, text));
      if (share.startIdx < 0) this._aShareInfo = [];
    }
    this.write(text);
  }

  private _onClickEmoji(code: string): void {
    const text = this.view.m_inputMsg.text + code;
    // The field would cut the code in half.
    if (text.length > this.room) toastTooLong();
    else this.write(text);
  }

  private _inputKnightItemClick({ roleId }: RoleInfo): void {
    this.addShare(ShareMsgType.Knight, roleId, RoleCfg.getRoleCfg(roleId)!.RoleName, texts().KNIGHT_ONLY_ONE);
  }

  private _inputItemSelectCallback({ itemId, cfg }: BagStack): void {
    this.addShare(ShareMsgType.Item, itemId, cfg.ItemName, texts().ITEM_ONLY_ONE);
  }

  /** Replaces a pending share only while its marker ends the text. */
  private addShare(type: number, id: number, name: string, refusal: string): void {
    if (!this.mayWrite) return;
    const [old] = this._aShareInfo;
    const { text } = this.view.m_inputMsg;
    if (old && !text.endsWith(old.str)) return mpopupUtil.toast(refusal);
    if (old && (old.type !== type || old.id !== id))
      mpopupUtil.toast(mstring.replaceString(texts().SHARE_REPLACED, name));
    const kept = old ? text.slice(0, -old.len) : text;
    const str = `[${name}]`;
    this._aShareInfo = [{ str, id, type, num: 1, len: str.length, startIdx: kept.length }];
    this.write(kept + str, true);
  }

  // ---- sending ----

  private _onSendMessageClick(): void {
    const { enabled, text } = this.view.m_inputMsg;
    if (!enabled) return mpopupUtil.toast(texts().LOCK_TIP);
    if (!text) return mpopupUtil.toast(texts().SEND_MSG_EMPTY);
    if (!GameProxy.instance.isConnected) return; // the line stays in its field
    const wait = this.takeTurn();
    if (wait > 0) return mpopupUtil.toast(mstring.replaceString(texts().SEND_WAIT, wait));
    const [share] = this._aShareInfo;
    mchatProto.publishChatReq(
      this.getCurChannel(),
      share ? text.slice(0, share.startIdx) + text.slice(share.startIdx + share.len) : text,
      this._aShareInfo.map(({ startIdx, len, type, id }) =>
        ChatUtils.buildShareInfo(startIdx, len, type, { cfgId: id }),
      ),
    );
    ChatLogic.instance.drafts.send(this.getCurChannel());
    this._closeItemState();
    this._clearInput(false);
  }

  /** The whole seconds left of the channel's interval. With none left, the next interval starts. */
  private takeTurn(): number {
    const now = Date.now() / 1000;
    const isGang = this.getCurChannel() === Gang;
    const last = isGang ? this._juntoMessageLastTime : this._worldMessageLastTime;
    const wait = Math.ceil((isGang ? this._juntoMessageSendCD : this._worldMessageSendCD) - (now - last));
    if (wait > 0) return wait;
    if (isGang) this._juntoMessageLastTime = now;
    else this._worldMessageLastTime = now;
    return 0;
  }
}
