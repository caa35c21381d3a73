/*
 * Stores a player's pieces, and lets him wear, strengthen, refine and decompose them or take them
 * from chests. Pieces lie in one list, and `worn` points to them by key, while levels and
 * experience belong to the position and so survive a change of piece. Requests that give pieces
 * away pass them through `given`, which checks, before `take` removes them. New pieces come in
 * through `win`, which may turn them into stones, or through `keep`, which does not. Login data,
 * attributes and the view for others are worked out from the worn pieces when asked for.
 */
import {
  LOWEST_QUALITY,
  POSITIONS,
  SysHolyEquip,
  TOP_QUALITY,
} from '#features/holy-equipment/sys-holy-equip';
import {
  AutoRecover,
  capOf,
  type HolyEquipRecord,
  LISTED,
  scoreOfPiece,
  totalScoreOf,
  totalsOfSet,
} from '#features/holy-equipment/values';
import type { ItemChange } from '#messages/records/item-change';
import { type Uint64, uint64ToNumber } from '#messages/uint64';
import { type Attributes, type Context, type Feature, numbersIn, refuse, serve } from '#server/feature';
import { type Cost, giveAll, itemRow, newPieceKey, pay, pieceCame, pieceGone } from '#server/items';
import { isOpenTo } from '#server/open-functions';
import { isTownsman } from '#server/people/townsfolk';
import { openingLevel } from '#server/people/usual-progress';
import type { Player } from '#server/players';
import { Random } from '#server/random';
import { tables } from '#server/tables';
import { cardText } from '#state/chat-cards';
import { AttrNames } from '#state/public-def/attributes';
import { ChannelType, ChatMsgType } from '#state/public-def/chat';
import { Functions } from '#state/public-def/functions';
import { ItemType } from '#state/public-def/items';
import { TaskConditionType } from '#state/public-def/tasks';

type ByPosition = Record<number, number>;

declare module '#server/players' {
  interface Player {
    holy: {
      pieces: HolyEquipRecord[];
      /** Keys of the worn pieces; 0 for none. */
      worn: ByPosition;
      levels: ByPosition;
      /** Experience towards the next level. */
      exps: ByPosition;
      /** Quality to 2 where pieces are decomposed as they come. */
      recoverSet: Record<number, number>;
      /** Pieces that went so, and what they gave, until there are enough for a notice. */
      recovered?: { cost: ItemChange[]; reward: Cost[] };
    };
  }
}

/** A notice for each would come in the way of who plays on. */
const PIECES_A_NOTICE = 5;

const sys = new SysHolyEquip(tables);
const { holyEquipStrPop1, holyEquipStrPop2, holyEquipStrPopEXP1, holyEquipStrPopEXP2, holyEquipRefinePop } =
  sys.holyParameter;
/**
 * Experience that one stone of each kind gives. An item that is not in this map is refused as a
 * cost of strengthening.
 */
const stones = new Map([
  [holyEquipStrPop1, holyEquipStrPopEXP1],
  [holyEquipStrPop2, holyEquipStrPopEXP2],
]);

const rowOf = ({ equip_id }: HolyEquipRecord) => sys.getHolyEquipCfg(equip_id)!;

/**
 * A position with 0 or no entry matches no piece, which holds as long as no piece has the key 0.
 */
function wornAt({ holy }: Player, position: number): HolyEquipRecord | undefined {
  return holy.pieces.find(({ id }) => id === holy.worn[position]);
}

/**
 * Empty positions drop out, so the result has no gaps and follows the order of `POSITIONS`.
 */
const wornBy = (player: Player): HolyEquipRecord[] =>
  POSITIONS.flatMap(position => wornAt(player, position) ?? []);

/**
 * Looking at the piece's own position is enough, because wearing refuses a piece for another one.
 */
const isWorn = ({ holy }: Player, { id, pos }: HolyEquipRecord) => holy.worn[pos] === id;

function pieceOf({ holy }: Player, key: Uint64): HolyEquipRecord {
  return holy.pieces.find(({ id }) => id === uint64ToNumber(key)) ?? refuse('no such piece');
}

