/*
 * Tests the prize boxes in two ways. The first test taps through the client's screens and compares
 * gold and records on both sides, with one answer cut off on the way. The second sends requests
 * straight to the server and holds its draws against the odds printed in the help texts. Both
 * start from `prepare`, which changes the player on the server.
 */
import { expect, test } from 'vitest';
import type { BoxDrawRecord } from '#features/merge-draw/rows';
import type { Player } from '#server/players';
import { tables } from '#server/tables';
import { Friend } from '#server/testing/friend';
import { playerData } from '#state/player-data';
import { ItemIdStatic } from '#state/public-def/items';
import { TaskConditionType } from '#state/public-def/tasks';
import { expectFairDraws, oddsIn } from '#tests/fair-draws';
import { expectAgreement } from '#tests/play/agreement';
import { startPlay } from '#tests/play/bench';

const DRAW = 3_800_001;
const FEAST = 'activity_list_4100001';
const OPTION = 'connector.gActivityHandler.onActivityOption';
const PAGE = 'activityMergeServersPrizeDraw';
const { ItemIdGold: GOLD } = ItemIdStatic;

function prepare(player: Player, gold: number): void {
  const { info, items } = player;
  // The other conditions are kept; only the stage progress is overwritten.
  info.taskConditions = { ...info.taskConditions, [TaskConditionType.value_stagePass]: 10_010 };
  items[GOLD] = gold;
}

test('a box is picked and drawn from; a lost answer takes and brings once; without money nothing happens', async () => {
  const play = await startPlay();
  // Enough for two tens at 300 each. The 30 left at the end would pay for a single draw, but not
  // for a third ten.
  prepare(play.player, 630);
  // Gold and progress were changed on the server alone, so the client has to load them before the
  // walk begins.
  await play.reload();
  if (!play.find(FEAST)) await play.tap('activityList/更多', 0.5);
  await play.tap(FEAST, 1);
  await play.tap('aggActivityView/合服宝箱', 1);
  const luckOf = () => (play.player.activities[DRAW]!.record as BoxDrawRecord).luck;
  expect(play.find(`${PAGE}/prevBtn`)).toBeUndefined();

  // Taps while the boxes are moving do nothing.
  await play.tap(`${PAGE}/nextBtn`, 0.1);
  // A step takes half a second, so this tap and the next fall within it. If either took effect,
  // the gold or the box drawn from would be wrong below.
  await play.tap(`${PAGE}/抽取10次`, 0.1);
  await play.tap(`${PAGE}/nextBtn`, 1);
  await play.tap(`${PAGE}/抽取10次`, 0.5);
  await play.tap('won_cards/确定', 0.5);
  // One step led from box 1 to box 2, and nothing was drawn from any other.
  expect(Object.keys(luckOf())).toEqual(['2']);
  expect(playerData.bag.getAmount(GOLD)).toBe(330);
  expectAgreement(play);

  // The server carries out the draw, but its answer doesn't arrive. The gold must fall from 330 to
  // 30 exactly once.
  play.server.faults.plan(OPTION, 'cut');
  await play.tap(`${PAGE}/抽取10次`);
  await play.until(() => playerData.bag.getAmount(GOLD) === 30, 'the new login tells of the draw', 60);
  await play.run(10);
  // The client never saw the answer, so its counts must have come from the server's record.
  expect(playerData.actAlchemyData[DRAW]).toEqual({ luck: luckOf() });
  await play.tap(`${PAGE}/抽取10次`);
  expect(play.find('勾玉不足')).toBeDefined();
  expect(play.player.items[GOLD]).toBe(30);
  expectAgreement(play);
});

test('each box keeps what players are told of its odds, and its special prizes come in time', async () => {
  const bob = new Friend(await startPlay(), 'bob');
  prepare(bob.player, 1_000_000);
  const ask = (request: object) => {
    const requestContent = JSON.stringify({ opt: 1, num: 1, ...request });
    const { errorCode, responseContent } = bob.ask(OPTION, { actId: DRAW, requestContent });
    return errorCode ? undefined : JSON.parse(responseContent!);
  };
  // A box that doesn't exist and a number of draws that isn't offered are both refused.
  expect([ask({ boxId: 99 }), ask({ boxId: 1, num: 7 })]).toEqual([undefined, undefined]);
  const SPECIAL = 'special';
  for (const { id: boxId, helpId, luck, normal } of tables.activityGenericBoxRef!) {
    const names = new Map(
      normal.map(([itemId]) => [itemId, tables.itemRef.find(({ id }) => id === itemId)!.name]),
    );
    // All special prizes are counted as one: for the first box 0.4 and 0.6 make 1 percent. The
    // guarantee promises some special prize, not a certain one.
    const odds: Record<string, number> = { [SPECIAL]: 0 };
    const told = oddsIn(tables.HelpTipsRef.find(({ refId }) => refId === helpId)!.text);
    for (const [name, percent] of Object.entries(told)) {
      // A name that isn't among the normal prizes counts as special, just as `draw` treats an
      // unknown item id.
      const prize = [...names.values()].includes(name) ? name : SPECIAL;
      odds[prize] = (odds[prize] ?? 0) + percent;
    }
    const draw = () => names.get(ask({ boxId }).reward[0].itemId) ?? SPECIAL;
    // Besides the odds, a special prize has to turn up within `luck` draws.
    expectFairDraws({ odds, draw, sure: { prize: SPECIAL, within: luck } });
  }
});
