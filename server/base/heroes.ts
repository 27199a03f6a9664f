import { GLOBAL_ID } from '#src/game/config/GlobalId';
import { ITEM_TYPE } from '#src/game/config/ItemId';
import { mknightConst } from '#src/game/features/knight/KnightConst';
import { PacketID } from '#src/game/net/PacketID';
import type { BiographySC, RoleInfoSC, SingleRoleInfoSC } from '#src/gen/fields';
import type { Feature } from '../core/Feature';
import { type Goods, merged } from '../core/goods';
import type { Player } from '../core/Player';
import { PROGRESS, type ProgressParam } from '../core/progress';
import { refuse } from '../core/Refusal';
import { nearest, PlayerState } from '../core/State';
import { type Row, tables } from '../core/Tables';
import { ATTR, type AttrEntries, type Attrs, attrsOfGrowth, qualityOf, sumAttrs, toAttrList } from './attributes';
import { BOARD, reportScore } from './boards';
import { levelOf } from './character';
import { jadeLevels } from './gear';

/** The record that the client gets. Features change its fields in place. */
export type Hero = RoleInfoSC &
  Required<Pick<RoleInfoSC, 'roleUId' | 'roleId' | 'level' | 'quality' | 'breakLv' | 'historyBreakLv' | 'potential'>>;

type ShareSource = keyof typeof mknightConst.KNIGHT_ATTR_MODEL_ID;

declare module '../core/Feature' {
  interface Feature {
    /** What the feature adds to a hero, fight power included. The attribute list names `source`; by default the hero. */
    heroShare?: { source?: ShareSource; of(player: Player, hero: Hero): AttrEntries };
    /** Fight power that belongs to the player and to no hero. */
    powerShare?(player: Player): number;
    /** Its fields of a hero's details: equipment, skills. */
    heroDetails?(player: Player, hero: Hero): Partial<SingleRoleInfoSC>;
  }
  interface Deeds {
    heroJoined: { hero: Hero };
    powerChanged: { power: number };
  }
}

/** 阿盏, who keeps the accounts and comes along from the start. */
export const COMPANION = 1021304;
/** 应茯, who is ahead in what a veteran's other heroes have yet to begin: skill trees and meridians. */
export const ADEPT = 1020202;
const { HERO_SIGN } = ITEM_TYPE;
/** A veteran lacks every sixth hero, so that there is somebody left to recruit. */
const MISSING_EVERY = 6;

const roster = new PlayerState(
  'heroes',
  () => ({ heroes: [] as Hero[], power: 0 }),
  ({ heroes }, player, sift) => {
    sift(heroes, ({ roleId }) => !!tables.find('role', 'RoleID', roleId));
    if (!heroes.length) join(player, COMPANION);
    for (const hero of heroes) {
      hero.roleUId ||= uidOf(player, hero.roleId);
      hero.level = nearest(hero.level, 1, tables.rows('role_layer').at(-1)!.LevelMax);
      const isStage = tables.has('role_layer', 'LayerID');
      if (!isStage(hero.historyBreakLv)) hero.historyBreakLv = 0;
      if (!isStage(hero.breakLv) || !hero.quality || !hero.historyBreakLv)
        setStage(hero, isStage(hero.breakLv) ? hero.breakLv : stageFor(hero.roleId, hero.level).LayerID);
      const { exquisiteList: jades = [] } = hero;
      sift(jades, ({ itemId }) => !!tables.find('exquisite_config', 'ExquisiteID', itemId));
      for (const jade of jades)
        if (!jadeLevels(jade.itemId).some(({ StrongLv }) => StrongLv === jade.slv)) jade.slv = 1;
    }
  },
);

export const heroesOf = (player: Player): readonly Hero[] => roster.of(player).heroes;

export const findHero = (player: Player, roleId: number): Hero | undefined =>
  heroesOf(player).find(hero => hero.roleId === roleId);

/** Refuses where the player has no such hero. */
export const heroOf = (player: Player, roleUId: string): Hero =>
  heroesOf(player).find(hero => hero.roleUId === roleUId) ?? refuse('没有这位侠客');

/** The item that stands for a hero in rewards. */
export const heroItem = (roleId: number): Goods => ({ itemId: itemNaming(ITEM_TYPE.ITEM_ROLE, roleId), num: 1 });

