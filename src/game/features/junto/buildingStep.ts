// Shared with the local server.
import { BUILD_ID } from './JuntoConst';

/** A level of a building, and the way from it to the next. */
export interface BuildingStep {
  /** Guild fund. */
  cost: number;
  /** Construction value for the hall; for the others, the hall's level. */
  need: number;
  isLast: boolean;
  /** In force at this level: rows of `club_text`, for the bounty board of `task_level_privilege`. */
  effectIds: readonly number[];
}

interface Annex {
  MainBuilding: number;
  LevelUpCost: number;
}

/** The row of one level in each building's table. */
interface LevelRows {
  hall(): { ConstructionNeed: number; CapitalLevelUpCost: number; Des: string } | undefined;
  coffers(): (Annex & { Des: string }) | undefined;
  store(): (Annex & { Des: string }) | undefined;
  board(): (Annex & { PrivilegeID: readonly number[] }) | undefined;
}

const idsOf = (text = ''): number[] => text.split(',').filter(Boolean).map(Number);

const annexStep = ({ LevelUpCost, MainBuilding }: Annex, effectIds: readonly number[]): BuildingStep => ({
  cost: LevelUpCost,
  need: MainBuilding,
  isLast: LevelUpCost <= 0,
  effectIds,
});

/** None for an unknown building or level. */
export function buildingStep(buildingId: number, rows: LevelRows): BuildingStep | null {
  if (buildingId === BUILD_ID.JUYI) {
    const row = rows.hall();
    if (!row) return null;
    const { CapitalLevelUpCost: cost, ConstructionNeed: need } = row;
    return { cost, need, isLast: need <= 0, effectIds: idsOf(row.Des) };
  }
  if (buildingId === BUILD_ID.OFFER) {
    const row = rows.board();
    return row ? annexStep(row, row.PrivilegeID) : null;
  }
  const row = buildingId === BUILD_ID.GOLD_HOUSE ? rows.coffers() : buildingId === BUILD_ID.STORE && rows.store();
  return row ? annexStep(row, idsOf(row.Des)) : null;
}
