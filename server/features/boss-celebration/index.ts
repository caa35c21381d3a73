/*
 * Lets the players of an area fight one boss whose state they share, while each keeps his own
 * count of challenges, damage and rewards. A challenge is checked against what the player can
 * deal, then wounds the boss twice, once for him and once for the residents. The new state goes to
 * the others who take part, and the player gets it with his answer. The shared boss is found by
 * activity and opening time, so all changes to it must go through bossOf.
 */
import type { BossState, CelebrationFloor, CelebrationRecord } from '#features/boss-celebration/rows';
import { activityOf, MOST_TIMES, type Run, rankingOf } from '#server/activities';
import { mostDamage } from '#server/copies/damage';
import { type Feature, refuse, serve } from '#server/feature';
import { giveAll } from '#server/items';
import type { Resident } from '#server/people/residents';
import { type Player, showOf } from '#server/players';
import { shared } from '#server/shared';
import { tables } from '#server/tables';
import { ACTIVITY_MODE_TYPE } from '#state/public-def/activities';

const { BOSS_ACTIVITY } = ACTIVITY_MODE_TYPE;
type BossRun = Run<CelebrationRecord>;

/**
 * A missing table gives no floors instead of an error.
 */
const floorsOf = (group: number): CelebrationFloor[] =>
  (tables.activityCelebrationleveRef ?? []).filter(row => row.group === group);

/** The boss of an area in the present run of each activity. */
const bosses = shared('bosses of the celebration', () => ({
  runs: {} as Record<number, { openTime: number; boss: BossState }>,
}));

/**
 * The floor must exist in the group. Callers pass 1 or the next floor after checking that there is
 * one.
 */
const bossAt = (group: number, floor: number): BossState => ({
  bossLv: floor,
  curTotalHurt: 0,
  bossHp: floorsOf(group).find(({ lv }) => lv === floor)!.hp,
});

function bossOf({ player, context, row, group, times: { openTime } }: BossRun): BossState {
  const { runs } = bosses(context, player);
  // Another opening time means a new run, which replaces the old boss with the one of floor 1.
  if (runs[row.id]?.openTime !== openTime) runs[row.id] = { openTime, boss: bossAt(group, 1) };
  return runs[row.id]!.boss;
}

/** The next boss comes whole, however hard the last blow was. The last one stays. */
function hit(run: BossRun, hurt: number): void {
  const boss = bossOf(run);
  // Damage beyond the boss's health is lost. At 900 of 1000 a blow of 300 counts as 100, and the
  // next boss starts with none.
  boss.curTotalHurt = Math.min(boss.bossHp, boss.curTotalHurt + hurt);
  // Compares a floor number with the number of floors, which works as long as floors are numbered
  // from 1 without gaps.
  const isLast = boss.bossLv >= floorsOf(run.group).length;
  // Written into the same object, because the shared table refers to it.
  if (boss.curTotalHurt === boss.bossHp && !isLast) Object.assign(boss, bossAt(run.group, boss.bossLv + 1));
}

/** To one player or, after a fight, to all others who take part and are there. */
function tellBoss(run: BossRun, ...to: readonly Player[]): void {
  // The state is sent as a JSON string inside the message, and one body serves all receivers.
  const body = { activityId: run.row.id, msg: JSON.stringify(bossOf(run)) };
  for (const player of to) run.context.push('pushActivityDetail', body, player);
}

function challenge(run: BossRun, hurt: number) {
  const { player, record, context } = run;
  const { challengeNum, challengeTime, challengeReward } = tables.activityCelebrationConfigRef!;
  if (record.count >= challengeNum) refuse('no challenge left');
  // The limit uses the boss's full health, not what is left of it, so a strong blow on a weakened
  // boss is still accepted.
  const most = Math.min(bossOf(run).bossHp, mostDamage(player, challengeTime));
  if (hurt < 1 || hurt > most) refuse(`nobody deals ${hurt}`);
  record.count++;
  record.totalHurt += hurt;
  // The residents' blow that follows is between half and all of this one, so 100 brings another 50
  // to 100. If the player fells the boss, it already strikes the next one. Only the player's own
  // part went into totalHurt.
  hit(run, hurt);
  // Residents fight as well.
  hit(run, Math.ceil(hurt * (0.5 + context.random.next() / 2)));
  const others = context.players.ofArea(player.serverId).filter(each => each !== player);
  // Limited to players who have a record of this activity and are present now.
  tellBoss(run, ...others.filter(each => each.activities?.[run.row.id] && context.isHere(each)));
  const { count, totalHurt } = record;
  // Read after both blows, so the answer may already show the next boss.
  return { count, totalHurt, reward: giveAll(player, challengeReward), ...bossOf(run) };
}

