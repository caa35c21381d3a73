import type { Component } from '#engine/component';
import { storage } from '#engine/storage';
import { type Activity, activityKind } from '#state/activities';
import { sysData } from '#state/sys-data';
import { Greeting, greetings } from '#ui/home/greetings';
import { ActivityEnterItem } from './activity-enter-item';

const OPENED = 'AutoOpenActivity';

/** Some kinds show themselves when they first appear on a device, whoever plays. */
export function openOnce(begun: readonly Activity[], buttons: ReadonlyMap<number, Component>): void {
  const opened: number[] = JSON.parse(storage.get(OPENED) || '[]');
  const fresh = begun.filter(
    ({ actType }) => activityKind(actType)?.button?.opensOnce && !opened.includes(actType),
  );
  if (fresh.length === 0) return;
  storage.set(OPENED, JSON.stringify([...new Set([...opened, ...fresh.map(({ actType }) => actType)])]));
  const openNext = () => {
    const next = fresh.shift();
    if (fresh.length > 0) greetings.add(Greeting.activity, openNext);
    if (next) open(next, buttons.get(next.actId));
  };
  greetings.add(Greeting.activity, openNext);
}

function open({ actId }: Activity, button: Component | undefined): void {
  const { sysFuncOpen } = sysData;
  const entrance = sysFuncOpen.mainOpen3Ref.find(({ activity }) => activity?.includes(actId));
  if (entrance) {
    const rows = sysFuncOpen.getHomeEnterLevel3ByType(entrance.main ?? 0);
    if (sysFuncOpen.checkHomeEnterChildFunctionOpen(rows)) sysFuncOpen.openLevel3View(rows, entrance);
  } else if (button instanceof ActivityEnterItem && button.valid) void button.onclickButton(null, '', true);
}
