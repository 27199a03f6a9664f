/** What every screen may be opened with. The shell and its bases add their own fields by declaration merging. */
export interface ModuleShowData {
  /** Lets one screen class be open several times. */
  instanceName?: string;
  /** Once the screen has shown. */
  showCallback?: (() => void) | null;
  /** Once the screen has hidden, at most once; not where `closeTarget` has gone by then. */
  closeCallback?: (() => void) | null;
  closeTarget?: { readonly isValid: boolean } | null;
}

/**
 * What each screen may be opened with besides, by its name. A feature adds its screens where its types stand:
 *
 *     declare module './ScreenData' {
 *       interface ScreenData {
 *         BagMainModule: { tab?: number };
 *       }
 *     }
 *
 * A screen that is not listed takes nothing of its own.
 */
// oxlint-disable-next-line typescript/no-empty-object-type -- features fill it
export interface ScreenData {}

type Own<Name extends string> = Name extends keyof ScreenData
  ? ScreenData[Name]
  : string extends Name
    ? Record<string, unknown>
    : unknown;

/** The open data of a screen; any record where the name is known only at run time. */
export type OpenData<Name extends string> = ModuleShowData & Own<Name>;
