// Putting looks on, what worn looks add to the heroes, and the looks that are earned by deeds.
import { UserInfoConst } from '#src/game/features/profile/UserInfoConst';
import { PacketID } from '#src/game/net/PacketID';
import { attrsFrom } from '../../base/attributes';
import { placeOf } from '../../base/boards';
import { refreshHeroes } from '../../base/heroes';
import { grantLook, looks, ownsLook } from '../../base/looks';
import type { Feature } from '../../core/Feature';
import type { Player } from '../../core/Player';
import { refuse } from '../../core/Refusal';
import { tables } from '../../core/Tables';

/**
 * Lets a player wear owned looks and turns what is worn into attributes for the heroes. `looks`
 * holds the worn id for each kind, and a change there calls `refreshHeroes` because `wornGains`
 * feeds `heroShare`. Two looks are granted from here, one on story progress and one at the day's
 * turn, both through `grantOnce`.
 */
const { HEAD, HEADBOX, HONORARY_TITILE, CHATBOX, IMAGE } = UserInfoConst.PersonalSetType;
/** For finishing the chapter. */
const ROAD_HONOUR = { id: 3, section: 3 };
/** For standing among the first of the arena when a day ends. */
const ARENA_FRAME = { id: 3, board: 208, places: 10 };

/**
 * Collects attribute pairs from the tables of five kinds into one list. A kind with nothing worn
 * is looked up as 0, and a missing row adds nothing. Head gains are stored as text and must be
 * split; the others are already lists.
 */
function wornGains(player: Player): (readonly (number | string)[])[] {
  const worn = (kind: number) => looks.of(player).worn[kind] ?? 0;
  const ofHead = tables.find('personal_head', 'HeadID', worn(HEAD))?.HeadGain;
  return [
    ofHead ? ofHead.split(',').map(entry => entry.split('_')) : [],
    tables.find('personal_headframe', 'HeadFrameID', worn(HEADBOX))?.HeadFrameGain,
    tables.find('personal_salutation', 'SalutationID', worn(HONORARY_TITILE))?.TitleGain,
    tables.find('personal_chatbubble', 'BubbleID', worn(CHATBOX))?.BubbleGain,
    tables.find('personal_surface', 'SurfaceID', worn(IMAGE))?.SurfaceGain,
  ].flatMap((gains): (readonly (number | string)[])[] => [...(gains ?? [])]);
}

/**
 * The events that lead here can recur, so ownership is checked before granting.
 */
function grantOnce(player: Player, kind: number, id: number): void {
  if (!ownsLook(player, kind, id)) grantLook(player, kind, id);
}

export const feature: Feature = {
  answers: {
    [PacketID.WS_MSG_PERSONAL_CHANGE_SETTING]: (player, { type, id }) => {
      // Type and id come from the client, so ownership has to be settled before the look is
      // written.
      if (!ownsLook(player, type, id)) refuse('还没有得到它');
      const { worn } = looks.of(player);
      worn[type] = id;
      refreshHeroes(player);
      return { setting: worn };
    },
  },
  heroShare: { of: player => (player.isBot ? [] : attrsFrom(wornGains(player))) },
  on: {
    // Standing on the section's last node is not enough: its ids must all be smaller than the node
    // reached. If the last is 40, the honour comes at 41.
    roadNodeReached(player, { travelId }) {
      if (tables.where('travel', 'Section', ROAD_HONOUR.section).every(node => node.TravelID < travelId))
        grantOnce(player, HONORARY_TITILE, ROAD_HONOUR.id);
    },
  },
  onNewDay(player) {
    // A player without a place on the board is skipped; place 10 still earns the frame, place 11
    // does not.
    const place = placeOf(player.game, ARENA_FRAME.board, player.id);
    if (place && place <= ARENA_FRAME.places) grantOnce(player, HEADBOX, ARENA_FRAME.id);
  },
  veteran: player => grantOnce(player, HEADBOX, ARENA_FRAME.id),
};
