/*
 * Holds the state of the banquet and turns its messages into DINNER events on the logic. Setters
 * that keep a message store it before they dispatch, so a listener that reads the getters already
 * sees the new state. An answer takes two steps: noteAnswer keeps what was sent, and
 * setDinneRanswer later joins it with the top3 of the reply. Setting the dinner data fires no
 * event.
 */
import type { AnswerInfo, GangPartyProgSC, Messages as M, PartyPlayer } from '#src/gen/messages';
import { mjuntoEvent } from './JuntoEvent';
import type { JuntoLogic } from './JuntoLogic';

const { DINNER } = mjuntoEvent;

/** The banquet of `JuntoLogic`. Most news is only passed on to the venue. */
export class BanquetStore {
  private _DinnerPlayerList: PartyPlayer[] = [];
  private _GangPartyProg: GangPartyProgSC | null = null;
  private _DinnerData: unknown;
  /** The reply names neither question nor choice, and both quiz and player may have moved on. */
  private sentAnswer: Omit<AnswerInfo, 'top3'> | null = null;

  constructor(private readonly logic: JuntoLogic) {}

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
    this.logic.dispatchEventWith(DINNER.GANG_PARTY);
  }

  /** The venue and the quiz keep it current. */
  get GangPartyProg(): GangPartyProgSC | null {
    return this._GangPartyProg;
  }
  setUpdataDinnerData(message: GangPartyProgSC): void {
    this._GangPartyProg = message;
    // Fresh progress brings its own answerInfoList, so an answer noted earlier is forgotten. A
    // reply that comes after it is still dispatched but adds no record.
    this.sentAnswer = null;
    this.logic.dispatchEventWith(DINNER.UPDATA_DINNER, message);
  }

  setUpdataPlayer(message: M['JoinPartyPlayerSC']): void {
    this.logic.dispatchEventWith(DINNER.UPDATA_PLAYER, message);
  }
  setUpdateplayerResp(message: M['UpdatePartyPlayerSC']): void {
    this.logic.dispatchEventWith(DINNER.ONUPDATE_PLAYER, message);
  }
  setDeletePlayer(message: M['LeaveGangPartySC']): void {
    this.logic.dispatchEventWith(DINNER.DELETE_PLAYE, message);
  }
  noteAnswer(info: Omit<AnswerInfo, 'top3'>): void {
    this.sentAnswer = info;
  }
  setDinneRanswer(message: M['AnswerSC']): void {
    const { sentAnswer: sent, _GangPartyProg: party } = this;
    // The noted answer stays after the reply, so the quesId check is what keeps a second reply
    // from recording it twice. With question 3 already in the list, a noted answer to 3 adds
    // nothing. The record goes in before the dispatch, for listeners that read the progress.
    if (sent && party && !party.answerInfoList.some(({ quesId }) => quesId === sent.quesId))
      party.answerInfoList.push({ ...sent, top3: message.top3 });
    this.logic.dispatchEventWith(DINNER.DINNE_RANSWER, message);
  }
  setLaunchBox(message: M['LaunchBoxSC']): void {
    this.logic.dispatchEventWith(DINNER.LAUNCH_BOX, message);
  }
  setUpdateBoxResp(message: M['UpdateBoxSC']): void {
    this.logic.dispatchEventWith(DINNER.UPDATE_BOX, message);
  }
  setDinnerBanggong(message: M['AddContributeSC']): void {
    this.logic.dispatchEventWith(DINNER.UPDATE_BANGGONG, message);
  }
  setDinnerSpeed(message: M['SpeedUpAddContributeSC']): void {
    this.logic.dispatchEventWith(DINNER.DINNER_SPEED, message);
  }
}
