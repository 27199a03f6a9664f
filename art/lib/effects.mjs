// The kit of effects: what a recipe imports. art/README.md tells how it is used.
export * from './effects/chest.mjs';
export * as drawings from './effects/drawings.mjs';
export { event, group, held, into, loop, slot, sprite, wave } from './effects/layers.mjs';
export * from './effects/stock.mjs';
export { tone } from './effects/tones.mjs';
