/*
 * Paints a treasure card from two sources, the configuration row and the player's record if there
 * is one. `draw` first paints the card as inactive through the `itemId` setter, then `updateInfo`
 * paints over what the record changes. The setter has to run before the other drawing methods,
 * because they read `cfg`. The red dot and the passive mark are not part of `draw`, so a caller
 * that reuses cards sets those itself.
 */
import { Color } from '#src/engine';
import { BundleName } from '#src/game/config/BundleName';
import { mcommonConst } from '#src/game/config/CommonConst';
import { PkgBundleName } from '#src/game/config/PkgBundleName';
import { fillCentred } from '#src/game/widgets/lists/fillCentred';
import { mspineUtil } from '#src/game/widgets/motion/SpineUtil';
import { mspriteUtil } from '#src/game/widgets/SpriteUtil';
import type { TreasureEquipItemGui } from '#src/gen/gui/TreasureEquip';
import type { JewelleryInfo } from '#src/gen/messages';
import type { UiSkeleton } from '#src/uikit';
import { TreasureEquipCfg, type TreasureRow } from '../TreasureEquipCfg';
import { mtreasureEquipConst } from '../TreasureEquipConst';
import { TreasureEquipLogic } from '../TreasureEquipLogic';
import { yesNo } from './drawing';

const {
  TREASURE_ACTIVE_SPINES_ANI_ONE,
  TREASURE_ACTIVE_SPINES_ANI_TWO,
  TREASURE_AWAKE_QUALITY_MIN,
  TREASURE_AWAKE_SPINES,
  TREASURE_CONDITION_ICON,
  TREASURE_WEAPON_TYPE_ICON,
} = mtreasureEquipConst;
const INACTIVE_NAME = Color.hex('#CCCCCC');

/** Draws one treasure card. */
export class TreasureEquipItemModel {
  private cfg!: TreasureRow;
  private info: JewelleryInfo | null = null;

  constructor(readonly guiComp: TreasureEquipItemGui) {}

  /** The card, drawn from the treasure's record. */
  static draw(card: TreasureEquipItemGui, treasureId: number): TreasureEquipItemModel {
    const model = new TreasureEquipItemModel(card);
    model.itemId = treasureId;
    model.updateInfo();
    return model;
  }

  /** Draws the treasure as not activated. */
  set itemId(treasureId: number) {
    // The id must have a configuration row, for the steps below read `cfg` without a check.
    this.cfg = TreasureEquipCfg.getBaseConfig(treasureId)!;
    // Has to be emptied before `updateName`, which picks the colour by whether a record is held; a
    // model moved to another treasure would otherwise keep the quality's colour.
    this.info = null;
    this.clearLights();
    this.setActive(0);
    this.updateIcon();
    this.updateStarLev(0);
    this.updateAwakeState();
    this.updateName(this.cfg.TreasureName);
    this.updateBaseImage(TreasureEquipCfg.getQualityConfig(this.cfg.Quality)?.Base);
    this.updateCondition();
    this.updateWeaponTypeIcon(0);
  }

  updateInfo(): void {
    // Stored before the drawing steps because `updateName` looks at `info`. Without a record the
    // lights still go out, but the rest of the card stays as the setter left it.
    const info = (this.info = TreasureEquipLogic.instance.getTreasureEquipData(this.cfg.TreasureID));
    this.clearLights();
    if (!info) return;
    this.setActive(1);
    this.updateStarLev(info.star);
    this.updateAwakeState(info.awaken);
    this.updateName(this.cfg.TreasureName);
    this.updateBaseImage();
    this.updateWeaponTypeIcon(info.lv);
  }

  /**
   * State 0 only switches the page; a light that is already playing goes out through
   * `clearLights`.
   */
  setActive(state: number): void {
    this.guiComp.m_active.selectedPage = yesNo(state > 0);
    if (state > 0) this.playLight(this.guiComp.m_baseAni, 'play2');
  }

  /**
   * There are three cases: 0 hides the mark, 1 shows it with its light, and other values show the
   * mark's negative page without a light.
   */
  updateAwakeState(value = 0): void {
    this.guiComp.m_awaking.selectedPage = value === 0 ? 'hide' : yesNo(value === 1);
    if (value === 1) this.playLight(this.guiComp.m_aniNode, 'play1');
  }

