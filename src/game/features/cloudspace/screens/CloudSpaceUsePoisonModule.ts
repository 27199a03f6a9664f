/*
 * Lets the player pick one standing monster and use a single poison on it. `redraw` works out the
 * candidates, chooses one and draws the item's panel; it runs on opening and again whenever the
 * logic reports an item change. A tap on a head goes through `choose`, which refills the list so
 * that the mark follows. Confirming sends the request and closes the screen without waiting for
 * the answer.
 */
import { fClass, FViewBinder, mmodule } from '#src/framework';
import { ITEM_ID } from '#src/game/config/ItemId';
import { ModuleName } from '#src/game/config/ModuleName';
import { fillCentred } from '#src/game/widgets/lists/fillCentred';
import { CloudSpaceUsePoisonUIGui } from '#src/gen/gui/CloudSpace';
import type { SoMonster } from '#src/gen/messages';
import { mcloudSpaceConst } from '../CloudSpaceConst';
import { mcloudSpaceEvent } from '../CloudSpaceEvent';
import { CloudSpaceLogic, isStanding } from '../CloudSpaceLogic';
import { mcloudSpaceProto } from '../CloudSpaceProto';
import { CloudSpacePanel } from './CloudSpacePanel';
import { drawRemedy, mcloudSpaceUIUtil } from './CloudSpaceUIUtil';

const POISON = ITEM_ID.SANXIAODUANCHANGSAN;

/** Poisons a guard or, once they are all beaten, the boss. */
@fClass('CloudSpaceUsePoisonModule')
export class CloudSpaceUsePoisonModule extends CloudSpacePanel<CloudSpaceUsePoisonUIGui> {
  override guiCls = CloudSpaceUsePoisonUIGui;
  override binderCls = CloudSpaceUsePoisonBinder;
}

@fClass('CloudSpaceUsePoisonBinder')
class CloudSpaceUsePoisonBinder extends FViewBinder<CloudSpaceUsePoisonModule> {
  private candidates: SoMonster[] = [];
  /**
   * An index into `candidates`, not a monster's id; -1 means that none is chosen.
   */
  private chosen = -1;

  override initViews(): void {
    this.guiComp.m_listMonster.itemRenderer = (i, head) => {
      const { monsterId, id } = this.candidates[i]!;
      mcloudSpaceUIUtil.setCircleMonster(head, monsterId, id);
      head.m_isSelected.selectedIndex = Number(i === this.chosen);
    };
  }

  override addEvents(): void {
    const { m_listMonster, m_btnOk, m_btnCancel, m_btnBuy } = this.guiComp;
    m_listMonster.onClickItem(i => this.choose(i));
    this.module.leaveBy(m_btnCancel);
    m_btnBuy.onClick(() => mmodule.showGuiModule(ModuleName.CloudSpaceBuyPoisonModule));
    m_btnOk.onClick(() => {
      // With an index of -1 the lookup gives undefined, so confirming an empty list sends nothing
      // and leaves the screen open.
      const monster = this.candidates[this.chosen];
      if (!monster) return;
      // The request carries the monster's `id` on the floor, not the `monsterId` that its portrait
      // is drawn from.
      mcloudSpaceProto.toUseItemForMonsterReq(POISON, 1, [monster.id]);
      this.module.hide();
    });
    // An item change, such as a purchase of poison, rebuilds the list and so puts the choice back
    // to the default.
    this.listen(CloudSpaceLogic.instance, mcloudSpaceEvent.UPDATE_ITEM, this.redraw);
  }

  override beforeShow(): void {
    this.redraw();
  }

  /** The highest grade is chosen at first. */
  private redraw(): void {
    const standing = CloudSpaceLogic.instance.monsters.filter(isStanding);
    const guards = standing.filter(monster => !monster.isBoss);
    const bosses = standing.filter(monster => monster.isBoss);
    // With two guards and the boss standing, the two guards are offered; with the boss alone, the
    // boss. If no boss stands, the list is empty.
    this.candidates = bosses.length && guards.length ? guards : bosses;
    // Takes the last candidate with life left: hp of 10, 5 and 0 gives index 1. It gives -1 if
    // there is none.
    this.choose(this.candidates.findLastIndex(({ hp }) => hp > 0));
    this.guiComp.m_emptyTip.visible = !this.candidates.length;
    drawRemedy(this.guiComp, POISON, mcloudSpaceConst.G_ID.POISON_USE_MAX, this.candidates.length > 0);
  }

  private choose(index: number): void {
    this.chosen = index;
    // The renderer sets each head's mark by comparing its index with `chosen`, so the list has to
    // be filled again after the choice changes.
    fillCentred(this.guiComp.m_listMonster, this.candidates.length);
  }
}
