/*
 * Walks through the statue as a player would, by taps on the real views against a test server. One
 * long test carries its state onward: the lines rolled at first are compared after a login, after
 * they are taken and after a later prayer with a lock. Agreement of client and server is checked
 * at two points on the way.
 */
import { expect, test } from 'vitest';
import { STATUE_STONE } from '#features/statue/items';
import { linesOf } from '#features/statue/lines';
import { StatuePrayAttr } from '#features/statue/prayer/statue-pray-attr';
import { playerData } from '#state/player-data';
import { Functions } from '#state/public-def/functions';
import { ItemIdStatic } from '#state/public-def/items';
import { expectAgreement } from '#tests/play/agreement';
import { startPlay } from '#tests/play/bench';
import { viewManage } from '#ui/views/view-manage';
import { showItemInfo } from '#ui/widgets/item-info';

const { ItemIdGongpin: OFFERING } = ItemIdStatic;

/**
 * Items and unlocked functions are written straight to the server's player, so the client learns
 * of them only by the reload. `open` is handed back as a function because the test has to open the
 * statue again after another login.
 */
async function start(items: Record<number, number>) {
  const play = await startPlay();
  play.unlock(Functions.HOME_PARK);
  play.unlock(Functions.STATUE);
  Object.assign(play.player.items, items);
  await play.reload();
  return { play, open: () => openStatue(play) };
}

/** By way of the home park. */
async function openStatue(play: Awaited<ReturnType<typeof startPlay>>) {
  await play.tap('家园', 1);
  await play.tap('park_view/圣像', 1);
}

/**
 * A function, as is `waiting`: the message changes between the steps and must be read anew each
 * time.
 */
const now = () => linesOf(playerData.statueData.statueMsg.schemeInfo, 1);
const waiting = () => linesOf(playerData.statueData.statueMsg.newSchemeInfo, 1);
/**
 * Leaves out lock and quality, so that lines still compare equal after one has been locked.
 */
const valuesOf = (lines: ReturnType<typeof now>) =>
  lines.map(({ index, attrId, attrVal }) => [index, attrId, attrVal]);

test('new lines wait over a login, and stand once they are taken', async () => {
  const { play, open } = await start({ [STATUE_STONE]: 100, [OFFERING]: 200 });
  await open();
  for (let level = 1; level <= 3; level++) await play.tap('statue_view/一键升级', 0.5);
  expect(playerData.statueData.statueMsg.lv).toBe(3);
  await play.tap('statue_view/圣像祈愿', 0.3);
  await play.tap('statue_view/普通祈愿', 1);
  const rolled = valuesOf(waiting());
  expect(rolled).toHaveLength(2);
  expect(now()).toEqual([]);

  // The same tap as before must now show the lines that wait, not roll others.
  await play.reload();
  await open();
  await play.tap('statue_view/圣像祈愿', 0.3);
  await play.tap('statue_view/普通祈愿', 1);
  expect(valuesOf(waiting())).toEqual(rolled);
  await play.tap('pray_result/替换', 1);
  // Taking the lines moves them: they stand as they were rolled, and none wait any more.
  expect([valuesOf(now()), waiting()]).toEqual([rolled, []]);
  await play.run(1);
  expectAgreement(play);

  // What is locked stays, whatever comes.
  const rows = () => play.find('statue_view')!.getComponentsInChildren(StatuePrayAttr);
  await play.tap(rows()[0]!.lock_open.parent!, 0.5);
  await play.tap('statue_view/普通祈愿', 1);
  // The first line is locked, so only the second is rolled.
  expect(waiting().map(({ index }) => index)).toEqual([2]);
  // The request is disturbed on purpose; the client must still come to show the value that the
  // server's player holds.
  play.server.faults.plan('connector.homePrayNewHandler.onPray', 'cut');
  await play.tap('pray_result/继续祈愿', 1);
  await play.until(
    () => valuesOf(waiting())[0]?.[2] === linesOf(play.player.statue.newSchemeInfo, 1)[0]?.attrVal,
    'the player sees what was rolled',
    40,
  );
  // The button waits for its answer a little longer.
  await play.run(4);
  await play.tap('pray_result/替换', 1);
  // The locked line has outlived two more prayers and a replacement.
  expect(valuesOf(now())[0]).toEqual(rolled[0]);
  await play.tap(rows()[1]!.btn_add, 1);
  // With all lines locked there is nothing to pray for.
  await play.tap(rows()[1]!.lock_open.parent!, 0.5);
  await play.tap('statue_view/普通祈愿', 1);
  // `statue_view` is still the topmost view, so no result has been opened.
  expect([now().every(({ lock }) => lock > 0), play.views().at(-1)]).toEqual([true, 'statue_view']);
  expectAgreement(play);

  // From an offering's description its links must lead back to the prayer.
  viewManage.closeAllView();
  showItemInfo({ itemId: OFFERING, amount: 1 });
  await play.run(0.5);
  await play.tap('前往使用', 0.5);
  await play.tap('前往', 1);
  expect(play.find('statue_view/普通祈愿')?.activeInScene).toBe(true);
});
