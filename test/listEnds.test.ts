import { expect, test } from 'vitest';
import { UiList, UiPackage } from '#src/uikit';
import { PlayedGame } from './playedGame';

/** Lists that usually hold more rows than a low screen has room for. */
const LONG = {
  ActivityBannerModule: 'm_actList',
  BagMainModule: 'm_list_ItemInfo',
  BattleADRecordModule: 'm_list',
  JuntoDonateModule: 'm_listLog',
  JuntoJuyiModule: 'm_listMember',
  JuntoLogModule: 'm_listLog',
  JuntoMemberListModule: 'm_listPeople',
  SpecificSetModule: 'm_headList',
  StrateMainModule: 'm_msList3',
  SwordTaskModule: 'm_list',
};

test('a long list ends within a row, so that the player sees that it goes on', async () => {
  const game = await PlayedGame.as('veteran');
  const visible: Record<string, number> = {};
  for (const [screen, member] of Object.entries(LONG)) {
    await game.open(screen, screen === 'SpecificSetModule' ? { personalType: 1 } : {});
    const list = game.find<UiList>(`${screen}.${member}`);
    const { height } = UiPackage.create(list.defaultItem)!;
    visible[screen] = ((list.height - list.plan.start) % (height + list.plan.gapAlong)) / height;
  }
  const tooFew = Object.entries(visible).filter(([, share]) => share < 0.15 || share > 0.85);
  expect(tooFew).toEqual([]);
});
