/*
 * Plays a hero's skills on the battle card. A skill step is a chain of callbacks: the figure leaps
 * out, the skill is announced, the strike lands, deaths are shown and the figure leaps back. Each
 * link waits for the one before, so a callback that is not called stalls the whole step. During
 * the strike, frame events of the animation set the pace of the hits, and the round model shows
 * their buffs and damage. Banners, cut-ins and full-screen effects are sent out as battle events
 * that carry the callback along.
 */
import { Color, type Skeleton } from '#src/engine';
import { mtrace } from '#src/framework';
import { BundleName } from '#src/game/config/BundleName';
import { CommonCfg } from '#src/game/config/CommonCfg';
import type { Row } from '#src/game/config/GameCfg';
import { RoleCfg } from '#src/game/features/knight/RoleCfg';
import { KnightMeridiansCfg } from '#src/game/features/skill/KnightMeridiansCfg';
import { KnightSkillCfg } from '#src/game/features/skill/KnightSkillCfg';
import { AudioLogic } from '#src/game/shell/AudioLogic';
import { mspineUtil } from '#src/game/widgets/motion/SpineUtil';
import { yesNo } from '#src/game/widgets/yesNo';
import { mbattleConst } from '../../BattleConst';
import { type HitHook, mbattleEvent } from '../../BattleEvent';
import { after, type Done, inTurn } from '../completions';
import { battleEffect, dropEffect, effectPath, playEffect, tableEffect } from '../effects';
import type { StepSkill } from '../fightSteps';
import type { BattleCardModel } from './BattleCardModel';

const { BATTLE_EVENT } = mbattleEvent;

type Skill = Row<'skill_main'>;

const FLASH = battleEffect('Spine/Kuang/zhandou_kuangguang', 'baoguang');
const HEART_TIP = 'Spine/skill_atk_xinfa_01/skill_atk_xinfa_01';
const LEAP_SECONDS = 0.032;
const APPEAR_SECONDS = 0.048;
const HEART_NAME_DELAY = 0.13;
const HEART_NAME_FADE = 0.06;

/** How a card plays its hero's skills: the whole step of an attack, a heart skill's name, an acupressure cut-in. */
export class CardSkills {
  constructor(private readonly model: BattleCardModel) {}

  private get display(): Row<'roledisplay'> | null {
    const { roleCfg } = this.model;
    return roleCfg && RoleCfg.getRoleDisplay(roleCfg.RoleID);
  }

  /** Loads the figure that leaps out of the card. A hero without one fights all the same. */
  loadBody(done?: Done): void {
    const { logic, card } = this.model;
    const folder = this.display?.RoleAni;
    // The old figure goes first, so a hero without a folder does not inherit the one loaded
    // before.
    dropEffect(card.m_heroSpine);
    if (!folder) return done?.();
    const ready = after(1, () => done?.());
    const body = { bundle: BundleName.RoleAni, path: effectPath(folder), ani: 'idle' };
    // `ready` is passed both as loaded and as done, so the caller goes on whichever of the two is
    // reported. The idle loop itself is not waited for.
    playEffect(logic, card.m_heroSpine, body, { loop: true, onLoaded: ready, done: ready });
  }

  /**
   * Puts figure, label and effects back to rest after a step that may have been cut short. The
   * layers swapped by `leapOut` are not swapped back here; the field's `sortByZIdx` restores the
   * drawing order.
   */
  stop(): void {
    const { layer4, layer5 } = this.model.card;
    layer4.m_spineHero.visible = false;
    layer4.m_spineHero.clips = true;
    this.hideHeartName();
    for (const holder of [layer4.m_3dBlinkIcon, layer4.m_attackIcon3d, layer4.m_beAttackIcon3d, layer5.m_heartIcon3d])
      dropEffect(holder);
  }

  // ---- the skill step ----

