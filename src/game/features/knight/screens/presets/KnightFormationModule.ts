/*
 * Lists the preset slots, locked ones included, and opens the editor or the naming panel for a
 * chosen one. Rows are numbered from 0 and fids from 1, so the shift by one happens where a row
 * becomes a slot. lockText is the single test for a lock: drawing uses it for the row's look, and
 * open asks it again before showing a module.
 */
import { fClass, FViewBinder, mmodule, mstring } from '#src/framework';
import { ModuleName } from '#src/game/config/ModuleName';
import { GuideCfg } from '#src/game/features/guide/GuideCfg';
import { GUIDE_EVENT_ID } from '#src/game/features/guide/GuideEvent';
import { UnlockLogic } from '#src/game/features/guide/UnlockLogic';
import { muser } from '#src/game/player/UserData';
import { BARE, CompPanelUIBase, type PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import { mroleUtil } from '#src/game/widgets/heroes/RoleUtil';
import { yesNo } from '#src/game/widgets/yesNo';
import { type KnightFormationItemGui, KnightFormationUIGui } from '#src/gen/gui/Knight';
import { mknightEvent } from '../../KnightEvent';
import { KnightFormationLogic } from '../../KnightFormationLogic';

/**
 * The number of heads drawn for a slot that has heroes, empty places among them.
 */
const PLACES = 7;

/** The preset line-ups. It lies over the hero screen, whose tabs stay within reach. */
@fClass('KnightFormationModule')
export class KnightFormationModule extends CompPanelUIBase<KnightFormationUIGui> {
  override guiCls = KnightFormationUIGui;
  override binderCls = KnightFormationBinder;
  override hostNames = [ModuleName.KnightModule];
  override langKey = 'KNIGHT' as const;
  /**
   * Spread into an object of its own, so that a change to these options leaves the shared BARE as
   * it is.
   */
  override defData: PanelOptions = { ...BARE };
}

@fClass('KnightFormationBinder')
class KnightFormationBinder extends FViewBinder<KnightFormationModule> {
  override initViews(): void {
    const { m_list } = this.guiComp;
    m_list.itemRenderer = (i, row) => this.drawSlot(row, i + 1);
    m_list.setVirtual();
  }

  override addEvents(): void {
    this.guiComp.m_list.onClickItem(i => this.open(ModuleName.KnightFSRoleModule, i + 1));
    this.listen(KnightFormationLogic.instance, mknightEvent.FORMATION_EVENT.BATTLE_FORMATION_UPDATE, this.update);
    this.listen(UnlockLogic.instance, GUIDE_EVENT_ID.UPDATE_UNLOCK, this.onBeVisible);
  }

  override update(): void {
    this.guiComp.m_list.reset();
    // One row for each function id, whether its slot is unlocked or not.
    this.guiComp.m_list.numItems = KnightFormationLogic.instance.slotFunctionIds.length;
  }

  /** Heroes may have grown in the hub. */
  override onBeVisible(): void {
    // The number of slots stays as it is, so a redraw of the rows is enough.
    this.guiComp.m_list.refresh();
  }

  /** Empty for a slot that is open. */
  private lockText(fid: number): string {
    // Slot 1 reads entry 0. The fid must lie between 1 and the number of ids, as the assertion
    // does not check it.
    const functionId = KnightFormationLogic.instance.slotFunctionIds[fid - 1]!;
    const unlock = UnlockLogic.instance;
    if (unlock.isUnlockByFunctionId(functionId)) return '';
    const { UnlockType, UnlockProgress } = GuideCfg.getFunctionCfgByFunctionId(functionId)!;
    return unlock.getUnlockTipByUnlockType(Number(UnlockType), Number(UnlockProgress));
  }

  private open(name: 'KnightFSRoleModule' | 'KnightFEditNameModule', fid: number): void {
    // Asked at the click rather than taken from the drawn row, so an unlock since the last drawing
    // counts at once.
    const lockText = this.lockText(fid);
    if (lockText) mpopupUtil.toast(lockText);
    else mmodule.showGuiModule(name, { fid });
  }

  private drawSlot(row: KnightFormationItemGui, fid: number): void {
    const logic = KnightFormationLogic.instance;
    const { ITEM_TIT, ITEM_SET_DESC } = this.mLang.FORMATION;
    const lockText = this.lockText(fid);
    // A locked slot counts as having no heroes, whatever the logic holds for it.
    const hasHeroes = !lockText && logic.checkBattleFormationHeroFid(fid);
    row.m_isDefUnlock.selectedPage = yesNo(lockText);
    row.m_onHeroSate.selectedPage = yesNo(hasHeroes);
    // The fallback uses || so that an empty name is replaced too: slot 3 without a name shows
    // ITEM_TIT with a 3 put in.
    row.m_lblName.text =
      (!lockText && logic.getBattleFormationByFid(fid)?.name) || mstring.replaceString(ITEM_TIT, fid);
    row.m_lblLockDesc.text = lockText;
    row.m_lblDesc.text = ITEM_SET_DESC;
    row.m_listRole.itemRenderer = (i, { m_head }) => {
      const place = logic.getFormationPosRoleUId(fid, i + 1);
      // A place can be vacant, or name a hero the player's data does not hold; both end as an
      // empty head.
      const hero = place && muser.myData.getRoleInfoByRoleUId(place.roleUId);
      if (hero) mroleUtil.setRoleHeadInfo(m_head, hero.roleId, hero.level, false, hero.breakLv);
      else mroleUtil.setRoleHeadInfoNull(m_head);
    };
    row.m_listRole.numItems = hasHeroes ? PLACES : 0;
    row.m_iconInfo.setClick(event => {
      // Keeps the click from reaching the list's item handler, which would open the line-up editor
      // as well.
      event.stop();
      this.open(ModuleName.KnightFEditNameModule, fid);
    });
  }
}
