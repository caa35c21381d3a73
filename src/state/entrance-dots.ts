import { DeviceSetting } from './device-setting';
import { dotOf } from './dots';
import { PlayDataKey } from './drd';
import { playerData } from './player-data';
import { onRestart } from './restart';
import { getNextSomeDay, getSecond } from './utils/server-time';

type Answer = ReturnType<typeof dotOf>;

/** The number of a function, or a name for a way in that leads to several. */
export type WayIn = number | string;

/** Something to take or to try weighs more than something to raise. */
const weightOf = (dot: Answer): number => (dot === 'up' ? 1 : dot ? 2 : 0);

interface Visits {
  /** Server seconds. */
  until: number;
  /** The weight of what the player has seen there. */
  seen: Record<WayIn, number>;
}

let playerId = -1;
let visits: Visits = { until: 0, seen: {} };

/** Ways of which it is known since the login what waits there: much is fetched only once the home screen stands. */
const known = new Set<WayIn>();

onRestart(() => {
  playerId = -1;
  known.clear();
});

const setting = () => new DeviceSetting<Visits>(PlayDataKey.visitedEntrances, playerId);

/** Those of today, which outlast a reload. */
function seenToday(): Visits['seen'] {
  if (playerId !== playerData.getPlayerId()) {
    playerId = playerData.getPlayerId();
    visits = setting().load() ?? { until: 0, seen: {} };
  }
  if (visits.until <= getSecond()) visits = { until: getNextSomeDay(1), seen: {} };
  return visits.seen;
}

function note(way: WayIn, weight: number): void {
  seenToday()[way] = weight;
  setting().save(visits);
}

/** The player goes in, from wherever that may be. */
export function noteVisit(way: WayIn): void {
  known.add(way);
  note(way, 2);
}

/**
 * What a way in shows. Once the player has been there it stays dark until tomorrow, or until there was less to do in
 * between and then more again. `dot` tells what waits behind one that is no function.
 */
export function entranceDot(functionId: number): Answer;
export function entranceDot(way: WayIn, dot: Answer): Answer;
export function entranceDot(way: WayIn, dot: Answer = dotOf(Number(way))): Answer {
  const seen = seenToday()[way] ?? 0;
  const weight = weightOf(dot);
  if (weight >= seen) known.add(way);
  else if (known.has(way)) note(way, weight);
  return weight > seen && dot;
}
