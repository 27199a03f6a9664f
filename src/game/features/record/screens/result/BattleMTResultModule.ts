/*
 * Shows the result of a fight with several bouts: the bout score and both sides' heads at the top,
 * then one row per bout with the heroes of each side on their places. Before each showing the
 * fight records are grouped into sides, the top is filled from the left and right side, and then
 * the row count is set, whose renderer reads the grouped data. The list's height is fitted once
 * the rows are there, and again when the window changes size.
 */
import { EventManager, fClass, mapplicationEvent, mstring } from '#src/framework';
import { mbattleConst } from '#src/game/features/battle/BattleConst';
import { BattleLogic } from '#src/game/features/battle/BattleLogic';
import { muser } from '#src/game/player/UserData';
import { mroleUtil } from '#src/game/widgets/heroes/RoleUtil';
import { yesNo } from '#src/game/widgets/yesNo';
import {
  type BattleMTLHeadGui,
  type BattleMTRHeadGui,
  type BattleMTRoleItemGui,
  type BattleMTRolesGui,
  BattleMultTeamUIGui,
} from '#src/gen/gui/Battle';
import type { CompHeadGui } from '#src/gen/gui/Common';
import type { FightRecordBaseInfo, KnightInfo } from '#src/gen/messages';
import { showSide } from '../showSide';
import { BattleResultModuleBase } from './BattleResultModuleBase';

type SideKey = string | number;
type SideHead = BattleMTLHeadGui | BattleMTRHeadGui;

interface Side {
  info: FightRecordBaseInfo;
  /** By team index, then by place. */
  posRole: Record<number, KnightInfo>[];
}

const { WIN_STATE, RESULT_MULT_TEAM, ROLE_NUM_MAX } = mbattleConst;
const FRONT_PLACES = 3;
const LIST_MARGIN = 12;
const FALLEN_ALPHA = 0.7;

/**
 * An undefined state, as from a missing side, counts as not won.
 */
const winPage = (state: number | undefined) => yesNo(state === WIN_STATE);

/** After a fight of several bouts, and after every fight of the sword tournament: the score and each bout's teams. */
@fClass('BattleMTResultModule')
export class BattleMTResultModule extends BattleResultModuleBase<BattleMultTeamUIGui> {
  override guiCls = BattleMultTeamUIGui;

  /** `pList` has the keys of the sides, the left one first. */
  private mData = { pList: [] as SideKey[], pMap: new Map<SideKey, Side>() };

  protected override initViews(): void {
    this.btnRecord = this.guiComp.m_btnRecord;
    this.guiComp.m_list.itemRenderer = (i, row) => this.roleListRender(i, row);
  }

  protected override addLogicEvents(): void {
    super.addLogicEvents();
    this.listen(EventManager.instance, mapplicationEvent.ON_WIN_RESIZE, this.fitList);
  }

  protected override beforeShow(): void {
    super.beforeShow();
    this.initInfo();
  }

  /**
   * Indexes the heroes by side, team and place, so that a row can look each one up directly. A Map
   * keeps the order of insertion, which makes the side of the first record the left one.
   */
  private _parseFightRecord(records: readonly FightRecordBaseInfo[]): void {
    const pMap = new Map<SideKey, Side>();
    for (const info of records) {
      // A non-zero monId identifies the side, otherwise playerId does. Records with the same key
      // share one Side, whose info stays that of the first of them.
      const key = info.monId || info.playerId;
      const side = pMap.get(key) ?? { info, posRole: [] };
      pMap.set(key, side);
      info.teamKnightInfo.forEach(({ roleListInfo }, team) => {
        // Entries are created when their first hero arrives: a hero at pos 5 of team 0 lands in
        // posRole[0][5]. A second hero with the same team and pos would replace the first.
        for (const hero of roleListInfo) (side.posRole[team] ??= {})[hero.pos] = hero;
      });
    }
    this.mData = { pList: [...pMap.keys()], pMap };
  }

  private _setScore(head: SideHead, points: number | undefined): void {
    head.m_compIcon.visible = points !== undefined;
    // Undefined means the fight has no points, which is not the same as 0: zero points show as +0
    // on the winning page.
    if (points === undefined) return;
    head.m_compIcon.text = points >= 0 ? `+${points}` : String(points);
    head.m_ctrlWin.selectedPage = yesNo(points >= 0);
  }

