import { GameRoute } from '#messages/game-route';
import type { ItemChange } from '#messages/records/item-change';
import { gameApi, MsgCode, type Outcome, outcomeOf, replyOf } from '#startup/game-api';
import { playerData } from '#state/player-data';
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
  const { code } = result;
  if (code !== OK && code !== ERROR) return { outcome: 'unknown', rewards: [] };
  if (waiting === report) waiting = null;
  const { rewards = [] } = replyOf(result) ?? {};
  const isBetter = code === OK && progress.add(report.copyLevel, report.scoreLv);
  void playerData.bag.resultData(rewards);
  // Without a word of what it has brought, the next login tells it.
  if (isBetter && rewards.length === 0) gameApi.catchUp();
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
