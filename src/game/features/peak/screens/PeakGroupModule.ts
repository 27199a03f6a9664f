/*
 * Draws the bracket of the selected group as a stack of stages, together with the figures of the
 * prize pool. Data comes in two steps: the group request made on opening leads to updaetUI, which
 * fills the list and asks for the matches of the stage begun last, and onMatches then puts those
 * into their row. An alarm at the end of the present phase asks for the groups again and so
 * repeats the round. Phases are worked out from the clock at the time of drawing and are not
 * stored.
 */
import { fClass, type FutureTime, FViewBinder, mmodule, mstring, mtime, type OpenData } from '#src/framework';
import { ModuleName } from '#src/game/config/ModuleName';
import { askAt } from '#src/game/net/askAt';
import { PkgBundleName } from '#src/game/config/PkgBundleName';
import { CompPanelUIBase, type PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import { muser } from '#src/game/player/UserData';
import { mplayerUtil } from '#src/game/widgets/heroes/PlayerUtil';
import { mspriteUtil } from '#src/game/widgets/SpriteUtil';
import { yesNo } from '#src/game/widgets/yesNo';
import { type peakGpSingleBtnGui, type PeakGroupItemGui, PeakGruopUIGui, type PeakPairGui } from '#src/gen/gui/Peak';
import type { PeakBattleInfo, PeakCompetitionSC, PeakInfoSC, PeakScheduleInfo } from '#src/gen/messages';
import { PeakCfg } from '../PeakCfg';
import { mpeakConst } from '../PeakConst';
import { mpeakEvent } from '../PeakEvent';
import { PeakLogic } from '../PeakLogic';
import { mpeakProto } from '../PeakProto';
import { takesCheers } from '../PeakUtils';
import { CompPvpItemExt } from './CompPvpItemExt';
import { standingOf, titleOf } from './matchItem';

/** The tower's floors are the stages; the present one stands open. */
const FLOOR = { CLOSED: 72, ABOVE: 82, BELOW: 16 };
/**
 * Columns share the width with a gap between them: one gets 664, two get (664 + 8) / 2 - 8 = 328
 * each, and four get 160 each.
 */
const ROOM = { WIDTH: 664, GAP: 8 };
/** From so many matches on, they stand four and two in a line. */
const FOUR = 16;
const TWO = 8;
/** So few are drawn as large as in the list of matches. */
const LARGE = 2;
const URL = { PAIR: 'ui://Peak/PeakPair', LARGE: 'ui://Peak/CompPvpItem' };

/** The bracket of each group, stage above stage with the players of the present one, and the prize pool. */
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
  /**
   * The tabs come from the config and the groups from the server. They are matched by index, and
   * there may be more tabs than groups.
   */
  private readonly groupRows = Object.values(PeakCfg.getGroupCfg() ?? {});
  private groups: PeakInfoSC['groupInfos'] = [];
  /**
   * False until the first reply. It tells a group without a race from one not heard of yet, so a
   * tap on a tab before the reply brings no toast.
   */
  private isTold = false;
  private selected = 0;
  private alarm: FutureTime | undefined;
  /** Of the present stage; of another one until the reply is there. */
  private matches: PeakBattleInfo[] = [];

  override initViews(): void {
    const { m_btnList, m_groupList } = this.guiComp;
    m_groupList.itemRenderer = (i, row) => this.itemRenderer(i, row);
    m_btnList.itemRenderer = (i, tab) => this.gruopBtnsRenderer(i, tab);
    m_btnList.numItems = this.groupRows.length;
    // Stays hidden until updaetUI knows whether a stage is still to end.
    this.guiComp.m_cheerTag.visible = false;
  }

  override addEvents(): void {
    const { m_helpBtn, m_cheerInfoBtn, m_btnList } = this.guiComp;
    m_helpBtn.onClick(() => this.onClickHelp());
    m_cheerInfoBtn.onClick(() => mpeakProto.getPeakCheerInfoReq());
    m_btnList.onClickItem(i => this.onclickGroupToggle(i));
    this.listen(PeakLogic.instance, mpeakEvent.UPDATE_EVENT.UPDATE_PEAK_INFO, this.updaetUI);
    this.listen(PeakLogic.instance, mpeakEvent.PEAK_DETAIL, this.onMatches);
  }

  override onHide(): void {
    this.alarm?.stop();
  }

  private updaetUI({ groupInfos, bonus, bonusRounds, prizePlayers, cheerWin }: PeakInfoSC): void {
    const view = this.guiComp;
    const { BOUNS_ROUNDS, PER_PERSON, NOBODY_GET_BOUNDS } = this.mLang;
    this.groups = groupInfos;
    this.isTold = true;
    view.m_pool.visible = true;
    view.m_bonusLab.text = String(bonus);
    view.m_bonusRoundsLab.text = mstring.replaceString(BOUNS_ROUNDS, bonusRounds);
    // The share is rounded up: 1000 among 3 players shows 334. Without prize players the divisor
    // is 1, and the whole bonus is shown.
    view.m_perPersonLab.text = mstring.replaceString(PER_PERSON, Math.ceil(bonus / (prizePlayers.length || 1)));
    view.m_prizePlayersLab.text = prizePlayers.join(',') || NOBODY_GET_BOUNDS;
    view.m_cheerWinLab.text = String(cheerWin);
    view.m_cheerTag.visible = !this.isAllRaceEnd();
    // A later contest may have fewer groups than the one last looked at.
    if (!groupInfos[this.selected]) this.selected = 0;
    // With no groups, onclickGroupToggle below stops at its toast and never reaches the list, so
    // the rows are cleared and the alarm is stopped here.
    if (!groupInfos.length) this.updateGroupList();
    this.onclickGroupToggle(this.selected);
  }

  private isAllRaceEnd(): boolean {
    // An empty list passes `every`, so a contest without groups counts as ended and the cheer tag
    // is hidden.
    return this.groups.every(({ schedule }) => schedule.every(({ endTime }) => mtime.getTime() >= endTime));
  }

  private gruopBtnsRenderer(index: number, tab: peakGpSingleBtnGui): void {
    const isIn = this.groups[index]?.schedule.some(isPlayingIn);
    tab.title = mstring.replaceString(this.mLang.GROUP_NAME, this.groupRows[index]!.Name);
    tab.selected = index === this.selected;
    tab.m_isIn.selectedPage = yesNo(isIn);
  }

  private onclickGroupToggle(index: number): void {
    const { m_btnList, m_groupTitle } = this.guiComp;
    if (this.isTold && index >= this.groups.length) mpopupUtil.toast(this.mLang.NO_RACE);
    else {
      this.selected = index;
      mspriteUtil.setSpriteFrameFromPkg(PkgBundleName.Peak, this.groupRows[index]?.GroupImage, m_groupTitle);
      this.updateGroupList();
    }
    // Needed after a refused tap too: the renderer sets tab.selected back to the group that is
    // still shown.
    m_btnList.refresh();
  }

  private updateGroupList(): void {
    this.guiComp.m_groupList.numItems = this.groups[this.selected]?.schedule.length ?? 0;
    const stage = this.present;
    // The old alarm may belong to another group or to a phase gone by, so it is stopped even if no
    // stage of this group has begun.
    this.alarm?.stop();
    if (!stage) return;
    const { groupId } = this.groups[this.selected]!;
    // The floor of this stage opens when the reply reaches onMatches, or at once if its matches
    // are already held.
    mpeakProto.getStageReq({ groupId, scheduleId: stage.scheduleId });
    const phase = phaseOf(groupId, stage);
    // A stage that is over has no end ahead to wait for.
    if (phase !== 'cheering' && phase !== 'fighting') return;
    // Take a stage that starts at 100, closes cheering at 200 and ends at 300. At 150 the alarm is
    // set for 200 if the stage takes cheers; if not, phaseOf already says 'fighting' and the alarm
    // is set for 300.
    const end = phase === 'cheering' ? stage.cheerTime : stage.endTime;
    this.alarm = askAt(this, end, mpeakProto.getGruopDataReq);
  }

  /** The stage that has begun last. */
  private get present(): PeakScheduleInfo | undefined {
    // Relies on the schedule being in order of start time. With starts at 100, 200 and 300, a
    // clock of 250 gives the second stage, which stays the present one after its end until the
    // third begins. Before 100 there is none.
    return this.groups[this.selected]?.schedule.findLast(({ starTime }) => starTime <= mtime.getTime());
  }

  private onMatches({ battleInfos }: PeakCompetitionSC): void {
    const { present } = this;
    if (!present) return;
    const { groupId, schedule } = this.groups[this.selected]!;
    // The panel of a single stage raises the same event, so a reply may be about another group or
    // stage; if nothing is left after the filter, the matches already held are kept.
    const matches = battleInfos.filter(one => one.groupId === groupId && one.scheduleId === present.scheduleId);
    if (!matches.length) return;
    this.matches = [...matches].sort((a, b) => a.index - b.index);
    // Rows run against the schedule, so the index is mirrored: of 5 stages, the one at index 1
    // stands in row 5 - 1 - 1 = 3. Just this row is redrawn.
    this.guiComp.m_groupList.refresh(schedule.length - 1 - schedule.indexOf(present));
  }

  /** The final stands at the top. */
  private itemRenderer(index: number, row: PeakGroupItemGui): void {
    const { groupId, schedule } = this.groups[this.selected]!;
    const stage = schedule.at(-1 - index)!;
    const { mLang } = this;
    const picture = PeakCfg.getRaceAdvanceCfgById(stage.scheduleId)?.AdvancedImage;
    const phase = phaseOf(groupId, stage);
    mspriteUtil.setSpriteFrameFromPkg(PkgBundleName.Peak, picture, row.m_groupPic);
    row.m_phase.selectedPage = phase;
    row.m_tag.visible = isPlayingIn(stage);
    row.m_stateLab.text = {
      waiting: mLang.GRUOP_STATE_UNBEGAIN,
      cheering: mLang.GRUOP_STATCHEER_ING,
      fighting: mLang.GRUOP_STATE_RACEING,
      over: mLang.GRUOP_STATE_END,
    }[phase];
    // The clock is read at the tap, not at the drawing, so a row drawn while its stage was waiting
    // opens the matches once the stage has begun.
    row.setClick(() => mtime.getTime() > stage.starTime && this.onClickCheckRce(groupId, stage));
    this.drawMatches(row, stage);
  }

  private drawMatches(row: PeakGroupItemGui, stage: PeakScheduleInfo): void {
    const { groupId } = this.groups[this.selected]!;
    const list = row.m_matches;
    // A change of group redraws the rows before its matches arrive. The filter keeps those of the
    // former group out, and the floor stays closed meanwhile.
    const matches = this.matches.filter(one => one.groupId === groupId && one.scheduleId === stage.scheduleId);
    const isOpen = stage === this.present && matches.length > 0;
    row.m_isOpen.selectedPage = yesNo(isOpen);
    if (!isOpen) return void (row.height = FLOOR.CLOSED);
    const isLarge = matches.length <= LARGE;
    // The kind of item and the number of columns are settled before numItems asks for the items,
    // as the renderer uses both.
    list.defaultItem = isLarge ? URL.LARGE : URL.PAIR;
    // 16 matches or more stand in four columns, 8 to 15 in two, and fewer in one.
    list.columns = matches.length >= FOUR ? 4 : matches.length >= TWO ? 2 : 1;
    list.itemRenderer = (i, match) => {
      const battle = matches[i]!;
      if (match instanceof CompPvpItemExt) {
        // standingOf is spread last, so its status and result win over fields of the same name in
        // the match.
        match.updateUI({ ...battle, ...standingOf(battle, stage) });
        match.m_title.text = titleOf(battle, stage);
      } else drawPair(match as PeakPairGui, battle, stage, (ROOM.WIDTH + ROOM.GAP) / list.columns - ROOM.GAP);
    };
    list.numItems = matches.length;
    list.resizeToFit();
    // Measured after resizeToFit has given the list its height: a list of 200 makes a floor of 82
    // + 200 + 16 = 298.
    row.height = FLOOR.ABOVE + list.height + FLOOR.BELOW;
  }

  private onClickCheckRce(groupId: number, { scheduleId }: PeakScheduleInfo): void {
    mmodule.showGuiModule(ModuleName.PeakDetailModule, { groupId, scheduleId });
  }

  private onClickHelp(): void {
    mmodule.showGuiModule(ModuleName.CommonHelperModule, { content: PeakCfg.text(mpeakConst.PEAK_CONST.LOTTO_DESC) });
  }
}

