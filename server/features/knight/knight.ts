/*
 * Answers the client's requests about heroes: growth, resets, links to the elders, fetters, the
 * biography reward and saved formations. The rules and prices lie in `growth`, `powerPass` and
 * `fetters`; handlers here find the hero, call one of these, and after a change of level or stage
 * let linked heroes follow and refresh the fight power before the reply is built. `heroShare`
 * feeds genius skills, active fetters and lost rounding back into a hero's attributes. A change of
 * power or a login sets off a review of the fetters, and a new hero a review of the elders.
 */
import { GLOBAL_ID } from '#src/game/config/GlobalId';
import { ITEM_ID } from '#src/game/config/ItemId';
import { mwinTypeConst } from '#src/game/config/WinTypeConst';
import { mknightConst } from '#src/game/features/knight/KnightConst';
import { PacketID } from '#src/game/net/PacketID';
import type { Formation, OptKnightInfoSC } from '#src/gen/fields';
import { ATTR, type Attrs, attrsFrom, attrsOfGrowth, qualityOf, sumAttrs, toAttrList } from '../../base/attributes';
import {
  attrsOf,
  detailsOf,
  type Hero,
  heroesOf,
  heroOf,
  refreshHero,
  refreshPower,
  setStage,
} from '../../base/heroes';
import { strongestTeams, type Team, toTeam } from '../../base/lineups';
import type { Feature } from '../../core/Feature';
import type { Player } from '../../core/Player';
import { isReached } from '../../core/progress';
import { isReadable, plainName } from '../../core/names';
import { refuse } from '../../core/Refusal';
import { PlayerState } from '../../core/State';
import { tables } from '../../core/Tables';
import { activateAll, activateFetter, fetterAttrs, fetterListOf, reviewFetters } from './fetters';
import { awaken, breakThrough, droppedPower, highestStage, isFullyGrown, levelUp, reset } from './growth';
import { followElders, link, tellElders, unlink } from './powerPass';

const {
  KNIGHT_UPGRADE_REQ_TYPE: OPT,
  KNIGHT_UPGRADE_OPT_TYPE,
  KNIGHT_HB_REWARD_GETED,
  POWER_PASS_REQ_TYPE,
} = mknightConst;

/** For the first reading of a hero's biography. */
const HANDBOOK_REWARD = [{ itemId: ITEM_ID.INGOT, num: 20 }];
/** A veteran has left every fifth hero's biography unread and fetters waiting. */
const WAITING_EVERY = 5;

const presets = new PlayerState('presets', () => ({ saved: {} as Record<number, Formation> }));

/** Each genius skill counts at the highest level that the hero has reached. */
function geniusAttrs({ roleId, level, breakLv }: Hero): Attrs {
  // A role without a row here has no skill ids; they turn into NaN, which equals no `SkillID`, so
  // nothing is added.
  const own = tables.find('role_genius', 'RoleID', roleId);
  // A condition is a pair of type and value, measured against either the hero's level or the
  // stage.
  const isReachedBy = ([type, value]: readonly number[]) =>
    (type === mknightConst.KNIGHT_OWN_SKILL_UP_TYPE.ROLE_LEVEL ? level : breakLv) >= value!;
  // Takes the last row that is reached, so the table must list a skill's rows from low to high.
  // With rows for levels 20, 40 and 60, a hero of level 45 gets the row for 40 alone, not 20 and
  // 40 together.
  return attrsFrom(
    [own?.Tele1, own?.Tele2, own?.Tele3].flatMap(
      skillId =>
        tables
          .where('role_genius_upgrade', 'SkillID', Number(skillId))
          .findLast(row => isReachedBy(row.GeniusCondition))?.AddProperty ?? [],
    ),
  );
}

/** The reply carries the attributes. Pushing them first would leave the client nothing to compare. */
function afterChange(player: Player, hero: Hero, opt: number, describeId = 0): OptKnightInfoSC {
  // The order matters: linked heroes first take their new levels, then the power is refreshed, and
  // only then are the attributes read for the reply. Passing the hero keeps it out of the push
  // that `followElders` may send.
  followElders(player, hero);
  refreshPower(player);
  return { roleInfo: hero, opt, describeId, attrList: toAttrList(attrsOf(player, hero)) };
}

function savePreset(player: Player, fid: number, name: string, team: Team): Formation {
  // Keeps the hero's id rather than the hero, and replaces whatever was saved under the same
  // `fid`.
  const posMap = team.map(({ pos, hero }) => ({ pos, roleUId: hero.roleUId }));
  return (presets.of(player).saved[fid] = { fid, name, posMap });
}

