/*
 * Lists up to three goods that a repeated look is turned into and waits for the player's choice.
 * The opener passes the row of the look, a title and a callback. Only the confirm button runs the
 * callback; the cancel button just leaves.
 */
import { fClass, FViewBinder, type OpenData } from '#src/framework';
import { toItemNums } from '#src/game/config/ItemNum';
import { CompPanelUIBase } from '#src/game/shell/CompPanelUIBase';
import { mitemUtil } from '#src/game/widgets/items/ItemUtil';
import { SpecificItemTipUIGui } from '#src/gen/gui/Lobby';

const PLACES = [1, 2, 3] as const;

/** Asks before a look that is owned already is turned into goods. */
@fClass('PersonalItemTipModule')
export class PersonalItemTipModule extends CompPanelUIBase<SpecificItemTipUIGui, OpenData<'PersonalItemTipModule'>> {
  override guiCls = SpecificItemTipUIGui;
  override binderCls = PersonalItemTipBinder;
}

@fClass('PersonalItemTipBinder')
class PersonalItemTipBinder extends FViewBinder<PersonalItemTipModule> {
  override addEvents(): void {
    this.module.leaveBy(this.guiComp.m_cancelBtn);
    this.guiComp.m_compBtn.onClick(() => {
      const { sureCallback } = this.moduleData;
      // The callback is taken from the module data before this, so the call below does not depend
      // on what closing does to that data.
      this.module.hide();
      sureCallback();
    });
  }

  override update(): void {
    const gui = this.guiComp;
    const { personalcfg, titleStr } = this.moduleData;
    // There are fields for three goods; a fourth would find no place in PLACES.
    const goods = toItemNums(personalcfg.RepeatConversion).slice(0, PLACES.length);
    gui.m_lblContent1.text = titleStr;
    // Three goods give page 2. No goods would give -1, which is raised to 0, the page for one.
    gui.m_goodsNum.selectedIndex = Math.max(goods.length - 1, 0);
    goods.forEach(({ itemId, num }, i) => {
      const place = PLACES[i]!;
      gui[`m_lblItemNum${place}`].text = String(num);
      mitemUtil.setItemIcon(itemId, gui[`m_itemIcon${place}`]);
    });
  }
}
