/*
 * Shows one mail, whose record comes in the module data as `detail`, and lets the player claim its
 * attachments. A tap on the claim button only sends a request. The reply arrives as an event of
 * `MailLogic`, upon which the status in `detail` is overwritten and the attachments are drawn
 * again. The text is the single row of a list of its own, so a long mail can scroll.
 */
import { fClass, FViewBinder, mtime, type OpenData } from '#src/framework';
import { SoundId } from '#src/game/config/SoundConst';
import { CompPanelUIBase, type PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { mcommonUtil } from '#src/game/widgets/CommonUtil';
import { mitemUtil } from '#src/game/widgets/items/ItemUtil';
import { yesNo } from '#src/game/widgets/yesNo';
import { type MailAttachItemGui, type MailDetaiContentGui, MailDetailUIGui } from '#src/gen/gui/Mail';
import type { ItemInfo, OpttMaillSC } from '#src/gen/messages';
import { mmailConst } from '../MailConst';
import { mmailEvent } from '../MailEvent';
import { MailLogic } from '../MailLogic';
import { mmailProto } from '../MailProto';

/** The room below the text for sender and date. */
const SIGNATURE_HEIGHT = 96;

/** One opened mail with its attachments. */
@fClass('MailDetailModule')
export class MailDetailModule extends CompPanelUIBase<MailDetailUIGui, OpenData<'MailDetailModule'>> {
  override guiCls = MailDetailUIGui;
  override binderCls = MailDetailBinder;
  override depLogic = MailLogic;
  override soundId = SoundId.OPEN_MAIL;
  override defData: PanelOptions = { emptyClose: true };
}

@fClass('MailDetailBinder')
class MailDetailBinder extends FViewBinder<MailDetailModule> {
  private attachments: ItemInfo[] = [];

  private get isClaimable(): boolean {
    // In any other status the cells turn grey and the attachment state says that they were
    // fetched.
    return this.moduleData.detail.status === mmailConst.MAIL_STATE.REEDAD_UNRECEIVED;
  }

  override initViews(): void {
    const { m_listCtx, m_compAttach } = this.guiComp;
    m_listCtx.itemRenderer = (_, content) => this.drawContent(content);
    m_compAttach.m_listAttach.itemRenderer = (i, cell) => this.drawAttachment(cell, this.attachments[i]!);
    m_compAttach.m_listAttach.setVirtual();
  }

  override addEvents(): void {
    this.guiComp.m_btnGet.onClick(() => mmailProto.mailRewardReq([this.moduleData.detail.mailId]));
    this.listen(MailLogic.instance, mmailEvent.MAIL_EVENT.MAIL_REWARD_SC, this.onClaimed);
  }

  override update(): void {
    const { m_mailTitle, m_hasAttachState, m_listCtx, m_compAttach } = this.guiComp;
    const { title, rewardList } = this.moduleData.detail;
    m_mailTitle.text = title;
    m_hasAttachState.selectedPage = yesNo(rewardList.length);
    // Stored before any count is set, since the renderer takes the goods from this array by index.
    this.attachments = mcommonUtil.sortRewards(rewardList);
    // The screen is reused: both lists may still be scrolled from the previous mail.
    m_listCtx.reset();
    m_listCtx.numItems = 1;
    m_compAttach.m_listAttach.reset();
    this.updateAttachHasGetState();
  }

  updateAttachHasGetState(): void {
    const { m_attachHasGetState, m_compAttach } = this.guiComp;
    m_attachHasGetState.selectedPage = this.isClaimable ? 'no' : 'yes';
    // The cells read the status while they are drawn, so the count is set after a claim too,
    // though it is the same.
    m_compAttach.m_listAttach.numItems = this.attachments.length;
  }

  private onClaimed({ mailIdList, status }: OpttMaillSC): void {
    const { detail } = this.moduleData;
    // A reply can name several mails; one that leaves out the open mail must not stamp it.
    if (!mailIdList.includes(detail.mailId)) return;
    detail.status = status;
    this.updateAttachHasGetState();
    this.guiComp.m_stampAni.play();
  }

  private drawContent(view: MailDetaiContentGui): void {
    const { content, sender, sendTime } = this.moduleData.detail;
    view.m_richCtx.text = content;
    view.m_lblSender.text = `发件人：${sender}`;
    view.m_lblTime.text = mtime.timeToYMD(sendTime);
    // Measured after the text is set. In a list 500 high, a text of 300 gives max(500, 396) = 500,
    // and one of 700 gives 796, which scrolls.
    view.height = Math.max(this.guiComp.m_listCtx.height, view.m_richCtx.textHeight + SIGNATURE_HEIGHT);
  }

  private drawAttachment(cell: MailAttachItemGui, { itemId, num }: ItemInfo): void {
    cell.m_grayState.selectedPage = this.isClaimable ? 'no' : 'yes';
    mitemUtil.setItemInfo(cell.m_btnItem, itemId, num);
  }
}
