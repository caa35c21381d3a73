// Guilds of many areas fight for one map, from Friday to Sunday. On the screen: 次元战争; in messages: crossGVG.

import { weekText } from '#features/calendar/week';
import { guildMap } from '#features/guild/state/guild-parts';
import type { PushOf } from '#messages/pushes';
import { gameApi } from '#startup/game-api';
import { feature } from '#state/feature';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { Functions } from '#state/public-def/functions';
import { sysData } from '#state/sys-data';
import { getNextSomeDay, getSecond, getServerOpenDay, getWeekDay } from '#state/utils';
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

/** Days until the first season of the server, which only its own guilds fight; below 0 after its first day. */
const daysToFirst = () =>
  sysData.sysCrossGVG.crossGVGMainConfg.singleServerActivation + 1 - getServerOpenDay();

/** Days of the season in their order, 1 for Monday. They are known before the server has told of it. */
function seasonDays(): number[] {
  const { duration, crossServerActivationDate } = sysData.sysCrossGVG.crossGVGMainConfg;
  const length = Math.ceil(duration / 24);
  const isFirst = daysToFirst() > -length;
  const start = isFirst ? getNextSomeDay(daysToFirst()) : season()?.startDt;
  const first = start ? getWeekDay(start) : crossServerActivationDate;
  return Array.from({ length }, (_, i) => ((first - 1 + i) % 7) + 1);
}

/** Those of the next seven days: on a new server they may come before its first season. */
const comingDays = (): number[] => seasonDays().filter(day => (day - getWeekDay() + 7) % 7 >= daysToFirst());

function hoursOf(): string {
  const days = seasonDays();
  return `:${weekText[days[0]!]}10:00-${weekText[days.at(-1)!]}22:00`;
}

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
      days: comingDays,
      times: () => season() && { openTime: season()!.startDt ?? 0, closeTime: season()!.endDt ?? 0 },
      fetch: fetchSeason,
      bar: days => `次元战争${days.length >= LONG ? hoursOf() : ''}`,
    },
  },
  onHome: [GvgEntance],
});
