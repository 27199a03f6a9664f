import { fClass, FMediator } from '../../framework';
import { LogLogic } from '../guide/LogLogic';
import { mthinkUtil } from '../shell/ThinkUtil';

@fClass('MainSceneMediator')
export class MainSceneMediator extends FMediator {
  protected override showModules(): void {
    mthinkUtil.startLoading();
    LogLogic.instance.initUI();
  }
}
