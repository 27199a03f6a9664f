declare module '#src/framework/screen/ScreenData' {
  interface ScreenData {
    /** A text to read. */
    TipEmptyCloseModule: {
      /** May hold markup. */
      msg: string;
      /** The usual one where empty or absent. */
      title?: string;
      /** Black where absent. */
      color?: import('#src/engine').Color;
    };
    CommonTipsModule: { text: string };
    /** A help text, one paragraph per row. */
    CompHelperModule: { contentArr: string[]; title?: string };
    CommonHelperModule: {
      /** One text is cut into rows at its line breaks. */
      content: string | string[];
      /** The panel keeps its size. */
      isCenter?: boolean;
    };
  }
}

export {};
