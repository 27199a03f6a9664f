import type { AnswerInfo, GangPartyProgSC, Messages as M, PartyPlayer } from '#src/gen/messages';
import { BountyStore } from './BountyStore';
import { mjuntoEvent } from './JuntoEvent';

const { DINNER } = mjuntoEvent;

/** The banquet of `JuntoLogic`. Most news is only passed on to the venue. */
export class BanquetStore extends BountyStore {
  private _DinnerPlayerList: PartyPlayer[] = [];
  private _GangPartyProg: GangPartyProgSC | null = null;
  private _DinnerData: unknown;
  /** The reply names neither question nor choice, and both quiz and player may have moved on. */
  private sentAnswer: Omit<AnswerInfo, 'top3'> | null = null;

  get getDinnerData(): unknown {
    return this._DinnerData;
  }
  setDinnerData(info: unknown): void {
    this._DinnerData = info;
  }

  /** Who was there when the player came in. */
  get DinnerPlayerList(): PartyPlayer[] {
    return this._DinnerPlayerList;
  }
  setPlayerListData({ playerList }: M['EnterGangPartySC']): void {
    this._DinnerPlayerList = playerList;
    this.dispatchEventWith(DINNER.GANG_PARTY);
  }

  /** The venue and the quiz keep it current. */
  get GangPartyProg(): GangPartyProgSC | null {
    return this._GangPartyProg;
  }
  setUpdataDinnerData(message: GangPartyProgSC): void {
    this._GangPartyProg = message;
    this.sentAnswer = null;
    this.dispatchEventWith(DINNER.UPDATA_DINNER, message);
  }

  setUpdataPlayer(message: M['JoinPartyPlayerSC']): void {
    this.dispatchEventWith(DINNER.UPDATA_PLAYER, message);
  }
  setUpdateplayerResp(message: M['UpdatePartyPlayerSC']): void {
    this.dispatchEventWith(DINNER.ONUPDATE_PLAYER, message);
  }
  setDeletePlayer(message: M['LeaveGangPartySC']): void {
    this.dispatchEventWith(DINNER.DELETE_PLAYE, message);
  }
  /** Of two quick taps the server counts the first. */
  noteAnswer(info: Omit<AnswerInfo, 'top3'>): void {
    if (this.sentAnswer?.quesId !== info.quesId) this.sentAnswer = info;
  }
  setDinneRanswer(message: M['AnswerSC']): void {
    const { sentAnswer: sent, _GangPartyProg: party } = this;
    if (sent && party && !party.answerInfoList.some(({ quesId }) => quesId === sent.quesId))
      party.answerInfoList.push({ ...sent, top3: message.top3 });
    this.dispatchEventWith(DINNER.DINNE_RANSWER, message);
  }
  setLaunchBox(message: M['LaunchBoxSC']): void {
    this.dispatchEventWith(DINNER.LAUNCH_BOX, message);
  }
  setUpdateBoxResp(message: M['UpdateBoxSC']): void {
    this.dispatchEventWith(DINNER.UPDATE_BOX, message);
  }
  setDinnerBanggong(message: M['AddContributeSC']): void {
    this.dispatchEventWith(DINNER.UPDATE_BANGGONG, message);
  }
  setDinnerSpeed(message: M['SpeedUpAddContributeSC']): void {
    this.dispatchEventWith(DINNER.DINNER_SPEED, message);
  }
}
