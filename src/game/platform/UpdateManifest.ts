export interface ManifestAsset {
  md5: string;
  /** In bytes. */
  size: number;
}

/** Which files a version of the game consists of, and where they are to be had. */
export interface UpdateManifest {
  version: string;
  /** Of the folder that holds the files. */
  packageUrl: string;
  /** Where the newest manifest is, and where only its version. */
  remoteManifestUrl: string;
  remoteVersionUrl: string;
  /** By their paths under the resource root. */
  assets: Record<string, ManifestAsset>;
}

export const MANIFEST_FILE = 'project.manifest';

/** Matches a path that escapes the folder or names another drive. */
const isOutside = (path: string): boolean => path.split('/').some(step => !step || /^\.+$|[\\:]/.test(step));

export const readVersion = (bytes: Uint8Array): string => {
  const { version } = JSON.parse(new TextDecoder().decode(bytes)) as Partial<UpdateManifest>;
  if (typeof version !== 'string' || !version) throw new Error('no version');
  return version;
};

/** Fails with an error where it is not a manifest, or names a file outside its folder. */
export function readManifest(bytes: Uint8Array): UpdateManifest {
  const version = readVersion(bytes);
  const {
    packageUrl = '',
    remoteManifestUrl = '',
    remoteVersionUrl = '',
    assets,
  } = JSON.parse(new TextDecoder().decode(bytes)) as Partial<UpdateManifest>;
  if (!assets || typeof assets !== 'object') throw new Error('no list of files');
  for (const [path, asset] of Object.entries(assets))
    if (isOutside(path) || path === MANIFEST_FILE || typeof asset?.md5 !== 'string')
      throw new Error(`not a file of the game: ${path}`);
  return { version, packageUrl, remoteManifestUrl, remoteVersionUrl, assets };
}
