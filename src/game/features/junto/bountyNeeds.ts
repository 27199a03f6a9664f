// What a bounty asks of its party. The local server checks with the same rule.

/** Each list holds pairs of a key and a count. */
export interface BountyNeeds {
  RoleNUM: number;
  RoleLocation: readonly (readonly number[])[];
  RoleFaction: readonly (readonly number[])[];
  RoleLayerID: readonly (readonly number[])[];
}

export interface HeroTraits {
  location: number;
  faction: number;
  breakLv: number;
}

/** In the order in which they are shown. */
export const NEED_KINDS = ['RoleFaction', 'RoleLocation', 'RoleLayerID'] as const;
export type NeedKind = (typeof NEED_KINDS)[number];

/** A hero counts for every stage that he has reached. */
export const countMeeting = (party: readonly HeroTraits[], kind: NeedKind, key: number): number =>
  party.filter(({ location, faction, breakLv }) =>
    kind === 'RoleLayerID' ? breakLv >= key : key === (kind === 'RoleFaction' ? faction : location),
  ).length;

export const meetsNeeds = (needs: BountyNeeds, party: readonly HeroTraits[]): boolean =>
  party.length >= needs.RoleNUM &&
  NEED_KINDS.every(kind => needs[kind].every(([key = 0, count = 0]) => countMeeting(party, kind, key) >= count));
