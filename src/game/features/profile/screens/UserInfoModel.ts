/*
 * Draws the information page for either the player or somebody else, through one common shape. Own
 * data is read locally and drawn at once, while another player's data is requested and drawn when
 * the matching reply arrives. Both sources are converted to a card, which is kept because the hero
 * lists read it later while rendering and on clicks. The wanted id decides the mode: while it is
 * set, updates about the player's own name, signature and looks are ignored.
 */
import { mmodule } from '#src/framework';
import { CommonCfg } from '#src/game/config/CommonCfg';
import { mcommonConst } from '#src/game/config/CommonConst';
import { GLOBAL_ID } from '#src/game/config/GlobalId';
import { ModuleName } from '#src/game/config/ModuleName';
import { JuntoLogic } from '#src/game/features/junto/JuntoLogic';
import { TravelLogic } from '#src/game/features/travel/TravelLogic';
import type { HeroFields } from '#src/game/lineup/TeamPosInfo';
import { Platform } from '#src/game/platform/Platform';
import { muser } from '#src/game/player/UserData';
import { mpersonalUtil } from '#src/game/widgets/heroes/PersonalUtil';
import { mplayerUtil } from '#src/game/widgets/heroes/PlayerUtil';
import { mroleUtil } from '#src/game/widgets/heroes/RoleUtil';
import { fillCentred } from '#src/game/widgets/lists/fillCentred';
import { yesNo } from '#src/game/widgets/yesNo';
import type { CompUserInfoGui } from '#src/gen/gui/Lobby';
import type { LookPlayerInfoSC } from '#src/gen/messages';
import { type Personal, UserInfoConst } from '../UserInfoConst';
import { UserInfoLogic } from '../UserInfoLogic';
import { muserInfoProto } from '../UserInfoProto';

const { FORMATION_FID, FORMATION_NAME, ROLE_CAMPID } = mcommonConst;
const { HEAD, HONORARY_TITILE, IMAGE } = UserInfoConst.PersonalSetType;
/**
 * Heroes that fit in the first head list; the rest go to the second.
 */
const FIRST_ROW = 3;
const FIGURE_SCALE = 0.28;

/**
 * The fields a head needs, which both the player's own role data and the formation in a reply can
 * supply.
 */
type Hero = Pick<HeroFields, 'roleId' | 'level' | 'breakLv'>;

/** What the page shows, of the player or of another. */
interface Card extends Omit<LookPlayerInfoSC, 'campId' | 'justValue' | 'formationSC'> {
  isHonest: boolean;
  moral: number;
  fid: number;
  heroes: Hero[];
}

/**
 * Builds the card from local data, renaming fields to match those of a reply, such as fight to
 * power and sign to playerSign.
 */
function ownCard(): Card {
  const user = muser.myData;
  const { playerId, playerName, serverId, serverName, personal, title, moral, fight, sign, level, exp } = user.attrInfo;
  // Formation places without a role are left out, so the heroes close up without gaps.
  const places = UserInfoLogic.instance.getFormationList().filter(({ roleUId }) => roleUId);
  return {
    playerId,
    playerName,
    serverId,
    serverName,
    personal,
    title,
    moral,
    power: fight,
    playerSign: sign,
    lv: level,
    playerExp: exp,
    travelId: 0, // the current node
    gangName: JuntoLogic.instance.getMyJuntoInfo()?.baseInfo?.name ?? '',
    isHonest: user.isHonest,
    fid: FORMATION_FID.TRAVEL,
    heroes: places.flatMap(({ roleUId }) => user.getRoleInfoByRoleUId(String(roleUId)) ?? []),
  };
}

/**
 * Turns a reply into a card by replacing its camp, moral value and formation with the forms that
 * the page draws.
 */
function cardOf({ campId, justValue, formationSC, ...rest }: LookPlayerInfoSC): Card {
  const isHonest = campId === ROLE_CAMPID.HONEST;
  return {
    ...rest,
    isHonest,
    moral: isHonest ? justValue : -justValue,
    fid: formationSC?.fid || FORMATION_FID.TRAVEL,
    heroes: Object.values(formationSC?.infos[0]?.posMap ?? {}),
  };
}

/** The information page of the profile. */
export class UserInfoModel {
  /** The other player who is to be shown; none for the player's own page. */
  private wantedId: string | undefined;
  /** What was drawn last. */
  private card: Card | null = null;
  /**
   * The figure drawn last. It starts at 0, so the default figure 1 counts as a change and is
   * loaded on the first draw.
   */
  private figureId = 0;

  constructor(private readonly gui: CompUserInfoGui) {}

  private get _isPreview(): boolean {
    return !!this.wantedId;
  }

  private get _formationList(): Hero[] {
    return this.card?.heroes ?? [];
  }

