/*
 * Runs a player's manor: plots that are sown, hastened and reaped, buildings that grow by timers,
 * and visits to other manors. The lasting state is in `player.manor`, while the ends of building
 * work and the daily video counts are in `player.cycles`. Services check a request, take the
 * payment and only then change the field, answering with records made by `cellRecord` and
 * `manorOf`. Plots and buildings are numbered from 1 but stored from 0. Stealing and chasing are
 * left to `thefts`, which also decides how much of a crop remains.
 */
import { buildTimers, ManorEffect } from '#features/manor/rows';
import type { ManorCell, ManorInfo } from '#messages/records/manor';
import { systemUsed } from '#server/activities/system-use';
import { sumOf } from '#server/attributes';
import { contextOf } from '#server/context';
import { type Context, type Feature, refuse, serve, type World } from '#server/feature';
import { boughtOf, buy } from '#server/features/shop/index';
import { type Cost, change, giveAll, held, pay } from '#server/items';
import { isOpenTo } from '#server/open-functions';
import { fightToWatch } from '#server/people/shared-fights';
import { isTownsman, peopleAbout } from '#server/people/townsfolk';
import { openingLevel } from '#server/people/usual-progress';
import { looksOf, type Player, showOf } from '#server/players';
import { luckOf } from '#server/random';
import { tables } from '#server/tables';
import { timer } from '#server/timers';
import { ErrorCodes } from '#startup/error-utils';
import { dayNumber } from '#startup/game-calendar';
import { SystemActiveType } from '#state/public-def/activities';
import { ChatBattleType } from '#state/public-def/chat';
import { CycleOperType } from '#state/public-def/counters';
import { Functions } from '#state/public-def/functions';
import { HomeManorItem } from '#state/public-def/items';
import { _ShopType } from '#state/public-def/shops';
import { logOf } from './log';
import {
  type Cell,
  cellsOf,
  EMPTY,
  finishBuildings,
  growthTime,
  isUnlocked,
  parameters,
  plotsOf,
  sys,
} from './state';
import * as thefts from './thefts';

const { Item_manure_1, Item_manure_2, Item_seed_1 } = HomeManorItem;
const { Day0_homeManorAd, Day0_homeSeedAd, Day0_homeManorBuild } = CycleOperType;

const PLOTS = sys.homeFincaRefs.length;
const BUILDINGS = buildTimers.length;

// What players see of it

function cellRecord(owner: Player, plot: number, cell: Cell, world: World): ManorCell {
  const { type, time } = cell;
  const row = sys.cropOf(type);
  // A type without a crop row is shown as an empty plot.
  if (!row) return { id: plot, type: 0, num: 0, time: 0 };
  const theft = thefts.theftAt(owner, plot, cell, world.now);
  // If the thief cannot be found, the record simply lacks the fields about him.
  const thief = theft && world.players.find(theft.thief);
  return {
    id: plot,
    type,
    time,
    num: thefts.leftOn(owner, plot, cell, world.now),
    newOut: Object.fromEntries(row.output2),
    reapcount: thefts.theftsFrom(owner, plot, cell),
    ...(thief && {
      reapuid: theft.thief,
      reapendtime: theft.end,
      roleType: thief.info.roleType,
      skins: looksOf(thief),
    }),
  };
}

/** As everybody sees it. */
function manorOf(owner: Player, world: World): ManorInfo {
  // Includes only what visitors may see; `ownManor` adds the times that concern the owner alone.
  const { lv, exp, builds } = owner.manor;
  return {
    lv,
    exp,
    cell: cellsOf(owner, world.now).map((cell, i) => cellRecord(owner, i + 1, cell, world)),
    builds: builds.map((level, i) => ({ id: i + 1, lv: level, time: owner.cycles[buildTimers[i]!] ?? 0 })),
    runList: thefts.runaways(world, owner).map(theft => thefts.thiefRecord(world, theft)),
    hasprivilege: Number(isUnlocked(owner)),
  };
}

