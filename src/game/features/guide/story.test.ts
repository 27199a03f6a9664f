/*
 * Plays story events through the real dialogue screens against the server's own runner and checks
 * that both sides agree on how each ended. `playThrough` does the tapping, `playEvent` joins
 * client and server and collects what was sent and paid, and `withoutBattleScreen` shortens fights
 * to their answer. The tests around them cover the server's checks, announcements held back during
 * an event, the opening film and comic, the guided prologue and the layout of long names. Several
 * tests depend on the order of their steps, because one player's state carries over from event to
 * event.
 */
import { expect, onTestFinished, test, vi } from 'vitest';
import { isAffairDone, playAffair } from '#server/base/affairs';
import { character } from '#server/base/character';
import { setAmount } from '#server/base/wallet';
import { type Row, tables } from '#server/core/Tables';
import { engine, FVideo, type Point } from '#src/engine';
import { AudioManager, mmodule } from '#src/framework';
import { ITEM_ID, ITEM_TYPE } from '#src/game/config/ItemId';
import { ModuleName } from '#src/game/config/ModuleName';
import { BattleLogic } from '#src/game/features/battle/BattleLogic';
import { muser } from '#src/game/player/UserData';
import type { AffairResultInfo } from '#src/gen/messages';
import { type UiText, uiTouch } from '#src/uikit';
import { PlayedGame } from '#test/playedGame';
import { finger, middleOf, tapAt, touchPoint } from '#test/touch';
import { type EventOptionReq, MAZE_OPTION_TYPE, MAZE_STATE, OPTIONS } from '#src/game/features/guide/CommonEventConst';
import { CommonEventLogic } from '#src/game/features/guide/CommonEventLogic';

const { CommonEventModule, MainSceneModule, TravelMazeModule, NewNameModule, BoxGameModule, CartoonModule } =
  ModuleName;
const { CLOSE, MAZE_MERCHANT } = MAZE_OPTION_TYPE;
const { NORMAL, COMPLETE, ERROR } = MAZE_STATE;
const FERRY = 30013;
/** After the fight each camp has an end of its own. */
const ENDS_BY_CAMP = [402, 1102, 1802, 2402, 3102];

/** Taps quickly through the open dialogue and its panels, taking option `choice` where there are several. */
async function playThrough(game: PlayedGame, choice = 1, until = () => !mmodule.isShowByModule(CommonEventModule)) {
  // While `hitsNew` holds for the point, this round passes without a tap and a later round tries
  // again.
  const tapOnce = (at: Point) => uiTouch.hitsNew(at.x, at.y) || tapAt(at);
  // Returns the point even if the tap was held back, so that the caller does not fall through to
  // another option in the same round.
  const touch = (path: string) => {
    const at = touchPoint(game.find(path));
    if (at) tapOnce(at);
    return at;
  };
  for (let i = 0; i < 200 && !until(); i++) {
    const top = mmodule.getManager().getTopModule();
    if (top?.isOpened) {
      const options = `${CommonEventModule}.m_chatItem.m_option`;
      if (top.moduleName === CommonEventModule)
        void (touch(options + choice) || touch(options + 1) || touch(`${CommonEventModule}.m_bg`));
      else if (top.moduleName === NewNameModule) touch(`${NewNameModule}.m_btnConfirm`);
      else if (top.moduleName === BoxGameModule) tapOnce(middleOf(top.guiComp.getChild('box1')!));
      else if (top.moduleName === CartoonModule) tapOnce({ x: 375, y: 60 });
    }
    await game.run(4 / 30);
  }
  // The loop also ends after 200 rounds, so the condition is asked once more; the error names the
  // screens on which the play got stuck.
  if (!until()) throw new Error(`stuck at ${game.screens.join(', ')}`);
}

