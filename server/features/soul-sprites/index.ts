/*
 * Serves the soul sprites that a player calls, merges, levels, swaps and changes into others.
 * Requests find a place by its slot number, positive in the bag and negative in the fight, then
 * change that place object directly and answer with it. Costs are paid before a sprite changes,
 * and what a call, merge or transfer brings goes through collect, which opens a reward for the
 * first of its kind. Only sprites in fight seats count for attributes, fights and chat cards. The
 * requests rely on begin having set up player.sprites.
 */
import { SoulCall, type SoulCallRow, type SoulSpriteRow } from '#features/soul-sprites/rows';
import {
  attributesOf,
  canMerge,
  FIGHT_SEATS,
  levelPrice,
  type Seat,
  seatOf,
  spentOn,
} from '#features/soul-sprites/seats';
import type { ItemChange } from '#messages/records/item-change';
import { sumOf } from '#server/attributes';
import { type Feature, refuse, serve } from '#server/feature';
import { impliedBuffs } from '#server/fight-worth';
import { type Cost, giveAll, held, pay } from '#server/items';
import { isOpenTo, needOpen } from '#server/open-functions';
import { isTownsman } from '#server/people/townsfolk';
import type { Player } from '#server/players';
import { Random } from '#server/random';
import { ErrorCodes } from '#startup/error-utils';
import { dayNumber } from '#startup/game-calendar';
import { cardText } from '#state/chat-cards';
import { ChannelType, ChatMsgType } from '#state/public-def/chat';
import { Functions } from '#state/public-def/functions';
import { ItemIdStatic, ItemType } from '#state/public-def/items';
import {
  clear,
  collect,
  freeSeats,
  keepSprite,
  seat,
  seatedSprites,
  seatWaiting,
  sprites,
  teach,
} from './sprites';

const { packNumbers, packUnlock, levelUpItem, transferItem } = sprites.soulSpriteParametersRef;

const WHOLE = 100_000;

/** The first calls of a player bring two that can be merged. */
const SURE_CALLS = 2;

/**
 * The second and third fight seats are refused while their functions are closed, even if the place
 * itself exists. An unknown slot is refused too, so callers get a live place that they can change.
 */
function placeOf(player: Player, slot: number): Seat {
  const { fight, bag } = player.sprites;
  if (slot === -2) needOpen(player, Functions.SECOND_SEAT);
  if (slot === -3) needOpen(player, Functions.THIRD_SEAT);
  return [...fight, ...bag].find(place => place.slot === slot) ?? refuse('no such seat');
}

function spriteAt(player: Player, slot: number): { place: Seat; row: SoulSpriteRow } {
  const place = placeOf(player, slot);
  return { place, row: sprites.getSoulSpriteCfg(place.soulId) ?? refuse('nobody sits there') };
}

/**
 * Merging and transferring clear a place, so they take bag slots only, which count from 1; a fight
 * seat cannot be emptied through them.
 */
function inBag(player: Player, slot: number) {
  if (slot < 1) refuse('a fight seat');
  return spriteAt(player, slot);
}

/** Free calls that are left, by type. They come anew each day. */
function callsOf({ sprites: own }: Player, now: number): Record<number, number> {
  const today = dayNumber(now);
  // The renewal happens on the first read of a new day and replaces the old counts, so unused free
  // calls do not add up. Whoever needs the counts has to come through here first.
  if (own.day !== today) {
    own.day = today;
    own.calls = Object.fromEntries(sprites.soulSpriteSummonRef.map(({ type, free }) => [type, free]));
  }
  return own.calls;
}

const callListOf = (player: Player, now: number) =>
  Object.entries(callsOf(player, now)).map(([type, count]) => ({ type: Number(type), count }));

/** Each quality has the chance that stands in the row of the one below. */
function qualityOf(least: number, random: Random): number {
  // The shift by one means that a row of quality 1 with probability 20,000 gives quality 2 a
  // chance of 20 in 100.
  const chances = sprites.soulSpriteQualityRef.map(({ quality, probability }) => ({
    quality: quality + 1,
    chance: probability,
  }));
  const better = chances.filter(
    ({ quality }) => quality > least && quality <= sprites.getSoulSpriteMaxQuality(),
  );
  // The least quality takes all that the better ones leave. With a least of 3, the chances of 2
  // and 3 are filtered out above and so fall to 3 as well.
  const rest = WHOLE - better.reduce((sum, { chance }) => sum + chance, 0);
  return (
    random.weighted([{ quality: least, chance: rest }, ...better], ({ chance }) => chance)?.quality ?? least
  );
}

