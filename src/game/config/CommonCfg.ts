import { fClass, fConfig, mrandom, mtrace } from '#src/framework';
import type { List } from '#src/gen/tables';
import { mbattleConst } from '#src/game/features/battle/BattleConst';
import { GameCfg, type Id } from './GameCfg';
import { GLOBAL_ID } from './GlobalId';
import { toNumbers } from './ItemNum';
import {
  Json_Affair,
  Json_Animation,
  Json_CommonText,
  Json_Equip,
  Json_Faction,
  Json_Global,
  Json_Guide,
  Json_Item,
  Json_Mission,
  Json_Recruit,
  Json_Reward,
  Json_Role,
  Json_Skill,
  Json_SoulJade,
  Json_Store,
  Json_Task,
  Json_Travel,
  JSON_AccompanyGift,
  JSON_Recharge,
  Json_Rank,
} from './JsonCfg';

type NumberMap<T> = Readonly<Record<number, T>>;

/** Global values, sounds, pictures and prices; also fills most tables that features share. */
@fConfig
@fClass('CommonCfg')
export class CommonCfg extends GameCfg {
  static override preloadCfg = [
    Json_Role,
    Json_Faction,
    Json_Skill,
    Json_Equip,
    Json_SoulJade,
    Json_Mission,
    Json_Item,
    Json_Reward,
    Json_Global,
    Json_Animation,
    Json_Travel,
    Json_Affair,
    Json_CommonText,
    Json_Recruit,
    Json_Guide,
    Json_Task,
    Json_Store,
    JSON_Recharge,
    JSON_AccompanyGift,
    Json_Rank,
  ];

  static getGlobalId = this.by('globalid', 'ID');
  static getSoundCfg = this.by('sound_config', 'SoundID');
  static getCartoon = this.by('cartoon', 'CartoonID');
  static getInterface = this.by('interface_contrast', 'ID');
  static getAccRechargeCfg = this.by('recharge_config', 'RechargeID');

  private static battleSpeed: NumberMap<number> | null = null;
  private static hurtMult: NumberMap<number[]> | null = null;
  private static maxLayers: NumberMap<number> | null = null;
  private static fetterQualities: NumberMap<true> | null = null;
  private static swordPrice: number[] | null = null;

  static override resetBeforeFormat(): void {
    this.battleSpeed = this.hurtMult = this.maxLayers = this.fetterQualities = this.swordPrice = null;
  }

  /** The factor of each speed level, from 1 on. */
  static getBattleSpeedVal(): NumberMap<number> {
    return (this.battleSpeed ??= Object.fromEntries(
      this.globalList(GLOBAL_ID.FIGHT_SPEED).map((factor, i) => [i + 1, Number(factor)]),
    ));
  }

  /** Which currency buys a coin of the sword tournament, and for how much: second and third number. */
  static getSwordPrice(): number[] | null {
    return (this.swordPrice ??= this.getGlobalNumbers(GLOBAL_ID.HUA_SHANG_ID)[0] ?? null);
  }

  /** Number of hits to the share of the damage that each shows, in percent. */
  static getHurtMultCfg(): NumberMap<number[]> {
    return (this.hurtMult ??= Object.fromEntries(
      this.getGlobalNumbers(GLOBAL_ID.HURT_MULT).map(([hits, ...shares]) => [hits, shares]),
    ));
  }

  /** The last stage that heroes of that rank reach. */
  static getRoleMaxLevelByPosition(position: number): number | null {
    this.maxLayers ??= Object.fromEntries(this.getGlobalNumbers(GLOBAL_ID.KNIGHT_MAX_LEVEL));
    const layer = this.maxLayers![position];
    if (layer === undefined) mtrace.error('not find knight max level by Position!!!', position);
    return layer ?? null;
  }

  /** The qualities whose heroes have bonds. */
  static getKnightFetter(): NumberMap<true> {
    return (this.fetterQualities ??= Object.fromEntries(
      this.globalList(GLOBAL_ID.KNIGHT_Q_FETTER).map(quality => [Number(quality), true]),
    ));
  }

  /** Shortest and longest. */
  static getJuntoNameLimit(): number[] {
    return this.globalList(GLOBAL_ID.JUNTO_NAME_LIMIT).map(Number);
  }

  static getRolePicAniDelayCfg(): List<number> {
    return this.globalList(GLOBAL_ID.DELAY_FRAME) as List<number>;
  }

  /** Shuffled on each call, so that line-ups do not animate in sync. */
  static getRandomRoleDelayFrames(): number[] {
    const rest = this.getRolePicAniDelayCfg().slice();
    if (rest.length !== mbattleConst.ROLE_NUM_MAX) mtrace.error('role pic delay frame length error!!!', rest);
    const frames: number[] = [];
    while (rest.length) frames.push(...rest.splice(mrandom.getRandomNum(0, rest.length - 1), 1));
    return frames;
  }

  static getTravelNoLeaveNodeId(): number {
    return this.globalNumber(GLOBAL_ID.TRAVEL_NOLEAVE);
  }

  static getSwordRevengeDayLimit(): number {
    return this.globalNumber(GLOBAL_ID.SWORD_REVENGE_DAY_LIMIT);
  }

  static getSwordMinFNumSkip(): number {
    return this.globalNumber(GLOBAL_ID.SWORD_FIGHT_SKIP_FIGHT);
  }

  /** The first value of a global setting as a number; NaN where the setting is missing. */
  static getGlobalNumber(id: number): number {
    return Number(this.getGlobalId(id)?.Value[0]);
  }

  /** The values of a global setting, each as the numbers that "_" joins. */
  static getGlobalNumbers(id: number): number[][] {
    return this.globalList(id).map(toNumbers);
  }

  private static globalList(id: number): List<Id> {
    return this.getGlobalId(id)?.Value ?? [];
  }

  private static globalNumber(id: number): number {
    return Number(this.globalList(id)[0] ?? 0);
  }
}
