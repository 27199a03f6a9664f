// Which glyph a name calls for: words in it, the glyphs to choose from, and what the thing is made of. The first match
// wins, so narrow words stand first. A glyph with @ is drawn in make-icon.mjs.

export const THINGS = [
  [/^试件/, 'cardboard-box-closed', 'wood'],
  // money, points and tickets
  [/^金元宝/, '@ingot', 'red'], [/裂纹元宝/, '@ingot', 'bronze'], [/银两|银子|纹银/, '@silver'], [/元宝|金锭|金子/, '@ingot'], [/铜钱|铜币|铜板/, '@coin'], [/香火钱/, 'incense', 'red'],
  [/声望/, 'laurel-crown', 'gold'], [/道德/, 'scales', 'jade'], [/体力/, 'muscle-up', 'red'], [/真气/, 'yin-yang', 'water'], [/贵客/, 'jewel-crown', 'gold'],
  [/日勤|日常/, 'sun', 'gold'], [/周勤/, 'moon', 'water'], [/演武荣誉/, 'laurels', 'gold'], [/演武积分|演武战令/, 'crossed-swords', 'steel'], [/探宝/, 'treasure-map', 'paper'], [/帮派资金/, 'coins-pile', 'gold'],
  [/帮派|帮贡/, 'flying-flag', 'red'], [/寻宝积分/, 'compass', 'bronze'], [/铸器积分/, 'anvil', 'steel'], [/琢玉积分/, 'cut-diamond', 'jade'], [/玉屑/, 'crystal-cluster', 'jade'], [/登楼|千层/, 'pagoda', 'gold'], [/试炼筹/, 'fist', 'bronze'], [/试剑筹/, 'crossed-swords', 'gold'], [/缘分/, 'linked-rings', 'red'],
  [/描金请帖/, 'envelope', 'gold'], [/请帖|请柬/, 'envelope', 'red'], [/演武帖|名帖|改名/, 'envelope', 'paper'], [/信$|信物匣/, 'love-letter', 'paper'], [/寻人签|蛾签|书签|补签|签/, 'bookmark', 'wood'], [/通宝卡|席牌|酒牌|名牌|牌$/, '@token'],
  // equipment
  [/拳套|护腕/, 'gauntlet', 'bronze'], [/护腕/, 'bracer', 'bronze'], [/裤/, 'trousers', 'silk'], [/草鞋/, 'sandal', 'wood'], [/厚衣/, 'layered-armor', 'steel'], [/皮衣/, 'leather-armor', 'wood'],
  // keepsakes of the factions
  [/钟绳/, 'ringing-bell', 'gold'], [/药囊/, 'swap-bag', 'herb'], [/鸢尾/, 'kite', 'silk'], [/断桨/, 'wood-canoe', 'wood'], [/借条|借据/, 'scroll-quill', 'paper'], [/锚/, 'anchor', 'steel'], [/漏塞|时光|时辰|一盏茶/, 'hourglass', 'gold'], [/驼铃/, 'camel-head', 'wood'], [/灯芯/, 'candle-light', 'red'],
  // what people leave behind
  [/算盘/, 'abacus', 'wood'], [/秤砣/, 'stone-sphere', 'bronze'], [/封口布条|布条/, 'ribbon', 'red'], [/蒲团|枕/, 'pillow', 'silk'], [/勺/, 'spoon', 'steel'], [/面具/, 'duality-mask', 'paper'], [/罩纱/, 'fishing-net', 'night'], [/秃笔/, 'paint-brush', 'wood'], [/印泥/, 'wax-seal', 'red'], [/线轴/, 'rope-coil', 'wood'], [/店规/, 'stone-tablet', 'bronze'],
  [/点心/, 'dumpling-bao', 'paper'], [/宝碎/, 'shard-sword', 'steel'], [/喜蛋/, 'big-egg', 'red'], [/桥板/, 'wood-beam', 'wood'], [/灯油/, 'full-wood-bucket', 'wood'], [/笔记/, 'notebook', 'paper'], [/散页|残页/, 'papers', 'paper'], [/拓本/, 'stone-tablet', 'night'],
  // food and medicine
  [/糖丸|蜜丸|丸|丹/, 'potion-ball', 'red'], [/糯米膏|膏/, 'honey-jar', 'bronze'], [/哈欠散|散功茶|散$/, 'powder-bag', 'herb'], [/拨浪鼓|货郎鼓|鼓/, 'drum', 'red'], [/一炉香|赶路香|香$/, 'incense', 'red'], [/打盹/, 'pillow', 'silk'], [/清心竹/, 'bamboo', 'herb'], [/烧饼|饼/, 'sliced-bread', 'paper'], [/瓜子/, 'sunflower', 'gold'], [/豆/, 'peas', 'herb'], [/粗盐/, 'salt-shaker', 'steel'],
  // tools and odds
  [/磨石/, 'stone-block', 'steel'], [/冷铁|铁砂/, 'metal-bar', 'steel'], [/青龙/, 'sea-dragon', 'jade'], [/白虎/, 'tiger-head', 'bone'], [/朱雀/, 'fire-dash', 'red'], [/玄武/, 'tortoise', 'night'], [/铜哨/, 'whistle', 'gold'], [/灯笼/, 'paper-lantern', 'red'], [/大嗓门/, 'megaphone', 'bronze'], [/回头路/, 'return-arrow', 'wood'],
  [/玲珑髓/, 'rupee', 'jade'], [/玲珑·金/, 'emerald', 'gold'], [/玲珑·木|碎片·木/, 'emerald', 'herb'], [/玲珑·水|碎片·水/, 'emerald', 'water'], [/玲珑·火|碎片·火/, 'emerald', 'red'], [/玲珑·土|碎片·土/, 'emerald', 'wood'], [/玲珑·攻|碎片·攻/, 'cut-diamond', 'red'], [/玲珑·守|碎片·守/, 'cut-diamond', 'jade'],
  [/包袱/, 'knapsack', 'silk'], [/抽屉|木匣|匣|箱子|宝箱/, 'locked-chest', 'bronze'], [/好意|心意/, 'present', 'red'], [/椅子/, 'wooden-chair', 'wood'], [/谢礼/, 'anvil', 'steel'], [/布袋/, 'swap-bag', 'wood'], [/阿旺|狗/, 'sitting-dog', 'wood'], [/鹅/, 'goose', 'bone'], [/铲/, 'spade', 'steel'], [/铸器锤|锤/, 'flat-hammer', 'steel'], [/琢玉刀/, 'chisel', 'steel'], [/绒布/, 'rolled-cloth', 'red'],
  // treasures
  [/不响的铃/, 'ringing-bell', 'gold'], [/茶壶/, 'teapot', 'jade'], [/海螺/, 'nautilus-shell', 'bone'], [/残棋/, '@chess'], [/米碗|粥碗|碗$/, 'bowl-of-rice', 'paper'], [/铜镜/, 'mirror-mirror', 'gold'], [/酒坛/, 'amphora', 'bronze'], [/莲蓬/, 'lotus', 'red'], [/竹笛/, 'flute', 'jade'], [/水囊/, 'waterskin', 'wood'], [/羽毛/, 'feather', 'bone'], [/黄昏色的布/, 'rolled-cloth', 'red'],
  [/称号/, 'laurels', 'gold'], [/气泡/, 'chat-bubble', 'paper'], [/形象/, 'kimono', 'silk'], [/头像框/, 'wood-frame', 'wood'],
  // anything else, by what it is
  [/令牌|信物|令$/, '@token'], [/秘籍|心法|功法|真经|剑谱|残页|诀$|经$|谱$|书|《/, '@book'],
  [/炉|鼎/, 'cauldron', 'bronze'], [/塔/, 'pagoda', 'gold'], [/灯/, 'asian-lantern', 'red'], [/镜/, 'mirror-mirror', 'gold'], [/铃|钟/, 'ringing-bell', 'gold'],
  [/图|卷/, 'tied-scroll scroll-unfurled treasure-map', 'paper'], [/钥/, 'key skeleton-key', 'gold'], [/匣|箱|盒|宝箱/, 'locked-chest chest open-treasure-chest', 'bronze'], [/袋|囊|包/, 'knapsack swap-bag', 'wood'],
  [/剑/, '@sword', 'steel'], [/刀/, '@saber', 'steel'], [/枪|矛|戟/, 'spear-hook barbed-spear sharp-halberd', 'steel'], [/棍|棒/, 'bo', 'wood'], [/杖/, 'wizard-staff crescent-staff', 'wood'], [/弓|弩/, 'high-shot pocket-bow', 'wood'], [/鞭|索/, 'whip rope-dart', 'bronze'],
  [/扇/, 'handheld-fan', 'paper'], [/笛|箫/, 'flute', 'jade'], [/伞/, 'umbrella', 'red'], [/笔/, '@brush'], [/墨/, 'ink-swirl', 'night'], [/琴/, 'harp', 'wood'], [/镖|针|暗器/, 'ninja-star flying-dagger', 'steel'], [/爪|拳套|手套/, 'gauntlet gloves', 'bronze'],
  [/甲|铠/, 'layered-armor leather-armor chest-armor', 'steel'], [/袍|衣|衫|裳/, 'kimono ninja-armor robe', 'silk'], [/靴|鞋|履/, 'boots fur-boot', 'wood'], [/冠|盔|帽|笠/, '@crown', 'gold'], [/带/, 'belt black-belt', 'wood'], [/戒|指环/, 'ring power-ring', 'gold'], [/链|坠|佩/, 'gem-pendant emerald-necklace tribal-pendant', 'jade'],
  [/玲珑|玉/, 'emerald crystal-shine cut-diamond', 'jade'], [/珠/, 'crystal-ball pearl-necklace', 'water'], [/药/, 'herbs-bundle', 'herb'], [/酒/, 'sake-bottle amphora', 'bronze'], [/茶/, 'teapot', 'jade'], [/毒/, 'poison-bottle', 'night'],
  [/莲/, 'lotus lotus-flower', 'red'], [/花/, 'flowers flower-twirl spoted-flower', 'red'], [/草|叶|竹/, 'curled-leaf ginkgo-leaf bamboo', 'herb'], [/参|芝|菇/, 'plant-roots mushrooms-cluster', 'wood'], [/石|晶|矿/, 'crystal-cluster ore stone-pile', 'night'], [/铁|铜/, 'metal-bar anvil', 'steel'], [/木/, 'wood-pile', 'wood'], [/布|绸|丝/, 'rolled-cloth', 'silk'], [/皮|骨|牙|羽/, 'fangs two-feathers crossed-bones', 'bone'], [/米|饭|馒/, 'bowl-of-rice', 'paper'], [/鱼/, 'fish-cooked', 'water'],
  [/龙/, 'dragon-head', 'gold'], [/券|票/, 'ticket', 'paper'], [/经验|历练|修为|修行/, 'meditation', 'jade'],
];

