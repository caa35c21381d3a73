/*
 * Manages pets, which are ordinary items, so how many a player has is asked of `held`;
 * `player.pets` adds which ones he has met and where they stand in his schemes. Joining, fusing,
 * raising and resetting pay with items and give others without touching the schemes. `answered`
 * then empties the places of pets that are gone and corrects the look shown to others. The current
 * scheme alone gives attributes.
 */
import { compoundPreview } from '#features/pets/compound/compound';
import type { PetStarRow } from '#features/pets/rows';
import { sumOf } from '#server/attributes';
import { type Feature, refuse, type Service, serve } from '#server/feature';
import { type Cost, give, giveAll, held, pay } from '#server/items';
import { LINE_UPS, nameOfLineUp } from '#server/line-ups';
import { isOpenTo } from '#server/open-functions';
import { isTownsman } from '#server/people/townsfolk';
import type { Player } from '#server/players';
import { tables } from '#server/tables';
import { Functions } from '#state/public-def/functions';
import { SkinType } from '#state/public-def/looks';
import { TaskConditionType } from '#state/public-def/tasks';

interface Pets {
  /** All that the player has ever had. */
  known: number[];
  /** Of these, the ones that he has not seen in the list. */
  fresh: number[];
  /**
   * The current scheme, counted from 1.
   */
  scheme: number;
  /** By scheme, the pet of each position, 0 for none. */
  schemes: Record<number, number[]>;
  names: Record<number, string>;
}

declare module '#server/players' {
  interface Player {
    pets: Pets;
  }
}

/** Pets of the lowest quality with which a player begins. */
const FIRST_PETS: readonly Cost[] = [
  [11_101, 3],
  [11_201, 2],
  [11_301, 2],
];

const { positions } = tables.companionConfigRef;
/**
 * By pet, the row of its present star, with its attributes, its level and what the next star
 * costs.
 */
const stars = new Map(tables.companionStarLvRef.map(row => [row.companion, row]));
const types = new Set(tables.companionStarRef.map(({ type }) => type));
const petsOf = (type: number) => tables.companionStarRef.filter(row => row.type === type);

/** Notes pets that came by any way. */
function meet(player: Player): void {
  const { pets } = player;
  for (const { id } of tables.companionStarRef) {
    // A pet stays in `known` after it is used up, so getting it again does not make it fresh once
    // more.
    if (held(player, id) === 0 || pets.known.includes(id)) continue;
    pets.known.push(id);
    pets.fresh.push(id);
  }
}

/**
 * The table check keeps other items that the player holds out of the line-up.
 */
const isOwned = (player: Player, id: number) => stars.has(id) && held(player, id) > 0;

/** Schemes count from 1. */
function lineUp({ pets }: Player, scheme: number): number[] {
  if (scheme < 1 || scheme > LINE_UPS) refuse('no such scheme');
  // A scheme is filled with empty places at first use. Callers get the stored array itself and
  // change places by writing to it.
  pets.schemes[scheme] ??= positions.map(() => 0);
  return pets.schemes[scheme];
}

/**
 * The first number of a position is the stage progress that it needs. Positions count from 1, and
 * one that does not exist needs infinity, so it is closed.
 */
const isOpen = ({ info }: Player, position: number) =>
  (positions[position - 1]?.[0] ?? Number.POSITIVE_INFINITY) <=
  (info.taskConditions?.[TaskConditionType.value_stagePass] ?? 0);

/** A pet that stands elsewhere changes places. */
function deploy(player: Player, id: number, position: number, scheme: number): void {
  if (!isOwned(player, id)) refuse('not owned');
  if (!isOpen(player, position)) refuse('the position is closed');
  const pets = lineUp(player, scheme);
  const before = pets.indexOf(id);
  // With [7, 0, 9], putting 9 in position 1 first moves 7 to the third place, then gives [9, 0,
  // 7]. So no pet stands twice. A pet from outside the line-up pushes out the one that stood
  // there.
  if (before >= 0) pets[before] = pets[position - 1]!;
  pets[position - 1] = id;
}

