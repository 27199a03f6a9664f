/*
 * Runs the screen of one practice room from choosing to claiming. Choices go through choose to
 * select, which removes what does not fit the material, and end in refresh, which sums the
 * attributes of four sources and finds the book they aim at. Apart from that, updateStatus derives
 * the page from the room's end time and lets a countdown carry it on. Server answers arrive as
 * events, after which the room is read again from UniqueLogic. Slots are drawn before the status,
 * because the status looks at the units in them.
 */
import { countDown, EventManager, fClass, FViewBinder, mmodule, mstring, mtime, type OpenData } from '#src/framework';
import { UniqueMainUIGui } from '#src/gen/gui/Unique';
import type { ComprehendBaseInfo } from '#src/gen/messages';
import type { Row } from '#src/game/config/GameCfg';
import type { ItemNum } from '#src/game/config/ItemNum';
import { ModuleName } from '#src/game/config/ModuleName';
import { SoundId } from '#src/game/config/SoundConst';
import { BagLogic } from '#src/game/features/bag/BagLogic';
import { ItemCfg } from '#src/game/features/bag/ItemCfg';
import { mdisscussConst } from '#src/game/features/discuss/DisscussConst';
import { DisscussLogic } from '#src/game/features/discuss/DisscussLogic';
import { mknightEvent } from '#src/game/features/knight/KnightEvent';
import { KnightFetterLogic } from '#src/game/features/knight/KnightFetterLogic';
import { KnightStageCfg } from '#src/game/features/knight/KnightStageCfg';
import { RoleCfg } from '#src/game/features/knight/RoleCfg';
import { KnightSkillCfg } from '#src/game/features/skill/KnightSkillCfg';
import { WorldCfg } from '#src/game/features/world/WorldCfg';
import { AudioLogic } from '#src/game/shell/AudioLogic';
import { CompPanelUIBase, type PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import { setLive } from '#src/game/widgets/components/setLive';
import { mitemUtil } from '#src/game/widgets/items/ItemUtil';
import { aimedBook, heroFits, type Pairs, totalOf } from '../comprehension';
import { UniqueCfg } from '../UniqueCfg';
import { MIND_IDS, muniqueConst, type RoomAddress, type RoomState } from '../UniqueConst';
import { muniqueEvent } from '../UniqueEvent';
import { UniqueLogic } from '../UniqueLogic';
import { muniqueProto } from '../UniqueProto';
import { muniqueUIUtil } from '../UniqueUIUtil';
import { drawPreview } from './drawPreview';

const { UNIQUE_NORMAL, UNIQUE_ING, UNIQUE_COMPLETE, UNIQUE_COMPLETE_FREE } = muniqueConst.UNIQUE_BUILD_STATUS;
const { MATERIAL, KNIGHT, VICE_MATERIAL, UNIQUE_BUILD } = muniqueConst.UNIQUE_TYPE;
const { HAVE_DATA, NOT_DATA } = muniqueConst.UNIQUE_REPLAYER_UI_TYPE;
const { NOT_SKILL, KNIGHT_ROLE_UID } = muniqueConst;
const EVENT = muniqueEvent.UNIQUE_EVENT_ID;

/** What stands in the three slots. */
interface Selection {
  materialId: number;
  roleUId: string;
  itemList: readonly ItemNum[];
}
/**
 * Serves as the starting value and as the reset. It is shared, so it must not be written to;
 * select builds a new object instead.
 */
const NOTHING: Selection = { materialId: 0, roleUId: KNIGHT_ROLE_UID, itemList: [] };

/** One practice room: the slots and their preview, then the countdown, then the claim. */
@fClass('UniqueMainModule')
export class UniqueMainModule extends CompPanelUIBase<UniqueMainUIGui, OpenData<'UniqueMainModule'>> {
  override guiCls = UniqueMainUIGui;
  override binderCls = UniqueMainBinder;
  override langKey = muniqueConst.LANG_KEY;
  override defData: PanelOptions = { showBack: true };
}

@fClass('UniqueMainBinder')
class UniqueMainBinder extends FViewBinder<UniqueMainModule> {
  /**
   * The remaining seconds from which finishing is free, compared with the countdown in
   * updateStatus.
   */
  private readonly disTime = UniqueCfg.getFreeSeconds();
  private buildCfg!: Row<'world_build'>;
  /** The building's bonus in percent, by skill book. */
  private buildDic = new Map<number, number>();
  /**
   * The selection as select left it, already cut to what the material allows, so onStart can send
   * it as it stands.
   */
  private uniqueTmpData = NOTHING;
  /** The mind attributes of each source, by `UNIQUE_TYPE`. */
  private readonly attributeData = new Map<number, Pairs>();
  /**
   * The row of the chosen material, null while there is none. The hero and auxiliary slots refuse
   * to open without it.
   */
  private skillData: Row<'comprehend_item'> | null = null;
  private currentSkillId: number = NOT_SKILL;
  private buildStatus: RoomState = UNIQUE_NORMAL;
  /** The item of each unit in the auxiliary slot. */
  private units: number[] = [];

  private get room(): RoomAddress {
    return { mapId: this.moduleData.mapId, buildId: this.moduleData.buildId };
  }
  private get uniqueData(): ComprehendBaseInfo {
    return UniqueLogic.instance.getUniqueData(this.room.mapId, this.room.buildId);
  }

  override initViews(): void {
    const { m_viceMateriaItem, m_replayerView } = this.guiComp;
    // One cell stands for one unit, hence the count of 1. The index points into units, which has
    // to be set before numItems.
    m_viceMateriaItem.m_mlist.itemRenderer = (i, cell) => mitemUtil.updateItemInfo(cell.m_item, this.units[i], 1);
    m_replayerView.m_notDataTip.m_rich.text = '暂无领悟技能书';
  }

  override addEvents(): void {
    const gui = this.guiComp;
    const bus = EventManager.instance;
    gui.m_materiItem.onClick(this.chooseMaterial, this);
    gui.m_knightItem.onClick(this.chooseKnight, this);
    gui.m_viceMateriaItem.onClick(this.chooseAuxiliaries, this);
    gui.m_understandBtn.onClick(this.onStart, this);
    gui.m_quickBtn.onClick(this.onQuickFill, this);
    gui.m_understandIngBtn.onClick(this.onSpeedUp, this);
    gui.m_understandComBtn.onClick(this.onComplete, this);
    gui.m_detailBtn.onClick(() =>
      mmodule.showGuiModule(ModuleName.UniqueDetailsModule, { buildId: this.room.buildId }),
    );
    gui.m_helperBtn.onClick(() => mmodule.showGuiModule(ModuleName.UniqueHelperModule));
    gui.m_disscussBtn.onClick(() => {
      const { BuildID, BuildName } = this.buildCfg;
      DisscussLogic.instance.showDisscuss(BuildID, BuildName, mdisscussConst.DISSCUSS_FUNCTION_ID.BUNDLE);
    });
    this.listen(bus, EVENT.UPDATE_UNIQUE_CAMPREHEND, () => {
      AudioLogic.instance.playById(SoundId.PUB_SUCC);
      // The empty change makes a room at work show its own record, which replaces anything picked
      // between sending and the answer.
      this.choose({});
      this.updateStatus();
    });
    this.listen(bus, EVENT.UPDATE_UNIQUE_REDUCETIME, this.updateStatus);
    this.listen(bus, EVENT.UPDATE_UNIQUE_REWARD, ({ buildId }) => {
      // A late answer for a room left behind must not empty the slots of the one now open.
      if (buildId !== this.room.buildId) return;
      this.select(NOTHING);
      this.updateStatus();
    });
    // Sent while units are being tried out: the slot and the sums follow, but uniqueTmpData stays
    // untouched. That is what lets a cancel restore the earlier units.
    this.listen(bus, EVENT.UPDATE_ATTRIBUTE, list => {
      this.drawAuxiliaries(list);
      this.refresh();
    });
    this.listen(UniqueLogic.instance, EVENT.UPDATE_RECORD, ({ buildId }) => {
      if (buildId !== this.room.buildId) return;
      this.choose({});
      this.updateStatus();
    });
    // An empty change keeps the selection and draws the hero again, now with the bonuses of the
    // fetters just reported.
    this.listen(KnightFetterLogic.instance, mknightEvent.FETTER_EVENT.GET_FETTER_LIST, () => this.select({}));
  }

  override update({ buildId }: RoomAddress): void {
    const { m_titleLabel, m_detailBtn, m_disscussBtn } = this.guiComp;
    const { BuildName, Attribute, ComprehendRate, IsComment } = (this.buildCfg = WorldCfg.getWorldBuildCfg(buildId)!);
    m_titleLabel.text = BuildName;
    m_detailBtn.visible = ComprehendRate.length > 0;
    m_disscussBtn.visible = IsComment === mdisscussConst.ISCOMMENT_FLAG;
    // Rates are in hundredths of a percent: 500 becomes 5.
    this.buildDic = new Map(ComprehendRate.map(([book = 0, rate = 0]) => [book, rate / 100]));
    // The bonuses and this source have to be set before choose, because the refresh it ends in
    // reads both.
    this.attributeData.set(UNIQUE_BUILD, Attribute);
    muniqueUIUtil.askFetters();
    this.choose(NOTHING);
    this.updateStatus();
  }

  // ---- the state ----

  private updateStatus(): void {
    const { m_UIStatus, m_tickLabel, m_materiItem, m_knightItem, m_viceMateriaItem, m_quickBtn } = this.guiComp;
    const { endTime } = this.uniqueData;
    const isTold = UniqueLogic.instance.isTold(this.room.buildId);
    // Page and buildStatus change together, so what a button does agrees with what is on the
    // screen.
    const show = (status: typeof this.buildStatus) => (m_UIStatus.selectedPage = this.buildStatus = status);
    m_materiItem.touchable = m_knightItem.touchable = m_viceMateriaItem.touchable = !endTime;
    m_viceMateriaItem.visible = !endTime || this.units.length > 0; // nothing can be added any more
    m_tickLabel.text = '';
    // Before the record is told there is no last combination to read, so the button is off.
    setLive(m_quickBtn, isTold);
    // Until its record comes, only the end of a comprehension is known.
    this.guiComp.m_slots.visible = this.guiComp.m_mind.visible = isTold || !endTime;
    if (!endTime) return void show(UNIQUE_NORMAL);
    countDown(m_tickLabel, endTime, left => {
      // If disTime were 300, then 301 seconds left would be at work, 300 free to finish, and 1
      // complete. The page thus changes by itself while the screen stays open.
      show(left > this.disTime ? UNIQUE_ING : left > 1 ? UNIQUE_COMPLETE_FREE : UNIQUE_COMPLETE);
      return `领悟剩余:${mtime.timeLeft(left, mtime.ZHM)}`;
    });
  }

  // ---- the slots ----

  /** What is chosen stays while the room is empty. One at work shows what is in it, however late it was told. */
  private choose(change: Partial<Selection>): void {
    // With an end time set, the change is dropped and the record takes its place. A pop-up opened
    // before the start can therefore still call back without harm to what is shown.
    this.select(this.uniqueData.endTime ? this.uniqueData : change);
  }

  /** Changes some slots and draws all. What does not fit the material is taken out. */
  private select(change: Partial<Selection>): void {
    // Slots missing from the change keep their value. The material is settled first, because it
    // decides how many units and which hero may stay.
    const { materialId, roleUId, itemList: added } = { ...this.uniqueTmpData, ...change };
    const { m_materiItem, m_knightItem } = this.guiComp;
    const material = (this.skillData = materialId ? UniqueCfg.getMaterialCfgFormId(materialId) : null);
    // Without a material the limit is 0, which empties the auxiliary slot.
    const itemList = firstUnits(added, material?.SupplyNum ?? 0);
    m_materiItem.m_UIStatus.selectedPage = material ? HAVE_DATA : NOT_DATA;
    // The call draws the cell and returns its attributes. An empty slot stores an empty list, or
    // the former material would go on counting in the sums.
    this.attributeData.set(
      MATERIAL,
      material ? [...muniqueUIUtil.updateMaterialCell(m_materiItem, materialId, 1, 0, true)] : [],
    );

    const chosen = UniqueLogic.instance.getKnightDataByRoleUId(roleUId);
    // An unknown hero fails here like one whose breakLv is below the layer or whose series differs
    // from the one asked for.
    const fits =
      material && chosen && heroFits(material, chosen.hero.breakLv, RoleCfg.getRole(chosen.hero.roleId)?.SeriesID);
    const knight = fits ? chosen : undefined;
    // An attribute the hero lacks counts as 0.
    this.attributeData.set(KNIGHT, knight ? MIND_IDS.map(id => [id, knight.hero[id] ?? 0]) : []);
    if (knight) muniqueUIUtil.updateKnightView(m_knightItem, knight);
    else this.drawWantedKnight();

    // What was taken out is forgotten: going back to the earlier material does not bring the hero
    // back.
    this.uniqueTmpData = { materialId, roleUId: knight ? roleUId : KNIGHT_ROLE_UID, itemList };
    // Comes before refresh, since it stores the units' attributes that refresh adds up.
    this.drawAuxiliaries(itemList);
    this.refresh();
  }

  private drawWantedKnight(): void {
    const { m_UIStatus, m_knightLabel, m_tipLabel1, m_tipLabel2 } = this.guiComp.m_knightItem;
    // 0 stands for no demand, both in the row and when no material is chosen, and leaves the label
    // blank.
    const { SkillSeries = 0, Layer = 0 } = this.skillData ?? {};
    m_UIStatus.selectedPage = this.skillData ? 'notTip' : 'tree';
    m_knightLabel.text = '';
    m_tipLabel1.text = (SkillSeries && KnightSkillCfg.getSkillSeries(SkillSeries)?.SeriesName) || '';
    m_tipLabel2.text = (Layer && KnightStageCfg.getKnightStageCfg(Layer)?.LayerName) || '';
  }

  private drawAuxiliaries(list: readonly ItemNum[]): void {
    const { m_mlist, m_UIStatus } = this.guiComp.m_viceMateriaItem;
    // Spreads stacks into single units: two of item 5 and one of item 6 become [5, 5, 6].
    this.units = list.flatMap(({ itemId, num }) => Array<number>(num).fill(itemId));
    m_mlist.numItems = this.units.length;
    m_UIStatus.selectedPage = list.length ? HAVE_DATA : NOT_DATA;
    const items = this.units.map(itemId => ItemCfg.getItemCfgById(itemId)!);
    // One pair per unit and not per stack, so the sums grow with the number: four units worth 5
    // give 20.
    this.attributeData.set(
      VICE_MATERIAL,
      items.map(({ Param1, Param2 }) => [Param1, Number(Param2)]),
    );
  }

  private refresh(): void {
    const { m_replayerView, m_label1, m_label2, m_label3, m_label4, m_label5, m_label6 } = this.guiComp;
    // Ids may occur several times here, once for each source that has them; totalOf adds them up.
    const minds = [...this.attributeData.values()].flat();
    const material = this.skillData;
    // The last fitting book of the material, or NOT_SKILL when none fits. onStart sends this value
    // and asks for confirmation in the second case.
    this.currentSkillId = material
      ? aimedBook(material, minds, book => UniqueCfg.getComprehendAttributeCfg(book))
      : NOT_SKILL;
    m_replayerView.m_UIStatus.selectedPage = material ? HAVE_DATA : NOT_DATA;
    // A book for which the building has no bonus gives undefined here.
    if (material) drawPreview(m_replayerView, material, this.currentSkillId, this.buildDic.get(this.currentSkillId));
    [m_label1, m_label2, m_label3, m_label4, m_label5, m_label6].forEach((label, i) => {
      label.text = String(totalOf(minds, MIND_IDS[i]!));
    });
  }

  private chooseMaterial(): void {
    mmodule.showGuiModule(ModuleName.UniqueMaterialModule, {
      type: MATERIAL,
      itemId: this.uniqueTmpData.materialId,
      // Goes through choose and not select, so a pick made after the room has started is ignored.
      callback: (materialId: number) => this.choose({ materialId }),
    });
  }

  private chooseKnight(): void {
    // The list is narrowed by the material's series and layer, so a material has to come first.
    if (!this.skillData) return mpopupUtil.toast(this.mLang.NOT_MATERIAL);
    mmodule.showGuiModule(ModuleName.UniqueMaterialModule, {
      type: KNIGHT,
      seriesID: this.skillData.SkillSeries,
      layer: this.skillData.Layer,
      itemId: this.uniqueTmpData.roleUId,
      callback: ({ hero }) => this.choose({ roleUId: hero.roleUId }),
    });
  }

  private chooseAuxiliaries(): void {
    if (!this.skillData) return mpopupUtil.toast(this.mLang.NOT_MATERIAL);
    mmodule.showGuiModule(ModuleName.UniqueViceMaterialModule, {
      supplyNum: this.skillData.SupplyNum,
      itemList: this.uniqueTmpData.itemList,
      callback: itemList => this.choose({ itemList }),
      // Trying out units has already changed the drawn slot. The empty change draws the stored
      // ones again.
      cancelCallback: () => this.choose({}),
    });
  }

  // ---- the buttons ----

  /** The room's last combination, without what has run out. */
  private onQuickFill(): void {
    const { materialId, roleUId, itemList } = this.uniqueData;
    const owned = (itemId: number) => BagLogic.instance.getItemNumById(itemId);
    if (!materialId) return mpopupUtil.toast(this.mLang.NOT_TIP);
    // The main material can't be replaced by a smaller amount, so without it the slots are emptied
    // and the toast names what is gone.
    if (!owned(materialId)) {
      this.select(NOTHING);
      const name = ItemCfg.getItemCfgById(materialId)!.ItemName;
      return mpopupUtil.toast(mstring.replaceString(this.mLang.MATERIAL_GONE, name));
    }
    // A hero at work in another room can't be taken, so the one now in the slot is kept, if he
    // fits.
    const isFree = !!roleUId && !UniqueLogic.instance.isRoleIng(roleUId);
    // Each stack is cut to what the bag holds, then select cuts the total to the material's limit.
    // Six recorded, three owned and a limit of four leave three.
    this.select({
      materialId,
      roleUId: isFree ? roleUId : this.uniqueTmpData.roleUId,
      itemList: itemList.flatMap(one => firstUnits([one], owned(one.itemId))),
    });
  }

  private onStart(): void {
    const { materialId, roleUId, itemList } = this.uniqueTmpData;
    if (!materialId) return mpopupUtil.toast(this.mLang.NOT_MATERIAL);
    if (!roleUId) return mpopupUtil.toast(this.mLang.NOT_KNIGHT);
    const fields = {
      ...this.room,
      materialId,
      roleUId,
      skillBookId: this.currentSkillId,
      itemList: itemList.map(({ itemId, num }) => ({ itemId, num })),
    };
    // The fields are fixed at the tap, so confirming the alert sends the combination it was shown
    // for.
    const send = () => muniqueProto.sendUniqueCamprehendReq(fields);
    if (this.currentSkillId === NOT_SKILL) mpopupUtil.alert({ msg: this.mLang.NO_SKILL, yesFunc: send });
    else send();
  }

  private onSpeedUp(): void {
    // Takes the state anew, since time may have run into the free minutes since the last tick. In
    // that case the tap finishes directly and no item has to be chosen.
    this.updateStatus();
    if (this.buildStatus === UNIQUE_ING) mmodule.showGuiModule(ModuleName.UniqueUseItemModule, this.room);
    else this.onComplete();
  }

  private onComplete(): void {
    // In the free minutes this ends the work, with item 0 standing for no item used. The reward
    // takes a second tap, once the page shows completion.
    if (this.buildStatus === UNIQUE_COMPLETE_FREE)
      muniqueProto.sendUniqueReduceTimeReq({ ...this.room, itemId: 0, num: 0 });
    else muniqueProto.sendUniqueRewardReq(this.room);
  }
}

/**
 * Takes units from the front until `most` is used up. Three of one item and two of another with a
 * limit of 4 give three and one; stacks left with nothing are dropped. The result holds new
 * objects, so the given list stays as it was.
 */
function firstUnits(list: readonly ItemNum[], most: number): ItemNum[] {
  let left = most;
  return list.flatMap(({ itemId, num }) => {
    const taken = Math.min(num, left);
    left -= taken;
    return taken ? [{ itemId, num: taken }] : [];
  });
}
