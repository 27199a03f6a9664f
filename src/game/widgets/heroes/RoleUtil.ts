/*
 * Draws heroes on heads, cards and icon loaders from ids or config rows, and takes in the methods
 * of heroFigures and heroLimits. A hero's stage leads through KnightStageCfg to his quality, which
 * picks frames and pip pictures, while the last digit of the stage gives the number of pips.
 * Larger methods such as setRoleHeadInfo and setCardHeroInfo are put together from the small ones.
 * Widgets are changed in place, and a part that a method skips keeps its former look.
 */
import { mlang, mstring, mtrace } from '#src/framework';
import {
  type CommonKnightQualityItemGui,
  type CompHeadCellGui,
  type CompHeadGui,
  CompHeadWithQualityGui,
  type CompRoleIconGui,
  type SpineRoleGui,
} from '#src/gen/gui/Common';
import type { UiLoader, UiObject, UiText } from '#src/uikit';
import { BundleName } from '#src/game/config/BundleName';
import { mcommonConst } from '#src/game/config/CommonConst';
import type { Id, Row } from '#src/game/config/GameCfg';
import { PkgBundleName } from '#src/game/config/PkgBundleName';
import { mknightConst } from '#src/game/features/knight/KnightConst';
import { KnightStageCfg } from '#src/game/features/knight/KnightStageCfg';
import { RoleCfg } from '#src/game/features/knight/RoleCfg';
import { KnightSkillCfg } from '#src/game/features/skill/KnightSkillCfg';
import { mskillConst } from '#src/game/features/skill/SkillConst';
import { yesNo } from '../yesNo';
import { playHero, heroFigures } from './heroFigures';
import { heroLimits } from './heroLimits';
import { showIcon } from './PersonalUtil';
import { mspineUtil } from '../motion/SpineUtil';
import { mspriteUtil } from '../SpriteUtil';

const {
  HEAD_QUALITY_BG,
  HEAD_QUALITY_BG_FRONT,
  HEAD_LAYER_QUALITY_ICON,
  HEAD_LAYER_QUALITY_ICON_BG,
  BATTLE_CARD_QUALITY_BG,
  CAMP_ICON,
  ROLE_FACTION_ICON,
  QUALITY,
} = mcommonConst;
const { KNIGHT_QUELITY_ICON, KNIGHT_LOCATION_ICON, KNIGHT_DUTY_ICON } = mknightConst;

/** The fields that determine how a hero is drawn. */
export interface HeroLook {
  roleId: number;
  level: number;
  /** His stage; that of a new hero where it is absent or 0. */
  breakLv?: number;
}

export type PipRow = Record<'m_layer1' | 'm_layer2' | 'm_layer3' | 'm_layer4' | 'm_layer5', UiLoader>;

/** A hero's card, put together from layers by whoever shows it. */
export interface HeroCard {
  m_lblLevel: UiText;
  m_lblName?: UiText;
  m_iconBg: UiLoader;
  m_iconFrame: UiLoader;
  m_loaderFaction: UiLoader;
  m_picHero: CompRoleIconGui;
  m_spineHero?: SpineRoleGui;
  m_groupHeroType?: UiObject;
  m_loaderHeroType?: UiLoader;
  /**
   * Drawn only if it has m_loaderIconBg; without that, the pips are left as they are too.
   */
  layer3?: PipRow & { m_loaderIconBg?: UiLoader; m_groupGouYu: UiObject };
}

type FactionRow = Row<'role_factions'>;
type RoleRow = Row<'role'>;

/**
 * Takes pictures from the Common package, unlike showFrom and showIcon, which use Icon.
 */
const showCommon = (name: string | undefined, target: UiLoader): void =>
  mspriteUtil.setSpriteFrameFromPkg(PkgBundleName.Common, name, target);
/** Logs a missing icon entry; the picture is left unchanged. */
const showFrom = (table: Readonly<Partial<Record<number, string>>>, key: number | undefined, target: UiLoader): void =>
  mspriteUtil.setSpriteFrameFromPkg(PkgBundleName.Icon, key === undefined ? undefined : table[key], target);

