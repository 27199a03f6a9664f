import type { Player } from '#server/core/Player';
import { character } from '#server/base/character';
import { ITEM_ID } from '#src/game/config/ItemId';
import { tables } from '#server/core/Tables';
import { picture } from '../GalleryEntry';

const { SILVER, INGOT, INGOT_NEW, POPULARITY } = ITEM_ID;

/** So many different goods, of all kinds but heroes. */
const goods = (count: number) =>
  tables
    .rows('item')
    .filter((row, i) => row.ItemType !== 15 && i % 5 === 1)
    .slice(0, count)
    .map(({ ItemID }, i) => ({ itemId: ItemID, num: [126000, 300, 10, 1, 60][i % 5]!, privile: i === 2 ? 1 : 0 }));

const withSuit = () => tables.rows('equipment').find(row => row.EffectSuit && row.EvolutionEquipID)!.EquipID;
const bestSkill = () => tables.rows('skill_main').findLast(row => row.LayerRuleID && row.SkillType === 3)!.SkillID;
const withTitle = (player: Player) => void (character.of(player).title = 3);
const personal = (type: number, id: number) => ({ data: { personalItem: { type, id } } });

export const entries = [
  picture('PropModule', { data: () => ({ list: goods(8) }), wait: 3 }),
  picture('PropModule one', { data: () => ({ list: goods(1) }), wait: 2 }),
  picture('PropModule ten', { data: () => ({ list: goods(10) }), wait: 1.2 }),
  picture('PropModule sixty', { data: () => ({ list: goods(60) }), wait: 5, tall: true }),
  picture('PropCollectAnimModule', {
    data: () => ({ list: [{ itemId: SILVER }, { itemId: INGOT }, ...goods(5)] }),
    wait: 0.7,
  }),
  picture('CompHangupRewardModule', {
    data: () => ({ list: [{ itemId: POPULARITY, num: 900 }, ...goods(6)], sunTime: 7_380_000 }),
    wait: 3,
  }),
  picture('PersonalPopModule', personal(5, 3)),
  picture('PersonalPopModule frame', personal(2, 3)),
  picture('PersonalPopModule bubble', personal(4, 2)),
  picture('PersonalPopModule title', personal(3, 1)),
  picture('FightPowerUpModule', { wait: 1.5 }),
  picture('GoldColumnModule'),
  picture('RoleTitleShowModule', { arrange: withTitle }),
  picture('MoralTipModule', { arrange: withTitle }),
  picture('AlertPropCostModule', {
    data: {
      msg: '传功之后，这位侠客的等级会跟上长老。确定花费这些吗？',
      costPropArray: [
        { itemId: SILVER, num: 1 },
        { itemId: INGOT, num: 9e8 },
      ],
    },
  }),
  picture('ItemConvertModule', {
    as: 'newcomer',
    data: { totalCost: 5000, frmoItemType: INGOT_NEW, toItemType: INGOT },
  }),
  picture('PropItemPreviewModule', { data: { itemId: ITEM_ID.XIAKE_POST } }),
  picture('PropEquipPreviewModule', { data: () => ({ itemId: withSuit(), equipInfo: { star: 3, slv: 12 } }) }),
  picture('PropEquipPreviewModule plain', { data: () => ({ itemId: tables.rows('equipment')[0]!.EquipID }) }),
  picture('PropSkillPreviewModule', { data: () => ({ skillId: bestSkill() }) }),
  picture('BoxPreviewModule', { data: () => ({ items: goods(3), select: true }) }),
  picture('BoxPreviewModule small', { data: () => ({ items: goods(8), size: { width: 460, height: 380 } }) }),
];
