/** Fired on `WelfareLogic` when that record was replaced or changed. */
export const WelfareEvent = {
  CHARGING_REWARD_UPDATE: 'CHARGING_REWARD_UPDATE',
  DAILY_OVER_DATA: 'DAILY_OVER_DATA',
} as const;
