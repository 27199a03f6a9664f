/*
 * Searches for an opponent and passes the one found to the screen before the fight. Showing the
 * panel sends the request and starts two timers, one for the length of the search and one for
 * giving up. The answer and the end of the search may come in either order; both call `handOver`,
 * which acts once it has the two. A refused request or the timeout closes the panel without an
 * opponent.
 */
import { fClass, FViewBinder, mmodule, type OpenData } from '#src/framework';
import { BundleName } from '#src/game/config/BundleName';
import { ModuleName } from '#src/game/config/ModuleName';
import { GameProxy } from '#src/game/net/GameProxy';
import { PacketID } from '#src/game/net/PacketID';
import { mserverEvent } from '#src/game/net/ServerEvent';
import { CompPanelUIBase, type PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { mspineUtil } from '#src/game/widgets/motion/SpineUtil';
import { SwordMatchUIGui } from '#src/gen/gui/Sword';
import type { HuaShanSwordFightMatchSC } from '#src/gen/messages';
import { mswordConst } from '../SwordConst';
import { mswordEvent } from '../SwordEvent';
import { SwordLogic } from '../SwordLogic';
import { mswordProto } from '../SwordProto';

/** In seconds. */
const [SHORTEST_SEARCH, LONGEST_SEARCH, TIMEOUT] = [1, 4, 10];

/** Asks for an opponent, and shows the search for a while even if the answer is quick. */
@fClass('SwordMatchModule')
export class SwordMatchModule extends CompPanelUIBase<SwordMatchUIGui, OpenData<'SwordMatchModule'>> {
  override guiCls = SwordMatchUIGui;
  override binderCls = SwordMatchBinder;
  override depLogic = SwordLogic;
  override langKey = mswordConst.LANG_KEY;
  override defData: PanelOptions = { bgAlpha: 0.8 };
}

@fClass('SwordMatchBinder')
class SwordMatchBinder extends FViewBinder<SwordMatchModule> {
  private reply: HuaShanSwordFightMatchSC | null = null;
  private hasSearched = false;

  override addEvents(): void {
    this.listen(SwordLogic.instance, mswordEvent.SWORD_FIGHT_MATCH, reply => {
      this.reply = reply;
      this.handOver();
    });
    this.listen(GameProxy.instance, mserverEvent.REFUSED, id => {
      // Refusals of other requests pass through here too, and must not end the search.
      if (id === PacketID.WS_MSG_SWORD_FIGHT_MATCH) this.module.hide();
    });
  }

  override beforeShow(): void {
    const { module } = this;
    // Both are cleared before the request goes out, or the opponent of an earlier search could be
    // handed over.
    this.reply = null;
    this.hasSearched = false;
    mswordProto.toFightMatchReq();
    mspineUtil.setSpine(BundleName.Common, 'Ani/Sword/ui_hslj_pipei', this.guiComp.m_3dloaderAnim, 'play1', true);
    const endSearch = () => {
      this.hasSearched = true;
      this.handOver();
    };
    // Gives 1 second up to just under 4: a random 0.5 makes 1 + 3 * 0.5 = 2.5 seconds.
    module.timer.scheduleOnce(this, endSearch, SHORTEST_SEARCH + (LONGEST_SEARCH - SHORTEST_SEARCH) * Math.random());
    module.timer.scheduleOnce(this, () => module.hide(), TIMEOUT);
  }

  /**
   * With the search ending at 2.5 seconds, an answer after 0.3 seconds waits until 2.5, and one
   * after 6 seconds is passed on at 6.
   */
  private handOver(): void {
    if (!this.hasSearched || !this.reply) return;
    const { groupId } = this.moduleData;
    mmodule.showGuiModule(ModuleName.SwordPreVSModule, { groupId, fightMatchData: this.reply.matchInfo });
    this.module.hide();
  }
}
