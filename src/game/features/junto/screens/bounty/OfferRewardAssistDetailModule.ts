/*
 * Shows the heroes that the player has lent beside a picker of all he owns. Lending and recalling
 * only send a request; the screen is drawn again when `JuntoLogic` reports an update. The list of
 * lent heroes is as long as the limit allows, so unused places appear as empty rows, and tapping
 * one of these brings up the picker.
 */
import { countDown, fClass, FViewBinder, mlang, mstring, mtime, ONE_MINUTE_MILLSECS } from '#src/framework';
import { CommonFilterRole } from '#src/game/lineup/CommonFilterRole';
import type { RoleInfo } from '#src/game/player/RoleInfo';
import { muser } from '#src/game/player/UserData';
import type { FullScreenOptions } from '#src/game/shell/CompFullUIBase';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import { showIcon } from '#src/game/widgets/heroes/PersonalUtil';
import { mroleUtil } from '#src/game/widgets/heroes/RoleUtil';
import { yesNo } from '#src/game/widgets/yesNo';
import { type OfferHeroItemGui, OfferRewardAssistDetailUIGui, type OfferRewardHelperItemGui } from '#src/gen/gui/Junto';
import type { MyAssistRoleInfo } from '#src/gen/messages';
import type { UiObject } from '#src/uikit';
import { JuntoCfg } from '../../JuntoCfg';
import { ASSIST } from '../../JuntoConst';
import { mjuntoEvent } from '../../JuntoEvent';
import { JuntoLogic } from '../../JuntoLogic';
import { mjuntoProto } from '../../JuntoProto';
import { JuntoFullScreen } from '../juntoScreens';
import { HELPING_MARK, showBoardHelp } from './bountyViews';

const { UPDATE_ASSIST, UPDATE_OFFER_REWARD } = mjuntoEvent.JUNTO_OFFER_EVET;

/** The heroes that the player has lent to the guild. */
@fClass('OfferRewardAssistDetailModule')
export class OfferRewardAssistDetailModule extends JuntoFullScreen<OfferRewardAssistDetailUIGui> {
  override guiCls = OfferRewardAssistDetailUIGui;
  /**
   * The initialiser runs when a module is constructed, so the binder class may stand further down.
   * As a static field it would be read before that class exists.
   */
  override binderCls = OfferRewardAssistDetailBinder;
  override defData: FullScreenOptions = { showBack: true };
}

/** All of the player's heroes. A tap lends one. */
@fClass('JuntoOfferRewardAssistModel')
class JuntoOfferRewardAssistModel extends CommonFilterRole {
  override initCellInfo(cell: UiObject, hero: RoleInfo): void {
    const { m_cell } = cell as OfferHeroItemGui;
    const { m_maskState, m_imgTit } = m_cell;
    super.initCellInfo(m_cell, hero);
    showIcon(HELPING_MARK, m_imgTit);
    m_maskState.selectedPage = yesNo(JuntoLogic.instance.bounties.checkRoleOnAssist(hero.roleUId));
  }

  override onClickHeadCell(_cell: UiObject, { roleUId }: RoleInfo): void {
    mjuntoProto.toSetAssistOfferRoleReq([roleUId], ASSIST.LEND);
  }
}

@fClass('OfferRewardAssistDetailBinder')
class OfferRewardAssistDetailBinder extends FViewBinder<OfferRewardAssistDetailModule> {
  private picker!: JuntoOfferRewardAssistModel;

  override initViews(): void {
    const { m_mlist, m_comFaction, m_headView } = this.guiComp;
    // Rows past the last lent hero get undefined: with a limit of 3 and one hero lent, rows 1 and
    // 2 are drawn as empty places.
    m_mlist.itemRenderer = (i, row) => this.drawRow(this.lent[i], row);
    m_mlist.setVirtual();
    this.picker = new JuntoOfferRewardAssistModel(m_comFaction, m_headView, [], true);
    this.picker.setHeadEmptyText(mlang.text('TOAST').NOT_DATA);
  }

  override addEvents(): void {
    this.guiComp.m_btnHelper.onClick(() => showBoardHelp('AssistExplain'));
    // An update passes false, so the picker isn't sent back to its top while the player is
    // choosing.
    this.listen(JuntoLogic.instance, [UPDATE_ASSIST, UPDATE_OFFER_REWARD], () => this.draw(false));
  }

  override beforeShow(): void {
    // Each opening starts with the picker's page off; only the add button of a row switches it on.
    this.guiComp.m_status.selectedPage = 'no';
    this.draw(true);
  }

  private get lent(): MyAssistRoleInfo[] {
    return JuntoLogic.instance.bounties.getAllOfferRewardInfo()?.myRoleInfos ?? [];
  }

  private draw(fromTop: boolean): void {
    const { m_mlist, m_lblNumTip } = this.guiComp;
    const limit = JuntoLogic.instance.bounties.getAssistLimit();
    m_mlist.numItems = limit;
    m_lblNumTip.text = mstring.replaceString(this.mLang.OFFER_REWARD.ROLE_CAN_FIGHT_TIP, this.lent.length, limit);
    this.picker.setRoleList(muser.myData.roleInfoList, fromTop);
  }

  private drawRow(hero: MyAssistRoleInfo | undefined, row: OfferRewardHelperItemGui): void {
    row.m_status.selectedPage = hero ? 'task' : 'not';
    row.m_addItem.setClick(() => (this.guiComp.m_status.selectedPage = 'yes'));
    // An empty place needs no more than its page and its add button, which are set above for a
    // reused row too.
    if (!hero) return;
    const { roleId, level = 0, breakLv, helpTime = 0, helpPlayerName = '' } = hero;
    const { ROLE_HELP_TIP, ROLE_HELP_REST } = this.mLang.OFFER_REWARD;
    mroleUtil.setRoleHeadInfo(row.m_compHead, roleId, level, false, breakLv);
    // A stage without a reward entry counts as 0.
    row.m_rewardLb.text = `${JuntoCfg.getOfferRewardByLayerId(breakLv)?.Contribution ?? 0}帮派资金/每小时`;
    const helping = mstring.replaceString(ROLE_HELP_TIP, helpPlayerName);
    // While seconds remain the label names the player being helped; at zero it changes to the
    // resting text by itself.
    countDown(row.m_contentLb, helpTime, seconds => (seconds ? helping : ROLE_HELP_REST));
    row.m_cancelBtn.stake = hero.roleUId; // the next hero takes a recalled one's place
    row.m_cancelBtn.setClick(() => this.recall(hero));
  }

  /**
   * `coolingTime` is the moment in milliseconds from which a hero may be called back. Before it,
   * nothing is sent and the toast gives the minutes left, rounded up: 90 000 ms are told as 2.
   */
  private recall({ roleUId, coolingTime }: MyAssistRoleInfo): void {
    const left = coolingTime - mtime.getTime();
    if (left < 0) mjuntoProto.toSetAssistOfferRoleReq([roleUId], ASSIST.RECALL);
    else
      mpopupUtil.toast(
        mstring.replaceString(this.mLang.OFFER_REWARD.ROLE_ASSIST_OFF_TIP, Math.ceil(left / ONE_MINUTE_MILLSECS)),
      );
  }
}
