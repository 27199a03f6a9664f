/*
 * Draws a chapter's road with its landscape, buildings, place names, player and pets, and leads
 * the player from there into the maze. The progress lives in TravelLogic, whose events run the
 * drawing again, while currentMapId remembers which landscape is on screen so that it is rebuilt
 * on a change of map. Resting and walking exclude each other: a countdown in TravelModel leads to
 * the idle scene, and setting out stops it before the walk starts. On arrival a chapter title may
 * come first, then a waiting reward box or the maze.
 */
import { EventManager, fClass, FViewBinder, mmodule, mrandom, type OpenData } from '#src/framework';
import type { Row } from '#src/game/config/GameCfg';
import { GLOBAL_ID } from '#src/game/config/GlobalId';
import { ModuleName } from '#src/game/config/ModuleName';
import { PkgBundleName } from '#src/game/config/PkgBundleName';
import { machievementConst } from '#src/game/features/achievement/AchievementConst';
import { machievementEvent } from '#src/game/features/achievement/AchievementEvent';
import { AchievementLogic } from '#src/game/features/achievement/AchievementLogic';
import { FuncPreviewLogic } from '#src/game/features/guide/FuncPreviewLogic';
import { mguideConst } from '#src/game/features/guide/GuideConst';
import { GUIDE_EVENT_ID } from '#src/game/features/guide/GuideEvent';
import { GuideLogic } from '#src/game/features/guide/GuideLogic';
import { mguideProto } from '#src/game/features/guide/GuideProto';
import { UNLOCK_TYPE } from '#src/game/features/guide/UnlockConst';
import { UnlockLogic } from '#src/game/features/guide/UnlockLogic';
import { WorldCfg } from '#src/game/features/world/WorldCfg';
import { GameProxy } from '#src/game/net/GameProxy';
import { PacketID } from '#src/game/net/PacketID';
import { muser } from '#src/game/player/UserData';
import { PopupLogic } from '#src/game/shell/alerts/PopupLogic';
import type { FullScreenOptions } from '#src/game/shell/CompFullUIBase';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import { muiUtil } from '#src/game/shell/UIUtil';
import { mroleQUtil } from '#src/game/widgets/heroes/RoleQUtil';
import { mspriteUtil } from '#src/game/widgets/SpriteUtil';
import { yesNo } from '#src/game/widgets/yesNo';
import {
  CompTravelBuildItemGui,
  CompTravelDogGui,
  CompTravelPlayerGui,
  CompTravelPointLabelGui,
  TravelMainUIGui,
} from '#src/gen/gui/Travel';
import { TravelCfg } from '../TravelCfg';
import { mtravelConst } from '../TravelConst';
import { mtravelEvent } from '../TravelEvent';
import { TravelLogic } from '../TravelLogic';
import { mtravelProto } from '../TravelProto';
import type { PetPlayerExt } from './idle/PetPlayerExt';
import type { PlayerExt } from './idle/PlayerExt';
import { stand } from './place';
import { RateTips } from './RateTips';
import { onClickRewardHero, updateTravelRewardHero, updateTravelRewardItem } from './stageBadges';
import { TravelBase } from './TravelBase';
import { toPoint, TravelModel } from './TravelModel';

const EVENT = mtravelEvent.TRAVEL_EVENT_ID;
const { MONSTER_NAME, PET_SCALE, PLAYER_ANI_STATUS, TRAVEL_VIEW_TYPE } = mtravelConst;
const { AHIEVEMENT_TYPE } = machievementConst;
/** A pet appears at most this far from the player on each axis. */
const PET_SPREAD = 100;
/**
 * The padding is the label's total extra width, and the other value is the distance below the
 * place's point.
 */
const NAME = { PADDING: 20, BELOW: 20 };

/**
 * Looked up anew on each call, because the shown node moves on with the progress. It can find no
 * row, for example before the progress is known, so drawProgress and onClickTravel check for that.
 */
const shownNode = () => TravelCfg.getTravelCfg(TravelLogic.instance.getShowTravelId());

/** The road through the current chapter, which turns into the idle scene while the player rests. */
@fClass('TravelMainViewModule')
export class TravelMainViewModule extends TravelBase<TravelMainUIGui, OpenData<'TravelMainViewModule'>> {
  override guiCls = TravelMainUIGui;
  override binderCls = TravelMainViewBinder;
  override defData: FullScreenOptions = { showBack: true, showLobbyTop: true };

