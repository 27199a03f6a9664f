/*
 * Counts the heroes on the cards by faction, lists the bonuses with their progress, and toasts a
 * bonus that has just become active. The editor changes the cards first and then calls
 * updateFactionList, which counts, sets the rows and compares the active bonuses with those
 * remembered from the count before. The cards are the editor's own array, read here and not
 * changed. Setting the number of rows leads to the drawing, through the list's renderer.
 */
import { fClass, mlang, mmodule, mstring } from '#src/framework';
import type { CompFSFacGui, CompFSFacIconGui } from '#src/gen/gui/Common';
import type { UiSkeleton } from '#src/uikit';
import { BundleName } from '#src/game/config/BundleName';
import { ModuleName } from '#src/game/config/ModuleName';
import { PkgBundleName } from '#src/game/config/PkgBundleName';
import { RoleCfg } from '#src/game/features/knight/RoleCfg';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import { mspineUtil } from '#src/game/widgets/motion/SpineUtil';
import { mspriteUtil } from '#src/game/widgets/SpriteUtil';
import { yesNo } from '#src/game/widgets/yesNo';
import type { CompFSCardModel } from './CompFSCardModel';
import { type FactionBonus, isActive, isLoner, LONER_MARKS, MARK_PICTURE, MARKS, readBonuses } from './factionBonuses';

const SPINE = 'Spine/Jiban/ui_jiban';

/**
 * A row holds the parts m_line0 to m_line6; renderFaction sets all of them, since a row drawn
 * again may still show old marks.
 */
const ALL_MARKS = 7;

/** A line-up's faction bonuses: the icon of each faction on its cards, and its progress. */
@fClass('CompFSFacModel')
export class CompFSFacModel {
  declare readonly fClassName: string;
  declare readonly isValid: boolean;

  /** Keys of the bonuses shown, in their order. */
  factionListData: string[] = [];
  private readonly _faction = readBonuses();
  private readonly _factionKeys = Object.keys(this._faction);
  private _oldFactionKeys: string[] = [];
  /**
   * The number of loners at the last active loner bonus. It outlives the loss of that bonus: with
   * 2, then 3, then 2 loners and a bonus for 2, the second win is not told.
   */
  private _oldFactionSanren = 0;
  private _isFirstIn = true;
  private isChanging = false;

  constructor(
    public compFac: CompFSFacGui,
    public mCards: CompFSCardModel[],
  ) {
    compFac.m_factionList.itemRenderer = (index, row) => this.renderFaction(index, row);
    compFac.m_noFaction.setClick(() => this.openOverview(), this);
  }

  showFacComp(show: boolean): void {
    this.compFac.visible = show;
  }

  /** Of many changes of the cards, only what comes of them all counts. */
  countOnce(change: () => void): void {
    this.isChanging = true;
    // Updates asked for in here return at once, so a bonus held for a moment on the way is not
    // told. Calls must not nest, as the inner one would end the hold.
    change();
    this.isChanging = false;
    this.updateFactionList();
  }

  /** Call after every change of the cards. What a line-up brings along as it is `loaded` is no news. */
  updateFactionList(loaded = false): void {
    if (this.isChanging) return;
    if (loaded) {
      this._isFirstIn = true;
      this._oldFactionSanren = 0;
    }
    const roles = this.mCards.flatMap(card => card.roleInfo ?? []);
    this.compFac.m_hasFaction.selectedPage = yesNo(roles.length);
    if (roles.length) this.count(roles.map(role => RoleCfg.getRoleCfg(role.roleId)?.FactionID));
    else {
      // With nobody left, whatever is won next is news again.
      this._oldFactionKeys = [];
      this._oldFactionSanren = 0;
    }
    // Even an empty load ends the silence, so the first bonus won by hand is told.
    this._isFirstIn = false;
  }

