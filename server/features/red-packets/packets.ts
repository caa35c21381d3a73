/*
 * Keeps the red packets of an area from the moment they are added until their time is up. An added
 * packet waits with its owner; sending it splits its amount into shares, and taking one moves it
 * from the shares to the list of gets. One status, worked out for each player and packet, decides
 * what is listed, what the red point counts and what may be taken. Timers remove packets, and
 * players who are here are told when one is sent or ends.
 */
import { PacketStatus } from '#features/red-packets/packet-status';
import type { RedPacketRow } from '#features/red-packets/rows';
import type { RedPacketRecord } from '#messages/records/red-packet';
import { contextOf } from '#server/context';
import { refuse, type World } from '#server/feature';
import { giveAll } from '#server/items';
import { type Player, showOf } from '#server/players';
import { Random } from '#server/random';
import { shared } from '#server/shared';
import { tables } from '#server/tables';
import { timer } from '#server/timers';
import { ErrorCodes } from '#startup/error-utils';
import { HOUR } from '#startup/game-calendar';
import { cardText } from '#state/chat-cards';
import { ChatMsgType } from '#state/public-def/chat';
import { CycleOperType } from '#state/public-def/counters';
import { SkinType } from '#state/public-def/looks';
import { RedPointType } from '#state/public-def/red-points';

const ENOUGH = 3;
const { redpacketMAX, perDay, keepHours, openHours } = tables.redPacketConfigRef;
const { Day0_redpacketCount: TAKEN_TODAY } = CycleOperType;

/**
 * Unsent, it has total 0 and neither shares nor gets. Once sent, shares and gets together number
 * total, since each take moves one entry across.
 */
export interface StoredPacket {
  id: number;
  cfgId: number;
  owner: number;
  /** Server seconds: until then it can be sent, or opened. */
  invalidDt: number;
  /** 0 until it has been sent. */
  total: number;
  /** What nobody has taken yet. */
  shares: number[];
  /**
   * In the order of taking, with no player in it twice.
   */
  gets: { playerId: number; amount: number }[];
}

/**
 * So little is asked for that a Player will do, as will the bare serverId that a timer carries.
 */
interface Area {
  serverId: number;
}

/**
 * The count is the last id given and does not fall when packets end, so ids are not used again.
 * The list is replaced when a packet ends: read it anew instead of holding on to it.
 */
const packets = shared('red packets', () => ({ count: 0, list: [] as StoredPacket[] }));

/**
 * Relies on the row staying in the table for as long as a packet of its kind is stored.
 */
const rowOf = ({ cfgId }: StoredPacket): RedPacketRow =>
  tables.redPacketRewardsRef.find(({ id }) => id === cfgId)!;

export function findPacket(world: World, area: Area, id: number): StoredPacket | undefined {
  return packets(world, area).list.find(packet => packet.id === id);
}

/**
 * Does not tell the owner; callers whose player should see a new red point call tellPackets
 * afterwards.
 */
export function addPacket(world: World, owner: Player, { id: cfgId }: RedPacketRow): StoredPacket {
  const all = packets(world, owner);
  all.count++;
  const packet = { id: all.count, cfgId, owner: owner.id, invalidDt: 0, total: 0, shares: [], gets: [] };
  all.list.push(packet);
  keepFor(world, owner, packet, keepHours);
  return packet;
}

const end = timer('red packet ends', (world, { serverId, id }: Area & { id: number }) => {
  const all = packets(world, { serverId });
  const packet = findPacket(world, { serverId }, id);
  // It may have been sent since, which gives it more time.
  if (!packet || packet.invalidDt > world.now) return;
  // Removed before the area is told, so that the numbers sent no longer count it.
  all.list = all.list.filter(each => each !== packet);
  tellArea(world, { serverId });
});

/**
 * Sets a new end without cancelling an earlier timer. Suppose 24 hours to send and 2 to open: sent
 * at hour 23, the packet ends at 25, so the timer of hour 24 leaves it and the later one removes
 * it.
 */
function keepFor(world: World, { serverId }: Area, packet: StoredPacket, hours: number): void {
  packet.invalidDt = world.now + hours * HOUR;
  world.after(hours * HOUR, end, { serverId, id: packet.id });
}

function statusFor(player: Player, packet: StoredPacket): PacketStatus {
  const isOwn = packet.owner === player.id;
  // Has to come first: an unsent packet has no shares, and would count as gone to its owner too.
  if (isOwn && packet.total === 0) return PacketStatus.toSend;
  const hasTaken = packet.gets.some(({ playerId }) => playerId === player.id);
  // An owner cannot open his own packet. Unsent packets of others end here as well, having no
  // shares.
  if (isOwn || hasTaken || packet.shares.length === 0) return PacketStatus.gone;
  return (player.cycles[TAKEN_TODAY] ?? 0) < perDay ? PacketStatus.toOpen : PacketStatus.tomorrow;
}