  protected override addLogicEvents(): void {
    const onLevel = () => this.binder?.updateTravelProgress();
    // A new level can lift the lock on the next node, so the heading and the lock are drawn again.
    this.addLogicPropertyEvt(muser.myData, muser.PROPERTY_PLAYER_ATTR, this, GLOBAL_ID.USER_LEVEL, onLevel);
  }

  setStartHangUp(): void {
    this.binder?.setStartHangUp();
  }

  /** Disposes of every child of the figure layer that has this name. */
  removeItemByName(name: string): void {
    // The filter makes a separate array first, so disposing of a child cannot disturb the loop by
    // shrinking the layer's own list.
    for (const child of this.guiComp.m_playerView.children.filter(one => one.name === name)) child.dispose();
  }
}

@fClass('TravelMainViewBinder')
class TravelMainViewBinder extends FViewBinder<TravelMainViewModule> {
  private travelModel!: TravelModel;
  private rateTips!: RateTips;
  /** The map whose landscape and buildings are drawn. */
  private currentMapId: number | null = null;

  private get travelHangUpExt() {
    return this.guiComp.m_traveHangUp;
  }

  override initViews(): void {
    this.travelHangUpExt.init(this.module);
    this.rateTips = new RateTips(this.module);
    // The binder's other methods use the model and the tips without a check, so both have to exist
    // before events are bound or progress is drawn.
    this.travelModel = new TravelModel(this.guiComp.m_trave, this.module);
    this.travelModel.setWhiteLineOright();
    this.travelModel.showBgLine(true);
    this.travelModel.showPassLine(true);
    this.guiComp.m_touchView.visible = false;
  }

  override addEvents(): void {
    const { m_traveBottonView: bar, m_travelRewardHero, m_travelRewardItem, m_touchBg, m_guideBtn } = this.guiComp;
    bar.m_travelBtn.onClick(() => this.onClickTravel());
    bar.m_speedUpBtn.onClick(() => {
      if (UnlockLogic.instance.isUnlockBtn(ModuleName.TravelMainViewModule, 'speedUpBtn', true))
        mmodule.showGuiModule(ModuleName.SpeedUpModule, { emptyClose: true });
    });
    bar.m_eventBtn.onClick(() => mmodule.showGuiModule(ModuleName.ComeAcroesModule));
    bar.m_otherBtn.onClick(() => mpopupUtil.toastNotOpen());
    bar.m_btnAchievement.onClick(() =>
      mmodule.showGuiModule(ModuleName.AchievementModule, { achievementType: AHIEVEMENT_TYPE.TRAVEL }),
    );
    m_travelRewardHero.onClick(onClickRewardHero);
    m_travelRewardItem.onClick(() => mmodule.showGuiModule(ModuleName.TravelStageRewardModule));

    const [logic, bus] = [TravelLogic.instance, EventManager.instance];
    const { UPDATE_CHIEVEN_DATA, UPDATE_GIFT_DATA } = machievementEvent.ACHIEVEMENT_EVENT;
    this.listen(logic, EVENT.UPDATE_TRAVEL_PROGREE, this.onUpdateTravelInfo);
    this.listen(logic, EVENT.UPDATE_TRAVEL_SUR, this._onUpdateSpeedUpRedDot);
    this.listen(logic, EVENT.UPDATE_TRAVEL_BOX, travelId => this.travelModel.onUpdateBtn(travelId));
    this.listen(logic, EVENT.UPDATE_TRAVEL_MAP, this.onUpdateTravel);
    // A new record can bring other pets as well as another number of free uses, so both are drawn
    // from it.
    this.listen(logic, EVENT.UPDATE_HANGUP_INFO, () => {
      this.initPet();
      this._onUpdateSpeedUpRedDot();
    });
    this.listen(logic, EVENT.UPDATE_TRAVEL_REDDOT, () => this.travelHangUpExt.updateIncome());
    this.listen(bus, EVENT.UPDATE_TRAVEL_REWARD_HREO, () => updateTravelRewardHero(m_travelRewardHero));
    this.listen(bus, EVENT.UPDATE_TRAVEL_REWARD_ITEM, () => updateTravelRewardItem(m_travelRewardItem));
    this.listen(bus, [EVENT.UPDATE_COMEACROES_RED_DOT, EVENT.UPDATE_MEET_CLUEDATA], this._onUpdateMeetRedDot);
    this.listen(bus, [UPDATE_CHIEVEN_DATA, UPDATE_GIFT_DATA], this.onUpdateAchieventDot);
    this.listen(bus, GUIDE_EVENT_ID.HIDE_BOX, () => void (m_touchBg.visible = false));
    // Other guides leave the scene as it is; a reward guide goes straight to the idle scene.
    this.listen(
      bus,
      GUIDE_EVENT_ID.TRIGGER_GUIDE,
      () => void (GuideLogic.instance.isRewardGuide() && this.setStartHangUp()),
    );
    m_guideBtn.onClick(() => mmodule.showGuiModule(ModuleName.GuidePreviewModule));
    this.listen(FuncPreviewLogic.instance, GUIDE_EVENT_ID.UPDATE_GUIDE_RESULT, this.drawPreviewBtn);
    this.listen(UnlockLogic.instance, GUIDE_EVENT_ID.UPDATE_UNLOCK, this.onUnlock);
  }