function compound(player: Player, joined: Iterable<number>) {
  // Each type is previewed with the amounts held before anything is paid.
  const all = [...joined].map(type => compoundPreview(petsOf(type), id => held(player, id)));
  const pairs = (items: { itemId: number; amount: number }[]): Cost[] =>
    items.map(({ itemId, amount }) => [itemId, amount]);
  const made = pairs(all.flatMap(({ synNewPet }) => synNewPet));
  // Has to come before the payment, so that a request that makes nothing costs nothing.
  if (made.length === 0) refuse('nothing to join');
  const costList = pay(player, ...pairs(all.flatMap(({ syncCostPet }) => syncCostPet)));
  return { costList, reward: giveAll(player, made) };
}

/** Other pets become one of another kind. */
function fuse(player: Player, id: number) {
  const row = tables.companionMergeRef.find(each => each.id === id) ?? refuse('no such fusion');
  const costList = pay(player, ...row.cost!);
  return { costList, reward: give(player, row.reward, 1) };
}

/** `next` is the pet that comes of it. */
function starUp(player: Player, next: number) {
  // The rows of the last stars lead to 0.
  const row =
    tables.companionStarLvRef.find(({ upId }) => next > 0 && upId === next) ?? refuse('no such star');
  // The row found is that of the star below `next`: one such pet is used up along with the
  // material.
  const calcCost = pay(player, [row.companion, 1], ...(row.consume ?? []));
  return { calcCost, reward: give(player, next, 1) };
}

/** All that went into a pet comes back, itself without stars first. */
function reset(player: Player, id: number) {
  const spent: Cost[] = [];
  let row: PetStarRow | undefined = stars.get(id);
  // Refuses unknown pets as well as those at level 0.
  if (!row?.lv) refuse('no stars');
  while (row && row.lv > 0) {
    const current: number = row.companion;
    // Goes down one star at a time. If A became B and B became C, resetting C finds B's row and
    // adds its cost, then A's row and its cost, and stops at A, whose level is 0. The player gets
    // A and both costs. What C's own row asks for was never spent, so it is not added.
    row = tables.companionStarLvRef.find(({ upId }) => upId === current);
    spent.push(...(row?.consume ?? []));
  }
  const calcCost = pay(player, [id, 1]);
  return { calcCost, reward: giveAll(player, [[row!.companion, 1], ...spent]) };
}

/** Levels after which townsfolk have pets of a better quality, up to the last one without stars. */
const LEVELS_A_QUALITY = 12;
const BEST_QUALITY = 6;

/** They have a pet for each position. */
function accompany(player: Player): void {
  if (!isOpenTo(player, Functions.PETS)) return;
  const { id, info, pets } = player;
  // Levels 1 to 11 give quality 1, level 12 gives 2, and from level 60 on it is 6.
  const quality = Math.min(BEST_QUALITY, 1 + Math.floor((info.level ?? 1) / LEVELS_A_QUALITY));
  const ofQuality = tables.companionStarRef.filter(row => row.quality === quality);
  // Starting from the player's id varies the choice: with id 7 and five pets, the first position
  // takes index 2 and the second index 3. Closed positions stay 0.
  pets.schemes[1] = positions.map((_, i) =>
    isOpen(player, i + 1) ? ofQuality[(id + i) % ofQuality.length]!.id : 0,
  );
  // The pets must also be held, or `answered` would empty their places again.
  giveAll(
    player,
    lineUp(player, 1).flatMap((pet): Cost[] => (pet > 0 ? [[pet, 1]] : [])),
  );
}

/** Others see the pet of the first position beside him. */
function showFirst(player: Player): void {
  const { scheme, schemes } = player.pets;
  const id = schemes[scheme]?.[0] ?? 0;
  // No look and an empty place both count as 0, so nothing changes between them.
  if ((player.gearLooks?.[SkinType.companion] ?? 0) === id) return;
  player.gearLooks = { ...player.gearLooks, [SkinType.companion]: id };
}

/** The older handler and the newer one do the same. */
const handlers = ['connector.companionHandler', 'connector.companionNewHandler'] as const;
/**
 * Builds the same services once for each handler name.
 */
const both = (serviceOf: (handler: (typeof handlers)[number]) => Service[]) => handlers.flatMap(serviceOf);

