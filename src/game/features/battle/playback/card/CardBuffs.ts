/*
 * Shows a hero's buffs on the battle card. Gaining, syncing and removing a buff write the change
 * into the team model first and then redraw from it: the icon ids are read again and the shield
 * sum is worked out afresh, so the card needs no tally of its own. Effect holders are found by a
 * name built from buff id and effect kind, which is how a removal reaches the loop that a gain
 * started. Name tips are borrowed from a shared pool and tracked while they are out, so that
 * clearing the card in mid-animation can hand them back.
 */
import type { Skeleton } from '#src/engine';
import { mtrace } from '#src/framework';
import { type UiComponent, UiSkeleton, UiTween } from '#src/uikit';
import type { Row } from '#src/game/config/GameCfg';
import { PkgBundleName } from '#src/game/config/PkgBundleName';
import { KnightSkillCfg } from '#src/game/features/skill/KnightSkillCfg';
import { mskillConst } from '#src/game/features/skill/SkillConst';
import { mglobalPoolUtil } from '#src/game/widgets/GlobalPoolUtil';
import { mroleUtil } from '#src/game/widgets/heroes/RoleUtil';
import { mspineUtil } from '#src/game/widgets/motion/SpineUtil';
import { yesNo } from '#src/game/widgets/yesNo';
import { BattleCardBuffTipGui } from '#src/gen/gui/Battle';
import { mbattleConst, NUMBER_FONT } from '../../BattleConst';
import { buffIdsOf } from '../BattleTeamModel';
import { type Done, type Task, together } from '../completions';
import { battleEffect, dropEffect, playEffect, tableEffect } from '../effects';
import type { BattleCardModel } from './BattleCardModel';

const { EFFECT_WORD_CN, EFFECT_WORD_ID, BUFF_DIS_ID } = mbattleConst;

type Buff = Row<'skill_buff'>;
type Display = Row<'buffdisplay'>;
export type BuffEffectKey = 'AddContinueUI' | 'AddEffect' | 'TriggerEffect';

const HELPFUL_NAMES = 'Spine/skill_hit_zengyizi_01/skill_hit_zengyizi_01';
const HARMFUL_NAMES = 'Spine/skill_hit_jianyizi_01/skill_hit_jianyizi_01';
const NAME_FADE_SECONDS = 0.1;
const SHIELD_SECONDS = 0.048;
const TAUNT_HEAD_SCALE = 0.38;
/** Shield numbers belong to no fight event. */
const NO_EVENT = -1;

const isShield = (buff: Buff | null) => buff?.BuffType === mskillConst.BUFF_TYPE.SHIELD;
/**
 * A null buff gives an empty list, and an id without a display row is dropped, so callers can take
 * the first element and test it.
 */
const displaysOf = (buff: Buff | null): Display[] =>
  buff?.DisplayID.flatMap(id => KnightSkillCfg.getBuffDisplay(id) ?? []) ?? [];
/**
 * For buff 12 and 'AddEffect' this gives "buffId12AddEffect". Playing and removing must build the
 * name the same way, or a running loop is not found again.
 */
const effectName = (buffId: number, key: BuffEffectKey) => `buffId${buffId}${key}`;

/** How a card shows its hero's buffs: effects, names, icons and the shield bar. The team model holds their state. */
export class CardBuffs {
  private buffIds: number[] = [];
  /** Name tips that are out of the pool. */
  private readonly nameTips = new Set<BattleCardBuffTipGui>();

  constructor(private readonly model: BattleCardModel) {
    // The renderer looks ids up by index when a cell is drawn, so `buffIds` has to be replaced
    // before the list's length is set.
    model.card.layer4.m_listBuff.itemRenderer = (i, cell) => mroleUtil.setRoleBuffIcon(this.buffIds[i]!, cell);
  }

