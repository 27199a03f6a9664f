/*
 * Draws the atlas, talent, resonance and challenge pages on a view that the owning screen hands
 * in. The constructor wires the lists, buttons and sort box once; the show methods then fetch
 * current data into the fields that the list renderers read by index. Those fields must be
 * replaced before a list gets its new item count, because the renderers do not check the index.
 * The class listens to no server replies itself: the screen calls in when talents or a challenge
 * have changed.
 */
import { mmodule, mstring, mtrace } from '#src/framework';
import { ModuleName } from '#src/game/config/ModuleName';
import { PkgBundleName } from '#src/game/config/PkgBundleName';
import { mlistEffectUtil } from '#src/game/widgets/lists/ListEffectUtil';
import { mspriteUtil } from '#src/game/widgets/SpriteUtil';
import { yesNo } from '#src/game/widgets/yesNo';
import type {
  ChallengeDescItemGui,
  CompAwakeIconItemGui,
  CompTalentBtnGui,
  PavilionUIGui,
  ResonanceItemGui,
  TreasureEquipItemGui,
  TreasureEquipMainUIGui,
} from '#src/gen/gui/TreasureEquip';
import type { JewelleryChallengeSC } from '#src/gen/messages';
import { UI_EVENT, type UiComponent } from '#src/uikit';
import { TreasureEquipCfg, type TreasureRow } from '../../TreasureEquipCfg';
import { mtreasureEquipConst } from '../../TreasureEquipConst';
import { TreasureEquipLogic } from '../../TreasureEquipLogic';
import type { Resonance } from '../../TreasurePavilionLogic';
import { showPreview } from '../drawing';
import { TreasureBaseModule } from '../TreasureBaseModule';
import { TreasureEquipItemModel } from '../TreasureEquipItemModel';

const {
  TREASURE_CONTROLLER_PAGES,
  TREASURE_RESONANCE_CBX_INDEXS,
  TREASURE_RESONANCE_SORT_TYPE: SORT,
  TREASURE_RESONANCE_TITLES,
  TREASURE_SHOW_NUMS_PER_PAGE,
} = mtreasureEquipConst;
const RESONANCE_LINE = { COLUMNS: 4, HEIGHT: 180, EMPTY_HEIGHT: 30 };

type View = TreasureEquipMainUIGui | PavilionUIGui;
type Screen = TreasureBaseModule<UiComponent, object>;

/** The four pages that the main screen and the pavilion have in common: atlas, talents, resonances and challenges. */
export class CollectionPages {
  private atlas: TreasureRow[] = [];
  private resonances: Resonance[][] = [];
  /** The activated treasures that have challenges; none before the page was first drawn. */
  private challengers: number[] | null = null;
  private readonly talentButtons: CompTalentBtnGui[];

  /** With `colorAllNames` the atlas writes also the names of missing treasures in their quality's colour. */
  constructor(
    private readonly view: View,
    private readonly screen: Screen,
    private readonly colorAllNames: boolean,
  ) {
    const { m_list, m_listResonance, m_listChallenge, m_cbxSort } = view;
    m_list.itemRenderer = (i, card) => this.drawAtlasCard(card, this.atlas[i]!);
    m_list.setVirtual();
    m_list.onClickItem(i => showPreview(this.atlas[i]!.TreasureID));

    // Button i stands for talent type i + 1, here and in `showTalents`. The `as const` keeps the
    // numbers literal, so the compiler can check the names built from them.
    this.talentButtons = ([0, 1, 2, 3, 4, 5] as const).map(i => view[`m_btnTalent${i}`]);
    this.talentButtons.forEach((button, i) =>
      button.onClick(() => mmodule.showGuiModule(ModuleName.TreasureTalentDetailModule, { talentType: i + 1 })),
    );

    m_listResonance.itemRenderer = (i, row) => this.drawResonanceGroup(row, i);
    m_listResonance.setVirtual();
    m_cbxSort.items = TREASURE_RESONANCE_CBX_INDEXS;
    m_cbxSort.on(UI_EVENT.STATUS_CHANGED, () => this.showResonances());

    // The list gets its items only in `showChallenges`, right after `challengers` is filled, so
    // this renderer does not meet the null.
    m_listChallenge.itemRenderer = (i, row) => this.drawChallenger(row, this.challengers![i]!);
    m_listChallenge.setVirtual();
  }

