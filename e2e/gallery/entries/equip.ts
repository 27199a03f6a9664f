/*
 * Builds the gallery's pictures of equipment and soul jades. The server side is prepared by
 * `arrange` callbacks that work on a `Player`, and the client side is then led to a screen through
 * `game`. `taps` is the common path: it opens the hub on one hero and follows a list of targets,
 * and `choosing` hangs its own steps on the end of that path. The target lists at the top are
 * shared beginnings, so a renamed button is mended in one place.
 */
import { setLevel } from '#server/base/character';
import { findHero, grownHero } from '#server/base/heroes';
import { saveTeams } from '#server/base/lineups';
import { stacksOf, takeFromStack } from '#server/base/stacks';
import type { Player } from '#server/core/Player';
import { outfit } from '#server/features/equip/equip';
import { fillSlots } from '#server/features/equip/soulJade';
import { ITEM_TYPE } from '#src/game/config/ItemId';
import { FORMATION_FID } from '#src/game/config/SharedConst';
import { JADE_SLOTS } from '#src/game/features/equip/KnightSoulJadeConst';
import { muser } from '#src/game/player/UserData';
import { type EntryOptions, picture } from '../GalleryEntry';

const [ZHAN, MONK] = [1021304, 1020103];
const HUB = 'KnightDetailModule';
const WEAPON = `${HUB}.m_equip1`;
/**
 * Targets are tapped in this order: the weapon's slot comes first because the button after it
 * belongs to the detail screen. An entry in such a list is either a component path or a Chinese
 * label as it stands on a button.
 */
const STRONG = [WEAPON, 'EquipDetailModule.m_upStrongBtn'];
const STARS = [WEAPON, 'EquipDetailModule.m_upStarBtn'];
const EVOLVE = [WEAPON, 'EquipDetailModule.m_replaceBtn'];
const JADES = `${HUB}.m_btnSoulJade`;
const SMELT = 'SoulJadeSmeltModule';
const FILLED = [SMELT, '一键选择', '确定'];
const RESET = [SMELT, `${SMELT}.m_listBtnPage.1`];

/**
 * The first call fixes the numbers and the second takes the player, so `dressed(2, 1, 0)` can be
 * handed over as an `arrange`. The `!` checks nothing at run time: the player must already own
 * ZHAN.
 */
const dressed = (quality: number, level: number, stars: number) => (player: Player) =>
  outfit(player, findHero(player, ZHAN)!, quality, level, stars);
const jaded = (quality: number, level: number) => (player: Player) =>
  fillSlots(player, findHero(player, ZHAN)!, JADE_SLOTS, quality, level);

/** Only the pieces of heroes who travel show a dot. */
function readyToStrengthen(player: Player): void {
  dressed(2, 3, 5)(player);
  // A list of teams, here one team with one member, standing at position 1.
  saveTeams(player, FORMATION_FID.TRAVEL, [[{ pos: 1, hero: findHero(player, ZHAN)! }]]);
}

function emptyBag(player: Player): void {
  // Declared as plain numbers so that `includes` accepts a stack's `type` even if the constants
  // have a narrower one.
  const types: number[] = [ITEM_TYPE.EQUIP, ITEM_TYPE.EQUIP_STRONG, ITEM_TYPE.EQUIP_UPSTAR, ITEM_TYPE.SOUL_JADE];
  // Takes the full `num` of a matching stack, so nothing of these four types is left over, while
  // other items stay. Entries that also dress the hero do so first and empty the bag second.
  for (const { uuid, num } of stacksOf(player).filter(({ type }) => types.includes(type)))
    takeFromStack(player, uuid, num);
}

/** Opens the hub on a hero, and taps on from there. */
const taps = (targets: string[], options: EntryOptions = {}, roleId = ZHAN): EntryOptions => ({
  ...options,
  // Stands after the spread, so it replaces `options.play`, which is then called by hand as the
  // last step.
  async play(game) {
    // The uid is looked up while the entry plays, as `entries` is built on import. A hero missing
    // from the roster makes this line throw.
    await game.open(HUB, { roleUId: muser.myData.getRoleInfoByRoleId(roleId)!.roleUId, noArrow: true });
    for (const target of targets) await game.tap(target);
    await options.play?.(game);
  },
});

/** Opens the selector from a place of the evolution's ring. */
const choosing = (targets: string[], options: EntryOptions = {}): EntryOptions =>
  taps(EVOLVE, {
    ...options,
    // `taps` calls this after EVOLVE's targets, when the ring is on screen. It takes the place of
    // a `play` in `options`, so callers steer through `targets`.
    async play(game) {
      // The place in the ring is reached as a sibling of the confirm button, by its child name,
      // and the component itself is tapped instead of a path.
      await game.tap(game.find('TreasureMapEquipModule.m_btnYes').parent!.getChild('mergeItem_1')!);
      for (const target of targets) await game.tap(target);
    },
  });

