/*
 * Turns boxes into pieces of equipment and handles wearing, selling and the settings of automatic
 * opening. Opening pays for the boxes, makes one piece for each and then hands out the extras.
 * Pieces live in player.equips, where slot tells worn from waiting, and only the worn ones add to
 * the attributes. Boxes for the time away take the same path, but afterwards only improvements
 * stay and the rest is sold at once.
 */
import { isWanted, type Wishes } from '#features/equipment/auto/wishes';
import { qualityWeights } from '#features/equipment/rows';
import { baseValues, rareValue, salePrice } from '#features/equipment/values';
import type { Equip } from '#messages/records/equipment';
import { ItemIdStatic, ItemType } from '#state/public-def/items';
import { TaskConditionType } from '#state/public-def/tasks';
import { scoreOf, sumOf } from '../attributes';
import { type Attributes, type Context, type Feature, refuse, serve } from '../feature';
import { type Cost, giveAll, held, itemRow, pay } from '../items';
import type { Player } from '../players';
import type { Random } from '../random';
import { tables } from '../tables';

declare module '#server/players' {
  interface Player {
    equips: Equip[];
    /** Of the next piece. */
    nextEquipId: number;
    /** Seconds away before this visit, as long as no boxes were opened for them. */
    awaySeconds: number;
    luckyBoxes: number;
    /** What automatic opening keeps. */
    wishes: Wishes;
  }
}

const { ItemIdBox } = ItemIdStatic;
const Slot = { waiting: 0, worn: 1 } as const;
/** Levels that a drop may lie below the hero. */
const LEVEL_RANGE = 3;
/** One box in so many seconds is opened while the player is away, up to the most. */
const AWAY_PACE = 10;
const AWAY_MOST = 500;

const rowOf = ({ equip_id }: Equip) => tables.equipRef.find(({ id }) => id === equip_id)!;
/**
 * Box levels start at 1 and the table at index 0: level 3 reads index 2, and a missing level
 * counts as 1.
 */
const boxOf = ({ info }: Player) => tables.equipBoxRef[(info.boxLevel ?? 1) - 1]!;
const wornOn = ({ equips }: Player, part: number) =>
  equips.find(equip => equip.slot === Slot.worn && rowOf(equip).type === part);

function makeEquip(player: Player, random: Random, part: number, quality: number): Equip {
  const row = tables.equipRef.find(row => row.type === part && row.quality === quality)!;
  // A hero of level 20 gets pieces of level 18 to 20. The lower bound matters for heroes below
  // level 3, whose drops would otherwise reach 0 or less.
  const level = Math.max(1, (player.info.level ?? 1) - random.below(LEVEL_RANGE));
  const attr: Attributes = {};
  for (const [id, value] of baseValues(row, level, tables)) {
    // Luck moves a value by up to a tenth: 200 becomes 180 to 220. Small values are kept from
    // rounding down to 0.
    attr[id] = Math.max(1, Math.round(value * (0.9 + 0.2 * random.next())));
  }
  // None on the lowest quality, up to three on the highest.
  for (let rares = Math.floor((quality + random.below(2)) / 2); rares > 0; rares--) {
    const [id, value] = random.pick(tables.equipRareRef)!.attr;
    // Quality 2 gives a factor of 1 and quality 4 one of 1.5, before luck of 0.8 to 1.2. The
    // assignment replaces a value that already stands under the same id.
    attr[id] = Math.round(
      rareValue(value, level, tables) * (0.5 + quality / 4) * (0.8 + 0.4 * random.next()),
    );
  }
  const id = player.nextEquipId++;
  const equip = { id, equip_id: row.id, quality, level, slot: Slot.waiting, skin_sort: quality, attr };
  player.equips.push(equip);
  return equip;
}

export function rollQuality(player: Player, random: Random): number {
  // The position in the list is the quality less one, so the first weight belongs to quality 1.
  const weights = qualityWeights(boxOf(player)).map((weight, index) => ({ weight, quality: index + 1 }));
  return random.weighted(weights, ({ weight }) => weight)?.quality ?? 1;
}

/** A piece as the player's boxes hold them; it waits for his decision. */
export function dropEquip(player: Player, random: Random, quality = rollQuality(player, random)): Equip {
  return makeEquip(player, random, 1 + random.below(tables.equipPartRef.length), quality);
}

/** What else so many boxes hold. */
export function rollExtras(player: Player, boxes: number, random: Random): Cost[] {
  // Each box tries every entry by itself, so one box can yield several items or none.
  const held = Array.from({ length: boxes }, () =>
    boxOf(player).gid.filter(([, , chance]) => random.hits(chance)),
  );
  return held.flat().map(([itemId, amount]): Cost => [itemId, amount]);
}

function openBoxes(player: Player, amount: number, { random, count }: Context) {
  if (amount < 1) refuse('no box');
  // Paid before anything is made, so a refusal here leaves no pieces behind.
  pay(player, [ItemIdBox, amount]);
  const equips = Array.from({ length: amount }, () => dropEquip(player, random));
  count(TaskConditionType.alone_openBox, amount);
  const rewards = giveAll(player, rollExtras(player, amount, random));
  // Counted after the rewards are given, so boxes among them are included.
  return { equips, newAmount: held(player, ItemIdBox), rewards };
}