  private count(factions: (number | undefined)[]): void {
    const bonuses = this._faction;
    for (const bonus of Object.values(bonuses)) bonus.hasNum = factions.filter(id => id === bonus.factionId).length;
    // An ordinary bonus is listed from its first hero on, to show progress; one for loners is
    // listed just while it is active.
    const shown = this._factionKeys.filter(key =>
      isLoner(bonuses[key]!) ? isActive(bonuses[key]!) : bonuses[key]!.hasNum > 0,
    );
    // The data must stand before numItems is set, because the renderer looks its rows up in it.
    this.factionListData = shown.sort((a, b) => compare(bonuses[a]!, bonuses[b]!));
    this.compFac.m_factionList.numItems = shown.length;
    const active = this._factionKeys.filter(key => isActive(bonuses[key]!));
    // Told before _oldFactionKeys is replaced, or each active bonus would look known.
    for (const key of active) this.tellActive(key, bonuses[key]!);
    this._oldFactionKeys = active;
  }

  private tellActive(key: string, bonus: FactionBonus): void {
    const { factionName, propertyName, factionAttr, hasNum } = bonus;
    const { FACTION_DESC_TIPS3, LONER_DESC_TIPS3 } = mlang.text('BATTLE');
    const factionDesc = mstring.replaceString(isLoner(bonus) ? LONER_DESC_TIPS3 : FACTION_DESC_TIPS3, propertyName);
    const known =
      this._isFirstIn || this._oldFactionKeys.includes(key) || (isLoner(bonus) && this._oldFactionSanren >= hasNum);
    // Noted after `known` is worked out, as the new number would otherwise always satisfy the
    // comparison. It is noted while loading too, so a loaded bonus stays quiet later.
    if (isLoner(bonus)) this._oldFactionSanren = hasNum;
    if (!known) mpopupUtil.toast(`(${factionName})${factionDesc}<color=#94eb80>+${factionAttr}</color>`);
  }

  private openOverview(): void {
    mmodule.showGuiModule(ModuleName.BattleFactionAdditionModule, { data: this.mCards });
  }

  // ---- drawing ----

  private renderFaction(index: number, row: CompFSFacIconGui): void {
    const bonus = this._faction[this.factionListData[index]!]!;
    const marks = isLoner(bonus) ? LONER_MARKS : MARKS;
    // Five heroes for a bonus of three light three marks, if the mark set has that many. For
    // loners the number wanted sets no limit.
    const lit = Math.min(bonus.hasNum, isLoner(bonus) ? ALL_MARKS : bonus.num, marks.most);
    row.m_activeSp.visible = row.m_activeSp1.visible = false;
    row.m_activeSp1.figure = null;
    setPicture(row.m_initLine, MARK_PICTURE + marks.ring);
    for (let i = 0; i < ALL_MARKS; i++) {
      const { [`m_line${i}` as 'm_line0']: line, [`m_lineSp${i}` as 'm_lineSp0']: light } = row;
      line.visible = false;
      light.visible = i < lit;
      if (i >= lit) continue;
      play(light, `play${marks.play + i}`, () => {
        setPicture(line, MARK_PICTURE + (marks.picture + i));
        line.visible = true;
        light.visible = false;
      });
    }
    if (isActive(bonus)) this.playActive(row);
    setPicture(row.m_icon, bonus.icon);
    row.setClick(() => this.openOverview(), this);
  }

  private playActive({ m_activeSp, m_activeSp1 }: CompFSFacIconGui): void {
    m_activeSp.visible = true;
    // play11 runs once; at its end play12 starts to loop on the second holder.
    play(m_activeSp, 'play11', () => {
      m_activeSp1.visible = true;
      mspineUtil.setSpine(BundleName.Battle, SPINE, m_activeSp1, 'play12', true);
    });
  }
}

/** Heroes without a faction first, then the factions with the most heroes. */
const compare = (a: FactionBonus, b: FactionBonus): number =>
  Number(isLoner(b)) - Number(isLoner(a)) || b.hasNum - a.hasNum || b.factionId - a.factionId;

const setPicture = (holder: CompFSFacIconGui['m_icon'], name: string): void =>
  mspriteUtil.setSpriteFrameFromPkg(PkgBundleName.Icon, name, holder);

/** Plays once. */
function play(holder: UiSkeleton, animation: string, done: () => void): void {
  mspineUtil.setSpine(BundleName.Battle, SPINE, holder, animation, false, null, 1, null, false, done);
}
