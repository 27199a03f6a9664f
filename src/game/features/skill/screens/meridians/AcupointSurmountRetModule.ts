/*
 * Announces that one meridian is complete and what it has brought: its bonus and the techniques
 * learned with it. The binder's update does all of this from the ids and the direction it is
 * opened with, without asking the hero's record.
 */
import { fClass, FViewBinder, type OpenData } from '#src/framework';
import { SoundId } from '#src/game/config/SoundConst';
import { CompPanelUIBase } from '#src/game/shell/CompPanelUIBase';
import { AcupointSurmountRetGui } from '#src/gen/gui/Knight';
import { KnightMeridiansCfg } from '../../KnightMeridiansCfg';
import { bonusText } from './bonusText';

/** A meridian is complete, and the next one open, if there is one. */
@fClass('AcupointSurmountRetModule')
export class AcupointSurmountRetModule extends CompPanelUIBase<
  AcupointSurmountRetGui,
  OpenData<'AcupointSurmountRetModule'>
> {
  override guiCls = AcupointSurmountRetGui;
  override binderCls = AcupointSurmountRetBinder;
  override isMoment = true;
  override soundId = SoundId.KNIGHT_LAYER_UP;
}

@fClass('AcupointSurmountRetBinder')
class AcupointSurmountRetBinder extends FViewBinder<AcupointSurmountRetModule> {
  override update({ lastId, lastDir, curId }: OpenData<'AcupointSurmountRetModule'>): void {
    const name = (id: number) => KnightMeridiansCfg.getMeridiansCfgByMeridiansId(id)?.MeridianName ?? '';
    this.guiComp.m_lblBefore.text = name(lastId);
    // A curId of 0 means that no meridian follows, and a closing phrase stands in place of a name.
    this.guiComp.m_lblTo.text = curId ? name(curId) : '诸脉皆通';
    const methods = KnightMeridiansCfg.getMeridiansSkillCfgByMeridiansId(lastId) ?? [];
    const learned = methods.map(({ Name }) => `习得点穴“${Name}”`);
    // The bonus comes first, then one line for each technique: a meridian with two techniques
    // gives three lines.
    this.guiComp.m_lblDesc.text = [bonusText(lastId, lastDir), ...learned].join('\n');
  }
}
