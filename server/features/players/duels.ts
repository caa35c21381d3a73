import type { FightRecord } from '#messages/records/fight-record';
import { type Context, type Feature, refuse, serve, type World } from '#server/feature';
import { fight, fighterOf } from '#server/fight-records';
import { townsfolkOf } from '#server/people/townsfolk';
import type { Player } from '#server/players';
import { Random } from '#server/random';
import { cardText } from '#state/chat-cards';
import { ChannelType, ChatBattleType, ChatMsgType } from '#state/public-def/chat';

declare module '#server/players' {
  interface Player {
    /** The last ones that he began, which can be shown to others. */
    duels: FightRecord[];
    /** Those that somebody has shared in the chat. */
    sharedDuels?: FightRecord[];
  }
}

const KEPT = 5;
const SHARED = 20;
/** Seconds. */
const SHARED_FOR = 6_220_800;

/** Others can still watch it when the player has fought many more. */
export function keepDuel(
  { players }: World,
  { targetId = 0, dtMill }: { targetId?: number; dtMill?: number },
): void {
  const player = players.find(targetId) ?? refuse('nobody has fought');
  const { duels = [], sharedDuels = [] } = player;
  if (sharedDuels.some(each => each.dtMill === dtMill)) return;
  const duel = duels.find(each => each.dtMill === dtMill) ?? refuse('no such fight');
  player.sharedDuels = [duel, ...sharedDuels].slice(0, SHARED);
}

/** A fight of two townsfolk, with luck of its own. */
function shareDuel(player: Player, context: Context): string | undefined {
  const opponent = townsfolkOf(context, player).find(each => each !== player && context.isHere(each));
  const sides = [player, opponent].map(each => each && fighterOf(each.id, context));
  if (!sides[0] || !sides[1]) return undefined;
  const record = fight([sides[0]], [sides[1]], new Random(context.now));
  player.sharedDuels = [record, ...(player.sharedDuels ?? [])].slice(0, SHARED);
  const expireTime = context.now + SHARED_FOR;
  const data = { dtMill: record.dtMill, targetId: player.id, expireTime, battleType: ChatBattleType.LEARN };
  return cardText(ChatMsgType.BATTLE, { data });
}

/** Fights between two players for nothing but honour. */
export default {
  begin(player) {
    player.duels ??= [];
  },
  gossip: [{ channel: ChannelType.WORLD, text: shareDuel }],
  services: [
    serve('area.arenaHandler.detailFight', (player, { targetId }, context) => {
      const sides = [player.id, targetId].map(id => fighterOf(id, context) ?? refuse('nobody to fight'));
      const record = fight([sides[0]!], [sides[1]!], context.random);
      player.duels = [record, ...player.duels].slice(0, KEPT);
      return { record };
    }),
    serve('area.arenaHandler.detailFightRead', (_player, { targetId, dtMill }, { players }) => {
      const { duels = [], sharedDuels = [] } = players.find(targetId) ?? {};
      return {
        record:
          [...duels, ...sharedDuels].find(each => each.dtMill === dtMill) ??
          refuse('nobody remembers that fight'),
      };
    }),
  ],
} satisfies Feature;
