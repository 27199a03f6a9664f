// A player without screens who walks the road, and grows by the requests that the client would send.
import { character, levelOf } from '#server/base/character';
import { playerSide, type Side } from '#server/base/fights/sides';
import { type Hero, heroesOf, heroOf, heroPower } from '#server/base/heroes';
import { strongestTeams, teamsOf } from '#server/base/lineups';
import { stackOf, stacksOf } from '#server/base/stacks';
import { HandClock } from '#server/core/Clock';
import type { Player } from '#server/core/Player';
import { type Row, tables } from '#server/core/Tables';
import { recruitment } from '#server/features/recruit/recruit';
import { speedUpCounts } from '#server/features/travel/idle';
import { isReadyFor, suits, wornBy } from '#server/features/equip/worn';
import { GLOBAL_ID } from '#src/game/config/GlobalId';
import { ITEM_ID, ITEM_TYPE } from '#src/game/config/ItemId';
import { FORMATION_FID } from '#src/game/config/SharedConst';
import { MAZE_OPTION_TYPE } from '#src/game/features/guide/CommonEventConst';
import { mknightConst } from '#src/game/features/knight/KnightConst';
import { mrecruitConst } from '#src/game/features/recruit/RecruitConst';
import { mtravelConst } from '#src/game/features/travel/TravelConst';
import { PacketID, type PacketId, type Reply, type Request } from '#src/game/net/PacketID';
import { serverFeatures } from '#src/gen/serverFeatures';
import { customGame } from '../customGame';
import type { Guest } from '../Guest';

const { NEXT_CHAT, EVENT_END, BATTLE, CHANGE_NAME } = MAZE_OPTION_TYPE;
const { HERO, ITEM } = mtravelConst.TRAVEL_STAGE_REWARD_TYPE;
const { UPGRADE, UP_DEGREE } = mknightConst.KNIGHT_UPGRADE_REQ_TYPE;
const { RECRUIT_XS, RECRUIT_XK } = mrecruitConst.RECRUIT_TYPE;
const { INCOME } = mtravelConst.HANGUP_REWARD_TYPE;
const HOUR = 3600;

export class RoadWalker {
  private readonly clock = new HandClock();
  private readonly guest: Guest;

  constructor(
    seed: number,
    /** How many heroes are raised and stand in the line-up. */
    private readonly teamSize = 5,
  ) {
    this.guest = customGame(serverFeatures, { clock: this.clock, seed }).join('walker');
  }

  get player(): Player {
    return this.guest.player;
  }

  get node(): number {
    return character.of(this.player).travelId;
  }

  /** As it would start a fight on the road now. */
  get side(): Side {
    return playerSide(this.player, teamsOf(this.player, FORMATION_FID.TRAVEL));
  }

  /** Up to the end of the node. `onFight` runs before each fight, `onDefeat` before it is tried again. */
  passNode(onFight: (missionId: number) => void, onDefeat = () => {}): void {
    const { TravelID, LevelRequire } = tables.row('travel', 'TravelID', this.node);
    while (levelOf(this.player) < LevelRequire) this.rest();
    for (const room of tables.where('maze_travel', 'TravelId', TravelID)) {
      if (room.AffairID) this.play(room, onFight, onDefeat);
      else this.ask(PacketID.WS_MSG_GET_MAZE_EVENT, { nodeId: room.MazeId, dlgId: 0, option: 0, para: '' });
    }
    if (tables.row('travel', 'TravelID', TravelID).RewardID)
      this.ask(PacketID.WS_MSG_OPT_GET_REWAVE_BOX, { traveId: TravelID });
  }

  /** Slowly enough for the server's limit. */
  private ask<Id extends PacketId>(packetId: Id, fields?: Request<Id>): Reply<Id> | undefined {
    this.clock.advance(0.05);
    return this.guest.send(packetId, fields);
  }

  /** For the level that the next node asks for: what has come in by now, the day's free speed-up, then an hour's wait. */
  private rest(): void {
    const before = this.player.count(ITEM_ID.KNIGHT_EXP);
    this.ask(PacketID.WS_MSG_GET_HANGUP_REWARD, { rewardType: INCOME });
    if (this.player.count(ITEM_ID.KNIGHT_EXP) > before) return;
    if (speedUpCounts(this.player).freeNumber) this.ask(PacketID.WS_MSG_OP_SPEEDUP);
    else this.clock.advance(HOUR);
  }

  /** Takes the first option of each line. */
  private play({ MazeId, AffairID }: Row<'maze_travel'>, onFight: (id: number) => void, onDefeat: () => void): void {
    const { DialogueID } = tables.row('affair_base', 'AffairID', AffairID);
    const lines = tables.where('affair_dialogue', 'DialogueID', DialogueID);
    let at = lines[0]!.DialogueOrder;
    for (;;) {
      const { OptionType1: type, OptionParam1 } = lines.find(line => line.DialogueOrder === at)!;
      const next = Number(String(OptionParam1).split(',')[0]);
      if (type === NEXT_CHAT) {
        at = next;
        continue;
      }
      if (type === BATTLE) onFight(tables.row('affair_dialogue_mission', 'Order', at).MissionID[0]!);
      const { result } = this.ask(PacketID.WS_MSG_GET_MAZE_EVENT, {
        nodeId: MazeId,
        dlgId: type === EVENT_END ? next : at,
        option: 1,
        para: type === CHANGE_NAME ? '灯下客' : '',
      })!;
      if (result!.eventFlag) return;
      if (type === BATTLE && result!.nextDlg === at) onDefeat();
      at = result!.nextDlg;
    }
  }

