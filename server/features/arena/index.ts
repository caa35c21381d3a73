/*
 * Lets players attack others on a weekly ladder and keeps, for each of them, whom he was offered,
 * his latest fights, the attacks he has not looked at and the tickets that boxes gave him. The
 * enemy list has to be asked for before a fight, since `challenge` accepts only somebody from the
 * last offer. `settle` decides every fight, whether a player begins it or `beAttacked` lets a
 * resident do so: it reads the points, fights, moves the points and files the reports. The points
 * themselves are kept in `./ladder`.
 */
import type { Values } from '#messages/fields';
import type { ArenaReport, FightScores } from '#messages/records/arena';
import type { FightRecord } from '#messages/records/fight-record';
import type { ItemChange } from '#messages/records/item-change';
import type { RankEntry } from '#messages/records/player-show';
import { contextOf } from '#server/context';
import { type Context, type Feature, refuse, serve } from '#server/feature';
import { fight, fighterOf } from '#server/fight-records';
import { giveAll, held, pay } from '#server/items';
import { isOpenTo } from '#server/open-functions';
import { meanwhile } from '#server/people/meanwhile';
import { rankIn } from '#server/people/rankings';
import { sharedFight } from '#server/people/shared-fights';
import { isTownsman } from '#server/people/townsfolk';
import { type Player, showOf } from '#server/players';
import { cardBonus } from '#server/privilege-cards';
import type { Random } from '#server/random';
import { dayNumber } from '#startup/game-calendar';
import { ChatBattleType } from '#state/public-def/chat';
import { Functions } from '#state/public-def/functions';
import { ItemIdStatic, ItemType } from '#state/public-def/items';
import { PRIVILEGE_CARD_ID, PRIVILEGE_EFFECT } from '#state/public-def/recharge';
import { RedPointType } from '#state/public-def/red-points';
import { TaskConditionType } from '#state/public-def/tasks';
import { changePoints, entriesOf, opponentsOf, placesFor, rows, takePart, takesPart } from './ladder';
import { lendLook } from './lent-looks';

const { ItemIdArena } = ItemIdStatic;

/** Fights that are kept of each player. */
const KEPT = 20;

interface Arena {
  /** Who was offered last, in that order. */
  offered: number[];
  /** The last one first, with the records by which they can be seen again. */
  fights: { report: Omit<ArenaReport, 'showInfo'> & { other: number }; record: FightRecord }[];
  /** Attacks since the player has looked. */
  attacks: number;
  /** Tickets that boxes have given on that day. */
  tickets: { day: number; count: number };
  /** When others came last; see `meanwhile`. */
  looks?: Record<string, number>;
}

declare module '#server/players' {
  interface Player {
    arena: Arena;
  }
}

// Tickets

const ticketsADay = (player: Player): number =>
  rows.arenaData.everydayNum + cardBonus(player, PRIVILEGE_CARD_ID.LIFE_CARD, PRIVILEGE_EFFECT.TIAOZHAN_MAX);

/** So many in boxes, of which he gets as many as the day still brings and as he can hold. */
function findTickets(player: Player, found: number): number {
  if (!isOpenTo(player, Functions.ARENA)) return 0;
  const day = dayNumber(contextOf(player).now);
  const { arena } = player;
  // The count starts over with the first find of a new day; no timer is needed.
  if (arena.tickets.day !== day) arena.tickets = { day, count: 0 };
  // The stricter of two limits holds. With 5 a day, 3 found and 4 held, there is room for 5 - 4 =
  // 1. Holding more than 5 makes it negative, which the next line turns into 0.
  const room = ticketsADay(player) - Math.max(arena.tickets.count, held(player, ItemIdArena));
  const count = Math.max(0, Math.min(found, room));
  // Only what he really gets is counted, not what was found beyond the limit. The caller learns
  // the number from the result.
  arena.tickets.count += count;
  return count;
}

// Fights

interface Settled {
  record: FightRecord;
  hasWon: boolean;
  scores: Values<typeof FightScores>;
}

