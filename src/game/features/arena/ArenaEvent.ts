import { withData } from '#src/framework';
import type { ArenaBattleSC, ArenaItemSC, ArenaRecordSC, FightbackSC, FightStatisticsSC } from '#src/gen/messages';
import type { ArenaType } from './ArenaConst';

type Standing = { type: ArenaType; battleInfo: ArenaBattleSC };

export const marenaEvent = {
  /** Fired on `ArenaLogic`. */
  UPDATE_EVENT: {
    UPDATE_ARENA_INFO: withData<{ type: ArenaType; info: ArenaItemSC }>('update_arena_info'),
    UPDATE_CHALLENGE_INFO: withData<Standing>('update_challenge_info'),
    UPDATE_RANK_LIST: 'update_rank_list',
    UPDATE_TICKETS: 'update_combat_tickets',
    AD_RECORD: withData<ArenaRecordSC>('update_record'),
    AD_REC_DATA: withData<FightStatisticsSC>('AD_REC_DATA'),
    AD_FIGHT_DATA: withData<FightbackSC>('AD_FIGHT_DATA'),
    /** An opponent was beaten. */
    UPDATE_RANK_PLAYERS: 'update_rank_players',
    /** `curRankId` is the tier before the change. */
    UPDATE_BATTLE_SCORE: withData<Standing & { curRankId: number }>('update_battle_score'),
    UPDATE_RANK_CHANGE: 'update_rank_change',
  },
  /** Fired on `ArenaRedLogic` when one of its marks may have changed. */
  ARENA_BE_ATTACKED: 'ARENA_BE_ATTACKED',
} as const;
