/*
 * Checks the guild's rules through the JuntoLogic singleton: who may build and when, how red
 * packets are sorted, and when their red dots show. Each test destroys the singleton first, so
 * that no guild or packets leak in from another. The building test feeds a guild through the
 * protocol handler, the packet tests fill the packet store directly.
 */
import { expect, test } from 'vitest';
import { useTables } from '#test/config';
import { JuntoLogic } from '#src/game/features/junto/JuntoLogic';
import { mjuntoProto } from '#src/game/features/junto/JuntoProto';
import { muser } from '#src/game/player/UserData';
import type { GangInfoSC, RedPacketView } from '#src/gen/messages';

test('buildings rise when the post, the coffers and the hall allow it', () => {
  useTables({
    club_post: [
      { Id: 1, Authority: '9' },
      { Id: 5, Authority: '' },
    ],
    club_build: [{ BuildId: 4, UnlockCost: 1000 }],
    club_upgrade: [{ Level: 2, ConstructionNeed: 50, CapitalLevelUpCost: 300, CapitalDailyCost: 100 }],
    clubcoffers_upgrade: [
      { Level: 1, LevelUpCost: 200 },
      { Level: 2, LevelUpCost: 200 },
    ],
  });
  muser.myData = new muser.UserData();
  // The id must match the entry in playerList below, because the player's post is read from there.
  muser.myData.doSetPlayerInfo({ playerId: 'me' } as never);
  JuntoLogic.destroy();
  const [HALL, COFFERS, BOARD] = [0, 1, 4];
  // Sends a whole guild with the hall at level 2, then asks about hall, coffers and board in that
  // order.
  const can = (occup: number, fund: number, mainExp: number, coffers: number) => {
    const gang = {
      baseInfo: { gangId: 3 },
      growInfo: { fund, mainExp, buildingInfo: { [HALL]: 2, [COFFERS]: coffers } },
      playerList: [{ playerId: 'me', occup }],
    };
    mjuntoProto.onGangInfoResp({ gang, donateNum1: 0 } as unknown as GangInfoSC);
    const junto = JuntoLogic.instance;
    return [
      junto.checkBuildingCanUpLevel(HALL),
      junto.checkBuildingCanUpLevel(COFFERS),
      junto.checkBuildingCanUnLock(BOARD),
    ];
  };
  // Before any guild has arrived, the hall counts as level 1.
  expect(JuntoLogic.instance.getBuildingLevel(HALL)).toBe(1);
  // The upkeep held back is 3 × 100 = 300, which leaves 1000 of 1300, exactly the unlock cost of
  // the board. The checks spend nothing, so each building is measured against the full fund.
  expect(can(1, 1300, 50, 1)).toEqual([true, true, true]);
  // Each fails for its own reason: 49 of 50 construction, coffers already at the hall's level 2,
  // and 1299 − 300 = 999 against 1000.
  expect(can(1, 1299, 49, 2)).toEqual([false, false, false]); // three days of upkeep stay; none outgrows the hall
  // Money and construction suffice here, so only the post with its empty Authority can refuse.
  expect(can(5, 9999, 99, 1)).toEqual([false, false, false]);
  expect(muser.myData.checkIsInJunto()).toBe(true);
});

const view = (redId: string, state: number, mine = 0) => ({ redId, state, mine }) as RedPacketView;

test('red packets are listed by state, the expired last, and within a state by id', () => {
  JuntoLogic.destroy();
  const factionViews = [
    view('b', 1),
    view('10', 3),
    view('9', 4),
    view('30', 1),
    view('4', 1),
    view('5', 2),
    view('6', 0),
  ];
  JuntoLogic.instance.redPackets.setRedPacketdata({ factionViews, personalViews: [] });
  const ids = (packets: { redId: string }[]) => packets.map(({ redId }) => redId).join(' ');
  // Ids compare as numbers where they can, so 4 precedes 30, and 'b' follows them. State 4 comes
  // before state 3.
  expect(ids(JuntoLogic.instance.redPackets.sortRedPacketdata(false))).toBe('6 4 30 b 5 9 10');
  JuntoLogic.instance.redPackets.updateRedPacketdata({ factionViews: [view('30', 2)], personalViews: [] });
  // Packet 30 has moved to state 2 and drops out, which leaves the two still in state 1.
  expect(ids(JuntoLogic.instance.redPackets.getScreenRedPack)).toBe('4 b');
});

// Each row gives the personal list, the guild list, and the dots for kinds 0, 1 and 2. In the last
// row packet 1 is in both lists, and state 2 from the guild list overrides the open state 1.
test.each([
  ['none', [], [], [false, false, false]],
  ['one to send', [view('1', 0, 1)], [], [true, true, false]],
  ['an open one', [], [view('1', 1)], [true, false, true]],
  ["another's unsent one", [], [view('1', 0)], [false, false, false]],
  ["the guild's record counts for both", [view('1', 1, 1)], [view('1', 2, 1)], [false, false, false]],
])('red dots of all, own and guild packets: %s', (_name, personalViews, factionViews, dots) => {
  JuntoLogic.destroy();
  JuntoLogic.instance.redPackets.setRedPacketdata({ personalViews, factionViews });
  expect([0, 1, 2].map(kind => JuntoLogic.instance.redPackets.checkRedPacketPoint(kind))).toEqual(dots);
});
