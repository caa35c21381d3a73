/*
 * Plays red packets through the requests of a server running in the test's own process, with a
 * fresh server and three players for each test. Ann has earned a packet before each test starts,
 * while Bob and Carl try to open what she sends. Time passes only by advancing the server's clock,
 * which brings on the ends of packets, midnight and the doings of the townsfolk. Results are read
 * from answers, from pushed messages and from the players themselves.
 */
import { beforeEach, expect, it } from 'vitest';
import { PacketStatus } from '#features/red-packets/packet-status';
import { held } from '#server/items';
import { tables } from '#server/tables';
import { Friend } from '#server/testing/friend';
import { startServerInProcess } from '#server/testing/in-process';
import { ErrorCodes } from '#startup/error-utils';
import { dayNumber, dayStart } from '#startup/game-calendar';
import { cardOf } from '#state/chat-cards';
import { ChannelType, ChatMsgType } from '#state/public-def/chat';
import { CycleOperType } from '#state/public-def/counters';
import { RedPointType } from '#state/public-def/red-points';

const { red_packet_gone: GONE, red_packets_enough: ENOUGH, invalid_input: INVALID } = ErrorCodes;
/**
 * In seconds, whereas the clock is advanced in milliseconds.
 */
const HOUR = 3600;

let server: ReturnType<typeof startServerInProcess>;
let ann: Friend;
let bob: Friend;
let carl: Friend;

beforeEach(() => {
  server = startServerInProcess();
  [ann, bob, carl] = [new Friend(server, 'ann'), new Friend(server, 'bob'), new Friend(server, 'carl')];
  // Set before the request below, because what has been earned is checked when a request is
  // answered.
  ann.player.info.level = 10;
  // Any answer brings what has been earned.
  list(ann);
});

const list = (friend: Friend) => friend.ask('area.areaHandler.redpacketList', {}).list ?? [];
/**
 * Holds just what she can still send: her own packet leaves the list once it is sent.
 */
const own = (friend: Friend) => list(friend).filter(({ playerId }) => playerId === friend.player.id);
const send = (friend: Friend, id: number, total: number) =>
  friend.ask('area.areaHandler.redpacketSend', { id, total });
const take = (friend: Friend, id: number) => friend.ask('area.areaHandler.redpacketGet', { id });
const read = (friend: Friend, id: number) => friend.ask('area.areaHandler.redpacketRead', { id });

it('hands out all of a packet, a share to each, and tells everybody how it stands', () => {
  const [packet] = own(ann);
  const { rewardItem, amount } = tables.redPacketRewardsRef.find(({ id }) => id === packet!.cfgId)!;
  const id = packet!.id!;
  expect(packet!.status).toBe(PacketStatus.toSend);
  // Before it is sent, Bob can neither take from it nor read it, and each request has its own
  // error.
  expect([take(bob, id).errorCode, read(bob, id).errorCode]).toEqual([GONE, INVALID]);
  expect(send(ann, id, 2).errorCode).toBeUndefined();
  const said = bob
    .heard('onChat')
    .findLast(({ content }) => cardOf(content)?.type === ChatMsgType.RED_PACKET);
  const { redPacketData } = cardOf(said!.content) as { redPacketData: object };
  expect([said!.type, redPacketData]).toMatchObject([
    ChannelType.WORLD,
    { id, playerId: ann.player.id, name: ann.player.info.name },
  ]);

  // What each gains is measured as a difference, so it does not matter what they held at the
  // start.
  const before = [bob, carl].map(({ player }) => held(player, rewardItem));
  // The second answer is the one to look at, since by then both shares have been taken.
  const [, second] = [take(bob, id), take(carl, id)];
  const won = [bob, carl].map(({ player }, i) => held(player, rewardItem) - before[i]!);
  expect(Math.min(...won)).toBeGreaterThan(0);
  expect(won[0]! + won[1]!).toBe(amount);
  expect(second.info).toMatchObject({ total: 2, gets: won.map(amount => ({ amount })) });
  // Ann owns the packet, and Bob and Carl have had their shares.
  expect([ann, bob, carl].map(friend => take(friend, id).errorCode)).toEqual([GONE, GONE, GONE]);
  expect(list(bob).some(each => each.id === id)).toBe(false);
});

