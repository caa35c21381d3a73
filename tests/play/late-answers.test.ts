/*
 * Delays, refuses or reorders what the server sends, and checks that the client still ends with
 * the right amounts, views and time. A fault is planned just before the request that it should
 * hit, and the time of the game then runs in steps that stop before and after the answer, so the
 * lengths of the steps depend on the delays. `gold` and `earn` serve the tests about amounts;
 * `wordsOfMarkup` and `wordsIn` serve the one that looks for texts shown without an answer behind
 * them.
 */
import { expect, test, vi } from 'vitest';
import { ArenaFightView } from '#battle/ui/arena-fight-view';
import { application } from '#engine/application';
import { game } from '#engine/game';
import { tables } from '#server/tables';
import { ErrorCodes } from '#startup/error-utils';
import { gameApi } from '#startup/game-api';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { Functions } from '#state/public-def/functions';
import { ItemIdStatic } from '#state/public-def/items';
import { sysData } from '#state/sys-data';
import { getSecond, markForToday, setLocalStorage } from '#state/utils';
import { viewManage } from '#ui/views/view-manage';
import { buildBundles } from '../../tools/vite/bundles';
import { expectAgreement } from './agreement';
import { type Play, startPlay } from './bench';
import { pictureOf } from './explorer';
import { unlockAll } from './unlock';

const { ItemIdGold } = ItemIdStatic;
const HOUR = 3600;
/** For a fight in the arena. */
const TICKET = 1004;

const gold = () => playerData.bag.getAmount(ItemIdGold);
/** A gift of 100. */
const earn = (code: string) =>
  gameApi.request(
    'connector.playerHandler.rewardCodeUse',
    { code },
    ({ data }) => void playerData.bag.resultData(data?.rewards),
  );

test('amounts are right again soon after a slow answer, and nobody notices', async () => {
  const play = await startPlay();
  await play.run(1);
  const before = gold();
  // The fault hits only the first of the two codes, so the second one is answered before it.
  play.server.faults.plan('connector.playerHandler.rewardCodeUse', { delay: 500 });
  void earn('WELCOME');
  void earn('VIP666');
  await play.run(0.2);
  // Only the second code has been answered, yet both gifts show: an answer brings the new total,
  // not the difference.
  expect(gold()).toBe(before + 200);
  await play.run(0.4);
  // The late answer brings the total from before the second code, and for a moment the client
  // shows 100 too little.
  expect(gold()).toBe(before + 100);
  // The right amount has to be back within this second, and each of its ten steps checks that no
  // loading sign betrays the question.
  for (let i = 0; i < 10; i++) {
    await play.run(0.1);
    expect(viewManage.shortLoadView.node.active).toBe(false);
  }
  expect(gold()).toBe(before + 200);
  expectAgreement(play);
});

test('a slow answer does not undo for long what a push has told since', async () => {
  const play = await startPlay();
  await play.run(1);
  play.server.faults.plan('connector.playerHandler.taskData', { delay: 1000 });
  void playerData.role.getTask();
  await play.run(0.1);
  await play.tap('开箱 x100', 0.3);
  expectAgreement(play);
  // 0.1, 0.3 and 0.8 make 1.2 seconds, so the answer delayed by 1 second has come and brought the
  // tasks from before the boxes.
  await play.run(0.8);
  expect(playerData.role.taskStatus).not.toEqual(play.player.info.taskStatus);
  // It may have caught up a moment ago.
  await play.run(11);
  expectAgreement(play);
});

test('a view that is opened anew before a slow answer shows what that has changed', async () => {
  const play = await startPlay();
  play.unlock(Functions.SKILL_HANDBOOK);
  await play.reload();
  const open = async () => {
    sysData.sysFuncOpen.goHome(Functions.SKILL_HANDBOOK);
    await play.run(0.5);
  };
  await open();
  play.server.faults.plan('connector.handbookHandler.onHandBookRefine', { delay: 2000 });
  await play.tap('handbook/激活', 0.3);
  viewManage.closeAllView();
  await play.run(0.1);
  // At most about a second has passed since the tap, so the view is built anew while the answer is
  // still on its way.
  await open();
  // The first tap counts: the second one neither pays again nor says that it can't.
  await play.tap('handbook/激活');
  await play.run(2);
  // The button is gone because the first tap has been answered, and no tip says that the second
  // one failed.
  expect([play.find('handbook/激活'), viewManage.tipsShown]).toEqual([undefined, 0]);
  expectAgreement(play);
});

