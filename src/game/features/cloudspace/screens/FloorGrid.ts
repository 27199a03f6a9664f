/*
 * Draws a floor as a grid of cells and keeps each cell in step with its monster or event. `draw`
 * must come first: it reads the floor's layout, places the monsters in `slots`, and fills `cells`
 * through the list's renderer. Later updates find their cell by grid id, either from a single
 * changed grid or from a won fight, whose animation ends by revealing the grids around the fallen
 * monster. Pending delays sit in one map keyed by grid id, so a cell has at most one that counts,
 * and `clear` stops them before the cells are dropped.
 */
import { type JTimer, mlang, mtrace } from '#src/framework';
import { BundleName } from '#src/game/config/BundleName';
import { PkgBundleName } from '#src/game/config/PkgBundleName';
import { AudioLogic } from '#src/game/shell/AudioLogic';
import { mspineUtil } from '#src/game/widgets/motion/SpineUtil';
import { mspriteUtil } from '#src/game/widgets/SpriteUtil';
import type { CloudSpaceMainUIGui, CloudSpaceMapItemGui } from '#src/gen/gui/CloudSpace';
import type { SingledOutFightSC, SoGrid, SoMonster } from '#src/gen/messages';
import { CloudSpaceCfg } from '../CloudSpaceCfg';
import { gridIdOf, mcloudSpaceConst } from '../CloudSpaceConst';
import { mcloudSpaceEvtUtil } from '../CloudSpaceEvtUtil';
import { CloudSpaceLogic, isStanding } from '../CloudSpaceLogic';
import { mcloudSpaceUIUtil, showPicture } from './CloudSpaceUIUtil';

const { DEATH_TYPE, GRID_STATE, SPINE_PATH } = mcloudSpaceConst;
/** How long the icon of an event stays that was granted without a tap. */
const GRANTED_SECONDS = 2;
/** A monster is gone after so long, even if its fall can't be shown. */
const LONGEST_FALL = 3;
/** The layout's room around the cells, so that the list does not cut off their effects. */
const LIST_PAD = 50;
const REVEAL_SOUND = 1281;

/** The cells of a floor on its background, and the portal above them. */
export class FloorGrid {
  /**
   * Keyed by grid id and filled as the list renders its cells; empty between `clear` and the next
   * drawing.
   */
  private readonly cells = new Map<number, CloudSpaceMapItemGui>();
  /** The grid ids of the guards and then of the boss, in the order of the floor's monsters. */
  private slots: number[] = [];
  /** Of the cells whose event, or whose falling monster, is about to go. */
  private readonly eventTimers = new Map<number, JTimer>();

  constructor(
    private readonly view: CloudSpaceMainUIGui,
    private readonly newTimer: () => JTimer,
    private readonly onClickMonster: (id: number) => void,
  ) {}

  clear(): void {
    // A timer left running would later change a cell that may by then show another floor.
    for (const timer of this.eventTimers.values()) timer.stop();
    for (const cell of this.cells.values()) cell.m_effect.clear();
    this.eventTimers.clear();
    this.cells.clear();
    this.view.m_mapList.numItems = 0;
    this.view.m_nextDoor.visible = false;
  }

  draw(floor: number): void {
    const { m_mapBg, m_mapList } = this.view;
    this.clear();
    const row = CloudSpaceCfg.getSingledoutFloorCfgByFloor(floor);
    const pictures = row && CloudSpaceCfg.getSingleoutFloorResCfgById(row.ResourceId);
    const layout = row && CloudSpaceCfg.getSingledoutModeCfgById(row.Mode);
    // The old floor has been cleared by now, so a floor with missing config leaves an empty grid
    // rather than the previous one.
    if (!pictures || !layout) return;
    const [rows = 0, columns = 0] = layout.Floor;
    showPicture(pictures.BgPic, m_mapBg);
    // The boss's place is appended last. `mapItemRender` relies on this order to match a slot's
    // index to `logic.monsters`, and `playWin` takes the last slot as the boss's.
    this.slots = [...layout.Axis1, layout.Axis2].map(gridIdOf);
    m_mapList.itemRenderer = (i, cell) => {
      showPicture(pictures.GridPic, cell.m_gridSp);
      // List indexes start at 0, rows and columns at 1. With 5 columns, index 7 becomes row 2,
      // column 3.
      this.mapItemRender(cell, gridIdOf([Math.floor(i / columns) + 1, (i % columns) + 1]));
    };
    m_mapList.columns = columns;
    // The renderer and the number of columns must be set before this, and the width below needs a
    // first cell to measure.
    m_mapList.numItems = rows * columns;
    // Five columns of cells 100 wide give 500 + 2 * 50 = 600; half of the width left over then
    // centres the list.
    m_mapList.width = columns * m_mapList.getChildAt(0)!.width + 2 * LIST_PAD;
    m_mapList.x = (this.view.width - m_mapList.width) / 2;
  }

