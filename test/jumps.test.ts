/*
 * Follows the links that lead to a function from item sources, strategy entries, the function
 * preview and system lines in the chat, and checks where the player ends up. Four generators turn
 * table rows into jumps, each with a name, the function it should reach and the steps to take. The
 * test plays all jumps of a kind in one game and lets faultAfter judge each landing. Faults are
 * collected instead of thrown, so one run reports them together.
 */
import { expect, test } from 'vitest';
import { announce } from '#server/base/chat';
import { eventWindow, LIMITED_EVENT } from '#server/base/limitedEvents';
import { tables } from '#server/core/Tables';
import { munlockUIUtil } from '#src/game/features/guide/UnlockUIUtil';
import type { ChatSysItemFullGui } from '#src/gen/gui/Chat';
import type { UiList } from '#src/uikit';
import { PlayedGame } from '#test/playedGame';

/**
 * The screens from which jumps set out. One of them still lying over the goal counts as a fault.
 */
const [SOURCES, STRATEGY, CHAT] = ['BagItemSourceModule', 'StrateMainModule', 'ChatFullUIModule'];
const GOODS_TAB = 1;
/** Functions that arrive elsewhere than at the screen of their row. */
const ELSEWHERE: Record<number, string> = { 4006: 'TravelMainViewModule', 4011: 'TowerUIModule' };
/** Their links name a guild or a red packet, and are played with those. */
const GUILD_LINKS = [2006, 4040, 4041];
/** The link to it opens only during its hours. */
const BANQUET = 4205;

interface Jump {
  name: string;
  functionId: number;
  take(game: PlayedGame): Promise<unknown>;
}

/**
 * The column holds ids joined by underscores: "12_7" gives the rows 12 and 7, in that order. The
 * strategy entries rely on it, as they use the position as the line to tap.
 */
const sourcesOf = (itemId: number) =>
  String(tables.row('item', 'ItemID', itemId).itemsource)
    .split('_')
    .map(id => tables.row('itemsource', 'ButtonID', Number(id)));

/** An event at set hours offers its way only during them. */
async function waitForEvent(game: PlayedGame, eventId: number): Promise<void> {
  // The clock counts milliseconds and skip takes seconds. With the start 90 minutes ahead,
  // 5,400,000 ms become 5400 s, and 60 more land a minute inside the event.
  await game.skip((eventWindow(game.server, eventId).start - game.server.clock.now()) / 1000 + 60);
  await game.run(2);
  await game.arrive();
}

const itemSources = (): Jump[] =>
  tables.rows('itemsource').map(({ ButtonID, ButtonDes, FunctionID, ActivityID }) => ({
    name: ButtonDes,
    functionId: FunctionID,
    async take(game) {
      // A row without an ActivityID isn't bound to an event and can be taken at once.
      if (ActivityID) await waitForEvent(game, ActivityID);
      await game.open(SOURCES, { itemId: 3010001, num: 1, source: [ButtonID] });
      // Only one source is passed in, so it stands in row 0. A condition shown there would mean
      // that the way is closed to this player.
      expect(game.texts(`${SOURCES}.m_listSource.0.m_txtCondition`), ButtonDes).toEqual([]);
      await game.tap(`${SOURCES}.m_listSource.0.m_btnGo`);
    },
  }));

const strategyEntries = (): Jump[] =>
  tables.rows('strategy_resource').flatMap(({ ProductId }, card) =>
    sourcesOf(ProductId).map(({ ButtonDes, FunctionID }, line) => ({
      name: `${ButtonDes} of item ${ProductId}`,
      functionId: FunctionID,
      // Card and line are positions in the tables, so this holds only while the screen lists its
      // entries in table order.
      async take(game) {
        await game.open(STRATEGY);
        await game.tap(`${STRATEGY}.m_list.${GOODS_TAB}`);
        await game.tap(`${STRATEGY}.m_msList2.${card}`);
        await game.tap(`${STRATEGY}.m_msList2.${card}.m_list.${line}.m_compBtn`);
      },
    })),
  );

/** The preview's rows have no button; tasks and events lead to these functions by their id. */
const previewedFunctions = (): Jump[] =>
  tables
    .rows('scene_function')
    .filter(row => row.ShowOrder)
    .map(({ FunctionName, FunctionID }) => ({
      name: FunctionName,
      functionId: FunctionID,
      // Calls the function's opener directly; being async, it returns the promise that a jump has
      // to return.
      take: async () => munlockUIUtil.showGuiModuleByFunctionId(FunctionID),
    }));

const chatLinks = (): Jump[] =>
  tables
    .rows('system_message')
    .filter(row => row.HyperlinkCon && !GUILD_LINKS.includes(row.FunctionID))
    .map(({ MessageID, FunctionID }) => ({
      name: `line ${MessageID}`,
      functionId: FunctionID,
      async take(game) {
        // The wait comes before the chat is opened, because it moves the clock and arrives anew.
        if (FunctionID === BANQUET) await waitForEvent(game, LIMITED_EVENT.BANQUET);
        await game.open(CHAT);
        await game.tap(`${CHAT}.m_btnSys`);
        announce(game.server, MessageID, { values: ['甲', '乙', '丙'] });
        await game.run(1);
        // The second run above lets the announcement reach the list, where the newest line is the
        // last child.
        const row = game.find<UiList>(`${CHAT}.m_listSys`).children.at(-1) as ChatSysItemFullGui;
        // Calls the link's handler by its name instead of tapping on the text. If the line has no
        // link to this function, this throws and ends the test.
        row.m_lblContent.label.handlers.get(`func_${FunctionID}`)!('');
      },
    }));

/** What is wrong where the player stands after a jump; nothing if the function's screen is there to be touched. */
function faultAfter(game: PlayedGame, functionId: number): string | undefined {
  const { TaskModule, FunctionName, MainFunction } = tables.row('scene_function', 'FunctionID', functionId);
  const goal = ELSEWHERE[functionId] ?? TaskModule;
  if (!game.screens.includes(goal)) return `no ${goal} among ${game.screens.join(', ')} ${game.toasts.at(-1)}`;
  // Only the screens above the goal matter, and of these only the ones a jump sets out from. With
  // the chat above the mail screen, the fault reads "MailModule lies under ChatFullUIModule";
  // other popups on top are accepted.
  const covering = game.screens
    .slice(game.screens.indexOf(goal) + 1)
    .filter(name => [SOURCES, STRATEGY, CHAT].includes(name));
  if (covering.length) return `${goal} lies under ${covering.join(', ')}`;
  // Several functions share the store screen, so reaching it isn't enough: the shop's name has to
  // begin with the function's name. An empty name counts as the wrong shop.
  const isShop = goal === 'StoreMainModule' && MainFunction;
  const [shop = ''] = isShop ? game.texts(`${goal}.m_shopName`) : [];
  if (isShop && !shop.startsWith(FunctionName)) return `in the shop ${shop}`;
}

test.each([
  ['item source', itemSources],
  ['strategy entry', strategyEntries],
  ['previewed function', previewedFunctions],
  ['chat link', chatLinks],
])(
  'every %s arrives',
  async (_, jumps) => {
    const game = await PlayedGame.as('veteran');
    const faults: string[] = [];
    for (const jump of jumps()) {
      await game.arrive();
      await jump.take(game);
      // Gives the screens two seconds to open and close before the landing is judged.
      await game.run(2);
      const fault = faultAfter(game, jump.functionId);
      if (fault) faults.push(`${jump.name}: ${fault}`);
    }
    expect(faults).toEqual([]);
  },
  120_000,
);
