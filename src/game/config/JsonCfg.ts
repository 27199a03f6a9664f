/** Tables by feature; an accessor fills those of the groups it lists, in this order. */
const names = <const N extends string>(...list: N[]) =>
  Object.fromEntries(list.map(name => [name, name])) as { readonly [K in N]: K };

/**
 * A member equals its own name (Json_Role.role is the text 'role'), so a misspelt member does not
 * compile. Json_Key is keyed by plain strings, though: a table renamed here needs the same change
 * there by hand, or its rule is not found under the new name. The listed order survives because
 * object keys that are not integers keep their insertion order.
 */
export const Json_Role = names(
  'role',
  'roledisplay',
  'role_fight_power',
  'role_factions',
  'rolestory',
  'role_upgradeexp',
  'role_upgrade',
  'role_layer',
  'role_genius',
  'role_genius_pos',
  'role_genius_upgrade',
  'role_awake',
  'role_promote',
  'gather_des',
  'role_fetter',
  'role_text',
  'role_positionattribute',
  'role_factionsattribute',
  'role_resonance_cost',
);
export const Json_Skill = names(
  'skill_main',
  'skill_buff',
  'skill_upgrade',
  'skill_learning',
  'skilllayer',
  'skill_role',
  'skill_series',
  'skill_slot',
  'buffdisplay',
  'skill_commoncost',
  'skill_resource',
  'skill_tree',
  'skill_tree_text',
);
/**
 * The attribute cells of equipment, equipment_star and equipment_strength also become maps with
 * member 0 as key and member 2 as value, so "5_1_30" gives 5 → 30; Props takes member 1 instead.
 * Key order matters in the nested lookups: eqStarLvPos and eqStrongLvPos go by EquipQuality before
 * EquipPosition, eqLvPosQWType the other way round.
 */
export const Json_Equip = names(
  'equipment',
  'equipment_effect',
  'equipment_star',
  'equipment_strength',
  'equipment_lv',
  'equipment_resonate',
  'equipment_position',
  'equipment_weapontype',
  'equipment_evolution',
  'equipment_text',
  'equipment_layer',
);
export const Json_SoulJade = names(
  'exquisite_global',
  'exquisite_config',
  'exquisite_upgrade',
  'exquisite_resonate',
  'exquisite_suit',
  'exquisite_position',
  'exquisite_match',
  'exquisite_text',
);
export const Json_Item = names('item', 'item_compose', 'button_label', 'itemdesc', 'itemsource');
export const Json_Mission = names(
  'mission',
  'monster_base',
  'monster_menu',
  'monster_challenge',
  'monster_skillbattle',
  'assistant_config',
);
export const Json_Strategy = names('strategy_total', 'strategy_resource', 'strategy_lineup', 'strategy_qa');
export const Json_Achievement = names('achieve_main', 'achieve_gift');
/**
 * justval_gain is also listed in Json_Faction. Both share the one rule that Json_Key files under
 * Json_Travel, so changing it affects both features.
 */
export const Json_Travel = names(
  'travel',
  'travelsection',
  'afk_emoji',
  'afk_event',
  'afk_object',
  'afk_pet',
  'position_group',
  'quick_afk',
  'afk_reward',
  'quickafk_cost',
  'maze_travel',
  'justval_gain',
  'travel_build',
  'travel_map',
  'monster_maintrip',
  'travel_reward_hero',
  'travel_reward_item',
);
export const Json_Affair = names(
  'affair_dialogue',
  'affair_dialogue_reward',
  'affair_dialogue_mission',
  'affair_base',
  'progressbar_title',
);
/**
 * The RewardList columns are read as texts, except in reward_treasure, where they are numbers;
 * toItemNums takes either. reward_singledout is found by RewardID and is not the singledout_reward
 * of Json_CloudSpace, which is found by TaskID.
 */
