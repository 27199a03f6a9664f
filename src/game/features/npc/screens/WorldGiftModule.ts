/*
 * Lets the player pick gifts for a character, predicts the favour they would bring and sends them.
 * update builds the list and the level track, pick changes the counts in dataArray, and each
 * change goes through favourAfter to the bar. When the server has accepted a gift, onGiven
 * rebuilds everything from the stored data, which also empties the selection. The prediction uses
 * the same favour functions as the local server, so both sides have to arrive at the same level.
 */
import { fClass, FViewBinder, mstring, type OpenData } from '#src/framework';
import { WorldGiftUIGui } from '#src/gen/gui/World';
import type { NPCDataSC } from '#src/gen/messages';
import { type Counted, drawCountedCell, pickedCount, pickedOf } from '#src/game/bases/countedCell';
import type { Row } from '#src/game/config/GameCfg';
import { ITEM_TYPE } from '#src/game/config/ItemId';
import { SoundId } from '#src/game/config/SoundConst';
import { BagLogic } from '#src/game/features/bag/BagLogic';
import { ItemCfg } from '#src/game/features/bag/ItemCfg';
import { mworldConst } from '#src/game/features/world/WorldConst';
import { mworldEvent } from '#src/game/features/world/WorldEvent';
import { WorldLogic } from '#src/game/features/world/WorldLogic';
import { mworldUtil } from '#src/game/features/world/WorldUtil';
import { AudioLogic } from '#src/game/shell/AudioLogic';
import { CompPanelUIBase, type PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import { mitemUtil } from '#src/game/widgets/items/ItemUtil';
import { fillCentred } from '#src/game/widgets/lists/fillCentred';
import { bonusOf, type Favour, favourAfter } from '../favour';
import { mworldNpcProto } from '../WorldNpcProto';
import { boxItems, favourTrack, levelName, moralBonusFor, npcRow } from './npcViews';

interface NpcGiftEntry extends Counted {
  /** The favour that one of them gives. */
  param2: number;
}

/** Owned gifts come first, and among them the better ones. */
const sortIndex = ({ cfg, maxNum }: Counted): number => cfg.ItemQuality + (maxNum ? 100 : 0);

/** Gifts for a character. The bar shows where the picked ones would lead. */
@fClass('WorldGiftModule')
export class WorldGiftModule extends CompPanelUIBase<WorldGiftUIGui, OpenData<'WorldGiftModule'>> {
  override guiCls = WorldGiftUIGui;
  override binderCls = WorldGiftBinder;
  override langKey = mworldConst.WORLD_LANG;
  override defData: PanelOptions = { showChatBtn: false };
}

@fClass('WorldGiftBinder')
class WorldGiftBinder extends FViewBinder<WorldGiftModule> {
  private readonly world = WorldLogic.instance;
  private dataArray: NpcGiftEntry[] = [];
  /**
   * Rows of the character's track by level. Both the costs on the bar and the prediction read
   * them, so update has to fill the map before onUpdateView runs.
   */
  private _giftLvMap = new Map<number, Row<'world_intimacy'>>();
  private _giftMaxLv = 0;
  /** The level on the bar, actual or predicted, is the highest. */
  private _isMaxLv = false;

  /**
   * Fetched anew on each use, because a reply may change the favour and the number given while the
   * screen is open.
   */
  private get npc(): NPCDataSC {
    return this.world.getNpcDataByNpcId(this.moduleData.npcId)!;
  }
  private get selectNum(): number {
    return pickedCount(this.dataArray);
  }
  /** The daily cap. */
  private get _maxGiftNum(): number {
    // Taken from the option's configuration; without a value it is 0 and no gift can be picked.
    return this.moduleData.npcoptionConfig.OptionValue[0] ?? 0;
  }

  override initViews(): void {
    const { m_mlist, m_notDataTip } = this.guiComp.m_view;
    m_mlist.itemRenderer = (i, cell) => drawCountedCell(cell, this.dataArray[i]!, by => this.pick(i, by));
    m_notDataTip.m_rich.text = '暂无礼物';
  }

  override addEvents(): void {
    const { m_view, m_boxPreview, m_showPreview } = this.guiComp;
    m_view.m_defineBtn.onClick(this.onGiveGift, this);
    this.module.leaveBy(m_view.m_cancelBtn);
    m_view.m_btnBox.onClick(this._onBoxClick, this);
    const closePreview = () => void (m_showPreview.selectedIndex = 0);
    m_boxPreview.onClick(closePreview);
    this.module.addMenu(m_boxPreview, closePreview);
    // A gift that was accepted rebuilds the list, while other new data only redraws the bar and so
    // keeps the picks already made.
    this.listen(this.world, mworldEvent.UPDATE_WORLD_NPC_INITMACY, this.onGiven);
    this.listen(this.world, mworldEvent.UPDATE_WORLD_NPC_DATA, this._updateGift);
  }

  override update(): void {
    const { m_view, m_roleAni } = this.guiComp;
    const { Favor, RoleId } = npcRow(this.moduleData.npcId);
    const track = favourTrack(this.moduleData.npcId);
    this._giftLvMap = new Map(track.map(row => [row.IntimacyLevel, row]));
    // Relies on the track being sorted by level, the highest last. An empty track gives 0, which
    // makes any level count as the highest.
    this._giftMaxLv = track.at(-1)?.IntimacyLevel ?? 0;
    // Only gifts that the character favours are listed, including those the player has none of,
    // which sort to the end. Each count starts at 0, so calling update drops the selection.
    this.dataArray = (ItemCfg.getTypeItemCfgByItemType(ITEM_TYPE.ITEM_GIFT) ?? [])
      .filter(cfg => Favor.includes(cfg.ItemID))
      .map(cfg => ({
        cfg,
        current: 0,
        maxNum: BagLogic.instance.getItemNumById(cfg.ItemID),
        attrStr: `好感度+${this.withBonus(Number(cfg.Param2))}`,
        param2: Number(cfg.Param2),
      }))
      .sort((a, b) => sortIndex(b) - sortIndex(a));
    m_view.m_UIStatus.selectedPage = this.dataArray.length ? 'haveData' : 'notData';
    m_view.m_showBox.selectedIndex = 1;
    fillCentred(m_view.m_mlist, this.dataArray.length);
    mworldUtil.updateSpine(false, RoleId, m_roleAni, 'RoleHalfBody');
    this.onUpdateView(this.npc);
  }

  private onGiven(): void {
    const { npcId, optionId } = this.moduleData;
    AudioLogic.instance.playById(SoundId.PUB_SUCC);
    this.update();
    this.guiComp.m_thanks.play();
    // A new level brings other chatter and opens options.
    if (this.world.getNpcIntimacyCfg(npcId)?.IntimacyLevel !== this.npc.favLv)
      mworldNpcProto.getNpcInfoReq(npcId, optionId);
  }

  /** At the highest level the bar shows the level below as full. */
  private onUpdateView({ favLv, favExp }: Favour): void {
    const { m_view: view, m_showPreview, m_showMsg, m_npcChatMsg } = this.guiComp;
    const { npcId } = this.moduleData;
    const costOf = (level: number) => this._giftLvMap.get(level)?.IntimacyCost ?? 0;
    // Also remembered for pick, and true for a predicted level too. Once the picked gifts reach
    // the highest level, no more can be added.
    const isMax = (this._isMaxLv = favLv >= this._giftMaxLv);
    // The highest level has no cost to fill. With 4 as the highest, the bar shows the step from 3
    // to 4 and both numbers read the cost of level 3.
    const level = isMax ? favLv - 1 : favLv;
    const cost = costOf(level);
    view.m_maxLabel.text = `/${this._maxGiftNum}`;
    view.m_currentLabel.text = String(this.npc.givingNum);
    // Favour left over at the highest level has no place on the full bar, so a separate label
    // points it out.
    view.m_maxTipLabel.visible = isMax && favExp > 0;
    view.m_favorabilityCurrentLabel.text = String(isMax ? cost : favExp);
    view.m_favorabilityMaxLabel.text = `/${cost}`;
    view.m_favorabilityTipLabel1.text = levelName(level);
    view.m_favorabilityTipLabel2.text = levelName(level + 1);
    view.m_favorabilityBar.value = isMax ? 100 : (100 * favExp) / cost;
    // Any redraw closes the box preview, so picking a gift while it is open hides it.
    m_showPreview.selectedIndex = 0;
    // Asked by character and not by the level passed in, so a mere prediction does not change the
    // remark about the next level.
    m_showMsg.selectedIndex = this.world.isNpcIntimacyMaxLevel(npcId) ? 0 : 1;
    const next = levelName(this.world.getNpcNextLevelCfg(npcId)?.IntimacyLevel ?? favLv);
    m_npcChatMsg.m_lblContent.text = mstring.replaceString(this.mLang.NPC_GIFT_LEFT_TIP, next);
  }

  private pick(index: number, by: number): void {
    const entry = this.dataArray[index]!;
    // The limits on level and number apply only to adding, so a gift can still be taken back when
    // either is reached.
    if (by > 0 && this._isMaxLv) return mpopupUtil.toast(this.mLang.NPC_GIFT_MAX_LV);
    // Gifts given earlier today count too: with a cap of 10 and 8 given, two can be picked and the
    // third tap brings the toast.
    if (by > 0 && this.selectNum >= this._maxGiftNum - this.npc.givingNum)
      return mpopupUtil.toast(this.mLang.NPC_GIFT_MAX_ITEM_NUM);
    // Keeps the count between 0 and what the player owns. A step beyond either end is ignored
    // without a toast.
    if (entry.current + by < 0 || entry.current + by > entry.maxNum) return;
    entry.current += by;
    this.guiComp.m_view.m_mlist.refresh(index);
    this._updateGift();
  }

  private _updateGift(): void {
    this.onUpdateView(this._getGiftLv());
  }

  private _getGiftLv(): Favour {
    // The favour is added up first and the bonus applied to the sum, because the bonus is rounded
    // down. At 98 percent two gifts of 5 bring 10 + 9 = 19, while two separate roundings would
    // give 18.
    const gained = this.dataArray.reduce((sum, { current, param2 }) => sum + current * param2, 0);
    return favourAfter([...this._giftLvMap.values()], this.npc, this.withBonus(gained));
  }

  /** The favour that gifts bring, with what the player's moral value adds. */
  private withBonus(gained: number): number {
    return gained + bonusOf(gained, moralBonusFor(this.moduleData.npcId));
  }

  private onGiveGift(): void {
    const { npcId, optionId } = this.moduleData;
    // Guards only against a day that is already used up; pick has kept the selection within the
    // remaining number.
    if (this.npc.givingNum < this._maxGiftNum)
      mworldNpcProto.setNpcGiveGiftReq(npcId, optionId, pickedOf(this.dataArray));
    else mpopupUtil.toast(this.mLang.NPC_GIFT_MAX_NUM);
  }

  private _onBoxClick(): void {
    const { m_boxPreview, m_showPreview, m_showMsg } = this.guiComp;
    const { npcId } = this.moduleData;
    const next = this.world.getNpcNextLevelCfg(npcId);
    // At the highest level, or without a next row, there is no box to show, and a toast says so.
    if (!next || this.world.isNpcIntimacyMaxLevel(npcId)) return mpopupUtil.toast(this.mLang.NO_PREVIEW_BOX);
    const items = boxItems(next.IntimacyGift);
    m_boxPreview.m_richTitle.text = mstring.replaceString(
      this.mLang.NPC_GIFT_LEFT_TITLE,
      levelName(next.IntimacyLevel),
    );
    m_boxPreview.m_list.itemRenderer = (i, cell) => mitemUtil.updateItemInfo(cell.m_item, items[i]!.itemId, 1);
    fillCentred(m_boxPreview.m_list, items.length);
    // The preview opens only if the box holds something. The same index goes to m_showMsg, and the
    // next redraw sets both again.
    m_showPreview.selectedIndex = m_showMsg.selectedIndex = items.length ? 1 : 0;
  }
}
