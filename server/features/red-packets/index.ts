/*
 * Lets players earn red packets, send them to the world chat and open those of others, with
 * townsfolk doing both as well. Earning is checked as a request is answered, and the packets
 * themselves, with their shares and time limits, are kept by the functions of packets.ts. Whoever
 * sends a packet also starts a chain of visits, in which one of the townsfolk after another takes
 * a share. Each visit plans the next, so the chain ends by itself.
 */
import type { RedPacketRow } from '#features/red-packets/rows';
import { type Context, type Feature, refuse, serve, type World } from '#server/feature';
import { sayIn } from '#server/people/chat';
import { peopleAbout } from '#server/people/townsfolk';
import type { Player } from '#server/players';
import { tables } from '#server/tables';
import { meets } from '#server/tasks';
import { timer } from '#server/timers';
import { ErrorCodes } from '#startup/error-utils';
import { ChannelType } from '#state/public-def/chat';
import {
  addPacket,
  findPacket,
  hasOpenPackets,
  packetsFor,
  sendPacket,
  shownPacket,
  takeShare,
  tellPackets,
} from './packets';

declare module '#server/players' {
  interface Player {
    /** Kinds of red packets that he has earned. */
    redPackets?: number[];
  }
}

/** Seconds between two townsfolk who open the same packet. */
const PACE = 7;

/** Of a packet that one of the townsfolk sends. */
const SHARES = 6;

/**
 * Holds ids rather than the packet, so that a visit looks it up afresh and simply stops if it has
 * ended meanwhile.
 */
interface Place {
  serverId: number;
  id: number;
}

/**
 * Takes one share a run. If nobody else opens a packet of 6 shares, guests come after 7, 14, 21,
 * 28 and 35 seconds, and the run at 42 finds 1 share left and stops.
 */
const visitors = timer('townsfolk open a red packet', (world, { serverId, id }: Place) => {
  const packet = findPacket(world, { serverId }, id);
  // They leave the last share to somebody else.
  if (!packet || packet.shares.length < 2) return;
  // The owner and those who have had a share are passed over, because takeShare would refuse them.
  const guest = peopleAbout(world, { serverId }).find(
    ({ id }) => id !== packet.owner && packet.gets.every(({ playerId }) => playerId !== id),
  );
  if (!guest) return;
  takeShare(guest, packet);
  world.after(PACE, visitors, { serverId, id });
});

const invite = (world: World, { serverId }: Player, id: number) =>
  world.after(PACE, visitors, { serverId, id });

/**
 * A kind is earned once: its id stays in redPackets even after the packet has ended.
 */
const isEarned = (player: Player, { id, eventConfig }: RedPacketRow) =>
  !player.redPackets?.includes(id) && meets(player, eventConfig);

function earn(player: Player, context: Context): void {
  const earned = tables.redPacketRewardsRef.filter(row => isEarned(player, row));
  if (earned.length === 0) return;
  player.redPackets = [...(player.redPackets ?? []), ...earned.map(({ id }) => id)];
  for (const row of earned) addPacket(context, player, row);
  tellPackets(player);
}

/** A packet of one of the townsfolk, who have all kinds of reasons. */
function gift(speaker: Player, context: Context): string | undefined {
  const { redPacketRewardsRef: rows } = tables;
  const reasons = rows.filter(({ eventConfig }) => meets(speaker, eventConfig));
  // The choice moves on every PACE seconds: at 700 with 3 reasons it is 100 % 3, so row 1. Without
  // reasons the index is NaN and the row undefined.
  const row = reasons[Math.floor(context.now / PACE) % reasons.length];
  // Comes before addPacket, which would otherwise leave an unsent packet behind.
  if (!row || hasOpenPackets(context, speaker)) return undefined;
  const packet = addPacket(context, speaker, row);
  invite(context, speaker, packet.id);
  return sendPacket(context, speaker, packet, SHARES);
}

/** Rewards that players hand out to each other in the chat. */
export default {
  entered: tellPackets,
  // He may take shares again.
  newDay: tellPackets,
  answered: (player, context) => earn(player, context),
  gossip: [{ channel: ChannelType.WORLD, text: gift }],
  commands: {
    redpacketTestAdd(player, { cfgId }, context) {
      const row = tables.redPacketRewardsRef.find(({ id }) => id === cfgId) ?? refuse('no such red packet');
      addPacket(context, player, row);
      tellPackets(player);
    },
  },
  services: [
    serve('area.areaHandler.redpacketList', (player, _, context) => ({
      list: packetsFor(context, player).map(packet => shownPacket(context, player, packet)),
    })),
    serve('area.areaHandler.redpacketRead', (player, { id }, context) => {
      const packet = findPacket(context, player, id);
      // Until it is sent, a packet exists for its owner alone.
      if (!packet || (packet.total === 0 && packet.owner !== player.id))
        refuse('no such packet', ErrorCodes.invalid_input);
      return { info: shownPacket(context, player, packet) };
    }),
    serve('area.areaHandler.redpacketSend', (player, { id, total }, context) => {
      const packet = findPacket(context, player, id) ?? refuse('no such packet', ErrorCodes.red_packet_gone);
      // The card names its owner itself, so that he, too, hears of it.
      sayIn(context, ChannelType.WORLD, player, sendPacket(context, player, packet, total));
      invite(context, player, packet.id);
      return {};
    }),
    serve('area.areaHandler.redpacketGet', (player, { id }, context) => {
      // May be undefined: takeShare refuses that itself.
      const packet = findPacket(context, player, id);
      return { info: shownPacket(context, player, takeShare(player, packet)) };
    }),
  ],
} satisfies Feature;
