/*
 * Lists the buffs handed over in the open data, one row for each, with icon, name, rounds left and
 * description. The row renderer is set once in initViews; update then writes the round and sizes
 * the list from the same array the renderer reads. It subscribes to no fight events, so the caller
 * decides what is shown.
 */
import { fClass, FViewBinder, mstring, type OpenData } from '#src/framework';
import { KnightSkillCfg } from '#src/game/features/skill/KnightSkillCfg';
import { CompPanelUIBase, type PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { mroleUtil } from '#src/game/widgets/heroes/RoleUtil';
import { type BattleBuffDetailItemGui, BattleBuffHeroInfoUIGui } from '#src/gen/gui/Battle';
import { mbattleConst } from '../BattleConst';
import { BattleLogic } from '../BattleLogic';

/** A buff with this many rounds left lasts until the fight ends. */
const ENDLESS_ROUNDS = 99;

/** One hero's buffs as they were when it was opened, while the fight goes on: it says in which round. */
@fClass('BattleBuffHeroInfoModule')
export class BattleBuffHeroInfoModule extends CompPanelUIBase<
  BattleBuffHeroInfoUIGui,
  OpenData<'BattleBuffHeroInfoModule'>
> {
  override guiCls = BattleBuffHeroInfoUIGui;
  override binderCls = BattleBuffHeroInfoBinder;
  override depLogic = BattleLogic;
  override langKey = mbattleConst.LANG_KEY;
  override defData: PanelOptions = { emptyClose: true };
}

@fClass('BattleBuffHeroInfoBinder')
class BattleBuffHeroInfoBinder extends FViewBinder<BattleBuffHeroInfoModule> {
  override initViews(): void {
    this.guiComp.m_listBuff.itemRenderer = (index, row) => this.buffItemRender(index, row);
  }

  override updateLang(): void {
    this.guiComp.m_lblTittle.text = this.mLang.BUFF_DETAIL_TITLE;
  }

  override update(): void {
    // curRound counts from 0: a value of 2 is shown as round 3, and a missing team model as round
    // 1.
    const round = (this.module.logic!.oTeamModel?.curRound ?? 0) + 1;
    this.guiComp.m_lblMoment.text = mstring.replaceString(this.mLang.BUFF_DETAIL_ROUND, round);
    this.guiComp.m_listBuff.reset();
    this.guiComp.m_listBuff.numItems = this.moduleData.buffArray.length;
  }

  private buffItemRender(index: number, row: BattleBuffDetailItemGui): void {
    const { BUFF_NAME, BUFF_ROUND_END, BUFF_LEFT_ROUND } = this.mLang;
    const { buffId, leftRound, dualNum } = this.moduleData.buffArray[index]!;
    // A buff without a config entry still gets its row, with an empty name and description.
    const buff = KnightSkillCfg.getSkillBuffCfg(buffId);
    mroleUtil.setRoleBuffIcon(buffId, row.m_cardBuff);
    row.m_lblName.text = mstring.replaceString(BUFF_NAME, buff?.BuffName ?? '', dualNum);
    // With 99 or more the fixed text is shown; 98 is still written out as a number.
    row.m_lblRound.text =
      leftRound >= ENDLESS_ROUNDS ? BUFF_ROUND_END : mstring.replaceString(BUFF_LEFT_ROUND, leftRound);
    row.m_lblDesc.text = buff?.BuffDesc ?? '';
  }
}
