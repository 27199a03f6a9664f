/*
 * Shows a progress bar with a description and a title while something loads. The data it is opened
 * with sets up the bar through the binder's update. From then on the module hears asset progress
 * events and hands them to the binder, which moves the same bar.
 */
import {
  EventManager,
  fClass,
  FViewBinder,
  GameLayer,
  type LoadProgress,
  mlang,
  mmoduleEvent,
  type OpenData,
} from '#src/framework';
import { LoadingMainGui } from '#src/gen/gui/Loading';
import { BundleName } from '#src/game/config/BundleName';
import { PkgBundleName } from '#src/game/config/PkgBundleName';
import { LoginCfg } from '#src/game/features/login/LoginCfg';
import { CompPanelUIBase, type PanelOptions } from '../CompPanelUIBase';
import { LoadingLogic } from './LoadingLogic';
import { showLogo } from './showLogo';
import { muiUtil } from '../UIUtil';

type Data = OpenData<'LoadingMainModule'>;

/** Lies over everything while something long runs. */
@fClass('LoadingMainModule')
export class LoadingMainModule extends CompPanelUIBase<LoadingMainGui, Data> {
  override guiCls = LoadingMainGui;
  override bundles = [{ bundleName: BundleName.Common, pkgNames: [PkgBundleName.Common] }];
  override binderCls = LoadingMainBinder;
  override depLogic = LoadingLogic;
  override defData: PanelOptions = { showMask: false, noShowAni: true, noHideAni: true, showChatBtn: false };

  protected override addLogicEvents(): void {
    this.listen(EventManager.instance, mmoduleEvent.LOAD_MODULE_ASSET_PROGRESS, this._onLoadAssetProgress);
  }

  private _onLoadAssetProgress(progress: LoadProgress): void {
    this.binder?.updateProgress(progress);
  }
}

@fClass('LoadingMainBinder')
class LoadingMainBinder extends FViewBinder<LoadingMainModule> {
  /** It opened before the tables with the tips were there. */
  private lacksTip = false;

  override initViews(): void {
    this.guiComp.m_progressBar.value = 0;
  }

  override addEvents(): void {
    this.guiComp.m_btnAge.onClick(() => muiUtil.open16(GameLayer.Loading), this);
  }

  override update({
    minValue = 0,
    maxValue,
    curValue,
    showProText = true,
    titTye = 'valueAndMax',
    desc,
    title,
  }: Data): void {
    const { m_progressBar: bar, m_lblDesc } = this.guiComp;
    bar.min = minValue;
    // Without a maximum the bar keeps the one it had, and the number on it is hidden below.
    if (maxValue) bar.max = maxValue;
    bar.value = curValue || minValue;
    bar.titleType = titTye;
    if (bar.titleObject) bar.titleObject.visible = !!showProText && !!maxValue;
    m_lblDesc.text = desc ?? mlang.text('LOADING').DESC_DEF;
    this.showTitle(title);
    showLogo(this.guiComp.m_loaderLogo);
  }

  private showTitle(title?: string): void {
    const text = title ?? LoginCfg.getLoadingCfg(true);
    // Only undefined counts as lacking. An empty title was meant so, and merely hides the
    // background of the tip.
    this.lacksTip = text === undefined;
    this.guiComp.m_lblTit.text = text ?? '';
    this.guiComp.m_tipBg.visible = !!text;
  }

  updateProgress({ progress = 0, completedCount = 0, totalCount = 0, descText }: LoadProgress): void {
    const { m_progressBar: bar, m_lblDesc } = this.guiComp;
    // Asks for a tip again with each event until there is one. Then it stays, and doesn't change
    // as the bar moves.
    if (this.lacksTip) this.showTitle();
    // A percent bar keeps the range from update. The counts and the text of the event are passed
    // over.
    if (bar.titleType === 'percent') return void (bar.value = progress);
    bar.max = totalCount;
    bar.value = completedCount;
    if (descText) m_lblDesc.text = descText;
  }
}
