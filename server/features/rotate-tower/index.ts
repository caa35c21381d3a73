import type { RotateTowerBossRow } from '#features/rotate-tower/rows';
import { SysRotateTower } from '#features/rotate-tower/sys-rotate-tower';
import type { FighterRecord, FightRecord } from '#messages/records/fight-record';
import { serverDay } from '#server/areas';
import { scoreOf } from '#server/attributes';
import { contextOf } from '#server/context';
import { type Context, type Feature, refuse, serve, type World } from '#server/feature';
import { fighterOf, monsterFighter } from '#server/fight-records';
import { giveAll } from '#server/items';
import { sendMail } from '#server/people/mail';
import { rankingPage } from '#server/people/rankings';
import { townsfolkOf } from '#server/people/townsfolk';
import { type Player, showOf } from '#server/players';
import { everywhere, shared } from '#server/shared';
import { tables } from '#server/tables';
import { meets } from '#server/tasks';
import { timer } from '#server/timers';
import { dayNumber, dayStart } from '#startup/game-calendar';
import { AttrType } from '#state/public-def/attributes';
import { CycleOperType } from '#state/public-def/counters';
import { Functions } from '#state/public-def/functions';

const { Day0_pata } = CycleOperType;

const rows = new SysRotateTower(tables);

/** Days of a period, and seconds at its beginning in which nobody fights. */
const DAYS = 3;
const SETTLING = 300;
/** From this day on an area has the stronger bosses. */
const SECOND_AREA_DAY = 30;
/** Difficulties that somebody falls back with each period. */
const FALL = 3;

/** By how much a hero has to be stronger than the boss: the client's fight must come to the same end. */
const MARGIN = 1.3;

interface Score {
  diff: number;
  /** The best damage of a fight. */
  hurt: number;
}

interface Round {
  period: number;
  /** By player. */
  scores: Record<number, Score>;
}

const periodAt = (now: number): number => Math.floor(dayNumber(now) / DAYS);
const beginOf = (period: number): number => dayStart(period * DAYS);

/** One for all servers. The first who asks sets the clock that ends each period. */
const round = shared('rotate tower', (world): Round => {
  const period = periodAt(world.now);
  world.after(beginOf(period + 1) - world.now, ended, {});
  return { period, scores: {} };
});

const ended = timer('a period of the rotate tower ends', (world: World) => {
  const past = round(world, everywhere);
  const players = Object.keys(past.scores).map(id => world.players.find(Number(id))!);
  const places = players.map(player => rankOf(player, contextOf(player)));
  for (const [i, player] of players.entries()) reward(player, places[i]!);
  for (const score of Object.values(past.scores)) {
    score.diff = Math.max(1, score.diff - FALL);
    score.hurt = 0;
  }
  past.period = periodAt(world.now);
  world.after(beginOf(past.period + 1) - world.now, ended, {});
});

/** Text of `mailRef`. */
const MAIL = 501;

function reward(player: Player, place: number): void {
  const bands = rows.getRankRewardListByArea(areaOf(player, contextOf(player)));
  const band = bands.find(({ section: [first, last] }) => first <= place && place <= last);
  if (band && place > 0) sendMail(player, MAIL, [String(place)], band.reward);
}

const areaOf = (player: Player, world: World): number =>
  serverDay(player, world) >= SECOND_AREA_DAY ? 2 : 1;

/** All bosses have their turn. */
const typeOf = (period: number): number => 1 + (period % rows.getRotateTowerBossList().length);

function bossOf(player: Player, context: Context, diff: number): RotateTowerBossRow {
  const { period } = round(context, everywhere);
  return (
    rows.getRotateTowerBossConfig(areaOf(player, context), typeOf(period), diff) ?? refuse('no such boss')
  );
}

interface Attempt {
  hero: FighterRecord;
  boss: FighterRecord;
  isWon: boolean;
  hurt: number;
}

/** How a fight would end: nobody is lucky there. */
function attempt(player: Player, context: Context, row: RotateTowerBossRow): Attempt {
  const [[monster, level] = [0, 0]] = tables.monsterCampRef![row.monster[0]!]!.Monstercamp!;
  const hero = fighterOf(player.id, context)!;
  const boss = monsterFighter(monster, level)!;
  const share = scoreOf(hero.attrs!) / (MARGIN * scoreOf(boss.attrs!));
  const health = boss.attrs![AttrType.fin_hp] ?? 0;
  return { hero, boss, isWon: share >= 1, hurt: Math.floor(health * Math.min(1, share)) };
}