  // ---- the atlas ----

  showAtlas(): void {
    // The area comes from the view's tabs, so they must be set before this runs.
    this.atlas = this.screen.pavilionLogic.getAtlasAreasureByAreaIndex(this.view.m_areaState.selectedIndex);
    mlistEffectUtil.playListAlphaAni(this.screen, this.view.m_list, TREASURE_SHOW_NUMS_PER_PAGE, this.atlas.length);
  }

  /** Every treasure stands on the awakened stand, but only an awakened one shines. */
  private drawAtlasCard(card: TreasureEquipItemGui, { TreasureID, TreasureName }: TreasureRow): void {
    const model = TreasureEquipItemModel.draw(card, TreasureID);
    model.showAwakeBase();
    // Replaces the icon that `draw` chose by the record's level: the atlas shows the type at level
    // 0 for owned treasures too.
    model.updateWeaponTypeIcon(0);
    if (this.colorAllNames) model.updateName(TreasureName, true);
    if (TreasureEquipLogic.instance.isTreasureAwaken(TreasureID)) return;
    // `draw` lights an active treasure and hides the awakening mark of one not awakened. Both are
    // overridden here, so the mark stays on the card but unlit.
    model.clearLights();
    card.m_awaking.selectedPage = 'no';
  }

  // ---- talents ----

  showTalents(): void {
    const { pavilionLogic: logic, mLang } = this.screen;
    const { hasTalentInfo } = logic;
    // Until the talent data has come, -1 matches no button, so no button is marked as next.
    const next = hasTalentInfo ? logic.getNextLearnType() : -1;
    const points = mstring.replaceString(mLang.PAVILION.TALENT_LEFT_VALUE, logic.talentValue);
    this.view.m_lblLeft.text = hasTalentInfo ? points : '';
    // Types count from 1 and the controller from 0, so type 3 selects index 2. Without data, -1 -
    // 1 gives -2, which is raised to -1, no selection.
    this.view.m_talentIndex.selectedIndex = Math.max(-1, next - 1);
    this.talentButtons.forEach((button, i) => {
      // A type that is absent from the map counts as 0 once the data is there.
      button.m_lblNum.text = hasTalentInfo ? String(logic.formatedTalentData.get(i + 1) ?? 0) : '';
      button.m_tipState.selectedPage = yesNo(i + 1 === next);
    });
  }

  // ---- resonances ----

  showResonances(): void {
    const { m_cbxSort, m_listResonance } = this.view;
    // The groups belong to the sort chosen at this moment. `groupTitle` reads the sort box again
    // while drawing, so a change of the box must lead back here, which its listener sees to.
    this.resonances = this.screen.pavilionLogic.getResonances(m_cbxSort.selectedIndex);
    m_listResonance.reset();
    m_listResonance.numItems = this.resonances.length;
  }

  private drawResonanceGroup(row: ResonanceItemGui, index: number): void {
    const { m_list, m_lblName } = row;
    const group = this.resonances[index]!;
    m_lblName.text = this.groupTitle(index, group[0]);
    // Nine entries need ceil(9 / 4) = 3 lines, so 540. An empty group gives 0, and the `||` puts
    // 30 in its place so that the row keeps some height.
    m_list.height =
      Math.ceil(group.length / RESONANCE_LINE.COLUMNS) * RESONANCE_LINE.HEIGHT || RESONANCE_LINE.EMPTY_HEIGHT;
    // The inner list is as tall as its content and has nothing to scroll; with its own touch
    // scrolling off, a drag is left to the outer list.
    m_list.scrollPane.touchEffect = false;
    m_list.itemRenderer = (i, entry) => this.drawResonance(entry, group[i]!);
    m_list.numItems = group.length;
    // The row grows with its list; groups of different sizes would otherwise overlap or leave
    // gaps.
    row.height = m_list.y + m_list.height;
  }