/** What the greenhouse has grown over night. The client finds it in the bag at its next login. */
function takeSeeds(player: Player, { now }: World): void {
  const { manor } = player;
  // Runs both at `begin` and on a new day, so the stored day keeps it to one gift. While the manor
  // is closed the day is not noted, and the gift can still come later that day.
  if (isTownsman(player) || manor.seedsOf === dayNumber(now) || !isOpenTo(player, Functions.MANOR)) return;
  manor.seedsOf = dayNumber(now);
  const { builds } = manor;
  // Sums the seed effect over all buildings at their present levels.
  const seeds = builds.reduce(
    (sum, level, i) => sum + sys.buildingEffect(i + 1, level, ManorEffect.seeds),
    0,
  );
  change(player, Item_seed_1, seeds);
}

function ownManor(player: Player, world: World): ManorInfo {
  const { raid, manor } = player;
  return {
    ...manorOf(player, world),
    flushtime: manor.flushtime,
    reaptime: raid?.begin,
    endtime: raid?.end,
  };
}

/** Somebody else's, as it is now. */
function ownerOf(world: World, uid: number): Player {
  const owner = world.players.find(uid);
  if (!owner || !isOpenTo(owner, Functions.MANOR)) refuse('nobody with a manor');
  // Work that has run out is completed first, so that a visitor sees the manor as of now even if
  // its owner has been away.
  finishBuildings(owner, world.now);
  return owner;
}

/**
 * `ripe` counts the plots that can be stolen from, and the list of friends is sorted by it.
 */
const neighbour = (owner: Player, world: World) => ({
  ...showOf(owner),
  fightScore: String(contextOf(owner).totals().fightScore),
  manorLv: owner.manor.lv,
  ripe: owner.manor.cells.filter((_, i) => thefts.canSteal(owner, i + 1, world.now)).length,
});

// The field

const isFree = ({ type }: Cell): boolean => type === 0;

/** Numbers of the plots that the player has. */
const ownPlots = (player: Player): number[] => Array.from({ length: plotsOf(player) }, (_, i) => i + 1);

/** What was sown while a card opened the plot is still his. */
function cellAt(player: Player, plot: number): Cell {
  const cell = player.manor.cells[plot - 1] ?? refuse('no such plot');
  // Only an empty plot beyond the open ones is refused; a planted one can still be reaped.
  if (isFree(cell) && plot > plotsOf(player)) refuse('not open');
  return cell;
}

/**
 * Does not take the seed or check that the plot is free; callers do both before.
 */
function sow(player: Player, plot: number, seed: number, world: World): ManorCell {
  const type = sys.homeFincaAwardRefs.find(row => row.seed === seed)?.id ?? refuse('no seed');
  // `time` is the moment of ripeness: sown at 1000 with 600 seconds to grow, it holds 1600.
  const cell = { type, time: world.now + growthTime(player, type) };
  player.manor.cells[plot - 1] = cell;
  return cellRecord(player, plot, cell, world);
}

/**
 * A crop whose time has come still does not count as ripe while `theftAt` finds a theft on it.
 */
const isRipe = (player: Player, plot: number, { now }: World): boolean => {
  const cell = cellAt(player, plot);
  return !isFree(cell) && cell.time <= now && !thefts.theftAt(player, plot, cell, now);
};

/** Of several plots at once. */
function reap(player: Player, plots: readonly number[], world: World) {
  const { manor } = player;
  const goods = plots.flatMap((plot): Cost[] => {
    const cell = cellAt(player, plot);
    const { output, output2, exp } = sys.cropOf(cell.type)!;
    // Has to be worked out before the plot is emptied, since it depends on the cell.
    const num = thefts.leftOn(player, plot, cell, world.now);
    // A fresh copy for each plot, so that no two plots share one object and `EMPTY` stays
    // unchanged.
    manor.cells[plot - 1] = { ...EMPTY };
    manor.exp += exp;
    return [[output[0], num], ...output2];
  });
  systemUsed(player, SystemActiveType.homeReap, plots.length);
  // A function rather than a value, because `manor.lv` changes within the loop.
  const row = () => sys.homeManorlvRefs[manor.lv - 1]!;
  // One harvest can bring several levels. If the first two rows ask for 100 and 120, then 250
  // points at level 1 leave 150 at level 2 and 30 at level 3.
  while (manor.exp >= row().exp && manor.lv < sys.homeManorlvRefs.length) {
    manor.exp -= row().exp;
    manor.lv++;
  }
  // At the highest level experience stops at what its row names instead of piling up.
  if (manor.lv === sys.homeManorlvRefs.length) manor.exp = Math.min(manor.exp, row().exp);
  return { reward: giveAll(player, goods), lv: manor.lv, exp: manor.exp };
}

