import { GameRoute } from '#messages/game-route';
import type { ItemChange } from '#messages/records/item-change';
import { gameApi, MsgCode, type Outcome, outcomeOf, replyOf } from '#startup/game-api';
import { playerData } from '#state/player-data';
import { FbId } from '#state/public-def/copies';
import { showCommonReward } from '#state/utils';
import { progress } from './progress';

interface Told {
  outcome: Outcome;
  rewards: readonly ItemChange[];
}

interface Report {
  copyLevel: number;
  scoreLv: number;
}

/** The best run that the server has yet to hear of. */
let waiting: Report | null = null;
/** The request that tells of a run, until it is answered. */
let sending: Promise<unknown> | null = null;

/** Runs in chapters that the player has yet to reach are only for practice. */
export function noteRun(chapter: number, wave: number): void {
  if (!progress.isReached(chapter)) return;
  const isBetter =
    !waiting || chapter > waiting.copyLevel || (chapter === waiting.copyLevel && wave > waiting.scoreLv);
  if (isBetter) waiting = { copyLevel: chapter, scoreLv: wave };
}

/** Tells the server how the run went. While it cannot be reached, nobody knows: it is told later. */
export async function sendReport(): Promise<Told> {
  while (sending) await sending;
  const report = waiting;
  if (!report) return { outcome: 'done', rewards: [] };
  const asked = gameApi.request(GameRoute.connector_copyHandler_copyCompanionEnd, report);
  sending = asked;
  const result = await asked;
  sending = null;
  const { OK, ERROR } = MsgCode;
  if (result.code !== OK && result.code !== ERROR) return { outcome: 'unknown', rewards: [] };
  if (waiting === report) waiting = null;
  const { rewards = [], copyLevel, copyScore } = replyOf(result) ?? {};
  const role = playerData.role._roleData;
  if (copyLevel) role.copyLevel = { ...role.copyLevel, [FbId.towerDefend]: copyLevel };
  if (copyLevel) role.copyScore = { ...role.copyScore, [FbId.towerDefend]: copyScore ?? 0 };
  void playerData.bag.resultData(rewards);
  return { outcome: outcomeOf(result), rewards };
}

/** The same for runs whose result no longer shows. */
export async function sendLateReport(): Promise<void> {
  const { rewards } = await sendReport();
  if (rewards.length > 0) showCommonReward(rewards);
}

export function forgetRuns(): void {
  waiting = null;
  sending = null;
}
