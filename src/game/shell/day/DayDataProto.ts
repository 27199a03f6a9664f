import { mactivityProto } from '#src/game/features/activity/ActivityProto';

/** What the client asks for anew when a day begins. */
export const mdayDataProto = { toGetDayUpDataReq: (): void => mactivityProto.activityListReq() };