/** Pieces that the player gives away for something. */
function given(player: Player, keys: readonly Uint64[]): HolyEquipRecord[] {
  // The same key finds the same object again, so a repeated key makes the set below smaller than
  // the list: two equal keys give 2 pieces but a set of 1.
  const pieces = keys.map(key => pieceOf(player, key));
  if (new Set(pieces).size < pieces.length) refuse('a piece twice');
  if (pieces.some(piece => isWorn(player, piece) || piece.lock_status)) refuse('a piece is worn or locked');
  return pieces;
}

/**
 * Matches by identity, so the pieces must be the very objects of the player's list. It does not
 * clear `worn`; callers have to pass pieces that `given` has found not to be worn. The list is
 * replaced, not changed in place, so a reference taken earlier still shows the old pieces.
 */
function take({ holy }: Player, gone: readonly HolyEquipRecord[]): ItemChange[] {
  holy.pieces = holy.pieces.filter(piece => !gone.includes(piece));
  return gone.map(({ equip_id, id }) => pieceGone(equip_id, id));
}

/**
 * Draws distinct attributes by removing each drawn name from the list, so the library needs at
 * least `attrNumber` names, and the list must not be one that others share. The value lies evenly
 * within its range: from 10 to 20, a draw of 0.5 gives 10 + 10 * 0.5 = 15.
 */
function roll(equipId: number, random: Random): Attributes {
  const { attrNumber, attrLibrary } = sys.getHolyEquipCfg(equipId)!;
  const ranges = sys.getHolyEquipRarityAttrCfg(attrLibrary);
  const names = sys.getRarityAttrRandomList(attrLibrary);
  return Object.fromEntries(
    Array.from({ length: attrNumber }, () => {
      const [name] = names.splice(random.below(names.length), 1);
      const [least, most] = ranges[name!]!;
      return [AttrNames[name!], Math.round(least + (most - least) * random.next())];
    }),
  );
}

/**
 * Takes a fresh key, but does not put the piece into the player's list; that is left to the
 * caller.
 */
function newPiece(player: Player, equipId: number, attr: Attributes): HolyEquipRecord {
  return {
    id: newPieceKey(player),
    equip_id: equipId,
    pos: sys.getPosTypeById(equipId),
    refine_lv: 0,
    attr,
    lock_status: 0,
  };
}

/** Pieces that the player keeps, one for each set of rare attributes. */
function keep(player: Player, equipId: number, attrs: Attributes[], { reach }: Context): ItemChange[] {
  const { pieces } = player.holy;
  const came = attrs.map(attr => newPiece(player, equipId, attr));
  pieces.push(...came);
  // Reported after the push, so the count includes the new pieces: with 2 of this id held and 3
  // coming, it is 5. Worn ones count too.
  reach(
    TaskConditionType.other_has_holyEquip,
    pieces.filter(({ equip_id }) => equip_id === equipId).length,
    equipId,
  );
  return came.map(piece => pieceCame(equipId, piece));
}

const rolls = (equipId: number, amount: number, random: Random): Attributes[] =>
  Array.from({ length: amount }, () => roll(equipId, random));

/** Pieces that come unasked. Those of a quality that the player does not want become stones at once. */
function win(player: Player, equipId: number, amount: number, context: Context): ItemChange[] {
  const { holy } = player;
  // Rolled before the setting is looked at, because decomposed pieces also appear in the notice
  // with their attributes.
  const attrs = rolls(equipId, amount, context.random);
  const { quality, recover } = sys.getHolyEquipCfg(equipId)!;
  if (holy.recoverSet[quality] !== AutoRecover.on) return keep(player, equipId, attrs, context);
  // One entry stands for the whole amount: 3 pieces that give 2 stones each make a single entry of
  // 6.
  const reward = recover.map(([itemId, each]): Cost => [itemId, each * amount]);
  const before = holy.recovered ?? { cost: [], reward: [] };
  // These pieces get keys and attributes like real ones, but never enter the player's list; they
  // exist for the notice.
  const cost = attrs.map(attr => ({
    itemId: equipId,
    amount: -1,
    context: JSON.stringify(newPiece(player, equipId, attr)),
  }));
  holy.recovered = { cost: [...before.cost, ...cost], reward: [...before.reward, ...reward] };
  return giveAll(player, reward);
}

