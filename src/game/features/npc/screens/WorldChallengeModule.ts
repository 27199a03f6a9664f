/*
 * Shows how far the player has come against a character, starts the next fight and plays the
 * progress once it is over. onBattle gives BattleLogic one function that asks the server for the
 * fight and one that runs at its end. The reply updates WorldLogic, and the later battle-over
 * event leads to onChallengeSuccess, which compares the old data with the new. The binder keeps no
 * progress of its own, so onUpdateLevel can redraw from WorldLogic whenever a display ends or is
 * cut short.
 */
import { fClass, FViewBinder, mstring, type OpenData } from '#src/framework';
import { WorldChallengeUIGui } from '#src/gen/gui/World';
import type { NPCDataSC } from '#src/gen/messages';
import type { UiSkeleton } from '#src/uikit';
import { BundleName } from '#src/game/config/BundleName';
import type { Row } from '#src/game/config/GameCfg';
import { SoundId } from '#src/game/config/SoundConst';
import { mbattleConst } from '#src/game/features/battle/BattleConst';
import { BattleLogic } from '#src/game/features/battle/BattleLogic';
import { mlevelPriConst } from '#src/game/features/vip/LevelPrivilegeConst';
import { WorldCfg } from '#src/game/features/world/WorldCfg';
import { mworldConst } from '#src/game/features/world/WorldConst';
import { mworldEvent } from '#src/game/features/world/WorldEvent';
import { WorldLogic } from '#src/game/features/world/WorldLogic';
import { mthinkUtil } from '#src/game/shell/analytics/ThinkUtil';
import { AudioLogic } from '#src/game/shell/AudioLogic';
import { CompFullUIBase, type FullScreenOptions } from '#src/game/shell/CompFullUIBase';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import { mroleUtil } from '#src/game/widgets/heroes/RoleUtil';
import { mitemUtil } from '#src/game/widgets/items/ItemUtil';
import { fillCentred } from '#src/game/widgets/lists/fillCentred';
import { manimUtil } from '#src/game/widgets/motion/AnimUtil';
import { mspineUtil } from '#src/game/widgets/motion/SpineUtil';
import { yesNo } from '#src/game/widgets/yesNo';
import { mworldNpcProto } from '../WorldNpcProto';
import { drawNpcSkills, npcName, npcRow } from './npcViews';

const { FIGHT_TYPE, FIGHT_TYPE_2_FID, FIGHT_MODE } = mbattleConst;
const COUNT_SECONDS = 0.5;
/**
 * These tuples hold the bundle, the path and the animation name, in the order in which playOnce
 * unpacks them.
 */
const DEGREE_UP = [BundleName.Common, 'Ani/KnightLevelUpAnim/xiake_shengji_fx', 'xiake_shengji'] as const;
const LAYER_UP = [BundleName.Common, 'Ani/jinjie_fx/jinjie_fx', 'jinjie_a'] as const;
const LAYER_SHINE = [BundleName.Animation, 'Equip/Progress/qianghuan_jingdutiao', 'jingdutiao'] as const;

/** Fights against a character, who holds back less each time. */
@fClass('WorldChallengeModule')
export class WorldChallengeModule extends CompFullUIBase<WorldChallengeUIGui, OpenData<'WorldChallengeModule'>> {
  override guiCls = WorldChallengeUIGui;
  /**
   * An instance field is evaluated when the module is constructed, by which time the binder class
   * further down exists. A static field would read it too early.
   */
  override binderCls = WorldChallengeBinder;
  override langKey = mworldConst.WORLD_LANG;
  override defData: FullScreenOptions = { showBack: true };
}

@fClass('WorldChallengeBinder')
class WorldChallengeBinder extends FViewBinder<WorldChallengeModule> {
  /**
   * Looked up on each use, so a reply is visible at once. The character's data has to be loaded
   * before this screen opens, as nothing here handles its absence.
   */
  private get npc(): NPCDataSC {
    return WorldLogic.instance.getNpcDataByNpcId(this.moduleData.npcId)!;
  }
  /**
   * The row follows from the current layer and degree, so it changes as soon as a win is stored.
   * It is null when the table has no such row.
   */
  private get stage(): Row<'world_npcconsultId'> | null {
    return WorldCfg.getWorldNpcBattleCfg(this.moduleData.consultId, this.npc.chNum, this.npc.chDegree);
  }

  override addEvents(): void {
    this.guiComp.m_battleBtn.onClick(this.onBattle, this);
    this.listen(WorldLogic.instance, mworldEvent.UPDATE_WORLD_NPC_BATTLE_OVER, this.onChallengeSuccess);
  }

  override update({ npcId, optionDes }: OpenData<'WorldChallengeModule'>): void {
    const gui = this.guiComp;
    const npc = npcRow(npcId);
    mroleUtil.setRoleAni(gui.m_role.m_3dIcon, npc.RoleId, 'RoleBody', this.module, false, null, true);
    gui.m_nameLabel.text = npcName(npcId);
    gui.m_des1Label.text = npc.Des1;
    gui.m_des2Label.text = npc.Des2;
    gui.m_battleBtn.title = optionDes;
    drawNpcSkills(npc, [gui.m_skill0, gui.m_skill1, gui.m_skill2, gui.m_skill3]);
    this.onUpdateLevel();
  }

  override onHide(): void {
    this.stopDisplay();
  }

  /** A result display that is cut short must not go on at the next opening, or into the display of the next fight. */
  private stopDisplay(): void {
    const { m_aniLevel, m_aniDegree, m_aniProgress } = this.guiComp;
    for (const holder of [m_aniLevel, m_aniDegree, m_aniProgress]) holder.clear();
  }