/** What he can send or open, now or tomorrow. */
export function packetsFor(world: World, player: Player): StoredPacket[] {
  const all = packets(world, player).list.filter(({ owner, total }) => total > 0 || owner === player.id);
  return all.filter(packet => statusFor(player, packet) !== PacketStatus.gone);
}

/** Enough packets wait: townsfolk need not send another one. */
export const hasOpenPackets = (world: World, area: Area): boolean =>
  packets(world, area).list.filter(({ shares }) => shares.length > 0).length >= ENOUGH;

/**
 * The shares still to be had are left out, so that nobody learns what they are worth. Within gets,
 * playerId is the taker; outside, it is the owner.
 */
export function shownPacket({ players }: World, player: Player, packet: StoredPacket): RedPacketRecord {
  const { id, cfgId, owner: playerId, invalidDt, total } = packet;
  const gets = packet.gets.map(({ playerId, amount }) => {
    const { name, head, roleType, equipSkinSet } = players.find(playerId)!.info;
    return { playerId, name, head, broder: equipSkinSet?.[SkinType.broder], roleType, amount };
  });
  return { id, cfgId, playerId, invalidDt, total, gets, status: statusFor(player, packet) };
}

export function tellPackets(player: Player): void {
  const context = contextOf(player);
  // Packets that must wait until tomorrow are listed but not counted here, which is why the number
  // has to be told again on a new day.
  const waiting = packetsFor(context, player).filter(
    packet => statusFor(player, packet) !== PacketStatus.tomorrow,
  );
  context.push('onRedPoint', { type: RedPointType.redpacket, value: waiting.length });
}

function tellArea(world: World, { serverId }: Area): void {
  for (const player of world.players.ofArea(serverId)) if (world.isHere(player)) tellPackets(player);
}

/**
 * Each share is worth something, and some are worth more. Packets have a luck of their own, so that those of the
 * townsfolk change nothing in what players draw.
 */
function split(amount: number, total: number, seed: number): number[] {
  const random = new Random(seed);
  let left = amount;
  return Array.from({ length: total }, (_, i) => {
    const others = total - i - 1;
    // Others must be left at least 1 each. With 10 for 3, the first share is 1 plus a draw below
    // floor(2 * (10 - 2) / 3) = 5. If it is 5, the next is 1 plus a draw below floor(2 * (5 - 1) /
    // 2) = 4; if that makes 3, the last gets the remaining 2, and the sum is exactly 10.
    const share = others === 0 ? left : 1 + random.below(Math.floor((2 * (left - others)) / (others + 1)));
    left -= share;
    return share;
  });
}

/** Opens the packet to the area, and gives the card that tells of it in the chat. */
export function sendPacket(world: World, owner: Player, packet: StoredPacket, total: number): string {
  // Both checks come before the first change, so a refused packet stays as it was and can still be
  // sent.
  if (packet.owner !== owner.id || packet.total > 0)
    refuse('no packet to be sent', ErrorCodes.red_packet_gone);
  const { amount } = rowOf(packet);
  // Bounded by the amount as well, since each share needs at least 1: an amount of 5 cannot make 6
  // shares.
  if (total < 1 || total > Math.min(redpacketMAX, amount))
    refuse('too many shares', ErrorCodes.invalid_input);
  packet.total = total;
  packet.shares = split(amount, total, world.now + packet.id);
  // Must precede the reading of invalidDt below, or the card would show the time limit for
  // sending.
  keepFor(world, owner, packet, openHours);
  tellArea(world, owner);
  const { id, cfgId, owner: playerId, invalidDt } = packet;
  // One card serves all readers, so its status is fixed and not worked out for each of them.
  const redPacketData = {
    ...showOf(owner),
    id,
    cfgId,
    playerId,
    invalidDt,
    total,
    status: PacketStatus.toOpen,
  };
  return cardText(ChatMsgType.RED_PACKET, { redPacketData });
}

export function takeShare(player: Player, packet: StoredPacket | undefined): StoredPacket {
  const status = packet && packet.total > 0 ? statusFor(player, packet) : PacketStatus.gone;
  // Has an error of its own, as the packet can still be opened another day.
  if (status === PacketStatus.tomorrow) refuse('enough for today', ErrorCodes.red_packets_enough);
  if (!packet || status !== PacketStatus.toOpen) refuse('nothing to take', ErrorCodes.red_packet_gone);
  // There is a share, because toOpen rules out an empty list. Shares go from the end, so the first
  // taker gets the one that split made last.
  const amount = packet.shares.pop()!;
  packet.gets.push({ playerId: player.id, amount });
  // Taken and counted before tellPackets, so that the new number leaves this packet out.
  player.cycles[TAKEN_TODAY] = (player.cycles[TAKEN_TODAY] ?? 0) + 1;
  tellPackets(player);
  giveAll(player, [[rowOf(packet).rewardItem, amount]]);
  return packet;
}