export const SKILLS = [
  // what blows do, and what they give
  [/中毒/, 'poison-bottle'], [/流血|拆信|抱大树|开瓜/, 'bleeding-wound'], [/灼烧|挑灯|点灯/, 'flame'], [/护盾|端碗|收伞|挑担|落闩|屋檐/, 'bordered-shield'], [/攻击提升|添柴|掌灯|磨刀/, 'sword-brandish'], [/攻击降低/, 'broken-axe'], [/防御提升|关门|垫桌/, 'armor-upgrade'], [/防御降低/, 'armor-downgrade'], [/加速|早起|递扇|早集/, 'sprint'], [/减速|撑船|系鞋带|缠毛线/, 'snail'],
  [/眩晕/, 'star-swirl'], [/续命|续一页/, 'angel-wings'], [/闪避/, 'dodging'], [/暴击/, 'target-arrows'], [/反击/, 'crossed-swords'], [/减伤/, 'shield-reflect'], [/沉默/, 'silence'], [/免疫/, 'aura'], [/嘲讽/, 'shouting'],
  [/群攻|挤集市|割稻|扫院子|赶鸭子|晾衣绳|惊雀|菜来了|掀桌|熏蛾|飞白|赶云/, 'sword-array'], [/单攻|勘误|第九句/, 'sword-slice'], [/偷袭|五更|借过|收线/, 'backstab'], [/斩杀|熄灯|找零/, 'executioner-hood'], [/承伤|护粥|沉底/, 'tortoise'], [/保护|生根|抛锚|长明/, 'shield-reflect'], [/治疗|温酒|留饭|趁热|垫付|后半句/, 'health-increase'], [/复活/, 'angel-wings'], [/增益|文火|阿灰|拨快|赊你/, 'upgrade'], [/减益|断尾|换脸|回甘/, 'broken-heart'], [/打地基|早睡|散步|打盹/, 'heart-beats'], [/翻桌面|隔墙|钓月亮|隔山|抢头香/, 'piercing-sword'],
  // heart methods and gifts
  [/慢钟/, 'ringing-bell'], [/半句/, 'silence'], [/不剪线/, 'kite'], [/三碗/, 'bowl-of-rice'], [/无灯/, 'moon'], [/改日/, 'sun'], [/压舱/, 'anchor'], [/差一刻/, 'hourglass'], [/晒背/, 'sunrise'], [/搬帐/, 'camel-head'], [/守夜/, 'candle-light'], [/四海/, 'big-wave'],
  [/皮实/, 'turtle-shell'], [/记性好/, 'brain'], [/名声/, 'laurel-crown'], [/手快/, 'sprint'], [/心细/, 'third-eye'],
  // arms and elements
  [/剑/, 'sword-slice sword-array spinning-sword'], [/刀|斩|劈/, 'saber-slash crescent-blade'], [/掌/, 'magic-palm open-palm'], [/拳/, 'fist fire-punch'], [/棍/, 'bo'], [/鞭/, 'whip'], [/弓/, 'high-shot'], [/腿|踢/, 'high-kick boot-kick'], [/指/, 'pointing'], [/步|影|轻功/, 'running-ninja wing-cloak'], [/毒|蛊/, 'poison-cloud'], [/火|炎|焰/, 'flame-spin fire-wave'], [/冰|寒|雪/, 'ice-bolt snowflake-2'], [/雷|电/, 'lightning-storm'], [/风/, 'tornado whirlwind'], [/水|浪|涛/, 'big-wave'], [/龙/, 'dragon-spiral double-dragon'], [/虎/, 'tiger-head'], [/心|气|功|诀/, 'meditation yin-yang'], [/盾|罩|护/, 'shield-reflect'],
];

