/*
 * Shows a character's profile: figure, rank, favourite gifts, morality, skills and favour
 * progress. update draws the parts that come mainly from config and leaves the favour section to
 * drawFavour, which combines the intimacy row with the player's progress from WorldLogic. Missing
 * progress is replaced by defaults, so the profile can be drawn without it. The three help buttons
 * share showHelp, with a kind from HELP choosing the title and the lines.
 */
import { fClass, FViewBinder, mlang, mmodule, mstring, type OpenData } from '#src/framework';
import { WorldSeeUIGui } from '#src/gen/gui/World';
import { CommonCfg } from '#src/game/config/CommonCfg';
import { GLOBAL_ID } from '#src/game/config/GlobalId';
import { ModuleName } from '#src/game/config/ModuleName';
import { PkgBundleName } from '#src/game/config/PkgBundleName';
import { mknightConst } from '#src/game/features/knight/KnightConst';
import { FactionCfg } from '#src/game/features/profile/FactionCfg';
import { WorldCfg } from '#src/game/features/world/WorldCfg';
import { WorldLogic } from '#src/game/features/world/WorldLogic';
import { mworldType } from '#src/game/features/world/WorldType';
import { CompFullUIBase, type FullScreenOptions } from '#src/game/shell/CompFullUIBase';
import { mroleUtil } from '#src/game/widgets/heroes/RoleUtil';
import { mitemUtil } from '#src/game/widgets/items/ItemUtil';
import { mspriteUtil } from '#src/game/widgets/SpriteUtil';
import { yesNo } from '#src/game/widgets/yesNo';
import { TOP_LEVEL_COST } from '../WorldNpcConst';
import { boxItems, drawNpcSkills, favourTrack, levelName, moralBonusFor, npcName, npcRow, worldText } from './npcViews';

const HELP = { FAVORABILITY: 0, MORAL: 1, BAG: 2 } as const;

/** A character's profile. */
@fClass('WorldSeeModule')
export class WorldSeeModule extends CompFullUIBase<WorldSeeUIGui, OpenData<'WorldSeeModule'>> {
  override guiCls = WorldSeeUIGui;
  override binderCls = WorldSeeBinder;
  override defData: FullScreenOptions = { showBack: true };
}

@fClass('WorldSeeBinder')
class WorldSeeBinder extends FViewBinder<WorldSeeModule> {
  private get npcId(): number {
    return this.moduleData.npcId;
  }

  override addEvents(): void {
    const { m_btnRecord, m_bagBtn, m_favorabilityBtn, m_moralBtn } = this.guiComp;
    // The id is read when the button is tapped, so a listener added once serves the character
    // shown at that moment.
    m_btnRecord.onClick(() =>
      mmodule.showGuiModule(ModuleName.KnightBiographyModule, { roleId: npcRow(this.npcId).RoleId }),
    );
    m_bagBtn.onClick(() => this.showHelp(HELP.BAG));
    m_favorabilityBtn.onClick(() => this.showHelp(HELP.FAVORABILITY));
    m_moralBtn.onClick(() => this.showHelp(HELP.MORAL));
  }

