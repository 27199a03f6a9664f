/*
 * Shows the attribute sheet of one hero in a panel that a tap on the empty area closes. The binder
 * first picks the attributes that suit the hero and hands them to the base binder's show. Each
 * cell is then drawn from the two maps in the opening data.
 */
import { fClass, type OpenData } from '#src/framework';
import { AttrSheetBinder } from '#src/game/bases/heroes/AttrSheetBinder';
import { drawAttrCell } from '#src/game/bases/heroes/attrCell';
import { CompPanelUIBase, type PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { type KnightAttrItemGui, KnightAttrUIGui } from '#src/gen/gui/Knight';
import { mknightConst } from '../KnightConst';
import { RoleCfg } from '../RoleCfg';

const { ROLE, TREASURE } = mknightConst.KNIGHT_ATTR_MODEL_ID;

/** All attributes of a hero, from the values it is given. */
@fClass('KnightAttrModule')
export class KnightAttrModule extends CompPanelUIBase<KnightAttrUIGui, OpenData<'KnightAttrModule'>> {
  override guiCls = KnightAttrUIGui;
  override binderCls = KnightAttrBinder;
  override langKey = 'KNIGHT' as const;
  override defData: PanelOptions = { emptyClose: true };
}

@fClass('KnightAttrBinder')
class KnightAttrBinder extends AttrSheetBinder<KnightAttrModule> {
  override beforeShow(): void {
    // Weapon type 0 suits every hero, and the hero's own SeriesID adds one more. With SeriesID 2,
    // entries of types 0 and 2 stay and those of type 3 drop out.
    const weapons = [0, RoleCfg.getRoleCfg(this.moduleData.roleId)?.SeriesID];
    this.show(RoleCfg.specialInfo.filter(id => weapons.includes(RoleCfg.getRoleFightPower(id)?.WeaponType)));
  }

  protected override _attachModeAttr(row: KnightAttrItemGui, attrId: number): void {
    const { attrTypeMap } = this.moduleData;
    drawAttrCell(row, attrId, attrTypeMap[ROLE]?.[attrId], attrTypeMap[TREASURE]?.[attrId]);
  }
}
