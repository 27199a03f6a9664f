/*
 * Shows the name and description of one title as columns of text. beforeShow() chooses the title,
 * takes its good or evil wording by isHonest and builds two texts. precodingCentent() cuts them
 * into columns, and updateContent() keeps these in pieces, then sizes and centres the list. The
 * renderer reads pieces by index, so the array has to be in place before the item count is set.
 */
import { fClass, FViewBinder, mstring } from '#src/framework';
import { type MoralItemGui, MoralTipUIGui } from '#src/gen/gui/Prop';
import { mcommonConst } from '#src/game/config/CommonConst';
import { PkgBundleName } from '#src/game/config/PkgBundleName';
import { FactionCfg } from '#src/game/features/profile/FactionCfg';
import { muser } from '#src/game/player/UserData';
import { CompPanelUIBase, type PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { mplayerUtil } from '#src/game/widgets/heroes/PlayerUtil';
import { mspriteUtil } from '#src/game/widgets/SpriteUtil';

/** The player's next title; at the highest, the present one. */
@fClass('MoralTipModule')
export class MoralTipModule extends CompPanelUIBase<MoralTipUIGui> {
  override guiCls = MoralTipUIGui;
  override binderCls = MoralTipBinder;
  override langKey = 'ROLE_TITLE' as const;
  override defData: PanelOptions = { emptyClose: true, showAnimType: mcommonConst.SHOW_ANIM_TYPE.SCALE };
}

@fClass('MoralTipBinder')
class MoralTipBinder extends FViewBinder<MoralTipModule> {
  /** Characters in a column. */
  private readonly rowOfWordsLens = 12;
  /**
   * Held in list order, so the column that is read last stands first.
   */
  private pieces: string[] = [];

  override initViews(): void {
    this.guiComp.m_contentList.itemRenderer = (i, row) => this.contentItemRenderer(i, row);
  }

  override beforeShow(): void {
    const { m_titleIcon, m_camp, m_bgIcon } = this.guiComp;
    const { attrInfo, isHonest } = muser.myData;
    // A player with title 3 sees entry 4 if there is one. Without such an entry next is undefined,
    // which selects both the present title and, further down, the top-rank wording.
    const next = FactionCfg.getRoleTitleCfg()?.[attrInfo.title + 1];
    const title = next ?? FactionCfg.getRoleTitlebyTitleLevel(attrInfo.title);
    if (!title) return;
    const [name, desc] = isHonest
      ? [title.TitleNameGood, title.TitleDesGood]
      : [title.TitleNameEvil, title.TitleDesEvil];
    mplayerUtil.setTitleByLevel(title.TitleLevel, m_titleIcon, attrInfo.moral);
    mspriteUtil.setSpriteFrameFromPkg(PkgBundleName.Prop, isHonest ? 'W_dd_title_zhen' : 'W_dd_title_xie', m_camp);
    mspriteUtil.setSpriteFrameFromPkg(PkgBundleName.Prop, isHonest ? 'W_dd_img_zhen' : 'W_dd_img_xie', m_bgIcon);
    const tip = mstring.replaceString(next ? this.mLang.MORAL_CHANGE_TIP : this.mLang.MORAL_TOP_TIP, name);
    this.updateContent(this.precodingCentent([tip, `●${desc}`]));
  }

  private contentItemRenderer(index: number, row: MoralItemGui): void {
    // The size tag is added only when a row is drawn. Added earlier, its characters would count
    // towards the column length and could be cut in two.
    row.m_content.text = this.pieces[index]!.replace('●', '<size=18>●</size>');
  }

  private updateContent(pieces: string[]): void {
    if (!pieces.length) return;
    const { m_contentList: list, m_centerNode } = this.guiComp;
    this.pieces = pieces;
    list.numItems = pieces.length;
    // The centring below uses list.width, so the list has to be fitted to its columns first.
    list.resizeToFit();
    list.x = m_centerNode.x + (m_centerNode.width - list.width) / 2;
  }

  /** Columns are read from the right, and the list runs from the left. */
  private precodingCentent(texts: readonly string[]): string[] {
    // The u flag counts whole code points, so a character made of two code units is not split. The
    // dot does not match a line break, so a break ends the column and is dropped.
    const column = new RegExp(`.{1,${this.rowOfWordsLens}}`, 'gu');
    // A tip of 14 characters and a description of 20 give columns of 12, 2, 12 and 8, which are
    // reversed to 8, 12, 2, 12. An empty text has no match and adds no column.
    return texts.flatMap(text => text.match(column) ?? []).reverse();
  }
}