/**
 * The list must not be empty, or the result is undefined in spite of its type.
 */
const oneOf = (rows: readonly SoulSpriteRow[], random: Random): SoulSpriteRow =>
  rows[random.below(rows.length)]!;

function called(player: Player, { least }: SoulCallRow, random: Random): SoulSpriteRow {
  // The counter already includes the present call, so calls 1 and 2 end here and the third is the
  // first to follow the odds.
  if (player.sprites.called <= SURE_CALLS) return oneOf(sprites.getSoulListByQualityExceptExpSoul(1), random);
  return oneOf(sprites.getSoulSpriteListByQuality(qualityOf(least, random)), random);
}

/** A free call first, then the item, then gold. */
function payCall(player: Player, { type, costItem, cost }: SoulCallRow, now: number): ItemChange[] {
  const calls = callsOf(player, now);
  // Great calls never use a free count, whatever the table gives them.
  if (type !== SoulCall.great && (calls[type] ?? 0) > 0) {
    calls[type]!--;
    return [];
  }
  // Gold steps in only for a fine call without a single item in the bag. It costs the row's price,
  // while the item way always takes one piece.
  const isForGold = type === SoulCall.fine && held(player, costItem) === 0;
  return pay(player, isForGold ? [ItemIdStatic.ItemIdGold, cost] : [costItem, 1]);
}

/** Both go into the place of the first: one learns from the other, or they become something better. */
function merge(into: Seat, from: Seat, random: Random): void {
  // Both rows are looked up before the place of the first gets another soulId.
  const [target, source] = [into, from].map(({ soulId }) => sprites.getSoulSpriteCfg(soulId)!) as [
    SoulSpriteRow,
    SoulSpriteRow,
  ];
  // This sum has to be taken before level and exp are set back below, or the items spent on the
  // first sprite would be lost.
  const spent = spentOn(into, sprites) + spentOn(from, sprites);
  if (target.exp === 0 && source.exp === 0) {
    const { id } = oneOf(sprites.getSoulListByQualityExceptExpSoul(target.quality + 1), random);
    Object.assign(into, { soulId: id, level: 1, exp: 0 });
    teach(into, spent);
    return;
  }
  // A sprite whose row has exp is food for the other, whichever slot it lies in. If both have it,
  // the first one learns.
  const [pupil, eaten] = target.exp > 0 && source.exp === 0 ? [source, target] : [target, source];
  Object.assign(into, { soulId: pupil.id, level: 1, exp: 0 });
  // With 30 items spent on the two and an eaten row worth 50, the pupil is taught 80.
  teach(into, spent + eaten.exp);
}

/**
 * An amount of zero gives an empty list, so no entry for zero items reaches pay or giveAll.
 */
const itemsFor = (amount: number): Cost[] => (amount > 0 ? [[levelUpItem, amount]] : []);

/**
 * In the order of the fight places: equip looks up the function by the index of the place.
 */
const SEATS = [Functions.SOUL_SPRITES, Functions.SECOND_SEAT, Functions.THIRD_SEAT] as const;

/** Townsfolk have sprites that fit their level. */
function equip(player: Player): void {
  const level = player.info.level ?? 1;
  const random = new Random(player.id);
  for (const [i, place] of player.sprites.fight.entries()) {
    // The first closed seat ends the loop, so later ones stay empty too.
    if (!isOpenTo(player, SEATS[i]!)) return;
    // Level 50 gives quality 4, and from level 70 on it stays at 6.
    const quality = Math.min(6, 2 + Math.floor((level - 30) / 10));
    const { id } = oneOf(sprites.getSoulListByQualityExceptExpSoul(quality), random);
    Object.assign(place, { soulId: id, level: Math.min(level - 30, sprites.getSoulSpriteLvMax(quality)) });
  }
}