/** Plays an event against the server's runner, as a feature would, and tells how both sides ended. */
async function playEvent(game: PlayedGame, affairID: number, choice = 1) {
  // `paid` adds up the server's `eventFlag`, so 1 means that the event was finished exactly once
  // and 0 that it was not.
  const ended = { sent: [] as EventOptionReq[], client: 0, paid: 0 };
  mmodule.showGuiModule(CommonEventModule, {
    affairID,
    isShowReward: false,
    eventEndCallback: (_, client) => (ended.client = client),
    sendCallback(req) {
      ended.sent.push(req);
      const result = playAffair(game.player, affairID, req);
      ended.paid += result.eventFlag;
      // The answer arrives after the sending code has returned, as one from a network would, and
      // not in the middle of it.
      queueMicrotask(() => CommonEventLogic.instance.updateEvent(result as AffairResultInfo));
    },
  });
  await playThrough(game, choice);
  await game.run(2 / 30);
  return { ...ended, server: CommonEventLogic.instance.eventData!.serviceStatus };
}

/** The server fights as always; only the battle screen is left out. */
function withoutBattleScreen(): void {
  let leave: (() => void) | undefined;
  const spies = [
    vi.spyOn(BattleLogic.prototype, 'doBattle').mockImplementation((_, callbacks) => {
      // Kept before the request goes out, because the answer leads to `setFightInfo`, which needs
      // it. The `true` does not decide the event: `startEventFight` merely reports it, and the
      // server's answer says who won.
      leave = () => callbacks!.battleEndFunc!(true);
      callbacks!.battleReqFunc!();
    }),
    vi.spyOn(BattleLogic.prototype, 'setFightInfo').mockImplementation(() => queueMicrotask(leave!)),
  ];
  onTestFinished(() => spies.forEach(spy => spy.mockRestore()));
}

// One blow would end an easier fight in the same way each time.
test('a fight that was won before the line was lost is the same fight again, until the event has ended', async () => {
  const game = await PlayedGame.as('veteran');
  const [SHADOWS, FIGHT, END] = [2502, 250203, 250204];
  const play = (dlgId: number) => playAffair(game.player, SHADOWS, { dlgId, option: 1 });
  // Asks the server for the fight and returns it decoded, so that two fights can be compared blow
  // by blow. It also requires a victory, since only that leads on to `END`.
  const fight = () => {
    const { evtInfo, nextDlg } = play(FIGHT);
    expect(nextDlg).toBe(END);
    return game.server.protocol.decode('FightSC', evtInfo!.value as Uint8Array);
  };
  const won = fight();
  await game.reconnect();
  // The stored fight has to survive the new connection; a player could otherwise reconnect until a
  // fight goes well.
  expect(fight()).toEqual(won);
  expect(play(END).eventFlag).toBe(1);
  // Finishing the event drops the stored fight. This also shows that the equality above is no
  // accident, since a fresh fight turns out differently.
  expect(fight()).not.toEqual(won);
});

