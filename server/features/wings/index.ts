/*
 * Keeps a player's wing pieces and the three schemes that wear them. Pieces live in one list, and
 * schemes hold just their keys, so sets, looks, attributes and buffs are worked out from the two
 * whenever they are asked for. Dust put into a piece is not stored but follows from its level and
 * quality; wearing, resetting and recovering move it or give it back. Services check first and
 * change the record afterwards. Whatever takes a piece off must then call `keepLook`, as the shown
 * look may depend on it.
 */
import {
  buffsOfSets,
  fuseMaster,
  plainPiece,
  totalsOfFuses,
  totalsOfSchemes,
  type WingRecord,
  type WornScheme,
  yieldOf,
} from '#features/wings/values';
import { FUSE_QUALITY, SCHEMES, WingTables } from '#features/wings/wing-lookup';
import type { ItemChange } from '#messages/records/item-change';
import { type Uint64, uint64ToNumber } from '#messages/uint64';
import { type Feature, numbersIn, refuse, serve } from '#server/feature';
import { giveAll, itemRow, newPieceKey, pay, pieceCame, pieceGone } from '#server/items';
import { isOpenTo, needOpen } from '#server/open-functions';
import { isTownsman } from '#server/people/townsfolk';
import { openingLevel } from '#server/people/usual-progress';
import type { Player } from '#server/players';
import { Random } from '#server/random';
import { tables } from '#server/tables';
import { Functions } from '#state/public-def/functions';
import { ItemIdStatic, ItemType } from '#state/public-def/items';
import { SkinType } from '#state/public-def/looks';
import { TaskConditionType } from '#state/public-def/tasks';
import { mergeStatsData, pairsOf } from '#state/utils/attr-record';

type ByNumber = Record<number, number>;

declare module '#server/players' {
  interface Player {
    wings: {
      pieces: WingRecord[];
      /** By scheme and position: keys of the worn pieces, 0 for none. */
      worn: Record<number, ByNumber>;
      /** The look that others see. */
      skin: number;
      /** Fuses by quality. */
      fuseCount: ByNumber;
      /** By item: 1 when it has come, 2 when its reward has been taken. */
      collection: ByNumber;
      /** Dust that pieces have given back: what it is spent on next counts for no task a second time. */
      returned?: number;
    };
  }
}

const sys = new WingTables(tables);
const { wingStrPop: DUST } = sys.wingParameter;
/**
 * In the order of the schemes: scheme 1 stands at index 0.
 */
const schemeFunctions = [Functions.WINGS, Functions.SECOND_WINGS, Functions.THIRD_WINGS];

/** For each new piece in the book. */
const BOOK_GOLD = 20;

const rowOf = ({ equip_id }: WingRecord) => sys.getWingEquipCfg(equip_id)!;

/**
 * Turns the client's key into a number, as the pieces are stored with numbers, and refuses a key
 * that the player does not have.
 */
function pieceOf({ wings }: Player, key: Uint64): WingRecord {
  return wings.pieces.find(({ id }) => id === uint64ToNumber(key)) ?? refuse('no such piece');
}

/**
 * The scheme that wears the piece, or 0. One answer is enough because wearing refuses a piece that
 * is already worn.
 */
const schemeOf = ({ wings }: Player, piece: WingRecord): number =>
  SCHEMES.find(scheme => wings.worn[scheme]?.[piece.pos] === piece.id) ?? 0;

/**
 * Gives an entry for each scheme, also for those that wear nothing. A place with key 0 adds no
 * piece.
 */
function schemesOf({ wings }: Player): (WornScheme & { id: number; worn: WingRecord[] })[] {
  return SCHEMES.map(id => {
    const keys = Object.values(wings.worn[id] ?? {});
    const worn = wings.pieces.filter(piece => keys.includes(piece.id));
    return { id, worn, suitIdList: sys.activeSets(worn.map(({ equip_id }) => equip_id)) };
  });
}

/** Those that worn pieces bring. */
const looksOf = (player: Player): number[] =>
  schemesOf(player).flatMap(({ worn }) => sys.looksOf(worn.map(({ equip_id }) => equip_id)));

/**
 * A look belongs to the player through the pieces worn now, or for good through a star of the
 * advanced wings.
 */
const ownsLook = (player: Player, look: number): boolean =>
  looksOf(player).includes(look) || Boolean(player.advancedWings.stars[look]);

