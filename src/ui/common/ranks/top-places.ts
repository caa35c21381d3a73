/*
 * Splits a ranking between podium and list, with the same label for both. Stage values are
 * converted once, before either part draws them.
 */
import type { Prefab } from '#engine/prefab';
import type { RankEntry } from '#messages/records/player-show';
import type { ToplistType } from '#state/public-def/ranks';
import type { XScrollView } from '../../lists/x-scroll-view';
import { CommonRankItem } from './common-rank-item';
import type { PlayerRankItem } from './player-rank-item';
import { labelOf, ranked } from './rank-values';

/** The first places of a top list stand on the podium, all others below it. */
export function showPlaces(
  type: ToplistType,
  entries: readonly RankEntry[],
  podium: readonly PlayerRankItem[],
  list: XScrollView,
  row: Prefab,
  showsServer = false,
): void {
  const label = labelOf(type);
  const places = entries.map(entry => ranked(type, entry));
  for (const [seat, item] of podium.entries()) {
    // Must precede setData, which would otherwise convert the stage again.
    item.setMainLineChapter(false);
    // With fewer entries than seats this passes undefined, which the seat shows as vacant.
    item.setData(seat, places[seat], label, false, showsServer);
  }
  const seats = podium.length;
  // With three seats, row 0 gets index 3 and shows place 4.
  list.showRows(places.slice(seats), row, CommonRankItem, (item, entry, i) =>
    item.setData(i + seats, entry, label),
  );
}