/** The best damage of somebody who fights until he loses, as townsfolk do. */
function hurtOf(player: Player, context: Context): number {
  for (let diff = 1; ; diff++) {
    const row = bossOf(player, context, diff);
    const { hurt, isWon } = attempt(player, context, row);
    if (!isWon || rows.checkDiffIsMaxDiff(row.openDays, row.type, diff)) return hurt;
  }
}

/** The best first: players of all areas with the same bosses, and the townsfolk of the own one. */
function rankingFor(player: Player, context: Context): { player: Player; hurt: number }[] {
  const { scores } = round(context, everywhere);
  const area = areaOf(player, context);
  const others = context.players.list.filter(other => scores[other.id] && areaOf(other, context) === area);
  return [
    ...others.map(other => ({ player: other, hurt: scores[other.id]!.hurt })),
    ...townsfolkOf(context, player).map(other => ({ player: other, hurt: hurtOf(other, contextOf(other)) })),
  ]
    .filter(({ hurt }) => hurt > 0)
    .sort((a, b) => b.hurt - a.hurt);
}

function scoreFor(player: Player, context: Context): Score {
  const { scores } = round(context, everywhere);
  scores[player.id] ??= { diff: 1, hurt: 0 };
  return scores[player.id]!;
}

const rankOf = (player: Player, context: Context): number =>
  rankingFor(player, context).findIndex(each => each.player === player) + 1;

const { open = [] } = tables.FunctionOpenRef.find(({ refId }) => refId === Functions.ROTATE_TOWER)!;

function requireOpen(player: Player): void {
  if (!open.every(condition => meets(player, condition))) refuse('the tower has yet to open');
}

/** A boss for some days, who grows with each victory, and a ranking by the damage that was done to him. */
export default {
  services: [
    serve('connector.pataHandler.onPataInfo', (player, _, context) => {
      requireOpen(player);
      const { period } = round(context, everywhere);
      const { diff, hurt } = scoreFor(player, context);
      const [area, type] = [areaOf(player, context), typeOf(period)];
      return {
        area,
        type,
        diff,
        hurt,
        begin: beginOf(period),
        end: beginOf(period + 1),
        selfRank: rankOf(player, context),
        got: rows.checkDiffIsMaxDiff(area, type, diff) ? 1 : 0,
      };
    }),
    serve('connector.pataHandler.onPataFight', (player, _, context) => {
      requireOpen(player);
      const { period } = round(context, everywhere);
      if (context.now < beginOf(period) + SETTLING) refuse('the last period is being settled');
      const used = player.cycles[Day0_pata] ?? 0;
      if (used >= tables.rotateTowerConfigRef.challengeNumbers) refuse('no fights are left today');
      player.cycles[Day0_pata] = used + 1;
      const score = scoreFor(player, context);
      const row = bossOf(player, context, score.diff);
      const { boss, hero, hurt, isWon } = attempt(player, context, row);
      const record: FightRecord = {
        leftFights: [hero],
        // Makes him strong enough to win.
        rightFights: [isWon ? boss : { ...boss, lifePerc: 1 }],
        dtMill: context.random.below(2 ** 32),
        winSide: isWon ? 0 : 1,
      };
      score.hurt = Math.max(score.hurt, hurt);
      if (isWon && !rows.checkDiffIsMaxDiff(row.openDays, row.type, row.difficulty)) score.diff++;
      const award = isWon ? giveAll(player, row.rewards) : [];
      return { record, award, hurt, diff: score.diff, selfRank: rankOf(player, context) };
    }),
    serve('cross.crossHandler.onRedisRank', (player, page, context) => {
      const ranked = rankingFor(player, context).map(({ player: other, hurt }) => ({
        ...showOf(other),
        fightScore: String(contextOf(other).totals().fightScore),
        serverName: context.areas.find(({ serverId }) => serverId === other.serverId)?.name,
        valueStr: String(hurt),
      }));
      return rankingPage(ranked, player, page);
    }),
  ],
} satisfies Feature;
