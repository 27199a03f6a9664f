import { Color } from '#src/engine';
import { UserInfoConst } from './UserInfoConst';

/** The constants hold plain numbers, because the server imports them and cannot load the engine. */
export function prestigeColor(name: keyof typeof UserInfoConst.PRISTIGE_COLOR): Color {
  const [red, green, blue, alpha] = UserInfoConst.PRISTIGE_COLOR[name];
  return new Color(red, green, blue, alpha);
}
