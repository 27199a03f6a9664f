// Shared by the building screen and its success popup.
import { mstring } from '#src/framework';
import { PkgBundleName } from '#src/game/config/PkgBundleName';
import { mspriteUtil } from '#src/game/widgets/SpriteUtil';
import { yesNo } from '#src/game/widgets/yesNo';
import type { JuntoBuildUpSuccessItemGui } from '#src/gen/gui/Junto';
import type { UiList, UiLoader } from '#src/uikit';
import { JuntoCfg } from '../../JuntoCfg';
import { mjuntoConst } from '../../JuntoConst';
import { guildText } from '../juntoScreens';

const { BUILD_ID } = mjuntoConst;
type EffectList = UiList<JuntoBuildUpSuccessItemGui>;

export function drawBuilding(buildingId: number, target: UiLoader): void {
  const row = JuntoCfg.getBuidCfgById(buildingId);
  if (row) mspriteUtil.setSpriteFrameFromPkg(PkgBundleName.Junto, row.BuildIcon, target);
}

/** In force at that level; none above the last. */
const effectsOf = (buildingId: number, level: number): string[] | undefined =>
  JuntoCfg.getBuildingStep(buildingId, level)?.effectIds.map(id =>
    buildingId === BUILD_ID.OFFER
      ? (JuntoCfg.getOfferRewardPrivilegeByPrivilegeId(id)?.PrivilegeDes ?? '')
      : guildText(id),
  );

/** Whether that level brings the effect. The hall's upkeep rises too, which is no gain. */
function isGain(effect: string, buildingId: number, level: number): boolean {
  const upkeep = buildingId === BUILD_ID.JUYI && JuntoCfg.getJuntoCfgByLevel(level)?.CapitalDailyCost;
  return !effectsOf(buildingId, level - 1)?.includes(effect) && !(upkeep && effect.includes(String(upkeep)));
}

/** Lists the effects of a building's level. Above the last level the list is hidden. */
export function listEffects(list: EffectList, buildingId: number, level: number, color: string, marks = false): void {
  const effects = effectsOf(buildingId, level);
  listLines(list, effects ?? [], color, effect => marks && isGain(effect, buildingId, level));
  list.visible = !!effects;
}

export function listLines(list: EffectList, lines: string[], color: string, isMarked: (line: string) => boolean): void {
  list.itemRenderer = (i, row) => {
    row.m_text.text = lines[i]!;
    row.m_text.color = mstring.hexToColor(color);
    row.m_isChange.selectedPage = yesNo(isMarked(lines[i]!));
  };
  list.numItems = lines.length;
}
