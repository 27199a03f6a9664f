/*
 * Shows one building at a time, with its present and next effects, the cost of the next step and
 * the buttons to unlock or upgrade it. `tab` decides which building everything refers to; it is
 * set from the opening data or by a tab button, and `draw` then rebuilds the whole screen from
 * `JuntoLogic` and the configuration. Upgrade requests carry `levelSeen`, the level the player is
 * acting on, so a tap based on an outdated level can be told apart.
 */
import { fClass, FViewBinder, mstring, type OpenData } from '#src/framework';
import { mcommonConst } from '#src/game/config/CommonConst';
import { GameProxy } from '#src/game/net/GameProxy';
import { mserverEvent } from '#src/game/net/ServerEvent';
import type { FullScreenOptions } from '#src/game/shell/CompFullUIBase';
import { TapRun } from '#src/game/shell/TapRun';
import { setRed } from '#src/game/widgets/setRed';
import { yesNo } from '#src/game/widgets/yesNo';
import { JuntoBuildUpUIGui } from '#src/gen/gui/Junto';
import { JuntoCfg } from '../../JuntoCfg';
import { mjuntoConst } from '../../JuntoConst';
import { mjuntoEvent } from '../../JuntoEvent';
import { JuntoLogic } from '../../JuntoLogic';
import { mjuntoProto } from '../../JuntoProto';
import { JuntoMemberScreen } from '../juntoScreens';
import { drawBuilding, listEffects, listLines } from './buildingViews';

const { AUTH, BUILD_ID } = mjuntoConst;
const { BLACK, ENOUGH, LESS } = mcommonConst.PROP_NUM_COLOR;
const { BUILDING_UNLOCK, BUILDING_UP_LEVEL, GUILD_CHANGED, PLAYER_OCCUP_UPDATE } = mjuntoEvent.JUYI_EVENT;

/**
 * `page` names the page of the state controller and `button` the field of the gui. The literal
 * types from `as const` are what let `gui[tab.button]` be typed.
 */
const TABS = [
  { id: BUILD_ID.JUYI, page: 'juyi', button: 'm_btnJuyi' },
  { id: BUILD_ID.GOLD_HOUSE, page: 'gold', button: 'm_btnGold' },
  { id: BUILD_ID.STORE, page: 'store', button: 'm_btnStore' },
  { id: BUILD_ID.OFFER, page: 'offer', button: 'm_btnOffer' },
] as const;

/**
 * Having exactly the amount is enough: 100 of 100 gives `ENOUGH`, 99 gives `LESS`.
 */
const colorOf = (owned: number, needed: number): string => (owned >= needed ? ENOUGH : LESS);

/** Unlocks and upgrades the guild's buildings. The requests go out unchecked: the server says what is lacking. */
@fClass('JuntoBuildUpModule')
export class JuntoBuildUpModule extends JuntoMemberScreen<JuntoBuildUpUIGui, OpenData<'JuntoBuildUpModule'>> {
  override guiCls = JuntoBuildUpUIGui;
  override binderCls = JuntoBuildUpBinder;
  override defData: FullScreenOptions = { showBack: true, showLobbyTop: true, notShowHead: true };
}

@fClass('JuntoBuildUpUIBinder')
class JuntoBuildUpBinder extends FViewBinder<JuntoBuildUpModule> {
  private tab: (typeof TABS)[number] = TABS[0];
  /** When the player's taps began, or after he last had something built: another officer may have had it raised since. */
  private levelSeen = 0;

  override addEvents(): void {
    const gui = this.guiComp;
    for (const tab of TABS)
      gui[tab.button].onClick(() => {
        this.tab = tab;
        this.draw();
      });
    gui.m_btnUnLock.onClick(() => mjuntoProto.toGangUnlockBuildingReq(this.tab.id));
    gui.m_btnUpLevel.onClick(() => {
      // Within a run of taps the level stays as it was at the start, so a rise caused by someone
      // else isn't silently accepted by the next tap.
      if (TapRun.instance.isFresh) this.seeLevel();
      mjuntoProto.toGangLvUpBuildingReq(this.tab.id, this.levelSeen);
    });
    this.listen(JuntoLogic.instance, [mjuntoEvent.MY_JUNTO_UPDATE, GUILD_CHANGED, PLAYER_OCCUP_UPDATE], this.draw);
    this.listen(JuntoLogic.instance, [BUILDING_UP_LEVEL, BUILDING_UNLOCK], () => {
      // The building now stands at a new level, and without this the next tap in the same run
      // would still send the old one.
      this.seeLevel();
      this.draw();
    });
    // A refusal tells him that the level has changed. A second later he has seen it, though his taps go on.
    this.listen(GameProxy.instance, mserverEvent.REFUSED, () => {
      // Reads the tab that is open when the timer fires, not the one that was refused.
      this.module.timer.scheduleOnce(this, this.seeLevel, 1);
    });
  }

