/*
 * Shows a character who speaks a random line and lists what can be done with them. Opening draws
 * the name and figure from config and asks the server for the character's data; WorldLogic events
 * then run redraw, which fills in the favour level, the corner and the options. The options array
 * is shared by drawOptions, the row renderer and the click handler, so a row's position in the
 * list must match its position in the array. Choosing an option opens another screen, gives a
 * toast or hides the panel. Story events go through handOver, which hides this panel before the
 * event screen opens.
 */
import { fClass, FViewBinder, mmodule, mrandom, mstring, type OpenData } from '#src/framework';
import { WorldNpcChatUIGui, type WorldOptionBtnGui } from '#src/gen/gui/World';
import { mcommonConst } from '#src/game/config/CommonConst';
import type { Row } from '#src/game/config/GameCfg';
import { ModuleName } from '#src/game/config/ModuleName';
import { PkgBundleName } from '#src/game/config/PkgBundleName';
import { mcommonType } from '#src/game/features/guide/CommonType';
import type { EventSendCallback } from '#src/game/features/guide/CommonEventConst';
import { GuideLogic } from '#src/game/features/guide/GuideLogic';
import { UnlockWorldNpcModel } from '#src/game/features/guide/UnlockModels';
import { mknightConst } from '#src/game/features/knight/KnightConst';
import { mstoreConst } from '#src/game/features/store/StoreConst';
import { WorldCfg } from '#src/game/features/world/WorldCfg';
import { mworldConst } from '#src/game/features/world/WorldConst';
import { mworldEvent } from '#src/game/features/world/WorldEvent';
import { WorldLogic } from '#src/game/features/world/WorldLogic';
import { mworldProto } from '#src/game/features/world/WorldProto';
import { mworldType } from '#src/game/features/world/WorldType';
import { mworldUtil } from '#src/game/features/world/WorldUtil';
import { CompPanelUIBase, type PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import { mspriteUtil } from '#src/game/widgets/SpriteUtil';
import { yesNo } from '#src/game/widgets/yesNo';
import { FAREWELL_OPTION, type NpcVisit } from '../WorldNpcConst';
import { mworldNpcProto } from '../WorldNpcProto';
import { exchangesLeft, levelName, npcName, npcRow, worldText } from './npcViews';

type Option = Row<'world_npcoption'>;

const { SEE, GIFT, HELPER, BATTLE, BATTLE2, SHOP, CLOSE } = mworldType.WORLD_OPTION_TYPE;
const { UNLOCK, TASK } = mworldConst.NPC_CHAT_TYPE;

/** A character chatters and offers what can be done together. */
@fClass('WorldNpcChatModule')
export class WorldNpcChatModule extends CompPanelUIBase<WorldNpcChatUIGui, OpenData<'WorldNpcChatModule'>> {
  override guiCls = WorldNpcChatUIGui;
  override binderCls = WorldNpcChatBinder;
  override depLogic = WorldLogic;
  override langKey = mworldConst.WORLD_LANG;
  override defData: PanelOptions = { showMask: false };
}

@fClass('WorldNpcChatBinder')
class WorldNpcChatBinder extends FViewBinder<WorldNpcChatModule> {
  private readonly world = WorldLogic.instance;
  /**
   * Rows behind the list, by position. The renderer and onOption index into it without a check, so
   * it has to be replaced before the list's item count is set.
   */
  private options: Option[] = [];
  private isTyping = false;
  /**
   * Time in milliseconds of the last tap that started a new line. Taps that merely finish a line
   * being typed leave it alone.
   */
  private lastTap = 0;

  private get npcId(): number {
    return this.moduleData.npcId;
  }
  /**
   * Spread into the open data of the screens launched from here, which take the option id as
   * optionId and not as optId.
   */
  private get visit(): NpcVisit {
    return { npcId: this.npcId, optionId: this.moduleData.optId };
  }
  private get isUnlocked(): boolean {
    return this.world.isUnlockNpc(this.moduleData.mapId, this.npcId);
  }
  /** The story of the first meeting, until it has been played. */
  private get firstAffair(): number {
    const { mapId, npcId } = this.moduleData;
    // Gives 0 while the character is locked, and again once the affair is recorded as unlocked.
    // Callers read 0 as no story to play.
    return this.isUnlocked && !this.world.isUnlockNpcAffair(mapId, npcId) ? npcRow(npcId).UnlockAffair : 0;
  }
  private get pendingAffair(): number {
    return this.world.isHasNpcAffair(this.moduleData.mapId, this.npcId);
  }

  override initViews(): void {
    // The array is looked up when a row is drawn, so a new options array is picked up without
    // setting the renderer again.
    this.guiComp.m_npcOptionList.itemRenderer = (i, row) => this.drawOption(row, this.options[i]!);
  }

  override addEvents(): void {
    const { m_bg, m_hideBtn, m_npcOptionList, m_turntableBtn, m_btnFavor } = this.guiComp;
    m_bg.onClick(this.onTapGround, this);
    this.module.leaveBy(m_hideBtn);
    m_npcOptionList.onClickItem(i => this.onOption(i));
    m_turntableBtn.onClick(() => mmodule.showGuiModule(ModuleName.WorldTurntableModule, this.visit));
    m_btnFavor.onClick(() => {
      const { mapId, buildId } = this.moduleData;
      mmodule.showGuiModule(ModuleName.WorldNpcDailyGiftUI, { mapId, buildId, ...this.visit });
    });
    // These two events redraw everything and start a new line of chatter. The two count events
    // below go to drawCorner alone, so a line being typed is not interrupted by a changed number.
    this.listen(this.world, [mworldEvent.UPDATE_WORLD_NPC_DATA, mworldEvent.UPDATE_WORLD_NPC_INITMACY], this.redraw);
    this.listen(
      this.world,
      [mworldEvent.UPDATE_WORLD_NPC_TURNTABLE_NUM, mworldEvent.UPDATE_NPC_EXCHANGE_NUM],
      this.drawCorner,
    );
  }

  /** Who it is shows at once; what he says and offers comes with the reply. */
  override update(): void {
    const { m_uiType, m_isBox, m_leftNameLabel, m_horeAni1, m_leftRole, m_lblFavorLevel } = this.guiComp;
    const { npcId } = this;
    m_uiType.selectedPage = this.firstAffair ? 'notData' : 'left';
    // The corner, favour level and options are emptied here, so nothing of a character shown
    // earlier stays on screen while the reply is on its way.
    m_isBox.selectedPage = 'no';
    m_leftNameLabel.text = npcName(npcId);
    m_lblFavorLevel.text = '';
    m_horeAni1.play();
    mworldUtil.updateSpine(false, npcRow(npcId).RoleId, m_leftRole.m_3dIcon, 'RoleHalfBody');
    this.options = [];
    this.guiComp.m_npcOptionList.numItems = 0;
    this.startLine();
    mworldNpcProto.getNpcInfoReq(npcId, this.moduleData.optId);
  }

  override onShow(): void {
    // Here the panel gives way at once: handOver hides it and plays the first meeting. With 0 the
    // panel simply stays open.
    if (this.firstAffair) this.handOver(UNLOCK, this.firstAffair);
  }

  private redraw(): void {
    const { npcId, world } = this;
    // The reply may be that of the character before.
    if (!world.getNpcDataByNpcId(npcId)) return;
    const level = world.getNpcIntimacyCfg(npcId);
    this.guiComp.m_lblFavorLevel.text = level ? levelName(level.IntimacyLevel) : '';
    this.drawCorner();
    this.drawOptions();
    // Replaces the line begun in update with one picked from the intimacy row as it stands after
    // the reply.
    this.startLine();
  }

  /** Sect leaders and elders have the wheel; the others exchange gifts once their favour is at the top. */
  private drawCorner(): void {
    const { m_isBox, m_turntableDot, m_lblFavor } = this.guiComp;
    const { npcId, world } = this;
    // The count events call this method directly, without the data check in redraw, so missing
    // data has to count as no draws.
    const { drawNum = 0 } = world.getNpcDataByNpcId(npcId) ?? {};
    const hasWheel = WorldCfg.getNpcRoleInfoByNpcId(npcId)!.Position < mknightConst.KNIGHT_POSITION.DA_DIZI;
    // The order of the cases matters. A locked character shows nothing even if the position grants
    // a wheel, and a wheel goes before the gift exchange: a leader at top favour gets 'yes', not
    // 'favor'.
    m_isBox.selectedPage = !this.isUnlocked
      ? 'no'
      : hasWheel
        ? 'yes'
        : world.isNpcIntimacyMaxLevel(npcId)
          ? 'favor'
          : 'no';
    m_turntableDot.visible = hasWheel && drawNum > 0;
    m_lblFavor.text = `${exchangesLeft(npcId)}/${world.npcGivingCfg.giving}`;
  }

  // ---- chatter ----

  private startLine(): void {
    // A missing intimacy row or an empty DialogId gives an empty line. With three ids the random
    // bounds are 0 and 2, the first and last index.
    const ids = this.world.getNpcIntimacyCfg(this.npcId)?.DialogId ?? [];
    const line = ids.length ? worldText(ids[mrandom.getRandomNum(0, ids.length - 1)]!) : '';
    // Set before the writer starts. In the other order, a callback fired at once would be
    // overwritten and the flag would stay true.
    this.setTyping(true);
    this.guiComp.m_compWriter.startAni(line, () => this.setTyping(false));
  }

  private setTyping(isTyping: boolean): void {
    this.isTyping = isTyping;
    this.guiComp.m_arrowAni.visible = !isTyping;
  }

  /**
   * The first tap completes the line being typed; a tap after that starts another one.
   */
  private onTapGround(): void {
    if (this.isTyping) {
      this.guiComp.m_compWriter.showAllText();
      return this.setTyping(false);
    }
    // Taps too soon after the last new line are dropped. The absolute value matters if the device
    // clock is set back: an hour back gives -3600000, which a plain comparison would treat as too
    // soon until the clock caught up.
    if (Math.abs(Date.now() - this.lastTap) < mcommonType.CLICK_TIME) return;
    this.lastTap = Date.now();
    this.startLine();
  }

  // ---- options ----

  private drawOptions(): void {
    // A locked character offers the farewell alone. The Set drops repeats, including a farewell
    // already listed in the row, and this works because the ids are turned into numbers first. Ids
    // 1 and 2 give 1, 2, farewell.
    const ids = new Set([...(this.isUnlocked ? npcRow(this.npcId).OptionId.map(Number) : []), FAREWELL_OPTION]);
    const isAtTop = this.world.isNpcIntimacyMaxLevel(this.npcId);
    this.options = [...ids]
      .flatMap(id => WorldCfg.getWorldNpcOptionCfg(id) ?? [])
      .filter(option => !isAtTop || option.OptionType !== GIFT);
    this.guiComp.m_npcOptionList.numItems = this.options.length;
  }

  /**
   * The farewell needs no server data, so there is a way out before the reply. Other options are
   * open if the server lists their id in npcDlgs; without data they count as locked.
   */
  private isOpen({ OptionId }: Option): boolean {
    return OptionId === FAREWELL_OPTION || !!this.world.getNpcDataByNpcId(this.npcId)?.npcDlgs.includes(OptionId);
  }

  private drawOption(row: WorldOptionBtnGui, option: Option): void {
    row.m_optionLabel.text = option.OptionDes;
    mspriteUtil.setSpriteFrameFromPkg(PkgBundleName.Icon, option.OptionIcon, row.m_opntionIcon);
    row.m_isDefLock.selectedPage = this.isOpen(option) ? 'no' : 'yes';
    row.m_isRedDot.selectedPage = yesNo(option.OptionType === HELPER && this.pendingAffair);
  }

  private onOption(index: number): void {
    const option = this.options[index]!;
    const { npcId, visit, pendingAffair } = this;
    // The first value means a different thing by type: battles pass it on as consultId, the shop
    // as shopType. An empty list gives 0.
    const [value = 0] = option.OptionValue;
    // Checked before the type, so a locked option leads to a toast and opens no screen.
    if (!this.isOpen(option))
      return mpopupUtil.toast(UnlockWorldNpcModel.getWorldNpcFavLvTip(option.UnlockParam, option.UnlockProgress));
    switch (option.OptionType) {
      case SEE:
        return mmodule.showGuiModule(ModuleName.WorldSeeModule, { npcId, level: 1 });
      case GIFT:
        return this.onGift(option, index);
      case HELPER:
        return pendingAffair ? this.handOver(TASK, pendingAffair) : mpopupUtil.toast(this.mLang.NPC_AFFAIR);
      case BATTLE:
      case BATTLE2:
        return mmodule.showGuiModule(ModuleName.WorldChallengeModule, {
          ...visit,
          consultId: value,
          optionDes: option.OptionDes,
        });
      case SHOP:
        return mmodule.showGuiModule(ModuleName.StoreMainModule, {
          ...visit,
          storeType: mstoreConst.STORE_TYPE.STORE_NPC,
          shopType: value,
        });
      case CLOSE:
        return this.module.hide();
    }
  }

  private onGift(npcoptionConfig: Option, index: number): void {
    const { npcId, world } = this;
    // drawOptions already leaves gifts out at the top level. This check covers a list that was
    // drawn before the level got there.
    if (world.isNpcIntimacyMaxLevel(npcId)) {
      const top = world.getNpcIntimacyMaxLevel(npcId).name;
      return mpopupUtil.toast(mstring.replaceString(this.mLang.NPC_FAVOR_GIVING_FULL_TIP, npcName(npcId), top));
    }
    mmodule.showGuiModule(ModuleName.WorldGiftModule, { ...this.visit, npcoptionConfig });
    GuideLogic.instance.touchNextGuide(this.guiComp.m_npcOptionList.getChildAt(index));
  }

  /** Closes this screen and plays a story event. The first meeting is an event of the room. */
  private handOver(kind: typeof UNLOCK | typeof TASK, affairID: number): void {
    const { npcId, mLang } = this;
    const { mapId, buildId, gridId, optId } = this.moduleData;
    const draws = () => this.world.getNpcDataByNpcId(npcId)?.drawNum ?? 0;
    // Taken before the event starts, so that the end callback can report the gain. With 2 draws
    // before and 5 after, the toast says 3; with no gain there is no toast.
    const before = draws();
    // The event screen reports each choice through this callback. A first meeting is sent with its
    // map, building and grid, while a helper story needs just the option id beside the choice.
    const sendCallback: EventSendCallback = ({ dlgId, option, para }) =>
      kind === UNLOCK
        ? mworldProto.optEventReq(mapId, buildId, gridId, optId, dlgId, option, para)
        : mworldNpcProto.setHelperAffairReq(optId, dlgId, option, para);
    this.module.hide();
    mmodule.showGuiModule(ModuleName.CommonEventModule, {
      fromType: mcommonConst.EVT_FROM_TYPE.WORLD,
      affairID,
      sendCallback,
      allEndCallback: () => {
        if (draws() > before) mpopupUtil.toast(mstring.replaceString(mLang.NPC_AFFAIR_DRAWS, draws() - before));
      },
    });
  }
}
