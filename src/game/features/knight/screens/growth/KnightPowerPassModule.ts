/*
 * Explains the power pass and shows the heads of the heroes behind it, split over two lists. Each
 * time the panel is shown, the binder fetches and sorts these heroes, builds the text and sets
 * both counts. The renderers, set once, then read the shared elders array by index. A tap on the
 * empty area also moves the guide forward.
 */
import { fClass, FViewBinder, mstring } from '#src/framework';
import { GuideLogic } from '#src/game/features/guide/GuideLogic';
import type { RoleInfo } from '#src/game/player/RoleInfo';
import { CompPanelUIBase, type PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { yesNo } from '#src/game/widgets/yesNo';
import { KnightPowerPassUIGui } from '#src/gen/gui/Knight';
import { KnightDetailLogic } from '../../KnightDetailLogic';
import { RoleCfg } from '../../RoleCfg';
import { drawHead } from '../drawing';

/** Rows of `role_text`: how the power pass works, and the level it brings now. */
const [EXPLANATION, LEVEL_NOW] = [200, 201];
/**
 * The first list holds up to this many heads, and the second takes the rest.
 */
const FIRST_ROW = 3;

/** The elders, and what the power pass is. */
@fClass('KnightPowerPassModule')
export class KnightPowerPassModule extends CompPanelUIBase<KnightPowerPassUIGui> {
  override guiCls = KnightPowerPassUIGui;
  override binderCls = KnightPowerPassBinder;
  override depLogic = KnightDetailLogic;
  override langKey = 'KNIGHT' as const;
  override defData: PanelOptions = { emptyClose: true };

  protected override onClickEmptyClose(): void {
    // The guide moves on only if the tap may close the panel, and before the base class handles
    // that tap.
    if (this.checkCanCloseByEmpty()) GuideLogic.instance.touchNextGuide(this.guiComp);
    super.onClickEmptyClose();
  }
}

@fClass('KnightPowerPassBinder')
class KnightPowerPassBinder extends FViewBinder<KnightPowerPassModule> {
  /**
   * Must be filled before the counts are set, since both renderers index into it.
   */
  private elders: RoleInfo[] = [];

  override initViews(): void {
    const { m_headList1, m_headList2 } = this.guiComp;
    m_headList1.itemRenderer = (i, head) => drawHead(head, this.elders[i]!);
    // Row 0 of the second list is elder 3, the fourth in order.
    m_headList2.itemRenderer = (i, head) => drawHead(head, this.elders[FIRST_ROW + i]!);
    m_headList1.setVirtual();
    m_headList2.setVirtual();
  }

  override beforeShow(): void {
    const { m_richContent, m_hasElders, m_headList1, m_headList2 } = this.guiComp;
    const logic = KnightDetailLogic.instance;
    // The highest level comes first, and equal levels are ordered by fight power.
    this.elders = logic.getPowerPassRoles().sort((a, b) => b.level - a.level || b.fight - a.fight);
    const level = logic.getPowerPassLevel();
    // With a level of 0 the second text is left out, so no line speaks of a level that is not
    // there.
    const texts = [EXPLANATION, ...(level ? [LEVEL_NOW] : [])].map(id => RoleCfg.getRoleText(id)?.Text ?? '');
    m_richContent.text = mstring.replaceString(texts.join(''), level);
    m_hasElders.selectedPage = yesNo(this.elders.length);
    m_headList1.numItems = Math.min(FIRST_ROW, this.elders.length);
    // Five elders are split into 3 and 2. With two elders the difference is -1, which the lower
    // bound turns into an empty list.
    m_headList2.numItems = Math.max(0, this.elders.length - FIRST_ROW);
  }
}
