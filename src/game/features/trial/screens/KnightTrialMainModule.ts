/*
 * Shows the trial bosses on a scrolling map and leads from a tapped boss to his challenge screen.
 * The map is the single cell of a list: drawing that cell fills a table from trial id to boss
 * place, and later redraws go through this table. What a place shows is read afresh from
 * KnightTrialLogic, so requests and events need not carry it to the view. Opening the screen and a
 * change of the player's level both send the request for the bosses' state, and the logic's events
 * then trigger the redraw.
 */
import { fClass, FViewBinder, mmodule, mstring } from '#src/framework';
import { bindAchievements, bindAmounts } from '#src/game/bases/ladderViews';
import { GLOBAL_ID } from '#src/game/config/GlobalId';
import { ModuleName } from '#src/game/config/ModuleName';
import { AHIEVEMENT_TYPE } from '#src/game/features/achievement/AchievementConst';
import { UnlockLogic } from '#src/game/features/guide/UnlockLogic';
import { followGoods } from '#src/game/features/bag/followGoods';
import { mrankEvent } from '#src/game/features/rank/RankEvent';
import { RankLogic } from '#src/game/features/rank/RankLogic';
import { mstoreConst } from '#src/game/features/store/StoreConst';
import { StoreLogic } from '#src/game/features/store/StoreLogic';
import { muser } from '#src/game/player/UserData';
import { mroleUtil } from '#src/game/widgets/heroes/RoleUtil';
import { type KnightTrialMainItemGui, KnightTrialMainUIGui, type KnightTrialMapGui } from '#src/gen/gui/KnightTrial';
import { KnightTrialCfg } from '../KnightTrialCfg';
import { mknightTrialConst } from '../KnightTrialConst';
import { mknightTrialEvent } from '../KnightTrialEvent';
import { KnightTrialLogic } from '../KnightTrialLogic';
import { mknightTrialProto } from '../KnightTrialProto';
import { KnightTrialModuleBase } from './KnightTrialModuleBase';

/** The map of the five bosses. */
@fClass('KnightTrialMainModule')
export class KnightTrialMainModule extends KnightTrialModuleBase<KnightTrialMainUIGui> {
  override guiCls = KnightTrialMainUIGui;
  override binderCls = KnightTrialMainBinder;

  /** Levels unlock bosses. */
  protected override addLogicEvents(): void {
    const { USER_LEVEL } = GLOBAL_ID;
    // The level change itself draws nothing. It sends the request, and the binder redraws when the
    // logic reports GET_INFO.
    this.addLogicPropertyEvt(muser.myData, muser.PROPERTY_PLAYER_ATTR, this, USER_LEVEL, mknightTrialProto.bossInfoReq);
  }
}

@fClass('KnightTrialMainBinder')
class KnightTrialMainBinder extends FViewBinder<KnightTrialMainModule> {
  /** By trial id. */
  private readonly items = new Map<number, KnightTrialMainItemGui>();
  /**
   * Set in addEvents along with updateAmounts, so addEvents has to run before beforeShow and
   * update call them.
   */
  private updateAchievementRed!: () => void;
  private updateAmounts!: () => void;

  override initViews(): void {
    const { m_listMap } = this.guiComp;
    m_listMap.itemRenderer = (_, map) => this.drawMap(map);
    // The renderer is set first, as this one cell holds the whole map and drawMap fills it.
    m_listMap.numItems = 1;
    m_listMap.scrollPane.bounce = false;
  }

