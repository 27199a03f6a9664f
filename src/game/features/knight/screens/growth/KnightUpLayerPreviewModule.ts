/*
 * Shows what a hero's next stage costs and brings, and sends the request for it. beforeShow reads
 * the hero and refills the costs, from which the cost list draws its cells, and drawSkills lays
 * out the skill of a new slot beside the talents that rise. A tap on the common sign entry opens
 * the chooser. Its callback replaces the selection, which the cells count and confirm sends.
 */
import { fClass, FViewBinder, mmodule, type OpenData } from '#src/framework';
import { drawNamedSkill } from '#src/game/bases/heroes/drawNamedSkill';
import { ITEM_TYPE } from '#src/game/config/ItemId';
import type { ItemNum } from '#src/game/config/ItemNum';
import { ModuleName } from '#src/game/config/ModuleName';
import { mbagConst } from '#src/game/features/bag/BagConst';
import { followGoods } from '#src/game/features/bag/followGoods';
import { BagLogic } from '#src/game/features/bag/BagLogic';
import { ItemCfg } from '#src/game/features/bag/ItemCfg';
import { KnightSkillCfg } from '#src/game/features/skill/KnightSkillCfg';
import { mstoreEvent } from '#src/game/features/store/StoreEvent';
import { StoreLogic } from '#src/game/features/store/StoreLogic';
import type { RoleInfo } from '#src/game/player/RoleInfo';
import { CompPanelUIBase, type PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { mroleUtil } from '#src/game/widgets/heroes/RoleUtil';
import { mitemUtil } from '#src/game/widgets/items/ItemUtil';
import { type KnightUpCostItemGui, KnightUpLayerPreviewUIGui } from '#src/gen/gui/Knight';
import { fillCentred } from '#src/game/widgets/lists/fillCentred';
import { mknightConst, type SignCounts } from '../../KnightConst';
import { KnightDetailLogic } from '../../KnightDetailLogic';
import { mknightProto } from '../../KnightProto';
import { KnightStageCfg } from '../../KnightStageCfg';
import { RoleCfg } from '../../RoleCfg';
import { talentGains } from '../../ownSkills';
import { drawGain, drawHead, drawNextStage, heroOf } from '../drawing';
import { offerQuickBuy } from '#src/game/features/store/offerQuickBuy';
import { yesNo } from '#src/game/widgets/yesNo';
import { mcommonUtil } from '#src/game/widgets/CommonUtil';

const { KNIGHT_UPGRADE_OPT_TYPE, KNIGHT_UPGRADE_REQ_TYPE } = mknightConst;
/** Between the skills of a new slot and those that rise. */
const GAP = 20;

/** What the next stage costs and brings. */
@fClass('KnightUpLayerPreviewModule')
export class KnightUpLayerPreviewModule extends CompPanelUIBase<
  KnightUpLayerPreviewUIGui,
  OpenData<'KnightUpLayerPreviewModule'>
> {
  override guiCls = KnightUpLayerPreviewUIGui;
  override binderCls = KnightUpLayerPreviewBinder;
  override depLogic = KnightDetailLogic;
  override langKey = 'KNIGHT' as const;
  override defData: PanelOptions = { emptyClose: true };
}

@fClass('KnightUpLayerPreviewBinder')
class KnightUpLayerPreviewBinder extends FViewBinder<KnightUpLayerPreviewModule> {
  /** The signs that the player chooses come last, as one entry. */
  private costs: ItemNum[] = [];
  /**
   * The second number of each ConsumeSeries pair. The chooser uses them to look up the signs it
   * may offer.
   */
  private camps: number[] = [];
  /**
   * Sign item id to chosen count. The dictionary is replaced as a whole, by beforeShow or by the
   * chooser's callback, and not edited in this class.
   */
  private selection: SignCounts = {};

  override addEvents(): void {
    const { m_breakCost, m_btnUp } = this.guiComp;
    m_breakCost.m_costList.itemRenderer = (i, cell) => this.drawCost(cell, this.costs[i]!);
    m_breakCost.m_costList.onClickItem(i => this.onClickCost(this.costs[i]!));
    m_btnUp.onClick(() => this.confirm());
    // Held counts are read from the bag while a cell is drawn, so a refresh is enough here and the
    // selection survives it.
    followGoods(this, () => m_breakCost.m_costList.refresh());
    // This runs the whole of beforeShow, which also empties the selection: signs chosen before a
    // store update have to be chosen again.
    this.listen(StoreLogic.instance, mstoreEvent.STORE_EVENT_ID.UPDATE_REPL_REPS, this.beforeShow);
  }

  override beforeShow(): void {
    const view = this.guiComp;
    const hero = heroOf(this.moduleData.roleUId);
    const { roleId, breakLv } = hero;
    // The assertion needs a stage above the present one, so the panel must not be opened for a
    // hero at the end of the ladder.
    const next = KnightStageCfg.getKnightNextStageCfg(breakLv)!.LayerID;
    this.costs = RoleCfg.getUpLayerCostItem(roleId, breakLv);
    this.camps = RoleCfg.getRolePromoteCfgByLayer(roleId, breakLv)!.ConsumeSeries.map(([, camp]) => camp);
    this.selection = {};
    drawNextStage(view, view.m_attrList, hero, next);
    mroleUtil.setRoleLayerQualityInfo(view.m_itemQuality1, breakLv);
    mroleUtil.setRoleLayerQualityInfo(view.m_itemQuality2, next);
    drawHead(view.m_roleItem1, hero);
    drawHead(view.m_roleItem2, hero, next);
    this.drawSkills(hero, next);
    // The renderer indexes this.costs, so the list is filled after the costs have been replaced.
    fillCentred(view.m_breakCost.m_costList, this.costs.length);
  }

  private drawSkills(hero: RoleInfo, stage: number): void {
    const { roleId, level } = hero;
    const { m_withSkillState, m_groupGongFa, m_groupGenius, m_itemSlotSkill, m_geniusList } = this.guiComp;
    // Undefined when the stage opens no slot. Then treeId and skill stay empty too, and just the
    // talents can be shown.
    const slot = KnightSkillCfg.getSlotUnlockLayer()?.[stage];
    // Lesser heroes have no tree for the last slots.
    const treeId = slot && RoleCfg.getRoleSkillTreeIdByRoleIdTreePos(roleId, slot.SlotID, true);
    const skill = treeId ? KnightSkillCfg.getSkillCfg(KnightSkillCfg.getSkillTreeMap(treeId).startSkillId) : null;
    // The level is the same on both sides, so whatever appears here comes from the stage alone.
    const gains = talentGains(roleId, hero, { level, breakLv: stage });
    // A new skill is enough for the page with content. Without one the number of gains decides,
    // and 0 chooses the other page.
    m_withSkillState.selectedPage = yesNo(skill ?? gains.length);
    m_groupGongFa.visible = !!skill;
    m_groupGenius.visible = gains.length > 0;
    const shown = [m_groupGongFa, m_groupGenius].filter(group => group.visible);
    // The visible groups are centred as one block. In a view 600 wide, groups of 200 and 100 make
    // 200 + 100 + 20 = 320, so the first stands at (600 - 320) / 2 = 140 and the second at 140 +
    // 200 + 20 = 360. A single group adds no gap.
    let x = (this.guiComp.width - shown.reduce((sum, group) => sum + group.width, GAP * (shown.length - 1))) / 2;
    for (const group of shown) {
      group.x = x;
      x += group.width + GAP;
    }
    m_geniusList.itemRenderer = (i, item) => drawGain(item, gains[i]!);
    fillCentred(m_geniusList, gains.length);
    if (skill) drawNamedSkill(m_itemSlotSkill, skill);
  }

  private drawCost(cell: KnightUpCostItemGui, { itemId, num }: ItemNum): void {
    const isChosen = itemId === mbagConst.COMMON_HERO_SIGN;
    // The common sign entry counts what the player has picked, not what the bag holds. Picks of 2
    // and 1 show as 3 against the number needed.
    const held = isChosen
      ? Object.values(this.selection).reduce((sum, count) => sum + count, 0)
      : BagLogic.instance.getItemNumById(itemId);
    mitemUtil.setItemInfo(cell.m_btnItem, itemId, 0, false, true);
    cell.m_content.text = mcommonUtil.costTextDeal(held, num);
    // The add mask invites a tap until enough signs are picked. Other goods that fall short don't
    // get it, since a tap on them opens the item preview instead.
    cell.m_maskState.selectedPage = isChosen && held < num ? 'maskWithAdd' : 'none';
  }

  private onClickCost({ itemId, num }: ItemNum): void {
    if (itemId !== mbagConst.COMMON_HERO_SIGN)
      return mmodule.showGuiModule(ModuleName.PropItemPreviewModule, { itemId });
    // Signs that the cost asks for by name are reported to the chooser, which takes them off the
    // free count. If 10 of a sign are named and 14 are held, 4 remain to choose from.
    const named = this.costs.filter(cost => ItemCfg.getItemCfgById(cost.itemId)?.ItemType === ITEM_TYPE.HERO_SIGN);
    mmodule.showGuiModule(ModuleName.KnightUpLayerSelectHeroModule, {
      knightCampArray: this.camps,
      cullHeroSignDic: Object.fromEntries(named.map(cost => [cost.itemId, cost.num])),
      selectHeroSignDic: { ...this.selection },
      needNum: num,
      // The chooser edits the copy made above. Closing it without its button therefore leaves this
      // selection as it was.
      selectCallback: selection => {
        this.selection = selection;
        this.guiComp.m_breakCost.m_costList.refresh();
      },
    });
  }

  private confirm(): void {
    // When this returns true nothing is sent, and the panel stays open with its selection.
    if (offerQuickBuy(this.costs)) return;
    // The chooser can leave entries at 0, and these are dropped. Keys of an object are strings, so
    // the id is turned back into a number: 301 with 2 and 302 with 0 become the single entry cfgId
    // 301, num 2.
    const signs = Object.entries(this.selection).flatMap(([id, num]) => (num > 0 ? { cfgId: Number(id), num } : []));
    const { roleUId } = this.moduleData;
    mknightProto.optKnightInfoReq(
      KNIGHT_UPGRADE_REQ_TYPE.UP_DEGREE,
      KNIGHT_UPGRADE_OPT_TYPE.UPGRADE_ONE,
      roleUId,
      signs,
    );
  }
}