  private seeLevel(): void {
    this.levelSeen = JuntoLogic.instance.getBuildingLevel(this.tab.id);
  }

  override beforeShow(): void {
    // Opening without a building, or with one that has no tab, falls back to the first tab.
    this.tab = TABS.find(({ id }) => id === this.moduleData.buildId) ?? TABS[0];
    this.draw();
  }

  private draw(): void {
    const gui = this.guiComp;
    const junto = JuntoLogic.instance;
    const { id, page } = this.tab;
    const { CUR_LEVEL, NOT_BUILT, UNLOCK_COST } = this.mLang.JUYI;
    const { fund = 0 } = junto.getMyJuntoInfo()?.growInfo ?? {};
    const { BuildName = '', UnlockCost = 0 } = JuntoCfg.getBuidCfgById(id) ?? {};
    const level = junto.getBuildingLevel(id);
    const [isUnlocked, isLast] = [junto.checkBuildingUnLock(id), junto.checkBuildingMaxLevel(id)];
    gui.m_buildUpState.selectedPage = page;
    // Covers all the tabs, so a building that isn't in view can still call for attention.
    for (const tab of TABS) setRed(gui[tab.button], junto.checkBuildingRedPoint(tab.id));

    drawBuilding(id, gui.m_loaderBuildIcon);
    gui.m_loaderBuildIcon.grayed = !isUnlocked;
    gui.m_title.text = BuildName;
    gui.m_isBuilt.selectedPage = yesNo(isUnlocked);
    gui.m_lblBuildeLevel.text = isUnlocked ? mstring.replaceString(CUR_LEVEL, level, '') : '';
    if (isUnlocked) listEffects(gui.m_curBuildList, id, level, BLACK);
    else listLines(gui.m_curBuildList, [NOT_BUILT], BLACK, () => false);
    // An unlocked building at level 3 previews level 4. A locked one previews its own level, which
    // is what unlocking would bring.
    listEffects(gui.m_nextBuildList, id, isUnlocked ? level + 1 : level, BLACK);
    // Comes after the list is filled, so that nothing is previewed at the last level whatever the
    // fill has done.
    if (isLast) gui.m_nextBuildList.visible = false;

    // At most one of these three shows: locked, upgradable or at the top. A locked building shows
    // the unlock group even if it counts as being at its last level.
    gui.m_groupUnlock.visible = !isUnlocked;
    gui.m_groupUpgrade.visible = isUnlocked && !isLast;
    gui.m_maxLevel.visible = isUnlocked && isLast;
    gui.m_lblUnlockCost.text = mstring.replaceString(UNLOCK_COST, colorOf(fund, UnlockCost), UnlockCost);
    gui.m_lblUpCost.text = this.requirement(id, level);
    // The right governs both buttons; the groups above decide which of them has a place on screen.
    gui.m_btnUnLock.visible = gui.m_btnUpLevel.visible = junto.hasPower(AUTH.BUIPD_OPT);
    // Depends on the level label, so it has to follow the line that sets that text.
    gui.m_btnUpLevel.stake = gui.m_lblBuildeLevel.text; // another officer may have had it built or raised just now
    gui.m_btnUnLock.setRed(junto.checkBuildingCanUnLock(id));
    gui.m_btnUpLevel.setRed(junto.checkBuildingCanUpLevel(id));
  }

  /** Compares with the bare cost. The red dots also keep the reserve back. */
  private requirement(id: number, level: number): string {
    const { NEED_BUILD_VALUE, BUILD_JUYI_LEVEL, UP_COST_GOLD, GOLD_PILE } = this.mLang.JUYI;
    const { numFormat: short, replaceString: fill } = mstring;
    const junto = JuntoLogic.instance;
    const { fund = 0, mainExp = 0 } = junto.getMyJuntoInfo()?.growInfo ?? {};
    // A level without a further step yields 0 for both, which counts as met.
    const { cost = 0, need = 0 } = JuntoCfg.getBuildingStep(id, level) ?? {};
    // The main hall needs build value, while every other building needs a level of the main hall.
    const [template, reached] =
      id === BUILD_ID.JUYI ? [NEED_BUILD_VALUE, mainExp] : [BUILD_JUYI_LEVEL, junto.getBuildingLevel(BUILD_ID.JUYI)];
    // Progress is capped at the need: 1200 against 1000 is shown as 1000 of 1000, and 300 stays
    // 300. The fund in the next line isn't capped, so the player sees all that the guild has.
    const condition = fill(template, colorOf(reached, need), short(Math.min(reached, need)), short(need));
    return `${condition}  ${fill(UP_COST_GOLD, colorOf(fund, cost), short(fund))} / ${fill(GOLD_PILE, short(cost))}`;
  }
}
