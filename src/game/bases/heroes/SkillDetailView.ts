/*
 * Shows a skill's card, its description, two attribute texts and a list of effect words.
 * SkillDetailView.draw runs the steps in order: the card, the description, then the effects, whose
 * words are sorted into two arrays that the list's renderer reads. The card is a separate
 * function, so it can also be drawn without a layer and without the rest of the detail.
 */
import { mlang, mstring } from '#src/framework';
import type {
  KnightSkillContentItemGui,
  KnightSkillDetailUIGui,
  KnightSkillUpDetailItemGui,
} from '#src/gen/gui/Knight';
import type { Row } from '#src/game/config/GameCfg';
import { mknightConst } from '#src/game/features/knight/KnightConst';
import { KnightSkillCfg } from '#src/game/features/skill/KnightSkillCfg';
import { mskillConst } from '#src/game/features/skill/SkillConst';
import { showIcon } from '#src/game/widgets/heroes/PersonalUtil';
import { fillWord, layerWords, skillPowerText, wordTitle } from './skillWords';

/**
 * The least height of an effect row; longer texts make the row taller.
 */
const WORD_HEIGHT = 38;

/** Without a layer, its line is hidden. */
export function drawSkillCard(
  card: KnightSkillUpDetailItemGui,
  skill: Row<'skill_main'>,
  layer?: Row<'skilllayer'>,
): void {
  const { XIN_FA, ZHAO_SI, XIAN_DING, JING_JIE } = mlang.text('KNIGHT').SKILL_ATTR;
  showIcon(skill.SkillIcon, card.m_skillItem.m_icon.m_icon);
  showIcon(mknightConst.KNIGHT_QUELITY_ICON[skill.Quality], card.m_qualityComp.m_icon);
  card.m_uniqueSkillDes.m_content.text = skill.SkillType === mskillConst.SKILL_TYPE.HEART_SKILL ? XIN_FA : ZHAO_SI;
  card.m_limitDes.m_content.text = XIAN_DING + KnightSkillCfg.getSkillLimitText(skill.SkillSeries);
  card.m_realmDes.visible = !!layer;
  if (layer) card.m_realmDes.m_content.text = JING_JIE + layer.State;
}

/** Draws what the skill detail says of a skill at a level and a layer. */
export class SkillDetailView {
  /** Effects that work, and those that higher layers will add. */
  private aHasAffix: string[] = [];
  /**
   * These texts are already complete: each one has its layer's State worked in.
   */
  private aNotHasAffix: string[] = [];

  constructor(private readonly gui: KnightSkillDetailUIGui) {
    gui.m_skillDesc.m_effect.m_skillEffectList.itemRenderer = (i, cell) => this._wordItemRenderer(i, cell);
  }

  draw(skill: Row<'skill_main'>, level: number, layer: Row<'skilllayer'>): void {
    this.gui.m_title.text = skill.SkillName;
    drawSkillCard(this.gui.m_compSkill, skill, layer);
    this.initSkillDesc(skill, level, layer);
    this.initSkillAffix(skill, level, layer);
    // The view is reused, so a scroll position left from another skill is reset.
    this.gui.m_skillDesc.scrollPane!.posY = 0;
  }

  private initSkillDesc(skill: Row<'skill_main'>, level: number, layer: Row<'skilllayer'>): void {
    const { m_skillDes, m_attr } = this.gui.m_skillDesc;
    // A missing text becomes empty, which clears what an earlier skill left in that label.
    const [first = '', second = ''] = KnightSkillCfg.getSkillAttrInfo(
      skill.SkillID,
      skill.RuleID,
      level,
      layer.LayerID,
    );
    m_skillDes.m_skillDescRich.text = skill.SkillDesc;
    m_attr.m_skillAttr1.m_content.text = first;
    m_attr.m_skillAttr2.m_content.text = second;
  }

  private initSkillAffix(skill: Row<'skill_main'>, level: number, layer: Row<'skilllayer'>): void {
    const { m_effect } = this.gui.m_skillDesc;
    const list = m_effect.m_skillEffectList;
    const { EFFECT_TIP } = mlang.text('KNIGHT').SKILL_BREAK;
    const levelWord = KnightSkillCfg.getSkillLevelDes(skill.SkillID, level);
    // Strictly above the current layer, lowest first. The filter returns a new array, so the sort
    // does not reorder the config's own list.
    const higher = (KnightSkillCfg.getSkillLayerMap(skill.LayerRuleID)?.list ?? [])
      .filter(row => row.LayerID > layer.LayerID)
      .sort((a, b) => a.LayerID - b.LayerID);
    this.aHasAffix = [...layerWords(layer), ...(levelWord ? [levelWord] : [])];
    const power = skillPowerText(layer);
    // Holds the bare words, before State is added, since the same effect at two layers would
    // otherwise look like two different ones.
    const named = new Set(this.aHasAffix);
    // Lists a word once, at the lowest higher layer that brings it, and skips words already held.
    // If A is held and layers 3 and 4 both bring A and B, one entry results: B with the State of
    // layer 3. The power text comes from the current layer for these words too.
    this.aNotHasAffix = higher.flatMap(({ UnsenseEffectDes, SymbolValue, State }) =>
      UnsenseEffectDes.flatMap(text => {
        const word = fillWord(String(text), power, SymbolValue);
        if (named.has(word)) return [];
        named.add(word);
        return mstring.replaceString(EFFECT_TIP, word, State);
      }),
    );
    // Both arrays must be filled before this, because the renderer reads them by index.
    list.numItems = this.aHasAffix.length + this.aNotHasAffix.length;
    // The list takes its full height first, and the block around it is then sized from that.
    list.resizeToFit();
    m_effect.height = list.y + list.height;
  }

  private _wordItemRenderer(index: number, cell: KnightSkillContentItemGui): void {
    const held = this.aHasAffix[index];
    cell.m_colorState.selectedPage = held === undefined ? 'no' : 'yes';
    cell.m_skillTitle.text = wordTitle(index);
    // Held words come first, the others follow. With two held words, index 3 reads entry 1 of the
    // second array.
    cell.m_skillContent.text = held ?? this.aNotHasAffix[index - this.aHasAffix.length]!;
    // Measured after the text is set, since the text decides the height.
    cell.height = Math.max(WORD_HEIGHT, cell.m_skillContent.y + cell.m_skillContent.height);
  }
}
