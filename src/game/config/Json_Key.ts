import { each, many, mixed, numbers, one, type ParseRule, texts } from './reading/ParseRule';

/** How the rows of each table are read: what is cut into lists, and by what they are found. */
export const Json_Key: Readonly<Record<string, ParseRule>> = {
  // Json_Role
  role: {
    split: [...numbers(',_', 'SkillGatherDes'), ...numbers(',', 'SkillTree'), ...texts(',', 'RoleVoice')],
    map: [one('RoleID'), many('FactionID')],
    filter: [{ key: 'Display', value: [0] }],
  },
  roledisplay: {
    split: [
      ...numbers(
        ',',
        'FightBody',
        'QifuBody',
        'FightCard',
        'HeroChallenge',
        'RolePainting',
        'RoleBack',
        'RoleCard',
        'RoleHalfBody',
        'RoleBody',
        'RoleMeet',
        'RoleAwake',
        'RoleStory',
        'RoleBattleEnd',
        'PeakBody',
      ),
    ],
    map: [one('DisplayID')],
  },
  role_fight_power: { map: [one('PropertyID'), many('ViewType')] },
  role_factions: { split: [...numbers(',', 'RoleIDs')], map: [one('FactionsID'), many('CampID')] },
  rolestory: { map: [one('ID')] },
  role_upgradeexp: {
    split: [...numbers(',_', 'UpgradeExp1', 'UpgradeExp2')],
    map: [one('RoleLevel'), many('ShowLayer')],
  },
  role_upgrade: {
    map: [many('RuleID'), { toMult: [{ rootKey: '_RuleIDLevel', subKey: ['RuleID', 'LevelMax'] }] }],
    sort: [{ key: 'RuleID', property: 'LevelMax', small: true }],
  },
  role_layer: { map: [one('LayerID')], sort: [{ key: 'json', property: 'LayerID', small: true }] },
  role_genius: { map: [one('RoleID')] },
  role_genius_pos: { map: [one('PosID')] },
  role_genius_upgrade: {
    split: [...numbers(',_', 'AddProperty'), ...numbers('_', 'GeniusCondition')],
    map: [many('SkillID'), { toMult: [{ rootKey: '_SkillIdLevel', subKey: ['SkillID', 'SkillLevel'] }] }],
  },
  role_awake: { split: [...numbers(',_', 'ConsumeID')], map: [one('RoleID')] },
  role_promote: {
    split: [...numbers(',_', 'ConsumeID', 'ConsumeSeries')],
    map: [many('RoleID'), { toMult: [{ rootKey: '_RoleIDLayerID', subKey: ['RoleID', 'LayerID'] }] }],
  },
  gather_des: { map: [one('ID')] },
  role_fetter: { split: [...numbers(',_', 'Gain', 'ConditionParam')], map: [many('FetterID')] },
  role_text: { map: [one('ID')] },
  role_positionattribute: { split: [...numbers('_', ...each('PositionAttribute', 7))], map: [one('PositionId')] },
  role_factionsattribute: {
    split: [...numbers('_', 'PositionAttribute1')],
    map: [many('FactionsID'), one('FactionsAttributeID')],
  },
  role_resonance_cost: {
    split: [...numbers('_', 'Cost1', 'Cost2')],
    map: [one('CostID')],
    sort: [{ key: 'json', property: 'ResonanceNumMax', small: true }],
  },

  // Json_Skill
  skill_main: {
    split: [
      ...numbers(',_', 'Cost'),
      ...numbers(',', 'DamageSegment', 'IntervalTime'),
      ...texts(',', 'AttackEffect', 'HitEffect'),
    ],
    map: [one('SkillID')],
  },
  skill_buff: { split: [...numbers(',', 'DisplayID')], map: [one('BuffID')] },
  skill_upgrade: { split: [...numbers('_', 'Property1', 'Property2', 'Mater')], map: [many('RuleID')] },
  skill_learning: { map: [one('ExplainID')] },
  skilllayer: {
    split: [
      ...numbers('_', 'SkillPos'),
      ...texts('|', 'EffectDes', 'UnsenseEffectDes'),
      ...texts(',', 'SymbolValue'),
      ...numbers(',_', 'ItemID', 'ReturnItem', 'ItemSeries'),
      ...numbers('_', 'AddProperty1', 'AddProperty2'),
    ],
    map: [many('LayerRuleID')],
  },
  skill_role: { map: [one('ConfigID')] },
  skill_series: { map: [one('SeriesID')] },
  skill_slot: { map: [one('SlotID'), one('LayerID')] },
  buffdisplay: { split: [...texts(',', 'AddEffect', 'AddContinueUI', 'TriggerEffect')], map: [one('ID')] },
  skill_commoncost: {
    map: [
      {
        toMult: [
          { rootKey: '_Quality', subKey: ['Quality', 'Series'] },
          { rootKey: '_Series', subKey: ['Series', 'Quality'] },
        ],
      },
    ],
  },
  skill_resource: { map: [one('ID')] },
  skill_tree: { split: [...numbers(',', 'PreSkillGrid', 'Position')], map: [many('SkillTreeID'), one('SkillGrid')] },
  skill_tree_text: { map: [one('TextID')] },

  // Json_Equip
  equipment: {
    split: [{ key: 'OriginAttr', char: ',_', number: true, toMap: [{ rootKey: '_OriginAttr', kIdx: 0, vIdx: 2 }] }],
    map: [one('EquipID')],
  },
  equipment_effect: {
    split: [...numbers(',_', 'EffectAttr'), ...numbers(',', 'ActiveParam')],
    map: [many('EffectSuit')],
  },
  equipment_star: {
    split: [
      { key: 'StarAttr', char: ',_', number: true, toMap: [{ rootKey: '_StarAttr', kIdx: 0, vIdx: 2 }] },
      { key: 'Props', char: ',_', number: true, toMap: [{ rootKey: '_Props', kIdx: 0, vIdx: 1 }] },
    ],
    map: [many('EquipLv')],
    multMap: [{ rootName: 'eqStarLvPos', keys: ['EquipLv', 'EquipQuality', 'EquipPosition', 'WeaponType', 'StarLv'] }],
  },
  equipment_strength: {
    split: [{ key: 'StrengthAttr', char: ',_', number: true, toMap: [{ rootKey: '_StrengthAttr', kIdx: 0, vIdx: 2 }] }],
    map: [many('EquipLv')],
    multMap: [
      { rootName: 'eqStrongLvPos', keys: ['EquipLv', 'EquipQuality', 'EquipPosition', 'WeaponType', 'StrongLv'] },
    ],
  },
  equipment_lv: {
    map: [many('EquipLv')],
    multMap: [{ rootName: 'eqLvPosQWType', keys: ['EquipLv', 'EquipPosition', 'EquipQuality'] }],
  },
  equipment_resonate: {
    split: [...numbers(',_', 'ResonateAttr'), ...numbers(',', 'ActivePosition')],
    map: [many('ResonateType'), { toMult: [{ rootKey: '_ResonateType', subKey: ['ResonateType', 'ResonateLV'] }] }],
  },
  equipment_position: { map: [{ toMult: [{ rootKey: '_PosWeaponType', subKey: ['PositionID', 'WeaponType'] }] }] },
  equipment_weapontype: { map: [one('WeaponType')] },
  equipment_evolution: {
    split: [{ key: 'Props', char: ',_', number: true, toMap: [{ rootKey: '_Props', kIdx: 0, vIdx: 1 }] }],
    map: [many('EquipLv')],
  },
  equipment_text: { map: [one('TextType')] },
  equipment_layer: { map: [one('LayerID')] },

  // Json_SoulJade
  exquisite_global: { map: [one('ExquisiteType')] },
  exquisite_config: {
    split: [...numbers(',_', 'ResolveReturn'), ...numbers('_', 'RoleLocation')],
    map: [one('ExquisiteID')],
  },
  exquisite_upgrade: {
    split: [...numbers(',_', 'StrengthAttr', 'StrengthCost', 'ResetRatio')],
    map: [{ toMult: [{ rootKey: '_UpgradeIDStrongLv', subKey: ['UpgradeID', 'StrongLv'] }] }],
  },
  exquisite_resonate: { split: [...numbers(',_', 'ResonateAttr')], map: [one('ResonateID'), many('RoleLocation')] },
  exquisite_suit: {
    split: [...texts(',_', 'EffectAttr')],
    map: [
      one('SuitID'),
      many('RoleLocation'),
      { toMult: [{ rootKey: '_RoleLocationItemQuality', subKey: ['RoleLocation', 'ItemQuality'], mult: true }] },
    ],
  },
  exquisite_position: { map: [one('PositionID')] },
  exquisite_match: { split: [...numbers('_', 'ExquisiteType')], map: [one('RoleLocation')] },
  exquisite_text: { map: [one('TextID')] },

  // Json_Item
  item: { split: [...numbers('_', 'ButtonLabel')], map: [one('ItemID'), many('ItemType')], forEachItem: true },
  item_compose: { split: [...numbers(',_', 'Cost')], map: [one('ItemID')] },
  button_label: { split: [...numbers(',', 'InterfaceID')], map: [one('ButtonID')] },
  itemdesc: { map: [one('ID')] },
  itemsource: { map: [one('ButtonID')] },

  // Json_Mission
  mission: { split: [...numbers(',', 'EnemyConfigID')], map: [one('MissionID')] },
  monster_base: { split: [...numbers(',', 'FightRole')], map: [one('ConfigID')] },
  monster_menu: { map: [one('ID')] },
  monster_challenge: { split: [...numbers(',', 'FightRole', 'BossLocation')], map: [one('ConfigID')] },
  monster_skillbattle: { split: [...numbers(',', 'FightRole', 'BossLocation')], map: [one('ConfigID')] },
  assistant_config: {
    split: [...numbers(',_', ...each('SkillLv', 7), ...each('ExtraProp', 7))],
    map: [one('ConfigID')],
  },

  // Json_Strategy
  strategy_total: { split: [...texts(',', 'Banner', 'Button')], map: [one('LabelID')] },
  strategy_resource: { map: [one('Number')] },
  strategy_lineup: { split: [...numbers(',', 'Lineup')], map: [one('Number')] },
  strategy_qa: { map: [one('Number')] },

  // Json_Achievement
  achieve_main: { split: [...numbers(',_', 'reward')], map: [one('ID'), many('SysType')] },
  achieve_gift: { split: [...numbers(',_', 'item'), ...numbers('_', 'prize')], map: [one('ID'), many('SysType')] },

  // Json_Travel
  travel: {
    split: [...numbers(',', 'Position1'), ...numbers('|,', 'Position2', 'Position3')],
    map: [one('TravelID'), one('NextTravelID'), many('Section'), many('TravelMap')],
  },
  travelsection: { map: [one('ID')] },
  afk_emoji: { map: [one('EmojiID')] },
  afk_event: { map: [one('EventID'), many('EventType')] },
  afk_object: { split: [...numbers(',_', 'RewardID1')], map: [one('SpeItemID')] },
  afk_pet: { map: [one('AfkPetID')] },
  position_group: { map: [one('Position')] },
  quick_afk: { map: [one('TravelID')] },
  afk_reward: { split: [...numbers('_', 'Reward1', 'Reward2', 'Reward3')], map: [one('TravelID')] },
  quickafk_cost: { map: [one('PayOrder')] },
  maze_travel: {
    split: [...numbers(',', 'PreMazeid', 'Position')],
    map: [one('MazeId')],
    multMap: [{ rootName: 'travelMazeIdCfg', keys: ['TravelId', 'MazeId'] }],
  },
  justval_gain: { map: [one('Order')] },
  travel_build: { split: [...numbers(',', 'BuildPos')], map: [one('BuildID')] },
  travel_map: { split: [...numbers(',', 'BuildID'), ...numbers(',_', 'RandomEventPosition')], map: [one('MapID')] },
  monster_maintrip: { split: [...numbers(',', 'FightRole', 'BossLocation')], map: [one('ConfigID')] },
  travel_reward_hero: { map: [one('TravelID')] },
  travel_reward_item: { map: [one('TravelID')] },

  // Json_Affair
  affair_dialogue: {
    split: [...numbers(',', 'RoleID', 'ProgressBar1', 'ProgressBar2', 'ProgressBar3')],
    map: [many('DialogueID'), one('DialogueOrder')],
  },
  affair_dialogue_reward: { map: [one('DialogueID')] },
  affair_dialogue_mission: { split: [...numbers(',', 'MissionID')], map: [many('Order'), many('DialogueID')] },
  affair_base: { map: [one('AffairID')] },
  progressbar_title: { map: [one('TitleID')] },

  // Json_Reward
  reward_base: { split: [...texts(',_', 'RewardList1')], map: [one('RewardID')] },
  reward_roledecompose: { split: [...texts(',_', 'RewardList1')], map: [one('RewardID')] },
  reward_maintrip: { split: [...texts(',_', ...each('RewardList', 4))], map: [one('RewardID')] },
  reward_world: { split: [...texts(',_', 'RewardList1')], map: [one('RewardID')] },
  reward_maze: { split: [...texts(',_', 'RewardList1')], map: [one('RewardID')] },
  reward_infinitytower: { split: [...texts(',_', ...each('RewardList', 4))], map: [one('RewardID')] },
  reward_herochallenge: { split: [...texts(',_', ...each('RewardList', 4))], map: [one('RewardID')] },
  reward_hungup: { split: [...texts(',_', 'RewardList1')], map: [one('RewardID')] },
  reward_treasure: { split: [...numbers(',_', 'RewardList1')], map: [one('RewardID')] },
  reward_menu: { map: [one('ID')] },
  reward_starchallenge: { split: [...texts(',_', ...each('RewardList', 4))], map: [one('RewardID')] },
  reward_singledout: { split: [...texts(',_', ...each('RewardList', 4))], map: [one('RewardID')] },

  // Json_Animation
  cartoon: { map: [one('CartoonID')] },

  // Json_Global
  globalid: { split: [...mixed(',', 'Value')], map: [one('ID')] },
  initialize_gm: { map: [many('GM')] },
  interface_contrast: { map: [one('ID')] },
  sound_config: { map: [one('SoundID')] },

  // Json_Meridians
  meridian_main: {
    split: [...numbers('_', 'RebuildCost'), ...numbers(',', 'MeridianAcupoint', 'MeridianAttr')],
    map: [one('MeridianID')],
  },
  meridian_role: { split: [...numbers(',', 'MeridianList')], map: [one('ConfigID')] },
  meridian_acupoint: {
    split: [...numbers('_', 'Cost_product'), ...numbers(',_', 'AddProperty')],
    map: [one('MeridianAcupoint')],
  },
  meridianacupoint_cultivate: { map: [many('MeridianAcupoint_Cultivate')] },
  meridian_attr: { split: [...numbers(',_', 'AddProperty')], map: [one('MeridianAttrID'), many('MeridianId')] },
  meridian_skill: { map: [one('MeridianSkill'), many('MeridianId')] },

  // Json_World
  world_map: {
    split: [
      ...numbers(',', 'Position', 'UnlockParam', 'Build', 'MazePos1', 'MazePos2', 'RandomBuild', 'NPCOptionID'),
      ...numbers('|,', 'MazePosInArea'),
    ],
    map: [one('MapID')],
    key2Map: [
      { fromKey: 'Build', toKey: 'MapID', toName: 'build2Map', fromVIsArray: true },
      { fromKey: 'RandomBuild', toKey: 'MapID', toName: 'build2Map', fromVIsArray: true },
    ],
    sort: [{ key: 'json', property: 'Priority' }],
  },
  world_build: {
    split: [
      ...numbers(',', 'Position'),
      ...numbers('_', 'UnlockParam'),
      ...numbers(',', 'Room'),
      ...numbers(',_', 'Attribute', 'ComprehendRate'),
    ],
    map: [one('BuildID')],
    key2Map: [{ fromKey: 'Room', toKey: 'BuildID', toName: 'grid2Build', fromVIsArray: true }],
  },
  world_room: {
    split: [...numbers(',', 'RoomNum', 'Position', 'UnlockParam', 'OptionID')],
    map: [one('RoomID')],
    key2Map: [{ fromKey: 'OptionID', toKey: 'RoomID', toName: 'opt2Grid', fromVIsArray: true }],
  },
  world_option: {
    split: [...numbers(',', 'JumpRoom', 'OptionRefresh', 'OptionRemove', 'RefreshValue')],
    map: [one('OptionID'), many('RoomID'), many('AffairID')],
    key2Map: [{ fromKey: 'AffairID', toKey: 'OptionID', toName: 'affair2Opt', notCheck: true }],
  },
  world_task: {
    split: [...numbers(',', 'TaskAffair', 'TaskIconOffset')],
    map: [one('TaskID')],
    key2Map: [{ fromKey: 'TaskAffair', toKey: 'TaskID', toName: 'affair2Task', fromVIsArray: true }],
  },
  world_text: { map: [one('ID')] },
  maze_advance: { map: [one('MazeID')], key2Map: [{ fromKey: 'MazeID', toValue: true, toName: 'highMaze' }] },
  monster_world: { split: [...numbers(',', 'FightRole', 'BossLocation')], map: [one('ConfigID')] },
  world_npc: {
    split: [
      ...numbers(',', 'Skill'),
      ...texts(',', 'OptionId'),
      ...numbers(',', 'Favor', 'ExchangeGiftShow', 'Exchange', 'ExchangeGift'),
      ...numbers(',_', 'UnlockParam'),
    ],
    map: [one('NpcID')],
  },
  world_intimacy: {
    split: [...numbers(',', 'DialogId')],
    map: [many('IntimacyId')],
    multMap: [{ rootName: 'IntimacyIdLevel', keys: ['IntimacyId', 'IntimacyLevel'] }],
  },
  world_intimacylevel: { map: [one('IntimacyLevel')] },
  world_npcoption: { split: [...numbers(',', 'OptionValue'), ...numbers(',_', 'UnlockParam')], map: [one('OptionId')] },
  world_npcconsultId: { split: [...numbers(',', 'RewardShow')], map: [many('ConsultId')] },
  world_resource: { map: [one('ID')] },
  monster_npc_challenge: { split: [...numbers(',', 'FightRole', 'BossLocation')], map: [one('ConfigID')] },

  // Json_WorldMaze
  maze: { split: [...numbers(',', 'MazePosition', 'RewardPreview')], map: [one('MazeID')] },
  maze_room: {
    split: [
      ...numbers(',', 'RoomNum'),
      ...numbers(',_', 'LineType'),
      ...numbers(',', 'Position'),
      ...numbers('_', 'OptionID'),
    ],
    map: [one('RoomID'), many('MazeID')],
  },
  maze_option: { map: [one('OptionID')] },
  room_sign: { map: [one('SignID')] },
  maze_normal: { map: [one('MazeID')] },
  room_picture: { map: [one('RoomPicID')] },
  maze_text: { map: [one('ID')] },
  maze_randbuild: {
    split: [...numbers(',', 'RewardPreview')],
    map: [many('MazeID'), { toMult: [{ rootKey: '_Difficulty', subKey: ['MazeID', 'Difficulty'] }] }],
    key2Map: [{ fromKey: 'MazeID', toValue: true, toName: 'randMaze' }],
  },
  monster_maze: { split: [...numbers(',', 'FightRole', 'BossLocation')], map: [one('ConfigID')] },

  // Json_ResInstance
  resource_mission: { map: [one('MissionID')] },
  resource_missionaffair: { map: [one('AffairID'), many('MissionID')] },

  // Json_Recruit
  summon_base: { split: [...numbers(',_', 'Cast')], map: [one('SummonType')] },
  jianghu_pool: { split: [...numbers('_', 'Reward')], map: [many('Type')] },
  select_pool: { map: [one('SelectID')] },
  summon_show: { split: [...numbers('_', 'Reward')], map: [many('SummonType')] },
  european_show: { map: [many('SummonType')] },
  summon_wish: { split: [...numbers(',', 'CampList')], map: [one('Camp')] },
  summon_pool: { map: [many('SummonType')] },
  summon_scoreexchange: { split: [...numbers('_', 'CostScore', 'SummonReward')], map: [many('SummonType')] },
  summon_pool_advance: { map: [many('SummonType')] },

  // Json_Store
  shop_refresh_base: { map: [one('PacketParam')] },
  shop_type: { split: [...numbers(',', 'Coin', 'TextPara'), ...numbers('_', 'RefreshPrice')], map: [one('ShopType')] },
  shop: { split: [...numbers('_', 'ItemNum')], map: [many('ShopType'), one('ShopID')] },
  autoshop: { map: [one('Item')] },

  // Json_Guide
  guide_pos: {
    split: [...numbers(',_', 'rect', 'Index'), ...numbers(',', 'Pos'), ...texts(',', 'layer')],
    map: [one('NodeID'), many('Panel')],
  },
  scene_function: {
    split: [...texts(',', 'Module', 'layer')],
    map: [one('FunctionID'), many('Panel'), many('Section')],
    filter: [
      { key: 'FunctionPreview', value: [1], include: true, toMap: { key: 'FunctionID' } },
      { key: 'ShowOrder', value: [0] },
    ],
  },
  functionguide: {
    split: [...numbers(',', 'Script'), ...numbers('|', 'UnlockCondition', 'UnlockProgress')],
    map: [one('GuideID'), many('Panel')],
  },
  special_shield: { map: [one('ID')] },

  // Json_Tower
  tower_global: { split: [...numbers(',', 'FactionID', 'OpenDay'), ...numbers('_', 'PayCost')], map: [one('TowerID')] },
  service_reward: { map: [one('TierNumber')] },
  tower_text: { map: [one('TextID')] },
  subtower_progress: { map: [one('TierNumber')] },
  main_tower: {
    split: [...numbers('_', 'OriginalPrice', 'CurrentPrice')],
    map: [one('TierNumber')],
    filter: [
      { key: 'KeyRewardID', value: [0] },
      { key: 'RewardID', value: [0] },
    ],
  },
  subone_tower: { map: [one('TierNumber')], filter: [{ key: 'KeyRewardID', value: [0] }] },
  subtwo_tower: { map: [one('TierNumber')], filter: [{ key: 'KeyRewardID', value: [0] }] },
  subthree_tower: { map: [one('TierNumber')], filter: [{ key: 'KeyRewardID', value: [0] }] },
  subfour_tower: { map: [one('TierNumber')], filter: [{ key: 'KeyRewardID', value: [0] }] },
  monster_tower: { split: [...numbers(',', 'FightRole', 'BossLocation')], map: [one('ConfigID')] },

  // Json_Faction
  faction_upgrade: { map: [one('Level')] },
  title_config: {
    split: [
      ...texts(',', 'TitleResouceGood', 'TitleResouceEvil'),
      ...numbers('_', 'UpgradeCost'),
      ...numbers(',_', 'AttributeAdd'),
      ...numbers('_', 'ResetCost'),
    ],
    map: [one('TitleLevel')],
  },
  title_pre: { split: [...numbers(',', 'TitleLevel')], map: [one('Level')] },

  // Json_Unique
  comprehend_attribute: { map: [one('Id'), one('TargetSkill')] },
  comprehend_item: { split: [...numbers(',', 'Skills'), ...numbers(',_', 'Attribute')], map: [one('Id')] },
  comprehend_skill: { split: [...numbers(',_', 'SkillItem')], map: [one('LibraryID')] },
  comprehend_learning: { map: [one('ExplainID')] },

  // Json_Login
  login_agetips: {},
  login_agreement: { map: [one('Channel')] },
  login_loading: { map: [many('Type')] },

  // Json_Task
  task: { map: [one('TaskID'), many('TaskType')] },
  task_liveness_reward: { map: [one('KeyID'), many('TaskType')] },
  task_completetips: { map: [one('TaskType')] },

  // Json_KnightTrial
  herochallenge_global: {
    split: [...numbers('_', 'PayCost'), ...numbers('|', 'UnlockType', 'UnlockProgress')],
    map: [one('ChallengeID')],
  },
  herochallenge_text: { map: [one('TextID')] },
  herochallenge_boss1: {
    split: [...numbers('|', 'UnlockType', 'UnlockProgress')],
    map: [one('ChallengeNumber')],
    filter: [
      { key: 'RewardID', value: [0] },
      { key: 'ChallengeNumber', value: [0] },
    ],
  },
  herochallenge_boss2: {
    split: [...numbers('|', 'UnlockType', 'UnlockProgress')],
    map: [one('ChallengeNumber')],
    filter: [
      { key: 'RewardID', value: [0] },
      { key: 'ChallengeNumber', value: [0] },
    ],
  },
  herochallenge_boss3: {
    split: [...numbers('|', 'UnlockType', 'UnlockProgress')],
    map: [one('ChallengeNumber')],
    filter: [
      { key: 'RewardID', value: [0] },
      { key: 'ChallengeNumber', value: [0] },
    ],
  },
  herochallenge_boss4: {
    split: [...numbers('|', 'UnlockType', 'UnlockProgress')],
    map: [one('ChallengeNumber')],
    filter: [
      { key: 'RewardID', value: [0] },
      { key: 'ChallengeNumber', value: [0] },
    ],
  },
  herochallenge_boss5: {
    split: [...numbers('|', 'UnlockType', 'UnlockProgress')],
    map: [one('ChallengeNumber')],
    filter: [
      { key: 'RewardID', value: [0] },
      { key: 'ChallengeNumber', value: [0] },
    ],
  },

  // Json_TreasureEquip
  treasure_base: {
    map: [one('TreasureID')],
    key2Map: [{ fromKey: 'ActivateItem', toKey: 'TreasureID', toName: 'frag2Treasure' }],
  },
  treasure_quality: {
    map: [one('TreasureQuality')],
    key2Map: [{ fromKey: 'TreasureQuality', toKey: 'IfAwake', toName: 'awakenQualityMap' }],
  },
  treasure_upgrade: { split: [...numbers(',_', 'Cast')], map: [many('Quality')] },
  treasure_star: { split: [...numbers(',_', 'Cast')], map: [many('Quality')] },
  treasure_awake: { map: [one('Quality')] },
  treasure_att: { split: [...numbers(',_', 'AttList'), ...texts(',', 'AttAddShow')], map: [many('InspireType')] },
  treasure_weapon: { map: [one('WeaponType')] },
  treasure_effect: { split: [...numbers(',_', 'EffectEntryList')], map: [many('EffectID')] },
  treasure_effect_entry: { map: [many('EntryID')] },
  treasure_entry_profit: {
    map: [one('ProfitID')],
    key2Map: [{ fromKey: 'ActiviteTreasureID', toKey: 'ProfitID', toName: 'activateTreasureId2Profit' }],
  },
  treasure_entry_box: { split: [...numbers(',_', 'AffairList')], map: [many('BoxID')] },
  treasure_bulid: { map: [one('BuildID')] },
  treasure_draw_base: {
    split: [...numbers(',', 'TreasureType'), ...texts(',', 'TreasureTypeName'), ...numbers(',_', 'Cast')],
    map: [one('DrawType')],
  },
  treasure_draw_exchange: {
    split: [...numbers('_', 'Cost', 'DrawNumReward'), ...numbers(',_', 'ScoreShow')],
    map: [one('DrawType')],
  },
  treasure_draw_pool: { split: [...numbers('_', 'Reward')], map: [many('TreasureType')] },
  treasure_draw_show: { split: [...numbers('_', 'Reward')], map: [many('DrawType')] },
  treasure_draw_european: { map: [one('ID')] },
  treasure_challenge: { map: [many('TreasureID')] },
  treasure_talent: {
    map: [one('Talent_ID'), many('Talent_Type'), many('Talent_LV')],
    key2Map: [{ fromKey: 'Talent_ID', toKey: 'Talent_Type', toName: 'talentId2Type' }],
  },
  treasure_resonance: { split: [...numbers(',', 'Treasure_List')], map: [one('Resonance_ID')] },
  treasure_gift: {
    split: [...numbers(',_', 'Reward'), ...numbers('_', 'UnlockParam')],
    map: [many('GiftType'), many('GiftID')],
  },
  treasure_draw_gift: { split: [...numbers(',_', 'Reward')], map: [many('GiftType'), many('GiftID')] },
  treasure_item_show: { map: [one('Item')] },

  // JSON_Recharge
  recharge_config: { map: [one('RechargeID')] },

  // JSON_ACTIVITY
  activity_cluborder: { split: [...numbers('_', 'RwardId1', 'RwardId2', 'RwardId3')], map: [one('Order')] },

  // JSON_Business
  firstrecharge_config: { split: [...numbers(',_', ...each('Gift', 6), ...each('EvilGift', 6))], map: [one('FRID')] },
  business_config: {
    split: [...numbers(',', 'Position', 'Priority', 'ShowCoin')],
    map: [{ toMult: [{ rootKey: '_BusinessID', subKey: ['BusinessID', 'Batch'] }] }],
    forEachItem: true,
  },
  accrecharge_config: { split: [...numbers(',_', 'FreeGift', 'ChargedGift')], map: [many('Batch'), many('AccID')] },
  contlogin_config: { split: [...numbers('_', 'Content')], map: [many('Batch'), many('ID')] },
  popup_config: {
    split: [...numbers(',_', 'GiftContent'), ...texts(',', 'Banner')],
    map: [many('Batch'), many('PopupID'), many('TriggerCondition')],
  },
  goldingot_config: {
    split: [...numbers(',_', 'Content1'), ...numbers('_', 'FirstRechargeGift', 'NonFirstRechargeGift')],
    map: [many('Batch')],
  },
  activitytext_config: { map: [one('TextID')] },
  monthly_card: { split: [...numbers(',_', 'Stand', 'Daily')], map: [many('Batch'), many('type')] },
  teachingtask_config: { split: [...numbers(',_', 'Content')], map: [many('UniqueID'), many('Batch')] },
  teaching_task: { split: [...numbers(',_', 'TargetParam')], map: [many('DayID')] },
  teaching_liveness: { map: [many('TaskType')] },
  cycle_gift_config: { split: [...numbers(',_', 'ChargedGift')], map: [many('CycleType'), one('GiftID')] },
  battle_pass: { split: [...numbers(',_', 'BattlePassPreview')], map: [one('BattlePassID')] },
  battlepass_daily: { split: [...numbers(',_', 'NormalReward', 'PayReward')], map: [one('BattlePassLevel')] },
  battlepass_maze: { split: [...numbers(',_', 'NormalReward', 'PayReward')], map: [one('BattlePassLevel')] },
  battlepass_arena: { split: [...numbers(',_', 'NormalReward', 'PayReward')], map: [one('BattlePassLevel')] },
  battlepass_club: { split: [...numbers(',_', 'NormalReward', 'PayReward')], map: [one('BattlePassLevel')] },
  battlepass_text: { map: [one('TextID')] },
  fund_config: {
    split: [...numbers(',_', 'GetGift', 'StandGift'), ...texts(',', 'TypeIcon')],
    map: [many('Type'), many('Batch')],
  },
  privilege_gift: { split: [...numbers(',_', 'FreeGift')], map: [one('PrivilegeID')] },
  festival_gift_config: {
    split: [...numbers(',_', 'ChargedGift')],
    map: [many('Batch'), { toMult: [{ rootKey: '_BusinessIDBatch', subKey: ['BusinessID', 'Batch'], mult: true }] }],
  },
  business_gift: { split: [...numbers(',_', 'DailyGift')], map: [many('BusinessID')] },
  shoponsale_total: { split: [...texts(',', 'Banner', 'Button')], map: [many('ShopType')] },
  dailygift_config: { split: [...texts(',_', 'ChargedGift')], map: [many('Batch')] },
  dailycharge_config: { split: [...numbers(',_', 'Content')], map: [many('Batch'), one('ID')] },

  // JSON_Arena
  arena_rank: {
    split: [...numbers(',_', 'WinScore', 'FailureScore')],
    map: [one('RankID')],
    key2Map: [{ fromKey: 'RankID', toKey: 'RankScore', toName: '_rankId2score' }],
  },
  robot_cfg: { map: [one('RobotID')] },
  arena_text: { map: [one('TextID')] },
  arena_price: { map: [one('PriceID')] },

  // JSON_Mail
  mail: { split: [...numbers(',_', 'Item')], map: [one('MailID')] },

  // JSON_Junto
  club_upgrade: { map: [one('Level')] },
  club_badge: { map: [one('Id')] },
  club_post: { split: [...numbers(',', 'Authority')], map: [one('Id')] },
  club_authority: { map: [one('AuthorityId')] },
  clubcoffers_upgrade: { map: [one('Level')] },
  clubstore_upgrade: { split: [...numbers(',', 'Commodity')], map: [one('Level')] },
  club_build: { map: [one('BuildId')] },
  club_text: { map: [many('Type'), one('TextId')] },
  task_base: { map: [one('PacketParam')] },
  task_info: {
    split: [...numbers(',_', 'RoleLocation', 'RoleFaction', 'RoleLayerID', 'RewardItem')],
    map: [one('TaskID')],
  },
  task_guild_list: { split: [...numbers(',', 'PrivilegeID')], map: [one('GuildListlev'), many('TaskType')] },
  task_personal_list: {
    split: [...numbers(',', 'PrivilegeID'), ...numbers('_', 'UpgradeNum')],
    map: [one('PersonalListlev')],
  },
  task_level_privilege: { map: [one('PrivilegeID')] },
  task_assist_reward: { map: [one('LayerID')] },
  club_log: { map: [one('LogId')] },
  red_packet_base: { map: [one('PacketParam')] },
  red_packet_quota: { map: [one('RichLv')] },

  // JSON_Chat
  system_message: { map: [one('MessageID')] },
  share_message: { map: [one('ShareID')] },

  // JSON_AccompanyGift
  beforehand: {
    split: [...numbers(',', 'ActiveOption'), ...texts(',', 'SelectIcon'), ...numbers(',', 'RoleShow', 'RewardId')],
    map: [one('OptionID')],
  },

  // JSON_WorldBoss
  world_boss_base: { map: [one('PacketParam')] },
  world_boss: { map: [one('ActivityID')] },
  world_boss_difficulty: { split: [...numbers(',_', 'RewardShow')], map: [many('BossID')] },
  world_boss_rank_reward: {
    map: [
      one('WorldRewardID'),
      { toMult: [{ rootKey: '_BossIDRewardType', subKey: ['BossID', 'RewardType'], mult: true }] },
    ],
  },

  // JSON_ActivityLimit
  activity_limit: {
    split: [...numbers(',_', 'SignReward'), ...texts('-', 'SignTime', 'PreTime', 'OpenTime')],
    map: [one('ActivityID')],
  },
  activity_boxbatch: { map: [one('BatchID')] },
  activity_limittext: { map: [one('TextId')] },
  activity_banquet: { split: [...texts('-', 'PreTime', 'OpenTime')], map: [one('ActivityID')] },
  activity_box: { split: [...texts('-', 'RewardId')], map: [one('BoxID')] },

  // JSON_OpenSpurt
  ranksprint: { map: [one('SprintID')] },
  ranksprint_reward: { split: [...numbers(',_', 'Reward'), ...numbers(',', 'RankingRange')], map: [many('SprintID')] },
  ranksprint_rate_reward: {
    split: [...numbers(',_', 'Reward'), ...numbers(',', 'RankingRange')],
    map: [many('SprintID')],
  },
  ranksprint_rate_desc: { map: [one('SprintID')] },

  // Json_MysteryCelebration
  celebration_jackpot: { split: [...numbers(',_', 'JackpotLibrary')], map: [many('JackpotType')] },
  jackpot_prob: { split: [...numbers(',_', 'JackpotItem')], map: [many('JackpotID')] },
  activity_conversion: { split: [...numbers(',_', 'ConversionItem', 'ConversionCost')], map: [one('ConversionID')] },
  activity_gift: { split: [...numbers(',_', 'ChargedGift')], map: [many('ActivityID')] },
  activity_text: { map: [one('TextID')] },

  // JSON_SpecificSet
  personal_head: { split: [...numbers(',_', 'RepeatConversion')], map: [one('HeadID')] },
  personal_headframe: { split: [...numbers(',_', 'HeadFrameGain', 'RepeatConversion')], map: [one('HeadFrameID')] },
  personal_salutation: { split: [...numbers(',_', 'TitleGain', 'RepeatConversion')], map: [one('SalutationID')] },
  personal_chatbubble: {
    split: [...numbers(',_', 'BubbleGain'), ...texts(',', 'BubblePic'), ...numbers(',_', 'RepeatConversion')],
    map: [one('BubbleID')],
  },
  personal_surface: {
    split: [...numbers(',_', 'SurfaceGain'), ...texts(',', 'SurfacePic'), ...numbers(',_', 'RepeatConversion')],
    map: [one('SurfaceID')],
  },

  // Json_Auction
  auction_base: { split: [...texts('|', 'Dec')], map: [one('ActivityID')] },

  // Json_Welfare
  welfare_total: { split: [...texts(',', 'Banner', 'Button')], map: [one('ActivityID')] },
  continuoustopup_config: { split: [...numbers(',_', 'Award1')], map: [many('Lv'), many('ID')] },
  daily_overcharge: { split: [...numbers(',_', 'ItemNum')], map: [one('ID')] },

  // Json_Rank
  ranklist: { map: [one('RankID'), { key: 'RankType', mult: true, filter: [{ key: 'Open', exclude: [0] }] }] },
  rank_rate_reward: { map: [many('RankID'), one('RateID')] },
  rank_rate_desc: { map: [one('RankID')] },

  // Json_CrossServer
  cross_serveractivity: {
    split: [
      ...numbers(',', 'UnlockFunctionID'),
      ...numbers(',_', 'UnlockReward'),
      ...numbers('_', 'HandInCost', 'YuanBaoCost'),
    ],
    map: [one('Id')],
  },
  cross_serverunlock: { map: [one('Id')] },
  crossrank1: { split: [...numbers(',_', 'RwardId')], map: [one('Order')] },
  crossrank2: { split: [...numbers(',_', 'RwardId')], map: [one('Order')] },
  handin_show: { split: [...numbers('_', 'Reward')], map: [many('HandInReward')] },

  // Json_MainScenePosition
  scene_position: { map: [one('PositionID'), many('Menu')] },
  scene_entrance: {
    split: [...numbers('|', 'UnlockType', 'UnlockProgress')],
    map: [one('EntranceID'), many('PositionID')],
  },

  // Json_VipUpgrade
  vip_upgrade: {
    split: [...numbers(',_', 'LevelGift', 'GiftCost'), ...numbers(',', 'PrivilegeAll', 'PrivilegeID')],
    map: [one('Level')],
  },
  vip_privilege: { map: [one('PrivilegeID')] },
  vip_privilege_function: { map: [one('FunctionID')] },
  vip_text: { map: [many('TextID')] },

  // Json_CloudSpace
  singledout_constant: { split: [...mixed(',_', 'Value')], map: [one('Id')] },
  singledout_unlock: { map: [one('Name')] },
  singledout_mode: {
    split: [
      ...numbers(',_', 'Axis1'),
      ...numbers('_', 'Axis2'),
      ...numbers(',', 'Floor'),
      ...numbers('|,_', 'LowerAxis1'),
      ...numbers(',_', 'LowerAxis2'),
    ],
    map: [one('ModeId')],
  },
  singledout_floor: {
    split: [...mixed(',_', 'RaidsReward'), ...mixed('|', 'UnlockType', 'UnlockProgress')],
    map: [one('Floor')],
  },
  singledout_mission: { map: [one('Id')] },
  singledout_affair: { map: [one('Id')] },
  singledout_reward: { split: [...numbers(',_', 'TaskReward')], map: [one('TaskID')] },
  singledout_shop: { split: [...numbers('_', 'ItemNum')], map: [one('ShopID')] },
  singledout_turntable: { split: [...numbers('_', 'Item')], map: [one('ID')] },
  singledout_text: { map: [one('ID')] },
  singledout_resource: { map: [one('ResourceID')] },
  monster_singledout: { split: [...numbers(',', 'FightRole', 'BossLocation')], map: [one('ConfigID')] },

  // Json_Wuji
  starchallenge_global: { map: [one('Name')] },
  starchallenge_chapters: {
    split: [
      ...numbers(',', 'LevelID'),
      ...numbers('|', 'UnlockType', 'UnlockProgress'),
      ...numbers(',', 'ProgressRewards', 'UnlockStars'),
    ],
    map: [one('ChapterID')],
  },
  starchallenge_text: { map: [one('TextID')] },
  starchallenge_level: { split: [...numbers(',', 'Target')], map: [one('LevelID')] },
  starchallenge_limit: { split: [...numbers(',', 'TargetLimit', 'NumLimit')], map: [one('LimitID')] },
  monster_starchallenge: { split: [...numbers(',', 'FightRole', 'BossLocation')], map: [one('ConfigID')] },
  starchallenge_box: { split: [...numbers(',', 'StarRange', 'RandomBox')], map: [one('ScopeID')] },

  // Json_Peak
  peak_group: { map: [one('Group')] },
  peak_constant: { map: [one('Id')] },
  peak_advance: { map: [one('AdvancedStage')] },

  // Json_Sword
  swordfight_group: {
    split: [...numbers(',_', 'ItemID2'), ...numbers('_', 'ApplyCost', 'MatchCost'), ...numbers('|', 'UnlockProgress')],
    map: [one('GroupID')],
  },
  swordfight_rankreward: { split: [...numbers(',_', 'RewardItem')], map: [many('GroupID')] },
  swordfight_task: { map: [many('TaskType')] },
  swordfight_attendance: { map: [one('TaskType')] },
  swordfight_text: { map: [one('TextID')] },

  // Json_RewardUI
  rewardui_type: { map: [one('ID')] },
};