/** Places, errands and ways into features. */
export const PLACES = [
  [/任务|路上的事|今天的事|这周的事|委托|理纸/, 'checklist', 'paper'], [/信箱|红包/, 'envelope', 'red'], [/招募|寻人/, 'three-friends', 'gold'], [/名侠试炼|踢馆/, 'high-kick', 'bronze'], [/榜单|成就/, 'laurels', 'gold'], [/演武|论剑|打一架|影子|各付/, 'crossed-swords', 'steel'], [/巅峰|十一阶|登阶/, 'mountain-climbing', 'jade'], [/行囊/, 'knapsack', 'wood'], [/攻略/, 'notebook', 'paper'], [/名帖/, 'envelope', 'paper'],
  [/玲珑/, 'emerald', 'jade'], [/悬赏/, 'scroll-unfurled', 'paper'], [/拍卖/, 'gavel', 'wood'], [/观星/, 'night-sky', 'night'], [/云间/, 'fluffy-cloud', 'water'], [/秘境/, 'cave-entrance', 'night'], [/游历|出口|离开/, 'footprint', 'wood'], [/神州/, 'treasure-map', 'paper'], [/偶遇|江借秋|人物/, 'talk', 'jade'], [/寻宝/, 'compass', 'bronze'], [/快马/, 'horse-head', 'bronze'], [/塔|楼/, 'pagoda', 'gold'], [/珍宝/, 'ringing-bell', 'gold'], [/闲谈|不同道|检票/, 'conversation', 'paper'], [/会饮/, 'sake-bottle', 'bronze'], [/阵容/, 'chess-knight', 'night'], [/钱庄/, 'coins-pile', 'gold'], [/战令/, 'flying-flag', 'red'], [/至尊/, 'jewel-crown', 'gold'], [/福利|送礼/, 'present', 'red'], [/侠客/, 'sword-brandish', 'steel'], [/帮派/, 'flying-flag', 'red'],
  [/回到/, 'return-arrow', 'wood'], [/梦|钥匙/, 'key', 'gold'], [/追箱子/, 'devil-mask', 'red'], [/观察/, 'semi-closed-eye', 'water'], [/帮忙/, 'shaking-hands', 'jade'], [/宝箱/, 'locked-chest', 'gold'], [/铺|货郎|早市|摊/, 'shop', 'red'], [/秤|磨石/, 'stone-block', 'steel'], [/散页|笔记/, 'papers', 'paper'], [/铜币/, 'two-coins', 'gold'], [/经验/, 'meditation', 'jade'],
  [/通用/, 'all-for-one', 'gold'], [/拳/, 'fist', 'bronze'], [/剑/, 'broadsword', 'steel'], [/刀/, 'saber-slash', 'steel'], [/棍/, 'bo', 'wood'], [/鞭/, 'whip', 'bronze'], [/弓/, 'high-shot', 'wood'], [/厚铠/, 'layered-armor', 'steel'], [/布衣|衣服/, 'kimono', 'silk'], [/皮甲/, 'leather-armor', 'wood'], [/鞋/, 'boots', 'wood'], [/护腕/, 'bracer', 'bronze'], [/裤/, 'trousers', 'silk'], [/专属/, 'gem-pendant', 'jade'],
  [/生命/, 'hearts', 'red'], [/攻击/, 'crossed-swords', 'steel'], [/防御/, 'bordered-shield', 'jade'], [/内力/, 'yin-yang', 'water'], [/身法|速度/, 'sprint', 'gold'],
];
