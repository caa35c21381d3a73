/*
 * Makes pieces of equipment, stores them in player.equips and decides which of them are worth
 * keeping. makeEquip builds them all, be it for a box, an item or a townsman, and appends them as
 * waiting; putting one on changes its slot. Whatever changes the worn pieces has to call showWorn
 * afterwards, because the looks are copied into gearLooks and do not follow by themselves. For
 * many boxes at once, openBoxes comes first and keepBest then sells what is no improvement.
 */
import { isWanted, type Wishes } from '#features/equipment/auto/wishes';
import { type EquipRow, qualityWeights } from '#features/equipment/rows';
import { baseValues, rareValue, salePrice } from '#features/equipment/values';
import type { EquipRecord } from '#messages/records/equipment';
import { powersFor, sumOf } from '#server/attributes';
import { contextOf } from '#server/context';
import { type Attributes, type Context, type Feature, numbersIn, refuse, serve } from '#server/feature';
import { type Cost, giveAll, held, itemRow, pay } from '#server/items';
import { charcoalBonus } from '#server/looks';
import { isTownsman } from '#server/people/townsfolk';
import type { Player } from '#server/players';
import { Random } from '#server/random';
import { tables } from '#server/tables';
import { ItemIdStatic, ItemType } from '#state/public-def/items';
import { SkinType } from '#state/public-def/looks';
import { TaskConditionType } from '#state/public-def/tasks';

declare module '#server/players' {
  interface Player {
    equips: EquipRecord[];
    /** Of the next piece. */
    nextEquipId: number;
    /** What automatic opening keeps. */
    wishes: Wishes;
  }
}

const { ItemIdBox, ItemIdEquipUpgrade } = ItemIdStatic;
const Slot = { waiting: 0, worn: 1 } as const;
/** Levels that a drop may lie below the hero. */
const LEVEL_RANGE = 3;

/**
 * Relies on every stored equip_id having a row; a piece without one would fail wherever its part
 * or price is needed.
 */
const rowOf = ({ equip_id }: EquipRecord) => tables.equipRef.find(({ id }) => id === equip_id)!;
export const boxOf = ({ info }: Player) => tables.equipBoxRef[(info.boxLevel ?? 1) - 1]!;
const wornOn = ({ equips }: Player, part: number) =>
  equips.find(equip => equip.slot === Slot.worn && rowOf(equip).type === part);

/** What others see of it. */
function showWorn(player: Player): void {
  const lookOn = (part: number) => wornOn(player, part)?.skin_sort ?? 0;
  const { weapon, cloth } = SkinType;
  // Only weapon and cloth are replaced, with 0 where nothing is worn; other entries of gearLooks
  // stay.
  player.gearLooks = { ...player.gearLooks, [weapon]: lookOn(weapon), [cloth]: lookOn(cloth) };
}

/** Weapons, hats and robes of the higher qualities come now and then in the look of a suit. */
const SUIT_EVERY = 4;

function lookOf({ type, quality, suit }: EquipRow, id: number): number {
  // For type 1 and quality 5 in a suit, id 8 gives look 105 and id 9 gives plain 5. Rows with suit
  // 0 keep the plain look.
  return suit > 0 && id % SUIT_EVERY === 0 ? 100 * type + quality : quality;
}

function makeEquip(player: Player, random: Random, part: number, quality: number): EquipRecord {
  // Part and quality together must have a row in the table, which callers have to see to.
  const row = tables.equipRef.find(row => row.type === part && row.quality === quality)!;
  const level = Math.max(1, (player.info.level ?? 1) - random.below(LEVEL_RANGE));
  const attr: Attributes = {};
  for (const [id, value] of baseValues(row, level, tables)) {
    attr[id] = Math.max(1, Math.round(value * (0.9 + 0.2 * random.next())));
  }
  // None on the lowest quality, up to three on the highest.
  for (let rares = Math.floor((quality + random.below(2)) / 2); rares > 0; rares--) {
    const [id, value] = random.pick(tables.equipRareRef)!.attr;
    // The share of quality grows evenly, from 0.75 at quality 1 by a quarter for each step; luck
    // then multiplies it by 0.8 to 1.2.
    attr[id] = Math.round(
      rareValue(value, level, tables) * (0.5 + quality / 4) * (0.8 + 0.4 * random.next()),
    );
  }
  const id = player.nextEquipId++;
  // The look depends on the id, so the id has to be drawn first.
  const skin_sort = lookOf(row, id);
  const equip = { id, equip_id: row.id, quality, level, slot: Slot.waiting, skin_sort, attr };
  player.equips.push(equip);
  return equip;
}

export function rollQuality(player: Player, random: Random): number {
  const weights = qualityWeights(boxOf(player)).map((weight, index) => ({ weight, quality: index + 1 }));
  // Falls back to quality 1 if the weighted draw yields nothing.
  return random.weighted(weights, ({ weight }) => weight)?.quality ?? 1;
}

