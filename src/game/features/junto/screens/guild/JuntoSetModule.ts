/*
 * Edits the guild's settings and sends them all in one request. Three versions of the settings
 * meet here: `saved` is computed from JuntoLogic, `made` from the widgets, and `known` remembers
 * what the guild had at the last filling. Comparing them tells the player's changes from those of
 * other officers. Changes that were not sent are kept as a draft when the panel hides or the game
 * goes to the background, and are offered again at the next opening.
 */
import { fClass, FViewBinder, mlang, mmodule, mstring } from '#src/framework';
import { CommonCfg } from '#src/game/config/CommonCfg';
import { ModuleName } from '#src/game/config/ModuleName';
import { FrontBackLogic } from '#src/game/features/login/FrontBackLogic';
import { mdrafts } from '#src/game/player/drafts';
import type { PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import { PreNextModel } from '#src/game/widgets/lists/PreNextModel';
import { JuntoSetUIGui } from '#src/gen/gui/Junto';
import { JuntoCfg } from '../../JuntoCfg';
import { mjuntoConst } from '../../JuntoConst';
import { mjuntoEvent } from '../../JuntoEvent';
import { JuntoLogic } from '../../JuntoLogic';
import { mjuntoProto } from '../../JuntoProto';
import { mjuntoUIUtil } from '../../JuntoUIUtil';
import { JuntoPanel, welcomeSample } from '../juntoScreens';

/**
 * The position in this array is the index that the arrows step through and that Settings.check
 * holds. The server's value is looked up here when loading and when sending.
 */
const CHECKS: readonly number[] = Object.values(mjuntoConst.JUNTO_JOIN_CHECK);

const DRAFT = 'guild settings';

/** The choices by index, the strength as typed. */
interface Settings {
  name: string;
  badge: number;
  check: number;
  welcome: number;
  fight: string;
}

/** The guild's name, badge, terms of joining and welcome text. */
@fClass('JuntoSetModule')
export class JuntoSetModule extends JuntoPanel<JuntoSetUIGui> {
  override guiCls = JuntoSetUIGui;
  override binderCls = JuntoSetBinder;
  override defData: PanelOptions = { emptyClose: true, showLobbyTop: true };
}

@fClass('JuntoSetBinder')
class JuntoSetBinder extends FViewBinder<JuntoSetModule> {
  /**
   * Must stay above `known`: fields are initialised in order, and the getter behind `known`
   * searches this array.
   */
  private readonly welcomes = JuntoCfg.getTextCfgByType(mjuntoConst.TEXT_TYPE.WELCOME) ?? [];
  private readonly nameLimits = (CommonCfg.getJuntoNameLimit() ?? []).map(Number);
  private readonly checkChoice = new PreNextModel();
  private readonly welcomeChoice = new PreNextModel();
  private badge = 0;
  /** What the guild had when the panel was last filled: whatever differs from it, the player has changed. */
  private known: Settings = this.saved;

  override initViews(): void {
    const { guiComp: gui, welcomes } = this;
    // The limits are a pair, shortest first and longest second.
    gui.m_inputName.maxLength = this.nameLimits[1] ?? 0;
    this.checkChoice.initWithArray(0, CHECKS, gui.m_btnCheckLeft, gui.m_btnCheckRight, i => {
      gui.m_lblCheck.text = this.mLang.SET.CHECK_TXT[CHECKS[i]!]!;
    });
    this.welcomeChoice.initWithArray(0, welcomes, gui.m_btnHLeft, gui.m_btnHRight, i => {
      gui.m_lblHello.text = welcomeSample(welcomes[i]!);
      gui.m_compHello.title = mstring.replaceString(this.mLang.SET.TIT_HELLO, i + 1, welcomes.length);
    });
  }

  override addEvents(): void {
    const { m_inputName, m_btnReplace, m_btnChange } = this.guiComp;
    const selCb = (badge: number) => this.setBadge(badge);
    // While the input is enabled the click does nothing more; a player without the right to rename
    // gets the toast instead.
    m_inputName.onClick(() => m_inputName.enabled || mjuntoUIUtil.toastNoPower());
    m_btnReplace.onClick(() => mmodule.showGuiModule(ModuleName.JuntoIconSelectModule, { selCb }));
    m_btnChange.onClick(this.onClickChange, this);
    this.listen(JuntoLogic.instance, mjuntoEvent.JUNTO_MY_SET, () => {
      mpopupUtil.toast(this.mLang.SET.CHANGE_SUCC);
      // Has to come before hide(): beforeHide compares the widgets with the guild's settings, and
      // a difference would be stored as a draft and reported as not saved.
      this.draw(this.saved); // the server may have changed what was typed
      this.module.hide();
    });
    const changes = [mjuntoEvent.MY_JUNTO_UPDATE, mjuntoEvent.JUYI_EVENT.GUILD_CHANGED];
    this.listen(JuntoLogic.instance, changes, this.follow);
    this.listen(FrontBackLogic.instance, FrontBackLogic.EVENT_HIDE, this.keepDraft);
  }

  override updateLang(): void {
    const { m_compName, m_compCheck, m_compFight } = this.guiComp;
    m_compName.title = this.mLang.SET.TIT_NAME;
    m_compCheck.title = this.mLang.SET.TIT_CHECK;
    m_compFight.title = this.mLang.SET.TIT_FIGHT;
  }

  override beforeShow(): void {
    // `known` is renewed together with the drawing. Even if a draft is drawn, `known` holds the
    // guild's settings, so the drafted changes count as the player's own in follow().
    const saved = (this.known = this.saved);
    this.guiComp.m_inputName.enabled = JuntoLogic.instance.hasPower(mjuntoConst.AUTH.CHANGE_NAME);
    // The guild's settings go along as JSON, the same string that keepDraft() stores with the
    // draft.
    this.draw(mdrafts.get<Settings>(DRAFT, JSON.stringify(saved)) ?? saved);
  }

  /** As the guild has them. */
  private get saved(): Settings {
    const settings = JuntoLogic.instance.getMyJuntoInfo()?.baseInfo;
    const { name = '', badge = 1, examine = 0, fightNeed = 0, newPlayerNotice } = settings ?? {};
    // findIndex gives -1 for a text that is not in the list, and so does indexOf for the check.
    // Math.max turns -1 into 0, so the first choice is shown.
    const welcome = this.welcomes.findIndex(({ TextId }) => TextId === newPlayerNotice);
    const check = CHECKS.indexOf(examine);
    // The strength becomes a string because it is compared with the text of the input; a number
    // would always count as changed. The order of the keys matters too, see `made`.
    return { name, badge, check: Math.max(0, check), welcome: Math.max(0, welcome), fight: String(fightNeed) };
  }

  /** As the panel has them. */
  private get made(): Settings {
    const { guiComp: gui, badge, checkChoice, welcomeChoice } = this;
    const [check, welcome] = [checkChoice.selIdx, welcomeChoice.selIdx];
    // The keys stand in the same order as in `saved`. keepDraft() compares the two as JSON, where
    // another order would look like a change.
    return { name: gui.m_inputName.text, badge, check, welcome, fight: gui.m_inputFight.text };
  }

  /** Another officer may have changed some settings. What the player has changed here stays. */
  private follow(): void {
    const { known, saved } = this;
    if (JSON.stringify(saved) === JSON.stringify(known)) return;
    // If `known` has badge 1 and strength '100', the player typed '200' and another officer set
    // badge 3, then only the strength is the player's own. The panel then shows badge 3 and
    // strength '200'.
    const own = Object.entries(this.made).filter(([name, value]) => value !== known[name as keyof Settings]);
    // Only after `own` has been worked out, which needs the old values; with the new ones, the
    // other officer's changes would pass for the player's.
    this.known = saved;
    this.draw({ ...saved, ...Object.fromEntries(own) });
  }

  private draw({ name, badge, check, welcome, fight }: Settings): void {
    this.checkChoice.setSelIdx(check);
    this.welcomeChoice.setSelIdx(welcome);
    this.guiComp.m_inputName.text = name;
    this.guiComp.m_inputFight.text = fight;
    this.setBadge(badge);
  }

  override beforeHide(): void {
    if (this.keepDraft()) mpopupUtil.toast(mlang.text('TOAST').NOT_SAVED);
  }

  override onHide(): void {
    // Stores once more after beforeHide, this time without a toast.
    this.keepDraft();
  }

  /** Returns whether the player has changed something. */
  private keepDraft(): boolean {
    const { made } = this;
    const saved = JSON.stringify(this.saved);
    // Compared with the guild's settings of this moment, not with `known`. If the player has gone
    // back to those, an earlier draft is dropped.
    const isChanged = JSON.stringify(made) !== saved;
    if (isChanged) mdrafts.keep(DRAFT, made, saved);
    else mdrafts.drop(DRAFT);
    return isChanged;
  }

  private setBadge(badge: number): void {
    // No widget holds the badge's number, so it is kept in a field for `made` and for the request.
    this.badge = badge;
    mjuntoUIUtil.setJuntoLogo(badge, this.guiComp.m_compLogo.m_icon);
  }

  private onClickChange(): void {
    const name = this.guiComp.m_inputName.text;
    const [shortest = 0, longest = 0] = this.nameLimits;
    // Founders may choose a shorter name, and keep it.
    if (name !== JuntoLogic.instance.getMyJuntoInfo()?.baseInfo.name && name.length < shortest)
      return mpopupUtil.toast(mstring.replaceString(this.mLang.SET.TIP_NAME, shortest, longest));
    // '12.7' is sent as 12. Text that is no number gives NaN, which is no safe integer, so 0 is
    // sent, as it is for a number too large to be exact.
    const fight = Math.trunc(Number(this.guiComp.m_inputFight.text));
    // Here the indexes turn back into the values the server knows: the check itself and the id of
    // the welcome text.
    const examine = CHECKS[this.checkChoice.selIdx]!;
    const { TextId } = this.welcomes[this.welcomeChoice.selIdx]!;
    mjuntoProto.setJuntoReq(name, this.badge, examine, Number.isSafeInteger(fight) ? fight : 0, TextId);
  }
}
