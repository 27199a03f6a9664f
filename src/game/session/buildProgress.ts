import { mjson, mtime } from '../../framework';
import { muser } from '../player/UserData';
import { mcommonUtil } from '../widgets/CommonUtil';
import { msessionSteps } from './SessionSteps';

const KEY = 'worldBuildProgressRedDotData';

/** Whether the server must tell the progress of the world's buildings: what was kept holds until the day changes. */
export function needsBuildProgress(): boolean {
  const kept = readKept(muser.myData.localStorage?.getItem(KEY));
  if (!kept || mcommonUtil.isTimeDayReset(kept.time, mtime.getTime())) return true;
  msessionSteps.run('buildProgress', kept.time, mjson.str2Map(kept.data));
  return false;
}

function readKept(text: unknown): { time: number; data: Record<string, unknown> } | null {
  try {
    const kept = JSON.parse(String(text)) as { time?: unknown; data?: unknown } | null;
    return typeof kept?.time === 'number' && kept.data && typeof kept.data === 'object' ? { time: kept.time, data: kept.data as Record<string, unknown> } : null;
  } catch {
    return null;
  }
}
