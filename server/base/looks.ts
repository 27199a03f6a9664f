// Heads, frames, honours, chat bubbles and figures: which a player owns and wears.
import { ITEM_TYPE } from '#src/game/config/ItemId';
import { mwinTypeConst } from '#src/game/config/WinTypeConst';
import { UserInfoConst } from '#src/game/features/profile/UserInfoConst';
import { PacketID } from '#src/game/net/PacketID';
import type { Deeds, Feature } from '../core/Feature';
import { toGoods } from '../core/goods';
import type { Player } from '../core/Player';
import { refuse } from '../core/Refusal';
import { PlayerState } from '../core/State';
import { type Row, tables } from '../core/Tables';

/**
 * `addLook` raises this deed, so it covers granted looks and the heads that come with heroes, but
 * neither a newcomer's first looks nor those dealt to a bot.
 */
declare module '../core/Feature' {
  interface Deeds {
    lookGained: { kind: number; id: number };
  }
}

const { HEAD, HEADBOX, HONORARY_TITILE, CHATBOX, IMAGE } = UserInfoConst.PersonalSetType;
/** Values of the column `AddType`. */
const [FROM_THE_START, WITH_A_HERO, AS_A_PRIZE] = [1, 2, 3];

/**
 * Item types without an entry cannot be worn: `grantLookOfItem` refuses them.
 */
const KIND_OF_ITEM: Readonly<Partial<Record<number, number>>> = {
  [ITEM_TYPE.PERSONAL_HEAD]: HEAD,
  [ITEM_TYPE.PERSONAL_HEAD_BOX]: HEADBOX,
  [ITEM_TYPE.PERSONAL_TITLE]: HONORARY_TITILE,
  [ITEM_TYPE.PERSONAL_BUBBLE]: CHATBOX,
  [ITEM_TYPE.PERSONAL_IMAGE]: IMAGE,
};

/**
 * One shape for the rows of five tables, reduced to the two columns that are read here. An id is
 * only meaningful together with its kind: `WORN_AT_FIRST` uses id 1 in four kinds.
 */
interface Look {
  kind: number;
  id: number;
  row: Pick<Row<'personal_head'>, 'AddType' | 'RepeatConversion'>;
}

const allLooks = (): Look[] => [
  ...tables.rows('personal_head').map(row => ({ kind: HEAD, id: row.HeadID, row })),
  ...tables.rows('personal_headframe').map(row => ({ kind: HEADBOX, id: row.HeadFrameID, row })),
  ...tables.rows('personal_salutation').map(row => ({ kind: HONORARY_TITILE, id: row.SalutationID, row })),
  ...tables.rows('personal_chatbubble').map(row => ({ kind: CHATBOX, id: row.BubbleID, row })),
  ...tables.rows('personal_surface').map(row => ({ kind: IMAGE, id: row.SurfaceID, row })),
];

/**
 * Honours have no entry, so a newcomer wears none.
 */
const WORN_AT_FIRST: Record<number, number> = { [HEAD]: 1, [HEADBOX]: 1, [CHATBOX]: 1, [IMAGE]: 1 };

/** Ids by kind. */
export const looks = new PlayerState(
  'looks',
  () => {
    const owned: Record<number, number[]> = {};
    // A kind gets its list with its first id. One without any starting look has no list at all,
    // which is why every later access allows for a missing one.
    for (const { kind, id, row } of allLooks()) if (row.AddType === FROM_THE_START) (owned[kind] ??= []).push(id);
    return {
      owned,
      worn: { ...WORN_AT_FIRST },
      /** Gained while the player was away. */
      untold: [] as Deeds['lookGained'][],
    };
  },
  (saved, _player, sift) => {
    // Object keys arrive as strings even where the type says number, hence the comparison as text.
    const isLook = (kind: string, id: number) => allLooks().some(look => String(look.kind) === kind && look.id === id);
    // An id of 0 passes the check although no table has to know it.
    sift(saved.worn, (id, kind) => !id || isLook(kind, id));
    for (const [kind, ids] of Object.entries(saved.owned)) sift(ids, id => isLook(kind, id));
    // This has to follow the sifting: a kind that is missing by then falls back to its default,
    // while an id that is still there wins because it is spread last.
    saved.worn = { ...WORN_AT_FIRST, ...saved.worn };
  },
);