  /**
   * Computed from the model on each read. The first part of a shield's extra data is its amount,
   * and anything that is not a number counts as 0: shields with ["300", "2"], [""] and ["200"] add
   * up to 500.
   */
  private get shieldTotal(): number {
    return Object.values(this.model.roleInfo?.buffUIdMap ?? {})
      .filter(({ buffId }) => isShield(KnightSkillCfg.getSkillBuffCfg(buffId)))
      .reduce((sum, { extra }) => sum + (Number(extra[0]) || 0), 0);
  }

  // ---- events ----

  gain(
    uid: string,
    buffId: number,
    rounds: number,
    stacks: number,
    extra: string,
    done: Done,
    caster?: Row<'role'> | null,
  ): void {
    const buff = KnightSkillCfg.getSkillBuffCfg(buffId);
    if (!buff) mtrace.error('not find buff cfg get!!!', buffId);
    const [display] = displaysOf(buff);
    // A buff without a display row ends here and is not written into the team model either.
    if (!buff || !display) return done();
    // The record is made before anything plays, so the model is already right if the animations
    // are cut short.
    const shieldChange = this.record(uid, buffId, rounds, stacks, extra);
    // The lasting effect takes precedence over the one-off effect. It loops, so the step goes on
    // at once instead of waiting for an end; the one-off effect passes `next` on and is waited
    // for. Both columns need at least two entries because they are spread into folder and
    // animation.
    const effect: Task = next => {
      if (display.AddContinueUI.length >= 2) {
        this.showEffectAni(buffId, display, true, 'AddContinueUI', caster);
        if (isShield(buff)) this.showShieldChange(shieldChange);
      } else if (display.AddEffect.length >= 2) return this.showGetEffect(buffId, display, next);
      next();
    };
    together([effect, next => this.showGetBuffTipAni(buff, next)], done);
  }

  /**
   * Brings the record up to date without effects or names. A number appears only if the shield sum
   * has moved, and `done` is called straight away.
   */
  sync(uid: string, buffId: number, rounds: number, stacks: number, extra: string, done: Done): void {
    const buff = KnightSkillCfg.getSkillBuffCfg(buffId);
    if (!buff) mtrace.error('not find buff cfg sync!!!', buffId);
    const shieldChange = buff?.DisplayID.length ? this.record(uid, buffId, rounds, stacks, extra) : 0;
    if (shieldChange) this.showShieldChange(shieldChange);
    done();
  }

  remove(uid: string): void {
    const { roleInfo, roleUId, logic, card } = this.model;
    // The id has to be read before the model is told of the removal, since afterwards the entry
    // under this uid can no longer be relied on.
    const buffId = roleInfo?.buffUIdMap?.[uid]?.buffId;
    if (buffId === undefined) return;
    const team = logic.oTeamModel!;
    const buff = KnightSkillCfg.getSkillBuffCfg(buffId);
    team.roleBuffChange(roleUId, uid, buffId, 0, 0, true);
    // Several uids may carry the same buff. With uids a and b both on buff 7, removing a keeps the
    // loop and the taunting head; they go with b.
    if (!team.roleHasBuff(roleUId, buffId)) {
      if (displaysOf(buff)[0]?.ID === BUFF_DIS_ID.CHAO_FENG) this.removeHead();
      const holder = card.layer4.m_effectCtx.getChild(effectName(buffId, 'AddContinueUI'));
      if (holder) dropEffect(holder as UiSkeleton);
    }
    if (isShield(buff)) this._updateShieldPro();
    this.updateBuffList();
  }

  /** Returns by how much the hero's shields have changed. */
  private record(uid: string, buffId: number, rounds: number, stacks: number, extra: string): number {
    // The sum is taken on both sides of the write, so the result is signed: shields falling from
    // 300 to 200 return -100.
    const { logic, roleUId } = this.model;
    const before = this.shieldTotal;
    logic.oTeamModel!.roleBuffChange(roleUId, uid, buffId, rounds, stacks, false, extra.split(','));
    this.updateBuffList();
    return this.shieldTotal - before;
  }

  updateBuffList(): void {
    this.buffIds = buffIdsOf(this.model.roleInfo);
    this.model.card.layer4.m_listBuff.numItems = this.buffIds.length;
  }