export const Json_Reward = names(
  'reward_base',
  'reward_roledecompose',
  'reward_maintrip',
  'reward_world',
  'reward_maze',
  'reward_infinitytower',
  'reward_herochallenge',
  'reward_hungup',
  'reward_treasure',
  'reward_menu',
  'reward_starchallenge',
  'reward_singledout',
);
export const Json_Animation = names('cartoon');
export const Json_Global = names('globalid', 'initialize_gm', 'interface_contrast', 'sound_config');
export const Json_Meridians = names(
  'meridian_main',
  'meridian_role',
  'meridian_acupoint',
  'meridianacupoint_cultivate',
  'meridian_attr',
  'meridian_skill',
);
/**
 * The rules of these tables build reverse lookups that lead from an affair to its map: affair2Opt
 * gives the OptionID, opt2Grid the RoomID, grid2Build the BuildID and build2Map the MapID. Both
 * Build and RandomBuild of world_map feed build2Map, so a building named in either column is
 * found.
 */
export const Json_World = names(
  'world_map',
  'world_build',
  'world_room',
  'world_option',
  'world_task',
  'world_text',
  'maze_advance',
  'monster_world',
  'world_npc',
  'world_intimacy',
  'world_intimacylevel',
  'world_npcoption',
  'world_npcconsultId',
  'world_resource',
  'monster_npc_challenge',
);
/**
 * maze_advance and monster_world belong to Json_World as well, and their rules stand in that
 * section of Json_Key.
 */
export const Json_WorldMaze = names(
  'maze',
  'maze_room',
  'maze_option',
  'room_sign',
  'maze_normal',
  'maze_advance',
  'room_picture',
  'maze_text',
  'monster_world',
  'maze_randbuild',
  'monster_maze',
);
export const Json_ResInstance = names('resource_mission', 'resource_missionaffair');
export const Json_Recruit = names(
  'summon_base',
  'jianghu_pool',
  'select_pool',
  'summon_show',
  'european_show',
  'summon_wish',
  'summon_pool',
  'summon_scoreexchange',
  'summon_pool_advance',
);
export const Json_Store = names('shop_refresh_base', 'shop_type', 'shop', 'autoshop');
export const Json_Guide = names('guide_pos', 'scene_function', 'functionguide', 'special_shield');
/**
 * main_tower and the four sub-towers are all found by TierNumber, so a tier identifies a row only
 * within its own table. Only main_tower also filters on RewardID; the others filter on KeyRewardID
 * alone.
 */
export const Json_Tower = names(
  'tower_global',
  'service_reward',
  'tower_text',
  'subtower_progress',
  'main_tower',
  'subone_tower',
  'subtwo_tower',
  'subthree_tower',
  'subfour_tower',
  'monster_tower',
);
export const Json_Faction = names('faction_upgrade', 'justval_gain', 'title_config', 'title_pre');
export const Json_Unique = names('comprehend_attribute', 'comprehend_item', 'comprehend_skill', 'comprehend_learning');
/**
 * login_agetips has an empty rule: no column is cut and no index is asked for.
 */
export const Json_Login = names('login_agetips', 'login_agreement', 'login_loading');
/**
 * Without arguments the result is an empty object, so going through its members does nothing.
 */
export const Json_CommonText = names();
export const Json_Task = names('task', 'task_liveness_reward', 'task_completetips');
/**
 * The five boss tables have identical rules, written out separately; a change meant for all of
 * them must be repeated five times.
 */
export const Json_KnightTrial = names(
  'herochallenge_global',
  'herochallenge_text',
  'herochallenge_boss1',
  'herochallenge_boss2',
  'herochallenge_boss3',
  'herochallenge_boss4',
  'herochallenge_boss5',
);
/**
 * Json_Key spells treasure_bulid the same way, and the two must stay equal.
 */
export const Json_TreasureEquip = names(
  'treasure_base',
  'treasure_quality',
  'treasure_upgrade',
  'treasure_star',
  'treasure_awake',
  'treasure_att',
  'treasure_weapon',
  'treasure_effect',
  'treasure_effect_entry',
  'treasure_entry_profit',
  'treasure_entry_box',
  'treasure_bulid',
  'treasure_draw_base',
  'treasure_draw_exchange',
  'treasure_draw_pool',
  'treasure_draw_show',
  'treasure_draw_european',
  'treasure_challenge',
  'treasure_talent',
  'treasure_resonance',
  'treasure_gift',
  'treasure_draw_gift',
  'treasure_item_show',
);
export const JSON_Recharge = names('recharge_config');
export const JSON_ACTIVITY = names('activity_cluborder');
/**
 * business_config keeps one row for a BusinessID and Batch, while festival_gift_config collects
 * several under the same pair. ChargedGift is cut into texts in dailygift_config but into numbers
 * in cycle_gift_config and festival_gift_config, so strict comparisons between them need a
 * conversion first.
 */
