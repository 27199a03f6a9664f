/*
 * Queues lists of reward heroes and opens one card after another, each list ending with its own
 * callback. show() filters the rewards and starts a single timer; each tick of next() opens a card
 * if none is up, and finishList() retires the front list and stops the timer when nothing waits.
 */
import { type FSingleBase, type JTimer, mmodule } from '#src/framework';
import { ITEM_TYPE } from '#src/game/config/ItemId';
import { ModuleName } from '#src/game/config/ModuleName';
import { ItemCfg } from '#src/game/features/bag/ItemCfg';
import { KnightDetailLogic } from '#src/game/features/knight/KnightDetailLogic';
import { RoleCfg } from '#src/game/features/knight/RoleCfg';

const CARD = ModuleName.RecruitRoleModule;
const POLL_SECONDS = 0.2;

/** Shows the cards of heroes who came as rewards. Lists that arrive meanwhile wait for their turn. */
export class HeroReveal {
  private readonly waiting: { roleIds: number[]; done: () => void }[] = [];
  private poll: JTimer | null = null;

  constructor(private readonly owner: FSingleBase) {}

  show(rewards: readonly { itemId: number }[], done: () => void): void {
    const roleIds = rewards.flatMap(({ itemId }) => {
      const item = ItemCfg.getItemCfgById(itemId);
      return item?.ItemType === ITEM_TYPE.ITEM_ROLE && RoleCfg.getRole(item.Param1)?.ShowMark === 1 ? item.Param1 : [];
    });
    if (!roleIds.length) return done();
    this.waiting.push({ roleIds, done });
    // Polled, because a card that is swept away with other screens runs no close callback.
    this.poll ??= this.owner.timer.schedule(this, POLL_SECONDS, () => this.next());
  }

  private next(): void {
    if (mmodule.isModuleShow(CARD) || mmodule.isModuleOpenIng(CARD)) return;
    // Ids leave the list as their cards open, so an empty front list means that its last card has
    // gone.
    const roleId = this.waiting[0]?.roleIds.shift();
    if (roleId === undefined) return this.finishList();
    const isNew = KnightDetailLogic.instance.RoleShows.find(show => show.roleId === roleId)?.isNew;
    const closeCallback = () => this.finishList();
    mmodule.showGuiModule(CARD, { roleId, isNew, showBack: false, emptyClose: true, closeCallback });
  }

  private finishList(): void {
    // Taken off the queue before done() runs, so a done() that calls show() again finds its own
    // list in line and the timer still set.
    if (this.waiting[0]?.roleIds.length === 0) this.waiting.shift()!.done();
    if (this.waiting.length) return;
    this.poll?.stop();
    this.poll = null;
  }
}
