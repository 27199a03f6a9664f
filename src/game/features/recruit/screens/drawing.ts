// What several recruit screens draw or send in the same way.
import { PkgBundleName } from '#src/game/config/PkgBundleName';
import { mbagUtil } from '#src/game/features/bag/BagUtil';
import { mspriteUtil } from '#src/game/widgets/SpriteUtil';
import type { UiLoader } from '#src/uikit';
import { mrecruitConst } from '../RecruitConst';
import { RecruitLogic } from '../RecruitLogic';
import { mrecruitProto } from '../RecruitProto';

export const COUNT_COLOR = { SHORT: '#DC5D5D', ENOUGH: '#94EB80' } as const;

/** "have/need" as markup. */
export const countText = (have: number, need: number): string =>
  `<outline color=#000000 width=2><color=${have < need ? COUNT_COLOR.SHORT : COUNT_COLOR.ENOUGH}>${have}</color></outline>/${need}`;

export const showRecruitPicture = (name: string | undefined, target: UiLoader): void =>
  mspriteUtil.setSpriteFrameFromPkg(PkgBundleName.Recruit, name, target);

/** Only the knight pool converts missing ingots. */
export function drawFromKnightPool(draws: number): void {
  const { RECRUIT_XK } = mrecruitConst.RECRUIT_TYPE;
  const { itemId, consumeNum } = RecruitLogic.instance.getDrawCost(RECRUIT_XK, draws);
  mbagUtil.costOrConvert({
    itemArray: [{ itemId, num: consumeNum }],
    succCb: () => mrecruitProto.sendRecruitRoleReq(RECRUIT_XK, draws),
  });
}

export function sendDraw(poolType: number, draws: number): void {
  const logic = RecruitLogic.instance;
  logic.Set_zmAnim = true;
  const camp = poolType === mrecruitConst.RECRUIT_TYPE.RECRUIT_MX ? logic.getMxCamp() : 0;
  mrecruitProto.sendRecruitRoleReq(poolType, draws, camp);
}
