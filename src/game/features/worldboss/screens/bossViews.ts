// What the world boss's screens have in common.
import { mtime } from '#src/framework';
import { mcommonConst } from '#src/game/config/CommonConst';
import { PkgBundleName } from '#src/game/config/PkgBundleName';
import { mactivityConst } from '#src/game/features/activity/ActivityConst';
import { type BattlePrepareData, mbattleConst } from '#src/game/features/battle/BattleConst';
import { BattleLogic } from '#src/game/features/battle/BattleLogic';
import { FIGHT_TYPE_2_FID } from '#src/game/features/battle/FightConst';
import { muser } from '#src/game/player/UserData';
import { mthinkUtil } from '#src/game/shell/analytics/ThinkUtil';
import { mplayerUtil } from '#src/game/widgets/heroes/PlayerUtil';
import { mspriteUtil } from '#src/game/widgets/SpriteUtil';
import type { WorldBossRankPersonalItemGui } from '#src/gen/gui/WorldBoss';
import { WorldBossCfg } from '../WorldBossCfg';
import { WorldBossLogic } from '../WorldBossLogic';
import { mworldBossProto } from '../WorldBossProto';

/** The members of the template `boss-place`. */
type PlaceView = Pick<WorldBossRankPersonalItemGui, 'm_loaderRank' | 'm_groupRank' | 'm_lblRank'>;
type TitleView = WorldBossRankPersonalItemGui['m_roleTittle'];

/**
 * Ranks 1 to 3 have an icon of their own.
 */
const MEDALS = 3;

/**
 * Screens opened without an event id fall back to the default event; an id of 0 would be kept,
 * since only null and undefined are replaced.
 */
export const eventOf = ({ activityId }: { activityId?: number }): number =>
  activityId ?? mactivityConst.ACTIVITY_LIMIT_ID.ACTIVITY_LIMIT_101;

/**
 * A missing parameter gives an empty string, which callers can split, and which Number turns into
 * 0.
 */
export const bossParam = (name: string): string => String(WorldBossCfg.getWorldBossParamCfg(name)?.Value ?? '');

/**
 * The boss row of the event names the boss, and the days its cross-server has been open choose the
 * difficulty. Without a boss row that missing value is returned, so callers must allow for it.
 */
export function currentDifficulty(activityId: number) {
  const boss = WorldBossCfg.getWorldBossCfgByActId(activityId);
  return boss && WorldBossLogic.instance.getCurBossCfg(boss.BossID, muser.myData.getCrossServerOpenDays());
}

/**
 * Strict: a time equal to now has already passed, so a cool-down ends exactly on its moment.
 */
export const isAhead = (time: number): boolean => time > mtime.getTime();

export function showPlace({ m_loaderRank, m_groupRank, m_lblRank }: PlaceView, rank: number): void {
  // Rank 2 shows the icon T_icon_ranking2, rank 4 its number. A rank of 0 or less also falls to
  // the number group, as no icon belongs to it.
  const hasMedal = rank >= 1 && rank <= MEDALS;
  m_loaderRank.visible = hasMedal;
  m_groupRank.visible = !hasMedal;
  m_lblRank.text = String(rank);
  if (hasMedal) mspriteUtil.setSpriteFrameFromPkg(PkgBundleName.Icon, `T_icon_ranking${rank}`, m_loaderRank);
}

/** Odd camps are the righteous ones. */
export const showTitle = (view: TitleView, title: number, camp: number): void =>
  mplayerUtil.setTitleByLevel(title, view, camp % 2 ? 1 : -1);

/** Opens the line-up editor, and reports the fight to analytics. */
export function startFight(
  prepare: Pick<BattlePrepareData, 'fightType' | 'missionId' | 'enemyTeams'>,
  record: Parameters<typeof mthinkUtil.battleStart>[0],
  sendFight: () => void,
): void {
  // Reported as the editor opens, before the player has confirmed the fight.
  mthinkUtil.battleStart(record);
  BattleLogic.instance.doBattle(
    {
      ...prepare,
      fid: FIGHT_TYPE_2_FID[prepare.fightType],
      subFid: mcommonConst.DEF_SUB_FID,
      fightMode: mbattleConst.FIGHT_MODE.EDITOR,
    },
    {
      // Runs when the battle asks for its fight. The fight has to be sent before the record is
      // requested, or the answer could describe the state before it.
      battleReqFunc() {
        sendFight();
        // Only the record tells of the fights counted and the cool-down that has begun.
        mworldBossProto.toWorldBossInfoReq(eventOf({}));
      },
      // Repeats the fields of the start report, so that the two reports of one fight can be
      // matched.
      battleEndFunc: win => mthinkUtil.battleFinish({ ...record, result: win ? 'win' : 'lose' }),
    },
  );
}