// Walks through the whole event table, so a new event is tested without being named here. The loop
// covers each option of a fork; the plays after it change the player's silver and name to reach
// ends that depend on those.
test('every story event plays to each of its ends, and pays once where it is finished', async () => {
  const game = await PlayedGame.as('veteran');
  withoutBattleScreen();
  const lastLines = new Set<number>();
  const isLast = (line: Row<'affair_dialogue'>) => line.OptionParam1 === String(line.DialogueOrder);
  for (const { AffairID, DialogueID } of tables.rows('affair_base')) {
    const lines = tables.where('affair_dialogue', 'DialogueID', DialogueID);
    // The first line with a second option stands for the event's choice. An event without one is
    // played once, with option 1, and `type` is then undefined, which expects the normal end.
    const fork = lines.find(line => line.Option2);
    for (const n of OPTIONS.filter(one => one === 1 || fork?.[`Option${one}`])) {
      const type = fork?.[`OptionType${n}`];
      const { sent, ...ended } = await playEvent(game, AffairID, n);
      // Closing leaves the event unfinished on both sides. A merchant completes it for the client
      // alone, so the server still has it open and pays nothing.
      const expected =
        type === CLOSE
          ? { client: ERROR, server: NORMAL, paid: 0 }
          : type === MAZE_MERCHANT
            ? { client: COMPLETE, server: NORMAL, paid: 0 }
            : { client: COMPLETE, server: COMPLETE, paid: 1 };
      // The event and option are put on both sides so that a failure tells which play went wrong.
      expect({ AffairID, n, ...ended }).toEqual({ AffairID, n, ...expected });
      for (const { dlgId } of sent) lastLines.add(dlgId);
      // Rewards and other screens left open would catch the taps meant for the next event.
      for (const name of game.screens) if (name !== MainSceneModule) mmodule.hideModule(name);
    }
  }
  // One less than the 3 that the ferry takes, so this play goes the way of someone who cannot pay.
  setAmount(game.player, ITEM_ID.SILVER, 2);
  for (const { dlgId } of (await playEvent(game, FERRY)).sent) lastLines.add(dlgId);
  setAmount(game.player, ITEM_ID.MORAL, -10);
  for (const affairId of ENDS_BY_CAMP)
    for (const { dlgId } of (await playEvent(game, affairId)).sent) lastLines.add(dlgId);
  // Each last line in the table must have been sent at some point. One that no play reaches fails
  // the test with its number.
  const unplayed = tables.rows('affair_dialogue').filter(line => isLast(line) && !lastLines.has(line.DialogueOrder));
  expect(unplayed.map(line => line.DialogueOrder)).toEqual([]);
});

// Both jokes are played by the same player, and their effects add up: the first leaves `isHonest`
// true, the second tips it over. Swapping them would change what each one shows.
test('a choice tells what it does to the name, and one joke does not change the side', async () => {
  const game = await PlayedGame.as('newcomer');
  const joke = async (affairId: number) => {
    await playEvent(game, affairId, 2);
    await game.run(4);
    return [muser.myData.isHonest, game.toasts.at(-1)];
  };
  expect(await joke(302)).toEqual([true, '道德 -3，簿子上也记着呢']);
  expect(await joke(802)).toEqual([false, expect.stringContaining('如今你算邪道中人')]);
});

test('a lost fight leaves the event unfinished, and a level gained meanwhile is still announced', async () => {
  const game = await PlayedGame.as('newcomer');
  withoutBattleScreen();
  const levelUp = vi.fn();
  // Not awaited yet, so that the level can be reported in the middle of the event.
  const playing = playEvent(game, 1802);
  await game.shown(CommonEventModule);
  CommonEventLogic.instance.showLevelView(levelUp);
  expect(levelUp).not.toHaveBeenCalled();
  expect(await playing).toMatchObject({ client: ERROR, server: NORMAL, paid: 0 });
  expect(levelUp).toHaveBeenCalledOnce();
});

test('a level gained in an event that the server never ends is announced with the next one', async () => {
  await PlayedGame.as('newcomer');
  const logic = CommonEventLogic.instance;
  const levelUp = vi.fn();
  logic.initEventData(true);
  logic.showLevelView(levelUp);
  // The client's side alone is complete here; without the server's end the announcement stays held
  // back.
  logic.updateEventClientStatus(COMPLETE);
  expect(levelUp).not.toHaveBeenCalled();
  // The first new event releases the announcement, and the second proves that it was not kept for
  // another time.
  for (let i = 0; i < 2; i++) logic.initEventData(true);
  expect(levelUp).toHaveBeenCalledOnce();
});

test('heroes of two reward lists are presented one after the other', async () => {
  const game = await PlayedGame.as('veteran');
  const { RecruitRoleModule } = ModuleName;
  const isNotable = (roleId: number) => tables.find('role', 'RoleID', roleId)?.ShowMark === 1;
  const heroes = tables.rows('item').filter(item => item.ItemType === ITEM_TYPE.ITEM_ROLE && isNotable(item.Param1));
  const done = vi.fn();
  const shown: unknown[] = [];
  // Both lists are handed over before any hero is on screen, so the second has to queue behind the
  // first. `done` belongs to each list and is therefore expected twice.
  for (const { ItemID } of heroes.slice(0, 2)) CommonEventLogic.instance.showDisView([{ itemId: ItemID }], done);
  for (let i = 0; i < 2; i++) {
    await game.run(2);
    shown.push((game.data[RecruitRoleModule] as { roleId: number }).roleId);
    // The next hero comes up only after this screen is gone.
    mmodule.hideModule(RecruitRoleModule);
  }
  await game.run(1);
  expect([shown, done.mock.calls.length]).toEqual([heroes.slice(0, 2).map(item => item.Param1), 2]);
});

