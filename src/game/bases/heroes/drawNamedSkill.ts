/*
 * Draws one row of the skill table into a view with the members of `SkillView`; the quality
 * indexes the shared colour table with no fallback, so each quality in use needs an entry there.
 */
import { mcommonConst } from '#src/game/config/CommonConst';
import type { Row } from '#src/game/config/GameCfg';
import { showIcon } from '#src/game/widgets/heroes/PersonalUtil';
import type { UiController, UiText } from '#src/uikit';

interface SkillView {
  m_icon: { m_icon: Parameters<typeof showIcon>[1] };
  m_skillNameControl: UiController<'yes' | 'no'>;
  m_skillName: UiText;
}

/** Picture and name, in the colour of the skill's quality. */
export function drawNamedSkill(view: SkillView, skill: Row<'skill_main'>): void {
  showIcon(skill.SkillIcon, view.m_icon.m_icon);
  view.m_skillNameControl.selectedPage = 'yes';
  view.m_skillName.text = skill.SkillName;
  view.m_skillName.color = mcommonConst.QUALITY_COLOR[skill.Quality]!;
}