  private mapItemRender(cell: CloudSpaceMapItemGui, gridId: number): void {
    const logic = CloudSpaceLogic.instance;
    // For a grid without a monster `indexOf` gives -1, and `monsters[-1]` is undefined, so the
    // cell is drawn from its grid data instead.
    const monster = logic.monsters[this.slots.indexOf(gridId)];
    const grid = logic.cloudSpaceGridMap[gridId];
    this.cells.set(gridId, cell);
    if (!monster) return grid && this.updateGridStateByEvent(grid, false);
    mcloudSpaceUIUtil.setCircleMonster(cell.m_monster, monster.monsterId, monster.id);
    cell.m_bossTaget.visible = !!monster.isBoss;
    cell.m_monster.setClick(() => this.onClickMonster(monster.id));
    // A beaten monster's cell opens at once, without animation. The boss shows as closed until it
    // is the only one left.
    if (!isStanding(monster)) this.openCellOf(monster, cell);
    else cell.m_state.selectedPage = monster.isBoss && !logic.isOnlyBoss() ? 'bossClose' : 'monster';
  }

  private openCellOf({ isBoss }: SoMonster, cell: CloudSpaceMapItemGui): void {
    cell.m_state.selectedPage = isBoss ? 'bossOpen' : 'open';
    if (!isBoss) return;
    const { m_nextDoor } = this.view;
    const { NEXT_FLOOR, TOP_FLOOR } = mlang.text('CLOUDSPACE');
    const { curFloor } = CloudSpaceLogic.instance.cloudSpaceAllData!;
    // The portal appears only when the boss's cell opens. Its label depends on whether the config
    // has a row for the next floor: on floor 9 it looks for floor 10.
    m_nextDoor.visible = true;
    m_nextDoor.m_lblNext.text = CloudSpaceCfg.getSingledoutFloorCfgByFloor(curFloor + 1) ? NEXT_FLOOR : TOP_FLOOR;
    mspineUtil.setSpine(BundleName.CloudSpace, SPINE_PATH.PORTAL, m_nextDoor.m_nextFloorBtn, 'play1');
  }

  hasCell(gridId: number): boolean {
    return this.cells.has(gridId);
  }

  /** `isFresh`: the cell has just been revealed, so an event that is granted already still shows for a moment. */
  updateGridStateByEvent({ id, state, eventId }: SoGrid, isFresh: boolean): void {
    const cell = this.cells.get(id);
    if (!cell) return mtrace.error('not find cloudspace grid:', id);
    // A pending delay belongs to the cell's earlier state; left running, it could open the cell
    // over the state set now.
    this.eventTimers.get(id)?.stop();
    // A locked grid is closed. One without an event is open, as is one whose event was received
    // earlier. Anything else shows its event, including a received one that has only just been
    // revealed.
    if (state === GRID_STATE.LOCK) cell.m_state.selectedPage = 'close';
    else if (!eventId || (state === GRID_STATE.RECEVIE && !isFresh)) cell.m_state.selectedPage = 'open';
    else this.showGridEvent(cell, id, eventId, isFresh && CloudSpaceLogic.instance.isAutoRecevie(eventId, state));
  }