export function setStage(hero: Hero, breakLv: number): void {
  const awakening = tables.row('role_layer', 'IsLayerMax', mknightConst.KNIGHT_STAGE_TYPE.AWAKE);
  hero.potential = Number(breakLv > awakening.LayerID);
  Object.assign(hero, { breakLv, quality: qualityOf(breakLv), historyBreakLv: Math.max(hero.historyBreakLv, breakLv) });
}

/** The hero's lowest that allows the level, or else the last. */
function stageFor(roleId: number, level: number): Row<'role_layer'> {
  const stages = tables
    .where('role_promote', 'RoleID', roleId)
    .map(row => tables.row('role_layer', 'LayerID', row.LayerID));
  return stages.find(row => row.LevelMax >= level) ?? stages.at(-1)!;
}

/** The hero at that level, or as near as the hero's stages allow, at the lowest stage for it. For bots and veterans. */
export function grownHero(player: Player, roleId: number, level: number): Hero {
  const hero = findHero(player, roleId) ?? join(player, roleId);
  const stage = stageFor(roleId, level);
  hero.level = Math.min(level, stage.LevelMax);
  setStage(hero, stage.LayerID);
  return hero;
}

// ---- attributes and fight power

/** Of all features, or of those with that source. */
function sharesOf(player: Player, hero: Hero, source?: ShareSource): AttrEntries[] {
  const shares: AttrEntries[] = [];
  for (const { heroShare } of player.game.features)
    if (heroShare && (!source || heroShare.source === source)) shares.push(heroShare.of(player, hero));
  return shares;
}

/** With the shares of all features. For a preview, pass a changed copy of the hero. */
export const attrsOf = (player: Player, hero: Hero): Attrs => attrsOfGrowth(hero, sharesOf(player, hero));

export const heroPower = (player: Player, hero: Hero): number => Math.floor(attrsOf(player, hero).get(ATTR.FIGHT)!);

export function biographyOf(player: Player, hero: Hero): BiographySC {
  const funAttrList = (['EQUIP', 'SKILL', 'TREASURE'] as const).map(source => ({
    modelId: mknightConst.KNIGHT_ATTR_MODEL_ID[source],
    attrList: toAttrList(sumAttrs(sharesOf(player, hero, source))),
  }));
  return { roleUId: hero.roleUId, attrList: toAttrList(attrsOf(player, hero)), funAttrList };
}

export function detailsOf(player: Player, hero: Hero): Required<SingleRoleInfoSC> {
  const { roleUId } = hero;
  const details = { roleUId, roleInfo: hero, skillInfo: { roleUId }, equipInfo: { roleUId, sLvReso: 0, starReso: 0 } };
  for (const feature of player.game.features) Object.assign(details, feature.heroDetails?.(player, hero));
  return details;
}

/** Of all heroes together, as last refreshed. */
export const powerOf = (player: Player): number => roster.of(player).power;

interface Strength {
  roleId: number;
  power: number;
}

const strongest = new WeakMap<Player, Strength | undefined>();

/** As last refreshed: boards ask for everybody's, and a hero's power takes long to work out. */
export function strongestHero(player: Player): Strength | undefined {
  if (!strongest.has(player)) {
    const heroes = heroesOf(player).map(hero => ({ roleId: hero.roleId, power: heroPower(player, hero) }));
    strongest.set(player, heroes.sort((a, b) => b.power - a.power)[0]);
  }
  return strongest.get(player);
}

/** After a change to one hero: pushes the attributes, whose rise the client shows, and the player's fight power. */
export function refreshHero(player: Player, hero: Hero): void {
  player.push(PacketID.WS_MSG_KNIGHT_BIOGRAPHY, biographyOf(player, hero));
  refreshPower(player);
}

/** After a change to all heroes; the client shows no rise. */
export function refreshHeroes(player: Player): void {
  if (player.isOnline) pushAllAttrs(player);
  refreshPower(player);
}

/** Enough where the reply itself carries the hero's attributes. */
export function refreshPower(player: Player): void {
  const own = roster.of(player);
  strongest.delete(player);
  let power = 0;
  for (const hero of own.heroes) power += heroPower(player, hero);
  for (const feature of player.game.features) power += feature.powerShare?.(player) ?? 0;
  if (power === own.power) return;
  own.power = power;
  player.push(PacketID.WS_MSG_PUSH_PLAY_ATTR, { attrType: GLOBAL_ID.USER_FIGHT, value: String(power) });
  reportScore(player.game, BOARD.POWER, player.id, power);
  player.did('powerChanged', { power });
}

