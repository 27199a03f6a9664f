/** What an edition may set before the game starts. */
export const settings = {
  /**
   * Six characters that obfuscate stored texts; this is not encryption. Stores written with one key cannot be read
   * with another. The first character's code must be at least 6.
   */
  storeKey: 'yjjh7q',
};
