export const mnewNameConst = { NEW_NAME_TYPE: { TRAVEL_EVENT: 0 } } as const;

declare module '#src/framework/screen/ScreenData' {
  interface ScreenData {
    NewNameModule: {
      /** With `TRAVEL_EVENT` the name goes to `sendData`; otherwise the screen sends it itself. */
      newNameModuleType?: number;
      sendData?: (name: string) => void;
      /** When the name is in force. */
      completeCallback?: () => void;
    };
  }
}
