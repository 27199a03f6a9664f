// Drawing an entry: the same on the podium, in a row and in the hub.
import { mlang } from '#src/framework';
import { mcommonConst } from '#src/game/config/CommonConst';
import { mjuntoUIUtil } from '#src/game/features/junto/JuntoUIUtil';
import { WujiCfg } from '#src/game/features/wuji/WujiCfg';
import { mpersonalUtil, showIcon, type TitleWidget } from '#src/game/widgets/heroes/PersonalUtil';
import { mplayerUtil } from '#src/game/widgets/heroes/PlayerUtil';
import { mroleUtil } from '#src/game/widgets/heroes/RoleUtil';
import { shortName } from '#src/game/widgets/shortName';
import { yesNo } from '#src/game/widgets/yesNo';
import type { CompRank3ItemGui, CompRankListItemGui, CompRankTListItemGui } from '#src/gen/gui/Rank';
import type { UiObject } from '#src/uikit';
import { mrankConst } from '../RankConst';
import type { RankEntry } from '../RankType';
import { mrankUIUtil } from '../RankUIUtil';

const { LANG_KEY, RANK_ID, RANK_STYLE, RANK_TXT_DESC } = mrankConst;

/**
 * The podium and the list rows share the fields used for drawing, so one `updateUI` serves both.
 */
export type PlaceWidget = CompRank3ItemGui | CompRankListItemGui;
/**
 * The hub's row names its text label differently, which is why `drawScore` takes the label as an
 * argument.
 */
type EntryWidget = PlaceWidget | CompRankTListItemGui;
type Entrant = RankEntry['info'];

/** A place is called vacant only once the board is known. */
export const nameOf = (info: Entrant, isKnown = true): string =>
  info ? shortName(info.name) : isKnown ? mlang.text(LANG_KEY).WAIT : '';

export function drawPlayerHead(head: EntryWidget['m_head'], info: Entrant): void {
  // An empty `personal` object counts as no appearance, just like a missing one, and gives the
  // question icon.
  if (info?.personal && Object.keys(info.personal).length) mplayerUtil.setCircleHeadbyPersonal(head, info.personal);
  else mplayerUtil.setCircleHeadIcon(head, mcommonConst.ICON_WHY);
}

/** Hidden unless the entrant has both a title and a camp. */
export function drawTitle(widget: TitleWidget, info: Entrant): void {
  // A title of 0 stands for none. An entrant with title 5 but no camp passes 0, and so does one
  // with a camp but no title. The last argument tells whether the camp is the honest one.
  mplayerUtil.setTitle(info?.camp ? (info.title ?? 0) : 0, widget, info?.camp === mcommonConst.ROLE_CAMPID.HONEST);
}

export function drawCamp({ m_iconCamp }: PlaceWidget, info: Entrant): void {
  // The same condition as for the title, so the camp icon and the title appear together or not at
  // all.
  m_iconCamp.visible = !!info?.title && !!info.camp;
  if (m_iconCamp.visible) showIcon(mpersonalUtil.getCampIconPathByCamp(info!.camp!), m_iconCamp);
}

export function drawHead(widget: EntryWidget, style: number | undefined, { info, extendData }: RankEntry): void {
  const { m_ctrlType, m_head, m_knight, m_junto } = widget;
  if (style === RANK_STYLE.PLAYER) {
    m_ctrlType.selectedPage = 'player';
    drawPlayerHead(m_head, info);
  } else if (style === RANK_STYLE.KNIGHT) {
    m_ctrlType.selectedPage = 'knight';
    // An entry without a hero, such as a vacant place, shows the "mystery" state.
    if (extendData?.roleId) mroleUtil.setHeadByRoleId(extendData.roleId, m_knight);
    else m_knight.m_roleState.selectedPage = 'mystery';
  } else if (style === RANK_STYLE.JUNTO) {
    m_ctrlType.selectedPage = 'junto';
    // Without a `headId` the widget switches to its state for no banner, and no logo is set.
    m_junto.m_juntoState.selectedPage = yesNo(info?.headId);
    if (info?.headId) mjuntoUIUtil.setJuntoLogo(info.headId, m_junto.m_iconJunto);
  }
}

/** Fills the score fields of the board's kind and returns the page that shows them. Who has no score yet has none. */
export function drawScore(
  widget: EntryWidget,
  label: UiObject,
  rankId: number,
  { info, score, extendData }: RankEntry,
) {
  // A score of 0 counts as no score, just like a missing one. Returning here leaves the fields
  // untouched, since the "no" page does not show them.
  if (!info || !score) return 'no';
  const text = mrankUIUtil.getDescByRankId(rankId, score);
  const level = extendData?.level;
  // Checked before the text table, so this board keeps its own layout whatever the table contains.
  if (rankId === RANK_ID.WUJI) {
    widget.m_compWuji.m_lblStarCount.text = String(score);
    // The dash covers a missing level, a level of 0, and a level without a configured heading.
    widget.m_compWuji.m_lblLevel.text = (level && WujiCfg.getLevelCfg(level)?.LevelHeading) || '-';
    return 'wuji';
  }
  if (RANK_TXT_DESC[rankId]) {
    label.text = text;
    // A board described by text can still yield an empty one; the "no" page then avoids showing a
    // blank label.
    return text ? 'txt' : 'no';
  }
  if (rankId === RANK_ID.ARENA) {
    widget.m_compARank.text = text;
    // A missing level leaves the field blank, while a level of 0 is printed as "0", because `??`
    // replaces only null and undefined.
    widget.m_compALv.text = String(level ?? '');
    return 'arena';
  }
  // The remaining boards share this page, so a board id without a case of its own ends up here.
  widget.m_compFight.text = text;
  return 'fight';
}
