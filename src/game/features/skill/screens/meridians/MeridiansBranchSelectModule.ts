/*
 * Shows what a meridian gives in either direction and sends the player's choice. A click sends a
 * request and leaves the panel open; the SET_MERIDIANS_DIR event that answers it closes the panel.
 */
import { fClass, FViewBinder, type OpenData } from '#src/framework';
import { mknightEvent } from '#src/game/features/knight/KnightEvent';
import { CompPanelUIBase, type PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { MeridiansBranchSelectGui } from '#src/gen/gui/Knight';
import { KnightMeridiansLogic } from '../../KnightMeridiansLogic';
import { mknightMeridiansProto } from '../../KnightMeridiansProto';
import { type MeridianOfHero, mmeridiansConst } from '../../MeridiansConst';
import { bonusText } from './bonusText';

const { ORDER, REVERSE } = mmeridiansConst.MERIDIANS_DIR;

/** The choice of a meridian's direction. */
@fClass('MeridiansBranchSelectModule')
export class MeridiansBranchSelectModule extends CompPanelUIBase<
  MeridiansBranchSelectGui,
  OpenData<'MeridiansBranchSelectModule'>
> {
  override guiCls = MeridiansBranchSelectGui;
  override binderCls = MeridiansBranchSelectBinder;
  override depLogic = KnightMeridiansLogic;
  override defData: PanelOptions = { emptyClose: true };
}

@fClass('MeridiansBranchSelectBinder')
class MeridiansBranchSelectBinder extends FViewBinder<MeridiansBranchSelectModule> {
  override addEvents(): void {
    // Reads moduleData at the moment of the click, so the request names the hero and meridian the
    // panel is showing then.
    const choose = (dir: number) =>
      mknightMeridiansProto.selMeridiansDirReq(this.moduleData.roleUId, this.moduleData.meridiansId, dir);
    this.guiComp.m_btnOrder.onClick(() => choose(ORDER));
    this.guiComp.m_btnReverse.onClick(() => choose(REVERSE));
    this.listen(KnightMeridiansLogic.instance, mknightEvent.KNIGHT_MERIDIANS_EVENT.SET_MERIDIANS_DIR, reply => {
      const { roleUId, meridiansId } = this.moduleData;
      // An answer for another hero or meridian must not close the choice that is open now.
      if (reply.roleUId === roleUId && reply.meridiansId === meridiansId) this.module.hide();
    });
  }

  override update({ meridiansId }: MeridianOfHero): void {
    // Both texts are drawn before anything is chosen, so they come from the config and not from
    // the hero's record.
    this.guiComp.m_richOrderDesc.text = bonusText(meridiansId, ORDER);
    this.guiComp.m_richReverseDesc.text = bonusText(meridiansId, REVERSE);
  }
}
