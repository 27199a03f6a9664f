/*
 * Writes the data of items, skills and costs into widgets. Cells and named items both go through
 * `setItemInfo`, which draws the picture and leaves the rest to `setListItemInfo`; lists that keep
 * pictures elsewhere call the latter directly. Config rows are looked up by id at each stage, and
 * counts that are not given come from the bag. Nothing is remembered between calls, and widgets
 * are used again, so a drawing also has to switch off what the last item had switched on.
 */
import { mlang, mstring, mtrace } from '#src/framework';
import type { CompItemIconGui } from '#src/gen/gui/Common';
import type { UiController, UiLoader, UiObject, UiText } from '#src/uikit';
import type { ItemExtData } from '#src/game/features/bag/BagConst';
import { BagLogic } from '#src/game/features/bag/BagLogic';
import { ItemCfg } from '#src/game/features/bag/ItemCfg';
import { mcommonConst } from '#src/game/config/CommonConst';
import type { Row } from '#src/game/config/GameCfg';
import { ITEM_TYPE } from '#src/game/config/ItemId';
import { PkgBundleName } from '#src/game/config/PkgBundleName';
import { KnightEquipCfg } from '#src/game/features/equip/KnightEquipCfg';
import { RoleCfg } from '#src/game/features/knight/RoleCfg';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import { KnightSkillCfg } from '#src/game/features/skill/KnightSkillCfg';
import { setRed } from '../setRed';
import { yesNo } from '../yesNo';
import type { CompBtnItemExt } from '../components/CompBtnItemExt';
import type { CompCostItemExt } from '../components/CompCostItemExt';
import type { CompSkillItemExt } from '../components/CompSkillItemExt';
import { showItemLight } from './itemLight';
import { playItemAni, playItemListAlphaAni } from './itemReveal';
import { mpersonalUtil, showIcon } from '../heroes/PersonalUtil';
import { mplayerUtil } from '../heroes/PlayerUtil';
import { mspriteUtil, type SpriteTarget } from '../SpriteUtil';
import { drawStars } from '../heroes/starRows';

/** Item types that are more than one plain picture: a hero's sign, a skill book, a player's head, its frame. */
export const ITEM_ICON_SPECIAL_TYPE = { TYPE_100: 100, TYPE_6: 6, TYPE_97: 97, TYPE_98: 98 } as const;

/** What shows an item's picture, of whatever kind: item widgets, and the picture cells of the bag. */
export type ItemFaces = Pick<
  CompItemIconGui,
  'm_specialType' | 'm_loader_icon' | 'm_spIcon' | 'm_xfIcon' | 'm_headIcon' | 'm_headBox'
>;
/** A place in a list that holds an item, or none. */
export type ItemCell = UiObject & { m_btnItem: CompBtnItemExt; m_hasItemState: UiController<'yes' | 'no'> };
type NamedItem = UiObject & { m_btnItem: CompBtnItemExt; m_lblName: UiText };

/**
 * Text is for counts that are already made up, such as 999+. Null, like no count, stands for the
 * owned number.
 */
type Count = number | string | null;
type NumPos = 'right' | 'middle';

const { PROP_NUM_COLOR, QUALITY, QUALITY_COLOR, ITEM_QUALITY_BG } = mcommonConst;
const MOST_SHOWN = 999;
const HEAD_BOX_SCALE = 0.8;

/**
 * Extra data may hold numbers as text or lack them: '3' gives 3, while undefined and text that is
 * no number give 0.
 */
const toNumber = (value: unknown): number => Number(value) || 0;

/** Letters at the end of a long name, which tell a treasure's fragments from the treasure. */
const NAME_END = 2;

