import { Component } from '#engine/component';
import { DRD } from '#state/drd';
import { overallEventTarget } from '#state/overall-event-target';
import { Functions } from '#state/public-def/functions';
import { sysData } from '#state/sys-data';
import { getSecond, isMarkedForToday } from '#state/utils';
import { Greeting, greetings } from '#ui/home/greetings';
import { isSkipGuide } from '#ui/home/info/weak-guides';
import { viewManage } from '#ui/views/view-manage';
import { NO_REMINDER, previewEnd } from './times';

/** Announces fishing on a new server, once for each home screen. */
export class FishingPreviewCom extends Component {
  override start(): void {
    this.checkPreview(true);
    if (getSecond() < previewEnd()) this.schedule(this.#look, 1);
  }

  checkPreview(autoOpen = false): void {
    const isOn = getSecond() < previewEnd() && sysData.sysFuncOpen.IsOpenFunction(Functions.FISHING_PREVIEW);
    // Who wants no guides wants no announcements.
    if (isOn && autoOpen && !isSkipGuide() && !isMarkedForToday(NO_REMINDER))
      greetings.add(Greeting.event, () => this.openView());
  }

  openView(): void {
    if (getSecond() < previewEnd()) viewManage.open(DRD.viewObject.fishingPreviewView);
  }

  #look = (): void => {
    if (getSecond() < previewEnd()) return;
    this.unschedule(this.#look);
    overallEventTarget.emit('FishingEnterRefresh');
  };
}
