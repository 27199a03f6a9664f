/*
 * Compares the player with an opponent and starts the fight. The start button saves the shown
 * teams, waits for the save to be confirmed and then requests the fight; the editor button opens
 * the battle editor, which sends the request itself. Either way the answer arrives in `onFight`,
 * where the skip setting and `isPushed` decide how it is played. `answerTimer` locks both buttons
 * while the start button's request is under way. A refusal or a timeout leads to `onNoFight`,
 * which unlocks them and offers a way out.
 */
import { Color } from '#src/engine';
import { fClass, FViewBinder, type JTimer, mstring, type OpenData } from '#src/framework';
import { CommonCfg } from '#src/game/config/CommonCfg';
import { mcommonEvent } from '#src/game/config/CommonEvent';
import { FORMATION_FID } from '#src/game/config/SharedConst';
import { SoundId } from '#src/game/config/SoundConst';
import { mbattleConst } from '#src/game/features/battle/BattleConst';
import { BattleLogic } from '#src/game/features/battle/BattleLogic';
import { mbattleProto } from '#src/game/features/battle/BattleProto';
import { mforTeamUtil } from '#src/game/lineup/ForTeamUtil';
import { GameProxy } from '#src/game/net/GameProxy';
import { PacketID } from '#src/game/net/PacketID';
import { mserverEvent } from '#src/game/net/ServerEvent';
import { muser } from '#src/game/player/UserData';
import { mthinkUtil } from '#src/game/shell/analytics/ThinkUtil';
import { CompFullUIBase, type FullScreenOptions } from '#src/game/shell/CompFullUIBase';
import { yesNo } from '#src/game/widgets/yesNo';
import { SwordPreVSUIGui, type SwordRoleLeftGui, type SwordRoleRightGui } from '#src/gen/gui/Sword';
import type { FormationPosInfo, HuaShanSwordFightMatchInfo, HuaShanSwordFightSC } from '#src/gen/messages';
import { SwordCfg } from '../SwordCfg';
import { mswordConst, type SwordGroup } from '../SwordConst';
import { mswordEvent } from '../SwordEvent';
import { SwordLogic } from '../SwordLogic';
import { mswordProto } from '../SwordProto';
import { mswordUtil } from '../SwordUtil';
import { SwordCompareModel } from './SwordCompareModel';
import { mswordUIUtil } from './SwordUIUtil';

const { FIGHT_MODE, FIGHT_TYPE, WIN_STATE } = mbattleConst;
const FID = FORMATION_FID.SWORD_ATTACK;
const FIGURE_SCALE = { PLAIN: 0.6, NEAR: 0.74 };
/**
 * `HEIGHT` is a duelist's panel when there are several bouts, `FEET` how far above the panel's
 * bottom the figure is placed, and `ABOVE_TEAM` the space kept free at the lower end of the taller
 * panel.
 */
const DUELIST = { HEIGHT: 470, FEET: 98, ABOVE_TEAM: 226 };
/** The line-up is saved first; then the match or the revenge is asked for. */
const FIGHT_REQUESTS: readonly number[] = [
  PacketID.WS_MSG_FACTION_INFO_UPDATE,
  PacketID.WS_MSG_SWORD_FIGHT_REQ,
  PacketID.WS_MSG_SWORD_AD_REC_REVENGE,
];
/** The start button counts again after so many seconds without an answer. */
const ANSWER_SECONDS = 10;

/**
 * The fields that both sides can supply, so that the player is drawn by the same function as the
 * opponent.
 */
type Duelist = Pick<HuaShanSwordFightMatchInfo, 'targetName' | 'targetPersonal' | 'targetFight' | 'targetScore'>;

/** The player and the opponent before a match or a revenge. It is left through the fight, unless that is refused. */
@fClass('SwordPreVSModule')
export class SwordPreVSModule extends CompFullUIBase<SwordPreVSUIGui, OpenData<'SwordPreVSModule'>> {
  override guiCls = SwordPreVSUIGui;
  override binderCls = SwordPreVSBinder;
  override depLogic = SwordLogic;
  override langKey = mswordConst.LANG_KEY;
  override soundId = SoundId.FIGHT_START;
  override defData: FullScreenOptions = { showChatBtn: false };
}

