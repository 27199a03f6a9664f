/*
 * Shows which tower and floor a fight belongs to while the battle screen is up. The screen is
 * opened with a tower id and a floor number and has no binder, so the module itself places the
 * title once and writes both values whenever its data is updated.
 */
import { fClass, type OpenData } from '#src/framework';
import { PkgBundleName } from '#src/game/config/PkgBundleName';
import { mbattleUIUtil } from '#src/game/features/battle/BattleUIUtil';
import { BARE, CompPanelUIBase, type PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { mspriteUtil } from '#src/game/widgets/SpriteUtil';
import { TowerFightInfoGui } from '#src/gen/gui/Tower';
import { mtowerConst } from '../TowerConst';

/** Names the tower and the floor over the battle screen. */
@fClass('TowerFightInfoModule')
export class TowerFightInfoModule extends CompPanelUIBase<TowerFightInfoGui, OpenData<'TowerFightInfoModule'>> {
  override guiCls = TowerFightInfoGui;
  override langKey = mtowerConst.LANG_KEY;
  override defData: PanelOptions = { ...BARE };

  protected override initViews(): void {
    mbattleUIUtil.placeTitle(this.guiComp.m_groupFloor);
  }

  protected override updateUIData(): void {
    super.updateUIData();
    const { towerId, tierNum } = this.moduleData;
    const { m_fntTier, m_iconName } = this.guiComp;
    // This font draws "c" as the word for a floor.
    m_fntTier.font = 'ui://Tower/FontTier';
    // Floor 19 gives "19c", so the number and the word after it come from one text in one font.
    m_fntTier.text = `${tierNum}c`;
    mspriteUtil.setSpriteFrameFromPkg(PkgBundleName.Tower, mtowerConst.TOWER_NAME_PNG[towerId], m_iconName);
  }
}
