/*
 * Draws a skill tree as grids joined by lines, with a state text or layer picture for each skill.
 * Drawing clears both layers, then walks from the start grid along `next`, depth first. Each grid
 * is recorded as soon as it is placed, because the lines that leave it take their starting point
 * from it, and because the record stops a second visit. Progress decides the look: a grid is
 * unlocked if the hero's tree has an entry for it, and a line is lit if both of its ends are
 * unlocked.
 */
import { mlang, mstring, mtime, mtrace } from '#src/framework';
import {
  SkillGridLine1Gui,
  SkillGridLine2Gui,
  SkillGridLine3Gui,
  SkillGridLine4Gui,
  type SkillTreeGridLayerGui,
  type SkillTreeSkillGui,
  SkillTreeSkillItemGui,
} from '#src/gen/gui/Knight';
import type { SkillInfo, SkillTreeInfo } from '#src/gen/messages';
import { mcommonConst } from '#src/game/config/CommonConst';
import { PkgBundleName } from '#src/game/config/PkgBundleName';
import { KnightSkillCfg, type SkillTreeGraph, type SkillTreeGridNode } from '#src/game/features/skill/KnightSkillCfg';
import { mskillConst } from '#src/game/features/skill/SkillConst';
import { mroleUtil } from '#src/game/widgets/heroes/RoleUtil';
import { mitemUtil } from '#src/game/widgets/items/ItemUtil';
import { mspriteUtil } from '#src/game/widgets/SpriteUtil';

const { V, H, R_V_H_V } = mskillConst.SKILL_TREE_LINE_TYPE;
/** By line type, from 1. */
const LINES = [SkillGridLine1Gui, SkillGridLine2Gui, SkillGridLine3Gui, SkillGridLine4Gui];
const HALF_LINE = 18;
/** By a skill's layer, from 1. */
const LAYER_PICTURES = [
  'X_xk_zt_ckmj',
  'X_xk_zt_lyxd',
  'X_xk_zt_dtrs',
  'X_xk_zt_rhgt',
  'X_xk_zt_lhcq',
  'X_xk_zt_dfzj',
  'X_xk_zt_fpgz',
  'X_xk_zt_csrh',
];
/** The state line hangs below the grid's box. */
const FOOT = 30;

const yesNo = (flag: unknown) => (flag ? 'yes' : 'no');

/** What a hero has made of a tree. */
export interface TreeProgress {
  /**
   * Without a tree, all grids are drawn locked.
   */
  tree?: SkillTreeInfo;
  /**
   * By skill id, not by grid id.
   */
  learned: ReadonlyMap<number, SkillInfo>;
}

/** Draws a skill tree, its grids over its lines. The tree's positions count from the top of the page. */
export class SkillTreeCanvas {
  /**
   * By grid id. It serves as the list of visited grids, as the source of line positions and for
   * measuring the page.
   */
  private readonly grids = new Map<number, SkillTreeSkillItemGui>();

  constructor(
    private readonly area: SkillTreeGridLayerGui,
    private readonly onTap: (node: SkillTreeGridNode) => void,
  ) {}

  draw(graph: SkillTreeGraph, progress: TreeProgress): void {
    const { m_moveComp: root } = this.area;
    root.m_gridCtx.removeChildren(true);
    root.m_lineCtx.removeChildren(true);
    this.grids.clear();
    this.drawFrom(graph.gridMap[graph.startGridId]!, graph, progress);
    // The page ends below the lowest grid: one at y 800 with height 120 gives 800 + 120 + 30 =
    // 950. The start grid is always drawn, so there is at least one value to compare.
    root.height = root.m_gridCtx.height = Math.max(
      ...[...this.grids.values()].map(grid => grid.y + grid.height + FOOT),
    );
    this.area.scrollPane!.posY = 0;
  }

  /** A grid that follows two others is drawn once. */
  private drawFrom(node: SkillTreeGridNode, graph: SkillTreeGraph, progress: TreeProgress): void {
    // The line to a known grid has been drawn by the caller already. With 1 leading to 2 and 3,
    // and both leading to 4, this makes four grids and four lines. It also ends the walk if the
    // graph has a loop.
    if (this.grids.has(node.gridId)) return;
    const isUnlocked = (gridId: number) => !!progress.tree?.treeMap[gridId];
    this.drawGrid(node, isUnlocked(node.gridId), progress);
    for (const nextId of node.next) {
      const next = graph.gridMap[nextId]!;
      this.drawLine(node, next, graph.line[node.gridId]![nextId]!, isUnlocked(node.gridId) && isUnlocked(nextId));
      this.drawFrom(next, graph, progress);
    }
  }

