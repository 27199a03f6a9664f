import { fClass } from '../core/decorators';

/** What a handler receives; a new one for each dispatch. */
@fClass('FEvent')
export class FEvent<T = unknown> {
  /** A handler sets this to skip the remaining handlers. */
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
