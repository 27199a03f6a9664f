/*
 * Shows one talent type at its current level beside the next level, and lets the player learn that
 * next level. The binder's update works out both config rows from the level that
 * TreasurePavilionLogic holds, and keeps the next row for the learn button. learn checks the
 * condition and the points again before it sends the request. The panel does not change its level
 * by itself: it redraws on the talent update event, and plays the level-up sound if the next row
 * has changed.
 */
import { fClass, FViewBinder, mstring, type OpenData } from '#src/framework';
import type { Row } from '#src/game/config/GameCfg';
import { SoundId } from '#src/game/config/SoundConst';
import { AudioLogic } from '#src/game/shell/AudioLogic';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import { yesNo } from '#src/game/widgets/yesNo';
import { TalentDetailGui } from '#src/gen/gui/TreasureEquip';
import type { UiObject, UiText } from '#src/uikit';
import { TreasureEquipCfg } from '../../TreasureEquipCfg';
import { mtreasureEquipEvent } from '../../TreasureEquipEvent';
import { mtreasureEquipProto } from '../../TreasureEquipProto';
import { TreasurePavilionLogic } from '../../TreasurePavilionLogic';
import { colored, INACTIVE_COLOR } from '../../treasureTexts';
import { TreasurePanelBase } from '../TreasurePanelBase';

type Talent = Row<'treasure_talent'>;

/** One talent type: its level, the next one, and the button that learns it. */
@fClass('TreasureTalentDetailModule')
export class TreasureTalentDetailModule extends TreasurePanelBase<
  TalentDetailGui,
  OpenData<'TreasureTalentDetailModule'>
> {
  override guiCls = TalentDetailGui;
  override binderCls = TreasureTalentDetailBinder;
}

@fClass('TreasureTalentDetailBinder')
class TreasureTalentDetailBinder extends FViewBinder<TreasureTalentDetailModule> {
  /**
   * The row that the learn button asks for, set by update. It is undefined when the config has no
   * level above the current one.
   */
  private next: Talent | undefined;

  override addEvents(): void {
    this.guiComp.m_btnLearn.onClick(() => this.learn());
    this.listen(TreasurePavilionLogic.instance, mtreasureEquipEvent.PAVILION.TALENT_UPDATE, () => {
      // Kept because update overwrites the field. The comparison is by reference, so it relies on
      // the config giving the same row object for the same level; an update that leaves this
      // talent's level alone then stays silent.
      const before = this.next;
      this.update(this.moduleData);
      if (this.next !== before) AudioLogic.instance.playById(SoundId.KNIGHT_LEVEL_UP);
    });
  }

  override update({ talentType }: OpenData<'TreasureTalentDetailModule'>): void {
    const view = this.guiComp;
    const { TALENT_LEARN_TIP, TALENT_LEARN_CONDITION_TIP } = this.mLang.PAVILION;
    const logic = TreasurePavilionLogic.instance;
    // A talent that has not been learned is missing from the map and counts as level 0.
    const level = logic.formatedTalentData.get(talentType) ?? 0;
    const current = TreasureEquipCfg.getTalentConfigByType(talentType, level);
    const next = (this.next = TreasureEquipCfg.getTalentConfigByType(talentType, level + 1));
    // Without a row for the current level, the first block shows the next one instead. A talent at
    // level 0 with no row for 0 thus shows level 1 there, in the inactive colour.
    const shown = current ?? next;
    view.m_lblName.text = shown?.Talent_Name ?? '';
    view.m_lblDesc.text = shown?.Talent_Dec ?? '';
    this.drawLevel(view.m_lblCurLevel, view.m_richCurEffect, shown, !current);
    this.drawLevel(view.m_lblNextLevel, view.m_richNextEffect, next, true);
    // The second block needs both rows. Without a current one the first block already shows the
    // next level, and at the top there is no next level to show.
    view.m_groupNext.visible = !!current && !!next;

    const isOpen = logic.checkCondition(talentType);
    view.m_learnState.selectedPage = logic.isTalentFullLevel(talentType, level) ? 'full' : 'learn';
    // Blank until the talent info is there, so that no made-up amount of points is shown.
    view.m_lblLearnTip.text =
      next && logic.hasTalentInfo ? mstring.replaceString(TALENT_LEARN_TIP, logic.talentValue, next.Talent_Cast) : '';
    view.m_btnLearn.m_isAsh.selectedPage = yesNo(!isOpen || logic.talentValue < next!.Talent_Cast);
    view.m_lblUpTip.visible = !!next && !isOpen && logic.hasTalentInfo;
    view.m_lblUpTip.text = next?.Condition_Dec
      ? mstring.replaceString(TALENT_LEARN_CONDITION_TIP, next.Condition_Dec)
      : '';
  }

  private drawLevel(title: UiText, effect: UiObject, talent: Talent | undefined, isPreview: boolean): void {
    const entry = talent && TreasureEquipCfg.getFirstEntry(talent);
    title.text = talent ? mstring.replaceString(this.mLang.PAVILION.TALENT_LEVEL_TITLE, talent.Type_LV) : '';
    // Black is kept for an effect that is in force. A preview, or an entry whose level is 0, gets
    // the inactive colour.
    effect.text = entry ? colored(isPreview || !entry.level ? INACTIVE_COLOR : '#000000', entry.text) : '';
  }

  private learn(): void {
    const { TALENT_LEARN_NO_CONDITION, TALENT_LEARN_NO_POINT } = this.mLang.PAVILION;
    const logic = TreasurePavilionLogic.instance;
    // The condition is checked before the points, so a player who lacks both is told about the
    // condition. The request carries the id of the next level's row, not the talent type.
    if (!this.next || !logic.checkCondition(this.moduleData.talentType)) mpopupUtil.toast(TALENT_LEARN_NO_CONDITION);
    else if (logic.talentValue < this.next.Talent_Cast) mpopupUtil.toast(TALENT_LEARN_NO_POINT);
    else mtreasureEquipProto.treasureActTalentReq(this.next.Talent_ID);
  }
}
