/*
 * Fills a preview of what a comprehension may yield: one line for the book aimed at and up to
 * three for books that may come instead. The rate of the first decides how much is left for the
 * others to share.
 */
import { Color } from '#src/engine';
import type { UniqueMainLabelItemGui, UniqueReplayerGui } from '#src/gen/gui/Unique';
import { mcommonConst } from '#src/game/config/CommonConst';
import type { Row } from '#src/game/config/GameCfg';
import { ItemCfg } from '#src/game/features/bag/ItemCfg';
import { supplementaryBooks } from '../comprehension';
import { UniqueCfg } from '../UniqueCfg';

const GREY = '#c5c5c5';

/** The book aimed at, or none for 0, and those that come otherwise. The building's `bonus` takes nothing from their shares. */
export function drawPreview(
  view: UniqueReplayerGui,
  material: Row<'comprehend_item'>,
  book: number,
  bonus?: number,
): void {
  // The config holds hundredths of a percent: 2500 gives 25 and leaves 75 for the others. With no
  // book the rate is 0 and they share the full 100.
  const rate = book ? UniqueCfg.getComprehendAttributeCfg(book)!.ComprehendRate / 100 : 0;
  const others = supplementaryBooks(UniqueCfg.getLibraryCfgFormId(material.SupplySkills)?.SkillItem ?? [], 100 - rate);
  // Only an undefined bonus is left out; 0 is still shown as "+0%".
  drawLine(view.m_mianSkillItem, book, book ? `${rate}% ${bonus === undefined ? '' : `+${bonus}%`}` : '----');
  // The view has three fixed lines, so spare ones are hidden and a fourth book would not be shown.
  [view.m_skillItem0, view.m_skillItem1, view.m_skillItem2].forEach((line, i) => {
    const other = others[i];
    line.visible = !!other;
    if (other) drawLine(line, other.itemId, `${other.share.toFixed(2)}%`);
  });
}

function drawLine({ m_nameLabel, m_contentLabel }: UniqueMainLabelItemGui, book: number, chance: string): void {
  // Book 0 and a book without an item row look the same: dashes in grey.
  const item = book ? ItemCfg.getItemCfgById(book) : null;
  m_nameLabel.text = item ? `【${item.ItemName}】` : '    - - - -';
  m_nameLabel.color = item ? mcommonConst.QUALITY_COLOR[item.ItemQuality]! : Color.hex(GREY);
  m_contentLabel.text = chance;
}
