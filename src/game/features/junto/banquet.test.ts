/*
 * Plays the guild banquet through the client's screens against a server whose clock the tests
 * move. The `veteran` taps and reads those screens, while the players who join him send packets
 * straight to the server, where a refusal is thrown. Time drives the story: a test moves the clock
 * to just before or after an event, lets the game run on for some seconds, and then compares the
 * screens, `party()` and the player's items. Within one day the times of a test therefore have to
 * ascend.
 */
import { expect, test } from 'vitest';
import { guildOf, joinGuild, leaveGuild, setPost } from '#server/base/guilds';
import { timeOfDay } from '#server/core/calendar';
import { mmodule } from '#src/framework';
import { ITEM_ID } from '#src/game/config/ItemId';
import { mjuntoConst } from '#src/game/features/junto/JuntoConst';
import { mjuntoEvent } from '#src/game/features/junto/JuntoEvent';
import { JuntoLogic } from '#src/game/features/junto/JuntoLogic';
import { mjuntoProto } from '#src/game/features/junto/JuntoProto';
import { PacketID as P } from '#src/game/net/PacketID';
import { JuntoBoxGui } from '#src/gen/gui/Junto';
import type { UiComponent } from '#src/uikit';
import { PlayedGame } from '#test/playedGame';

const VENUE = 'JuntoDinnerModule';
const BOARD = 'JuntoOfferRewardModule';
const QUIZ = 'JuntoAnswerTipsModule';
const HALL = `${VENUE}.m_bg.m_mapCtx`;
const party = () => JuntoLogic.instance.banquet.GangPartyProg!;
const floor = (game: PlayedGame) => game.find<UiComponent>(`${HALL}.m_moveVew`).children;
/**
 * Diners and boxes are children of the same container, so `floor(game).length` counts both and
 * boxes are told apart by their class.
 */
const boxes = (game: PlayedGame) => floor(game).filter(one => one instanceof JuntoBoxGui);

/** As when the phone was put away until then. */
async function jumpTo(game: PlayedGame, time: string): Promise<void> {
  // The clock counts milliseconds, `skip` takes seconds. Callers name a time still ahead on the
  // same day. The first test, for instance, stands at about 20:00:02 when it skips 23 h 29 min,
  // which makes it 19:29:02 on the next day, with 58 seconds left to 19:30.
  const now = game.server.clock.now();
  await game.skip((timeOfDay(now, time) - now) / 1000);
}

async function closeReward(game: PlayedGame): Promise<void> {
  // The wait comes first because a reward that opened only after this helper would cover what the
  // next steps tap.
  await game.shown('PropModule');
  mmodule.hideModule('PropModule');
  await game.run(0.5);
}

