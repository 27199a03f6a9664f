/*
 * Presents one personal item and offers a way to the panel where it is set. updateUIData() chooses
 * the title image, hides the item widgets and starts the opening transition. Only when that is
 * done does initReward() show the widget for the item's kind, fill it and play the tip. The type
 * in the open data decides which widget is shown, how it is filled and what the settings module is
 * opened with.
 */
import { fClass, mmodule, type OpenData } from '#src/framework';
import { RewardPersonalUIGui } from '#src/gen/gui/Prop';
import { ModuleName } from '#src/game/config/ModuleName';
import { SoundId } from '#src/game/config/SoundConst';
import { UserInfoConst } from '#src/game/features/profile/UserInfoConst';
import { mpersonalUtil } from '#src/game/widgets/heroes/PersonalUtil';
import { mplayerUtil } from '#src/game/widgets/heroes/PlayerUtil';
import { DEFAULT_TITLE, RewardPanelBase } from './RewardPanelBase';

const { HEAD, HEADBOX, HONORARY_TITILE, CHATBOX, IMAGE } = UserInfoConst.PersonalSetType;

/** Shows a new head, frame, title, bubble or figure, and leads to where it is put on. */
@fClass('PersonalPopModule')
export class PersonalPopModule extends RewardPanelBase<RewardPersonalUIGui, OpenData<'PersonalPopModule'>> {
  override guiCls = RewardPersonalUIGui;
  override soundId = SoundId.OPEN_REWARD;

  protected override initViews(): void {
    this.guiComp.m_toPersonalSetBtn.onClick(this.toPersonalSet, this);
  }

  protected override updateUIData(): void {
    super.updateUIData();
    const { m_titleImg, m_image, m_transBg } = this.guiComp;
    const { personalItem, titleImg } = this.moduleData;
    // An empty string falls back to the default title too, not only a missing one.
    m_titleImg.src = titleImg || DEFAULT_TITLE;
    // This part is decided before the transition starts, while m_imageItem waits for its end like
    // the other widgets.
    m_image.visible = personalItem.type === IMAGE;
    this._updateView(null);
    m_transBg.play({ done: () => this.initReward() });
  }

  /** Shows the widget of that kind and the ways out; without a kind, none of them. */
  private _updateView(type: number | null): void {
    const gui = this.guiComp;
    // The test is against null, not for a falsy value, so a kind numbered 0 would still show the
    // tip and the button.
    gui.m_emptyTip.visible = gui.m_toPersonalSetBtn.visible = type !== null;
    gui.m_bubble.visible = type === CHATBOX;
    gui.m_head.visible = type === HEAD;
    gui.m_headBox.visible = type === HEADBOX;
    gui.m_honoraryTitle.visible = type === HONORARY_TITILE;
    gui.m_imageItem.visible = type === IMAGE;
  }

  private initReward(): void {
    this._updateView(this.moduleData.personalItem.type);
    this.setPersonalItem();
    this.guiComp.m_emptyTip.m_transTxt.play();
  }

  private setPersonalItem(): void {
    const gui = this.guiComp;
    const { type, id } = this.moduleData.personalItem;
    // The branches match the kinds in _updateView(), and a new kind has to be added in both. A
    // kind outside these five shows and fills no widget, though the tip and the button still
    // appear.
    if (type === HEADBOX) mpersonalUtil.setComHeadBox(gui.m_headBox, id);
    else if (type === HONORARY_TITILE) mpersonalUtil.setComHonoTitle(gui.m_honoraryTitle, id);
    else if (type === CHATBOX) mpersonalUtil.setComChatBubble(gui.m_bubble, id);
    else if (type === HEAD) mplayerUtil.setCircleHeadById(gui.m_head, id);
    else if (type === IMAGE) mpersonalUtil.setComImageById(id, gui.m_imageItem.m_spine.m_3dIcon, null, 1);
  }

  private toPersonalSet(): void {
    const { type, id } = this.moduleData.personalItem;
    // The kind and id go along so that the settings module knows which item the player came from.
    mmodule.showGuiModule(ModuleName.SpecificSetModule, { personalType: type, tempId: id });
    this.hide();
  }
}