  playStep(step: StepSkill, done: Done): void {
    const skill = this.findSkill(step.skillId);
    // An unknown skill is logged and the step ends at once, before any mask, sound or leap.
    if (!skill) return done();
    if (skill.AttackSound) AudioLogic.instance.playById(skill.AttackSound);
    this.showMask(step);
    inTurn(
      [
        next => this.leapOut(next),
        next => this.announce(skill, next),
        next => this.strike(skill, step.stepId, next),
        next => this.model.logic.oRoundModel!.showStepDead(step.stepId, next),
        next => this.leapBack(next),
      ],
      done,
    );
  }

  private findSkill(skillId: number): Skill | null {
    const skill = KnightSkillCfg.getSkillCfg(skillId);
    if (!skill) mtrace.error('not find skill cfg !!!', skillId);
    return skill;
  }

  private showMask({ fromRoleUId, roleUId, roleUIds }: StepSkill): void {
    const { logic, isMe, side } = this.model;
    const [actors, targets] = [[fromRoleUId], [roleUId, ...roleUIds]];
    // The lists are named from the player's side, not the attacker's. If the player's hero 1
    // strikes 7 and 8, meExcept is [1] and enemyExcept [7, 8]; if the enemy's 7 strikes 1,
    // meExcept is [1] and enemyExcept [7].
    const [meExcept, enemyExcept] = isMe ? [actors, targets] : [targets, actors];
    logic.dispatchEventWith(BATTLE_EVENT.SHOW_HERO_MASK, { meExcept, enemyExcept, attackSide: side });
  }

  private leapOut(done: Done): void {
    const { model } = this;
    const { layer2, layer4, m_heroSpine: body } = model.card;
    layer2.m_hasRole.selectedPage = yesNo(!body.figure); // the portrait stays where no figure could be loaded
    layer4.m_spineHero.visible = true;
    // Clipping is off during the step so that the figure can reach beyond the card's frame.
    layer4.m_spineHero.clips = false;
    model.clock.addSpine(body.content);
    body.content.play('idle', true);
    // Layer and moving layer trade places in the field. `leapBack` makes the same swap again,
    // which undoes it, so the two must run in pairs.
    model.field.swapChildren(layer4, model.field.m_compMove);
    playEffect(model.logic, layer4.m_3dBlinkIcon, FLASH);
    // Waits for both the fade and the move. The fade takes 0.048 seconds and the move 0.032, so
    // the fade decides; the flash is not waited for.
    const oneDone = after(2, done);
    model.clock.tween.to(0, 1, APPEAR_SECONDS).setOwner(model).setTarget(body, 'alpha').onComplete(oneDone);
    this.moveBody('FightCard', 'FightBody').onComplete(oneDone);
  }

  private leapBack(done: Done): void {
    const { card, field } = this.model;
    // Undoes what `leapOut` set up before reporting done, so the next step finds the card at rest.
    const landed = () => {
      card.layer4.m_spineHero.clips = true;
      card.layer4.m_spineHero.visible = false;
      card.layer2.m_hasRole.selectedPage = 'yes';
      field.swapChildren(card.layer4, field.m_compMove);
      done();
    };
    // The delay is as long as the move itself, so the way back takes 0.064 seconds in all.
    this.moveBody('FightBody', 'FightCard').setDelay(LEAP_SECONDS).onComplete(landed);
  }

  /** Tweens the figure between two placements of its display row. */
  private moveBody(from: 'FightCard' | 'FightBody', to: typeof from) {
    const { model, display } = this;
    const { m_heroSpine: body, layer4 } = model.card;
    const { width, height } = layer4.m_spineHero;
    // A placement is scale, x from the middle and y upwards from the bottom edge. In a 200 by 300
    // frame, [0.5, 10, 40] gives scale 0.5 at (110, 260). Without a row the figure stands at full
    // scale in the middle of the bottom edge, at (100, 300).
    const placement = (column: typeof from) => {
      const [scale = 1, x = 0, y = 0] = display?.[column] ?? [];
      return [scale, width / 2 + x, height - y] as const;
    };
    const place = (scale: number, x: number, y: number) => {
      body.setScale(scale);
      body.setXY(x, y);
    };
    // The three tweened numbers reach `place` in the order in which `placement` returns them, so
    // the two must keep the same order.
    return model.clock.tween.to3(...placement(from), ...placement(to), LEAP_SECONDS).setTarget(model, place);
  }