test('a fight that comes late is not shown over what the player has turned to, and ends all the same', async () => {
  const play = await startPlay();
  play.unlock(Functions.ARENA);
  play.player.items[TICKET] = 1;
  await play.reload();
  sysData.sysFuncOpen.goHome(Functions.ARENA);
  await play.run(1);
  await play.tap('arena_view/挑战', 1);
  play.server.faults.plan('area.arenaHandler.arenaFight', { delay: 2000 });
  // Set before the fight begins, so that the closing request is caught whenever it is sent.
  const heard = vi.spyOn(play.server, 'answer');
  await play.tap('jjcViewxzds/挑战', 0.2);
  await play.tap('jjcViewxzds/back', 0.2);
  await play.tap('arena_view/back', 0.2);
  sysData.sysFuncOpen.goHome(Functions.BAG);
  // Longer than the delay of 2 seconds: the fight arrives while the bag is open.
  await play.run(3);
  expect(play.views()).toEqual(['homeView', 'bag_view']);
  expect(game.scene.getComponentInChildren(ArenaFightView)).toBeNull();
  // The fight is not shown, but the server still has to hear that it is over.
  expect(heard.mock.calls.map(([, route]) => route)).toContain('area.arenaHandler.arenaFightEnd');
  expectAgreement(play);
});

test.each([
  ['tips tell', false, 'sys_clayjar_gettips'],
  ['a window tells him who wants no tips today', true, 'rewardView'],
])('what the player has won when he reads something else by then, %s', async (_, isSilent, teller) => {
  const play = await startPlay();
  if (isSilent) markForToday('items_tips');
  await play.tap('email');
  await play.until(() => !!play.find('mailboxView/一键领取'), 'the mails are there');
  play.server.faults.plan('area.mailHandler.getMailReward', { delay: 2000 });
  await play.tap('mailboxView/一键领取', 0.2);
  // The player opens a single mail while the rewards are still under way; 0.2 and 0.5 seconds lie
  // well within the delay of 2.
  await play.tap('mailboxView/给新冒险者的建议', 0.5);
  expect(play.views().at(-1)).toBe('mail_detail');
  await play.until(() => !!play.find(teller), 'he learns of it', 3);
  // The window may come only for him who has turned the tips off; with tips it would lie over the
  // mail.
  expect(play.views().includes('rewardView')).toBe(isSilent);
  expectAgreement(play);
});

test('what the server refuses to tell is asked again', async () => {
  const play = await startPlay({ errors: /刷新属性失败/ });
  await play.run(1);
  play.server.faults.plan('connector.roleHandler.getTotalAttr', { refuse: 500 });
  // Refused twice, so the first repetition fails as well, and the stage must still be the old one
  // after 2 seconds.
  play.server.faults.plan('connector.mainlineHandler.getInfo', { refuse: 500 }, 2);
  Object.assign(play.player.info, { level: 5, stageBoss: 1 });
  playerData.role.setLv(5);
  // A change by 0 leaves the score alone but makes the client ask for the totals.
  playerData.attr.addOrreduce(0);
  overallEventTarget.emit('flushStageId');
  await play.run(2);
  expect([playerData.attr.isCurrent, playerData.role._roleData.stageBoss]).toEqual([false, 0]);
  // The next upgrade asks for the totals.
  playerData.attr.addOrreduce(0);
  await play.run(6);
  expect([playerData.attr.isCurrent, playerData.role._roleData.stageBoss]).toEqual([true, 1]);
  expectAgreement(play);
});

/** Words in markup: what always stands there, and examples that code replaces. */
async function wordsOfMarkup(): Promise<ReadonlySet<string>> {
  const words = new Set<string>();
  const { texts } = await buildBundles();
  for (const [file, prefab] of Object.entries(texts)) {
    if (!file.includes('/prefabs/')) continue;
    // Takes texts with at least one Chinese character and no digit: `激活` is kept, `等级 5` is not.
    // Texts with digits are left out of the comparison.
    for (const [, text] of prefab.matchAll(/"text":"([^"\d]*\p{Script=Han}[^"\d]*)"/gu)) words.add(text!);
  }
  return words;
}

