/*
 * Shows the held title beside the next one, with the moral, fighting power and item that the
 * promotion takes, and starts the promotion. The requirements stand in the row of the held title,
 * not in that of the next. updateUI draws them and promote checks them again from the current user
 * data, so the button does not rely on what was last drawn.
 */
import { Color } from '#src/engine';
import { mmodule } from '#src/framework';
import type { Row } from '#src/game/config/GameCfg';
import { ITEM_ID } from '#src/game/config/ItemId';
import { ModuleName } from '#src/game/config/ModuleName';
import { BagItemLogic } from '#src/game/features/bag/BagItemLogic';
import { BagLogic } from '#src/game/features/bag/BagLogic';
import { mbagUtil } from '#src/game/features/bag/BagUtil';
import { muser } from '#src/game/player/UserData';
import { mplayerUtil } from '#src/game/widgets/heroes/PlayerUtil';
import { mitemUtil } from '#src/game/widgets/items/ItemUtil';
import { yesNo } from '#src/game/widgets/yesNo';
import type { CompRoleTitleInfoGui } from '#src/gen/gui/Lobby';
import type { UiText } from '#src/uikit';
import { FactionCfg } from '../../FactionCfg';
import { prestigeColor } from '../../prestigeColor';
import { UserInfoLogic } from '../../UserInfoLogic';
import { muserInfoProto } from '../../UserInfoProto';
import { writeBonuses } from './bonuses';

const UNMET = Color.hex('#ab3232');

/**
 * Read anew at each call, so it follows a promotion. It relies on a row for each level a player
 * can have, 0 included.
 */
const heldTitle = () => FactionCfg.getRoleTitlebyTitleLevel(muser.myData.attrInfo.title)!;
const neededMoral = (row: Row<'title_config'>) => (muser.myData.isEvil ? row.JusticeValEvil : row.JusticeValGood);
/**
 * Signs are ignored, as moral may be negative: -500 meets a need of 300 or of -300, while -200
 * meets neither.
 */
const isMet = (have: number, need: number) => Math.abs(have) >= Math.abs(need);

function writeCondition(field: UiText, caption: string, have: number, need: number): void {
  field.text = `${caption}${have}/${need}`;
  field.color = isMet(have, need) ? prestigeColor('GREEN') : UNMET;
}

/** The title page of the profile. */
export class RoleTitleModel {
  constructor(private readonly gui: CompRoleTitleInfoGui) {}

  init(): void {
    const { m_whyBtn, m_levelUpBtn, m_itemIcon } = this.gui;
    m_whyBtn.onClick(() => mmodule.showGuiModule(ModuleName.RoleTitlePreviewModule));
    m_levelUpBtn.onClick(this.promote, this);
    // The item is looked up at the tap, not when init runs, so it is the cost of the title held by
    // then.
    m_itemIcon.onClick(() =>
      mmodule.showGuiModule(ModuleName.PropItemPreviewModule, { itemId: heldTitle().UpgradeCost[0]! }),
    );
  }

  updateUI(): void {
    const { gui } = this;
    const { moral, fight } = muser.myData.attrInfo;
    const held = heldTitle();
    // At the highest title there is no further row and next becomes held itself. The identity test
    // below relies on this to tell the maximum.
    const next = FactionCfg.getRoleTitleCfg()?.[held.TitleLevel + 1] ?? held;
    this.updateRed();
    mplayerUtil.setTitleByLevel(held.TitleLevel, gui.m_nowTitle, moral);
    mplayerUtil.setTitleByLevel(next.TitleLevel, gui.m_nextTitle, moral);
    gui.m_hasTitle.selectedPage = yesNo(held.TitleLevel);
    gui.m_addFight.text = `战力值 +${held.PowerAdd}`;
    gui.m_nextAddFight.text = `战力值 +${next.PowerAdd}`;
    writeBonuses(held, gui.m_addPro_1, gui.m_addPro_2);
    writeBonuses(next, gui.m_nextAddPro_1, gui.m_nextAddPro_2);

    gui.m_isMaxLevel.selectedPage = yesNo(next === held);
    // At the maximum there is nothing left to require, so the condition fields are not written.
    if (next === held) return;
    writeCondition(gui.m_needDaode, '所需道德值: ', moral, neededMoral(held));
    writeCondition(gui.m_needFight, '所需战力值: ', fight, held.Power);
    // An empty cost gives no itemId; the page for a free promotion is chosen and the item fields
    // are left alone.
    const [itemId, count = 0] = held.UpgradeCost;
    gui.m_isNoConsume.selectedIndex = itemId ? 0 : 1;
    if (!itemId) return;
    writeCondition(gui.m_needItemNum, '', BagLogic.instance.getPayableNum(itemId), count);
    mitemUtil.setItemIcon(itemId, gui.m_itemIcon);
  }

  /**
   * The default is worked out at each call without an argument; a caller that knows the state
   * passes it instead.
   */
  updateRed(isRed = UserInfoLogic.instance.updateTitleRedStatu()): void {
    this.gui.m_levelUpBtn.setRed(isRed);
  }

  /** Shows where to get what is lacking. Ingots are converted last, when nothing else is. */
  private promote(): void {
    const held = heldTitle();
    const { moral, fight } = muser.myData.attrInfo;
    const [itemId, num = 0] = held.UpgradeCost;
    const isWorthy = isMet(moral, neededMoral(held));
    // Too little moral opens the panel with its sources, too little fighting power opens none. In
    // both cases the request goes out without any goods being looked at.
    if (!isWorthy) BagItemLogic.instance.showSourcePanel(ITEM_ID.MORAL);
    // The server says what is missing.
    if (!isWorthy || !isMet(fight, held.Power)) return muserInfoProto.toRoleTitleLevelUpReq();
    // A title without a cost passes an empty array. The request is handed over as the success
    // callback, so it waits for the goods to be settled.
    mbagUtil.costOrConvert({
      itemArray: itemId ? [{ itemId, num }] : [],
      succCb: muserInfoProto.toRoleTitleLevelUpReq,
      failCb: () => void BagItemLogic.instance.showSourcePanel(itemId!),
    });
  }
}
