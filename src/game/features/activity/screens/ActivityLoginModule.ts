/*
 * Draws a seven-cell panel of login gifts and sends the claim when the player taps a gift that is
 * due. Opening it draws at once from the record the logic already holds, or from an empty one, and
 * then asks the server for details; a later login-data event redraws the same cells. The page
 * chosen on a cell's m_uiType is both its look and the state a tap checks, so a cell has to be
 * drawn before it can be claimed.
 */
import { countDown, daysOrClock, fClass, FViewBinder, mstring, type OpenData } from '#src/framework';
import type { Row } from '#src/game/config/GameCfg';
import { RoleCfg } from '#src/game/features/knight/RoleCfg';
import { mroleUtil } from '#src/game/widgets/heroes/RoleUtil';
import { mitemUtil } from '#src/game/widgets/items/ItemUtil';
import { ActivityLoginUIGui } from '#src/gen/gui/Activity';
import type { ActivityInfo, LoginAwardInfoSC } from '#src/gen/messages';
import type { List } from '#src/gen/tables';
import { ActivityCfg } from '../ActivityCfg';
import { mactivityConst } from '../ActivityConst';
import { ActivityLogic } from '../ActivityLogic';
import { mactivityProto } from '../ActivityProto';
import { ActiviyEvent } from '../ActiviyEvent';
import { ActivityPanelBaseModule } from '#src/game/bases/ActivityBaseModule';
import { activityOf, asReceived } from '#src/game/bases/offerViews';
import { yesNo } from '#src/game/widgets/yesNo';

const HEROES = [
  { slot: 0, roleId: 1021003, at: [1, -30, 380], isMirrored: false },
  { slot: 1, roleId: 1020701, at: [0.8, 30, 380], isMirrored: true },
  { slot: 2, roleId: 1020301, at: [0.8, 0, 380], isMirrored: true },
] as const;
const CELLS = [0, 1, 2, 3, 4, 5, 6] as const;
const NAME_LENGTH = 7;

/** A gift for each of seven days on which the player comes. */
@fClass('ActivityLoginModule')
export class ActivityLoginModule extends ActivityPanelBaseModule<ActivityLoginUIGui, OpenData<'ActivityLoginModule'>> {
  override guiCls = ActivityLoginUIGui;
  override binderCls = ActivityLoginBinder;
  override langKey = mactivityConst.LANG_KEY;
}

@fClass('ActivityLoginBinder')
class ActivityLoginBinder extends FViewBinder<ActivityLoginModule> {
  private activity: ActivityInfo | null = null;

  /**
   * Empty without an activity or without config for its batch, which hides the cells. A gift's
   * position here is also its cell number.
   */
  private get gifts(): List<Row<'contlogin_config'>> {
    return (this.activity && ActivityCfg.getContloginCfg(this.activity.batch)) ?? [];
  }

  override addEvents(): void {
    for (const i of CELLS) this.guiComp[`m_item${i}`].onClick(() => this.onClickItem(i));
    this.listen(ActivityLogic.instance, ActiviyEvent.ACTIVITY_UPDATE_LOGIN_DATA, this._updateList);
    // The event carries the id of the activity that closed, so the end of another one leaves this
    // panel open.
    this.listen(ActivityLogic.instance, ActiviyEvent.ACTIVITY_CLOSE, id => {
      if (id === this.activity?.id) this.module.hide();
    });
  }

  override update(): void {
    const view = this.guiComp;
    this.activity = activityOf(this.moduleData, mactivityConst.ACTIVITY_TYPE.ACTIVITY_501);
    const actId = this.activity?.id ?? 0;
    const known = ActivityLogic.instance.offers._loginActivity;
    // A record held for another activity is passed over for an empty one, so its claims never show
    // here. Without an activity the id is 0, and the call still runs to hide the cells.
    this._updateList(known?.actId === actId ? known : { actId, score: 0, receives: [] });
    if (this.activity) mactivityProto.activityInfoDetailReq(this.activity.id);
    const end = this.activity?.endTime ?? 0;
    // With no end time the callback gives an empty text instead of a countdown from zero.
    countDown(view.m_timeLabel, end, seconds => (end ? this.mLang.OVER_BY_DAY_TIP + daysOrClock(seconds) : ''));
    for (const { slot, roleId, at, isMirrored } of HEROES) {
      const role = RoleCfg.getRole(roleId);
      const holder = view[`m_role${slot}`];
      holder.scaleX = isMirrored ? -1 : 1;
      mroleUtil.setRoleAni(holder.m_3dIcon, roleId, at);
      view[`m_nameLabel${slot}`].text = role?.RoleName ?? '';
      view[`m_compLabel${slot}`].text = (role && RoleCfg.getRoleFactionById(role.FactionID)?.FactionsName) ?? '';
    }
  }

  override onShow(): void {
    ActivityLogic.instance.showDayPop(mactivityConst.ACTIVITY_TYPE.ACTIVITY_501); // today it no longer opens by itself
  }

  private _updateList(record: LoginAwardInfoSC): void {
    // Updates for other activities are dropped, since the event may concern a different one.
    if (record.actId === (this.activity?.id ?? 0)) for (const i of CELLS) this.renderListItem(i, record);
  }

  private renderListItem(index: (typeof CELLS)[number], { score, receives }: LoginAwardInfoSC): void {
    const cell = this.guiComp[`m_item${index}`];
    const gift = this.gifts[index];
    cell.visible = !!gift;
    if (!gift) return;
    const isClaimed = receives.includes(gift.ID);
    // Only the first two numbers of Content are read, as item id and count; a missing one becomes
    // 0.
    const [id = 0, count = 0] = gift.Content;
    const { itemId, num } = isClaimed ? { itemId: id, num: count } : asReceived({ itemId: id, num: count });
    // The score is measured against the gift's ID, not its LoginDays. With a score of 3, unclaimed
    // gifts with IDs 1 to 3 are due and ID 4 is not.
    const isDue = !isClaimed && score >= gift.ID;
    mitemUtil.setItemNameInfo(cell.m_item, itemId, num, NAME_LENGTH);
    cell.m_titleLabel.text = mstring.replaceString(this.mLang.ACTIVITY_LOGIN_DAY, gift.LoginDays);
    cell.m_uiType.selectedPage = isClaimed ? 'rechargeCamp' : isDue ? 'canRecharge' : 'notRecharge';
    cell.m_redCtrl.selectedPage = yesNo(isDue);
    // On a due cell the tap is meant to claim, so the item's own preview is turned off; it comes
    // back once the gift is claimed.
    if (isDue) cell.m_item.m_btnItem.closeItemPreview();
    else cell.m_item.m_btnItem.openItemPreview();
  }

  /**
   * Reads the page that renderListItem chose. That page is set only after a gift was found at the
   * same index, which the non-null mark below relies on.
   */
  private onClickItem(index: (typeof CELLS)[number]): void {
    if (this.activity && this.guiComp[`m_item${index}`].m_uiType.selectedPage === 'canRecharge')
      mactivityProto.rechargeLoginRewardReq(this.activity.id, this.gifts[index]!.ID);
  }
}
