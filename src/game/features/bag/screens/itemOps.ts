// What the buttons of the item detail panel do.
import { mlang, mmodule, mtrace } from '#src/framework';
import type { Row } from '#src/game/config/GameCfg';
import { ITEM_BUTTON_LABEL, ITEM_TYPE } from '#src/game/config/ItemId';
import { ModuleName } from '#src/game/config/ModuleName';
import { SpecificSetCfg } from '#src/game/features/profile/SpecificSetCfg';
import { UserInfoConst } from '#src/game/features/profile/UserInfoConst';
import { UserInfoLogic } from '#src/game/features/profile/UserInfoLogic';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import { muiUtil } from '#src/game/shell/UIUtil';
import { mbagConst } from '../BagConst';
import { BagItemLogic } from '../BagItemLogic';
import { BagLogic } from '../BagLogic';
import { mbagProto } from '../BagProto';
import { mbagUtil } from '../BagUtil';
import { ItemCfg } from '../ItemCfg';
import { showSources } from './itemSheet';

const { USE, MERGE, SPLIT, OPEN_USE, NUM_MERGE, RESOURCE } = mbagConst.ITEM_OP_TYPE;
const { HEAD, HEADBOX, HONORARY_TITILE, CHATBOX, IMAGE } = UserInfoConst.PersonalSetType;
/** The column `AddType` of looks that come from an item. */
const FROM_ITEM = 3;

/** The item as the panel shows it. */
export interface ChosenItem {
  cfg: Row<'item'>;
  /** Absent unless the panel was opened from the bag. */
  uuid?: string;
  held: number;
  count: number;
}

/** Hands over the tapped stack, or else the first one held, to use `num` of it. Where less is held it toasts the shortage. */
function withStack({ cfg, uuid, count }: ChosenItem, use: (uuid: string) => void, num = count): void {
  mbagUtil.costOrConvert({
    itemArray: [{ itemId: cfg.ItemID, num: Math.max(1, num) }],
    succCb() {
      const stack = uuid ?? BagLogic.instance.getItemInfoByItemId(cfg.ItemID)[0]?.uuid;
      if (stack) use(stack);
    },
  });
}

function onClickUse(item: ChosenItem): void {
  withStack(item, uuid => BagItemLogic.instance.useItem(item.cfg.ItemID, uuid, item.count));
}

function onClickMerge({ cfg, count }: ChosenItem): void {
  const toItemId = ItemCfg.canMergeTo(cfg.ItemID)?.toItemId;
  if (!toItemId) mtrace.error('can not merge to other item!!!', cfg.ItemID);
  else if (cfg.ButtonLabel[0] === ITEM_BUTTON_LABEL.COMPOSE_S)
    mmodule.showGuiModule(ModuleName.TreasureMapMergeModule, { toItemId });
  else mbagProto.composeItemReq(toItemId, count);
}

/** Nothing can be split: the button only closes the panel. */
function onClickSplit(): void {}

function onClickOpenUse(_item: ChosenItem, { InterfaceID }: Row<'button_label'>): void {
  muiUtil.showMultModuleById(InterfaceID, () => mtrace.log('all open===============》'));
}

function onClickNumMerge(item: ChosenItem): void {
  const { cfg, count } = item;
  if (count < 1) return mpopupUtil.toast(mlang.text('BAG').MERGE.NEED_NO);
  const recipe = ItemCfg.canMergeTo(cfg.ItemID);
  if (recipe) mbagProto.composeItemReq(recipe.toItemId, count);
  else withStack(item, uuid => mbagProto.useItemReq2(uuid, count * cfg.Param1), count * cfg.Param1);
}

function onClickSource({ cfg, held }: ChosenItem): void {
  mtrace.log('laiyuan');
  showSources(cfg.ItemID, held);
}

/** By button label. A label without an entry gets no button. */
export const ops: Readonly<Partial<Record<number, (item: ChosenItem, button: Row<'button_label'>) => void>>> = {
  [USE]: onClickUse,
  [MERGE]: onClickMerge,
  [SPLIT]: onClickSplit,
  [OPEN_USE]: onClickOpenUse,
  [NUM_MERGE]: onClickNumMerge,
  [RESOURCE]: onClickSource,
};

function lookOf({ ItemType, Param1: id }: Row<'item'>) {
  switch (ItemType) {
    case ITEM_TYPE.PERSONAL_HEAD:
      return { type: HEAD, row: SpecificSetCfg.getPersonalHeadCfgById(id), text: '已拥有该头像' };
    case ITEM_TYPE.PERSONAL_HEAD_BOX:
      return { type: HEADBOX, row: SpecificSetCfg.getPersonalHeadFrameById(id), text: '已拥有该头像框' };
    case ITEM_TYPE.PERSONAL_TITLE:
      return { type: HONORARY_TITILE, row: SpecificSetCfg.getPersonalSalutationById(id), text: '已拥有该称号' };
    case ITEM_TYPE.PERSONAL_BUBBLE:
      return { type: CHATBOX, row: SpecificSetCfg.getPersonalChatbubbleById(id), text: '已拥有该气泡框' };
    case ITEM_TYPE.PERSONAL_IMAGE:
      return { type: IMAGE, row: SpecificSetCfg.getPersonalSurfaceById(id), text: '已拥有该形象' };
    default:
      return null;
  }
}

/** A look that is owned already turns into goods, so the player is asked first. */
export function onUsePersonal(item: ChosenItem): void {
  withStack(item, uuid => {
    const look = lookOf(item.cfg);
    const sureCallback = () => mbagProto.useItemReq2(uuid, item.count);
    if (look?.row?.AddType === FROM_ITEM && UserInfoLogic.instance.personalItemIsHave(look.type, item.cfg.Param1))
      mmodule.showGuiModule(ModuleName.PersonalItemTipModule, {
        personalcfg: look.row,
        titleStr: look.text,
        sureCallback,
      });
    else sureCallback();
  });
}