/** Seconds in which somebody deals as much damage as his fight score. */
const USUAL_TIME = 80;

/** What a resident has dealt: each time he meets the next boss. */
function hurtOf(times: number, group: number, { fightScore }: Resident): number {
  const { challengeNum, challengeTime } = tables.activityCelebrationConfigRef!;
  const bosses = floorsOf(group);
  // Residents use the challenges in proportion to their activity: half of MOST_TIMES with 10
  // challenges makes 5 fights.
  const fights = Math.floor((times / MOST_TIMES) * challengeNum);
  // A fight score of 8000 and a challenge of 20 seconds give at most 2000 damage per fight.
  const most = Math.ceil((fightScore * challengeTime) / USUAL_TIME);
  // The first fight meets floor 1, the second floor 2 and so on, and when the floors run out the
  // last one is met again. A fight counts for no more than that boss's health.
  const hurts = Array.from({ length: fights }, (_, i) => Math.min(most, (bosses[i] ?? bosses.at(-1)!).hp));
  return hurts.reduce((sum, hurt) => sum + hurt, 0);
}

function claim(run: BossRun, floor: number) {
  const { player, group, record } = run;
  const row = floorsOf(group).find(({ lv }) => lv === floor) ?? refuse('no such floor');
  // A floor opens once the boss has moved past it: with the boss on floor 4, floors 1 to 3 can be
  // claimed, each once.
  if (floor >= bossOf(run).bossLv || record.lvRecord[floor]) refuse('nothing to be taken');
  record.lvRecord[floor] = 1;
  return { id: floor, reward: giveAll(player, row.reward) };
}

/** A boss that all players of an area fight together. */
export default {
  activities: {
    [BOSS_ACTIVITY]: {
      begin: () => ({ count: 0, day: 0, totalHurt: 0, lvRecord: {} }),
      renew({ record, day }) {
        if (record.day === day) return;
        record.day = day;
        // Only the challenges come back each day. Damage and claimed floors last for the whole
        // run.
        record.count = 0;
      },
      asked: run => tellBoss(run, run.player),
      // Lights up under the same condition under which claim would give something.
      isRed: run => floorsOf(run.group).some(({ lv }) => lv < bossOf(run).bossLv && !run.record.lvRecord[lv]),
      rankedBy: ({ totalHurt }) => totalHurt,
      ofResidents: hurtOf,
      option(run, { opt, hurt = 0, id = 0 }) {
        // Comes before the check for the end of the activity, so earned floors can still be
        // claimed afterwards.
        if (opt === 2) return claim(run, id);
        if (opt !== 1 || run.isOver) refuse('nothing of the kind');
        return challenge(run, hurt);
      },
    },
  },
  services: [
    serve('area.areaHandler.redisRankGet', (player, { activityId, startPos, endPos }, context) => {
      // The opening time belongs to the key of a ranking, which keeps the runs of one activity
      // apart.
      const { openTime } = activityOf(player, activityId).run.times;
      const ranking = rankingOf(context, { actId: activityId, openTime, serverId: player.serverId });
      const entryOf = ({ id, value }: (typeof ranking)[number]) => ({
        ...showOf(context.players.find(id)!),
        valueStr: String(value),
      });
      // Searched in the whole ranking and not in the requested part, so a player sees his own rank
      // on any page. Without a rank, selfInfo and selfRank are undefined.
      const own = ranking.find(({ id }) => id === player.id);
      return {
        list: ranking.slice(startPos, endPos).map(entryOf),
        selfInfo: own && entryOf(own),
        selfRank: own?.rank,
      };
    }),
  ],
} satisfies Feature;
