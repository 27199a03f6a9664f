/*
 * Fills the screen of a lost fight with the defeat title and sound, the links to ways of growing
 * stronger, and a page chosen by fight type. The record button and the title are handed to the
 * base class, which wires the one and animates the other. Arena fights pass their result block to
 * the base's score display, boss snatch fights show a tip, and the remaining types use the common
 * page. The links open another module and dispose of the battle.
 */
import { fClass, mlang, mstring } from '#src/framework';
import { ModuleName } from '#src/game/config/ModuleName';
import { SoundId } from '#src/game/config/SoundConst';
import { FIGHT_TYPE } from '#src/game/features/battle/FightConst';
import { mfunctionUnlockConst } from '#src/game/features/guide/FunctionUnlockConst';
import { UnlockLogic } from '#src/game/features/guide/UnlockLogic';
import { AudioLogic } from '#src/game/shell/AudioLogic';
import { BattleFailUIGui } from '#src/gen/gui/Battle';
import { BattleResultModuleBase } from './BattleResultModuleBase';

/** After a lost fight of one bout: the ways to grow stronger, or the arena's score. */
@fClass('BattleFailModule')
export class BattleFailModule extends BattleResultModuleBase<BattleFailUIGui> {
  override guiCls = BattleFailUIGui;

  protected override initViews(): void {
    // The base's addEvents registers a click on this button, so it has to be set before that runs.
    this.btnRecord = this.guiComp.m_btnRecord;
    this.title3d = this.guiComp.m_titleAni;
  }

  protected override initLang(): void {
    super.initLang();
    const { m_lblDesc, m_btnRecruit, m_btnEquipStrong, m_btnLevelUp } = this.guiComp;
    const { FAIL } = this.mLang;
    m_lblDesc.text = FAIL.DESC;
    m_btnRecruit.title = FAIL.TIT_RECRUIT;
    m_btnEquipStrong.title = FAIL.TIT_EQUIP_STRONG;
    m_btnLevelUp.title = FAIL.TIT_LEVELUP;
    for (const link of [m_btnRecruit, m_btnEquipStrong, m_btnLevelUp]) link.m_lblGo.text = FAIL.DESC_GO;
  }

  protected override addEvents(): void {
    super.addEvents();
    this.guiComp.m_btnLevelUp.onClick(this.onClickRoleUpTo, this);
    this.guiComp.m_btnEquipStrong.onClick(this.onClickEquipUpTo, this);
    this.guiComp.m_btnRecruit.onClick(this.onClickRecruit, this);
  }

  protected override updateUIData(): void {
    super.updateUIData();
    this.showTitSpineAni(false);
    AudioLogic.instance.playById(SoundId.FIGHT_FAIL);
    const { m_resultType, m_arenaResult, m_lblRewardTip } = this.guiComp;
    this.placeLinks();
    this.showOutOfRounds();
    switch (this.moduleData.fightType) {
      case FIGHT_TYPE.ARENA_COMBAT:
      case FIGHT_TYPE.ARENA_DEFEND:
        m_resultType.selectedPage = 'arenaCtrl';
        return this.updateArenaResult(m_arenaResult);
      case FIGHT_TYPE.WORLD_BOSS_SNATCH:
        m_resultType.selectedPage = 'bossCtrl';
        m_lblRewardTip.text = mlang.text('WORLD_BOSS').BOSS_SNATCH_RESULT_LOSE_TIP;
        return;
      default:
        m_resultType.selectedPage = 'common';
    }
  }

  /** Tells why the fight is lost although heroes of both sides still stand. */
  private showOutOfRounds(): void {
    const { processList, fightRecordList } = this.moduleData.fightInfo;
    const label = this.guiComp.m_lblOutOfRounds;
    // The label shows only if the first team of each record still has a hero standing. A record
    // without a team gives undefined, which counts as nobody standing and hides the label.
    label.visible = fightRecordList.every(({ teamKnightInfo: [team] }) =>
      team?.roleListInfo.some(hero => !hero.isDead),
    );
    // The round count is taken from the first process alone, and is 0 if there is none.
    label.text = mstring.replaceString(this.mLang.FAIL.OUT_OF_ROUNDS, processList[0]?.roundList.length ?? 0);
  }

  /** Without recruiting, the other two stand in the middle. */
  private placeLinks(): void {
    const { m_btnRecruit, m_btnLevelUp, m_btnEquipStrong } = this.guiComp;
    const { RECRUIT } = mfunctionUnlockConst.FUNC_ID;
    const canRecruit = UnlockLogic.instance.isUnlockByFunctionId(RECRUIT, false);
    // The distance is measured before either button moves. With the buttons at 100, 300 and 500 it
    // is 200; without recruiting the other two go to 200 and 400, centred on 300. They stay one
    // step apart, so a repeated update measures the same distance.
    const step = m_btnEquipStrong.x - m_btnLevelUp.x;
    m_btnRecruit.visible = canRecruit;
    m_btnLevelUp.x = m_btnRecruit.x + (canRecruit ? step : step / 2);
    m_btnEquipStrong.x = m_btnLevelUp.x + step;
  }

  private onClickRoleUpTo(): void {
    this.disposeToModule(ModuleName.KnightModule);
  }

  private onClickEquipUpTo(): void {
    this.disposeToModule(ModuleName.KnightModule);
  }

  private onClickRecruit(): void {
    this.disposeToModule(ModuleName.RecruitMainModule);
  }
}
