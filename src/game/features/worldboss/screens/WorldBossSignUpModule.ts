/*
 * Draws the sign-up panel of a world boss event and sends the player's sign-up. The module class
 * ties view, binder, logic and language key together, and the binder does the work. A tap sends a
 * request and changes nothing on the screen itself; the news comes back as an event, and update
 * then redraws the whole panel from the config and the logics. The signed state is read from the
 * logic at each use, so the binder keeps no copy that could go stale.
 */
import { fClass, FViewBinder, mstring, mtime, type OpenData } from '#src/framework';
import { showClearRewards } from '#src/game/bases/clearRecords';
import { mcommonEvent } from '#src/game/config/CommonEvent';
import { toItemNums } from '#src/game/config/ItemNum';
import { ActivityLimitCfg } from '#src/game/features/activity/ActivityLimitCfg';
import { ActivityLimitLogic } from '#src/game/features/activity/ActivityLimitLogic';
import { ActivityLogic } from '#src/game/features/activity/ActivityLogic';
import { mactivityProto } from '#src/game/features/activity/ActivityProto';
import { ActiviyEvent } from '#src/game/features/activity/ActiviyEvent';
import { CompPanelUIBase, type PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import { yesNo } from '#src/game/widgets/yesNo';
import { WorldBossSignUpUIGui } from '#src/gen/gui/WorldBoss';
import { mworldBossConst } from '../WorldBossConst';
import { WorldBossLogic } from '../WorldBossLogic';
import { bossParam, currentDifficulty, eventOf } from './bossViews';

const PARAGRAPHS = [1, 2, 3, 4, 5] as const;

/** The event's rules and rewards, and its sign-up. */
@fClass('WorldBossSignUpModule')
export class WorldBossSignUpModule extends CompPanelUIBase<WorldBossSignUpUIGui, OpenData<'WorldBossSignUpModule'>> {
  override guiCls = WorldBossSignUpUIGui;
  override binderCls = WorldBossSignUpBinder;
  override depLogic = WorldBossLogic;
  override langKey = mworldBossConst.LANG_KEY;
  override defData: PanelOptions = { showBack: true };
}

@fClass('WorldBossSignUpBinder')
class WorldBossSignUpBinder extends FViewBinder<WorldBossSignUpModule> {
  /**
   * False as well while the logic has no record of the event.
   */
  private get isSigned(): boolean {
    return !!ActivityLimitLogic.instance.getActivityLimitInfoById(eventOf(this.moduleData))?.isSign;
  }

  override addEvents(): void {
    this.guiComp.m_btnSignUp.onClick(() => {
      // Once signed, a tap gives a toast, so no second request goes out.
      if (this.isSigned) mpopupUtil.toast(this.mLang.HAS_SIGN_UP);
      else mactivityProto.onActivityLimitSignReq(eventOf(this.moduleData));
    });
    this.listen(ActivityLogic.instance, ActiviyEvent.ACTIVITY_LIMIT_SIGN_UPDATE, this.update);
    this.listen(ActivityLimitLogic.instance, mcommonEvent.ACT_LIMIT_REFRESH, this.update);
  }

  override update(): void {
    const { guiComp: view, mLang, isSigned } = this;
    const { ActivityID, Name, OpenTime, SignTime, SignReward } = ActivityLimitCfg.getActivityLimitCfg(
      eventOf(this.moduleData),
    )!;
    // One parameter holds all the texts, parted by '|': piece 0 is the tip, and pieces 1 to 5 fill
    // the labels of the same number. A missing piece blanks its label.
    const texts = bossParam('Text').split('|');
    view.m_lblBossTip.text = texts[0]!;
    for (const n of PARAGRAPHS) view[`m_lblHelp${n}`].text = texts[n] ?? '';
    showClearRewards(view.m_listReardPreview, toItemNums(currentDifficulty(ActivityID)?.RewardShow));
    showClearRewards(view.m_listReardSignUp, toItemNums(SignReward));

    const { start, end } = WorldBossLogic.instance.getWindow(ActivityID, 'SignTime');
    const now = mtime.getTime();
    // Both ends of the window still count as inside it, so a time equal to start or end leaves the
    // button lit for a player who has not signed.
    view.m_btnSignUp.m_isAsh.selectedPage = yesNo(isSigned || now < start || now > end);
    view.m_btnSignUp.title = isSigned ? mLang.HAS_SIGN_UP : mLang.SIGN_UP;
    // Cuts a time such as '20:30:00' to '20:30'. The order must match the placeholders of the tip:
    // name, opening, then the sign-up times.
    const hours = [OpenTime[0], ...SignTime].map(time => time?.slice(0, 'hh:MM'.length));
    view.m_richActivityTip.text = mstring.replaceString(mLang.SIGN_ACTIVITY_TIP, Name, ...hours);
  }
}
