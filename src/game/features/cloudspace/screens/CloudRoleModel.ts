/*
 * Lets the player toggle heroes in the inherited head list and reports the selection after each
 * accepted tap. `init` starts an empty selection and stores the callback. Drawing and tapping both
 * match heroes by `roleId`, so another object for the same hero still counts as chosen.
 */
import { fClass, mlang } from '#src/framework';
import { CommonFilterRole } from '#src/game/lineup/CommonFilterRole';
import type { RoleInfo } from '#src/game/player/RoleInfo';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import { yesNo } from '#src/game/widgets/yesNo';
import type { UiObject } from '#src/uikit';
import { CloudSpaceCfg } from '../CloudSpaceCfg';
import { mcloudSpaceConst } from '../CloudSpaceConst';

export const rosterSize = (): number => CloudSpaceCfg.getConstant(mcloudSpaceConst.G_ID.ROLE_MAX);

/** The hero picker of the roster: marks the chosen heroes and caps their number. */
@fClass('CloudRoleModel')
export class CloudRoleModel extends CommonFilterRole {
  /** Unset until `init`: the base draws heads while it is constructed. */
  declare mySeleRole: RoleInfo[] | undefined;
  private onChange: ((chosen: RoleInfo[]) => void) | null = null;

  init(onChange: (chosen: RoleInfo[]) => void): void {
    this.mySeleRole = [];
    this.onChange = onChange;
  }

  override initCellInfo(cell: UiObject, role: RoleInfo): void {
    super.initCellInfo(cell, role);
    this.setCellMaskState(cell, yesNo(this.mySeleRole?.some(({ roleId }) => roleId === role.roleId)));
  }

  override onClickHeadCell(cell: UiObject, role: RoleInfo): void {
    // A tap before `init` creates the array here, while the callback is still null and is skipped.
    const chosen = (this.mySeleRole ??= []);
    const index = chosen.findIndex(({ roleId }) => roleId === role.roleId);
    if (index >= 0) chosen.splice(index, 1);
    else if (chosen.length < rosterSize()) chosen.push(role);
    else return mpopupUtil.toast(mlang.text('CLOUDSPACE').TOAST.MAX_ROLE);
    // `index` predates the splice, so 0 or more means the hero was just removed.
    this.setCellMaskState(cell, index >= 0 ? 'no' : 'yes');
    // Hands over the live array, which later taps change in place.
    this.onChange?.(chosen);
  }
}