/**
 * Stage 13 gives 3 and stage 20 gives 0; an absent stage counts as 0.
 */
const pipsOf = (stage: number | undefined): number => (stage ?? 0) % 10;
/**
 * Undefined for a stage that the table lacks, so callers need a case for no quality.
 */
const qualityOf = (stage: number): number | undefined => KnightStageCfg.getKnightStageCfg(stage)?.Quality;
/**
 * With || a stage of 0 falls back just like an absent one: to the role's InitLayerID, or to 0
 * where the role is unknown.
 */
const stageOr = (stage: number | undefined, roleId: Id): number =>
  stage || (RoleCfg.getRoleCfg(roleId)?.InitLayerID ?? 0);
/**
 * A row passes through as it is, which saves the lookup for callers that already hold one.
 */
const factionOf = (of: FactionRow | Id): FactionRow | null =>
  typeof of === 'object' ? of : RoleCfg.getRoleFactionByRoleId(of);
const roleOf = (of: RoleRow | Id): RoleRow | null => (typeof of === 'object' ? of : RoleCfg.getRoleCfg(of));

/** Draws heroes, the same everywhere, and sorts them. */
export const mroleUtil = {
  // ---- heads ----

  setRoleHeadInfo(
    head: CompHeadGui,
    roleId: number,
    level: number,
    justHead = false,
    stage?: number,
    showFaction = true,
  ): void {
    // Called through mroleUtil and not through this, so a method keeps working when it is passed
    // on as a bare function.
    mroleUtil.setHeadByRoleId(roleId, head.m_head, stage);
    head.m_justHeadState.selectedPage = yesNo(justHead);
    // A level of 0 or less leaves the label's text unchanged.
    if (level > 0) head.m_lblLevel.text = level + mlang.text('KNIGHT').JI;
    head.m_factionState.selectedPage = yesNo(showFaction);
    if (showFaction) mroleUtil.setRoleFactionIcon(roleId, head.m_loaderFaction);
    mroleUtil.setRoleQualityLayerNum(head, stage);
    head.m_groupGouYu.visible = pipsOf(stage) >= 1;
    // At least one pip means that the stage is neither absent nor 0, which is what stage! rests
    // on.
    if (head.m_groupGouYu.visible) showCommon(HEAD_LAYER_QUALITY_ICON_BG[qualityOf(stage!)!], head.m_loaderIconBg);
  },

  /** Without a hero the cell is empty. */
  setRoleHeadCell(
    cell: Pick<CompHeadCellGui, 'm_compHead' | 'm_groupHeroType' | 'm_loaderHeroType'>,
    hero?: HeroLook | null,
    justHead = false,
  ): void {
    if (!hero) return mroleUtil.setRoleHeadInfoNull(cell.m_compHead);
    mroleUtil.setRoleHeadInfo(cell.m_compHead, hero.roleId, hero.level, justHead, hero.breakLv);
    showLocation(cell, hero.roleId, true);
  },

  /** An empty place, or an unrevealed hero. */
  setRoleHeadInfoNull(head: CompHeadGui, mystery = false): void {
    head.m_justHeadState.selectedPage = 'yes';
    head.m_factionState.selectedPage = 'no';
    // The controller has three states: "yes" for a hero, set by setHeadByRoleId, "no" for an empty
    // place and "mystery" for an unrevealed hero.
    head.m_head.m_roleState.selectedPage = mystery ? 'mystery' : 'no';
    head.m_groupGouYu.visible = false;
  },

  /** With the frames of his stage's quality, where the target has them. */
  setHeadByRoleId(roleId: number, target: UiLoader | CompHeadWithQualityGui, stage?: number): void {
    const face = RoleCfg.getRoleHeadIcon(roleId);
    // A plain loader gets just the face; the role state and the two frames belong to the component
    // with quality.
    if (!(target instanceof CompHeadWithQualityGui)) return showIcon(face, target);
    target.m_roleState.selectedPage = 'yes';
    // The starting stage stands in when none is given, so the frames of a head do not depend on
    // the caller knowing the stage.
    mroleUtil.setRoleHeadQualityBgByRoleId(target, qualityOf(stageOr(stage, roleId)));
    showIcon(face, target.m_icon);
  },

  setRoleHeadQualityBgByRoleId(head: CompHeadWithQualityGui, quality: number | undefined): void {
    // The two frames come from separate tables under the same quality, so a new quality needs an
    // entry in both.
    showFrom(HEAD_QUALITY_BG, quality, head.m_iconQuality1);
    showFrom(HEAD_QUALITY_BG_FRONT, quality, head.m_iconQuality2);
  },

  // ---- quality and stage ----

  setRoleQualityIcon(target: UiLoader, stage: number): void {
    showFrom(KNIGHT_QUELITY_ICON, qualityOf(stage), target);
  },

  /** The last digit of a stage is how many pips it has; there is room for five. */
  setRoleQualityLayerNum(widget: PipRow, stage?: number): void {
    const pips = pipsOf(stage);
    const { m_layer1, m_layer2, m_layer3, m_layer4, m_layer5 } = widget;
    // Hides as well as shows, so a reused row loses its extra pips: stage 13 shows the first three
    // and hides the last two, while a last digit of 7 still shows five.
    [m_layer1, m_layer2, m_layer3, m_layer4, m_layer5].forEach((pip, i) => {
      pip.visible = pips > i;
      if (pip.visible) showFrom(HEAD_LAYER_QUALITY_ICON, qualityOf(stage!), pip);
    });
  },

  setRoleLayerQualityInfo(widget: PipRow & { m_icon: UiLoader }, stage: number): void {
    mroleUtil.setRoleQualityIcon(widget.m_icon, stage);
    mroleUtil.setRoleQualityLayerNum(widget, stage);
  },

  /** The highest qualities glow. */
  setRoleQualityLayerInfo(widget: CommonKnightQualityItemGui, stage: number): void {
    mroleUtil.setRoleLayerQualityInfo(widget, stage);
    const quality = qualityOf(stage) ?? 0;
    const { m_icon, m_3dloaderAnim } = widget;
    m_icon.visible = true;
    // Reset before the test, so that a widget reused for a lower quality does not keep the glow.
    m_3dloaderAnim.visible = false;
    // The comparison relies on quality numbers that rise with rank. The number also ends the
    // animation's name, so a quality from PINK up needs an animation of its own; a quality of 6
    // would play qulity_6.
    if (quality >= QUALITY.PINK)
      mspineUtil.setSpineFor(
        m_icon,
        BundleName.Common,
        'Ani/KnightStage/ui_xk_xianjie',
        m_3dloaderAnim,
        `qulity_${quality}`,
      );
  },

  // ---- signs ----

  setRoleFactionIcon(roleId: number, target: UiLoader): void {
    // The picture's name comes from the faction's row, whereas setFactionIcon looks in
    // ROLE_FACTION_ICON by the faction's number. Without a row the old picture stays.
    const faction = RoleCfg.getRoleFactionByRoleId(roleId);
    if (faction) showIcon(faction.FactionsIcon, target);
  },
  setCampIcon(target: UiLoader, of: FactionRow | Id): void {
    // An unknown role gives an undefined key, which showFrom treats as a missing icon.
    showFrom(CAMP_ICON, factionOf(of)?.CampID, target);
  },
  setFactionIcon(target: UiLoader, of: FactionRow | Id): void {
    showFrom(ROLE_FACTION_ICON, factionOf(of)?.FactionsID, target);
  },
  setFactionIconByFacId(target: UiLoader, factionId: number): void {
    showFrom(ROLE_FACTION_ICON, factionId, target);
  },
  setLocationIcon(target: UiLoader, of: RoleRow | Id): void {
    showFrom(KNIGHT_LOCATION_ICON, roleOf(of)?.RoleLocation, target);
  },
  setDutyIcon(target: UiLoader, of: RoleRow | Id): void {
    showFrom(KNIGHT_DUTY_ICON, roleOf(of)?.RoleDuty, target);
  },

  setSkillTypeIcon(target: UiLoader, of: Row<'skill_main'> | Id, isUltimate = false): void {
    const skill = typeof of === 'object' ? of : KnightSkillCfg.getSkillCfg(of);
    // isUltimate outranks the skill's type. HEART_SKILL gives the second picture; other types, and
    // a skill that is not found, give the third.
    const isHeart = skill?.SkillType === mskillConst.SKILL_TYPE.HEART_SKILL;
    showIcon(isUltimate ? 'T_icon_bg_jue' : isHeart ? 'T_icon_bg_bei' : 'T_icon_bg_zhu', target);
  },

  setRoleBuffIcon(buffId: number, widget: { m_loaderBuff: UiLoader; m_loaderBg: UiLoader }): void {
    const display = KnightSkillCfg.getBuffDisplayByBuffId(buffId);
    // A buff without a display row leaves both pictures as they are.
    if (!display) return;
    showIcon(KnightSkillCfg.getSkillResById(display.Icon)?.ResourceIndex, widget.m_loaderBuff);
    showIcon(KnightSkillCfg.getSkillResById(display.IconBg)?.ResourceIndex, widget.m_loaderBg);
  },

  setRolePic(of: Row<'roledisplay'> | Id, target: UiLoader): void {
    const display = typeof of === 'object' ? of : RoleCfg.getRoleDisplay(of);
    if (display) showIcon(display.RolePic, target);
  },

  // ---- cards ----

  /** The side has no effect. */
  setCardHeroInfo(
    card: HeroCard,
    hero: HeroLook,
    onLoaded?: (() => void) | null,
    _isEnemy = false,
    showType = true,
  ): void {
    const { roleId, level } = hero;
    // Resolved once, so that ground, pips and their background agree: with breakLv absent and an
    // InitLayerID of 11, the card shows the quality of stage 11 and one pip.
    const stage = stageOr(hero.breakLv, roleId);
    const quality = qualityOf(stage);
    const ground = quality === undefined ? undefined : BATTLE_CARD_QUALITY_BG[quality];
    card.m_lblLevel.text = mstring.replaceString(mlang.text('COMMON').ROLE_LEVEL, level);
    if (card.m_lblName) card.m_lblName.text = RoleCfg.getRoleCfg(roleId)?.RoleName ?? '';
    // The table holds a common stem; the suffix 1 names the background and 2 the frame. Without a
    // stem both stay unchanged, and the rest of the card is still drawn.
    if (ground) {
      showCommon(`${ground}1`, card.m_iconBg);
      showCommon(`${ground}2`, card.m_iconFrame);
    } else mtrace.error(`not find quality bg roleId:${roleId} quality:${quality}!!!`);
    mroleUtil.setRoleFactionIcon(roleId, card.m_loaderFaction);
    mroleUtil.setRolePic(roleId, card.m_picHero.m_loaderHero);
    // onLoaded goes only to the animated figure, so a card without m_spineHero does not call it.
    if (card.m_spineHero) playHero(card.m_spineHero.m_3dIcon, roleId, 'FightCard', onLoaded);
    showLocation(card, roleId, showType);
    const { layer3 } = card;
    if (!layer3?.m_loaderIconBg) return;
    mroleUtil.setRoleQualityLayerNum(layer3, stage);
    layer3.m_groupGouYu.visible = showType;
    // The group follows showType, but the background follows the pips: at stage 20 with showType
    // set, the group is visible and its background is not.
    layer3.m_loaderIconBg.visible = pipsOf(stage) >= 1;
    if (layer3.m_loaderIconBg.visible) showCommon(HEAD_LAYER_QUALITY_ICON_BG[quality!], layer3.m_loaderIconBg);
  },

  ...heroFigures,
  ...heroLimits,
};

/**
 * Shared by head cells and cards. A widget that lacks either part, or a role that is not found, is
 * left unchanged.
 */
function showLocation(
  widget: { m_groupHeroType?: UiObject; m_loaderHeroType?: UiLoader },
  roleId: number,
  wanted: boolean,
): void {
  const { m_groupHeroType: group, m_loaderHeroType: target } = widget;
  const role = RoleCfg.getRoleCfg(roleId);
  if (!group || !target || !role) return;
  // A RoleLocation of 0 hides the sign even when it is wanted.
  group.visible = wanted && role.RoleLocation > 0;
  if (group.visible) mroleUtil.setLocationIcon(target, role);
}
