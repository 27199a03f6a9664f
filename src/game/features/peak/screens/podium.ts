import { PkgBundleName } from '#src/game/config/PkgBundleName';
import { marenaConst } from '#src/game/features/arena/ArenaConst';
import { mspriteUtil } from '#src/game/widgets/SpriteUtil';
import type { PeakPlayerInfo } from '#src/gen/messages';
import type { UiLoader, UiObject } from '#src/uikit';

/** Draws each of the three places for which there is a player, and hides the others. `index` counts from 0. */
export function fillPodium<Place extends UiObject>(
  { m_rank1, m_rank2, m_rank3 }: Record<`m_rank${1 | 2 | 3}`, Place>,
  players: readonly PeakPlayerInfo[],
  draw: (place: Place, player: PeakPlayerInfo, index: number) => void,
): void {
  [m_rank1, m_rank2, m_rank3].forEach((place, i) => {
    place.visible = i < players.length;
    if (place.visible) draw(place, players[i]!, i);
  });
}

export const setMedal = (index: number, loader: UiLoader): void =>
  mspriteUtil.setSpriteFrameFromPkg(PkgBundleName.Icon, marenaConst.Arean_Rank_Top_Tags[index], loader);
