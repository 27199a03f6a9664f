/*
 * Hosts the profile window and switches between its information, settings, title and prestige
 * pages. Each page has its own model, created and initialised once in initViews, and the binder
 * sends logic events to the model concerned. The selected page of the state controller is the only
 * record of which page is open, and refreshes consult it to redraw just that page. Opening data
 * may name another player, in which case the information page shows that player, and choose the
 * first page.
 */
import { fClass, FViewBinder, type OpenData } from '#src/framework';
import { GLOBAL_ID } from '#src/game/config/GlobalId';
import { followGoods } from '#src/game/features/bag/followGoods';
import { muser } from '#src/game/player/UserData';
import { AudioLogic } from '#src/game/shell/AudioLogic';
import { CompPanelUIBase, type PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { yesNo } from '#src/game/widgets/yesNo';
import { UserInfoUIGui } from '#src/gen/gui/Lobby';
import { muserInfoEvent, USER_INFO_EVENT } from '../UserInfoEvent';
import { UserInfoLogic } from '../UserInfoLogic';
import { RoleTitleModel } from './title/RoleTitleModel';
import { UserInfoModel } from './UserInfoModel';
import { UserPrestigeModel } from './UserPrestigeModel';
import { UserSetModel } from './UserSetModel';
import { muserInfoUIUtil } from '../UserInfoUIUtil';

/**
 * These values are assigned to and compared with the page state controller, so they must match its
 * page names in the GUI.
 */
export const PANGE_INDEX = { SETTING: 'setting', INFO: 'info', TITLE: 'roleTitle', PRESTIGE: 'prestige' } as const;

/** The player's own profile with its four pages, or the information page of another player. */
@fClass('UserInfoModule')
export class UserInfoModule extends CompPanelUIBase<UserInfoUIGui, OpenData<'UserInfoModule'>> {
  override guiCls = UserInfoUIGui;
  override binderCls = UserInfoBinder;
  override depLogic = UserInfoLogic;
  override defData: PanelOptions = { emptyClose: true };

  protected override addLogicEvents(): void {
    // Level and fight changes are watched on the user data. The optional call skips a change that
    // comes while there is no binder.
    for (const id of [GLOBAL_ID.USER_LEVEL, GLOBAL_ID.USER_FIGHT])
      this.addLogicPropertyEvt(muser.myData, muser.PROPERTY_PLAYER_ATTR, this, id, () => this.binder?.onMeansChanged());
  }
}

@fClass('UserInfoBinder')
class UserInfoBinder extends FViewBinder<UserInfoModule> {
  private info!: UserInfoModel;
  private settings!: UserSetModel;
  private title!: RoleTitleModel;
  private prestige!: UserPrestigeModel;

  override initViews(): void {
    const gui = this.guiComp;
    this.info = new UserInfoModel(gui.m_content_info);
    this.settings = new UserSetModel(gui.m_content_set);
    this.title = new RoleTitleModel(gui.m_content_roleTitle);
    this.prestige = new UserPrestigeModel(gui.m_content_prestige);
    // Pages are initialised here rather than in update, so their click handlers are attached once
    // per view and not again at each update.
    for (const page of [this.info, this.settings, this.title, this.prestige]) page.init();
  }

  override addEvents(): void {
    const gui = this.guiComp;
    // Wraps a page switch with the page sound. The methods are passed unbound, so call supplies
    // the binder as this. Calling them directly, as update does, makes no sound.
    const turnTo = (select: () => void) => () => {
      AudioLogic.instance.playPageSound();
      select.call(this);
    };
    gui.m_btnInfo.onClick(turnTo(this._onClickInfo));
    gui.m_btnSet.onClick(turnTo(this._onClickSet));
    gui.m_btnTitle.onClick(turnTo(this._onClickTitle));
    // The prestige page has no tab of its own; this button on the information page leads to it.
    gui.m_content_info.m_btnPrestige.onClick(turnTo(this._onClickPrestige));

    const { info } = this;
    const logic = UserInfoLogic.instance;
    const { UPDATE_PERSONAL_SETTING, RUSH_PERSONAL_RED_POINT } = USER_INFO_EVENT;
    // The model itself ignores this while another player is shown, so no check is needed here. The
    // same holds for the signature and the looks below.
    this.listen(logic, USER_INFO_EVENT.UPDATE_USER_NAME, ({ name }) => info._updateUserName(name));
    this.listen(logic, USER_INFO_EVENT.UPDATE_USER_SIGN, sign => info._updateUserSign(sign));
    this.listen(logic, muserInfoEvent.GET_USER_INFO, reply => info._updateUserInfo(reply));
    this.listen(logic, muserInfoEvent.GET_USER_ROLE_INFO, reply => muserInfoUIUtil.showHero(this.module, reply));
    // One handler serves both events, as drawing the looks also refreshes the red point on the
    // head.
    this.listen(logic, [UPDATE_PERSONAL_SETTING, RUSH_PERSONAL_RED_POINT], () => info._onUpdatePersonalSetting());
    this.listen(logic, USER_INFO_EVENT.UPDATE_ROLE_TITLE_LEVEL, this.onMeansChanged);
    this.listen(logic, USER_INFO_EVENT.UPDATE_ROLE_TITLE_DATA, this._onUpdateTittleData);
    // Goods can decide whether a promotion is possible, so a change in them refreshes the open
    // page and the red point.
    followGoods(this, () => this.onMeansChanged());
  }

  override update(): void {
    const { playerId, pageIndex = -1 } = this.moduleData;
    this.guiComp.m_isPreview.selectedPage = yesNo(playerId);
    // The page index picks 0 for settings, 1 for prestige and 2 for titles. Any other value,
    // including the default -1, finds no entry and falls back to the information page.
    const select = [this._onClickSet, this._onClickPrestige, this._onClickTitle][pageIndex] ?? this._onClickInfo;
    select.call(this);
    this._onUpdateRedPoint();
  }

  /** Something changed that a promotion needs, or that the open page shows. */
  onMeansChanged(): void {
    // Public because the module calls it too, for level and fight changes.
    const page = this.guiComp.m_pageState.selectedPage;
    if (page === PANGE_INDEX.TITLE) this._updateTitle();
    else if (page === PANGE_INDEX.PRESTIGE) this.prestige.updateBox();
    else if (page === PANGE_INDEX.INFO && !this.moduleData.playerId) this.info.updateUI();
    // Runs whatever page is open, since the red point on the title tab is visible from the others.
    this._onUpdateRedPoint();
  }

  private _onClickInfo(): void {
    const { playerId, serverId, formationId } = this.moduleData;
    this.showPage(PANGE_INDEX.INFO);
    // For another player this sends a new request each time the page is selected, and the page
    // stays hidden until the reply.
    this.info.updateUI(playerId, serverId, formationId);
  }

  private _onClickSet(): void {
    this.showPage(PANGE_INDEX.SETTING);
    this.settings.updateUI();
  }

  private _onClickTitle(): void {
    this.showPage(PANGE_INDEX.TITLE);
    this._updateTitle();
  }

  private _onClickPrestige(): void {
    this.showPage(PANGE_INDEX.PRESTIGE);
    this.prestige.updateUI();
  }

  /**
   * Switches the page and marks its tab. On the prestige page no tab is marked. The caller must
   * then update the model of the page, as this only changes what is visible.
   */
  private showPage(page: (typeof PANGE_INDEX)[keyof typeof PANGE_INDEX]): void {
    const { m_pageState, m_btnInfo, m_btnSet, m_btnTitle } = this.guiComp;
    m_pageState.selectedPage = page;
    m_btnInfo.m_uiStatues.selectedPage = page === PANGE_INDEX.INFO ? 'select' : 'no';
    m_btnSet.m_uiStatues.selectedPage = page === PANGE_INDEX.SETTING ? 'select' : 'no';
    m_btnTitle.m_uiStatues.selectedPage = page === PANGE_INDEX.TITLE ? 'select' : 'no';
  }

  private _updateTitle(): void {
    this.title.updateUI();
  }

  private _onUpdateTittleData(): void {
    // The box is redrawn even if the prestige page is not open, which keeps its viewed level.
    this.prestige.updateBox();
    this._onUpdateRedPoint();
  }

  private _onUpdateRedPoint(): void {
    const isRed = UserInfoLogic.instance.updateTitleRedStatu();
    this.guiComp.m_btnTitle.m_isShowRedPoint.selectedIndex = Number(isRed);
    // The title page gets the same result as its tab, so the two marks agree.
    this.title.updateRed(isRed);
  }
}
