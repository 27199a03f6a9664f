import { fClass, fSingle, FSingleBase } from '#src/framework';
import type { JewelleryInfo } from '#src/gen/messages';
import { BagLogic } from '#src/game/features/bag/BagLogic';
import type { Row } from '#src/game/config/GameCfg';
import { type ItemNum, toItemNums } from '#src/game/config/ItemNum';
import { TreasureEquipCfg } from './TreasureEquipCfg';
import { TreasureRedDotLogic } from './TreasureRedDotLogic';

/** Levels are bought by the handful. */
const LEVEL_STEP = 5;

/** The player's treasures. */
@fSingle
@fClass('TreasureEquipLogic')
export class TreasureEquipLogic extends FSingleBase {
  private treasures = new Map<number, JewelleryInfo>();
  /** Draws so far, by kind. */
  private readonly drawTotal = new Map<number, number>();

  static override get instance(): TreasureEquipLogic {
    return this.single();
  }

  // ---- what the server tells ----

  onUpdateTreasureData(infos: readonly JewelleryInfo[]): void {
    this.treasures = new Map(infos.map(info => [info.modelId, info]));
    TreasureRedDotLogic.instance.updateRedData();
  }
  /** Activated, or grown. */
  onUpdateTreasure(info: JewelleryInfo): void {
    this.treasures.set(info.modelId, info);
    TreasureRedDotLogic.instance.updateRedData();
  }
  setDrawTotal(drawType: number, total: number): void {
    this.drawTotal.set(drawType, total);
  }

  getDrawTotal(drawType: number): number | undefined {
    return this.drawTotal.get(drawType);
  }
  /** Of all kinds. */
  get drawTimes(): number {
    return [...this.drawTotal.values()].reduce((sum, total) => sum + total, 0);
  }

  isTreasureActive(treasureId: number): boolean {
    return this.treasures.has(treasureId);
  }
  getTreasureEquipData(treasureId: number): JewelleryInfo | null {
    return this.treasures.get(treasureId) ?? null;
  }

  // ---- what can be done ----

  /** There are fragments enough. */
  canActivate(treasureId: number): boolean {
    const row = TreasureEquipCfg.getBaseConfig(treasureId);
    return (
      !!row && !this.treasures.has(treasureId) && BagLogic.instance.getItemNumById(row.ActivateItem) >= row.ItemNum
    );
  }

  /** As far as the next handful of levels. */
  checkLevelMeterialsEnough(treasureId: number): boolean {
    const own = this.treasures.get(treasureId);
    const quality = TreasureEquipCfg.getBaseConfig(treasureId)?.Quality ?? 0;
    const most = own && TreasureEquipCfg.getStarConfig(quality, own.star)?.LevLimit;
    if (!own || !most || own.lv >= most) return false;
    const target = Math.min(most, LEVEL_STEP * (Math.floor(own.lv / LEVEL_STEP) + 1));
    const cost = new Map<number, number>();
    for (let level = own.lv; level < target; level++)
      for (const [itemId, num] of TreasureEquipCfg.getUpgradeConfig(quality, own.star, level)?.Cast ?? [])
        cost.set(itemId, (cost.get(itemId) ?? 0) + num);
    return cost.size > 0 && BagLogic.instance.checkItemArrayEnough([...cost].map(([itemId, num]) => ({ itemId, num })));
  }

  /** At the end of its levels, a treasure gains a star. */
  checkStarMeterialsEnough(treasureId: number): boolean {
    const own = this.treasures.get(treasureId);
    const row = TreasureEquipCfg.getBaseConfig(treasureId);
    const star = own && row && TreasureEquipCfg.getStarConfig(row.Quality, own.star);
    if (!star || own.lv !== star.LevLimit || this.isFullStar(treasureId)) return false;
    const cost: ItemNum[] = toItemNums(star.Cast).filter(({ num }) => num > 0);
    if (star.SelfPatch) cost.push({ itemId: row.ActivateItem, num: star.SelfPatch });
    return this.hasFragments(star) && BagLogic.instance.checkItemArrayEnough(cost);
  }

  /** After its last star, a great treasure awakes. */
  checkAwakeMeterialsEnough(treasureId: number): boolean {
    const quality = TreasureEquipCfg.getBaseConfig(treasureId)?.Quality ?? 0;
    const awake = TreasureEquipCfg.getAwakeCfg(quality);
    const canAwake =
      this.isFullStar(treasureId) &&
      !this.treasures.get(treasureId)!.awaken &&
      !!TreasureEquipCfg.getQualityCfg(quality)?.IfAwake;
    return canAwake && !!awake && this.hasFragments(awake);
  }

  private isFullStar(treasureId: number): boolean {
    const own = this.treasures.get(treasureId);
    return !!own && own.star === TreasureEquipCfg.getMaxStar(TreasureEquipCfg.getBaseConfig(treasureId)?.Quality ?? 0);
  }

  /** Fragments of treasures that need no more of them serve others of their quality. */
  private hasFragments({ GreenPatch, BulePatch, PurplePatch, ...more }: Patches): boolean {
    const needs = { 2: GreenPatch, 3: BulePatch, 4: PurplePatch, 5: more.YellowPatch ?? 0 };
    const rows = Object.values(TreasureEquipCfg.getBaseConfig() ?? {}).filter(row => this.isFullStar(row.TreasureID));
    const count = (quality: number) =>
      rows.reduce(
        (sum, row) => sum + (row.Quality === quality ? BagLogic.instance.getItemNumById(row.ActivateItem) : 0),
        0,
      );
    return Object.entries(needs).every(([quality, need]) => !need || count(Number(quality)) >= need);
  }
}

type Patches = Pick<Row<'treasure_awake'>, 'GreenPatch' | 'BulePatch' | 'PurplePatch'> & { YellowPatch?: number };
