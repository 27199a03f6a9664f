/*
 * Lists the players whose score can be snatched and leads from a tap on one of them to the fight.
 * The path has three steps, each started by the answer to the one before: onSnatch checks the
 * listed data and asks for the target's fresh state, onRefreshed checks that and asks for the
 * target's line-up, and onLineup hides the panel and opens the line-up editor. The snatch request
 * itself goes out when the battle asks for it. The sorted array is the state that the list and its
 * rows share.
 */
import { countDown, fClass, FViewBinder, mstring, mtime } from '#src/framework';
import { FORMATION_FID } from '#src/game/config/SharedConst';
import { marenaConst } from '#src/game/features/arena/ArenaConst';
import { FIGHT_TYPE } from '#src/game/features/battle/FightConst';
import { muserInfoEvent } from '#src/game/features/profile/UserInfoEvent';
import { UserInfoLogic } from '#src/game/features/profile/UserInfoLogic';
import { muserInfoProto } from '#src/game/features/profile/UserInfoProto';
import { mforTeamUtil } from '#src/game/lineup/ForTeamUtil';
import { GameProxy } from '#src/game/net/GameProxy';
import { muser } from '#src/game/player/UserData';
import { CompPanelUIBase, type PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import { mplayerUtil } from '#src/game/widgets/heroes/PlayerUtil';
import { yesNo } from '#src/game/widgets/yesNo';
import { type WorldBossSnatchItemGui, WorldBossSnatchUIGui } from '#src/gen/gui/WorldBoss';
import type { FreshLootInfosSC, LookPlayerFormationSC, LootInfo } from '#src/gen/messages';
import { mworldBossConst } from '../WorldBossConst';
import { mworldBossEvent } from '../WorldBossEvent';
import { WorldBossLogic } from '../WorldBossLogic';
import { mworldBossProto } from '../WorldBossProto';
import { bossParam, isAhead, showPlace, showTitle, startFight } from './bossViews';

/**
 * How long the refresh button counts down after a list is drawn, in milliseconds.
 */
const REFRESH_MS = 5000;

/** The players whose score can be snatched. */
@fClass('WorldBossSnatchModule')
export class WorldBossSnatchModule extends CompPanelUIBase<WorldBossSnatchUIGui> {
  override guiCls = WorldBossSnatchUIGui;
  override binderCls = WorldBossSnatchBinder;
  override depLogic = WorldBossLogic;
  override langKey = mworldBossConst.LANG_KEY;
  override defData: PanelOptions = { emptyClose: true };
}

@fClass('WorldBossSnatchBinder')
class WorldBossSnatchBinder extends FViewBinder<WorldBossSnatchModule> {
  /**
   * Sorted by rank; a row's index in the list is its index here, so the array must be replaced
   * before the list is redrawn.
   */
  private _curSnatchPlayerArray: LootInfo[] = [];

  override initViews(): void {
    const { m_listSnatchRank } = this.guiComp;
    m_listSnatchRank.itemRenderer = (i, row) => this.drawRow(i, row);
    // A virtual list reuses its row views, so drawRow has to set every part that differs between
    // players, including the click handler.
    m_listSnatchRank.setVirtual();
  }

  override addEvents(): void {
    const logic = WorldBossLogic.instance;
    this.guiComp.m_btnRefresh.onClick(() => mworldBossProto.toWorldBossSnatchListReq());
    this.listen(logic, mworldBossEvent.WORLD_BOSS_SNATCH_LIST, this.drawList);
    this.listen(logic, mworldBossEvent.WORLD_BOSS_SNATCH_PLAYER_UPDATE, this.onRefreshed);
    this.listen(UserInfoLogic.instance, muserInfoEvent.PLAYER_FORMATION_INFO, this.onLineup);
  }

  override beforeShow(): void {
    this.guiComp.m_listSnatchRank.reset();
    // Hidden until the answer comes, since an empty list means nothing before that.
    this.guiComp.m_emptyTip.visible = false;
    mworldBossProto.toWorldBossSnatchListReq();
  }

  private drawList(): void {
    const { m_listSnatchRank, m_emptyTip } = this.guiComp;
    // The rows show places, so the best rank has to come first.
    this._curSnatchPlayerArray = WorldBossLogic.instance.getWorldBossSnatchList().sort((a, b) => a.rank - b.rank);
    m_listSnatchRank.numItems = this._curSnatchPlayerArray.length;
    m_emptyTip.m_rich.text = this.mLang.NO_TARGET;
    m_emptyTip.visible = !this._curSnatchPlayerArray.length;
    this.drawRefresh();
  }

  /** It works all the same while it counts. */
  private drawRefresh(): void {
    const { m_btnRefresh } = this.guiComp;
    const { REFRESH, REFRESH_TIME } = this.mLang;
    // Rounds up, so 4.2 seconds left reads as 5 and the label does not reach 0 before the time is
    // over.
    const text = (seconds: number) => mstring.replaceString(REFRESH_TIME, Math.ceil(seconds));
    countDown(m_btnRefresh, mtime.getTime() + REFRESH_MS, text, () => void (m_btnRefresh.title = REFRESH));
  }

  private drawRow(i: number, row: WorldBossSnatchItemGui): void {
    const { rank, score, playerName, gangName, personal, title, camp, power, canLootTime } =
      this._curSnatchPlayerArray[i]!;
    const { SCORE_NUM, NAME_AND_JUNTO, NO_JUNTO, SNATCH } = this.mLang;
    showPlace(row, rank);
    row.m_lblScore.text = mstring.replaceString(SCORE_NUM, score);
    row.m_lblName.text = mstring.replaceString(NAME_AND_JUNTO, playerName, gangName || NO_JUNTO);
    mplayerUtil.setCircleHeadbyPersonal(row.m_head, personal);
    showTitle(row.m_roleTittle, title, camp);
    row.m_compFight.title = mstring.numFormat(power);

    const { m_btnSnatch: button } = row;
    // Passed to the countdown as its own end callback: when the cool-down runs out, the label and
    // the button's page are drawn again without a new list.
    const drawLabel = () => {
      button.m_isAsh.selectedPage = yesNo(isAhead(canLootTime));
      button.title = SNATCH;
      if (isAhead(canLootTime)) countDown(button, canLootTime, mtime.EMS, drawLabel);
    };
    drawLabel();
    // The target is looked up at the tap and not captured when the row is drawn, so the handler
    // reads the current array.
    button.setClick(() => this.onSnatch(this._curSnatchPlayerArray[i]!));
  }

  /**
   * Runs the checks that need no server, and the first that fails gives its toast. A target that
   * passes is asked for afresh, because the list may be old.
   */
  private onSnatch({ playerId, canLootTime, title, score }: LootInfo): void {
    if (WorldBossLogic.instance.checkWorldBossEnd()) return;
    const { FIGHT_CD_TIP, TITLE_LOW_TIP, SCORE_LOW_TIP } = this.mLang;
    const titleLimit = Number(bossParam('RobTitleLimit'));
    if (isAhead(canLootTime)) mpopupUtil.toast(FIGHT_CD_TIP);
    else if (title - muser.myData.attrInfo.title >= titleLimit)
      mpopupUtil.toast(mstring.replaceString(TITLE_LOW_TIP, titleLimit));
    else if (score <= Number(bossParam('RobProtect'))) mpopupUtil.toast(SCORE_LOW_TIP);
    else mworldBossProto.toWorldBossSnatchRefreshReq([playerId]);
  }

  /** Somebody else may have snatched from the target since the list came. */
  private onRefreshed({ infos: [target] }: FreshLootInfosSC): void {
    // One id was asked for, so the first entry is the target; an empty answer ends the attempt.
    if (!target) return;
    const { playerId, serverId, canLootTime } = target;
    if (isAhead(canLootTime)) {
      mpopupUtil.toast(this.mLang.FIGHT_CD_TIP);
      // Redraws the rows so that their buttons are judged against the logic's current list.
      this.drawList();
    } else if (GameProxy.instance.isAskerOnTop)
      muserInfoProto.toLookFormationReq(playerId, serverId, FORMATION_FID.WORLD_BOSS);
  }

  private onLineup({ fid, playerId, infos }: LookPlayerFormationSC): void {
    // The event also brings line-ups looked up for other purposes, told apart by fid. The screen
    // is checked again because the player may have moved on while the answer was under way.
    if (fid !== FORMATION_FID.WORLD_BOSS || !GameProxy.instance.isAskerOnTop) return;
    const enemyTeams = mforTeamUtil.formatPosMap2Teams(infos);
    // Hidden before the editor opens, so the list does not stay up to start a second snatch.
    this.module.hide();
    startFight(
      { fightType: FIGHT_TYPE.WORLD_BOSS_SNATCH, missionId: marenaConst.DUEL_MISSION, enemyTeams },
      { battle_type: '世界Boss掠夺', stage_chapter: `${playerId}`, stage_id: '', mission_id: '' },
      () => mworldBossProto.toWorldBossSnatchFightReq(playerId),
    );
  }
}
