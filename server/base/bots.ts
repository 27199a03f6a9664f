// Who the bots are. Their heroes, looks and guilds come from the `bot` and `world` hooks of those files.
import { ITEM_ID } from '#src/game/config/ItemId';
import { HOUR } from '../core/calendar';
import type { Feature } from '../core/Feature';
import { tables } from '../core/Tables';
import { character, roadEnd, setLevel, setRoadNode } from './character';
import { setAmount } from './wallet';

/**
 * Split at whitespace, so no name may contain any. A bot takes the name at its own index, so the
 * list must be at least as long as the bots'.
 */
const NAMES = `唐小满 借伞不还 一碗阳春面 檐下听雨人 柳三更 半斤桂花酿 慢走不送 何处不打尖 陆拾遗 门前扫雪
  温一壶月色 赊账的老周 白菜炖豆腐 宋晚舟 刚到 桥头等人 叶知秋凉 少放辣 提灯找猫 程不急
  瓦上三寸霜 明日再练 许一程 两袖都是风 路过添双筷 顾小炭 不会轻功 蓑衣未干 纪南星 专修屋顶
  二两闲心 苏半夏 剑在当铺 早睡的夜猫 江上数船 梅子还青 姜还是小的 走错山门 闻人迟 一文钱英雄
  晒被子的人 尹十七 茶凉再续 只带了干粮 风大听不清 祝平安 马比我累 隔壁桌的 夏有蝉 再来一碗
  三步一歇 罗小锣 看热闹的 鞋底很薄 余半页 替人排队 田七七 今日宜出门 头回下山 阿豆`.split(/\s+/);

const SIGNS = [
  '欠的都记着，慢慢还。',
  '打不过就请吃饭。',
  '人在江湖，伞在家里。',
  '白天赶路，晚上数钱，都不多。',
  '有事留言，我在修屋顶。',
  '输了别走，再喝一碗。',
  '',
];

const [TOP_LEVEL, LOWEST_LEVEL] = [56, 6];

export const feature: Feature = {
  bot(bot) {
    const { random, game } = bot;
    const place = game.bots.indexOf(bot);
    // Falls evenly from 56 for the first bot to 6 for the last; the division needs at least two
    // bots.
    const level = Math.round(TOP_LEVEL - ((TOP_LEVEL - LOWEST_LEVEL) * place) / (game.bots.length - 1));
    Object.assign(bot.data, { name: NAMES[place], lastLogin: game.clock.now() - random.int(1, 50) * HOUR });
    Object.assign(character.of(bot), { sign: random.pick(SIGNS), title: Math.floor(level / 12), gotOpeningReward: 1 });
    setLevel(bot, level);
    const { ExpNum } = tables.row('faction_upgrade', 'Level', level);
    // From 10 to 80 percent of what the next level costs, so never enough to reach it: place 10
    // gives 1 + 2, thus 30 percent.
    setAmount(bot, ITEM_ID.POPULARITY, Math.floor((ExpNum * (1 + (place % 8))) / 10));
    setRoadNode(bot, Math.min(roadEnd(), Math.floor(level / 2.4) + random.int(1, 2)));
    // Places 1, 4, 7 and so on go below zero, which makes those bots evil.
    setAmount(bot, ITEM_ID.MORAL, (place % 3 === 1 ? -1 : 1) * random.int(3 * level, 6 * level));
  },
};