  /** A name banner, else a cut-in, else nothing. */
  private announce(skill: Skill, done: Done): void {
    // `done` travels with the event, and the step goes on when the receiver calls it. A normal
    // skill gets no cut-in even if its row names one.
    const { logic, isMe } = this.model;
    if (skill.EffectName)
      logic.dispatchEventWith(BATTLE_EVENT.SKILL_NAME_ANI, { skillIdCfg: skill, bMe: isMe, cb: done });
    else if (skill.SkillType !== mbattleConst.SKILL_TYPE.NORMAL_SKILL && skill.CartoonID)
      this.playSkillCartoon(skill.CartoonID, skill.SkillID, done);
    else done();
  }

  private playSkillCartoon(cartoonId: number, skillId: number | undefined, cb: Done): void {
    const { logic, isMe, roleInfo } = this.model;
    const request = { cartoonId, roleId: roleInfo!.roleId, skillId, isMe, aniName: 'ani', cb };
    logic.dispatchEventWith(BATTLE_EVENT.SKILL_CARTOON, request);
  }

  /** The attack animation; each of its frame events is a hit. Ends when the animation, the buffs and the hits have. */
  private strike(skill: Skill, stepId: number, done: Done): void {
    const { logic, clock, card } = this.model;
    const rounds = logic.oRoundModel!;
    // The three parts are the end of the animation, the buffs shown with the first hit, and the
    // follow-up after the last hit's damage. Each has to report once, or the step does not end.
    const partDone = after(3, done);
    let hits = 0;
    const hit = (total: number) => {
      // Frame events beyond the expected number are ignored, so the last hit's follow-up is not
      // started twice.
      if (hits >= total) return;
      const index = ++hits;
      clock.setSkillHurtMultIdx(skill.SkillID, index);
      if (index === 1) rounds.showStepSkillBuff(stepId, partDone);
      // With three hits, the buffs start at index 1 and the follow-up waits for the damage of
      // index 3. The damage of earlier hits is not waited for by itself.
      rounds.showStepSkillHurtMultByIdx(stepId, index, () => {
        if (index === total) rounds.showAfterSkillHurtMult(stepId, partDone);
      });
    };
    /** A count that the table lacks is played as one hit. */
    const playable = (count: number) => {
      if (CommonCfg.getHurtMultCfg()[count]) return count;
      mtrace.error('not find hurtMult!!!', skill.SkillID, count);
      return 1;
    };
    const hook: HitHook = (figure, aniName) => hit(playable(clock.getSkillFrameEvtN(figure, skill.SkillID, aniName)));
    const animationOver = () => {
      // An effect that is missing or has no frame events still has to deal its damage.
      const total = playable(clock.getSkillHurtMultN(skill.SkillID).tot);
      // Deals the hits that no frame event has triggered: with a total of 3 and one event seen,
      // two more follow here. The loop needs its own counter because `hit` advances `hits`.
      for (let i = hits; i < total; i++) hit(total);
      partDone();
    };

    const body = card.m_heroSpine.content;
    // Returns the figure to idle after its attack; the check leaves an idle that is already
    // running alone.
    body.onComplete = () => void (body.animation === 'idle' || body.play('idle', true));
    body.play(skill.iSfullscreen ? 'show' : 'attack');
    if (skill.iSfullscreen) this.playFullScreen(skill, animationOver, hook);
    else this.showSkillAni(true, skill, animationOver, hook);
  }