function pushAllAttrs(player: Player): void {
  const knightAttrList = heroesOf(player).map(hero => biographyOf(player, hero));
  player.push(PacketID.WS_MSG_KNIGHT_BIOGRAPHY_LIST, { knightAttrList });
}

// ---- heroes as goods

function itemNaming(type: number, roleId: number): number {
  const item = tables.where('item', 'Param1', roleId).find(row => row.ItemType === type);
  if (!item) throw new Error(`no item of type ${type} for hero ${roleId}`);
  return item.ItemID;
}

const uidOf = (player: Player, roleId: number): string => `${player.id}_${roleId}`;
const firstStage = (roleId: number): number => tables.row('role', 'RoleID', roleId).InitLayerID;

function join(player: Player, roleId: number): Hero {
  const breakLv = firstStage(roleId);
  const stage = { breakLv, historyBreakLv: breakLv, quality: qualityOf(breakLv) };
  const hero: Hero = {
    roleUId: uidOf(player, roleId),
    roleId,
    level: 1,
    potential: 0,
    first: 0,
    linkStatus: 0,
    ...stage,
  };
  roster.of(player).heroes.push(hero);
  player.push(PacketID.WS_MSG_GET_ROLE, hero);
  player.did('heroJoined', { hero });
  return hero;
}

/** A hero who is owned already arrives as that hero's name sign. */
function receive(player: Player, itemId: number, num: number): Goods[] {
  const roleId = tables.row('item', 'ItemID', itemId).Param1;
  const isNew = findHero(player, roleId) ? 0 : 1;
  if (isNew) refreshHero(player, join(player, roleId));
  player.push(PacketID.WS_MSG_KNIGHT_SHOW, { roleId, isNew });
  const signs = player.give([{ itemId: itemNaming(HERO_SIGN, roleId), num: num - isNew }]);
  return merged([{ itemId, num: isNew }, ...signs]);
}

/** With a parameter, how many of the heroes it names reach its value; without, the highest value of any hero. */
const measure = (field: 'level' | 'breakLv') => (player: Player, param: ProgressParam) => {
  const heroes = heroesOf(player);
  if (!param.length) return Math.max(0, ...heroes.map(hero => hero[field]));
  return heroes.filter(hero => param.some(([id, value = 0]) => (!id || id === hero.roleId) && hero[field] >= value))
    .length;
};

export const recruitable = (): number[] =>
  tables.where('item', 'ItemType', ITEM_TYPE.ITEM_ROLE).map(item => item.Param1);

export const feature: Feature = {
  answers: {
    /** The client never asks for attributes, and needs the records first. */
    [PacketID.WS_MSG_LOAD_ROLE_INFO]: player => {
      player.push(PacketID.WS_MSG_LOAD_ROLE_INFO, { roleList: [...heroesOf(player)] });
      pushAllAttrs(player);
    },
  },
  keeper: {
    keeps: itemId => tables.find('item', 'ItemID', itemId)?.ItemType === ITEM_TYPE.ITEM_ROLE,
    // Heroes can't be spent.
    count: () => 0,
    change: receive,
  },
  measures: { [PROGRESS.HERO_LEVEL]: measure('level'), [PROGRESS.HERO_STAGE]: measure('breakLv') },
  atLogin: refreshPower,
  newcomer: player => void join(player, COMPANION),
  /** Levels run from 58 down to 1, so that some hero is ready for each kind of upgrade. */
  veteran(player) {
    const others = recruitable().filter((roleId, i) => roleId !== COMPANION && (i + 1) % MISSING_EVERY);
    const quality = (roleId: number) => tables.row('role', 'RoleID', roleId).Quality;
    const roleIds = [COMPANION, ...others.sort((a, b) => quality(b) - quality(a))];
    roleIds.forEach((roleId, i) => grownHero(player, roleId, Math.max(1, i < 8 ? 58 - i : 73 - 3 * i)));
  },
  bot(bot) {
    const level = levelOf(bot);
    for (const roleId of bot.random.shuffled(recruitable()).slice(0, 2 + Math.floor(level / 2.6)))
      grownHero(bot, roleId, Math.max(1, level + bot.random.int(-4, 2)));
  },
  world(game) {
    for (const bot of game.bots) refreshPower(bot);
  },
};