/** Decides a fight, moves the points and tells both. The loser loses half of what the winner wins. */
function settle(player: Player, enemy: Player, luck: Random, at: number): Settled {
  const context = contextOf(player);
  // Read once, before `changePoints`, so that both sides are judged by their points from before
  // the fight.
  const places = placesFor(player, context);
  const pointsOf = ({ id }: Player) => places.find(place => place.id === id)?.value ?? 0;
  // The attacker has to come first: `winSide` is 0 for him and 1 for the one attacked, and the
  // arrays below use the same order.
  const sides = [player, enemy].map(({ id }) => fighterOf(id, context)!);
  const record = fight([sides[0]!], [sides[1]!], luck);
  const hasWon = record.winSide === 0;
  const points = [pointsOf(player), pointsOf(enemy)] as const;
  // What a win brings depends on how far apart the two are, no matter who is ahead.
  const won = rows.getAreanWinScore(Math.abs(points[0] - points[1]));
  // The -1 only marks the loser. If the winner gets 21, the loser loses 10; with just 5 points he
  // loses 4, as 1 has to remain.
  const changes = (hasWon ? [won, -1] : [-1, won]).map((change, i) =>
    change >= 0 ? change : -Math.min(Math.floor(won / 2), points[i]! - 1),
  );
  for (const [i, side] of [player, enemy].entries()) {
    changePoints(side.id, points[i]!, changes[i]!, context);
  }
  for (const [i, side] of [player, enemy].entries()) {
    // Of residents nobody asks what they have fought.
    if (isTownsman(side)) continue;
    // `targetId` is the attacker in both reports, so the same pair of `targetId` and `dtMill`
    // finds the fight with either player. `other` is the opponent from the owner's point of view.
    const report = {
      targetId: player.id,
      dtMill: record.dtMill,
      time: at,
      other: [enemy, player][i]!.id,
      isAttack: 1 - i,
      isWin: Number(record.winSide === i),
      scoreAdd: changes[i]!,
    };
    // The newest comes first, and the oldest falls off the end once there are more than `KEPT`.
    side.arena.fights = [{ report, record }, ...side.arena.fights].slice(0, KEPT);
  }
  // `enemy` is the one attacked, also when a resident attacks, so he is the one to be told.
  // Residents have no count to raise.
  if (!isTownsman(enemy)) {
    enemy.arena.attacks++;
    contextOf(enemy).push('onRedPoint', { type: RedPointType.arenaBeFight, value: enemy.arena.attacks });
  }
  const [selfAdd, enemyAdd] = changes as [number, number];
  // The loss has been limited above, so these sums never show the loser below 1 if he had at least
  // 1 before.
  const scores = { selfScore: points[0] + selfAdd, selfAdd, enemyScore: points[1] + enemyAdd, enemyAdd };
  return { record, hasWon, scores };
}

function challenge(player: Player, place: number, enemyId: number, context: Context) {
  // Place and id both have to fit the last offer, so a request made from an older list is refused.
  // An id of 0 is refused at once.
  if (!enemyId || player.arena.offered[place] !== enemyId) refuse('nobody whom the player was offered');
  const enemy = context.players.find(enemyId) ?? refuse('nobody to fight');
  // Taken only when the enemy has been found, so a refusal above costs no ticket.
  const consumeItems = pay(player, [ItemIdArena, 1]);
  // An offer is good for one fight. The next one needs a new enemy list.
  player.arena.offered = [];
  const { record, hasWon, scores } = settle(player, enemy, context.random, context.now);
  context.count(TaskConditionType.alone_arenaFight);
  const rewards: ItemChange[] = hasWon ? giveAll(player, rows.arenaData.challengeAward) : [];
  return { record, consumeItems, rewards, ...scores };
}

/** So often residents attack a player who takes part, on a day. */
const ATTACKS = 2;

function beAttacked(player: Player, context: Context): void {
  if (!takesPart(player, context)) {
    // Of the time before he does, nothing is made up for.
    delete player.arena.looks;
    return;
  }
  // Each attack brings its own time and luck. `at` goes into the report, so the player sees when
  // it happened and not when he came back.
  meanwhile(context, player.arena, `arena ${player.id}`, ATTACKS, (at, luck) => {
    // Looked up anew for each attack, as the one before may have moved the points and with them
    // his neighbours.
    const places = placesFor(player, context);
    const own = rankIn(places, player) - 1;
    // Up to ten places above and ten below him. From index 3 the slice runs from 0 to 13, and he
    // himself is taken out.
    const near = places.slice(Math.max(0, own - 10), own + 11).filter(({ id }) => id !== player.id);
    const attacker = context.players.find(luck.pick(near)?.id ?? 0);
    // The neighbour picked may be a real player, who is never made to attack. That attack is
    // dropped, so `ATTACKS` is the most that can happen, not a promise.
    if (attacker && isTownsman(attacker)) settle(attacker, player, luck, at);
  });
}