function showOff(speaker: Player): string | undefined {
  // The highest soulId counts as best. Sorting is done on the filtered copy, so the fight seats
  // keep their order.
  const [best] = seatedSprites(speaker).sort((a, b) => b.soulId - a.soulId);
  return best && cardText(ChatMsgType.SOUL_SPRITE, { data: { soulId: best.soulId, level: best.level } });
}

// Here value is the sprite's level, as the fighter entry below writes it.
impliedBuffs.push(({ soulSpirits = [] }) =>
  soulSpirits.flatMap(({ id = 0, value = 0 }) => sprites.learntBuffs(id, value)),
);

/** Companions that are called, merged and raised. */
export default {
  begin(player) {
    // Existing sprites are kept, so townsfolk are equipped only once, when their seats are first
    // made.
    if (player.sprites) return;
    player.sprites = {
      fight: FIGHT_SEATS.map(slot => seatOf({ slot })),
      bag: Array.from({ length: packNumbers }, (_, i) => seatOf({ slot: i + 1 })),
      waiting: [],
      collected: {},
      calls: {},
      day: 0,
      called: 0,
    };
    if (isTownsman(player)) equip(player);
  },
  login: player => ({ soulSpirits: seatedSprites(player) }),
  attributes: player => (player.sprites ? sumOf(attributesOf(seatedSprites(player), sprites)) : {}),
  shown: player => ({ soulSpirits: seatedSprites(player) }),
  keeps: { [ItemType.ItemTypeSoulSpirit]: keepSprite },
  room: {
    // The gift is refused as a whole when even one sprite would find no seat. Sprites won as items
    // need no such check, as keepSprite lets them wait.
    [ItemType.ItemTypeSoulSpiritRandomGift](player, amount) {
      if (freeSeats(player) < amount) refuse('no room for so many soul sprites', ErrorCodes.soul_bag_full);
    },
  },
  fighter: player => ({
    soulSpirits: seatedSprites(player).map(({ soulId: id, level: value, slot: valueEx }) => ({
      id,
      value,
      valueEx,
    })),
  }),
  gossip: [{ channel: ChannelType.WORLD, text: showOff }],
  needs: Functions.SOUL_SPRITES,
  otherNeeds: {
    'connector.soulSpiritHandler.soulSpiritInfo': null,
  },
  services: [
    serve('connector.soulSpiritHandler.soulSpiritInfo', (player, _, { now }) => {
      // Comes first, so that the bag and the waiting count in the answer already agree.
      seatWaiting(player);
      const { fight, bag, collected } = player.sprites;
      const collectList = Object.entries(collected).map(([id, status]) => ({ soulId: Number(id), status }));
      return {
        fightList: fight,
        bagSlotList: bag,
        callList: callListOf(player, now),
        collectList,
        maxSlot: bag.length,
        waiting: player.sprites.waiting.length,
      };
    }),
    serve('connector.soulSpiritHandler.soulSpiritCallInfo', (player, _, { now }) => ({
      callList: callListOf(player, now),
    })),
    serve('connector.soulSpiritHandler.callNewOne', (player, { type }, { now, random }) => {
      const row = sprites.getSoulSpriteSummonCfg(type) ?? refuse('no such call');
      // Checked before anything is paid; it also guarantees that seat finds a place further down.
      if (freeSeats(player) <= 0) refuse('the bag is full', ErrorCodes.soul_bag_full);
      const costItemList = payCall(player, row, now);
      // Has to come before the draw, which reads this counter to recognise the first calls.
      player.sprites.called++;
      const { id } = called(player, row, random);
      const newActiveSoul = collect(player, id);
      return {
        callInfo: { type, count: player.sprites.calls[type] ?? 0 },
        costItemList,
        newSoulSpirit: seat(player, id)!,
        ...(newActiveSoul && { newActiveSoul }),
      };
    }),
    serve('connector.soulSpiritHandler.mergeNewOne', (player, { slot1, slot2 }, { random }) => {
      const [into, from] = [inBag(player, slot1), inBag(player, slot2)];
      // One slot named twice would merge a sprite with itself and then clear the result.
      if (slot1 === slot2 || !canMerge(into.row, from.row, sprites)) refuse('they do not merge');
      merge(into.place, from.place, random);
      // Only now, because merge still reads what was spent on this sprite.
      clear(from.place);
      const newActiveSoul = collect(player, into.place.soulId);
      return { newSoulSpirit: into.place, ...(newActiveSoul && { newActiveSoul }) };
    }),
    serve('connector.soulSpiritHandler.swapSeat', (player, { slot1, slot2 }) => {
      const places = [placeOf(player, slot1), placeOf(player, slot2)] as const;
      if (places.every(({ soulId }) => soulId === 0)) refuse('both seats are empty');
      // Copies are needed because the places are live: the first assignment would otherwise
      // overwrite what the second one reads.
      const [first, second] = places.map(place => ({ ...place })) as [Seat, Seat];
      // The sprite moves but the number stays: after a swap of -1 and 3, the seats are still -1
      // and 3.
      Object.assign(places[0], second, { slot: slot1 });
      Object.assign(places[1], first, { slot: slot2 });
      return { slotList: [...places] };
    }),
    serve('connector.soulSpiritHandler.levelUp', (player, { slot }) => {
      const { place, row } = spriteAt(player, slot);
      if (place.level >= sprites.getSoulSpriteLvMax(row.quality)) refuse('the highest level');
      const costItemList = pay(player, ...itemsFor(levelPrice(place, sprites) ?? 0));
      // The exp stays as it is, so items learnt beyond the level still count for a later reset.
      place.level++;
      return { slot: place, costItemList };
    }),
    serve('connector.soulSpiritHandler.resetLevel', (player, { slot }) => {
      const { place } = spriteAt(player, slot);
      // Read before the reset, since level and exp are what it is worked out from.
      const spent = spentOn(place, sprites);
      if (spent === 0) refuse('nothing to give back');
      Object.assign(place, { level: 1, exp: 0 });
      return { slot: place, expItems: giveAll(player, itemsFor(spent)) };
    }),
    serve('connector.soulSpiritHandler.transferSoul', (player, { costSlot, otherSlot, targetSoulId }) => {
      const [given, changed] = [inBag(player, costSlot), inBag(player, otherSlot)];
      const target = sprites.getSoulSpriteCfg(targetSoulId);
      // An unknown target has no quality to match, so the check below refuses before it reads
      // target's exp.
      const isSame = [given.row, changed.row].every(
        ({ quality, exp }) => quality === target?.quality && exp === 0,
      );
      if (costSlot === otherSlot || !isSame || target!.exp > 0 || target === changed.row)
        refuse('not among sprites of one quality');
      const costs = pay(player, transferItem!);
      // The items spent on the given sprite return, which must be worked out before its place is
      // cleared.
      const back = giveAll(player, itemsFor(spentOn(given.place, sprites)));
      clear(given.place);
      // Level and exp stay with the place; both sprites are of one quality, by which teach also
      // looks up level prices.
      changed.place.soulId = targetSoulId;
      const newActiveSoul = collect(player, targetSoulId);
      return { costItemList: [...costs, ...back], ...(newActiveSoul && { newActiveSoul }) };
    }),
    serve('connector.soulSpiritHandler.collectActive', (player, { soulId }) => {
      const { collected } = player.sprites;
      // Status 0 marks a waiting reward, and a soulId of 0 asks for all of them at once.
      const waiting = Object.keys(collected)
        .map(Number)
        .filter(id => collected[id] === 0 && (soulId === 0 || id === soulId));
      if (waiting.length === 0) refuse('no reward waits');
      const rewards = waiting.map(id => {
        collected[id] = 1;
        return sprites.getSoulSpriteQualityCfg(sprites.getSoulSpriteCfg(id)!.quality)!.reward;
      });
      const collectList = Object.entries(collected).map(([id, status]) => ({ soulId: Number(id), status }));
      return { collectList, collectRewards: giveAll(player, rewards) };
    }),
    serve('connector.soulSpiritHandler.unlockSlot', player => {
      const { bag } = player.sprites;
      // Indexed by the seats bought so far: with 20 at the start and 22 now, the third price
      // applies. Past the last price nothing more opens.
      const price = packUnlock[bag.length - packNumbers] ?? refuse('all seats are open');
      pay(player, [ItemIdStatic.ItemIdGold, price]);
      // Continues the numbering from 1 that begin started, without gaps.
      bag.push(seatOf({ slot: bag.length + 1 }));
      return {};
    }),
  ],
} satisfies Feature;