export const ownsLook = (player: Player, kind: number, id: number): boolean =>
  !!looks.of(player).owned[kind]?.includes(id);

/**
 * Appends without looking for duplicates, so callers must ask `ownsLook` first, or the id would be
 * listed twice.
 */
function addLook(player: Player, kind: number, id: number): void {
  (looks.of(player).owned[kind] ??= []).push(id);
  player.did('lookGained', { kind, id });
}

/**
 * Lists are keyed by kind and repeat it as `type`: owned `{ 1: [1, 4] }` becomes `items: { 1: {
 * type: 1, list: [...] } }` with entries for 1 and 4, each with `endTime` 0.
 */
function ownedLooks(player: Player) {
  const kinds = Object.entries(looks.of(player).owned);
  const lists = kinds.map(([kind, ids]) => ({ type: Number(kind), list: ids.map(id => ({ id, endTime: 0 })) }));
  return { items: Object.fromEntries(lists.map(list => [list.type, list])) };
}

/** A look that is owned already is converted into goods, as its row says. */
export function grantLook(player: Player, kind: number, id: number): void {
  const look = allLooks().find(one => one.kind === kind && one.id === id);
  if (!look) throw new Error(`no look ${id} of kind ${kind}`);
  // A repeat ends here: it brings goods but raises no `lookGained` and announces no look.
  if (ownsLook(player, kind, id))
    return void player.give(toGoods(look.row.RepeatConversion), mwinTypeConst.REWARD_TYPE_PERSONAL_REPEAT);
  addLook(player, kind, id);
  // Online players hear of it at once, absent ones through `untold` after a later request. Without
  // a `lastLogin` the look is still owned, but nothing is queued.
  if (player.isOnline) tell(player, { kind, id });
  else if (player.data.lastLogin) looks.of(player).untold.push({ kind, id });
}

const tell = (player: Player, { kind, id }: Deeds['lookGained']): void =>
  player.push(PacketID.WS_MSG_PERSONAL_GET_ITEM, { type: kind, item: { id, endTime: 0 } });

/** Look items lie in the bag; this is what using one does. */
export function grantLookOfItem(player: Player, { ItemType, Param1 }: Row<'item'>): void {
  // The kind is settled before `grantLook` runs, so a refused item changes nothing.
  grantLook(player, KIND_OF_ITEM[ItemType] ?? refuse('这样东西不能穿戴'), Param1);
}

export const feature: Feature = {
  answers: { [PacketID.WS_MSG_PERSONAL_ITEM]: ownedLooks },
  afterRequest(player) {
    // `splice(0)` returns the whole list and empties it in the same step, so a look is not
    // announced again after the next request.
    for (const look of looks.of(player).untold.splice(0)) tell(player, look);
  },
  on: {
    /** The hero's head comes without a popup, which would give away a card that is not turned yet. */
    heroJoined(player, { hero }) {
      for (const { HeadID, AddType } of tables.where('personal_head', 'HeadportraitID', hero.roleId)) {
        // Skipping an owned head matters when the same hero joins again: unlike `grantLook`, this
        // path converts nothing into goods.
        if (AddType !== WITH_A_HERO || ownsLook(player, HEAD, HeadID)) continue;
        addLook(player, HEAD, HeadID);
        player.push(PacketID.WS_MSG_PERSONAL_ITEM, ownedLooks(player));
      }
    },
  },
  bot(bot) {
    const { owned, worn } = looks.of(bot);
    // An honour that is won would claim a victory that nobody has seen.
    const choice = allLooks().filter(({ kind, row }) => kind !== HONORARY_TITILE || row.AddType !== AS_A_PRIZE);
    for (const kind of Object.values(UserInfoConst.PersonalSetType)) {
      const { id } = bot.random.pick(choice.filter(look => look.kind === kind));
      worn[kind] = id;
      // Written directly instead of through `addLook`, so that dressing a bot raises no deed. The
      // check keeps a look that it owned from the start from being listed twice.
      if (!ownsLook(bot, kind, id)) (owned[kind] ??= []).push(id);
    }
  },
};
