/*
 * Shows a skill book with the effects its skill has when fully raised. `update` draws the head and
 * the description, gets the effect texts from `effectsAtTop` and lets the list draw a row for
 * each. The row heights depend on their texts, so the effects group is resized after the list is
 * filled, and the groups are stacked last. A change of the held count redraws the head alone.
 */
import { fClass, FViewBinder, mtrace, type OpenData } from '#src/framework';
import { layerWords, wordTitle } from '#src/game/bases/heroes/skillWords';
import { KnightSkillCfg } from '#src/game/features/skill/KnightSkillCfg';
import { CompPanelUIBase, type PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { BagSkillBookDetailUIGui, type BagSkillContentItemGui } from '#src/gen/gui/Bag';
import { mbagConst } from '../BagConst';
import { BagLogic } from '../BagLogic';
import { ItemCfg } from '../ItemCfg';
import { drawDescription, drawHead, followHeldCount, heldCount, showSources, stackSheet } from './itemSheet';

const MOST_LIST_HEIGHT = 640;
/**
 * `LEAST` is the lowest a row can be, `PADDING` what is added to the height of its text.
 */
const ROW = { LEAST: 40, PADDING: 8 };

/** A skill book, with what its skill does at the highest layer and level. */
@fClass('BagSkillBookModule')
export class BagSkillBookModule extends CompPanelUIBase<BagSkillBookDetailUIGui, OpenData<'BagSkillBookModule'>> {
  override guiCls = BagSkillBookDetailUIGui;
  override binderCls = BagSkillBookBinder;
  override depLogic = BagLogic;
  override langKey = mbagConst.LANG_KEY;
  override defData: PanelOptions = { emptyClose: true };
}

@fClass('BagSkillBookBinder')
class BagSkillBookBinder extends FViewBinder<BagSkillBookModule> {
  private effects: string[] = [];

  override initViews(): void {
    this.guiComp.m_skillEffectList.itemRenderer = (i, row) => this.drawEffect(row, i);
  }

  override addEvents(): void {
    this.guiComp.m_btnSource.onClick(() => {
      mtrace.log('laiyuan');
      showSources(this.moduleData.itemId, heldCount(this.moduleData));
    });
    followHeldCount(this, () => this.drawHeld());
  }

  override update(): void {
    const { m_centerNode, m_groupHead, m_groupDesc, m_groupEffects, m_skillEffectList: list } = this.guiComp;
    const cfg = ItemCfg.getItemCfgById(this.moduleData.itemId)!;
    this.drawHeld();
    drawDescription(m_groupDesc, this.guiComp, cfg);
    // Must come before `numItems`, as `drawEffect` reads the texts by index. For a book, `Param1`
    // is the id of its skill.
    this.effects = effectsAtTop(cfg.Param1);
    list.reset();
    list.numItems = this.effects.length;
    // The group changes by the difference between the wanted and the present list height. A list
    // 200 high with 500 of content adds 300; with 900 of content it adds 440, as the list stops at
    // 640 and scrolls.
    m_groupEffects.height += Math.min(MOST_LIST_HEIGHT, list.scrollPane.contentHeight) - list.height;
    stackSheet(m_centerNode, [m_groupHead, m_groupDesc, m_groupEffects]);
  }

  private drawHeld(): void {
    const { itemId, extData } = this.moduleData;
    // A level that is missing, zero or not a number counts as 1; "3" gives 3.
    const state = { slv: Number(extData?.slv) || 1 };
    drawHead(this.guiComp, ItemCfg.getItemCfgById(itemId)!, heldCount(this.moduleData), state);
  }

  private drawEffect(row: BagSkillContentItemGui, index: number): void {
    row.m_colorState.selectedPage = 'yes';
    row.m_skillTitle.text = wordTitle(index);
    row.m_skillContent.text = this.effects[index]!;
    // Measured after the text is set. A text 20 high would need 28 and gets 40; one 60 high gets
    // 68.
    row.height = Math.max(ROW.LEAST, row.m_skillContent.textHeight + ROW.PADDING);
  }
}

/**
 * Takes the words of the highest layer and, if there is one, adds the effect of the highest level
 * at the end.
 */
function effectsAtTop(skillId: number): string[] {
  const skill = KnightSkillCfg.getSkillCfg(skillId);
  const layers = skill && KnightSkillCfg.getSkillLayerMap(skill.LayerRuleID);
  // Stays undefined when the skill or its layer rule has no config, which leaves the list empty.
  const top = layers?.map[layers.maxLayer];
  if (!top) return [];
  const effects = layerWords(top);
  const level = KnightSkillCfg.getSkillMaxLevel(skillId);
  // The level text is fetched only when the top level has a `SkillPower` other than zero, and an
  // empty text adds no row.
  const hasLevelEffect = KnightSkillCfg.getSkillUpgradeLevelCfg(skillId, level)?.SkillPower;
  const levelEffect = hasLevelEffect && KnightSkillCfg.getSkillLevelDes(skillId, level);
  return levelEffect ? [...effects, levelEffect] : effects;
}
