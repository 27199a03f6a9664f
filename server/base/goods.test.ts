/*
 * Follows goods from `give` and `spend` to whichever keeper holds them, and checks what the player
 * then owns and what the client is told. Heroes, looks, equipment and reputation each turn into
 * something other than a plain count. Later cases plug small features into `customGame` to show
 * how keepers, listeners and attribute shares join in, and read back the pushed packets or the
 * mails sent.
 */
import { expect, test } from 'vitest';
import { findHero, heroItem, heroOf, refreshHero } from '#server/base/heroes';
import { grantLookOfItem } from '#server/base/looks';
import { type Mail, sendMail } from '#server/base/mail';
import { addPiece, stacksOf } from '#server/base/stacks';
import { changeMoral } from '#server/base/wallet';
import { rollReward } from '#server/core/goods';
import { isReached, PROGRESS, progressOf } from '#server/core/progress';
import { tables } from '#server/core/Tables';
import { ITEM_ID } from '#src/game/config/ItemId';
import type { BiographyAttr } from '#src/gen/messages';
import { PacketID as P } from '#src/game/net/PacketID';
import { customGame } from '#test/customGame';

const XIAO_ZHAI = 1020103;
const GLOVES = 3312101;
const byId = (list: BiographyAttr[]) => Object.fromEntries(list.map(({ attrId, value }) => [attrId, value]));

test('a hero given becomes a hero with its head, and the second one a sign', () => {
  const guest = customGame().join('a');
  // Both copies reach the hero keeper as one change of 2: one makes the hero, and 2 - 1 = 1
  // becomes a sign. Hence a single KNIGHT_SHOW below.
  guest.player.give([heroItem(XIAO_ZHAI), heroItem(XIAO_ZHAI)], 5);
  expect(guest.got(P.WS_MSG_GET_ROLE)).toMatchObject([{ roleId: XIAO_ZHAI, level: 1, breakLv: 30, quality: 3 }]);
  expect(guest.got(P.WS_MSG_KNIGHT_SHOW)).toMatchObject([{ roleId: XIAO_ZHAI, isNew: 1 }]);
  expect(guest.got(P.WS_MSG_PERSONAL_ITEM).at(-1)!.items[1]!.list).toContainEqual({ id: 3, endTime: 0 });
  expect(guest.got(P.WS_MSG_REWARD_PUSH)).toMatchObject([
    {
      windType: 5,
      itemlList: [
        { itemId: 3100103, num: 1 },
        { itemId: 3170103, num: 1 },
      ],
    },
  ]);
  expect(stacksOf(guest.player)).toMatchObject([{ itemId: 3170103, num: 1 }]);
  // The hero keeper counts 0 even for an owned hero, so spending one is refused.
  expect(() => guest.player.spend([heroItem(XIAO_ZHAI)])).toThrow('不够');
});

test('reputation raises levels, each with its gift, and the rest stays', () => {
  const guest = customGame().join('a');
  const [first, second] = tables.rows('faction_upgrade').map(row => row.ExpNum);
  guest.player.give([{ itemId: ITEM_ID.POPULARITY, num: first! + second! + 7 }]);
  // Two levels gained at once make one push, with the final level.
  expect(guest.got(P.WS_MSG_PUSH_PLAY_ATTR)).toMatchObject([{ attrType: 1, value: '3' }]);
  expect(guest.ask(P.WS_MSG_PLAYER_ATTR)).toMatchObject({ level: 3, exp: 7 });
  expect(guest.player.count(ITEM_ID.INGOT)).toBe(240);
  guest.player.give([{ itemId: ITEM_ID.POPULARITY, num: 1e9 }]);
  expect(progressOf(guest.player, PROGRESS.LEVEL)).toBe(60);
});

test('each piece of equipment is a stack, and the best is spent last', () => {
  const { player } = customGame().join('a');
  const best = addPiece(player, GLOVES, { fight: '900' });
  player.give([{ itemId: GLOVES, num: 2 }]);
  expect(stacksOf(player).map(stack => stack.extData?.fight)).toEqual(['900', '60', '60']);
  // The strong piece lies first in the list, so taking stacks in list order would lose it.
  player.spend([{ itemId: GLOVES, num: 2 }]);
  expect(stacksOf(player)).toEqual([best]);
});

test('a look owned already is converted', () => {
  const guest = customGame().join('a');
  for (let i = 0; i < 2; i++) grantLookOfItem(guest.player, tables.row('item', 'ItemID', 3120098));
  expect(guest.ask(P.WS_MSG_PERSONAL_ITEM).items[2]?.list.filter(({ id }) => id === 2)).toHaveLength(1);
  expect(guest.player.count(ITEM_ID.INGOT)).toBe(250);
});