/** Draws items, the same everywhere. */
export const mitemUtil = {
  // ---- one item ----

  /** Without a count it is how many the player owns; with a need, owned/needed. */
  setItemInfo(
    widget: CompBtnItemExt,
    itemId: number | string,
    count?: Count,
    red = false,
    hideCount = false,
    extData?: ItemExtData,
    need?: number,
    pos: NumPos = 'right',
  ): void {
    const cfg = ItemCfg.getItemCfgById(itemId);
    // An unknown id returns before the first write, so the widget keeps what it showed.
    if (!cfg) return;
    widget.visible = true;
    mitemUtil.setItemSpIcon(widget, cfg);
    mitemUtil.setListItemInfo(widget, itemId, count, red, hideCount, extData, need, pos);
  },

  /** All but the picture, which lists keep in cells of their own. */
  setListItemInfo(
    widget: CompBtnItemExt,
    itemId: number | string,
    count?: Count,
    red = false,
    hideCount = false,
    extData?: ItemExtData,
    need?: number,
    pos: NumPos = 'right',
  ): void {
    const cfg = ItemCfg.getItemCfgById(itemId);
    if (!cfg) return;
    const isEquip = cfg.ItemType === ITEM_TYPE.EQUIP;
    // The level comes under either of two keys. A 0 in the first counts as missing: { sLv: 0, slv:
    // 5 } gives 5.
    const level = toNumber(extData?.sLv) || toNumber(extData?.slv);
    // Plain items show a level from 2 on. Equipment has a label of its own, which starts at level
    // 1.
    widget.m_levelState.selectedPage = yesNo(!isEquip && level > 1);
    if (isEquip) setEquipInfo(widget, cfg.ItemID, level, extData);
    else if (level > 1) widget.m_lblLevel.text = mstring.replaceString(mlang.text('COMMON').ROLE_LEVEL, level);
    widget.setItemId(cfg.ItemID, cfg, extData);
    widget.m_equipState.selectedPage = yesNo(isEquip);
    setRed(widget, red);
    mitemUtil.setItemQualityBg(widget.m_bg, cfg.ItemQuality);
    // A hidden count leaves the old text in place; the page set on the next line keeps it out of
    // sight.
    if (!hideCount) widget.m_lbl_title.text = countText(cfg.ItemID, count, need);
    widget.m_numState.selectedPage = yesNo(!hideCount);
    // The middle label takes just the count that was passed and is empty without one, whereas the
    // title falls back to the owned number.
    widget.m_titleMidNum.text = String(count ?? '');
    widget.m_numPosType.selectedPage = pos;
    widget.m_fragState.selectedIndex = cfg.IsPatch > 0 ? 1 : 0;
  },

  // Exactly one of the five faces stays visible. Its number, the kind, is 0 for a plain picture
  // and otherwise the type's place in `ITEM_ICON_SPECIAL_TYPE` plus one, so type 97 gives 3 and
  // shows `m_headIcon`.
  setItemSpIcon(faces: ItemFaces, cfg: Row<'item'>): void {
    const { m_loader_icon, m_spIcon, m_xfIcon, m_headIcon, m_headBox } = faces;
    const { ItemType, Param1, Param3, Param4 } = cfg;
    // The order must match that of `ITEM_ICON_SPECIAL_TYPE`, with the plain picture in front,
    // because faces are picked by index.
    const all = [m_loader_icon, m_spIcon, m_xfIcon, m_headIcon, m_headBox];
    // A type that is not found gives -1, which the added 1 turns into kind 0.
    const kind = Object.values(ITEM_ICON_SPECIAL_TYPE).findIndex(type => type === ItemType) + 1;
    all.forEach((face, i) => (face.visible = i === kind));
    if (kind === 0) showIcon(cfg.ItemIcon, m_loader_icon);
    else if (kind === 1) showIcon(RoleCfg.getRoleHeadIcon(Param1), m_spIcon.m_icon);
    else if (kind === 2) {
      // A skill book is made of two pictures, the background from one parameter and the sign on it
      // from another.
      showIcon(Param4, m_xfIcon.m_spBg);
      showIcon(Param3, m_xfIcon.m_icon);
    } else if (kind === 3) mplayerUtil.setCircleHeadById(m_headIcon, Param1);
    else mpersonalUtil.setComHeadBox(m_headBox, Param1, HEAD_BOX_SCALE);
    // The controller's pages follow the same numbering, so a new kind needs its page at the same
    // index.
    faces.m_specialType.selectedIndex = kind;
  },

  // The light becomes a child of the frame's parent and not of the frame, so a frame without a
  // parent gets its picture but no light.
  setItemQualityBg(frame: UiLoader, quality: number): void {
    frame.alpha = 1; // the bag fades its empty cells, and cells are pooled
    showIcon(ITEM_QUALITY_BG[quality], frame);
    showItemLight(frame, quality);
  },

  /** A picture that is no item's, in the frame of a quality. */
  setItemJustIcon(pkgName: string, name: string, widget: CompBtnItemExt, quality = 0): void {
    mspriteUtil.setSpriteFrameFromPkg(pkgName, name, widget.m_loader_icon);
    // Quality 0, the default, stands for none given and takes the white frame.
    mitemUtil.setItemQualityBg(widget.m_bg, quality || QUALITY.WHITE);
    widget.m_numBgState.selectedPage = 'no';
    widget.m_numState.selectedPage = 'no';
  },

  // Sets just the row's plain `ItemIcon`, also for the types that `setItemSpIcon` builds from
  // other pictures. An unknown id leaves the target as it is.
  setItemIcon(itemId: number | string, target: SpriteTarget): void {
    const cfg = ItemCfg.getItemCfgById(itemId);
    if (cfg) mspriteUtil.setSpriteFrameFromPkg(PkgBundleName.Icon, cfg.ItemIcon, target);
  },

  // ---- cells ----

  /** Without an item the place is empty. A count of 1 is hidden, and large counts read 999+ unless `noCap`. */
  updateItemInfo(
    cell: ItemCell,
    itemId?: number | null,
    count?: Count,
    tag?: number,
    extData?: ItemExtData,
    noCap = false,
  ): void {
    const item = cell.m_btnItem;
    // A reveal sets this page to 'yes' and takes it back only when its veil has lifted, so a cell
    // drawn in between has to be unveiled here.
    item.m_maskState.selectedPage = 'no';
    // Id 0, null, undefined and an id without a row all lead to an empty place.
    const cfg = itemId ? ItemCfg.getItemCfgById(itemId) : null;
    const isBox = cfg?.ItemType === ITEM_TYPE.REWARD_BOX;
    if (isBox) item.m_rewardLabel.text = `${cfg.Param1}小时`;
    item.m_itemType.selectedPage = isBox ? 'reward' : 'not';
    if (cfg) {
      // Only numbers are capped: 999 stays, 1000 becomes 999+, and text passes as it is.
      const shown = !noCap && typeof count === 'number' && count > MOST_SHOWN ? `${MOST_SHOWN}+` : count;
      // Comparing as text hides both 1 and '1'. A missing count is not hidden and shows the owned
      // number.
      mitemUtil.setItemInfo(item, cfg.ItemID, shown, false, String(count) === '1', extData);
    }
    // For an empty place the item widget is not redrawn, so it is this page that tells the cell is
    // empty.
    cell.m_hasItemState.selectedPage = yesNo(cfg);
    cell.tag = tag;
  },

  /**
   * The name in the colour of its quality; a longer one than `length` characters is cut, but keeps its end. One character
   * too many stays, for the dots would take its room.
   */
  setItemNameInfo(
    cell: NamedItem,
    itemId: number | string,
    count?: Count,
    length: number | null = 5,
    ellipsis = true,
    hideCount = false,
  ): void {
    mitemUtil.setItemInfo(cell.m_btnItem, itemId, count, false, hideCount);
    const cfg = ItemCfg.getItemCfgById(itemId);
    if (!cfg) return;
    let name = cfg.ItemName;
    // With dots and a length of 5, six letters stay and seven are cut. Without dots the sixth
    // letter is already too much.
    if (length !== null && name.length > length + Number(ellipsis)) {
      if (length <= 0) mtrace.warn('item name length can not small than 1');
      // The end is kept only from length 5 on. Seven letters at length 5 become three, dots and
      // two; at length 4 they become four and dots.
      const end = ellipsis && length > 2 * NAME_END ? name.slice(-NAME_END) : '';
      // At least one letter stays, even for a length of 0 or less.
      name = name.slice(0, Math.max(1, length - end.length)) + (ellipsis ? '...' : '') + end;
    }
    cell.m_lblName.text = name;
    cell.m_lblName.color = QUALITY_COLOR[cfg.ItemQuality]!;
  },

  playItemAni,
  playItemListAlphaAni,

  // ---- skills and stars ----

  setSkillIcon(skillId: number | string, target: SpriteTarget): void {
    const skill = KnightSkillCfg.getSkillCfg(skillId);
    if (skill) mspriteUtil.setSpriteFrameFromPkg(PkgBundleName.Icon, skill.SkillIcon, target);
  },

  // The widget learns its skill first, and the picture is set apart from that; an id without a row
  // changes no picture.
  setSkillItem(skillId: number | string, widget: CompSkillItemExt, breakLv: number, lv: number): void {
    widget.setSkillId(skillId, breakLv, lv);
    mitemUtil.setSkillIcon(skillId, widget.m_icon.m_icon);
  },

  getStarLv: drawStars,

  // ---- costs ----

  /** The first cost that the player can't pay. */
  checkCostListEnough(
    costs: readonly { itemId: number; has: number; need: number }[],
    toast = false,
    check = false,
  ): { isEnough: boolean; itemId: number } {
    // Having exactly what is needed is enough, and an empty list counts as paid. The id 0 in the
    // result then means that nothing is short.
    const short = costs.find(({ has, need }) => has < need);
    if (!short) return { isEnough: true, itemId: 0 };
    const { itemId, need } = short;
    // The two flags work apart from each other, and both concern only the first short cost, even
    // if later ones are short too.
    if (check) BagLogic.instance.checkItem(true, itemId, need);
    if (toast)
      mpopupUtil.toast(
        mstring.replaceString(mlang.text('COMMON').NOT_ENOUGH, ItemCfg.getItemCfgById(itemId)?.ItemName),
      );
    return { isEnough: false, itemId };
  },

  getRichCostItemText(
    itemId: number,
    need: number,
    enough: string = PROP_NUM_COLOR.ENOUGH,
    less: string = PROP_NUM_COLOR.LESS,
  ): string {
    const bag = BagLogic.instance;
    const color = bag.checkItemEnough(itemId, need) ? enough : less;
    // The colour comes first, then the owned and the needed number, both in full: 864000/864001.
    return mstring.replaceString(mlang.text('ALERT').PROP_COST3, color, bag.getItemNumById(itemId), need);
  },

  setItemCost(
    widget: CompCostItemExt,
    cost: { itemId: number; num: number; hasNum?: number },
    base: string = PROP_NUM_COLOR.BLACK,
    enough: string = PROP_NUM_COLOR.ENOUGH,
    less: string = PROP_NUM_COLOR.LESS,
  ): void {
    const { itemId, num } = cost;
    const cfg = ItemCfg.getItemCfgById(itemId);
    if (!cfg) return;
    widget.setItemId(itemId);
    const isSign = cfg.ItemType === ITEM_ICON_SPECIAL_TYPE.TYPE_100;
    // A hero's sign gets a second picture in `m_spIcon`, which must be hidden again when the
    // widget goes on to show another item.
    widget.m_spIcon.visible = isSign;
    if (isSign) showIcon(RoleCfg.getRoleHeadIcon(cfg.Param1), widget.m_spIcon);
    showIcon(cfg.ItemIcon, widget.m_icon);
    // A caller that already knows the number passes it along; otherwise what the player can pay
    // with is asked from the bag.
    const has = cost.hasNum || BagLogic.instance.getPayableNum(itemId);
    widget.m_content.text = mstring.replaceString(
      mlang.text('ALERT').RPOP_COST,
      base,
      has >= num ? enough : less,
      mstring.numFormat(has),
      num,
    );
  },
};

