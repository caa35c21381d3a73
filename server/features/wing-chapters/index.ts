/*
 * Serves the chapter maps: a request names a place on a map, the rules decide what its event comes
 * to, and the player's record is changed to match. Events other than `find` go through `settle`,
 * which works out an Outcome without storing it; the caller then takes the price, keeps a chosen
 * buff, gives the award and finishes the event, in that order. A pet search takes two requests,
 * one to send the pets and one to fetch the find. Buffs kept in the chapter's state are put on the
 * hero in its later fights. Exploration points refill on a timer kept with the player.
 */
import { BuffTarget } from '#battle/buffs/skill-buff-row';
import {
  EXPLORATION,
  type FightEventRow,
  MONSTER_BANE,
  type WingEventRow,
  WingLevelEeventType,
  type WingLevelRow,
} from '#features/wing-chapters/rows';
import { isFight } from '#features/wing-chapters/sys-wing-level';
import type { FighterRecord, FightRecord } from '#messages/records/fight-record';
import type { ItemChange } from '#messages/records/item-change';
import { serverDay } from '#server/areas';
import { type Context, type Feature, refuse, serve } from '#server/feature';
import { beats, decided, fighterOf, monsterFighter, powerOf, withBuffs } from '#server/fight-records';
import { type Cost, giveAll, held, pay } from '#server/items';
import type { Player } from '#server/players';
import { tables } from '#server/tables';
import { AttrType } from '#state/public-def/attributes';
import { Functions } from '#state/public-def/functions';
import { ItemIdStatic } from '#state/public-def/items';
import { WHOLE } from '#state/utils/number-texts';
import {
  awardOf,
  choose,
  detailOf,
  type EventPlace,
  type Exploration,
  endWeek,
  enter,
  entryOf,
  explorationOf,
  finish,
  isExplored,
  nextEvent,
  rows,
  searchedEvent,
} from './chapters';

declare module '#server/players' {
  interface Player {
    /** When the next exploration point comes, in server seconds; 0 while all are there. */
    nextExplorePoint?: number;
  }
}

const { ItemWingChapterExplore: POINT } = ItemIdStatic;
const { answer, buff, dialogue, find, monsterWeek, shop } = WingLevelEeventType;
const { exploreNum, jump, monsterItems, restoreTime } = rows.LevelConfigRef;

/** What the client acts on. */
const Refused = { noPoints: 794, petsAreAway: 799 } as const;

// Exploration points

/** What has come since the player was asked last; somebody new gets all. */
function pointsDue(player: Player, now: number): number {
  // More points than the limit give no negative room, just none.
  const room = Math.max(0, exploreNum - held(player, POINT));
  const next = player.nextExplorePoint;
  // A missing time marks somebody who was never asked, which differs from 0, a timer at rest.
  // Storing 0 here keeps the full gift from coming twice.
  if (next === undefined) {
    player.nextExplorePoint = 0;
    return room;
  }
  if (room === 0 || next === 0 || next > now) return 0;
  // The time stored is that of the first point due, hence the 1. With 1200 seconds a point and
  // that time 1201 seconds ago, 1 + floor(1201 / 1200) makes 2 points.
  const count = Math.min(room, 1 + Math.floor((now - next) / restoreTime));
  // The timer moves on by whole points, so part of a wait is not lost: in the same example it ends
  // up 1199 seconds ahead. Once the room is filled it rests at 0. As this already counts the
  // points as given, the caller must hand out what is returned.
  player.nextExplorePoint = count < room ? next + count * restoreTime : 0;
  return count;
}

// Events

function optionOf(text: string): { use?: unknown; win?: unknown; idx?: unknown; select?: unknown } {
  try {
    // No text at all reads as an empty option, for events that need no choice.
    const option: unknown = JSON.parse(text || '{}');
    if (typeof option === 'object' && option !== null) return option;
  } catch {}
  // Reached for broken JSON as well as for JSON that is no object, such as 5 or null.
  return refuse('no option');
}

/** What the event has come to. */
interface Outcome {
  awardId: number;
  costs?: Cost[];
  /** For the log. */
  told?: object;
  /** What was chosen, from 1. */
  idx?: number;
  /**
   * Present when a fight was really fought. A monster that is crushed or banished leaves none, and
   * the caller takes that as a win.
   */
  record?: FightRecord;
  buffId?: number;
}

