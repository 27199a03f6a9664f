// What the guild's screens have in common.
import { mlang, mmodule, mstring } from '#src/framework';
import { mcommonConst } from '#src/game/config/CommonConst';
import { ModuleName } from '#src/game/config/ModuleName';
import { BattleLogic } from '#src/game/features/battle/BattleLogic';
import { muser } from '#src/game/player/UserData';
import { CompFullUIBase } from '#src/game/shell/CompFullUIBase';
import { CompPanelUIBase, type PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import { muiUtil } from '#src/game/shell/UIUtil';
import type { CompPlayerCircleHeadExt } from '#src/game/widgets/components/CompPlayerCircleHeadExt';
import type { TitleWidget } from '#src/game/widgets/heroes/PersonalUtil';
import { mplayerUtil } from '#src/game/widgets/heroes/PlayerUtil';
import type { ApplyGangPlayerInfo, GangPlayerInfo } from '#src/gen/messages';
import type { UiComponent } from '#src/uikit';
import { JuntoCfg } from '../JuntoCfg';
import { mjuntoConst } from '../JuntoConst';
import { mjuntoEvent } from '../JuntoEvent';
import { JuntoLogic } from '../JuntoLogic';

const { FORMATION_FID, ROLE_CAMPID } = mcommonConst;

/** A tap beside it closes it, unless `defData` is set anew. */
export class JuntoPanel<Gui extends UiComponent, Data extends object = object> extends CompPanelUIBase<Gui, Data> {
  override depLogic = JuntoLogic;
  override langKey = mjuntoConst.LANG_KEY;
  override defData: PanelOptions = { emptyClose: true };
}

export class JuntoFullScreen<Gui extends UiComponent, Data extends object = object> extends CompFullUIBase<Gui, Data> {
  override depLogic = JuntoLogic;
  override langKey = mjuntoConst.LANG_KEY;

  /** For a player who is no member any more. */
  leaveToLobby(): void {
    this.hide();
    muiUtil.toLobby();
  }
}

/** Who leaves or is expelled is led out of it, after the fight if there is one. */
export class JuntoMemberScreen<Gui extends UiComponent, Data extends object = object> extends JuntoFullScreen<
  Gui,
  Data
> {
  /** A link in the chat outlives the membership. */
  override show(...args: Parameters<JuntoFullScreen<Gui, Data>['show']>): void {
    if (muser.myData.checkIsInJunto()) super.show(...args);
    else mpopupUtil.toast(mlang.text('JUNTO').MAIN.HAS_NO_JUNTO);
  }

  protected override addLogicEvents(): void {
    const { DRIVE_OUT_PLAYER, QUIT_JUNTO } = mjuntoEvent.JUYI_EVENT;
    this.listen(JuntoLogic.instance, [DRIVE_OUT_PLAYER, QUIT_JUNTO], () => this.checkMember());
  }

  protected override onEnable(): void {
    super.onEnable();
    this.checkMember();
  }

  private checkMember(): void {
    if (!muser.myData.checkIsInJunto() && !BattleLogic.instance.isFightIng) this.leaveToLobby();
  }
}

/** Seconds that a row takes to fade in. */
export const ROW_FADE = 0.05;

export const guildText = (textId: number): string => JuntoCfg.getTextById(textId)?.Text ?? '';
/** As a newcomer will hear it. */
export const welcomeSample = ({ Text }: { Text: string }): string =>
  mstring.replaceWithFmt(Text, '%s', guildText(mjuntoConst.TEXT_ID.NEW_MEMBER_NAME));
export const postName = (occup: number): string => JuntoCfg.getPosCfgById(occup)?.Name ?? '';

export const showGuildHelp = (textId: number): void =>
  mmodule.showGuiModule(ModuleName.CompHelperModule, { contentArr: guildText(textId).split('|') });

export const drawTitle = (widget: TitleWidget, { title, camp }: { title: number; camp: number }): void =>
  mplayerUtil.setTitle(title, widget, camp === ROLE_CAMPID.HONEST);

/** Head and title. A tap on the head opens the player's profile. */
export function drawPerson(
  row: { m_head: CompPlayerCircleHeadExt; m_roleTitle: TitleWidget },
  person: GangPlayerInfo | ApplyGangPlayerInfo,
): void {
  const { personal, playerId, serverId } = person;
  mplayerUtil.setCircleHead({ personal, playerId, serverId, formationId: FORMATION_FID.TRAVEL }, row.m_head);
  drawTitle(row.m_roleTitle, person);
}
