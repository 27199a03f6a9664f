/*
 * Connects one hero's hub screen to the logic singletons behind it. addLogicEvents subscribes to
 * hero, skill, equipment, jade, fetter and store events, and the hero's own pages are redrawn
 * through the binder after the event's roleUId has been compared with the hero now on screen.
 * Replies to growth steps go further: they play a sound, redraw, and lead to success and talent
 * screens. Those for levels and the power pass wait for SUCCESS_DELAY, while those for layers and
 * awakening go to showAnswer even when another hero is shown.
 */
import { fClass, mmodule, type OpenData } from '#src/framework';
import { ModuleName } from '#src/game/config/ModuleName';
import { SoundId } from '#src/game/config/SoundConst';
import { KnightEquipLogic } from '#src/game/features/equip/KnightEquipLogic';
import { KnightSoulJadeLogic } from '#src/game/features/equip/KnightSoulJadeLogic';
import { KnightSkillCfg } from '#src/game/features/skill/KnightSkillCfg';
import { KnightSkillLogic } from '#src/game/features/skill/KnightSkillLogic';
import { mstoreEvent } from '#src/game/features/store/StoreEvent';
import { StoreLogic } from '#src/game/features/store/StoreLogic';
import { showAnswer } from '#src/game/shell/showAnswer';
import { muser } from '#src/game/player/UserData';
import { AudioLogic } from '#src/game/shell/AudioLogic';
import { CompFullUIBase, type FullScreenOptions } from '#src/game/shell/CompFullUIBase';
import { KnightDetailUIGui } from '#src/gen/gui/Knight';
import type { OptKnightInfoSC } from '#src/gen/messages';
import { KnightDetailLogic } from '../../KnightDetailLogic';
import { mknightEvent } from '../../KnightEvent';
import { KnightFetterLogic } from '../../KnightFetterLogic';
import { type GeniusGain, talentGains } from '../../ownSkills';
import { beforeAndAfter } from '../drawing';
import { KnightDetailBinder } from './KnightDetailBinder';

const { FETTER_EVENT, KNIGHT_EQUIP_EVENT, KNIGHT_EVENT, KNIGHT_SKILL_EVENT, KNIGHT_SOUL_JADE_EVENT } = mknightEvent;
/** Seconds in which the level-up effect plays before a success screen covers it. */
const SUCCESS_DELAY = 0.5;

/** Those that the last change of the hero has brought. */
function newTalents(roleUId: string): GeniusGain[] {
  // The pair describes the latest change of this hero, so call this while handling the reply. A
  // call made later could compare the states of a newer change.
  const [before, after] = beforeAndAfter(roleUId);
  return talentGains(after.roleId, before, after);
}

const play = (soundId: number): void => AudioLogic.instance.playById(soundId);

/** The hub of one hero. It listens to the events of all heroes and forwards those of the hero shown. */
@fClass('KnightDetailModule')
export class KnightDetailModule extends CompFullUIBase<KnightDetailUIGui, OpenData<'KnightDetailModule'>> {
  override guiCls = KnightDetailUIGui;
  override binderCls = KnightDetailBinder;
  override depLogic = KnightDetailLogic;
  override langKey = 'KNIGHT' as const;
  override defData: FullScreenOptions = { showBack: true };

  /** Changes with the arrows, unlike that of the open data. */
  get roleUId(): string {
    // Needs the binder, so it can't be read before the screen has one. Handlers and timers read it
    // when they run, which is how they notice that the arrows have moved on.
    return this.binder!.roleInfo.roleUId;
  }

  protected override addLogicEvents(): void {
    const hub = this.binder!;
    // The listeners stay registered while the arrows change the hero, because the comparison with
    // roleUId is made as an event arrives and not here.
    this.listenToHeroes(hub);
    this.listenToSkills(hub);
    this.listenToEquipment(hub);
    this.listenToJades(hub);
    this.listen(
      KnightFetterLogic.instance,
      FETTER_EVENT.RED_DOT_CHANGE,
      this.ifShown(() => hub.updateFetterRed()),
    );
    // Not tied to a hero, so it redraws the info whoever is shown.
    this.listen(StoreLogic.instance, mstoreEvent.STORE_EVENT_ID.UPDATE_REPL_REPS, () => hub.updateInfo());
  }

  protected override onHide(): void {
    super.onHide();
    const logic = KnightDetailLogic.instance;
    // The flag decides whether leaving the hub also clears the details; without it they are kept.
    if (logic.cleanAllDetail) logic.doCleanAllDetail();
  }

  private ifShown<Data extends { roleUId: string }>(handle: (data: Data) => void): (data: Data) => void {
    // The id is compared on each event, not when the wrapper is made. With hero A shown, an event
    // for B is dropped; once the arrows lead to B, the same listener lets it through.
    return data => void (data.roleUId === this.roleUId && handle(data));
  }

