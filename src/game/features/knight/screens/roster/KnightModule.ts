/*
 * Switches one full-screen view between three pages and keeps its red dots up to date. The binder
 * builds a roster part and a handbook part in initViews, and both get a callback that refreshes
 * the roster button's dot. Events from the hero logic, the user data and the achievements reach
 * those parts through the listeners of addEvents. On opening, update picks the page and sets the
 * dots, and later taps go through showPage. The formation page has no list here: it is a module of
 * its own, shown and hidden along with the page.
 */
import { EventManager, fClass, FViewBinder, mmodule, type OpenData } from '#src/framework';
import { mcommonConst } from '#src/game/config/CommonConst';
import { ModuleName } from '#src/game/config/ModuleName';
import { SoundId } from '#src/game/config/SoundConst';
import { machievementEvent } from '#src/game/features/achievement/AchievementEvent';
import { followGoods } from '#src/game/features/bag/followGoods';
import { mknightMeridiansProto } from '#src/game/features/skill/KnightMeridiansProto';
import { muser } from '#src/game/player/UserData';
import { CompFullUIBase, type FullScreenOptions } from '#src/game/shell/CompFullUIBase';
import { KnightUIGui } from '#src/gen/gui/Knight';
import type { FirstRoleRewardSC } from '#src/gen/messages';
import { type KnightPage, mknightConst } from '../../KnightConst';
import { KnightDetailLogic } from '../../KnightDetailLogic';
import { mknightEvent } from '../../KnightEvent';
import { KnightRPUtil } from '../../KnightRPUtil';
import { setRed } from '#src/game/widgets/setRed';
import { KnightHBModel } from './KnightHBModel';
import { KnightModel } from './KnightModel';

export const KNIGHT_PANEL_CHILD = { Formation: 1, Knight: 2, Pokedex: 3, Achievement: 4 } as const;

/**
 * One row for each page: the controller state to select, the button that leads there and the child
 * it stands for. The satisfies clause makes the compiler demand a row for every KnightPage, while
 * "as const" keeps the button names literal so that they can index guiComp.
 */
const PAGES = {
  FORMATION: { state: 'formation', button: 'm_btnFormation', child: KNIGHT_PANEL_CHILD.Formation },
  KNIGHT: { state: 'knight', button: 'm_btnKnight', child: KNIGHT_PANEL_CHILD.Knight },
  HANDBOOK: { state: 'handbook', button: 'm_btnHandBook', child: KNIGHT_PANEL_CHILD.Pokedex },
} as const satisfies Record<KnightPage, object>;

/** What may lie over this screen and closes with it. */
const DEPENDENTS = [
  ModuleName.MeridiansMainModule,
  ModuleName.KnightFormationModule,
  ModuleName.KnightFSRoleModule,
  ModuleName.KnightFEditNameModule,
];

/** The hero screen: preset line-ups, the roster and the handbook. */
@fClass('KnightModule')
export class KnightModule extends CompFullUIBase<KnightUIGui, OpenData<'KnightModule'>> {
  override guiCls = KnightUIGui;
  override binderCls = KnightBinder;
  override defData: FullScreenOptions = { showBack: true, showLobbyTop: true };
}

@fClass('KnightBinder')
class KnightBinder extends FViewBinder<KnightModule> {
  private roster!: KnightModel;
  private handbook!: KnightHBModel;

  /**
   * Runs before the listeners and update can use the two parts, which is why the fields carry no
   * initial value. The callbacks are arrow functions, so they read the binder's state when they
   * are called and not when they are made.
   */
  override initViews(): void {
    const { m_knight, m_handBook, m_hasRoleNum } = this.guiComp;
    this.roster = new KnightModel(m_knight, this.module, () => this.updateKnightRed());
    this.handbook = new KnightHBModel(m_handBook, m_hasRoleNum, () => this.updateKnightRed());
  }

