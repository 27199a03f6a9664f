/*
 * Lists the chance meetings on offer, plays the one that is clicked, and lets the player ask for a
 * new one by hand. `update` sends a request and draws what `TravelLogic` already holds;
 * `UPDATE_COMEACROES` draws the list again. `play` hands the meeting to the common event screen,
 * whose choices come back through a callback and go to the server with the meeting's `uid`. The
 * red dots have their own events and do not redraw the list.
 */
import { EventManager, fClass, FViewBinder, mmodule } from '#src/framework';
import { mcommonConst } from '#src/game/config/CommonConst';
import { ModuleName } from '#src/game/config/ModuleName';
import { machievementConst } from '#src/game/features/achievement/AchievementConst';
import { machievementEvent } from '#src/game/features/achievement/AchievementEvent';
import { AchievementLogic } from '#src/game/features/achievement/AchievementLogic';
import { GuideLogic } from '#src/game/features/guide/GuideLogic';
import { mlevelPriConst } from '#src/game/features/vip/LevelPrivilegeConst';
import { CompFullUIBase, type FullScreenOptions } from '#src/game/shell/CompFullUIBase';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import { yesNo } from '#src/game/widgets/yesNo';
import { TravelComeAcroesUIGui } from '#src/gen/gui/Travel';
import { TravelCfg } from '../../TravelCfg';
import { mtravelConst } from '../../TravelConst';
import { mtravelEvent } from '../../TravelEvent';
import { TravelLogic } from '../../TravelLogic';
import { mtravelProto } from '../../TravelProto';
import { type Affair, drawAffair, isDialog, NO_DATA } from './drawAffair';

const { UPDATE_COMEACROES, UPDATE_MEET_CLUEDATA } = mtravelEvent.TRAVEL_EVENT_ID;
const { COME } = machievementConst.AHIEVEMENT_TYPE;

/**
 * `affair` is the config row that is drawn; `uid` names this one meeting in requests and orders
 * the list.
 */
interface Meet {
  uid: number;
  affair: Affair;
}

/** The chance meetings on offer. */
@fClass('ComeAcroesModule')
export class ComeAcroesModule extends CompFullUIBase<TravelComeAcroesUIGui> {
  override guiCls = TravelComeAcroesUIGui;
  override binderCls = ComeAcroesBinder;
  override langKey = 'TRAVEL' as const;
  override defData: FullScreenOptions = { showBack: true, showLobbyTop: true };
}

@fClass('ComeAcroesBinder')
class ComeAcroesBinder extends FViewBinder<ComeAcroesModule> {
  private meets: Meet[] = [];

  override initViews(): void {
    const { m_mlist, m_notDataTip } = this.guiComp;
    m_mlist.itemRenderer = (i, row) => {
      const { affair } = this.meets[i]!;
      drawAffair(row, affair);
      // Set for both kinds, since a virtual list uses a row again for another meeting.
      row.m_dialogState.selectedPage = yesNo(isDialog(affair));
    };
    m_mlist.setVirtual();
    m_notDataTip.m_rich.text = NO_DATA;
  }

  override addEvents(): void {
    const { m_mlist, m_addComeBtn, m_experienceBtn, m_clueBtn } = this.guiComp;
    const { UPDATE_CHIEVEN_DATA, UPDATE_GIFT_DATA } = machievementEvent.ACHIEVEMENT_EVENT;
    m_mlist.onClickItem(i => {
      // A virtual list has children only for the rows near the view, so the item's index has to be
      // turned into a child's index first.
      GuideLogic.instance.touchNextGuide(m_mlist.getChildAt(m_mlist.itemIndexToChildIndex(i)));
      this.play(this.meets[i]!);
    });
    m_addComeBtn.onClick(() => this.drawByHand());
    m_experienceBtn.onClick(() => mmodule.showGuiModule(ModuleName.AchievementModule, { achievementType: COME }));
    m_clueBtn.onClick(() => mmodule.showGuiModule(ModuleName.ClueModule, {}));
    this.listen(EventManager.instance, UPDATE_COMEACROES, this.updateList);
    // These change only the dots, so the list is left as it is.
    this.listen(EventManager.instance, [UPDATE_MEET_CLUEDATA, UPDATE_CHIEVEN_DATA, UPDATE_GIFT_DATA], this.updateDots);
  }

