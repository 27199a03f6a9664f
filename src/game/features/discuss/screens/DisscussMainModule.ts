/*
 * Shows the thread of one subject as a scrolling list, and lets the player sort, like, unfold
 * replies and open the writing panel. Opening clears the old state and asks for the first page;
 * pulling at either end asks for more. Answers come back as DisscussLogic events, change
 * `entries`, and end in a redraw that draws rows from that array. Since an answer can come late,
 * it is checked against the thread and order on display before it may touch the rows.
 */
import { HtmlTextParser } from '#src/engine';
import { countUp, fClass, FViewBinder, mmodule, type OpenData } from '#src/framework';
import { CommonCfg } from '#src/game/config/CommonCfg';
import { mcommonConst } from '#src/game/config/CommonConst';
import { GLOBAL_ID } from '#src/game/config/GlobalId';
import { ModuleName } from '#src/game/config/ModuleName';
import { UnlockLogic } from '#src/game/features/guide/UnlockLogic';
import { CompFullUIBase, type FullScreenOptions } from '#src/game/shell/CompFullUIBase';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import { mplayerUtil } from '#src/game/widgets/heroes/PlayerUtil';
import { yesNo } from '#src/game/widgets/yesNo';
import { type DisscussMainItemGui, DisscussMainUIGui } from '#src/gen/gui/Disscuss';
import type { AuditInfo, CommentLikeSC, CommentListSC } from '#src/gen/messages';
import { UI_EVENT, type UiObject } from '#src/uikit';
import { mdisscussConst } from '../DisscussConst';
import { mdisscussEvent } from '../DisscussEvent';
import { DisscussLogic } from '../DisscussLogic';
import { mdisscusseProto } from '../DisscussProto';
import { commentEntry, type DisscussEntry, pendingEntry } from './DisscussEntry';

const { NEW_TIME, GOOD } = mdisscussConst.COMPONENT_SORT_TYPE;
const { NOT, SHOW_ELLIPSIS, SHOW_ALL } = mdisscussConst.COMPONENT_REPLAY_STATUS;
const { escape } = HtmlTextParser;
/**
 * A folded comment with 5 replies shows the first 2 and the hint that there are more.
 */
const FOLDED_REPLIES = 2;
/** Heights inside a row: of the line with time and buttons, and of the margins of the reply box. */
const ROW = { FOOTER: 60, BOX_PAD: 12, MORE_HINT: 30, GAP: 16 };

/** The comments on one hero, item or place. */
@fClass('DisscussMainModule')
export class DisscussMainModule extends CompFullUIBase<DisscussMainUIGui, OpenData<'DisscussMainModule'>> {
  override guiCls = DisscussMainUIGui;
  override binderCls = DisscussMainBinder;
  override depLogic = DisscussLogic;
  override langKey = mdisscussConst.LANG_KEY;
  override defData: FullScreenOptions = { showBack: true };
}

@fClass('DisscussMainBinder')
class DisscussMainBinder extends FViewBinder<DisscussMainModule> {
  /**
   * In drawing order: the list's row index is an index into this array.
   */
  private entries: DisscussEntry[] = [];
  /**
   * Holds the same objects as `entries`, so a change made through the map shows at the next
   * redraw. Both must be emptied together, or reloaded comments would be skipped as duplicates.
   * The waiting text is not in here, having no uid.
   */
  private readonly byUid = new Map<string, DisscussEntry>();
  /** The page that the next pull past the end asks for. */
  private page = 0;
  private sortType: number = GOOD;
  /** False once a text of the player's waits for its audit, until the next opening. */
  private mayPost = true;
  /** Whether the writing panel was opened here. A late answer may be to a text for the thread shown before. */
  private hasWritten = false;

  private get isUnlocked(): boolean {
    return UnlockLogic.instance.isUnlockByGlobalId(GLOBAL_ID.DISCUSS_UNLOCK);
  }

  override initViews(): void {
    const { m_mlist } = this.guiComp;
    m_mlist.itemRenderer = (i, row) => this.drawRow(row, i);
    // A virtual list reuses its row objects while scrolling, so drawRow has to set everything that
    // differs between entries.
    m_mlist.setVirtual();
  }

