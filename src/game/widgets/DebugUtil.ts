export const mdebugUtil = {
  /** For what only a developer's start needs; called before anything else. */
  initDebug(): void {},
};
