/*
 * Takes the typed line, or the previous one if the field is empty, splits it into a command and
 * parameters and sends them to the server.
 */
import { fClass, FViewBinder, mtrace } from '#src/framework';
import { CompPanelUIBase, type PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import { GMGui } from '#src/gen/gui/Lobby';
import { gmProto } from '../../GMProto';

/** A command line to the server, for developers. */
@fClass('GMModule')
export class GMModule extends CompPanelUIBase<GMGui> {
  override guiCls = GMGui;
  override binderCls = GMBinder;
  override defData: PanelOptions = { showBack: true };
}

@fClass('GMBinder')
class GMBinder extends FViewBinder<GMModule> {
  /** The last line that was taken; an empty field sends it again. */
  private _curStr = '';

  override addEvents(): void {
    this.guiComp.m_btnSend.onClick(() => this._onClickSend());
  }

  private checkViladInput(): void {
    this._curStr = this.guiComp.m_inputCMD.text || this._curStr;
  }

  private _onClickSend(): void {
    this.checkViladInput();
    // Reached only while no line has yet been taken.
    if (!this._curStr) return mpopupUtil.toast('请输入命令行和ID');
    const pieces = this._curStr.split(' ');
    // Keeps the command and at most five parameters: 'add 1 2' gives 'add' with '1' and '2'. Two
    // spaces in a row produce an empty parameter.
    const [cmd = '', ...params] = pieces.slice(0, 6);
    mtrace.log('GM_Code', pieces, cmd, ...params);
    gmProto.GMReq(cmd, ...params);
  }
}