  override addEvents(): void {
    const { m_btnInfo, m_btnShop, m_btnAchievement, m_itemGold, m_itemIngot } = this.guiComp;
    m_btnInfo.onClick(() => {
      const content = KnightTrialCfg.getTextCfg(mknightTrialConst.TEXT_ID.DESC)?.Text ?? '';
      mmodule.showGuiModule(ModuleName.CommonHelperModule, { content, isCenter: true });
    });
    m_btnShop.onClick(() => StoreLogic.instance.showModule(mstoreConst.SHOP_TYPE.KNIGHT_TRIA));
    this.updateAchievementRed = bindAchievements(this.listeners, m_btnAchievement, AHIEVEMENT_TYPE.KNIGHT_TRIAL);
    this.updateAmounts = bindAmounts(m_itemGold, m_itemIngot);
    followGoods(this, this.updateAmounts);
    // Whoever comes back from a boss may be here before the answer to what was done there.
    const { GET_INFO, SWEEP, STAGE_REWARD } = mknightTrialEvent;
    this.listen(KnightTrialLogic.instance, [GET_INFO, SWEEP, STAGE_REWARD], () => this.drawBosses());
    this.listen(RankLogic.instance, mrankEvent.RANK_RED_UPDATE, this.drawBosses);
    // A fight changes one boss, so the others are left as they are.
    this.listen(KnightTrialLogic.instance, mknightTrialEvent.FIGHT, ({ challengeId }) => this.drawBoss(challengeId));
  }

  override beforeShow(): void {
    mknightTrialProto.bossInfoReq();
    this.updateAchievementRed();
  }

  override update(): void {
    this.updateAmounts();
    // Puts the map back to its horizontal middle at each update, wherever it was scrolled to
    // before.
    this.guiComp.m_listMap.scrollPane.setPercX(0.5);
    this.drawBosses();
  }

  override onBeVisible(): void {
    this.drawBosses();
  }

  private drawMap({ m_item1, m_item2, m_item3, m_item4, m_item5 }: KnightTrialMapGui): void {
    const places = [m_item1, m_item2, m_item3, m_item4, m_item5];
    // The renderer may run again for the cell, so the table is rebuilt and keeps no place from an
    // earlier run.
    this.items.clear();
    // The shorter of the two lists decides: with seven ids the last two get no place, with three
    // ids m_item4 and m_item5 stay untouched.
    for (const [i, trialId] of KnightTrialCfg.getTrailIdList().slice(0, places.length).entries()) {
      const item = places[i]!;
      // The figure is taken from tier 1, whatever tier the player has reached, so each listed
      // trial needs a row for that tier.
      const { RoleID } = KnightTrialCfg.getBossTierCfg(trialId, 1)!;
      this.items.set(trialId, item);
      item.setClick(() => this.openBoss(trialId));
      mroleUtil.setRoleAni(item.m_role.m_3dIcon, RoleID, 'HeroChallenge', this.module, false, null, true);
    }
  }

  private drawBosses(): void {
    for (const trialId of this.items.keys()) this.drawBoss(trialId);
  }

  private drawBoss(trialId: number): void {
    const item = this.items.get(trialId);
    // An event may name a trial that has no place on the map, or come before the map was drawn.
    if (!item) return;
    const { BOSS_ITEM, TIER_NUM, NOT_BEGUN, NOT_UNLOCK } = this.mLang;
    const boss = KnightTrialLogic.instance.getBossInfo(trialId);
    // Three cases: a boss with num 8 shows TIER_NUM filled with 8, one with num 0 shows NOT_BEGUN,
    // and one without any info shows NOT_UNLOCK, chosen on the next line.
    const climbed = boss?.num ? mstring.replaceString(TIER_NUM, boss.num) : NOT_BEGUN;
    const tier = boss ? climbed : NOT_UNLOCK;
    item.m_unlock.selectedPage = boss ? 'true' : 'false';
    item.m_lblInfo.text = mstring.replaceString(BOSS_ITEM, KnightTrialCfg.getGlobalBossCfg(trialId)?.BossName, tier);
    item.m_loaderRedPoint.visible = !!boss && KnightTrialLogic.instance.showRedByTrialId(trialId);
  }

  /**
   * For a locked boss the unlock check is called for the message it gives, and its result is
   * dropped.
   */
  private openBoss(trialId: number): void {
    if (KnightTrialLogic.instance.isBossUnlock(trialId))
      mmodule.showGuiModule(ModuleName.KnightTrialChallengeModule, { trialId });
    else UnlockLogic.instance.isUnlockByCfg(KnightTrialCfg.getGlobalBossCfg(trialId)!, true);
  }
}
