import { expect, test } from 'vitest';
import { UiList, UiPackage } from '#src/uikit';
import { PlayedGame } from './playedGame';

/** What some screens are opened with. */
const DATA: Record<string, Record<string, unknown>> = {
  RankSingleListModule: { rankId: 208, noPreNext: true },
  SpecificSetModule: { personalType: 1 },
};

/** Lists that usually hold more rows than a low screen has room for. */
const LONG = {
  ActivityBannerModule: 'm_actList',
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
};

test('a long list ends within a row, so that the player sees that it goes on', async () => {
  const game = await PlayedGame.as('veteran');
  const visible: Record<string, number> = {};
  for (const [screen, member] of Object.entries(LONG)) {
    await game.open(screen, DATA[screen] ?? {});
    const list = game.find<UiList>(`${screen}.${member}`);
    const { plan } = list;
    const row = plan.along(UiPackage.create(list.defaultItem)!);
    visible[screen] = ((plan.along(list) - plan.start) % (row + plan.gapAlong)) / row;
  }
  const tooFew = Object.entries(visible).filter(([, share]) => share < 0.15 || share > 0.85);
  expect(tooFew).toEqual([]);
});
