/*
 * Helpers for rows of the `affair_base` table: one tells dialogues from other affairs, the other
 * fills a list item's title, text and spine figure.
 */
import type { Row } from '#src/game/config/GameCfg';
import { mspineUtil } from '#src/game/widgets/motion/SpineUtil';
import type { TravelClueItemGui, TravelComeItemBtnGui } from '#src/gen/gui/Travel';
import { mtravelConst } from '../../TravelConst';

export type Affair = Row<'affair_base'>;

export const NO_DATA = '暂无数据';

export const isDialog = (affair: Affair): boolean => affair.AffairType === mtravelConst.AFFAIR_TYPE.DIALOG;

/** The title, the text and the figure of a meeting or a clue. */
export function drawAffair(
  row: TravelComeItemBtnGui | TravelClueItemGui,
  { AffairName, AffairDesc, AffairIcon }: Affair,
): void {
  const holder = row.m_iconCom.m_3dIcon;
  row.m_titleLabel.text = AffairName;
  row.m_contentLabel.text = AffairDesc;
  // Set both ways, so an item drawn again with an affair that has no icon does not keep showing
  // the earlier figure.
  holder.visible = !!AffairIcon;
  if (AffairIcon) mspineUtil.setSpineWithKey(Number(AffairIcon), holder, 'RoleMeet', 'idle');
}
