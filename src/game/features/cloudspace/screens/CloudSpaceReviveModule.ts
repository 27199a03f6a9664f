/*
 * Lets the player pick a living hero and use one salve on that hero. Opening, taps and item
 * updates all go through choose(), which checks the position and redraws both the list and the
 * remedy part. Confirming just sends the request; the redraw follows UPDATE_ITEM.
 */
import { fClass, FViewBinder } from '#src/framework';
import { ITEM_ID } from '#src/game/config/ItemId';
import { fillCentred } from '#src/game/widgets/lists/fillCentred';
import { CloudSpaceReviveUIGui } from '#src/gen/gui/CloudSpace';
import { mcloudSpaceConst } from '../CloudSpaceConst';
import { mcloudSpaceEvent } from '../CloudSpaceEvent';
import { CloudSpaceLogic } from '../CloudSpaceLogic';
import { mcloudSpaceProto } from '../CloudSpaceProto';
import { CloudSpacePanel } from './CloudSpacePanel';
import { drawKnight, drawRemedy } from './CloudSpaceUIUtil';

const SALVE = ITEM_ID.HEIYUDUANXUGAO;

/** Uses a salve on a living hero. */
@fClass('CloudSpaceReviveModule')
export class CloudSpaceReviveModule extends CloudSpacePanel<CloudSpaceReviveUIGui> {
  override guiCls = CloudSpaceReviveUIGui;
  override binderCls = CloudSpaceReviveBinder;
}

@fClass('CloudSpaceReviveBinder')
class CloudSpaceReviveBinder extends FViewBinder<CloudSpaceReviveModule> {
  /** A position in the roster, or -1; kept from one opening to the next. */
  private chosen = 0;

  override initViews(): void {
    this.guiComp.m_myRole.itemRenderer = (i, cell) =>
      drawKnight(cell, CloudSpaceLogic.instance.roster[i]!, i === this.chosen);
  }

  override addEvents(): void {
    const { m_myRole, m_btnOk, m_btnCancel } = this.guiComp;
    m_myRole.onClickItem(i => this.choose(i));
    this.module.leaveBy(m_btnCancel);
    m_btnOk.onClick(() => {
      // With chosen at -1 the lookup gives undefined, so confirming without a hero sends nothing.
      const hero = CloudSpaceLogic.instance.roster[this.chosen];
      if (hero) mcloudSpaceProto.toUseItemForSelfReq(SALVE, 1, [hero.roleUId]);
    });
    this.listen(CloudSpaceLogic.instance, mcloudSpaceEvent.UPDATE_ITEM, this.redraw);
  }

  override beforeShow(): void {
    this.redraw();
  }

  private redraw(): void {
    // Puts the kept position through the check again, since that hero may have fallen since it was
    // chosen.
    this.choose(this.chosen);
  }

  private choose(index: number): void {
    const logic = CloudSpaceLogic.instance;
    // Tapping a fallen hero therefore clears an earlier choice: -1 marks no row, and drawRemedy
    // receives false.
    this.chosen = logic.isAlive(index) ? index : -1;
    fillCentred(this.guiComp.m_myRole, logic.roster.length);
    drawRemedy(this.guiComp, SALVE, mcloudSpaceConst.G_ID.MEDICIAL_USE_MAX, this.chosen >= 0);
  }
}
