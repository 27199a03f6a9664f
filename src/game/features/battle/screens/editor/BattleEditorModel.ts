import { fClass, type JTimer, mevent, mlang, mstring, mtrace } from '#src/framework';
import { CommonCfg } from '#src/game/config/CommonCfg';
import { mcommonEvent } from '#src/game/config/CommonEvent';
import { GuideCfg } from '#src/game/features/guide/GuideCfg';
import { GUIDE_EVENT_ID } from '#src/game/features/guide/GuideEvent';
import { GuideLogic } from '#src/game/features/guide/GuideLogic';
import { UnlockLogic } from '#src/game/features/guide/UnlockLogic';
import { KnightFormationLogic } from '#src/game/features/knight/KnightFormationLogic';
import { mwujiUtil } from '#src/game/features/wuji/WujiUtil';
import type { CompFSCardModel } from '#src/game/lineup/CompFSCardModel';
import { CompFSRole, type FSRoleView, type UpRoles } from '#src/game/lineup/CompFSRole';
import type { LineupHero } from '#src/game/lineup/LineupHero';
import { GameProxy } from '#src/game/net/GameProxy';
import { mserverEvent } from '#src/game/net/ServerEvent';
import { muser } from '#src/game/player/UserData';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import { mroleUtil } from '#src/game/widgets/heroes/RoleUtil';
import { yesNo } from '#src/game/widgets/yesNo';
import type { BattleMainUIGui, BattleMFItemGui } from '#src/gen/gui/Battle';
import type { CompHeadCellGui } from '#src/gen/gui/Common';
import type { FightTeam } from '#src/gen/messages';
import type { UiObject } from '#src/uikit';
import { type CardSide, mbattleConst } from '../../BattleConst';
import { mbattleEvent } from '../../BattleEvent';
import { BattleLogic } from '../../BattleLogic';
import { type Assistant, MissionCfg } from '../../MissionCfg';
import type { SideCards } from '../../playback/BattleFightModel';
import type { BattleBinder } from '../BattleBinder';
import { type BattleCard, makeBattleCard } from '../../playback/card/BattleCard';
import { BattleCardModel } from '../../playback/card/BattleCardModel';
import { BattleEditTeamModel } from './BattleEditTeamModel';

const { CARD_SIDE, FIGHT_MODE, FIGHT_TYPE, ROLE_NUM_MAX, ROLE_NUM_MIN } = mbattleConst;
const SLOTS = [1, 2, 3, 4, 5, 6, 7] as const;
const START_INTERVAL_MS = 1000;
/** If the save has no answer by then, or the fight that is asked for after it, the line-up can be edited and sent again. */
const ANSWER_SECONDS = { SAVE: 5, FIGHT: 10 };
const NO_PRESET = -1;
/** In these fights the enemy may keep teams secret. */
const HIDING_TYPES: readonly number[] = [FIGHT_TYPE.SWORD_ATTACK, FIGHT_TYPE.ARENA_DEFEND];

/** A hero that the mission lends. Its unique id is the number of its slot. */
type AssistRoleInfo = Assistant & LineupHero & { assist: true };

const tellGuide = (): void => mevent.dispatchFEventWith(GUIDE_EVENT_ID.UPDATE_GUIDE_NEXT);

/** The common editor looks for cards and move layer on the screen; here they lie in its battlefield. */
type EditorView = BattleMainUIGui & FSRoleView;

/** The line-up editor inside the battle screen. It makes both sides' cards, which then serve the replay. */
@fClass('BattleEditorModel')
export class BattleEditorModel extends CompFSRole<EditorView> {
  // Declared only, since the base's constructor sets them.
  declare mCards: BattleCardModel[];
  declare mSideCards: SideCards;
  declare oTeamModel: BattleEditTeamModel;

  /** The functions that unlock the presets, from preset 1 on. */
  private readonly _formationIdCfgArray = KnightFormationLogic.instance.slotFunctionIds;
  private _mAssists: AssistRoleInfo[] = [];
  /** The preset that stands on the cards unchanged. */
  private _curOnBattleId = NO_PRESET;
  /** Runs from Start until the fight arrives. */
  private answerTimer: JTimer | null = null;
  /** The requests since Start: the save, then the fight, which is another one in each mode. */
  private readonly asked = new Set<number>();

