import type { FightRecord } from '#messages/records/fight-record';
import type { CardData } from '#state/chat-cards';
import type { ChatMsgType } from '#state/public-def/chat';
import { type Context, refuse, type World } from '../feature';
import type { Player } from '../players';
import { everywhere, shared } from '../shared';

type Shared = CardData<typeof ChatMsgType.BATTLE>;

/** A fight that somebody has shown to others, by the kind and the keys on its card. */
interface SharedFight {
  battleType: number;
  targetId: number;
  dtMill: number;
  record: FightRecord;
  /** Who has shared it, and until when it can be seen. */
  by: number;
  until: number;
}

/** Seconds. */
const SHOWN_FOR = 6_220_800;
/** Of each player. */
const MOST = 20;

const sharedFights = shared('shared fights', () => ({ list: [] as SharedFight[] }));

const isSame = (fight: SharedFight, { battleType = 0, targetId = 0, dtMill = 0 }: Shared): boolean =>
  fight.battleType === battleType && fight.targetId === targetId && fight.dtMill === dtMill;

/** A player posts the card of a fight, which others can watch from now on. Kinds that no feature lends are left alone. */
export function shareFight(player: Player, card: Shared, context: Context): void {
  const { battleType = 0, targetId = 0, dtMill = 0 } = card;
  const lend = context.features.flatMap(({ fights }) => fights?.[battleType] ?? [])[0];
  if (!lend) return;
  const state = sharedFights(context, everywhere);
  const valid = state.list.filter(({ until }) => until > context.now);
  if (valid.some(fight => isSame(fight, card))) return;
  const record = lend(player, { targetId, dtMill }, context) ?? refuse('no such fight');
  const own = valid.filter(({ by }) => by === player.id);
  const tooOld = own.slice(0, Math.max(0, own.length + 1 - MOST));
  const until = context.now + SHOWN_FOR;
  state.list = valid.filter(fight => !tooOld.includes(fight));
  state.list.push({ battleType, targetId, dtMill, record, by: player.id, until });
}

/** A fight that the player remembers himself, or that somebody has shown. */
export function fightToWatch(
  world: World,
  player: Player,
  own: readonly FightRecord[] | undefined,
  card: Shared,
): FightRecord {
  const isOwn = card.targetId === player.id;
  const kept = isOwn ? own?.find(({ dtMill }) => dtMill === card.dtMill) : undefined;
  return kept ?? sharedFight(world, card) ?? refuse('nobody remembers that fight');
}

export function sharedFight(world: World, card: Shared): FightRecord | undefined {
  return sharedFights(world, everywhere).list.find(fight => fight.until > world.now && isSame(fight, card))
    ?.record;
}
