/*
 * Adds the fishing preview to the greetings of the home screen while the announcement period
 * lasts, the function is open and the player has not silenced it for today.
 */
import { Component } from '#engine/component';
import { DRD } from '#state/drd';
import { Functions } from '#state/public-def/functions';
import { sysData } from '#state/sys-data';
import { getSecond, isMarkedForToday } from '#state/utils';
import { Greeting, greetings } from '#ui/home/greetings';
import { viewManage } from '#ui/views/view-manage';
import { NO_REMINDER, previewEnd } from './times';

/** Announces fishing on a new server, once for each home screen. */
export class FishingPreviewCom extends Component {
  override start(): void {
    const isOn = getSecond() < previewEnd() && sysData.sysFuncOpen.IsOpenFunction(Functions.FISHING_PREVIEW);
    if (isOn && !isMarkedForToday(NO_REMINDER)) greetings.add(Greeting.event, open);
  }
}

function open(): void {
  // Tested again, because the period may end between adding the greeting and its turn.
  if (getSecond() < previewEnd()) viewManage.open(DRD.viewObject.fishingPreviewView);
}
