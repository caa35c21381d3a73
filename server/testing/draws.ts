/*
 * Draws prizes as one player on an in-process server and compares what comes with the odds that
 * the help text tells. `startDraws` gives the player and a shorthand for activity requests;
 * `expectToldOdds` makes the choices first, then draws one at a time and gives each drawn row the
 * name to be looked up among the told odds.
 */
import type { PrizeRow } from '#features/prize-draws/rows';
import { tables } from '#server/tables';
import { expectFairDraws, oddsIn } from '#tests/fair-draws';
import { Friend } from './friend';
import { startServerInProcess } from './in-process';

/** Somebody to whom all draws are open, with a lot of items. */
export function startDraws(items: Record<number, number> = {}) {
  const friend = new Friend(startServerInProcess({ seed: 7 }), 'ann');
  friend.player.info.level = 20;
  Object.assign(friend.player.items, items);
  const option = (actId: number, request: object) => {
    const requestContent = JSON.stringify(request);
    const { errorCode, responseContent } = friend.ask('connector.gActivityHandler.onActivityOption', {
      actId,
      requestContent,
    });
    // A refusal gives undefined, so a test that reads a field of the answer fails right there.
    return errorCode ? undefined : JSON.parse(responseContent!);
  };
  const recordOf = <Record>(actId: number) => friend.player.activities[actId]!.record as Record;
  return { ...friend, option, recordOf };
}

export const helpText = (id: number) => tables.HelpTipsRef.find(({ refId }) => refId === id)!.text;

/** The prizes of an activity come as often as players read; its great one within so many draws at the latest. */
export function expectToldOdds(
  actId: number,
  ticket: number,
  choices: number[],
  help: number,
  rows: readonly PrizeRow[],
  within?: number,
): void {
  const { option } = startDraws({ [ticket]: 3000 });
  for (const confId of choices) option(actId, { opt: 3, confId, selectId: 0 });
  const [, middle] = choices;
  // Only the second choice is the middle prize; other rows with more than one reward go by the
  // name of the great one.
  const nameOf = (id: number) => {
    const { reward } = rows.find(row => row.id === id)!;
    if (reward.length > 1) return id === middle ? '自选奖励' : '自选大奖';
    return tables.itemRef.find(row => row.id === reward[0]![0])!.name;
  };
  expectFairDraws({
    odds: oddsIn(helpText(help)),
    draw: () => nameOf(option(actId, { opt: 1, num: 1 }).randIds[0]),
    sure: within ? { prize: '自选大奖', within } : undefined,
    draws: 3000,
  });
}
