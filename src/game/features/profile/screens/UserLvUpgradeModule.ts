/*
 * Shows the level-up celebration: the old and new level, the emblem and the gift for the levels
 * gained. The gift starts invisible, and a hook in the main animation reveals it, pausing that
 * animation until the gift has landed. Hiding the panel resets the faded parts and brings the
 * remembered level and the bag's red points up to date.
 */
import { fClass, FViewBinder, type OpenData } from '#src/framework';
import { PkgBundleName } from '#src/game/config/PkgBundleName';
import { SoundId } from '#src/game/config/SoundConst';
import { BagLogic } from '#src/game/features/bag/BagLogic';
import { muser } from '#src/game/player/UserData';
import { CompPanelUIBase, type PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { mitemUtil } from '#src/game/widgets/items/ItemUtil';
import { mlistEffectUtil } from '#src/game/widgets/lists/ListEffectUtil';
import { playHeading } from '#src/game/widgets/motion/playHeading';
import { mspriteUtil } from '#src/game/widgets/SpriteUtil';
import { UserLvUpgradeUIGui } from '#src/gen/gui/Lobby';
import { FactionCfg } from '../FactionCfg';
import { UserInfoLogic } from '../UserInfoLogic';

/**
 * Passed to the scaling effect as its duration; the main animation waits that long for the gift.
 */
const GIFT_LANDING_SECONDS = 0.05;

/** Celebrates new prestige levels. The server has already given the gifts that it shows. */
@fClass('UserLvUpgradeModule')
export class UserLvUpgradeModule extends CompPanelUIBase<UserLvUpgradeUIGui, OpenData<'UserLvUpgradeModule'>> {
  override guiCls = UserLvUpgradeUIGui;
  override binderCls = UserLvUpgradeBinder;
  override soundId = SoundId.PUB_SUCC;
  override defData: PanelOptions = { emptyClose: true, bgAlpha: 0.94 };
}

@fClass('UserLvUpgradeBinder')
class UserLvUpgradeBinder extends FViewBinder<UserLvUpgradeModule> {
  override initViews(): void {
    const { m_anim, m_giftItem } = this.guiComp;
    // Set once with the view, as the hook serves every later play of the animation.
    m_anim.setHook('itemPlay', () => {
      m_giftItem.alpha = 1;
      m_anim.paused = true;
      // The callback resumes the animation. Without it, the animation would stay paused at the
      // hook.
      mlistEffectUtil.scaleItemSmall(this, m_giftItem, GIFT_LANDING_SECONDS, () => (m_anim.paused = false));
    });
  }

  override update({ from }: OpenData<'UserLvUpgradeModule'>): void {
    const gui = this.guiComp;
    const logic = UserInfoLogic.instance;
    const { level } = muser.myData.attrInfo;
    // Without a starting level, or with 0, a gain of one level is assumed.
    const before = from || level - 1;
    const [itemId = '', count] = logic.getUserUpgradeReward();
    const row = FactionCfg.getFactionCfg(level);
    // A level without a configuration row keeps the emblem that was there before.
    if (row) mspriteUtil.setSpriteFrameFromPkg(PkgBundleName.Lobby, logic.getTitleUrl(row)[0], gui.m_emblem);
    gui.m_pristigeLeft.text = `${before}级`;
    gui.m_pristigeRight.text = `${level}级`;
    // The reward is multiplied by the levels gained: from 10 to 12 with a count of 5 shows 10.
    mitemUtil.setItemInfo(gui.m_giftItem, itemId, Number(count) * (level - before));
    // Hidden before play starts; the hook makes it visible at its moment in the animation, also
    // when the panel is updated again.
    gui.m_giftItem.alpha = 0;
    gui.m_anim.play();
    playHeading(gui.m_aniNode, gui.m_titleIcon);
  }

  override onHide(): void {
    const { m_list, m_previewList, m_tips } = this.guiComp;
    // Cleared on hiding, so these parts do not show at full strength when the panel is next
    // opened.
    m_list.alpha = m_previewList.alpha = m_tips.alpha = 0;
    muser.myData.updateOldLevel(); // the bar of the next idle income starts from here
    // Some items can be used only from a certain level on.
    BagLogic.instance.checkRed();
  }
}
