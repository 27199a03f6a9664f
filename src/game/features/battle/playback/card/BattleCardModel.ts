/*
 * Shows one hero at one place of the battlefield and plays what happens to him there. Setting a
 * hero stops the former one's animations, draws the new record and, in a fight, loads the body
 * before reporting ready. The damage events draw the bar from the record, so their callers change
 * the record first. Words, buffs and skills are left to helper classes, while blinks, shakes and
 * dodges run as tweens on the fight's clock, tied to the card so that they can be stopped
 * together.
 */
import { Color } from '#src/engine';
import { fClass, mlang, mmodule, mstring, mtrace } from '#src/framework';
import { type UiComponent, UiTween } from '#src/uikit';
import type { Row } from '#src/game/config/GameCfg';
import { ModuleName } from '#src/game/config/ModuleName';
import { RoleCfg } from '#src/game/features/knight/RoleCfg';
import { KnightSkillCfg } from '#src/game/features/skill/KnightSkillCfg';
import { CompFSCardModel } from '#src/game/lineup/CompFSCardModel';
import type { LineupHero } from '#src/game/lineup/LineupHero';
import { mroleUtil } from '#src/game/widgets/heroes/RoleUtil';
import { yesNo } from '#src/game/widgets/yesNo';
import { type CardSide, mbattleConst, NUMBER_FONT } from '../../BattleConst';
import { BattleLogic } from '../../BattleLogic';
import { MissionCfg } from '../../MissionCfg';
import type { BattleAniModel } from '../BattleAniModel';
import type { BattleRole } from '../BattleTeamModel';
import { type Done, inTurn, type Task } from '../completions';
import { dropEffect, playEffect, tableEffect } from '../effects';
import type { StepState } from '../fightSteps';
import type { BattleCardsExt } from './BattleCardsExt';
import type { BattleCard } from './BattleCard';
import { type BuffEffectKey, CardBuffs } from './CardBuffs';
import { CardSkills } from './CardSkills';
import { CardTips } from './CardTips';

const { FIGHT_EVENT, CARD_SIDE, SHAKE_TYPE, SHAKE_LEVEL, EFFECT_WORD_CN, EFFECT_WORD_ID } = mbattleConst;

/** What a card shows: a hero of a line-up, or a bout's live record of one. */
export type CardRole = LineupHero & Partial<BattleRole>;
type FightLayer = 'layer1' | 'layer2' | 'layer3' | 'layer4';

const DIMMED = new Color(102, 102, 102);
const ACTING_SCALE = 1.1;
const DEAD_SCALE = 0.8;
const WAITING_MASK_ALPHA = 0.5;
const DEAD_MASK_ALPHA = 0.8;
const BLINK_SECONDS = 0.06;
/** The x offsets that a dodging card passes through. */
const DODGE_WAY = [0, -20, 0, 20, 0];
/**
 * Five offsets make four moves, so a whole dodge takes 0.12 seconds of the fight's clock.
 */
const DODGE_MOVE_SECONDS = 0.03;
/** The speed of all skeletons once a side has fallen. */
const SLOW_MOTION = 0.3;
/**
 * The screen shake and the type for no shake are not listed, because shake handles them apart.
 */
const SHAKE_PIXELS: Partial<Record<number, number>> = {
  [SHAKE_TYPE.SMALL]: SHAKE_LEVEL.SMALL,
  [SHAKE_TYPE.MIDDLE]: SHAKE_LEVEL.MIDDLE,
  [SHAKE_TYPE.BIG]: SHAKE_LEVEL.BIG,
};
const ENEMY_BAR = 'ui://Common/bar-red';
const KILL_EFFECT = tableEffect('skill_hit_zhansha_01', 'play1');
const HEAL_EFFECT = tableEffect('skill_hit_huifu_01', 'play1');

/**
 * One of the fourteen places of the battlefield, for the line-up and for the replay. Every `event…` operation shows a
 * fight event and calls `done` when the replay may go on, which is often before its animation ends.
 */
@fClass('BattleCardModel')
export class BattleCardModel extends CompFSCardModel<BattleCard> {
  /**
   * Only narrows the type of the inherited field. Without declare, a field of its own could be set
   * up here and wipe what the base constructor stored.
   */
  declare oRoleInfo: CardRole | null;
  readonly logic = BattleLogic.instance;
  roleCfg: Row<'role'> | null = null;
  readonly tips = new CardTips(this);
  private readonly buffs = new CardBuffs(this);
  private readonly skills = new CardSkills(this);

