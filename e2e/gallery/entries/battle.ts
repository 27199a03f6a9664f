/*
 * Builds the gallery entries for battles, from the line-up editor to single moments of a running
 * fight. The skill and random helpers return entry options: their play starts a fight on a chosen
 * battlefield and runs until a battle event, and their wait sets how long after it the picture
 * falls. Fights come from a skill id or a seed, so a moment is tuned by changing event, count or
 * wait. playUntil is the shared piece that turns battle events into a stopping point.
 */
import { tables } from '#server/core/Tables';
import { mbattleConst } from '#src/game/features/battle/BattleConst';
import { mbattleEvent } from '#src/game/features/battle/BattleEvent';
import { BattleLogic } from '#src/game/features/battle/BattleLogic';
import { MissionCfg } from '#src/game/features/battle/MissionCfg';
import { WujiCfg } from '#src/game/features/wuji/WujiCfg';
import { knowSpeeds, onBattle, receivedFight, showFight, showcaseFight } from '#test/fights/battleScenes';
import type { ServedGame } from '#test/ServedGame';
import { type EntryOptions, picture } from '../GalleryEntry';

const { FIGHT_TYPE, FIGHT_MODE } = mbattleConst;
const { BATTLE_EVENT } = mbattleEvent;

/** A mission in that battlefield. */
const missionIn = (battlefield: number): number =>
  Object.values(MissionCfg.getMissionCfg() ?? {}).find(row => row.Battlefield === battlefield)!.MissionID;

/**
 * Opens the battle in editor mode and resolves once BattleModule is shown, without starting a
 * fight. The extData argument carries what a fight type needs beyond the mission, such as the
 * levelId of the star targets entry.
 */
async function edit(game: ServedGame, fightType: number, missionId: number, extData?: unknown): Promise<void> {
  knowSpeeds();
  BattleLogic.instance.doBattle({ fightType, fightMode: FIGHT_MODE.EDITOR, missionId, extData });
  await game.shown('BattleModule');
}

/** Plays until the logic has fired the event so many times. */
async function playUntil(game: ServedGame, event: string, times = 1): Promise<void> {
  // Counting starts at this call, so events fired earlier are missed. That is why callers start
  // the fight immediately before. With times 3, the wait ends at the third event.
  let fired = 0;
  onBattle(event, () => void fired++);
  await game.until(event, () => fired >= times, 120);
}

/** `wait` seconds into a step of that skill, between two full sides. */
const skill = (skillId: number, wait: number, battlefield: number, byEnemy = false): EntryOptions => ({
  wait,
  // byEnemy is handed to the fight builder, while the battlefield only selects the mission it is
  // shown in.
  async play(game) {
    showFight(showcaseFight(skillId, byEnemy), missionIn(battlefield));
    await playUntil(game, BATTLE_EVENT.SHOW_HERO_MASK);
  },
});

/** A random fight, `wait` seconds after an event. */
const random = (seed: number, event: string, times: number, wait: number, battlefield = 103): EntryOptions => ({
  wait,
  // Waits for the given occurrence of the event, so a count of 16 on SHOW_ROUND_TOT_HURT reaches a
  // late stage of the fight.
  async play(game) {
    showFight(receivedFight(seed), missionIn(battlefield));
    await playUntil(game, event, times);
  },
});

/**
 * Borrows only the play function of random, so the wait of 0 passed here has no effect. The fight
 * is paused before the tap, otherwise it would run on behind the buff dialog and change what is
 * shown.
 */
async function openBuffs(game: ServedGame): Promise<void> {
  await random(1, BATTLE_EVENT.ROUND_CHANGE, 3, 0).play!(game);
  BattleLogic.instance.setPause(true);
  await game.tap('BattleModule.m_center.m_btnBuff');
}

export const entries = [
  picture('BattleModule line-up', { play: game => edit(game, FIGHT_TYPE.NORMAL, missionIn(101)) }),
  picture('BattleModule star targets', {
    tall: true,
    // Takes the sixth level in the table and passes both its mission and its LevelID, since the
    // two must belong together. Reordering the table changes the picture.
    play(game) {
      const { LevelID: levelId, MissionID } = Object.values(WujiCfg.getLevelCfg() ?? {})[5]!;
      return edit(game, FIGHT_TYPE.WUJI, MissionID, { levelId });
    },
  }),
  picture('BattleModule start', random(1, BATTLE_EVENT.FIGHT_START, 1, 0.65, 102)),
  picture('BattleModule heart skills', random(2, BATTLE_EVENT.PLAY_HEART_SKILLS, 1, 0.4, 104)),
  picture('BattleModule blow', skill(103, 0.5, 105)),
  picture('BattleModule banner', skill(2025, 0.45, 106)),
  picture('BattleModule skill', skill(11002, 1.85, 107, true)),
  picture('BattleModule cut-in', skill(10401, 0.7, 108)),
  picture('BattleModule chief', skill(19009, 0.7, 107, true)),
  picture('BattleModule ultimate', skill(10601, 2.5, 103)),
  picture('BattleModule blessing', skill(10101, 2.4, 104)),
  picture('BattleModule late', { ...random(1, BATTLE_EVENT.SHOW_ROUND_TOT_HURT, 16, 0.3), tall: true }),
  picture('BattleBountTipModule', random(5, BATTLE_EVENT.FIGHT_START, 1, 2)),
  picture('BattleBuffInfoModule', { play: openBuffs }),
  picture('BattleBuffHeroInfoModule', {
    data: () => ({
      buffArray: tables
        .rows('skill_buff')
        .slice(0, 5)
        .map(({ BuffID: buffId }, i) => ({ buffId, leftRound: i ? i : 99, dualNum: 1 + (i % 2) })),
    }),
  }),
  picture('BattleChoiceModule'),
];
