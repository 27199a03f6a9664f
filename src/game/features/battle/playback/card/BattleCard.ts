/*
 * Gathers the five layers of a battle card into one flat record, with shortcuts to the hero's
 * picture, skeleton and mask. The shortcuts are the same objects as the parts inside the layers,
 * so a change through either shows on the card.
 */
import type { UiSkeleton } from '#src/uikit';
import { type FSCard, makeFSCard } from '#src/game/lineup/CompFSCardModel';
import type { BattleCardB4Gui, BattleCardB5Gui } from '#src/gen/gui/Battle';

/** The members of a battle card, from its five layers. */
export interface BattleCard extends FSCard {
  layer4: BattleCardB4Gui;
  layer5: BattleCardB5Gui;
  m_heroPic: FSCard['m_picHero']['m_loaderHero'];
  m_heroSpine: UiSkeleton;
  m_heroMask: BattleCardB4Gui['m_iconMask'];
}

export function makeBattleCard(
  ...[layer1, layer2, layer3, layer4, layer5]: [...Parameters<typeof makeFSCard>, BattleCardB4Gui, BattleCardB5Gui]
): BattleCard {
  return {
    ...makeFSCard(layer1, layer2, layer3),
    layer4,
    layer5,
    m_heroPic: layer2.m_picHero.m_loaderHero,
    m_heroSpine: layer4.m_spineHero.m_3dIcon,
    m_heroMask: layer4.m_iconMask,
  };
}