  constructor(
    card: BattleCard,
    idx: number,
    readonly side: CardSide,
  ) {
    super(card, idx);
    if (!this.isMe) card.layer4.m_progressHp.getChild('bar')!.icon = ENEMY_BAR;
  }

  override get roleInfo(): CardRole | null {
    return this.oRoleInfo;
  }
  get roleUId(): string {
    return this.roleInfo?.roleUId ?? '';
  }
  /**
   * Places count from 1, so the card with idx 0 stands at place 1.
   */
  get pos(): number {
    return this.idx + 1;
  }
  get isMe(): boolean {
    return this.side !== CARD_SIDE.ENEMY;
  }
  get isDie(): boolean {
    return !!this.roleInfo?.isDead;
  }
  /** The fight's clock; there is one from the first fight on. */
  get clock(): BattleAniModel {
    return this.logic.oAniModel!;
  }
  /**
   * Valid only while layer 4 lies in its field, since the field is found as its parent.
   */
  get field(): BattleCardsExt {
    return this.card.layer4.parent as BattleCardsExt;
  }
  protected override get layers(): UiComponent[] {
    return [...super.layers, this.card.layer4, this.card.layer5];
  }
  /** Where all layers stand during the fight. */
  private get fightPlace() {
    // The place is looked up anew by the name of layer 4 and used for all five layers, which keeps
    // them on top of one another.
    return this.field.getChildInfo(this.card.layer4.name)!;
  }

  // ---- showing a hero ----

  /** `done` runs when a hero is ready to fight, and never for an empty place. */
  override setRoleInfo(given: CardRole | null, _isEnemy = false, done?: Done): void {
    // A record without a role id is treated as an empty place.
    const role = given?.roleId ? given : null;
    // Stops first, so that no tween or effect of the former hero goes on over the new one.
    this.stopAllAni();
    this.oRoleInfo = role;
    this.roleCfg = role && RoleCfg.getRoleCfg(role.roleId);
    this.updateCardState();
    if (!role) return;
    const { isFightIng } = this.logic;
    if (isFightIng) {
      // Fills gaps in the record itself: with neither value it becomes 100 of 100, and 450 without
      // a maximum becomes 450 of 450, a full bar.
      if (!role.hp && !role.hpMax) role.hp = 100;
      role.hpMax ||= role.hp;
    }
    this.setBossInfo(this.pos);
    this.updateHpProgress();
    mroleUtil.setCardHeroInfo(this.card, role, null, !this.isMe, !isFightIng);
    this.seekPicAniToTime();
    if (isFightIng) this.skills.loadBody(done);
    else done?.();
  }

  override setHasRole(has: boolean): void {
    super.setHasRole(has);
    if (!has) this.card.m_picHero.m_idle.stop();
    // An enemy place is hidden when it is empty; an own place keeps its visibility here.
    if (!this.isMe) this.setVisible(has);
  }

  override setShowWho(): void {
    // Clearing the hero hides an enemy card, which is why the visibility is set again at the end.
    this.setRoleInfo(null);
    super.setShowWho();
    this.setVisible(true);
  }

  /** Layers 4 and 5 show only during a fight. */
  override setVisible(visible: boolean): void {
    super.setVisible(visible);
    this.showFightLayers(visible && !!this.roleInfo);
  }

  private showFightLayers(visible: boolean): void {
    // The fight state is read at this moment, so the layers follow its start or end only at the
    // next call.
    this.card.layer4.visible = this.card.layer5.visible = visible && this.logic.isFightIng;
  }

  updateCardState(): void {
    const has = !!this.roleInfo;
    // Setting a hero has just lifted the dead look through stopAllAni; this brings it back for a
    // hero who is already dead in the running fight.
    this.showHeroDie(this.logic.isFightIng && this.isDie);
    this.showFightLayers(has);
    if (!has) this.setBossInfo(0);
    this.setHasRole(has);
  }

