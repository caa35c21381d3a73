/*
 * Lets two players fight and keeps enough of it to show the fight again. A fight that a player
 * asks for goes whole into his `duels`, while one that a townsman shares in the world chat is kept
 * as opponent, time and winner. Both are found by the fighter's id and `dtMill`: first among the
 * whole records, then among the shared ends, which are played again to the same result. The
 * reading route turns to the shared fights of the server when neither knows it.
 */
import type { FightRecord } from '#messages/records/fight-record';
import { type Context, type Feature, refuse, serve } from '#server/feature';
import { decided, fight, fighterOf } from '#server/fight-records';
import { sharedFight } from '#server/people/shared-fights';
import { townsfolkOf } from '#server/people/townsfolk';
import type { Player } from '#server/players';
import { Random } from '#server/random';
import { cardText } from '#state/chat-cards';
import { ChannelType, ChatBattleType, ChatMsgType } from '#state/public-def/chat';

declare module '#server/players' {
  interface Player {
    /** The last ones that he began, which can be shown to others. */
    duels: FightRecord[];
    /** Those that one of the townsfolk has shared. He shows many, so that only their end is kept. */
    townDuels?: { opponent: number; dtMill: number; winSide: number }[];
  }
}

const KEPT = 5;
const SHARED = 20;
/** Seconds. */
const SHARED_FOR = 6_220_800;

/** A fight of two townsfolk, with luck of its own. */
function shareDuel(player: Player, context: Context): string | undefined {
  // The first other one who is here is taken, so the order of the list decides and not luck.
  const opponent = townsfolkOf(context, player).find(each => each !== player && context.isHere(each));
  // Without an opponent the second side stays undefined, and nothing is shared.
  const sides = [player, opponent].map(each => each && fighterOf(each.id, context));
  if (!sides[0] || !sides[1]) return undefined;
  const record = fight([sides[0]], [sides[1]], new Random(context.now));
  const { dtMill = 0, winSide = 0 } = record;
  // The newest stands first. The twenty-first pushes out the oldest, whose card then finds nothing
  // here.
  player.townDuels = [{ opponent: opponent!.id, dtMill, winSide }, ...(player.townDuels ?? [])].slice(
    0,
    SHARED,
  );
  // In seconds, so the card lasts 6_220_800 / 86_400 = 72 days.
  const expireTime = context.now + SHARED_FOR;
  const data = { dtMill, targetId: player.id, expireTime, battleType: ChatBattleType.LEARN };
  return cardText(ChatMsgType.BATTLE, { data });
}

/** As both are today. */
function townDuel(player: Player, wanted: number, context: Context): FightRecord | undefined {
  const known = player.townDuels?.find(({ dtMill }) => dtMill === wanted);
  // Id 0 only fills the gap when no such fight is known. The check of `known` below then gives
  // undefined, whoever 0 may be.
  const sides = [player.id, known?.opponent ?? 0].map(id => fighterOf(id, context));
  return known && sides[0] && sides[1] && decided([sides[0]], [sides[1]], known.winSide, known.dtMill);
}

const duelOf = (fighter: Player, wanted: number, context: Context): FightRecord | undefined =>
  fighter.duels?.find(({ dtMill }) => dtMill === wanted) ?? townDuel(fighter, wanted, context);

/** Fights between two players for nothing but honour. */
export default {
  begin(player) {
    // Set only when missing, so that records already there stay.
    player.duels ??= [];
  },
  fights: {
    [ChatBattleType.LEARN](_player, { targetId, dtMill }, context) {
      const fighter = context.players.find(targetId);
      return fighter && duelOf(fighter, dtMill, context);
    },
  },
  gossip: [{ channel: ChannelType.WORLD, text: shareDuel }],
  services: [
    serve('area.arenaHandler.detailFight', (player, { targetId }, context) => {
      // Refusing here is what lets the `!` below rely on both sides.
      const sides = [player.id, targetId].map(id => fighterOf(id, context) ?? refuse('nobody to fight'));
      const record = fight([sides[0]!], [sides[1]!], context.random);
      // Only the one who began keeps the record, and his sixth duel drops the oldest.
      player.duels = [record, ...player.duels].slice(0, KEPT);
      return { record };
    }),
    serve('area.arenaHandler.detailFightRead', (_player, { targetId, dtMill }, context) => {
      const fighter = context.players.find(targetId) ?? refuse('nobody has fought');
      const shared = { battleType: ChatBattleType.LEARN, targetId, dtMill };
      return {
        record:
          duelOf(fighter, dtMill, context) ??
          sharedFight(context, shared) ??
          refuse('nobody remembers that fight'),
      };
    }),
  ],
} satisfies Feature;