export function sell(player: Player, sold: ReadonlySet<Equip>) {
  // Pieces are matched as objects and not by id, so the set must hold the very objects from
  // player.equips.
  player.equips = player.equips.filter(equip => !sold.has(equip));
  return giveAll(
    player,
    [...sold].flatMap(equip => salePrice(rowOf(equip), equip.level ?? 1, tables)),
  );
}

const worth = ({ attr = {} }: Equip) => scoreOf(attr);

/** What automatic opening does not keep. Of several pieces for one part only the best is an improvement. */
export function unwanted(player: Player, equips: readonly Equip[]): Equip[] {
  const best = new Map<number, number>();
  const surpasses = (equip: Equip): boolean => {
    const { type } = rowOf(equip);
    const isBetter = worth(equip) > (best.get(type) ?? 0);
    if (isBetter) best.set(type, worth(equip));
    return isBetter;
  };
  // Pieces from outside the batch set the mark for their part, whether worn or waiting.
  for (const equip of player.equips) if (!equips.includes(equip)) surpasses(equip);
  return [...equips]
    .sort((a, b) => worth(b) - worth(a))
    .filter(equip => {
      // Asked for every piece, even where the wishes do not need the answer, because the call also
      // raises the mark. With 50 as the mark, new pieces of 70 and 60 come in that order: 70 is
      // better, and 60 then fails against 70.
      const isBetter = surpasses(equip);
      return !isWanted(equip, player.wishes, () => isBetter);
    });
}

/** The best piece of each part, where it surpasses the worn one. */
function improvements(player: Player, equips: readonly Equip[]): Equip[] {
  const best = new Map<number, Equip>();
  for (const equip of equips) {
    const part = rowOf(equip).type;
    // The first piece for a part is measured against the worn one, later ones against the best so
    // far. Where nothing is worn, the first piece is taken.
    const rival = best.get(part) ?? wornOn(player, part);
    if (!rival || worth(equip) > worth(rival)) best.set(part, equip);
  }
  return [...best.values()];
}

/** Boxes and what drops from them. */
export default {
  begin(player, { now }) {
    player.equips ??= [];
    player.nextEquipId ??= 1;
    player.luckyBoxes ??= 0;
    player.wishes ??= { quality: 1, mustRise: true, needsBoth: true, groups: [] };
    // Set anew at each begin, unlike the fields above. leftTime is in milliseconds and now in
    // seconds, hence the division; without a leftTime there was no absence.
    player.awaySeconds = player.leftTime ? now - Math.floor(player.leftTime / 1000) : 0;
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
        ...{ quality, mustRise: fightUp === 1, needsBoth: attrCondi === 1 },
        groups: [attr_1, attr_2],
      };
      return {};
    }),
    serve('connector.equipHandler.boxMultiInfo', ({ awaySeconds }) => ({ offlineSec: awaySeconds })),
    serve('connector.equipHandler.openBoxMulti', (player, _, context) => {
      // 1234 seconds away make 123 boxes; from 5000 seconds on it stays at 500.
      const due = Math.min(Math.floor(player.awaySeconds / AWAY_PACE), AWAY_MOST);
      const amount = Math.min(held(player, ItemIdBox), due);
      const { equips, newAmount, rewards } = openBoxes(player, amount, context);
      // Cleared only after the boxes were opened: if none is due or held, openBoxes refuses and
      // the time is kept.
      player.awaySeconds = 0;
      const kept = improvements(player, equips);
      const sold = new Set(equips.filter(equip => !kept.includes(equip)));
      return { amount, newAmount, equips: kept, rewards: [...rewards, ...sell(player, sold)] };
    }),
    serve('connector.equipHandler.boxLuckReset', (player, _, { now }) => {
      player.luckyBoxes++;
      return { luckDtSt: now, luckOnline: 0, luckCount: player.luckyBoxes };
    }),
    serve('connector.equipHandler.getAllEquip', player => ({
      equips: player.equips,
      boxAmount: held(player, ItemIdBox),
    })),
    serve('connector.equipHandler.equipDress', (player, { id }) => {
      const equip = player.equips.find(each => each.id === id) ?? refuse('no such piece');
      const worn = wornOn(player, rowOf(equip).type);
      // The old piece comes off before the new one goes on. In the other order, a request for the
      // piece already worn would take it off.
      if (worn) worn.slot = Slot.waiting;
      equip.slot = Slot.worn;
      return {};
    }),
    serve('connector.equipHandler.equipSell', (player, { idList }) => {
      const ids: number[] = JSON.parse(idList);
      const sold = ids.map(id => player.equips.find(each => each.id === id) ?? refuse('no such piece'));
      // One worn piece refuses the whole request before anything is sold.
      if (sold.some(({ slot }) => slot === Slot.worn)) refuse('the piece is worn');
      return { rewards: sell(player, new Set(sold)) };
    }),
    serve('connector.equipHandler.getEquipByItem', (player, { itemId }, { random }) => {
      const item = itemRow(itemId);
      if (item?.type !== ItemType.ItemTypeEquip) refuse('no equipment');
      pay(player, [itemId, 1]);
      // The item's effect names part and quality; whichever is missing counts as 1.
      const [part = 1, quality = 1] = item.effect ?? [];
      return { equip: makeEquip(player, random, part, quality) };
    }),
  ],
} satisfies Feature;