/**
 * A name begins with the module pictured, and the words after it tell variants apart. In an
 * `arrange`, the comma runs two preparations in order, and `void` drops a returned hero.
 */
export const entries = [
  picture('KnightDetailModule equipped', taps([], { wait: 2 })),
  picture('KnightDetailModule to strengthen', taps([], { arrange: readyToStrengthen, wait: 2 })),
  picture('EquipPutonModule', taps([WEAPON, '替换'])),
  picture('EquipPutonModule empty', taps([WEAPON], { as: 'newcomer' })),
  picture('EquipDetailModule', taps([WEAPON, 'EquipDetailModule.m_loaderIBgType'])),
  picture('EquipDetailModule plain', taps([`${HUB}.m_equip3`], { arrange: dressed(2, 1, 0) })),
  picture('EquipDetailModule locked', taps([WEAPON], { arrange: player => setLevel(player, 20) })),
  picture('EquipResonateModule', taps([`${HUB}.m_btnResonate`])),
  picture('EquipResonateModule top', taps([`${HUB}.m_btnResonate`], { arrange: dressed(5, 10, 0) })),
  picture('EquipStrongModule', taps([...STRONG, '一键选择', 'EquipStrongModule.m_costList.1'])),
  picture(
    'EquipStrongModule done',
    taps(
      [...STRONG, 'EquipStrongModule.m_costList.2', 'EquipStrongModule.m_costList.1', 'EquipStrongModule.m_strongBtn'],
      { wait: 0, tall: true },
    ),
  ),
  picture('EquipStrongModule top', taps(STRONG, { arrange: player => (dressed(5, 10, 0)(player), emptyBag(player)) })),
  picture('EquipUpStarModule', taps(STARS)),
  picture(
    'EquipUpStarModule poor',
    taps(STARS, { arrange: player => (dressed(3, 0, 0)(player), emptyBag(player)), tall: true }),
  ),
  picture(
    'EquipUpStarSuccessModule',
    taps([...STARS, '一键升星'], { play: game => game.shown('EquipUpStarSuccessModule'), wait: 6 }),
  ),
  picture('EquipUpSelectModule', choosing(['EquipUpSelectModule.m_costList.0'])),
  picture('EquipUpSelectModule empty', choosing([], { arrange: emptyBag })),
  picture('EquipUpStarSuccessModule evolved', choosing(['一键选择', 'TreasureMapEquipModule.m_btnYes'], { wait: 5 })),

  picture('KnightDetailModule jades', { steps: ['KnightModule', 'KnightModule.m_knight.m_list.2', JADES] }),
  picture('KnightDetailModule jades top', taps([JADES], { arrange: jaded(7, 6), tall: true })),
  picture(
    'KnightDetailModule jades locked',
    taps([JADES], { arrange: player => void grownHero(player, MONK, 28) }, MONK),
  ),
  picture('SoulJadeDressModule', taps([JADES, '更换'])),
  picture(
    'SoulJadeDressModule empty',
    taps([JADES, '穿戴'], { as: 'newcomer', arrange: player => void grownHero(player, ZHAN, 20) }),
  ),
  picture('SoulJadeActiveModule', taps([JADES, '一键穿戴'], { wait: 3 })),
  picture('SoulJadeActiveModule both', {
    // A function, because the uid can be read only once the player's data is loaded.
    data: () => ({
      roleUId: muser.myData.getRoleInfoByRoleId(ZHAN)!.roleUId,
      newSuitOrResonanceDic: { newSuitArray: [362, 364], newResonanceArray: [31] },
    }),
    wait: 3,
  }),
  picture('SoulJadeSuitModule', taps([JADES, '套装'])),
  picture('SoulJadeResonanceModule', taps([JADES, '共鸣'], { arrange: jaded(6, 4) })),
  picture('SoulJadeSmeltModule', { steps: FILLED }),
  picture('SoulJadeSmeltModule empty tall', { as: 'newcomer', tall: true }),
  picture('SoulJadeSmeltModule reset', { steps: [...RESET, `${SMELT}.m_list_ItemInfo.3`] }),
  picture('SoulJadeSmeltSelectModule', { steps: [SMELT, '一键选择'] }),
  picture('SoulJadeSmeltRebackModule', { steps: [...FILLED, `${SMELT}.m_btnSmelt`] }),
];
