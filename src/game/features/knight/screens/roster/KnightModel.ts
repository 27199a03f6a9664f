/*
 * Runs the roster list: the filter decides which heroes appear, fillList stores them in roles, and
 * the list draws its cells from there. Cells, clicks and lookups all go by the index in roles, so
 * that array has to match what the list shows. Narrow updates redraw a head or a red dot without
 * filling the list again. A click hands the roster to the hub, and its closing calls back here to
 * refresh the dots.
 */
import { Color } from '#src/engine';
import { type FViewModule, mmodule } from '#src/framework';
import { CommonCfg } from '#src/game/config/CommonCfg';
import { mcommonConst } from '#src/game/config/CommonConst';
import { GLOBAL_ID } from '#src/game/config/GlobalId';
import { ModuleName } from '#src/game/config/ModuleName';
import { AHIEVEMENT_TYPE } from '#src/game/features/achievement/AchievementConst';
import { AchievementLogic } from '#src/game/features/achievement/AchievementLogic';
import { GuideLogic } from '#src/game/features/guide/GuideLogic';
import { UnlockLogic } from '#src/game/features/guide/UnlockLogic';
import { CommonFilterRole } from '#src/game/lineup/CommonFilterRole';
import type { RoleInfo } from '#src/game/player/RoleInfo';
import { muser } from '#src/game/player/UserData';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import { mglobalPoolUtil } from '#src/game/widgets/GlobalPoolUtil';
import { mroleUtil } from '#src/game/widgets/heroes/RoleUtil';
import { mlistEffectUtil } from '#src/game/widgets/lists/ListEffectUtil';
import { CompKnightCardItemGui } from '#src/gen/gui/Common';
import type { KnightListGui } from '#src/gen/gui/Knight';
import { mknightConst } from '../../KnightConst';
import { KnightDetailLogic } from '../../KnightDetailLogic';
import { KnightRPUtil } from '../../KnightRPUtil';
import { setRed } from '#src/game/widgets/setRed';
import { yesNo } from '#src/game/widgets/yesNo';

const { ENTER_POWER_PASS, KNIGHT_HB_REWARD_GETED, KNIGHT_POWER_PASS_STATE } = mknightConst;
/**
 * How many cards the constructor asks the global pool to hand to this list.
 */
const POOLED_CARDS = 50;
/** Up to so many heroes leave room for the first of them, full length. */
const FEW = 5;
const LEAD_SCALE = 0.66;
const FADE_SECONDS = 0.03;

const travels = (roleUId: string): boolean =>
  muser.myData.isRoleInFormation(roleUId, mcommonConst.FORMATION_FID.TRAVEL, 0);
/**
 * Used for the button's look, its red dot and its click, so the three agree.
 */
const isPowerPassOpen = (): boolean => UnlockLogic.instance.isUnlockByGlobalId(GLOBAL_ID.KNIGHT_POWER_PASS_UNLOCK);

/** The roster page: the player's heroes, those in the road's line-up first. */
export class KnightModel {
  private readonly filter: CommonFilterRole;
  /**
   * The filter's result as of the last fillList. An index into it means the same hero as the
   * list's item index.
   */
  private roles: readonly RoleInfo[] = [];

  constructor(
    private readonly view: KnightListGui,
    private readonly screen: FViewModule,
    private readonly onHubClosed: () => void,
  ) {
    const { m_list, m_compFaction, m_btnPassOn, m_btnAchievement, m_leadTouch } = view;
    this.filter = new CommonFilterRole<RoleInfo>(m_compFaction, null, [], true, false, true);
    this.filter.initHeadCells = () => this.fillList();
    // The list's top edge follows the bottom of the faction list, so it gives way when that one
    // grows.
    m_list.addRelation(m_compFaction.m_listFaction, 'topExt-bottom');
    m_list.itemRenderer = (i, card) => this.drawCard(card, this.roles[i]!);
    m_list.setVirtual();
    m_list.onClickItem(i => this.openHub(this.roles[i]!.roleUId));
    // The full-length figure is the first hero of the list, as drawLead draws it.
    m_leadTouch.onClick(() => this.openHub(this.roles[0]!.roleUId));
    mglobalPoolUtil.getObjGlobalToLocal(m_list, CompKnightCardItemGui.URL, POOLED_CARDS);
    m_btnPassOn.onClick(() => this.onClickPassOn());
    m_btnAchievement.onClick(() =>
      mmodule.showGuiModule(ModuleName.AchievementModule, { achievementType: AHIEVEMENT_TYPE.KNIGHT }),
    );
  }

  updateRoleList(): void {
    const { filter } = this;
    // The earlier choice is cleared before the heroes are set, so the page starts with all camps
    // and no faction. addNewRoles skips these steps.
    filter.setFactionListState(false);
    filter.setSelCampId(mcommonConst.ROLE_CAMPID.ALL);
    filter.setSelFactionId(null);
    filter.setRoleList(muser.myData.roleInfoList);
    // Grey is just the look: onClickPassOn still answers a click, with a toast.
    this.view.m_btnPassOn.grayed = !isPowerPassOpen();
    this.updatePassOnRed();
  }

  /** Keeps the chosen camp or faction. */
  addNewRoles(): void {
    this.filter.setRoleList(muser.myData.roleInfoList);
  }