  private listenToHeroes(hub: KnightDetailBinder): void {
    const logic = KnightDetailLogic.instance;
    const redraw = this.ifShown(() => hub.updateByPage());
    this.listen(logic, KNIGHT_EVENT.GET_KNIGHT_DETAIL, redraw);
    this.listen(
      logic,
      KNIGHT_EVENT.KNIGHT_RESET,
      this.ifShown(() => hub.onReset()),
    );
    this.listen(logic, KNIGHT_EVENT.KNIGHT_INFO_UPDATE, redraw);
    // This event carries a whole reply with the hero inside it, so roleInfo is unwrapped to give
    // the filter the roleUId it compares.
    this.listen(logic, KNIGHT_EVENT.POWER_PASS_NO, ({ roleInfo }) => redraw(roleInfo));
    // This handler and the next three are registered without ifShown: their hero sits in
    // reply.roleInfo, and for layers and awakening part of the work is also done for a hero who is
    // not shown.
    this.listen(logic, KNIGHT_EVENT.POWER_PASS_SUCC, this.onPowerPass);
    this.listen(logic, KNIGHT_EVENT.LEVEL_UPDATE, this.onLevelUp);
    this.listen(logic, KNIGHT_EVENT.LAYER_UPDATE, this.onLayerUp);
    this.listen(logic, KNIGHT_EVENT.AWAKE_SUCC, this.onAwake);
    this.listen(logic, KNIGHT_EVENT.HB_REW_GETED, () => hub.updateBtnRecordRedState());
    this.listen(logic, KNIGHT_EVENT.ATTR_UPDATE, ({ roleUId }) => {
      if (roleUId === this.roleUId) hub.onAttrs();
      // Outside the check on purpose of the flow: the fight value on the jade page is refreshed
      // for a change of any hero, while onAttrs runs for the shown one.
      hub.soulJadeModel.refreshRoleFight();
    });
  }

  private listenToSkills({ skillTreeModel: page }: KnightDetailBinder): void {
    const logic = KnightSkillLogic.instance;
    const E = KNIGHT_SKILL_EVENT;
    // ifShown calls its handler as a bare function, so the page methods are bound here; unbound
    // they would lose their `this`.
    this.listen(logic, E.UNLOCK_TREE_GRID, this.ifShown(page.onUnlockGrid.bind(page)));
    this.listen(logic, E.USE_TREE_SKILL, this.ifShown(page.onUseTreeSkill.bind(page)));
    this.listen(logic, E.UPDATE_SKILL_STUDY_SUCC, this.ifShown(page.onSkillStudySucc.bind(page)));
    // Both events end in the same redraw, so one handler serves the two.
    this.listen(logic, [E.UPDATE_SKILL_LAYER, E.UPDATE_BREAK_TIME], this.ifShown(page.onSkillBreak.bind(page)));
    this.listen(logic, E.SKILL_STATE_CHANGE, ({ roleUId, skillId }) => {
      if (roleUId !== this.roleUId) return;
      page.updateSkillGridRed(skillId);
      // A changed skill state can touch the hub as well as the skill page, so both are updated
      // after the one check.
      this.binder!.updteSkillUnlock();
    });
  }

  private listenToEquipment(hub: KnightDetailBinder): void {
    const page = hub.equipModel;
    const logic = KnightEquipLogic.instance;
    const E = KNIGHT_EQUIP_EVENT;
    // Written out instead of using ifShown, as the page wants equipInfos alone and the sound must
    // stay silent for other heroes.
    this.listen(logic, E.PUT_ON_EQUIP, ({ roleUId, equipInfos }) => {
      if (roleUId !== this.roleUId) return;
      play(SoundId.PUB_SUCC);
      page.putOnEquip(equipInfos);
    });
    this.listen(logic, E.UPDATE_STRENG_SUCCESS, reply => {
      if (reply.roleUId !== this.roleUId) return;
      play(SoundId.PUB_SUCC);
      page.strengEquip(reply);
      // Strengthening also redraws the hub's info, which the other equipment handlers leave alone.
      hub.updateInfo();
    });
    this.listen(logic, E.TAKE_OFF_EQUIP, this.ifShown(page.takeOffEquip.bind(page)));
    this.listen(logic, E.UPSTAR_SUCCESS_UPDATE, this.ifShown(page.upstarEquip.bind(page)));
    this.listen(logic, E.UPDATE_STRENG_EVOLEQUIP, this.ifShown(page.upstarEquip.bind(page)));
    this.listen(logic, E.RESONATE_UPDATE, this.ifShown(page.updateRoleResonate.bind(page)));
  }

  private listenToJades(hub: KnightDetailBinder): void {
    const { DRESS_ON, EXCHANGE, UP_LEVEL, DRESS_OFF } = KNIGHT_SOUL_JADE_EVENT;
    // Builds a listener that ignores the event's data, so a jade event of any hero refreshes the
    // page and the tab dots. The flag is fixed at registration: true for DRESS_ON and EXCHANGE,
    // false for UP_LEVEL and DRESS_OFF.
    const refresh = (keepSelection: boolean) => () => {
      hub.soulJadeModel.refreshSoulJadeInfo(keepSelection);
      hub.updateTabRedPoint();
    };
    this.listen(KnightSoulJadeLogic.instance, [DRESS_ON, EXCHANGE], refresh(true));
    this.listen(KnightSoulJadeLogic.instance, [UP_LEVEL, DRESS_OFF], refresh(false));
  }