export const feature: Feature = {
  answers: {
    // An id that is asked for twice is answered once.
    [PacketID.WS_MSG_KNIGHT_DETIAL_INFO]: (player, { roleUIdList }) => ({
      roleInfoList: [...new Set(roleUIdList)].map(roleUId => detailsOf(player, heroOf(player, roleUId))),
    }),

    [PacketID.WS_MSG_OPT_KNIGHT_INFO]: (player, { roleUId, opt, type, consumeItems }) => {
      const hero = heroOf(player, roleUId);
      // `breakThrough` is an argument, so it has finished before `afterChange` starts and the
      // attributes are those of the new stage.
      if (opt === OPT.UP_DEGREE) return afterChange(player, hero, opt, breakThrough(player, hero, consumeItems));
      if (opt === OPT.UPGRADE) levelUp(player, hero, type === KNIGHT_UPGRADE_OPT_TYPE.UPGRADE_ALL);
      else if (opt === OPT.AWAKE) awaken(player, hero);
      else refuse('没有这种修炼');
      return afterChange(player, hero, opt);
    },

    [PacketID.WS_MSG_KNIGHT_RESET]: (player, { roleUId, type }) => {
      const hero = heroOf(player, roleUId);
      reset(player, hero, type);
      // A reset can take a hero out of the elders or lower the least of them, so linked heroes may
      // drop in level. If the seventh highest level falls from 80 to 60, they follow to 60, though
      // never below their own level.
      followElders(player);
      refreshPower(player);
      return { roleUId, type, roleAllInfo: detailsOf(player, hero), attrList: toAttrList(attrsOf(player, hero)) };
    },

    [PacketID.WS_MSG_POWER_PASS_ROLE_LIST]: player => ({ roleUIdList: tellElders(player) }),

    [PacketID.WS_MSG_POWER_PASS_TO_ROLE]: (player, { roleUId, type }) => {
      const hero = heroOf(player, roleUId);
      const isOn = type === POWER_PASS_REQ_TYPE.LINK;
      // Tested only for linking, so a hero who is fully grown can still be unlinked.
      if (isOn && isFullyGrown(hero)) refuse('已满级');
      (isOn ? link : unlink)(player, hero);
      // The result goes out under the packet of a level-up, with `opt` telling the two directions
      // apart, and the handler itself returns nothing.
      player.push(
        PacketID.WS_MSG_OPT_KNIGHT_INFO,
        afterChange(player, hero, isOn ? OPT.POWER_PASS : OPT.POWER_PASS_NO),
      );
    },

    [PacketID.WS_MSG_KNIGHT_FETTER_LIST]: (player, { roleUId }) => ({
      roleUId,
      fetterList: fetterListOf(player, heroOf(player, roleUId)),
    }),

    [PacketID.WS_MSG_KNIGHT_FETTER_ACTIVE]: (player, { roleUId, orderId }) => {
      const hero = heroOf(player, roleUId);
      const fetterInfo = activateFetter(player, hero, orderId);
      // The gains of the fetter are part of `heroShare`, so the hero must be refreshed once it is
      // active.
      refreshHero(player, hero);
      return { roleFetterInfo: { roleUId, fetterInfo } };
    },

    [PacketID.WS_MSG_FIRS_BIOGRAPHY_REWARD]: (player, { roleUId }) => {
      const hero = heroOf(player, roleUId);
      // The mark on the hero is what limits the reward to one for each hero.
      if (hero.first === KNIGHT_HB_REWARD_GETED.YES) refuse('这份谢礼已经领过了');
      hero.first = KNIGHT_HB_REWARD_GETED.YES;
      player.give(HANDBOOK_REWARD, mwinTypeConst.REWARD_ROLE_TYPE);
      return { roleUId };
    },

    [PacketID.WS_MSG_KNIGHT_MAX_LV_PREVIEW]: (_, { cfgId: roleId }) => {
      if (!tables.find('role', 'RoleID', roleId)?.Display) refuse('没有这位侠客');
      const breakLv = highestStage(roleId);
      const level = tables.row('role_layer', 'LayerID', breakLv).LevelMax;
      // A hero made up for the preview at the last level of the highest stage. It belongs to no
      // player and is not stored.
      const hero = {
        roleUId: '',
        roleId,
        level,
        breakLv,
        historyBreakLv: 0,
        quality: qualityOf(breakLv),
        potential: 0,
      };
      setStage(hero, breakLv);
      // Only the growth and genius skills count, since fetters and lost rounding depend on a
      // player's own hero.
      return { roleInfo: hero, attrMap: Object.fromEntries(attrsOfGrowth(hero, [geniusAttrs(hero)])) };
    },

    [PacketID.WS_MSG_FORMATION_LIST]: player => ({ preFmtList: Object.values(presets.of(player).saved) }),

    [PacketID.WS_MSG_SET_FORMATION]: (player, { fid, name: written, posMap }) => {
      const name = plainName(written);
      const [first, last] = tables.global(GLOBAL_ID.FORMATION_LIST).map(Number) as [number, number];
      // Slots lie in a row of function ids. With 101 as first and 105 as last, `fid` 1 means 101
      // and 5 means 105, while 0 and 6 are refused.
      if (fid < 1 || first + fid - 1 > last) refuse('没有这个编队');
      const slot = tables.row('scene_function', 'FunctionID', first + fid - 1);
      if (!isReached(player, Number(slot.UnlockType), Number(slot.UnlockProgress))) refuse('这个编队还没解锁');
      if (name.length > mknightConst.FORMATION_NAME_MAX) refuse('编队名称过长！');
      // A blank name is allowed; only a name with something in it must be readable.
      if (name.trim() && !isReadable(name.trim())) refuse('编队名称里有看不见的字符');
      return { fmt: savePreset(player, fid, name, toTeam(player, posMap)) };
    },
  },

  heroShare: {
    // The lost rounding enters as a negative amount of fight power, which makes the shown total
    // rise by the same whole number as the preview of each step.
    of: (player, hero) =>
      sumAttrs([geniusAttrs(hero), fetterAttrs(player, hero), [[ATTR.FIGHT, -droppedPower(player, hero)]]]),
  },
  // Whatever meets a fetter's condition changes the fight power too: a new hero, equipment, a skill.
  on: { powerChanged: reviewFetters, heroJoined: player => followElders(player) },
  atLogin: reviewFetters,

  veteran(player) {
    heroesOf(player).forEach((hero, i) => {
      // With 5, the heroes at index 1, 6, 11 and so on are passed over.
      if (i % WAITING_EVERY === 1) return;
      hero.first = KNIGHT_HB_REWARD_GETED.YES;
      activateAll(player, hero);
    });
    const [team] = strongestTeams(player, 1);
    savePreset(player, 1, '看家的', team!);
    // The second preset is the same team without its first two members, who keep no place in it;
    // the others stay at their positions.
    savePreset(player, 2, '', team!.slice(2));
  },
};
