/*
 * Celebrates a breakthrough on pages that the player taps through. beforeShow fills in the values
 * before and after, then animate runs a chain of callbacks in which each step starts the next,
 * from the ascent to the rows flying in. At the end awaitTap turns emptyClose on. The module turns
 * it off again with the tap and calls onTap, which shows the new skill or closes the screen.
 */
import { fClass, FViewBinder, mmodule, mstring, type OpenData } from '#src/framework';
import { ModuleName } from '#src/game/config/ModuleName';
import { SoundId } from '#src/game/config/SoundConst';
import { GuideLogic } from '#src/game/features/guide/GuideLogic';
import { CompPanelUIBase, type PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { mroleUtil } from '#src/game/widgets/heroes/RoleUtil';
import { KnightUpLayerSuccUIGui } from '#src/gen/gui/Knight';
import { mknightConst } from '../../KnightConst';
import { KnightStageCfg } from '../../KnightStageCfg';
import { RoleCfg } from '../../RoleCfg';
import {
  beforeAndAfter,
  compareAttrs,
  compareLevelCaps,
  drawComparisons,
  drawFights,
  drawHead,
  heroOf,
} from '../drawing';
import { flyInRows, playAscent } from './ascent';

const { ATTR_ID, KNIGHT_UPLAYER_DESCRIBE_TYPE } = mknightConst;
const ATTR_IDS = [ATTR_ID.HP, ATTR_ID.ATTACK, ATTR_ID.DEFENCE, ATTR_ID.FORCE, ATTR_ID.ATTR_521!];
/** Learning a skill at the third stage of the ladder leads to the lesson on skills. */
const TEACHING_STAGE = 3;

/** A breakthrough: the hero in the light, what has grown, and perhaps a new skill. */
@fClass('KnightUpLayerSuccModule')
export class KnightUpLayerSuccModule extends CompPanelUIBase<
  KnightUpLayerSuccUIGui,
  OpenData<'KnightUpLayerSuccModule'>
> {
  override guiCls = KnightUpLayerSuccUIGui;
  override binderCls = KnightUpLayerSuccBinder;
  override isMoment = true;
  override langKey = 'KNIGHT' as const;
  override soundId = SoundId.KNIGHT_LAYER_UP;
  override defData: PanelOptions = { showChatBtn: false };

  /** `emptyClose` is on only while a page waits for a tap. */
  protected override onClickEmptyClose(): void {
    // Switched off before the binder hears of the tap, so a second tap during the skill animation
    // doesn't count as the one that closes the screen.
    this.defData.emptyClose = false;
    this.binder?.onTap();
  }
}

@fClass('KnightUpLayerSuccBinder')
class KnightUpLayerSuccBinder extends FViewBinder<KnightUpLayerSuccModule> {
  private taps = 0;

  override beforeShow(): void {
    const view = this.guiComp;
    const [before, after] = beforeAndAfter(this.moduleData.roleUId);
    // The screen may be started anew for another result, so the tap count and emptyClose go back
    // to their first state before the animation begins.
    this.taps = 0;
    this.module.defData.emptyClose = false;
    const caps = compareLevelCaps(before.breakLv, after.breakLv);
    drawComparisons(view.m_attr.m_attrList, [caps, ...compareAttrs(ATTR_IDS, before, after)]);
    drawFights(view.m_attr, before.fight, after.fight);
    drawHead(view.m_headLeft, before);
    drawHead(view.m_headRight, after);
    view.m_infoState.selectedPage = 'attr';
    mroleUtil.setRoleQualityLayerInfo(view.m_itemQuality, after.breakLv);
    this.animate(after.roleId);
  }

  private animate(roleId: number): void {
    const { m_hideAnim, m_showAnim, m_attr, m_roleAnim, m_tips } = this.guiComp;
    // The steps are written from last to first, as each needs the next as its callback. They run
    // as playAscent, m_showAnim, showPanel, showRows and finally awaitTap.
    const showRows = () => {
      m_attr.m_groupFight.visible = true;
      flyInRows(m_attr.m_attrList, m_tips, () => this.awaitTap());
    };
    const showPanel = () => {
      m_attr.alpha = 1;
      m_attr.m_showAnim.play({ done: showRows });
    };
    m_hideAnim.play();
    // The rows and the fight group stay hidden until their step comes. flyInRows sets the alpha of
    // the list back to 1, and showRows makes the group visible.
    m_attr.m_attrList.alpha = 0;
    m_attr.m_groupFight.visible = false;
    playAscent(m_roleAnim, roleId, () => m_showAnim.play({ done: showPanel }));
  }

  private awaitTap(): void {
    this.module.defData.emptyClose = true;
  }

  onTap(): void {
    const { describeId, roleUId } = this.moduleData;
    // Without a skill to describe, the taps aren't counted and the first one closes the screen.
    // With one, the tap whose number equals the constant opens the skill page, and the next tap
    // goes on below.
    if (describeId && ++this.taps === KNIGHT_UPLAYER_DESCRIBE_TYPE.SHOW_DESCRIBE_MASK) return this.showSkill();
    GuideLogic.instance.touchNextGuide(this.guiComp);
    this.module.hide();
    // The array starts at 0, so the third stage is at index 2. On a shorter ladder there is no
    // lesson row, and the comparison below simply fails.
    const lesson = KnightStageCfg.getKnightStageCfgArray()[TEACHING_STAGE - 1];
    if (describeId && heroOf(roleUId).breakLv === lesson?.LayerID)
      mmodule.showGuiModule(ModuleName.PlayTeachingSkillModule);
  }

  private showSkill(): void {
    const { m_infoState, m_skill } = this.guiComp;
    const { describeId, roleUId } = this.moduleData;
    const text = RoleCfg.getGatherDes(describeId)?.SkillDesc;
    m_infoState.selectedPage = 'skill';
    // The hero's name is put into the text. When there is no text the label is left alone, but the
    // animation still plays, because its end is what allows the closing tap.
    if (text) m_skill.m_content.text = mstring.replaceString(text, RoleCfg.getRoleCfgByRoleUId(roleUId)?.RoleName);
    m_skill.m_showAnim.play({ done: () => this.awaitTap() });
  }
}
