/*
 * Joins the road, idle and meeting modules into one feature; their answers are spread in that
 * order, so a packet id found in two would go to the later one.
 */
import type { Feature } from '../../core/Feature';
import { idleAnswers, idleVeteran, resetSpeedUps } from './idle';
import { meetingAnswers, meetingVeteran } from './meetings';
import { onNodeReached, restoreStamina, roadAnswers, roadVeteran } from './road';

export const feature: Feature = {
  answers: { ...roadAnswers, ...idleAnswers, ...meetingAnswers },
  on: { roadNodeReached: onNodeReached },
  onNewDay(player) {
    resetSpeedUps(player);
    restoreStamina(player);
  },
  veteran(player) {
    roadVeteran(player);
    idleVeteran(player);
    meetingVeteran(player);
  },
};
