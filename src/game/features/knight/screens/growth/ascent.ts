import { BundleName } from '#src/game/config/BundleName';
import { mroleUtil } from '#src/game/widgets/heroes/RoleUtil';
import { mspineUtil } from '#src/game/widgets/motion/SpineUtil';
import type { CompEmptyCloseTxtGui } from '#src/gen/gui/Common';
import type { KnightRoleAnimCompGui } from '#src/gen/gui/Knight';
import { UiTween, type UiList, type UiObject } from '#src/uikit';

const ROWS = { FROM_X: -800, OVERSHOOT: 50, APART: 0.1, IN: 0.25, BACK_AT: 0.3, BACK: 0.125 };

/** The hero between the two lights of a breakthrough or an awakening; `done` runs when both have ended. */
export function playAscent(view: KnightRoleAnimCompGui, roleId: number, done: () => void): void {
  const lights = [
    [view.m_upBack, 'jinjie_b'],
    [view.m_upFront, 'jinjie_a'],
  ] as const;
  let playing: number = lights.length;
  mroleUtil.setRoleAni(view.m_role.m_3dIcon, roleId, 'RoleAwake');
  for (const [holder, name] of lights)
    mspineUtil.setSpine(BundleName.Common, 'Ani/jinjie_fx/jinjie_fx', holder, name, false, null, 1, null, false, () => {
      holder.content.onComplete = null;
      if (!--playing) done();
    });
}

/** The rows shoot in from the left, one after the other; then the tip shows, and `done` runs. */
export function flyInRows<Item extends UiObject>(
  list: UiList<Item>,
  tips: CompEmptyCloseTxtGui,
  done: () => void,
): void {
  const showTips = () => {
    tips.alpha = 1;
    tips.m_transTxt.play({ done });
  };
  UiTween.killOf(list, true); // a second reply may start the screen anew while rows are flying
  list.alpha = 1;
  list.children.forEach((row, i) => {
    const home = row.x;
    const move = (from: number, to: number, seconds: number, delay: number) =>
      UiTween.to(from, to, seconds).setTarget(row, 'x').setOwner(list).setEase('linear').setDelay(delay);
    row.x = ROWS.FROM_X;
    move(ROWS.FROM_X, home + ROWS.OVERSHOOT, ROWS.IN, i * ROWS.APART);
    const back = move(home + ROWS.OVERSHOOT, home, ROWS.BACK, i * ROWS.APART + ROWS.BACK_AT);
    if (i === list.numChildren - 1) back.onComplete(showTips);
  });
}
