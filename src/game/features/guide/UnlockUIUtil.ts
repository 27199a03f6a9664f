/*
 * Opens the screen that belongs to a function id. The function's row in GuideCfg names its main
 * function and its usual screen; an opener from SHOW_FUNC goes first, and the usual screen is the
 * fallback.
 */
import { mmodule } from '#src/framework';
import { ModuleName } from '#src/game/config/ModuleName';
import { mjuntoProto } from '#src/game/features/junto/JuntoProto';
import { muser } from '#src/game/player/UserData';
import { mtowerConst } from '#src/game/features/tower/TowerConst';
import { mtowerUIUtil } from '#src/game/features/tower/TowerUIUtil';
import { mtravelConst } from '#src/game/features/travel/TravelConst';
import { TravelLogic } from '#src/game/features/travel/TravelLogic';
import { mfunctionUnlockConst } from './FunctionUnlockConst';
import { GuideCfg } from './GuideCfg';

const { FUNC_ID } = mfunctionUnlockConst;
const { TOWER_ID } = mtowerConst;

type Data = Record<string, unknown>;
/**
 * Only a strict false means "not handled". An opener that returns nothing counts as having opened.
 */
type Opener = (data: Data) => void | false;

const toTravel: Opener = () => TravelLogic.instance.showTravel({ type: mtravelConst.TRAVEL_VIEW_TYPE.TRAVE_COME_TASK });
const toRedPacket: Opener = ({ type }) => mjuntoProto.toGetPacketNumReq(String(type));
const toTower =
  (towerId: number): Opener =>
  () =>
    mtowerUIUtil.openTowerByTowerId(towerId);
/**
 * The data is fixed when the table is built; what the caller passes is ignored.
 */
const to =
  (name: string, data: Data = {}): Opener =>
  () =>
    mmodule.showGuiModule(name, data);

/** Functions that open in a way of their own; false leaves it to the function's screen. */
const SHOW_FUNC: Readonly<Record<number, Opener>> = {
  [FUNC_ID.TRAVEL]: toTravel,
  [FUNC_ID.TRAVEL_HANGUP]: toTravel,
  [FUNC_ID.JUNTO_GRAB_RED]: toRedPacket,
  [FUNC_ID.JUNTO_LOOK_RED]: toRedPacket,
  [FUNC_ID.JUNTO_FA_RED]: to(ModuleName.JuntoHallModule, { isMy: true }),
  // For a member of a junto the expression is false, so the function's own screen follows. Others
  // get the list of juntos.
  [FUNC_ID.JUNTO]: data => !muser.myData.checkIsInJunto() && mmodule.showGuiModule(ModuleName.JuntoListModule, data),
  [FUNC_ID.TOWER_MAIN]: toTower(TOWER_ID.MAIN),
  [FUNC_ID.TOWER_DRAGON]: toTower(TOWER_ID.DRAGON),
  [FUNC_ID.TOWER_TIGER]: toTower(TOWER_ID.TIGER),
  [FUNC_ID.TOWER_FINCH]: toTower(TOWER_ID.FINCH),
  [FUNC_ID.TOWER_BASALTIC]: toTower(TOWER_ID.BASALTIC),
  [FUNC_ID.RES_INSTANCE]: to(ModuleName.WorldResInstanceModule),
  [FUNC_ID.DRAW]: data => mmodule.showGuiModule(ModuleName.TreasureDrawMainModule, data),
};

/**
 * Both ends belong to the range: 6511 is still a shop, 6512 gives null.
 */
const SHOPS = { FIRST: 6501, LAST: 6511 };

export const munlockUIUtil = {
  /** The shop that a function stands for; null for all other functions. */
  shopTypeOf: (functionId: number): number | null =>
    functionId >= SHOPS.FIRST && functionId <= SHOPS.LAST
      ? Number(GuideCfg.getFunctionCfgByFunctionId(functionId)?.args)
      : null,

  /** Whether the function is open must be asked before. */
  showGuiModuleByFunctionId(functionId: number, data: Data = {}): void {
    // An id without a row opens nothing.
    const row = GuideCfg.getFunctionCfgByFunctionId(functionId);
    if (!row) return;
    // Calling this has an effect: it runs the opener, if there is one, to learn whether it handled
    // the request.
    const hasOpened = (id: number) => !!SHOW_FUNC[id] && SHOW_FUNC[id](data) !== false;
    // The main function's opener goes first. The function's own is tried only if that one is
    // missing or returned false, so at most one of them handles the call.
    if (!hasOpened(row.MainFunction) && !hasOpened(functionId)) mmodule.showGuiModule(row.TaskModule, data);
  },
};
