import {
  type Packet,
  type RainNotice,
  type RainRecord,
  type RainRound,
  SPECIAL,
} from '#features/red-packet-rain/rows';
import type { PlayerShow } from '#messages/records/player-show';
import { type Run, runsOf } from '#server/activities';
import { contextOf } from '#server/context';
import { type Feature, refuse } from '#server/feature';
import { giveAll } from '#server/items';
import { peopleAbout } from '#server/people/townsfolk';
import { type Player, showOf } from '#server/players';
import type { Random } from '#server/random';
import { shared } from '#server/shared';
import { tables } from '#server/tables';
import { timer } from '#server/timers';
import { cardText } from '#state/chat-cards';
import { ACTIVITY_MODE_TYPE } from '#state/public-def/activities';
import { ChannelType, ChatMsgType } from '#state/public-def/chat';

declare module '#server/players' {
  interface Player {
    /** The packets of the last round in which he has played; `st` of its times tells it from all others. */
    rain?: { actId: number; round: number; st: number; packList: Record<number, Packet> };
  }
}

const RAIN = ACTIVITY_MODE_TYPE.ACTIVITY_TYPE_40;
type RainRun = Run<RainRecord>;

const GONE = 1;

/** Seconds after a round in which the packets of a game that was cut off are still paid. */
const GRACE = 600;

/** Seconds until somebody to whom no rain is open yet is looked at again. */
const LATER = 1200;

const roundsOf = (group: number): RainRound[] =>
  (tables.activityGenericRedpackRoundRef ?? []).filter(row => row.group === group);

/** The last one that has opened. */
function presentRound({ group, record, context }: RainRun) {
  const row = roundsOf(group).findLast(({ id }) => record.timeList[id]!.st <= context.now);
  return row && { row, ...record.timeList[row.id]! };
}

// Packets

/** One of them is special, wherever it stands. */
function fill(random: Random, { max }: RainRound): Record<number, Packet> {
  const kinds = tables.activityGenericRedpackRef ?? [];
  const special = 1 + random.below(max);
  const packetOf = (id: number): Packet => {
    const kind = random.pick(kinds.filter(({ type }) => (type === SPECIAL) === (id === special)))!;
    const [tId, num] = random.pick(kind.items)!;
    return { st: 0, kId: kind.id, tId, num };
  };
  return Object.fromEntries(Array.from({ length: max }, (_, i) => [i + 1, packetOf(i + 1)]));
}

function packetsOf(run: RainRun): Record<number, Packet> {
  const { player, row, context } = run;
  const round = presentRound(run);
  if (!round || context.now < round.rt || context.now >= round.et) refuse('no rain now');
  if (player.rain?.actId !== row.id || player.rain.st !== round.st)
    player.rain = {
      actId: row.id,
      round: round.row.id,
      st: round.st,
      packList: fill(context.random, round.row),
    };
  return player.rain.packList;
}

/** Those of the round in which the player has played, as long as it counts. */
function playedRound({ player, row, record, context }: RainRun) {
  const { rain } = player;
  const times = rain && record.timeList[rain.round];
  if (rain?.actId !== row.id || times?.st !== rain.st) refuse('no game has been played');
  if (context.now > times.et + GRACE) refuse('too late');
  return rain;
}

/** Pays each packet once: a client that has got no answer asks again. */
function settle(run: RainRun, asked: number, ids: readonly number[]) {
  const { player, record } = run;
  if (ids.length === 0) return { totle: record.total, reward: [] };
  const { round, packList } = playedRound(run);
  if (asked !== round) refuse('packets of another round');
  if (!ids.every(id => packList[id])) refuse('no such packet');
  const caught = [...new Set(ids)].map(id => packList[id]!).filter(({ st }) => st !== GONE);
  for (const packet of caught) packet.st = GONE;
  record.total += caught.length;
  record.roundNum[round] = (record.roundNum[round] ?? 0) + caught.length;
  return {
    totle: record.total,
    reward: giveAll(
      player,
      caught.map(({ tId, num }) => [tId, num]),
    ),
  };
}

/** The special packet fell past the player. */
function lose(run: RainRun, id: number): void {
  const packet = playedRound(run).packList[id];
  const kind = tables.activityGenericRedpackRef?.find(each => each.id === packet?.kId);
  if (!packet || kind?.type !== SPECIAL) refuse('no special packet');
  packet.st = GONE;
}

