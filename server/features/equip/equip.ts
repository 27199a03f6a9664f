// Equipment: dressing, strengthening, stars and evolution.
import { mknightEquipConst } from '#src/game/features/equip/KnightEquipConst';
import { PacketID } from '#src/game/net/PacketID';
import { equipRow, freshPiece, fromExtData, toExtData } from '../../base/gear';
import { type Hero, heroesOf, heroOf, refreshHero } from '../../base/heroes';
import { newUuid, pushStacks, stackOf } from '../../base/stacks';
import type { Feature } from '../../core/Feature';
import type { Player } from '../../core/Player';
import { refuse } from '../../core/Refusal';
import { tables } from '../../core/Tables';
import { attemptStar, equipOf, evolve, grow, strengthen } from './forge';
import {
  equipInfoOf,
  isReadyFor,
  limitsOf,
  outfitAttrs,
  resonanceLevels,
  starChance,
  suits,
  takeOff,
  toEquipInfo,
  wear,
  wearFromBag,
  wornBy,
  wornPiece,
} from './worn';

const { TAKE_OFF_TYPE } = mknightEquipConst;
const QUALITY = { BLUE: 3, YELLOW: 5 };

/**
 * Needed after every change to what a hero wears, since both the resonance levels and the hero's
 * own values follow from it.
 */
function refresh(player: Player, hero: Hero): void {
  player.push(PacketID.WS_MSG_EQUIP_RESONATE, resonanceLevels(player, hero));
  refreshHero(player, hero);
}

/** New pieces of one quality in all slots, as far as the hero may wear them. */
export function outfit(player: Player, hero: Hero, quality: number, sLv: number, star: number): void {
  for (const equip of tables.where('equipment', 'EquipQuality', quality)) {
    // Both tests are needed: puton refuses separately for a piece that doesn't suit the hero and
    // for a hero whose stage is too low.
    if (!suits(equip, hero) || !isReadyFor(equip, hero)) continue;
    const { StrongLvMax, StarLvMax } = limitsOf(equip);
    const piece = wear(player, hero, { ...freshPiece(equip.EquipID), equipUId: newUuid(player) });
    // Held to what this piece allows: strength 4 asked of a piece whose limit is 3 gives 3. The
    // growth goes through grow so that the fight value follows.
    grow(piece, { sLv: Math.min(sLv, StrongLvMax), star: Math.min(star, StarLvMax) });
  }
}