  private onUpdateLevel(): void {
    const { m_levelLabel, m_unlockLabel, m_rewardList, m_npcTipState, m_degreeBar, m_overState } = this.guiComp;
    const { chNum, chDegree, chOver } = this.npc;
    const rewards = this.stage?.RewardShow ?? [];
    // Puts back the tip state that talk sets to 1, so each redraw also ends the character's
    // remark.
    m_npcTipState.selectedIndex = 0;
    m_overState.selectedPage = yesNo(chOver);
    m_levelLabel.text = mstring.replaceString(this.mLang.NPC_BATTLE_LAYER, chNum);
    m_unlockLabel.text = mstring.replaceString(this.mLang.NPC_BATTLE_DEGREE, chDegree);
    m_degreeBar.value = chDegree;
    // Set before the list is filled, as the renderer reads the rewards of this very redraw.
    // Without a stage the list is empty.
    m_rewardList.itemRenderer = (i, cell) => mitemUtil.updateItemInfo(cell.m_item, rewards[i], 1);
    fillCentred(m_rewardList, rewards.length);
  }

  private onBattle(): void {
    const { npcId, optionId } = this.moduleData;
    // Read once and kept, because the getter would give the next stage after a win.
    const { stage } = this;
    // Clearing the effects may leave the label in the middle of its count, so the actual numbers
    // are drawn right afterwards.
    this.stopDisplay();
    this.onUpdateLevel();
    // Ends here when the character is beaten for good or no row matches, before any record of a
    // fight is started.
    if (this.npc.chOver || !stage) return mpopupUtil.toast(this.mLang.NPC_BATTLE_OVER);
    // Shared by the start and the finish report, so both name the stage that was fought even
    // though the progress has moved on by then.
    const record = {
      battle_type: 'NPC挑战',
      stage_chapter: String(stage.ConsultId),
      stage_id: `${stage.Layer}${stage.Degree}`,
      mission_id: String(stage.MissionId),
    };
    const fightType = FIGHT_TYPE.WORLD_NPC;
    mthinkUtil.battleStart(record);
    BattleLogic.instance.doBattle(
      {
        fightType,
        fid: FIGHT_TYPE_2_FID[fightType],
        subFid: 0,
        fightMode: FIGHT_MODE.EDITOR,
        missionId: stage.MissionId,
      },
      {
        battleReqFunc: () => mworldNpcProto.setNpcBattle(optionId, npcId),
        // The handler of the server's reply wraps this function and still calls it first, before
        // the popup or the battle-over event.
        battleEndFunc: win => mthinkUtil.battleFinish({ ...record, result: win ? 'win' : 'lose' }),
      },
      mlevelPriConst.LVEL_PRIVILEGE_TYPE.NPC_BATTLE_SKIP,
    );
  }

  // ---- after a fight ----

  private onChallengeSuccess(): void {
    const { m_aniLevel, m_aniDegree, m_aniProgress, m_unlockLabel } = this.guiComp;
    const { NPC_CHALLENGE_TALK_TIP1, NPC_CHALLENGE_TALK_TIP2, NPC_BATTLE_DEGREE } = this.mLang;
    const now = this.npc;
    // Without remembered data the current data stands in for it. Nothing then seems to have risen,
    // and the screen is simply redrawn.
    const old = WorldLogic.instance.oldNpcData.get(now.npcId)?.npcData ?? now;
    // The effects end later, when the screen may be closed, so the redraw is skipped unless it is
    // still showing.
    const done = () => void (this.module?.isShow() && this.onUpdateLevel());
    // A degree rises within a layer, as from 75 to 100. A new layer starts lower, as from 100 to
    // 25, so it fails this test and is recognised by chNum instead. After a lost fight neither has
    // risen.
    if (now.chDegree > old.chDegree) {
      const count = () =>
        manimUtil.playNumberLabelChangeAni(
          m_unlockLabel,
          old.chDegree,
          now.chDegree,
          COUNT_SECONDS,
          done,
          NPC_BATTLE_DEGREE,
        );
      this.talk(NPC_CHALLENGE_TALK_TIP1, SoundId.KNIGHT_LEVEL_UP);
      // The label counts up only after the effect, and the bar follows in done when the count is
      // finished.
      playOnce(DEGREE_UP, m_aniLevel, count, -20);
    } else if (now.chNum > old.chNum) {
      this.talk(NPC_CHALLENGE_TALK_TIP2, SoundId.KNIGHT_LAYER_UP);
      // The two effects run one after the other on different holders, and the new layer's numbers
      // appear after the second.
      playOnce(LAYER_UP, m_aniDegree, () => playOnce(LAYER_SHINE, m_aniProgress, done));
    } else done();
  }

  private talk(text: string, soundId: number): void {
    const { m_npcTip, m_npcTipState, m_role } = this.guiComp;
    const figure = m_role.m_3dIcon.content;
    m_npcTip.text = text;
    m_npcTipState.selectedIndex = 1;
    AudioLogic.instance.playById(soundId);
    figure.play('show');
    // The handler stays on the figure, so it checks which animation has ended. Otherwise the end
    // of any other animation would start idle again.
    figure.onComplete = () => void (figure.animation === 'show' && figure.play('idle'));
  }
}

function playOnce(
  [bundle, path, name]: readonly [string, string, string],
  holder: UiSkeleton,
  then: () => void,
  y = 0,
): void {
  mspineUtil.setSpine(bundle, path, holder, name, false, null, 1, { x: 0, y }, false, then);
}
