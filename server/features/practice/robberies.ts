import { MOST_WEAK, PROTECTED, ROB_PAUSE, WEAK_TIME } from '#features/practice/rules';
import type { FightRecord } from '#messages/records/fight-record';
import { contextOf } from '#server/context';
import { type Context, refuse, type World } from '#server/feature';
import { beats, decided, fighterOf, powerOf, withBuffs } from '#server/fight-records';
import { give } from '#server/items';
import { sendMail } from '#server/people/mail';
import { meanwhile, worldAt } from '#server/people/meanwhile';
import { residentsOf } from '#server/people/residents';
import { fightingStrengthOf } from '#server/people/strength';
import { isTownsman } from '#server/people/townsfolk';
import type { Player } from '#server/players';
import type { Random } from '#server/random';
import { tables } from '#server/tables';
import { timer } from '#server/timers';
import { ItemIdStatic } from '#state/public-def/items';
import { PracticeEvent, remember } from './news';
import { findHalo, type Place, type Practising, pointAt, sys } from './rooms';
import { endPractice } from './yields';

/** An attack that the player watches. It has been decided; its end comes when he has seen it, or by itself. */
export interface Attack {
  place: Place;
  pos: number;
  /** Of the halo at the point, so that nobody takes another one for it. */
  time: number;
  /** The least that it has left; 0 when it is beaten. */
  hp: number;
  /** When it ends by itself. */
  end: number;
  record: FightRecord;
}

declare module '#server/players' {
  interface Player {
    practiceAttack?: Attack;
  }
}

const EMPTY = 620;
const MAIL = 200_005;
/** Of the money that a halo has earned, for who drives it out. */
const LOOT = 0.2;
/** Each layer of weakness takes so much of the strength. */
const WEAKNESS = 0.08;
/** Seconds that somebody may watch a fight. */
const WATCH = 180;

const haloName = (mid: number): string =>
  tables.haloAppearanceRef.find(({ id }) => id === mid)?.name ?? '阵法';

/** Layers that are left, and when the next one goes. */
export function weaknessOf({ practice: { weak } }: Player, now: number): { layers: number; next: number } {
  const gone = Math.floor((now - weak.since) / WEAK_TIME);
  const layers = Math.max(0, weak.layers - gone);
  return { layers, next: layers > 0 ? weak.since + (gone + 1) * WEAK_TIME : 0 };
}

/** Who stands for the halo. */
const guardOf = ({ master }: Place, { pid, isPaid }: Practising): number => (isPaid && master ? master : pid);

/** A halo that has lost half of its health is worth three quarters. */
const strengthLeft = ({ hp }: Practising): number => 0.5 + hp / 200;

/** What is left of the halo after a fight. */
function healthAfter(point: Practising, ours: number, theirs: number, random: Random): number {
  if (beats(ours, theirs * strengthLeft(point), random)) return 0;
  return Math.max(1, Math.round(point.hp * (1 - (0.7 * ours) / (ours + theirs))));
}

/** The attack has come to its end. Gives the money that goes to who has driven the halo out. */
function hit(
  world: World,
  place: Place,
  point: Practising,
  { info }: Player,
  hp: number,
  record?: FightRecord,
): number {
  const { mid, pid } = point;
  const { now } = world;
  const owner = world.players.find(pid);
  point.hp = hp;
  point.fightUntil = undefined;
  if (!owner) return 0;
  const name = info.name;
  if (hp > 0) {
    remember(owner, { event: PracticeEvent.held, name, mid }, now, record);
    contextOf(owner).push('onPractiseNotify', { name, mid });
    return 0;
  }
  const { money, finds, lv, exp } = endPractice(world, owner, place, point);
  const loot = Math.floor(money * LOOT);
  if (isTownsman(owner)) return loot;
  remember(owner, { event: PracticeEvent.out, name, mid, num: loot }, now, record);
  const kept = money - loot;
  const goods = [...(kept > 0 ? [[ItemIdStatic.ItemIdPratice, kept] as const] : []), ...finds];
  sendMail(owner, MAIL, [name ?? '', haloName(mid)], goods, now);
  contextOf(owner).push('onPractiseNotify', { name, mid, isOut: 1, lv, exp });
  return loot;
}

// By players

const attackEnds = timer(
  'an attack on a halo ends',
  (world, { player: id, end }: { player: number; end: number }) => {
    const player = world.players.find(id);
    if (player?.practiceAttack?.end === end) endAttack(world, player);
  },
);

