/*
 * Shows each entry as a line of its own, either a plain text or an item with icon and number.
 * PropToastLogic sends the entries and times the screen by itself, so no line reports back when it
 * is done. Lines come from a pool and may have shown something else before, so each fill sets
 * whatever its kind displays.
 */
import { fClass, mstring } from '#src/framework';
import { CompPropToastItemGui } from '#src/gen/gui/Common';
import { ItemCfg } from '#src/game/features/bag/ItemCfg';
import { showIcon } from '#src/game/widgets/heroes/PersonalUtil';
import { type PropToastEntry, PropToastLogic } from './PropToastLogic';
import { ToastLines, ToastScreen } from './ToastBase';

/** Gains in a row. */
@fClass('PropToasttModule')
export class PropToasttModule extends ToastScreen<PropToastEntry> {
  override binderCls = PropToastBinder;
  override depLogic = PropToastLogic;
  override langKey = 'PROPTOAST' as const;
}

@fClass('PropToastBinder')
class PropToastBinder extends ToastLines<CompPropToastItemGui, PropToasttModule> {
  protected createLine(): CompPropToastItemGui {
    return CompPropToastItemGui.createInstance();
  }

  override update({ msg, itemData }: PropToastEntry): void {
    this.addLine(line => {
      line.m_isOnlyStr.selectedPage = itemData ? 'no' : 'yes';
      if (!itemData) return void (line.m_richCtx.text = msg ?? '');
      const icon = ItemCfg.getItemCfgById(itemData.itemId)?.ItemIcon;
      // Set both ways, because a reused line may have been left without an icon. An item that is
      // not configured still gets its line and number.
      line.m_icon.visible = !!icon;
      if (icon) showIcon(icon, line.m_icon);
      line.m_ctx1.text = this.mLang.GET;
      line.m_numCtx.text = mstring.replaceString(this.mLang.PROPNUM, itemData.itemNum);
    });
  }
}
