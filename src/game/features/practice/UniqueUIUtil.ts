/*
 * Draws the material and hero cells of the practice screens and opens a building's entrance. A
 * material cell also hands back its attributes, which the caller adds to its sums. A hero cell
 * lists the bonuses of fetter rows that raise comprehension, and whether a row counts is read from
 * KnightFetterLogic while drawing. So askFetters has to go out beforehand, and the cell must be
 * drawn anew once the status arrives. Nothing is kept here between calls.
 */
import { mmodule } from '#src/framework';
import type {
  UniqueKnighItem2Gui,
  UniqueKnighItemGui,
  UniqueMaterialItem2Gui,
  UniqueMaterialItemGui,
} from '#src/gen/gui/Unique';
import { mcommonConst } from '#src/game/config/CommonConst';
import type { Row } from '#src/game/config/GameCfg';
import { ModuleName } from '#src/game/config/ModuleName';
import { ItemCfg } from '#src/game/features/bag/ItemCfg';
import { mknightFetterConst } from '#src/game/features/knight/KnightFetterConst';
import { KnightFetterLogic } from '#src/game/features/knight/KnightFetterLogic';
import { mknightFetterProto } from '#src/game/features/knight/KnightFetterProto';
import { RoleCfg } from '#src/game/features/knight/RoleCfg';
import { muser } from '#src/game/player/UserData';
import { mroleUtil } from '#src/game/widgets/heroes/RoleUtil';
import { attrName } from '#src/game/widgets/heroes/attrName';
import { mitemUtil } from '#src/game/widgets/items/ItemUtil';
import { UniqueCfg } from './UniqueCfg';
import { muniqueConst, type UniqueKnight } from './UniqueConst';
import { twoLines } from './UniqueLogic';

const { QUALITY_COLOR } = mcommonConst;
const { ONCE, TWO } = muniqueConst.UNIQUE_ENTRANCE_TYPE;
const { SKILL_COMPREHEND_PERCENT } = mknightFetterConst.KNIGHT_GAIN_TYPE;
const { ACTIVED } = mknightFetterConst.KNIGHT_FETTER_STATUS;

/** Active or not. */
function helpfulFetters({ roleId }: { roleId: number }): Row<'role_fetter'>[] {
  // A role without a fetter gives NaN or 0 here, which is falsy, so the lookup is skipped and the
  // result is an empty list.
  const fetterId = Number(RoleCfg.getRole(roleId)?.FetterID);
  const rows = (fetterId && RoleCfg.getFetterCfg(fetterId)) || [];
  return rows.filter(row => row.GainType === SKILL_COMPREHEND_PERCENT);
}

export const muniqueUIUtil = {
  showUniqueView(mapId: number, buildId: number, isUnlock: boolean): void {
    mmodule.showGuiModule(ModuleName.UniqueEntranceModule, { mapId, buildId, isUnlock });
  },

  /** Returns what the material adds, by mind attribute. */
  updateMaterialCell(
    cell: UniqueMaterialItemGui | UniqueMaterialItem2Gui,
    itemId: number,
    count: number,
    index: number,
    isSelected: boolean,
  ): Map<number, number> {
    // An item without a material row gives an empty map, so the labels get no entries and the
    // caller has nothing to add.
    const minds = new Map(UniqueCfg.getMaterialCfgFormId(itemId)?.Attribute.map(([id = 0, value = 0]) => [id, value]));
    const { ItemName, ItemQuality } = ItemCfg.getItemCfgById(itemId)!;
    cell.m_uiType.selectedPage = isSelected ? 'haveBg' : 'notBg';
    [cell.m_mindLabel1.text, cell.m_mindLabel2.text] = twoLines(
      [...minds].map(([id, value]) => ` ${attrName(id)} + ${value}`),
    );
    mitemUtil.updateItemInfo(cell.m_item, itemId, count);
    cell.tag = index;
    cell.m_nameLabel.text = ItemName;
    cell.m_nameLabel.color = QUALITY_COLOR[ItemQuality]!;
    return minds;
  },

  /** Of the heroes whose cards may name a bonus. The cards are to be drawn again when the answers come. */
  askFetters(): void {
    // Heroes without a helpful row are skipped, since their status could not change what a card
    // says.
    for (const hero of muser.myData.roleInfoList)
      if (helpfulFetters(hero).length) mknightFetterProto.fetterInfoReq(hero.roleUId);
  },

  updateKnightView(
    cell: UniqueKnighItemGui | UniqueKnighItem2Gui,
    { hero, attributeStr1, attributeStr2 }: UniqueKnight,
  ): void {
    const { RoleName, Quality } = RoleCfg.getRole(hero.roleId)!;
    // The status is asked for a hero, a fetter and one OrderID, so one fetter can have some rows
    // that count and others that don't.
    const isActive = ({ FetterID, OrderID }: Row<'role_fetter'>) =>
      KnightFetterLogic.instance.getFetterOrderStatus(hero.roleUId, FetterID, OrderID) === ACTIVED;
    // Gain holds pairs of book and rate, and flatMap puts those of the active rows in one list:
    // two rows with one and two pairs give three lines in the label.
    const bonuses = helpfulFetters(hero)
      .filter(isActive)
      .flatMap(row => row.Gain)
      // The hero's own page breaks this text in two.
      .map(([book = 0, rate = 0]) =>
        RoleCfg.getActivateEffctTips(SKILL_COMPREHEND_PERCENT, [book, rate]).replace('\n', ''),
      );
    cell.m_mindLabel1.text = attributeStr1;
    cell.m_mindLabel2.text = attributeStr2;
    cell.m_UIStatus.selectedPage = attributeStr2 ? TWO : ONCE;
    cell.m_knightLabel.text = bonuses.join('\n') || '羁绊暂无加成';
    mroleUtil.setRoleHeadInfo(cell.m_head, hero.roleId, hero.level, false, hero.breakLv, false);
    cell.m_nameLabel.text = RoleName;
    cell.m_nameLabel.color = QUALITY_COLOR[Quality]!;
  },
};