/**
 * Checks the client's option against the event's own data and says what follows. It changes
 * neither the player nor the state, so a refusal or a lost fight leaves nothing to undo.
 */
function settle(
  player: Player,
  state: Exploration,
  event: WingEventRow,
  text: string,
  context: Context,
): Outcome {
  const option = optionOf(text);
  const awardId = event.award?.[0]?.[0] ?? 0;
  if (isFight(event)) return { awardId, ...struggle(player, state, event, option.use, context) };
  const choices = event.effect?.[0] ?? [];
  if (event.type === answer) {
    if (option.win !== 1 && option.win !== 2) refuse('no verdict');
    // A right answer (1) earns the first entry of the effect, a wrong one (2) the event's ordinary
    // award.
    return { awardId: option.win === 1 ? choices[0]! : awardId };
  }
  if (event.type === buff) {
    // Anything that is no number becomes NaN, finds no entry and is refused. The client counts
    // from 0 here but is answered from 1: idx 2 takes the third buff and is reported as 3.
    const buffId = choices[Number(option.idx)] ?? refuse('no such buff');
    return { awardId, buffId, idx: Number(option.idx) + 1, told: { buffId } };
  }
  if (event.type === dialogue) {
    const idx = Number(option.idx);
    if (!Number.isInteger(idx) || idx < 0 || !rows.getTextConf(event.textGroup ?? 0, idx)[0])
      refuse('no such text');
    return { awardId, told: { idx } };
  }
  return { awardId };
}

/**
 * Tries the cheapest way out first: a crushed monster costs no item, the bane costs one and needs
 * no fight, and what remains is fought. The item is checked before all of this, so a wrong or
 * missing one is refused even where it would not be used.
 */
function struggle(
  player: Player,
  state: Exploration,
  event: FightEventRow,
  use: unknown,
  context: Context,
): Partial<Outcome> {
  const [item] = Array.isArray(use) ? (use as unknown[]) : [];
  if (item !== undefined && !monsterItems.includes(item as number)) refuse('no item against monsters');
  const costs: Cost[] = item === undefined ? [] : [[item as number, 1]];
  if (costs.some(([itemId]) => held(player, itemId) < 1)) refuse('the item is missing');
  // Each entry of `jump` pairs an event with the server day from which it is won without a fight.
  const isCrushed = jump.some(([id, day]) => id === event.id && serverDay(player, context) >= day);
  if (isCrushed) return {};
  if (item === MONSTER_BANE) return { costs };
  const hero = fighterOf(player.id, context)!;
  const side = event.effect.flatMap(([id, level, count]) => {
    // The monster of the week takes its level from the chapter's state, the others from their row.
    const own = event.type === monsterWeek ? rows.getBossLevel(event.id, state.bossLevel) : level;
    // Each entry of the effect stands for `count` equal monsters, all raised by the share of the
    // chosen difficulty; without a row for it the share is 0.
    const monster = monsterFighter(id, own)!;
    return Array.from({ length: count }, () => raised(monster, rows.getHardConf(state.model)?.[2] ?? 0));
  });
  // What the item gives: an advantage to the hero, or a weakness to his enemies.
  const [aid] = tables.itemRef.find(({ id }) => id === item)?.effect ?? [];
  const aids = (tables.skillbuffRef ?? []).filter(({ key }) => key === aid);
  const aidFor = (whom: number) => aids.filter(({ target }) => target === whom).map(({ key }) => [key]);
  // Buffs go on before the powers are compared, and the same fighters go into the record, so the
  // fight that is shown matches the one that was decided.
  const left = withBuffs(hero, ...state.buffs.map(id => [id]), ...aidFor(BuffTarget.self));
  const right = side.map(monster => withBuffs(monster, ...aidFor(BuffTarget.struck)));
  // They come wave by wave, and who can stand the strongest has little to fear from the others.
  const { random } = context;
  const isWon = beats(powerOf(left), Math.max(...right.map(powerOf)), random);
  // The sides are numbered 0 for the hero and 1 for the monsters. The caller relies on this when
  // it tests `winSide` for a loss.
  return { costs, record: decided([left], right, isWon ? 0 : 1, random.below(2 ** 32)) };
}

const { atk, def, fin_atk, fin_def, fin_hp, fin_spd, hp, spd } = AttrType;
const strength = [atk, def, hp, spd, fin_atk, fin_def, fin_hp, fin_spd];

