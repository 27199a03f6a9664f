// What a player has paid, in yuan, for the features that ask for a total.
import { PlayerState } from '../core/State';

export const recharges = new PlayerState('recharges', () => ({ total: 0, today: 0 }));