  updateStarLev(count: number): void {
    fillCentred(this.guiComp.m_listStars, count);
  }

  /**
   * The default for `inColor` is worked out at each call, so the same call gives grey before a
   * record is found and the quality's colour after.
   */
  updateName(text: string, inColor = !!this.info): void {
    const { m_lblName } = this.guiComp;
    m_lblName.text = text;
    m_lblName.color = inColor ? mcommonConst.QUALITY_COLOR[this.cfg.Quality]! : INACTIVE_NAME;
  }

  updateIcon(): void {
    if (this.cfg.Icon) mspriteUtil.setSpriteFrameFromPkg(PkgBundleName.Icon, this.cfg.Icon, this.guiComp.m_imgIcon);
  }

  /**
   * Passing undefined counts as leaving the name out, so a quality without a row in the setter
   * falls back to the logic's lookup by treasure.
   */
  updateBaseImage(name = TreasureEquipLogic.instance.getBaseImgUrl(this.cfg.TreasureID)): void {
    if (name) mspriteUtil.setSpriteFrameFromPkg(PkgBundleName.TreasureEquip, name, this.guiComp.m_imgBase);
  }

  /** The stand of an awakened treasure, whatever the record says. */
  showAwakeBase(): void {
    this.updateBaseImage(TreasureEquipCfg.getQualityConfig(this.cfg.Quality)?.AwakeBase ?? '');
  }

  updateCondition(): void {
    const { m_condition, m_imgCondition } = this.guiComp;
    const icon = TREASURE_CONDITION_ICON[this.cfg.Condition];
    m_condition.selectedPage = yesNo(icon);
    if (icon) mspriteUtil.setSpriteFrameFromPkg(PkgBundleName.TreasureEquip, icon, m_imgCondition);
  }

  /**
   * The type is looked up by level as well as by treasure; level 0 serves a treasure without a
   * record. A type without an icon hides the image, so a reused card does not keep the previous
   * one.
   */
  updateWeaponTypeIcon(level: number): void {
    const { m_imgWeaponType } = this.guiComp;
    const icon =
      TREASURE_WEAPON_TYPE_ICON[TreasureEquipLogic.instance.getTreasureWeaponType(this.cfg.TreasureID, level)];
    m_imgWeaponType.visible = !!icon;
    if (icon) mspriteUtil.setSpriteFrameFromPkg(PkgBundleName.TreasureEquip, icon, m_imgWeaponType);
  }

  showRedDot(flag: boolean): void {
    this.guiComp.m_showReddot.selectedPage = yesNo(flag);
  }
  setPassive(flag: boolean): void {
    this.guiComp.m_passive.selectedPage = yesNo(flag);
  }

  /** A burst behind the treasure, then lasting rays. */
  playActivation(quality = this.cfg.Quality, scale = 1): void {
    const { m_baseAni } = this.guiComp;
    const [entrance, rays] = [TREASURE_ACTIVE_SPINES_ANI_ONE[quality], TREASURE_ACTIVE_SPINES_ANI_TWO[quality]];
    // Both animations are needed; if the quality lacks either, the card stays untouched.
    if (!entrance || !rays) return;
    m_baseAni.visible = true;
    mspineUtil.setSpine(
      BundleName.TreasureEquip,
      'Ani/zhenbaojihuo',
      m_baseAni,
      entrance,
      false,
      null,
      scale,
      null,
      false,
      () => {
        // The handler comes off before the rays start to loop, since a looping spine animation
        // reports completion at the end of each round.
        m_baseAni.content.onComplete = null;
        m_baseAni.loop = true;
        m_baseAni.animationName = rays;
      },
    );
  }

  clearLights(): void {
    for (const holder of [this.guiComp.m_baseAni, this.guiComp.m_aniNode]) {
      holder.visible = false;
      holder.clear();
    }
  }

  private playLight(holder: UiSkeleton, animation: string): void {
    // The files are listed from the lowest quality that has a light: that quality reads entry 0,
    // one two steps higher reads entry 2. A lower quality gives a negative index, finds no file
    // and shows no light.
    const file = TREASURE_AWAKE_SPINES[this.cfg.Quality - TREASURE_AWAKE_QUALITY_MIN];
    if (!file) return;
    holder.visible = true;
    mspineUtil.setSpine(BundleName.TreasureEquip, `Ani/${file}`, holder, animation);
  }
}
