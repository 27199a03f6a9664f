import { fClass, mlang, mstring } from '#src/framework';
import { KnightStageCfg } from '#src/game/features/knight/KnightStageCfg';
import { TeamDrag } from '#src/game/lineup/TeamDrag';
import { mroleUtil } from '#src/game/widgets/heroes/RoleUtil';
import { yesNo } from '#src/game/widgets/yesNo';
import type { SwordFidCompareItemGui, SwordFidItemGui, SwordPreVSUIGui } from '#src/gen/gui/Sword';
import type { FormationPosInfo } from '#src/gen/messages';
import { mswordUtil } from '../SwordUtil';

const ROWS = 5;
const PLACES = [1, 2, 3, 4, 5, 6, 7] as const;

/** The teams of both sides, bout by bout. The player's own can be dragged into another order. */
@fClass('SwordCompareModel')
export class SwordCompareModel {
  private readonly drag: TeamDrag<SwordFidItemGui>;
  private own: FormationPosInfo[] = [];
  private foe: readonly FormationPosInfo[] = [];

  constructor(private readonly view: SwordPreVSUIGui) {
    const { m_listFidCompare, m_selectFidInfo } = view;
    m_listFidCompare.itemRenderer = (i, row) => this.drawRow(i, row);
    this.drag = new TeamDrag<SwordFidItemGui>(m_selectFidInfo, m_listFidCompare.scrollPane, {
      teams: () => this.own,
      lift: (index, panel) => {
        drawTeam(m_selectFidInfo, this.own[index]);
        drawTeam(panel, { posMap: {} });
      },
      redraw: () => this.redraw(),
    });
  }

  /** `own` has an entry for each bout and is reordered in place; `foe` has only the teams that are known. */
  show(own: FormationPosInfo[], foe: readonly FormationPosInfo[]): void {
    this.own = own;
    this.foe = foe;
    this.redraw();
  }

  redraw(): void {
    const { m_listFidCompare } = this.view;
    this.drag.reset();
    m_listFidCompare.numItems = ROWS;
    m_listFidCompare.scrollPane.scrollTop();
  }

  private drawRow(index: number, row: SwordFidCompareItemGui): void {
    const isUsed = index < this.own.length;
    row.m_showState.selectedPage = yesNo(isUsed);
    // Unused rows would let the list scroll into nothing; an only one stands at its foot, below the duelists.
    row.height = !isUsed ? 0 : this.own.length > 1 ? row.m_fidInfo1.height : this.view.m_listFidCompare.height;
    if (!isUsed) return;
    const name = mstring.replaceString(mswordUtil.lang.PRE_VS.FID_NAME, mlang.text('COMMON').NUMBER_CN[index]!);
    for (const side of [row.m_fidInfo1, row.m_fidInfo2]) {
      const isOwn = side === row.m_fidInfo1;
      side.m_playerType.selectedPage = isOwn ? 'self' : 'other';
      side.m_fidDetail.m_loaderBg.visible = isOwn;
      side.m_lblTeamName.text = name;
      drawTeam(side.m_fidDetail, (isOwn ? this.own : this.foe)[index]);
    }
    if (this.own.length > 1) this.drag.add(index, row.m_fidInfo1.m_fidDetail);
  }
}

/** Without a team its places are drawn as unknown. */
function drawTeam(panel: SwordFidItemGui, team: Pick<FormationPosInfo, 'posMap'> | undefined): void {
  for (const pos of PLACES) {
    const [head, hero] = [panel[`m_role${pos}`], team?.posMap[pos]];
    const level = hero && KnightStageCfg.getKnightStageCfg(hero.breakLv)?.LevelMax;
    if (hero) mroleUtil.setRoleHeadInfo(head, hero.roleId, level ?? hero.level, false, hero.breakLv);
    else mroleUtil.setRoleHeadInfoNull(head, !team);
  }
}
