/** The layers of the stage, from the lowest up. */
export const GameLayer = {
  /** Where screens open unless told otherwise. */
  UI: 'UI',
  Popup: 'Popup',
  Loading: 'Loading',
  Top: 'Top',
} as const;
export type GameLayer = (typeof GameLayer)[keyof typeof GameLayer];