  override addEvents(): void {
    const { m_mlist, m_sortBtn, m_componentBtn } = this.guiComp;
    const { UPDATE_LIST, UPDATE_DISSCUSS, UPDATE_DISSCUSS_LIKE } = mdisscussEvent.DISSCUSS_EVENT_ID;
    m_sortBtn.onClick(() => this.sortBy(this.sortType === GOOD ? NEW_TIME : GOOD));
    m_componentBtn.onClick(() => {
      if (this.isUnlocked) this.write();
      else mpopupUtil.toast(String(CommonCfg.getGlobalId(GLOBAL_ID.DISCUSS_UNLOCK)?.Value[3]));
    });
    // The answer to page 0 comes back as page 1, which makes onList replace the rows.
    m_mlist.on(UI_EVENT.PULL_DOWN_RELEASE, () => this.request(0));
    m_mlist.on(UI_EVENT.PULL_UP_RELEASE, () => this.request(this.page));
    this.listen(DisscussLogic.instance, UPDATE_LIST, this.onList);
    this.listen(DisscussLogic.instance, UPDATE_DISSCUSS, this.onPosted);
    this.listen(DisscussLogic.instance, UPDATE_DISSCUSS_LIKE, this.onLiked);
  }

  override updateLang(): void {
    this.guiComp.m_notDataTip.m_rich.text = this.mLang.NOT_DISSCUSS;
    this.guiComp.m_componentBtn.title = this.mLang.BTN_ADD;
  }

  /**
   * Drops all that belongs to the thread shown before. The request comes last, when the rows, the
   * flags and the title are already those of the new thread.
   */
  override update(): void {
    const { m_mlist, m_compTit, m_isHasData, m_componentBtn } = this.guiComp;
    m_mlist.reset();
    this.entries = [];
    this.byUid.clear();
    this.mayPost = true;
    this.hasWritten = false;
    m_compTit.text = this.moduleData.title;
    m_isHasData.selectedPage = 'notData';
    m_componentBtn.m_isDefUnlock.selectedPage = yesNo(this.isUnlocked);
    this.sortBy(GOOD);
  }

  private sortBy(sortType: number): void {
    const { m_mlist, m_sortBtn } = this.guiComp;
    // Set before the request, so an answer still on its way in the old order no longer matches and
    // is dropped. The old rows stay visible until the first page of the new order arrives.
    this.sortType = sortType;
    m_mlist.scrollPane.scrollTop();
    // The button names the order that a tap switches to.
    m_sortBtn.m_sortType.selectedPage = sortType === GOOD ? 'newTime' : 'good';
    this.request(0);
  }

  private request(page: number): void {
    const { configId, functionId } = this.moduleData;
    // Until an answer moves it on, another pull past the end asks for the same page again.
    this.page = page;
    mdisscusseProto.getDisscussReq(configId, functionId, this.sortType, page);
  }

  /** A new comment, or a reply to the comment `uid`. */
  private write(uid?: string): void {
    const { configId, functionId } = this.moduleData;
    if (!this.mayPost) return mpopupUtil.toast(this.mLang.NOT_SEND);
    // Set when the panel opens, not when the text is sent, because the panel reports nothing back
    // to this screen.
    this.hasWritten = true;
    // An empty or missing uid adds no key, which the panel takes as a new comment. The reply
    // button of a waiting row doesn't get this far, since mayPost is false as long as such a row
    // exists.
    mmodule.showGuiModule(ModuleName.DisscussPublishModule, { configId, functionId, ...(uid && { uid }) });
  }

  /**
   * A waiting row has no uid, so a tap on it sends nothing. goodType is not changed here but in
   * onLiked, once the server has answered.
   */
  private like({ uid, goodType }: DisscussEntry): void {
    const { configId, functionId } = this.moduleData;
    if (goodType === 'yes') mpopupUtil.toast(this.mLang.HAS_GOOD);
    else if (uid) mdisscusseProto.sendLikeReq(configId, functionId, uid);
  }

  // ---- replies of the server ----

  private onList({ configId, functionId, sortType, page, infos, auditInfo }: CommentListSC): void {
    // A late reply may belong to the thread or the order that was shown before.
    const { moduleData: shown } = this;
    if (configId !== Number(shown.configId) || functionId !== shown.functionId || sortType !== this.sortType) return;
    // Counts from the page in the answer, not from the one asked for: asking for 0 brings page 1,
    // so the next pull asks for 2.
    this.page = page + 1;
    // The first page starts the list anew, which also folds rows the player had unfolded. The
    // waiting text goes in after the clearing, or it would be lost.
    if (page === 1) {
      this.entries = [];
      this.byUid.clear();
      if (auditInfo) this.addPending(auditInfo);
    }
    // Likes and new comments move comments from one page to the next, and a page can be asked for twice.
    for (const info of infos.filter(({ uid }) => !this.byUid.has(uid))) {
      const entry = commentEntry(info);
      this.byUid.set(entry.uid, entry);
      this.entries.push(entry);
    }
    this.redraw();
  }

  /**
   * The toast is due wherever the player is by now, since the text was taken. The waiting row and
   * the block on writing belong only to the thread it was written in.
   */
  private onPosted(auditInfo: AuditInfo): void {
    mpopupUtil.toast(this.mLang.WAIT_CHECK);
    if (!this.hasWritten) return;
    this.addPending(auditInfo);
    this.redraw();
  }

