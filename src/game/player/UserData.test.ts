/*
 * Feeds server messages to a player's data object through its public methods and compares what can
 * then be read and which events came out. Messages are encoded and decoded first, so left-out
 * fields behave as they do in one that has arrived. Before each test a new object is made and a
 * watcher subscribed to it; what the watcher hears gathers in one shared list, which the tests
 * empty step by step. Device storage, secret store and mocks are global, so they are put back
 * after each test.
 */
import { afterEach, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { fClass, LocalStorage, mfGlobal, mtime, mtrace } from '#src/framework';
import { ProtoManager } from '#src/framework/proto/ProtoManager';
import { mcommonEvent } from '#src/game/config/CommonEvent';
import { mjuntoProto } from '#src/game/features/junto/JuntoProto';
import { secretStore } from '#src/game/platform/secretStore';
import { muser, type UserData } from '#src/game/player/UserData';
import { PACKET_PACKAGE } from '#src/game/net/PacketID';
import type { Fields } from '#src/gen/fields';
import type { Messages } from '#src/gen/messages';
import { useTables } from '#test/config';
import { loadSchemas } from '#test/localGame';

const SILVER = 3010001;
/**
 * The id behind the name `force`: the hero test writes by this id and reads by the name.
 */
const FORCE = 504;
const { SET_PLAYER_DATA, SET_WALLET_DATA, SETTING_INFO_UPDATE, NEW_KNIGHT, ROLE_INFO_UPDATE } = muser.USER_DATA_EVENT;

/** A message as it arrives: what was left out reads as its default, and is not carried. */
function message<Name extends keyof Messages & keyof Fields>(name: Name, fields: Fields[Name]): Messages[Name] {
  // The round trip matters for partial updates: a hero message with only `roleUId` and `level`
  // changes the level and leaves `roleId` as it was.
  const bytes = ProtoManager.encodeMsg2BytesByPackage(PACKET_PACKAGE.LOGIN, name, fields as object)!;
  return ProtoManager.decodeBytes2MsgByPackage(PACKET_PACKAGE.LOGIN, name, bytes) as Messages[Name];
}
const attributes = (fields: Partial<Fields['PlayerAttrSC']>) =>
  message('PlayerAttrSC', {
    level: 10,
    exp: 50,
    fight: 900,
    personal: { 1: 7 },
    title: 2,
    ...fields,
  } as Fields['PlayerAttrSC']);
const role = (roleUId: string, fields: Partial<Fields['RoleInfoSC']> = {}) =>
  message('RoleInfoSC', { roleUId, ...fields } as Fields['RoleInfoSC']);
/**
 * Positions count from 1 in the order given, so `team('a', 'gone', '12')` asks for places 1, 2 and
 * 3.
 */
const team = (...uids: string[]) => ({ posList: uids.map((roleUId, i) => ({ pos: i + 1, roleUId })) });
const lineup = (id: number, subId: number, teamCount: number, ...teams: ReturnType<typeof team>[]) =>
  message('FightFormation', { id, subId, teamCount, teamList: teams } as Fields['FightFormation']);

@fClass('UserDataWatcher')
class Watcher {
  declare readonly fClassName: string;
  isValid = true;
}

let user: UserData;
let told: unknown[];
beforeAll(loadSchemas);
beforeEach(() => {
  // Has to stand before the constructor runs, which reads the remembered account from this
  // storage.
  mfGlobal.localStorage = new LocalStorage('g');
  user = new muser.UserData();
  told = [];
  const watcher = new Watcher();
  const events = [
    SET_PLAYER_DATA,
    SET_WALLET_DATA,
    SETTING_INFO_UPDATE,
    NEW_KNIGHT,
    ROLE_INFO_UPDATE,
    mcommonEvent.FORMATION_SC,
    mcommonEvent.FORMATION_LIST_SC,
  ];
  // Events are noted by type, changes of single values as pairs of id and value, so one list shows
  // the order of both. WALLET_UPDATE is not subscribed, hence a wallet change shows up only as its
  // pair.
  for (const name of events) user.addEvent(watcher, name, ({ type }) => told.push(type));
  for (const id of [1, 5, SILVER]) user.addAttrChangeFunc(id, value => told.push([id, value]), watcher);
  user.addPropertyChangeFunc(muser.PROPERTY_PLAYER_SETTING, 1, value => told.push(['setting', value]), watcher);
});
// `secretStore` and `mfGlobal` outlive a test; a password left in either would be picked up by the
// next `UserData` constructed.
afterEach(() => {
  user.cleanLocalPlayer(true);
  mfGlobal.localStorage?.clear(true);
  LocalStorage.emptyExistName();
  secretStore.current = null;
  vi.restoreAllMocks();
});
/**
 * Empties the list as it returns it, so each expectation sees only what happened since the one
 * before.
 */
const take = () => told.splice(0);

test('attributes arrive together, change one by one, and tell by how much', () => {
  user.doSetAttrInfo(attributes({}));
  // Brings `exp` 50, which the wallet then overwrites with 60: 3010004 and the name `exp` lead to
  // the same value.
  user.setWalletInfo([
    { id: SILVER, num: 300 },
    { id: 3010004, num: 60 },
  ]);
  expect(take()).toEqual([SET_PLAYER_DATA, SET_WALLET_DATA]);
  expect(user.attrInfo).toMatchObject({ level: 10, exp: 60, sliver: 300, personal: { 1: 7 } });
  // The wallet list leaves the old values alone. Silver came after the snapshot that
  // `doSetAttrInfo` took, so its old amount reads 0 and the rise is 300 - 0.
  expect([user.getPlayerAttrByItemId(1), user.getPlayerOldAttrByItemId(SILVER), user.attrInfo.deltaId(SILVER)]).toEqual(
    [10, 0, 300],
  );

  user.doUpdateAttrInfo({ attrType: 1, value: '12' });
  user.onUpdateWalletInfo({ id: SILVER, num: 250 });
  expect(take()).toEqual([
    [1, 12],
    [SILVER, 250],
  ]);
  // Both objects give the same difference whichever is asked: level 12 - 10 = 2, silver 250 - 300
  // = -50.
  expect([user.attrOldInfo.level, user.attrInfo.deltaId(1), user.attrOldInfo.deltaId(SILVER)]).toEqual([10, 2, -50]);

  // The watcher listens to id 5 too, so the empty list proves that the refused push changed
  // nothing.
  user.doUpdateAttrInfo({ attrType: 5, value: '7' });
  expect(take()).toEqual([]);
  expect(mtrace.takeFaults().join()).toContain('doUpdateAttrInfo error not allow !!!');
  // Writing into the nested record must not reach the old values, which hold a deep copy.
  user.attrInfo.personal[1] = 8;
  expect(user.attrOldInfo.personal).toEqual({ 1: 7 });
});

// Unknown moral is neither honest nor evil, because comparing undefined with 0 is false both ways;
// 0 itself counts as honest.
test.each([
  { moral: undefined, honest: false, evil: false },
  { moral: 0, honest: true, evil: false },
  { moral: -1, honest: false, evil: true },
])('with $moral moral: honest $honest, evil $evil', ({ moral, honest, evil }) => {
  user.doSetAttrInfo(attributes({ moral }));
  expect([user.isHonest, user.isEvil]).toEqual([honest, evil]);
});

test('each player has his own store on the device', () => {
  const login = (playerId: string) =>
    user.doSetPlayerInfo(message('LoginSC', { playerId, playerName: '阿盏' } as Fields['LoginSC']));
  login('7');
  user.localStorage!.setItem('key', 1);
  const first = user.localStorage;
  // A reconnect of the same player must keep the open store and not make a second one.
  login('7');
  expect(user.localStorage).toBe(first);
  login('8');
  expect([user.localStorage!.rootKey, user.localStorage!.getItem('key')]).toEqual(['p_8', undefined]);
  // Switching players only closes a store. What player 7 wrote is still there when he returns.
  login('7');
  expect(user.localStorage!.getItem('key')).toBe(1);
});

// The borders of a day: its last millisecond, 86,399,999, still belongs to day 1, and the next one
// begins day 2. An opening time of 0 means none is known and gives 0.
test.each([
  { after: 0, days: 1 },
  { after: 86_399_999, days: 1 },
  { after: 86_400_000, days: 2 },
  { after: null, days: 0 },
])('$after ms after the servers joined it is day $days', ({ after, days }) => {
  vi.spyOn(mtime, 'getTime').mockReturnValue(1_000_000_000);
  user.doSetPlayerInfo(
    message('LoginSC', {
      playerId: '1',
      playerName: '',
      crossServerOpenTime: after === null ? 0 : 1_000_000_000 - after,
    } as Fields['LoginSC']),
  );
  expect(user.getCrossServerOpenDays()).toBe(days);
});

test('joining a guild asks for its bounties, changing it does not', () => {
  const ask = vi.spyOn(mjuntoProto, 'toJuntoOfferRewardInfo').mockReturnValue();
  user.doSetAttrInfo(attributes({}));
  // 0 to 5 is joining and asks; 5 to 7 is a change and 7 to 0 is leaving, neither of which asks.
  for (const id of [5, 7, 0]) user.setGangId(id);
  expect(ask).toHaveBeenCalledTimes(1);
  expect(user.checkIsInJunto()).toBe(false);
});

test('settings', () => {
  user.doSetSettingInfo([{ optId: 2, value: 1 }]);
  user.doUpdateSettingInfo({ optId: 1, value: 2 });
  expect(take()).toEqual([SETTING_INFO_UPDATE, ['setting', 2]]);
  // Setting 3 never arrived and reads as 0.
  expect([1, 2, 3].map(id => user.getSetByOptId(id))).toEqual([2, 1, 0]);
});

test('the account is remembered; its password only where it is safe', () => {
  const store = mfGlobal.localStorage!;
  user.setLoginInfo({ account: '掌柜', password: 'hush', token: 't' });
  user.saveAccount();
  // With no secret store set, only the account name was written, so a new object starts with an
  // empty password.
  expect(new muser.UserData().loginInfo).toEqual({ account: '掌柜', password: '' });
  store.setItem('Password', 'older');
  // The first object takes the password out of the plain storage and still offers it; the second
  // finds nothing left.
  expect([new muser.UserData(), new muser.UserData()].map(({ loginInfo }) => loginInfo.password)).toEqual([
    'older',
    '',
  ]);

  const safe = new Map<string, string>();
  secretStore.current = {
    getItem: name => safe.get(name) ?? null,
    setItem: (name, value) => void safe.set(name, value),
  };
  // The same leftover, now with a secret store to move it to: it vanishes from one and appears in
  // the other.
  store.setItem('Password', 'old');
  expect(new muser.UserData().loginInfo.password).toBe('old');
  expect([store.getItem('Password'), safe.get('Password')]).toEqual([undefined, 'old']);
  // A login without a password overwrites the remembered one with an empty string, so the old
  // password can't turn up beside the new account.
  user.setLoginInfo({ account: '伙计' });
  user.saveAccount();
  expect(new muser.UserData().loginInfo).toEqual({ account: '伙计', password: '' });
});

test('heroes come, change and are compared with what they were', () => {
  useTables({ role_fight_power: [500, FORCE].map(PropertyID => ({ PropertyID })) });
  // The second message for `a` is ignored, so his level stays 5. Heroes `a` and `b` share config
  // id 1, under which the later one, `b`, is found.
  user.setRoleInfoList([
    role('a', { roleId: 1, level: 5 }),
    role('a', { roleId: 1, level: 6 }),
    role('b', { roleId: 1, level: 9 }),
  ]);
  expect(take()).toEqual([]);
  expect([user.getRoleInfoByRoleUId('a')!.level, user.getRoleInfoByRoleId(1)!.roleUId, user.roleIdList]).toEqual([
    5,
    'b',
    [1],
  ]);

  const a = user.getRoleInfoByRoleUId('a')!;
  user.updateRoleSoulJade('a', [{ uuid: 'j', slv: 1 } as never]);
  // Each jade update takes its snapshot first: the second one keeps slv 1 as the old state while
  // the hero already wears slv 2.
  user.updateRoleSoulJadeInfo('a', { uuid: 'j', slv: 2 } as never);
  expect([a.exquisiteList[0]!.slv, user.getRoleOldInfoByRoleUId('a')!.exquisiteList[0]!.slv]).toEqual([2, 1]);

  expect([a.fight, a.deltaName('force')]).toEqual([0, 0]);
  user.doUpdateKnightAttrInfo('a', { attrId: FORCE, value: 30 });
  user.doUpdateModelAttrInfo('a', 2, { attrId: FORCE, value: 10 });
  expect([a.force, a.deltaId(FORCE), a.modelAttrName(2, 'force'), a.modelAttrId(3, FORCE)]).toEqual([
    30,
    30,
    10,
    undefined,
  ]);

  user.updateOneRole(role('a', { level: 7 }));
  // `first: 0` is given and therefore carried, which marks a waiting reward. The other heroes'
  // messages leave it out and don't count.
  user.updateOneRole(role('c', { roleId: 3, first: 0 }));
  expect(take()).toEqual([ROLE_INFO_UPDATE, NEW_KNIGHT]);
  expect(a).toMatchObject({ roleId: 1, level: 7, force: 30, exquisiteList: [] });
  expect([user.hasRoleHBRewCanGet(3), user.hasKnightHBReward]).toEqual([true, true]);

  user.resetRoleAttrInfo({ roleUId: 'a' });
  expect(a).toMatchObject({ level: 7, force: 0 });
  // Hero `c` was never snapshotted, so there is nothing to subtract.
  expect(user.getRoleInfoByRoleUId('c')!.deltaId(FORCE)).toBeNaN();
  expect(mtrace.takeFaults()).toEqual([]);
});

// Levels are 30, 20 and 31. The cases cover a number given as text, a limit that stops the search,
// results in the order of the given ids, two demands at once, and a field no hero has, which
// excludes nobody.
test.each([
  { ids: null, props: [{ key: 'level', num: 30 }], limit: -1, found: [1, 3] },
  { ids: null, props: [{ key: 'level', num: '30' }], limit: 1, found: [1] },
  { ids: [3, 2, 9], props: [{ key: 'level', num: 20 }], limit: 2, found: [3, 2] },
  {
    ids: null,
    props: [
      { key: 'level', num: 20 },
      { key: 'breakLv', num: 2 },
    ],
    limit: -1,
    found: [2],
  },
  { ids: null, props: [{ key: 'nothing he has', num: 2 }], limit: -1, found: [1, 2, 3] },
])('heroes with $props, at most $limit: $found', ({ ids, props, limit, found }) => {
  user.setRoleInfoList([
    role('a', { roleId: 1, level: 30, breakLv: 1 }),
    role('b', { roleId: 2, level: 20, breakLv: 2 }),
    role('c', { roleId: 3, level: 31, breakLv: 0 }),
  ]);
  expect(user.getRoleIdsByPropOk(ids, props, limit)).toEqual(found);
});

test('line-ups are found by formation, division and number of teams', () => {
  user.setRoleInfoList([role('a', { roleId: 1, level: 5 }), role('b', { roleId: 2 })]);
  user.setFormationList([lineup(102, 0, 2, team('a'), team('b')), lineup(102, 4, 1, team('b'))]);
  // `gone` is unknown and reported; `12` is unknown too but numeric, so it is left out silently.
  // Only `a` keeps a place.
  user.setFormation(lineup(102, 0, 1, team('a', 'gone', '12')));
  expect(take()).toEqual([mcommonEvent.FORMATION_LIST_SC, mcommonEvent.FORMATION_SC]);
  expect(mtrace.takeFaults()).toEqual([expect.stringContaining('set formation not find role info!!! gone')]);

  const places = user.getFmtTeamPosMap(102, 0)!;
  expect(places).toEqual([{ pos: 1, roleId: 1, roleUId: 'a', level: 5 }]);
  expect(user.getFormationPosRoleUId(places, 1)).toBe(places[0]);
  expect(user.getFmtTeamPosMap(102, 0, 2, 1)![0]!.roleUId).toBe('b');
  expect([user.getFormationById(102, 0, 3), user.getFormationById(103, 0)]).toEqual([undefined, undefined]);
  // `b` counts for division 0 although only its two-team line-up holds him: the number of teams
  // plays no part in this question.
  expect([
    user.checkRoleOnBattleByFid(102, 0, 'b'),
    user.checkRoleOnBattleByFid(102, 4, 'a'),
    user.isRoleInFormation('a'),
    user.isRoleInFormation('b', 103),
  ]).toEqual([true, false, true, false]);
});
