/*
 * Checks how JuntoOfferLogic fills a bounty's party. Each case builds one task and a fixed set of
 * heroes, then compares the picked ids, in order of picking, and the verdict of checkRolesCanHelp
 * on that party.
 */
import { expect, test } from 'vitest';
import { useTables } from '#test/config';
import { mtime } from '#src/framework';
import { JuntoLogic } from '#src/game/features/junto/JuntoLogic';
import { JuntoOfferLogic } from '#src/game/features/junto/JuntoOfferLogic';
import { muser } from '#src/game/player/UserData';
import type { SendOfferTaskSC } from '#src/gen/messages';

const [GUARD, HEALER] = [1, 2];
const hero = (roleUId: string, roleId: number, breakLv: number, helpTime = 0) => ({
  roleUId,
  roleId,
  breakLv,
  helpTime,
  level: 1,
  quality: 3,
});
/**
 * All four have quality 3 and level 1, so only position, faction and stage tell them apart.
 */
const OWN = [hero('strong', GUARD, 70), hero('a', GUARD, 30), hero('b', GUARD, 30), hero('healer', HEALER, 50)];

// With '50_1,70_1' all four are compared: healer and strong each meet one stage, healer wins as
// the lower, and his pick uses up the 50. With '30_2,50_2' everybody scores 1, so a and b go and
// neither reaches 50.
test.each([
  ['the lowest stages go first', { RoleNUM: 2 }, 'a b', true],
  ['a position is met', { RoleNUM: 2, RoleLocation: '102_1' }, 'healer a', true],
  ['a faction is met', { RoleNUM: 1, RoleFaction: '9_1' }, 'healer', true],
  ['each hero settles one stage', { RoleNUM: 2, RoleLayerID: '50_1,70_1' }, 'healer strong', true],
  ['the pick can miss what the check asks', { RoleNUM: 2, RoleLayerID: '30_2,50_2' }, 'a b', false],
  ['nobody fits', { RoleNUM: 1, RoleLayerID: '90_1' }, 'a', false],
  ['too few are at home', { RoleNUM: 5 }, 'a b healer strong', false],
  ['the last is borrowed, and not a busy one', { RoleNUM: 2, NeedAssist: 1 }, 'a back', true],
])('one-key party: %s', (_what, needs, picked, passes) => {
  useTables({
    role: [
      { RoleID: GUARD, RoleLocation: 101, FactionID: 1 },
      { RoleID: HEALER, RoleLocation: 102, FactionID: 9 },
    ],
    task_info: [{ TaskID: 1, RoleLocation: '', RoleFaction: '', RoleLayerID: '', NeedAssist: 0, ...needs }],
  });
  muser.myData = new muser.UserData();
  // 'away' heads the list at stage 30, so he would win the ties unless his dispatch kept him out.
  Object.defineProperty(muser.myData, 'roleInfoList', { value: [hero('away', GUARD, 30), ...OWN] });
  JuntoLogic.instance.bounties.updateOfferRewardInfo({
    roleDispatchs: [{ roleUId: 'away' }],
    gangRoleInfos: [hero('busy', GUARD, 30, mtime.getTime() + 1e6), hero('back', GUARD, 40, 1)],
  } as SendOfferTaskSC);
  const rules = JuntoOfferLogic.instance;
  const party = rules.getOfferOneKeyRole(1);
  expect([party.map(({ roleUId }) => roleUId).join(' '), rules.checkRolesCanHelp(1, party)]).toEqual([picked, passes]);
});
