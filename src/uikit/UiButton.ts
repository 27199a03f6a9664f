/*
 * A label under a class of its own, adding nothing.
 */
import { UiLabel } from './UiLabel';

export class UiButton extends UiLabel {}