  override update({ npcId }: OpenData<'WorldSeeModule'>): void {
    const gui = this.guiComp;
    const npc = npcRow(npcId);
    const role = WorldCfg.getNpcRoleInfoByNpcId(npcId)!;
    const { npcDlgs = [], chNum = 0 } = WorldLogic.instance.getNpcDataByNpcId(npcId) ?? {};
    // Looks through the options the server lists as open for this character. One of type BATTLE is
    // enough; BATTLE2 does not count here.
    const teaches = npcDlgs.some(
      id => WorldCfg.getWorldNpcOptionCfg(id)?.OptionType === mworldType.WORLD_OPTION_TYPE.BATTLE,
    );
    const bands = FactionCfg.getJustvalGainList();
    mroleUtil.setRoleAni(gui.m_role.m_3dIcon, npc.RoleId, 'RoleBody', this.module);
    gui.m_hasQingJiao.selectedPage = yesNo(teaches);
    gui.m_campLabel.text = role.RoleNickname;
    gui.m_nameLabel.text = role.RoleName;
    mspriteUtil.setSpriteFrameFromPkg(
      PkgBundleName.Icon,
      mknightConst.KNIGHT_QUELITY_ICON[role.Quality],
      gui.m_qualityIcon,
    );
    gui.m_level.text = `请教等级${chNum}`;
    gui.m_levelLabel.text = npc.Levellayer;
    gui.m_loveList.itemRenderer = (i, cell) =>
      mitemUtil.setItemInfo(cell.m_item.m_btnItem, npc.Favor[i]!, 0, false, true);
    gui.m_loveList.numItems = npc.Favor.length;
    // Justval is matched against a band's Order, not used as an array index. Without a match the
    // title stays empty.
    gui.m_moralBar.m_moralLabel.text = bands.find(band => band.Order === npc.Justval)?.Title ?? '';
    // A lower Justval fills the bar further. With 10 bands, a value of 1 gives 90 and a value of
    // 10 gives 0.
    gui.m_moralBar.value = (100 * (bands.length - npc.Justval)) / bands.length;
    drawNpcSkills(npc, [gui.m_skill1, gui.m_skill2, gui.m_skill3, gui.m_skill4]);
    this.drawFavour();
  }

  private drawFavour(): void {
    const gui = this.guiComp;
    const world = WorldLogic.instance;
    const level = world.getNpcIntimacyCfg(this.npcId);
    const favExp = world.getNpcDataByNpcId(this.npcId)?.favExp ?? 0;
    const box = boxItems(level?.RewardID ?? 0);
    // False both for a missing intimacy row and for the top level, whose cost is a marker and not
    // an amount to reach.
    const canRise = !!level && level.IntimacyCost !== TOP_LEVEL_COST;
    // An empty chest hides its heading item together with the help button that explains it.
    gui.m_item5.visible = gui.m_bagBtn.visible = box.length > 0;
    gui.m_propList.itemRenderer = (i, cell) => mitemUtil.updateItemInfo(cell.m_item, box[i]!.itemId, 1);
    gui.m_propList.reset();
    gui.m_propList.numItems = box.length;
    gui.m_favorabilityTipLabel1.text = level ? levelName(level.IntimacyLevel) : '';
    gui.m_favorabilityTipLabel2.visible = gui.m_currentLabel.visible = gui.m_maxLabel.visible = canRise;
    // Three cases: 30 points towards a cost of 120 give 25, the top level gives a full bar, and no
    // intimacy row gives an empty one. The marker cost must stay out of the division.
    gui.m_favorabilityBar.value = canRise ? (100 * favExp) / level.IntimacyCost : level ? 100 : 0;
    // The labels below have just been hidden in this case, and their texts read the level row,
    // which may be missing.
    if (!canRise) return;
    gui.m_favorabilityTipLabel2.text = levelName(level.IntimacyLevel + 1);
    gui.m_currentLabel.text = String(favExp);
    gui.m_maxLabel.text = `/${level.IntimacyCost}`;
  }

  private showHelp(kind: number): void {
    const title = kind === HELP.BAG ? '包裹说明' : npcName(this.npcId);
    mmodule.showGuiModule(ModuleName.CompHelperModule, { title, contentArr: this.helpLines(kind) });
  }

  private helpLines(kind: number): string[] {
    // A missing global entry gives no lines, so the help screen still opens, with its title alone.
    if (kind === HELP.BAG) return CommonCfg.getGlobalId(GLOBAL_ID.WORLD_NPC_DESC)?.Value.map(worldText) ?? [];
    if (kind === HELP.FAVORABILITY) return favourTrack(this.npcId).map(row => worldText(row.IntimacyDes));
    // Reached for the moral kind: a single line with the character's bonus put into the text.
    return [mstring.replaceString(mlang.text('WORLD').NPC_MORAL_TIP, moralBonusFor(this.npcId))];
  }
}