  constructor(readonly oBinder: BattleBinder) {
    super(Object.assign(oBinder.guiComp, { m_compMove: oBinder.field.m_compMove }) as EditorView);
    const { m_btnStartFight, m_btnFormation, m_listFormation } = this.mUi;
    m_btnStartFight.onClick(this.onClickStartFight, this, START_INTERVAL_MS);
    m_btnFormation.onClick(this.onClickFormation, this);
    m_listFormation.itemRenderer = (i, row) => this.formationItemRender(i, row);
    oBinder.listeners.listen(this.logic, mbattleEvent.BATTLE_EVENT.FIGHT_START, () => this.onFightStart());
    oBinder.listeners.listen(muser.myData, mcommonEvent.FORMATION_SC, () => {
      if (this.answerTimer) this.wait(ANSWER_SECONDS.FIGHT);
    });
    oBinder.listeners.listen(GameProxy.instance, mserverEvent.SEND_MSG, id => {
      if (this.answerTimer) this.asked.add(id);
    });
    oBinder.listeners.listen(GameProxy.instance, mserverEvent.REFUSED, id => {
      if (this.asked.has(id)) this.resumeEditing();
    });
    this._hackFilter();
    this._initAssitRoles();
    this.initBattleTeam();
  }

  get logic(): BattleLogic {
    return BattleLogic.instance;
  }

  // ---- assistants ----

  /** Puts the assistants before the heroes of the list, whatever camp or faction is chosen. */
  private _hackFilter(): void {
    const filter = this.oFilterRole;
    const heroIndex = filter.getIdxByData.bind(filter);
    filter.getRoleListCount = () => this._mAssists.length + filter.getRoleList().length;
    filter.getIdxByData = roleUId => {
      const index = heroIndex(roleUId);
      return index < 0 ? this._mAssists.findIndex(one => one.roleUId === roleUId) : this._mAssists.length + index;
    };
    filter.renderHeroHeadItem = (index, cell) => {
      const role = this.getRoleInfoByIdx(index);
      if (role) filter.setHeadInfo(cell, role);
      else mroleUtil.setRoleHeadCell(cell as CompHeadCellGui);
    };
    filter._onClickHeadCellItem = cell => this.onClickHeadCell(cell);
  }

  private _initAssitRoles(): void {
    const { missionId } = this.logic;
    this._mAssists = (missionId ? MissionCfg.getAssistantCfg(missionId) : []).map(assistant => ({
      ...assistant,
      assist: true,
      roleUId: String(assistant.pos),
      breakLv: 0,
      potential: 0,
      quality: 0,
    }));
  }

  getRoleInfoByIdx(index: number): LineupHero | null {
    const assistants = this._mAssists;
    const listed = this.oFilterRole.getRoleList()[index - assistants.length];
    const role = assistants[index] ?? (listed && this.getRoleByRoleUId(listed.roleUId));
    if (!role) mtrace.error('not find role info by idx!!!', index);
    return role ?? null;
  }

  /** By id, since a team's own records do not say it. */
  isAssistRole(role: Pick<LineupHero, 'roleUId'> | null): boolean {
    return this._mAssists.some(({ roleUId }) => roleUId === role?.roleUId);
  }

  /** The first team that holds an assistant, or -1. */
  findAssistIdxInTeams(teams: readonly FightTeam[]): number {
    return teams.findIndex(({ posList }) => posList.some(place => this.isAssistRole(place)));
  }

  override checkCanLongPress(role: LineupHero): boolean {
    return !this.isAssistRole(role);
  }

  override initHeadCellInfo(cell: UiObject, role: LineupHero): void {
    (cell as CompHeadCellGui).m_assistState.selectedPage = yesNo(this.isAssistRole(role));
    super.initHeadCellInfo(cell, role);
  }

  // ---- teams ----

  /** The team model needs the binder, which the base's constructor does not have yet. */
  override initTeam(): void {}

