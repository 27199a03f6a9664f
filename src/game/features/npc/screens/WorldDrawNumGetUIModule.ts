/*
 * Tells the player how many draws a fight has brought and at which degree. It is opened at the end
 * of the fight with a closeCallback that raises the battle-over event, so the challenge screen
 * plays its progress after this popup is gone.
 */
import { fClass, FViewBinder, mstring, type OpenData } from '#src/framework';
import { WorldDrawNumGetUIGui } from '#src/gen/gui/World';
import { BundleName } from '#src/game/config/BundleName';
import { SoundId } from '#src/game/config/SoundConst';
import { mworldConst } from '#src/game/features/world/WorldConst';
import { CompPanelUIBase, type PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { mspineUtil } from '#src/game/widgets/motion/SpineUtil';

/** A won challenge has brought draws for the wheel. */
@fClass('WorldDrawNumGetUIModule')
export class WorldDrawNumGetUIModule extends CompPanelUIBase<
  WorldDrawNumGetUIGui,
  OpenData<'WorldDrawNumGetUIModule'>
> {
  override guiCls = WorldDrawNumGetUIGui;
  override binderCls = WorlDrawNumGetUIBinder;
  override isMoment = true;
  override langKey = mworldConst.WORLD_LANG;
  override defData: PanelOptions = { emptyClose: true };
  override soundId = SoundId.OPEN_REWARD;
}

@fClass('WorlDrawNumGetUIBinder')
class WorlDrawNumGetUIBinder extends FViewBinder<WorldDrawNumGetUIModule> {
  override update({ chDegree, addNum }: OpenData<'WorldDrawNumGetUIModule'>): void {
    // The template takes the degree first and the draws second: beating degree 75 for one draw
    // passes 75 and 1.
    this.guiComp.m_richTip.text = mstring.replaceString(this.mLang.NPC_CHALLENGE_ADD_TIP, chDegree, addNum);
    mspineUtil.setSpine(BundleName.Common, 'Ani/gongxihuode/modi_fx', this.guiComp.m_sp, 'show');
  }
}
