import { mmodule } from '#src/framework';
import { FuncIsOpenConst } from '#src/game/platform/PlatformConst';
import { Platform } from '#src/game/platform/Platform';
import { LoginLogic } from '#src/game/features/login/LoginLogic';
import type { PlayedGame } from './playedGame';

/** From the platform's login into the game: past the announcements, agreeing where that is asked, to the first screen. */
export async function pressEnter(game: PlayedGame): Promise<void> {
  await game.shown('NoticeMainModule');
  mmodule.hideModule('NoticeMainModule');
  await game.run(1);
  if (!LoginLogic.instance.isAgreePrivacy() && Platform.checkFuncIsOpen(FuncIsOpenConst.PROTOCOL))
    game.world.tap('LoginEnterModule.m_bottom.m_btnCheckAgree');
  game.world.tap('LoginEnterModule.m_bottom.m_btnEnter');
  await game.shown('FirstCartoonModule');
}
