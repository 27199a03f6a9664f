/*
 * Supplies the character screens with texts, numbers and skill buttons taken from the world tables
 * and the player's data. Most of it is stateless lookup: an npc id leads to its row, and that row
 * leads to the favour track, the moral bonus or the skills. Nothing is cached here, so each call
 * reflects the current player data.
 */
import { mmodule, mtrace } from '#src/framework';
import type { WorldSkillBtnGui } from '#src/gen/gui/World';
import { GameCfg, type Row } from '#src/game/config/GameCfg';
import { ITEM_ID } from '#src/game/config/ItemId';
import { type ItemNum, toItemNums } from '#src/game/config/ItemNum';
import { ModuleName } from '#src/game/config/ModuleName';
import { FactionCfg } from '#src/game/features/profile/FactionCfg';
import { KnightSkillCfg } from '#src/game/features/skill/KnightSkillCfg';
import { WorldCfg } from '#src/game/features/world/WorldCfg';
import { WorldLogic } from '#src/game/features/world/WorldLogic';
import { muser } from '#src/game/player/UserData';
import { mroleUtil } from '#src/game/widgets/heroes/RoleUtil';
import { mitemUtil } from '#src/game/widgets/items/ItemUtil';
import { moralBonus } from '../favour';

/** In a character's list of skills, the ultimate is the second. */
const ULTIMATE = 1;

/**
 * The row is asserted, not checked. favourTrack and moralBonusFor read its fields at once, so the
 * id must exist in the table.
 */
export const npcRow = (npcId: number): Row<'world_npc'> => WorldCfg.getWorldNpcCfg(npcId)!;
export const npcName = (npcId: number): string => WorldCfg.getNpcRoleInfoByNpcId(npcId)?.RoleName ?? '';
export const levelName = (level: number): string => WorldCfg.getNpcIntimacyLevelName(level) ?? '';
/**
 * An id of 0 or one that is not numeric gives an empty text without a lookup.
 */
export const worldText = (id: number | string): string => (Number(id) && WorldCfg.getWorldTextCfg(id)?.Text) || '';

/** Of today's gift exchanges. */
export function exchangesLeft(npcId: number): number {
  const world = WorldLogic.instance;
  // A character without data counts as having no exchanges. The floor matters if the allowance is
  // below the count: 3 allowed and 5 made gives 0, not -2.
  return Math.max(0, world.npcGivingCfg.giving - (world.getNpcDataByNpcId(npcId)?.exchangeNum ?? 0));
}

/** The character's favour levels, rising. */
export const favourTrack = (npcId: number): readonly Row<'world_intimacy'>[] =>
  WorldCfg.getWorldIntimacyCfg(npcRow(npcId).IntimacyId) ?? [];

/** What the player's moral value adds to the favour of a gift, in percent. */
export function moralBonusFor(npcId: number): number {
  const moral = muser.myData.getPlayerAttrByItemId(ITEM_ID.MORAL) ?? 0;
  return moralBonus(FactionCfg.getJustvalGainList(), moral, npcRow(npcId).Justval);
}

/** What a gift box holds; nothing for the id 0. */
export const boxItems = (rewardId: number): ItemNum[] =>
  rewardId ? toItemNums(GameCfg.getCfgByNameAndKey('reward_world', 'RewardID', rewardId)?.RewardList1 ?? []) : [];

/** Buttons beyond the character's skills are hidden. */
export function drawNpcSkills({ NpcID, Skill }: Row<'world_npc'>, buttons: readonly WorldSkillBtnGui[]): void {
  buttons.forEach((button, i) => {
    const skillId = Skill[i];
    // Set for both cases, so a button hidden for one character shows again for the next that has a
    // skill there.
    button.visible = !!skillId;
    if (!skillId) return;
    // Set before the row is checked, so the preview opens even for a skill whose icons stay hidden
    // below.
    button.setClick(() => mmodule.showGuiModule(ModuleName.PropSkillPreviewModule, { skillId, emptyClose: true }));
    const skill = KnightSkillCfg.getSkillCfg(skillId);
    button.m_iconSkill.visible = button.m_iconFlag.visible = !!skill?.LayerRuleID;
    if (!skill?.LayerRuleID) return mtrace.error(`------>>>侠客NPC配置表异常 npcId == ${NpcID},技能id == ${skillId}`);
    mroleUtil.setSkillTypeIcon(button.m_iconFlag, skill, i === ULTIMATE);
    mitemUtil.setSkillIcon(skillId, button.m_iconSkill.m_icon);
  });
}
