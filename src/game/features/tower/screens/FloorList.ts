import type { TowerListItemGui } from '#src/gen/gui/Tower';
import { type UiList, UiTween } from '#src/uikit';
import { type FloorRow, TowerCfg } from '../TowerCfg';
import { mtowerConst } from '../TowerConst';
import { TowerLogic } from '../TowerLogic';
import { yesNo } from '#src/game/widgets/yesNo';

const { MAX: FLOORS_AHEAD } = mtowerConst.TOWER_MOVE_TIER_LIMIT;
const ROW_HEIGHT = 250;
/** The listed rows above the view while the list follows the climb: the next floor then stands third from the top. */
const HIDDEN_ROWS = FLOORS_AHEAD - 3;
const CLIMB_SECONDS = 1;
/** The list's padding, which keeps the top floor clear of the title. */
const SKY = 140;

const positionOf = (row: number): number => SKY + row * ROW_HEIGHT;

/** The stack of a tower's floors: which are listed, where the view rests, and how it climbs. */
export class FloorList {
  /** The highest cleared floor when the rows were listed. */
  listedAt = 0;
  private towerId = 0;
  /** From the top down. The base follows as one more row. */
  private floors: FloorRow[] = [];
  private climbing: UiTween | null = null;

  constructor(
    private readonly list: UiList<TowerListItemGui>,
    drawFloor: (row: TowerListItemGui, floor: FloorRow) => void,
  ) {
    list.itemRenderer = (i, row) => {
      const floor = this.floors[i];
      row.m_ctxState.selectedPage = yesNo(floor);
      if (floor) drawFloor(row, floor);
    };
    list.setVirtual();
  }

  /** Below 0 once the top floor has come into view. */
  private get floorsAboveView(): number {
    const rowsInView = Math.ceil(this.list.scrollPane.viewHeight / ROW_HEIGHT);
    return TowerCfg.getTowerGlobalCfg(this.towerId)!.MaxTower - this.listedAt - rowsInView;
  }

  /** Lists the tower's floors and jumps to the player's. */
  place(towerId: number): void {
    this.towerId = towerId;
    this.rebuild();
    const { scrollPane } = this.list;
    const above = this.floorsAboveView;
    if (!this.listedAt) scrollPane.scrollBottom();
    else if (above < 0) scrollPane.scrollTop();
    else scrollPane.setPosY(positionOf(above ? HIDDEN_ROWS : HIDDEN_ROWS - 1));
  }

  /** Slides the floors down by one row; meanwhile they take no touches. */
  climb(done?: () => void): void {
    this.rebuild();
    if (this.floorsAboveView < 0) {
      // No more rows are added on top, so the next floor would drift out of view.
      this.list.scrollToView(Math.max(this.floors.length - this.listedAt - 2, 0));
      return done?.();
    }
    const { scrollPane } = this.list;
    const rest = positionOf(HIDDEN_ROWS);
    this.list.touchable = scrollPane.touchEffect = false;
    scrollPane.setPosY(rest + ROW_HEIGHT);
    this.climbing = UiTween.to(scrollPane.posY, rest, CLIMB_SECONDS)
      .setTarget(scrollPane, 'posY')
      .onComplete(() => {
        this.stop();
        done?.();
      });
  }

  /** Ends a climb where it is, without its callback. */
  stop(): void {
    this.climbing?.kill();
    this.climbing = null;
    this.list.touchable = this.list.scrollPane.touchEffect = true;
  }

  private rebuild(): void {
    this.stop();
    this.listedAt = TowerLogic.instance.getTowerTier(this.towerId).currLayer;
    this.floors = TowerCfg.getTowerCfg(this.towerId)
      .slice(0, this.listedAt + FLOORS_AHEAD)
      .reverse();
    this.list.numItems = this.floors.length + 1;
  }
}
