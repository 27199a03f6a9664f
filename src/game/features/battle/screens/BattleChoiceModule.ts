/*
 * Reads a mission number from the input field and asks the battle logic for a normal fight in
 * editor mode against it. The panel hides itself first, whether or not a fight follows.
 */
import { fClass } from '#src/framework';
import { mcommonConst } from '#src/game/config/CommonConst';
import { CompPanelUIBase, type PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { BattleChoiceUIGui } from '#src/gen/gui/Battle';
import { mbattleConst } from '../BattleConst';
import { BattleLogic } from '../BattleLogic';
import { MissionCfg } from '../MissionCfg';

const { FIGHT_TYPE, FIGHT_TYPE_2_FID, FIGHT_MODE } = mbattleConst;
/** For an empty field, or one that holds no number. */
const DEFAULT_MISSION = 10;

/** In debug builds: starts a fight against any mission. */
@fClass('BattleChoiceModule')
export class BattleChoiceModule extends CompPanelUIBase<BattleChoiceUIGui> {
  override guiCls = BattleChoiceUIGui;
  override defData: PanelOptions = { showBack: true };

  protected override addEvents(): void {
    this.guiComp.m_btnSend.onClick(this.onClickSend, this);
  }

  private onClickSend(): void {
    const { text } = this.guiComp.m_inputLevel;
    // The test is on the text, not on the number: '12' gives 12, '' and 'abc' give 10, and '0'
    // stays 0.
    const missionId = text && !Number.isNaN(Number(text)) ? Number(text) : DEFAULT_MISSION;
    this.hide();
    // A number without a mission config ends here and starts no fight.
    if (!MissionCfg.getMissionCfg()?.[missionId]) return;
    BattleLogic.instance.doBattle({
      fightType: FIGHT_TYPE.NORMAL,
      fightMode: FIGHT_MODE.EDITOR,
      fid: FIGHT_TYPE_2_FID[FIGHT_TYPE.NORMAL],
      subFid: mcommonConst.DEF_SUB_FID,
      missionId,
    });
  }
}