  private drawGrid(node: SkillTreeGridNode, isUnlocked: boolean, { tree, learned }: TreeProgress): void {
    const grid = this.area.m_moveComp.m_gridCtx.addChild(SkillTreeSkillItemGui.createInstance());
    const { m_item: item } = grid;
    const skill = KnightSkillCfg.getSkillCfg(node.skillId);
    this.grids.set(node.gridId, grid);
    // Centres the grid on the node's x: at x 300 with a width of 100 it starts at 250. The offsets
    // of the area and of the item are taken off y, since node positions count from the page's top.
    grid.setXY(node.x - grid.width / 2, node.y - this.area.y - item.y - grid.height / 2);
    grid.onClick(() => this.onTap(node));
    grid.m_ctrlUse.selectedPage = yesNo(tree?.useGride === node.gridId);
    item.m_ctrlUnlock.selectedPage = yesNo(isUnlocked);
    // A grid without a skill row stays in place and can be tapped, so lines from it still find
    // their start; only icon, name and state are left out.
    if (!skill) return;
    mitemUtil.setSkillIcon(node.skillId, item.m_maskIcon.m_icon);
    mitemUtil.setSkillIcon(node.skillId, item.m_blockIcon);
    mroleUtil.setSkillTypeIcon(item.m_iconFlag, skill);
    item.m_lblSkillName.text = skill.SkillName;
    item.m_lblSkillName.color = mcommonConst.QUALITY_COLOR[skill.Quality]!;
    drawState(item, isUnlocked, isUnlocked ? learned.get(node.skillId) : undefined);
  }

  private drawLine(from: SkillTreeGridNode, to: SkillTreeGridNode, type: number, isLit: boolean): void {
    const line = LINES[type - 1]?.createInstance();
    // An unknown type is logged and its line left out, while the walk goes on.
    if (!line) return mtrace.error('not find line type!!!', type);
    const { x, y, m_iconBg: icon } = this.grids.get(from.gridId)!;
    // The height keeps its sign, so the drawing relies on the next grid not lying above this one.
    const [width, height] = [Math.abs(to.x - from.x), to.y - from.y];
    this.area.m_moveComp.m_lineCtx.addChild(line);
    line.m_ctrlLight.selectedPage = yesNo(isLit);
    line.setXY(x + icon.x + icon.width / 2, y + icon.y + icon.height / 2);
    // A straight line keeps its own thickness and is stretched in one direction only; the bent
    // ones fill the whole box between both grids.
    line.setSize(type === V ? line.width : width, type === H ? line.height : height);
    // Shifts a straight line back by half its thickness, so that it runs through the middle of the
    // icon.
    if (type === V) line.x -= HALF_LINE;
    if (type === H) line.y -= HALF_LINE;
    // These lines run to the left, but x is their left edge. From x 400 to x 250 the width is 150,
    // so the line starts 150 further left.
    if (type === R_V_H_V || (type === H && to.x < from.x)) line.x -= width;
  }
}

/** The layer that a learned skill has reached; while it breaks through, the time that is left instead. */
function drawState(item: SkillTreeSkillGui, isUnlocked: boolean, skill: SkillInfo | undefined): void {
  const { NOT_LEARN, NOT_UNLOCK, CD, BREAK_DONE } = mlang.text('KNIGHT').SKILL_TREE;
  // A running challenge takes precedence over a breakthrough; 0 means that no timer is set.
  const end = skill ? skill.challengeTime || skill.breakTime : 0;
  // breakLvl 1 takes the first picture. Level 0 gives index -1, hence no picture.
  const picture = skill && LAYER_PICTURES[skill.breakLvl - 1];
  item.m_groupLv.visible = !!skill && end <= 0;
  if (picture) mspriteUtil.setSpriteFrameFromPkg(PkgBundleName.Knight, picture, item.m_iconLevel);
  // With the clock at 1000, an end of 1600 shows the time left, 900 shows BREAK_DONE, and 0 leaves
  // the text empty.
  if (!skill) item.m_lblState.text = isUnlocked ? NOT_LEARN : NOT_UNLOCK;
  else if (end > mtime.getTime()) item.m_lblState.text = mstring.replaceString(CD, mtime.diffServerTime(end, true).str);
  else item.m_lblState.text = end > 0 ? BREAK_DONE : '';
}