/** Costs of both kinds go only when all of them are there. */
function strengthen(
  player: Player,
  position: number,
  costList: Readonly<Record<number, number>>,
  keys: readonly Uint64[] = [],
) {
  const { exps, levels } = player.holy;
  const worn = wornAt(player, position) ?? refuse('nothing is worn there');
  const level = levels[position] ?? 0;
  // The cap comes from the piece worn now. After a change to a weaker piece the level may lie
  // above it; the level then stays, and raising is refused.
  const cap = capOf(worn, sys);
  if (level >= cap) refuse('the highest level');
  const spent = Object.entries(costList).map(([itemId, amount]): Cost => [Number(itemId), amount]);
  // Checked before anything is paid, so a bad key costs no stones.
  const fed = given(player, keys);
  const gains = [
    ...spent.map(([itemId, amount]) => amount * (stones.get(itemId) ?? refuse('no stone'))),
    ...fed.map(piece => rowOf(piece).strExp),
  ];
  const gain = gains.reduce((sum, each) => sum + each, 0);
  if (gain <= 0) refuse('nothing to learn from');
  // Amounts of 0 are left out of the payment. Paying comes first because it can still refuse,
  // whereas the pieces have been checked already; the other way round, a lack of stones would cost
  // the player his pieces.
  const changes = [...pay(player, ...spent.filter(([, amount]) => amount > 0)), ...take(player, fed)];
  const total = (exps[position] ?? 0) + gain;
  // Without a level to reach, the old one stays and the experience just grows. If the levels
  // passed take 300 and the total is 340, 40 remain. At the cap the remainder may be larger than a
  // level needs; it is kept, and counts at the next raise with a better piece.
  const reached = sys.getUpLvByExp(level, total, cap)?.level ?? level;
  levels[position] = reached;
  exps[position] = total - sys.getPassLvExp(level, reached);
  return { pos: position, lv: reached, exp: exps[position], costList: changes };
}

/** A chest of that type with the piece that it shall become. */
function checkChest(itemId: number, type: ItemType, equipId: number): void {
  if (itemRow(itemId)?.type !== type) refuse('no such chest');
  if (!sys.piecesOf(itemId).some(({ id }) => id === equipId)) refuse('not in the chest');
}

/** Level from which townsfolk wear holy equipment, and levels for each further quality. */
const FIRST_LEVEL = openingLevel(Functions.HOLY_EQUIPMENT);
const LEVELS_A_QUALITY = 6;

function dress(player: Player): void {
  const level = player.info.level ?? 1;
  if (!isOpenTo(player, Functions.HOLY_EQUIPMENT)) return;
  // With an opening level of 30, levels 30 to 35 would give the lowest quality and 36 to 41 the
  // next, until the top quality ends the climb.
  const quality = Math.min(
    TOP_QUALITY,
    LOWEST_QUALITY + Math.floor((level - FIRST_LEVEL) / LEVELS_A_QUALITY),
  );
  // Seeded with the player's id, as `begin` hands on no source of chance.
  const random = new Random(player.id);
  for (const position of POSITIONS) {
    // The tables must have a row for each position at the chosen quality, as a missing one is not
    // handled here.
    const row = tables.holyEquipRef.find(row => row.type === position && row.quality === quality)!;
    const piece = newPiece(player, row.id, roll(row.id, random));
    player.holy.pieces.push(piece);
    player.holy.worn[position] = piece.id;
    // Between 10 and 1 below the player's level: at 60, from 50 to 59.
    player.holy.levels[position] = level - 10 + random.below(10);
  }
}

/** Somebody is proud of what he wears. */
function showOff(speaker: Player): string | undefined {
  // Sorting in place is harmless here, since `wornBy` builds a new array. With nothing worn,
  // `data` is undefined and there is no text.
  const [data] = wornBy(speaker).sort((a, b) => scoreOfPiece(b, sys) - scoreOfPiece(a, sys));
  return data && cardText(ChatMsgType.HOLY_EQUIP, { data });
}

