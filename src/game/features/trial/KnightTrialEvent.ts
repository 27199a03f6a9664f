export const mknightTrialEvent = { GET_INFO: 'GET_INFO', SWEEP: 'SWEEP', STAGE_REWARD: 'STAGE_REWARD' } as const;
