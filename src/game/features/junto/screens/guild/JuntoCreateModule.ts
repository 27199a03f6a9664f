/*
 * Collects a name, badge, declaration and welcome text for a new guild, then pays the cost and
 * sends the request. The two pagers and the badge picker write each choice into the binder's
 * fields, while the name stays in the input until the click. The terms are worked out anew from
 * the config for each draw and each click, so the colours on view and the checks at the click
 * follow the same rule.
 */
import { fClass, FViewBinder, mmodule, mstring } from '#src/framework';
import { CommonCfg } from '#src/game/config/CommonCfg';
import { mcommonConst } from '#src/game/config/CommonConst';
import { GLOBAL_ID } from '#src/game/config/GlobalId';
import type { ItemNum } from '#src/game/config/ItemNum';
import { ModuleName } from '#src/game/config/ModuleName';
import { BagLogic } from '#src/game/features/bag/BagLogic';
import { mbagUtil } from '#src/game/features/bag/BagUtil';
import { followGoods } from '#src/game/features/bag/followGoods';
import { UnlockLogic } from '#src/game/features/guide/UnlockLogic';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import { PreNextModel } from '#src/game/widgets/lists/PreNextModel';
import { JuntoCreateUIGui } from '#src/gen/gui/Junto';
import { JuntoCfg } from '../../JuntoCfg';
import { FOUNDING_NAME_MAX, mjuntoConst } from '../../JuntoConst';
import { mjuntoProto } from '../../JuntoProto';
import { mjuntoUIUtil } from '../../JuntoUIUtil';
import { JuntoPanel, welcomeSample } from '../juntoScreens';

const { TEXT_TYPE } = mjuntoConst;

/**
 * Config values are read by position: the condition holds type, progress, an entry that is not
 * used here, and the text to show; the cost holds an item id and an amount. The conversions give
 * callers fixed types whatever form the config entries have.
 */
function foundingTerms(): { isMet: boolean; condition: string; cost: ItemNum } {
  const [type, progress, , condition] = CommonCfg.getGlobalId(GLOBAL_ID.JUNTO_CREATE_CONDITION)?.Value ?? [];
  const [itemId, num] = CommonCfg.getGlobalId(GLOBAL_ID.JUNTO_CREATE_COST)?.Value ?? [];
  return {
    isMet: UnlockLogic.instance.isUnlock(Number(type), Number(progress)),
    condition: String(condition),
    cost: { itemId: Number(itemId), num: Number(num) },
  };
}

/** Founds a guild. The choices are kept from one opening to the next. */
@fClass('JuntoCreateModule')
export class JuntoCreateModule extends JuntoPanel<JuntoCreateUIGui> {
  override guiCls = JuntoCreateUIGui;
  override binderCls = JuntoCreateBinder;
}

@fClass('JuntoCreateBinder')
class JuntoCreateBinder extends FViewBinder<JuntoCreateModule> {
  /**
   * Begins with the first badge of the config, or 0 when the config has none, so a request can be
   * made without opening the picker.
   */
  private badge = JuntoCfg.getJuntoIconCfgArray()?.[0]?.Id ?? 0;
  private declaration = '';
  private welcomeId = 0;

  override initViews(): void {
    const gui = this.guiComp;
    const { DECLARATION_TIP, TIT_HELLO } = this.mLang.CREATE;
    const declarations = JuntoCfg.getTextCfgByType(TEXT_TYPE.PROPAGANDA) ?? [];
    const welcomes = JuntoCfg.getTextCfgByType(TEXT_TYPE.WELCOME) ?? [];
    // The pager reports an index from 0, and the title counts from 1: index 0 of 5 declarations
    // reads 1 and 5. The text on view and the stored choice are set together, so the request sends
    // what the player sees.
    new PreNextModel().initWithArray(0, declarations, gui.m_btnLeft, gui.m_btnRight, i => {
      gui.m_compDeclare.title = mstring.replaceString(DECLARATION_TIP, i + 1, declarations.length);
      gui.m_lblDeclaration.text = this.declaration = declarations[i]!.Text;
    });
    new PreNextModel().initWithArray(0, welcomes, gui.m_btnHLeft, gui.m_btnHRight, i => {
      // A welcome is kept by its id, whereas the declaration is kept as its text. The request
      // expects them in these two forms.
      this.welcomeId = welcomes[i]!.TextId;
      gui.m_compHello.title = mstring.replaceString(TIT_HELLO, i + 1, welcomes.length);
      gui.m_richHello.text = welcomeSample(welcomes[i]!);
    });
  }

  override addEvents(): void {
    const { m_btnSelect, m_btnCreate } = this.guiComp;
    // The picker calls this with a badge id. Redrawing at once updates the logo behind the picker.
    const selCb = (badge: number) => {
      this.badge = badge;
      this.draw();
    };
    m_btnSelect.onClick(() => mmodule.showGuiModule(ModuleName.JuntoIconSelectModule, { selCb }));
    m_btnCreate.onClick(this.onClickCreate, this);
    followGoods(this, () => this.draw());
  }

  override beforeShow(): void {
    this.draw();
  }
  override onBeVisible(): void {
    this.draw();
  }

  private draw(): void {
    const { m_compLogo, m_lblCondition, m_richItemNum } = this.guiComp;
    const { COST_ENOUGH, COST_LESS } = this.mLang.CREATE;
    const { isMet, condition, cost } = foundingTerms();
    const owned = BagLogic.instance.getPayableNum(cost.itemId);
    mjuntoUIUtil.setJuntoLogo(this.badge, m_compLogo.m_icon);
    m_lblCondition.text = condition;
    m_lblCondition.color = mcommonConst.PROP_NUM_COLOR_OBJ[isMet ? 'ENOUGH' : 'LESS'];
    // An exact amount is enough: 300 owned against a cost of 300 takes the first text, 299 the
    // second.
    m_richItemNum.text = mstring.replaceString(owned >= cost.num ? COST_ENOUGH : COST_LESS, owned, cost.num);
  }

  /**
   * The checks run from the name to the condition, and the first that fails shows its message and
   * ends the attempt. A name of exactly the greatest length passes. Length counts UTF-16 units, so
   * a character outside the basic plane, such as many emoji, counts as two.
   */
  private onClickCreate(): void {
    const { INPUT_NAME, NAME_LENGTH, UNLOCK_TIP } = this.mLang.CREATE;
    const name = this.guiComp.m_inputName.text;
    const { isMet, cost } = foundingTerms();
    if (!name) return mpopupUtil.toast(INPUT_NAME);
    if (name.length > FOUNDING_NAME_MAX) return mpopupUtil.toast(NAME_LENGTH);
    if (!isMet) return mpopupUtil.toast(UNLOCK_TIP);
    // The request goes out only from the success callback, so no guild is asked for while the cost
    // is unpaid. The name is the one read at the click; the other three choices are read when the
    // callback runs.
    mbagUtil.costOrConvert({
      itemArray: [cost],
      succCb: () => mjuntoProto.createGangReq(name, this.badge, this.declaration, this.welcomeId),
    });
  }
}
