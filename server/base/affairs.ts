// The one runner of story events: the road, meetings, the world map, mazes, NPCs and treasures all play theirs here.
import { CAMP, COMMON_EVENTFLAG } from '#src/game/config/SharedConst';
import { FIGHT_TYPE } from '#src/game/features/battle/FightConst';
import { type EventOptionReq, MAZE_OPTION_TYPE, OPTIONS } from '#src/game/features/guide/CommonEventConst';
import { mloginConst } from '#src/game/features/login/LoginConst';
import { PacketID } from '#src/game/net/PacketID';
import type { AffairResultInfo } from '#src/gen/fields';
import type { Feature } from '../core/Feature';
import { type Goods, parseGoods, rollReward } from '../core/goods';
import type { Player } from '../core/Player';
import { countDeed, PROGRESS } from '../core/progress';
import { refuse } from '../core/Refusal';
import { playerNameFault } from './playerNames';
import { PlayerState } from '../core/State';
import { type Row, tables } from '../core/Tables';
import { campOf } from './character';
import { challengeMission } from './fights/fight';
import { findFight, storeFight } from './fights/replays';
import { changeMoral } from './wallet';

declare module '../core/Feature' {
  interface Deeds {
    affairDone: { affairId: number };
  }
}

export interface AffairOptions {
  /** From 1. Picks among the missions of a fight that has several. */
  difficulty?: number;
  /** Paid at the end in place of the dialogue's own reward. */
  reward?: readonly Goods[];
}

/** `eventFlag` is 1 when this step finished the event; `rewardList` is what was paid for that. */
export type AffairResult = AffairResultInfo & { rewardList: Goods[] };

type Line = Row<'affair_dialogue'>;

interface Option {
  type: number;
  /**
   * Of fights and payments: the price or nothing, the line after success, the line after failure, and the line after
   * success for evil players where theirs is another.
   */
  params: string[];
}

const { NEXT_CHAT, EVENT_END, CONSUME, BATTLE, BATTLE_NOT_UI, CHANGE_NAME, CLOSE, MAZE_MERCHANT } = MAZE_OPTION_TYPE;
/** What a finished event measures, as a percentage. */
const WHOLE = 100;
const { EVIL } = CAMP;
const UNREACHED = '故事还没讲到这里';

const affairs = new PlayerState('affairs', () => ({
  done: [] as number[],
  /** For each unfinished event, the lines that a fight, a payment or a name has opened. They outlast a lost connection. */
  opened: {} as Record<number, number[]>,
  /** For each unfinished event, its last fight that was won. It need not be won again. */
  won: {} as Record<number, { missionId: number; fightId: string }>,
}));

/** At least once. */
export const isAffairDone = (player: Player, affairId: number): boolean => affairs.of(player).done.includes(affairId);

/** For the history of a veteran: nothing is paid or announced. */
export function markAffairDone(player: Player, affairId: number): void {
  if (!isAffairDone(player, affairId)) affairs.of(player).done.push(affairId);
}

/**
 * Plays one option of an event. The caller first checks that the player may play this event now, and marks it as
 * played when the result's `eventFlag` is 1: an event that is played again pays again.
 */
