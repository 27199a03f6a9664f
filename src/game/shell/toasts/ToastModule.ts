/*
 * Shows each message as a line sized to its text. ToastLogic works out the times and passes them
 * in with the data; the line appears, stays and leaves by them, and its overCb is called at the
 * end.
 */
import { fClass, mtrace } from '#src/framework';
import { CompToastItemGui } from '#src/gen/gui/Common';
import { ToastLines, ToastScreen } from './ToastBase';
import { type ToastData, ToastLogic } from './ToastLogic';

/** The padding of the brush stroke around the text. */
const MARGIN = { SIDES: 150, ENDS: 26 };

/** Short messages. */
@fClass('ToastModule')
export class ToastModule extends ToastScreen<ToastData> {
  override binderCls = ToastBinder;
  override depLogic = ToastLogic;
}

@fClass('ToastBinder')
class ToastBinder extends ToastLines<CompToastItemGui, ToastModule> {
  protected createLine(): CompToastItemGui {
    return CompToastItemGui.createInstance();
  }

  /** The line stays as long as its text needs. */
  protected override animate(line: CompToastItemGui, done: () => void): void {
    const { fadeIn = 0, showTime = 0 } = this.moduleData;
    line.m_toastAni.play();
    // With a fade-in of 0.25 and a show time of 1 the line starts to leave after 1.25 seconds.
    // Only this animation reports the end.
    line.m_leaveAni.play({ delay: fadeIn + showTime, done });
  }

  override update({ msg, overCb }: ToastData): void {
    if (typeof msg !== 'string') return mtrace.warn('not support yet!!!', msg);
    const fill = (line: CompToastItemGui) => {
      line.m_richCtx.text = msg;
      // A text 300 wide and 30 high gives a line of 450 by 56.
      line.setSize(line.m_richCtx.textWidth + MARGIN.SIDES, line.m_richCtx.height + MARGIN.ENDS);
    };
    this.addLine(fill, overCb);
  }
}
