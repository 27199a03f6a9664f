/** The part after the last separator, up to its first point; a bare name stays as it is. */
function getFileName(path: string): string {
  const at = path.lastIndexOf('/') >= 0 ? path.lastIndexOf('/') : path.lastIndexOf('\\');
  return at < 0 ? path : path.slice(at + 1).split('.')[0]!;
}

export const mfile = {
  getFileName,
  /** A file's digest as hex text. Set together with the platform adapter, which computes it. */
  getFileMd5: (_path: string): string | undefined => undefined,
};
