/*
 * Shows the soul jades of a hero on the main jade layout, without the buttons for changing them.
 * The view is built once and asks for the current hero through a callback, so the hero must be
 * stored before the view is told to select or draw. A tap on a slot selects it only if the hero's
 * level unlocks it.
 */
import { fClass } from '#src/framework';
import { KnightSoulJadeMainUIGui } from '#src/gen/gui/Knight';
import type { BiographySC, RoleInfoSC } from '#src/gen/messages';
import { SoulJadeView } from '#src/game/bases/heroes/SoulJadeView';
import { JADE_SLOTS } from '#src/game/features/equip/KnightSoulJadeConst';
import { KnightSoulJadeUtil } from '#src/game/features/equip/KnightSoulJadeUtil';
import { mknightConst } from '#src/game/features/knight/KnightConst';
import { muser } from '#src/game/player/UserData';
import { SharedPage } from '#src/game/bases/heroes/SharedPage';

/** The soul jades of another player's hero. */
@fClass('ShareSoulJadeModel')
export class ShareSoulJadeModel extends SharedPage<KnightSoulJadeMainUIGui> {
  private view!: SoulJadeView;
  private roleInfo!: RoleInfoSC;

  constructor() {
    super(KnightSoulJadeMainUIGui);
  }

  protected initViews(): void {
    const { gui } = this;
    // A callback and not a value, because no hero is known yet and later ones replace the field.
    this.view = new SoulJadeView(gui, () => this.roleInfo);
    const { m_btnHelp, m_groupBtn, m_listUpCost, m_btnSmelt, m_btnOneKeyOn, m_btnLast, m_btnNext } = gui;
    for (const part of [m_btnHelp, m_groupBtn, m_listUpCost, m_btnSmelt, m_btnOneKeyOn, m_btnLast, m_btnNext])
      part.visible = false;
    for (const slot of JADE_SLOTS)
      gui[`m_SoulJadeItem${slot}`].onClick(() => {
        if (KnightSoulJadeUtil.checkSoulJadeSlotUnlock(this.roleInfo.level, slot, true))
          this.view.select(this.roleInfo, slot);
      });
  }

  showSoulJadeInfo(hero: RoleInfoSC, { attrList }: BiographySC): void {
    // Where the player's own data has no earlier record under this id, the hero is compared with
    // itself, so drawSlot sees no difference.
    const before = muser.myData.getRoleOldInfoByRoleUId(hero.roleUId) ?? hero;
    this.roleInfo = hero;
    this.view.select(hero, 1);
    for (const slot of JADE_SLOTS) this.view.drawSlot(hero, slot, before);
    // A biography without the fight attribute shows 0.
    this.view.drawHero(hero, attrList.find(({ attrId }) => attrId === mknightConst.ATTR_ID.FIGHT)?.value ?? 0);
  }
}
