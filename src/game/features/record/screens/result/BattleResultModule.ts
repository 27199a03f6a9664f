/*
 * Plays the sound of victory or defeat and, for the one fight type it handles, loads that mode's
 * view into its main container and passes it the result data. The loaded view is kept, so a later
 * update fills it again without another load. Closing hides the panel first and leaves the battle
 * only in the callback given to showSkillUps.
 */
import { fClass, mview, type OpenData } from '#src/framework';
import { BundleName } from '#src/game/config/BundleName';
import { PkgBundleName } from '#src/game/config/PkgBundleName';
import { SoundId } from '#src/game/config/SoundConst';
import { type BattleResultData, mbattleConst } from '#src/game/features/battle/BattleConst';
import { BattleLogic } from '#src/game/features/battle/BattleLogic';
import { isVictory } from '#src/game/features/peak/PeakUtils';
import { AudioLogic } from '#src/game/shell/AudioLogic';
import { CompPanelUIBase, type PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { BattleResultUIGui } from '#src/gen/gui/Battle';
import type { PeakBattleInfo } from '#src/gen/messages';
import type { UiComponent } from '#src/uikit';
import { showSkillUps, stopFightSounds } from './leaving';
import { loadView } from './loadView';

/** A mode's own result view. */
type ResultView = UiComponent & { updateUI(data: BattleResultData): void };

/** The frame around the result view of a peak contest replay. */
@fClass('BattleResultModule')
export class BattleResultModule extends CompPanelUIBase<BattleResultUIGui, OpenData<'BattleResultModule'>> {
  override guiCls = BattleResultUIGui;
  override depLogic = BattleLogic;
  override langKey = mbattleConst.LANG_KEY;
  override defData: PanelOptions = { emptyClose: true };

  private view: ResultView | null = null;
  private isLeaving = false;

  protected override updateUIData(): void {
    super.updateUIData();
    // Cleared on each update, so that a panel shown again can also be closed again.
    this.isLeaving = false;
    const { win, extData } = this.moduleData;
    const isWon = isVictory(win, extData as PeakBattleInfo | undefined);
    AudioLogic.instance.playById(isWon ? SoundId.FIGHT_WIN : SoundId.FIGHT_FAIL);
    this.doFightType();
  }

  override dispose(): void {
    if (!this.isDispose) stopFightSounds();
    super.dispose();
  }

  private doFightType(): void {
    // Other fight types get the sound but no view.
    if (this.moduleData.fightType !== mbattleConst.FIGHT_TYPE.PEAK_RECORD) return;
    this.loadViewFromMainCtx(BundleName.Peak, PkgBundleName.Peak, 'PeakBattleResult', view =>
      view.updateUI(this.moduleData),
    );
  }

  private loadViewFromMainCtx(bundle: string, pkg: string, item: string, done: (view: ResultView) => void): void {
    if (this.view) return done(this.view);
    loadView<ResultView>(bundle, pkg, item, this.guiComp.m_mainCtx, view => {
      this.view = view;
      // The frame's own closing text goes only when the view has arrived, so it stays readable
      // while loading.
      this.guiComp.m_compCloseTxt.visible = false;
      view.opaque = false; // a tap beside its content closes the screen
      mview.setSizeByParent(view);
      done(view);
    });
  }

  protected override onClickEmptyClose(): void {
    // Without this guard a second tap would start the skill popups and the exit twice.
    if (this.isLeaving) return;
    this.isLeaving = true;
    const battle = BattleLogic.instance;
    const { fightInfo, withOutBattle } = this.moduleData;
    this.hide();
    showSkillUps(fightInfo.skillUpList, () => {
      // Without a battle there is nothing to exit, and the battle may have been disposed of while
      // the popups were open.
      if (withOutBattle || battle.isDisposed) return;
      battle.oAutoNextModel?.setAutoNext(false);
      battle.exitBattle();
    });
  }
}
