import { mmodule } from '#src/framework';
import { type UiObject, UiSkeleton } from '#src/uikit';
import { BundleName } from '#src/game/config/BundleName';
import { mcommonConst } from '#src/game/config/CommonConst';
import { GuideCfg } from '#src/game/features/guide/GuideCfg';
import { mspineUtil } from '../motion/SpineUtil';

const { SPECIAL_ANI, SPECIAL_ANINAME } = mcommonConst;
const NAME = 'itemLight';
/** The animation of lights that a screen chooses. */
const OWN_ANIMATION = SPECIAL_ANINAME[5]!;
/** The column `Type`: no light at all, or one that the row names. */
const SHIELD_TYPE = { NONE: 0, OWN: 1 };

interface Light {
  path: string;
  animation: string;
}

/** The glow of precious items. Some screens go without, or have one of their own for all items. */
export function showItemLight(frame: UiObject, quality: number): void {
  const widget = frame.parent;
  if (!widget) return;
  const wanted = choose(widget, quality);
  let light = widget.getChild(NAME) as UiSkeleton | undefined;
  if (light) light.visible = !!wanted;
  if (!wanted) return;
  if (!light) {
    light = widget.addChildAt(new UiSkeleton(), widget.numChildren - 1);
    light.name = light.node.name = NAME;
    light.setPivot(0.5, 0.5, true);
    light.touchable = false;
    light.setXY(frame.width / 2, frame.height / 2);
  }
  mspineUtil.setSpine(BundleName.Lobby, `Ani/${wanted.path}`, light, wanted.animation);
}

function choose(widget: UiObject, quality: number): Light | null {
  const path = SPECIAL_ANI[quality];
  const animation = SPECIAL_ANINAME[quality];
  const usual = path && animation ? { path, animation } : null;
  const row = GuideCfg.getSpecialCfg()?.find(({ Module }) => mmodule.isModuleShow(Module));
  if (!row) return usual;
  if (!mmodule.isModuleTop(row.Module)) return isInside(widget, row.Module) ? null : usual;
  if (row.Type === SHIELD_TYPE.NONE) return null;
  const own = row.Type === SHIELD_TYPE.OWN ? row.TypeParam : path;
  return own ? { path: own, animation: OWN_ANIMATION } : null;
}

/** A screen's node is named after the screen. */
function isInside(widget: UiObject, screen: string): boolean {
  for (let o: UiObject | null = widget; o; o = o.parent) if (o.node.name === screen) return true;
  return false;
}
