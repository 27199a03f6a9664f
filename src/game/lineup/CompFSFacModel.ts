import { fClass, mlang, mmodule, mstring } from '#src/framework';
import type { CompFSFacGui, CompFSFacIconGui } from '#src/gen/gui/Common';
import type { UiSkeleton } from '#src/uikit';
import { BundleName } from '#src/game/config/BundleName';
import { mcommonConst } from '#src/game/config/CommonConst';
import { ModuleName } from '#src/game/config/ModuleName';
import { PkgBundleName } from '#src/game/config/PkgBundleName';
import { RoleCfg } from '#src/game/features/knight/RoleCfg';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import { mspineUtil } from '#src/game/widgets/motion/SpineUtil';
import { mspriteUtil } from '#src/game/widgets/SpriteUtil';
import type { CompFSCardModel } from './CompFSCardModel';

const SPINE = 'Spine/Jiban/ui_jiban';
const PICTURE = 'T_icon_jiacheng_bg';
const { SAN_REN } = mcommonConst.ROLE_FACTION_ID;

/**
 * How the marks around a faction's sign are drawn: the number of its empty ring among the pictures, those of the first
 * mark among pictures and animations, and how many there are.
 */
const MARKS = { ring: 2, picture: 3, play: 1, most: 3 };
const LONER_MARKS = { ring: 6, picture: 7, play: 4, most: 7 };
const ALL_MARKS = 7;

interface Bonus {
  factionName: string;
  factionDesc: string;
  factionAttr: string;
  /** Heroes needed; of loners exactly so many. */
  num: number;
  icon: string;
  factionId: number;
  hasNum: number;
}

/** What a line-up gains from heroes of one faction: signs of the factions on its cards, and how far each of them is. */
@fClass('CompFSFacModel')
export class CompFSFacModel {
  declare readonly fClassName: string;
  declare readonly isValid: boolean;

  /** Keys of the bonuses shown, in their order. */
  factionListData: string[] = [];
  private readonly _faction = readBonuses();
  private readonly _factionKeys = Object.keys(this._faction);
  private _oldFactionKeys: string[] = [];
  private _oldFactionSanren = 0;
  private _isFirstIn = true;

  constructor(
    public compFac: CompFSFacGui,
    public mCards: CompFSCardModel[],
  ) {
    compFac.m_factionList.itemRenderer = (index, row) => this.renderFaction(index, row);
    compFac.m_noFaction.clearClick();
    compFac.m_noFaction.onClick(() => this.openOverview(), this);
  }

  showFacComp(show: boolean): void {
    this.compFac.visible = show;
  }

  /** Call after every change of the cards. */
  updateFactionList(): void {
    const roles = this.mCards.flatMap(card => card.roleInfo ?? []);
    this.compFac.m_hasFaction.selectedPage = roles.length ? 'yes' : 'no';
    if (roles.length) this.count(roles.map(role => RoleCfg.getRoleCfg(role.roleId)?.FactionID));
    else {
      this._oldFactionKeys = [];
      this._oldFactionSanren = 0;
    }
    this._isFirstIn = false;
  }

  private count(factions: (number | undefined)[]): void {
    const bonuses = this._faction;
    for (const bonus of Object.values(bonuses)) bonus.hasNum = factions.filter(id => id === bonus.factionId).length;
    const shown = this._factionKeys.filter(key =>
      isLoner(bonuses[key]!) ? isActive(bonuses[key]!) : bonuses[key]!.hasNum > 0,
    );
    this.factionListData = shown.sort((a, b) => compare(bonuses[a]!, bonuses[b]!));
    this.compFac.m_factionList.numItems = shown.length;
    const active = this._factionKeys.filter(key => isActive(bonuses[key]!));
    for (const key of active) this.tellActive(key, bonuses[key]!);
    this._oldFactionKeys = active;
  }

  private tellActive(key: string, bonus: Bonus): void {
    const { factionName, factionDesc, factionAttr, hasNum } = bonus;
    const known =
      this._isFirstIn || this._oldFactionKeys.includes(key) || (isLoner(bonus) && this._oldFactionSanren >= hasNum);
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
    const lit = Math.min(bonus.hasNum, isLoner(bonus) ? ALL_MARKS : bonus.num, marks.most);
    row.m_activeSp.visible = row.m_activeSp1.visible = false;
    row.m_activeSp1.figure = null;
    setPicture(row.m_initLine, PICTURE + marks.ring);
    for (let i = 0; i < ALL_MARKS; i++) {
      const { [`m_line${i}` as 'm_line0']: line, [`m_lineSp${i}` as 'm_lineSp0']: light } = row;
      line.visible = false;
      light.visible = i < lit;
      if (i >= lit) continue;
      play(light, `play${marks.play + i}`, () => {
        setPicture(line, PICTURE + (marks.picture + i));
        line.visible = true;
        light.visible = false;
      });
    }
    if (isActive(bonus)) this.playActive(row);
    setPicture(row.m_icon, bonus.icon);
    row.clearClick();
    row.onClick(() => this.openOverview(), this);
  }

  private playActive({ m_activeSp, m_activeSp1 }: CompFSFacIconGui): void {
    m_activeSp.visible = true;
    play(m_activeSp, 'play11', () => {
      m_activeSp1.visible = true;
      mspineUtil.setSpine(BundleName.Battle, SPINE, m_activeSp1, 'play12', true);
    });
  }
}

function readBonuses(): Record<string, Bonus> {
  const desc = mlang.text('BATTLE').FACTION_DESC_TIPS3;
  const bonus = ({
    FactionsID,
    FactionsName,
    Num,
    PositionAttribute1: [attr = 0, value = 0],
  }: NonNullable<ReturnType<typeof RoleCfg.getAllFactionConfig>>[string]): Bonus => ({
    factionName: FactionsName,
    factionDesc: mstring.replaceString(desc, RoleCfg.getRoleFightPower(attr)?.PropertyName),
    factionAttr: RoleCfg.getRoleFightPowerPropertyShowText(attr, value),
    num: Num,
    icon: RoleCfg.getRoleFactionById(FactionsID)?.JFactionsIcon ?? '',
    factionId: FactionsID,
    hasNum: 0,
  });
  return Object.fromEntries(Object.entries(RoleCfg.getAllFactionConfig() ?? {}).map(([key, row]) => [key, bonus(row)]));
}

const isLoner = (bonus: Bonus): boolean => bonus.factionId === SAN_REN;
const isActive = ({ factionId, num, hasNum }: Bonus): boolean =>
  factionId === SAN_REN ? hasNum === num : hasNum >= num;
/** Loners first, then the factions with most heroes. */
const compare = (a: Bonus, b: Bonus): number =>
  Number(isLoner(b)) - Number(isLoner(a)) || b.hasNum - a.hasNum || b.factionId - a.factionId;

const setPicture = (holder: CompFSFacIconGui['m_icon'], name: string): void =>
  mspriteUtil.setSpriteFrameFromPkg(PkgBundleName.Icon, name, holder);

/** Once. */
function play(holder: UiSkeleton, animation: string, done: () => void): void {
  mspineUtil.setSpine(BundleName.Battle, SPINE, holder, animation, false, null, 1, null, false, done);
}
