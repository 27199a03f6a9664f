/*
 * Shows a skill's heading and the list of its effects at one layer. updateUIData goes from the
 * skill's row to the row of the layer, then draws the heading and the list from the two. A skill
 * without layers is still shown, with the layer texts blank and the list empty; only an unknown
 * skill closes the panel. The panel's height follows the list, so the list is filled and measured
 * before the panel is centred.
 */
import { fClass, mtrace, type OpenData } from '#src/framework';
import { SkillPreviewUIGui, type SkillPreviewWordItemGui } from '#src/gen/gui/Prop';
import { layerWords, wordTitle } from '#src/game/bases/heroes/skillWords';
import { mcommonConst } from '#src/game/config/CommonConst';
import type { Row } from '#src/game/config/GameCfg';
import { KnightSkillCfg } from '#src/game/features/skill/KnightSkillCfg';
import { mskillConst } from '#src/game/features/skill/SkillConst';
import { CompPanelUIBase, type PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { muiUtil } from '#src/game/shell/UIUtil';
import { showIcon } from '#src/game/widgets/heroes/PersonalUtil';

const { HEART_SKILL, NORMAL_SKILL } = mskillConst.SKILL_TYPE;
/**
 * The value of LayerRuleID at which no layer is looked up.
 */
const SKILL_NO_LAYER_RULE = 0;
/** The panel without its list, the longest list that does not scroll, and an effect of one line. */
const HEIGHT = { PANEL: 272, LIST: 800, WORD: 38 };

/** What a skill does at one of its layers. */
@fClass('PropSkillPreviewModule')
export class PropSkillPreviewModule extends CompPanelUIBase<SkillPreviewUIGui, OpenData<'PropSkillPreviewModule'>> {
  override guiCls = SkillPreviewUIGui;
  override bundles = [...mcommonConst.COMMON_BUNDLES];
  override langKey = 'SKILL_PREVIEW' as const;
  override defData: PanelOptions = { emptyClose: true };

  private _mSkillCfg: Row<'skill_main'> | null = null;
  private _mSkillLayerCfg: Row<'skilllayer'> | null = null;
  private _aWorlds: string[] = [];

  protected override initViews(): void {
    this.guiComp.m_listWord.itemRenderer = (i, cell) => this.worldItemRender(i, cell);
  }

  protected override updateUIData(): void {
    super.updateUIData();
    mtrace.log('技能预览itemId：', this.moduleData.skillId);
    this._mSkillCfg = KnightSkillCfg.getSkillCfg(this.moduleData.skillId);
    if (!this._mSkillCfg) return this.hide();
    this._mSkillLayerCfg = this.layerOf(this._mSkillCfg);
    this._initSkillBase(this._mSkillCfg, this._mSkillLayerCfg);
    this._initWorldList(this._mSkillLayerCfg);
  }

  /**
   * Returns null for a skill without a layer rule and for a normal skill. Both drawing methods
   * accept that null.
   */
  private layerOf({ LayerRuleID: rule, SkillType }: Row<'skill_main'>): Row<'skilllayer'> | null {
    if (rule === SKILL_NO_LAYER_RULE || SkillType === NORMAL_SKILL) {
      mtrace.error('skill is normal skill or no break rule!!!');
      return null;
    }
    const { layer, level } = this.moduleData;
    const top = KnightSkillCfg.getSkillLayerMap(rule)?.maxLayer ?? 0;
    // The first of layer, level and highest layer that is not 0 is used. Layer 0 with level 3
    // gives 3; with neither given and a highest layer of 9 it gives 9. A rule without a map makes
    // the last choice 0.
    return KnightSkillCfg.getSkillLayerRuleLevelCfg(rule, layer || level || top);
  }

  private _initSkillBase(skill: Row<'skill_main'>, layer: Row<'skilllayer'> | null): void {
    const { guiComp: gui, mLang } = this;
    gui.m_lblName.text = skill.SkillName;
    // The skill's quality must have an entry in QUALITY_COLOR, as there is no fallback.
    gui.m_lblName.color = mcommonConst.QUALITY_COLOR[skill.Quality]!;
    gui.m_lblTypeTit.text = mLang.TYPE_TIT;
    gui.m_lblType.text = skill.SkillType === HEART_SKILL ? mLang.TYPE_HEART : mLang.TYPE_SKILL;
    // Title and value are also written when there is no layer, which clears those of the skill
    // shown before.
    gui.m_lblLayerTit.text = layer ? mLang.LAYER_TIT : '';
    gui.m_lblLayer.text = layer?.State ?? '';
    showIcon(skill.SkillIcon, gui.m_iconSkill.m_icon);
  }

  private _initWorldList(layer: Row<'skilllayer'> | null): void {
    const { m_listWord: list, m_centerNode } = this.guiComp;
    // Set before the count, because the renderer takes its text from this array.
    this._aWorlds = layer ? layerWords(layer) : [];
    list.reset();
    list.numItems = this._aWorlds.length;
    // The content height is known once the cells exist. Content of 500 gives a list of 500 and a
    // panel of 272 + 500 = 772; content of 950 is cut to 800, the rest scrolls, and the panel is
    // 1072.
    list.height = Math.min(HEIGHT.LIST, list.scrollPane.contentHeight);
    muiUtil.popCenterNodeMiddle(m_centerNode, HEIGHT.PANEL + list.height);
  }

  private worldItemRender(index: number, cell: SkillPreviewWordItemGui): void {
    cell.m_lblTitle.text = wordTitle(index);
    cell.m_lblDesc.text = this._aWorlds[index]!;
    // Measured after the text is set, since a longer text makes the label higher. A label at y 4
    // that is 60 high gives 64; a short one keeps the cell at 38.
    cell.height = Math.max(HEIGHT.WORD, cell.m_lblDesc.y + cell.m_lblDesc.height);
  }
}