  initBattleTeam(): void {
    this.oTeamModel = new BattleEditTeamModel(this.mUi.m_team);
    this.oTeamModel.setBinder(this.oBinder);
    this.oTeamModel.setTeamChangeFunc((from, to) => {
      this.onTeamIdxChange(from, to);
      this.oBinder.updateEnyCurTeamPower();
      this.oBinder.updateMeCurTeamPower();
    });
  }

  /** Whether the enemy keeps that team secret. */
  showTeamAllWho(teamIdx: number): boolean {
    const { fightMode, fightType, enemyTeams } = this.logic;
    return (
      fightMode === FIGHT_MODE.EDITOR && HIDING_TYPES.includes(fightType) && !enemyTeams?.teamIdxList.includes(teamIdx)
    );
  }

  initSideRoles(side: CardSide, teamIdx: number): void {
    if (side === CARD_SIDE.ME) return this.showPlaces(this.oTeamModel.myTeams[teamIdx]);
    const isSecret = this.showTeamAllWho(teamIdx);
    const places = isSecret ? [] : this.logic.enemyTeams?.teams[teamIdx]?.infos;
    for (const card of this.mSideCards.ENEMY) {
      const place = places?.find(({ pos }) => pos === card.pos);
      card.setRoleInfo(place ? { ...place, roleUId: String(place.roleUId) } : null);
      if (isSecret) card.setShowWho();
    }
  }

  // ---- cards ----

  override initCardsArray(view: EditorView): void {
    const field = view.m_center!;
    const delays = CommonCfg.getRandomRoleDelayFrames();
    const cardsOf = (side: CardSide, prefix: 'm_m_card' | 'm_e_card') =>
      SLOTS.map(slot => {
        const name = `${prefix}${slot}` as const;
        const layers = makeBattleCard(
          field[`${name}_1`],
          field[`${name}_2`],
          field[`${name}_3`],
          field[`${name}_4`],
          field[`${name}_5`],
        );
        const card = new BattleCardModel(layers, slot - 1, side);
        this._repModelShowHpFacLv(layers, false);
        card.setDelayFrame(delays[slot - 1] ?? 0);
        card.setRoleInfo(null);
        card.enableIconTouch(card.isMe);
        return card;
      });
    this.mSideCards = { ENEMY: cardsOf(CARD_SIDE.ENEMY, 'm_e_card'), ME: cardsOf(CARD_SIDE.ME, 'm_m_card') };
    this.mCards = this.mSideCards.ME;
  }

  /** Health, faction and level are on layer 3 while editing and on layer 4 in the fight. */
  private _repModelShowHpFacLv(card: BattleCard, isFight: boolean): void {
    for (const layer of [card.layer3, card.layer4]) {
      const { m_progressHp, m_loaderFaction, m_lblLevel } = layer;
      const shown = (layer === card.layer4) === isFight;
      m_progressHp.visible = m_loaderFaction.visible = m_lblLevel.visible = shown;
      if (shown) Object.assign(card, { m_progressHp, m_loaderFaction, m_lblLevel });
    }
  }

  /** Stacks the cards' layers in four bands below the move layer, and moves each card to its fight place. */
  updateLayerPosScaleAndZIdx(): void {
    const { field } = this.oBinder;
    const band = 2 * ROLE_NUM_MAX;
    const fromTop = SLOTS.flatMap(slot => [this.mSideCards.ME[ROLE_NUM_MAX - slot]!, this.mSideCards.ENEMY[slot - 1]!]);
    let top = field.getChildIndex(field.m_compMove);
    for (const card of fromTop) {
      top--;
      this._repModelShowHpFacLv(card.card, true);
      card.setFightLayerPosScaleAndZIdx({
        layer4: top,
        layer3: top - band,
        layer2: top - 2 * band,
        layer1: top - 3 * band,
      });
      card.setHpProcess(100);
    }
  }

  getMCard(): BattleCardModel[] {
    return this.mCards;
  }
  getSideCards(): SideCards {
    return this.mSideCards;
  }

  /** Also of every button that changes the cards. */
  enableMyCardTouch(touchable: boolean): void {
    const { m_compHead, m_listFormation, m_btnUp, m_btnDown, m_team } = this.mUi;
    for (const card of this.mCards) card.enableIconTouch(touchable);
    for (const part of [m_compHead, m_listFormation, m_btnUp, m_btnDown, m_team]) part.touchable = touchable;
  }

