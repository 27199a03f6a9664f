import {
  fClass,
  type FutureTime,
  FutureTimeManager,
  FViewBinder,
  mmodule,
  mstring,
  mtime,
  type OpenData,
} from '#src/framework';
import { ModuleName } from '#src/game/config/ModuleName';
import { PkgBundleName } from '#src/game/config/PkgBundleName';
import { CompPanelUIBase, type PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import { mspriteUtil } from '#src/game/widgets/SpriteUtil';
import { type peakGpSingleBtnGui, type PeakGroupItemGui, PeakGruopUIGui } from '#src/gen/gui/Peak';
import type { PeakInfoSC, PeakScheduleInfo } from '#src/gen/messages';
import { PeakCfg } from '../PeakCfg';
import { mpeakConst } from '../PeakConst';
import { mpeakEvent } from '../PeakEvent';
import { PeakLogic } from '../PeakLogic';
import { mpeakProto } from '../PeakProto';
import { takesCheers } from '../PeakUtils';

/** Milliseconds after a stage's boundary at which the server is asked again. */
const GRACE = 1000;

/** The bracket of each group, stage above stage, and the prize pool. */
@fClass('PeakGroupModule')
export class PeakGroupModule extends CompPanelUIBase<PeakGruopUIGui, OpenData<'PeakGroupModule'>> {
  override guiCls = PeakGruopUIGui;
  override binderCls = PeakGroupBinder;
  override depLogic = PeakLogic;
  override langKey = mpeakConst.LANG_KEY;
  override defData: PanelOptions = { showBack: true };

  protected override beforeShow(): void {
    super.beforeShow();
    mpeakProto.getGruopDataReq();
  }
}

@fClass('PeakGroupBinder')
class PeakGroupBinder extends FViewBinder<PeakGroupModule> {
  private readonly groupRows = Object.values(PeakCfg.getGroupCfg() ?? {});
  private groups: PeakInfoSC['groupInfos'] = [];
  private selected = 0;
  private alarm: FutureTime | undefined;

  override initViews(): void {
    const { m_btnList, m_groupList } = this.guiComp;
    m_groupList.itemRenderer = (i, row) => this.itemRenderer(i, row);
    m_btnList.itemRenderer = (i, tab) => this.gruopBtnsRenderer(i, tab);
    m_btnList.numItems = this.groupRows.length;
    this.guiComp.m_cheerTag.visible = false;
  }

  override addEvents(): void {
    const { m_helpBtn, m_cheerInfoBtn, m_btnList } = this.guiComp;
    m_helpBtn.onClick(() => this.onClickHelp());
    m_cheerInfoBtn.onClick(() => mpeakProto.getPeakCheerInfoReq());
    m_btnList.onClickItem(i => this.onclickGroupToggle(i));
    this.listen(PeakLogic.instance, mpeakEvent.UPDATE_EVENT.UPDATE_PEAK_INFO, this.updaetUI);
  }

  override onHide(): void {
    this.alarm?.stop();
  }

  private updaetUI({ groupInfos, bonus, bonusRounds, prizePlayers, cheerWin }: PeakInfoSC): void {
    const view = this.guiComp;
    const { BOUNS_ROUNDS, PER_PERSON, NOBODY_GET_BOUNDS } = this.mLang;
    this.groups = groupInfos;
    view.m_bonusLab.text = String(bonus);
    view.m_bonusRoundsLab.text = mstring.replaceString(BOUNS_ROUNDS, bonusRounds);
    view.m_perPersonLab.text = mstring.replaceString(PER_PERSON, Math.ceil(bonus / (prizePlayers.length || 1)));
    view.m_prizePlayersLab.text = prizePlayers.join(',') || NOBODY_GET_BOUNDS;
    view.m_cheerWinLab.text = String(cheerWin);
    view.m_cheerTag.visible = !this.isAllRaceEnd();
    // A later contest may have fewer groups than the one last looked at.
    if (!groupInfos[this.selected]) this.selected = 0;
    if (!groupInfos.length) this.updateGroupList();
    this.onclickGroupToggle(this.selected);
  }

  private isAllRaceEnd(): boolean {
    return this.groups.every(({ schedule }) => schedule.every(({ endTime }) => mtime.getTime() >= endTime));
  }

  private gruopBtnsRenderer(index: number, tab: peakGpSingleBtnGui): void {
    const isIn = this.groups[index]?.schedule.some(isPlayingIn);
    tab.title = mstring.replaceString(this.mLang.GROUP_NAME, this.groupRows[index]!.Name);
    tab.selected = index === this.selected;
    tab.m_isIn.selectedPage = isIn ? 'yes' : 'no';
  }

  private onclickGroupToggle(index: number): void {
    const { m_btnList, m_groupTitle } = this.guiComp;
    if (index >= this.groups.length) mpopupUtil.toast(this.mLang.NO_RACE);
    else {
      this.selected = index;
      mspriteUtil.setSpriteFrameFromPkg(PkgBundleName.Peak, this.groupRows[index]?.GroupImage, m_groupTitle);
      this.updateGroupList();
    }
    m_btnList.refresh();
  }

  private updateGroupList(): void {
    this.guiComp.m_groupList.numItems = this.groups[this.selected]?.schedule.length ?? 0;
  }

  /** The final stands at the top. */
  private itemRenderer(index: number, row: PeakGroupItemGui): void {
    const { groupId, schedule } = this.groups[this.selected]!;
    const stage = schedule.at(-1 - index)!;
    const { starTime, cheerTime, endTime } = stage;
    const { mLang } = this;
    const now = mtime.getTime();
    const picture = PeakCfg.getRaceAdvanceCfgById(stage.scheduleId)?.AdvancedImage;
    const isCheering = now < cheerTime && takesCheers(groupId, stage.scheduleId);
    const phase = now < starTime ? 'waiting' : now >= endTime ? 'over' : isCheering ? 'cheering' : 'fighting';
    mspriteUtil.setSpriteFrameFromPkg(PkgBundleName.Peak, picture, row.m_groupPic);
    row.m_phase.selectedPage = phase;
    row.m_tag.visible = isPlayingIn(stage);
    row.m_stateLab.text = {
      waiting: mLang.GRUOP_STATE_UNBEGAIN,
      cheering: mLang.GRUOP_STATCHEER_ING,
      fighting: mLang.GRUOP_STATE_RACEING,
      over: mLang.GRUOP_STATE_END,
    }[phase];
    row.setClick(() => mtime.getTime() > starTime && this.onClickCheckRce(groupId, stage));
    if (phase !== 'cheering' && phase !== 'fighting') return;
    this.alarm?.stop();
    this.alarm = FutureTimeManager.time(this, (isCheering ? cheerTime : endTime) + GRACE, mpeakProto.getGruopDataReq);
  }

  private onClickCheckRce(groupId: number, { scheduleId }: PeakScheduleInfo): void {
    mmodule.showGuiModule(ModuleName.PeakDetailModule, { groupId, scheduleId });
  }

  private onClickHelp(): void {
    mmodule.showGuiModule(ModuleName.CommonHelperModule, { content: PeakCfg.text(mpeakConst.PEAK_CONST.LOTTO_DESC) });
  }
}

/** The stage is running, and the player is in it. */
function isPlayingIn({ isIn, starTime, endTime }: PeakScheduleInfo): boolean {
  const now = mtime.getTime();
  return isIn === mpeakConst.IS_IN_RACE.YES && starTime <= now && now < endTime;
}
