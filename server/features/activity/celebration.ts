// The mystery celebration is listed while it runs. Its screen asks for nothing.
import type { Feature } from '../../core/Feature';

const CELEBRATION = 1201;

export const feature: Feature = { activityKinds: { [CELEBRATION]: { detail() {} } } };