const isGrowing = (player: Player, plot: number, { now }: World): boolean => cellAt(player, plot).time > now;

function manureTime(itemId: number): number {
  // The item id comes from the client, and other items must not be spent as manure.
  if (itemId !== Item_manure_1 && itemId !== Item_manure_2) refuse('no manure');
  return sys.manureTimeOf(itemId);
}

/** A video, some times a day, brings something. */
function watched(player: Player, counter: CycleOperType, most: number): void {
  // A missing counter is 0. With `most` 3, the videos seen at 0, 1 and 2 count and the next is
  // refused.
  const seen = player.cycles[counter] ?? 0;
  if (seen >= most) refuse('no more today');
  player.cycles[counter] = seen + 1;
}

/** Seconds until somebody comes who was called. */
const WAY = 20;

/**
 * Both people are looked up when the timer fires, as only their ids were stored.
 */
const helperComes = timer(
  'somebody chases thieves for a player',
  (world, { owner, helper }: { owner: number; helper: number }) => {
    const player = world.players.find(owner);
    const friend = world.players.find(helper);
    if (!player || !friend) return;
    // Thieves still at work come before those running away, and a helper is never set on himself.
    // With nobody left to chase, nothing happens.
    const [theft] = [...thefts.atWork(player, world.now), ...thefts.runaways(world, player)].filter(
      ({ thief }) => thief !== helper,
    );
    if (theft) thefts.chase(world, friend, player, theft.thief);
  },
);

/** Of the calls for help that stand in the chat, those to the manor. */
const AT_MANOR = 2;