/** Parts for which the player has nothing come first: his first boxes all hold something to put on. */
function rollPart(player: Player, random: Random): number {
  const roll = random.below(tables.equipPartRef.length);
  // Read afresh for each box: makeEquip has already stored the pieces of earlier boxes in the same
  // batch, so their parts no longer count as missing.
  const has = new Set(player.equips.map(equip => rowOf(equip).type));
  const missing = tables.equipPartRef.map((_, i) => i + 1).filter(part => !has.has(part));
  // With parts 3 and 7 missing, a roll of 4 picks index 0 and so part 3. If none is missing, the
  // remainder is NaN, the lookup finds nothing and the roll itself decides, as roll + 1.
  return missing[roll % missing.length] ?? roll + 1;
}

/** A piece as the player's boxes hold them; it waits for his decision. */
export function dropEquip(
  player: Player,
  random: Random,
  quality = rollQuality(player, random),
): EquipRecord {
  return makeEquip(player, random, rollPart(player, random), quality);
}

/** What else so many boxes hold. */
export function rollExtras(player: Player, boxes: number, random: Random): Cost[] {
  // A bonus of 0.2 multiplies the chance of the upgrade item by 1.2; other items keep theirs.
  const charcoal = 1 + charcoalBonus(player);
  const chanceOf = (itemId: number, chance: number) =>
    chance * (itemId === ItemIdEquipUpgrade ? charcoal : 1);
  const held = Array.from({ length: boxes }, () =>
    boxOf(player).gid.filter(([itemId, , chance]) => random.hits(chanceOf(itemId, chance))),
  );
  const found = new Map<number, number>();
  // Summed by item first, so that a feature below is asked once with the total and not once per
  // box.
  for (const [itemId, amount] of held.flat()) found.set(itemId, (found.get(itemId) ?? 0) + amount);
  const { features } = contextOf(player);
  return [...found].flatMap(([itemId, amount]) => {
    // The first feature with an entry for the item in finds decides how much of it is handed out;
    // at 0 or less the item is left out of the rewards. Without such a feature the full amount
    // stands.
    const take = features.flatMap(({ finds }) => finds?.[itemId] ?? [])[0];
    const count = take ? take(player, amount) : amount;
    return count > 0 ? [[itemId, count] as const] : [];
  });
}

export function openBoxes(player: Player, amount: number, { random, count }: Context) {
  if (amount < 1) refuse('no box');
  // Comes before the pieces are made, so that a refused payment gives nothing away.
  pay(player, [ItemIdBox, amount]);
  const equips = Array.from({ length: amount }, () => dropEquip(player, random));
  count(TaskConditionType.alone_openBox, amount);
  const rewards = giveAll(player, rollExtras(player, amount, random));
  // Read after giveAll, so it already contains any boxes found among the rewards.
  return { equips, newAmount: held(player, ItemIdBox), rewards };
}

export function sell(player: Player, sold: ReadonlySet<EquipRecord>) {
  // Compares objects and not ids: copies of pieces in the set would be paid for but stay in the
  // list.
  player.equips = player.equips.filter(equip => !sold.has(equip));
  return giveAll(
    player,
    [...sold].flatMap(equip => salePrice(rowOf(equip), equip.level ?? 1, tables)),
  );
}

/** Tells what pieces are worth to the player. */
function worthFor(player: Player): (equip: EquipRecord) => number {
  const powerOf = powersFor(player);
  // Each piece is valued together with what is worn on its part, looked up at every call, so its
  // worth can change once another piece is put on.
  return equip => powerOf(equip.attr ?? {}, wornOn(player, rowOf(equip).type)?.attr ?? {});
}

/** What automatic opening does not keep. Of several pieces for one part only the best is an improvement. */
export function unwanted(player: Player, equips: readonly EquipRecord[]): EquipRecord[] {
  const worth = worthFor(player);
  const best = new Map<number, number>();
  const surpasses = (equip: EquipRecord): boolean => {
    const { type } = rowOf(equip);
    const isBetter = worth(equip) > (best.get(type) ?? 0);
    if (isBetter) best.set(type, worth(equip));
    return isBetter;
  };
  // Pieces that were there before set the mark that new ones have to beat.
  for (const equip of player.equips) if (!equips.includes(equip)) surpasses(equip);
  // Sorted as a copy, best first, so that within a part only the first new piece can pass the
  // mark. The order of the given list stays as it is.
  return [...equips]
    .sort((a, b) => worth(b) - worth(a))
    .filter(equip => {
      // Called outside the callback on purpose of its side effect: the mark must rise even if
      // isWanted never asks.
      const isBetter = surpasses(equip);
      return !isWanted(equip, player.wishes, () => isBetter);
    });
}