test('a whole banquet: guests, quiz, wine, contribution, boxes and the end', async () => {
  const game = await PlayedGame.as('veteran');
  const other = await game.join('other');
  const start = game.player.count(ITEM_ID.JUNTO_DONATE);
  const earned = () => game.player.count(ITEM_ID.JUNTO_DONATE) - start;
  expect(() => other.ask(P.WS_MSG_JUNTO_GO_DINNER, {})).toThrow('现在没开');

  await jumpTo(game, '19:29:55');
  await game.open(VENUE);
  const guests = floor(game).length;
  // Entering twice must not seat a diner twice, and one who leaves the game again must not keep a
  // place. Of these three requests just one new figure may remain, hence `guests + 1` below.
  other.ask(P.WS_MSG_JUNTO_GO_DINNER, {});
  other.ask(P.WS_MSG_JUNTO_GO_DINNER, {});
  const passing = await game.join('passing');
  passing.ask(P.WS_MSG_JUNTO_GO_DINNER, {});
  passing.leave();
  await game.run(0.5);
  expect(guests).toBeGreaterThan(1);
  expect(floor(game).length).toBe(guests + 1);

  await game.shown(QUIZ);
  // The list already holds questions that have not been asked yet, which lets the test try the
  // third one too early.
  const [first, second, third] = party().qaaList;
  await game.tap(`${QUIZ}.m_AnswerBg${first!.rightAnswer}`);
  await closeReward(game);
  expect([earned(), game.texts(QUIZ)]).toEqual([40, expect.arrayContaining(['前三双倍'])]);
  // The choice is always another one than the right answer: 0 becomes 1, 1 becomes 0. As the
  // question is already answered, the tap must be dropped quietly; a refusal would show up as a
  // toast.
  await game.tap(`${QUIZ}.m_AnswerBg${(first!.rightAnswer + 1) % 2}`);
  expect(game.toasts).toEqual([]);
  const answer = (quesId: number) => () => other.ask(P.WS_MSG_JUNTO_DINNER_ANSWER, { info: { quesId, chooseId: 0 } });
  // The first call is accepted, and its repetition is refused as already answered. The third
  // question has not come up, and the contribution is asked for before it is due.
  answer(first!.id)();
  expect(answer(first!.id)).toThrow('答过了');
  expect(answer(third!.id)).toThrow('还没问到');
  expect(() => other.ask(P.WS_MSG_JUNTO_DINNER_BANGGONG, {})).toThrow('再坐一会儿');

  await game.tap(`${QUIZ}.m_btn_sq`);
  await game.tap(`${HALL}.m_jinjiu`);
  const ingots = game.player.count(ITEM_ID.INGOT);
  await game.tap('JuntoAlertModule.m_btnYes', 1);
  expect(game.texts('JuntoAlertModule').join()).toContain(`每分钟多得${party().addContNum}点`);
  // With the tap above these are five confirmations. Together they cost 200 ingots and bring 40
  // more points a minute, which the payments checked below depend on.
  for (let i = 0; i < 4; i++) await game.tap('JuntoAlertModule.m_btnYes', 1);
  expect([ingots - game.player.count(ITEM_ID.INGOT), party().addContNum]).toEqual([200, 40]);
  await game.tap('JuntoAlertModule.m_btnNo');
  expect(game.screens).not.toContain(QUIZ);

  // Two seconds before the second question, which has to bring the quiz back although the player
  // had closed it.
  await jumpTo(game, '19:30:58');
  await game.shown(QUIZ);
  const wrong = (second!.rightAnswer + 1) % second!.answerList.length;
  await game.tap(`${QUIZ}.m_AnswerBg${wrong}`);
  expect(party().answerInfoList[1]).toEqual({ quesId: second!.id, chooseId: wrong, top3: 0 });
  // Going back must still show the first question with its mark for the first three, though the
  // second was answered wrongly.
  await game.tap(`${QUIZ}.m_Btn_left`);
  expect(game.texts(QUIZ)).toEqual(expect.arrayContaining(['第1题', '前三双倍']));

  await jumpTo(game, '19:45');
  await game.run(3);
  expect(game.screens).not.toContain(QUIZ);
  // The 40 are from the quiz. A payment comes every five minutes after sitting down and is 100
  // without wine; here it is 100 + 5 × 40 = 300. Seated at about 19:29:55, the player has had
  // three by now, and has six at the end.
  expect([earned(), boxes(game).length]).toEqual([40 + 3 * 300, 6]);

  const box = boxes(game).toSorted((a, b) => Math.abs(a.x - 725) - Math.abs(b.x - 725))[0]!;
  await game.tap(box);
  await game.run(7);
  await closeReward(game);
  expect(game.texts(VENUE)).toContain('第1/3波 5/6');
  // The other diner learns from this packet which box is gone, and trying that very box must fail.
  const { delBoxId } = other.got(P.WS_MSG_JUNTO_UPDATE_BOX)[0]!;
  expect(() => other.ask(P.WS_MSG_JUNTO_OPENBOX_BOX, { boxId: delBoxId })).toThrow('慢了一步');

  await jumpTo(game, '19:48:21');
  await game.run(1);
  // Eight, not thirteen: the five boxes left from the first wave have been cleared away.
  expect([boxes(game).length, game.texts(VENUE)]).toEqual([8, expect.arrayContaining(['第2/3波 8/8'])]);

  // Once he is out of the guild his figure has to go too, so the floor ends at `guests` again,
  // with no boxes left.
  leaveGuild(other.player);
  await jumpTo(game, '19:59:55');
  await game.run(7);
  expect([earned(), floor(game).length, game.find(`${HALL}.m_jinjiu`).visible]).toEqual([40 + 6 * 300, guests, false]);

  // It closes with the day, and is kept: tomorrow's quiz starts anew in it.
  await game.skip(23.5 * 3600 - 60);
  expect(game.screens).not.toContain(VENUE);
  await game.open(VENUE);
  await jumpTo(game, '19:30');
  await game.shown(QUIZ);
  expect([party().addContNum, game.texts(VENUE)]).toEqual([0, expect.arrayContaining(['答题进度1/10'])]);
});

