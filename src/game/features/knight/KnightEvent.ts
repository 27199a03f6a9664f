/*
 * Names the events of the hero features, grouped by the logic object that fires them, and fixes
 * the type of the data each one carries. A name wrapped in `withData` is dispatched together with
 * a value of the given type; a plain string is dispatched alone, and its listeners read what they
 * need from the logic. Many payloads are the server's reply passed on as it came. Others are built
 * on the client, such as the hero attributes, the skill layer change and the tree skill change
 * declared here. Listeners must register on the logic named above the group, not on a common bus.
 */
import { withData } from '#src/framework';
import type * as M from '#src/gen/messages';

/** A hero's whole attribute list, as any message carries it. */
export interface HeroAttrs {
  /**
   * Id of the player's own copy of a hero, by which `owned.heroByUId` finds him. His row in the
   * role table goes by `roleId` instead.
   */
  roleUId: string;
  /**
   * Read-only for whoever receives it: a listener that wants to sort or filter in place has to
   * copy the array first.
   */
  attrList: readonly M.BiographyAttr[];
  /** The hero has just left a break level. */
  isBreak?: boolean;
}

/**
 * The server's reply widened by the layer on both sides of the change, so that a listener can tell
 * what happened without having kept the old state. With `beforeLayer` 2 and `curLayer` 3, for
 * example, the skill went up by one.
 */
export type SkillLayerChange = M.SkillDataSC & { beforeLayer: number; curLayer: number; skillId: number };

/**
 * Describes a swap within one tree of one hero. Both grids are named so that a view can redraw
 * just the one that was left and the one that was entered.
 */
export interface TreeSkillChange {
  roleUId: string;
  treePos: number;
  beforeGridId: number;
  curGridId: number;
}

/**
 * `as const` keeps the plain strings as literal types, so a misspelt name fails the type check.
 * Payload shapes differ even within a group: `UPDATE_FETTER_INFO` carries a record keyed by hero,
 * while `RED_DOT_CHANGE` names a single one. `SYNC_PRACTICE` may carry either of two messages, so
 * its listeners must tell them apart before reading fields that only one has.
 */