  // ---- placing heroes ----

  /** Any change of the cards ends the preset in use. */
  override setRoleCardInfo(role: LineupHero | null, card: CompFSCardModel): void {
    super.setRoleCardInfo(role, card);
    if (this._curOnBattleId === NO_PRESET) return;
    this._curOnBattleId = NO_PRESET;
    this.mUi.m_listFormation.refresh();
  }

  override onClickHeadCell(cell: UiObject): void {
    const { m_listHead } = this.mUi.m_compHead;
    const role = this.getRoleInfoByIdx(m_listHead.childIndexToItemIndex(m_listHead.getChildIndex(cell)));
    if (role) this.clickHeadByRoleInfo(role);
    tellGuide();
    GuideLogic.instance.touchNextGuide(cell);
  }

  override roleToQueue(role: LineupHero): void {
    super.roleToQueue(role);
    this.oBinder.updateWujiLimit();
    this.oBinder.updateMeCurTeamPower();
  }

  override roleLeaveByRoleUId(roleUId: string, quiet = false): void {
    super.roleLeaveByRoleUId(roleUId, quiet);
    this.oBinder.updateMeCurTeamPower();
    this.oBinder.updateWujiLimit();
  }

  override getUpRoles(): UpRoles {
    const { fightType, prepareData } = this.logic;
    const must = this.oTeamModel.filterRolesByInOtherTeams(this._mAssists);
    const eligible = this.getOkAndNotInOtherTeam();
    if (fightType !== FIGHT_TYPE.WUJI) return { must, high: [], wait: eligible };
    const { levelId = 0 } = (prepareData?.extData ?? {}) as { levelId?: number };
    const free = this.nMaxRole - must.length;
    return { must, high: mwujiUtil.selectLimitRole(levelId, eligible, free), wait: [] };
  }

  override onClickFactioinUp(): void {
    super.onClickFactioinUp();
    tellGuide();
  }

  override onClickFactionDown(): void {
    if (this.oTeamModel.myTeams.length)
      mpopupUtil.alert({
        msg: this.oBinder.mLang.ALL_LEAVE,
        yesFunc: () => this.canEdit && super.onClickFactionDown(),
      });
  }

  /** An alert may be answered after the screen has gone. */
  private get canEdit(): boolean {
    return !!this.oBinder.module && !this.answerTimer && !this.logic.isFightIng;
  }

  // ---- presets ----

  onClickFormation(): void {
    const { m_formationState } = this.mUi;
    m_formationState.selectedPage = m_formationState.selectedPage === 'yes' ? 'no' : 'yes';
    this.showFormationList();
  }

  showFormationList(): void {
    const { m_formationState, m_btnFormation, m_listFormation } = this.mUi;
    m_btnFormation.m_face.m_selected.selectedPage = m_formationState.selectedPage;
    if (m_formationState.selectedPage === 'yes') m_listFormation.numItems = this._formationIdCfgArray.length;
  }

  formationItemRender(index: number, row: BattleMFItemGui): void {
    const presets = KnightFormationLogic.instance;
    const [id, functionId] = [index + 1, this._formationIdCfgArray[index]!];
    const preset = presets.getBattleFormationByFid(id);
    const isOpen = UnlockLogic.instance.isUnlockByFunctionId(functionId, false);
    const hasHeroes = isOpen && !!preset?.posMap.length;
    row.m_lockState.selectedPage = isOpen ? 'no' : 'yes';
    row.m_onBattleState.selectedPage = yesNo(id === this._curOnBattleId);
    row.m_lblTit.text = preset?.name || mstring.replaceString(this.oBinder.mLang.FORMATION_NAME, id);
    row.m_list.visible = hasHeroes;
    row.m_lblNoHero.visible = isOpen && !hasHeroes;
    row.clearClick();
    const lock = isOpen ? null : GuideCfg.getFunctionCfgByFunctionId(functionId);
    if (lock)
      row.m_lblLockDesc.text = UnlockLogic.instance.getUnlockTipByUnlockType(lock.UnlockType, lock.UnlockProgress);
    if (!hasHeroes) return;
    row.m_list.itemRenderer = (i, { m_head }) => {
      const hero = this.presetHero(id, i + 1);
      if (hero) mroleUtil.setRoleHeadInfo(m_head, hero.roleId, hero.level, false, hero.breakLv);
      else mroleUtil.setRoleHeadInfoNull(m_head);
    };
    row.m_list.numItems = ROLE_NUM_MAX;
    row.onClick(() => this.onClickOnFormation(id === this._curOnBattleId ? NO_PRESET : id));
  }

