/*
 * Fills the page on which a player picks a group to enter. The view is wired once, while each call
 * of initUI reloads the groups and draws the season held by SwordLogic. Setting the list's length
 * makes it draw its rows, and each row gets its state from stateOf. The button of an unlocked row
 * opens SwordSignModule with that group's configuration; a locked one only tells what unlocks it.
 */
import { fClass, mmodule, mstring, secondsUntil } from '#src/framework';
import { toItemNums } from '#src/game/config/ItemNum';
import { ModuleName } from '#src/game/config/ModuleName';
import { PkgBundleName } from '#src/game/config/PkgBundleName';
import { UnlockLogic } from '#src/game/features/guide/UnlockLogic';
import { TravelLogic } from '#src/game/features/travel/TravelLogic';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import { mspriteUtil } from '#src/game/widgets/SpriteUtil';
import { yesNo } from '#src/game/widgets/yesNo';
import type { CompSwordSignItemGui, CompSwordSignUIGui } from '#src/gen/gui/Sword';
import { SwordCfg } from '../SwordCfg';
import { mswordConst, type SwordGroup } from '../SwordConst';
import { SwordLogic } from '../SwordLogic';
import { mswordUtil } from '../SwordUtil';
import { mswordUIUtil } from './SwordUIUtil';
import { listSmallItems } from '#src/game/widgets/items/listSmallItems';

/** The page of the groups, the highest first. */
@fClass('SwordSignModel')
export class SwordSignModel {
  private view!: CompSwordSignUIGui;
  private groups: SwordGroup[] = [];

  initUI(view: CompSwordSignUIGui): void {
    // Later calls keep the first view, since wiring again would add a second click handler to the
    // help button.
    if (!this.view) {
      this.view = view;
      view.m_btnHelp.onClick(() => mswordUIUtil.showHelp(mswordConst.TEXT_ID.HELP_SIGN));
      view.m_listTeam.itemRenderer = (i, row) => this.drawGroup(this.groups[i]!, row);
      view.m_listTeam.setVirtual();
    }
    // `reverse` works in place, so the array is copied first; otherwise the configuration itself
    // would be turned round at each opening.
    this.groups = [...SwordCfg.getSwordFightGroupCfg()].reverse();
    this.drawSeason();
  }

  drawSeason(): void {
    const season = SwordLogic.instance.getSwordScenceInfo();
    // Without a season the times are 0. The first moment still ahead picks the text: the opening
    // of the sign-up, then that of the matches, and after both the end of the season.
    const { actOpenTime = 0, scoreMatchOpenTime = 0, scoreMatchEndTime = 0 } = season ?? {};
    const { SIGN_START, SIGN_LEFT, SIGN_MATCH_LEFT } = mswordUtil.lang;
    const { m_richTime } = this.view;
    this.drawGroups();
    // Who stayed here over the season's end waits for the next sign-up.
    if (secondsUntil(actOpenTime)) mswordUtil.countToStart(m_richTime, actOpenTime, SIGN_START);
    else if (secondsUntil(scoreMatchOpenTime)) mswordUtil.countDown(m_richTime, scoreMatchOpenTime, SIGN_LEFT);
    else mswordUtil.countDown(m_richTime, scoreMatchEndTime, SIGN_MATCH_LEFT);
  }

  updateItemSignBySignSucc(): void {
    this.drawGroups();
  }

  private drawGroups(): void {
    this.view.m_listTeam.numItems = this.groups.length;
  }

  private drawGroup(cfg: SwordGroup, row: CompSwordSignItemGui): void {
    const { GroupID, ItemID2 } = cfg;
    // Read once per draw, so the tap handler below keeps this answer until the row is drawn again.
    const isUnlocked = UnlockLogic.instance.isUnlockByCfg(cfg);
    // A virtual list reuses its rows for other groups, so the handlers are set at each draw for
    // the group at hand.
    row.m_btnBox.setClick(() => mmodule.showGuiModule(ModuleName.SwordRewDescModule));
    row.m_btnSign.setClick(() => {
      if (isUnlocked) mmodule.showGuiModule(ModuleName.SwordSignModule, { cfg });
      else mpopupUtil.toast(unlockText(cfg, '#ffffff'));
    });
    mspriteUtil.setSpriteFrameFromPkg(PkgBundleName.Sword, `H_bm_di${GroupID}`, row.m_iconBg);
    row.m_locked.selectedPage = yesNo(!isUnlocked);
    row.m_richDesc.text = isUnlocked ? mswordUIUtil.getTeamTip(GroupID).join('\n') : unlockText(cfg, '#336D45');
    listSmallItems(row.m_listItem, toItemNums(ItemID2));
    row.m_ctrlSign.selectedPage = stateOf(GroupID, isUnlocked);
    mswordUIUtil.setSwordGroupIcon(row.m_compTeam, GroupID);
  }
}

function unlockText({ UnlockProgress }: SwordGroup, color: string): string {
  const { section = 0, travelIndex } = TravelLogic.instance.getTravelProgress(UnlockProgress[0]);
  return mstring.replaceString(mswordUtil.lang.TEAM_UNLOCK_DESC, color, section, travelIndex);
}

/**
 * The order of the checks decides. While matches run, or are closed with the season not yet over,
 * even the player's own group shows 'matchIng'. For a player in group 3 the row of 3 is otherwise
 * 'signed' and the rest are 'hide'. The lock counts only for someone not signed up while the
 * sign-up is open.
 */
function stateOf(groupId: number, isUnlocked: boolean) {
  const sword = SwordLogic.instance;
  // A missing season and a groupId of 0 both count as not signed up.
  const joined = sword.getSwordScenceInfo()?.groupId;
  if (sword.isMatchIng() || sword.isMatchCloseNotEnd()) return 'matchIng';
  if (joined) return joined === groupId ? 'signed' : 'hide';
  if (!sword.isOpen()) return 'hide';
  return isUnlocked ? 'can' : 'no';
}