/**
 * Cuts off the place before the first blank, so `arena_view/title 挑战` gives `挑战`. A line without a
 * blank stays whole, for -1 and 1 make 0.
 */
const wordsIn = (line: string) => line.slice(line.indexOf(' ') + 1);

test('a view whose questions are refused, or not answered yet, claims nothing', async () => {
  const play = await startPlay({ errors: /./ });
  unlockAll(play.player);
  const openAll = async () => {
    const lines: string[] = [];
    for (const { refId } of tables.FunctionOpenRef) {
      viewManage.closeAllView();
      sysData.sysFuncOpen.goHome(refId);
      await play.run(0.2);
      await play.until(() => !viewManage.isViewComing, 'the view shows');
      for (const view of viewManage.layer0.children.slice(1))
        lines.push(...pictureOf(view).map(line => view.name + line));
    }
    return lines;
  };
  await play.reload();
  const right = new Set((await openAll()).map(wordsIn));
  const words = await wordsOfMarkup();
  // Words from the markup are a claim only if they did not show when all was answered; a fixed
  // caption stands in both sets and passes.
  const isClaim = (line: string) => words.has(wordsIn(line)) && !right.has(wordsIn(line));
  const { faults } = play.server;
  for (const fault of [{ refuse: ErrorCodes.fail }, { delay: 9000 }]) {
    // What the client has heard by now is forgotten, but for what the start of the game asks for.
    await play.reload();
    // The login has a plan of its own, without delay, beside the one for any request.
    faults.plan('connector.loginHandler.login', { delay: 0 }, Number.POSITIVE_INFINITY);
    faults.plan('any request', fault, Number.POSITIVE_INFINITY);
    expect((await openAll()).filter(isClaim)).toEqual([]);
    // The next round begins with a reload, which needs a server that answers.
    faults.clear();
  }
});

test.each<[what: string, change: (play: Play) => void]>([
  ['set forward', ({ clock }) => clock.setDeviceTime(clock.device.wall() + 3 * HOUR * 1000)],
  ['set back', ({ clock }) => clock.setDeviceTime(clock.device.wall() - 3 * HOUR * 1000)],
  ['stopped by a sleep', ({ clock }) => clock.sleep(HOUR * 1000)],
])(
  'after a time in the background in which the clock was %s, the game has the time of the server',
  async (_, change) => {
    const play = await startPlay();
    await play.run(1);
    play.hide();
    // The clock changes while the game is hidden, so it has to find the right time when it shows
    // again.
    change(play);
    play.show();
    await play.run(1);
    expect(Math.abs(getSecond() - play.server.now)).toBeLessThanOrEqual(1);
  },
);

test('what was earned while away is there at once; only its window waits', async () => {
  const play = await startPlay();
  await play.run(1);
  const { player } = play;
  const before = gold();
  sysData.sysFuncOpen.goHome(Functions.BAG);
  await play.until(() => play.views().includes('bag_view'), 'the bag shows');
  player.items[ItemIdGold] = before + 12_500;
  // `newAmount` is the total after the gift and must match the player's record, which was raised
  // one line earlier.
  const rewards = [{ itemId: ItemIdGold, amount: 12_500, newAmount: player.items[ItemIdGold] }];
  play.server.sessionOf(player)!.push('onStageOfflinePass', { newStageId: player.info.stageId, rewards });
  await play.run(0.1);
  expect(gold()).toBe(before + 12_500);
  void earn('WELCOME');
  await play.tap('bag_view/close', 0.2);
  await play.until(() => play.views().includes('equip_offline_challenge'), 'the window shows');
  // 12,500 from the time away and 100 from the code. The window must neither add its reward again
  // nor set the gold back to the total that came with the push.
  expect(gold()).toBe(before + 12_600);
  expectAgreement(play);
});

test('the frame rate follows the quality level there and back', async () => {
  const play = await startPlay();
  for (const [level, rate] of [
    ['_MN', 30],
    ['_JZ', 60],
  ] as const) {
    // The level is only written to the storage, so it takes a reload to bring it into force.
    setLocalStorage('modelLevel', level);
    await play.reload();
    expect(application.frameRate).toBe(rate);
  }
});
