/*
 * Plays whole sessions against a test server and checks which popups and success screens come up,
 * in what order, and when they hold back. Each test starts its own PlayedGame, sets something off
 * through a server push, a gift, a client request or a screen, and then moves the game on with
 * `run` or waits with `shown`. What is up is read from ModuleManager or from `game.screens`.
 * `game.server.trouble.late` makes answers late by that many seconds, so the place where a test
 * sets it decides which requests are affected.
 */
import { expect, test } from 'vitest';
import { setRoadNode } from '#server/base/character';
import { heroesOf, setStage } from '#server/base/heroes';
import type { Player } from '#server/core/Player';
import { tables } from '#server/core/Tables';
import { addTip } from '#server/features/task/tips';
import { road } from '#server/features/travel/road';
import { mmodule, ModuleManager } from '#src/framework';
import { GLOBAL_ID } from '#src/game/config/GlobalId';
import { ModuleName } from '#src/game/config/ModuleName';
import { ITEM_ID } from '#src/game/config/ItemId';
import { mcrossServerProto } from '#src/game/features/crossserver/CrossServerProto';
import { mjuntoConst } from '#src/game/features/junto/JuntoConst';
import { mjuntoProto } from '#src/game/features/junto/JuntoProto';
import { mknightConst } from '#src/game/features/knight/KnightConst';
import { mknightProto } from '#src/game/features/knight/KnightProto';
import { mworldNpcProto } from '#src/game/features/npc/WorldNpcProto';
import { muserInfoProto } from '#src/game/features/profile/UserInfoProto';
import { mtowerConst } from '#src/game/features/tower/TowerConst';
import { mtowerProto } from '#src/game/features/tower/TowerProto';
import { WorldResInstanceLogic } from '#src/game/features/world/WorldResInstanceLogic';
import { mworldResInstanceProto } from '#src/game/features/world/WorldResInstanceProto';
import { PacketID } from '#src/game/net/PacketID';
import { muser } from '#src/game/player/UserData';
import { PlayedGame } from '#test/playedGame';

const { BUILD_ID } = mjuntoConst;
const { AWAKE } = mknightConst.KNIGHT_UPGRADE_REQ_TYPE;
const { UPGRADE_ONE } = mknightConst.KNIGHT_UPGRADE_OPT_TYPE;
const LAST_STAGE = 72;
/**
 * Used twice for the wheel: as the AffairID under which its option is found in the table, and as
 * the second argument of the request.
 */
const WHEEL_OWNER = 1020101;
const POWER = 'FightPowerUpModule';
const TASK = 'TaskTipsModule';

/** Of popups and success screens; town and road, toasts and flying goods are none. */
const isMoment = (name: string) =>
  !/^(MainScene|TravelMainView|Toast|PropToastt|PropCollectAnim|Log|KnightAttrUp)Module$/.test(name);
/** The others just close. */
const CHESTS: Partial<Record<string, string>> = {
  WorldNpcFavorUpModule: 'm_imgBoxIcon',
  TravelResultAniModule: 'm_chestArea',
};

/** Looks at each for a second and taps it away, until nothing more comes; those that were up together are in one entry. */
async function watchMoments(game: PlayedGame): Promise<string[]> {
  const seen: string[] = [];
  // Once something has been seen, 2.5 seconds with nothing up end the watch, as `quiet` goes from
  // 0 to 0.5 before the next look. This must stay above the 2.1 seconds for which PopupLogic holds
  // back a finished task, or the watch could end before it comes.
  for (let quiet = 0; quiet < 3; quiet += 0.5) {
    await game.run(0.5);
    const up = [...ModuleManager.instance.modules.values()].filter(one => one.isOpened && isMoment(one.moduleName));
    if (!up.length) continue;
    quiet = 0;
    const names = up.map(one => one.moduleName).join(' + ');
    // What stays up over several looks is listed once. Two of one kind with nothing seen between
    // them also make one entry.
    if (names !== seen.at(-1)) seen.push(names);
    await game.run(1);
    // Only the first is closed here; whatever was up beside it is left for the next look.
    const name = up[0]!.moduleName;
    // The fight power and the task strip are not closed by hand, so the watch ends only if they
    // leave by themselves.
    if (CHESTS[name]) await game.tap(`${name}.${CHESTS[name]}`, 2);
    else if (![POWER, TASK].includes(name)) mmodule.hideModule(name);
  }
  return seen;
}