  private showGridEvent(cell: CloudSpaceMapItemGui, gridId: number, affairId: number, isGranted: boolean): void {
    const { m_eventItem, m_state } = cell;
    const icon = CloudSpaceCfg.getSingleoutAffairCfg(affairId)?.Resource;
    mspriteUtil.setSpriteFrameFromPkg(PkgBundleName.Icon, icon, m_eventItem.m_eventIcon);
    m_state.selectedPage = 'event';
    // The same cell can show an event more than once, so the earlier handler goes before a new one
    // is added.
    m_eventItem.clearClick();
    if (!isGranted) return void m_eventItem.onClick(() => mcloudSpaceEvtUtil.doEvtByEvtId(affairId, gridId));
    // Shared by the timer and the tap, so whichever comes first opens the cell, and a tap also
    // cancels the timer. No event is carried out, since it has been granted already.
    const open = () => {
      this.eventTimers.get(gridId)?.stop();
      m_state.selectedPage = 'open';
    };
    this.eventTimers.set(gridId, this.newTimer().timeOut(this, GRANTED_SECONDS, open));
    m_eventItem.onClick(open);
  }

  /** Each monster falls, and then the clouds around it part. */
  playWin({ monsterList, deathType }: SingledOutFightSC): void {
    const logic = CloudSpaceLogic.instance;
    // Hidden while the monsters fall; if the boss is among them, its reveal brings the portal
    // back.
    this.view.m_nextDoor.visible = false;
    for (const { id } of monsterList) {
      // The monster's grade serves as its index in `slots`. An unknown grade becomes -1, finds no
      // slot and so no cell, and the monster is skipped.
      const place = logic.getMonsterQuality(id) ?? -1;
      const gridId = this.slots[place] ?? 0;
      const cell = this.cells.get(gridId);
      if (!cell) continue;
      // `reveal` is declared below, so it is wrapped in an arrow that looks it up only when the
      // timer fires.
      const timer = this.newTimer().timeOut(this, LONGEST_FALL, () => reveal());
      const reveal = (): void => {
        // The animation and the timer can both call this, but only the first call finds its own
        // timer in the map. The check also fails after `clear`, so a late animation can't touch a
        // floor that has been left.
        if (this.eventTimers.get(gridId) !== timer) return;
        timer.stop();
        this.eventTimers.delete(gridId);
        this.reveal(id, cell);
      };
      this.eventTimers.set(gridId, timer);
      // The two deaths reveal at different moments: the poison passes `reveal` along as the
      // animation's callback, while the kill waits for the event 'sw' within its animation.
      if (deathType === DEATH_TYPE.POISON) {
        const path = SPINE_PATH.DEADLY_POISON;
        mspineUtil.setSpine(BundleName.CloudSpace, path, cell.m_effect, 'play1', false, null, 1, null, false, reveal);
      } else {
        mspineUtil.setSpine(BundleName.CloudSpace, SPINE_PATH.KILL, cell.m_effect, 'animation', false, figure => {
          figure.onEvent = name => name === 'sw' && reveal();
        });
      }
    }
    // Once the guards are beaten the boss's cell changes from closed to 'monster', without waiting
    // for their falls to be shown.
    const bossCell = this.cells.get(this.slots.at(-1) ?? 0);
    if (bossCell && logic.isOnlyBoss()) bossCell.m_state.selectedPage = 'monster';
  }

  private reveal(monsterId: number, cell: CloudSpaceMapItemGui): void {
    // The monster is looked up when the fall is over, so its `gridList` is the logic's current
    // one. If it is gone from the logic, nothing is revealed.
    const monster = CloudSpaceLogic.instance.monsters.find(({ id }) => id === monsterId);
    if (!monster) return;
    AudioLogic.instance.playById(REVEAL_SOUND);
    this.openCellOf(monster, cell);
    for (const grid of monster.gridList) {
      // A grid without a cell gets no smoke, and the update after it logs the missing cell.
      const effect = this.cells.get(grid.id)?.m_effect;
      if (effect) mspineUtil.setSpine(BundleName.CloudSpace, SPINE_PATH.SMOG, effect, 'play1', false);
      this.updateGridStateByEvent(grid, true);
    }
  }
}
