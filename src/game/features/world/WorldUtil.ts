/*
 * Small helpers for the world screens: a time check, the figures shown beside a region or
 * building, the placing of hero animations, and the way into a maze's discussion. They read from
 * WorldLogic and the config tables and write into the widgets they are given, keeping nothing
 * themselves.
 */
import { mtrace } from '#src/framework';
import type { WorldAreaInfoItemGui } from '#src/gen/gui/SceneMap';
import { Color } from '#src/engine';
import type { UiSkeleton } from '#src/uikit';
import { BundleName } from '#src/game/config/BundleName';
import { mdisscussConst } from '#src/game/features/discuss/DisscussConst';
import { DisscussLogic } from '#src/game/features/discuss/DisscussLogic';
import { RoleCfg } from '#src/game/features/knight/RoleCfg';
import { mspineUtil } from '#src/game/widgets/motion/SpineUtil';
import { WorldCfg } from './WorldCfg';
import { mworldConst } from './WorldConst';
import { WorldLogic } from './WorldLogic';

/**
 * Milliseconds in a minute. With a limit of 10, isProfitRunFull turns true at exactly 600,000.
 */
export const MINUTE = 60_000;
const COLOR = { GREEN: '#91d885', YELLOW: '#ece39d', GREY: '#b4afa1' };

export const mworldUtil = {
  /** `runTime` is in milliseconds, `limit` in minutes. */
  isProfitRunFull: (runTime: number, limit: number): boolean => runTime >= limit * MINUTE,

  /** Draws one figure of a region, or of one of its buildings. `kind` is an `EXT_INFO_ID`. */
  initExtInfoById(mapId: number, buildId: number | null, kind: number, row: WorldAreaInfoItemGui): void {
    const { PROGRESS, RND_EVT_NUM } = mworldConst.EXT_INFO_ID;
    const world = WorldLogic.instance;
    // Stays undefined for a building, which the last branches use to tell the two cases apart. A
    // buildId of 0 counts as no building.
    const map = buildId ? undefined : world.getUnlockMap(mapId);
    const record = buildId ? world.getUnlockMapDetail(mapId)?.map[buildId] : map;
    row.m_ctrlType.selectedIndex = kind;
    // The row's controller is already switched by now, but its text and colour stay as they were.
    if (!record) return mtrace.error('not find world ext info!!!', mapId, kind);
    const show = (text: string, color: string) => {
      row.m_richDesc.text = text;
      row.m_richDesc.color = Color.hex(color);
    };
    const { exploreProgress, rndEventNum } = record;
    // Green means something is left and grey means done: 40 shows "40%" in green, 100 shows "100%"
    // in grey, and 0 events are grey. For a region's rooms, 2 used of 5 shows "2/5" in yellow, and
    // 5 of 5 is green. A building with any other kind keeps its text and just turns green.
    if (kind === PROGRESS) show(`${exploreProgress}%`, exploreProgress >= 100 ? COLOR.GREY : COLOR.GREEN);
    else if (kind === RND_EVT_NUM) show(String(rndEventNum), rndEventNum <= 0 ? COLOR.GREY : COLOR.GREEN);
    else if (map)
      show(`${map.useNum}/${map.practiceRoomNum}`, map.useNum < map.practiceRoomNum ? COLOR.YELLOW : COLOR.GREEN);
    else show(row.m_richDesc.text, COLOR.GREEN);
  },

  /** Shows a hero as large and where a column of the display row says. Gives the scale, negative if flipped. */
  updateSpine(
    flip: boolean,
    roleId: number,
    holder: UiSkeleton,
    column: 'RoleHalfBody' | 'FightBody' | 'QifuBody',
  ): number {
    const row = RoleCfg.getRoleDisplay(roleId);
    // The column holds size, x and y in that order. Without a display row the size is 1, nothing
    // is drawn, and the result is 1 or -1.
    const [size = 1, x = 0, y = 0] = row?.[column].map(Number) ?? [];
    const scale = flip ? -size : size;
    // Only the horizontal scale carries the sign, so the figure is mirrored and not turned upside
    // down: size 0.8 with flip gives -0.8 by 0.8.
    const mirror = () => holder.setScale(scale, size);
    if (row)
      mspineUtil.setSpine(BundleName.RoleAni, `${row.RoleAni}/${row.RoleAni}`, holder, 'idle', true, mirror, size, {
        x,
        y,
      });
    return scale;
  },

  openMazeDiscuss(mazeId: number): void {
    const title = WorldCfg.getMaze(mazeId)?.MazeName ?? '';
    DisscussLogic.instance.showDisscuss(mazeId, title, mdisscussConst.DISSCUSS_FUNCTION_ID.MAZE);
  },
};
