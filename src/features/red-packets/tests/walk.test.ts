/*
 * Plays red packets through the running game, with a test server and a second player, Bob. `open`
 * prepares both players and the chat; the tests then send packets, tap cards and compare the
 * screen with the bag, the dots and the list. The server's `faults` refuse a request or cut off
 * its answer, to show that a share is paid once and that a sent packet isn't offered again.
 */
import { expect, test } from 'vitest';
import { game } from '#engine/game';
import type { ChatView } from '#features/chat/screen/chat-view';
import { ChatRedPacketItem } from '#features/red-packets/chat-red-packet-item';
import { PacketStatus } from '#features/red-packets/packet-status';
import { RedPacketDetails } from '#features/red-packets/red-packet-details';
import { RedPacketItem2 } from '#features/red-packets/red-packet-item-2';
import { Friend } from '#server/testing/friend';
import { playerData } from '#state/player-data';
import { RedPointType } from '#state/public-def/red-points';
import { sysData } from '#state/sys-data';
import { expectAgreement } from '#tests/play/agreement';
import { startPlay } from '#tests/play/bench';
import { ChatEnterItem } from '#ui/home/info/chat-bar';
import { viewManage } from '#ui/views/view-manage';

const { redpacket } = RedPointType;

/** Two grown players, one of them in the chat. */
async function open() {
  const play = await startPlay();
  play.player.info.level = 30;
  await play.reload();
  const bob = new Friend(play, 'bob');
  bob.player.info.level = 30;
  // The answer to any request brings what he has earned.
  const earned = () => bob.ask('area.areaHandler.redpacketList', {}).list ?? [];
  // Asked once here, so that Bob has his packets before the chat opens.
  earned();
  await play.tap(game.scene.getComponentInChildren(ChatEnterItem)!.chatRow, 0.5);
  await play.tap('chatView/世界', 0.5);
  const view = viewManage.getViewByName('ChatView') as ChatView;
  const own = () => earned().filter(({ playerId }) => playerId === bob.player.id);
  const details = () => game.scene.getComponentInChildren(RedPacketDetails);
  return { play, view, bob, own, details };
}

/**
 * Looked up again at each use, because the chat adds cards; those that are not shown are passed
 * over.
 */
const lastCard = (view: ChatView) =>
  view.scrollViewChat.node
    .getComponentsInChildren(ChatRedPacketItem)
    .filter(({ node }) => node.activeInScene)
    .at(-1)!;

test('a share is paid once, however often the packet is tapped', async () => {
  const { play, view, bob, own, details } = await open();
  const [packet] = own();
  const { rewardItem, amount } = sysData.sysRed.findById(packet!.cfgId)!;
  // With a single share the taker gets the packet's whole `amount`, which the sums below rely on.
  bob.ask('area.areaHandler.redpacketSend', { id: packet!.id!, total: 1 });
  await play.run(0.5);
  const before = playerData.bag.getAmount(rewardItem);
  const [taken, late] = lastCard(view).redPacketStatusList;
  expect([taken!.active, late!.active]).toEqual([false, false]);

  // A refusal that `openPacket` has no case for brings its general tip.
  play.server.faults.plan('area.areaHandler.redpacketGet', { refuse: 500 });
  await play.tap(lastCard(view).node, 0.5);
  expect(play.find('红包没有打开，请稍后再试')).toBeDefined();

  // The server has paid, but nobody has heard of it.
  play.server.faults.plan('area.areaHandler.redpacketGet', 'cut');
  await play.tap(lastCard(view).node, 3);
  // A lost answer is neither success nor refusal, so `openPacket` shows nothing.
  expect(details()).toBeNull();
  await play.until(() => playerData.bag.getAmount(rewardItem) === before + amount, 'the bag is right again');
  // The one share is gone by now, yet the window finds the player among the takers and shows what
  // he got.
  await play.tap(lastCard(view).node, 1);
  expect(details()?.prize.count.text).toBe(`x${amount}`);
  expect(lastCard(view).redPacketStatusList[0]!.active).toBe(true);
  await play.tap('redPacket_details/确定', 0.5);
  // The share was shown again, but not added again.
  expect([details(), playerData.bag.getAmount(rewardItem)]).toEqual([null, before + amount]);

  const next = own().find(({ status }) => status === PacketStatus.toSend)!;
  const prize = sysData.sysRed.findById(next.cfgId)!;
  const had = playerData.bag.getAmount(prize.rewardItem);
  bob.ask('area.areaHandler.redpacketSend', { id: next.id!, total: 1 });
  await play.run(0.5);
  await play.tap(lastCard(view).node, 1);
  expect(playerData.bag.getAmount(prize.rewardItem), 'the share is added').toBe(had + prize.amount);
  expectAgreement(play);
});

test('an own packet is sent from the list, and the neighbours come', async () => {
  const { play, view, bob } = await open();
  const waiting = playerData.redData.getRedDataByType(redpacket);
  expect(waiting).toBeGreaterThan(0);
  await play.tap(view.redPacketTitle, 0.5);
  // Packets to be sent are sorted to the front, so the first row is the player's own.
  const row = game.scene.getComponentInChildren(RedPacketItem2)!;
  expect(row.ownMark.active).toBe(true);
  const id = row.data!.id!;
  await play.tap(row.node, 0.5);
  // Lowers the number of shares from 8 to 7, as the count at the end shows.
  await play.tap('redPacket_unopened/-1', 0.2);
  await play.tap('redPacket_unopened/发红包', 1);
  // The chat shows it, from the player himself.
  expect(playerData.redData.getRedDataByType(redpacket)).toBe(waiting - 1);
  const card = lastCard(view);
  // The card is marked for its sender although he has taken nothing.
  expect(card.redPacketStatusList[0]!.active).toBe(true);
  bob.ask('area.areaHandler.redpacketGet', { id });
  await play.run(10);
  await play.tap(card.node, 1);
  const details = game.scene.getComponentInChildren(RedPacketDetails)!;
  // Bob has one share and at least one neighbour another; how many come within the ten seconds may
  // vary.
  expect(details.count.text).toMatch(/^已领取 [2-7]\/7$/);
  // The sender has no share, so the text takes the prize's place.
  expect(details.nothingText.text).toBe('大家正在领取你的红包');
});

test('a packet that was sent without an answer is not offered again', async () => {
  const { play, view } = await open();
  await play.tap(view.redPacketTitle, 0.5);
  const listed = () => game.scene.getComponentsInChildren(RedPacketItem2).map(({ data }) => data?.id);
  const [id] = listed();
  await play.tap(game.scene.getComponentInChildren(RedPacketItem2)!.node, 0.5);
  play.server.faults.plan('area.areaHandler.redpacketSend', 'cut');
  await play.tap('redPacket_unopened/发红包');
  // The send is neither confirmed nor refused, so the window closes and the list loads again.
  await play.until(() => !play.find('redPacket_unopened'), 'nobody waits for the answer any more');
  // Gives the list time to get its answer and fill the rows anew.
  await play.run(0.5);
  expect(listed()).not.toContain(id);
});
