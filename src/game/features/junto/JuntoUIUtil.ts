import { mmodule } from '#src/framework';
import { ModuleName } from '#src/game/config/ModuleName';
import { isOpenOn } from '#src/game/shell/isOpenOn';
import { showAnswer } from '#src/game/shell/showAnswer';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import { showIcon } from '#src/game/widgets/heroes/PersonalUtil';
import type { UiLoader } from '#src/uikit';
import { JuntoCfg } from './JuntoCfg';
import { mjuntoConst } from './JuntoConst';
import type { PacketDetail } from './JuntoEvent';

export const mjuntoUIUtil = {
  setJuntoLogo(badgeId: number, target: UiLoader): void {
    const row = JuntoCfg.getJuntoIconCfgById(badgeId);
    if (row) showIcon(row.Resource, target);
  },

  /** For a place that no guild holds: any picture of the Icon package. */
  setJuntoLogoEmpty(name: string | undefined, target: UiLoader): void {
    if (name) showIcon(name, target);
  },

  toastNoPower: (): void => mpopupUtil.toast(JuntoCfg.getTextById(mjuntoConst.TEXT_ID.NO_POWER)?.Text ?? ''),

  showGangDetailByGangId: (lookJuntoId: number): void =>
    mmodule.showGuiModule(ModuleName.JuntoDetailModule, { lookJuntoId }),

  /** For the answer with a red packet that was looked at or drawn from. */
  showRedPacket({ info, drawNum }: PacketDetail): void {
    const { redId } = info;
    if (drawNum || !isOpenOn(ModuleName.JuntoRedPacketModule, { redId }))
      showAnswer(ModuleName.JuntoRedPacketModule, { RedInfo: info, redId, drawNum, staues: 0 });
  },
};
