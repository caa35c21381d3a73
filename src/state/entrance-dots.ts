import { DeviceSetting } from './device-setting';
import { dotOf } from './dots';
import { PlayDataKey } from './drd';
import { playerData } from './player-data';
import { Functions } from './public-def/functions';
import { getNextSomeDay, getSecond } from './utils/server-time';

type Answer = ReturnType<typeof dotOf>;

/** These show what waits until it is taken, however often the player goes in. */
const lasting: ReadonlySet<number> = new Set([Functions.SKILLS, Functions.HOME_PARK, Functions.GUILD]);

/** Something to take or to try weighs more than something to raise. */
const weightOf = (dot: Answer): number => (dot === 'up' ? 1 : dot ? 2 : 0);

interface Visits {
  /** Server seconds. */
  until: number;
  /** By function, the weight of what the player has seen there. */
  seen: Record<number, number>;
}

let playerId = -1;
let visits: Visits = { until: 0, seen: {} };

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

function note(functionId: number, weight: number): void {
  seenToday()[functionId] = weight;
  setting().save(visits);
}

/** The player goes into a function, from wherever that may be. */
export function noteVisit(functionId: number): void {
  if (!lasting.has(functionId)) note(functionId, 2);
}

/**
 * What a way into a function shows. Once the player has been there it stays dark until tomorrow, or until there was less
 * to do in between and then more again.
 */
export function entranceDot(functionId: number, dot: Answer = dotOf(functionId)): Answer {
  const seen = seenToday()[functionId] ?? 0;
  const weight = weightOf(dot);
  if (weight < seen) note(functionId, weight);
  return weight > seen && dot;
}