  /**
   * The waiting text stands first whatever the sort order. The filter knows an older waiting row
   * by its empty uid, so a second call replaces it.
   */
  private addPending(auditInfo: AuditInfo): void {
    this.mayPost = false;
    // Only one text can wait, and the server may tell of it twice.
    this.entries = [pendingEntry(auditInfo), ...this.entries.filter(({ uid }) => uid)];
  }

  /**
   * Takes the total from the answer instead of adding one, so likes by others are counted as well.
   * A uid that is no longer shown changes nothing.
   */
  private onLiked({ uid, like }: CommentLikeSC): void {
    const entry = this.byUid.get(uid);
    if (entry) {
      entry.goodNumber = String(like);
      entry.goodType = 'yes';
    }
    this.redraw();
  }

  // ---- drawing ----

  private redraw(): void {
    this.guiComp.m_isHasData.selectedPage = yesNo(this.entries.length);
    // onLiked counts on this assignment to draw the rows again although their number is unchanged.
    this.guiComp.m_mlist.numItems = this.entries.length;
  }

  private drawRow(row: DisscussMainItemGui, index: number): void {
    const entry = this.entries[index]!;
    // The defaults serve the waiting text, which has neither id.
    const { playerId = '', serverId = 0, personal } = entry;
    // Escaped so that markup typed by a player shows as plain characters.
    row.m_contentLabel.text = escape(entry.content);
    row.m_nameLabel.text = entry.name;
    countUp(row.m_timeLabel, entry.time);
    row.m_goodLabel.text = entry.goodNumber;
    row.m_disscussLabel.text = entry.disscussNumStr;
    row.m_isExamine.selectedPage = entry.examineType;
    row.m_isClickGood.selectedPage = entry.goodType;
    mplayerUtil.setCircleHead({ playerId, serverId, personal }, row.m_head);
    row.m_head.touchable = !!playerId;
    mplayerUtil.setTitle(entry.title, row.m_roleTitle, entry.camp === mcommonConst.ROLE_CAMPID.HONEST);
    this.drawReplies(row, entry);

    // The handlers are set at each drawing, because the same row object may have shown another
    // entry before.
    rebind(row.m_goodBtn, () => this.like(entry));
    rebind(row.m_replayBtn, () => this.write(entry.uid));
    // The state is kept on the entry, not on the row object, so the comment stays unfolded when it
    // scrolls out and back. Refreshing this one row also recomputes its height.
    rebind(row.m_replayBg, () => {
      entry.replayType = SHOW_ALL;
      this.guiComp.m_mlist.refresh(index);
    });
  }

  /** Also places all that lies below the comment's text, and sets the row's height. */
  private drawReplies(row: DisscussMainItemGui, { list, replayType }: DisscussEntry): void {
    const { m_mlist: replies, m_replayBg: box, m_contentLabel: text, m_footer: footer, m_moreLabel: more } = row;
    const shown = replayType === SHOW_ALL ? list : list.slice(0, FOLDED_REPLIES);
    row.m_isHasComp.selectedPage = replayType === NOT ? 'no' : 'yes';
    row.m_isAllComp.selectedPage = replayType === SHOW_ELLIPSIS ? 'no' : 'yes';
    replies.itemRenderer = (i, line) => {
      // Only the name and the text are escaped; the colour tag around the name must keep working.
      line.m_cLabel.text = `<color=#AB3232>${escape(shown[i]!.playerName)}</c>:${escape(shown[i]!.content)}`;
      // Replies may wrap to several lines. Each gets the height of its text, so that resizeToFit
      // below yields the true height of the whole box.
      line.height = line.m_cLabel.textHeight;
    };
    replies.numItems = shown.length;
    replies.resizeToFit();
    more.visible = shown.length < list.length;

    // From here on each position builds on the one before, so the order matters. It also needs the
    // comment's text to be set already, which drawRow does before calling this.
    footer.y = text.y + text.textHeight;
    box.y = footer.y + ROW.FOOTER;
    // With replies 50 high and the hint visible, the box is 50 + 24 + 30 = 104 high. Without
    // replies it is 0, and the gap below it is left out of the row's height too.
    box.height = shown.length ? replies.height + ROW.BOX_PAD * 2 + (more.visible ? ROW.MORE_HINT : 0) : 0;
    replies.y = box.y + ROW.BOX_PAD;
    more.y = replies.y + replies.height + ROW.BOX_PAD / 2;
    row.height = box.y + box.height + (shown.length ? ROW.GAP : 0) + row.m_line.height;
  }
}

function rebind(target: UiObject, onTap: () => void): void {
  target.setClick(onTap);
}