@fClass('SwordPreVSBinder')
class SwordPreVSBinder extends FViewBinder<SwordPreVSModule> {
  private compare!: SwordCompareModel;
  /**
   * Set in `beforeShow` from the module data; the save, the editor and the record of the fight
   * rely on it.
   */
  private group!: SwordGroup;
  /** In the order in which they are shown, which the start button saves. */
  private ownTeams: FormationPosInfo[] = [];
  /** The coming fight answers the start button, and not the battle editor. */
  private isPushed = true;
  /** Runs from the start button until the fight arrives. */
  private answerTimer: JTimer | null = null;

  override initViews(): void {
    this.compare = new SwordCompareModel(this.guiComp);
  }

  override addEvents(): void {
    const { m_checkBox, m_btnChangeFid, m_btnStartFight, m_btnLeave } = this.guiComp;
    // Until skipping is unlocked, the box is set back to unticked and the setting stays as it was.
    m_checkBox.onClick(() => {
      if (mswordUtil.isUnlockBSkip(true)) mswordUtil.setSkipBattle(m_checkBox.selected);
      else m_checkBox.selected = false;
    });
    // A running timer makes both buttons do nothing, so a second tap can't send a second save and
    // the teams can't be edited while they are being saved.
    m_btnStartFight.onClick(() => this.answerTimer || this.saveAndFight());
    m_btnChangeFid.onClick(() => this.answerTimer || this.openEditor());
    this.module.leaveBy(m_btnLeave);
    this.listen(SwordLogic.instance, mswordEvent.SWORD_FIGHT_RESP, this.onFight);
    // Any of the three requests may be turned down, and each of them leaves the player without a
    // fight.
    this.listen(GameProxy.instance, mserverEvent.REFUSED, id => {
      if (FIGHT_REQUESTS.includes(id)) this.onNoFight();
    });
  }

  override beforeShow(): void {
    const gui = this.guiComp;
    const { groupId, fightMatchData: foe } = this.moduleData;
    const { playerName, personal, fight } = muser.myData.attrInfo;
    this.group = SwordCfg.getSwordGroupById(groupId)!;
    this.isPushed = true;
    // Hidden again at each opening; `onNoFight` brings it back.
    gui.m_btnLeave.visible = false;
    gui.m_gourpTip.visible = this.group.TeamNum > 1;
    // The editor needs a copy of every hero, also of one who joined since the main screen asked.
    if (SwordLogic.instance.getRoleMap().roleList.length < muser.myData.roleInfoList.length)
      mswordProto.toGetMaxLevelRoleListInfoReq();
    this.showSkip();
    // With a single bout there is room for the duelists to come nearer.
    const isOnly = this.group.TeamNum === 1;
    // The taller panel reaches down to 226 above the bottom of the team list. With the list at
    // 500, a height of 400 and the top node at 100, that is 500 + 400 - 226 - 100 = 574, instead
    // of 470.
    const { y, height } = gui.m_listFidCompare;
    gui.m_only.selectedPage = yesNo(isOnly);
    for (const head of [gui.m_head1, gui.m_head2])
      head.height = isOnly ? y + height - DUELIST.ABOVE_TEAM - gui.m_topNode.y : DUELIST.HEIGHT;
    // The match info carries the player's own score along with the opponent's data.
    const own = { targetName: playerName, targetPersonal: personal, targetFight: fight, targetScore: foe.myScore };
    // The heights must be set by now, because the figure's scale and position are worked out from
    // them.
    drawDuelist(gui.m_head1, own);
    drawDuelist(gui.m_head2, foe, -1);
    this.showSavedTeams();
  }