/**
 * Raises the listed attributes by a share of WHOLE, rounded down: with half of WHOLE, 101 becomes
 * 151. It works on copies because one monster record is used for several fighters.
 */
function raised(fighter: FighterRecord, share: number): FighterRecord {
  const attrs = { ...fighter.attrs };
  // Attributes that are missing or 0 are passed over, so none turns into NaN.
  for (const id of strength) if (attrs[id]) attrs[id] = Math.floor(attrs[id] * (1 + share / WHOLE));
  return { ...fighter, attrs };
}

const reward = (player: Player, row: WingLevelRow, awardId: number): ItemChange[] =>
  giveAll(player, awardOf(row, awardId));

/** An exploration has its price. */
function needPoint(player: Player, { type }: WingLevelRow): void {
  if (type === EXPLORATION && held(player, POINT) < 1) refuse('no exploration points', Refused.noPoints);
}

/**
 * Takes the point and any items in one payment and returns the changes for the reply. Chapters
 * that are no exploration pay for the items alone.
 */
function payPoint(
  player: Player,
  { type }: WingLevelRow,
  now: number,
  costs: readonly Cost[] = [],
): ItemChange[] {
  const isFree = type !== EXPLORATION;
  const changes = pay(player, ...(isFree ? [] : [[POINT, 1] as const]), ...costs);
  // A timer that already runs is left alone; otherwise each further payment would push the next
  // point back.
  if (!isFree) player.nextExplorePoint ||= now + restoreTime;
  return changes;
}

/** Pets that the player has, and that are not away for any chapter. */
function petsFrom(player: Player, select: unknown, most: number): number[] {
  // Searches of all chapters count, since a pet can be in one place at a time.
  const away = Object.values(player.wingChapters ?? {}).flatMap(({ searches }) =>
    searches.flatMap(({ pets }) => pets),
  );
  const isHere = (id: unknown) =>
    tables.companionStarRef.some(pet => pet.id === id) &&
    held(player, id as number) > 0 &&
    !away.includes(id as number);
  if (!Array.isArray(select) || select.length === 0 || select.length > most)
    refuse('too few or too many pets');
  // A pet named twice shrinks the set and is refused, or one pet could fill two places.
  if (new Set(select).size < select.length || !select.every(isHere)) refuse('no pets to be sent');
  return select as number[];
}

/** The shop of an event that the player has found. */
function shopAt(player: Player, { eId, id, idx, node }: EventPlace, now: number) {
  const { row, state } = enter(player, id, now);
  const event = rows.getEeventConf(eId);
  // The client names both the event and its place, so the two are checked against the map.
  const isThere = rows.getNodeInfoByMapAndNodeId(row.mapId, node)?.events[idx] === eId;
  // `done` counts the events finished on a node, so the one at idx 0 has been found from a count
  // of 1 on.
  if (!isThere || event?.type !== shop || (state.done[node] ?? 0) <= idx) refuse('no shop there');
  // The purchases are kept by node. The entry is made here so that the buyer can write into the
  // very object that is returned.
  state.bought[node] ??= {};
  return { goods: rows.getShopConf(event!.effect?.[0]?.[0] ?? 0), bought: state.bought[node] };
}

