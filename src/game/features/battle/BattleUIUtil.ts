/*
 * Picks and opens the result screen of a fight, clears its screens away and builds the cut-ins
 * that a bout plays. A fight's type comes first in choosing the result screen, then its number of
 * bouts, then who won. Cut-ins land in a pool that the caller owns and passes in, so a later
 * request for the same id reuses the component that stands there. Building one is a chain of
 * callbacks that ends in the caller's `done`.
 */
import { mfpkg, mload, mmodule, mscreen, mview } from '#src/framework';
import { Platform } from '#src/game/platform/Platform';
import type { UiComponent, UiObject } from '#src/uikit';
import { BundleName } from '#src/game/config/BundleName';
import { CommonCfg } from '#src/game/config/CommonCfg';
import { ModuleName } from '#src/game/config/ModuleName';
import { PkgBundleName } from '#src/game/config/PkgBundleName';
import { type BattleResultData, mbattleConst } from './BattleConst';

/** By how much lower the titles of a fight stand on a tall screen without a notch. */
const TITLE_LOWER = 36;

/** Cut-ins by their id. */
export type CartoonPool = Map<number, UiComponent>;

const BATTLE_SCREENS = [
  ModuleName.BattleBuffHeroInfoModule,
  ModuleName.BattleBuffInfoModule,
  ModuleName.BattleResultModule,
  ModuleName.BattleRecordModule,
  ModuleName.BattleWinModule,
  ModuleName.BattleFailModule,
  ModuleName.BattlePosAdditionModule,
  ModuleName.BattleFactionAdditionModule,
  ModuleName.BattleModule,
  ModuleName.BattleMTResultModule,
  ModuleName.BattleBountTipModule,
];

/**
 * The order of the tests matters: a peak record keeps its own screen even with several bouts. A
 * normal fight of one bout ends on the win or fail screen, while one of two bouts gets the shared
 * screen, won or lost.
 */
function resultScreen({ fightType = mbattleConst.FIGHT_TYPE.NORMAL, fightInfo, win }: BattleResultData): string {
  if (fightType === mbattleConst.FIGHT_TYPE.PEAK_RECORD) return ModuleName.BattleResultModule;
  if (fightInfo.processList.length > 1 || mbattleConst.RESULT_MULT_TEAM.includes(fightType))
    return ModuleName.BattleMTResultModule;
  return win ? ModuleName.BattleWinModule : ModuleName.BattleFailModule;
}

export const mbattleUIUtil = {
  isBattleModuleShow: (): boolean => mmodule.isModuleShow(ModuleName.BattleModule),

  placeTitle: (title: UiObject): void =>
    mview.lower(title, () => (Platform.checkIsLongNoTop() ? TITLE_LOWER - mscreen.topInset : 0)),

  /** Opens the result screen that suits the fight. */
  showResultModule: (data: BattleResultData): void => mmodule.showGuiModule(resultScreen(data), { ...data }),

  /** Calls back in every case; the pool has no entry if the cut-in has no row or cannot be made. */
  createCartoonAni(pool: CartoonPool, cartoonId: number, done: () => void): void {
    const item = CommonCfg.getCartoon(cartoonId)?.CartoonPic;
    if (!item) return done();
    const create = () => {
      // The pool is asked after loading, so an entry that another request made in the meantime is
      // reused and not replaced.
      const cartoon = pool.get(cartoonId) ?? mfpkg.createFromPkg<UiComponent>(PkgBundleName.SkillAni, item);
      if (cartoon) {
        cartoon.name = String(cartoonId);
        pool.set(cartoonId, cartoon);
      }
      done();
    };
    const entry = { bundleName: BundleName.SkillAni, pkgNames: [PkgBundleName.SkillAni] };
    // A failed load also leads to `done` but leaves the pool as it was, so a caller that waits for
    // several cut-ins is not held up.
    mload.loadBundlesAndPkgs([entry], create, null, () => done());
  },

  disposeBattleModules(): void {
    for (const name of BATTLE_SCREENS) mmodule.disposeModule(name);
  },

  hideBuffModule(): void {
    mmodule.hideModule(ModuleName.BattleBuffHeroInfoModule);
    mmodule.hideModule(ModuleName.BattleBuffInfoModule);
  },
};
