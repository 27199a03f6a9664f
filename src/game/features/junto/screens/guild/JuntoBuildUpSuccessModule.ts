/*
 * Presents a building with its name, level and effects after it was unlocked or upgraded. The
 * module class only carries settings. The binder fills the whole view in one pass before it is
 * shown, from the type, building id and level that the opener supplied, and then starts the
 * heading and the rise animation. It listens to no events, so the view does not follow later
 * changes of the guild.
 */
import { fClass, FViewBinder, mstring, type OpenData } from '#src/framework';
import { SoundId } from '#src/game/config/SoundConst';
import type { PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { playHeading } from '#src/game/widgets/motion/playHeading';
import { yesNo } from '#src/game/widgets/yesNo';
import { JuntoBuildUpSuccessUIGui } from '#src/gen/gui/Junto';
import { JuntoCfg } from '../../JuntoCfg';
import { JuntoLogic } from '../../JuntoLogic';
import { JuntoPanel } from '../juntoScreens';
import { drawBuilding, listEffects } from './buildingViews';

const COLOR = { NOW: '#cccac3', NEXT: '#646464' };

/** Celebrates a building that was unlocked or upgraded. */
@fClass('JuntoBuildUpSuccessModule')
export class JuntoBuildUpSuccessModule extends JuntoPanel<
  JuntoBuildUpSuccessUIGui,
  OpenData<'JuntoBuildUpSuccessModule'>
> {
  override guiCls = JuntoBuildUpSuccessUIGui;
  override binderCls = JuntoBuildUpSuccessBinder;
  override isMoment = true;
  override defData: PanelOptions = { emptyClose: true, bgAlpha: 0.9 };
  override soundId = SoundId.PUB_SUCC;
}

@fClass('JuntoBuildUpSuccessBinder')
class JuntoBuildUpSuccessBinder extends FViewBinder<JuntoBuildUpSuccessModule> {
  override beforeShow(): void {
    const gui = this.guiComp;
    const { type, buildingId, level } = this.moduleData;
    const name = JuntoCfg.getBuidCfgById(buildingId)?.BuildName ?? '';
    const named = (at: number) => mstring.replaceString(this.mLang.JUYI.BUILDING_NAME_LEVEL, name, at);
    gui.m_isUnlock.selectedPage = yesNo(type === 'unlock');
    for (const icon of [gui.m_loaderBuildIcon, gui.m_loaderBuildILvIcon1, gui.m_loaderBuildILvIcon2])
      drawBuilding(buildingId, icon);
    gui.m_buildLevel.text = gui.m_buildLevel_2.text = named(level);
    // The level given is the one just reached, so an upgrade to level 5 shows "5" in the two
    // labels above and "4" here.
    gui.m_buildLevel_1.text = named(level - 1);
    listEffects(gui.m_curBuildList, buildingId, level, COLOR.NOW, true);
    listEffects(gui.m_nextBuildList, buildingId, level + 1, COLOR.NEXT);
    // At the top level there is no next step to list. The line below reads this visibility to
    // decide on the top-level mark, so it has to run afterwards.
    if (JuntoLogic.instance.checkBuildingMaxLevel(buildingId)) gui.m_nextBuildList.visible = false;
    gui.m_maxLevel.visible = !gui.m_nextBuildList.visible;
    playHeading(gui.m_aniNode, type === 'unlock' ? gui.m_wordsUnlock : gui.m_wordsLevel);
    gui.m_rise.play();
  }
}