/** Pieces for six positions: what they are, and what is done with them. */
export default {
  begin(player) {
    player.holy ??= { pieces: [], worn: {}, levels: {}, exps: {}, recoverSet: {} };
    // The check for no pieces keeps a townsman from getting a second set when `begin` runs again.
    if (isTownsman(player) && player.holy.pieces.length === 0) dress(player);
  },
  login(player) {
    const { worn, levels, exps, recoverSet } = player.holy;
    const set = { equipDetail: worn, lvDetail: levels, expDetail: exps, recoverSet };
    return { holyEquip: { ...set, totalScore: totalScoreOf(wornBy(player), sys) } };
  },
  attributes(player) {
    const totals = totalsOfSet(wornBy(player), player.holy.levels, sys);
    // Rounded down once, after the sums are made, so that fractions of single pieces still add up.
    return Object.fromEntries(totals.map(({ id, num }) => [id, Math.floor(num)]));
  },
  shown(player) {
    const worn = wornBy(player);
    if (worn.length === 0) return {};
    // A position raised to 90 that now holds a piece with a cap of 30 shows 90 in `lvDetail` and
    // 30 in `lvEffect`.
    const { levels } = player.holy;
    // What counts of the levels.
    const lvEffect = worn.map(piece => [piece.pos, Math.min(levels[piece.pos] ?? 0, capOf(piece, sys))]);
    return { holyEquip: { equipDetail: worn, lvDetail: levels, lvEffect: Object.fromEntries(lvEffect) } };
  },
  answered({ holy }, { push }) {
    const { recovered } = holy;
    // Counts pieces, not wins: two wins of 3 pieces make 6 and are enough, while one win of 3
    // waits for more.
    if (!recovered || recovered.cost.length < PIECES_A_NOTICE) return;
    delete holy.recovered;
    const itemId = recovered.reward[0]?.[0];
    // The notice names one item, that of the first entry, with the amounts of all entries added
    // up: two entries of 6 become 12. The items themselves were given when the pieces came.
    const amount = recovered.reward.reduce((sum, [, each]) => sum + each, 0);
    push('onHolyEquipAutoRecover', { reason: LISTED, cost: recovered.cost, reward: [{ itemId, amount }] });
  },
  keeps: { [ItemType.ItemTypeHolyEquip]: win },
  gossip: [{ channel: ChannelType.WORLD, text: showOff }],
  needs: Functions.HOLY_EQUIPMENT,
  otherNeeds: {
    'connector.holyEquipHandler.onHolyEquipRefine': Functions.REFINING,
  },
  services: [
    serve('connector.holyEquipHandler.onGetHolyEquipBag', ({ holy }, { pos }) => ({
      list: holy.pieces.filter(piece => piece.pos === pos).map(piece => pieceCame(piece.equip_id, piece)),
    })),
    serve('connector.holyEquipHandler.onHolyEquipWear', (player, { primaryKey, pos }) => {
      const piece = pieceOf(player, primaryKey);
      if (piece.pos !== pos) refuse('a piece for another position');
      if (isWorn(player, piece)) refuse('the piece is worn');
      // The piece worn before stays in the list and becomes free to be given away. Level and
      // experience of the position are untouched.
      player.holy.worn[pos] = piece.id;
      return { primaryKey: piece.id, pos };
    }),
    serve('connector.holyEquipHandler.onHolyEquipUnWear', (player, { pos }) => {
      if (!wornAt(player, pos)) refuse('nothing is worn there');
      // Level and experience remain for the next piece worn here.
      player.holy.worn[pos] = 0;
      return { pos };
    }),
    serve('connector.holyEquipHandler.onSetHolyEquipStatus', (player, { primaryKey, status }) => {
      // 1 locks and 0 unlocks; a locked piece can still be worn, but `given` refuses it.
      if (status > 1) refuse('no such status');
      const piece = pieceOf(player, primaryKey);
      piece.lock_status = status;
      return { primaryKey: piece.id, status };
    }),
    serve('connector.holyEquipHandler.onHolyEquipUpgrade', (player, { pos, costList, holyEquip }) =>
      strengthen(player, pos, costList, holyEquip),
    ),
    serve('connector.holyEquipHandler.onNewHolyEquipUpgrade', (player, { pos, costList }) =>
      strengthen(player, pos, costList),
    ),
    serve(
      'connector.holyEquipHandler.onHolyEquipRefine',
      (player, { primaryKey, num, holyEquip }, { random }) => {
        const piece = pieceOf(player, primaryKey);
        if (!isWorn(player, piece) || rowOf(piece).quality !== TOP_QUALITY) refuse('it cannot be refined');
        const level = piece.refine_lv;
        // The row of the present refine level sets the limits and the chances of the next step; no
        // row means that there is no next step.
        const row = sys.getHolyRefineCfg(level) ?? refuse('the highest level');
        const fed = given(player, holyEquip);
        if (fed.length === 0 || fed.length > row.holyEquipNumer || num > row.propsNumber)
          refuse('too little or too much');
        // Food must be of top quality and refined no further than the piece itself. As `given`
        // refuses worn pieces, the piece cannot be its own food.
        if (fed.some(each => rowOf(each).quality !== TOP_QUALITY || each.refine_lv > level))
          refuse('no piece for refining');
        const costs = num > 0 ? pay(player, [holyEquipRefinePop, num]) : [];
        const chances = fed.map(({ refine_lv }) => row.Probability[refine_lv] ?? 0);
        // Items and pieces add to one chance: 3 items at 5 each and two pieces at 20 each make 55.
        const chance = chances.reduce((sum, each) => sum + each, num * row.propProbability);
        // A miss costs the same as a hit, since payment and pieces go either way. The answer shows
        // the outcome by its old and new level.
        if (random.hits(chance)) piece.refine_lv++;
        const costList = [...costs, ...take(player, fed)];
        return { primaryKey: piece.id, old_lv: level, new_lv: piece.refine_lv, costList };
      },
    ),
    serve('connector.holyEquipHandler.onHolyEquipRecover', (player, { list }) => {
      const pieces = given(player, numbersIn(list));
      if (pieces.length === 0) refuse('no piece');
      const costList = take(player, pieces);
      return {
        costList,
        reward: giveAll(
          player,
          pieces.flatMap(piece => rowOf(piece).recover),
        ),
      };
    }),
    serve('connector.holyEquipHandler.onHolyEquipRecoverSet', (player, { list }) => {
      // Keys of an object arrive as strings, hence the conversion. The top quality cannot be set,
      // so such pieces are not decomposed as they come.
      const isSetting = ([quality, value]: [string, number]) =>
        Number(quality) < TOP_QUALITY && (value === AutoRecover.off || value === AutoRecover.on);
      if (!Object.entries(list).every(isSetting)) refuse('no such setting');
      // Replaces the former settings as a whole: a quality that the list leaves out is no longer
      // decomposed, and an empty list clears them.
      player.holy.recoverSet = { ...list };
      return { list };
    }),
    // Whoever chooses a piece wants it, whatever he lets decompose.
    serve('connector.holyEquipHandler.onSelectHolyEquip', (player, { itemId, num, equipId }, context) => {
      checkChest(itemId, ItemType.ItemTypeHolyEquipGift1, equipId);
      if (num < 1) refuse('none');
      // Paid before the pieces are made, so a lack of chests leaves no pieces behind. One chest
      // gives one piece.
      const costList = pay(player, [itemId, num]);
      return { costList, rewards: keep(player, equipId, rolls(equipId, num, context.random), context) };
    }),
    serve('connector.holyEquipHandler.onCustomHolyEquip', (player, body, context) => {
      const { itemId, equipId, attrId1, attrId2 } = body;
      checkChest(itemId, ItemType.ItemTypeHolyEquipGift2, equipId);
      const offered = sys.getAllCustomHolyRareAttrList(itemId);
      // Needed before the attributes are put together, because two equal ids would merge into one
      // key and leave a piece with a single attribute.
      if (attrId1 === attrId2) refuse('the same attribute twice');
      // The request names ids alone; the values come from what the chest offers.
      const attr = Object.fromEntries(
        [attrId1, attrId2].map(id => [id, offered[id] ?? refuse('an attribute that is not offered')]),
      );
      const costList = pay(player, [itemId, 1]);
      return { costList, rewards: keep(player, equipId, [attr], context) };
    }),
  ],
} satisfies Feature;
