/*
 * Builds the views of a skill tree from a graph and keeps them in step with a hero's progress. A
 * draw throws the old tree away, walks the graph from its start grid, adding grids and the lines
 * between them, and ends with a refresh. A refresh creates nothing: it asks the progress object
 * again and updates the views that draw recorded. The unlock animation works through the same
 * refresh, by making a grid look locked until the animation has ended.
 */
import { countDown, mlang, mstring, mtime, mtrace } from '#src/framework';
import {
  SkillGridLine1Gui,
  SkillGridLine2Gui,
  SkillGridLine3Gui,
  SkillGridLine4Gui,
  type SkillTreeGridLayerGui,
  type SkillTreeSkillGui,
  SkillTreeSkillItemGui,
} from '#src/gen/gui/Knight';
import type { SkillInfo } from '#src/gen/messages';
import { BundleName } from '#src/game/config/BundleName';
import { mcommonConst } from '#src/game/config/CommonConst';
import { PkgBundleName } from '#src/game/config/PkgBundleName';
import { KnightSkillCfg, type SkillTreeGraph, type SkillTreeGridNode } from '#src/game/features/skill/KnightSkillCfg';
import { mskillConst } from '#src/game/features/skill/SkillConst';
import { mroleUtil } from '#src/game/widgets/heroes/RoleUtil';
import { mitemUtil } from '#src/game/widgets/items/ItemUtil';
import { mspineUtil } from '#src/game/widgets/motion/SpineUtil';
import { mspriteUtil } from '#src/game/widgets/SpriteUtil';
import { yesNo } from '#src/game/widgets/yesNo';

export const UNLOCK_EFFECT = 'Ani/Tree/Unlock/jinengjiesuo';

const { V, H, R_V_H_V } = mskillConst.SKILL_TREE_LINE_TYPE;
/** By line type, from 1. */
const LINES = [SkillGridLine1Gui, SkillGridLine2Gui, SkillGridLine3Gui, SkillGridLine4Gui];
/**
 * How far a straight line is shifted back across its own direction, from the centre of the icon
 * where it starts.
 */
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

/** A hero's progress in a tree; queried at every refresh. */
export interface TreeProgress {
  isUnlocked(gridId: number): boolean;
  isInUse(node: SkillTreeGridNode): boolean;
  /**
   * Undefined means not learned. The times in the result are compared with mtime.getTime(), so
   * they must be in the same unit.
   */
  skillOf(skillId: number): SkillInfo | undefined;
  isRed?(gridId: number): boolean;
  /** The time of a break or a pause is up, which also changes red dots. */
  onWaited?(): void;
}

/** Draws a skill tree, its grids over its lines. The tree's positions count from the top of the page. */
export class SkillTreeCanvas {
  /**
   * By grid id. While a tree is being drawn, it also tells which grids have been visited.
   */
  private readonly grids = new Map<number, { node: SkillTreeGridNode; view: SkillTreeSkillItemGui }>();
  private lines: { ends: number[]; view: InstanceType<(typeof LINES)[number]> }[] = [];
  /** Grids that still look locked, while their lock opens. */
  private readonly opening = new Set<number>();
  /**
   * Set by draw. Before that there are no grids or lines, so refresh and playUnlock do nothing.
   */
  private progress!: TreeProgress;

  constructor(
    private readonly area: SkillTreeGridLayerGui,
    private readonly onTap: (node: SkillTreeGridNode) => void,
  ) {}

  draw(graph: SkillTreeGraph, progress: TreeProgress): void {
    const { m_moveComp: root, scrollPane } = this.area;
    root.m_gridCtx.removeChildren(true);
    root.m_lineCtx.removeChildren(true);
    // The records are emptied along with the containers, or refresh would go on writing to views
    // of the old tree.
    this.grids.clear();
    this.opening.clear();
    this.lines = [];
    this.progress = progress;
    this.drawFrom(graph.gridMap[graph.startGridId]!, graph);
    this.refresh();
    // The grid whose bottom edge is lowest decides the height. One at y 500 with height 150 gives
    // 680, which leaves room for its state line.
    root.height = root.m_gridCtx.height = Math.max(
      ...[...this.grids.values()].map(({ view }) => view.y + view.height + FOOT),
    );
    scrollPane!.posY = 0;
    // Dragging is allowed when the tree is taller than the area that shows it.
    scrollPane!.touchEffect = root.height > this.area.height;
  }

  /** The state of every grid and line. */
  refresh(): void {
    // A line lights up when both its ends look open, so it stays dark while the lock at one end is
    // still opening.
    for (const { ends, view } of this.lines)
      view.m_ctrlLight.selectedPage = yesNo(ends.every(id => this.looksOpen(id)));
    for (const { node, view } of this.grids.values()) {
      view.m_ctrlUse.selectedPage = yesNo(this.progress.isInUse(node));
      view.m_ctrlRed.selectedPage = yesNo(this.progress.isRed?.(node.gridId));
      view.m_item.m_ctrlUnlock.selectedPage = yesNo(this.looksOpen(node.gridId));
      this.drawState(view.m_item, node);
    }
  }