/**
 * Finds only what is still among the player's last fights. `arenaGetRecordRead` tries this first
 * and then the fights shared in the chat.
 */
const keptFight = ({ arena }: Player, { targetId, dtMill }: { targetId: number; dtMill: number }) =>
  arena.fights.find(({ report }) => report.targetId === targetId && report.dtMill === dtMill)?.record;

/**
 * Somebody who can no longer be found is shown as an empty entry, so one missing player does not
 * spoil a whole list.
 */
function shown(id: number, context: Context): RankEntry {
  const other = context.players.find(id);
  return other ? { ...showOf(other), fightScore: String(contextOf(other).totals().fightScore) } : {};
}

/** A ladder that begins anew each week. Fights are decided here, when they begin. */
export default {
  needs: Functions.ARENA,
  // The chat shows fights to everybody.
  otherNeeds: { 'area.arenaHandler.arenaGetRecordRead': null },
  begin(player) {
    // Only set where it is missing, so what a player already has stays.
    player.arena ??= { offered: [], fights: [], attacks: 0, tickets: { day: 0, count: 0 } };
  },
  // Attacks may have come while he was away, so the count is sent again when he enters.
  entered(player, { push }) {
    push('onRedPoint', { type: RedPointType.arenaBeFight, value: player.arena.attacks });
  },
  asked: beAttacked,
  finds: { [ItemIdArena]: findTickets },
  keeps: { [ItemType.ItemTypeSkinTime]: lendLook },
  fights: { [ChatBattleType.ARENA]: keptFight },
  services: [
    serve('area.arenaHandler.arenaToplist', (player, { startPos, endPos }, context) => {
      // Joining comes first, so that the ladder read next already includes him. Looking at it is
      // what makes a player take part.
      takePart(player, context);
      const places = placesFor(player, context);
      const { list, own } = entriesOf(places, player, startPos, endPos, context);
      return { toplist: list, selfInfo: own, redpoint: player.arena.attacks };
    }),
    serve('area.arenaHandler.arenaEnemyList', (player, _, context) => {
      takePart(player, context);
      const offered = opponentsOf(player, context);
      // The order is kept because `enemyPos` is an index into it; it has to be the order of the
      // list sent back.
      player.arena.offered = offered.map(({ id }) => id);
      const places = placesFor(player, context);
      // Ranks count from 1. Somebody not on the ladder gets 0, as `findIndex` gives -1.
      const placeOf = (id: number) => places.findIndex(place => place.id === id) + 1;
      const entries = offered.map(({ id, value }) => ({
        rank: placeOf(id),
        score: value,
        showInfo: shown(id, context),
      }));
      // The range from 1 to 0 is empty: only the player's own entry is wanted here.
      return { list: entries, selfInfo: entriesOf(places, player, 1, 0, context).own };
    }),
    serve('area.arenaHandler.arenaFight', (player, { enemyPos, enemyId }, context) =>
      challenge(player, enemyPos, enemyId, context),
    ),
    // All has been settled by then.
    serve('area.arenaHandler.arenaFightEnd', () => ({})),
    serve('area.arenaHandler.arenaGetRecords', (player, _, context) => {
      // Looking at the records is what counts as having seen the attacks, so the red point is
      // cleared with them.
      player.arena.attacks = 0;
      context.push('onRedPoint', { type: RedPointType.arenaBeFight, value: 0 });
      // `other` stays on the server; the answer carries the look of that player instead, made anew
      // at each request.
      const list = player.arena.fights.map(({ report: { other, ...report } }) => ({
        ...report,
        showInfo: shown(other, context),
      }));
      return { list };
    }),
    serve('area.arenaHandler.arenaGetRecordRead', (player, keys, context) => ({
      record:
        keptFight(player, keys) ??
        sharedFight(context, { ...keys, battleType: ChatBattleType.ARENA }) ??
        refuse('nobody remembers that fight'),
    })),
  ],
} satisfies Feature;
