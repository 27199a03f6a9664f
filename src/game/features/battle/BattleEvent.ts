import { withData } from '#src/framework';
import type { Skeleton } from '#src/engine';
import type { FightRoundInfo, RoleHeartSkill, RoleRoundInfo } from '#src/gen/messages';
import type { Row } from '#src/game/config/GameCfg';
import type { BattleResultData, CardSide } from './BattleConst';
import type { BattleRole } from './playback/BattleTeamModel';

/** The heroes who stay lit during a skill, by unique id. */
export interface HeroMask {
  meExcept: string[];
  enemyExcept: string[];
  attackSide: CardSide;
}

export interface SkillNameRequest {
  skillIdCfg: Row<'skill_main'>;
  bMe: boolean;
  cb: () => void;
}

export interface CartoonRequest {
  cartoonId: number;
  roleId: number;
  /** Absent for an acupressure technique. */
  skillId?: number;
  isMe: boolean;
  aniName?: string;
  cb: () => void;
}

/** Called on every frame event of an attack animation; each is one hit. */
export type HitHook = (figure: Skeleton, aniName: string) => void;

export interface FullSkillRequest {
  aniPath: string;
  aniName: string;
  roleId: number;
  skillId: number;
  isMe: boolean;
  hookFunc: HitHook;
  skillCb: () => void;
}

/** Fired on `BattleLogic`, except `FIGHT_EXIT`. */
export const mbattleEvent = {
  BATTLE_EVENT: {
    FIGHT_START: 'FIGHT_START',
    /** With the index of the bout that begins. */
    TEAM_CHANGE: withData<number>('TEAM_CHANGE'),
    PLAY_HEART_SKILLS: withData<RoleHeartSkill[]>('PLAY_HEART_SKILLS'),
    ROUND_CHANGE: withData<FightRoundInfo>('ROUND_CHANGE'),
    SHOW_ROUND_TOT_HURT: withData<RoleRoundInfo>('SHOW_ROUND_TOT_HURT'),
    HERO_BUFF_CHAGNE: withData<BattleRole>('HERO_BUFF_CHAGNE'),
    ROLE_DEAD: withData<BattleRole>('ROLE_DEAD'),
    SHOW_HERO_MASK: withData<HeroMask>('SHOW_HERO_MASK'),
    SKILL_NAME_ANI: withData<SkillNameRequest>('SKILL_NAME_ANI'),
    SKILL_CARTOON: withData<CartoonRequest>('SKILL_CARTOON'),
    SKILL_FULL: withData<FullSkillRequest>('SKILL_FULL'),
    FIGHT_SKIP: 'FIGHT_SKIP',
    FIGHT_PAUSE: 'FIGHT_PAUSE',
    FIGHT_RESUME: 'FIGHT_RESUME',
    FIGHT_SPEED_CHANGE: 'FIGHT_SPEED_CHANGE',
    FIGHT_END: withData<BattleResultData>('FIGHT_END'),
    AUTO_NEXT_LEFT: 'AUTO_NEXT_LEFT',
    WILL_PLAY_BACK: 'WILL_PLAY_BACK',
    /** On the global event bus, with the fight type. */
    FIGHT_EXIT: withData<number>('FIGHT_EXIT'),
  },
} as const;