const advancedOf = ({ advancedWings: { stars, used, skill } }: Player) => ({
  wingAdvDetail: stars,
  wingSkillId: used,
  skill_lv: skill,
});

/** 0 takes the look off. */
function showLook(player: Player, look: number): void {
  player.wings.skin = look;
  // The look is held in two places, so changes go through here to keep them equal. The other looks
  // stay as they are.
  player.gearLooks = { ...player.gearLooks, [SkinType.wing]: look };
}

/** Without the pieces that it needs, the hero loses his look. */
function keepLook(player: Player): void {
  const { skin } = player.wings;
  if (skin > 0 && !ownsLook(player, skin)) showLook(player, 0);
}

// Rolls

function rollValue(library: number, random: Random): number {
  // From the least to the greatest value in proportion to the draw: between 10 and 20, a draw of
  // 0.24 gives 12.
  const { minValue, maxValue } = sys.getSubAttrByLibId(library)!;
  return Math.round(minValue + (maxValue - minValue) * random.next());
}

/** Adds sub-attributes of other kinds than those that are there. */
function addSubs(piece: WingRecord, count: number, random: Random): void {
  for (let i = 0; i < count; i++) {
    // Worked out anew in each round, since the kind added last is no longer free. Otherwise it
    // could be drawn again and overwrite its own value.
    const free = (rowOf(piece).subAttri ?? []).filter(([library]) => !(library in piece.sub_attr));
    const [library] = random.weighted(free, ([, weight]) => weight) ?? [];
    // With no kind left to draw, nothing is added, and the piece gets fewer than `count`.
    if (library) piece.sub_attr[library] = rollValue(library, random);
  }
}

/**
 * Makes a piece at level 0 with exactly the sub-attributes given, and puts it into the player's
 * list.
 */
function add(player: Player, equipId: number, sub_attr: ByNumber = {}): WingRecord {
  const row = sys.getWingEquipCfg(equipId)!;
  const piece = {
    ...plainPiece(equipId),
    id: newPieceKey(player),
    pos: row.type,
    main_id: row.mainAttr,
    sub_attr,
    state: 1,
    main_val: sys.mainValueAt(row.mainAttr, 0),
  };
  player.wings.pieces.push(piece);
  // A kind that is in the book already keeps its mark. Setting 1 again would let its reward be
  // taken twice.
  player.wings.collection[equipId] ??= 1;
  return piece;
}

function addRolled(player: Player, equipId: number, random: Random): WingRecord {
  const piece = add(player, equipId);
  // Draws how many sub-attributes the piece starts with; a row without such a list gives 1.
  const [count = 1] = random.weighted(rowOf(piece).subAttriNumber ?? [], ([, weight]) => weight) ?? [];
  addSubs(piece, count, random);
  return piece;
}

/**
 * Removes the pieces from the list but not from the schemes, so callers have to make sure that
 * none of them is worn.
 */
function take({ wings }: Player, gone: readonly WingRecord[]): ItemChange[] {
  wings.pieces = wings.pieces.filter(piece => !gone.includes(piece));
  return gone.map(({ equip_id, id }) => pieceGone(equip_id, id));
}

/** What went into levels comes back, with `more` that is new to the player. */
function giveBack(player: Player, dust: number, more = 0): ItemChange[] {
  const { wings } = player;
  // Just `dust` is remembered, not `more`. Giving back 300 with 50 more hands out 350, of which
  // 300 will not count for tasks when spent.
  wings.returned = (wings.returned ?? 0) + dust;
  return dust + more > 0 ? giveAll(player, [[DUST, dust + more]]) : [];
}

/**
 * The dust that the piece's level stands for, found anew from the table each time.
 */
const spentOn = (piece: WingRecord) => sys.getCostNumByUpLevel(piece.level, rowOf(piece).quality);

/**
 * The main value depends on the level, so both are set together; a level changed alone would leave
 * an old value.
 */
function setLevel(piece: WingRecord, level: number): void {
  Object.assign(piece, { level, main_val: sys.mainValueAt(piece.main_id, level) });
}

