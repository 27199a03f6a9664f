/*
 * Lists the possible rewards of one draw type with their chances, under a line that tells after
 * how many draws a quality is certain. The binder's update filters the config rows into rows and
 * then sets the item count, and the virtual list draws entries by index from there.
 */
import { fClass, FViewBinder, mstring, type OpenData } from '#src/framework';
import { mcommonConst } from '#src/game/config/CommonConst';
import type { Row } from '#src/game/config/GameCfg';
import { ItemCfg } from '#src/game/features/bag/ItemCfg';
import { mitemUtil } from '#src/game/widgets/items/ItemUtil';
import { yesNo } from '#src/game/widgets/yesNo';
import { type DrawHelperItemGui, TreasureDrawHelperUIGui } from '#src/gen/gui/TreasureEquip';
import { TreasureEquipCfg } from '../../TreasureEquipCfg';
import { TreasurePanelBase } from '../TreasurePanelBase';

const MOST_SHOWN = 999;

/** What a draw for equipment or jade can give, with the chances. */
@fClass('TreasureDrawHelperModule')
export class TreasureDrawHelperModule extends TreasurePanelBase<
  TreasureDrawHelperUIGui,
  OpenData<'TreasureDrawHelperModule'>
> {
  override guiCls = TreasureDrawHelperUIGui;
  override binderCls = TreasureDrawHelperBinder;
}

@fClass('TreasureDrawHelperBinder')
class TreasureDrawHelperBinder extends FViewBinder<TreasureDrawHelperModule> {
  /**
   * The entries on show. The list's item count has to match its length, as drawEntry reads by
   * index without a check.
   */
  private rows: Row<'treasure_draw_show'>[] = [];

  override initViews(): void {
    const { m_mlist } = this.guiComp;
    m_mlist.itemRenderer = (i, entry) => this.drawEntry(entry, i);
    m_mlist.setVirtual();
  }

  override update({ drawType }: OpenData<'TreasureDrawHelperModule'>): void {
    const { m_mlist, m_tipLabel } = this.guiComp;
    m_tipLabel.text = TreasureEquipCfg.getSureDraws(drawType)
      .map(row => mstring.replaceString(this.mLang.DRAW.SURE, row.DrawNum, mcommonConst.QULITY_NAME[row.Quality]))
      .join('，');
    // Rows with a negative ShowID or without a reward are left out, and a draw type without a
    // table gives an empty list.
    this.rows = TreasureEquipCfg.getDrawShow(drawType)?.filter(row => row.ShowID >= 0 && row.Reward.length) ?? [];
    m_mlist.reset();
    m_mlist.numItems = this.rows.length;
  }

  private drawEntry(entry: DrawHelperItemGui, index: number): void {
    const { Reward, probability } = this.rows[index]!;
    const [itemId = 0, num = 0] = Reward;
    // Large amounts are shortened: 1500 reads 999+, while 999 is still written out.
    mitemUtil.setItemInfo(entry.m_CompBtn, itemId, num > MOST_SHOWN ? `${MOST_SHOWN}+` : num, false, num === 1);
    // The background behind the number is switched by whether the amount differs from 1.
    entry.m_CompBtn.m_numBgState.selectedPage = yesNo(num !== 1);
    entry.m_nameLabel.text = ItemCfg.getItemCfgById(itemId)?.ItemName ?? '';
    // The config holds hundredths of a percent, so 125 reads 1.25%.
    entry.m_numLabel.text = `${(probability / 100).toFixed(2)}%`;
  }
}
