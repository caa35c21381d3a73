import type { RotateTowerBossRow } from '#features/rotate-tower/rows';
import { SysRotateTower } from '#features/rotate-tower/sys-rotate-tower';
import type { FighterRecord, FightRecord } from '#messages/records/fight-record';
import { serverDay } from '#server/areas';
import { contextOf } from '#server/context';
import { type Context, type Feature, refuse, serve, type World } from '#server/feature';
import { fighterOf, monsterFighter, powerOf } from '#server/fight-records';
import { giveAll } from '#server/items';
import { sendMail } from '#server/people/mail';
import { areasAround, type Place, ranked, rankIn, rankingPage, timesOf } from '#server/people/rankings';
import { openingLevel } from '#server/people/usual-progress';
import type { Player } from '#server/players';
import { everywhere, shared } from '#server/shared';
import { tables } from '#server/tables';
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

/**
 * The share of a boss's worth that is enough to beat him. The client's fight must come to the same end: strengthened by
 * the record, a hero wins from 0.7 on, and a boss up to 1.
 */
const MARGIN = 0.85;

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

const areaOf = (place: { serverId: number }, world: World): number =>
  serverDay(place, world) >= SECOND_AREA_DAY ? 2 : 1;

/** All bosses have their turn. */
const typeOf = (period: number): number => 1 + (period % rows.getRotateTowerBossList().length);

function bossOf(player: Player, context: Context, diff: number): RotateTowerBossRow {
  const { period } = round(context, everywhere);
  return (
    rows.getRotateTowerBossConfig(areaOf(player, context), typeOf(period), diff) ?? refuse('no such boss')
  );
}

function bossFighter({ monster: [camp] }: RotateTowerBossRow): FighterRecord {
  const [[monster, level] = [0, 0]] = tables.monsterCampRef![camp!]!.Monstercamp!;
  return monsterFighter(monster, level)!;
}

/** What a boss asks for, and what there is to be won from him. */
const measured = (boss: FighterRecord) => ({
  needed: MARGIN * powerOf(boss),
  health: boss.attrs![AttrType.fin_hp] ?? 0,
});

/** The damage to a boss: nobody is lucky there. */
const hurtOf = (strength: number, { needed, health }: ReturnType<typeof measured>): number =>
  Math.floor(health * Math.min(1, strength / needed));

/** How often the keenest residents fight in a day; most of them once in a period. */
const KEENEST = 20;
const firstLevel = openingLevel(Functions.ROTATE_TOWER);

/** The best first, of all areas around with the same bosses. Residents fight until they lose. */
function rankingFor(player: Player, context: Context): Place[] {
  const { period, scores } = round(context, everywhere);
  const area = areaOf(player, context);
  const bosses = rows.getDifficulties(area, typeOf(period)).map(bossFighter).map(measured);
  const passed = context.now - beginOf(period) - SETTLING;
  return ranked(
    context,
    areasAround(context, player).filter(serverId => areaOf({ serverId }, context) === area),
    other => scores[other.id]?.hurt ?? 0,
    ({ id, level, fightScore }) => {
      if (level < firstLevel || timesOf(id, `rotate tower ${period}`, KEENEST, passed) === 0) return 0;
      const lost = bosses.findIndex(({ needed }) => fightScore < needed);
      const fought = lost < 0 ? bosses : bosses.slice(0, lost + 1);
      return Math.max(...fought.map(boss => hurtOf(fightScore, boss)));
    },
  );
}

function scoreFor(player: Player, context: Context): Score {
  const { scores } = round(context, everywhere);
  scores[player.id] ??= { diff: 1, hurt: 0 };
  return scores[player.id]!;
}

const rankOf = (player: Player, context: Context): number => rankIn(rankingFor(player, context), player);

/** A boss for some days, who grows with each victory, and a ranking by the damage that was done to him. */
export default {
  needs: Functions.ROTATE_TOWER,
  services: [
    serve('connector.pataHandler.onPataInfo', (player, _, context) => {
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
      const { period } = round(context, everywhere);
      if (context.now < beginOf(period) + SETTLING) refuse('the last period is being settled');
      const used = player.cycles[Day0_pata] ?? 0;
      if (used >= tables.rotateTowerConfigRef.challengeNumbers) refuse('no fights are left today');
      player.cycles[Day0_pata] = used + 1;
      const score = scoreFor(player, context);
      const row = bossOf(player, context, score.diff);
      const [hero, boss] = [fighterOf(player.id, context)!, bossFighter(row)];
      const strength = powerOf(hero);
      const hurt = hurtOf(strength, measured(boss));
      const isWon = strength >= measured(boss).needed;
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
      return rankingPage(context, rankingFor(player, context), player, page, value => ({
        valueStr: String(value),
      }));
    }),
  ],
} satisfies Feature;
