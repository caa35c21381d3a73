import {
  CAMP,
  EXPLORATION,
  type WingEventRow,
  type WingLevelRow,
  type WingNodeRow,
} from '#features/wing-chapters/rows';
import { SysWingLevel } from '#features/wing-chapters/sys-wing-level';
import type { ChapterDetail, ChapterEntry, ChapterLogEntry } from '#messages/records/wing-chapter';
import { refuse } from '#server/feature';
import type { Cost } from '#server/items';
import { sendMail } from '#server/people/mail';
import type { Player } from '#server/players';
import { tables } from '#server/tables';
import { weekNumber, weekStart } from '#startup/game-calendar';
import { WHOLE } from '#state/utils/number-texts';

declare module '#server/players' {
  interface Player {
    /** By chapter, for those that he has looked at. */
    wingChapters?: Record<number, Exploration>;
  }
}

/** How far a player is in a chapter. */
export interface Exploration {
  /** The week in which it began, for chapters that begin anew. */
  week: number;
  /** The difficulty; 0 until he has chosen one. */
  model: number;
  /** By node, how many of its events are done. They come one after the other. */
  done: Record<number, number>;
  /** How often each event was done. */
  events: Record<number, number>;
  searches: Search[];
  buffs: number[];
  /** By node, how many of each of its goods he has bought. */
  bought: Record<number, Record<number, number>>;
  isRewarded: boolean;
  bossLevel: number;
  /** The newest first. */
  log: ChapterLogEntry[];
}

/** Pets that are away for an event. */
export interface Search {
  node: number;
  /** In server seconds. */
  end: number;
  pets: number[];
}

export const rows = new SysWingLevel(tables);

const LOGGED = 50;

/** Kind of `add` that raises all rewards. */
const REWARDS = 2;

/** What an event of the chapter brings. */
export function awardOf({ add }: WingLevelRow, awardId: number): Cost[] {
  const [, bonus = 0] = add.findLast(([kind]) => kind === REWARDS) ?? [];
  const award = rows.getAwardConf(awardId)?.award ?? [];
  return award.map(([itemId, amount]) => [itemId, Math.floor(amount * (1 + bonus / WHOLE))]);
}

const PETS_ARE_BACK = 190_021;

/** The event for which the pets of a search are away. */
export function searchedEvent({ mapId }: WingLevelRow, { done }: Exploration, node: number): WingEventRow {
  return rows.getEeventConf(rows.getNodeInfoByMapAndNodeId(mapId, node)!.events[done[node] ?? 0]!)!;
}

/** Pets that are still away when the week ends have been paid for: what they find comes by mail. */
function bringHome(player: Player, row: WingLevelRow, state: Exploration): void {
  const found = state.searches.flatMap(({ node }) =>
    awardOf(row, searchedEvent(row, state, node).award?.[0]?.[0] ?? 0),
  );
  if (found.length > 0) sendMail(player, PETS_ARE_BACK, [], found, weekStart(state.week + 1));
}

/** Ends the explorations of last week. */
export function endWeek(player: Player, now: number): void {
  for (const row of rows.chapters) if (player.wingChapters?.[row.id]) explorationOf(player, row, now);
}

export function explorationOf(player: Player, row: WingLevelRow, now: number): Exploration {
  player.wingChapters ??= {};
  const week = row.type === EXPLORATION ? weekNumber(now) : 0;
  const known = player.wingChapters[row.id];
  if (known?.week === week) return known;
  if (known) bringHome(player, row, known);
  const bossLevel = player.info.level ?? 1;
  const fresh = {
    week,
    model: 0,
    done: {},
    events: {},
    searches: [],
    buffs: [],
    bought: {},
    isRewarded: false,
  };
  player.wingChapters[row.id] = { ...fresh, bossLevel, log: known?.log ?? [] };
  return player.wingChapters[row.id]!;
}

/** From then on he keeps to his difficulty, or he would take the great reward for the easy way. */
const hasBegun = ({ done, searches }: Exploration) => Object.keys(done).length + searches.length > 0;

/** The difficulty in force, as far as the player can still choose it. */
export function choose(state: Exploration, model: number): number {
  if (!hasBegun(state) || state.model === 0) state.model = model;
  return state.model;
}

const hasPassed = ({ events }: Exploration, { winTask }: WingLevelRow) => (events[winTask] ?? 0) > 0;

/** Refuses players to whom the chapters, or this one, are still closed. */
export function enter(
  player: Player,
  chapterId: number,
  now: number,
): { row: WingLevelRow; state: Exploration } {
  const row = rows.getLevelConf(chapterId) ?? refuse('no such chapter');
  const before = rows.getLevelConf(row.before ?? 0);
  if (before && !hasPassed(explorationOf(player, before, now), before))
    refuse('the chapter before comes first');
  return { row, state: explorationOf(player, row, now) };
}

// Nodes

const nodesOf = ({ mapId }: WingLevelRow) => rows.nodesOf(mapId).filter(({ events }) => events.length > 0);

const isPassed = ({ done }: Exploration, { events, node }: WingNodeRow) => (done[node] ?? 0) >= events.length;

export const passedNodes = (row: WingLevelRow, state: Exploration): number[] =>
  nodesOf(row).flatMap(node => (isPassed(state, node) ? node.node : []));

export const isExplored = (row: WingLevelRow, state: Exploration): boolean =>
  nodesOf(row).every(node => isPassed(state, node));

/** What a request names: the place of the event in the list of its node counts from 0. */
export interface EventPlace {
  id: number;
  node: number;
  idx: number;
  eId: number;
}

/** The event, if it is the next one of a node that the player can get to. */
export function nextEvent(row: WingLevelRow, state: Exploration, place: EventPlace): WingEventRow {
  const node = rows.getNodeInfoByMapAndNodeId(row.mapId, place.node) ?? refuse('no such node');
  const neighbours = node.numNode.map(id => rows.getNodeInfoByMapAndNodeId(row.mapId, id)!);
  if (!neighbours.some(each => each.type === CAMP || isPassed(state, each))) refuse('no way leads there');
  if (place.idx !== (state.done[place.node] ?? 0)) refuse('it is done, or others come first');
  if (node.events[place.idx] !== place.eId) refuse('no such event there');
  return rows.getEeventConf(place.eId)!;
}

/** Notes that the event is done, once. */
export function finish(
  state: Exploration,
  node: number,
  { id }: WingEventRow,
  time: number,
  content: object = {},
): void {
  state.done[node] = (state.done[node] ?? 0) + 1;
  state.events[id] = (state.events[id] ?? 0) + 1;
  state.log = [{ eId: id, time, content: JSON.stringify(content) }, ...state.log].slice(0, LOGGED);
}

// What the client hears

export function entryOf(row: WingLevelRow, state: Exploration): ChapterEntry {
  return {
    id: row.id,
    mapId: row.mapId,
    passNode: passedNodes(row, state),
    passReward: state.isRewarded ? 1 : 0,
    bossLevel: state.bossLevel,
    timeEvent: state.searches.map(({ end, node, pets }) => ({
      key: `${node}+${state.done[node] ?? 0}+${end}`,
      value: JSON.stringify(pets),
    })),
  };
}

export function detailOf(row: WingLevelRow, state: Exploration): ChapterDetail {
  const nodes = nodesOf(row);
  return {
    ...entryOf(row, state),
    pass: hasPassed(state, row) ? 1 : 0,
    passEvent: state.events,
    eventNode: nodes.map(({ node }) => node),
    buff: state.buffs,
    nodes: nodes.map(({ events, node }) => ({ node, event: events.map(eId => ({ eId })) })),
  };
}