  override update(): void {
    mtravelProto.getMeetInfo();
    this.guiComp.m_mlist.reset();
    // Draws from the data at hand; the answer to the request above cannot be there yet.
    this.updateList();
    this.updateDots();
  }

  /** Only the answer can say that nobody waits. */
  override beforeShow(): void {
    const { m_notDataTip, m_isEmpty } = this.guiComp;
    m_notDataTip.visible = false;
    m_isEmpty.selectedPage = 'no';
  }

  /** Dialogues first; in each group the newest first. */
  private updateList(): void {
    const { m_mlist, m_addComeBtn, m_notDataTip, m_isEmpty } = this.guiComp;
    // Before any data has come, this gives an empty list and the title `(0/0)`.
    const { meetAffairList = [], manualTimes = 0, manualMax = 0 } = TravelLogic.instance.meetData ?? {};
    // Dialogues with `uid` 3 and 8 and another meeting with 10 give 8, 3, 10: the kind decides
    // first, and `uid` only within a kind.
    this.meets = meetAffairList
      .flatMap(({ uid, affairId }) => {
        const affair = TravelCfg.getAffairCfg(affairId);
        // A meeting without a config row is left out, so `meets` can be shorter than the server's
        // list.
        return affair ? { uid, affair } : [];
      })
      .sort((a, b) => Number(isDialog(b.affair)) - Number(isDialog(a.affair)) || b.uid - a.uid);
    m_mlist.numItems = this.meets.length;
    m_addComeBtn.title = `(${manualTimes}/${manualMax})`;
    m_addComeBtn.m_red.visible = TravelLogic.instance.manualTimesDot();
    m_notDataTip.visible = !this.meets.length;
    // Follows `meets`, not the server's list, so the page and the tip agree with the rows drawn.
    m_isEmpty.selectedPage = yesNo(!this.meets.length);
  }

  private updateDots(): void {
    this.guiComp.m_achievenDot.visible = AchievementLogic.instance.achieventDot(COME);
    this.guiComp.m_clueDot.visible = TravelLogic.instance.clueDot();
  }

  private play({ uid, affair }: Meet): void {
    mmodule.showGuiModule(ModuleName.CommonEventModule, {
      fromType: mcommonConst.EVT_FROM_TYPE.ACROES,
      sourceType: mlevelPriConst.LVEL_PRIVILEGE_TYPE.MEET_BATTLE_SKIP,
      mainNode: String(affair.AffairID),
      subNode: '',
      bgAlpha: 0.8,
      affairID: affair.AffairID,
      // `uid` is the one clicked, so the choices belong to this meeting even if the list is sorted
      // anew meanwhile.
      sendCallback: ({ dlgId, option, para }) => mtravelProto.getMeetEvent({ uid, dlgId, option, para }),
      // The event can outlast this screen; without a module there is nothing left to draw.
      eventEndCallback: () => void (this.module && this.updateList()),
    });
  }

  private drawByHand(): void {
    // Missing data counts as no tries left. With tries left, a list that has reached
    // `MEET_LIST_MAX` still stops the request, and the player learns which of the two it was.
    if (!TravelLogic.instance.meetData?.manualTimes) mpopupUtil.toast(this.mLang.NUM_MAX);
    else if (this.meets.length >= mtravelConst.MEET_LIST_MAX) mpopupUtil.toast(this.mLang.MEET_MAX);
    else mtravelProto.getNewMeet();
  }
}