  /**
   * Sorted by count or effect, the groups share one template, filled from the first member: if
   * that one lists 3 treasures, 3 goes into the title. This holds only while the members of a
   * group agree in that value. Other sorts have a title for each group position.
   */
  private groupTitle(index: number, first: Resonance | undefined): string {
    const sortType = this.view.m_cbxSort.selectedIndex;
    const titles: readonly string[] = TREASURE_RESONANCE_TITLES[sortType] ?? [];
    if (sortType === SORT.COUNT) return mstring.replaceString(titles[0]!, first?.Treasure_List.length);
    if (sortType === SORT.EFFECT) return mstring.replaceString(titles[0]!, first?.EntryType);
    return titles[index] ?? '';
  }

  private drawResonance(entry: CompAwakeIconItemGui, resonance: Resonance): void {
    const { Resonance_ID: resonanceId, Resonance_Name, Treasure_List, active } = resonance;
    // The last treasure in the list lends the resonance its icon.
    const icon = TreasureEquipCfg.getBaseConfig(Treasure_List.at(-1)!)?.Icon;
    mspriteUtil.setSpriteFrameFromPkg(PkgBundleName.Icon, icon, entry.m_imgIcon);
    entry.m_active.selectedPage = yesNo(active);
    entry.m_lblFetterName.text = Resonance_Name;
    entry.m_richFetterCount.text = active ? '' : this.screen.pavilionLogic.getResonanceProgress(resonanceId).join('/');
    entry.setClick(() => mmodule.showGuiModule(ModuleName.ResonanceDetailModule, { resonanceId }));
  }

  // ---- challenges ----

  showChallenges(): void {
    const { m_listChallenge, m_noChallenge } = this.view;
    // Object keys are strings, hence the conversion before ids are compared or looked up.
    // Whole-number keys come in ascending order, which orders the rows by treasure id.
    this.challengers = Object.keys(TreasureEquipCfg.getAllChallenges() ?? {})
      .map(Number)
      .filter(id => TreasureEquipLogic.instance.isTreasureActive(id));
    m_listChallenge.numItems = this.challengers.length;
    m_noChallenge.visible = !this.challengers.length;
  }

  updateItemChallengeInfo({ modelId }: JewelleryChallengeSC): void {
    // A page not drawn yet and a treasure not listed both end at -1; the warning tells them apart.
    // Only an existing row is refreshed, so a newly activated treasure joins at the next
    // `showChallenges`.
    const index = this.challengers?.indexOf(modelId) ?? -1;
    if (index >= 0) this.view.m_listChallenge.refresh(index);
    else mtrace.warn(`ChallengeEntranceCollect update item error! ${this.challengers ? 'idx error' : 'no cfg'}!`);
  }

  private drawChallenger(row: ChallengeDescItemGui, treasureId: number): void {
    const { TreasureName, TreasureDesc, Icon } = TreasureEquipCfg.getBaseConfig(treasureId)!;
    const all = TreasureEquipCfg.getChallengeConfig(treasureId)!.length;
    // The count is capped at the number of configured challenges: with 5 configured, 3 passed
    // gives 3 and 7 recorded would give 5. A missing record counts as 0.
    const done = Math.min(all, TreasureEquipLogic.instance.getTreasureEquipData(treasureId)?.challenges.length ?? 0);
    row.m_richTitle.text = mstring.replaceString(
      this.screen.mLang.PAVILION.CHALLENGE_DESC_TITLE,
      TreasureName,
      done,
      all,
    );
    row.m_lblDesc.text = TreasureDesc;
    row.m_achieve.selectedPage = yesNo(done >= all);
    mspriteUtil.setSpriteFrameFromPkg(PkgBundleName.Icon, Icon, row.m_imgIcon);
    const data = { treasureId, subPageIndex: TREASURE_CONTROLLER_PAGES.LEVEL_TRAIN_AND_CHALLENGE };
    row.m_btnGo.setClick(() => mmodule.showGuiModule(ModuleName.TreasureItemChallengeModule, data));
  }
}
