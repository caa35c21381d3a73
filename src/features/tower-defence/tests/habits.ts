import { FbId } from '#state/public-def/copies';
import { Functions } from '#state/public-def/functions';
import { TaskConditionType } from '#state/public-def/tasks';
import type { Habit } from '#tests/pace/habit';

const { towerDefend } = FbId;

/** Chapters that anybody wins, and the draws of pets that make up for each further one. */
const EASY = 4;
const FOR_A_CHAPTER = 60;
const LAST_WAVE = 30;
/** Seconds of a run at the higher speed. */
const RUN = 600;

/** A run a day, as soon as the pets that he has drawn are worth enough for the chapter. */
const defends: Habit = hero => {
  if (!hero.isOpen(Functions.TOWER_DEFENCE) || hero.visits[towerDefend]) return;
  const { copyLevel, copyScore, taskConditions } = hero.player.info;
  const chapter = copyLevel?.[towerDefend] || 1;
  const draws = taskConditions?.[TaskConditionType.total_extractCompanionNew] ?? 0;
  if (chapter > EASY + draws / FOR_A_CHAPTER || (copyScore?.[towerDefend] ?? 0) >= LAST_WAVE) return;
  const report = { copyLevel: chapter, scoreLv: LAST_WAVE };
  const isWon = hero.ask('connector.copyHandler.copyCompanionEnd', report);
  if (!isWon) return;
  hero.visits[towerDefend] = 1;
  hero.away += RUN;
};

export default [defends];