test('an answer that is confirmed late stays with its question, and a diner who dropped out is taken back', async () => {
  const game = await PlayedGame.as('veteran');
  await jumpTo(game, '19:30:50');
  await game.open(VENUE);
  await game.shown(QUIZ);
  const { id, rightAnswer, answerList } = party().qaaList[0]!;
  const chooseId = (rightAnswer + 1) % answerList.length;
  // With no time to run after the tap, the answer is still on its way when the next lines move the
  // quiz on to question 2 and close it.
  await game.tap(`${QUIZ}.m_AnswerBg${chooseId}`, 0);
  party().progress!.askCurrNum = 2;
  JuntoLogic.instance.dispatchEventWith(mjuntoEvent.DINNER.TOPIC_REFRESH, 2);
  mmodule.hideModule(QUIZ);
  // An answer is entered only when the server confirms it, and then under the id it was sent with,
  // not under the question now on screen.
  expect(party().answerInfoList).toEqual([]);
  await game.run(0.5);
  expect(party().answerInfoList).toEqual([{ quesId: id, chooseId, top3: 0 }]);

  await jumpTo(game, '19:41');
  await game.reconnect();
  mjuntoProto.onGoGangPartyRep(); // seated with no venue open, as when the game was killed
  await game.run(0.5);
  // After the cut the client has to find its way back to the venue by itself. The floor must then
  // match the list of diners, with nobody missing or drawn twice.
  game.server.cut(game.player);
  await game.opens('MainSceneModule');
  await game.shown(VENUE);
  await game.run(1);
  expect([party().answerInfoList.length, floor(game).length]).toEqual([
    1,
    JuntoLogic.instance.banquet.DinnerPlayerList.length,
  ]);
});

test('guests stand apart, and a quiz that went on in the background is at its present question', async () => {
  const game = await PlayedGame.as('veteran');
  await jumpTo(game, '19:29');
  await game.open(VENUE);
  const places = floor(game)
    .map(({ x }) => x)
    .sort((a, b) => a - b);
  // Each place is compared with its left neighbour, since `i` lags one behind after `slice(1)`.
  // Places 100, 180 and 250 would give gaps of 80 and 70, and the smallest one counts.
  expect(Math.min(...places.slice(1).map((x, i) => x - places[i]!))).toBeGreaterThan(60);

  // 610 seconds after 19:29 it is 19:39:10, ten seconds into the tenth question, as a new one
  // comes every minute from 19:30.
  await game.skip(60 + 9 * 60 + 10);
  await game.shown(QUIZ);
  expect([game.texts(QUIZ), game.texts(VENUE)]).toEqual([
    expect.arrayContaining(['第10题']),
    expect.arrayContaining(['答题进度10/10']),
  ]);
});

test('of two quick answers the first counts, and wine that would bring nothing any more is not sold', async () => {
  const game = await PlayedGame.as('veteran');
  game.server.trouble.late = 0.3;
  await jumpTo(game, '19:30:10');
  await game.open(VENUE);
  await game.shown(QUIZ);
  await game.run(0.5);
  // The taps are 0.05 s apart and the server answers 0.3 s late, so the second falls while the
  // first is unconfirmed.
  for (const choice of [1, 0]) await game.tap(`${QUIZ}.m_AnswerBg${choice}`, 0.05);
  await game.run(1);
  expect(party().answerInfoList.map(({ chooseId }) => chooseId)).toEqual([1]);
  expect(game.toasts).toEqual([]);

  await game.arrive();
  await jumpTo(game, '19:52');
  await game.open(VENUE);
  const ingots = game.player.count(ITEM_ID.INGOT);
  const pour = async (time: string) => {
    await jumpTo(game, time);
    await game.run(2);
    await game.tap(`${HALL}.m_jinjiu`);
    await game.tap('JuntoAlertModule.m_btnYes', 1);
    await game.tap('JuntoAlertModule.m_btnNo');
    return ingots - game.player.count(ITEM_ID.INGOT);
  };
  // Both numbers are totals since `ingots` was read, so the second 50 means that nothing more was
  // paid. At 19:58 no payment falls due before the end at 20:00, and wine could add to none.
  expect([await pour('19:54'), await pour('19:58')]).toEqual([50, 50]);
  expect(game.toasts).toContain('席快散了，这坛酒来不及喝');
});

