/*
 * Lists the challenges of the treasure named in the open data and starts the one that is tapped.
 * `stateOf` decides for drawing and tapping alike whether a challenge is open, so both follow the
 * same rule. A tap opens the common event dialogue, whose steps go to the server through
 * `treasureChallengeReq`. The reply comes back as an event that moves the dialogue on and, after a
 * success, redraws the panel.
 */
import { fClass, FViewBinder, mmodule, mstring, type OpenData } from '#src/framework';
import { mcommonConst } from '#src/game/config/CommonConst';
import type { Row } from '#src/game/config/GameCfg';
import { ModuleName } from '#src/game/config/ModuleName';
import { CommonEventLogic } from '#src/game/features/guide/CommonEventLogic';
import { TravelCfg } from '#src/game/features/travel/TravelCfg';
import { muser } from '#src/game/player/UserData';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import { mspineUtil } from '#src/game/widgets/motion/SpineUtil';
import { setRed } from '#src/game/widgets/setRed';
import { type ChallengeItemGui, TreasureItemChallengeGui } from '#src/gen/gui/TreasureEquip';
import { TreasureEquipCfg } from '../../TreasureEquipCfg';
import { mtreasureEquipConst } from '../../TreasureEquipConst';
import { mtreasureEquipEvent } from '../../TreasureEquipEvent';
import { TreasureEquipLogic } from '../../TreasureEquipLogic';
import { mtreasureEquipProto } from '../../TreasureEquipProto';
import { TreasurePavilionLogic } from '../../TreasurePavilionLogic';
import { TreasureEquipItemModel } from '../TreasureEquipItemModel';
import { TreasurePanelBase } from '../TreasurePanelBase';

const POWER_COLOR = { ENOUGH: '#00FF00', LESS: '#FF0000' };

/** The challenges of one treasure; each is played as a story event. */
@fClass('TreasureItemChallengeModule')
export class TreasureItemChallengeModule extends TreasurePanelBase<
  TreasureItemChallengeGui,
  OpenData<'TreasureItemChallengeModule'>
> {
  override guiCls = TreasureItemChallengeGui;
  override binderCls = TreasureItemChallengeBinder;
}

@fClass('TreasureItemChallengeBinder')
class TreasureItemChallengeBinder extends FViewBinder<TreasureItemChallengeModule> {
  private challenges: readonly Row<'treasure_challenge'>[] = [];

  override initViews(): void {
    this.guiComp.m_list.itemRenderer = (i, row) => this.drawRow(row, this.challenges[i]!);
  }

  override addEvents(): void {
    this.guiComp.m_list.onClickItem(i => this.onTapRow(i));
    this.listen(
      TreasurePavilionLogic.instance,
      mtreasureEquipEvent.PAVILION.CHALLENGE_FIGHT_RESULT,
      ({ result, success }) => {
        // The dialogue gets each result, failures included; only the redraw depends on success.
        CommonEventLogic.instance.updateEvent(result);
        // The dialogue may have closed before the reply to its last step came.
        if (success) this.redraw();
      },
    );
  }

  override update({ treasureId }: OpenData<'TreasureItemChallengeModule'>): void {
    const { m_richTip, m_item, m_list } = this.guiComp;
    const passed = TreasureEquipLogic.instance.getTreasureEquipData(treasureId)?.challenges ?? [];
    // Adds up the talent value of each star passed: if two stars are worth 10 and 15, the sum is
    // 25. Without a record the list is empty and the sum is 0.
    const won = passed.reduce((sum, star) => sum + TreasureEquipCfg.getChallengeTalentValue(treasureId, star), 0);
    const total = TreasureEquipCfg.getTreasureTalentTotal(treasureId);
    m_richTip.text = mstring.replaceString(this.mLang.PAVILION.CHALLENGE_TALENT_VALUE, won, total);
    TreasureEquipItemModel.draw(m_item, treasureId);
    // Must be set before `numItems`, because the renderer reads its challenge from this array. A
    // treasure without challenges gives an empty list.
    this.challenges = TreasureEquipCfg.getChallengeConfig(treasureId) ?? [];
    m_list.numItems = this.challenges.length;
  }

  private stateOf({ TreasureID, Challenge_star }: Row<'treasure_challenge'>): 'open' | 'passed' | 'locked' {
    const info = TreasureEquipLogic.instance.getTreasureEquipData(TreasureID);
    // The treasure's own star opens a challenge: at star 3, one that asks for 3 is open and one
    // that asks for 4 is locked. A treasure without a record has them all locked.
    if (!info || info.star < Challenge_star) return 'locked';
    return info.challenges.includes(Challenge_star) ? 'passed' : 'open';
  }

  private drawRow(row: ChallengeItemGui, challenge: Row<'treasure_challenge'>): void {
    const { CHALLENGE_FIGHT_TIP, CHALLENGE_STAR } = this.mLang.PAVILION;
    const { AffairName, AffairDesc, AffairIcon } = TravelCfg.getAffairCfg(challenge.Challenge1_AffairID)!;
    const power = challenge.Challenge1_FightPower;
    // Power equal to the requirement counts as enough. It affects only the colour and the red dot;
    // a tap on an open challenge starts it at any power.
    const isStrong = Number(muser.myData.attrInfo.fight) >= power;
    const state = this.stateOf(challenge);
    // Set in both cases, so a reused row does not keep showing the hero of another challenge.
    row.m_aniHero.visible = !!AffairIcon;
    if (AffairIcon) mspineUtil.setSpineWithKey(Number(AffairIcon), row.m_aniHero.m_3dIcon, 'RoleMeet', 'idle');
    row.m_lblTaskTitle.text = AffairName;
    row.m_lblTile.text = AffairDesc;
    row.m_lblFight.text = mstring.replaceString(
      CHALLENGE_FIGHT_TIP,
      isStrong ? POWER_COLOR.ENOUGH : POWER_COLOR.LESS,
      power,
    );
    row.m_lblStar.text = mstring.replaceString(CHALLENGE_STAR, challenge.Challenge_star);
    row.m_achieveState.selectedPage = state;
    setRed(row, state === 'open' && isStrong);
  }

  private onTapRow(index: number): void {
    const { CHALLENGE_ACHIEVED, CHALLENGE_UN_OPEN } = this.mLang.PAVILION;
    const challenge = this.challenges[index]!;
    const state = this.stateOf(challenge);
    if (state !== 'open') return mpopupUtil.toast(state === 'passed' ? CHALLENGE_ACHIEVED : CHALLENGE_UN_OPEN);
    // The star is counted from the row's position: the third row, index 2, sends the start level
    // plus 2. The configured rows must therefore stay in star order without gaps.
    const star = mtreasureEquipConst.TREASURE_CHALLENGE_START_LEV + index;
    mmodule.showGuiModule(ModuleName.CommonEventModule, {
      fromType: mcommonConst.EVT_FROM_TYPE.ACROES,
      affairID: challenge.Challenge1_AffairID,
      // Runs for the dialogue's steps, with the treasure and star fixed at the tap, so later
      // redraws of the list do not change what is sent.
      sendCallback: ({ dlgId, option, para }) =>
        mtreasureEquipProto.treasureChallengeReq(challenge.TreasureID, star, dlgId, option, para),
      // The end of the dialogue and the server's success reply can come in either order. Both
      // redraw, so the later one shows the final state.
      eventEndCallback: () => this.redraw(),
    });
  }

  private redraw(): void {
    // The callbacks can outlive the panel, so the module may be gone or inactive by now; nothing
    // is drawn in that case.
    if (this.module?.isActive()) this.update(this.moduleData);
  }
}
