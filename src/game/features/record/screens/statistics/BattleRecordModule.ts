/*
 * Runs the statistics screen: a data page and a hero page, team tabs shared by both, and a replay
 * button. Opening data goes through update, which hands the sides to both page models and then
 * calls showPage. That switches the page and calls showTeam, which fills the list of the current
 * page only. Clicks on page buttons and team tabs enter the same chain further down.
 */
import { fClass, FViewBinder, mtrace, type OpenData } from '#src/framework';
import { SoundId } from '#src/game/config/SoundConst';
import { CompPanelUIBase, type PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { yesNo } from '#src/game/widgets/yesNo';
import { BattleRDUIGui } from '#src/gen/gui/Lobby';
import { ownSideFirst } from '../../ownSideFirst';
import { mbattleRecordConst, type RecordDataType } from '../../BattleRecordConst';
import { BattleRecordLogic } from '../../BattleRecordLogic';
import { mbattleRecordProto } from '../../BattleRecordProto';
import { BattleDataRoleEquipModel } from './BattleDataRoleEquipModel';
import { BattleDataRoleHurtModel } from './BattleDataRoleHurtModel';

const { HURT, EQUIP } = mbattleRecordConst.RECORD_DATA_TYPE;

/** The statistics of a finished fight, and the way to its replay. */
@fClass('BattleRecordModule')
export class BattleRecordModule extends CompPanelUIBase<BattleRDUIGui, OpenData<'BattleRecordModule'>> {
  override guiCls = BattleRDUIGui;
  /**
   * The binder class is declared further down. That works because this field is initialised when a
   * module is constructed, not when the class is defined.
   */
  override binderCls = BattleRecordBinder;
  override depLogic = BattleRecordLogic;
  override langKey = mbattleRecordConst.LANG_KEY;
  override defData: PanelOptions = { showBack: true };
}

@fClass('BattleRecordBinder')
class BattleRecordBinder extends FViewBinder<BattleRecordModule> {
  /**
   * Null until update has chosen a page, so that the first showPage call is not taken for a
   * repeat.
   */
  private page: RecordDataType | null = null;
  private teamIdx = 0;
  /**
   * The keys are the values of RecordDataType, so showTeam can pick the model by the current page.
   */
  private pages!: { HURT: BattleDataRoleHurtModel; EQUIP: BattleDataRoleEquipModel };

  override initViews(): void {
    const { m_listRoleHurt, m_listRoleEquip, m_compTeam } = this.guiComp;
    this.pages = {
      HURT: new BattleDataRoleHurtModel(m_listRoleHurt),
      EQUIP: new BattleDataRoleEquipModel(m_listRoleEquip),
    };
    m_compTeam.m_list.itemRenderer = (i, tab) => (tab.title = String(i + 1));
  }

  override addEvents(): void {
    const { m_btnData, m_btnKinght, m_btnPlay, m_compTeam } = this.guiComp;
    m_btnData.onClick(() => this.showPage(HURT), this, 0, SoundId.PAGE);
    m_btnKinght.onClick(() => this.showPage(EQUIP), this, 0, SoundId.PAGE);
    m_btnPlay.onClick(this.play, this);
    m_compTeam.m_list.onClickItem(i => this.showTeam(i));
  }

  override updateLang(): void {
    const { m_btnData, m_btnKinght, m_btnPlay } = this.guiComp;
    m_btnData.title = this.mLang.BTN_DATA_INFO;
    m_btnKinght.title = this.mLang.BTN_KNIGHT_INFO;
    m_btnPlay.title = this.mLang.BTN_PLAY;
  }

  override update({ dataList, selPage = HURT }: OpenData<'BattleRecordModule'>): void {
    const sides = ownSideFirst(dataList);
    // The first side alone decides how many tabs there are. Without sides the count is 0, and the
    // tabs are off as they are for a single team.
    const teamCount = sides[0]?.teamKnightInfo.length ?? 0;
    this.guiComp.m_ctrlTeam.selectedPage = yesNo(teamCount > 1);
    this.guiComp.m_compTeam.m_list.numItems = teamCount;
    this.pages.HURT.update(sides);
    this.pages.EQUIP.update(sides);
    this.teamIdx = 0;
    // Clearing the page forces a redraw. Otherwise showPage would return early when new data
    // arrives for the page already on show, and the old rows would stay.
    this.page = null;
    this.showPage(selPage);
  }

  showPage(page: RecordDataType): void {
    if (page === this.page) return;
    this.page = page;
    const { m_dataState, m_btnData, m_btnKinght, m_compTit } = this.guiComp;
    const isHurt = page === HURT;
    m_dataState.selectedPage = isHurt ? 'hurt' : 'equip';
    m_btnData.selected = isHurt;
    m_btnKinght.selected = !isHurt;
    m_compTit.text = isHurt ? this.mLang.BTN_DATA_INFO : this.mLang.BTN_KNIGHT_INFO;
    // The team index survives a page switch: with the third team chosen on one page, the other
    // opens on the third team too.
    this.showTeam(this.teamIdx);
  }

  private showTeam(index: number): void {
    this.teamIdx = index;
    this.guiComp.m_compTeam.m_list.selectedIndex = index;
    // The page is set by then, since showPage assigns it before calling here.
    this.pages[this.page!].showTeam(index);
  }

  /**
   * A playFunc given by the opener takes precedence; a replay is requested by fightId only without
   * one. The screen hides in either case.
   */
  private play(): void {
    const { playFunc, fightId, fightType } = this.moduleData;
    this.module.hide();
    if (playFunc) playFunc();
    else if (fightId) mbattleRecordProto.toBattleRecordReplayReq({ fightId, fightType });
    else mtrace.error('fightId should not be null!!!');
  }
}
