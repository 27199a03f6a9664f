/*
 * Asks the server for the guild's log each time the panel opens and turns the answer into finished
 * text lines. The rows only look up those lines by index, so all formatting happens once, in draw.
 */
import { HtmlTextParser } from '#src/engine';
import { fClass, FViewBinder, mstring, mtime } from '#src/framework';
import { JuntoLogUIGui } from '#src/gen/gui/Junto';
import type { GangLogSC } from '#src/gen/messages';
import { JuntoCfg } from '../../JuntoCfg';
import { mjuntoEvent } from '../../JuntoEvent';
import { JuntoLogic } from '../../JuntoLogic';
import { mjuntoProto } from '../../JuntoProto';
import { JuntoPanel, yesNo } from '../juntoScreens';

/** What has happened in the guild, the latest last. */
@fClass('JuntoLogModule')
export class JuntoLogModule extends JuntoPanel<JuntoLogUIGui> {
  override guiCls = JuntoLogUIGui;
  override binderCls = JuntoLogBinder;
}

@fClass('JuntoLogBinder')
class JuntoLogBinder extends FViewBinder<JuntoLogModule> {
  private lines: string[] = [];

  override initViews(): void {
    const { m_listLog } = this.guiComp;
    m_listLog.itemRenderer = (i, row) => (row.m_richContent.text = this.lines[i]!);
    m_listLog.setVirtual();
  }

  override addEvents(): void {
    this.listen(JuntoLogic.instance, mjuntoEvent.JUYI_EVENT.JUNTO_LOG_INFO, this.draw);
  }

  override beforeShow(): void {
    // Lines from an earlier opening are removed and the empty notice is held back until the answer
    // arrives.
    this.guiComp.m_listLog.numItems = 0;
    this.guiComp.m_isEmpty.selectedPage = 'no';
    mjuntoProto.toGangLogInfoReq();
  }

  /** An entry of an unknown kind is left out. */
  private draw({ logs }: GangLogSC): void {
    const { m_listLog, m_isEmpty } = this.guiComp;
    // The time fills the first slot of LogText and the params follow in order. Params are escaped
    // because the row is rich text, where markup in a name would otherwise be read as such.
    // Returning an empty array makes flatMap drop the entry.
    this.lines = logs.flatMap(({ id, time, params }) => {
      const row = JuntoCfg.getLogCfgById()?.[id];
      return row ? mstring.replaceString(row.LogText, mtime.timeToMD(time), ...params.map(HtmlTextParser.escape)) : [];
    });
    m_isEmpty.selectedPage = yesNo(!this.lines.length);
    m_listLog.numItems = this.lines.length;
    m_listLog.scrollToView(this.lines.length - 1);
  }
}
