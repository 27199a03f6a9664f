/*
 * Lets the player pick hero signs, grouped by rank, up to the number that a breakthrough needs.
 * update builds the ranks from the bag, less the signs that the cost already takes by name, and
 * redraw sets the title and the list. Taps end in change, which edits the dictionary in moduleData
 * in place and redraws. The sure button hands that same dictionary to the caller's callback and
 * then hides the panel.
 */
import { fClass, FViewBinder, mlang, mstring, type OpenData } from '#src/framework';
import type { ItemNum } from '#src/game/config/ItemNum';
import { BagLogic } from '#src/game/features/bag/BagLogic';
import { CompPanelUIBase, type PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import { mitemUtil } from '#src/game/widgets/items/ItemUtil';
import { yesNo } from '#src/game/widgets/yesNo';
import {
  type KnightUpLayerPropItemGui,
  type KnightUpLayerSelectHeroItemGui,
  KnightUpLayerSelectHeroUIGui,
} from '#src/gen/gui/Knight';
import { mknightConst } from '../../KnightConst';

const { ZHANG_MEN, ZHANG_LAO, QUNHAO_HUANG, QUNHAO_ZI } = mknightConst.KNIGHT_POSITION;
/** Ranks whose signs are chosen only after a question. */
const PRECIOUS: readonly number[] = [ZHANG_MEN, ZHANG_LAO, QUNHAO_HUANG];
/**
 * drawRank works out the height of a rank from these, so they have to fit the layout of the sign
 * list.
 */
const GRID = { COLUMNS: 4, LINE_HEIGHT: 121 };

/** The signs of one rank, each with the count that the step leaves free. */
interface Rank {
  position: number;
  signs: ItemNum[];
}

/** Choosing the signs that pay for a breakthrough. Only its button hands the choice back. */
@fClass('KnightUpLayerSelectHeroModule')
export class KnightUpLayerSelectHeroModule extends CompPanelUIBase<
  KnightUpLayerSelectHeroUIGui,
  OpenData<'KnightUpLayerSelectHeroModule'>
> {
  override guiCls = KnightUpLayerSelectHeroUIGui;
  override binderCls = KnightUpLayerSelectHeroBinder;
  override langKey = 'KNIGHT' as const;
  override defData: PanelOptions = { emptyClose: true };
}

@fClass('KnightUpLayerSelectHeroBinder')
class KnightUpLayerSelectHeroBinder extends FViewBinder<KnightUpLayerSelectHeroModule> {
  private ranks: Rank[] = [];

  /**
   * Added up from the dictionary on each read, so there is no second count to keep in step with
   * change.
   */
  private get total(): number {
    return Object.values(this.moduleData.selectHeroSignDic).reduce((sum, count) => sum + count, 0);
  }

  override initViews(): void {
    const { m_listItem, m_sureBtn } = this.guiComp;
    m_listItem.itemRenderer = (i, row) => this.drawRank(row, this.ranks[i]!);
    m_listItem.setVirtual();
    m_sureBtn.onClick(() => {
      this.moduleData.selectCallback(this.moduleData.selectHeroSignDic);
      this.module.hide();
    });
  }

  override updateLang(): void {
    this.guiComp.m_sureBtn.title = mlang.text('ALERT').YES;
    this.guiComp.m_emptyTip.m_rich.text = this.mLang.NO_HERO_SIGN;
  }

  override update({ knightCampArray, cullHeroSignDic }: OpenData<'KnightUpLayerSelectHeroModule'>): void {
    const { m_listItem, m_isEmpty } = this.guiComp;
    this.ranks = BagLogic.instance.getHeroSignItemPosArrayByCamp(knightCampArray).flatMap(({ position, itemArray }) => {
      // Named costs come off first: 14 held and 10 named leave 4, while 10 held and 10 named leave
      // 0. A sign with nothing free is filtered out, and a rank without any sign left gets no row.
      const free = itemArray.map(({ itemId, num }) => ({ itemId, num: num - (cullHeroSignDic[itemId] ?? 0) }));
      const signs = free.filter(({ num }) => num > 0);
      return signs.length ? { position, signs } : [];
    });
    m_isEmpty.selectedPage = yesNo(!this.ranks.length);
    m_listItem.reset();
    this.redraw();
  }

  private redraw(): void {
    const { total } = this;
    const { needNum } = this.moduleData;
    // Reaching the number exactly is enough for green. The colour is just a hint, as the sure
    // button also hands back a smaller choice.
    const color = total >= needNum ? '#336d45' : '#ff0000';
    this.guiComp.m_richTit.text = mstring.replaceString(this.mLang.SELECT_HERO_SIGN_NUM, color, total, needNum);
    this.guiComp.m_listItem.numItems = this.ranks.length;
  }

  private drawRank(row: KnightUpLayerSelectHeroItemGui, { position, signs }: Rank): void {
    const { m_lblPosition, m_listHero } = row;
    // The two QUNHAO ranks share one label. The real position still goes to drawSign, so QUNHAO_ZI
    // is added without the question that QUNHAO_HUANG brings.
    m_lblPosition.text = this.mLang.POSITION[(position === QUNHAO_ZI ? QUNHAO_HUANG : position) as 1];
    m_listHero.itemRenderer = (i, cell) => this.drawSign(cell, signs[i]!, position);
    m_listHero.scrollPane.touchEffect = false;
    // The inner list doesn't scroll by touch, so it must be tall enough for all its signs. Five
    // signs need ceil(5 / 4) = 2 lines, which makes 2 * 121 = 242. The row then takes its own
    // height from the list.
    m_listHero.height = Math.ceil(signs.length / GRID.COLUMNS) * GRID.LINE_HEIGHT;
    m_listHero.numItems = signs.length;
    row.height = m_listHero.y + m_listHero.height;
  }

  private drawSign({ m_btnItem, m_btnReduce }: KnightUpLayerPropItemGui, sign: ItemNum, position: number): void {
    const chosen = this.moduleData.selectHeroSignDic[sign.itemId] ?? 0;
    m_btnItem.closeItemPreview();
    // An untouched sign shows the free count alone, such as 5. Once two are chosen it shows 2/5.
    const count = chosen ? `${chosen}/${sign.num}` : sign.num;
    mitemUtil.setItemInfo(m_btnItem, sign.itemId, count, false, false, undefined, undefined, 'middle');
    m_btnItem.setClick(() => this.onClickSign(sign, position));
    m_btnReduce.visible = chosen > 0;
    m_btnReduce.setClick(() => this.change(sign, -1));
  }

  private onClickSign(sign: ItemNum, position: number): void {
    const add = () => this.change(sign, 1);
    // The question comes with every single sign that is added from such a rank. Taking one away
    // goes straight to change and asks nothing.
    if (!PRECIOUS.includes(position)) return add();
    const { SURE_SET, NO } = mlang.text('ALERT');
    mpopupUtil.alert({ msg: this.mLang.ROLE_COST_TIP, yes: SURE_SET, no: NO, yesFunc: add });
  }

  private change({ itemId, num }: ItemNum, by: 1 | -1): void {
    const { selectHeroSignDic: selection, needNum } = this.moduleData;
    // The limit is checked before anything is written. With 10 needed and 10 chosen, one more
    // would make 11 and ends in the toast, while one less makes 9 and goes through.
    if (this.total + by > needNum) return mpopupUtil.toast(this.mLang.SELECT_HERO_SIGN_ENOUGH);
    // The count stays between 0 and what is free: with 3 of 3 chosen, another tap writes 3 again.
    // A sign taken back to nothing keeps its key with the value 0, which readers of the dictionary
    // have to expect.
    selection[itemId] = Math.min(Math.max((selection[itemId] ?? 0) + by, 0), num);
    this.redraw();
  }
}
