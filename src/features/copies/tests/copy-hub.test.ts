/*
 * Plays through the hub of copies on a simulated client and server, from the home screen to the
 * rows, the overview and the screens behind them. Each test first prepares the player's data on
 * the server and then loads the client, so that the client starts from that state. Waiting is done
 * by moving the clock and then running the game for a while, which lets rows fetch and redraw.
 * Guides stay out of the way unless a test removes `GUIDES_OFF`.
 */
import { expect, onTestFinished, test } from 'vitest';
import { game } from '#engine/game';
import { DungeonEntranceItem } from '#features/copies/hub/dungeon-entrance-item';
import { DungeonItem } from '#features/copies/hub/dungeon-item';
import { openDungeonView } from '#features/copies/hub/dungeon-view';
import { guideMask } from '#features/guide/guide-mask';
import { playerData } from '#state/player-data';
import { CopyType, FbId } from '#state/public-def/copies';
import { type FunctionOpenId, Functions, GuideType } from '#state/public-def/functions';
import { hubModes } from '#state/slots/hub-modes';
import { sysData } from '#state/sys-data';
import { expectAgreement } from '#tests/play/agreement';
import { type Play, startPlay } from '#tests/play/bench';
import { unlockAll } from '#tests/play/unlock';
import { GUIDES_OFF } from '#ui/home/info/weak-guides';
import { viewManage } from '#ui/views/view-manage';

const TICKET = 7002;
const HOUR = 3600;

const rows = () => game.scene.getComponentsInChildren(DungeonItem);
const rowOf = (fid: number) => rows().find(row => row.fid === fid)!;

/**
 * Unlocks before the reload, so that the client starts with these functions open when the hub is
 * tapped.
 */
async function openHub(play: Play, ...functions: FunctionOpenId[]): Promise<void> {
  for (const id of [Functions.COPIES, ...functions]) play.unlock(id);
  await play.reload();
  await play.tap('dungeon_enter', 0.5);
}

test('the hub lists open copies first; a ticket comes for a video, and others with time', async () => {
  const play = await startPlay();
  play.player.items[TICKET] = 0;
  // The server's clock counts milliseconds, ticket times count seconds.
  const soon = play.clock.server.now() / 1000 + HOUR;
  play.player.ticketTimes = { [CopyType.CopyTypeDiamond]: Math.floor(soon) };
  await openHub(play, Functions.DIAMOND_COPY);
  // Open rows count as 1 and locked ones as 0, so an order such as 1, 1, 0 equals its sorted copy.
  // The copy matters, because `sort` changes its array in place and would compare it with itself.
  const isOpen = rows().map(({ lock }) => !lock.active);
  expect(isOpen).toEqual([...isOpen].sort((a, b) => Number(b) - Number(a)));
  const row = rowOf(FbId.petAndSkill);
  // Without a ticket the row can't be entered. Its clock may already show 00:59, as rounding and
  // opening the hub take a little off the hour.
  expect([row.goBtn.active, row.clock.label.text]).toEqual([
    false,
    expect.stringMatching(/^门票刷新:(00:59|01:00)/),
  ]);
  await play.tap(row.adsBtn, 1);
  expect([row.countLabel.text, row.goBtn.active, play.player.items[TICKET]]).toEqual(['1', true, 1]);
  // The hour brings the second ticket, beside the one from the video; the run afterwards gives the
  // row time to notice.
  play.clock.advance(HOUR * 1000);
  await play.run(15);
  expect(row.countLabel.text).toBe('2');
  expectAgreement(play);
});

test('the next ticket is on its way as soon as one has been spent', async () => {
  const play = await startPlay();
  // One cleared level brings the second within reach, and only then does the copy's screen show
  // its sweep button.
  play.player.info.copyLevel = { [CopyType.CopyTypeDiamond]: 1 };
  await openHub(play, Functions.DIAMOND_COPY);
  const { clock, countLabel, goBtn } = rowOf(FbId.petAndSkill);
  // At 3 tickets no clock runs. The sweep below spends one and starts it, and two hours later the
  // count is back at 3 and the clock gone.
  expect([countLabel.text, clock.node.active]).toEqual(['3', false]);
  await play.tap(goBtn, 1);
  await play.tap('jarCopy/扫荡上一难度', 4);
  expect([countLabel.text, clock.label.text]).toEqual(['2', expect.stringMatching(/^门票刷新:0[12]:/)]);
  play.clock.advance(2 * HOUR * 1000);
  await play.run(5);
  expect([countLabel.text, clock.node.active]).toEqual(['3', false]);
});

