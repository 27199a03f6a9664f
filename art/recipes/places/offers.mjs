// The places of the offers. What is given stands on the right; the left is left calm for words.
import { COUNTRYSIDE } from './countryside.mjs';
import { placeOf } from './parts.mjs';
import { ROOMS } from './rooms.mjs';
import { STREETS } from './streets.mjs';

export const offerPlace = placeOf({ ...ROOMS, ...STREETS, ...COUNTRYSIDE });
