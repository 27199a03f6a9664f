/*
 * Lets the player pick a jade for one slot of a hero, from the bag or from another hero. The draw
 * method rebuilds everything from the open data: the hero, the slot's jade type, the sorted
 * candidates and the card of the jade now worn. The row renderer then reads the candidates and the
 * worn jade's fight from the binder's fields, so draw must set both before it sets the row count.
 * Goods changes and the dress and exchange events run draw again, and a click on a row ends in
 * dress, which sends the request and closes the panel.
 */
import { fClass, FViewBinder, mstring, type OpenData } from '#src/framework';
import { mcommonConst } from '#src/game/config/CommonConst';
import { BagItemLogic } from '#src/game/features/bag/BagItemLogic';
import { followGoods } from '#src/game/features/bag/followGoods';
import { ItemCfg } from '#src/game/features/bag/ItemCfg';
import { mknightEvent } from '#src/game/features/knight/KnightEvent';
import { RoleCfg } from '#src/game/features/knight/RoleCfg';
import type { RoleInfo } from '#src/game/player/RoleInfo';
import { muser } from '#src/game/player/UserData';
import { CompPanelUIBase, type PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import { showIcon } from '#src/game/widgets/heroes/PersonalUtil';
import { mroleUtil } from '#src/game/widgets/heroes/RoleUtil';
import {
  type KnightSoulJadeDressItemGui,
  type KnightSoulJadeDressOnItemGui,
  KnightSoulJadeDressUIGui,
} from '#src/gen/gui/Knight';
import { KnightSoulJadeCfg } from '../../KnightSoulJadeCfg';
import { KnightSoulJadeLogic } from '../../KnightSoulJadeLogic';
import { mknightSoulJadeProto } from '../../KnightSoulJadeProto';
import { bestFirst, isWorn, KnightSoulJadeUtil, type SoulJade } from '../../KnightSoulJadeUtil';
import { drawJade, jadeAttrTexts } from './jadeDrawing';

const { DRESS_ON, EXCHANGE } = mknightEvent.KNIGHT_SOUL_JADE_EVENT;
/**
 * The list is 177 shorter when the card of the worn jade stands above it.
 */
const LIST_HEIGHT = { UNDER_CARD: 533, ALONE: 710 };
const ARROW = { UP: { picture: 'T_icon_arrow2', rotation: 270 }, DOWN: { picture: 'T_icon_arrow5', rotation: 90 } };

/** Every jade that fits one slot: in the bag, and on other heroes. */
@fClass('SoulJadeDressModule')
export class SoulJadeDressModule extends CompPanelUIBase<KnightSoulJadeDressUIGui, OpenData<'SoulJadeDressModule'>> {
  override guiCls = KnightSoulJadeDressUIGui;
  override binderCls = SoulJadeDressBinder;
  override depLogic = KnightSoulJadeLogic;
  override langKey = 'KNIGHT' as const;
  override defData: PanelOptions = { emptyClose: true };
}

@fClass('SoulJadeDressBinder')
class SoulJadeDressBinder extends FViewBinder<SoulJadeDressModule> {
  /**
   * Set by draw, and read later by the source button and by dress, so neither may run before the
   * first draw.
   */
  private hero!: RoleInfo;
  private type = 0;
  /**
   * The fight that rows are compared with; 0 while the slot is empty.
   */
  private wornFight = 0;
  private candidates: SoulJade[] = [];

  override initViews(): void {
    const { m_itemList } = this.guiComp;
    // The index is looked up when a row is drawn, so the renderer set once here goes on working
    // after draw replaces the array.
    m_itemList.itemRenderer = (i, row) => this.drawRow(row, this.candidates[i]!);
    m_itemList.setVirtual();
  }

  override addEvents(): void {
    // The handler reads hero and type at click time, so it asks for the kind of jade that the
    // latest draw found for this slot.
    this.guiComp.m_btnGoGet.onClick(() => {
      BagItemLogic.instance.showSourcePanel(
        KnightSoulJadeLogic.instance.getSoulJadeItemIdByRoleType(this.hero.roleId, this.type),
      );
    });
    followGoods(this, () => this.draw());
    this.listen(KnightSoulJadeLogic.instance, [DRESS_ON, EXCHANGE], () => this.draw());
  }

  /**
   * Opening the panel also resets the list, while the redraws from events call draw alone and
   * leave out that reset.
   */
  override update(): void {
    this.guiComp.m_itemList.reset();
    this.draw();
  }

  private draw(): void {
    const { roleUId, soulJadeIndex } = this.moduleData;
    const { m_soulJadeDressOn: card, m_itemList: list, m_emptyTip } = this.guiComp;
    const logic = KnightSoulJadeLogic.instance;
    this.hero = muser.myData.getRoleInfoByRoleUId(roleUId)!;
    this.type = KnightSoulJadeCfg.getRoleSoulJadeTypeByIndex(this.hero.roleId, soulJadeIndex);
    // Worn and bag jades are merged before sorting, so the two sources mix by rank and don't form
    // two blocks.
    this.candidates = [
      ...logic.getRoleSoulJadeArrayByType(this.type, roleUId),
      ...logic.getBagSoulJadeArrayByType(this.type),
    ].sort(bestFirst);
    const worn = logic.getRoleSoulJadeByIndex(this.hero, soulJadeIndex);
    this.wornFight = worn?.fight ?? 0;
    card.visible = !!worn;
    if (worn) this.drawCard(card, worn);
    list.height = worn ? LIST_HEIGHT.UNDER_CARD : LIST_HEIGHT.ALONE;
    // Keeps the bottom edge fixed. With a card the list starts at card.y + 710 - 533, which is
    // card.y + 177, and still ends at card.y + 710; without one it starts at card.y itself.
    list.y = card.y + LIST_HEIGHT.ALONE - list.height;
    list.numItems = this.candidates.length;
    m_emptyTip.visible = !this.candidates.length;
  }

  /**
   * Serves both the worn card and the list rows, which share these fields; drawRow adds the parts
   * that only a row has.
   */
  private drawCard(card: KnightSoulJadeDressOnItemGui | KnightSoulJadeDressItemGui, jade: SoulJade): void {
    drawJade(card.m_itemSoulJade, jade);
    card.m_lblName.text = ItemCfg.getItemCfgById(jade.itemId)?.ItemName ?? '';
    card.m_lblName.color = mcommonConst.QUALITY_COLOR[KnightSoulJadeUtil.getSoulJadeQuality(jade)]!;
    card.m_richAttr.text = jadeAttrTexts(jade).join('\n');
    card.m_lblFight.text = mstring.replaceString(
      this.mLang.SOUL_JADE.ATTR_FIGHT,
      KnightSoulJadeUtil.getSoulJadeFight(jade),
    );
  }

  private drawRow(row: KnightSoulJadeDressItemGui, jade: SoulJade): void {
    const { m_btnDress, m_btnExchange, m_roleHead, m_loaderArrow } = row;
    // Falsy for a bag jade, and also for a worn one whose hero isn't found in the player's data;
    // both then show the dress button.
    const owner = isWorn(jade) && muser.myData.getRoleInfoByRoleUId(jade.roleUId);
    const button = owner ? m_btnExchange : m_btnDress;
    // Measured against the worn jade: 350 against 300 gives 50 and the up arrow, 280 gives -20 and
    // the down arrow. An equal fight also picks the down arrow, but the arrow is hidden below.
    const gain = KnightSoulJadeUtil.getSoulJadeFight(jade) - this.wornFight;
    const { picture, rotation } = gain > 0 ? ARROW.UP : ARROW.DOWN;
    this.drawCard(row, jade);
    m_btnDress.visible = !owner;
    m_btnExchange.visible = m_roleHead.visible = !!owner;
    if (owner) mroleUtil.setRoleHeadInfo(m_roleHead, owner.roleId, owner.level, false, owner.breakLv);
    // Rows of a virtual list are reused, so the click is bound anew to the jade that the row now
    // shows.
    button.setClick(() => this.dress(jade));
    m_loaderArrow.visible = gain !== 0;
    m_loaderArrow.rotation = rotation;
    showIcon(picture, m_loaderArrow);
  }

  /**
   * Chooses the request by isWorn, not by the button that was pressed. A bag jade is sent by its
   * uuid, a worn one by its hero and position. The panel closes once the request is sent, without
   * waiting for the reply.
   */
  private dress(jade: SoulJade): void {
    const { roleUId, soulJadeIndex: slot } = this.moduleData;
    const done = () => this.module.hide();
    if (!isWorn(jade)) {
      mknightSoulJadeProto.toSoulJadeDressOnReq(roleUId, { [slot]: jade.uuid });
      return done();
    }
    const exchange = () => {
      mknightSoulJadeProto.toSoulJadeExchangeReq(roleUId, slot, jade.roleUId, jade.pos);
      done();
    };
    // With a jade in the slot the two heroes swap, so no question is asked.
    if (KnightSoulJadeLogic.instance.getRoleSoulJadeByIndex(this.hero, slot)) return exchange();
    // The slot is empty, so the other hero gets nothing back.
    const owner = RoleCfg.getRoleCfgByRoleUId(jade.roleUId)?.RoleName;
    // Declining sends nothing and leaves this panel open, because hiding it is part of exchange.
    mpopupUtil.alert({ msg: mstring.replaceString(this.mLang.SOUL_JADE.TAKE_OVER, owner), yesFunc: exchange });
  }
}
