/*
 * Shows the number of the chapter passed in moduleData and plays the panel's animation. It changes
 * no selection itself: WujiMainModule passes a closeCallback when it opens the panel, and that
 * brings up the current chapter's levels.
 */
import { fClass, FViewBinder, type OpenData } from '#src/framework';
import { SoundId } from '#src/game/config/SoundConst';
import { WujizhenNewChapterUIGui } from '#src/gen/gui/Wuji';
import { WujiPanelBase } from './WujiPanelBase';

/** Announces a chapter that has just opened. */
@fClass('WujiNewChapterModule')
export class WujiNewChapterModule extends WujiPanelBase<WujizhenNewChapterUIGui, OpenData<'WujiNewChapterModule'>> {
  override guiCls = WujizhenNewChapterUIGui;
  override binderCls = WujiNewChapterBinder;
  override isMoment = true;
  override soundId = SoundId.KNIGHT_LAYER_UP;
}

@fClass('WujiNewChapterBinder')
class WujiNewChapterBinder extends FViewBinder<WujiNewChapterModule> {
  override update(): void {
    this.guiComp.m_lblChapterNum.text = String(this.moduleData.chapterId);
    this.guiComp.m_WUJI_xgk_tanchuang.play();
  }
}