  /** Draws what is known at once; the replies draw it again. */
  override beforeShow(): void {
    this.drawProgress();
    this.travelHangUpExt.updateIncome();
    this.onUpdateAchieventDot();
    mtravelProto.getHangUpInfo();
    mtravelProto.affairInfoReq();
  }

  override onBeHide(): void {
    // While another screen covers this one, the countdown must not bring up the idle scene behind
    // it; onBeVisible starts it again.
    this.travelModel.stopEnterHangUpCd();
    this.travelHangUpExt.hideViews(false);
  }

  override onBeVisible(): void {
    this.travelModel.startEnterHangUpCd();
  }

  /** Also ends a walk, whose arrival would open the maze. */
  override onHide(): void {
    this.travelModel.stopEnterHangUpCd();
    this.travelHangUpExt.clear();
    this.rateTips.stop();
  }

  // ---- progress ----

  private onUpdateTravelInfo(): void {
    const { type } = this.moduleData;
    this.drawProgress();
    this.rateTips.updateRewardChange();
    // Has to come before setStartHangUp below, which stops this countdown again. In the other
    // order the countdown would go on running behind an idle scene that is already showing.
    if (this.module.isActive()) this.travelModel.startEnterHangUpCd();
    // Opened for HANGUP, the screen goes to the idle scene at once. Opened for TRAVE_REWARD it
    // does not, even during a reward guide; for any other type the guide decides.
    if (
      type === TRAVEL_VIEW_TYPE.HANGUP ||
      (type !== TRAVEL_VIEW_TYPE.TRAVE_REWARD && GuideLogic.instance.isRewardGuide())
    )
      this.setStartHangUp();
    this.checkBox();
    GuideLogic.instance.checkFistTravel();
  }

  private drawProgress(): void {
    const { m_travelRewardHero, m_travelRewardItem } = this.guiComp;
    const node = shownNode();
    if (!node) return;
    this.travelHangUpExt.hideViews(false);
    // Comes before updatePlayer, which compares the current node's map with the currentMapId that
    // is set in here.
    this.updateBuildView(node);
    this.drawPreviewBtn();
    this.updateTravelProgress();
    this.updatePlayer();
    updateTravelRewardHero(m_travelRewardHero);
    updateTravelRewardItem(m_travelRewardItem);
    this._onUpdateSpeedUpRedDot();
    this._onUpdateMeetRedDot();
  }

  /** Leads to what the road opens, and to its rewards. */
  private drawPreviewBtn(): void {
    const { m_guideBtn } = this.guiComp;
    const preview = FuncPreviewLogic.instance;
    m_guideBtn.visible = preview.hasUnlockPreview();
    m_guideBtn.m_red.visible = !!preview.funRew?.functionRewardList.length;
  }

  private updateBuildView(node: Row<'travel'>): void {
    // Progress within a chapter keeps the landscape and moves just the road's markings. Buildings
    // and names are costlier and are rebuilt when the map differs.
    if (node.TravelMap !== this.currentMapId) this.drawLandscape(node.TravelMap);
    this.travelModel.initMap();
    this.travelModel.updateLine(node);
    this.travelModel.showPassLineAni(node.TravelID, 0);
    this.drawAhead();
  }