  setBossInfo(pos: number): void {
    const { missionId, curTeamIdx } = this.logic;
    // A team index below 0 counts as the first team, so -1 looks up team 0.
    const teamIdx = Math.max(0, curTeamIdx);
    const isBoss = !this.isMe && !!pos && !!missionId && MissionCfg.checkEnemyIsBossByPos(missionId, teamIdx, pos);
    this.card.layer2.m_isBoss.selectedPage = this.card.layer3.m_isBoss.selectedPage = yesNo(isBoss);
  }

  setLayer4FacAndLv(): void {
    const { roleInfo, card } = this;
    if (!roleInfo) return;
    mroleUtil.setRoleFactionIcon(roleInfo.roleId, card.layer4.m_loaderFaction);
    card.layer4.m_lblLevel.text = mstring.replaceString(mlang.text('COMMON').ROLE_LEVEL, roleInfo.level);
  }

  enableIconTouch(touchable: boolean): void {
    this.card.m_iconTouch.touchable = touchable;
  }

  setHpProcess(percent: number): void {
    this.card.m_progressHp.value = percent;
  }

  /** A hero of a line-up has no hit points yet and shows a full bar. */
  updateHpProgress(_animate = false): void {
    const { hp = 0, hpMax } = this.roleInfo ?? {};
    // 30 of 120 gives 25, a negative value gives 0, and a missing maximum gives 100.
    this.setHpProcess(hpMax ? Math.max(0, (hp / hpMax) * 100) : 100);
  }

  updateBuffList(): void {
    this.buffs.updateBuffList();
  }

  // ---- places ----

  /** Moves the layers to the card's fight place and to these child indexes. */
  setFightLayerPosScaleAndZIdx(indexes: Partial<Record<FightLayer, number>>): void {
    // Running tweens of the first two layers are ended before placing, or they could pull those
    // layers away again.
    this.endEditorMoves();
    this.card.m_groupHeroType.visible = false;
    for (const [name, index] of Object.entries(indexes)) this.field.setZIdx(this.card[name as FightLayer], index);
    this.moveOff(0, 0);
    this.setScale(1);
  }

  resetCardToFightPos(): void {
    for (const layer of this.layers) this.field.restoreZIdx(layer);
    this.moveOff(0, 0);
    // Back at rest the card takes the scale of its place in the field, whereas the fight layout
    // above uses 1.
    this.setScale(this.fightPlace.scaleX);
  }

  resetCard(): void {
    this.stopAllAni();
    this.resetCardToFightPos();
  }

  /** So far from its fight place, which moves with the window. */
  private moveOff(dx: number, dy: number): void {
    const { x, y } = this.fightPlace;
    // The offset counts from the fight place, not from the present position, so calls do not add
    // up: moving off by 20 twice still leaves the card 20 away, and 0 brings it home.
    for (const layer of this.layers) layer.setXY(x + dx, y + dy);
  }

  private endEditorMoves(): void {
    UiTween.killOf(this.card.layer1, true);
    UiTween.killOf(this.card.layer2, true);
  }

  // ---- focus ----

  showHeroCur(isAttacking: boolean): void {
    this.dim(false);
    this.setScale(isAttacking ? ACTING_SCALE : 1);
  }

  showHeroWait(waiting: boolean): void {
    this.dim(waiting, WAITING_MASK_ALPHA);
    // The end of waiting lifts only the mask and the tint; the scale stays until another call sets
    // it.
    if (waiting) this.setScale(1);
  }

  showHeroDie(dead: boolean): void {
    const { layer4, m_picHero } = this.card;
    // Runs for both values, so calling this with false also clears a waiting mask.
    this.dim(dead, DEAD_MASK_ALPHA);
    m_picHero.m_idle.paused = dead;
    layer4.m_iconDead.visible = dead;
    // Only death goes further. Lifting the dead look does not undo the smaller scale, which
    // resetCardToFightPos does.
    if (!dead) return;
    this.buffs.clear();
    this.setScale(DEAD_SCALE);
    layer4.m_attackIcon3d.visible = false;
  }

  private dim(dimmed: boolean, maskAlpha = 1): void {
    const { m_heroMask, m_heroPic } = this.card;
    m_heroMask.visible = dimmed;
    m_heroMask.alpha = maskAlpha;
    m_heroPic.color = dimmed ? DIMMED : Color.WHITE;
  }

  // ---- stopping ----

