/*
 * Sends a red packet in one of two ways. A packet the player was given has a fixed reward, and
 * only the number of shares is chosen. Otherwise the player pays ingots, picks one of up to three
 * amounts and may write a blessing. beforeShow() fills the panel for one way or the other, and
 * send() branches on the same `given`. The number of shares lives in the text input alone, and the
 * `shares` accessor reads it within the limits.
 */
import { clamp } from '#src/engine';
import { countDown, fClass, FViewBinder, mmodule, mstring, mtime, type OpenData } from '#src/framework';
import { ITEM_ID } from '#src/game/config/ItemId';
import type { ItemNum } from '#src/game/config/ItemNum';
import { ModuleName } from '#src/game/config/ModuleName';
import { muser } from '#src/game/player/UserData';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import { muiUtil } from '#src/game/shell/UIUtil';
import { mplayerUtil } from '#src/game/widgets/heroes/PlayerUtil';
import { mitemUtil } from '#src/game/widgets/items/ItemUtil';
import { yesNo } from '#src/game/widgets/yesNo';
import { JuntoHandPacketUIGui } from '#src/gen/gui/Junto';
import { UI_EVENT } from '#src/uikit';
import { JuntoCfg } from '../../JuntoCfg';
import type { RedPacket } from '../../JuntoConst';
import { JuntoLogic } from '../../JuntoLogic';
import { mjuntoProto } from '../../JuntoProto';
import { JuntoPanel } from '../juntoScreens';
import { drawOwner, packetSetting, autoSendTime } from './packetViews';
import { mbagUtil } from '#src/game/features/bag/BagUtil';

/** From this length on, typing a blessing warns. The text is not cut. */
const BLESSING_WARNING = 10;

/** Sends a red packet into the guild. */
@fClass('JuntoHandPacketModule')
export class JuntoHandPacketModule extends JuntoPanel<JuntoHandPacketUIGui, OpenData<'JuntoHandPacketModule'>> {
  override guiCls = JuntoHandPacketUIGui;
  override binderCls = JuntoHandPacketBinder;
}

@fClass('JuntoHandPacketBinder')
class JuntoHandPacketBinder extends FViewBinder<JuntoHandPacketModule> {
  private readonly least = Number(packetSetting('MinNum'));
  private readonly most = Number(packetSetting('MaxNum'));
  /** The amounts to choose from, or the one of a given packet. */
  private rewards: ItemNum[] = [];
  private chosen = 0;

  /** None where the player pays. */
  private get given(): RedPacket | undefined {
    return this.moduleData.isMyPacket ? undefined : this.moduleData.myRedPackets;
  }

  private get shares(): number {
    // Whatever the input holds, the result is a whole number within the limits. With limits of 5
    // and 50, '12.7' gives 12, 'abc' gives 5 (NaN becomes 0 and is raised) and '80' gives 50.
    return clamp(Math.trunc(Number(this.guiComp.m_mstext.text)) || 0, this.least, this.most);
  }
  private set shares(num: number) {
    this.guiComp.m_mstext.text = String(num);
  }

  override initViews(): void {
    this.guiComp.m_list.itemRenderer = (i, cell) => {
      mitemUtil.setItemInfo(cell, this.rewards[i]!.itemId, this.rewards[i]!.num);
      // The index is enough, since choose() looks up the reward when tapped.
      cell.setClick(() => this.choose(i)); // in place of the preview
    };
  }

  override addEvents(): void {
    const { m_add, m_cut, m_mstext, m_mstext2, m_LockBtn } = this.guiComp;
    m_add.onClick(() => {
      // `++` goes through both accessors: it reads the corrected number and writes the new one
      // into the input.
      if (this.shares < this.most) this.shares++;
      else mpopupUtil.toast(mstring.replaceString(this.mLang.HALL.MAXRED, this.most));
    });
    m_cut.onClick(() => {
      if (this.shares > this.least) this.shares--;
      else mpopupUtil.toast(mstring.replaceString(this.mLang.HALL.MINRED, this.least));
    });
    m_mstext.on(UI_EVENT.TEXT_CHANGED, () => this.correctShares());
    m_mstext2.on(UI_EVENT.TEXT_CHANGED, () => {
      if (m_mstext2.text.length >= BLESSING_WARNING) mpopupUtil.toast('超出字数上限');
    });
    m_LockBtn.onClick(this.send, this);
  }