/** With room, a new sub-attribute comes. Those that are not kept are rolled anew; with all kept, one of them rises. */
function fuseSubs(piece: WingRecord, keep: readonly number[], random: Random): void {
  const most = sys.mostSubs(rowOf(piece));
  const libraries = Object.keys(piece.sub_attr).map(Number);
  if (libraries.length < most) {
    addSubs(piece, 1, random);
    return;
  }
  // A kind named twice makes the set smaller than the list and is refused, as is keeping fewer
  // than two.
  const kept = new Set(keep);
  if (kept.size < keep.length || kept.size < 2) refuse('too few to keep');
  if (keep.some(library => !(library in piece.sub_attr))) refuse('no such sub-attribute');
  if (kept.size < most) {
    // The others are dropped before new ones are drawn, so a dropped kind may come back with
    // another value. With room for 4 and 2 kept, 2 are drawn.
    piece.sub_attr = Object.fromEntries(keep.map(library => [library, piece.sub_attr[library]!]));
    addSubs(piece, most - kept.size, random);
    return;
  }
  const mostOf = (library: number) => sys.getSubAttrByLibId(library)!.maxValue;
  // Those at their greatest value are left out, so that a fusion is not wasted on them.
  const rising = libraries.filter(library => piece.sub_attr[library]! < mostOf(library));
  const library = random.pick(rising) ?? refuse('all of them are at their best');
  // The gain is 5 to 15 hundredths of the greatest value, rounded up. With 200 as the greatest and
  // a draw of 0.5 it is 20, and a value of 190 then stops at 200.
  const gain = Math.ceil(mostOf(library) * (0.05 + 0.1 * random.next()));
  piece.sub_attr[library] = Math.min(mostOf(library), piece.sub_attr[library]! + gain);
}

/** A gift of that type that can become the piece. */
function checkGift(itemId: number, type: ItemType, equipId: number): void {
  const item = itemRow(itemId);
  if (item?.type !== type || !item.effect?.includes(equipId)) refuse('no such gift');
}

/** Level from which townsfolk wear wings, and levels for each further quality. */
const FIRST_LEVEL = openingLevel(Functions.WINGS);
const LEVELS_A_QUALITY = 12;

/**
 * Gives a townsman one full suit in scheme 1, of a quality that fits his level, and shows its
 * look.
 */
function dress(player: Player): void {
  const level = player.info.level ?? 1;
  if (!isOpenTo(player, Functions.WINGS)) return;
  const random = new Random(player.id);
  // Quality is 6 at the first level, 7 after 12 more levels, and stays at 10 from 48 more on.
  const quality = Math.min(10, 6 + Math.floor((level - FIRST_LEVEL) / LEVELS_A_QUALITY));
  // Draws from 1 up to the number of suits, so suit ids have to run from 1 without gaps.
  const suit = 1 + random.below(sys.wingSuitRef.length);
  for (const row of sys.wingItemMap.values()) {
    if (row.suitId !== suit || row.quality !== quality) continue;
    const piece = addRolled(player, row.id, random);
    // Levels run from 0 to one below the row's limit.
    setLevel(piece, random.below(row.levelLimit));
    player.wings.worn[1]![row.type] = piece.id;
  }
  showLook(player, looksOf(player)[0] ?? 0);
}