const favourRises = ({ player }: PlayedGame, oFavLv: number) =>
  player.push(PacketID.WS_MSG_WORLD_NPC_FAVOR_UP, { npcId: 1020401, oFavLv, nFavLv: oFavLv + 1, giftId: 3000730 });

/**
 * Counts from the value the client holds now, so that the push is a rise of 100 whatever the
 * player started with.
 */
const powerRises = ({ player }: PlayedGame) =>
  player.push(PacketID.WS_MSG_PUSH_PLAY_ATTR, {
    attrType: GLOBAL_ID.USER_FIGHT,
    value: String(muser.myData.attrInfo.fight + 100),
  });

// `first` names what has to come before the fight power and the finished task; the test appends
// these two itself.
test.each<{ what: string; act: (game: PlayedGame) => unknown; first: string[] }>([
  {
    what: 'two rewards',
    // Grants of 1 and of 2 silver are expected as a single entry, since PopupLogic joins gains
    // that fit the same list.
    act: ({ player }) => [1, 2].forEach(num => player.give([{ itemId: ITEM_ID.SILVER, num }], 1)),
    first: ['PropModule'],
  },
  {
    what: 'many levels at once',
    act: ({ player }) => player.give([{ itemId: ITEM_ID.POPULARITY, num: 500 }]),
    first: ['UserLvUpgradeModule'],
  },
  {
    what: 'two levels of favour, each with a chest',
    // The rises go from 1 to 2 and from 2 to 3. The chest of the first has to come before the
    // second rise is celebrated.
    act: game => [1, 2].forEach(level => favourRises(game, level)),
    first: ['WorldNpcFavorUpModule', 'PropModule', 'WorldNpcFavorUpModule', 'PropModule'],
  },
  {
    what: 'fragments for four treasures',
    act: ({ player }) =>
      player.give(
        [1150, 1151, 1152, 1153].map(id => ({ itemId: 3090000 + id, num: 50 })),
        1,
      ),
    first: ['PropModule', 'TreasureActiveTipModule'],
  },
  {
    what: "a screen's own success, and a reward",
    // The success screen is opened directly, past the queue of PopupLogic, and the reward still
    // has to wait until it closes.
    act: ({ player }) => {
      mmodule.showGuiModule('KnightUpLayerSuccModule', { roleUId: heroesOf(player)[0]!.roleUId, describeId: 0 });
      player.give([{ itemId: ITEM_ID.SILVER, num: 1 }], 1);
    },
    first: ['KnightUpLayerSuccModule', 'PropModule'],
  },
  {
    what: "a chapter's chest",
    act: game => {
      Object.assign(road.of(game.player), { boxes: [11] });
      game.server.trouble.late = 1;
      mmodule.showGuiModule('TravelMainViewModule');
    },
    first: ['TravelResultAniModule', 'PropModule', 'UserLvUpgradeModule', 'TravelNextUnlockModule'],
  },
])('$what: one after the other, then the fight power, then finished tasks', async ({ act, first }) => {
  // The callback prepares the player before the session is played.
  const game = await PlayedGame.as('newcomer', player => setRoadNode(player, 14));
  const { player } = game;
  // Not awaited, so that the deed, the fight power and the finished task all compete for the same
  // moment.
  act(game);
  powerRises(game);
  addTip(player, 1, '办完一件');
  // The hook is called by hand here instead of being left to a request. The feature is found by
  // what it has to run after, and the test throws if there is none.
  game.server.features.find(feature => feature.after?.includes('task/achievements'))!.afterRequest!(player);
  // In POPUP_ZINDEX, POWER is -1 and TASK is -2, which puts them last in this order. Two popups up
  // together would give one entry with a plus sign and fail the comparison.
  expect(await watchMoments(game)).toEqual([...first, POWER, TASK]);
});