  /** After a chapter's end its landscape stays until the player sets out, while the heading names the next node. */
  private drawAhead(): void {
    const next = TravelCfg.getTravelCfg(TravelLogic.instance.mazeData.traveId);
    // With map 2 still drawn and the next node on map 3, the heading switches to its ahead state;
    // a next node without a row does the same. It relies on currentMapId, so it runs after the
    // landscape is settled.
    this.guiComp.m_travelProgressView.m_isAhead.selectedPage = yesNo(next?.TravelMap !== this.currentMapId);
  }

  private drawLandscape(mapId: number): void {
    const map = TravelCfg.getMapDataFormMapId(mapId);
    // An unknown map leaves the old landscape and currentMapId in place, so the next drawing tries
    // again.
    if (!map) return;
    this.currentMapId = mapId;
    // Buildings share their layer with the player and the pets, so they are removed by name rather
    // than by emptying the layer.
    this.module.removeItemByName(MONSTER_NAME.TRAVEL_BUILD_ITEM);
    // A building id without rows adds nothing instead of stopping the loop.
    for (const { BuildPos, BuildPic } of map.BuildID.flatMap(id => TravelCfg.getBuildDataFormBuildId(id) ?? [])) {
      const item = CompTravelBuildItemGui.createInstance();
      // BuildPos is the image's top left corner, while the figure is placed by the middle of its
      // bottom edge: an image of 60 by 40 at (100, 200) stands at (130, 240).
      const { x, y } = toPoint(BuildPos);
      mspriteUtil.setSpriteFrameFromPkg(PkgBundleName.SceneMap, BuildPic, item.m_img);
      stand(
        item,
        MONSTER_NAME.TRAVEL_BUILD_ITEM,
        this.guiComp.m_playerView,
        x + item.m_img.width / 2,
        y + item.m_img.height,
      );
      item.m_ani.play();
    }
    this.drawNames(mapId);
    WorldCfg.loadMapById(map.MapPic, this.guiComp.m_bg.m_bg, false);
  }

  /** The places' names lie over whoever walks there. */
  private drawNames(mapId: number): void {
    const layer = this.guiComp.m_nameView;
    // This layer holds nothing but names, so it can be emptied as a whole before the new chapter's
    // names go in.
    layer.removeChildren(true);
    for (const { MazeName, Position1 } of TravelCfg.getTravelPointFormMapId(mapId) ?? []) {
      const label = CompTravelPointLabelGui.createInstance();
      const { x, y } = toPoint(Position1);
      label.m_pointLabel.text = MazeName;
      // The width follows the text and has to be set before the label is centred: a text 60 wide
      // gives a label of 80, which starts 40 to the left of the point.
      label.width = label.m_pointLabel.textWidth + NAME.PADDING;
      label.setXY(x - label.width / 2, y + NAME.BELOW);
      layer.addChild(label);
    }
  }

  updateTravelProgress(): void {
    const logic = TravelLogic.instance;
    const { m_travelProgressView, m_traveBottonView: bar } = this.guiComp;
    const isLocked = !logic.isAccordTravelWillLevel();
    m_travelProgressView.m_progressLabel.text = logic.getProgressText();
    bar.m_ctrlUnlock.selectedPage = yesNo(isLocked);
    // The heading above is drawn in both states, but the level hint is needed just while the next
    // node is locked.
    if (!isLocked) return;
    const level = TravelCfg.getTravelCfg(logic.mazeData.traveId)!.LevelRequire;
    bar.m_lblUnlock.title = UnlockLogic.instance.getUnlockTipByUnlockType(UNLOCK_TYPE.PRESTIGE_LEVEL, level);
  }

  /** The rewards of a chapter box have been shown. */
  private onUpdateTravel(): void {
    TravelLogic.instance.updateShowBox(false);
    // If the shown node already lies on another map, nothing is redrawn here; onClickTravel swaps
    // the landscape when the player sets out.
    if (shownNode()?.TravelMap === this.currentMapId) this.travelModel.initMap();
  }

  private checkBox(): void {
    // Handles one box at a time, the first in the list. An empty list gives undefined, and then no
    // window opens.
    const [travelId] = TravelLogic.instance.mazeData.rewardBoxList;
    this.travelModel.updateMapBox();
    if (travelId) mmodule.showGuiModule(ModuleName.TravelResultAniModule, { travelId });
  }