/**
 * A given 0 stays 0, since only null and undefined fall back to the bag. With a need above 0 the
 * text is owned/needed, and the first part is red when it is smaller; without one it is the
 * shortened number in an outline.
 */
function countText(itemId: number, given: Count | undefined, need = 0): string {
  const count = given ?? BagLogic.instance.getItemNumById(itemId);
  if (need > 0)
    return `${Number(count) < need ? mstring.replaceString(mlang.text('COMMON').COLOR_RED, count) : count}/${need}`;
  return `<outline color=#2E2104 width=2>${mstring.numFormat(count as number)}</outline>`;
}

function setEquipInfo(widget: CompBtnItemExt, equipId: number, level: number, extData: ItemExtData | undefined): void {
  const layer = KnightEquipCfg.getEquipmentCfg(equipId)?.LayerID;
  // The stage's name is found by way of the equipment's layer. A missing row on the way gives an
  // empty text, which also clears the name of the item before.
  widget.m_lblStage.text = (layer && KnightEquipCfg.getEquipLayerCfg(layer)?.LayerName) || '';
  // The text is written only for a level above 0, so at level 0 the old one stays but is hidden.
  widget.m_equipLevel.visible = level > 0;
  if (level > 0) widget.m_lblEquipLevel.text = ` + ${level}`;
  const stars = toNumber(extData?.star);
  // Stars not yet earned are hidden. Seven stars show two in the new colour and three in the one
  // before. Without extra data the row is not redrawn, and the page below hides it.
  if (extData) drawStars(stars, widget.m_StarItem, null, false, true);
  widget.m_equipStarState.selectedPage = yesNo(stars > 0);
}