/** Maps on whose nodes things happen, and the points that some of them cost. */
export default {
  begin: (player, { now }) => endWeek(player, now),
  newDay: (player, { now }) => endWeek(player, now),
  needs: Functions.WING_CHAPTERS,
  services: [
    serve('connector.wingChapterHandler.onChapterFlushItem', (player, _, { now }) => {
      const due = pointsDue(player, now);
      const given = due > 0 ? giveAll(player, [[POINT, due]]) : [];
      return { lastTime: player.nextExplorePoint ?? 0, num: held(player, POINT), reward: given };
    }),
    serve('connector.wingChapterHandler.onChapterList', (player, _, { now }) => {
      return { list: rows.chapters.map(row => entryOf(row, explorationOf(player, row, now))) };
    }),
    serve('connector.wingChapterHandler.onChapterDetail', (player, { id }, { now }) => {
      const { row, state } = enter(player, id, now);
      return { detail: detailOf(row, state) };
    }),
    serve('connector.wingChapterHandler.onChapterSelect', (player, { id, model }, { now }) => {
      const { row, state } = enter(player, id, now);
      if (model < 1 || model > row.award2.length) refuse('no such difficulty');
      return { model: choose(state, model) };
    }),
    serve('connector.wingChapterHandler.onChapterEvent', (player, body, context) => {
      const { now } = context;
      const { row, state } = enter(player, body.id, now);
      if (row.award2.length > 1 && state.model === 0) refuse('the difficulty has to be chosen');
      const event = nextEvent(row, state, body);
      // A search that is under way has not finished its event, so `nextEvent` alone would not tell
      // that the node is busy.
      if (state.searches.some(({ node }) => node === body.node))
        refuse('pets are there', Refused.petsAreAway);
      // Checked before anything is drawn or fought, although the point is taken later.
      needPoint(player, row);
      if (event.type === find) {
        const pets = petsFrom(player, optionOf(body.opt).select, event.pets ?? 1);
        // The pets are checked before the point is taken, so a bad choice costs nothing.
        const cost = payPoint(player, row, now);
        state.searches.push({ node: body.node, end: now + (event.seconds ?? 0), pets });
        return { eId: event.id, resp: '{}', cost };
      }
      const { awardId, buffId, costs, idx, record, told } = settle(player, state, event, body.opt, context);
      // A lost fight costs nothing, and can be tried again.
      if (record?.winSide) return { eId: event.id, resp: '{}', cost: [], record };
      const cost = payPoint(player, row, now, costs);
      if (buffId) state.buffs.push(buffId);
      const won = reward(player, row, awardId);
      // The log shows what was chosen where the event offers a choice, and otherwise what was won,
      // which is why the award is given first.
      finish(state, body.node, event, now, told ?? { reward: won });
      return { eId: event.id, resp: JSON.stringify({ reward: won, idx }), cost, ...(record && { record }) };
    }),
    serve('connector.wingChapterHandler.onChapterFinishResearch', (player, { id, node }, { now }) => {
      const { row, state } = enter(player, id, now);
      const search = state.searches.find(each => each.node === node) ?? refuse('nobody searches there');
      if (search.end > now) refuse('the pets are still away');
      // The search is removed before the award is given. This frees its pets and makes a second
      // request find nothing.
      state.searches = state.searches.filter(each => each !== search);
      const event = searchedEvent(row, state, node);
      const won = reward(player, row, event.award?.[0]?.[0] ?? 0);
      finish(state, node, event, now, { reward: won });
      return { reward: won };
    }),
    serve('connector.wingChapterHandler.onGetChapterBuff', (player, body, { now }) => {
      const { row, state } = enter(player, body.id, now);
      const event = nextEvent(row, state, body);
      if (event.type !== buff) refuse('no buffs there');
      // These are the entries that `settle` later indexes with the client's choice, so their order
      // matters. A copy is sent, not the table's own list.
      return { buff: [...(event.effect?.[0] ?? [])] };
    }),
    serve('connector.wingChapterHandler.onGetShopList', (player, body, { now }) => ({
      shopList: shopAt(player, body, now).bought,
    })),
    serve('connector.wingChapterHandler.onBuyShop', (player, body, { now }) => {
      const { bought, goods } = shopAt(player, body, now);
      const {
        goods: thing,
        id,
        limit,
        price,
      } = goods.find(each => each.id === body.shopId) ?? refuse('no such goods');
      const count = body.num;
      // The limit holds for all purchases at this node together, not for each request.
      if (count < 1 || (bought[id] ?? 0) + count > limit) refuse('none of them are left');
      // The price is an item and its amount for one unit: at 30 each, two units cost 60.
      const costList = pay(player, [price![0], price![1] * count]);
      bought[id] = (bought[id] ?? 0) + count;
      return { shopList: bought, costList, reward: giveAll(player, [[thing[0], thing[1] * count]]) };
    }),
    serve('connector.wingChapterHandler.onGetChapterReward', (player, { id }, { now }) => {
      const { row, state } = enter(player, id, now);
      if (state.isRewarded || !isExplored(row, state)) refuse('no reward is due');
      state.isRewarded = true;
      // Difficulties count from 1 and the awards from 0, so difficulty 2 takes entry 1. Chapters
      // without a choice stay at 0 and take the first entry.
      const [awardId = 0] = row.award2[Math.max(0, state.model - 1)] ?? [];
      return { reward: reward(player, row, awardId) };
    }),
    serve('connector.wingChapterHandler.onChapterLog', (player, { id }, { now }) => ({
      list: enter(player, id, now).state.log,
    })),
  ],
} satisfies Feature;
