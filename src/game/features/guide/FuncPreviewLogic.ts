import { fClass, fSingle, FSingleBase } from '#src/framework';
import type { SceneFunctionRewardListSC } from '#src/gen/messages';
import type { Row } from '#src/game/config/GameCfg';
import { GuideCfg } from './GuideCfg';
import { GUIDE_EVENT_ID } from './GuideEvent';

/** Functions that are announced before they open, and their rewards. */
@fSingle
@fClass('FuncPreviewLogic')
export class FuncPreviewLogic extends FSingleBase {
  private _funRew: SceneFunctionRewardListSC | null = null;
  private _lastPreviewCfg: Row<'scene_function'> | null = null;

  static override get instance(): FuncPreviewLogic {
    return this.single();
  }

  setGuideRewData(message: SceneFunctionRewardListSC): void {
    this._funRew = message;
    this.dispatchEventWith(GUIDE_EVENT_ID.UPDATE_GUIDE_RESULT, message);
  }

  /** As the server last sent it. */
  get funRew(): SceneFunctionRewardListSC | null {
    return this._funRew;
  }

  /** The function that opens last of all. */
  get lastPreviewCfg(): Row<'scene_function'> | null {
    const rows = Object.values(GuideCfg.getFunPreViewCfg() ?? {});
    return (this._lastPreviewCfg ??= rows.reduce<Row<'scene_function'> | null>(
      (last, row) => (!last || row.ShowOrder > last.ShowOrder ? row : last),
      null,
    ));
  }

  /** A reward waits, or there is something left to announce. */
  hasUnlockPreview(): boolean {
    if (!this._funRew) return false;
    const { functionRewardList, lastFunctionId } = this._funRew;
    return functionRewardList.length > 0 || lastFunctionId !== this.lastPreviewCfg?.FunctionID;
  }
}
