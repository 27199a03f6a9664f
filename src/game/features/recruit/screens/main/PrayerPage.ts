import { type FViewModule, type JTimer, mmodule } from '#src/framework';
import { BundleName } from '#src/game/config/BundleName';
import type { ItemNum } from '#src/game/config/ItemNum';
import { ModuleName } from '#src/game/config/ModuleName';
import { SoundId } from '#src/game/config/SoundConst';
import { AudioLogic } from '#src/game/shell/AudioLogic';
import { muiUtil } from '#src/game/shell/UIUtil';
import { mitemUtil } from '#src/game/widgets/items/ItemUtil';
import { mspineUtil } from '#src/game/widgets/motion/SpineUtil';
import type { RecruitPropGui } from '#src/gen/gui/Recruit';
import type { SummonRole, SummonSpecialSC } from '#src/gen/messages';
import { RecruitCfg } from '../../RecruitCfg';
import { mrecruitConst } from '../../RecruitConst';
import { RecruitLogic } from '../../RecruitLogic';

const PREVIEW_ROWS = 0;
const TARGET_SCALE = 0.63;
const REVEAL_INTERVAL = 0.2;

/** The prayer pool's page: the target among the possible rewards, and the showing of a prayer's result. */
export class PrayerPage {
  /** Replies that wait for the animation. */
  private waiting: SummonSpecialSC[] = [];
  /** What is still to be shown of the prayers before. */
  private heroes: SummonRole[] = [];
  private items: ItemNum[] = [];
  private next: JTimer | null = null;

  /** `onResult` runs at the moment a result is shown. */
  constructor(
    private readonly view: RecruitPropGui,
    private readonly screen: Pick<FViewModule, 'isActive'>,
    private readonly onResult: () => void,
  ) {}

  /** The result of a prayer is still to come. */
  get isPlaying(): boolean {
    return this.waiting.length > 0;
  }
  /** Some of the heroes who came are still to be seen. */
  get isRevealing(): boolean {
    return this.heroes.length > 0;
  }

  loadAnimation(): void {
    const holder = this.view.m_3dAnim;
    if (!holder.figure) mspineUtil.setSpine(BundleName.Recruit, 'qifu', holder, null, false);
    holder.visible = false;
  }

  updatePropRecruit(): void {
    const rows = RecruitCfg.getPrayerRewards(PREVIEW_ROWS) ?? [];
    rows.slice(0, mrecruitConst.RECRUIT_CARD_MAX).forEach(({ Reward: [itemId = 0, num] }, i) => {
      mitemUtil.setItemInfo(this.view[`m_item${i}` as 'm_item0'], itemId, num);
    });
    this.updateJhlIcon();
  }

  updateJhlIcon(): void {
    const { m_bigItem, m_addIcon, m_3dIconAnim } = this.view;
    const logic = RecruitLogic.instance;
    const hasTarget = logic.isJhltCamp();
    const halo = hasTarget ? 'jianghuling_zhuanquan' : 'jianghuling_guangquan';
    m_bigItem.visible = hasTarget;
    m_addIcon.visible = m_addIcon.m_addIcon.visible = !hasTarget;
    mspineUtil.setSpine(BundleName.Common, `Ani/QFAnim/${halo}_fx`, m_3dIconAnim, halo);
    if (hasTarget) logic.updateSpine(this.screen, logic.jhlRoleId, m_bigItem.m_3dIcon, 'QifuBody', TARGET_SCALE);
  }

  /** Shows the result at the animation's climax, or at once where the animation can't play. */
  play(reply: SummonSpecialSC): void {
    const holder = this.view.m_3dAnim;
    this.waiting.push(reply);
    if (!holder.figure || !this.view.visible) return this.finish();
    holder.visible = true;
    holder.content.onEvent = name => void (name === 'chuxian' && this.showWaiting());
    holder.content.onComplete = () => void (holder.visible = false);
    holder.content.play('animation');
    AudioLogic.instance.playById(SoundId.KNIGHT_RECRUIT);
  }

  /** Cuts the animation short, so that a player who leaves the page still sees what was paid for. */
  finish(): void {
    this.view.m_3dAnim.visible = false;
    this.showWaiting();
  }

  private showWaiting(): void {
    const replies = this.waiting.splice(0);
    if (!replies.length) return;
    this.onResult();
    this.heroes.push(...replies.flatMap(reply => reply.roleList));
    this.items.push(...replies.flatMap(reply => reply.items));
    this.reveal();
  }

  /** After a lost line, which ends the reveals: all that is still to come, in one list. */
  settle(): void {
    this.next?.stop();
    muiUtil.showReward([...RecruitLogic.instance.getNewHeroItems(this.heroes.splice(0)), ...this.items.splice(0)]);
  }

  /** One hero after another, then all goods. A card that is open is looked at first. */
  private reveal(): void {
    const isCardOpen = () => mmodule.getManager().getModule(ModuleName.RecruitRoleModule)?.isClosed === false;
    this.next?.stop();
    if (!this.heroes.length && !isCardOpen())
      return muiUtil.showReward(this.items.splice(0), undefined, { isNotShowRole: 1, isSort: true });
    this.next = RecruitLogic.instance.timer.timeOut(this, REVEAL_INTERVAL, () => {
      const hero = isCardOpen() ? undefined : this.heroes.shift();
      if (!hero) return this.reveal();
      const { roleId, isNew } = hero;
      mmodule.showGuiModule(ModuleName.RecruitRoleModule, { roleId, isNew, closeCallback: () => this.reveal() });
      this.reveal(); // a card that is swept away calls nobody
    });
  }
}
