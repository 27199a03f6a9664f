/*
 * Lets the player spend a low or high treasure map on opening a maze. Each button checks the
 * supplies and the remaining number of uses, then hands over to use, which asks for confirmation
 * if a maze of that type exists and sends the request. The USE_TREASURE event, not the click,
 * closes the window and leads to the world screen. Counts and red marks are redrawn by drawCounts
 * whenever the bag, the maze list or the free expeditions change.
 */
import { fClass, FViewBinder, mmodule, mstring } from '#src/framework';
import { WorldMazeTreasureUIGui } from '#src/gen/gui/World';
import type { MazeInfo } from '#src/gen/messages';
import { CommonCfg } from '#src/game/config/CommonCfg';
import { GLOBAL_ID } from '#src/game/config/GlobalId';
import { ITEM_ID } from '#src/game/config/ItemId';
import { ModuleName } from '#src/game/config/ModuleName';
import { BagLogic } from '#src/game/features/bag/BagLogic';
import { followGoods } from '#src/game/features/bag/followGoods';
import { WorldCfg } from '#src/game/features/world/WorldCfg';
import { mworldConst } from '#src/game/features/world/WorldConst';
import { mworldEvent } from '#src/game/features/world/WorldEvent';
import { GameProxy } from '#src/game/net/GameProxy';
import { PacketID } from '#src/game/net/PacketID';
import { CompPanelUIBase, type PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import { mitemUtil } from '#src/game/widgets/items/ItemUtil';
import { WorldMazeLogic } from '../WorldMazeLogic';
import { mworldMazeProto } from '../WorldMazeProto';

const { LOW, HIGH } = mworldConst.MAZE_TYPE;
const { LOW_TREASURE_MAP, HIGH_TREASURE_MAP } = ITEM_ID;

const owned = (itemId: number): number => BagLogic.instance.getItemNumById(itemId);

/** Where a treasure map is used to open a maze. */
@fClass('WorldMazeTreasureModule')
export class WorldMazeTreasureModule extends CompPanelUIBase<WorldMazeTreasureUIGui> {
  override guiCls = WorldMazeTreasureUIGui;
  override binderCls = WorldMazeTreasureBinder;
  override langKey = mworldConst.WORLD_LANG;
  override defData: PanelOptions = { emptyClose: true };
}

@fClass('WorldMazeTreasureBinder')
class WorldMazeTreasureBinder extends FViewBinder<WorldMazeTreasureModule> {
  override addEvents(): void {
    const gui = this.guiComp;
    // Returns a handler bound to one item, so both card icons can share it.
    const preview = (itemId: number) => () => mmodule.showGuiModule(ModuleName.PropItemPreviewModule, { itemId });
    gui.m_btnLowTreasure.onClick(this.onLow, this);
    gui.m_btnHighTreasure.onClick(this.onHigh, this);
    gui.m_lowTreasureCard.m_icon.onClick(preview(LOW_TREASURE_MAP));
    gui.m_highTreasureCard.m_icon.onClick(preview(HIGH_TREASURE_MAP));
    gui.m_btnHelper.onClick(() => mmodule.showGuiModule(ModuleName.WorldMazeTreasureHelper));
    this.listen(
      WorldMazeLogic.instance,
      [mworldEvent.MAZE_UPDATE_FREE_TREASURE, mworldEvent.MAZE_LIST],
      this.drawCounts,
    );
    this.listen(WorldMazeLogic.instance, mworldEvent.USE_TREASURE, this.onUsed);
    // Map counts come from the bag and may change while the window is open, for example after
    // merging maps, so they are followed separately from the maze events.
    followGoods(this, () => this.drawCounts());
  }

  override update(): void {
    const gui = this.guiComp;
    const { TITLE, BTN_HIGH_T, BTN_LOW_T } = this.mLang.MAZE;
    gui.m_tipTitle.text = TITLE;
    gui.m_btnHighTreasure.title = BTN_HIGH_T;
    gui.m_btnLowTreasure.title = BTN_LOW_T;
    // Without the global setting the text id falls back to 0, and the text row for the resulting
    // id has to exist.
    gui.m_lblContent.text = WorldCfg.getMazeText(CommonCfg.getGlobalId(GLOBAL_ID.WORLD_MAZE_DESC)?.Value[0] ?? 0).Text;
    mitemUtil.setItemIcon(LOW_TREASURE_MAP, gui.m_lowTreasureCard.m_icon);
    mitemUtil.setItemIcon(HIGH_TREASURE_MAP, gui.m_highTreasureCard.m_icon);
    // Draws what is known now; the request that follows can bring a newer number of free
    // expeditions, and its event redraws the counts.
    this.drawCounts();
    mworldMazeProto.mazeFreeTreasureReq();
  }

  private drawCounts(): void {
    const gui = this.guiComp;
    const logic = WorldMazeLogic.instance;
    const { TREASURE_N, FREE_LEFT } = this.mLang.MAZE;
    gui.m_lowTreasureCard.m_lblTit.text = mstring.replaceString(TREASURE_N, owned(LOW_TREASURE_MAP));
    gui.m_highTreasureCard.m_lblTit.text = mstring.replaceString(TREASURE_N, owned(HIGH_TREASURE_MAP));
    gui.m_btnLowTreasure.setRed(logic.isLowRed());
    gui.m_btnHighTreasure.setRed(logic.isHighRed());
    // Shows the free expeditions left next to the most there can be.
    gui.m_richLeft.text = mstring.replaceString(FREE_LEFT, logic.getFreeCount(), logic.mostFree);
  }

  private onHigh(): void {
    // The missing map is dealt with first, by offering to merge one, even if no use is left. With
    // a map in hand, a remaining number of 0 or less gives a toast.
    if (!owned(HIGH_TREASURE_MAP))
      mmodule.showGuiModule(ModuleName.TreasureMapMergeModule, { toItemId: HIGH_TREASURE_MAP });
    else if (WorldMazeLogic.instance.getLeft(HIGH) <= 0) mpopupUtil.toast(this.mLang.MAZE.T_NUM_TIP);
    else this.use(HIGH_TREASURE_MAP, HIGH);
  }

  /** The request names the map also when a free expedition pays. */
  private onLow(): void {
    const logic = WorldMazeLogic.instance;
    // Either a free expedition or a map is enough: with 1 free and 0 maps the player passes, with
    // 0 and 0 the request is refused here. The limit on uses is checked after that and holds for
    // free expeditions too.
    if (!logic.getFreeCount() && !owned(LOW_TREASURE_MAP)) {
      BagLogic.instance.checkItem(true, LOW_TREASURE_MAP, 1);
      mpopupUtil.toast(this.mLang.MAZE.NO_TREASURE_TIP);
    } else if (logic.lowLeft <= 0) mpopupUtil.toast(this.mLang.MAZE.T_NUM_TIP);
    else this.use(LOW_TREASURE_MAP, LOW);
  }

  private use(itemId: number, mazeType: typeof LOW | typeof HIGH): void {
    // Or the question about the old maze would stay, and then mean the new one.
    if (GameProxy.instance.isWaitingFor(PacketID.WS_MSG_WORLD_MAZE_USE_TREASURE)) return;
    const { TIP_NORMAL, TYPE_NAME } = this.mLang.MAZE;
    // One function for both ways, sent directly when no maze of this type exists and otherwise
    // handed to the question as its yes action.
    const send = () => mworldMazeProto.useTreasureReq(itemId);
    if (!WorldMazeLogic.instance.isExistMazeByType(mazeType)) return send();
    mpopupUtil.alert({ msg: mstring.replaceString(TIP_NORMAL, TYPE_NAME[mazeType]), yesFunc: send });
  }

  private onUsed({ mazeType }: MazeInfo): void {
    const logic = WorldMazeLogic.instance;
    // Recorded while the high mark is still on, and before drawCounts asks for the marks again.
    if (mazeType === HIGH && logic.isHighRed()) logic.setHasTipHighRed();
    this.drawCounts();
    // This window is hidden before the world screen is opened, so it does not remain over it. The
    // flag tells that screen what led to it.
    this.module.hide();
    mmodule.showGuiModule(ModuleName.WorldMainModule, { openByUseTreasure: true });
  }
}
