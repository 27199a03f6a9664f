/*
 * Shows a hero's biography page by page and requests the reward for reading it. On opening, update
 * cuts the configured text into pages and shows the first; the two buttons then move through
 * turnTo, which alone changes the page index after that.
 */
import { fClass, FViewBinder, type OpenData } from '#src/framework';
import { muser } from '#src/game/player/UserData';
import { CompPanelUIBase, type PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { mroleUtil } from '#src/game/widgets/heroes/RoleUtil';
import { KnightBiographyUIGui } from '#src/gen/gui/Knight';
import { mknightProto } from '../../KnightProto';
import { RoleCfg } from '../../RoleCfg';
import { storyPages } from '../../storyPages';

/** A hero's story. Opening it claims the handbook's reward. */
@fClass('KnightBiographyModule')
export class KnightBiographyModule extends CompPanelUIBase<KnightBiographyUIGui, OpenData<'KnightBiographyModule'>> {
  override guiCls = KnightBiographyUIGui;
  override binderCls = KnightBiographyBinder;
  override defData: PanelOptions = { showBack: true };
}

@fClass('KnightBiographyBinder')
class KnightBiographyBinder extends FViewBinder<KnightBiographyModule> {
  private pages: string[][] = [];
  private index = -1;

  override addEvents(): void {
    this.guiComp.m_btnLast.onClick(() => this.turnTo(this.index - 1));
    this.guiComp.m_btnNext.onClick(() => this.turnTo(this.index + 1));
  }

  override update({ roleId }: OpenData<'KnightBiographyModule'>): void {
    const { m_knightName, m_content, m_pageState, m_picHero } = this.guiComp;
    this.pages = storyPages(RoleCfg.getRoleBiographyCfg()?.[roleId]?.Story ?? '');
    // No page is current until turnTo accepts one. A hero without a story yields no pages, so the
    // index stays at -1 and the text stays blank.
    this.index = -1;
    m_content.text = '';
    m_knightName.text = RoleCfg.getRoleCfg(roleId)?.RoleName ?? '';
    mroleUtil.setRolePic(roleId, m_picHero);
    m_pageState.selectedPage = this.pages.length ? 'biography' : 'empty';
    this.turnTo(0);
    // Asked at opening, whether or not the player turns the pages.
    if (muser.myData.hasRoleHBRewCanGet(roleId))
      mknightProto.firstRoleRewardReq(muser.myData.getRoleInfoByRoleId(roleId)!.roleUId);
  }

  private turnTo(index: number): void {
    const { m_content, m_btnLast, m_btnNext } = this.guiComp;
    // A page outside the range is undefined and ends the call, so the index stays valid. A single
    // paragraph of 300 characters makes 15 lines and thus two pages, of 14 lines and 1: page 0
    // offers only the next button, page 1 only the last one.
    const lines = this.pages[index];
    if (!lines) return;
    this.index = index;
    m_content.text = lines.join('\n');
    m_btnLast.visible = index > 0;
    m_btnNext.visible = index < this.pages.length - 1;
  }
}