export default {
  begin(player) {
    if (!player.pets) {
      player.pets = { known: [], fresh: [], scheme: 1, schemes: {}, names: {} };
      if (isTownsman(player)) accompany(player);
      else giveAll(player, FIRST_PETS);
    }
    // Comes after the first gifts, so that these pets are noted as known and fresh too.
    meet(player);
    showFirst(player);
  },
  login: ({ pets: { known, fresh, scheme, schemes, names } }) => ({
    companionInfo: {
      iCurScheme: scheme,
      infos1: known.map(id => ({ id, iLv: 0 })),
      rpList: fresh,
      schemes: Object.entries(schemes).flatMap(([iSId, ids]) =>
        ids.map((id, i) => ({ iPos: i + 1, id, iSId: Number(iSId) })),
      ),
      schemeNames: names,
    },
  }),
  attributes(player) {
    if (!player.pets) return {};
    // Empty places hold 0, for which no star row adds anything.
    return sumOf(lineUp(player, player.pets.scheme).flatMap(id => stars.get(id)?.attr ?? []));
  },
  answered(player) {
    // Pets that have been used up leave their places.
    const { schemes } = player.pets;
    for (const [scheme, ids] of Object.entries(schemes)) {
      schemes[Number(scheme)] = ids.map(id => (held(player, id) > 0 ? id : 0));
    }
    // Needs the cleared places, since the pet in the first position may be among those gone.
    showFirst(player);
  },
  needs: Functions.PETS,
  services: [
    ...both(handler => [
      serve(`${handler}.onCompanionShangZhen`, (player, { id, iPos, iScheme }) => {
        deploy(player, id, iPos, iScheme);
        return {};
      }),
      serve(`${handler}.onCompanionXiaZhen`, (player, { iPos, iScheme }) => {
        if (!isOpen(player, iPos)) refuse('the position is closed');
        lineUp(player, iScheme)[iPos - 1] = 0;
        return {};
      }),
      serve(`${handler}.onCompanionRulerShangZhen`, (player, { iScheme, infos }) => {
        const pets = lineUp(player, iScheme);
        const open = positions.map((_, i) => i + 1).filter(position => isOpen(player, position));
        const chosen = infos.map(({ id = 0 }) => id).slice(0, open.length);
        if (!chosen.every(id => isOwned(player, id))) refuse('not owned');
        if (new Set(chosen).size < chosen.length) refuse('twice the same pet');
        // Spreads the chosen pets over the open positions in order. If positions 1 and 3 of three
        // are open, [7, 9] becomes [7, 0, 9]; a closed position has index -1 and gets 0. Pets
        // beyond the number of open positions were cut off above.
        for (const i of positions.keys()) pets[i] = chosen[open.indexOf(i + 1)] ?? 0;
        return { infos: pets.map((id, i) => ({ iPos: i + 1, id, iSId: iScheme })) };
      }),
      serve(`${handler}.onCompanionCompoundAll`, player => compound(player, types)),
      serve(`${handler}.onCompanionUpgradeOne`, (player, { id }) => starUp(player, id)),
      serve(`${handler}.onCompanionTrans`, (player, { iScheme }) => {
        // Called for its check of the number, which must pass before the scheme becomes current.
        lineUp(player, iScheme);
        player.pets.scheme = iScheme;
        return {};
      }),
      serve(`${handler}.onCompanionSchemeName`, (player, { iScheme, sName }) => {
        lineUp(player, iScheme);
        player.pets.names[iScheme] = nameOfLineUp(sName);
        return {};
      }),
    ]),
    serve('connector.companionNewHandler.onCompanionCompoundOne', (player, { type }) =>
      compound(player, [type]),
    ),
    serve('connector.companionNewHandler.onCompanionFuse', (player, { id }) => fuse(player, id)),
    serve('connector.companionNewHandler.onCompanionReset', (player, { id }) => reset(player, id)),
    serve('connector.companionNewHandler.onUnlockList', player => {
      // Picks up pets that have come since the player was last looked at.
      meet(player);
      return { unlockList: player.pets.known };
    }),
    serve('connector.companionNewHandler.onCompanionRedPoint', player => {
      player.pets.fresh = [];
      return {};
    }),
  ],
} satisfies Feature;