export const mknightEvent = {
  /** Fired on `KnightDetailLogic`. */
  KNIGHT_EVENT: {
    /** A hero's equipment and skills are there. */
    GET_KNIGHT_DETAIL: withData<M.SingleRoleInfoSC>('GET_KNIGHT_DETAIL'),
    LEVEL_UPDATE: withData<M.OptKnightInfoSC>('LEVEL_UPDATE'),
    LAYER_UPDATE: withData<M.OptKnightInfoSC>('LAYER_UPDATE'),
    AWAKE_SUCC: withData<M.OptKnightInfoSC>('AWAKE_SUCC'),
    POWER_PASS_SUCC: withData<M.OptKnightInfoSC>('POWER_PASS_SUCC'),
    POWER_PASS_NO: withData<M.OptKnightInfoSC>('POWER_PASS_NO'),
    ATTR_UPDATE: withData<HeroAttrs>('ATTR_UPDATE'),
    /** The handbook's reward was claimed. */
    HB_REW_GETED: withData<M.FirstRoleRewardSC>('HB_REW_GETED'),
    KNIGHT_RESET: withData<M.ResetKnightSC>('KNIGHT_RESET'),
    KNIGHT_MAX_LEVEL_PREVIEW: 'KNIGHT_MAX_LEVEL_PREVIEW',
    /** The server changed a hero unasked. */
    KNIGHT_INFO_UPDATE: withData<{ roleUId: string }>('KNIGHT_INFO_UPDATE'),
  },

  /** Fired on `KnightSkillLogic`. */
  KNIGHT_SKILL_EVENT: {
    UPDATE_SKILL_LIST: withData<M.RoleSkillInfoSC>('UPDATE_SKILL_LIST'),
    UPDATE_SKILL_STUDY_SUCC: withData<M.SkillDataSC>('UPDATE_SKILL_STUDY_SUCC'),
    UPDATE_SKILL_LEVEL: withData<M.SkillDataSC>('UPDATE_SKILL_LEVEL'),
    UPDATE_SKILL_MASTERY: withData<M.SkillDataSC>('UPDATE_SKILL_MASTERY'),
    UPDATE_SKILL_LAYER: withData<SkillLayerChange>('UPDATE_SKILL_LAYER'),
    /** An item has shortened a break. */
    UPDATE_BREAK_TIME: withData<{ roleUId: string; skill: M.SkillInfo }>('UPDATE_BREAK_TIME'),
    USE_TREE_SKILL: withData<TreeSkillChange>('USE_TREE_SKILL'),
    UNLOCK_TREE_GRID: withData<M.UnlockGrideSC>('UNLOCK_TREE_GRID'),
    GOT_TREE: withData<M.GotSkillTreeSC>('GOT_TREE'),
    SKILL_STATE_CHANGE: withData<{ roleUId: string; skillId: number }>('SKILL_STATE_CHANGE'),
  },

  /** Fired on `KnightEquipLogic`. */
  KNIGHT_EQUIP_EVENT: {
    UPDATE_EQUIP_LIST: withData<M.EquipInfoSC>('UPDATE_EQUIP_LIST'),
    PUT_ON_EQUIP: withData<M.PutOnEquipSC>('PUT_ON_EQUIP'),
    TAKE_OFF_EQUIP: withData<M.TackOffEquipSC>('TAKE_OFF_EQUIP'),
    RESONATE_UPDATE: withData<M.ResonateUpdateSC>('RESONAME_UPDATE'),
    UPSTAR_SUCCESS_UPDATE: withData<M.UpStarEquipSC>('UPSTAR_SUCCESS_UPDATE'),
    /** A star-up left the star as it was. */
    UPSTAR_SUCCESS_RISING: withData<M.UpStarEquipSC>('UPSTAR_SUCCESS_RISING'),
    UPDATE_STRENG_SUCCESS: withData<M.StrengthEquipSC>('UPDATE_STRENG_SUCCESS'),
    UPDATE_STRENG_EVOLEQUIP: withData<M.EvolEquipSC>('UPDATE_STRENG_EVOLEQUIP'),
    BAG_UPDATE_STRENG_EVOLEQUIP: withData<M.EvolEquipSC>('BAG_UPDATE_STRENG_EVOLEQUIP'),
  },

  /** Fired on `KnightSoulJadeLogic`. */
  KNIGHT_SOUL_JADE_EVENT: {
    DRESS_ON: 'DRESS_ON',
    EXCHANGE: 'EXCHANGE',
    DRESS_OFF: 'DRESS_OFF',
    UP_LEVEL: 'UP_LEVEL',
    SMELT: 'SMELT',
    RESET_BAG: 'RESET_BAG',
    RESET_DRESS: 'RESET_DRESS',
  },

  /** Fired on `KnightMeridiansLogic`. */
  KNIGHT_MERIDIANS_EVENT: {
    MERIDIANS_INFO: 'MERIDIANS_INFO',
    ACUPOINT_ACTIVE: withData<M.ActiveAcupointSC>('ACUPOINT_ACTIVE'),
    SYNC_PRACTICE: withData<M.MeridiansSC | M.PracticeSC>('SYNC_PRACTICE'),
    OPEN_PRATICE: withData<M.PracticeSC>('OPEN_PRATICE'),
    GET_MAXVP: withData<M.PracticeSC>('GET_MAXVP'),
    REVERSE_MERIDIANS: withData<M.RebuildMridiansSC>('REVERSE_MERIDIANS'),
    USE_MEDICINE: withData<M.UseMedicineSC>('USE_MEDICINE'),
    SET_MERIDIANS_DIR: withData<M.SelMeridianDirSC>('SET_MERIDIANS_DIR'),
    NEW_MERIDIANS: withData<M.NewMeridiansSC>('NEW_MERIDIANS'),
    PRACTICE_ROLE_INFO: 'PRACTICE_ROLE_INFO',
  },

  /** Fired on `KnightFetterLogic`. */
  FETTER_EVENT: {
    GET_FETTER_LIST: withData<M.RoleFetterListSC>('GET_FETTER_LIST'),
    ACTIVE_FETTER: withData<M.RoleFetterActivitySC>('ACTIVE_FETTER'),
    /** By hero, the last entry of the push. */
    UPDATE_FETTER_INFO: withData<Record<string, M.UpdateFetterInfo>>('UPDATE_FETTER_INFO'),
    RED_DOT_CHANGE: withData<{ roleUId: string }>('RED_DOT_CHANGE'),
  },

  /** Fired on `KnightFormationLogic`. */
  FORMATION_EVENT: { BATTLE_FORMATION_UPDATE: 'BATTLE_FORMATION_UPDATE' },
} as const;
