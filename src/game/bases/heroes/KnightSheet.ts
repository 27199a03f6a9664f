/*
 * Fills the paper below a hero's figure and is reused from hero to hero. The constructor wires the
 * attribute list, the faction tips and the skill taps once. After that, drawHero stores the role
 * id and draws what the config and the skills give, while drawAttrs stores the values and redraws
 * the list and the fight power. The two are separate calls, so a hero can be drawn before the
 * values are there.
 */
import { mlang, mstring } from '#src/framework';
import { type AttrMap, mknightConst } from '#src/game/features/knight/KnightConst';
import { OWN_SKILL_SLOTS, type OwnSkill, ownSkillAt } from '#src/game/features/knight/ownSkills';
import { RoleCfg } from '#src/game/features/knight/RoleCfg';
import { KnightSkillUIUtil } from '#src/game/features/skill/KnightSkillUIUtil';
import { showIcon } from '#src/game/widgets/heroes/PersonalUtil';
import { mroleUtil } from '#src/game/widgets/heroes/RoleUtil';
import type { KnightDetailUIGui, KnightHBookUIGui } from '#src/gen/gui/Knight';
import { bindFactionTips } from './factionTips';

const { ATTR_ICON, ATTR_ID } = mknightConst;
/** The placeholder for a value that has not arrived yet. */
const UNKNOWN = '--';
/**
 * Distance between the left edges of neighbouring skills.
 */
const SKILL_STEP = 134;

/** The paper below a hero's figure: camp and faction, level, main attributes, fight power and own skills. */
export class KnightSheet {
  private readonly _aListAttrIds = mknightConst.MAIN_ATTR_ID;
  private roleId = 0;
  private attrs: AttrMap | undefined;

  constructor(
    private readonly view: KnightDetailUIGui | KnightHBookUIGui,
    onSkillTap: (slot: number) => void,
  ) {
    const { m_listAttr } = view;
    m_listAttr.scrollPane.touchEffect = false;
    m_listAttr.itemRenderer = (i, cell) => {
      showIcon(ATTR_ICON[this._aListAttrIds[i]!], cell.m_icon);
      cell.m_content.text = this.figure(this._aListAttrIds[i]!);
    };
    // Passes a getter rather than the id, because the id is still 0 here and changes with each
    // drawHero.
    bindFactionTips(view, () => this.roleId);
    for (const slot of OWN_SKILL_SLOTS) view[`m_levelSkill${slot}`].onClick(() => onSkillTap(slot));
  }

  drawHero(roleId: number, levelText: string, levelOf: (skill: OwnSkill) => number): void {
    const { view } = this;
    const { POSITION, PROFESSION } = mlang.text('KNIGHT').KNIGHT_DETAIL;
    // The role must have a config row; without one this throws before the view is changed.
    const { RoleLocation, RoleDuty } = RoleCfg.getRoleCfg(roleId)!;
    this.roleId = roleId;
    mroleUtil.setCampIcon(view.m_camp.m_icon, roleId);
    mroleUtil.setFactionIcon(view.m_faction.m_icon, roleId);
    view.m_groupTip.visible = false;
    view.m_lblLevel.text = levelText;
    view.m_lblPos.text = mstring.replaceString(POSITION, RoleCfg.getRoleText(RoleLocation)?.Text);
    view.m_lblJob.text = mstring.replaceString(PROFESSION, RoleCfg.getRoleText(RoleDuty)?.Text);
    this.showLevelSkillInfo(levelOf);
  }

  /** Centres the skills that the hero has. */
  private showLevelSkillInfo(levelOf: (skill: OwnSkill) => number): void {
    const { view, roleId } = this;
    const filled = OWN_SKILL_SLOTS.filter(slot => ownSkillAt(roleId, slot));
    for (const slot of OWN_SKILL_SLOTS) {
      const item = view[`m_levelSkill${slot}`];
      const skill = ownSkillAt(roleId, slot);
      item.visible = !!skill;
      if (!skill) continue;
      // Places skills by their rank among the filled slots, so an empty slot leaves no gap. With
      // three filled, the offsets from the centre are -134, 0 and 134; with two, -67 and 67.
      item.x = (view.width - item.width) / 2 + (filled.indexOf(slot) - (filled.length - 1) / 2) * SKILL_STEP;
      KnightSkillUIUtil.initSkillStageItem(item, levelOf(skill), skill.skillIcon, skill.skillName);
    }
  }

  /** Without values it shows dashes, so that the previous hero's values are never left on screen. */
  drawAttrs(attrs: AttrMap | undefined): void {
    // Stored first, because the row renderer and the title below both read it through figure.
    this.attrs = attrs;
    this.view.m_listAttr.numItems = this._aListAttrIds.length;
    this.view.m_powerComp.title = this.figure(ATTR_ID.FIGHT);
  }

  /**
   * An attribute missing from values that have arrived counts as 0; dashes mean that there are no
   * values at all.
   */
  private figure(attrId: number): string {
    return this.attrs ? mstring.numFormat(this.attrs[attrId] ?? 0) : UNKNOWN;
  }
}
