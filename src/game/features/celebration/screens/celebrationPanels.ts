/*
 * Wraps the three panels of the celebration behind one small interface with an optional refresh.
 * The board builds its cells once in the constructor, while the exchange and gift lists get their
 * row count each time they are chosen.
 */
import { mfpkg, mlang, mmodule, mtrace } from '#src/framework';
import { BundleName } from '#src/game/config/BundleName';
import { ModuleName } from '#src/game/config/ModuleName';
import type {
  McCelebrationCellGui,
  McCelebrationUIGui,
  McExchangeUIGui,
  McGiftUIGui,
} from '#src/gen/gui/MysteryCelebration';
import { mmysteryCelebrationConst } from '../MysteryCelebrationConst';

const { cellWidth, cellHeight } = mmysteryCelebrationConst;
const SIDE = 6;
const ROWS = 10;

export interface CelebrationPanel {
  /** Runs whenever the panel is chosen. */
  refresh?(): void;
}

/** The board: its cells lie face down. */
export class McCelebrationMoudle implements CelebrationPanel {
  /**
   * Declares the type only and creates no field; the board is complete once constructed.
   */
  declare refresh?: () => void;

  constructor({ m_cellLayer }: McCelebrationUIGui) {
    for (let index = 0; index < SIDE * SIDE; index++) {
      const cell = mfpkg.createFromPkg<McCelebrationCellGui>(BundleName.MysteryCelebration, 'McCelebrationCell')!;
      cell.setPivot(0.5, 0.5, true);
      // The pivot is the cell's centre, so half a cell is added to each position. Index 8 is
      // column 2 of row 1 and lands at x 312.5, y 187.5.
      cell.setXY(cellWidth * ((index % SIDE) + 0.5), cellHeight * (Math.floor(index / SIDE) + 0.5));
      cell.onClick(() => mtrace.log('celebration cell', index));
      m_cellLayer.addChild(cell);
    }
  }
}

export class McExchangeMoudle implements CelebrationPanel {
  constructor(private readonly panel: McExchangeUIGui) {
    panel.m_btnHelp.onClick(() => {
      const { HELP_TITLE: title, HELP_EXCHANGE } = mlang.text('MYSTERY_CELEBRATION');
      mmodule.showGuiModule(ModuleName.CompHelperModule, { title, contentArr: [HELP_EXCHANGE] });
    });
  }

  refresh(): void {
    // The count is fixed at ten and comes from no data.
    this.panel.m_listExchange.numItems = ROWS;
  }
}

export class McGiftMoudle implements CelebrationPanel {
  constructor(private readonly panel: McGiftUIGui) {}

  refresh(): void {
    this.panel.m_listGift.numItems = ROWS;
  }
}
