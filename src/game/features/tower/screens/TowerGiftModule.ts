/*
 * Opens the gift ladder as a panel with a back button and keeps it current. A full update writes
 * the amounts and draws the whole ladder; after that, changed goods rewrite only the amounts, and
 * a purchase redraws only the row of the gift bought.
 */
import { fClass, FViewBinder } from '#src/framework';
import { bindAmounts } from '#src/game/bases/ladderViews';
import { followGoods } from '#src/game/features/bag/followGoods';
import { CompPanelUIBase, type PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { TowerGiftUIGui } from '#src/gen/gui/Tower';
import { mtowerConst } from '../TowerConst';
import { mtowerEvent } from '../TowerEvent';
import { TowerLogic } from '../TowerLogic';
import type { TowerGiftCtxExt } from './TowerGiftCtxExt';

/** The main tower's gifts. The floor screen keeps the button that leads here hidden. */
@fClass('TowerGiftModule')
export class TowerGiftModule extends CompPanelUIBase<TowerGiftUIGui> {
  override guiCls = TowerGiftUIGui;
  override binderCls = TowerGiftBinder;
  override depLogic = TowerLogic;
  override langKey = mtowerConst.LANG_KEY;
  override defData: PanelOptions = { showBack: true };
}

@fClass('TowerGiftBinder')
class TowerGiftBinder extends FViewBinder<TowerGiftModule> {
  private updateAmounts!: () => void;

  private get ladder(): TowerGiftCtxExt {
    return this.guiComp.m_iconCtx.component as TowerGiftCtxExt;
  }

  override addEvents(): void {
    this.updateAmounts = bindAmounts(this.guiComp.m_btnSliver, this.guiComp.m_btnIngot);
    // The function is passed by value, so the line above has to fill the field first.
    followGoods(this, this.updateAmounts);
    // A single row is redrawn here because a full draw would also scroll the ladder to another
    // place under the player's finger.
    this.listen(TowerLogic.instance, mtowerEvent.TOWER_BUY_GIFT, ({ id }) => this.ladder.updateByTier(id));
  }

  override update(): void {
    this.updateAmounts();
    this.ladder.initView();
  }
}