it('refuses what is no packet of the player, and numbers beyond the bounds', () => {
  const { id = 0 } = own(ann)[0]!;
  const most = tables.redPacketConfigRef.redpacketMAX;
  // None of these may change the packet, which is sent successfully further down. The huge number
  // has to be refused before any shares are made.
  expect([0, most + 1, 4_000_000_000].map(total => send(ann, id, total).errorCode)).toEqual([
    ...[INVALID, INVALID, INVALID],
  ]);
  // Not being the owner and naming an unknown id look the same to the sender.
  expect([send(bob, id, 2).errorCode, send(ann, 9999, 2).errorCode]).toEqual([GONE, GONE]);
  // Needs a packet worth at least as much as the greatest number of shares, as the amount is a
  // bound too.
  expect(send(ann, id, most).errorCode).toBeUndefined();
  expect(send(ann, id, most).errorCode).toBe(GONE);
});

it('ends a packet in time, and gives a player only so many shares a day', () => {
  const { id = 0 } = own(ann)[0]!;
  send(ann, id, 3);
  // Puts Bob at his limit directly, instead of having him open that many packets.
  bob.player.cycles[CycleOperType.Day0_redpacketCount] = tables.redPacketConfigRef.perDay;
  expect(take(bob, id).errorCode).toBe(ENOUGH);
  expect(list(bob).find(each => each.id === id)?.status).toBe(PacketStatus.tomorrow);
  const told = () => bob.heard('onRedPoint').findLast(({ type }) => type === RedPointType.redpacket)?.value;
  // One second beyond the end, so that the timer has run.
  server.clock.advance(tables.redPacketConfigRef.openHours * HOUR * 1000 + 1000);
  expect(take(carl, id).errorCode).toBe(GONE);
  expect(list(carl).some(each => each.id === id)).toBe(false);
  // The last number pushed to Bob must agree with a fresh list, whatever packets of townsfolk are
  // in it.
  expect(told()).toBe(list(bob).filter(({ status }) => status !== PacketStatus.tomorrow).length);
});

it('tells who has had his shares of the day at midnight that he may go on', () => {
  const now = server.clock.server.now() / 1000;
  // Goes to two seconds before midnight: if that is 5000 seconds off, the clock moves by 4998. The
  // 3 seconds further down then end one second into the new day.
  server.clock.advance((dayStart(dayNumber(now) + 1) - 2 - now) * 1000);
  const { id = 0 } = own(ann)[0]!;
  bob.player.cycles[CycleOperType.Day0_redpacketCount] = tables.redPacketConfigRef.perDay;
  send(ann, id, 3);
  const open = () => list(bob).filter(({ status }) => status !== PacketStatus.tomorrow).length;
  // Leaves out Ann's packet, which Bob can open only tomorrow.
  const before = open();
  server.clock.advance(3000);
  const told = bob.heard('onRedPoint').findLast(({ type }) => type === RedPointType.redpacket)?.value;
  expect(told).toBeGreaterThan(before);
});

it('lets the townsfolk send packets, and leave something in them', () => {
  // By then each feature has had something posted.
  server.clock.advance(600_000);
  // Ann has not sent hers, so one that Bob can open comes from the townsfolk.
  const [packet] = list(bob).filter(({ status }) => status === PacketStatus.toOpen);
  expect(packet!.gets!.length).toBeGreaterThan(0);
  // Works because visiting townsfolk stop at the last share.
  expect(take(bob, packet!.id!).errorCode).toBeUndefined();
});
