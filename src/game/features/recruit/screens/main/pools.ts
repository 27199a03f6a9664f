import { RoleCfg } from '#src/game/features/knight/RoleCfg';
import { RecruitCfg } from '../../RecruitCfg';
import { mrecruitConst } from '../../RecruitConst';
import { RecruitLogic } from '../../RecruitLogic';

const { BTN_RES, RECRUIT_TYPE } = mrecruitConst;
const { RECRUIT_XS, RECRUIT_XK, RECRUIT_JHL, RECRUIT_MX } = RECRUIT_TYPE;

/** Each pool's tab and pictures. Without a `bg` the pool's row names the background. */
export const POOLS = [
  { type: RECRUIT_XS, tab: 'm_xsBtn', art: BTN_RES.XS, title: 'Z_xs_xinszm', bg: null },
  { type: RECRUIT_XK, tab: 'm_xkBtn', art: BTN_RES.XK, title: 'Z_xk_title', bg: 'Z_mx_bg_zhong' },
  { type: RECRUIT_JHL, tab: 'm_jhlBtn', art: BTN_RES.JHL, title: 'Z_jh_title', bg: 'Z_jh_bg' },
  { type: RECRUIT_MX, tab: 'm_mxBtn', art: BTN_RES.MX, title: 'Z_mx_title', bg: null },
] as const;

/** The heroes who stand in the pool's scene: its best that the player's camp may meet, others for each pool. */
export function featuredHeroes(type: number, count: number): number[] {
  const barred = RecruitLogic.instance.getBarredCamp();
  return (RecruitCfg.getPoolHeroes(type) ?? [])
    .filter(row => RoleCfg.getRoleFactionByRoleId(row.RoleID)?.CampID !== barred)
    .sort((a, b) => b.RoleQuality - a.RoleQuality)
    .slice((type - 1) * count, type * count)
    .map(row => row.RoleID);
}