export const JSON_Business = names(
  'firstrecharge_config',
  'business_config',
  'accrecharge_config',
  'contlogin_config',
  'popup_config',
  'goldingot_config',
  'activitytext_config',
  'monthly_card',
  'teachingtask_config',
  'teaching_task',
  'teaching_liveness',
  'cycle_gift_config',
  'battle_pass',
  'battlepass_daily',
  'battlepass_maze',
  'battlepass_arena',
  'battlepass_club',
  'battlepass_text',
  'fund_config',
  'privilege_gift',
  'festival_gift_config',
  'business_gift',
  'shoponsale_total',
  'dailygift_config',
  'dailycharge_config',
);
export const JSON_Arena = names('arena_rank', 'robot_cfg', 'arena_text', 'arena_price');
export const JSON_Mail = names('mail');
export const JSON_Junto = names(
  'club_upgrade',
  'club_badge',
  'club_post',
  'club_authority',
  'clubcoffers_upgrade',
  'clubstore_upgrade',
  'club_build',
  'club_text',
  'task_base',
  'task_info',
  'task_guild_list',
  'task_personal_list',
  'task_level_privilege',
  'task_assist_reward',
  'club_log',
  'red_packet_base',
  'red_packet_quota',
);
export const JSON_Chat = names('system_message', 'share_message');
export const JSON_AccompanyGift = names('beforehand');
export const JSON_WorldBoss = names('world_boss_base', 'world_boss', 'world_boss_difficulty', 'world_boss_rank_reward');
/**
 * SignTime, PreTime and OpenTime are cut at "-" and stay texts, as does RewardId of activity_box.
 */
export const JSON_ActivityLimit = names(
  'activity_limit',
  'activity_boxbatch',
  'activity_limittext',
  'activity_banquet',
  'activity_box',
);
export const JSON_OpenSpurt = names(
  'ranksprint',
  'ranksprint_reward',
  'ranksprint_rate_reward',
  'ranksprint_rate_desc',
);
export const Json_MysteryCelebration = names(
  'celebration_jackpot',
  'jackpot_prob',
  'activity_conversion',
  'activity_gift',
  'activity_text',
);
export const JSON_SpecificSet = names(
  'personal_head',
  'personal_headframe',
  'personal_salutation',
  'personal_chatbubble',
  'personal_surface',
);
export const Json_Auction = names('auction_base');
export const Json_Welfare = names('welfare_total', 'continuoustopup_config', 'daily_overcharge');
/**
 * In ranklist the filter on Open applies only to the index by RankType; the index by RankID has
 * none.
 */
export const Json_Rank = names('ranklist', 'rank_rate_reward', 'rank_rate_desc');
export const Json_CrossServer = names(
  'cross_serveractivity',
  'cross_serverunlock',
  'crossrank1',
  'crossrank2',
  'handin_show',
);
export const Json_MainScenePosition = names('scene_position', 'scene_entrance');
export const Json_VipUpgrade = names('vip_upgrade', 'vip_privilege', 'vip_privilege_function', 'vip_text');
export const Json_CloudSpace = names(
  'singledout_constant',
  'singledout_unlock',
  'singledout_mode',
  'singledout_floor',
  'singledout_mission',
  'singledout_affair',
  'singledout_reward',
  'singledout_shop',
  'singledout_turntable',
  'singledout_text',
  'singledout_resource',
  'monster_singledout',
);
export const Json_Wuji = names(
  'starchallenge_global',
  'starchallenge_chapters',
  'starchallenge_text',
  'starchallenge_level',
  'starchallenge_limit',
  'monster_starchallenge',
  'starchallenge_box',
);
export const Json_Peak = names('peak_group', 'peak_constant', 'peak_advance');
/**
 * TaskType finds several rows in swordfight_task but a single one in swordfight_attendance.
 */
export const Json_Sword = names(
  'swordfight_group',
  'swordfight_rankreward',
  'swordfight_task',
  'swordfight_attendance',
  'swordfight_text',
);
export const Json_RewardUI = names('rewardui_type');
