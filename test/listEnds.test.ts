/*
 * Opens long lists at two screen heights and measures how much of the last visible row is inside
 * the window. The row has to be cut off clearly, since a list that ends between two rows looks
 * complete.
 */
import { afterEach, expect, test } from 'vitest';
import { engine, type Point } from '#src/engine';
import { UiList } from '#src/uikit';
import { PlayedGame } from './playedGame';

const [LOW, HIGH] = [1334, 1624];
const resize = (height: number) => engine.screen.resize(engine.screen.design.width, height);
// The tests share one engine, so its height is put back after each of them.
afterEach(() => resize(LOW));

/** What some screens are opened with. */
const DATA: Record<string, Record<string, unknown>> = {
  RankSingleListModule: { rankId: 208, noPreNext: true },
  SpecificSetModule: { personalType: 1 },
  WorldBossMainModule: { activityId: 101 },
};

/** Lists that usually hold more rows than a screen has room for. */
const LONG = {
  ActivityBannerModule: 'm_actList',
  ActivityPrivilegeGiftModule: 'm_activityList',
  BagMainModule: 'm_list_ItemInfo',
  BattleADRecordModule: 'm_list',
  GuidePreviewModule: 'm_mlist',
  JuntoDonateModule: 'm_listLog',
  JuntoJuyiModule: 'm_listMember',
  JuntoLogModule: 'm_listLog',
  JuntoMemberListModule: 'm_listPeople',
  JuntoOfferRewardModule: 'm_mlistPersonal',
  NoticeMainModule: 'm_listPage',
  RankSingleListModule: 'm_listCtx.m_listRank',
  SpecificSetModule: 'm_headList',
  StrateMainModule: 'm_msList3',
  SwordTaskModule: 'm_list',
  WelfChargingModule: 'm_list',
  WelfDailyOverModule: 'm_list',
  WorldBossMainModule: 'm_listRankPersonal',
};

test.each([LOW, HIGH])(
  'a long list ends within a row, so that the player sees that it goes on (screens %i high)',
  async height => {
    const game = await PlayedGame.as('veteran');
    resize(height);
    const shown: Record<string, number> = {};
    for (const [screen, member] of Object.entries(LONG)) {
      await game.open(screen, DATA[screen] ?? {});
      const list = game.find<UiList>(`${screen}.${member}`);
      // Sixty bare rows overflow the window whatever the account holds. The renderer goes first,
      // or it would be asked to fill rows that have no data.
      list.itemRenderer = null;
      list.numItems = 60;
      const { plan } = list;
      // The distance from the row's start to the window's end, along the way the list scrolls.
      const room = ({ x, y }: Point) => plan.along(list) - (plan.sideways ? x : y);
      const last = list.children.findLast(row => room(row) > 0)!;
      // In a window of 500, a row of 100 that starts at 450 has 50 inside, a share of 0.5. One
      // starting at 410 has 0.9, looks whole and is reported.
      shown[screen] = room(last) / plan.along(last);
    }
    const tooFew = Object.entries(shown).filter(([, share]) => share < 0.15 || share > 0.85);
    expect(tooFew).toEqual([]);
  },
);
