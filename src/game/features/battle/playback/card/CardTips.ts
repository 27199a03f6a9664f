import { mglobalPoolUtil } from '#src/game/widgets/GlobalPoolUtil';
import { yesNo } from '#src/game/widgets/yesNo';
import { BattleCardHurtTipGui } from '#src/gen/gui/Battle';
import { battleItemUrl, mbattleConst, NUMBER_FONT } from '../../BattleConst';
import type { Done } from '../completions';
import type { BattleCardModel } from './BattleCardModel';

const { FIGHT_EVENT, FIGHT_EVT_RES } = mbattleConst;

/** From one number to the next above it, so that each can be read. */
const LINE = 46;

/** The numbers and word art that rise from a card. */
export class CardTips {
  constructor(private readonly model: BattleCardModel) {}

  /** Shows the event's word art if it has one, and the value if there is one. `done` is called at once. */
  showTipByEvtId(evtId: number, value: number | null, done?: Done, font?: string, isBig = false, prefix = ''): void {
    const word = FIGHT_EVT_RES[evtId];
    if (word) this.showWorldTipAni(word);
    if (value !== null) this.showNumber(evtId, value, font ?? NUMBER_FONT.PLAIN, isBig, prefix);
    done?.();
  }

  private showNumber(evtId: number, value: number, font: string, isBig: boolean, prefix: string): void {
    const holder = this.model.card.layer5.m_compTip;
    const tip = mglobalPoolUtil.getObjFromPool(BattleCardHurtTipGui.URL) as BattleCardHurtTipGui;
    const isBlood = evtId === FIGHT_EVENT.DROP_BLOOD;
    const isHeal = isBlood && value > 0;
    const y = (holder.height - tip.height) / 2;
    this.makeRoom(y);
    holder.addChild(tip).setXY((holder.width - tip.width) / 2, y);
    tip.m_attrBigState.selectedPage = yesNo(isBig);
    tip.m_attrValTip.font = battleItemUrl(isHeal ? NUMBER_FONT.HEAL : font);
    tip.m_attrValTip.text = `${prefix}${value > 0 ? '+' : ''}${value}`;

    let ani = tip.m_attrValTipAni;
    if (isHeal) ani = tip.m_cureAni;
    else if (isBlood || evtId === FIGHT_EVENT.WEAPON_BLOOD) ani = isBig ? tip.m_criticalAni : tip.m_normalAni;
    this.model.clock.playTransition(ani, () => mglobalPoolUtil.returnObjToPool(tip));
  }

  /** Moves up the numbers that a new one at that height would cover. The latest is the lowest. */
  private makeRoom(y: number): void {
    const shown = this.model.card.layer5.m_compTip.children.slice() as BattleCardHurtTipGui[];
    let limit = y - LINE;
    for (const tip of shown.reverse()) {
      const risen = tip.m_attrValTip.y;
      tip.y = Math.min(tip.y, limit - risen);
      limit = tip.y + risen - LINE;
    }
  }

  /** `image` is an item of the package Battle. */
  showWorldTipAni(image: string, done?: Done): void {
    const { model } = this;
    const { m_wordTipIcon, m_wordTipAni } = model.card.layer5;
    m_wordTipIcon.src = battleItemUrl(image);
    m_wordTipIcon.visible = true;
    model.clock.playTransition(m_wordTipAni);
    // The next word restarts the transition, which would lose a completion given to it.
    if (done) model.clock.tween.delayedCall(m_wordTipAni.duration, done).setOwner(model);
  }

  hideWord(): void {
    const { m_wordTipIcon, m_wordTipAni } = this.model.card.layer5;
    m_wordTipAni.kill();
    m_wordTipIcon.visible = false;
  }

  removeHurtTip(): void {
    for (const tip of this.model.card.layer5.m_compTip.children.slice() as BattleCardHurtTipGui[]) {
      for (const transition of tip.transitions) transition.kill();
      mglobalPoolUtil.returnObjToPool(tip);
    }
  }
}