  override update(): void {
    muiUtil.placeQuestion(this.guiComp.m_centerNode, this.guiComp.m_LockBtn);
  }

  override beforeShow(): void {
    const { guiComp: gui, given } = this;
    gui.m_isMyPacket.selectedPage = yesNo(!given);
    // A given packet has a single amount, so there is nothing to choose.
    gui.m_list.touchable = !given;
    this.shares = Number(packetSetting('DefaultNum'));
    if (given) {
      this.rewards = [{ itemId: given.reward, num: given.rewardNum }];
      drawOwner(gui, given);
      // The packet goes out by itself when this time is up, so the panel closes then.
      countDown(gui.m_time, autoSendTime(given), `${mtime.ZHM}后自动发送`, () => this.module.hide());
    } else {
      // The amounts depend on the player's `_richLv`. Without a row for it the list is empty.
      const row = JuntoCfg.getRedPacketQuotaCfg(JuntoLogic.instance.redPackets._richLv);
      this.rewards = (row ? [row.Quota1, row.Quota2, row.Quota3] : []).map(num => ({ itemId: ITEM_ID.INGOT, num }));
      mplayerUtil.setCircleHeadbyPersonal(gui.m_head);
      gui.m_name.text = muser.myData.attrInfo.playerName;
      gui.m_mstext2.text = '';
      // The default blessing is only a prompt, so the player needn't delete it before typing.
      // send() falls back on it.
      gui.m_mstext2.prompt = packetSetting('Blessing');
    }
    gui.m_list.numItems = this.rewards.length;
    // After numItems, because choose() needs the first cell to exist.
    this.choose(0);
  }

  private choose(index: number): void {
    const { m_list, m_xuanze, m_num } = this.guiComp;
    const cell = m_list.getChildAt(index);
    if (!cell) return;
    this.chosen = this.rewards[index]!.num;
    m_num.text = String(this.chosen);
    // Centres the marker on the cell. With the list at 100, the cell at 120 and 80 wide, and a
    // marker 100 wide, x is 100 + 120 + (80 - 100) / 2 = 210.
    m_xuanze.x = m_list.x + cell.x + (cell.width - m_xuanze.width) / 2;
  }

  private correctShares(): void {
    const typed = Number(this.guiComp.m_mstext.text);
    // A fraction within the limits is cut without a toast. Text that is no number fails both
    // comparisons, and so ends at the least number with the toast for too few.
    if (typed >= this.least && typed <= this.most) return void (this.shares = Math.trunc(typed));
    this.shares = typed > this.most ? this.most : this.least;
    mpopupUtil.toast(typed > this.most ? '超出最大发放数量' : '低于最小发放数量');
  }

  private send(): void {
    // Both are read once, before the panel hides; `shares` is already within the limits.
    const { given, shares } = this;
    if (given) {
      mjuntoProto.toPostPacketReq(given.redId, shares);
      // The player may draw from the packet too, so the panel for drawing opens right after the
      // sending.
      if (JuntoLogic.instance.redPackets.mayDraw)
        mmodule.showGuiModule(ModuleName.JuntoGrabRedModule, { RedInfo: given, redId: given.redId });
    } else {
      const { text, prompt } = this.guiComp.m_mstext2;
      // The values are gathered now, because the callback may run when this panel is gone.
      const packet = { quota: this.chosen, num: shares, desc: text || prompt };
      mbagUtil.costOrConvert({
        itemArray: [{ itemId: ITEM_ID.INGOT, num: packet.quota }],
        isAgreed: true,
        // The request is sent from the callback, once the ingots are there to be paid.
        succCb: () => mjuntoProto.toDrivingPacketReq(packet),
      });
    }
    this.module.hide();
  }
}