  stopAllAni(): void {
    UiTween.killOf(this);
    // A blink that was killed above may not reach its own end, so its colour is taken off here.
    this.flood(null);
    this.skills.stop();
    this.buffs.clear();
    this.tips.hideWord();
    this.showHeroDie(false);
  }

  /** Leaves nothing of the fight on the card, which goes back to the pool with its field. */
  removeEffects(): void {
    this.endEditorMoves();
    this.stopAllAni();
    this.removeHurtTip();
    this.card.m_picHero.m_idle.stop();
    dropEffect(this.card.m_heroSpine);
  }

  removeHurtTip(): void {
    this.tips.removeHurtTip();
  }
  removeHead(): void {
    this.buffs.removeHead();
  }

  // ---- being hit ----

  showBeAttackedBlink(done?: Done): void {
    // Without a loaded picture there is nothing to tint, and done runs at once.
    if (!this.card.m_heroPic.frame) return done?.();
    const [r, g, b] = mbattleConst.CARD_ATTACKED_COLOR[this.side];
    // The configured parts are fractions and are scaled to the range of Color: 0.4 becomes 102,
    // the grey that DIMMED uses.
    this.flood(new Color(r * 255, g * 255, b * 255));
    const end = () => {
      this.flood(null);
      done?.();
    };
    this.clock.tween.delayedCall(BLINK_SECONDS, end).setOwner(this);
  }

  private flood(color: Color | null): void {
    this.card.m_heroPic.sprite.flood = color;
  }

  shake(type: number, seconds: number, done: Done = () => {}): void {
    const pixels = SHAKE_PIXELS[type];
    // Only the screen type looks for the battle window. If that window is missing, the call ends
    // in the last branch, with a log line and done at once.
    const screen = type === SHAKE_TYPE.SCREEN && mmodule.getModules().get(ModuleName.BattleModule);
    if (screen) {
      // Centring puts the window back in place, whatever offset the shake ended on.
      const centre = () => {
        screen.center();
        done();
      };
      const tween = this.clock.tween.shake(screen.x, screen.y, SHAKE_LEVEL.SCREEN, seconds);
      tween.setTarget(screen, screen.setXY).onComplete(centre);
    } else if (pixels) {
      // Shakes around 0, 0 because moveOff takes offsets and adds the fight place itself.
      this.clock.tween.shake(0, 0, pixels, seconds).setTarget(this, this.moveOff).onComplete(done);
    } else {
      if (type !== SHAKE_TYPE.NONE) mtrace.error('not find shake level!!!', type);
      done();
    }
  }

  /** `value` is negative for damage; `word` stands before the number. */
  eventDropBlood(
    value: number,
    isCritical: boolean,
    done?: Done,
    _hpLeft?: number,
    _steps?: StepState,
    word?: string,
  ): void {
    // A critical hit outranks the word: critical burn damage shows the critical font and word, and
    // the buff's own word is dropped.
    const font = isCritical ? NUMBER_FONT.CRITICAL : word ? NUMBER_FONT.SPECIAL : NUMBER_FONT.PLAIN;
    const prefix = isCritical ? EFFECT_WORD_CN[EFFECT_WORD_ID.BAOJI] : word;
    this.updateHpProgress();
    this.tips.showTipByEvtId(FIGHT_EVENT.DROP_BLOOD, value, done, font, isCritical, prefix);
  }

  eventExtraDropBlood(value: number, _hpLeft: number, paramEvtId: number, done: Done): void {
    // Only the parameter for resumed blood adds the healing effect, and done does not wait for it.
    if (paramEvtId === mbattleConst.PARAM_EVENT_ID.RESUME_BLOOD)
      playEffect(this.logic, this.card.layer4.m_beAttackIcon3d, HEAL_EFFECT);
    this.eventDropBlood(value, false, done);
  }

  eventExtraWeaponBlood(value: number, _hpLeft: number, _paramEvtId: number, done: Done, word?: string): void {
    this.updateHpProgress();
    this.tips.showTipByEvtId(FIGHT_EVENT.WEAPON_BLOOD, value, done, NUMBER_FONT.WEAPON, false, word);
  }

