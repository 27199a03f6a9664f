/*
 * Ties two signs to one shared tip. `roleId` is called at each tap, so one binding keeps working
 * when the screen turns to another hero.
 */
import type { KnightDetailUIGui } from '#src/gen/gui/Knight';
import type { UiObject } from '#src/uikit';
import { RoleCfg } from '#src/game/features/knight/RoleCfg';

type Signs = Pick<KnightDetailUIGui, 'm_camp' | 'm_faction' | 'm_groupTip' | 'm_lblTip' | 'm_tipAni'>;

/** A tap on the sign of a hero's camp or faction names it. */
export function bindFactionTips(
  { m_camp, m_faction, m_groupTip, m_lblTip, m_tipAni }: Signs,
  roleId: () => number,
): void {
  const show = (sign: UiObject, column: 'CampDesc' | 'FactionsName') => {
    m_lblTip.text = RoleCfg.getRoleFactionByRoleId(roleId())?.[column] ?? '';
    m_groupTip.visible = true;
    // Centres the tip on the sign: x 100, width 40 and a tip of 80 give 100 + (40 - 80) / 2 = 80.
    m_groupTip.x = sign.x + (sign.width - m_groupTip.width) / 2;
    m_tipAni.play();
  };
  m_camp.onClick(() => show(m_camp, 'CampDesc'));
  m_faction.onClick(() => show(m_faction, 'FactionsName'));
}
