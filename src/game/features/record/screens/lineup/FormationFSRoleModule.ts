import { fClass } from '#src/framework';
import { FormationEditorBase } from '#src/game/bases/FormationEditorBase';
import { KnightFSRoleUIGui } from '#src/gen/gui/Knight';

/** Edits any stored line-up with all of the player's heroes, such as the arena's defence. */
@fClass('FormationFSRoleModule')
export class FormationFSRoleModule extends FormationEditorBase {
  override guiCls = KnightFSRoleUIGui;
}
