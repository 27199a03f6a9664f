/*
 * Draws recruit cards from a hero's quality, which picks the ground, the frame page and the light
 * from three tables. The turned card is the plain face with a light added, so the face is drawn
 * first. Cards can be drawn again for another hero, hence each draw also resets what the new hero
 * lacks.
 */
import type { RecruitItemGui, RecruitItemImgGui } from '#src/gen/gui/Recruit';
import { BundleName } from '#src/game/config/BundleName';
import { PkgBundleName } from '#src/game/config/PkgBundleName';
import { RoleCfg } from '#src/game/features/knight/RoleCfg';
import { mroleUtil } from '#src/game/widgets/heroes/RoleUtil';
import { mspineUtil } from '#src/game/widgets/motion/SpineUtil';
import { mspriteUtil } from '#src/game/widgets/SpriteUtil';

type ByQuality<T> = Readonly<Record<number, T>>;

/** Heroes of quality 7 stand on the plain card. */
const GROUND: ByQuality<string> = { 3: 'T_yj_kap_blue', 4: 'T_yj_kap_purple', 5: 'T_yj_kap_yellow', 6: 'T_yj_kap_red' };
/**
 * Quality 6 has a ground but no page here, so it falls back to 'plain'; 7 has a page but no
 * ground.
 */
const PAGE: ByQuality<RecruitItemImgGui['m_quality']['selectedPage']> = {
  3: 'blue',
  4: 'purple',
  5: 'yellow',
  7: 'red',
};
const LIGHT: ByQuality<string> = { 4: 'play_zi', 5: 'play_jin' };

/** The hero's side of a card, without marks or lights. */
export function drawCardFace(card: RecruitItemGui, roleId: number): void {
  const role = RoleCfg.getRole(roleId);
  if (!role) return;
  const { m_bg, m_img } = card;
  const ground = GROUND[role.Quality];
  card.m_tlile.visible = card.m_list.visible = card.m_showJS.visible = card.m_liugJS.visible = false;
  m_bg.visible = m_img.visible = true;
  mspriteUtil.setSpriteFrameFromPkg(PkgBundleName.Recruit, 'Z_ks_6', m_bg.m_bg);
  m_bg.m_heroBg.visible = !!ground;
  if (ground) mspriteUtil.setSpriteFrameFromPkg(PkgBundleName.Common, ground, m_bg.m_heroBg);
  else m_bg.m_heroBg.src = ''; // not that of the card before
  mroleUtil.setRolePic(roleId, m_img.m_picRole.m_loaderHero);
  m_img.m_roleName.text = role.RoleName;
  m_img.m_quality.selectedPage = PAGE[role.Quality] ?? 'plain';
  mroleUtil.setRoleFactionIcon(roleId, m_img.m_faction);
}

/** A card of a draw as it lies once it has been turned. */
export function drawTurnedCard(card: RecruitItemGui, roleId: number): void {
  // An unknown hero counts as quality 0, which has no light.
  const light = LIGHT[RoleCfg.getRole(roleId)?.Quality ?? 0];
  drawCardFace(card, roleId);
  // This has to follow `drawCardFace`, which hides the light of a known hero.
  card.m_liugJS.visible = !!light;
  if (light) mspineUtil.setSpine(BundleName.Recruit, 'kapai_liuguang', card.m_liugJS, light);
}
