// The seven heroes of the highest levels are the elders; a linked hero follows the lowest of them.
import { GLOBAL_ID } from '#src/game/config/GlobalId';
import { mknightConst } from '#src/game/features/knight/KnightConst';
import { PacketID } from '#src/game/net/PacketID';
import { toAttrList } from '../../base/attributes';
import { attrsOf, type Hero, heroesOf } from '../../base/heroes';
import type { Player } from '../../core/Player';
import { isReached } from '../../core/progress';
import { refuse } from '../../core/Refusal';
import { PlayerState } from '../../core/State';
import { tables } from '../../core/Tables';
import { pairGoods } from '../../core/goods';

const { ON, OFF } = mknightConst.KNIGHT_POWER_PASS_STATE;
const ELDERS = 7;

const powerPass = new PlayerState('powerPass', () => ({
  /** As the client last heard of them. */
  elders: [] as string[],
  /** By linked hero, the level that was paid for. */
  ownLevels: {} as Record<string, number>,
}));

export const isLinked = (hero: Hero): boolean => hero.linkStatus === ON;

export function isPowerPassOpen(player: Player): boolean {
  const [type, progress] = tables.global(GLOBAL_ID.KNIGHT_POWER_PASS_UNLOCK);
  return isReached(player, Number(type), Number(progress));
}

/** None while there are too few heroes. */
function eldersOf(player: Player): Hero[] {
  const free = heroesOf(player).filter(hero => !isLinked(hero));
  return free.length < ELDERS ? [] : free.sort((a, b) => b.level - a.level).slice(0, ELDERS);
}

export const powerPassLevel = (player: Player): number => eldersOf(player).at(-1)?.level ?? 0;

export const tellElders = (player: Player): string[] =>
  (powerPass.of(player).elders = eldersOf(player).map(hero => hero.roleUId));

/** Never above the cap of the hero's stage, nor below the hero's own level. */
function lentLevel(player: Player, hero: Hero): number {
  const cap = tables.row('role_layer', 'LayerID', hero.breakLv).LevelMax;
  return Math.max(powerPass.of(player).ownLevels[hero.roleUId]!, Math.min(powerPassLevel(player), cap));
}

/** After any change of levels or heroes. The hero whom the reply carries is not pushed ahead of it. */
export function followElders(player: Player, inReply?: Hero): void {
  const before = powerPass.of(player).elders;
  const roleUIdList = tellElders(player);
  if (roleUIdList.join() !== before.join()) player.push(PacketID.WS_MSG_POWER_PASS_ROLE_LIST, { roleUIdList });
  const changed = heroesOf(player).filter(hero => isLinked(hero) && hero.level !== lentLevel(player, hero));
  for (const hero of changed) hero.level = lentLevel(player, hero);
  const roleInfoAttrs = changed
    .filter(hero => hero !== inReply)
    .map(hero => ({ roleInfo: hero, attrList: toAttrList(attrsOf(player, hero)) }));
  if (roleInfoAttrs.length) player.push(PacketID.WS_MSG_KNIGHT_INFO_UPDATE, { roleInfoAttrs });
}

export function link(player: Player, hero: Hero): void {
  const elders = eldersOf(player);
  if (!isPowerPassOpen(player)) refuse('传功尚未解锁');
  if (isLinked(hero)) refuse('已经在传功了');
  if (!elders.length) refuse('凑齐七位侠客，才有长老传功');
  if (elders.includes(hero)) refuse('传功长老无需开启');
  const count = heroesOf(player).filter(isLinked).length + 1;
  const prices = tables.rows('role_resonance_cost');
  const { Cost1, Cost2 } = prices.find(row => count <= row.ResonanceNumMax) ?? prices.at(-1)!;
  const [tokens, ingots] = [Cost1, Cost2].map(cost => [pairGoods(cost)]);
  player.spend(player.canPay(tokens!) ? tokens! : ingots!);
  powerPass.of(player).ownLevels[hero.roleUId] = hero.level;
  hero.linkStatus = ON;
  hero.level = lentLevel(player, hero);
}

export function unlink(player: Player, hero: Hero): void {
  if (!isLinked(hero)) refuse('这位侠客没在传功');
  const { ownLevels } = powerPass.of(player);
  hero.level = ownLevels[hero.roleUId]!;
  hero.linkStatus = OFF;
  delete ownLevels[hero.roleUId];
}
