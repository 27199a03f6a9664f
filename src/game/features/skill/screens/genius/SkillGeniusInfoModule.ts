/*
 * Draws a pop-up that lists the levels of one of a hero's own skills, picked by the role and skill
 * index in the module data. Before the panel shows, the binder turns the skill into level rows,
 * from the genius table or, for an exclusive skill, from its exclusive rows, and looks up the
 * level reached. The list renderer then colours and locks each row against that level. The panel's
 * height is worked out last, because it follows from the filled list.
 */
import { fClass, FViewBinder, mstring, type OpenData } from '#src/framework';
import { fillWord } from '#src/game/bases/heroes/skillWords';
import { KnightDetailLogic } from '#src/game/features/knight/KnightDetailLogic';
import { KnightStageCfg } from '#src/game/features/knight/KnightStageCfg';
import {
  exclusiveRows,
  geniusUnlockText,
  type OwnSkill,
  ownSkillAt,
  ownSkillLevel,
} from '#src/game/features/knight/ownSkills';
import { CompPanelUIBase, type PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { muiUtil } from '#src/game/shell/UIUtil';
import { yesNo } from '#src/game/widgets/yesNo';
import { type KnightSkillGeniusItemGui, KnightSkillGeniusUIGui } from '#src/gen/gui/Knight';

/**
 * A longer list is held to this height, so the panel is given at most 700 + 217 = 917.
 */
const LIST_MAX_HEIGHT = 700;
/** The panel's height without its list. */
const FRAME_HEIGHT = 217;
const ROW_GAP = 6;
const COLOR = { LOCKED: '#606060', REACHED: '#8bb6e7', PASSED: '#c5c5c5' };

interface LevelRow {
  level: number;
  text: string;
  condition: string;
}

/** The levels of one of a hero's own skills, and what unlocks each. */
@fClass('SkillGeniusInfoModule')
export class SkillGeniusInfoModule extends CompPanelUIBase<KnightSkillGeniusUIGui, OpenData<'SkillGeniusInfoModule'>> {
  override guiCls = KnightSkillGeniusUIGui;
  override binderCls = SkillGeniusInfoBinder;
  override depLogic = KnightDetailLogic;
  override langKey = 'KNIGHT' as const;
  override defData: PanelOptions = { emptyClose: true };
}

@fClass('SkillGeniusInfoBinder')
class SkillGeniusInfoBinder extends FViewBinder<SkillGeniusInfoModule> {
  override beforeShow(): void {
    this.showSkillInfo();
  }

  private showSkillInfo(): void {
    const { m_lblSkillName, m_lblSkillType, m_richSkillCd, m_listSkillInfo: list, m_centerNode } = this.guiComp;
    const { roleInfo, skillIndex } = this.moduleData;
    const skill = ownSkillAt(roleInfo.roleId, skillIndex)!;
    const rows = this.levelsOf(skill);
    const reached = ownSkillLevel(roleInfo, skill);
    // Holds a row only for an exclusive skill at index 1 that has rows; otherwise it is false or
    // undefined and the cooldown text stays empty.
    const first = skill.isExclusive && skillIndex === 1 && exclusiveRows(skill.skillId, skill.position)[0];
    m_lblSkillName.text = skill.skillName;
    m_lblSkillType.text = KnightStageCfg.getKnightGeniusKeyCfg(skillIndex)!.Des;
    m_richSkillCd.text = first ? mstring.replaceString(this.mLang.SKILL_UPGRADE.COOL_DOWN_CD, first.Skillcd) : '';
    list.itemRenderer = (i, cell) => this._skillItemRender(cell, rows[i]!, reached);
    list.reset();
    list.numItems = rows.length;
    // The fit has to come after the rows are set and before the cap. A fitted height of 900 is cut
    // to 700, while one of 300 stays and gives a panel of 517.
    list.resizeToFit();
    list.height = Math.min(LIST_MAX_HEIGHT, list.height);
    muiUtil.popCenterNodeMiddle(m_centerNode, list.height + FRAME_HEIGHT);
  }

  private levelsOf({ isExclusive, skillId, position }: OwnSkill): LevelRow[] {
    if (!isExclusive)
      return (KnightStageCfg.getKnightGeniusSkillCfgArray(skillId) ?? []).map(
        ({ SkillLevel: level, SkillDes: text }) => ({ level, text, condition: geniusUnlockText(skillId, level) }),
      );
    return exclusiveRows(skillId, position).map(row => {
      // The first power that is not zero counts, in hundredths of a percent and rounded down:
      // 12550 reads as 125%. Where both are zero, the text is filled with an empty word.
      const power = row.SkillPower || row.RestorePower;
      return {
        level: row.SkillPos[1]!,
        text: fillWord(String(row.EffectDes[0]), power ? `${Math.floor(power / 100)}%` : '', row.SymbolValue),
        condition: mstring.replaceString(this.mLang.SKILL_UNLOCK_TIP, row.RoleLevel + this.mLang.JI),
      };
    });
  }

  private _skillItemRender(
    cell: KnightSkillGeniusItemGui,
    { level, text, condition }: LevelRow,
    reached: number,
  ): void {
    const { m_lblLevel, m_richSkillLevelInfo: words, m_lblUnlockInfo: lock } = cell;
    m_lblLevel.text = level + this.mLang.JI;
    // With level 3 reached, level 2 is drawn as passed, 3 as reached and 4 as locked.
    const color = level > reached ? COLOR.LOCKED : level === reached ? COLOR.REACHED : COLOR.PASSED;
    words.text = `<color=${color}>${text}</c>`;
    cell.m_isLocked.selectedPage = yesNo(level > reached);
    lock.visible = level > reached;
    lock.text = condition;
    // The words must be set before their height is read. Words 40 high with a lock line of 20 give
    // a cell of 66, and one of 46 once the level is unlocked.
    lock.y = words.textHeight;
    cell.height = lock.y + (lock.visible ? lock.height : 0) + ROW_GAP;
  }
}
