/*
 * Turns catches and pond events into lines of rich text, keeps them in the order they came and
 * sends each out as FishingAddLog. The player's name is looked up in the current team, the fish or
 * event in the tables. Each lookup has a fallback, so a record with an unknown id still gives a
 * line.
 */
import { escapeRichText } from '#engine/ui/rich-text-parse';
import type { FishInfo, FishingProcess } from '#messages/records/fish';
import { plainText } from '#state/chat-cards';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { getSecond } from '#state/utils';
import { qualities } from '#ui/theme';

export interface LogEntry {
  /** Server seconds. */
  time: number;
  /** Rich text. */
  content: string;
}

/** A catch, or something that has happened at the pond. */
export type LogRecord =
  { process: FishingProcess; info: FishInfo } | { event: { playerId?: number; eventId?: number } };

declare module '#state/event-payloads' {
  interface EventPayloads {
    FishingAddLog: [entry: LogEntry];
  }
}

/** For who has left meanwhile. */
const SOMEBODY = '一位伙伴';

const outline = (text: string) => `<outline color=#071916 width=2>${text}</outline>`;

/** What the team has caught and come upon since the login. */
export class TeamLog {
  readonly entries: LogEntry[] = [];

  /** Nothing without a team. */
  add(record: LogRecord): void {
    const team = playerData.fishingData.teamData;
    if (!team) return;
    const { playerId } = 'process' in record ? record.process : record.event;
    const name = plainText(team.members?.find(({ id }) => id === playerId)?.name ?? SOMEBODY);
    // The name alone is escaped: it is a player's text and must not bring tags of its own, while
    // those from whatOf have to stay intact.
    const entry = { time: getSecond(), content: outline(escapeRichText(name) + whatOf(record)) };
    this.entries.push(entry);
    overallEventTarget.emit('FishingAddLog', entry);
  }
}

function whatOf(record: LogRecord): string {
  if ('event' in record) {
    const { name = '湖畔奇遇' } = sysData.sysFishing.getFishEvent(record.event.eventId ?? 0) ?? {};
    return `触发了事件<color=#89C650>${name}</color>`;
  }
  const { name = '一条大鱼', quality = 1 } = sysData.sysFishing.fish.get(record.info.fishId ?? 0) ?? {};
  // Qualities count from 1 and the list from 0, so quality 3 takes entry 2. One outside the list
  // takes the last colour.
  return `钓到了<color=${(qualities[quality - 1] ?? qualities.at(-1)!).light}>${name}</color>`;
}
