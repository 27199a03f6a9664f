/*
 * Draws the three kinds of advice card and gives each a list that folds. Each drawing function
 * fills the card and its inner list from a config row and calls makeFoldable last, because folding
 * measures the list's content. A card may be drawn again for the same or another row, so click
 * handlers are replaced or cleared and a running tween is killed before the new state is set.
 */
import { mmodule } from '#src/framework';
import type { Row } from '#src/game/config/GameCfg';
import { ModuleName } from '#src/game/config/ModuleName';
import { BagItemLogic } from '#src/game/features/bag/BagItemLogic';
import { ItemCfg } from '#src/game/features/bag/ItemCfg';
import { goToSource, whyClosed } from '#src/game/features/bag/itemSources';
import { mknightConst } from '#src/game/features/knight/KnightConst';
import { RoleCfg } from '#src/game/features/knight/RoleCfg';
import { muser } from '#src/game/player/UserData';
import { mroleUtil } from '#src/game/widgets/heroes/RoleUtil';
import { mitemUtil } from '#src/game/widgets/items/ItemUtil';
import { mlist } from '#src/game/widgets/lists/ListUtil';
import { yesNo } from '#src/game/widgets/yesNo';
import type { CompHeadGui } from '#src/gen/gui/Common';
import type { OpenltemGui, ResItemGui, SubjectItemGui, TextItemGui, XiakelineupItemGui } from '#src/gen/gui/Strate';
import { type UiEvent, type UiList, type UiObject, UiTween } from '#src/uikit';
import { UnlockLogic } from '../../UnlockLogic';

const FOLD_SECONDS = 0.2;
/** Between a card's lower edge and the top of its folded list. */
const CARD_FOOT = 8;
/** What an unfolded list adds below itself. */
const OPEN_FOOT = 12;
const TEXT_MARGIN = 28;

export function drawLineup(card: XiakelineupItemGui, row: Row<'strategy_lineup'>): void {
  card.m_title2.text = row.LineupName;
  card.m_list.itemRenderer = (_, star) => (star.m_emptyState.selectedPage = 'no');
  card.m_list.numItems = row.Star;
  // Both head lists count as one line-up: if the first holds three heads, the second starts at
  // Lineup[3]. Heads without a hero are hidden.
  const heads = [...card.m_headList1.children, ...card.m_headList2.children] as CompHeadGui[];
  heads.forEach((head, i) => drawHead(head, row.Lineup[i]));
  drawText(card.m_list2, row.Des);
  // Only the button folds this card; the other two kinds fold on a tap anywhere on the card.
  makeFoldable(card, card.m_list2, card.m_compBtn, -1, card.m_compBtn);
}

function drawHead(head: CompHeadGui, roleId?: number): void {
  const role = roleId ? RoleCfg.getRole(roleId) : null;
  head.visible = !!role;
  // Done before the early return, so a reused head loses the previous hero's handler even when it
  // is now hidden.
  head.clearClick();
  if (!role) return;
  const { RoleID, Position, InitLayerID } = role;
  head.m_groupLevel.visible = head.m_groupGouYu.visible = false;
  mroleUtil.setRoleFactionIcon(RoleID, head.m_loaderFaction);
  mroleUtil.setHeadByRoleId(RoleID, head.m_head, InitLayerID);
  head.m_maskState.selectedPage = muser.myData.hasRoleByRoleId(RoleID) ? 'no' : 'yes';
  head.m_isMc.selectedPage = yesNo(Position === mknightConst.KNIGHT_POSITION.ZHANG_MEN);
  head.onClick(() => mmodule.showGuiModule(ModuleName.KnightHandbookModule, { roleId: RoleID, campArray: [role] }));
}

export function drawResource(card: ResItemGui, row: Row<'strategy_resource'>): void {
  const item = ItemCfg.getItemCfgById(row.ProductId);
  card.visible = !!item && UnlockLogic.instance.isUnlock(row.TargetTypeID, row.ProgressParam);
  // The number of cards includes locked rows, so a hidden card shrinks to height 0. If it is drawn
  // later for an open item, makeFoldable sets the height again.
  if (!item || !card.visible) return card.setSize(card.width, 0);
  card.m_tilte.text = item.ItemName;
  card.m_mstilte.text = item.ItemDesc;
  mitemUtil.setItemInfo(card.m_btnItem, item.ItemID, 0, false, true);
  // Drops empty ids and ids without a source row: with [5, 0, 8] and no row for 8, only the row of
  // 5 remains.
  const sources = BagItemLogic.instance.getSource(item.ItemID).flatMap(id => (id && ItemCfg.getItemSource(id)) || []);
  card.m_list.itemRenderer = (i, line) => drawSource(line, sources[i]!, i === sources.length - 1);
  card.m_list.numItems = sources.length;
  makeFoldable(card, card.m_list, card.m_compBtn, -1, card);
}

function drawSource(line: OpenltemGui, source: Row<'itemsource'>, isLast: boolean): void {
  const reason = whyClosed(source);
  line.m_tilte2.text = source.ButtonDes;
  line.m_xian.visible = !isLast;
  // Only null means open; a closed source shows its reason, and a tap still goes to goToSource.
  line.m_isTips.selectedPage = reason === null ? 'no' : 'yes';
  line.m_tips.text = reason ?? '';
  line.m_compBtn.setClick((event: UiEvent) => {
    event.stop(); // the card would fold
    goToSource(source);
  });
}

export function drawQuestion(card: SubjectItemGui, row: Row<'strategy_qa'>): void {
  card.m_lblTit.text = row.Question;
  drawText(card.m_list, row.Answer);
  makeFoldable(card, card.m_list, card.m_iconArrow, 1, card);
}

function drawText(list: UiList<TextItemGui>, text: string): void {
  list.itemRenderer = (_, item) => {
    item.m_texeLabel.text = text;
    // Read after the text is set, since the label's height depends on it: a label 100 high makes
    // an item of 128.
    item.height = item.m_texeLabel.height + TEXT_MARGIN;
  };
  list.numItems = 1;
}

/** Folds the card's list. A tap on `handle` unfolds and folds it, and turns the arrow, whose folded scale is given. */
function makeFoldable<Item extends UiObject>(
  card: UiObject,
  list: UiList<Item>,
  arrow: UiObject,
  foldedScale: number,
  handle: UiObject,
): void {
  // `share` runs from 0, folded, to 1, open. With the list at y 90 and content 200 high, the card
  // is 98 high at 0, 204 at 0.5 and 310 at 1.
  const showShare = (share: number) => {
    list.visible = share > 0;
    list.height = list.scrollPane.contentHeight * share;
    card.height = list.y + list.height + CARD_FOOT + OPEN_FOOT * share;
  };
  let isOpen = false;
  // A card drawn again in mid-fold would otherwise still be resized by the old tween.
  UiTween.killOf(card);
  // With the pivot in the middle, a negative scaleY turns the arrow over in place.
  arrow.setPivot(0.5, 0.5);
  arrow.scaleY = foldedScale;
  showShare(0);
  handle.setClick(() => {
    isOpen = !isOpen;
    arrow.scaleY = isOpen ? -foldedScale : foldedScale;
    // The list takes no touches while it moves, and gets them back at the end only if it is open.
    list.touchable = false;
    UiTween.killOf(card);
    UiTween.to(Number(!isOpen), Number(isOpen), FOLD_SECONDS)
      .setTarget(card, showShare)
      .setEase('quadInOut')
      .onComplete(() => {
        list.touchable = isOpen;
        mlist.setListScrollByCtxOutView(list, isOpen);
      });
  });
}
