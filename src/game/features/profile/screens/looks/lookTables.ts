// The five tables of looks, read in one form.
import { SpecificSetCfg as Cfg } from '../../SpecificSetCfg';
import { UserInfoConst } from '../../UserInfoConst';

const { HEAD, HEADBOX, HONORARY_TITILE, CHATBOX } = UserInfoConst.PersonalSetType;

/** Attribute id, an unused number, amount. */
type Gain = readonly (number | string)[];

/**
 * One row of any of the five tables, freed from the column names of its table.
 */
export interface Look {
  id: number;
  name: string;
  gains: readonly Gain[];
  condition: string;
}

/**
 * A missing table gives no rows. Object.values lists integer keys in rising order, 2 before 10,
 * and the order of the looks rests on that.
 */
const rowsOf = <Row>(table: Partial<Record<string, Row>> | null): Row[] => Object.values(table ?? {}) as Row[];
const look = (id: number, name: string, gains: readonly Gain[], condition: string) => ({ id, name, gains, condition });

/** The table of heads leaves its gains as one text. */
const splitGains = (text: string): Gain[] => (text ? text.split(',').map(gain => gain.split('_')) : []);

/** In the order of their ids. */
export function looksOfType(type: number): Look[] {
  // Each call maps into a new array, which the caller may sort without touching the table.
  switch (type) {
    case HEAD:
      // The text '1_0_5,2_0_3' becomes [['1','0','5'],['2','0','3']], so the amounts of heads are
      // strings. An empty text gives no gains.
      return rowsOf(Cfg.getCfgByNameAndKey('personal_head', 'HeadID')).map(row =>
        look(row.HeadID, row.HeadName, splitGains(row.HeadGain), row.ConditionDes),
      );
    case HEADBOX:
      return rowsOf(Cfg.getCfgByNameAndKey('personal_headframe', 'HeadFrameID')).map(row =>
        look(row.HeadFrameID, row.HeadFrameName, row.HeadFrameGain, row.ConditionDes),
      );
    case HONORARY_TITILE:
      return rowsOf(Cfg.getCfgByNameAndKey('personal_salutation', 'SalutationID')).map(row =>
        look(row.SalutationID, row.SalutationName, row.TitleGain, row.ConditionDes),
      );
    case CHATBOX:
      return rowsOf(Cfg.getCfgByNameAndKey('personal_chatbubble', 'BubbleID')).map(row =>
        look(row.BubbleID, row.BubbleName, row.BubbleGain, row.ConditionDes),
      );
    // The table of figures answers for every type not named above, an unknown one included.
    default:
      return rowsOf(Cfg.getCfgByNameAndKey('personal_surface', 'SurfaceID')).map(row =>
        look(row.SurfaceID, row.SurfaceName, row.SurfaceGain, row.ConditionDes),
      );
  }
}
