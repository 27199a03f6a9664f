import { fClass, FViewBinder, mmodule } from '#src/framework';
import { ITEM_ID } from '#src/game/config/ItemId';
import { ModuleName } from '#src/game/config/ModuleName';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import { fillCentred } from '#src/game/widgets/lists/fillCentred';
import { CloudSpaceReviveUIGui } from '#src/gen/gui/CloudSpace';
import type { FightRoleInfo } from '#src/gen/messages';
import { mcloudSpaceConst } from '../CloudSpaceConst';
import { mcloudSpaceEvent } from '../CloudSpaceEvent';
import { CloudSpaceLogic } from '../CloudSpaceLogic';
import { mcloudSpaceProto } from '../CloudSpaceProto';
import { CloudSpacePanel } from './CloudSpacePanel';
import { drawKnight, drawRemedy } from './CloudSpaceUIUtil';

const SALVE = ITEM_ID.HEIYUDUANXUGAO;

const isWounded = (hero: FightRoleInfo | undefined): boolean => !!hero && hero.hp > 0 && hero.hp < hero.hpMax;

/** Uses a salve on a wounded hero. */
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
    m_myRole.onClickItem(i => {
      this.choose(i);
      if (this.chosen < 0) this.tellWhy([CloudSpaceLogic.instance.roster[i]!]);
    });
    m_btnCancel.onClick(() => mmodule.hideModule(ModuleName.CloudSpaceReviveModule));
    m_btnOk.onClick(() => {
      const { roster } = CloudSpaceLogic.instance;
      const hero = roster[this.chosen];
      if (hero) mcloudSpaceProto.toUseItemForSelfReq(SALVE, 1, [hero.roleUId]);
      else if (roster.some(isWounded)) mpopupUtil.toast(this.mLang.TOAST.NOBODY_CHOSEN);
      else this.tellWhy(roster);
    });
    this.listen(CloudSpaceLogic.instance, mcloudSpaceEvent.UPDATE_ITEM, this.redraw);
  }

  override beforeShow(): void {
    const { roster } = CloudSpaceLogic.instance;
    if (!isWounded(roster[this.chosen])) this.chosen = roster.findIndex(isWounded);
    this.redraw();
  }

  /** Once a hero is whole nobody is chosen: a second tap must not spend a salve on the next one. */
  private redraw(): void {
    this.choose(this.chosen);
    drawRemedy(this.guiComp, SALVE, mcloudSpaceConst.G_ID.MEDICIAL_USE_MAX);
  }

  private choose(index: number): void {
    const { roster } = CloudSpaceLogic.instance;
    this.chosen = isWounded(roster[index]) ? index : -1;
    fillCentred(this.guiComp.m_myRole, roster.length);
  }

  private tellWhy(heroes: FightRoleInfo[]): void {
    const { FALLEN, UNHURT } = this.mLang.TOAST;
    mpopupUtil.toast(heroes.some(({ hp }) => hp > 0) ? UNHURT : FALLEN);
  }
}