  // ---- the player and the pets ----

  /** The figure stands on the current node, or on the shown one while the current one lies on the next map. */
  private updatePlayer(): void {
    const logic = TravelLogic.instance;
    const current = TravelCfg.getTravelCfg(logic.mazeData.traveId);
    // With the current node on map 3 and map 2 still drawn, its position would mean nothing on
    // this landscape, so the shown node's is used. The assertion holds because drawProgress
    // returns early without a shown node.
    const { x, y } = toPoint((current?.TravelMap === this.currentMapId ? current : shownNode()!).Position1);
    this.module.removeItemByName(MONSTER_NAME.SELF_PLAYER);
    this.travelHangUpExt.initChat();
    const figure = CompTravelPlayerGui.createInstance() as PlayerExt;
    logic.initPlayerMode(stand(figure, MONSTER_NAME.SELF_PLAYER, this.guiComp.m_playerView, x, y));
    // The pets are scattered around the player, so they are removed and placed again once the new
    // figure stands.
    this.removePets();
    this.initPet();
  }

  private removePets(): void {
    // Figures and petMap entries have to go together. An entry left behind would make initPet take
    // that pet for drawn and skip it.
    this.module.removeItemByName(MONSTER_NAME.PET_PLAYER);
    TravelLogic.instance.petMap.clear();
  }

  /** Pets that are already there go on with what they do. */
  private initPet(): void {
    const logic = TravelLogic.instance;
    const player = logic.selfPlayerModel?.node;
    const pets = logic.hangUpInfo?.animalList ?? [];
    // Pets need a player that stands on the layer, since they join the same parent. The hang-up
    // record can arrive earlier than that; updatePlayer calls this again later.
    if (!player?.parent) return;
    // One drawn pet that is no longer listed causes all of them to be rebuilt. With a and b drawn
    // and a and c listed, both go and a and c appear; with just a drawn, a stays and c is added.
    if ([...logic.petMap.keys()].some(uuid => !pets.some(pet => pet.uuid === uuid))) this.removePets();
    for (const pet of pets) {
      if (logic.petMap.has(pet.uuid)) continue;
      // Each axis gets its own offset, so around a player at (400, 300) x falls between 300 and
      // 500 and y between 200 and 400.
      const [x, y] = [player.x, player.y].map(at => at + mrandom.getRandomNum(-PET_SPREAD, PET_SPREAD));
      const dog = stand(
        CompTravelDogGui.createInstance() as PetPlayerExt,
        MONSTER_NAME.PET_PLAYER,
        player.parent,
        x!,
        y!,
      );
      mroleQUtil.setRoleQSpine(
        mtravelConst.PET_FIGURE[pet.itemId] ?? mroleQUtil.PET_Q.baichier,
        dog.m_animation,
        PLAYER_ANI_STATUS.IDLE,
        true,
        null,
        PET_SCALE,
      );
      logic.createPets(dog, pet);
    }
    // New pets were added on top of the layer, so the figures are put in order again afterwards.
    this.travelHangUpExt.sortFigures();
  }

  /** A covered screen stays still. */
  setStartHangUp(): void {
    // The countdown stops even when the screen is covered and the idle scene does not appear;
    // becoming visible starts it anew.
    this.travelModel.stopEnterHangUpCd();
    if (this.module.isActive()) this.travelHangUpExt.showHangUp();
  }

  // ---- setting out ----

  /** Where the road leads is not told yet, or something is still being handed over: a chapter ends before the next begins. */
  private get isHeldUp(): boolean {
    const { WS_MSG_GET_MAZE_EVENT, WS_MSG_OPT_GET_REWAVE_BOX } = PacketID;
    return (
      GameProxy.instance.isWaitingFor(WS_MSG_GET_MAZE_EVENT, WS_MSG_OPT_GET_REWAVE_BOX) ||
      PopupLogic.instance.isPresenting
    );
  }

