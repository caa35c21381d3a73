/*
 * Lets newly begun activities open by themselves, through the queue of greetings. One is queued at
 * a time: its callback notes the kind in the device's storage, opens the activity and searches the
 * same list again for the next.
 */
import type { Component } from '#engine/component';
import { type Activity, activityKind } from '#state/activities';
import { sysData } from '#state/sys-data';
import { decoded, getLocalStorage, setLocalStorage } from '#state/utils';
import { Greeting, greetings } from '#ui/home/greetings';
import { ActivityEnterItem } from './screen/activity-enter-item';

const OPENED = 'AutoOpenActivity';

const opened = (): number[] => decoded(getLocalStorage(OPENED), []);

/** Some kinds show themselves when they first appear on a device, whoever plays; one after another. */
export function openOnce(begun: readonly Activity[], buttons: ReadonlyMap<number, Component>): void {
  const next = begun.find(
    ({ actType }) => activityKind(actType)?.button?.opensOnce && !opened().includes(actType),
  );
  if (!next) return;
  greetings.add(Greeting.activity, () => {
    // Noted before the next search, which would otherwise find the same activity again. With kinds
    // 5, 7 and 5 begun, the second 5 is passed over.
    setLocalStorage(OPENED, JSON.stringify([...opened(), next.actType]));
    open(next, buttons.get(next.actId));
    openOnce(begun, buttons);
  });
}

function open({ actId }: Activity, button: Component | undefined): void {
  const { sysFuncOpen } = sysData;
  const entrance = sysFuncOpen.mainOpen3Ref.find(({ activity }) => activity?.includes(actId));
  // An entrance decides alone: if its rows are not open, the button is not tried, and the kind
  // still counts as opened.
  if (entrance) {
    const rows = sysFuncOpen.getHomeEnterLevel3ByType(entrance.main ?? 0);
    if (sysFuncOpen.checkHomeEnterChildFunctionOpen(rows)) sysFuncOpen.openLevel3View(rows, entrance);
  } else if (button instanceof ActivityEnterItem && button.valid) void button.onclickButton(null, '', true);
}
