/*
 * Shows a popup of the suit and resonance bonuses that a hero has just gained. The module class
 * holds the panel's settings, while the binder does the drawing in update. There the ids from the
 * open data become config rows, the rows become finished text lines, and fill puts each set of
 * lines into its own section. The resonance section is placed by the height of the suit list, so
 * the suits have to be filled first.
 */
import { fClass, FViewBinder, mstring, type OpenData } from '#src/framework';
import { SoundId } from '#src/game/config/SoundConst';
import { AudioLogic } from '#src/game/shell/AudioLogic';
import { RoleCfg } from '#src/game/features/knight/RoleCfg';
import { CompPanelUIBase, type PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { playHeading } from '#src/game/widgets/motion/playHeading';
import { KnightSoulJadeActiveUIGui, type KnightSoulJadeAttrUpItemGui } from '#src/gen/gui/Knight';
import type { UiList, UiObject } from '#src/uikit';
import { KnightSoulJadeCfg } from '../../KnightSoulJadeCfg';
import { JADE_SLOTS } from '../../KnightSoulJadeConst';
import { KnightSoulJadeLogic } from '../../KnightSoulJadeLogic';
import { bonusText } from './jadeDrawing';

const SECTION_GAP = 28;

/** The suits and resonances that a hero has just switched on. */
@fClass('SoulJadeActiveModule')
export class SoulJadeActiveModule extends CompPanelUIBase<KnightSoulJadeActiveUIGui, OpenData<'SoulJadeActiveModule'>> {
  override guiCls = KnightSoulJadeActiveUIGui;
  override binderCls = SoulJadeActiveBinder;
  override isMoment = true;
  override depLogic = KnightSoulJadeLogic;
  override langKey = 'KNIGHT' as const;
  override defData: PanelOptions = { emptyClose: true, bgAlpha: 0.9 };
}

@fClass('SoulJadeActiveBinder')
class SoulJadeActiveBinder extends FViewBinder<SoulJadeActiveModule> {
  override update({
    roleUId,
    newSuitOrResonanceDic: { newSuitArray, newResonanceArray },
  }: OpenData<'SoulJadeActiveModule'>): void {
    const { m_groupSuit, m_listSuitAttr, m_groupResonance, m_listResonanceAttr, m_aniNode, m_loaderTittle } =
      this.guiComp;
    // A late reply may arrive over another hero.
    this.guiComp.m_lblHero.text = RoleCfg.getRoleCfgByRoleUId(roleUId)?.RoleName ?? '';
    // The count goes in twice, as reached and as needed, because a bonus shown here is already
    // complete: a suit of 4 passes 4 and 4.
    const line = (name: string, count: number, attrs: string) =>
      mstring.replaceString(this.mLang.SOUL_JADE.SUIT_ACTIVE, name, count, count, attrs);
    // An id without a config row turns into an empty array, which flatMap drops, so it leaves no
    // blank line.
    const suits = newSuitArray.flatMap(id => KnightSoulJadeCfg.getKnightSoulJadeSuit(id) ?? []);
    const resonances = newResonanceArray.flatMap(id => KnightSoulJadeCfg.getKnightSoulJadeResonance(id) ?? []);
    fill(
      m_groupSuit,
      m_listSuitAttr,
      suits.map(row => line(row.Desc2, row.ExquisiteNum, bonusText(row.EffectAttr))),
    );
    fill(
      m_groupResonance,
      m_listResonanceAttr,
      resonances.map(row => line(row.Desc2, JADE_SLOTS.length, bonusText(row.ResonateAttr))),
    );
    // This must follow fill, which gives the suit list its final height. A list at y 100 that is
    // 80 high puts the resonances at 208; with no suits they move up into the suits' place.
    m_groupResonance.y = suits.length ? m_listSuitAttr.y + m_listSuitAttr.height + SECTION_GAP : m_groupSuit.y;
    playHeading(m_aniNode, m_loaderTittle);
    AudioLogic.instance.playById(SoundId.PUB_SUCC);
  }
}

function fill(group: UiObject, list: UiList<KnightSoulJadeAttrUpItemGui>, lines: readonly string[]): void {
  group.visible = lines.length > 0;
  // The closure reads this call's lines, so it is replaced before numItems asks for rows. Only the
  // first row of a section carries the icon.
  list.itemRenderer = (i, row) => {
    row.m_loaderIcon.visible = i === 0;
    row.m_richAttr.text = lines[i]!;
  };
  list.numItems = lines.length;
  list.resizeToFit();
}
