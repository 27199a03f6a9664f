import type { Point } from '#src/engine';
import type { Row } from '#src/game/config/GameCfg';
import type { AnimalInfo } from '#src/gen/messages';
import type { UiComponent, UiSkeleton, UiTween } from '#src/uikit';
import { mtravelConst } from './TravelConst';

export interface TravelProgress {
  /** The chapter; none for a node without a row. */
  section: number | undefined;
  /** The node's place in its chapter, from 1; 0 where it is not found. */
  travelIndex: number;
  travelId: number;
  /** The last node passed. */
  overTravelId: number;
}

/** A hero's state is whether it is claimed, an item's one of `TRAVEL_STAGE_REWARD_STATE`. */
export interface TravelStageRewardEntry<Config = Row<'travel_reward_item'>, State = number> {
  config: Config;
  state: State;
  /** The moral side under which it was claimed. */
  camp?: number;
}

/** The figure of the player or of a pet. Its position is that of its feet. */
export interface WalkerFigure extends UiComponent {
  m_animation: UiSkeleton;
  /** `facing` is the figure's position minus the point that it looks at. */
  updatePlayerAni(status: string, facing?: Point): void;
  stopAllCustomActions(): void;
}

/** The state of a figure that walks in the idle scene. */
export class PlayerModel {
  state: number = mtravelConst.PLAYER_STATUS.IDLE;
  /** Seconds to wait after a task. */
  delay = 0;
  /** Steps left of a wander. */
  wanderNum = 0;
  roleType: number = mtravelConst.PLAYER_TYPE.HERO;
  /** One of `PLAYER_TASK`. */
  taskType: number | null = null;
  /** Runs while a box is collected. */
  collecting: UiTween | null = null;
  /** Shows the dust of a fight; made on first use. */
  battle3d: UiSkeleton | null = null;

  constructor(
    readonly node: WalkerFigure,
    /** Seconds of a pet's run back to the player. */
    readonly moveSpeedTime: number,
  ) {}
}

export class PetPlayerModel extends PlayerModel {
  override roleType: number = mtravelConst.PLAYER_TYPE.PET;

  constructor(
    node: WalkerFigure,
    moveSpeedTime: number,
    readonly data: AnimalInfo,
  ) {
    super(node, moveSpeedTime);
  }
}

export const mtravelType = { PlayerModel, PetPlayerModel };
