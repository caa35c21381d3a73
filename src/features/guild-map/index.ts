// Guilds of many areas fight for one map, from Friday to Sunday. On the screen: 次元战争; in messages: crossGVG.

import { weekText } from '#features/calendar/week';
import { guildMap } from '#features/guild/state/guild-parts';
import type { PushOf } from '#messages/pushes';
import { gameApi } from '#startup/game-api';
import { DAY } from '#startup/game-calendar';
import { feature } from '#state/feature';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { Functions } from '#state/public-def/functions';
import { sysData } from '#state/sys-data';
import { getSecond, getWeekDay } from '#state/utils';
import { GvgEntance } from './entrance/gvg-entance';
import { GvgApi } from './gvg-api';
import { SysCrossGVG } from './sys-cross-gvg';
import { openGuildMap } from './way-in';

declare module '#state/event-payloads' {
  interface EventPayloads {
    onGVGEventPush: [event: PushOf<'onGVGEventPush'>];
    onGVGSelfUpdate: [change: PushOf<'onGVGSelfUpdate'>];
    onGVGCityUpdate: [change: PushOf<'onGVGCityUpdate'>];
    onGVGGuildUpdate: [change: PushOf<'onGVGGuildUpdate'>];
  }
}

/** Of `ActivitySchedule`. */
const CALENDAR_ROW = 8;
/** Days from which on the bar has room for its hours. */
const LONG = 3;

const season = () => playerData.guild.gvgInfo;
const isRunning = (): boolean => season()?.isOpen === 1 && (season()?.endDt ?? 0) > getSecond();

Object.assign(guildMap, {
  required: () => sysData.sysCrossGVG.crossGVGMainConfg.registrationRequirements,
  fetchSeason: (showsError?: boolean) => gameApi.gvgApi.getGvgInfo(showsError),
  open: (opened: () => void) => void openGuildMap(opened),
});

async function fetchSeason(): Promise<void> {
  if ((season()?.endDt ?? 0) > getSecond()) return;
  playerData.guild.gvgInfo = (await gameApi.gvgApi.getGvgInfo(false)) ?? season();
}

/** From the first to the last, 1 for Monday. */
function seasonDays(): number[] {
  const { startDt = 0, endDt = 0 } = season() ?? {};
  const days: number[] = [];
  for (let at = startDt; at < endDt; at += DAY) days.push(getWeekDay(at));
  return days;
}

const hoursOf = (days: readonly number[]): string =>
  `:${weekText[days[0]!]}10:00-${weekText[days.at(-1)!]}22:00`;

export default feature({
  tables: { sysCrossGVG: SysCrossGVG },
  requests: { gvgApi: GvgApi },
  pushes: {
    onGVGEventPush: event => overallEventTarget.emit('onGVGEventPush', event),
    onGVGSelfUpdate: change => overallEventTarget.emit('onGVGSelfUpdate', change),
    onGVGCityUpdate: change => overallEventTarget.emit('onGVGCityUpdate', change),
    onGVGGuildUpdate: change => overallEventTarget.emit('onGVGGuildUpdate', change),
  },
  opens: { [Functions.GUILD_MAP]: () => void openGuildMap() },
  entrances: { [Functions.GUILD_MAP]: { isShown: isRunning, endsAt: () => season()?.endDt ?? 0 } },
  dots: { [Functions.GUILD_MAP]: () => isRunning() && season()?.redpoint === 1 },
  calendar: {
    [CALENDAR_ROW]: {
      days: seasonDays,
      times: () => season() && { openTime: season()!.startDt ?? 0, closeTime: season()!.endDt ?? 0 },
      fetch: fetchSeason,
      bar: days => `次元战争${days.length >= LONG ? hoursOf(days) : ''}`,
    },
  },
  onHome: [GvgEntance],
});