test('a guide leads from the home screen to the first copy, and the overview to any other', async () => {
  const play = await startPlay();
  play.unlock(Functions.COPIES);
  play.unlock(Functions.BOX_COPY);
  await play.reload();
  play.memory.delete(GUIDES_OFF);
  // The guide stands at step 1, and tapping the button that it points to must take it to step 2.
  playerData.guideData[GuideType.Guanzifuben] = 1;
  await play.tap('dungeon_enter', 1);
  await play.tap(rowOf(FbId.tao).goBtn, 1);
  expect([play.views(), playerData.guideData[GuideType.Guanzifuben]]).toEqual([
    expect.arrayContaining(['jarCopy']),
    2,
  ]);
  await play.tap('jarCopy/back', 0.5);
  await play.tap('dungeon_view/overview', 0.5);
  const cards = game.scene.getComponentsInChildren(DungeonEntranceItem);
  // Asks only that these three are among the cards, whatever others there are and in whatever
  // order.
  expect(cards.map(({ fid }) => fid)).toEqual(expect.arrayContaining([FbId.tao, FbId.tower, FbId.huanjing]));
  await play.tap(cards.find(({ fid }) => fid === FbId.tao)!, 0.5);
  expect(play.views()).toContain('jarCopy');
});

test('a guide finds its copy wherever it stands, and the overview tells of tries and leads to the trial', async () => {
  const play = await startPlay();
  unlockAll(play.player);
  await play.reload();
  // Puts the guides far past their steps, so that none but the one set back to 1 in the loop gets
  // in between.
  for (let key = 1; key < 50; key++) playerData.guideData[key] = 99;
  play.memory.delete(GUIDES_OFF);
  for (const [fid, guide] of [
    [FbId.tower, GuideType.pata],
    [FbId.reborn, GuideType.lhkj],
  ] as const) {
    playerData.guideData[guide] = 1;
    openDungeonView();
    await play.run(3);
    // The mask has to point at the button of this very row, wherever the list has put it.
    expect(guideMask()!.pTargetNode).toBe(rowOf(fid).goBtn);
    await play.tap(rowOf(fid).goBtn, 1);
    expect(playerData.guideData[guide]).toBeGreaterThan(1);
    // Closes what the guide has opened down to the bottom view, so that the next round starts from
    // the home screen.
    while (play.views().length > 1) viewManage.getTopView()!.close();
  }
  openDungeonView();
  await play.run(1);
  await play.tap('dungeon_view/overview', 0.5);
  const cardOf = (id: number) =>
    game.scene.getComponentsInChildren(DungeonEntranceItem).find(({ fid }) => fid === id)!;
  expect(cardOf(FbId.jjc).txtCount.text).toContain('0</color>/5');
  cardOf(CopyType.CopyTypeTrial).onClickBtn();
  await play.run(1);
  expect(play.text('dungeon_view')).toContain('章节奖励');
});

test('a guide leads nobody to a video', async () => {
  const play = await startPlay();
  play.player.items[TICKET] = 0;
  play.unlock(Functions.COPIES);
  play.unlock(Functions.BOX_COPY);
  await play.reload();
  const copy = sysData.sysCopy.getCopyRefById(FbId.tao)!;
  // The row belongs to shared tables and would keep the ticket for later tests. Registered before
  // the change, this undoes it even if an expectation fails.
  onTestFinished(() => void Object.assign(copy, { item: undefined, advertisementCound: undefined }));
  Object.assign(copy, { item: TICKET, advertisementCound: 3 });
  play.memory.delete(GUIDES_OFF);
  playerData.guideData[GuideType.Guanzifuben] = 1;
  await play.tap('dungeon_enter', 1);
  expect(rowOf(FbId.tao).adsBtn.active).toBe(true);
  // With no ticket the row offers a video in place of its entrance, so the guide shows nothing and
  // moves on to step 3.
  expect([viewManage.guideMask?.isGuide, playerData.guideData[GuideType.Guanzifuben]]).toEqual([false, 3]);
});

test('a mode says in its row what takes the place of tickets and levels, and who is first', async () => {
  const play = await startPlay();
  const first = { id: 7, name: '星野旅人', role_type: 20 };
  // One mode answers with plain text and news, the other with a pair of numbers and no news, so
  // both forms of `tries` are covered.
  hubModes.add({
    [FbId.petAndSkill]: {
      tries: () => '休赛期',
      reached: () => '第3章',
      news: async () => ({ text: '榜首：星野旅人', first, time: '报名阶段' }),
    },
    [FbId.tao]: { tries: () => ({ left: 0, of: 5 }) },
  });
  await openHub(play, Functions.BOX_COPY, Functions.DIAMOND_COPY);
  // `news` is asynchronous, so the row needs a moment before its texts are there.
  await play.run(1);
  const row = rowOf(FbId.petAndSkill);
  const texts = [row.countLabel, row.floorLabel, row.newsLabel, row.timeLabel].map(({ text }) => text);
  expect(texts).toEqual(['休赛期', '第3章', '榜首：星野旅人', '报名阶段']);
  // The first player's figure takes the place of the decoration; the row without news, checked
  // below, keeps its own.
  expect([row.decoration.node.active, row.firstPlayer.children.length]).toEqual([false, 1]);
  const other = rowOf(FbId.tao);
  expect([other.limitNode.active, other.countLabel.text, other.countLabel2.text]).toEqual([true, '0', '/5']);
  expect([other.decoration.node.active, other.timeNode.active]).toEqual([true, false]);
});