  // ---- steps of growth ----

  private celebrateLevel(): void {
    play(SoundId.KNIGHT_LEVEL_UP);
    // Redrawn before the effect starts, so that the animation plays over the new level.
    this.binder!.updateByPage();
    this.binder!.playLevelUpAnim();
  }

  /** With the hero as he is now: he may change again before the screen opens. */
  private openSoon(name: 'KnightUpLevelSuccModule' | 'KnightPowerPassSuccModule', roleUId: string): void {
    const [before, after] = beforeAndAfter(roleUId);
    const change = [before, muser.myData.copyRole(after)] as const;
    this.soon(roleUId, () => mmodule.showGuiModule(name, { roleUId, change }));
  }

  /** Unless the player has gone on to another hero or screen. */
  private soon(roleUId: string, show: () => void): void {
    this.timer.timeOut(this, SUCCESS_DELAY, () => {
      // Both conditions are tested after the delay, not before it. If the player moves from hero A
      // to B within the half second, A's screen is dropped and not put off.
      if (roleUId === this.roleUId && this.isActive()) show();
    });
  }

  private showTalents(gains: readonly GeniusGain[]): void {
    // An empty list opens nothing, so callers may pass the gains on unchecked.
    if (gains.length) mmodule.showGuiModule(ModuleName.SkillGeniusUpSuccModule, { gains });
  }

  private onLevelUp(reply: OptKnightInfoSC): void {
    const { roleUId, level } = reply.roleInfo;
    if (roleUId !== this.roleUId) return;
    // On a slow line the player may have opened it again for the level that is now passed.
    mmodule.hideModule(ModuleName.KnightUpLevelPreviewModule);
    this.celebrateLevel();
    this.binder!.uploadEvent(reply);
    // The reply holds the level already reached, so the level just left is tested. If 20 is a
    // break level, a reply with 21 tests 20 and opens the success screen, while one with 20 tests
    // 19 and goes on to the talents.
    if (KnightDetailLogic.instance.checkRoleNeedBreak(level - 1))
      return this.openSoon(ModuleName.KnightUpLevelSuccModule, roleUId);
    // Collected now and kept by the callback, so the delayed screen shows the gains of this
    // change.
    const talents = newTalents(roleUId);
    if (talents.length) this.soon(roleUId, () => this.showTalents(talents));
  }

  private onPowerPass({ roleInfo: { roleUId } }: OptKnightInfoSC): void {
    if (roleUId !== this.roleUId) return;
    this.celebrateLevel();
    this.openSoon(ModuleName.KnightPowerPassSuccModule, roleUId);
  }

  private onLayerUp(reply: OptKnightInfoSC): void {
    const { roleUId, breakLv } = reply.roleInfo;
    // Taken before any screen opens: showGenius may run long after, once the player has closed one
    // or two screens.
    const talents = newTalents(roleUId);
    // Guards the redraw alone. The success screens below open for the hero of the reply even if
    // the arrows have moved on.
    if (roleUId === this.roleUId) {
      this.binder!.updateByPage();
      this.binder!.uploadEvent(reply);
    }
    const showGenius = () => this.showTalents(talents);
    // The screens form a chain through their close callbacks: layer success, then the slot screen
    // if there is one, then the talents. Opening them directly one after another would stack them.
    const showSlot = () => {
      // Without a table, or without an entry for the new breakLv, the slot screen is skipped and
      // the talents follow at once.
      if (!KnightSkillCfg.getSlotUnlockLayer()?.[breakLv]) return showGenius();
      const closeCallback = () => {
        // The hub's skill slots are updated when the slot screen closes, before the talents can
        // cover the hub.
        this.binder!.updteSkillUnlock();
        showGenius();
      };
      mmodule.showGuiModule(ModuleName.SkillSlotUpSuccModule, { roleUId, closeCallback, closeTarget: this });
    };
    const { describeId } = reply;
    mmodule.hideModule(ModuleName.KnightUpLayerPreviewModule);
    showAnswer(ModuleName.KnightUpLayerSuccModule, { roleUId, describeId, closeCallback: showSlot, closeTarget: this });
  }

  private onAwake(reply: OptKnightInfoSC): void {
    const { roleUId } = reply.roleInfo;
    if (roleUId === this.roleUId) {
      play(SoundId.KNIGHT_AWAKE);
      this.binder!.updateByPage();
      this.binder!.uploadEvent(reply);
    }
    // The preview has served its purpose once the reply is here, so it goes before the success
    // screen comes, whichever hero is shown.
    mmodule.hideModule(ModuleName.KnightAwakePreviewModule);
    showAnswer(ModuleName.KnightAwakeSuccModule, { roleUId });
  }
}