  /** Removes all that shows buffs; the hero's record stays as it is. */
  clear(): void {
    const { layer4, layer5 } = this.model.card;
    this.removeHead();
    // Works on a copy, because returning a tip deletes it from the set.
    this.returnNameTips([...this.nameTips]);
    dropEffect(layer5.m_buffTipIcon3d);
    for (const holders of [layer4.m_effectCtx, layer4.m_fronteffectCtx]) {
      // Effects are dropped while the holders are still children; once the container is emptied
      // there would be nothing left to walk.
      for (const holder of holders.children) dropEffect(holder as UiSkeleton);
      holders.removeChildren(true);
    }
    layer4.m_hasShieldProState.selectedPage = 'no';
    layer4.m_shieldPro.value = 0;
    layer4.m_listBuff.numItems = 0;
  }

  // ---- effects ----

  /** Plays an effect behind the hero's figure; a higher `Index` lies on top. */
  showEffectAni(
    buffId: number,
    display: Display,
    loop: boolean,
    key: BuffEffectKey,
    caster?: Row<'role'> | null,
  ): void {
    const holders = this.model.card.layer4.m_effectCtx;
    // A second gain of the same buff gets the same holder, so its effect replaces the first one
    // instead of piling up.
    const holder = this.holderIn(holders, effectName(buffId, key));
    holder.tag = display.Index;
    // Children are drawn in order, the last on top: indexes 3, 1, 2 become 1, 2, 3. Sorting only
    // rearranges the array, hence the rebuild after it.
    holders.children.sort((a, b) => Number(a.tag) - Number(b.tag));
    holders.rebuildOrder();
    // The head hangs on a slot of the figure, so it has to wait until the figure is loaded.
    const onLoaded = (figure: Skeleton) => {
      if (caster && display.ID === BUFF_DIS_ID.CHAO_FENG) this.hangHead(figure, caster);
    };
    playEffect(this.model.logic, holder, tableEffect(...display[key]), { loop, onLoaded });
  }

  private showGetEffect(buffId: number, display: Display, done: Done): void {
    const holder = this.holderIn(this.model.card.layer4.m_fronteffectCtx, effectName(buffId, 'AddEffect'));
    playEffect(this.model.logic, holder, tableEffect(...display.AddEffect), { done });
  }

  /**
   * Creates a holder on first use, in the middle of its container, and finds it by name from then
   * on.
   */
  private holderIn(holders: UiComponent, name: string): UiSkeleton {
    const known = holders.getChild(name);
    if (known) return known as UiSkeleton;
    const holder = holders.addChild(new UiSkeleton());
    holder.name = name;
    holder.setXY(holders.width / 2, holders.height / 2);
    return holder;
  }

  private hangHead(figure: Skeleton, caster: Row<'role'>): void {
    const head = this.model.card.layer5.m_head;
    head.visible = true;
    head.setScale(TAUNT_HEAD_SCALE);
    head.m_knightHead.src = `ui://${PkgBundleName.Icon}/${caster.RoleDisplay}`;
    mspineUtil.attachSpineSlot(figure, 'touxiang', head.node);
  }

  removeHead(): void {
    // Only detaches the head. The card keeps the object, and the next taunt hangs it up again.
    this.model.card.layer5.m_head.node.removeFromParent();
  }

  // ---- shields ----

  private showShieldChange(change: number): void {
    const word = EFFECT_WORD_CN[change > 0 ? EFFECT_WORD_ID.HUDUN : EFFECT_WORD_ID.POJIA];
    this.model.tips.showTipByEvtId(NO_EVENT, change, undefined, NUMBER_FONT.SHIELD, false, word);
    this._updateShieldPro();
  }

