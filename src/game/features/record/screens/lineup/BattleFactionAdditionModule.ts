/*
 * Counts the heroes on the given cards by faction and lists the bonuses with their icon, marks and
 * text. `updateUIData` counts and sorts into `bonuses`, then starts the list's fade-in; the
 * renderer looks its bonus up there by row index. The list must therefore be complete before rows
 * are drawn.
 */
import { fClass, mstring, type OpenData } from '#src/framework';
import { SoundId } from '#src/game/config/SoundConst';
import { mbattleConst } from '#src/game/features/battle/BattleConst';
import { RoleCfg } from '#src/game/features/knight/RoleCfg';
import { CompPanelUIBase, type PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { showIcon } from '#src/game/widgets/heroes/PersonalUtil';
import { mlistEffectUtil } from '#src/game/widgets/lists/ListEffectUtil';
import { BattleFactionAdditionUIGui, type BattlrFactionItemGui } from '#src/gen/gui/Battle';
import {
  type FactionBonus,
  isActive,
  isLoner,
  LONER_MARKS,
  MARK_PICTURE,
  MARKS,
  readBonuses,
} from '#src/game/lineup/factionBonuses';

const FADE_SECONDS = 0.05;
const LINES = [0, 1, 2, 3, 4, 5, 6] as const;

/** Lists all faction bonuses, first those that the heroes on the given cards have reached. */
@fClass('BattleFactionAdditionModule')
export class BattleFactionAdditionModule extends CompPanelUIBase<
  BattleFactionAdditionUIGui,
  OpenData<'BattleFactionAdditionModule'>
> {
  override guiCls = BattleFactionAdditionUIGui;
  override langKey = mbattleConst.LANG_KEY;
  override soundId = SoundId.CLICK;
  override defData: PanelOptions = { emptyClose: true };

  /** In the order shown. */
  private bonuses: FactionBonus[] = [];

  protected override initViews(): void {
    const { m_factionList } = this.guiComp;
    m_factionList.itemRenderer = (i, row) => this._factionRender(i, row);
    m_factionList.setVirtual();
  }

  protected override updateUIData(): void {
    super.updateUIData();
    this.guiComp.m_tips.text = this.mLang.FACTION_ADD_TITLE;
    this._initViewData();
  }

  private _initViewData(): void {
    // An empty card gives no faction id and skips the config lookup.
    const factions = this.moduleData.data.map(
      ({ roleInfo }) => roleInfo?.roleId && RoleCfg.getRoleCfg(roleInfo.roleId)?.FactionID,
    );
    const all = Object.values(readBonuses());
    // Written for every bonus, also with 0, so no earlier count remains.
    for (const bonus of all) bonus.hasNum = factions.filter(id => id === bonus.factionId).length;
    // The sort is stable: off, on, off, on becomes the two active ones in their old order, then
    // the two others.
    this.bonuses = all.sort((a, b) => Number(isActive(b)) - Number(isActive(a)));
    mlistEffectUtil.playListAlphaAni(this, this.guiComp.m_factionList, all.length, all.length, FADE_SECONDS);
  }

  /**
   * A virtual list reuses its rows, so whatever depends on the bonus is set in both cases, active
   * or not.
   */
  private _factionRender(index: number, { m_factionIcon: sign, m_content }: BattlrFactionItemGui): void {
    const bonus = this.bonuses[index]!;
    const { factionName, propertyName, factionAttr, num, hasNum } = bonus;
    const active = isActive(bonus);
    showIcon(bonus.icon, sign.m_icon);
    sign.m_icon.grayed = !active;
    const { FACTION_DESC_TIPS, LONER_DESC_TIPS, FACTION_DESC_TIPS2 } = this.mLang;
    const need = mstring.replaceString(isLoner(bonus) ? LONER_DESC_TIPS : FACTION_DESC_TIPS, num);
    const factionDesc = mstring.replaceString(FACTION_DESC_TIPS2, propertyName, factionAttr);
    const [nameColor, descColor] = active ? ['#000000', '#1d7e93'] : ['#666666', '#666666'];
    m_content.text = `<color=${nameColor}>${factionName}${need}<color=${descColor}>${factionDesc}</color></color>`;

    const marks = isLoner(bonus) ? LONER_MARKS : MARKS;
    // A loner bonus lights one mark for each hero, but none until it is active. Other bonuses fill
    // up gradually and stop at the number needed: 2 heroes of 3 light 2 marks, and 5 of 3 light 3.
    const lit = isLoner(bonus) ? Number(active) * hasNum : Math.min(hasNum, num, marks.most);
    showIcon(MARK_PICTURE + marks.ring, sign.m_initLine);
    for (const i of LINES) {
      const line = sign[`m_line${i}`];
      line.visible = i < lit;
      // Unlit lines are hidden, so the picture left from an earlier bonus does not matter.
      if (line.visible) showIcon(MARK_PICTURE + (marks.picture + i), line);
    }
  }
}
