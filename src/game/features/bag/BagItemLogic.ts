import { fClass, fSingle, FSingleBase, mmodule } from '#src/framework';
import { ITEM_BUTTON_LABEL } from '#src/game/config/ItemId';
import { toNumbers } from '#src/game/config/ItemNum';
import { ModuleName } from '#src/game/config/ModuleName';
import { BagLogic } from './BagLogic';
import { mbagProto, type UseParams } from './BagProto';
import { ItemCfg } from './ItemCfg';

/** The values that are given and not empty replace those of the use. */
export interface UseVerdict {
  canDo?: boolean;
  uuid?: string;
  num?: number;
  params?: UseParams;
}

/** Decides whether a use is sent, by calling `done` at once, later or never. */
export type UseHook = (
  itemId: number,
  uuid: string,
  num: number,
  params: UseParams | undefined,
  done: (verdict: UseVerdict) => void,
) => void;

/** Using items, and showing where they come from. */
@fSingle
@fClass('BagItemLogic')
export class BagItemLogic extends FSingleBase {
  private readonly useHooks = new Map<number, UseHook>();

  static override get instance(): BagItemLogic {
    return this.single();
  }

  /** One hook an item. Hooks end with the session, so their owner installs them in its constructor. */
  addUseFunc(itemId: number, hook: UseHook): void {
    this.useHooks.set(itemId, hook);
  }

  useItem(itemId: number, uuid: string, num: number, params?: UseParams): void {
    const hook = this.useHooks.get(itemId);
    if (!hook) return mbagProto.useItemReq(uuid, num, params);
    hook(itemId, uuid, num, params, verdict => {
      if (!verdict.canDo) return;
      mbagProto.useItemReq(verdict.uuid || uuid, verdict.num || num, verdict.params?.length ? verdict.params : params);
    });
  }

  /** Ids of rows of the table `itemsource`. */
  getSource(itemId: number): number[] {
    const cell = ItemCfg.getItemCfgById(itemId)?.itemsource;
    return cell ? toNumbers(cell) : [];
  }

  /** Tells where to get more of an item; false where nothing is known. Each item has a panel of its own. */
  showSourcePanel(itemId: number): boolean {
    const row = ItemCfg.getItemCfgById(itemId);
    if (!row?.ButtonLabel.includes(ITEM_BUTTON_LABEL.SOURCE)) return false;
    mmodule.showGuiModule(ModuleName.BagItemSourceModule, {
      itemId,
      num: BagLogic.instance.getItemNumById(itemId),
      source: this.getSource(itemId),
      instanceName: String(row.ItemID),
    });
    return true;
  }
}
