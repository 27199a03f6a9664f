/*
 * Turns soul jades into the texts, icons and rows that the jade screens share. Attribute entries
 * go through one private formatter, which fills the localized ATTR template with name and value;
 * the one-line bonus and a jade's own lines are both built on it. The list of worn jades uses
 * those same lines for its rows, so a change of the formatter shows in all of these places.
 */
import { mlang, mmodule, mstring } from '#src/framework';
import { mcommonConst } from '#src/game/config/CommonConst';
import { ModuleName } from '#src/game/config/ModuleName';
import { ItemCfg } from '#src/game/features/bag/ItemCfg';
import type { CompBtnItemExt } from '#src/game/widgets/components/CompBtnItemExt';
import { attrName, attrValue } from '#src/game/widgets/heroes/attrName';
import { mitemUtil } from '#src/game/widgets/items/ItemUtil';
import type { KnightSoulJadeSuitAttrUIGui } from '#src/gen/gui/Knight';
import type { RoleInfoSC } from '#src/gen/messages';
import { KnightSoulJadeCfg } from '../../KnightSoulJadeCfg';
import { KnightSoulJadeLogic } from '../../KnightSoulJadeLogic';
import { KnightSoulJadeUtil, type SoulJade } from '../../KnightSoulJadeUtil';
import { listedAttrs } from '../drawing';

type Attrs = Parameters<typeof listedAttrs>[0];

/**
 * Looked up at each call and not once at import, so loading this module does not need the texts to
 * be there yet.
 */
const texts = () => mlang.text('KNIGHT').SOUL_JADE;

const attrTexts = (entries: Attrs): string[] =>
  listedAttrs(entries).map(([id, value]) => mstring.replaceString(texts().ATTR, attrName(id), attrValue(id, value)));

/** What a suit or resonance adds, in one line. */
export const bonusText = (entries: Attrs): string =>
  attrTexts(entries)
    .map(text => `${text} `)
    .join('');

export const jadeAttrTexts = (jade: SoulJade): string[] =>
  attrTexts(KnightSoulJadeCfg.getSoulJadeCurLevelAttr(jade.itemId, KnightSoulJadeUtil.getSoulJadeLevel(jade)));

/** With its level; a count stands in the middle. */
export function drawJade(widget: CompBtnItemExt, jade: SoulJade, count?: number | string): void {
  const slv = KnightSoulJadeUtil.getSoulJadeLevel(jade);
  // `??` replaces just a missing count, so a count of 0 is still passed on as 0 and not as 1.
  mitemUtil.setItemInfo(widget, jade.itemId, count ?? 1, false, count === undefined, { slv }, 0, 'middle');
}

export function showJadeHelp(textId: number): void {
  // An unknown id gives an empty text, and the help window opens all the same.
  const content = KnightSoulJadeCfg.getKnightSoulJadeHelpText(textId)?.Text ?? '';
  mmodule.showGuiModule(ModuleName.CommonHelperModule, { content });
}

/** The upper half of the suit and resonance panels. */
export function drawWornJades(
  view: Pick<KnightSoulJadeSuitAttrUIGui, 'm_fight' | 'm_listAttr' | 'm_emptyTip'>,
  hero: RoleInfoSC,
): void {
  const jades = hero.exquisiteList;
  view.m_fight.title = String(KnightSoulJadeLogic.instance.getRoleSoulJadeFight(hero));
  view.m_emptyTip.visible = !jades.length;
  // Set before `numItems`, so that rows built when the count changes already read this hero's
  // jades.
  view.m_listAttr.itemRenderer = (i, row) => {
    const jade = jades[i]!;
    row.m_loaderBg.visible = i % 2 === 0;
    row.m_lblName.text = mstring.replaceString(texts().LEVEL, ItemCfg.getItemCfgById(jade.itemId)?.ItemName, jade.slv);
    row.m_lblName.color = mcommonConst.QUALITY_COLOR[KnightSoulJadeUtil.getSoulJadeQuality(jade)]!;
    row.m_lblAttr.text = jadeAttrTexts(jade)
      .map(text => `  ${text}`)
      .join('');
  };
  view.m_listAttr.numItems = jades.length;
}