  private initInfo(): void {
    const { fightInfo, fightType, extData } = this.moduleData;
    const { m_ctrlWin, m_compTop, m_list } = this.guiComp;
    this._parseFightRecord(fightInfo.fightRecordList);
    const [left, right] = [...this.mData.pMap.values()].map(side => side.info);
    const bouts = left?.teamWins ?? [];
    // Bouts are counted from the left side, and each one it did not win goes to the right: three
    // bouts with two wins read 2:1.
    const won = bouts.filter(state => state === WIN_STATE).length;
    m_ctrlWin.selectedPage = winPage(left?.win);
    m_compTop.m_lblTitScore.text = `${won}:${bouts.length - won}`;
    this.setTopHead(m_compTop.m_headL, left);
    this.setTopHead(m_compTop.m_headR, right);

    // extData is read as points only for the fight types in RESULT_MULT_TEAM, and only while
    // isRecord is not set. Otherwise points is null, and _setScore hides both badges.
    const hasPoints = !BattleLogic.instance.isRecord && RESULT_MULT_TEAM.includes(fightType!);
    const points = (hasPoints ? extData : null) as { addSocre: number; targetAddSocre: number } | null | undefined;
    this._setScore(m_compTop.m_headL, points?.addSocre);
    this._setScore(m_compTop.m_headR, points?.targetAddSocre);

    m_list.reset();
    m_list.numItems = left?.teamKnightInfo.length ?? 0;
    this.fitList();
  }

  /** More bouts than the screen has room for scroll. */
  private fitList(): void {
    const { m_compTop, m_list, m_bottomNode } = this.guiComp;
    m_list.y = m_compTop.y + m_compTop.height + LIST_MARGIN;
    // Uses the y set just above. With the list's top at 300 and the bottom node at 900, the height
    // is at most 900 - 300 - 12 = 588; shorter content gets just its own height.
    m_list.height = Math.min(m_list.scrollPane.contentHeight, m_bottomNode.y - m_list.y - LIST_MARGIN);
  }

  private setTopHead(head: SideHead, info: FightRecordBaseInfo | undefined): void {
    head.visible = !!info;
    if (!info) return;
    head.m_ctrlSelf.selectedPage = yesNo(info.playerId === muser.myData.attrInfo.playerId);
    showSide(info, head.m_head, head.m_lblName, head.m_roleTitle);
  }

  private roleListRender(index: number, row: BattleMTRoleItemGui): void {
    const [left, right] = this.mData.pList.map(key => this.mData.pMap.get(key));
    row.m_lblTit.text = mstring.replaceString(this.mLang.BOUNT_TIT1, index + 1);
    row.m_ctrlWin.selectedPage = winPage(left?.info.teamWins[index]);
    this.setRoleInfo(index, left, row.m_roleL);
    this.setRoleInfo(index, right, row.m_roleR);
  }

  private setRoleInfo(team: number, side: Side | undefined, block: BattleMTRolesGui): void {
    // Places count from 1 and list cells from 0, so the first list shows places 1 to 3 and the
    // second starts at place 4. A side without this team gives an empty object, and all its cells
    // are drawn as empty heads.
    const heroes = side?.posRole[team] ?? {};
    block.m_ctrlWin.selectedPage = winPage(side?.info.teamWins[team]);
    block.m_list3.itemRenderer = (i, cell) => this.setOneHead(heroes[i + 1], cell.m_head);
    block.m_list4.itemRenderer = (i, cell) => this.setOneHead(heroes[FRONT_PLACES + i + 1], cell.m_head);
    block.m_list3.numItems = FRONT_PLACES;
    block.m_list4.numItems = ROLE_NUM_MAX - FRONT_PLACES;
  }

  private setOneHead(hero: KnightInfo | undefined, head: CompHeadGui): void {
    if (hero) mroleUtil.setRoleHeadInfo(head, hero.roleCfgId, hero.level, false, hero.breakLv, false);
    else mroleUtil.setRoleHeadInfoNull(head);
    // Mask, grey and alpha are set for empty places too, so a head that is drawn again keeps
    // nothing from its last hero.
    head.m_maskState.selectedPage = hero ? 'no' : 'yes';
    head.grayed = hero?.isDead === 1;
    head.alpha = head.grayed ? FALLEN_ALPHA : 1;
  }
}
