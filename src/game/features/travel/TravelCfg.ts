/*
 * Gives typed lookups into the travel tables, most of them built at class load from the inherited
 * `by`, `pick` and `rows`. The tables link a room only to the rooms before it; the code here
 * reverses that link for a whole node at the first request and keeps the result until
 * `resetBeforeFormat` empties it.
 */
import { fClass, fConfig } from '#src/framework';
import type { Index, List } from '#src/gen/tables';
import { GameCfg, type Id, miss, type Row } from '#src/game/config/GameCfg';
import { Json_Affair, Json_Travel } from '#src/game/config/JsonCfg';

/** The road: its nodes and their rooms, events and dialogues, idle income and the pictures of the map. */
@fConfig
@fClass('TravelCfg')
export class TravelCfg extends GameCfg {
  static override preloadCfg = [Json_Travel, Json_Affair];

  static getTravelCfg = this.by('travel', 'TravelID');
  static getTravelPointFormTravelId = this.getTravelCfg;
  /**
   * Row order within a section matters: `TravelLogic` takes a node's position in this list, plus
   * one, as the second number of a text like 2-1.
   */
  static getTravelCfgSections = this.by('travel', 'Section');
  static getTravelPointFormMapId = this.pick('travel', 'TravelMap');
  static getMazeTravelCfg = this.by('maze_travel', 'MazeId');
  /** Rooms of a node by their ids. */
  static getTravelMazeCfg = this.by('maze_travel', 'travelMazeIdCfg');
  static getMazeTravelWillTravelId = this.getTravelMazeCfg;
  static getAffairCfg = this.by('affair_base', 'AffairID');
  static getProgressBarCfg = this.by('progressbar_title', 'TitleID');
  /** The lines of a dialogue. */
  static getAffairDialogCfg = this.by('affair_dialogue', 'DialogueID');
  /** The fights of a dialogue line. */
  static getAffairMissionCfg = this.by('affair_dialogue_mission', 'Order');
  static getTravelReward = this.by('afk_reward', 'TravelID');
  static getMapDataFormMapId = this.pick('travel_map', 'MapID');
  static getBuildDataFormBuildId = this.pick('travel_build', 'BuildID');
  static getTravelRewardHeroCfg = this.rows('travel_reward_hero');
  static getTravelRewardItemCfg = this.rows('travel_reward_item');
  static getTravlEventByType = this.by('afk_event', 'EventType');
  static getEmojiCfg = this.by('afk_emoji', 'EmojiID');
  static getAfkObjectCfg = this.by('afk_object', 'SpeItemID');
  static getAfkPetCfg = this.by('afk_pet', 'AfkPetID');
  static getTravlEventById = this.by('afk_event', 'EventID');

  /** Node to room to the rooms that follow it. */
  private static _travelNextMazeId: Record<Id, Record<Id, number[]>> = {};

  /**
   * The follower lists are derived from `maze_travel`; kept past a new formatting, they would
   * still describe the old rows.
   */
  static override resetBeforeFormat(): void {
    this._travelNextMazeId = {};
  }

  static getTravelSectionCfg(): Index<Row<'travelsection'>> | null {
    return this.getCfgByNameAndKey('travelsection', 'ID');
  }

  static getJustCfg(): Index<Row<'justval_gain'>> | null {
    return this.getCfgByNameAndKey('justval_gain', 'Order');
  }

  static getMazeTravel(travelId: Id, mazeId: Id): Row<'maze_travel'> | null {
    return this.getTravelMazeCfg(travelId)?.[mazeId] ?? null;
  }

  /**
   * Returns the cached array itself, so callers must not change it. An unknown node or a room
   * without followers gives an empty list.
   */
  static getTravelMazeNextIdArr(travelId: Id, mazeId: Id): number[] {
    this._travelNextMazeId[travelId] ??= followers(Object.values(this.getTravelMazeCfg(travelId) ?? {}));
    return this._travelNextMazeId[travelId][mazeId] ?? [];
  }

  /** The room by which a node is entered. */
  static getMazeFirstData(travelId: Id): Row<'maze_travel'> {
    const rooms = this.getTravelMazeCfg(travelId);
    // A 0 in first place marks the entrance; later entries of `PreMazeid` are not looked at.
    // Without such a room the method throws, so callers need no null check.
    const first = Object.values(rooms ?? {}).find(room => room.PreMazeid[0] === 0);
    if (first) return first;
    miss('not find start mazeId', travelId, rooms);
    throw new Error(`travel node ${travelId} has no first room`);
  }
}

/**
 * Rooms 1 [0], 2 [1], 3 [1] and 4 [2, 3] give 1: [2, 3], 2: [4], 3: [4]. The 0 is skipped because
 * it names no room, and room 4 gets no key.
 */
function followers(rooms: List<Row<'maze_travel'>>): Record<Id, number[]> {
  const next: Record<Id, number[]> = {};
  for (const { MazeId, PreMazeid } of rooms)
    for (const before of PreMazeid) if (before) (next[before] ??= []).push(MazeId);
  return next;
}
