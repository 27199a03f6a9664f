/*
 * Sets one hero against one monster, sends the battle request and closes on the answer. The
 * opening data names the monster in misssionId and the first hero in roleIndex; choosing another
 * hero redraws that side and informs the main screen through CLOUD_ROLE_IDX. The result arrives as
 * CLOUD_SPACE_BATTLE_RES and is replayed as a battle unless quick fight is set or there is no
 * fight data. A replay reports to CloudSpaceLogic.onBattleEnd when it finishes, by which time this
 * panel has been told to hide.
 */
import { fClass, FViewBinder, mmodule, type OpenData } from '#src/framework';
import { mcommonConst } from '#src/game/config/CommonConst';
import type { ItemNum } from '#src/game/config/ItemNum';
import { ModuleName } from '#src/game/config/ModuleName';
import { mbattleConst } from '#src/game/features/battle/BattleConst';
import { BattleLogic } from '#src/game/features/battle/BattleLogic';
import { RoleCfg } from '#src/game/features/knight/RoleCfg';
import { muser } from '#src/game/player/UserData';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import { mroleUtil } from '#src/game/widgets/heroes/RoleUtil';
import { mitemUtil } from '#src/game/widgets/items/ItemUtil';
import { fillCentred } from '#src/game/widgets/lists/fillCentred';
import { CloudSpacePreBUIGui } from '#src/gen/gui/CloudSpace';
import type { FightSC, SingledOutFightSC } from '#src/gen/messages';
import { CloudSpaceCfg } from '../CloudSpaceCfg';
import { mcloudSpaceConst } from '../CloudSpaceConst';
import { mcloudSpaceEvent } from '../CloudSpaceEvent';
import { CloudSpaceLogic } from '../CloudSpaceLogic';
import { mcloudSpaceProto } from '../CloudSpaceProto';
import { CloudSpacePanel } from './CloudSpacePanel';
import { drawKnight, drawLife, mcloudSpaceUIUtil } from './CloudSpaceUIUtil';

const { G_ID, LOCAL_KEY } = mcloudSpaceConst;

/** Before a fight: the hero against the monster, and what a win brings. */
@fClass('CloudSpacePreBModule')
export class CloudSpacePreBModule extends CloudSpacePanel<CloudSpacePreBUIGui, OpenData<'CloudSpacePreBModule'>> {
  override guiCls = CloudSpacePreBUIGui;
  override binderCls = CloudSpacePreBBinder;
}

@fClass('CloudSpacePreBBinder')
class CloudSpacePreBBinder extends FViewBinder<CloudSpacePreBModule> {
  /**
   * A roster position, not a hero id; each opening sets it anew from roleIndex.
   */
  private chosen = 0;
  /**
   * The renderer reads this by index, so drawMonster assigns it before it sets the length of the
   * list.
   */
  private rewards: ItemNum[] = [];

  override initViews(): void {
    const { m_list, m_rewardList } = this.guiComp;
    m_list.itemRenderer = (i, cell) => drawKnight(cell, CloudSpaceLogic.instance.roster[i]!, i === this.chosen, true);
    m_rewardList.itemRenderer = (i, { m_smalItem }) =>
      mitemUtil.setItemInfo(m_smalItem, this.rewards[i]!.itemId, this.rewards[i]!.num);
  }

  override addEvents(): void {
    const { m_list, m_btnCheckAgree, m_compBtn } = this.guiComp;
    const logic = CloudSpaceLogic.instance;
    m_list.onClickItem(i => this.onClickKnight(i));
    // Saved on the tap and read again when the result arrives, so a change made while the request
    // is under way still counts.
    m_btnCheckAgree.onClick(() => logic.setLocalSetByKey(LOCAL_KEY.SET_QUICK_FIGHT, m_btnCheckAgree.selected));
    // Sending leaves the panel open; onBattleRes hides it once the matching answer is in.
    m_compBtn.onClick(() =>
      mcloudSpaceProto.toDoBattleReq(this.moduleData.misssionId, logic.roster[this.chosen]?.roleUId ?? ''),
    );
    this.listen(logic, mcloudSpaceEvent.CLOUD_SPACE_BATTLE_RES, this.onBattleRes);
  }

