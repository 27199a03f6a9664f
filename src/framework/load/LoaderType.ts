/** Kinds of assets, for tools that list them. */
export const LoaderType = {
  JSON: 0,
  TEXT: 1,
  IMAGE: 2,
  SPRITE: 3,
  SPRITE_ATLAS: 4,
  PREFAB: 5,
  FONT: 6,
  SCENE: 7,
  AUDIO: 8,
  DRAGON_BONE: 9,
  SPINE: 10,
  BINARY: 11,
  RAW: 12,
  GUI_PACKAGE: 13,
} as const;
export type LoaderType = (typeof LoaderType)[keyof typeof LoaderType];