test('every reward row of the tables can be given', () => {
  const player = customGame().game.createPlayer('a');
  // `reward_menu` holds the names of the tables that hold the rewards; the cast only lends them
  // the row type of `reward_base`.
  const rows = tables.rows('reward_menu').flatMap(({ Name }) => tables.rows(Name as 'reward_base'));
  const empty = rows.filter(
    row => row.RewardList1.length && !player.give(rollReward(player.random, row.RewardID)).length,
  );
  expect(empty).toEqual([]);
});

test('a feature’s keeper goes before the base, and listeners hear deeds of players only', () => {
  let moral = 0;
  const mails: Mail[] = [];
  const { game, join } = customGame({
    title: {
      keeper: {
        keeps: id => id === ITEM_ID.MORAL,
        count: () => moral,
        // `void` drops the new sum, since what `change` returns is taken as the goods received.
        change: (_player, _id, by) => void (moral += by),
      },
    },
    post: { on: { mailSent: (_, mail) => void mails.push(mail) } },
  });
  const { player } = join('a');
  changeMoral(player, -4);
  player.spend([{ itemId: ITEM_ID.INGOT, num: 30 }]);
  // The bot's mail must not reach the listener, so one mail is expected from two sent. The 5
  // ingots join the 100 that mail 1305 brings itself, making 105.
  for (const one of [player, game.bots[0]!])
    sendMail(one, 1305, { values: [3], goods: [{ itemId: ITEM_ID.INGOT, num: 5 }] });
  expect([moral, progressOf(player, PROGRESS.INGOTS_SPENT)]).toEqual([-4, 30]);
  expect(mails).toMatchObject([{ content: expect.stringContaining('第3'), goods: [{ num: 105 }, { num: 100 }] }]);
});

test('a name in a mail is not read as markup', () => {
  const mails: Mail[] = [];
  const { join } = customGame({ post: { on: { mailSent: (_, mail) => void mails.push(mail) } } });
  // The same value stays raw in the title but is escaped in the content, where the template's own
  // tags survive.
  sendMail(join('a').player, { title: '{0}', content: '<b>{0}</b>', sender: '帮派' }, { values: ['<size=99>[b]'] });
  expect(mails.at(-1)).toMatchObject({ title: '<size=99>[b]', content: '<b>&lt;size=99&gt;&lsqb;b]</b>' });
});

test('attributes follow level, stage and the shares of features, and a change is pushed', () => {
  let isWorn = false;
  const { join } = customGame({
    equip: {
      heroShare: {
        source: 'EQUIP',
        of: (_, hero) =>
          isWorn && hero.roleId === XIAO_ZHAI
            ? [
                [500, 60],
                [502, 12],
                [532, 5000],
              ]
            : [],
      },
    },
    title: { powerShare: () => 1000 },
  });
  const guest = join('a');
  const { player } = guest;
  const before = guest.ask(P.WS_MSG_PLAYER_ATTR).fight;
  player.give([heroItem(XIAO_ZHAI)]);
  // `findHero` returns the live record, so these changes are what `refreshHero` works from.
  // Nothing is pushed until it is called.
  const hero = Object.assign(findHero(player, XIAO_ZHAI)!, { level: 11, breakLv: 40 });
  isWorn = true;
  refreshHero(player, heroOf(player, hero.roleUId));
  const { attrList, funAttrList } = guest.got(P.WS_MSG_KNIGHT_BIOGRAPHY).at(-1)!;
  const { Health, PhyAttack } = tables.row('role', 'RoleID', XIAO_ZHAI);
  // Ten levels of 20 and one of 24; the stage has a power of 230 and adds 15 percent.
  const power = Math.floor((224 + 230) * 1.15) + 60;
  // The order matters: level and stage multiply the base attack, the flat 12 is added after them,
  // and 5000 of attribute 532 then raises the whole by half.
  const attack = Math.floor((Math.floor(PhyAttack * 1.8 * 1.15) + 12) * 1.5);
  expect(byId(attrList)).toMatchObject({ 500: power, 501: Math.floor(Health * 1.8 * 1.15), 502: attack });
  expect(byId(funAttrList.find(share => share.modelId === 2)!.attrList)).toEqual({ 500: 60, 502: 12, 532: 5000 });
  expect(before).toBeGreaterThan(1000);
  // `before` was read without this hero, so the new total is higher by exactly the hero's power,
  // (224 + 230) * 1.15 rounded down to 522, plus 60, which is 582.
  expect(guest.got(P.WS_MSG_PUSH_PLAY_ATTR).at(-1)).toMatchObject({ attrType: 4, value: String(before + power) });
  // Hero id 0 stands for any hero. Only this one has reached level 11, as the companion is still
  // at 1, so a count of 2 fails.
  expect([1, 2].map(count => isReached(player, PROGRESS.HERO_LEVEL, count, [[0, 11]]))).toEqual([true, false]);
});
