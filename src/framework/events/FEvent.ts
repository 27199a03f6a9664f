import { fClass } from '../core/decorators';

/** What a handler receives; a new one for each dispatch. */
@fClass('FEvent')
// oxlint-disable-next-line typescript/no-explicit-any -- the data is the sender's; handlers declare its type
export class FEvent<T = any> {
  /** Set by a handler to be the last. */
  isStoped = false;

  constructor(
    public type: string,
    public data: T,
  ) {}

  dispose(): void {
    this.type = '';
    this.data = undefined as T;
    this.isStoped = false;
  }
}
