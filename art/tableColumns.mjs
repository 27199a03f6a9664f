// What the columns of the config tables name; the build fails on a name that nobody makes. A cell of Latin names
// ("Badge_1", "Tab_1,Tab_2") names pictures or components of a package, unless its column is listed here.

export const sounds = ['sound_config.FileName'];

/** Bundle and path of the figure, with {} for the cell's first name; the cell's other names are its animations. */
export const figures = {
  'buffdisplay.AddContinueUI': 'EffectAni/{}/{}',
  'buffdisplay.AddEffect': 'EffectAni/{}/{}',
  'buffdisplay.TriggerEffect': 'EffectAni/{}/{}',
  'maze_travel.AffairTypeIcon': 'Travel/spine/{}/{}',
  'personal_surface.SurfacePic': 'Common/Ani/pet/{}',
  'roledisplay.RoleAni': 'RoleAni/{}/{}',
  'skill_main.AttackEffect': 'EffectAni/{}/{}',
  'skill_main.HitEffect': 'EffectAni/{}/{}',
  'world_task.TaskIcon': 'RoleAni/{}/{}',
};

/** The same, for cells that list several figures. */
export const figureLists = { 'globalid.Value': 'Comics/ani/{}' };

/** Names of screens, tables and settings. */
export const other = [
  'activity_limit.ChildActivity',
  'beforehand.TitleIcon',
  'cross_serveractivity.RankReward',
  'functionguide.Panel',
  'guide_pos.Module',
  'guide_pos.Panel',
  'guide_pos.layer',
  'herochallenge_global.BossChallenge',
  'herochallenge_text.Text',
  'interface_contrast.Module',
  'monster_menu.Name',
  'red_packet_base.PacketParam',
  'reward_menu.Name',
  'role_genius_pos.Skill',
  'scene_function.Module',
  'scene_function.Panel',
  'scene_function.TaskModule',
  'scene_function.layer',
  'shop_refresh_base.PacketParam',
  'shoponsale_total.SheetName',
  'singledout_unlock.Name',
  'skill_main.FightRule',
  'special_shield.Module',
  'starchallenge_global.Name',
  'strategy_total.SurfaceName',
  'swordfight_task.Counter',
  'task_base.PacketParam',
  'travel.TitlePic',
  'world_boss_base.PacketParam',
];