/**
 * A phase includes its first moment and not its last: at starTime the stage is no longer waiting,
 * and at endTime it is over. A stage that takes no cheers goes from 'waiting' straight to
 * 'fighting'.
 */
function phaseOf(groupId: number, { scheduleId, starTime, cheerTime, endTime }: PeakScheduleInfo) {
  const now = mtime.getTime();
  if (now < starTime) return 'waiting';
  if (now >= endTime) return 'over';
  return now < cheerTime && takesCheers(groupId, scheduleId) ? 'cheering' : 'fighting';
}

function drawPair(pair: PeakPairGui, match: PeakBattleInfo, stage: PeakScheduleInfo, width: number): void {
  const { result } = standingOf(match, stage);
  const { ATK, DEF } = mpeakConst.MATCH_RESULT;
  // The loser is the side opposite the result, so a result that is neither ATK nor DEF greys no
  // head.
  const sides = [
    { player: match.attacking?.playerInfo, head: pair.m_atkHead, name: pair.m_atkName, lost: result === DEF },
    { player: match.defending?.playerInfo, head: pair.m_defHead, name: pair.m_defName, lost: result === ATK },
  ];
  // Set before the loop, which hides a name that has no width left.
  pair.width = width;
  pair.m_isMine.selectedPage = yesNo(sides.some(({ player }) => player?.playerId === muser.myData.attrInfo.playerId));
  for (const { player, head, name, lost } of sides) {
    head.visible = !!player;
    name.visible = name.width > 0;
    // A missing side is a bye: it gets this word in place of a name, and its head is hidden.
    name.text = player?.name ?? '轮空';
    head.grayed = lost;
    if (player) mplayerUtil.setCircleHeadbyPersonal(head, player.personal);
  }
}

/** The stage is running, and the player is in it. */
function isPlayingIn({ isIn, starTime, endTime }: PeakScheduleInfo): boolean {
  // Uses the same bounds as phaseOf, so the mark appears at starTime and is gone at endTime.
  const now = mtime.getTime();
  return isIn === mpeakConst.IS_IN_RACE.YES && starTime <= now && now < endTime;
}