  private onClickTravel(): void {
    const logic = TravelLogic.instance;
    const node = shownNode();
    // A second tap during the walk, or one while a reply or popup is pending, is dropped without a
    // message. These checks come first so that the level tip and the toast do not appear in the
    // middle of a handover.
    if (!node || this.isHeldUp || this.travelModel.isWalking) return;
    if (!logic.isAccordTravelWillLevel()) return mmodule.showGuiModule(ModuleName.TravelTipModule);
    if (logic.isRoadFinished()) return mpopupUtil.toast('敬请期待');
    this.travelModel.stopEnterHangUpCd();
    // On the same map the walk starts directly. Otherwise the transition covers the change of
    // landscape, and the walk starts from its callback.
    if (node.TravelMap === this.currentMapId) return this.showTravel();
    // The screen may have been closed or covered by the time the callback runs, and then no walk
    // may start.
    muiUtil.showTransitionWillModule(undefined, {}, () => this.module?.isActive() && this.showTravel());
    this.travelHangUpExt.hideViews(false);
    this.updateBuildView(node);
    // Pets that are already drawn would keep their old places, so they are removed and scattered
    // around the player again.
    this.removePets();
    this.initPet();
  }

  private showTravel(): void {
    this.travelHangUpExt.hideViews(true);
    this.travelModel.initMap();
    // The rest of the way hangs on this callback, which runs on arrival; onHide ends the walk
    // early so that it cannot open the maze after the screen has closed.
    this.travelModel.startTravel(() => this.showTravelTile());
  }

  /** A chapter's title shows once, before its first maze. */
  private showTravelTile(): void {
    if (this.isHeldUp) return;
    const logic = TravelLogic.instance;
    const { traveId, rewardBoxList } = logic.mazeData;
    // While a box waits, traveId already points past the chapter that is ending, so the title
    // comes from the node before: traveId 11 with a box looks up row 10, without one row 11.
    const titlePic = TravelCfg.getTravelCfg(traveId - (rewardBoxList.length ? 1 : 0))?.TitlePic;
    this.travelHangUpExt.sortFigures();
    if (!titlePic || titlePic === logic.travelTitleBg) return this.showMaze();
    // Noted before the window opens, so the next arrival with the same picture goes straight on to
    // showMaze.
    logic.updateTravelTitleBg(titlePic);
    mmodule.showGuiModule(ModuleName.TravelTitleTipModule, {
      titlePic,
      closeCallback: () => this.showMaze(),
      closeTarget: this.module,
    });
  }

  private showMaze(): void {
    // The title window can close after the player has left this screen, so the state is checked
    // again.
    if (!this.module?.isActive()) return;
    // The old chapter's box goes before the next maze; checkBox opens its reward window instead.
    if (TravelLogic.instance.mazeData.rewardBoxList.length) this.checkBox();
    else mmodule.showGuiModule(ModuleName.TravelMazeModule);
  }

  // ---- red dots ----

  private onUnlock(): void {
    mguideProto.getGuidelistReq();
    this._onUpdateSpeedUpRedDot();
    this._onUpdateMeetRedDot();
  }

  private _onUpdateSpeedUpRedDot(): void {
    // While the function is locked the dot is left untouched, unlike the event button's dot below,
    // which is switched off.
    if (!UnlockLogic.instance.isUnlockByFunctionId(mguideConst.GUIDE_UNLOCK_ID.UNLOCK_ID_4006)) return;
    this.guiComp.m_traveBottonView.m_speedUpBtn.setRed((TravelLogic.instance.hangUpInfo?.freeNumber ?? 0) > 0);
  }

  private _onUpdateMeetRedDot(): void {
    const [logic, unlock] = [TravelLogic.instance, UnlockLogic.instance];
    const isOpen =
      unlock.isUnlockByFunctionId(mguideConst.GUIDE_UNLOCK_ID.UNLOCK_ID_4003) &&
      unlock.isUnlockBtn(ModuleName.TravelMainViewModule, 'eventBtn');
    // Any one reason is enough for the dot: manual tries, a clue or an achievement. Both unlock
    // conditions must hold as well.
    const isDue =
      logic.manualTimesDot() || logic.clueDot() || AchievementLogic.instance.achieventDot(AHIEVEMENT_TYPE.COME);
    this.guiComp.m_traveBottonView.m_eventBtn.setRed(isOpen && isDue);
  }

  private onUpdateAchieventDot(): void {
    this.guiComp.m_traveBottonView.m_btnAchievement.setRed(
      AchievementLogic.instance.achieventDot(AHIEVEMENT_TYPE.TRAVEL),
    );
  }
}
