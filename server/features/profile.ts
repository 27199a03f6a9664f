/*
 * Keeps a player's personal record and answers the requests that show or change it. Handlers go
 * through `profile.of(player)`, while the name is written to `player.data`. The attribute answer
 * joins the record with amounts from the wallet and the power from `fightPower`. Changes are
 * checked first and thrown back as a `Refusal`, so a refused request leaves the record untouched.
 */
import { ITEM_ID } from '#src/game/config/ItemId';
import { PacketID } from '#src/game/net/PacketID';
import { type Feature, Part, Refusal } from '../core/Feature';
import { isPlainName } from '../core/isPlainName';
import { fightPower } from './roles';
import { wallet } from './wallet';

interface Profile {
  level: number;
  headid: number;
  /** Stamina, and when it was last settled. */
  power: number;
  systime: number;
  sign: string;
  title: number;
  /** Worn looks, by kind. */
  personal: Record<number, number>;
  /**
   * Values by the client's option id.
   */
  settings: Record<number, number>;
  /** The story's node; up to 1 the prologue is still to be played. */
  travelId: number;
  gotOpeningReward: number;
}

/**
 * Where the server skips the prologue, a new player starts at node 2, the first value past it, and
 * otherwise at 1.
 */
export const profile = new Part<Profile>('profile', player => ({
  level: 1,
  headid: 1,
  power: 120,
  systime: player.server.clock.now(),
  sign: '',
  title: 0,
  personal: { 1: 1, 2: 1, 4: 1, 5: 1 },
  settings: {},
  travelId: player.server.skipsPrologue ? 2 : 1,
  gotOpeningReward: 0,
}));

/** Settings a client may keep. */
const MOST_SETTINGS = 100;

const FIRST = ['阿', '小', '老', '半', '迟'];
const LAST = ['灯笼', '算盘', '茶碗', '油伞', '蓑衣', '铜铃', '板凳'];
/**
 * `Math.random` stays below 1, so with five entries the index runs from 0 to 4. An empty list
 * would give undefined.
 */
const pick = (list: readonly string[]): string => list[Math.floor(Math.random() * list.length)]!;

export const feature: Feature = {
  atLogin(player) {
    const { travelId, gotOpeningReward } = profile.of(player);
    return { travelId, gotOpeningReward, gameServerOpenTime: player.data.since };
  },
  answers: {
    [PacketID.WS_MSG_PLAYER_ATTR]: player => {
      const { level, headid, power, systime, sign, personal, title } = profile.of(player);
      const amounts = wallet.of(player);
      // The wallet may have no entry for an item, which is sent as 0.
      const own = {
        exp: amounts[ITEM_ID.POPULARITY] ?? 0,
        moral: amounts[ITEM_ID.MORAL] ?? 0,
        knightRoleExp: amounts[ITEM_ID.KNIGHT_EXP] ?? 0,
      };
      return {
        level,
        headid,
        power,
        systime,
        sign,
        personal,
        title,
        ...own,
        fight: fightPower(player),
        serverId: 1,
        serverName: '半山客栈',
      };
    },
    // Object keys come back as strings, so the option ids are turned into numbers again.
    [PacketID.WS_MSG_PUSH_PLAY_SETTING]: player => ({
      setting: Object.entries(profile.of(player).settings).map(([optId, value]) => ({ optId: Number(optId), value })),
    }),
    [PacketID.WS_MSG_PLAY_SETTING]: (player, asked) => {
      const { settings } = profile.of(player);
      // The cap applies to new ids alone: with 100 stored, changing one of them still works, but
      // adding another is refused.
      if (!(asked.optId in settings) && Object.keys(settings).length >= MOST_SETTINGS)
        throw new Refusal('设置存得太多了');
      settings[asked.optId] = asked.value;
      return asked;
    },
    [PacketID.WS_MSG_PLAYER_NAME]: (player, asked) => {
      // Trimming serves the blank check only; the length is measured on the name as typed, in
      // UTF-16 units.
      if (!asked.name.trim() || asked.name.length > 12) throw new Refusal('名字要 1 到 12 个字');
      if (!isPlainName(asked.name)) throw new Refusal('名字首尾不能有空格，也不能有看不见的字符');
      player.data.name = asked.name;
      return asked;
    },
    // An empty signature is accepted, which clears the old one.
    [PacketID.WS_MSG_PLAYER_SIGN]: (player, asked) => {
      if (asked.sign.length > 60) throw new Refusal('签名写得太长');
      profile.of(player).sign = asked.sign;
      return asked;
    },
    // Five beginnings and seven endings give 35 names; whether one is already in use is not
    // checked.
    [PacketID.WS_MSG_PLAYER_RANDOM_NAME]: () => ({ name: pick(FIRST) + pick(LAST) }),
    [PacketID.WS_MSG_HEART_BEAT]: player => ({ timeStamp: player.server.clock.now() }),
  },
};
