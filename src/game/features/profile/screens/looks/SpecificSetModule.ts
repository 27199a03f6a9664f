/*
 * Shows the looks of one kind at a time on five tabs, lets the player try them on and sends the
 * chosen one to the server. Choosing a tab sets the open tab, then drawTab loads and sorts its
 * looks, and select describes one, tries it on and sets the save button. The list renderers and
 * the checks for worn and owned looks all read the open tab, so it must be set before anything is
 * drawn. Events from the logic lead back into drawTab, which keeps the player's pick.
 */
import { Color } from '#src/engine';
import { fClass, FViewBinder, mtime, type OpenData } from '#src/framework';
import { RoleCfg } from '#src/game/features/knight/RoleCfg';
import { muser } from '#src/game/player/UserData';
import { AudioLogic } from '#src/game/shell/AudioLogic';
import { CompPanelUIBase, type PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import { mpersonalUtil, showIcon } from '#src/game/widgets/heroes/PersonalUtil';
import { mplayerUtil } from '#src/game/widgets/heroes/PlayerUtil';
import { type PersonalSetBtnGui, type SpecificRoleItemGui, SpecificSetUIGui } from '#src/gen/gui/Lobby';
import type { UiList, UiObject } from '#src/uikit';
import { SpecificSetCfg } from '../../SpecificSetCfg';
import { UserInfoConst } from '../../UserInfoConst';
import { USER_INFO_EVENT } from '../../UserInfoEvent';
import { UserInfoLogic } from '../../UserInfoLogic';
import { muserInfoProto } from '../../UserInfoProto';
import { type Look, looksOfType } from './lookTables';
import { termOf } from './termOf';

const { HEAD, HEADBOX, HONORARY_TITILE, CHATBOX, IMAGE } = UserInfoConst.PersonalSetType;
const FIGURE_SCALE = 0.4;

/**
 * What the rows of all five lists share; each list adds its own picture, drawn by the function
 * given to addTab.
 */
type Entry = UiObject & Pick<SpecificRoleItemGui, 'm_isUse' | 'm_lock' | 'm_isShowRedPoint'>;

interface Tab {
  type: number;
  page: SpecificSetUIGui['m_type']['selectedPage'];
  button: PersonalSetBtnGui;
  /**
   * Only members that do not depend on the row type, so that lists with different rows fit into
   * one array.
   */
  list: Pick<UiList, 'numItems' | 'selectedIndex' | 'scrollToView' | 'refresh'>;
}

/** Chooses the figure, head, frame, honorary title and chat bubble to wear. */
@fClass('SpecificSetModule')
export class SpecificSetModule extends CompPanelUIBase<SpecificSetUIGui, OpenData<'SpecificSetModule'>> {
  override guiCls = SpecificSetUIGui;
  override binderCls = SpecificSetBinder;
  override langKey = 'PERSONAL_TITLE' as const;
  override defData: PanelOptions = { emptyClose: true };
}

@fClass('SpecificSetBinder')
class SpecificSetBinder extends FViewBinder<SpecificSetModule> {
  private readonly tabs: Tab[] = [];
  private tab!: Tab;
  /** Of the open tab, the owned ones first. */
  private looks: Look[] = [];
  private selected: Look | undefined;
  /** The look that the player has picked on this tab; until then the worn one is shown. */
  private pickedId: number | undefined;

  /**
   * 0 stands for nothing worn of this kind.
   */
  private get wornId(): number {
    return muser.myData.attrInfo.personal[this.tab.type] ?? 0;
  }

  override initViews(): void {
    const gui = this.guiComp;
    gui.m_imageSetInfo.m_spineRole.setScale(FIGURE_SCALE);
    // The figure tab is added first, which makes it the one that update falls back to.
    this.addTab(IMAGE, 'image', gui.m_btnImage, gui.m_imageSetInfo.m_list, (entry, id) =>
      showIcon(SpecificSetCfg.getPersonalSurfaceById(id)?.ItemIcon, entry.m_headicon),
    );
    this.addTab(HEAD, 'head', gui.m_btnHead, gui.m_headList, (entry, id) =>
      mplayerUtil.setCircleHeadById(entry.m_box, id),
    );
    this.addTab(HEADBOX, 'headBox', gui.m_btnHeadBox, gui.m_headBoxList, (entry, id) =>
      mpersonalUtil.setComHeadBox(entry.m_comHeadBox, id),
    );
    this.addTab(HONORARY_TITILE, 'honoraryTitle', gui.m_btnHonoraryTitle, gui.m_honoraryTitleList, (entry, id) =>
      mpersonalUtil.setComHonoTitle(entry.m_box, id),
    );
    this.addTab(CHATBOX, 'chatBox', gui.m_btnChatBox, gui.m_chatBoxList, (entry, id) =>
      mpersonalUtil.setComChatBubble(entry.m_bubble, id),
    );
  }

  override addEvents(): void {
    const logic = UserInfoLogic.instance;
    const { GET_PERSONAL_ITEM, UPDATE_PERSONAL_ITEM } = USER_INFO_EVENT;
    this.guiComp.m_btnCom.onClick(this.save, this);
    this.listen(logic, [GET_PERSONAL_ITEM, UPDATE_PERSONAL_ITEM], () => this.drawTab());
    this.listen(logic, USER_INFO_EVENT.RUSH_PERSONAL_RED_POINT, this.drawTabDots);
    // The worn mark moves when this event arrives, not when save sends its request, so a refused
    // change leaves the page as it was.
    this.listen(logic, USER_INFO_EVENT.UPDATE_PERSONAL_SETTING, () => {
      mpopupUtil.toast(this.mLang.CHANGE_SUCCESS);
      this.drawTab();
    });
  }

  override update(): void {
    const { personalType, tempId } = this.moduleData;
    // A type that has no tab, or none at all, opens the first one. A tempId counts as the player's
    // pick, so that look is shown instead of the worn one.
    this.selectTab(this.tabs.find(tab => tab.type === personalType) ?? this.tabs[0]!, tempId);
  }

  private addTab<Row extends Entry>(
    type: number,
    page: Tab['page'],
    button: PersonalSetBtnGui,
    list: UiList<Row>,
    drawPicture: (entry: Row, id: number) => void,
  ): void {
    const tab = { type, page, button, list };
    this.tabs.push(tab);
    button.onClick(() => {
      AudioLogic.instance.playPageSound();
      this.selectTab(tab);
    });
    list.onClickItem(i => {
      // Set before select, so that a later redraw caused by an event finds the same look again,
      // even if sorting has moved it.
      this.pickedId = this.looks[i]!.id;
      this.select(i);
    });
    // wornId and isOwned go by the open tab and looks holds only its rows, so a list may be drawn
    // only while its own tab is open.
    list.itemRenderer = (i, entry) => {
      const { id } = this.looks[i]!;
      // Type and id must both match, as an id means something only within its own table.
      const isUnseen = UserInfoLogic.instance.getePersonalLocalData().some(one => one.type === type && one.id === id);
      drawPicture(entry, id);
      entry.m_isUse.visible = id === this.wornId;
      entry.m_lock.visible = !this.isOwned(id);
      entry.m_isShowRedPoint.selectedIndex = Number(isUnseen);
    };
  }

  private isOwned(id: number): boolean {
    return UserInfoLogic.instance.personalItemIsHave(this.tab.type, id);
  }

  private selectTab(tab: Tab, tempId?: number): void {
    this.tab = tab;
    this.guiComp.m_type.selectedPage = tab.page;
    for (const one of this.tabs) one.button.m_uiStatues.selectedPage = one === tab ? 'select' : 'no';
    // A click on a tab passes no tempId, which drops the pick of the tab before; its id belongs to
    // another table.
    this.pickedId = tempId;
    this.drawTab();
  }

  /** Selects the picked look, the worn one or else the first. */
  private drawTab(): void {
    const { m_playerHead, m_honoraryTitleIcon } = this.guiComp;
    const { type, list } = this.tab;
    const honour = muser.myData.attrInfo.personal[HONORARY_TITILE] ?? 0;
    // Head and title are drawn anew before select tries a look on. Otherwise a title tried on in
    // one tab would still show in the next.
    mplayerUtil.setCircleHeadbyPersonal(m_playerHead);
    m_honoraryTitleIcon.visible = true;
    mpersonalUtil.setComHonoTitle(m_honoraryTitleIcon, honour);

    // The result is a fresh array, so sorting in place leaves the tables alone. An owned b against
    // an unowned a gives 1 - 0 = 1 and moves b forward; equal ones give 0 and keep the order of
    // their ids, as the sort is stable. The new array must stand before numItems is set, because
    // the renderer reads it.
    this.looks = looksOfType(type).sort((a, b) => Number(this.isOwned(b.id)) - Number(this.isOwned(a.id)));
    list.numItems = this.looks.length;
    // The index is -1 when nothing is worn or the id is not in the table; the next line turns that
    // into the first row.
    const wanted = this.looks.findIndex(({ id }) => id === (this.pickedId ?? this.wornId));
    list.selectedIndex = Math.max(wanted, 0);
    list.scrollToView(list.selectedIndex);
    this.select(list.selectedIndex);
  }

  private select(index: number): void {
    const logic = UserInfoLogic.instance;
    const { m_btnCom } = this.guiComp;
    const look = (this.selected = this.looks[index]!);
    const isOwned = this.isOwned(look.id);
    this.describe(look);
    this.tryOn(look.id);
    // Seeing an owned look takes away its unseen mark. This comes before the refresh and
    // drawTabDots, which both read the marks. A look that is not owned keeps its mark.
    if (isOwned) logic.removePeronalLocalItem(this.tab.type, look.id);
    this.tab.list.refresh(index);
    // The page changes but the click handler stays, so a press on a look that is not owned still
    // reaches save, which explains it with a toast.
    m_btnCom.m_isAsh.selectedPage = isOwned ? 'no' : 'yes';
    m_btnCom.title = isOwned && look.id === this.wornId ? this.mLang.USEING : this.mLang.SAVE;
    this.drawTabDots();
  }

  private describe({ id, name, gains, condition }: Look): void {
    const gui = this.guiComp;
    const { CONDITION, EFFECT, NULL } = this.mLang;
    const { type } = this.tab;
    const isFigure = type === IMAGE;
    // The figure tab has its own set of fields; the other four share those of the main view.
    const { m_proAdd, m_time } = isFigure ? gui.m_imageSetInfo : gui;
    (isFigure ? gui.m_imageSetInfo.m_imageName : gui.m_itemName).text = name;
    (isFigure ? gui.m_imageSetInfo.m_conditionDes : gui.m_conditions).text = CONDITION + condition;

    // A gain of [3, 0, 50] becomes the property name of attribute 3 followed by a green +50. The
    // middle entry is skipped.
    const gainTexts = gains.map(
      ([attr, , amount]) => `${RoleCfg.getRoleFightPower(attr!)?.PropertyName}[color=#91d885]+${amount}[/color]`,
    );
    m_proAdd.text = EFFECT + (gainTexts.join('') || NULL);
    // The figure tab keeps the field and shows the text for no effect; the other tabs hide it when
    // there are no gains.
    m_proAdd.visible = isFigure || gains.length > 0;

    // If a look is listed more than once, the last entry decides its term. No entry gives
    // undefined, which termOf reports as not unlocked.
    const owned = UserInfoLogic.instance.PersonalItem?.items[type]?.list.findLast(item => item.id === id);
    const { text, colors } = termOf(owned, mtime.getTime());
    m_time.text = text;
    if (colors) m_time.color = Color.hex(isFigure ? colors.onInk : colors.onPaper);
  }

  private tryOn(id: number): void {
    const { m_playerHead, m_honoraryTitleIcon, m_imageSetInfo } = this.guiComp;
    const { type } = this.tab;
    // A chat bubble has no branch: it is seen only in its list.
    if (type === HEAD) mplayerUtil.setCircleHeadById(m_playerHead, id);
    else if (type === HEADBOX) mplayerUtil.setFrame(m_playerHead, id);
    else if (type === IMAGE) mpersonalUtil.setComImageById(id, m_imageSetInfo.m_spineRole.m_3dIcon, null, 1);
    else if (type === HONORARY_TITILE) mplayerUtil.setPlayerHonoTitle(m_honoraryTitleIcon, { [type]: id });
  }

  private drawTabDots(): void {
    const unseen = UserInfoLogic.instance.getePersonalLocalData();
    for (const { type, button } of this.tabs)
      button.m_isShowRedPoint.selectedIndex = Number(unseen.some(one => one.type === type));
  }

  private save(): void {
    // Nothing is selected until select has run once.
    if (!this.selected) return;
    const { id } = this.selected;
    // Tested before ownership, so a worn look is not sent again, whatever the check for ownership
    // says.
    if (id === this.wornId) mpopupUtil.toast(this.mLang.ALREADY_USE);
    else if (this.isOwned(id)) muserInfoProto.toChangePersonalSettingReq(this.tab.type, id);
    else mpopupUtil.toast(this.mLang.NOT_UNLOCK_TIP);
  }
}
