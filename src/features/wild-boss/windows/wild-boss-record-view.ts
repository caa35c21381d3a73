/*
 * Asks the server for the log at the boss, then lists it with the newer entries marked. The time
 * of the last look is kept in local storage; it is read, replaced by the present time, and the old
 * value is handed on to the rows.
 */
import { Node } from '#engine/node';
import { Prefab } from '#engine/prefab';
import { ref } from '#engine/refs';
import { ScrollView } from '#engine/ui/scroll-view';
import type { WildBossLogEntry } from '#messages/records/wild-boss';
import { gameApi, replyOf } from '#startup/game-api';
import { getLocalStorage, getSecond, setLocalStorage } from '#state/utils';
import { XScrollView } from '#ui/lists/x-scroll-view';
import { ViewObject } from '#ui/views/view-object';
import { WildBossRecordItem } from './wild-boss-record-item';

/** When the player has looked last, on this device. */
const SEEN = 'lastRecordDt';

/** All that has happened at the boss. */
export class WildBossRecordView extends ViewObject {
  wildBossRecordSV = ref(ScrollView);
  wildBossRecordItem = ref(Prefab);
  noThingTips = ref(Node);

  async init(): Promise<void> {
    this.noThingTips.active = false;
    const reply = replyOf(await gameApi.bossApi.crosswildBossHandlerGetLog());
    // The window may have been closed during the wait, so nothing is touched then.
    if (!this.valid || this.node.ending) return;
    if (!reply) {
      this.noThingTips.active = true;
      return;
    }
    // Entries without showInfo are dropped before counting, so a log made up only of these shows
    // the empty note.
    const entries = reply.list?.filter(({ showInfo }) => showInfo) ?? [];
    this.noThingTips.active = entries.length === 0;
    // Nothing stored yet parses to NaN, which becomes 0. This has to be read before the next line
    // overwrites it, or the entries would be compared with the present. A failed request returns
    // earlier and leaves the stored time alone.
    const seenAt = Number.parseInt(getLocalStorage(SEEN) ?? '', 10) || 0;
    setLocalStorage(SEEN, String(getSecond()));
    this.showEntries(entries, seenAt);
  }

  /** Long ones take more lines. */
  showEntries(entries: readonly WildBossLogEntry[], seenAt: number): void {
    const list = new XScrollView(this.wildBossRecordSV);
    for (const entry of entries) {
      const slot = list.add(this.wildBossRecordItem);
      // The row is filled before it is fitted, because its height depends on the text.
      slot.initCallback = () => {
        slot.scrollItem!.getComponent(WildBossRecordItem)!.init(entry, seenAt);
        slot.fitRow();
      };
    }
  }
}
