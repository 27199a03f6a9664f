import { expect, test } from 'vitest';
import { useTables } from '#test/config';
import { JuntoLogic } from '#src/game/features/junto/JuntoLogic';
import { mjuntoProto } from '#src/game/features/junto/JuntoProto';
import { muser } from '#src/game/player/UserData';
import type { GangInfoSC } from '#src/gen/messages';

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
  muser.myData.doSetPlayerInfo({ playerId: 'me' } as never);
  JuntoLogic.destroy();
  const [HALL, COFFERS, BOARD] = [0, 1, 4];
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
  expect(JuntoLogic.instance.getBuildingLevel(HALL)).toBe(1);
  expect(can(1, 1300, 50, 1)).toEqual([true, true, true]);
  expect(can(1, 1299, 49, 2)).toEqual([false, false, false]); // three days of upkeep stay; none outgrows the hall
  expect(can(5, 9999, 99, 1)).toEqual([false, false, false]);
  expect(muser.myData.checkIsInJunto()).toBe(true);
});