function claim({ player, group, record }: RainRun, condition: number) {
  const rows = (tables.activityGenericRedpackRewardRef ?? []).filter(row => row.group === group);
  const row = rows.find(each => each.condition === condition) ?? refuse('no such reward');
  if (record.total < condition || record.processReward[condition]) refuse('nothing to be taken');
  record.processReward[condition] = 1;
  return { reward: giveAll(player, row.reward) };
}

// Lucky players

/** Of the present run of each activity, by round. */
const luckyOnes = shared('lucky players of the rain', () => ({
  runs: {} as Record<number, { openTime: number; players: Record<number, PlayerShow> }>,
}));

/** One of those who have caught something; one of the townsfolk where nobody has. */
function luckyIn({ player, row, times: { openTime }, context }: RainRun, round: number): PlayerShow {
  const { runs } = luckyOnes(context, player);
  if (runs[row.id]?.openTime !== openTime) runs[row.id] = { openTime, players: {} };
  const { players } = runs[row.id]!;
  const hasCaught = ({ activities }: Player) => {
    const known = activities?.[row.id];
    return known?.openTime === openTime && !!(known.record as RainRecord).roundNum[round];
  };
  const playing = context.players.ofArea(player.serverId).filter(hasCaught);
  players[round] ??= showOf(
    context.random.pick(playing.length > 0 ? playing : peopleAbout(context, player)) ?? player,
  );
  return players[round];
}

// News

const news = timer('news of the rain', (world, { id, loginTime }: Visit) => {
  const player = world.players.find(id);
  if (player?.loginTime === loginTime && world.isHere(player)) tellNews(player);
});

interface Visit {
  id: number;
  loginTime: number;
}

/** Tells of the round that is open or has just ended, and waits for the next change. */
function tellNews(player: Player): void {
  const context = contextOf(player);
  const { now } = context;
  const changes = [now + LATER];
  for (const run of runsOf(player, RAIN)) {
    const times = Object.values(run.record.timeList);
    changes.push(...times.flatMap(({ st, rt, et }) => [st, rt, et]), run.times.endTime);
    const round = presentRound(run);
    if (!round) continue;
    const { rt, et, row } = round;
    const notice: RainNotice =
      now < et ? { opt: 1, rt, et } : { opt: 2, luckyPlayers: { [row.id]: luckyIn(run, row.id) } };
    context.push('pushActivityDetail', { activityId: run.row.id, msg: JSON.stringify(notice) });
  }
  const next = Math.min(...changes.filter(time => time > now));
  context.after(next - now, news, { id: player.id, loginTime: player.loginTime });
}

/** Somebody calls others to the round that runs. */
function invitation(speaker: Player): string | undefined {
  const run = runsOf(speaker, RAIN).find(each => each.context.now < (presentRound(each)?.et ?? 0));
  return run && cardText(ChatMsgType.HONGBAO_ACT, { data: { activityId: run.row.id } });
}

/** Red packets rain down several times an hour. */
export default {
  entered: tellNews,
  gossip: [{ channel: ChannelType.WORLD, text: invitation }],
  activities: {
    [RAIN]: {
      begin: ({ group, times: { openTime } }) => ({
        timeList: Object.fromEntries(
          roundsOf(group).map(({ id, times: [st, rt, et] }) => [
            id,
            { st: openTime + st, rt: openTime + rt, et: openTime + et },
          ]),
        ),
        roundNum: {},
        total: 0,
        processReward: {},
      }),
      asked(run) {
        const over = roundsOf(run.group).filter(({ id }) => run.record.timeList[id]!.et <= run.context.now);
        const luckyPlayers = Object.fromEntries(over.map(({ id }) => [id, luckyIn(run, id)]));
        const msg = JSON.stringify({ opt: 2, luckyPlayers } satisfies RainNotice);
        if (over.length > 0) run.context.push('pushActivityDetail', { activityId: run.row.id, msg });
      },
      isRed: ({ group, record }) =>
        (tables.activityGenericRedpackRewardRef ?? []).some(
          row => row.group === group && row.condition <= record.total && !record.processReward[row.condition],
        ),
      option(run, { opt, id = 0, round = 0 }, { idList = [] }) {
        switch (opt) {
          case 1:
            return { packList: packetsOf(run) };
          case 2:
            return settle(run, round, idList);
          case 3:
            lose(run, id);
            return {};
          case 4:
            return claim(run, id);
          default:
            return refuse('nothing of the kind');
        }
      },
    },
  },
} satisfies Feature;