/** Pieces for three schemes that count at the same time: what they are, and what is done with them. */
export default {
  begin(player) {
    // Each scheme needs its object from the start: wearing refuses a scheme that has none.
    const worn = { 1: {}, 2: {}, 3: {} };
    player.wings ??= { pieces: [], worn, skin: 0, fuseCount: {}, collection: {} };
    // Without the test for pieces, a townsman would be dressed again each time this runs.
    if (isTownsman(player) && player.wings.pieces.length === 0) dress(player);
  },
  login(player) {
    const { skin, fuseCount, collection } = player.wings;
    const schemeList = schemesOf(player).map(({ id, suitIdList }) => ({ id, suitIdList }));
    return { wingData: { skin, fuseCount, collection, schemeList, ...advancedOf(player) } };
  },
  attributes(player) {
    // Fuses add their totals apart from what is worn.
    const fuses = totalsOfFuses(player.wings.fuseCount, sys);
    const totals = mergeStatsData(totalsOfSchemes(schemesOf(player), sys), fuses);
    return Object.fromEntries(pairsOf(totals));
  },
  buffs(player) {
    const sets = schemesOf(player).flatMap(({ suitIdList }) => suitIdList);
    return buffsOfSets(sets, sys).map(id => {
      // A buff is listed as its id followed by its values as numbers; without a row it is the id
      // alone.
      const { addAttr = [] } = tables.skillbuffRef?.find(({ key }) => key === id) ?? {};
      return [id, ...addAttr.map(Number)];
    });
  },
  shown(player) {
    const worn = schemesOf(player).filter(({ worn }) => worn.length > 0);
    const advanced = advancedOf(player);
    // Somebody with neither worn pieces nor advanced looks shows nothing of wings.
    if (worn.length === 0 && Object.keys(advanced.wingAdvDetail).length === 0) return {};
    const schemeList = worn.map(({ id, worn, suitIdList }) => ({ id, suitIdList, detail: [...worn] }));
    return { wingInfo: { skin: player.wings.skin, schemeList, ...advanced } };
  },
  spent({ wings }, itemId, amount, { count }) {
    if (itemId !== DUST) return;
    // Returned dust is used up first. With 300 returned, spending 350 counts 50 for the task and
    // leaves 0 returned.
    const again = Math.min(wings.returned ?? 0, amount);
    wings.returned = (wings.returned ?? 0) - again;
    count(TaskConditionType.total_wing_cost, amount - again);
  },
  keeps: {
    // Each of the `amount` is a piece of its own, with its own roll and key.
    [ItemType.ItemTypeWing]: (player, itemId, amount, { random }) =>
      Array.from({ length: amount }, () => pieceCame(itemId, addRolled(player, itemId, random))),
  },
  needs: Functions.WINGS,
  services: [
    serve('connector.wingHandler.onWingData', ({ wings }) => ({
      list: wings.pieces.map(piece => pieceCame(piece.equip_id, piece)),
      schemes: SCHEMES.map(id => ({ id, worn: wings.worn[id] ?? {} })),
    })),
    serve('connector.wingHandler.onWingWearAndUpgrade', (player, { primaryKey, scheme }) => {
      const worn = player.wings.worn[scheme] ?? refuse('no such scheme');
      needOpen(player, schemeFunctions[scheme - 1]!);
      const piece = pieceOf(player, primaryKey);
      // Holds across all three schemes, which count at the same time: one piece must not count
      // twice.
      if (schemeOf(player, piece) > 0) refuse('the piece is worn');
      const old = player.wings.pieces.find(({ id }) => id === worn[piece.pos]);
      let left = 0;
      if (old && old.level > 0) {
        // The new piece takes over the dust of the old one on top of its own. With 300 and 100
        // spent, 400 go into its levels, and what is too little for a further level is given back.
        const spent = spentOn(old) + spentOn(piece);
        const reached = sys.getWingUpLevelByCost(piece.equip_id, spent, rowOf(piece).quality);
        left = reached.left;
        setLevel(piece, reached.level);
        // The old piece drops to 0, or its dust would exist twice.
        setLevel(old, 0);
      }
      worn[piece.pos] = piece.id;
      // The piece that was replaced may have been the one that brought the shown look.
      keepLook(player);
      return {
        primaryKey: piece.id,
        scheme,
        oldPrimaryKey: old?.id ?? 0,
        newLv: piece.level,
        newVal: piece.main_val,
        rewardList: giveBack(player, left),
      };
    }),
    serve('connector.wingHandler.onWingUnWear', (player, { pos, scheme }) => {
      const worn = player.wings.worn[scheme];
      if (!worn?.[pos]) refuse('nothing is worn there');
      // The piece keeps its level and goes on to hold its dust.
      worn[pos] = 0;
      keepLook(player);
      return { pos, scheme };
    }),
    serve('connector.wingHandler.onWingUpgrade', (player, { primaryKey, itemNum }) => {
      const piece = pieceOf(player, primaryKey);
      const { quality } = rowOf(piece);
      const before = spentOn(piece);
      // Counts the dust already in the piece together with the offer, and finds the highest level
      // that both reach.
      const { level } = sys.getWingUpLevelByCost(piece.equip_id, before + itemNum, quality);
      if (level <= piece.level) refuse('too little material, or the highest level');
      // What does not lift it stays in the bag.
      const costList = pay(player, [DUST, sys.getCostNumByUpLevel(level, quality) - before]);
      setLevel(piece, level);
      return { primaryKey: piece.id, level, mainVal: piece.main_val, costList };
    }),
    serve('connector.wingHandler.onWingReset', (player, { primaryKey }) => {
      const piece = pieceOf(player, primaryKey);
      const spent = spentOn(piece);
      // A piece at level 0 has nothing to give back.
      if (spent === 0) refuse('nothing to reset');
      setLevel(piece, 0);
      return { reward: giveBack(player, spent) };
    }),
    serve('connector.wingHandler.onWingFuse', (player, { primaryKey, costKey, keep }, { random }) => {
      const piece = pieceOf(player, primaryKey);
      const partner = pieceOf(player, costKey);
      const { quality } = rowOf(piece);
      if (quality < FUSE_QUALITY) refuse('it cannot be fused');
      // The partner is used up, so it must hold no levels, whose dust would be lost with it.
      const isFit = partner.pos === piece.pos && rowOf(partner).quality === quality && partner.level === 0;
      if (!isFit || partner === piece || schemeOf(player, partner) > 0 || partner.lock_status)
        refuse('no partner for the piece');
      // This can still refuse, so it comes before the count is raised and the partner is taken.
      fuseSubs(piece, keep, random);
      const { fuseCount } = player.wings;
      // The count stops at the number of fuses that the last step for this quality asks for.
      fuseCount[quality] = Math.min(fuseMaster(quality, sys).times, (fuseCount[quality] ?? 0) + 1);
      return { primaryKey: piece.id, sub_attr: piece.sub_attr, fuseCount, costList: take(player, [partner]) };
    }),
    serve('connector.wingHandler.onWingRecover', (player, { list }) => {
      const pieces = numbersIn(list).map(key => pieceOf(player, key));
      // A piece named twice would give its dust twice.
      if (pieces.length === 0 || new Set(pieces).size < pieces.length) refuse('no piece, or one twice');
      if (pieces.some(piece => schemeOf(player, piece) > 0 || piece.lock_status))
        refuse('a piece is worn or locked');
      const dust = pieces.reduce((sum, piece) => sum + yieldOf(piece, sys), 0);
      // What the same pieces would yield when new. If they yield 120 and new ones 20, then 100
      // counts as returned dust and 20 as new to the player.
      const own = pieces.reduce((sum, { equip_id }) => sum + yieldOf(plainPiece(equip_id), sys), 0);
      return { costList: take(player, pieces), reward: giveBack(player, dust - own, own) };
    }),
    serve('connector.wingHandler.onWingRedPoint', (player, { primaryKey }) => {
      // A new piece comes with state 1; this clears it once the client has asked.
      pieceOf(player, primaryKey).state = 0;
      return {};
    }),
    serve('connector.wingHandler.onUseWingSkin', (player, { skin }) => {
      if (skin > 0 && !ownsLook(player, skin)) refuse('the look is locked');
      showLook(player, skin);
      return { skin };
    }),
    serve('connector.wingHandler.onCollection', player => {
      const { collection } = player.wings;
      // Kinds marked 2 have had their reward, so a repeated request finds nothing new.
      const fresh = Object.keys(collection).filter(itemId => collection[Number(itemId)] === 1);
      if (fresh.length === 0) refuse('nothing new');
      for (const itemId of fresh) collection[Number(itemId)] = 2;
      // One sum for all new kinds: 3 of them bring 60 gold.
      return { collection, rewards: giveAll(player, [[ItemIdStatic.ItemIdGold, BOOK_GOLD * fresh.length]]) };
    }),
    serve('connector.wingHandler.onSelectWingEquip', (player, { itemId, num, equipId }) => {
      checkGift(itemId, ItemType.ItemTypeWingGift1, equipId);
      if (num < 1) refuse('none');
      const costList = pay(player, [itemId, num]);
      return { costList, rewards: giveAll(player, [[equipId, num]]) };
    }),
    serve('connector.wingHandler.onCustomWingEquipType', (player, { itemId, equipId, attr }) => {
      checkGift(itemId, ItemType.ItemTypeWingGift2, equipId);
      const row = sys.getWingEquipCfg(equipId)!;
      // Entries hold kind, value and library; those whose library the player named are kept.
      const offered = sys
        .getRarityMaxAttrList(row.subAttri)
        .filter(([, , library]) => attr.includes(library));
      const kinds = new Set(offered.map(([kind]) => kind));
      // Four names alone are not enough. An unknown library finds no entry, and two of the same
      // kind count once, so either leaves fewer than four kinds.
      if (attr.length !== 4 || kinds.size !== 4) refuse('not four different sub-attributes');
      const subs = Object.fromEntries(offered.map(([, value, library]) => [library, value]));
      const costList = pay(player, [itemId, 1]);
      // Made with the chosen values and not rolled, unlike pieces that come as items.
      return { costList, rewards: [pieceCame(equipId, add(player, equipId, subs))] };
    }),
  ],
} satisfies Feature;
