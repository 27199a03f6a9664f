/*
 * Feeds hand-made records to the `TravelLogic` singleton of a newcomer's session and compares what
 * it derives from them. The expected node ids rest on the configuration tables, so edits there can
 * change them.
 */
import { expect, test } from 'vitest';
import { PlayedGame } from '#test/playedGame';
import { TravelLogic } from '#src/game/features/travel/TravelLogic';

const HOUR = 3_600_000;

test.each([
  { case: 'no accrual', started: null, ahead: 0, text: '', isMax: false },
  { case: 'below the cap', started: 3909_000, ahead: 0, text: '01:05:09/12:00:00', isMax: false },
  {
    case: 'a device clock ten minutes fast',
    started: 3909_000,
    ahead: -600_000,
    text: '01:05:09/12:00:00',
    isMax: false,
  },
  { case: 'past the cap', started: 13 * HOUR, ahead: 0, text: '12:00:00/12:00:00', isMax: true },
])('idle time: $case', async ({ started, ahead, text, isMax }) => {
  await PlayedGame.as('newcomer');
  const logic = TravelLogic.instance;
  const currTime = Date.now() + ahead;
  // `diffTime` is the moment the cap is reached, hence the start plus twelve hours; 3909 seconds
  // after the start reads 01:05:09. The device's error cancels out because `currTime` sets the
  // clock offset.
  logic.updateHangUpInfo({ ...logic.hangUpInfo!, currTime, diffTime: started ? currTime - started + 12 * HOUR : 0 });
  expect([logic.getDisTimeText(), logic.checkTimestampIsMax()]).toEqual([text, isMax]);
});

test('stage items only move forward, heroes follow each list, and the back hint shows once', async () => {
  await PlayedGame.as('newcomer');
  const logic = TravelLogic.instance;
  const states = () =>
    logic
      .getAllTravelRewardItemArray()
      .map(({ state }) => state)
      .join('');
  // Node 6 is current, so 5 is the last one passed. This must precede the item records, whose
  // states are worked out from that progress.
  logic.updateMazeData({ traveId: 6, lastTraveId: 0, cmptMazeNode: [], rewardBoxList: [5] });
  logic.setTravelRewardItem([{ travelId: 3, camp: 2 }]);
  logic.setTravelRewardItem([]);
  // The empty second list leaves node 3 claimed: 1210 reads claimable, claimed, claimable, not
  // reached.
  expect([
    states(),
    logic.getTravelRewardItemByTravelId(3)?.camp,
    logic.getTravelRewardItemNextCfg()?.TravelID,
  ]).toEqual([expect.stringMatching(/^1210+$/), 2, 8]);

  logic.setTravelRewardHero([{ travelId: 2, camp: 1 }]);
  expect(logic.getTravelRewardHeroCfg()?.TravelID).toBe(4);
  logic.setTravelRewardHero([]);
  expect(logic.getTravelRewardHeroCfg()?.TravelID).toBe(2);

  expect([logic.getShowTravelId(), logic.getProgressText()]).toEqual([5, '2-1']);
  // The first call stores a mark for node 6, which silences the second.
  expect([logic.isShowGuideBack(), logic.isShowGuideBack()]).toEqual([true, false]);
});