export function beginAttack(player: Player, place: Place, pos: number, context: Context): FightRecord {
  const { now, random } = context;
  const point = pointAt(context, place, pos) ?? refuse('nobody practises there', EMPTY);
  const guard = guardOf(place, point);
  if (point.pid === player.id || guard === player.id) refuse('his own, or what he guards');
  if (now < player.practice.robAgain || player.practiceAttack) refuse('one robbery after the other');
  if (now < point.time + PROTECTED) refuse('it has just begun');
  if ((point.fightUntil ?? 0) > now) refuse('somebody else fights there');
  const [left, right] = [player.id, guard].map(id => fighterOf(id, context) ?? refuse('nobody'));
  const { layers } = weaknessOf(player, now);
  const hp = healthAfter(point, powerOf(left!) * (1 - WEAKNESS * layers), powerOf(right!), random);
  const weakness = sys.getPratiseBuffConf(layers)?.attr;
  const tired = withBuffs(left!, ...(weakness ? [[weakness]] : []));
  const record = decided([tired], [right!], hp > 0 ? 1 : 0, random.below(2 ** 32));
  const end = now + WATCH;
  point.fightUntil = end;
  player.practiceAttack = { place, pos, time: point.time, hp, end, record };
  context.after(WATCH, attackEnds, { player: player.id, end });
  return record;
}

/**
 * The attack that the player has seen is over; he says what the halo has left if it has held out. Gives 1 if it is out.
 * What that brings him he hears by a push.
 */
export function endAttack(world: World, player: Player, left = 0): number {
  const attack = player.practiceAttack;
  player.practiceAttack = undefined;
  if (!attack) refuse('no fight', EMPTY);
  const { place, pos, time, record } = attack;
  const { practice } = player;
  const { now } = world;
  practice.weak = { layers: Math.min(MOST_WEAK, weaknessOf(player, now).layers + 1), since: now };
  practice.robAgain = now + ROB_PAUSE;
  const point = pointAt(world, place, pos);
  const { push } = contextOf(player);
  if (point?.time !== time) {
    push('onPractisePlunderEnd', {});
    return 0;
  }
  const { mid, pid } = point;
  const hp = attack.hp && Math.min(point.hp, Math.max(attack.hp, left));
  const num = hit(world, place, point, player, hp, record);
  const name = world.players.find(pid)?.info.name;
  const event = hp > 0 ? PracticeEvent.lost : PracticeEvent.won;
  remember(player, { event, name, mid, num }, now, record);
  const status = Number(hp === 0);
  push('onPractisePlunderEnd', {
    status,
    award: num > 0 ? give(player, ItemIdStatic.ItemIdPratice, num) : [],
  });
  return status;
}

// By residents

const VISITS = 2;

function attackBy(world: World, robber: Player, uid: number, mid: number, random: Random): void {
  const { place, point } = findHalo(world, uid, mid) ?? {};
  if (!place || !point || (point.fightUntil ?? 0) > world.now) return;
  const guard = guardOf(place, point);
  const [ours, theirs] = [robber.id, guard].map(id => fightingStrengthOf(world, id));
  if (robber.id === guard) return;
  hit(world, place, point, robber, healthAfter(point, ours!, theirs!, random));
}

/** They try their luck with the player's halos, wherever these are. */
export function awaitRobbers(world: World, player: Player): void {
  const { practice } = player;
  meanwhile(world, practice, `robber ${player.id}`, VISITS, (at, luck) => {
    const ripe = Object.keys(practice.places)
      .map(Number)
      .filter(mid => (findHalo(world, player.id, mid)?.point.time ?? at) + PROTECTED < at);
    const robber = luck.pick(residentsOf(world, player.serverId));
    const mid = luck.pick(ripe);
    if (robber && mid) attackBy(worldAt(world, at), world.players.find(robber.id)!, player.id, mid, luck);
  });
}

const helperComes = timer(
  'somebody attacks a halo for a player',
  (world, { helper, uid, mid }: { helper: number; uid: number; mid: number }) => {
    const friend = world.players.find(helper);
    if (friend) attackBy(world, friend, uid, mid, world.random);
  },
);

/** Seconds until somebody comes who was called. */
const WAY = 20;

export const callHelper = (world: World, helper: Player, uid: number, mid: number): void =>
  world.after(WAY, helperComes, { helper: helper.id, uid, mid });