export const feature: Feature = {
  answers: {
    [PacketID.WS_MSG_EQUIP_INFO]: (player, { roleUId = '' }) => equipInfoOf(player, heroOf(player, roleUId)),

    [PacketID.WS_MSG_EQUIP_PUTON]: (player, { roleUId = '', equipUIds = [] }) => {
      const hero = heroOf(player, roleUId);
      // All rows are read and checked before the first piece is put on, so one bad piece in the
      // list leaves the hero as before.
      const rows = equipUIds.map(uuid => equipOf(stackOf(player, uuid).itemId));
      if (!rows.length) refuse('没有选择装备');
      // Two pieces for the same slot make the set smaller than the list.
      if (new Set(rows.map(row => row.EquipPosition)).size !== rows.length) refuse('一个部位只能穿一件');
      if (!rows.every(row => suits(row, hero))) refuse('这位侠客用不惯这件装备');
      if (!rows.every(row => isReadyFor(row, hero))) refuse('侠客等阶不足');
      const equipInfos = equipUIds.map(uuid => toEquipInfo(wearFromBag(player, hero, uuid)));
      refresh(player, hero);
      return { roleUId, equipInfos };
    },

    [PacketID.WS_MSG_EQUIP_TACK_OFF]: (player, { roleUId = '', equipUId = '', isAll }) => {
      const hero = heroOf(player, roleUId);
      // With ALL the equipUId is ignored. Only that way can the list be empty, as the other always
      // holds one piece.
      const pieces = isAll === TAKE_OFF_TYPE.ALL ? wornBy(player, hero) : [wornPiece(player, hero, equipUId)];
      if (!pieces.length) refuse('身上没有装备');
      takeOff(player, hero, pieces);
      refresh(player, hero);
      return { roleUId, equipUIds: pieces.map(piece => piece.equipUId) };
    },

    [PacketID.WS_MSG_EQUIP_STRENGTH]: (player, { roleUId = '', equipUId = '', consumes = [] }) => {
      const hero = heroOf(player, roleUId);
      const piece = wornPiece(player, hero, equipUId);
      // Read before the call, because strengthen changes this same object. The star and evolution
      // answers keep their old values for the same reason.
      const oLv = piece.sLv;
      strengthen(player, piece, consumes);
      refresh(player, hero);
      return { roleUId, equipUId, oLv, sLv: piece.sLv, exp: piece.exp, fight: piece.fight };
    },

    [PacketID.WS_MSG_EQUIP_UP_STAR]: (player, { roleUId = '', equipUId = '' }) => {
      const hero = heroOf(player, roleUId);
      const piece = wornPiece(player, hero, equipUId);
      const oStar = piece.star;
      attemptStar(player, piece);
      // A failed attempt changes only the count of failures, which leaves the hero's values alone.
      if (piece.star > oStar) refresh(player, hero);
      // The chance is worked out after the attempt, so it is that of the next one.
      return { roleUId, equipUId, oStar, star: piece.star, fight: piece.fight, upStarRate: starChance(piece) };
    },

    [PacketID.WS_MSG_EQUIP_EVOL_EQU]: (player, { roleUId = '', equipUId = '', consume = [] }) => {
      // An empty roleUId means a piece in the bag. Exactly one of hero and stack is set, and the
      // lines below branch on that.
      const hero = roleUId ? heroOf(player, roleUId) : null;
      const stack = hero ? null : stackOf(player, equipUId);
      // A bag piece is built from the data on its stack, so what evolve does to it has to be
      // written back afterwards. A worn piece is changed where it is.
      const piece = stack ? fromExtData(stack.itemId, stack.extData) : wornPiece(player, hero!, equipUId);
      const oEquipId = piece.equipId;
      const nextId = equipOf(oEquipId).EvolutionEquipID;
      // A worn piece must still be wearable after its evolution, or afterRequest would take it off
      // at once. This stands before evolve, which takes the materials. In the bag there is no hero
      // to compare with.
      if (hero && nextId && !isReadyFor(equipRow(nextId), hero)) refuse('侠客等阶不足，卸下再锻造吧');
      evolve(player, piece, equipUId, consume);
      // Same stack and same equipUId, with a new item and new data. Without the push the client
      // would keep showing the old piece.
      if (stack) pushStacks(player, [Object.assign(stack, { itemId: piece.equipId, extData: toExtData(piece) })]);
      if (hero) refresh(player, hero);
      return { roleUId, equipUId, oEquipId, nEquipId: piece.equipId, fight: piece.fight };
    },
  },

  heroShare: { source: 'EQUIP', of: outfitAttrs },
  heroDetails: (player, hero) => ({ equipInfo: equipInfoOf(player, hero) }),
  armFighter(player, hero, fighter) {
    // The fighter gets a plain list made for the fight, with sLv under the name level, and not the
    // pieces themselves.
    fighter.equipment = wornBy(player, hero).map(({ equipId, sLv, star }) => ({ equipId, level: sLv, star }));
  },

  /** A hero who was reset hands back what a lower stage can't wear. */
  afterRequest(player) {
    for (const hero of heroesOf(player)) {
      // Only the hero's stage is tested, since a reset doesn't change which kinds of equipment
      // suit the hero.
      const pieces = wornBy(player, hero).filter(piece => !isReadyFor(equipRow(piece.equipId), hero));
      // Most important for heroes with nothing to hand back: they get no refresh and no message.
      if (!pieces.length) continue;
      takeOff(player, hero, pieces);
      // The same message as the answer to taking off by hand, so the client needs no other way to
      // handle it.
      player.push(PacketID.WS_MSG_EQUIP_TACK_OFF, {
        roleUId: hero.roleUId,
        equipUIds: pieces.map(one => one.equipUId),
      });
      refresh(player, hero);
      player.toast(`${tables.row('role', 'RoleID', hero.roleId).RoleName}穿不了的装备，已收回行囊`);
    }
  },

  veteran(player) {
    // Takes the first and third hero and leaves the second without equipment. There must be at
    // least three.
    const [first, , third] = heroesOf(player);
    outfit(player, first!, QUALITY.YELLOW, 4, 2);
    outfit(player, third!, QUALITY.BLUE, 2, 0);
  },
  bot(bot) {
    const hero = heroesOf(bot)[0]!;
    // The level sets everything: at 40 a bot gets yellow pieces with strength 5 and 2 stars, at 39
    // blue ones with strength 4 and 1 star. outfit lowers these where a piece allows less.
    outfit(
      bot,
      hero,
      hero.level >= 40 ? QUALITY.YELLOW : QUALITY.BLUE,
      Math.floor(hero.level / 8),
      Math.floor(hero.level / 20),
    );
  },
};