// `deeds` gives functions instead of sending at once, so that the test can space the requests out
// after it has made the line slow.
test.each<{ what: string; late: number; screen: string; deeds: (player: Player) => (() => void)[]; shows: string }>([
  {
    what: 'two buildings',
    late: 0.3,
    screen: 'JuntoBuildUpModule',
    deeds: () => [BUILD_ID.JUYI, BUILD_ID.STORE].map(id => () => mjuntoProto.toGangLvUpBuildingReq(id)),
    shows: 'JuntoBuildUpSuccessModule',
  },
  {
    what: 'the awakenings of two heroes, each on a full screen',
    late: 2.5,
    screen: 'KnightDetailModule',
    deeds: player =>
      heroesOf(player)
        .slice(0, 2)
        .map(
          ({ roleUId }) =>
            () =>
              mknightProto.optKnightInfoReq(AWAKE, UPGRADE_ONE, roleUId),
        ),
    shows: 'KnightAwakeSuccModule',
  },
])('$what are celebrated one after the other, on a line $late s late', async ({ late, screen, deeds, shows }) => {
  // The two heroes prepared here are the same first two that the awakening row asks for. 200 of
  // every item in the table are there to pay with.
  const game = await PlayedGame.as('veteran', player => {
    for (const hero of heroesOf(player).slice(0, 2)) setStage(hero, LAST_STAGE);
    player.give(tables.rows('item').map(row => ({ itemId: row.ItemID, num: 200 })));
  });
  await game.open(screen, { roleUId: heroesOf(game.player)[0]!.roleUId });
  // Set only after the screen is open, so that just the deeds meet the slow line.
  game.server.trouble.late = late;
  for (const deed of deeds(game.player)) {
    deed();
    // Shorter than both delays, 0.3 and 2.5 seconds, so the second request leaves before the first
    // answer is there.
    await game.run(0.2);
  }
  const seen = new Set<string>();
  for (let i = 0; i < 2; i++) {
    await game.shown(shows);
    await game.run(1);
    // Collects the texts in a set: one celebration shown twice would leave a size of 1 instead of
    // 2.
    seen.add(game.texts(shows).join());
    mmodule.hideModule(shows);
    await game.run(0.5);
  }
  expect([seen.size, game.screens.includes(shows)]).toEqual([2, false]);
});

test('the fight power waits until the player has closed what celebrates something of its own', async () => {
  const game = await PlayedGame.as('veteran');
  const itemList = [{ itemId: ITEM_ID.SILVER, num: 1 }];
  for (const [name, data] of Object.entries({
    TreasureEquipActivePreviewModule: { treasureId: 1003, subPageIndex: 0 },
    CloudSpaceSDRewModule: { itemList },
    CrossServerGiveResultModule: { list: itemList },
    [ModuleName.WorldDrawNumGetUI]: { chDegree: 1, addNum: 1 },
  })) {
    await game.open(name, data);
    powerRises(game);
    // Longer than the two seconds for which the fight power waits for more to rise, so by now only
    // the open screen can hold it back.
    await game.run(4);
    expect(game.screens, name).not.toContain(POWER);
    mmodule.hideModule(name);
    await game.shown(POWER);
    // Gives the strip time to leave before the next screen of the loop opens.
    await game.run(3);
  }
});

// The reverse order of the test above: the fight power is already up, and PopupLogic hides it just
// before a screen with `isMoment` shows.
test('the fight power of the deed before leaves what is celebrated now uncovered', async () => {
  const game = await PlayedGame.as('veteran');
  powerRises(game);
  await game.shown(POWER);
  await game.open('KnightUpLayerSuccModule', { roleUId: heroesOf(game.player)[0]!.roleUId, describeId: 0 });
  expect(game.screens).toEqual(['MainSceneModule', 'KnightUpLayerSuccModule']);
});

// The hand-in opens a screen and closes it right after asking. The other rows ask without opening
// any.
test.each<[string, (game: PlayedGame) => unknown]>([
  ['a gift code', () => muserInfoProto.toGetCdKeyRewardReq('JIANGHU')],
  ['a swept floor', () => mtowerProto.towerMopupReq(mtowerConst.TOWER_ID.MAIN)],
  [
    'a hand-in',
    async game => {
      await game.open('CrossServerMainModule');
      mmodule.hideModule('PlayTeachingCrossModule');
      mcrossServerProto.crossServerGiveItemReq({ stage: 2, num: 1, type: 2 });
      mmodule.hideModule('CrossServerMainModule');
    },
  ],
  [
    'a quick errand',
    () => mworldResInstanceProto.resourceMissionFastPassReq(WorldResInstanceLogic.instance.getResInstanceMission()[0]!),
  ],
  [
    'a turn of the wheel',
    () => mworldNpcProto.npcTurnta(tables.row('world_option', 'AffairID', WHEEL_OWNER).OptionID, WHEEL_OWNER),
  ],
])('%s is shown also when the player has left before the answer', async (_, ask) => {
  const game = await PlayedGame.as('veteran');
  game.server.trouble.late = 2.5;
  await ask(game);
  await game.shown('PropModule');
});
