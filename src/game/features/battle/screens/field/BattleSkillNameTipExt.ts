/*
 * Plays a skill's name as two effects, a banner and a light, with the name label carried by the
 * banner's figure. Quality chooses the colours and the side chooses the pair of animations.
 * Clearing undoes both the effects and the label's attachment, so it has to come before the next
 * skill is played.
 */
import { Color, type Skeleton } from '#src/engine';
import { fClass } from '#src/framework';
import type { Row } from '#src/game/config/GameCfg';
import { mspineUtil } from '#src/game/widgets/motion/SpineUtil';
import { BattleSkillNameTipGui } from '#src/gen/gui/Battle';
import { mbattleConst } from '../../BattleConst';
import { BattleLogic } from '../../BattleLogic';
import type { Done } from '../../playback/completions';
import { battleEffect, dropEffect, playEffect } from '../../playback/effects';

const BANNER = 'Spine/ui_zdxt_jnts/ui_zdxt_jnts';

/** The banner that announces a named skill. */
@fClass('BattleSkillNameTipExt')
export class BattleSkillNameTipExt extends BattleSkillNameTipGui {
  get logic(): BattleLogic {
    return BattleLogic.instance;
  }

  /** A skill whose quality has no banner calls back at once. */
  playBySkillCfg(skill: Row<'skill_main'>, isMe: boolean, done: Done): void {
    const look = mbattleConst.SKILL_NAME_COLOR[skill.Quality];
    if (!look) return done();
    const [banner, light] = isMe ? look.me : look.enemy;
    const label = this.m_skillName;
    label.text = skill.SkillName;
    label.color = Color.hex(look.color);
    label.setOutline(Color.hex(look.outline), 2);
    // The label can join the banner's slot only once the figure exists, so this waits for loading.
    const onLoaded = (figure: Skeleton) => mspineUtil.attachSpineSlot(figure, 'bn_text', label.node);
    playEffect(this.logic, this.m_icon3dLight, battleEffect(BANNER, light));
    // Only the banner carries done, so the light never reports the end.
    playEffect(this.logic, this.m_icon3dBg, battleEffect(BANNER, banner), { onLoaded, done });
  }

  clear(): void {
    // The label may hang inside the banner's figure, so it is taken out before that effect is
    // dropped.
    this.m_skillName.node.removeFromParent();
    dropEffect(this.m_icon3dBg);
    dropEffect(this.m_icon3dLight);
  }
}
