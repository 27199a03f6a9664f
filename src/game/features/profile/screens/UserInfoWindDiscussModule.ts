/*
 * Lists the reputation tiers from the configuration and highlights the one whose title matches the
 * player's epithet. Each update fills the list anew and scrolls it to just before that tier.
 */
import { Color } from '#src/engine';
import { fClass, FViewBinder } from '#src/framework';
import type { Row } from '#src/game/config/GameCfg';
import { RoleCfg } from '#src/game/features/knight/RoleCfg';
import { CompPanelUIBase, type PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { yesNo } from '#src/game/widgets/yesNo';
import { UserInfoWindDiscussUIGui, type WindItemGui } from '#src/gen/gui/Lobby';
import { FactionCfg } from '../FactionCfg';
import { UserInfoLogic } from '../UserInfoLogic';

/**
 * Text styles for the player's own tier and for the others. List rows can be reused, so drawTier
 * sets every one of these properties for both cases.
 */
const CURRENT = { title: new Color(255, 183, 105), gain: new Color(58, 120, 77), outline: 2 };
const OTHER = { title: Color.BLACK, gain: new Color(118, 118, 118), outline: 0 };

/** The reputation tiers, with the player's own marked. */
@fClass('UserInfoWindDiscussModule')
export class UserInfoWindDiscussModule extends CompPanelUIBase<UserInfoWindDiscussUIGui> {
  override guiCls = UserInfoWindDiscussUIGui;
  override binderCls = UserInfoWindDiscussBinder;
  override defData: PanelOptions = { showBack: true };
}

@fClass('UserInfoWindDiscussBinder')
class UserInfoWindDiscussBinder extends FViewBinder<UserInfoWindDiscussModule> {
  override update(): void {
    const { m_list } = this.guiComp;
    const tiers = FactionCfg.getJustvalGainList();
    const epithet = UserInfoLogic.instance.getUserJustvalGain();
    // Matched by title, so titles must be unique. With no match this is -1: no row is marked and
    // the list starts at the top.
    const current = tiers.findIndex(tier => tier.Title === epithet);
    // The renderer is set before the item count, so that the rows are drawn with the present
    // tiers.
    m_list.itemRenderer = (i, row) => this.drawTier(row, tiers[i]!, i === current);
    m_list.numItems = tiers.length;
    // Leaves one tier visible above the current one: index 4 scrolls to 3, while 0 and -1 both
    // scroll to 0.
    m_list.scrollToView(Math.max(current - 1, 0), false, true);
  }

  private drawTier(row: WindItemGui, tier: Row<'justval_gain'>, isCurrent: boolean): void {
    const style = isCurrent ? CURRENT : OTHER;
    // Gains are written as id_value pairs separated by commas, and the row has room for the first
    // two.
    const gains = tier.GainProperty.split(',');
    row.m_isCurrent.selectedPage = yesNo(isCurrent);
    row.m_title.text = tier.Title;
    row.m_title.color = style.title;
    row.m_title.setOutline(Color.BLACK, style.outline);
    row.m_content.text = tier.Text;
    // Shows the bound nearer to zero for tiers on one side of it: 100 to 199 shows 100, and -199
    // to -100 shows -100.
    row.m_moral.text = `道德值：${tier.JusticeValMin >= 0 ? tier.JusticeValMin : tier.JusticeValMax}`;
    [row.m_attr1, row.m_attr2].forEach((field, i) => {
      // A missing second pair gives no id, and its field is cleared rather than left with the text
      // of an earlier row.
      const [id, value] = gains[i]?.split('_') ?? [];
      field.text = id ? `${RoleCfg.getRoleFightPower(id)?.PropertyName}+${value}` : '';
      field.color = style.gain;
    });
  }
}
