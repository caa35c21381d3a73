import { ManorRecordEvent } from '#features/manor/events';
import type { FightRecord } from '#messages/records/fight-record';
import type { ItemChange } from '#messages/records/item-change';
import type { ManorThief } from '#messages/records/manor';
import { contextOf } from '#server/context';
import { refuse, type World } from '#server/feature';
import { fight, fighterOf } from '#server/fight-records';
import { change, give, held } from '#server/items';
import { meanwhile } from '#server/people/meanwhile';
import { residentsOf } from '#server/people/residents';
import { fightingStrengthOf } from '#server/people/strength';
import { isTownsman } from '#server/people/townsfolk';
import { frameOf, type Player } from '#server/players';
import { luckOf, type Random } from '#server/random';
import { timer } from '#server/timers';
import { CycleOperType } from '#state/public-def/counters';
import { HomeManorItem } from '#state/public-def/items';
import { forgetTheft, remember } from './log';
import { type Cell, cellsOf, harvestOf, parameters, sys } from './state';

/** Somebody takes produce from a ripe crop, which is known by its time. */
export interface Theft {
  thief: number;
  plot: number;
  type: number;
  crop: number;
  num: number;
  /** He gets away with it at this time, and can be chased from then on until another. */
  end: number;
  until: number;
  /** The owner has got it back. */
  isBack?: boolean;
}

declare module '#server/players' {
  interface Player {
    /** From his manor. */
    thefts?: Theft[];
    /** What he does in somebody else's. */
    raid?: { owner: number; begin: number; end: number };
  }
}

const PRODUCE = HomeManorItem.Item_reap_1;

/** Of the produce of a plot that one thief carries. */
const SHARE = 0.1;

const theftsOf = ({ thefts = [] }: Player, plot: number, { time }: Cell): Theft[] =>
  thefts.filter(each => each.plot === plot && each.crop === time);

export const theftAt = (owner: Player, plot: number, cell: Cell, now: number): Theft | undefined =>
  theftsOf(owner, plot, cell).find(({ end }) => end > now);

export const theftsFrom = (owner: Player, plot: number, cell: Cell): number =>
  theftsOf(owner, plot, cell).length;

/** What is left on a plot for its owner. */
export function leftOn(owner: Player, plot: number, cell: Cell, now: number): number {
  const gone = theftsOf(owner, plot, cell).filter(({ end }) => end <= now);
  return Math.max(0, harvestOf(owner, cell.type) - gone.reduce((sum, { num }) => sum + num, 0));
}

/** Those who still fill their sacks. */
export const atWork = ({ thefts = [] }: Player, now: number): Theft[] =>
  thefts.filter(({ end }) => end > now);

/** Residents spend nothing of what they have stolen. */
function lootOf({ players }: World, { thief: id, num }: Theft): number {
  const thief = players.find(id);
  return !thief || isTownsman(thief) ? num : Math.min(num, held(thief, PRODUCE));
}

/** Those who have got away and can still be chased, as long as they have something to give back. */
export const runaways = (world: World, { thefts = [] }: Player): Theft[] =>
  thefts.filter(
    theft => theft.end <= world.now && theft.until > world.now && !theft.isBack && lootOf(world, theft) > 0,
  );

export function canSteal(owner: Player, plot: number, now: number): boolean {
  const cell = cellsOf(owner, now)[plot - 1];
  const row = sys.cropOf(cell?.type);
  if (!cell || !row || cell.time > now) return false;
  return theftsFrom(owner, plot, cell) < row.stealMax && !theftAt(owner, plot, cell, now);
}

function begin(owner: Player, plot: number, thief: number, now: number): Theft {
  const cell = cellsOf(owner, now)[plot - 1]!;
  const { stealTime } = sys.cropOf(cell.type)!;
  const end = now + stealTime;
  const num = Math.max(1, Math.floor(harvestOf(owner, cell.type) * SHARE));
  const theft = {
    thief,
    plot,
    type: cell.type,
    crop: cell.time,
    num,
    end,
    until: end + parameters.chaseTime,
  };
  // Old ones count as long as their crop stands.
  const crops = new Set(cellsOf(owner, now).map(({ time }) => time));
  const kept = (owner.thefts ?? []).filter(each => each.until > now || crops.has(each.crop));
  owner.thefts = [...kept, theft];
  return theft;
}

const tellOwner = (owner: Player, rewards: ItemChange[] = []): void =>
  contextOf(owner).push('onManorReapNotify', { rewards });

// Players as thieves

/** Of ten thefts from a resident, so many are noticed; then the stronger one has his way. */
const WATCHFUL = 0.15;

function notices(world: World, owner: Player, { thief, crop, plot }: Theft): boolean {
  if (!isTownsman(owner) || luckOf('watch', owner.id, crop, plot).next() > WATCHFUL) return false;
  return fightingStrengthOf(world, owner.id) > fightingStrengthOf(world, thief);
}

