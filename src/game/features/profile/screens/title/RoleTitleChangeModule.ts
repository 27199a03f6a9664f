/*
 * Compares the title before a change with the one held now, by icon, fighting power and bonuses,
 * and shows the goods that go with it. The old level and the goods come from the data that opened
 * the panel, the new level from the user data, which must therefore be up to date before opening.
 * At level 0 the goods are listed as returned; after a rise they wait behind the reward box.
 */
import { fClass, FViewBinder, type OpenData } from '#src/framework';
import { mcommonConst } from '#src/game/config/CommonConst';
import { SoundId } from '#src/game/config/SoundConst';
import { muser } from '#src/game/player/UserData';
import { POPUP_ZINDEX } from '#src/game/shell/alerts/PopupLogic';
import { muiUtil } from '#src/game/shell/UIUtil';
import { CompPanelUIBase, type PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { mplayerUtil } from '#src/game/widgets/heroes/PlayerUtil';
import { mitemUtil } from '#src/game/widgets/items/ItemUtil';
import { fillCentred } from '#src/game/widgets/lists/fillCentred';
import { playHeading } from '#src/game/widgets/motion/playHeading';
import { RoleTitleChangeUIGui } from '#src/gen/gui/Lobby';
import { FactionCfg } from '../../FactionCfg';
import { writeBonuses } from './bonuses';

/**
 * The pages of the controller that tells the kinds of result apart.
 */
const PAGE = { PROMOTED: 0, FIRST: 1, RESET: 2 } as const;

/** The result of a promotion or a reset. */
@fClass('RoleTitleChangeModule')
export class RoleTitleChangeModule extends CompPanelUIBase<RoleTitleChangeUIGui, OpenData<'RoleTitleChangeModule'>> {
  override guiCls = RoleTitleChangeUIGui;
  override binderCls = RoleTitleChangeBinder;
  override isMoment = true;
  override soundId = SoundId.KNIGHT_LAYER_UP;
  override defData: PanelOptions = { emptyClose: true, bgAlpha: 0.94 };

  /**
   * With a title held, a tap beside the panel does the same as the reward box; after a reset it
   * only closes.
   */
  protected override onClickEmptyClose(): void {
    if (muser.myData.attrInfo.title) this.binder?.receiveTitleReward();
    else this.hide();
  }
}

@fClass('RoleTitleChangeBinder')
class RoleTitleChangeBinder extends FViewBinder<RoleTitleChangeModule> {
  override initViews(): void {
    this.guiComp.m_returnItemList.itemRenderer = (i, cell) => {
      const { itemId, num } = this.moduleData.itemList[i]!;
      mitemUtil.setItemInfo(cell, itemId, num);
    };
  }

  override addEvents(): void {
    this.guiComp.m_rewardBox.onClick(this.receiveTitleReward, this);
  }

  override update(): void {
    const gui = this.guiComp;
    const { oldLevel, oldCamp, itemList } = this.moduleData;
    const { isHonest, attrInfo } = muser.myData;
    const level = attrInfo.title;
    // Level 0 picks RESET and level 1 FIRST; from level 2 on the array has no entry and PROMOTED
    // is used.
    gui.m_isTitleLevelUp.selectedIndex = [PAGE.RESET, PAGE.FIRST][level] ?? PAGE.PROMOTED;
    playHeading(gui.m_aniNode, level ? gui.m_viewTitle1 : gui.m_viewTitle2);
    gui.m_rewardBox.visible = itemList.length > 0 && level > oldLevel;
    gui.m_defultText.text = gui.m_rewardBox.visible ? '点击领取晋升奖励' : '点击空白处关闭';
    gui.m_returnTitle.text = itemList.length ? '退还' : '';
    // The list is for returned goods only, so it is empty while a title is held. Its renderer
    // reads itemList by index, so the count must not exceed that length.
    fillCentred(gui.m_returnItemList, level ? 0 : itemList.length);

    const [old, held] = [oldLevel, level].map(one => FactionCfg.getRoleTitlebyTitleLevel(one));
    // The comparison needs both rows; without one its fields stay as they are.
    if (!old || !held) return;
    // The old title is drawn for the side it was held on. Without an oldCamp the present side is
    // taken.
    mplayerUtil.setTitle(oldLevel, gui.m_titleIcon1, oldCamp ? oldCamp === mcommonConst.ROLE_CAMPID.HONEST : isHonest);
    mplayerUtil.setTitle(level, gui.m_titleIcon2, isHonest);
    gui.m_fight1.text = `+${old.PowerAdd}`;
    gui.m_fight2.text = `+${held.PowerAdd}`;
    writeBonuses(old, gui.m_addPro_1, gui.m_addPro_2);
    writeBonuses(held, gui.m_addPro_21, gui.m_addPro_22);
  }

  receiveTitleReward(): void {
    const { itemList } = this.moduleData;
    // Sends no request itself: it shows the goods from the module data and then closes the panel.
    muiUtil.showReward(itemList, undefined, { zindex: POPUP_ZINDEX.AT_ONCE });
    this.module.hide();
  }
}