  /**
   * Reads the stored attack line-up anew, so it also picks up what the editor has saved in the
   * meantime.
   */
  private showSavedTeams(): void {
    this.ownTeams = mforTeamUtil.formatFomation2Team(FID, this.group.GroupID, this.group.TeamNum).infos;
    this.compare.show(this.ownTeams, this.moduleData.fightMatchData.targetFormation.infos);
  }

  override onBeVisible(): void {
    this.compare.redraw();
  }
  override onHide(): void {
    // Stops the timer and the wait for the save, so that neither acts on a hidden screen.
    this.stopWaiting();
  }

  private showSkip(): void {
    const { m_checkBox, m_lblFightNum } = this.guiComp;
    const needed = CommonCfg.getSwordMinFNumSkip();
    // Capped at the number needed: 25 fights of 10 show as 10 of 10 in green, and 3 show as 3 of
    // 10 in black.
    const fought = Math.min(SwordLogic.instance.getSwordScenceInfo()?.battleCount ?? 0, needed);
    // Has to come before the setting is read for the checkbox, as it may change it.
    mswordUtil.checkShouldSetBattleSkip();
    m_checkBox.selected = mswordUtil.isSetSkipBattle();
    m_lblFightNum.text = mstring.replaceString(this.mLang.PRE_VS.FIGHT_NUM, fought, needed);
    m_lblFightNum.color = Color.hex(fought === needed ? '#006600' : '#000000');
  }

  // ---- asking for the fight ----

  private get requestFight(): () => void {
    // The opener can supply its own request, as for a revenge; otherwise it is the normal match.
    return this.moduleData.startFightReqFunc ?? mswordProto.toBattleReq;
  }

  private saveAndFight(): void {
    const { myData } = muser;
    const sword = SwordLogic.instance;
    // Turns each map from position to hero into a list for the server. The keys of the map are
    // strings and become numbers, and each hero is named by `roleUId` instead of `roleId`. An
    // entry { "3": hero } becomes one with `pos` 3. Every `roleId` must belong to a hero the
    // player owns.
    const teamList = this.ownTeams.map(({ posMap }) => ({
      posList: Object.entries(posMap).map(([pos, { roleId }]) => ({
        pos: Number(pos),
        roleUId: myData.getRoleInfoByRoleId(roleId)!.roleUId,
      })),
    }));
    // The editor may have been opened before and have set this to false; this fight is to be
    // started from here.
    this.isPushed = true;
    this.answerTimer = this.module.timer.scheduleOnce(this, () => this.onNoFight(), ANSWER_SECONDS);
    mbattleProto.toFormationUpdateReq({ id: FID, subId: this.group.GroupID, teamCount: this.group.TeamNum, teamList });
    // Drops the listener of an earlier save first, or one confirmation could request the fight
    // twice.
    myData.removeByTarget(sword);
    myData.addEvent(sword, mcommonEvent.FORMATION_SC, () => {
      // The listener serves a single save; left in place, the next change of a line-up would
      // request another fight.
      myData.removeByTarget(sword);
      this.requestFight();
    });
  }

  private openEditor(): void {
    const { TeamNum, RoleNum, LayerID } = this.group;
    // The same heroes under two keys: by `roleId` to fill the teams, and by `roleUId` for the
    // editor's `myRoles`.
    const { roleIdMap, roleUIdMap } = SwordLogic.instance.getRoleMap();
    // From here on the answer belongs to the editor, which is already open and receives it through
    // `setFightInfo`.
    this.isPushed = false;
    BattleLogic.instance.doBattle(
      {
        ...this.battleBasics(FIGHT_MODE.EDITOR),
        maxRole: RoleNum,
        notShowBack: true,
        notShowChangeTeam: true,
        enemyTeams: mforTeamUtil.formatPos2TeamsAndFill(this.moduleData.fightMatchData.targetFormation.infos, TeamNum),
        myTeams: mforTeamUtil.formatPosMap2Teams(this.ownTeams, roleIdMap),
        myRoles: roleUIdMap,
        roleList: mswordUtil.heroesFrom(LayerID),
      },
      { battleReqFunc: this.requestFight, battleEndFunc: win => this.finish(this.analyticsRecord(win, '0')) },
    );
  }

