/*
 * Shows the state of BootView in elements that the page must already contain, since they are
 * looked up once, when the object is made.
 */
import { BootView } from './BootView';

/** The boot view as part of the page, which is there before any code. */
export class BootPage extends BootView {
  private root = document.getElementById('nodeLoading')!;
  private front = document.getElementById('Sprite_progressFront')!;
  private sentence = document.getElementById('Label_desc')!;
  private button = document.getElementById('btnAgain')!;

  constructor() {
    super();
    this.button.addEventListener('click', () => {
      const { trouble } = this;
      // Reset before `again`, which may set a new trouble at once; resetting it afterwards would
      // wipe that out.
      this.trouble = null;
      this.draw();
      trouble?.again();
    });
  }

  override draw(): void {
    const { root, front, sentence, button, trouble } = this;
    root.classList.toggle('gone', !this.shown);
    front.style.setProperty('--width', `${this.width}`);
    sentence.textContent = trouble?.text ?? this.desc;
    button.hidden = !trouble;
  }
}
