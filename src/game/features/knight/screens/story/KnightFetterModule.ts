/*
 * Lists the fetters of one hero, with their conditions, gains and state, and lets the player
 * activate those that are ready. Opening empties the list, and onShow asks the server for the
 * hero's state; the rows appear when GET_FETTER_LIST arrives for the same hero. Each row is drawn
 * from the configuration together with the status held by KnightFetterLogic. Activation goes out
 * from a row's button, and the resulting events redraw the list and play an effect on the row
 * concerned.
 */
import { Color } from '#src/engine';
import { fClass, FViewBinder, mstring, type OpenData } from '#src/framework';
import { BundleName } from '#src/game/config/BundleName';
import type { Row } from '#src/game/config/GameCfg';
import { CompPanelUIBase, type PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import { mspineUtil } from '#src/game/widgets/motion/SpineUtil';
import { yesNo } from '#src/game/widgets/yesNo';
import {
  type KnightFAttrTxtItemGui,
  type KnightFSkillTxtItemGui,
  type KnightFetterItemGui,
  KnightFetterUIGui,
} from '#src/gen/gui/Knight';
import type { UiText } from '#src/uikit';
import { mknightEvent } from '../../KnightEvent';
import { mknightFetterConst } from '../../KnightFetterConst';
import { KnightFetterLogic, type FetterSet } from '../../KnightFetterLogic';
import { mknightFetterProto } from '../../KnightFetterProto';
import { RoleCfg } from '../../RoleCfg';

const { KNIGHT_FETTER_STATUS: STATUS, KNIGHT_GAIN_TYPE } = mknightFetterConst;

/**
 * Each pair holds the text colour first and the outline colour second, the order in which drawRow
 * takes them apart.
 */
const NAME_COLORS = { notMet: ['#333333', '#DCDAD0'], met: ['#FFB769', '#000000'] } as const;

/** A hero's fetters: what each asks for and gives. */
@fClass('KnightFetterModule')
export class KnightFetterModule extends CompPanelUIBase<KnightFetterUIGui, OpenData<'KnightFetterModule'>> {
  override guiCls = KnightFetterUIGui;
  override binderCls = KnightFetterBinder;
  override depLogic = KnightFetterLogic;
  override langKey = 'KNIGHT' as const;
  override defData: PanelOptions = { showBack: true };
}

@fClass('KnightFetterBinder')
class KnightFetterBinder extends FViewBinder<KnightFetterModule> {
  private fetterId = 0;

  /**
   * Looked up anew at each use, so it follows fetterId when the panel is opened for another hero.
   */
  private get set(): FetterSet {
    return KnightFetterLogic.instance.getFetterCfgInfo(this.fetterId);
  }

  override initViews(): void {
    const list = this.guiComp.m_fetterItemList;
    // The list index is turned into an order id first, and that id finds the row of the table. The
    // order on screen is therefore that of orderIdList.
    list.itemRenderer = (i, row) => this.drawRow(row, this.set.orderIdCfg[this.set.orderIdList[i]!]!);
    list.setVirtual();
  }

  override addEvents(): void {
    const logic = KnightFetterLogic.instance;
    const { GET_FETTER_LIST, ACTIVE_FETTER, UPDATE_FETTER_INFO } = mknightEvent.FETTER_EVENT;
    this.listen(logic, GET_FETTER_LIST, ({ roleUId }) => {
      // Replies for other heroes are ignored. This is where the list gets its rows, so until the
      // reply has come nothing is drawn.
      if (roleUId === this.moduleData.roleUId) this.guiComp.m_fetterItemList.numItems = this.set.orderIdList.length;
    });
    this.listen(logic, ACTIVE_FETTER, ({ roleFetterInfo: { roleUId, fetterInfo } }) => {
      if (roleUId !== this.moduleData.roleUId) return;
      this.playEffect(fetterInfo.orderId);
      const row = this.set.orderIdCfg[fetterInfo.orderId];
      if (row) mpopupUtil.toast(mstring.replaceString(this.mLang.FETTER.FETTER_ACTIVE, row.FetterName));
    });
    // The payload is keyed by the hero's unique id. Without an entry for the hero on display
    // nothing is redrawn.
    this.listen(logic, UPDATE_FETTER_INFO, byHero => {
      const entry = byHero[this.moduleData.roleUId ?? ''];
      if (entry) this.playEffect(entry.fetterInfo.orderId);
    });
  }

  override update({ roleId }: OpenData<'KnightFetterModule'>): void {
    this.fetterId = Number(RoleCfg.getRoleCfg(roleId)?.FetterID);
    this.guiComp.m_fetterItemList.reset();
    // Clears what an earlier hero left behind, so that no old row is seen while the new answer is
    // on its way.
    this.guiComp.m_fetterItemList.numItems = 0;
  }

  override onShow(): void {
    const { roleUId } = this.moduleData;
    // A hero the player does not own has no roleUId: no request is sent, and the list stays as
    // empty as update left it.
    if (roleUId) mknightFetterProto.fetterInfoReq(roleUId);
  }

  /** Redraws all rows, since one push may change several. */
  private playEffect(orderId: number): void {
    const list = this.guiComp.m_fetterItemList;
    const index = this.set.orderIdList.indexOf(orderId);
    list.refresh();
    const row = index >= 0 && (list.getChildAt(list.itemIndexToChildIndex(index)) as KnightFetterItemGui | undefined);
    if (!row) return;
    row.m_3d_icon.visible = true;
    mspineUtil.setSpine(BundleName.Knight, 'Ani/KnightFetterAnim/jiban_fx', row.m_3d_icon, 'jiban', false);
  }

  private drawRow(view: KnightFetterItemGui, fetter: Row<'role_fetter'>): void {
    const { roleUId = '' } = this.moduleData;
    const status = KnightFetterLogic.instance.getFetterOrderStatus(roleUId, this.fetterId, fetter.OrderID);
    // The status decides the name's colours, the state page, the button's dot and the look of the
    // gains. For example, CAN_ACTIVE gives the "met" colours, the page "can" and a red dot, but
    // its gains are still drawn as inactive.
    const [color, outline] = NAME_COLORS[status === STATUS.NOT ? 'notMet' : 'met'];
    view.m_achieveState.selectedPage =
      status === STATUS.ACTIVED ? 'actived' : status === STATUS.CAN_ACTIVE ? 'can' : 'no';
    view.m_fetterName.text = fetter.FetterName;
    view.m_fetterName.color = Color.hex(color);
    view.m_fetterName.setOutline(Color.hex(outline));
    view.m_conditionDes.text = `${fetter.ConditionDes}:`;
    view.m_3d_icon.visible = false;
    view.m_btnCan.setRed(status === STATUS.CAN_ACTIVE);
    view.m_btnCan.setClick(() => mknightFetterProto.fetterActivityReq(roleUId, fetter.OrderID));
    this.drawConditions(view, fetter);
    this.drawGains(view, fetter, status === STATUS.ACTIVED);
  }

  private drawConditions({ m_listCon }: KnightFetterItemGui, fetter: Row<'role_fetter'>): void {
    const { roleUId } = this.moduleData;
    // Without a roleUId no condition counts as met, so each label is marked as open.
    const met = roleUId ? KnightFetterLogic.instance.getOkParamsByCfg(roleUId, fetter) : [];
    m_listCon.itemRenderer = (i, label) => {
      const entry = fetter.ConditionParam[i]!;
      label.title = `[${RoleCfg.getActivateParmByActivateType(fetter.ConditionType, entry)}]`;
      // The title must be set before this line, since the width is measured from the text it
      // produced.
      label.width = (label.getChildAt(0) as UiText).textWidth;
      // The comparison is by identity for objects and by value for plain numbers or strings, so
      // the met list has to hold the very entries of ConditionParam.
      label.m_okState.selectedPage = yesNo(met.includes(entry));
    };
    m_listCon.numItems = fetter.ConditionParam.length;
  }

  private drawGains(view: KnightFetterItemGui, { Gain, GainType }: Row<'role_fetter'>, isActive: boolean): void {
    // A copy is handed over, so the array in the configuration row cannot be reordered or cut by
    // the call.
    const gains = RoleCfg.getActivateEffectByCfg([...Gain]);
    const isAttr = GainType === KNIGHT_GAIN_TYPE.ACTIVATE_ATTR;
    for (const list of [view.m_listAttr, view.m_listSkillAttr]) {
      list.itemRenderer = (i: number, line: KnightFAttrTxtItemGui | KnightFSkillTxtItemGui) => {
        line.title = RoleCfg.getActivateEffctTips(GainType, gains[i]!);
        line.m_activeState.selectedPage = yesNo(isActive);
      };
      // Just one of the two lists is filled and the other is emptied, which matters when a row
      // view is reused. With three gains of type ACTIVATE_ATTR, m_listAttr gets 3 items and
      // m_listSkillAttr 0; with another type it is the reverse.
      list.numItems = (list === view.m_listAttr) === isAttr ? gains.length : 0;
    }
  }
}
