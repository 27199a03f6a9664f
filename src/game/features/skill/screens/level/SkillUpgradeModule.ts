/*
 * Runs the panel where books are devoured to fill a skill's mastery and the skill is then raised
 * by a level. Each refresh builds a new, empty BookSelection from the books held; single clicks
 * and the one-key choice change it locally, and the bar previews the sum before anything is sent.
 * Requests go out through mknightSkillProto, and the events of KnightSkillLogic bring the replies,
 * which refresh the panel. The skill's own state decides whether the panel offers devouring, the
 * level-up or a break.
 */
import { fClass, FViewBinder, mlang, type OpenData } from '#src/framework';
import { BundleName } from '#src/game/config/BundleName';
import { mcommonConst } from '#src/game/config/CommonConst';
import { followGoods } from '#src/game/features/bag/followGoods';
import type { Cost } from '#src/game/features/bag/BagLogic';
import { ItemCfg } from '#src/game/features/bag/ItemCfg';
import { mknightEvent } from '#src/game/features/knight/KnightEvent';
import { KnightUIUtil } from '#src/game/features/knight/KnightUIUtil';
import { RoleCfg } from '#src/game/features/knight/RoleCfg';
import { offerQuickBuy } from '#src/game/features/store/offerQuickBuy';
import { mstoreEvent } from '#src/game/features/store/StoreEvent';
import { StoreLogic } from '#src/game/features/store/StoreLogic';
import { muser } from '#src/game/player/UserData';
import { CompPanelUIBase, type PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import { showIcon } from '#src/game/widgets/heroes/PersonalUtil';
import { mitemUtil } from '#src/game/widgets/items/ItemUtil';
import { mspineUtil } from '#src/game/widgets/motion/SpineUtil';
import { yesNo } from '#src/game/widgets/yesNo';
import {
  KnightItemExpTipsGui,
  type KnightSkillBookItemGui,
  type KnightSkillUpAttrCompGui,
  KnightSkillUpgradeUIGui,
} from '#src/gen/gui/Knight';
import type { SkillDataSC, SkillInfo } from '#src/gen/messages';
import { UiTween } from '#src/uikit';
import { KnightSkillCfg } from '../../KnightSkillCfg';
import { KnightSkillLogic } from '../../KnightSkillLogic';
import { KnightSkillLvUtil } from '../../KnightSkillLvUtil';
import { isAbout, mknightSkillProto, skillAddress } from '../../KnightSkillProto';
import { KnightSkillUIUtil } from '../../KnightSkillUIUtil';
import { mskillConst, type SkillPlace } from '../../SkillConst';
import { drawChoice, drawLevelBar } from '../drawing';
import { reportSkill } from '../reportSkill';
import { BookSelection } from './BookSelection';

const EVENT = mknightEvent.KNIGHT_SKILL_EVENT;
const { UPGRADE } = mskillConst.SKILL_IS_BREAK_TYPE;
const BAR_SECONDS = 0.2;
const FLOAT = { SECONDS: 0.8, RISE: 100 };

interface AttrRow {
  name: string;
  from: string | number;
  /**
   * Absent when no next level is shown, which leaves the cell's second value empty.
   */
  to?: string | number;
}

/** Devouring books until the mastery is full, then the level-up. */
@fClass('SkillUpgradeModule')
export class SkillUpgradeModule extends CompPanelUIBase<KnightSkillUpgradeUIGui, OpenData<'SkillUpgradeModule'>> {
  override guiCls = KnightSkillUpgradeUIGui;
  override binderCls = SkillUpgradeBinder;
  override depLogic = KnightSkillLogic;
  override langKey = 'KNIGHT' as const;
  override defData: PanelOptions = { emptyClose: true };
}

@fClass('SkillUpgradeBinder')
class SkillUpgradeBinder extends FViewBinder<SkillUpgradeModule> {
  /**
   * Replaced as a whole at every refresh, so comparing the object itself tells whether a choice
   * begun earlier still applies.
   */
  private books = new BookSelection([]);
  private aUpList: AttrRow[] = [];
  /** At the last refresh. */
  private nCurSkillLevel = 0;
  /** The level that the chosen books reach, once a one-key choice has filled it exactly; else the skill's own. */
  private nToLevel = 0;

  /**
   * Looked up anew at each access, so the code after a reply works with what the logic holds by
   * then.
   */
  private get skillInfo(): SkillInfo {
    return KnightSkillLogic.instance.getSkillInfo(this.moduleData.roleUId, this.moduleData.skillId)!;
  }

  private get isAtMaxLevel(): boolean {
    return this.skillInfo.level >= KnightSkillCfg.getSkillMaxLevel(this.moduleData.skillId);
  }

  private get nMaxNeedExp(): number {
    return this.needTo(this.skillInfo.level + 1);
  }

  /**
   * Mastery from the skill's present level up to `level`. What has already been gained is not
   * taken off here; callers subtract upgradeExp or add it to the other side.
   */
  private needTo(level: number): number {
    return KnightSkillCfg.getSkillUpgradeNeedExp(this.moduleData.skillId, this.skillInfo.level, level);
  }

  override initViews(): void {
    const { m_costComp, m_skillAttrUpList, m_btnSelcetAll, m_iconEffect } = this.guiComp;
    // The renderers look up `books` and `aUpList` when a cell is drawn, so they stay valid when a
    // refresh replaces either.
    m_costComp.m_costList.itemRenderer = (i, cell) => this.costItemRenderer(i, cell);
    m_costComp.m_costList.setVirtual();
    m_costComp.m_emptyTip.m_rich.text = '行囊里一本书也没有了';
    m_skillAttrUpList.itemRenderer = (i, cell) => this.attrItemRenderer(this.aUpList[i]!, cell);
    m_btnSelcetAll.title = '一键选择';
    mspineUtil.setSpine(BundleName.Animation, 'Equip/Progress/qianghuan_jingdutiao', m_iconEffect, null, false);
  }

  override addEvents(): void {
    const view = this.guiComp;
    view.m_costComp.m_costList.onClickItem(i => this.onClickCostItem(i));
    view.m_btnSelcetAll.onClick(this.onClickOneKey, this);
    view.m_btnUpSkillful.onClick(this.onClickUpSkillful, this);
    view.m_btnUpgrade.onClick(this.onClickUpgrade, this);
    view.m_btnBreak.onClick(this.onClickBreak, this);
    this.listen(KnightSkillLogic.instance, EVENT.UPDATE_SKILL_MASTERY, this.onMastery);
    this.listen(KnightSkillLogic.instance, EVENT.UPDATE_SKILL_LEVEL, this.onLevel);
    // A change in goods redraws only the state, buttons and costs and keeps the chosen books,
    // while the store event below refreshes everything and drops them.
    followGoods(this, () => this.initUpgradeBtn());
    this.listen(StoreLogic.instance, mstoreEvent.STORE_EVENT_ID.UPDATE_REPL_REPS, () => this.refreshUI());
  }

  override update({ skillId }: SkillPlace): void {
    const view = this.guiComp;
    const skill = KnightSkillCfg.getSkillCfg(skillId)!;
    showIcon(skill.SkillIcon, view.m_skillItem.m_icon.m_icon);
    view.m_skillName.text = skill.SkillName;
    view.m_skillDesc.text = skill.SkillDesc;
    view.m_lightState.selectedPage = 'no';
    // Puts the bar at its value at once. Without this, the tween started by refreshUI would run
    // from whatever the bar showed before.
    drawLevelBar(view.m_expProgress, this.skillInfo);
    this.refreshUI();
  }

  /** From a shop, perhaps with more books. */
  override onBeVisible(): void {
    this.refreshUI();
  }

  // ---- drawing ----

  /** Also drops the selection. */
  private refreshUI(): void {
    const { m_costList, m_emptyTip } = this.guiComp.m_costComp;
    const stacks = KnightSkillLvUtil.getExpAndSkillBooks();
    // Replaced before the list is drawn, since the cell renderer indexes into it.
    this.books = new BookSelection(
      stacks.map(({ itemId, uuid, num }) => ({ itemId, uuid, num, exp: ItemCfg.getItemExpByItemId(itemId) })),
    );
    // nToLevel describes the old selection and has to fall back along with it.
    this.nCurSkillLevel = this.nToLevel = this.skillInfo.level;
    m_emptyTip.visible = !stacks.length;
    mitemUtil.playItemListAlphaAni(this.module, m_costList, stacks.length, stacks.length);
    this.initUpgradeBtn();
    this.updateExpProgress();
  }

  private initUpgradeBtn(): void {
    const view = this.guiComp;
    const { roleUId, skillId } = this.moduleData;
    const { skillInfo } = this;
    // A due break takes precedence over the layer cap, so a skill to which both apply shows
    // 'break'.
    const state =
      skillInfo.isBreak !== UPGRADE ? 'break' : KnightSkillLvUtil.isAtLayerCap(skillInfo) ? 'maxLv' : 'upgrade';
    // The chosen books are not part of this check: the level-up takes the place of the devour
    // button only when the mastery already gained is enough.
    const isFull = state === 'upgrade' && KnightSkillLvUtil.checkSkillLvUpExpEnough(roleUId, skillId);
    const costs = this.levelCost();
    view.m_skillState.selectedPage = state;
    view.m_btnUpSkillful.visible = !isFull;
    view.m_groupUpGrade.visible = isFull;
    view.m_btnUpgrade.setRed(isFull && KnightSkillLvUtil.checkSkillLvUpCostEnough(roleUId, skillId));
    // The renderer closes over the costs of this call, so it is set again before the count that
    // draws the cells.
    view.m_listUpCost.itemRenderer = (i, cell) => KnightUIUtil.setKinghtCost(cell, costs[i]!);
    view.m_listUpCost.numItems = costs.length;
    this.aUpList = makeAttrUpInfo(skillInfo, isFull);
    view.m_skillAttrUpList.numItems = this.aUpList.length;
  }

  /**
   * Brings the config's costs into the shape that both the cost cells and the quick-buy offer
   * take.
   */
  private levelCost(): Cost[] {
    const costs = KnightSkillCfg.getSkillUpGradeCostItem(this.moduleData.skillId, this.skillInfo.level);
    return costs.map(({ itemId, has, need }) => ({ itemId, num: need, hasNum: has }));
  }

  private attrItemRenderer({ name, from, to }: AttrRow, cell: KnightSkillUpAttrCompGui): void {
    cell.m_attrTitle.text = name;
    cell.m_attrBefore.text = String(from);
    cell.m_attrAfter.text = String(to ?? '');
    // A value that the next level leaves alone, such as 120 to 120, is not marked as a rise.
    cell.m_upState.selectedPage = yesNo(to !== undefined && to !== from);
  }

  private costItemRenderer(index: number, cell: KnightSkillBookItemGui): void {
    // The reduce button stops its event, so the tap does not also reach the list's item click,
    // which would add the book again.
    drawChoice(cell, this.books.aCostItemList[index]!, () => this.changeSelCostItem(index, true));
  }

  private updateExpProgress(): void {
    const { m_expProgress, m_proText } = this.guiComp;
    const { m_progress: bar, m_skillLevel } = m_expProgress;
    const { skillInfo } = this;
    const { totExp } = this.books;
    // The goal is at least the next level. At level 4 it is 5, and it becomes 6 once two one-key
    // presses have each ended in an exact fill.
    const need = this.needTo(Math.max(this.nToLevel, skillInfo.level + 1));
    const isCapped = KnightSkillLvUtil.isAtLayerCap(skillInfo);
    m_skillLevel.text = KnightSkillLvUtil.getLevelName(skillInfo);
    m_proText.visible = !isCapped;
    // With 30 gained, 50 chosen and 100 needed this reads "30 + 50/100", and "30/100" with nothing
    // chosen.
    m_proText.text = `${skillInfo.upgradeExp}${totExp ? ` + ${totExp}` : ''}/${need}`;
    bar.max = isCapped ? 1 : need;
    const value = isCapped ? 1 : Math.min(bar.max, skillInfo.upgradeExp + totExp);
    // An earlier tween is ended first so that two do not write the same value. The start is
    // clipped because the maximum may just have shrunk: a bar at 80 whose maximum becomes 1 starts
    // at 1.
    UiTween.killOf(bar);
    UiTween.to(Math.min(bar.value, bar.max), value, BAR_SECONDS).setTarget(bar, 'value');
  }

  private expUpdateAni(amount: number): void {
    const tip = this.guiComp.addChild(KnightItemExpTipsGui.createInstance());
    tip.touchable = false;
    tip.m_tips.text = `熟练度+ ${amount}`;
    tip.center();
    const { y } = tip;
    // `share` runs from 0 to 1; at one half the tip is half opaque and has risen by 50.
    const move = (share: number) => {
      tip.alpha = share;
      tip.y = y - share * FLOAT.RISE;
    };
    // Applied at once, so the tip is invisible until the tween takes over.
    move(0);
    UiTween.to(0, 1, FLOAT.SECONDS)
      .setTarget(tip, move)
      .onComplete(() => tip.dispose());
  }

  // ---- choosing ----

  private onClickCostItem(index: number): void {
    const { isBreak, upgradeExp } = this.skillInfo;
    const { books } = this;
    if (this.isAtMaxLevel) return mpopupUtil.toast('已满级');
    if (isBreak !== UPGRADE) return mpopupUtil.toast('请先前往突破');
    // Tested before the book is added, so the last one may overshoot. With 90 of 100 covered, a
    // book worth 50 is still taken, and the one after it is refused.
    if (books.totExp + upgradeExp >= this.nMaxNeedExp) return mpopupUtil.toast('熟练度已满');
    const quality = ItemCfg.getItemCfgById(books.aCostItemList[index]!.itemId)!.ItemQuality;
    // Books below this quality are added straight away; from it upward the player has to confirm
    // each one.
    if (quality < mcommonConst.QUALITY.YELLOW) return this.changeSelCostItem(index, false);
    mpopupUtil.alert({
      title: '提示',
      msg: '已选择的材料中包含极品品质或更高品质的秘籍，是否确定吞噬？',
      // After a refresh the index may name another book.
      yesFunc: () => void (books === this.books && this.changeSelCostItem(index, false)),
    });
  }

  private changeSelCostItem(index: number, remove: boolean): void {
    const entry = this.books.aCostItemList[index]!;
    // Where the stack has nothing more to give or take back, there is no tip and no redraw.
    if (!this.books.change(entry, remove ? -1 : 1)) return;
    // A change by hand can undo an exact fill, so the one-key goal starts again from the skill's
    // own level.
    this.nToLevel = this.skillInfo.level;
    if (!remove) this.expUpdateAni(entry.exp);
    this.guiComp.m_costComp.m_costList.refresh(index);
    this.updateExpProgress();
  }

  /** After an exact fill, the next press aims one level higher. */
  private onClickOneKey(): void {
    const { books, skillInfo } = this;
    const target = this.nToLevel + 1;
    // If level 5 takes 100 and 30 are already gained, the books have to bring 70.
    const need = this.needTo(target) - skillInfo.upgradeExp;
    if (target > KnightSkillCfg.getSkillMaxLevel(skillInfo.skillId)) return mpopupUtil.toast('熟练度已满');
    if (books.totExp > this.nMaxNeedExp) return mpopupUtil.toast('升级熟练度已满');
    // The cap is tested at the level that the chosen books already reach, so a second press cannot
    // aim past the layer.
    if (KnightSkillLvUtil.isAtLayerCap({ ...skillInfo, level: this.nToLevel })) return;
    // The mastery already gained covers the goal without any book, so the level-up itself is what
    // remains to be done.
    if (need <= 0) return mpopupUtil.toast(this.mLang.SKILL_UPGRADE.TO_UP_LEVEL);
    if (need <= books.totExp) return mpopupUtil.toast('升级熟练度已满');
    if (!books.calculateSelByNeedExp(need)) return mpopupUtil.toast(mlang.text('BAG').MERGE.NEED_NO);
    // At level 4 with a need of 100, books worth exactly 100 move the goal on to 5. Books worth
    // 120, or only 60, leave it at 4, and the next press finds the need covered or nothing left to
    // add.
    this.nToLevel = books.totExp === need ? target : skillInfo.level;
    this.expUpdateAni(books.totExp);
    this.guiComp.m_costComp.m_costList.refresh();
    this.updateExpProgress();
  }

  // ---- requests and replies ----

  private onClickUpSkillful(): void {
    const itemIdList = this.books.items;
    if (!itemIdList.length) return mpopupUtil.toast('请先选择消耗材料');
    mknightSkillProto.toSkillUpMasteryReq({ ...skillAddress(this.moduleData), itemIdList });
  }

  /** A cost that is short and not on offer is left to the server to refuse. */
  private onClickUpgrade(): void {
    // A true result means that a purchase has been offered, and the level-up is then not requested
    // by this click.
    if (!offerQuickBuy(this.levelCost())) mknightSkillProto.toSkillUpLvReq(skillAddress(this.moduleData));
  }

  private onClickBreak(): void {
    const { roleUId, slotId, skillId } = this.moduleData;
    // The break screen takes the hero's roleId, while this panel knows only the roleUId, hence the
    // lookup.
    KnightSkillUIUtil.showSkillBreak(muser.myData.getRoleInfoByRoleUId(roleUId)!.roleId, slotId, skillId);
    this.module.hide();
  }

  private onMastery(reply: SkillDataSC): void {
    // Reported before the refresh, which replaces the selection and with it the list of books.
    if (isAbout(this.moduleData, reply)) reportSkill(this.moduleData, 'LV_UP', this.books.items);
    // The late answer about another skill has taken books, too.
    this.refreshUI();
  }

  private onLevel(reply: SkillDataSC): void {
    if (!isAbout(this.moduleData, reply)) return;
    const { m_skillAttrUpList, m_lightState, m_iconEffect, m_nodeSkillUpgradeAnim } = this.guiComp;
    const { level: nLv } = reply.skill;
    // Must be read before onMastery, whose refresh overwrites nCurSkillLevel; afterwards the old
    // level would be lost and the comparison below could not detect the step.
    const oLv = this.nCurSkillLevel;
    this.onMastery(reply);
    // Runs after the refresh, so the effects are placed on the attribute rows as redrawn.
    if (nLv !== oLv) {
      for (const {
        m_nodeSkillUpgradeAttrChangeAnim: holder,
      } of m_skillAttrUpList.children as KnightSkillUpAttrCompGui[])
        mspineUtil.setSpine(BundleName.Common, 'Ani/AttChangeAnim/tunshi_fx_02', holder, 'tunshi_02', false);
    }
    m_lightState.selectedPage = 'yes';
    // Emptied first, so that the same animation is named afresh at each level-up.
    m_iconEffect.animationName = '';
    m_iconEffect.animationName = 'jingdutiao';
    const path = 'Ani/KnightSkillUpdradeAnim/tunshi_fx_01';
    mspineUtil.setSpine(BundleName.Knight, path, m_nodeSkillUpgradeAnim, 'tunshi01', false);
  }
}

/** The level's name and its two attributes. */
function makeAttrUpInfo(skill: SkillInfo, withNext: boolean): AttrRow[] {
  const { skillId, level, breakLvl } = skill;
  const { Property1, Property2 } = KnightSkillCfg.getSkillUpgradeLevelCfg(skillId, level)!;
  // Null also when the table has no row for the next level; the rows then carry no second value.
  const next = withNext ? KnightSkillCfg.getSkillUpgradeLevelCfg(skillId, level + 1) : null;
  // Asks for the total of a single attribute at the skill's present break level, and gives 0 where
  // the result lacks it.
  const total = (id: number, at: number) => KnightSkillCfg.getSkillUpgradeAttrTot(skillId, at, breakLvl, [id])[id] ?? 0;
  return [
    { name: '熟练度', from: KnightSkillLvUtil.getLevelName(skill), to: next?.LevelDes },
    ...[Property1[0]!, Property2[0]!].map(id => ({
      name: RoleCfg.getRoleFightPower(id)?.PropertyName ?? '',
      from: total(id, level),
      to: next ? total(id, next.Level) : undefined,
    })),
  ];
}
