// Shared by the building screen and its success popup.
import { mstring } from '#src/framework';
import { PkgBundleName } from '#src/game/config/PkgBundleName';
import { mspriteUtil } from '#src/game/widgets/SpriteUtil';
import type { JuntoBuildUpSuccessItemGui } from '#src/gen/gui/Junto';
import type { UiList, UiLoader } from '#src/uikit';
import { JuntoCfg } from '../../JuntoCfg';
import { mjuntoConst } from '../../JuntoConst';
import { guildText, yesNo } from '../juntoScreens';

export function drawBuilding(buildingId: number, target: UiLoader): void {
  const row = JuntoCfg.getBuidCfgById(buildingId);
  if (row) mspriteUtil.setSpriteFrameFromPkg(PkgBundleName.Junto, row.BuildIcon, target);
}

/** Lists the effects of a building's level. Above the last level the list is hidden. */
export function listEffects(
  list: UiList<JuntoBuildUpSuccessItemGui>,
  buildingId: number,
  level: number,
  color: string,
  isChange = false,
): void {
  const step = JuntoCfg.getBuildingStep(buildingId, level);
  const lines = (step?.effectIds ?? []).map(id =>
    buildingId === mjuntoConst.BUILD_ID.OFFER
      ? (JuntoCfg.getOfferRewardPrivilegeByPrivilegeId(id)?.PrivilegeDes ?? '')
      : guildText(id),
  );
  list.itemRenderer = (i, row) => {
    row.m_text.text = lines[i]!;
    row.m_text.color = mstring.hexToColor(color);
    row.m_isChange.selectedPage = yesNo(isChange);
  };
  list.numItems = lines.length;
  list.visible = !!step;
}