  private presetHero(id: number, pos: number): LineupHero | null {
    const place = KnightFormationLogic.instance.getFormationPosRoleUId(id, pos);
    return place ? this.getRoleByRoleUId(place.roleUId) : null;
  }

  /**
   * Empties the cards and fills them from the first on, so the preset's gaps close up. Only heroes who may take part come:
   * the server would refuse the others, or leave them out.
   */
  onClickOnFormation(id: number): void {
    const allowed = new Set(this.oFilterRole.getAllRoleList().map(hero => hero.roleUId));
    const heroes = SLOTS.flatMap(slot => this.presetHero(id, slot) ?? []);
    const coming = heroes.filter(hero => allowed.has(hero.roleUId)).slice(0, this.nMaxRole);
    if (heroes.length && !coming.length) return mpopupUtil.toast(mlang.text('ROLE_FILTER').LIMIT_TIP);
    this.oFacModel.countOnce(() => {
      for (const { roleInfo } of this.mCards) if (roleInfo) this.roleLeaveByRoleUId(roleInfo.roleUId, true);
      // During a guide no hero can be removed, so the cards are left as they are.
      for (const hero of coming) if (!this.isRoleInQueue(hero.roleUId)) this.roleToQueue(hero);
    });
    this._curOnBattleId = id;
    this.mUi.m_listFormation.refresh();
  }

  // ---- starting ----

  onClickStartFight(): void {
    tellGuide();
    // A second request would be a second fight, paid for and never shown.
    if (!this.canEdit) return;
    const { QUEUE_MIN_TIP, TEAM_NOT_OK, NEED_ASSIST_UP, QUEUE_NOT_FULL } = this.oBinder.mLang;
    const { roleTotNum, teamTotNum, myTeams } = this.oTeamModel;
    const teams = this.getSelRolePosMap();
    if (roleTotNum < this.nMinRole) return mpopupUtil.toast(mstring.replaceString(QUEUE_MIN_TIP, ROLE_NUM_MIN));
    // A team that never had a hero is a hole in the list.
    if (myTeams.filter(Boolean).length < teamTotNum) return mpopupUtil.toast(TEAM_NOT_OK);
    if (this._mAssists.length && this.findAssistIdxInTeams(teams) < 0) return mpopupUtil.toast(NEED_ASSIST_UP);
    if (this.hasEmptyInQueue() && this.oFilterRole.getRoleListCount() > roleTotNum)
      mpopupUtil.alert({ msg: QUEUE_NOT_FULL, yesFunc: () => this.canEdit && this.sendTeams(teams) });
    else this.sendTeams(teams);
  }

  /**
   * Locks the line-up until its fight arrives, the server refuses, or no answer comes. There is no way back meanwhile: the
   * fight would be paid for and never seen.
   */
  sendTeams(teams: FightTeam[]): void {
    this.enableMyCardTouch(false);
    this.oBinder.showBack(false);
    this.oBinder.keepPowers();
    this.wait(ANSWER_SECONDS.SAVE);
    this.logic.toStartFightReq(teams);
  }

  private wait(seconds: number): void {
    const { module } = this.oBinder;
    this.answerTimer?.stop();
    this.answerTimer = module.timer.timeOut(module, seconds, () => this.resumeEditing());
  }

  private resumeEditing(): void {
    if (!this.answerTimer) return;
    this.stopWaiting();
    this.logic.cancelStartFightReq();
    this.enableMyCardTouch(true);
    this.oBinder.showBack(true);
  }

  /** The fight may come after editing has been resumed. */
  private onFightStart(): void {
    this.stopWaiting();
    this.enableMyCardTouch(false);
  }

  private stopWaiting(): void {
    this.answerTimer?.stop();
    this.answerTimer = null;
    this.asked.clear();
  }
}