  /** A shield above the hero's maximum hit points starts the bar over. */
  private _updateShieldPro(): void {
    const { model, shieldTotal: total } = this;
    const { m_shieldPro: bar, m_hasShieldProState } = model.card.layer4;
    // The fallback of 1 keeps the division below valid while there is no hero or no maximum.
    const hpMax = model.roleInfo?.hpMax || 1;
    // With a maximum of 1000, shields of 400 fill 40 percent, 1000 fill 100, and 2500 wrap to 500
    // and fill 50.
    const value = total > 0 ? ((total > hpMax ? total % hpMax : total) / hpMax) * 100 : 0;
    m_hasShieldProState.selectedPage = yesNo(total > 0);
    // A bar at zero jumps to its value; only a move between two different amounts, starting above
    // zero, is tweened.
    if (!bar.value || bar.value === value) bar.value = value;
    else
      model.clock.tween.to(bar.value, value, SHIELD_SECONDS).setEase('linear').setOwner(model).setTarget(bar, 'value');
  }

  // ---- words ----

  private showGetBuffTipAni(buff: Buff, done: Done): void {
    const displays = displaysOf(buff);
    const wordId = displays.find(display => display.WordUI)?.WordUI;
    const image = wordId && KnightSkillCfg.getSkillResById(wordId)?.ResourceIndex;
    // Names are gathered over all display rows of the buff before the cap applies, whereas the
    // word image comes from the first row that has one.
    const names = displays.flatMap(display => display.ShowName || []).slice(0, mbattleConst.BUFF_TIP_ANI_MAX);
    const tasks: Task[] = [];
    if (image) tasks.push(next => this.model.tips.showWorldTipAni(image, next));
    if (names.length)
      tasks.push(next => this.showNames(names, buff.BufferGoodType === mbattleConst.BUFF_TYPE_ADD, next));
    together(tasks, done);
  }

  /** The names hang on the slots of an animation, whose events fade each in and out. */
  private showNames(names: string[], isHelpful: boolean, done: Done): void {
    const { logic, clock, card } = this.model;
    const holder = card.layer5.m_buffTipIcon3d;
    // The card has a single holder for names, so a visible one means that an earlier animation is
    // still on. This is only logged; the new one plays regardless.
    if (holder.visible) mtrace.warn('may error,icon buff ad tip should not visible before play###');
    // Filled once the figure has loaded. If the animation ends without that, `end` has an empty
    // list to return.
    let tips: BattleCardBuffTipGui[] = [];
    const onLoaded = (figure: Skeleton) => {
      tips = names.map((name, i) => {
        const tip = mglobalPoolUtil.getObjFromPool(BattleCardBuffTipGui.URL) as BattleCardBuffTipGui;
        this.nameTips.add(tip);
        tip.m_ctrlAdd.selectedPage = yesNo(isHelpful);
        tip.m_lblBuffTip.text = name;
        tip.alpha = 0;
        tip.setPivot(0.5, 0.5, true);
        // Slots count from 1, so the name at index 0 hangs on bn_text_1.
        mspineUtil.attachSpineSlot(figure, `bn_text_${i + 1}`, tip.node);
        return tip;
      });
      figure.onEvent = name => {
        // "text2_1" fades the second tip in and "text2_0" fades it out. Any other event name gives
        // NaN as index, finds no tip and is ignored.
        const [, number, phase] = /^text(\d)_(\d)$/.exec(name) ?? [];
        const tip = tips[Number(number) - 1];
        if (tip) clock.tween.to(tip.alpha, phase === '1' ? 1 : 0, NAME_FADE_SECONDS).setTarget(tip, 'alpha');
      };
    };
    const end = () => {
      this.returnNameTips(tips);
      done();
    };
    // The number of names selects the animation: three names play "play3".
    const effect = battleEffect(isHelpful ? HELPFUL_NAMES : HARMFUL_NAMES, `play${names.length}`);
    playEffect(logic, holder, effect, { onLoaded, done: end });
  }

  private returnNameTips(tips: BattleCardBuffTipGui[]): void {
    for (const tip of tips) {
      this.nameTips.delete(tip);
      // Fades must be stopped before the tip goes back to the pool, or a running one would go on
      // changing the alpha of a tip that someone else has since borrowed.
      UiTween.killOf(tip);
      tip.node.removeFromParent();
      mglobalPoolUtil.returnObjToPool(tip);
    }
  }
}