/** The best piece of each part, where it surpasses all that the player has for it. */
export function improvements(player: Player, equips: readonly EquipRecord[]): EquipRecord[] {
  const worth = worthFor(player);
  const best = new Map<number, EquipRecord>();
  // New pieces are already in player.equips, so they are taken out here and put behind the old
  // ones. As only a higher worth replaces a rival, a tie goes to the old piece: 50 against 50 is
  // no improvement.
  const others = player.equips.filter(equip => !equips.includes(equip));
  for (const equip of [...others, ...equips]) {
    const rival = best.get(rowOf(equip).type);
    if (!rival || worth(equip) > worth(rival)) best.set(rowOf(equip).type, equip);
  }
  return equips.filter(equip => best.get(rowOf(equip).type) === equip);
}

/** Of many pieces that came together the player decides about improvements only. */
export function keepBest(player: Player, equips: readonly EquipRecord[]) {
  const kept = improvements(player, equips);
  // Sells from the given pieces only; older ones stay even when a new piece surpasses them.
  return { kept, rewards: sell(player, new Set(equips.filter(equip => !kept.includes(equip)))) };
}

/** Levels after which townsfolk wear a better quality. */
const LEVELS_A_QUALITY = 10;
const TOP_QUALITY = Math.max(...tables.equipRef.map(({ quality }) => quality));

/** They open no boxes. */
function dress(player: Player): void {
  // Levels 1 to 9 give quality 1, level 10 gives 2 and level 25 gives 3, up to the best quality in
  // the table.
  const quality = Math.min(TOP_QUALITY, 1 + Math.floor((player.info.level ?? 1) / LEVELS_A_QUALITY));
  // Luck of their own, so that they take none of the players'.
  const random = new Random(player.id);
  for (let part = 1; part <= tables.equipPartRef.length; part++)
    makeEquip(player, random, part, quality).slot = Slot.worn;
}

/** Boxes and what drops from them. */
export default {
  begin(player) {
    player.equips ??= [];
    player.nextEquipId ??= 1;
    player.wishes ??= { quality: 1, mustRise: true, needsBoth: true, groups: [] };
    // Needs the list and the id counter from above, and must precede showWorn, which would
    // otherwise show nothing. Once dressed, a townsman keeps his pieces at later visits.
    if (isTownsman(player) && player.equips.length === 0) dress(player);
    showWorn(player);
  },
  login: ({ equips }) => ({ equips }),
  attributes({ equips }) {
    const worn = equips.filter(({ slot }) => slot === Slot.worn);
    return sumOf(worn.flatMap(({ attr = {} }) => Object.entries(attr)));
  },
  services: [
    serve('connector.equipHandler.openBox', (player, { amount }, context) =>
      openBoxes(player, amount, context),
    ),
    serve('connector.equipHandler.openBoxAuto', (player, { amount }, context) =>
      openBoxes(player, amount, context),
    ),
    serve('connector.equipHandler.autoSetting', (player, body) => {
      const { qualityMin: quality, fightUp, attrCondi, attr_1, attr_2 } = body;
      player.wishes = {
        quality,
        mustRise: fightUp === 1,
        needsBoth: attrCondi === 1,
        groups: [attr_1, attr_2],
      };
      return {};
    }),
    serve('connector.equipHandler.getAllEquip', ({ equips }) => ({ equips })),
    serve('connector.equipHandler.equipDress', (player, { id }) => {
      const equip = player.equips.find(each => each.id === id) ?? refuse('no such piece');
      const worn = wornOn(player, rowOf(equip).type);
      // Taking off comes first, so that a request for the piece already worn leaves it on, and
      // each part keeps at most one.
      if (worn) worn.slot = Slot.waiting;
      equip.slot = Slot.worn;
      showWorn(player);
      return {};
    }),
    serve('connector.equipHandler.equipSell', (player, { idList }) => {
      // Every id is resolved before anything is sold, so a single unknown one refuses the whole
      // request. An id given twice is sold once, as the set below merges it.
      const sold = numbersIn(idList).map(
        id => player.equips.find(each => each.id === id) ?? refuse('no such piece'),
      );
      if (sold.some(({ slot }) => slot === Slot.worn)) refuse('the piece is worn');
      return { rewards: sell(player, new Set(sold)) };
    }),
    serve('connector.equipHandler.getEquipByItem', (player, { itemId }, { random }) => {
      const item = itemRow(itemId);
      if (item?.type !== ItemType.ItemTypeEquip) refuse('no equipment');
      // The effect names a row of the equipment table and, optionally, a look that replaces the
      // one from lookOf.
      const [equipId, look] = item.effect ?? [];
      const row = tables.equipRef.find(({ id }) => id === equipId) ?? refuse('no such piece');
      // Paid only once the row is found, so an item without a matching piece is not used up.
      pay(player, [itemId, 1]);
      const equip = makeEquip(player, random, row.type, row.quality);
      if (look) equip.skin_sort = look;
      return { equip };
    }),
  ],
} satisfies Feature;