test('the server lets nobody past a fight, takes a price once, and checks the name', async () => {
  const { player } = await PlayedGame.as('newcomer');
  // Returns a function and does not play at once, because `toThrow` has to make the call itself.
  const step =
    (affairId: number, dlgId: number, option = 1, para = '') =>
    () =>
      playAffair(player, affairId, { dlgId, option, para });
  expect(step(102, 10204)).toThrow('还没讲到');
  expect(step(102, 10201)).toThrow('还没讲到');
  expect(step(102, 20103)).toThrow('还没讲到');
  expect(step(102, 10203, 2)).toThrow('没有这个选项');
  expect(step(101, 10103, 1, '<b>侠')).toThrow('汉字');
  const coins = player.count(ITEM_ID.SILVER);
  // The same step sent twice gets the same answer, but just 3 silver are gone at the end: a
  // repeated request is not charged again.
  for (const pay of [step(FERRY, 3001302), step(FERRY, 3001302)])
    expect(pay()).toMatchObject({ eventFlag: 0, nextDlg: 3001303 });
  expect(player.count(ITEM_ID.SILVER)).toBe(coins - 3);
});

test('the film plays once and as loud as music, the comic runs by itself, and the opening choices follow', async () => {
  const game = await PlayedGame.guided(() => (AudioManager.instance.musicVolume = 0.3));
  await game.shown(ModuleName.FirstCartoonModule);
  const paper = () => game.find('FirstCartoonModule.m_cartoonBg');
  // A tap during the film must change nothing, so the comic's paper is still hidden below. The
  // stored '1' is there already, since it is written when the film starts.
  await game.tap('FirstCartoonModule');
  expect([paper().visible, muser.myData.localStorage!.getItem('firstVideoPlayed')]).toEqual([false, '1']);
  expect(engine.root!.child('nodeVideo')!.getComponent(FVideo)!.volume).toBe(0.3);
  game.server.cut(game.player);
  game.wanted.length = 0;
  await game.opens(ModuleName.FirstCartoonModule);
  await game.shown(ModuleName.FirstCartoonModule);
  // The film was cut off by the lost line, yet it is not shown again: the comic stands there at
  // once.
  expect(paper().visible).toBe(true);
  // Nobody taps from here on. The steps have to advance by their clips or, without sound, by the
  // silent wait.
  await game.until('the choices', () => game.screens.includes(ModuleName.AccompanyGiftModule), 70);
});

