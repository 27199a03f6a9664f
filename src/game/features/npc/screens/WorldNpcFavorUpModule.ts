/*
 * Announces that a character's favour has risen, showing the old and new level and a chest to
 * open. A tap on the chest plays its opening and then hides the screen. The reward is shown from
 * onHide, so closing by the chest and closing by other means both lead to it.
 */
import { fClass, FViewBinder, type OpenData } from '#src/framework';
import { WorldNpcFavorUpGui } from '#src/gen/gui/World';
import { BundleName } from '#src/game/config/BundleName';
import { SoundId } from '#src/game/config/SoundConst';
import { CHEST_SPINE } from '#src/game/features/travel/TravelConst';
import { WorldCfg } from '#src/game/features/world/WorldCfg';
import { mworldUtil } from '#src/game/features/world/WorldUtil';
import { POPUP_ZINDEX } from '#src/game/shell/alerts/PopupLogic';
import { AudioLogic } from '#src/game/shell/AudioLogic';
import { CompPanelUIBase, type PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { muiUtil } from '#src/game/shell/UIUtil';
import { openChest } from '#src/game/widgets/motion/openChest';
import { mspineUtil } from '#src/game/widgets/motion/SpineUtil';
import { boxItems, levelName, npcRow, worldText } from './npcViews';

/** A character's favour has reached a new level, which comes with a chest. */
@fClass('WorldNpcFavorUpModule')
export class WorldNpcFavorUpModule extends CompPanelUIBase<WorldNpcFavorUpGui, OpenData<'WorldNpcFavorUpModule'>> {
  override guiCls = WorldNpcFavorUpGui;
  override binderCls = WorldNpcFavorUpBinder;
  override defData: PanelOptions = { showChatBtn: false, bgAlpha: 0.96 };
  override soundId = SoundId.KNIGHT_LAYER_UP;
}

@fClass('WorldNpcFavorUpBinder')
class WorldNpcFavorUpBinder extends FViewBinder<WorldNpcFavorUpModule> {
  /**
   * Keeps further taps from starting the chest animation again; update clears it for the next
   * rise.
   */
  private isOpening = false;

  override addEvents(): void {
    this.guiComp.m_imgBoxIcon.onClick(this.onChest, this);
  }

  override update({ npcId, oFavLev, cFavLev }: OpenData<'WorldNpcFavorUpModule'>): void {
    const gui = this.guiComp;
    const { RoleId, IntimacyId, Des1, Des2 } = npcRow(npcId);
    // A level without a config row falls back to text id 0. If the text turns out empty, the list
    // below gets no row.
    const description = worldText(WorldCfg.getWorldIntimacyCfgByIntimacyLevel(IntimacyId, cFavLev)?.IntimacyDes ?? 0);
    this.isOpening = false;
    mworldUtil.updateSpine(false, RoleId, gui.m_role.m_aniNode, 'RoleHalfBody');
    gui.m_des1Label.text = Des1;
    gui.m_des2Label.text = Des2;
    gui.m_lblPreLevel.text = levelName(oFavLev);
    gui.m_lblAftLevel.text = levelName(cFavLev);
    gui.m_list.itemRenderer = (_i, row) => void (row.m_richContent.text = description);
    gui.m_list.numItems = description ? 1 : 0;
    gui.m_rise.play();
    mspineUtil.setSpine(BundleName.Travel, CHEST_SPINE, gui.m_ani, 'idle');
  }

  private onChest(): void {
    if (this.isOpening) return;
    this.isOpening = true;
    AudioLogic.instance.playById(SoundId.TRAVEL_CLICK4);
    // Hiding is left to the callback, so the chest finishes opening first. The reward must not be
    // shown here as well, because hiding already brings it up through onHide.
    openChest(this.module, this.guiComp.m_ani, () => this.module.hide());
  }

  /** Also where a lost line closes the screen before the chest is open. */
  override onHide(): void {
    muiUtil.showReward(boxItems(this.moduleData.giftId), undefined, { zindex: POPUP_ZINDEX.HEIGHT });
  }
}