  eventDie(showKill: boolean, done: Done): void {
    // The dead look, the slow motion and done come together, either at once or after the kill
    // effect.
    const finish = () => {
      this.showHeroDie(true);
      this.clock.removeTransition(this.card.m_picHero.m_idle);
      if (this.logic.oTeamModel?.isSideAllDead(this.side)) this.clock.updateAllSpineSpeed(SLOW_MOTION);
      done();
    };
    this.updateHpProgress();
    if (!showKill) return finish();
    // The blink and the shake get no callback; the kill effect alone decides when the replay goes
    // on.
    this.showBeAttackedBlink();
    this.shake(SHAKE_TYPE.BIG, 1);
    playEffect(this.logic, this.card.layer4.m_beAttackIcon3d, KILL_EFFECT, { done: finish });
  }

  eventDying(_hp: number, done: Done): void {
    this.updateHpProgress();
    this.tips.showTipByEvtId(FIGHT_EVENT.DYING, null, done);
  }

  eventDodge(done: Done): void {
    // Leaving out the first offset pairs each target with the one before it: 0 to -20, -20 to 0, 0
    // to 20 and 20 to 0, so the card ends at home.
    const moves = DODGE_WAY.slice(1).map(
      (to, i): Task =>
        next =>
          this.clock.tween
            .to2(DODGE_WAY[i]!, 0, to, 0, DODGE_MOVE_SECONDS)
            .setEase('linear')
            .setTarget(this, this.moveOff)
            .onComplete(next),
    );
    // The word gets no callback, because the moves decide when the dodge is over.
    this.tips.showTipByEvtId(FIGHT_EVENT.DODGE, null);
    inTurn(moves, done);
  }

  // ---- words ----

  eventFightback(done: Done): void {
    this.tips.showTipByEvtId(FIGHT_EVENT.FIGHT_BACK, null, done);
  }
  eventCombo(done: Done): void {
    this.tips.showTipByEvtId(FIGHT_EVENT.COMBO, null, done);
  }
  eventChop(done: Done): void {
    this.tips.showTipByEvtId(FIGHT_EVENT.CHOP, null, done);
  }
  eventBreakUp(done: Done): void {
    this.tips.showTipByEvtId(FIGHT_EVENT.BREAK_UP, null, done);
  }

  eventImmunity(buffId: number, done: Done): void {
    const buff = KnightSkillCfg.getSkillBuffCfg(buffId);
    // A harmful buff and any other one show different words; a buff without a config row shows
    // none. The replay goes on without waiting for the word.
    const isHarmful = buff?.BufferGoodType === mbattleConst.BUFFERGOOD_TYPE.SUB;
    if (buff) this.tips.showWorldTipAni(isHarmful ? 'Z_ys_mianyi' : 'Z_ys_wuxiao');
    done();
  }

  /** Shows nothing; the caller updates the hit points. */
  eventAttributeChange(attrId: number, _change: number, done: Done): void {
    // An unknown attribute is only logged, and the replay still goes on.
    if (!RoleCfg.getRoleFightPower(attrId)) mtrace.error('not find power cfg!!!', attrId);
    done();
  }

  // ---- buffs and skills, shown by their own classes ----

  eventGetBuff(...args: Parameters<CardBuffs['gain']>): void {
    this.buffs.gain(...args);
  }
  eventSyncBuf(...args: Parameters<CardBuffs['sync']>): void {
    this.buffs.sync(...args);
  }
  eventRemoveBuff(buffUId: string, done: Done): void {
    this.buffs.remove(buffUId);
    done();
  }
  showEffectAni(buffId: number, display: Row<'buffdisplay'>, loop: boolean, key: BuffEffectKey): void {
    this.buffs.showEffectAni(buffId, display, loop, key);
  }

  eventFightSkill({ stepId }: { stepId: number }, done: Done, steps: StepState): void {
    // The step must hold a skill. BattleRoundModel checks this in stepSkill before it starts the
    // SKILL list.
    this.skills.playStep(steps.stepSkill.get(stepId)!, done);
  }
  eventHeartSkill(skillId: number, done: Done): void {
    this.skills.playHeartSkill(skillId, done);
  }
  /**
   * Only the method chooses what is shown; the target and the points are not used here.
   */
  eventAcupuncture(_target: string, methodId: number, _points: string, done: Done): void {
    this.skills.playAcupuncture(methodId, done);
  }
  showSkillAni(...args: Parameters<CardSkills['showSkillAni']>): void {
    this.skills.showSkillAni(...args);
  }
}
