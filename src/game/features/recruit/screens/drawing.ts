// What several recruit screens draw or send in the same way.
import { ITEM_ID } from '#src/game/config/ItemId';
import { PkgBundleName } from '#src/game/config/PkgBundleName';
import { BagItemLogic } from '#src/game/features/bag/BagItemLogic';
import { mbagUtil } from '#src/game/features/bag/BagUtil';
import { mspriteUtil } from '#src/game/widgets/SpriteUtil';
import type { UiLoader } from '#src/uikit';
import { RecruitCfg } from '../RecruitCfg';
import { mrecruitConst } from '../RecruitConst';
import { RecruitLogic } from '../RecruitLogic';
import { mrecruitProto } from '../RecruitProto';

export const COUNT_COLOR = { SHORT: '#DC5D5D', ENOUGH: '#94EB80' } as const;

/** "have/need" as markup. */
export const countText = (have: number, need: number): string =>
  `<outline color=#000000 width=2><color=${have < need ? COUNT_COLOR.SHORT : COUNT_COLOR.ENOUGH}>${have}</color></outline>/${need}`;

export const showRecruitPicture = (name: string | undefined, target: UiLoader): void =>
  mspriteUtil.setSpriteFrameFromPkg(PkgBundleName.Recruit, name, target);

/** False where the player is shown where to get what the draw costs. */
export function canPayDraw(poolType: number, draws: number): boolean {
  const { itemId, num, consumeNum } = RecruitLogic.instance.getDrawCost(poolType, draws);
  if (num < consumeNum) BagItemLogic.instance.showSourcePanel(itemId);
  return num >= consumeNum;
}

/** Missing ingots are converted first. */
export function payDraw(poolType: number, draws: number, send: (paidWith: number) => void): void {
  const { itemId, consumeNum: num } = RecruitLogic.instance.getDrawCost(poolType, draws);
  // Cards are turned with many taps, and the button to draw again comes to lie under them.
  mbagUtil.costOrConvert({
    itemArray: [{ itemId, num }],
    deed: `${poolType} ${draws}`,
    needsFreshTap: itemId === ITEM_ID.INGOT,
    succCb: () => send(itemId),
  });
}

export function sendDraw(poolType: number, draws: number): void {
  const logic = RecruitLogic.instance;
  const { RECRUIT_XK, RECRUIT_MX } = mrecruitConst.RECRUIT_TYPE;
  payDraw(poolType, draws, () => {
    if (poolType !== RECRUIT_XK) logic.Set_zmAnim = true;
    mrecruitProto.sendRecruitRoleReq(poolType, draws, poolType === RECRUIT_MX ? logic.getMxCamp() : 0);
  });
}

/** The panel that sells it stays open, and its button lies where the gains are closed. */
export function sendScoreDraw(poolType: number): void {
  const [itemId = 0, num = 0] = RecruitCfg.getScoreExchangeCfg(poolType)?.CostScore ?? [];
  const send = () => mrecruitProto.sendScoreRecruitReq(poolType);
  mbagUtil.costOrConvert({ itemArray: [{ itemId, num }], needsFreshTap: true, succCb: send, failCb: send });
}
