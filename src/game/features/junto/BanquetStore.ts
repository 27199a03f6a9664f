import { mactivityConst } from '#src/game/features/activity/ActivityConst';
import { ActivityLimitLogic } from '#src/game/features/activity/ActivityLimitLogic';
import type { GangPartyProgSC, Messages as M, PartyPlayer } from '#src/gen/messages';
import { BountyStore } from './BountyStore';
import { mjuntoEvent } from './JuntoEvent';

const { DINNER } = mjuntoEvent;

/** The banquet of `JuntoLogic`. Most news is only passed on to the venue. */
export class BanquetStore extends BountyStore {
  /** The venue has been opened since the login. */
  isCheakFirs = false;
  private inParty = 0;
  private _DinnerPlayerList: PartyPlayer[] = [];
  private _GangPartyProg: GangPartyProgSC | null = null;

  /** Every visit to the lobby asks, and from then on knows today's events. */
  setDinnerStaeResp(inParty: number): void {
    this.inParty = inParty;
    ActivityLimitLogic.instance._initActivityLimitTime();
  }
  /** 1 while the server has the player in the venue. */
  getDinnerState(): number {
    return this.inParty;
  }
  /** The banquet is open, and the player has not looked in. */
  checkRedHYTPoint(): boolean {
    const open = ActivityLimitLogic.instance._getActivityTime(mactivityConst.ACTIVITY_LIMIT_ID.ACTIVITY_LIMIT_201, 2);
    return !!open?.isOpening && !this.isCheakFirs;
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
  setDinneRanswer(message: M['AnswerSC']): void {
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