  override addEvents(): void {
    const { roster } = this;
    const logic = KnightDetailLogic.instance;
    const { KNIGHT_EVENT: E } = mknightEvent;
    // The buttons come from the PAGES table, so a new page needs its row there and a button of
    // that name in the gui.
    for (const page of Object.values(mknightConst.KNIGHT_PAGE))
      this.guiComp[PAGES[page].button].onClick(() => this.showPage(page), this, 0, SoundId.PAGE);
    // The handler receives the server's reply as its argument, and that is what makes it redraw
    // the handbook's cards as well as the dot.
    this.listen(logic, E.HB_REW_GETED, this.updateHBRewardRed);
    this.listen(logic, [E.LEVEL_UPDATE, E.LAYER_UPDATE, E.POWER_PASS_SUCC, E.POWER_PASS_NO], ({ roleInfo }) =>
      roster.updateByRoleUId(roleInfo.roleUId, true),
    );
    this.listen(logic, E.AWAKE_SUCC, ({ roleInfo }) => roster.updateByRoleUId(roleInfo.roleUId));
    this.listen(logic, E.KNIGHT_RESET, ({ roleUId }) => roster.updateByRoleUId(roleUId, true));
    this.listen(logic, E.KNIGHT_INFO_UPDATE, ({ roleUId }) => roster.updateByRoleUId(roleUId, true));
    // One may have been recruited on the way to a material.
    this.listen(muser.myData, muser.USER_DATA_EVENT.NEW_KNIGHT, () => {
      // A new hero touches three things: the roster gains an entry, the handbook grid is rebuilt,
      // and the handbook button may now have a reward to announce.
      roster.addNewRoles();
      this.handbook.buildGrid();
      this.updateHBRewardRed();
    });
    followGoods(this, () => {
      this.updateKnightRed();
      roster.updateBattleRoleRedPoint();
    });
    const { UPDATE_CHIEVEN_DATA, UPDATE_GIFT_DATA } = machievementEvent.ACHIEVEMENT_EVENT;
    this.listen(EventManager.instance, [UPDATE_CHIEVEN_DATA, UPDATE_GIFT_DATA], () => roster.updateAchievementRed());
  }

  override update({ showPage }: OpenData<'KnightModule'>): void {
    const { m_knight, m_handBook, m_showAnim } = this.guiComp;
    // Paired with setRenderComplete in onShow. Keep both when changing how the screen opens.
    this.module.setRenderNotStart();
    // Both lists start hidden because showPage leaves them alone when it does not know the page.
    m_knight.m_list.visible = m_handBook.m_list.visible = false;
    // Opened without a page, the screen starts on the roster.
    this.showPage(showPage ?? mknightConst.KNIGHT_PAGE.KNIGHT);
    this.updateHBRewardRed();
    this.updateKnightRed();
    this.roster.updateAchievementRed();
    m_showAnim.play();
    mknightMeridiansProto.getPracticeRolesReq();
  }

  override onShow(): void {
    this.module.setRenderComplete();
  }

  override onBeVisible(): void {
    this.guiComp.m_showAnim.stop();
  }

  override beforeHide(): void {
    // The formation page is among these, so leaving the screen while on that page closes it too.
    for (const name of DEPENDENTS) mmodule.hideModule(name);
  }

  showPage(name: KnightPage): void {
    const page = PAGES[name];
    // A name without a row in PAGES changes nothing: the page shown before stays as it is.
    if (!page) return;
    const { m_roleState, m_knight, m_handBook } = this.guiComp;
    m_roleState.selectedPage = page.state;
    m_knight.m_list.visible = page.child === KNIGHT_PANEL_CHILD.Knight;
    m_handBook.m_list.visible = page.child === KNIGHT_PANEL_CHILD.Pokedex;
    // Hidden at every switch, even when the formation page is the target; the last branch below
    // then shows it anew. From formation to roster, for example, it is hidden here and only the
    // roster list is refreshed.
    mmodule.hideModule(ModuleName.KnightFormationModule);
    if (page.child === KNIGHT_PANEL_CHILD.Knight) this.roster.updateRoleList();
    else if (page.child === KNIGHT_PANEL_CHILD.Pokedex) this.handbook.updateRoleList();
    else mmodule.showGuiModule(ModuleName.KnightFormationModule);
  }

  /** The handbook calls for every hero whose reward waits. With the reply to a claim its cards are redrawn too. */
  updateHBRewardRed(reply?: FirstRoleRewardSC): void {
    // Called without a reply, as from update or after a recruit, this sets the dot and leaves the
    // cards as they are.
    setRed(this.guiComp.m_btnHandBook, muser.myData.hasKnightHBReward);
    if (reply) this.handbook.setHBRewGeted();
  }

  /** The roster calls only for heroes of the road's line-up. */
  updateKnightRed(): void {
    // Either cause is enough. The line-up check runs only when no handbook reward is reported,
    // since the first true value ends the expression.
    const isRed =
      KnightDetailLogic.instance.getKnightHasHBReward() ||
      KnightRPUtil.checkKnightBagRedPoint(mcommonConst.FORMATION_FID.TRAVEL, 0);
    setRed(this.guiComp.m_btnKnight, isRed);
  }
}
