/** The secret space has no packets: these send nothing and are bound to none. */
export const msecretSpaceProto = {
  toSetSelRoleReq(): void {},
  onSetRoleResp(): void {},
  toDoBattleReq(): void {},
  onDoBattleResp(): void {},
  toRecBloodReq(): void {},
  onRecBloodResp(): void {},
  toReviveRoleReq(): void {},
  onReviveRoleResp(): void {},
  toGetSecretTraderReq(): void {},
  onGetSecretTraderResp(): void {},
  toGetRelicReq(): void {},
  onGetRelicResp(): void {},
  toGetStarLvReq(): void {},
  onGetStarLvResp(): void {},
};
