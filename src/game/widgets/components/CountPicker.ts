import type { CommonSliderViewGui } from '#src/gen/gui/Common';
import { UI_EVENT } from '#src/uikit';
import { setStep } from './setStep';
import { yesNo } from '../yesNo';

type CountView = Pick<CommonSliderViewGui, 'm_proSlider' | 'm_btnAdd' | 'm_btnSub'>;

/** A whole count, chosen with a slider, a minus and a plus. */
export class CountPicker {
  currentNum = 0;
  maxNum = 0;
  /** Called when plus (1) or minus (-1) is tapped at its bound. */
  onRefused: ((step: number) => void) | null = null;

  constructor(
    private readonly view: CountView,
    readonly minNum: number,
    private readonly onChange: () => void,
  ) {
    const { m_proSlider, m_btnAdd, m_btnSub } = view;
    setStep(m_btnAdd, () => this.step(1));
    setStep(m_btnSub, () => this.step(-1));
    m_proSlider.on(UI_EVENT.STATUS_CHANGED, () => {
      if (!Number.isNaN(m_proSlider.value)) this.choose(Math.max(minNum, Math.floor(m_proSlider.value)));
    });
  }

  /** The start may lie outside the bounds: 0 where nothing is held or left to buy. */
  reset(start: number, maxNum: number): void {
    const { m_proSlider } = this.view;
    this.maxNum = maxNum;
    m_proSlider.max = maxNum;
    m_proSlider.touchable = maxNum > this.minNum;
    this.choose(start);
  }

  /** False once the bound is reached. */
  private step(by: 1 | -1): boolean {
    const can = by > 0 ? this.canAdd : this.canSub;
    if (can) this.choose(this.currentNum + by);
    else this.onRefused?.(by);
    return can;
  }

  private get canAdd(): boolean {
    return this.currentNum < this.maxNum;
  }
  private get canSub(): boolean {
    return this.currentNum > this.minNum;
  }

  private choose(count: number): void {
    const { m_proSlider, m_btnAdd, m_btnSub } = this.view;
    this.currentNum = m_proSlider.value = count;
    m_btnAdd.m_clickState.selectedPage = yesNo(this.canAdd);
    m_btnSub.m_clickState.selectedPage = yesNo(this.canSub);
    this.onChange();
  }
}