  /** The layer that a learned skill has reached; while it breaks through, the time that is left instead. */
  private drawState(item: SkillTreeSkillGui, { gridId, skillId }: SkillTreeGridNode): void {
    const { NOT_LEARN, NOT_UNLOCK, CD, BREAK_DONE } = mlang.text('KNIGHT').SKILL_TREE;
    const isOpen = this.looksOpen(gridId);
    // A grid that looks locked counts as having no skill, even if the progress already knows one.
    const skill = isOpen ? this.progress.skillOf(skillId) : undefined;
    // The end of the pause after a lost fight completes no break.
    const end = !skill ? 0 : skill.challengeTime > mtime.getTime() ? skill.challengeTime : skill.breakTime;
    // Levels count from 1, so level 3 picks the third picture. A level outside the list gives no
    // picture and leaves the icon as it was.
    const picture = skill && LAYER_PICTURES[skill.breakLvl - 1];
    // Hidden as long as there is an end time, even one that has passed. At time 1000, a breakTime
    // of 1100 counts down, 900 shows BREAK_DONE, and 0 shows the layer with an empty state text. A
    // challengeTime still ahead takes precedence over breakTime.
    item.m_groupLv.visible = !!skill && end <= 0;
    if (picture) mspriteUtil.setSpriteFrameFromPkg(PkgBundleName.Knight, picture, item.m_iconLevel);
    if (!skill) item.m_lblState.text = isOpen ? NOT_LEARN : NOT_UNLOCK;
    else if (end <= mtime.getTime()) item.m_lblState.text = end > 0 ? BREAK_DONE : '';
    else
      countDown(
        item.m_lblState,
        end,
        seconds => mstring.replaceString(CD, mtime.convertSec2HHMMSS(seconds)),
        () => this.progress.onWaited?.(),
      );
  }

  /**
   * Does nothing for a grid that is not in the drawn tree.
   */
  playUnlock(gridId: number): void {
    const view = this.grids.get(gridId)?.view;
    if (!view) return;
    this.opening.add(gridId);
    // The progress may already report the grid as unlocked, so this refresh puts it back to its
    // locked look before the animation starts.
    this.refresh();
    view.m_item.m_lockAni.play();
    mspineUtil.setSpine(
      BundleName.Knight,
      UNLOCK_EFFECT,
      view.m_3dLoaderAni,
      'play1',
      false,
      null,
      1,
      null,
      false,
      () => {
        view.m_3dLoaderAni.visible = false;
        // Must come before the refresh, which would otherwise draw the grid locked again.
        this.opening.delete(gridId);
        this.refresh();
      },
    );
  }

  private looksOpen(gridId: number): boolean {
    return this.progress.isUnlocked(gridId) && !this.opening.has(gridId);
  }

  /** A grid that follows two others is drawn once. */
  private drawFrom(node: SkillTreeGridNode, graph: SkillTreeGraph): void {
    if (this.grids.has(node.gridId)) return;
    // Comes before the loop: drawLine needs the recorded view of the start grid, and the check
    // above needs the record to stop a second visit.
    this.drawGrid(node);
    for (const nextId of node.next) {
      const next = graph.gridMap[nextId]!;
      // Drawn before the visit to the next grid, and whether or not that grid exists already, so a
      // grid with two predecessors gets a line from both.
      this.drawLine(node, next, graph.line[node.gridId]![nextId]!);
      this.drawFrom(next, graph);
    }
  }

  private drawGrid(node: SkillTreeGridNode): void {
    const view = this.area.m_moveComp.m_gridCtx.addChild(SkillTreeSkillItemGui.createInstance());
    const { m_item: item } = view;
    const skill = KnightSkillCfg.getSkillCfg(node.skillId);
    this.grids.set(node.gridId, { node, view });
    // The node's position is a centre measured from the top of the page, so the area's own offset
    // is taken off. With node (300, 700), a view of 120 by 140, area.y 200 and item.y 10, the view
    // lands at (240, 420).
    view.setXY(node.x - view.width / 2, node.y - this.area.y - item.y - view.height / 2);
    view.onClick(() => this.onTap(node));
    // A grid without a skill config keeps its place and its tap, but gets no icons or name.
    if (!skill) return;
    mitemUtil.setSkillIcon(node.skillId, item.m_maskIcon.m_icon);
    mitemUtil.setSkillIcon(node.skillId, item.m_blockIcon);
    mroleUtil.setSkillTypeIcon(item.m_iconFlag, skill);
    item.m_lblSkillName.text = skill.SkillName;
    item.m_lblSkillName.color = mcommonConst.QUALITY_COLOR[skill.Quality]!;
  }

  private drawLine(from: SkillTreeGridNode, to: SkillTreeGridNode, type: number): void {
    // Types count from 1. An unknown one is logged and its line left out; the walk through the
    // tree goes on.
    const line = LINES[type - 1]?.createInstance();
    if (!line) return mtrace.error('not find line type!!!', type);
    const { x, y, m_iconBg: icon } = this.grids.get(from.gridId)!.view;
    // The width has no sign, because the next grid may lie to the left. The height has one, so the
    // next grid is expected no higher than this one.
    const [width, height] = [Math.abs(to.x - from.x), to.y - from.y];
    this.area.m_moveComp.m_lineCtx.addChild(line);
    this.lines.push({ ends: [from.gridId, to.gridId], view: line });
    line.setXY(x + icon.x + icon.width / 2, y + icon.y + icon.height / 2);
    // A straight line keeps its own thickness and is stretched along its direction alone; the bent
    // types are stretched both ways.
    line.setSize(type === V ? line.width : width, type === H ? line.height : height);
    if (type === V) line.x -= HALF_LINE;
    if (type === H) line.y -= HALF_LINE;
    // Lines are placed by their left edge, so one that runs to the left is moved back by its
    // width. From x 300 to 180 that is 120.
    if (type === R_V_H_V || (type === H && to.x < from.x)) line.x -= width;
  }
}