  init(): void {
    const { gui } = this;
    [gui.m_headList1, gui.m_headList2].forEach((list, row) => {
      // Maps a position in a row to the common hero list: item 1 of the second row is hero 1 + 1 *
      // 3 = 4. The assertion holds as long as each list has no more items than draw counted for
      // it.
      const heroAt = (i: number) => this._formationList[i + row * FIRST_ROW]!;
      list.itemRenderer = (i, head) => {
        const { roleId, level, breakLv } = heroAt(i);
        mroleUtil.setRoleHeadInfo(head, roleId, level, false, breakLv);
      };
      list.setVirtual();
      // The card is read at click time, so the request names whoever is on the page then. Heads
      // exist only after a draw, when the card is set.
      list.onClickItem(i =>
        muserInfoProto.toGetPlayerRoleInfoReq(heroAt(i).roleId, this.card!.playerId, this.card!.serverId),
      );
    });
    const chooseLook = (personalType: number) => mmodule.showGuiModule(ModuleName.SpecificSetModule, { personalType });
    gui.m_btnCopy.onClick(() => Platform.copyText(muser.myData.attrInfo.playerId));
    // In preview the click does nothing, because the looks of another player are not the viewer's
    // to choose.
    gui.m_head.onClick(() => this._isPreview || chooseLook(HEAD));
    gui.m_editorTitleBtn.onClick(() => chooseLook(HONORARY_TITILE));
    gui.m_editorUsernameBtn.onClick(() => mmodule.showGuiModule(ModuleName.EditNicknameModule));
    gui.m_editorSignBtn.onClick(() => mmodule.showGuiModule(ModuleName.EditSignModule));
    gui.m_btnEpithet.onClick(() => mmodule.showGuiModule(ModuleName.UserInfoWindDiscussModule));
    gui.m_titleDec.text = CommonCfg.getGlobalId(GLOBAL_ID.GOOD_VS_EVIL_DES)?.Value.join('，') ?? '';
  }

  /**
   * An empty or absent id means the player's own page, which is drawn at once. Otherwise the page
   * stays hidden until _updateUserInfo receives the reply for that id.
   */
  updateUI(playerId?: string, serverId = 0, formationId: number = FORMATION_FID.TRAVEL): void {
    this.wantedId = playerId;
    this.gui.m_isPreview.selectedPage = yesNo(playerId);
    // The page may still hold whom it showed last.
    this.gui.visible = !playerId;
    if (playerId) muserInfoProto.toGetPlayerInfoReq(playerId, serverId, formationId);
    else this.draw(ownCard());
  }

  /** A late reply about somebody else is dropped. */
  _updateUserInfo(reply: LookPlayerInfoSC): void {
    // Also drops replies after a return to the own page, since the wanted id is then undefined and
    // matches no player id.
    if (reply.playerId !== this.wantedId) return;
    this.gui.visible = true;
    this.draw(cardOf(reply));
  }

  _updateUserName(name: string): void {
    // Writes the label alone; the kept card still holds the old name until the next draw.
    if (!this._isPreview) this.gui.m_username.text = name;
  }

  _updateUserSign(sign: string): void {
    if (!this._isPreview) this.gui.m_signatureTxt.text = sign;
  }

  _onUpdatePersonalSetting(): void {
    if (!this._isPreview) this.drawLooks(muser.myData.attrInfo.personal);
  }

  private draw(card: Card): void {
    const { gui } = this;
    const logic = UserInfoLogic.instance;
    // Must come before the lists are filled below, because their renderers read the heroes from
    // this card.
    this.card = card;
    this.drawLooks(card.personal);
    mplayerUtil.setTitle(card.title, gui.m_roleTitle, card.isHonest);
    gui.m_username.text = card.playerName;
    gui.m_userID.text = `ID: ${card.playerId}`;
    gui.m_signatureTxt.text = logic.getUserSign(card.playerSign);
    gui.m_fightTxt.text = String(card.power);
    gui.m_sectionTxt.text = card.serverName;
    gui.m_leagueTxt.text = card.gangName || '暂无帮派';
    gui.m_levelTxt.text = logic.getTitteTxt(card.lv);
    gui.m_travelTxt.text = TravelLogic.instance.getProgressText(card.travelId);
    gui.m_prestigeTxt.text = logic.getPrestigeTxt(card.playerExp, card.lv);
    gui.m_moralTxt.text = String(card.moral);
    gui.m_forceTxt.text = logic.getUserForce(card.isHonest);
    gui.m_epithetTxt.text = logic.getUserJustvalGain(card.moral);
    gui.m_formationTxt.text = (FORMATION_NAME as Record<number, string>)[card.fid] ?? '';
    gui.m_btnPrestige.setRed(logic.updateExpRedStatus());
    // Splits the heroes over the two rows: five give 3 and 2, two give 2 and 0. The lower bound of
    // 0 keeps the second count from going negative.
    fillCentred(gui.m_headList1, Math.min(card.heroes.length, FIRST_ROW));
    fillCentred(gui.m_headList2, Math.max(card.heroes.length - FIRST_ROW, 0));
  }

  private drawLooks(personal: Personal): void {
    const { m_head, m_haveTitle, m_honorayTitle, m_figure } = this.gui;
    // A player without a title or figure setting gets title 0, which hides the title, and figure
    // 1.
    const { [HONORARY_TITILE]: honour = 0, [IMAGE]: figure = 1 } = personal;
    // The red point concerns the player's own unseen items, so it never shows on the page of
    // another.
    const hasUnseen = !this._isPreview && UserInfoLogic.instance.getePersonalLocalData().length > 0;
    mplayerUtil.setCircleHeadbyPersonal(m_head, personal);
    m_head.m_isShowRedPoint.selectedIndex = Number(hasUnseen);
    m_haveTitle.selectedIndex = Number(honour > 0);
    if (honour > 0) mpersonalUtil.setComHonoTitle(m_honorayTitle, honour);
    // The figure is loaded only when it differs from the last one, since this method also runs for
    // changes that leave it alone.
    if (figure !== this.figureId) mpersonalUtil.setComImageById(figure, m_figure, null, FIGURE_SCALE);
    this.figureId = figure;
  }
}