  // ---- growing

  /** What the road has given: its rewards, recruits, equipment and levels. */
  grow(): void {
    this.claimRoad();
    this.recruit();
    const team = strongestTeams(this.player, 1)[0]!;
    const chosen = team
      .sort((a, b) => heroPower(this.player, b.hero) - heroPower(this.player, a.hero))
      .slice(0, this.teamSize);
    for (const { hero } of chosen) this.equip(hero);
    for (const { hero } of chosen) this.train(hero);
    this.lineUp();
  }

  /** All else that is open by now. */
  growByEverything(): void {
    this.claimTasks();
    this.attempt(() => this.ask(PacketID.WS_MSG_OP_SPEEDUP));
    for (const { uuid, itemId, num } of [...stacksOf(this.player)])
      if (tables.row('item', 'ItemID', itemId).ItemType === ITEM_TYPE.NO_PREVIEW_TREASURE_BOX)
        this.attempt(() => this.ask(PacketID.WS_MSG_ITEM_USE, { uuid, num, param: '' }));
    this.grow();
    for (const { roleUId } of this.side.teams[0]!) {
      this.attempt(() => this.askHero(heroOf(this.player, roleUId), UP_DEGREE));
      this.strengthen(heroOf(this.player, roleUId));
    }
    this.grow();
  }

  private claimRoad(): void {
    for (const [type, table] of [
      [HERO, 'travel_reward_hero'],
      [ITEM, 'travel_reward_item'],
    ] as const)
      for (const { TravelID } of tables.rows(table))
        this.attempt(() => this.ask(PacketID.WS_MSG_TRAVEL_GET_STAGE_REWARD, { type, travelId: TravelID }));
  }

  private claimTasks(): void {
    for (const { TaskID } of tables.rows('task'))
      this.attempt(() => this.ask(PacketID.WS_MSG_TASK_GET_REWARD, { taskId: TaskID }));
    for (const { ID } of tables.rows('achieve_main'))
      this.attempt(() => this.ask(PacketID.WS_MSG_ACHIEVE_GET_ACHIVEN, { achieveId: ID }));
  }

  private recruit(): void {
    const novice = tables.globalNumber(GLOBAL_ID.XIAKE_DISAPPEARED);
    const draw = (num: number) =>
      this.attempt(() => {
        const type = recruitment.of(this.player).common.total + num > novice ? RECRUIT_XK : RECRUIT_XS;
        this.ask(PacketID.WS_MSG_RECRUIT_ROLE, { type, num, camp: 0 });
      });
    const invitations = () => this.player.count(ITEM_ID.XIAKE_POST);
    while (invitations() >= 10 && draw(10));
    while (invitations() && draw(1));
  }

  private equip(hero: Hero): void {
    const { roleUId } = hero;
    const fightOf = (uuid: string) => Number(stackOf(this.player, uuid).extData?.fight ?? 0);
    const best = new Map<number, string>();
    for (const { uuid, itemId } of stacksOf(this.player)) {
      const piece = tables.find('equipment', 'EquipID', itemId);
      if (!piece || !suits(piece, hero) || !isReadyFor(piece, hero)) continue;
      const worn = wornBy(this.player, hero).find(
        one => tables.row('equipment', 'EquipID', one.equipId).EquipPosition === piece.EquipPosition,
      );
      const held = best.get(piece.EquipPosition);
      if (fightOf(uuid) > Math.max(worn?.fight ?? 0, held ? fightOf(held) : 0)) best.set(piece.EquipPosition, uuid);
    }
    if (best.size) this.ask(PacketID.WS_MSG_EQUIP_PUTON, { roleUId, equipUIds: [...best.values()] });
  }

  private strengthen({ roleUId }: Hero): void {
    const consumes = stacksOf(this.player)
      .filter(({ type }) => type === ITEM_TYPE.EQUIP_STRONG)
      .map(({ uuid, num }) => ({ equipUId: uuid, num }));
    const [piece] = wornBy(this.player, heroOf(this.player, roleUId));
    if (piece && consumes.length)
      this.attempt(() => this.ask(PacketID.WS_MSG_EQUIP_STRENGTH, { roleUId, equipUId: piece.equipUId, consumes }));
  }

  /** Up to the player's own level, as far as the goods go. */
  private train(hero: Hero): void {
    while (hero.level < levelOf(this.player) && this.attempt(() => this.askHero(hero, UPGRADE)));
  }

  private askHero({ roleUId }: Hero, opt: number): void {
    this.ask(PacketID.WS_MSG_OPT_KNIGHT_INFO, { roleUId, opt, type: 1, consumeItems: [] });
  }

  private lineUp(): void {
    const strongest = heroesOf(this.player)
      .toSorted((a, b) => heroPower(this.player, b) - heroPower(this.player, a))
      .slice(0, this.teamSize);
    const [team] = strongestTeams(this.player, 1, hero => strongest.includes(hero));
    const posList = team!.map(({ pos, hero }) => ({ pos, roleUId: hero.roleUId }));
    this.ask(PacketID.WS_MSG_FACTION_INFO_UPDATE, {
      formation: { id: FORMATION_FID.TRAVEL, subId: 0, teamCount: 1, teamList: [{ posList }] },
    });
  }

  /** False where the server refuses. */
  private attempt(ask: () => void): boolean {
    try {
      ask();
      return true;
    } catch {
      return false;
    }
  }
}
