import { fClass, type OpenData } from '#src/framework';
import { ITEM_ID } from '#src/game/config/ItemId';
import { ActivityGoldShopLogic } from '#src/game/features/activity/ActivityGoldShopLogic';
import { ActivityPrivilegeGiftLogic } from '#src/game/features/activity/ActivityPrivilegeGiftLogic';
import { ActiviyEvent } from '#src/game/features/activity/ActiviyEvent';
import { mbagConst } from '#src/game/features/bag/BagConst';
import { BagLogic } from '#src/game/features/bag/BagLogic';
import { muser } from '#src/game/player/UserData';
import { CompFullUIBase, type FullScreenOptions } from '#src/game/shell/CompFullUIBase';
import { RecruitMainUIGui } from '#src/gen/gui/Recruit';
import { RecruitCfg } from '../../RecruitCfg';
import { mRecruitEventEvent } from '../../RecruitEvent';
import { RecruitLogic } from '../../RecruitLogic';
import { RecruitMainBinder } from './RecruitMainBinder';

const EVENT = mRecruitEventEvent.RECRUIT_EVENT_ID;

/** The four pools. It stays open below the other recruit screens and receives every draw reply, also theirs. */
@fClass('RecruitMainModule')
export class RecruitMainModule extends CompFullUIBase<RecruitMainUIGui, OpenData<'RecruitMainModule'>> {
  override guiCls = RecruitMainUIGui;
  override binderCls = RecruitMainBinder;
  override depLogic = RecruitLogic;
  override langKey = 'RECRUIT' as const;
  override defData: FullScreenOptions = { showBack: true, showLobbyTop: true, notShowHead: true };

  protected override addLogicEvents(): void {
    const [logic, binder] = [RecruitLogic.instance, this.binder!];
    this.listen(logic, EVENT.UPDATE_RECRUIT_RESULT, reply => binder.onShowRole(reply));
    this.listen(logic, EVENT.UPDATE_SCORE_RECRUIT_RESULT, reply => binder.onShowScoreRecruitRole(reply));
    this.listen(logic, EVENT.UPDATE_RECRUIT_JHL, reply => binder.onShowjhlView(reply));
    this.listen(logic, EVENT.UPDATE_RECRUIT_BD, () => binder.onUpdateBD());
    this.listen(logic, EVENT.UPDATE_RECRUIT_SCORE, () => binder.updateIntegrateRecruit());
    this.listen(logic, EVENT.UPDATE_RECRUIT_REWARD, () => binder.updateExchangeReward());
    this.listen(logic, EVENT.UPDATE_RECRUIT_WISH_ROLES, () => binder.updataXYred());
    this.listen(ActivityPrivilegeGiftLogic.instance, ActiviyEvent.ACTIVITY_PRIVILEGE_GIFT_UDATE, () =>
      binder.updateView(),
    );
    this.listen(ActivityGoldShopLogic.instance, ActiviyEvent.ACTIVITY_GOLD_SHOP_UPDATE, () =>
      binder.updateIntegrateRecruit(),
    );
    const pools = Object.values(RecruitCfg.getSummonBaseCfg() ?? {});
    for (const itemId of new Set(pools.flatMap(({ Cast }) => Cast.map(([id]) => id))))
      this.addLogicPropertyEvt(BagLogic.instance, mbagConst.PROPERTY_ITEM, this, itemId, () => binder.updateView());
    // Ingots lie in the wallet, which the bag does not report on.
    for (const id of [ITEM_ID.INGOT, ITEM_ID.INGOT_NEW])
      this.addLogicPropertyEvt(muser.myData, muser.PROPERTY_PLAYER_ATTR, this, id, () => binder.updateView());
  }

  protected override onEnable(): void {
    super.onEnable();
    this.binder?.reselectPool();
  }
}
