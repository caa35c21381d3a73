import { activitiesOf, activityOf, infoOf, rankingOf, serviceOf, toldRecord } from '#server/activities';
import { type Feature, refuse, serve } from '#server/feature';
import { type Player, showOf } from '#server/players';
import { ACTIVITY_MODE_TYPE, TOLD_RECORDS } from '#state/public-def/activities';

/** What players have been told last of their records, by activity. Whoever has never asked is told nothing. */
const told = new WeakMap<Player, Map<number, string>>();

function note(player: Player, actId: number, text: string): void {
  const records = told.get(player) ?? new Map<number, string>();
  told.set(player, records.set(actId, text));
}

/** Records change by operations, but also by payments, tasks and time. Only those of a few kinds are told. */
function tellChanges(player: Player): void {
  const known = told.get(player);
  if (!known) return;
  for (const run of activitiesOf(player)) {
    const { row, times, context } = run;
    if (!TOLD_RECORDS.has(row.modelId)) continue;
    const data = infoOf(serviceOf(context, row)!, run);
    if (!known.has(row.id) || known.get(row.id) === data) continue;
    note(player, row.id, data);
    context.push('pushActivityTaskDetail', { activityId: row.id, data, redpoint: times.redPoint });
  }
}

/** The operation and what it needs, as far as it has the form that all of them have. */
export function readOption(text: string) {
  let asked: unknown;
  try {
    asked = JSON.parse(text || '{}');
  } catch {
    refuse('no JSON');
  }
  if (typeof asked !== 'object' || asked === null) refuse('no record');
  const isWhole = (value: unknown): value is number => Number.isSafeInteger(value) && Number(value) >= 0;
  const isList = (value: unknown): value is number[] => Array.isArray(value) && value.every(isWhole);
  // Of pairs, all numbers come in one list.
  const entries = Object.entries(asked).map(([name, value]) => [
    name,
    Array.isArray(value) ? value.flat() : value,
  ]);
  return {
    numbers: Object.fromEntries(entries.filter((entry): entry is [string, number] => isWhole(entry[1]))),
    lists: Object.fromEntries(entries.filter((entry): entry is [string, number[]] => isList(entry[1]))),
    texts: Object.fromEntries(
      entries.filter((entry): entry is [string, string] => typeof entry[1] === 'string'),
    ),
  };
}

/** The one door to all activities: it looks who may take part, and features serve their kinds by `activities`. */
export default {
  answered: tellChanges,
  paid: tellChanges,
  newDay: tellChanges,
  leave: player => void told.delete(player),
  // Those that gather others keep nothing themselves.
  activities: {
    [ACTIVITY_MODE_TYPE.ALCHEMICAL_RALLY]: { begin: () => ({}) },
    [ACTIVITY_MODE_TYPE.ACTIVITY_ENTRY_41]: { begin: () => ({}) },
    [ACTIVITY_MODE_TYPE.ACTIVITY_TYPE_42]: { begin: () => ({}) },
  },
  services: [
    serve('connector.gActivityHandler.onActivityList', player => ({
      list: activitiesOf(player).map(({ times }) => times),
    })),
    serve('connector.gActivityHandler.onActivityInfo', (player, { actId }) => {
      const { run, service } = activityOf(player, actId);
      const responseContent = infoOf(service, run);
      note(player, actId, responseContent);
      service.asked?.(run);
      return { responseContent };
    }),
    serve('connector.gActivityHandler.onActivityOption', (player, { actId, requestContent }) => {
      const { run, service } = activityOf(player, actId);
      const { numbers, lists, texts } = readOption(requestContent);
      if (!service.option) refuse('nothing to be done there');
      const answer: { data?: object } = service.option(run, numbers, lists, texts) ?? {};
      const data = answer.data && toldRecord(answer.data);
      return { responseContent: JSON.stringify({ ...answer, data }) };
    }),
    serve('connector.gActivityHandler.onGetReward', (player, { actId, operType, operValue }) => {
      const { run, service } = activityOf(player, actId);
      if (!service.reward) refuse('no rewards there');
      return { rewards: service.reward(run, operType, operValue) };
    }),
    serve('area.areaHandler.activityRankGet', (player, { activityId, startPos, endPos }, context) => {
      const { openTime } = activityOf(player, activityId).run.times;
      const ranking = rankingOf(context, { actId: activityId, openTime, serverId: player.serverId });
      // The rank itself stands in `valueStr`.
      const entryOf = ({ id, value, rank }: (typeof ranking)[number]) => ({
        ...showOf(context.players.find(id)!),
        value,
        valueStr: String(rank),
      });
      const own = ranking.find(({ id }) => id === player.id);
      return {
        list: ranking.filter(({ rank }) => rank > startPos && rank <= endPos + 1).map(entryOf),
        selfInfo: own && entryOf(own),
        selfRank: own?.rank,
      };
    }),
  ],
} satisfies Feature;