/** The manor: a field that others steal from, and houses that grow. */
export default {
  needs: Functions.MANOR,
  // Cards in the chat ask for it.
  otherNeeds: { 'area.homeManorHandler.onDetailFightRead': null },
  // A saved manor is kept, and only a missing one is built. For townsmen the levels are then set
  // anew each time, to suit their player level.
  begin(player, context) {
    const { now } = context;
    const builds = Array<number>(BUILDINGS).fill(1);
    // Each plot needs an object of its own, because hastening changes `time` in place.
    const cells = Array.from({ length: PLOTS }, () => ({ ...EMPTY }));
    player.manor ??= { lv: 1, exp: 0, cells, builds, flushtime: now };
    takeSeeds(player, context);
    if (!isTownsman(player)) return;
    const { level = 1 } = player.info;
    // At player level 50, with an opening level of 20, this gives (50 - 20) / 2 = 15; the result
    // stays within 1 and 30.
    const lv = Math.max(1, Math.min(30, Math.floor((level - openingLevel(Functions.MANOR)) / 2)));
    const luck = luckOf('manor', player.id);
    // With `lv` 15 the bound is 8, so each building gets a level from 1 to 8.
    Object.assign(player.manor, { lv, builds: builds.map(() => 1 + luck.below(Math.ceil(lv / 2))) });
  },
  newDay: takeSeeds,
  asked(player, context) {
    // Comes before the thieves, and is done even if the manor is not open.
    finishBuildings(player, context.now);
    if (isOpenTo(player, Functions.MANOR)) thefts.awaitThieves(context, player);
  },
  attributes({ manor: { lv, builds } }) {
    // The entry for level n stands at index n - 1; buildings without attributes add nothing.
    const houses = builds.flatMap((level, i) => sys.getManorBuildById(i + 1)?.list[level - 1]?.attr ?? []);
    return sumOf([...(sys.homeManorlvRefs[lv - 1]?.attr ?? []), ...houses]);
  },
  calledForHelp(player, { helpType }, friend, context) {
    if (helpType !== AT_MANOR) return;
    // A call to nobody in particular goes to a random one of the people about, who may be none.
    const helper = friend ?? context.random.pick(peopleAbout(context, player));
    // Only townsmen are sent by timer; a friend who is a real player has to come by himself.
    if (helper && isTownsman(helper))
      context.after(WAY, helperComes, { owner: player.id, helper: helper.id });
  },
  fights: {
    [ChatBattleType.MANOR]: ({ manorFights }, { dtMill }) =>
      manorFights?.find(each => each.dtMill === dtMill),
  },
  videos: Object.fromEntries(
    buildTimers.map(timer => [
      timer,
      (player: Player, { now }: Context) => {
        const end = player.cycles[timer] ?? 0;
        // Refused before `watched`, so that a video for an idle building does not use up one of
        // the day.
        if (end <= now) refuse('nobody builds there');
        watched(player, Day0_homeManorBuild, parameters.buildAds);
        // The end of the work, brought forward by the time that a video saves.
        return end - parameters.buildAdTime;
      },
    ]),
  ),
  services: [
    serve('area.homeManorHandler.onManorInfo', (player, _, context) => ownManor(player, context)),
    serve('area.homeManorHandler.onOtherManorInfo', (_, { uid }, context) => {
      const owner = ownerOf(context, uid);
      return { ...manorOf(owner, context), uid };
    }),
    serve('area.homeManorHandler.onSeed', (player, { id, sid }, context) => {
      if (!isFree(cellAt(player, id))) refuse('something grows there');
      // Wrapped in a function so that sowing happens after the payment.
      const sown = () => sow(player, id, sid, context);
      // `sow` would refuse an unknown seed too, but only after the item had been paid.
      if (!sys.homeFincaAwardRefs.some(({ seed }) => seed === sid)) refuse('no seed');
      const costList = pay(player, [sid, 1]);
      return { ...sown(), costList };
    }),
    serve('area.homeManorHandler.onQuickSeed', (player, { sid }, context) => {
      if (!isUnlocked(player)) refuse('not without the card');
      if (!sys.homeFincaAwardRefs.some(({ seed }) => seed === sid)) refuse('no seed');
      const free = ownPlots(player).filter(plot => isFree(cellAt(player, plot)));
      // With 6 free plots and 4 seeds the first 4 plots are sown, so the payment below is covered.
      const plots = free.slice(0, held(player, sid));
      if (plots.length === 0) refuse('no seeds', ErrorCodes.manor_item_not_enough);
      const costList = pay(player, [sid, plots.length]);
      return { costList, info: plots.map(plot => sow(player, plot, sid, context)) };
    }),
    serve('area.homeManorHandler.onReap', (player, { id }, context) => {
      if (!isRipe(player, id, context)) refuse('not ripe');
      return reap(player, [id], context);
    }),
    serve('area.homeManorHandler.onQuickReap', (player, _, context) => {
      if (!isUnlocked(player)) refuse('not without the card');
      // Chosen before reaping, which empties the plots. If none is ripe, the list is empty and
      // nothing is reaped.
      const idList = ownPlots(player).filter(plot => isRipe(player, plot, context));
      return { ...reap(player, idList, context), idList };
    }),
    serve('area.homeManorHandler.onExpedite', (player, { id, mid, num }, context) => {
      const cell = cellAt(player, id);
      if (!isGrowing(player, id, context)) refuse('nothing grows there');
      const saved = manureTime(mid);
      // With 250 seconds left and 100 saved by each, at most 3 may be used, as 2.5 is rounded up.
      if (num < 1 || num > Math.ceil((cell.time - context.now) / saved)) refuse('no such amount');
      const costList = pay(player, [mid, num]);
      // The last piece may save more than is left, so the time stops at now. The cell is changed
      // in place, and the reply reads the new value from it.
      cell.time = Math.max(context.now, cell.time - num * saved);
      return { costList, time: cell.time };
    }),
    serve('area.homeManorHandler.onQuickExpedite', (player, { mid }, context) => {
      if (!isUnlocked(player)) refuse('not without the card');
      const saved = manureTime(mid);
      const growing = ownPlots(player).filter(plot => isGrowing(player, plot, context));
      // Each plot takes one piece, so no more plots are hastened than he holds pieces.
      const plots = growing.slice(0, held(player, mid));
      if (plots.length === 0) refuse('no manure', ErrorCodes.manor_item_not_enough);
      const costList = pay(player, [mid, plots.length]);
      for (const plot of plots) {
        const cell = cellAt(player, plot);
        cell.time = Math.max(context.now, cell.time - saved);
      }
      // Read again after the loop, so that the client gets the shortened times.
      return { costList, info: plots.map(id => ({ id, time: cellAt(player, id).time })) };
    }),
    serve('area.homeManorHandler.onAddManure', (player, _, { now }) => {
      const { manor } = player;
      if (now < manor.flushtime + parameters.manureTime) refuse('not ripe yet');
      // The wait starts anew from now, so one claim brings one manure however long he waited.
      manor.flushtime = now;
      return { reward: [change(player, Item_manure_1, 1)], flushTime: now };
    }),
    serve('area.homeManorHandler.onBuildUpgrade', (player, { id }, { now }) => {
      const timer = buildTimers[id - 1] ?? refuse('no such building');
      const level = player.manor.builds[id - 1]!;
      // Any end still standing in the counter blocks new work; it is not compared with the present
      // time.
      if (player.cycles[timer]) refuse('somebody builds there already');
      // As level n stands at index n - 1, index `level` is the next one: a building of level 3
      // reads the row for 4. Past the last row there is nothing, and the request is refused.
      const { time, consume } = sys.getManorBuildById(id)!.list[level] ?? refuse('the highest level');
      const costList = pay(player, ...consume!);
      player.cycles[timer] = now + time;
      // The level in the reply is still the old one, since the building rises only when the time
      // is over.
      return { costList, build: { id, lv: level, time: now + time } };
    }),
    serve('area.homeManorHandler.onPlunderResource', (player, { uid, id }, context) =>
      thefts.steal(context, player, ownerOf(context, uid), id),
    ),
    serve('area.homeManorHandler.onSeizeBack', (player, { taruid, uid }, context) =>
      thefts.chase(context, player, ownerOf(context, uid || player.id), taruid),
    ),
    // Thefts end by themselves.
    serve('area.homeManorHandler.onReqPlunderAward', () => ({})),
    serve('area.homeManorHandler.onManorRecord', (player, _, { now }) => ({
      record: logOf(player, now).map(entry => JSON.stringify(entry)),
    })),
    serve('area.homeManorHandler.onDetailFightRead', (player, { targetId, dtMill }, context) => ({
      record: fightToWatch(context, player, player.manorFights, {
        targetId,
        dtMill,
        battleType: ChatBattleType.MANOR,
      }),
    })),
    // The ripest first.
    serve('area.homeManorHandler.onFriendManorList', ({ friends = [] }, _, context) => ({
      list: friends
        .flatMap(id => context.players.find(id) ?? [])
        .filter(friend => isOpenTo(friend, Functions.MANOR))
        .map(friend => neighbour(friend, context))
        .sort((a, b) => b.ripe - a.ripe),
    })),
    serve('connector.homeManorHandler.onAdManor', player => {
      // Counted before the reward is given, so that a refusal pays nothing.
      watched(player, Day0_homeManorAd, parameters.manorAds);
      return { reward: giveAll(player, [parameters.manureAd]) };
    }),
    serve('connector.homeManorHandler.onAdSeedReward', player => {
      watched(player, Day0_homeSeedAd, parameters.manorAds);
      return { reward: giveAll(player, [parameters.seedAd]) };
    }),
    serve('connector.homeManorHandler.onManorShopInfo', player => ({
      buyRecord: Object.fromEntries(goods.map(({ id }) => [id, boughtOf(player, id)])),
    })),
    serve('connector.homeManorHandler.onManorShopBuy', (player, { shopId, times }) => {
      // `buy` is shared with the shop feature, so goods of other shops are kept out here.
      if (!goods.some(({ id }) => id === shopId)) refuse('not sold there');
      return buy(player, shopId, times);
    }),
  ],
} satisfies Feature;

/**
 * Stands below the services that use it, which works because they read it only when a request
 * comes, after the module has loaded.
 */
const goods = tables.shopRef.filter(({ type }) => type === _ShopType.MANOR);