export function playAffair(
  player: Player,
  affairId: number,
  asked: Omit<EventOptionReq, 'para'> & { para?: string },
  { difficulty = 1, reward }: AffairOptions = {},
): AffairResult {
  const { DialogueID } = tables.find('affair_base', 'AffairID', affairId) ?? refuse('没有这回事');
  const lines = tables.where('affair_dialogue', 'DialogueID', DialogueID);
  const { opened, won: wonFights } = affairs.of(player);
  const passed = opened[affairId] ?? [];
  const reached = reachable(lines, [lines[0]?.DialogueOrder ?? 0, ...passed]);
  const line = reached.find(one => one.DialogueOrder === asked.dlgId) ?? refuse(UNREACHED);
  const { type, params } = optionsOf(line)[asked.option - 1] ?? refuse('没有这个选项');

  const stay = (nextDlg = line.DialogueOrder): AffairResult => ({
    eventType: type,
    eventFlag: COMMON_EVENTFLAG.NO,
    nextDlg,
    rewardList: [],
  });
  const finish = (nextDlg = line.DialogueOrder): AffairResult => {
    delete opened[affairId];
    delete wonFights[affairId];
    const rewardId = tables.find('affair_dialogue_reward', 'DialogueID', DialogueID)?.RewardID ?? 0;
    const rewardList = player.give(reward ?? rollReward(player.random, rewardId));
    applyMoral(player, line.Moral);
    markAffairDone(player, affairId);
    player.did('affairDone', { affairId });
    return { ...stay(nextDlg), eventFlag: COMMON_EVENTFLAG.YES, rewardList };
  };
  /** The event ends with the last step that the client will send. */
  const goOn = (next: number, isSuccess = true): AffairResult => {
    if (next === line.DialogueOrder || (!isSuccess && !next)) return stay();
    if (isSuccess && !reachable(lines, [next]).some(sendsAnything)) return finish(next);
    if (!passed.includes(next)) opened[affairId] = [...passed, next];
    return stay(next);
  };
  const [, forAll = 0, onFailure = 0, forEvil = 0] = params.map(Number);
  const onSuccess = (campOf(player) === EVIL && forEvil) || forAll;

  switch (type) {
    case BATTLE:
    case BATTLE_NOT_UI: {
      const missions = tables.row('affair_dialogue_mission', 'Order', line.DialogueOrder).MissionID;
      const missionId = missions[difficulty - 1] ?? missions[0]!;
      const former = wonFights[affairId];
      const again = former?.missionId === missionId && findFight(player.game, former.fightId);
      const { info, won } = again ? { info: again, won: true } : challengeMission(player, FIGHT_TYPE.EVENT, missionId);
      const result = !won ? goOn(onFailure, false) : type === BATTLE ? goOn(onSuccess) : finish();
      if (won && !again && !result.eventFlag)
        wonFights[affairId] = { missionId, fightId: storeFight(player.game, info) };
      return { ...result, evtInfo: player.game.protocol.pack('FightSC', info) };
    }
    case CONSUME: {
      if (passed.includes(onSuccess)) return goOn(onSuccess);
      const price = parseGoods(params[0]!);
      if (onFailure && !player.canPay(price)) return goOn(onFailure, false);
      player.spend(price);
      return goOn(onSuccess);
    }
    case CHANGE_NAME:
      rename(player, asked.para ?? '');
      return goOn(Number(params[0]));
    case CLOSE:
    case MAZE_MERCHANT:
      return stay();
    case NEXT_CHAT:
      // A last option is sent after the dialogue has moved on, so it names the line that it leads to.
      return reached.some(before => endsWith(before, line)) ? finish() : refuse(UNREACHED);
    default:
      return finish();
  }
}

/** A line without buttons has its first option all the same. */
function optionsOf(line: Line): (Option | undefined)[] {
  return OPTIONS.map(n =>
    n === 1 || line[`Option${n}`]
      ? { type: line[`OptionType${n}`], params: String(line[`OptionParam${n}`]).split(',') }
      : undefined,
  );
}

/** The lines that the client can reach from these without a request to the server. */
function reachable(lines: readonly Line[], from: readonly number[]): Line[] {
  const orders = new Set(from);
  for (const order of orders)
    for (const line of lines.filter(one => one.DialogueOrder === order))
      for (const option of optionsOf(line))
        if (option?.type === NEXT_CHAT || option?.type === EVENT_END) orders.add(Number(option.params[0]));
  return lines.filter(line => orders.has(line.DialogueOrder));
}

const sendsAnything = (line: Line): boolean =>
  optionsOf(line).some(option => option && option.type !== NEXT_CHAT && option.type !== CLOSE);

const endsWith = (line: Line, last: Line): boolean =>
  optionsOf(line).some(option => option?.type === EVENT_END && Number(option.params[0]) === last.DialogueOrder);

function applyMoral(player: Player, by: number): void {
  if (!by) return;
  changeMoral(player, by);
  countDeed(player, by > 0 ? PROGRESS.GOOD_DEEDS : PROGRESS.BAD_DEEDS);
}

function rename(player: Player, name: string): void {
  const fault = playerNameFault(player, name);
  if (fault) refuse(fault);
  player.data.name = name;
  player.push(PacketID.WS_MSG_PLAYER_NAME, { name, type: mloginConst.NAME_CS_TYPE.TASK });
}

export const feature: Feature = {
  measures: {
    /** Each entry of the parameter starts with an event's id. */
    [PROGRESS.AFFAIR_DONE]: (player, param) =>
      param.length && param.every(([affairId]) => isAffairDone(player, affairId!)) ? WHOLE : 0,
  },
};