  /** Does nothing for a hero who is out of view. */
  updateByRoleUId(roleUId: string, infoOnly = false): void {
    const card = this.cardOf(roleUId);
    const role = this.roles.find(one => one.roleUId === roleUId);
    if (!card || !role) return;
    // The head covers level, stage and link colour; the line-up mark and the red dot stay as they
    // were.
    if (infoOnly) this.drawHead(card, role);
    else this.drawCard(card, role);
  }

  updateBattleRoleRedPoint(): void {
    for (const role of this.roles) {
      // Heroes outside the line-up are skipped before their card is looked up, because drawRed
      // gives them no dot anyway.
      const card = travels(role.roleUId) && this.cardOf(role.roleUId);
      if (card) this.drawRed(card, role);
    }
  }

  updateAchievementRed(): void {
    setRed(this.view.m_btnAchievement, AchievementLogic.instance.achieventDot(AHIEVEMENT_TYPE.KNIGHT));
  }

  private fillList(): void {
    const { m_list, m_emptyTip } = this.view;
    // Cleared ahead of the early return, so a hidden list does not leave the tip on the page.
    m_emptyTip.visible = false;
    if (!m_list.visible) return;
    // Has to be set before the list is filled below, since the item renderer reads its heroes from
    // here.
    this.roles = this.filter.getRoleList();
    const { length } = this.roles;
    m_emptyTip.visible = !length;
    this.drawLead();
    mlistEffectUtil.playListAlphaAni(this.screen, m_list, length, length, FADE_SECONDS, () =>
      m_list.scrollPane.scrollTop(),
    );
  }

  private drawLead(): void {
    const { m_isFew, m_lead } = this.view;
    const [first] = this.roles;
    // True for one to five heroes. An empty roster is not few, as there would be nobody to draw.
    const isFew = !!first && this.roles.length <= FEW;
    m_isFew.selectedPage = yesNo(isFew);
    if (isFew) mroleUtil.setRoleAni(m_lead.m_3dIcon, first.roleId, [LEAD_SCALE]);
  }

  /** Asked of the list each time, since a cell passes from hero to hero as it scrolls. */
  private cardOf(roleUId: string): CompKnightCardItemGui | undefined {
    const { m_list } = this.view;
    // The list is virtual and holds cells just for the part in view, so the index has to be
    // converted: with cell 8 as the first one held, hero 12 is child 4.
    const index = this.roles.findIndex(role => role.roleUId === roleUId);
    return index < 0 ? undefined : (m_list.getChildAt(m_list.itemIndexToChildIndex(index)) as CompKnightCardItemGui);
  }

  private drawCard(card: CompKnightCardItemGui, role: RoleInfo): void {
    card.m_hasItemState.selectedPage = 'yes';
    card.m_inQueueState.selectedPage = travels(role.roleUId) ? 'YES' : 'NO';
    this.drawHead(card, role);
    this.drawRed(card, role);
  }

  private drawHead({ m_btnItem }: CompKnightCardItemGui, { roleId, level, breakLv, linkStatus }: RoleInfo): void {
    // The level is tinted while the hero's power link is on and set back to white otherwise, since
    // a reused card keeps its last colour.
    m_btnItem.m_lblLevel.color = Color.hex(linkStatus === KNIGHT_POWER_PASS_STATE.ON ? '#80fff2' : '#ffffff');
    mroleUtil.setRoleHeadInfo(m_btnItem, roleId, level, false, breakLv);
  }

  private drawRed(card: CompKnightCardItemGui, { roleUId, first }: RoleInfo): void {
    const hasReward = first === KNIGHT_HB_REWARD_GETED.NO;
    // Only heroes in the line-up get a dot, for an untaken handbook reward or for something to do
    // in the hub. The reward is tested first, which spares the wider check.
    setRed(card, travels(roleUId) && (hasReward || KnightRPUtil.checkKnightRoleRedPoint(roleUId)));
  }

  private openHub(roleUId: string): void {
    GuideLogic.instance.touchNextGuide(this.cardOf(roleUId));
    // The hub's arrows lead to other heroes, so all red dots are asked again.
    KnightDetailLogic.instance.setRoleList(this.roles);
    KnightDetailLogic.instance.setShowRoleUId(roleUId, () => {
      // The hub may close after this screen is gone, and its cards must not be touched then.
      if (!this.screen.isValid) return;
      this.onHubClosed();
      this.updateBattleRoleRedPoint();
    });
  }

  private updatePassOnRed(): void {
    // The dot stays from the unlock until the first visit, which onClickPassOn records in local
    // storage.
    setRed(this.view.m_btnPassOn, isPowerPassOpen() && !muser.myData.localStorage?.getItem(ENTER_POWER_PASS));
  }

  private onClickPassOn(): void {
    if (!isPowerPassOpen())
      return mpopupUtil.toast(String(CommonCfg.getGlobalId(GLOBAL_ID.KNIGHT_POWER_PASS_UNLOCK)?.Value[3]));
    // Written before the dot is asked again, because updatePassOnRed reads this very entry.
    muser.myData.localStorage?.setItem(ENTER_POWER_PASS, 1);
    this.updatePassOnRed();
    mmodule.showGuiModule(ModuleName.KnightPowerPassModule);
  }
}
