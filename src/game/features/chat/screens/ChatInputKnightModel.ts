import { fClass, mlang, mstring } from '#src/framework';
import { RoleCfg } from '#src/game/features/knight/RoleCfg';
import { CommonFilterRole } from '#src/game/lineup/CommonFilterRole';
import type { RoleInfo } from '#src/game/player/RoleInfo';
import { muser } from '#src/game/player/UserData';
import { mroleUtil } from '#src/game/widgets/heroes/RoleUtil';
import type { CompHeadCellGui } from '#src/gen/gui/Common';
import type { UiObject } from '#src/uikit';

/** The player's heroes by camp and faction, to pick one for a chat line. */
@fClass('ChatInputKnightModel')
export class ChatInputKnightModel extends CommonFilterRole {
  private _clickCallback: ((hero: RoleInfo) => void) | null = null;

  init(onPick: (hero: RoleInfo) => void): void {
    this._clickCallback = onPick;
    this.initHeadCells();
  }

  override initCellInfo(cell: UiObject, hero: RoleInfo): void {
    this.updateCellInfo(cell as CompHeadCellGui, hero);
  }

  updateCellInfo(cell: CompHeadCellGui, hero: RoleInfo): void {
    const { roleId, breakLv } = muser.myData.getRoleInfoByRoleId(hero.roleId) ?? hero;
    const level = RoleCfg.getRoleExpByLevel(hero.level)?.RoleLevel ?? hero.level;
    mroleUtil.setRoleHeadCell(cell, { roleId, level, breakLv });
    cell.m_compHead.m_lblLevel.text = mstring.replaceString(mlang.text('ROLE_FILTER').LEVEL, level);
  }

  override onClickHeadCell(_cell: UiObject, hero: RoleInfo): void {
    this._clickCallback?.(hero);
  }
}
