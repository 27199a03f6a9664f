import { engine } from '#src/engine';
import { mbattleEvent } from '#src/game/features/battle/BattleEvent';
import type { FightSC } from '#src/gen/messages';
import { onBattle, showFight } from '#test/fights/battleScenes';
import './game';
import { countDraws, time } from './timeFrames';

export interface BattleFrame {
  ms: number;
  draws: number;
}

/** Seconds into the full-screen attack at which its last hit has landed and the most is moving. */
const BUSIEST = 1.2;
const STEP = 1 / 60;

/** Plays the fight up to the busiest moment of its first ultimate, and measures frames there. */
async function measureBattle(fight: FightSC): Promise<BattleFrame> {
  const logic = showFight(fight);
  await new Promise<void>(resolve => onBattle(mbattleEvent.BATTLE_EVENT.SKILL_FULL, resolve));
  // The most of any frame on the way there.
  let draws = 0;
  for (let at = 0; at < BUSIEST; at += STEP)
    draws = Math.max(
      draws,
      countDraws(() => engine.tick(STEP)),
    );
  // Everything is still stepped, posed and drawn in each frame, but the moment does not pass.
  logic.oAniModel!.setTimeScale(1e-4);
  const [ms] = await time([() => engine.tick(STEP)]);
  return { ms: ms!, draws };
}

Object.assign(window, { measureBattle });
