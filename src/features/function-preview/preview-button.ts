import { Component } from '#engine/component';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Sprite } from '#engine/ui/sprite';
import { watchDots } from '#state/dots';
import { DRD } from '#state/drd';
import { overallEventTarget } from '#state/overall-event-target';
import { RedPointType } from '#state/public-def/red-points';
import { setSprite } from '#state/utils';
import { Greeting, greetings } from '#ui/home/greetings';
import { isSkipGuide } from '#ui/home/info/weak-guides';
import { viewManage } from '#ui/views/view-manage';
import { pathOf } from './preview-path';
import { functionPreviews } from './previews';

/** The home screen unlocks its ways in when it hears that these have opened. */
const ANNOUNCED: ReadonlySet<number> = new Set([1018, 1019, 1028]);

/** Shows the next function on the home screen, and tells of each that has opened. */
export class ActivityFunctionPreviewBtn extends Component {
  icon = ref(Sprite);
  functionName = ref(Label);
  /** Whether each function was open when the button was last drawn. */
  readonly #wasOpen = new Map<number, boolean>();
  /** Previews whose pop-ups are still to come. */
  readonly #queue: number[] = [];

  override onLoad(): void {
    watchDots(this, this.#taskDone, [RedPointType.functionPreview]);
    this.init();
  }

  init(): void {
    const previews = functionPreviews();
    this.#wasOpen.clear();
    for (const { row, isGet, isFinished } of previews) this.#wasOpen.set(row.Id, isGet || isFinished);
    const [next] = previews;
    if (!next) return;
    void setSprite(this.icon, DRD.icon.activityFunctionPreviewIcon + next.row.icon);
    this.functionName.text = next.row.name;
  }

  #taskDone = (): void => {
    this.checkFunctionTaskStatus();
    this.init();
  };

  checkFunctionTaskStatus(): void {
    const opened = functionPreviews().filter(
      ({ row, isFinished }) => isFinished && this.#wasOpen.get(row.Id) === false,
    );
    for (const { row } of opened) {
      if (pathOf(row.Id)) this.#queue.push(row.Id);
      if (ANNOUNCED.has(row.Id)) overallEventTarget.emit('NewFunctionOpen', row.Id);
    }
    this.checkActivityFunctionPreviewTips();
  }

  checkActivityFunctionPreviewTips(): void {
    if (this.#queue.length > 0) greetings.add(Greeting.opened, this.showActivityFunctionPreviewTips);
  }

  showActivityFunctionPreviewTips = (): void => {
    const id = this.#queue.shift();
    // Whoever knows the game needs no news of it.
    if (id === undefined || isSkipGuide()) return;
    viewManage.shortLoad(DRD.viewObject.activityFunctionPreviewTips, view => {
      view.show();
      view.init(id);
      this.checkActivityFunctionPreviewTips();
    });
  };
}
