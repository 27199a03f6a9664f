import { fClass, fSingle, FSingleBase, mmodule } from '#src/framework';
import { ModuleName } from '#src/game/config/ModuleName';
import { mdrafts } from '#src/game/player/drafts';
import type { AuditInfo } from '#src/gen/messages';

/** The comment threads of items, heroes and places. */
@fSingle
@fClass('DisscussLogic')
export class DisscussLogic extends FSingleBase {
  /** Where the text that was sent last is kept until the server has taken it. */
  sentDraft = '';

  static override get instance(): DisscussLogic {
    return this.single();
  }

  /** A refused one stays. */
  onTaken({ content }: AuditInfo): void {
    if (mdrafts.get<string>(this.sentDraft)?.trim() === content) mdrafts.drop(this.sentDraft);
  }

  /** `functionId` is one of `DISSCUSS_FUNCTION_ID`. */
  showDisscuss(configId: number, title: string, functionId: number): void {
    mmodule.showGuiModule(ModuleName.DisscussMainModule, { configId, title, functionId });
  }
}
