import { fClass, mstring } from '#src/framework';
import { CommonCfg } from '#src/game/config/CommonCfg';
import { CompFSRole, type FSRoleView } from '#src/game/lineup/CompFSRole';
import type { LineupHero } from '#src/game/lineup/LineupHero';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import type { BattleMainUIGui } from '#src/gen/gui/Battle';
import { type CardSide, mbattleConst } from '../../BattleConst';
import { BattleLogic } from '../../BattleLogic';
import type { SideCards } from '../../playback/BattleFightModel';
import type { BattleBinder } from '../BattleBinder';
import { type BattleCard, makeBattleCard } from '../../playback/card/BattleCard';
import { BattleCardModel } from '../../playback/card/BattleCardModel';
import { BattleEditTeamModel } from './BattleEditTeamModel';

const { CARD_SIDE, ROLE_NUM_MAX, ROLE_NUM_MIN } = mbattleConst;
const SLOTS = [1, 2, 3, 4, 5, 6, 7] as const;
const START_INTERVAL_MS = 1000;

/** The common editor looks for cards and move layer on the screen; here they lie in its battlefield. */
type EditorView = BattleMainUIGui & FSRoleView;

/** The line-up editor inside the battle screen. It makes both sides' cards, which then serve the replay. */
@fClass('BattleEditorModel')
export class BattleEditorModel extends CompFSRole<EditorView> {
  // Declared only, since the base's constructor sets them.
  declare mCards: BattleCardModel[];
  declare mSideCards: SideCards;
  declare oTeamModel: BattleEditTeamModel;

  constructor(readonly oBinder: BattleBinder) {
    super(Object.assign(oBinder.guiComp, { m_compMove: oBinder.field.m_compMove }) as EditorView);
    this.mUi.m_btnStartFight.onClick(this.onClickStartFight, this, START_INTERVAL_MS);
    this.initBattleTeam();
  }

  get logic(): BattleLogic {
    return BattleLogic.instance;
  }

  // ---- teams ----

  /** The team model needs the binder, which the base's constructor does not have yet. */
  override initTeam(): void {}

  initBattleTeam(): void {
    this.oTeamModel = new BattleEditTeamModel(this.mUi.m_team);
    this.oTeamModel.setBinder(this.oBinder);
    this.oTeamModel.setTeamChangeFunc((from, to) => {
      this.onTeamIdxChange(from, to);
      this.oBinder.updateEnyCurTeamPower();
      this.oBinder.updateMeCurTeamPower();
    });
  }

  getEnemyFightPower(): number {
    return this.logic.enemyTeams?.teams[this.oTeamModel.selTeamIdx]?.power ?? 0;
  }

  initSideRoles(side: CardSide, teamIdx: number): void {
    const isMe = side === CARD_SIDE.ME;
    const places = isMe ? this.oTeamModel.myTeams[teamIdx] : this.logic.enemyTeams?.teams[teamIdx]?.infos;
    for (const card of this.mSideCards[side]) {
      const place = places?.find(({ pos }) => pos === card.pos);
      const role = place ? { ...place, roleUId: String(place.roleUId) } : null;
      if (isMe) this.setRoleCardInfo(role, card);
      else card.setRoleInfo(role);
    }
  }

  // ---- cards ----

  override initCardsArray(view: EditorView): void {
    const field = view.m_center!;
    const delays = CommonCfg.getRandomRoleDelayFrames();
    const cardsOf = (side: CardSide, prefix: 'm_m_card' | 'm_e_card') =>
      SLOTS.map(slot => {
        const name = `${prefix}${slot}` as const;
        const layers = makeBattleCard(
          field[`${name}_1`],
          field[`${name}_2`],
          field[`${name}_3`],
          field[`${name}_4`],
          field[`${name}_5`],
        );
        const card = new BattleCardModel(layers, slot - 1, side);
        this._repModelShowHpFacLv(layers, false);
        card.setDelayFrame(delays[slot - 1] ?? 0);
        card.setRoleInfo(null);
        card.enableIconTouch(card.isMe);
        return card;
      });
    this.mSideCards = { ENEMY: cardsOf(CARD_SIDE.ENEMY, 'm_e_card'), ME: cardsOf(CARD_SIDE.ME, 'm_m_card') };
    this.mCards = this.mSideCards.ME;
  }

  /** Health, faction and level are on layer 3 while editing and on layer 4 in the fight. */
  private _repModelShowHpFacLv(card: BattleCard, isFight: boolean): void {
    for (const layer of [card.layer3, card.layer4]) {
      const { m_progressHp, m_loaderFaction, m_lblLevel } = layer;
      const shown = (layer === card.layer4) === isFight;
      m_progressHp.visible = m_loaderFaction.visible = m_lblLevel.visible = shown;
      if (shown) Object.assign(card, { m_progressHp, m_loaderFaction, m_lblLevel });
    }
  }

  /** Stacks the cards' layers in four bands below the move layer, and moves each card to its fight place. */
  updateLayerPosScaleAndZIdx(): void {
    const { field } = this.oBinder;
    const band = 2 * ROLE_NUM_MAX;
    const fromTop = SLOTS.flatMap(slot => [this.mSideCards.ME[ROLE_NUM_MAX - slot]!, this.mSideCards.ENEMY[slot - 1]!]);
    let top = field.getChildIndex(field.m_compMove);
    for (const card of fromTop) {
      top--;
      this._repModelShowHpFacLv(card.card, true);
      card.setFightLayerPosScaleAndZIdx({
        layer4: top,
        layer3: top - band,
        layer2: top - 2 * band,
        layer1: top - 3 * band,
      });
      card.setHpProcess(100);
    }
  }

  getMCard(): BattleCardModel[] {
    return this.mCards;
  }
  getSideCards(): SideCards {
    return this.mSideCards;
  }

  enableMyCardTouch(touchable: boolean): void {
    for (const card of this.mCards) card.enableIconTouch(touchable);
    this.mUi.m_compHead.touchable = touchable;
  }

  isAssistRole(role: LineupHero | null): boolean {
    return !!role && 'assist' in role;
  }

  // ---- placing heroes ----

  override roleToQueue(role: LineupHero): void {
    super.roleToQueue(role);
    this.oBinder.updateWujiLimit();
    this.oBinder.updateMeCurTeamPower();
  }

  override roleLeaveByRoleUId(roleUId: string, quiet = false): void {
    super.roleLeaveByRoleUId(roleUId, quiet);
    this.oBinder.updateMeCurTeamPower();
    this.oBinder.updateWujiLimit();
  }

  onClickStartFight(): void {
    if (this.oTeamModel.roleTotNum < this.nMinRole)
      return mpopupUtil.toast(mstring.replaceString(this.oBinder.mLang.QUEUE_MIN_TIP, ROLE_NUM_MIN));
    this.enableMyCardTouch(false);
    this.logic.toStartFightReq(this.getSelRolePosMap());
  }
}