  private playFullScreen(skill: Skill, skillCb: Done, hookFunc: HitHook): void {
    const { logic, isMe, roleInfo } = this.model;
    const { SkillID: skillId, AttackEffect: effect } = skill;
    // The effect row holds the folder, then the animation for the player's side, then the one for
    // the enemy's.
    const aniName = effect[isMe ? 1 : 2];
    if (!aniName) {
      mtrace.error('no act name!!!', skillId);
      // Reporting the animation as over lets the strike deal all its hits at once, so the damage
      // is not lost.
      return skillCb();
    }
    const request = { aniPath: effectPath(effect[0]!), aniName, roleId: roleInfo!.roleId, skillId, isMe };
    logic.dispatchEventWith(BATTLE_EVENT.SKILL_FULL, { ...request, hookFunc, skillCb });
  }

  /** The attack effect on the attacker, which points at the other side, or the hit effect on a target. */
  showSkillAni(isAttack: boolean, skill: Skill, done?: Done, hook?: HitHook): void {
    const { logic, isMe, card } = this.model;
    const holder = isAttack ? card.layer4.m_attackIcon3d : card.layer4.m_beAttackIcon3d;
    const [folder, ani] = isAttack ? skill.AttackEffect : skill.HitEffect;
    // A missing effect also counts as finished at once. In a strike, the hits then all come from
    // the end of the animation.
    if (!folder || !ani) return done?.();
    const onLoaded = (figure: Skeleton) => {
      // Flipped vertically for the enemy's side. Hit effects keep their scale.
      if (isAttack) holder.setScale(1, isMe ? 1 : -1);
      // Each frame event is passed on whatever its name; the hook works out how many are expected
      // from the figure and the animation.
      figure.onEvent = () => hook?.(figure, ani);
    };
    playEffect(logic, holder, tableEffect(folder, ani), { onLoaded, done });
  }

  // ---- heart skills and acupressure ----

  playHeartSkill(skillId: number, done: Done): void {
    const skill = this.findSkill(skillId);
    if (skill) this.showLblTipAni(skill, done);
    else done();
  }

  private showLblTipAni(skill: Skill, done: Done): void {
    const { model } = this;
    const { m_lblHeartTip: label, m_heartIcon3d: holder } = model.card.layer5;
    const look = mbattleConst.HEART_SKILL_COLOR[skill.Quality];
    // A quality without an entry in the colour table shows no name, and the fight goes on.
    if (!look) return done();
    const onLoaded = (figure: Skeleton) => {
      label.text = skill.SkillName;
      label.color = Color.hex(look.color);
      label.setOutline(Color.hex(look.outline), 2);
      label.visible = true;
      label.alpha = 0;
      mspineUtil.attachSpineSlot(figure, 'bn_text', label.node);
      // The label starts transparent, waits 0.13 seconds and fades in over 0.06, so it is fully
      // visible about 0.19 seconds after the figure has loaded.
      model.clock.tween.to(0, 1, HEART_NAME_FADE).setDelay(HEART_NAME_DELAY).setOwner(model).setTarget(label, 'alpha');
    };
    const end = () => {
      this.hideHeartName();
      done();
    };
    playEffect(model.logic, holder, battleEffect(HEART_TIP, look.ani), { onLoaded, done: end });
  }

  /**
   * Serves both the normal end and `stop`. The label is detached from the figure's slot but kept
   * by the card for the next heart skill.
   */
  private hideHeartName(): void {
    const label = this.model.card.layer5.m_lblHeartTip;
    label.visible = false;
    label.node.removeFromParent();
  }

  playAcupuncture(methodId: number, done: Done): void {
    const method = KnightMeridiansCfg.getMeridiansSkillCfgBySkillId(methodId);
    // There is no skill row behind this cut-in, so the request goes out without a skill id.
    if (method) this.playSkillCartoon(method.ShowAnima, undefined, done);
    else done();
  }
}