  override beforeShow(): void {
    const { misssionId, roleIndex } = this.moduleData;
    const logic = CloudSpaceLogic.instance;
    this.drawMonster(misssionId);
    this.choose(roleIndex);
    const isSkipFloor = logic.cloudSpaceAllData?.curFloor === CloudSpaceCfg.getConstant(G_ID.SKIPFLOOR);
    // Turns quick fight on once, at the first opening on the SKIPFLOOR floor. ISFOOL remembers
    // that this was done, so a player who unticks the box afterwards keeps that choice.
    if (isSkipFloor && !logic.getLocalSetByKey(LOCAL_KEY.ISFOOL)) {
      logic.setLocalSetByKey(LOCAL_KEY.ISFOOL, true);
      logic.setLocalSetByKey(LOCAL_KEY.SET_QUICK_FIGHT, true);
    }
    // Read after the block above, so the box shows a value that was set there a moment ago.
    this.guiComp.m_btnCheckAgree.selected = logic.getLocalSetByKey(LOCAL_KEY.SET_QUICK_FIGHT);
  }

  private drawMonster(id: number): void {
    const gui = this.guiComp;
    const monster = CloudSpaceLogic.instance.cloudSpaceMonsterMap[id]!;
    gui.m_monstertltle.visible = !monster.isBoss;
    gui.m_hous.m_isShadow.selectedPage = 'no';
    gui.m_hostName.text = RoleCfg.getRole(monster.monsterId)?.RoleName ?? '';
    gui.m_hostFight.text = String(monster.power);
    mcloudSpaceUIUtil.setCircleMonster(gui.m_hous, monster.monsterId, id);
    drawLife(gui.m_hostProgre, monster);
    this.rewards = CloudSpaceLogic.instance.rewardsOf(id);
    fillCentred(gui.m_rewardList, this.rewards.length);
  }

  private choose(index: number): void {
    const { m_list, m_myHead, m_myName, m_myFight, m_myProgre } = this.guiComp;
    const { roster } = CloudSpaceLogic.instance;
    const hero = roster[index];
    // Assigned before the list is filled, because the renderer compares each position with it to
    // mark the hero.
    this.chosen = index;
    fillCentred(m_list, roster.length);
    // The list is filled even if no hero stands at this index; the hero's side then keeps what it
    // showed before.
    if (!hero) return;
    mroleUtil.setRoleHeadCell(m_myHead, hero);
    m_myName.text = RoleCfg.getRole(hero.roleId)?.RoleName ?? '';
    // Power comes from the player's own hero data, looked up by roleUId, and not from the roster
    // entry. A hero who is not found there shows 0.
    m_myFight.text = String(muser.myData.getRoleInfoByRoleUId(hero.roleUId)?.fight ?? 0);
    drawLife(m_myProgre, hero);
  }

  /**
   * A fallen hero brings a toast and leaves the choice as it was.
   */
  private onClickKnight(index: number): void {
    const logic = CloudSpaceLogic.instance;
    if (!logic.isAlive(index)) return mpopupUtil.toast('侠客已阵亡');
    this.choose(index);
    logic.dispatchEventWith(mcloudSpaceEvent.CLOUD_ROLE_IDX, index);
  }

  private onBattleRes(result: SingledOutFightSC): void {
    // The late answer about another monster leaves this panel open.
    if (result.monsterList.some(({ id }) => id !== this.moduleData.misssionId)) return;
    // The late-answer test lets an empty monsterList through, since some() is false for it. For
    // monster 12, a result listing 12 gets here, while one listing 13, or both 12 and 13, does
    // not.
    if (result.fightInfo && !CloudSpaceLogic.instance.getLocalSetByKey(LOCAL_KEY.SET_QUICK_FIGHT))
      this.replay(result.fightInfo, result);
    // Hidden after replay() has been called, because that reads the monster from moduleData.
    mmodule.hideModule(ModuleName.CloudSpacePreBModule);
  }

  /** It ends on the floor, without a result screen. */
  private replay(fightInfo: FightSC, result: SingledOutFightSC): void {
    // The battle is disposed of before the floor hears of the result. The closure holds the
    // result, so it does not depend on this panel being open.
    const battleResultFunc = () => {
      BattleLogic.instance.disposeBattle();
      CloudSpaceLogic.instance.onBattleEnd(result);
    };
    BattleLogic.instance.doBattle(
      {
        fightType: mbattleConst.FIGHT_TYPE.CLOUD,
        subFid: mcommonConst.DEF_SUB_FID,
        fid: -1,
        fightMode: mbattleConst.FIGHT_MODE.SERVER_PUSH,
        fightInfo,
        missionId: CloudSpaceCfg.getSingleoutMissCfg(this.moduleData.misssionId)?.MissionID ?? 0,
      },
      { battleResultFunc },
    );
  }
}
