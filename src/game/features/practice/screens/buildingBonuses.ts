/*
 * Turns a building's config row into text for two views that share the same components: attributes
 * fill two labels, and the success rates of books fill a list.
 */
import type { UniqueDetailUIGui, UniqueEntryUIGui } from '#src/gen/gui/Unique';
import type { Row } from '#src/game/config/GameCfg';
import { ItemCfg } from '#src/game/features/bag/ItemCfg';
import { attrName } from '#src/game/widgets/heroes/attrName';
import { muniqueConst } from '../UniqueConst';
import { twoLines } from '../UniqueLogic';

const { ONCE, TWO } = muniqueConst.UNIQUE_ENTRANCE_TYPE;

/** Draws what a building adds to a comprehension. `noRates` stands in for an empty list of rates. */
export function drawBuildingBonuses(
  { m_UIStatus, m_mindLabel1, m_mindLabel2, m_mlist }: UniqueEntryUIGui | UniqueDetailUIGui,
  { Attribute, ComprehendRate }: Row<'world_build'>,
  noRates: readonly string[] = [],
): void {
  // Rates are stored in hundredths of a percent, so 250 is shown as 2.5%.
  const rates = ComprehendRate.map(
    ([book = 0, rate = 0]) => `领悟${ItemCfg.getItemCfgById(book)?.ItemName}成功率 + ${rate / 100}%`,
  );
  const lines = rates.length ? rates : noRates;
  [m_mindLabel1.text, m_mindLabel2.text] = twoLines(Attribute.map(([id = 0, value]) => `  ${attrName(id)}+${value}`));
  // Depends on the labels set just above: the two-line page is chosen only if the second one
  // received text.
  m_UIStatus.selectedPage = m_mindLabel2.text ? TWO : ONCE;
  m_mlist.itemRenderer = (i, row) => void (row.m_titleLabel.text = lines[i]!);
  m_mlist.numItems = lines.length;
}
