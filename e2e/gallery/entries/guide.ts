/*
 * Builds the gallery's pictures of story events, comics, guides and help screens. `event` and
 * `comic` return `play` functions that open a screen and go on by a given number of taps, while
 * `due` returns an `arrange` that puts the player right before a certain guide. The remaining
 * entries pass `data` or tap their way, and a few call the client's own logic where no tap leads
 * to the screen.
 */
import { setRoadNode } from '#server/base/character';
import type { Player } from '#server/core/Player';
import { guides } from '#server/features/guide';
import { mtrace } from '#src/framework';
import { mbattleConst } from '#src/game/features/battle/BattleConst';
import { BattleLogic } from '#src/game/features/battle/BattleLogic';
import { muser } from '#src/game/player/UserData';
import { muiUtil } from '#src/game/shell/UIUtil';
import { revealConsole } from '#test/revealConsole';
import type { ServedGame } from '#test/ServedGame';
import { picture } from '../GalleryEntry';

const DIALOGUE = 'CommonEventModule.m_bg';

/** Opens an event over the town, and goes on by so many lines. */
const event = (affairID: number, lines: number) => async (game: ServedGame) => {
  await game.open('CommonEventModule', { affairID });
  for (let i = 0; i < lines; i++) {
    await game.run(3.5);
    await game.tap(DIALOGUE);
  }
  // Gives the line brought by the last tap time to play out.
  await game.run(3);
};

/** The comic after so many steps. */
const comic = (steps: number) => async (game: ServedGame) => {
  // Set before the module opens, so that the comic finds the video already marked as played.
  muser.myData.localStorage!.setItem('firstVideoPlayed', '1');
  await game.open('FirstCartoonModule');
  for (let i = 0; i < steps; i++) await game.tap('FirstCartoonModule', 1.2);
};

/** Has finished a road node, and every guide before the one that it brings. */
const due = (node: number, guideId: number) => (player: Player) => {
  setRoadNode(player, node + 1);
  // Ids run from 0 up to but not including `guideId`; a 0 would give an empty list.
  guides.of(player).done = Array.from({ length: guideId }, (_, id) => id);
};
/**
 * `as const` keeps 'newcomer' a literal type, which a spread into the options needs if they accept
 * only certain names.
 */
const guided = { as: 'newcomer', guided: true, greeted: true } as const;

export const entries = [
  picture('CommonEventModule narrator', { play: event(102, 0) }),
  picture('CommonEventModule', { play: event(102, 2) }),
  picture('CommonEventModule choice', { play: event(302, 1), tall: true }),
  picture('CommonEventModule right', { play: event(201, 2) }),
  picture('CommonEventModule two people', { play: event(2201, 2) }),
  picture('CommonEventModule nameless', { play: event(2602, 1) }),
  picture('CommonEventModule price', { play: event(30013, 1) }),
  picture('CompEventProgressModule', { data: { time: 4, titleId: 1 }, wait: 0.5 }),
  picture('BoxGameModule', { data: { randomOneGold: true } }),
  picture('BoxGameModule picked', {
    // Builds on `event`, which is called here with the game to get past the first line; the box
    // can be tapped only after that. The wait of 0 keeps the moment right after the pick.
    play: async game => {
      await event(503, 1)(game);
      await game.tap('BoxGameModule.5', 0.2);
    },
    wait: 0,
  }),
  picture('NewNameModule'),
  picture('CartoonModule', { data: { cartoonID: 101 }, wait: 2.5 }),
  picture('AnimationModule', { data: { type: 1, aniPath: 'Event/yinwo/yinwo', aniName: 'animation' }, wait: 0.7 }),
  picture('TypeWriterModule', {
    data: { str: '半山上有家客栈，屋顶漏雨。老掌柜走了，钥匙归你。', autoHide: false, showArrow: true },
    wait: 4,
  }),
  picture('FirstCartoonModule 1', { play: comic(3), wait: 0.5 }),
  picture('FirstCartoonModule 2', { play: comic(6), wait: 0.5 }),
  picture('FirstCartoonModule 3', { play: comic(9), wait: 0.5 }),
  picture('FirstCartoonModule 4', { play: comic(14), wait: 0.5, tall: true }),

  picture('GuideMainModule card', {
    ...guided,
    arrange: due(2, 10),
    play: game => game.shown('GuideMainModule'),
    wait: 2,
  }),
  picture('GuideMainModule', { ...guided, arrange: due(2, 10), wait: 10 }),
  picture('GuideMainModule bottom', { ...guided, arrange: due(8, 16), wait: 10, tall: true }),
  picture('GuideMainModule drag', {
    ...guided,
    // The order matters: the game has to arrive before a battle can start over it, and the guide
    // is awaited because it comes up by itself in the battle.
    play: async game => {
      await game.arrive();
      const { FIGHT_TYPE, FIGHT_MODE } = mbattleConst;
      BattleLogic.instance.doBattle({ fightType: FIGHT_TYPE.EVENT, fightMode: FIGHT_MODE.EDITOR, missionId: 100102 });
      await game.shown('GuideMainModule');
    },
    wait: 2.6,
  }),
  picture('GuideMainModule pointer', {
    steps: ['MailModule'],
    // Runs after the steps, since the button it points at exists only once the mail screen is
    // open. The guide gets the live component, not a path.
    play: game =>
      muiUtil.showGuideView({
        nodeArray: [game.find('MailModule.m_btnGet')],
        isTouchNext: true,
        curPosId: 904,
        dir: 1,
      }),
    wait: 2,
  }),
  picture('GuidePreviewModule'),
  picture('GuidePreviewModule newcomer', { as: 'newcomer' }),

  picture('StrateMainModule', { steps: ['StrateMainModule', 'StrateMainModule.m_msList1.0.m_compBtn'] }),
  picture('StrateMainModule resources', {
    as: 'newcomer',
    steps: ['StrateMainModule', 'StrateMainModule.m_list.1', 'StrateMainModule.m_msList2.0'],
    tall: true,
  }),
  picture('StrateMainModule questions', {
    steps: ['StrateMainModule', 'StrateMainModule.m_list.2', 'StrateMainModule.m_msList3.1.m_iconArrow'],
  }),
  picture('PlayTeachingCrossModule'),
  picture('PlayTeachingCrossModule tall', { tall: true }),
  picture('PlayTeachingSkillModule', { tall: true }),
  picture('GMModule'),
  picture('LogModule', {
    play: async game => {
      // Comes first, as the taps below need the console on screen. The two lines are logged before
      // its log page is opened; the long one is 320 characters, enough to show how it wraps.
      revealConsole();
      mtrace.log('a long line', 'x '.repeat(160));
      mtrace.debug('a short line', { itemId: 3010001 });
      await game.tap('日志');
      await game.tap('底色');
    },
  }),
];
