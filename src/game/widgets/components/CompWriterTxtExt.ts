/*
 * Types a rich text by parsing it into styled runs and, on each tick, drawing the finished runs
 * plus a growing slice of the current one. `startAni` replaces any typing under way. Reaching the
 * end goes through `complete`, which calls the callback; showing all, stopping and disabling
 * bypass it.
 */
import { HtmlTextParser, type TextRun } from '#src/engine';
import { fClass, JTimer, mtrace } from '#src/framework';
import { CompWriterTxtGui } from '#src/gen/gui/Common';
import { mcommonConst } from '#src/game/config/CommonConst';

/** Writes a text letter by letter; its markup is never seen half written. */
@fClass('CompWriterTxtExt')
export class CompWriterTxtExt extends CompWriterTxtGui {
  private parser = new HtmlTextParser();
  private _sCtx = '';
  private _fnOver: ((this: CompWriterTxtExt) => void) | null = null;
  /** Seconds a character. */
  private _nInterval = 0;
  private _oAniTimer: JTimer | null = null;

  /** `onOver` runs after the last letter, but not if the typing is interrupted. */
  startAni(
    text: string,
    onOver: ((this: CompWriterTxtExt) => void) | null = null,
    interval: number = mcommonConst.WRITER_TEXT_STEP_TIME,
  ): void {
    // An older timer would otherwise go on writing into the same label.
    this.stopAniTimer();
    this.m_richLabel.text = '';
    this._sCtx = text;
    this._fnOver = onOver;
    this._nInterval = interval;
    const runs = this.parser.parse(text);
    // With no runs there is no timer, and the callback runs before `startAni` returns.
    if (!runs.length) {
      mtrace.warn('text should not be empty!!!', text);
      return this.complete();
    }
    let run = 0;
    let letter = 0;
    this._oAniTimer = new JTimer();
    this._oAniTimer.schedule(this, this._nInterval, () => {
      this.show(runs, run, ++letter);
      // For runs of 2 and 1 letters the ticks show 1 letter, then 2, then the first run whole plus
      // 1.
      if (letter < runs[run]!.text.length) return;
      run++;
      letter = 0;
      if (run === runs.length) this.complete();
    });
  }

  showAllText(): void {
    this.stopAniTimer();
    this.m_richLabel.text = this._sCtx;
  }

  /** What is written so far stays. */
  stopAniTimer(): void {
    this._oAniTimer?.stop();
    this._oAniTimer = null;
  }

  protected override onDisable(): void {
    // Also after `stopAniTimer`: a text left half written is whole when the label is shown again.
    if (this._sCtx) this.showAllText();
    super.onDisable();
  }

  private show(runs: readonly TextRun[], run: number, letters: number): void {
    const { text, style } = runs[run]!;
    this.m_richLabel.label.updateRichByHtmlArray([...runs.slice(0, run), { text: text.slice(0, letters), style }]);
  }

  private complete(): void {
    // Stopped before the callback, which may call `startAni` again; the other way round its new
    // timer would be stopped.
    this.stopAniTimer();
    this._fnOver?.call(this);
  }
}
