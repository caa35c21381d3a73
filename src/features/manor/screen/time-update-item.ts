/*
 * Counts down to the next free manure and takes it when the time is up: `flush` starts the
 * countdown from the record, its end calls `#take`, and a take that succeeds flushes again.
 */
import { Component } from '#engine/component';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { formatMinute } from '#startup/c-util';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { getSecond } from '#state/utils';
import { countDown } from '#ui/kit/count-down';

/** Manure ripens by itself, and is taken when it is ready. */
export class TimeUpdateItem extends Component {
  time = ref(Label);

  flush(): void {
    const { flushtime = 0 } = playerData.manorData.record ?? {};
    // Without a record or a start time the item is hidden and no countdown begins.
    this.node.active = flushtime > 0;
    if (flushtime <= 0) return;
    const end = flushtime + sysData.sysHome.homeConfigRef.manureTime;
    countDown(
      this.time,
      () => end - getSecond(),
      formatMinute,
      () => void this.#take(),
    );
  }

  async #take(): Promise<void> {
    // The next hour begins with the answer.
    this.time.text = '';
    if ((await playerData.manorData.takeFreeManure()) && this.valid) this.flush();
  }
}