test('who looks away until the banquet is over gets all that fell due before its end, and no refusal', async () => {
  const game = await PlayedGame.as('veteran');
  await jumpTo(game, '19:42');
  await game.open(VENUE);
  const start = game.player.count(ITEM_ID.JUNTO_DONATE);
  await jumpTo(game, '20:05'); // 19:47, 19:52 and 19:57 have passed, and 20:02
  await game.run(3);
  // Three payments of 100 without wine; the one of 20:02 would come after the end.
  expect(game.player.count(ITEM_ID.JUNTO_DONATE) - start).toBe(300);
  expect(new Set(game.toasts)).toEqual(new Set(['恭喜获得100帮贡'])); // and none is refused
});

test("the map's doors lead to board and banquet, and who is expelled leaves both", async () => {
  const game = await PlayedGame.as('veteran');
  const other = await game.join('other');
  const guild = guildOf(game.player)!;
  const door = 'JuntoMainModule.m_bg.m_layer3Btn.m_btnHyt';
  // A toast may still be up from an earlier step and is no screen that the player could be left
  // in.
  const shown = () => game.screens.filter(name => name !== 'ToastModule');
  const expel = async () => {
    // The posts are set on the server beforehand, so that `other` has the rank to expel and the
    // player has none that would prevent it.
    setPost(guild, other.player.id, mjuntoConst.POST.BANG_ZHU);
    setPost(guild, game.player.id, mjuntoConst.POST.BANG_ZHONG);
    other.ask(P.WS_MSG_JUNTO_FIRE_OUT, { playerId: game.player.id });
    await game.run(1);
  };
  const rejoin = async () => {
    joinGuild(game.player, guild);
    // `joinGuild` changes the server alone; the client has to ask before it knows of its guild
    // again.
    mjuntoProto.getGangInfoReq();
    await game.run(1);
  };
  await game.tap('MainSceneModule.m_bottom.m_btnJunto');
  await game.shown('JuntoAnnounCementModule');
  mmodule.hideModule('JuntoAnnounCementModule');
  await game.tap(door);
  expect(game.toasts).toContain('活动未开启');
  await game.tap('JuntoMainModule.m_bg.m_layer2.m_btnBounty');
  expect(game.texts(BOARD)).toContain('借出侠客');
  await expel();
  // Board and guild map both close, because the board was opened from that map.
  expect(shown()).toEqual(['MainSceneModule']);

  // The board stays where it was opened from the town.
  await rejoin();
  await game.open(BOARD, { offerType: mjuntoConst.OFFER_REWARD_TYPE.GANG });
  expect(game.texts(BOARD)).toContain('借出侠客');
  await expel();
  expect(game.find(`${BOARD}.m_btnJoinJunto`).onStage).toBe(true);

  mmodule.hideModule(BOARD);
  await rejoin();
  await game.tap('MainSceneModule.m_bottom.m_btnJunto');
  await jumpTo(game, '19:31');
  await game.shown('JuntoDinnerActLimitTip');
  mmodule.hideModule('JuntoDinnerActLimitTip');
  await game.run(2);
  expect(game.find(`${door}.m_imgRed`).visible).toBe(true);
  await game.tap(door);
  await game.shown(QUIZ);
  // The door's red mark calls the player in, so it has to be gone once he sits at the banquet.
  expect(JuntoLogic.instance.checkRedHYTPoint()).toBe(false);
  await expel();
  expect(shown()).toEqual(['MainSceneModule']);
});
