import type { Component } from '#engine/component';
import { guarded } from '#engine/errors';
import type { RedPointNotice } from '#state/event-payloads';

interface Receiver extends Component {
  /** Notices that wait for the next frame, by type. */
  _updateRedSet: Record<number, RedPointNotice>;
  updateRedPoint1(notice: RedPointNotice): void;
}

/** A burst of notices about one type needs one look. */
export function gatherNotice(receiver: Receiver, notice: RedPointNotice): void {
  const isFirst = Object.keys(receiver._updateRedSet).length === 0;
  receiver._updateRedSet[notice.type] = notice;
  if (!isFirst) return;
  receiver.scheduleOnce(() => {
    const notices = Object.values(receiver._updateRedSet);
    receiver._updateRedSet = {};
    for (const each of notices) {
      // One feature in trouble must not leave the dots of the others as they were.
      guarded(`red point ${each.type}`, () => receiver.updateRedPoint1(each));
    }
  });
}
