/** What is wrong in layouts, tables or code. Its message names file and line, so a build prints nothing else. */
export class SourceError extends Error {}
