import { tables } from '#server/core/Tables';
import { ProtoManager } from '#src/framework/proto/ProtoManager';
import { type BattleCallbackData, mbattleConst } from '#src/game/features/battle/BattleConst';
import { BattleLogic } from '#src/game/features/battle/BattleLogic';
import { mlevelPriConst } from '#src/game/features/vip/LevelPrivilegeConst';
import { LevelPrivilegeLogic } from '#src/game/features/vip/LevelPrivilegeLogic';
import { PacketID } from '#src/game/net/PacketID';
import { muser } from '#src/game/player/UserData';
import type { FightEvent, FightRoleInfo, FightSC } from '#src/gen/messages';
import { randomFight } from './randomFight';

const { FIGHT_TYPE, FIGHT_MODE, FIGHT_EVENT, FIGHT_SPEED_LEVEL } = mbattleConst;

export const FULL_HP = 50000;

/** The random fight of that seed, as the client gets it from the wire. */
export function receivedFight(seed: number): FightSC {
  const owners = [...ProtoManager.proto_packages.keys()];
  const owner = owners.find(name => ProtoManager.getMessageClsByPackageAndName(name, 'FightSC'))!;
  const bytes = ProtoManager.encodeMsg2BytesByPackage(owner, 'FightSC', randomFight(seed).info)!;
  return ProtoManager.decodeBytes2Msg(PacketID.WS_MSG_FIGHT_INFO, bytes) as FightSC;
}

/** The player has been told of every battle speed, so no pointer holds a fight up. */
export function knowSpeeds(): void {
  const key = LevelPrivilegeLogic.instance.getStorageKey(mlevelPriConst.LVEL_PRIVILEGE_TYPE.BATTAL_SPEED);
  muser.myData.localStorage!.setItem(key, FIGHT_SPEED_LEVEL.LEVEL9);
}

/** Opens the battle screen on a finished fight. */
export function showFight(fightInfo: FightSC, missionId = 0, callbacks?: BattleCallbackData): BattleLogic {
  const logic = BattleLogic.instance;
  knowSpeeds();
  logic.doBattle(
    { fightType: FIGHT_TYPE.NORMAL, fightMode: FIGHT_MODE.SERVER_PUSH, fightInfo, missionId, isRecord: true },
    callbacks,
  );
  return logic;
}

export const fightEvent = (
  stepId: number,
  attId: string,
  evtId: number,
  ...params: (string | number)[]
): FightEvent => ({ stepId, attId, evtId, paramList: params.map(String) });

/** A round of these actions between two full sides, whose heroes are "a1" to "a7" and "b1" to "b7". */
export function scriptedFight(...actions: FightEvent[][]): FightSC {
  // The server leaves out lists that are empty.
  const info = { rewardList: [], skillExpInfoList: [], skillUpList: [], ...randomFight(1).info } as FightSC;
  const heroes = tables.rows('role');
  const side = (id: string, number: number): FightRoleInfo[] =>
    [1, 2, 3, 4, 5, 6, 7].map(pos => {
      const { RoleID: roleId, InitLayerID: breakLv, Quality: quality } = heroes[(number - 1) * 7 + pos - 1]!;
      return { roleUId: id + pos, roleId, level: 60, breakLv, side: number, pos, hp: FULL_HP, hpMax: FULL_HP, quality };
    });
  const attackInfo = actions.map(fightEvents => ({
    roleUId: fightEvents[0]?.attId ?? '',
    fightEvents,
    harm: 46634,
    recovery: 0,
  }));
  const bout = { rolesA: side('a', 1), rolesB: side('b', 2), roleHeartList: [], roundList: [{ id: 1, attackInfo }] };
  return { ...info, processList: [{ ...info.processList[0]!, ...bout }] };
}

/** The skill, used by its owner, hits the other front row, one of them critically; the action is repeated `times`. */
export function showcaseFight(skillId: number, byEnemy = false, times = 2): FightSC {
  const [actor, foes] = byEnemy ? ['b2', 'a'] : ['a2', 'b'];
  const targets = [1, 2, 3].map(pos => foes + pos);
  const hits = [28640, 9120, 8874].map((harm, i) =>
    fightEvent(1, targets[i]!, FIGHT_EVENT.DROP_BLOOD, -harm, i ? 0 : 1, FULL_HP - harm, actor, skillId, 0),
  );
  const action = [fightEvent(1, actor, FIGHT_EVENT.USE_SKILL, skillId, targets[0]!, targets.join()), ...hits];
  const fight = scriptedFight(...Array.from({ length: times }, () => action));
  const owner = tables.rows('skill_role').find(row => row.SkillID2 === skillId);
  const { rolesA, rolesB } = fight.processList[0]!;
  if (owner) [...rolesA, ...rolesB].find(role => role.roleUId === actor)!.roleId = owner.ConfigID;
  return fight;
}

/** Calls the listener whenever the current battle logic fires the event. */
export function onBattle(event: string, listener: () => void): void {
  BattleLogic.instance.addEvent({ fClassName: 'Spectator', isValid: true }, event, listener);
}
