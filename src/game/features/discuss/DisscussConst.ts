export const mdisscussConst = {
  /** The column `IsComment` of whatever has a comment board. */
  ISCOMMENT_FLAG: 1,
} as const;
