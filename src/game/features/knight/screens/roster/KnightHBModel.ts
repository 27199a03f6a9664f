/*
 * Draws the handbook as one list in which a title row for each camp is followed by rows of hero
 * cards. The filter owns the choice of camp and calls buildGrid, which flattens the result into
 * rows, updates the owned count and scrolls to a waiting reward. The list then asks drawRow for
 * the rows in view, and a click on a card opens the hero's page with the filtered heroes to step
 * through.
 */
import { mmodule } from '#src/framework';
import { mcommonConst } from '#src/game/config/CommonConst';
import type { Row } from '#src/game/config/GameCfg';
import { ModuleName } from '#src/game/config/ModuleName';
import { CommonFilterRole } from '#src/game/lineup/CommonFilterRole';
import { muser } from '#src/game/player/UserData';
import { mroleUtil } from '#src/game/widgets/heroes/RoleUtil';
import { yesNo } from '#src/game/widgets/yesNo';
import { KnightCardItemGui, KnightCardTypeGui, type KnightHBListGui, type KnightHBRowGui } from '#src/gen/gui/Knight';
import type { UiRichText } from '#src/uikit';
import { RoleCfg } from '../../RoleCfg';
import { setRed } from '#src/game/widgets/setRed';

export const itemType = { Title: 1, Card: 2 } as const;

type Role = Row<'role'>;
/**
 * The type field decides which content a row has, and drawRow narrows on it.
 */
type GridRow = { type: typeof itemType.Title; camp: 1 | 2 | 3 | 4 } | { type: typeof itemType.Card; roles: Role[] };

const { ALL, HONEST, EVIL, NEUTRAL, QUNHAO } = mcommonConst.ROLE_CAMPID;
/**
 * Pixels across a row: the four cards start at 12, 192, 372 and 552.
 */
const CARDS = { IN_ROW: 4, LEFT: 12, STEP: 180 };
const TITLE_X = 180;
const QUALITY_PAGE: Readonly<Record<number, 'blue' | 'purple' | 'yellow' | 'red'>> = {
  3: 'blue',
  4: 'purple',
  5: 'yellow',
  7: 'red',
};

/** The handbook page: all heroes by camp, owned or not. */
export class KnightHBModel {
  private readonly filter: CommonFilterRole<Role>;
  private rows: GridRow[] = [];

  constructor(
    private readonly view: KnightHBListGui,
    private readonly counter: UiRichText,
    private readonly onCardClosed: () => void,
  ) {
    const { m_list, m_compFaction } = view;
    // The filter gets a copy, so the array held by the config stays untouched.
    this.filter = new CommonFilterRole(m_compFaction, null, [...RoleCfg.getAllDisplayRoleCfg()]);
    this.filter.initHeadCells = () => this.buildGrid();
    // The grid goes by camps, so the factions are never unfolded.
    this.filter.setFactionListState = () => {};
    m_list.itemRenderer = (i, row) => this.drawRow(row, this.rows[i]!);
    m_list.setVirtual();
  }

  updateRoleList(): void {
    // The grid is not built here; the filter reaches buildGrid through initHeadCells.
    this.filter.setSelectCampId(ALL);
  }

  setHBRewGeted(): void {
    this.view.m_list.refresh();
  }

  buildGrid(): void {
    const { m_list } = this.view;
    // While the list is hidden, the rows and the counter keep their last state.
    if (!m_list.visible) return;
    const chosen = this.filter.getSelCampId();
    const camps = [HONEST, EVIL, NEUTRAL, QUNHAO].filter(camp => chosen === ALL || camp === chosen);
    const rolesOf = (camp: number) => this.filter.getFilterInfo().camp[camp] ?? [];
    this.rows = camps.flatMap((camp): GridRow[] => {
      const roles = rolesOf(camp);
      // Cuts the camp's heroes into rows of four; nine heroes make three rows, of 4, 4 and 1.
      const cards = Array.from({ length: Math.ceil(roles.length / CARDS.IN_ROW) }, (_, i) => ({
        type: itemType.Card,
        roles: roles.slice(i * CARDS.IN_ROW, (i + 1) * CARDS.IN_ROW),
      }));
      // A camp with no heroes to show gets no title either.
      return cards.length ? [{ type: itemType.Title, camp }, ...cards] : [];
    });

    // Counted over the chosen camps, so both numbers of the counter follow the filter.
    const listed = camps.flatMap(rolesOf);
    const owned = listed.filter(role => muser.myData.hasRoleByRoleId(role.RoleID));
    this.counter.text = `<color=#98f98e>${owned.length}</c>/${listed.length}`;

    // The first row of cards holding a reward still to be taken, or -1 without one. Row 0 is a
    // title whenever there are rows, so the test for more than 0 below misses nothing.
    const waiting = this.rows.findIndex(
      row => row.type === itemType.Card && row.roles.some(role => muser.myData.hasRoleHBRewCanGet(role.RoleID)),
    );
    m_list.reset();
    m_list.numItems = this.rows.length;
    if (waiting > 0) m_list.scrollToView(waiting);
  }

  private drawRow(view: KnightHBRowGui, row: GridRow): void {
    const { m_list } = this.view;
    // The list reuses row views, so the former title or cards go back to the pool before new ones
    // are added. Looping over a copy matters because removal shortens the children as it goes.
    for (const child of view.children.slice()) {
      child.removeFromParent();
      m_list.returnToPool(child);
    }
    if (row.type === itemType.Title) {
      const title = view.addChild(m_list.getFromPool(KnightCardTypeGui.URL) as KnightCardTypeGui);
      title.setXY(TITLE_X, 0);
      title.m_camp.selectedPage = `camp${row.camp}`;
    } else
      row.roles.forEach((role, i) => {
        const card = view.addChild(m_list.getFromPool(KnightCardItemGui.URL) as KnightCardItemGui);
        card.setXY(CARDS.LEFT + CARDS.STEP * i, 0);
        this.drawCard(card, role);
      });
    // Titles and cards may differ in height, so the row takes that of its first child. One is sure
    // to exist, since rows of cards are built with at least one hero.
    view.height = view.getChildAt(0)!.height;
  }

  private drawCard(card: KnightCardItemGui, { RoleID: roleId, RoleName, Quality }: Role): void {
    mroleUtil.setRolePic(roleId, card.m_picRole.m_loaderHero);
    mroleUtil.setRoleFactionIcon(roleId, card.m_faction);
    card.m_roleName.text = RoleName;
    // Qualities without an entry fall back to the blue page.
    card.m_quality.selectedPage = QUALITY_PAGE[Quality] ?? 'blue';
    card.m_isOwn.selectedPage = yesNo(muser.myData.hasRoleByRoleId(roleId));
    setRed(card, muser.myData.hasRoleHBRewCanGet(roleId));
    // The hero list is asked of the filter at the click, so the handbook steps through the heroes
    // chosen by then.
    card.setClick(() =>
      mmodule.showGuiModule(ModuleName.KnightHandbookModule, {
        roleId,
        campArray: this.filter.getRoleList(),
        closeCallback: this.onCardClosed,
        closeTarget: this.view.node,
      }),
    );
  }
}