test('the prologue is guided from the first room to the first fight, and goes on after a cut line', async () => {
  // With the opening reward marked as taken, the player starts behind the opening choices.
  const game = await PlayedGame.guided(player => (character.of(player).gotOpeningReward = 1));
  const enterRoom = async (index: number) => {
    await game.until('the guide', () => game.screens.includes(ModuleName.GuideMainModule));
    await game.run(1);
    await game.tap(`${TravelMazeModule}.m_map.m_itemView.${index}.m_bg`);
    await game.shown(CommonEventModule);
  };
  const pastStory = async () => {
    await game.shown(ModuleName.TypeWriterModule);
    // The first tap completes the text, the second fades it out.
    for (let i = 0; i < 2; i++) await game.tap('TypeWriterModule');
  };
  await pastStory();
  await enterRoom(0);
  await playThrough(game, 1, () => game.screens.includes(NewNameModule));
  game.server.cut(game.player);
  await game.until('the cut', () => !mmodule.isShowByModule(CommonEventModule));

  // The event was cut before it was finished, so the story and the first room come again from the
  // start.
  await pastStory();
  await enterRoom(0);
  await playThrough(game, 1, () => game.screens.includes(NewNameModule));
  await game.run(0.5);
  game.type(`${NewNameModule}.m_inputName`, '檐下听雨人');
  await game.tap(`${NewNameModule}.m_btnConfirm`);
  expect(game.toasts).toContain('这个名字已经有人用了');
  game.type(`${NewNameModule}.m_inputName`, '半盏灯');
  // `playThrough` presses the confirm button by itself when the name panel is on top.
  await playThrough(game);
  expect([game.player.name, isAffairDone(game.player, 101)]).toEqual(['半盏灯', true]);
  await game.shown(ModuleName.PropModule);
  await game.run(2);
  mmodule.hideModule(ModuleName.PropModule);
  await game.run(1);
  // The maze and the guide must stay, because the next room is entered through them.
  for (const name of game.screens)
    if (name !== TravelMazeModule && name !== ModuleName.GuideMainModule) mmodule.hideModule(name);

  await enterRoom(1);
  await playThrough(game, 1, () => game.screens.includes(ModuleName.BattleModule));
  await game.until(
    'the tip',
    () => game.screens.includes(ModuleName.GuideMainModule) && game.texts('GuideMainModule').join().includes('拖'),
  );
  await game.run(2);
  // While the guide asks for the drag, the start button cannot be reached.
  expect(touchPoint(game.find('BattleModule.m_btnStartFight'))).toBeNull();
  finger.down(middleOf(game.find('BattleModule.m_center.m_m_card2_3')));
  // The game runs between pressing, moving and letting go, so that the drag is seen as separate
  // steps.
  await game.run(0.3);
  finger.move(middleOf(game.find('BattleModule.m_center.m_m_card3_3')));
  await game.run(0.1);
  finger.up();
  await game.until('the helper', () => game.texts('GuideMainModule').join().includes('帮忙'));
  await game.tap('BattleModule.m_compHead.m_listHead.0');
  await game.until('the next tip', () => game.texts('GuideMainModule').join().includes('开始吧'));
  await game.tap('BattleModule.m_btnStartFight');
  await game.until('the fight', () => BattleLogic.instance.isFightIng);
  BattleLogic.instance.setSkip(true);
  await game.until('its end', () => !BattleLogic.instance.isFightIng);
  await game.run(1);
  BattleLogic.instance.exitBattle();
  // Leaving the battle returns to the same event, whose remaining lines have to be played before
  // it counts as done.
  await playThrough(game);
  await game.shown(ModuleName.PropModule);
  expect(isAffairDone(game.player, 102)).toBe(true);
});

test('the plate of a name grows with the longest name that a player can have', async () => {
  // Twelve characters, written straight into the player's data.
  const game = await PlayedGame.as('veteran', player => void (player.data.name = '半山客栈最后一位大掌柜呀'));
  await game.open(CommonEventModule, { affairID: FERRY });
  const rooms: number[] = [];
  for (const side of ['right', 'left']) {
    await game.run(4);
    const { x, width } = game.find(`${CommonEventModule}.m_${side}Bg`);
    const name = game.find<UiText>(`${CommonEventModule}.m_${side}NameLabel`);
    // Holds when the name keeps its full font size on a single line; shrunk or wrapped text would
    // measure less.
    expect(name.fontSize * name.text.length).toBeLessThanOrEqual(name.textWidth);
    expect(x + width).toBeLessThan(750);
    // What the plate leaves for its ornaments. The binder adds 140 but stops at a width of 540: a
    // name of 400 keeps 140, one of 412 just 128, which would fail the check below.
    rooms.push(width - name.textWidth);
    // Goes on to the next line, whose speaker stands on the left.
    await game.tap(`${CommonEventModule}.m_bg`);
  }
  expect(Math.min(...rooms)).toBeGreaterThan(130);
});
