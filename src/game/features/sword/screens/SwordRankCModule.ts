/*
 * Presents a change of rank as either a rise or a fall. One comparison of the two places in the
 * module data chooses the page, the texts, the arrow and whether a sound is played. The rewards of
 * both places are listed next to each other, looked up for the same group. A button leads on to
 * the records of attacks and defences.
 */
import { fClass, FViewBinder, mmodule, mstring, type OpenData } from '#src/framework';
import { ModuleName } from '#src/game/config/ModuleName';
import { PkgBundleName } from '#src/game/config/PkgBundleName';
import { SoundId } from '#src/game/config/SoundConst';
import { AudioLogic } from '#src/game/shell/AudioLogic';
import { CompPanelUIBase, type PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { mspriteUtil } from '#src/game/widgets/SpriteUtil';
import { yesNo } from '#src/game/widgets/yesNo';
import { SwordRankCUIGui } from '#src/gen/gui/Sword';
import { mswordConst } from '../SwordConst';
import { SwordLogic } from '../SwordLogic';
import { mswordUIUtil } from './SwordUIUtil';
import { listSmallItems } from '#src/game/widgets/items/listSmallItems';
import { sideBySide } from '#src/game/widgets/sideBySide';

/** Of the present place, in the panel. */
const RANK_MIDDLE = 470;

/** Tells how the player's place has changed since it was last seen. */
@fClass('SwordRankCModule')
export class SwordRankCModule extends CompPanelUIBase<SwordRankCUIGui, OpenData<'SwordRankCModule'>> {
  override guiCls = SwordRankCUIGui;
  override binderCls = SwordRankCBinder;
  override depLogic = SwordLogic;
  override langKey = mswordConst.LANG_KEY;
  override defData: PanelOptions = { emptyClose: true };
}

@fClass('SwordRankCBinder')
class SwordRankCBinder extends FViewBinder<SwordRankCModule> {
  override addEvents(): void {
    this.guiComp.m_btnReport.onClick(() => mmodule.showGuiModule(ModuleName.SwordADRecordModule));
  }

  override beforeShow(): void {
    const gui = this.guiComp;
    const { groupId, preRank, curRank } = this.moduleData;
    const texts = this.mLang.PRE_VS;
    // A smaller number is the better place: from 12 to 8 is a rise, from 8 to 12 a fall. The
    // opener has to make sure that the two differ, since equal places would be told as a fall.
    const isRise = curRank < preRank;
    gui.m_rise.selectedPage = yesNo(isRise);
    gui.m_tipName.text = isRise ? texts.RANK_UP_TITTLE : texts.RANK_DOWN_TITTLE;
    gui.m_lblTip.text = isRise ? texts.RANK_UP : texts.RANK_DOWN;
    mswordUIUtil.setSwordGroupIcon(gui.m_groupIcon, groupId);
    gui.m_lblRankPre.text = mstring.replaceString(texts.RANK, preRank);
    gui.m_lblRankCur.text = String(curRank);
    // The labels are lined up after the number has been set, because its width shifts the text on
    // both sides.
    sideBySide([gui.m_lblBefore, gui.m_lblRankCur, gui.m_lblAfter], RANK_MIDDLE);
    // Icon and rotation belong together: number 2 is turned by 270 degrees for a rise, number 5 by
    // 90 for a fall.
    mspriteUtil.setSpriteFrameFromPkg(PkgBundleName.Icon, `T_icon_arrow${isRise ? 2 : 5}`, gui.m_loaderArrow);
    gui.m_loaderArrow.rotation = isRise ? 270 : 90;
    // The first list is for the place before, the second for the present one.
    listSmallItems(gui.m_listReward1, mswordUIUtil.rankRewards(groupId, preRank));
    listSmallItems(gui.m_listReward2, mswordUIUtil.rankRewards(groupId, curRank));
    if (isRise) AudioLogic.instance.playById(SoundId.PUB_SUCC);
  }
}
