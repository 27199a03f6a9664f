// How players are called: what others bear, and what the house suggests.
import { NAME_LIMIT } from '#src/game/config/SharedConst';
import type { Player } from '../core/Player';
import { nameFault } from '../core/names';

/** Together these make thousands of names of three to five letters. */
const FIRST = `阿 小 老 半 迟 大 闲 懒 醉 笑 三更 五更 半两 三文 迎客 送客 檐下 门前 桥头 渡口 山腰 巷尾 井边
灶边 窗外 树下 煮酒 听雨 借伞 打烊 赊账 晒书 补锅 磨刀 挑灯 扫雪 踏月 卧雪 看云 等船 数星 问路
敲钟 烤薯 腌菜 修桥 放鸢 钓月 熬粥 抄经 南来 北往 隔壁 楼上 不急 慢走 路过 晚归 早起 忘带 顺手
改日`.split(/\s+/);
const LAST = `灯笼 算盘 茶碗 油伞 蓑衣 铜铃 板凳 酒葫芦 剑穗 草鞋 竹笛 斗笠 木梳 砚台 棋子 瓦罐 扁担 门环 风铃
纸鸢 竹篮 蒲扇 木屐 酒旗 火折子 针线包 炊烟 青梅 白茶 桂花 芦苇 石榴 莲蓬 松果 红薯 豆花 萝卜 冬瓜
栗子 麻雀 黄狗 花猫 白鹅 蛐蛐 毛驴 骆驼 泥鳅 燕子 刺猬 田螺 掌勺 船夫 书生 镖师 郎中 樵夫 更夫
说书人 货郎 渔翁 琴师 账房 铁匠 裁缝 画师 剑客 游侠 信使 木匠 厨子 药童 守灯人 摆渡人`.split(/\s+/);
const TRIES = 20;

export const otherNames = (player: Player): string[] =>
  player.game.everyone.filter(one => one !== player).map(({ name }) => name);

/** What speaks against a player's new name, or nothing: the first and every later one. */
export function playerNameFault(player: Player, name: string): string {
  const { MIN, MAX } = NAME_LIMIT;
  if (name.length < MIN || name.length > MAX || /[^\u4e00-\u9fa5]/.test(name)) return `名号要 ${MIN} 到 ${MAX} 个汉字`;
  return nameFault(name, otherNames(player));
}

/** One that is free, if some tries find one. */
export function randomName(player: Player): string {
  const taken = otherNames(player);
  const suggest = () => player.random.pick(FIRST) + player.random.pick(LAST);
  let name = suggest();
  for (let i = 0; i < TRIES && nameFault(name, taken); i++) name = suggest();
  return name;
}
