/*
 * Hosts the editor for one preset and connects it to saving, hero updates and drafts. update loads
 * the preset by its fid; from then on hero events redraw cards or the fight power. Leaving without
 * a save may bring up a notice, and the isSent flag tells the two ways of closing apart.
 */
import { fClass, FViewBinder, mlang, mmodule, type OpenData } from '#src/framework';
import { KnightModuleBase } from '#src/game/bases/heroes/KnightModuleBase';
import { ModuleName } from '#src/game/config/ModuleName';
import { FrontBackLogic } from '#src/game/features/login/FrontBackLogic';
import { muser } from '#src/game/player/UserData';
import type { FullScreenOptions } from '#src/game/shell/CompFullUIBase';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import { KnightFSRoleUIGui } from '#src/gen/gui/Knight';
import { KnightDetailLogic } from '../../KnightDetailLogic';
import { mknightEvent } from '../../KnightEvent';
import { KnightFormationLogic } from '../../KnightFormationLogic';
import { mknightProto } from '../../KnightProto';
import { heroOf } from '../drawing';
import { KnightFSRoleModel } from './KnightFSRoleModel';

/** The editor of one preset line-up. */
@fClass('KnightFSRoleModule')
export class KnightFSRoleModule extends KnightModuleBase<KnightFSRoleUIGui, OpenData<'KnightFSRoleModule'>> {
  override guiCls = KnightFSRoleUIGui;
  override binderCls = KnightFSRoleBinder;
  override defData: FullScreenOptions = { showBack: true };
}

@fClass('KnightFSRoleBinder')
class KnightFSRoleBinder extends FViewBinder<KnightFSRoleModule> {
  private editor!: KnightFSRoleModel;
  /**
   * Set by save and cleared by update, so a save made in one opening does not silence the notice
   * in the next.
   */
  private isSent = false;

  override initViews(): void {
    this.editor = new KnightFSRoleModel(this.guiComp);
  }

  override addEvents(): void {
    this.guiComp.m_btnSave.onClick(() => this.save());
    this.guiComp.m_pos.onClick(() => mmodule.showGuiModule(ModuleName.BattlePosAdditionModule));
    this.listen(muser.myData, muser.USER_DATA_EVENT.ROLE_INFO_UPDATE, ({ roleUId }) =>
      this.editor.updateRoleInfo(heroOf(roleUId)),
    );
    // A hero's power comes after the rest of his record.
    this.listen(KnightDetailLogic.instance, mknightEvent.KNIGHT_EVENT.ATTR_UPDATE, () => this.editor.updateFight());
    // The game may not come back from the background, so the draft is kept as soon as it is
    // hidden.
    this.listen(FrontBackLogic.instance, FrontBackLogic.EVENT_HIDE, () => this.editor.oTeamModel.keepDraft());
  }

  override update({ fid }: OpenData<'KnightFSRoleModule'>): void {
    this.isSent = false;
    this.guiComp.m_ctrlTeam.selectedPage = 'no';
    this.editor.load(fid);
  }

  override beforeHide(): void {
    // keepDraft stands first so that it runs after a save too; the toast needs both its true
    // result and no request sent.
    if (this.editor.oTeamModel.keepDraft() && !this.isSent) mpopupUtil.toast(mlang.text('TOAST').NOT_SAVED);
  }

  override onHide(): void {
    this.editor.oTeamModel.keepDraft();
  }

  override onDispose(): void {
    this.editor.dispose();
  }

  private save(): void {
    const { fid } = this.moduleData;
    // The request holds the name as well, so the stored one is sent along with the new places.
    const name = KnightFormationLogic.instance.getBattleFormationByFid(fid)?.name ?? '';
    mknightProto.setFormationReq({ fid, name, posMap: this.editor.posMap });
    // Must come before hide, since beforeHide reads it and would otherwise report the line-up as
    // not saved.
    this.isSent = true;
    this.module.hide();
  }
}