const theftEnds = timer(
  'a theft from a manor ends',
  (world, { owner: id, end, thief }: { owner: number; thief: number; end: number }) => {
    const owner = world.players.find(id);
    const theft = owner?.thefts?.find(each => each.thief === thief && each.end === end);
    const player = world.players.find(thief);
    // Somebody has driven him away.
    if (!owner || !theft || !player) return;
    if (notices(world, owner, theft)) {
      driveAway(owner, theft, owner, false);
      return;
    }
    player.raid = undefined;
    const rewards = give(player, PRODUCE, theft.num);
    remember(player, { event: ManorRecordEvent.EVENT1, name: owner.info.name, num: theft.num });
    remember(owner, { event: ManorRecordEvent.EVENT2, name: player.info.name, num: theft.num });
    contextOf(player).push('onManorPlunderSuccess', { rewards });
    tellOwner(owner);
  },
);

export function steal(world: World, player: Player, owner: Player, plot: number) {
  const { now } = world;
  if (owner === player) refuse('the own field');
  if (player.raid && player.raid.end > now) refuse('one theft at a time');
  if (!canSteal(owner, plot, now)) refuse('nothing for thieves there');
  const { end } = begin(owner, plot, player.id, now);
  player.raid = { owner: owner.id, begin: now, end };
  world.after(end - now, theftEnds, { owner: owner.id, thief: player.id, end });
  tellOwner(owner);
  return { reaptime: now, endtime: end };
}

// Residents as thieves

const VISITS = 5;

function comes(owner: Player, thief: number, at: number, luck: Random): void {
  const plots = owner.manor.cells.map((_, i) => i + 1).filter(plot => canSteal(owner, plot, at));
  const plot = luck.pick(plots);
  if (!plot) return;
  const { num, end } = begin(owner, plot, thief, at);
  remember(
    owner,
    { event: ManorRecordEvent.EVENT2, name: contextOf(owner).players.find(thief)?.info.name, num },
    end,
  );
}

/** Thieves come while nobody looks, and while the owner does. */
export function awaitThieves(world: World, owner: Player): void {
  const before = owner.thefts;
  meanwhile(world, owner.manor, `thief ${owner.id}`, VISITS, (at, luck) => {
    const thief = luck.pick(residentsOf(world, owner.serverId));
    if (thief) comes(owner, thief.id, at, luck);
  });
  if (owner.thefts !== before) tellOwner(owner);
}

// Whoever is after them

export function thiefRecord(world: World, { thief, num, type, until }: Theft): ManorThief {
  const player = world.players.find(thief)!;
  const { name, level: lv, head, roleType } = player.info;
  return {
    id: thief,
    name,
    lv,
    head,
    roleType,
    num,
    type,
    headF: frameOf(player),
    fight: contextOf(player).totals().fightScore,
    endtime: until,
  };
}

/** He runs, and drops what he still has of his loot: so much the owner gets back. */
function driveAway(owner: Player, theft: Theft, by: Player, hasLoot: boolean, record?: FightRecord): number {
  const thief = contextOf(owner).players.find(theft.thief);
  if (hasLoot) theft.isBack = true;
  else {
    owner.thefts = owner.thefts?.filter(each => each !== theft);
    forgetTheft(owner, theft.end);
  }
  if (!thief || isTownsman(thief)) return theft.num;
  if (thief.raid?.end === theft.end) thief.raid = undefined;
  const lost = hasLoot ? lootOf(contextOf(owner), theft) : 0;
  const cost = lost > 0 ? [change(thief, PRODUCE, -lost)] : [];
  const news = { event: ManorRecordEvent.EVENT4, name: by.info.name, num: lost };
  remember(thief, news, undefined, record);
  contextOf(thief).push('onManorPlunderFail', { name: by.info.name, cost });
  return hasLoot ? lost : theft.num;
}

/** A fight with a thief: if it is won, the owner gets back what he carried, and who helps is thanked. */
export function chase(world: World, player: Player, owner: Player, thief: number) {
  const { now, random } = world;
  if (thief === player.id) refuse('nobody chases himself');
  const theft = [...atWork(owner, now), ...runaways(world, owner)].find(each => each.thief === thief);
  if (!theft) refuse('he is gone');
  const context = contextOf(player);
  const [left, right] = [player.id, thief].map(id => fighterOf(id, context) ?? refuse('nobody'));
  const record = fight([left!], [right!], random);
  const hasWon = record.winSide === 0;
  const name = world.players.find(thief)?.info.name;
  const hasLoot = theft.end <= now;
  const num = hasWon ? driveAway(owner, theft, player, hasLoot, record) : 0;
  remember(player, { event: ManorRecordEvent.EVENT5, name, num }, now, record);
  if (!hasWon) return { record };
  const back = hasLoot ? give(owner, PRODUCE, num) : [];
  if (owner === player) return { record, award: back };
  const help = { event: ManorRecordEvent.EVENT3, name: player.info.name, num };
  remember(owner, help, now, record);
  tellOwner(owner, back);
  return { record, award: thankHelper(player) };
}

function thankHelper(player: Player) {
  const { cycles } = player;
  const helped = cycles[CycleOperType.Day0_homeManorHelp] ?? 0;
  if (helped >= parameters.helps) return [];
  cycles[CycleOperType.Day0_homeManorHelp] = helped + 1;
  return give(player, ...parameters.helpReward);
}
