/*
 * Shows the outcome of a rebuild: the direction before, the direction now and the bonus that the
 * new one gives. The binder's update takes the direction from the hero's record and derives the
 * other from it, so the panel must be opened after the record has changed.
 */
import { fClass, FViewBinder, type OpenData } from '#src/framework';
import { SoundId } from '#src/game/config/SoundConst';
import { CompPanelUIBase } from '#src/game/shell/CompPanelUIBase';
import { MeridiansReBuildRetGui } from '#src/gen/gui/Knight';
import { KnightMeridiansLogic } from '../../KnightMeridiansLogic';
import { type MeridianOfHero, mmeridiansConst } from '../../MeridiansConst';
import { bonusText, otherDir } from './bonusText';

/** A rebuilt meridian's old and new direction. */
@fClass('MeridiansReBuildRetModule')
export class MeridiansReBuildRetModule extends CompPanelUIBase<
  MeridiansReBuildRetGui,
  OpenData<'MeridiansReBuildRetModule'>
> {
  override guiCls = MeridiansReBuildRetGui;
  override binderCls = MeridiansReBuildRetBinder;
  override isMoment = true;
  override depLogic = KnightMeridiansLogic;
  override soundId = SoundId.PUB_SUCC;
}

@fClass('MeridiansReBuildRetBinder')
class MeridiansReBuildRetBinder extends FViewBinder<MeridiansReBuildRetModule> {
  override update({ roleUId, meridiansId }: MeridianOfHero): void {
    const { MERIDIANS_DIR_TEXT } = mmeridiansConst;
    // The record holds the new direction by now and the old one is no longer kept. As there are
    // two directions, the old one is the opposite.
    const dir = KnightMeridiansLogic.instance.getMeridiansDir(roleUId, meridiansId);
    this.guiComp.m_lblBefore.text = MERIDIANS_DIR_TEXT[otherDir(dir)]!;
    this.guiComp.m_lblTo.text = MERIDIANS_DIR_TEXT[dir]!;
    this.guiComp.m_lblDesc.text = bonusText(meridiansId, dir);
  }
}
