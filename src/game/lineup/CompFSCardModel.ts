import type { Point } from '#src/engine';
import { fClass } from '#src/framework';
import type { CompFSRoleCardB1Gui, CompFSRoleCardB2Gui, CompFSRoleCardB3Gui } from '#src/gen/gui/Common';
import { type UiComponent, UiTween } from '#src/uikit';
import { mcommonConst } from '#src/game/config/CommonConst';
import { mroleUtil } from '#src/game/widgets/heroes/RoleUtil';
import { yesNo } from '#src/game/widgets/yesNo';
import type { LineupHero } from './LineupHero';

/** The members of a card, from the three layers it is drawn on. */
export type FSCard = Pick<CompFSRoleCardB1Gui, 'm_iconBg' | 'm_lblIdx'> &
  Pick<CompFSRoleCardB2Gui, 'm_picHero'> &
  Pick<
    CompFSRoleCardB3Gui,
    | 'm_iconFrame'
    | 'm_progressHp'
    | 'm_loaderFaction'
    | 'm_loaderHeroType'
    | 'm_groupHeroType'
    | 'm_lblLevel'
    | 'm_lblName'
    | 'm_iconTouch'
  > & {
    layer1: CompFSRoleCardB1Gui;
    layer2: CompFSRoleCardB2Gui;
    layer3: CompFSRoleCardB3Gui;
    /** Those of the layers, in their order. */
    m_hasRoles: CompFSRoleCardB1Gui['m_hasRole'][];
  };

type RoleState = 'yes' | 'no' | 'who';

const SECONDS = 0.2;

export function makeFSCard(
  layer1: CompFSRoleCardB1Gui,
  layer2: CompFSRoleCardB2Gui,
  layer3: CompFSRoleCardB3Gui,
): FSCard {
  const { m_iconBg, m_lblIdx } = layer1;
  const {
    m_iconFrame,
    m_progressHp,
    m_loaderFaction,
    m_loaderHeroType,
    m_groupHeroType,
    m_lblLevel,
    m_lblName,
    m_iconTouch,
  } = layer3;
  const shown = {
    m_iconBg,
    m_lblIdx,
    m_picHero: layer2.m_picHero,
    m_iconFrame,
    m_progressHp,
    m_loaderFaction,
    m_loaderHeroType,
    m_groupHeroType,
    m_lblLevel,
    m_lblName,
  };
  return {
    layer1,
    layer2,
    layer3,
    ...shown,
    m_iconTouch,
    m_hasRoles: [layer1.m_hasRole, layer2.m_hasRole, layer3.m_hasRole],
  };
}

/** One place of a line-up: a hero, or none. */
@fClass('CompFSCardModel')
export class CompFSCardModel<Card extends FSCard = FSCard> {
  declare readonly fClassName: string;
  declare readonly isValid: boolean;

  oRoleInfo: LineupHero | null = null;
  /** In frames of the picture's idle motion, so that neighbours do not move alike. */
  nDelayFrame = 0;
  /** The card's offset from its place while it glides there. */
  private readonly away: Point = { x: 0, y: 0 };

  constructor(
    public mCard: Card,
    public nIdx: number,
  ) {
    mCard.m_lblIdx.text = String(nIdx + 1);
    mCard.m_picHero.m_loaderHero.setScale(mcommonConst.ROLE_PIC_SCALE);
  }

  get card(): Card {
    return this.mCard;
  }
  get idx(): number {
    return this.nIdx;
  }
  get roleInfo(): LineupHero | null {
    return this.oRoleInfo;
  }
  protected get layers(): UiComponent[] {
    const { layer1, layer2, layer3 } = this.card;
    return [layer1, layer2, layer3];
  }

  setScale(scale: number): void {
    for (const layer of this.layers) layer.setScale(scale);
  }
  setAlpha(alpha: number): void {
    for (const layer of this.layers) layer.alpha = alpha;
  }
  setVisible(visible: boolean): void {
    for (const layer of this.layers) layer.visible = visible;
  }

  setRoleState(page: RoleState): void {
    for (const controller of this.card.m_hasRoles ?? []) controller.selectedPage = page;
  }
  setHasRole(has: boolean): void {
    this.setRoleState(yesNo(has));
  }

  setRoleInfo(role: LineupHero | null): void {
    this.oRoleInfo = role;
    if (role) {
      mroleUtil.setCardHeroInfo(this.card, role);
      this.seekPicAniToTime();
    }
    this.setHasRole(!!role);
  }

  /** Shows a hidden hero. */
  setShowWho(): void {
    this.setRoleState('no');
    this.card.layer1.m_hasRole.selectedPage = 'who';
  }

  setDelayFrame(frame: number): void {
    this.nDelayFrame = frame;
  }
  seekPicAniToTime(): void {
    if (this.roleInfo)
      this.card.m_picHero.m_idle.play({ times: -1, from: this.nDelayFrame * mcommonConst.ROLE_PIC_ANI_FRAME_TIME });
  }

  // ---- motion ----

  /** Its middle on the stage. */
  get middle(): Point {
    const { layer1 } = this.card;
    return layer1.localToGlobal(layer1.width / 2, layer1.height / 2);
  }

  // A layer owns each motion, so that it ends with the screen.

  /** Animates the scale; `setScale` changes it at once. */
  growTo(scale: number): void {
    const { layer1 } = this.card;
    UiTween.killOf(layer1);
    if (layer1.scaleX !== scale)
      UiTween.to(layer1.scaleX, scale, SECONDS).setEase('backOut').setOwner(layer1).setTarget(this, this.setScale);
  }

  /** Comes to its place from another one on the stage. */
  comeFrom({ x, y }: Point): void {
    const { layer2 } = this.card;
    const { parent } = layer2;
    UiTween.killOf(layer2, true);
    if (!parent?.onStage) return;
    const home = parent.globalToLocal(this.middle.x, this.middle.y);
    const from = parent.globalToLocal(x, y);
    this.moveAway(from.x - home.x, from.y - home.y);
    UiTween.to2(this.away.x, this.away.y, 0, 0, SECONDS)
      .setEase('cubicOut')
      .setOwner(layer2)
      .setTarget(this, this.moveAway);
  }

  /** Moves by deltas, because the layout may move the place meanwhile. */
  private moveAway(x: number, y: number): void {
    for (const layer of this.layers) layer.setXY(layer.x + x - this.away.x, layer.y + y - this.away.y);
    this.away.x = x;
    this.away.y = y;
  }
}