  /**
   * What the editor and the pushed battle have in common, so both run under the same formation and
   * group.
   */
  private battleBasics(fightMode: number) {
    const checkSkip = mswordUtil.isUnlockBSkip;
    const subFid = this.group.GroupID;
    return { fightType: FIGHT_TYPE.SWORD_ATTACK, fid: FID, subFid, fightMode, missionId: 0, checkSkip };
  }

  /** A save that is answered after this starts no fight. */
  private stopWaiting(): void {
    this.answerTimer?.dispose();
    this.answerTimer = null;
    muser.myData.removeByTarget(SwordLogic.instance);
  }

  /** Neither this screen nor its editor has a back button, so a fight that can't be had must open a way out. */
  private onNoFight(): void {
    this.stopWaiting();
    this.guiComp.m_btnLeave.visible = true;
    // With `isPushed` there is no editor to close, and once `fightInfo` is set the battle has its
    // fight and must go on.
    if (this.isPushed || BattleLogic.instance.fightInfo) return;
    this.isPushed = true;
    BattleLogic.instance.disposeBattle();
    this.showSavedTeams(); // or the start button would save the old teams over the editor's
  }

  // ---- the fight ----

  private onFight({ addSocre, targetAddSocre, fightSC }: HuaShanSwordFightSC): void {
    const battle = BattleLogic.instance;
    const record = this.analyticsRecord(fightSC.result.result === WIN_STATE, String(this.group.GroupID));
    const extData = { addSocre, targetAddSocre };
    this.stopWaiting();
    mthinkUtil.battleStart(record);
    // Tested before `isPushed`, so the setting holds for a fight from the editor too.
    if (mswordUtil.isSetSkipBattle()) {
      this.module.hide();
      battle.showBattleResult(FIGHT_TYPE.SWORD_ATTACK, fightSC, extData, () => mthinkUtil.battleFinish(record));
    } else if (this.isPushed) {
      // The fight is already decided by the server, so it is handed over together with the scores
      // for the result.
      const prepared = { ...this.battleBasics(FIGHT_MODE.SERVER_PUSH), extData, fightInfo: fightSC };
      battle.doBattle(prepared, { battleEndFunc: () => this.finish(record) });
    } else battle.setFightInfo(fightSC, null, extData);
  }

  /**
   * `stage_chapter` holds the opponent's player id. The start and the finish of a pushed or
   * skipped fight are reported with the same record.
   */
  private analyticsRecord(win: boolean, missionId: string) {
    return {
      battle_type: '华山论剑对战',
      stage_chapter: String(this.moduleData.fightMatchData.targetFormation.playerId),
      stage_id: '',
      mission_id: missionId,
      result: win ? 'win' : 'lose',
    } as const;
  }

  /**
   * Closes this screen when the battle ends, as its opponent has been dealt with.
   */
  private finish(record: ReturnType<SwordPreVSBinder['analyticsRecord']>): void {
    this.module.hide();
    mthinkUtil.battleFinish(record);
  }
}

function drawDuelist(panel: SwordRoleLeftGui | SwordRoleRightGui, duelist: Duelist, facing = 1): void {
  // A panel of exactly 470 keeps the scale 0.6; a taller one gets 0.74.
  const scale = panel.height > DUELIST.HEIGHT ? FIGURE_SCALE.NEAR : FIGURE_SCALE.PLAIN;
  // In a panel of 470 the figure is placed at 470 - 98 = 372.
  panel.m_3dloaderRole.y = panel.height - DUELIST.FEET;
  mswordUIUtil.setFigure(panel.m_3dloaderRole, duelist.targetPersonal, scale, facing);
  panel.m_lblName.text = duelist.targetName;
  panel.m_lblFight.text = mstring.numFormat(duelist.targetFight);
  panel.m_lblScore.text = String(duelist.targetScore);
}
