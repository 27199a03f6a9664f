import { mmodule, mtime } from '#src/framework';
import { ActivityLimitLogic } from '#src/game/features/activity/ActivityLimitLogic';
import { ActivityLogic } from '#src/game/features/activity/ActivityLogic';
import { ChatLogic } from '#src/game/features/chat/ChatLogic';
import { ModuleName } from '#src/game/config/ModuleName';
import { UnlockLogic } from '#src/game/features/guide/UnlockLogic';
import type { MainSceneModule } from '#src/game/features/lobby/screens/MainSceneModule';
import { muser } from '#src/game/player/UserData';
import { mtravelProto } from '#src/game/features/travel/TravelProto';
import { WorldLogic } from '#src/game/features/world/WorldLogic';
import type { ActivityInfo } from '#src/gen/messages';
import type { UiComponent } from '#src/uikit';
import { asPlayer } from '#test/asPlayer';
import type { GalleryEntry } from './GalleryEntry';
import { openScreen } from './openScreen';
import { seconds } from './until';

const TALL: [number, number] = [750, 1624];
const lobby = () => mmodule.getManager().getModule(ModuleName.MainSceneModule) as MainSceneModule;

/** Offers of all kinds, some with something to claim. */
function runOffers(): void {
  const day = mtime.ONE_DAY_MILLSECS;
  const now = mtime.getTime();
  const kinds = [
    [201, 1],
    [401, 1],
    [1701, 1],
    [501, 1],
    [1801, 1],
    [701, 1],
  ] as const;
  const list = kinds.map(([businessID, batch], i) => ({
    id: i + 1,
    businessID,
    batch,
    startTime: 0,
    endTime: now + (i === 3 ? day / 3 : 6.5 * day),
    hint: (i + 1) % 2,
    dailyGiftList: [],
  }));
  ActivityLogic.instance.setActivityListInfo(list as unknown as ActivityInfo[]);
  const today = { activityId: 201, state: 'open', isSign: false };
  ActivityLimitLogic.instance.getLobbyActivityLimit = () => [{ activityId: 101, state: 'pre', isSign: false }, today];
}

function chat(): void {
  const line = (playerName: string, msg: string) => ({
    type: 1,
    channelId: 3,
    chatInfo: { playerName, msg, playerId: '1' },
  });
  ChatLogic.instance.onReceiveMessage([
    line('常欠', '谁有三文钱，下个月还。'),
    line('唐小满', '演武场三缺一，速来！'),
  ] as never);
}

/** Everything open and, where `red`, something waiting behind every door. */
async function town(red: boolean, offset = 590): Promise<void> {
  await asPlayer();
  muser.myData.setFirstRecharge(2);
  mtravelProto.affairInfoRes({ traveId: 19, cmptMazeNode: [], rewardBoxList: [], lastTraveId: 18 });
  UnlockLogic.instance.setAllUnlock(true);
  if (red) runOffers();
  chat();
  await openScreen(ModuleName.MainSceneModule);
  lobby().updateScrollViewOffset(offset);
  const { m_bg, m_bottom } = lobby().guiComp;
  const doors = [m_bg.m_layer1, m_bg.m_layer2, m_bg.m_layer3, m_bottom].flatMap(
    (part: UiComponent) => part.children,
  ) as unknown as { setRed?(flag: boolean): void }[];
  if (red) doors.forEach((door, i) => door.setRed?.(i % 3 !== 0));
  await seconds(1);
}

export const entries: GalleryEntry[] = [
  { screen: 'MainSceneModule', open: () => town(true) },
  { screen: 'MainSceneModule tall', size: TALL, open: () => town(false, 1100) },
  {
    screen: 'MainSceneModule new',
    async open() {
      await asPlayer();
      Object.assign(muser.myData.attrInfo, { level: 1, fight: 284, title: 0 });
      chat();
      await openScreen(ModuleName.MainSceneModule);
      await seconds(9);
    },
  },
  {
    screen: 'DinnerMaskModule',
    async open() {
      await town(true);
      await openScreen(ModuleName.DinnerMaskModule, { btn: lobby().guiComp.m_left.m_optionList.getChildAt(0)! });
    },
  },
  {
    screen: 'LobbyRandomBuildModule',
    async open() {
      await town(false);
      WorldLogic.instance.initNpcListInfo(
        [1021301, 1029012, 1020101].map((npcId, i) => ({ npcId, mapId: i + 1, buildId: (i + 1) * 100 + 1 })),
      );
      await openScreen(ModuleName.LobbyRandomBuildModule);
    },
  },
];
