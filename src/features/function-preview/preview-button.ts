import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Sprite } from '#engine/ui/sprite';
import { DRD } from '#state/drd';
import type { RedPointNotice } from '#state/event-payloads';
import { getLocalStorage } from '#state/local-storage';
import { overallEventTarget } from '#state/overall-event-target';
import { functionPreviews } from '#state/player/offers';
import { RedPointType } from '#state/public-def/red-points';
import { setSprite } from '#state/utils';
import { showEntryDot } from '#ui/home/side/entry-dot';
import { PreviewButton } from '#ui/home/slots';
import { viewManage } from '#ui/views/view-manage';
import { ViewEvent, type ViewObject } from '#ui/views/view-object';
import { pathOf } from './preview-path';

/** Other features load what they need when they hear that these have opened. */
const ANNOUNCED: ReadonlySet<number> = new Set([1018, 1019, 1028]);

/** Shows the next function on the home screen, and tells of each that has opened. */
export class ActivityFunctionPreviewBtn extends PreviewButton {
  icon = ref(Sprite);
  functionName = ref(Label);
  #home: ViewObject | null = null;
  /** Whether each function was open when the button was last drawn. */
  readonly #wasOpen = new Map<number, boolean>();
  /** Previews whose pop-ups are still to come. */
  readonly #queue: number[] = [];
  #isBusy = false;

  override onLoad(): void {
    overallEventTarget.on('UpdateRedPoint', this.#heard, this);
  }

  override onDestroy(): void {
    overallEventTarget.offOwner(this);
  }

  init(home: ViewObject): void {
    this.#home = home;
    const previews = functionPreviews();
    this.#wasOpen.clear();
    for (const { row, isGet, isFinished } of previews) this.#wasOpen.set(row.Id, isGet || isFinished);
    const [next] = previews;
    this.node.active = next !== undefined && !next.isGet;
    if (!next) return;
    showEntryDot(this.node, !next.isGet && next.isFinished);
    void setSprite(this.icon, DRD.icon.activityFunctionPreviewIcon + next.row.icon);
    this.functionName.text = next.row.name;
  }

  #heard = ({ type }: RedPointNotice): void => {
    if (type !== RedPointType.functionPreview) return;
    this.checkFunctionTaskStatus();
    if (this.#home) this.init(this.#home);
  };

  checkFunctionTaskStatus(): void {
    const opened = functionPreviews().filter(
      ({ row, isFinished }) => isFinished && this.#wasOpen.get(row.Id) === false,
    );
    for (const { row } of opened) {
      this.#queue.push(row.Id);
      if (!this.#isBusy) this.checkActivityFunctionPreviewTips();
      if (ANNOUNCED.has(row.Id)) overallEventTarget.emit('NewFunctionOpen', row.Id);
    }
  }

  checkActivityFunctionPreviewTips(): void {
    const id = this.#queue.shift();
    if (id === undefined) return;
    this.#isBusy = true;
    this.showActivityFunctionPreviewTips(id);
  }

  showActivityFunctionPreviewTips(id: number): void {
    const isGuided = viewManage.guideMask?.isGuide || getLocalStorage('skip_new_player_guide') === '1';
    if (isGuided || !pathOf(id)) {
      this.#goOn();
      return;
    }
    viewManage.shortLoad(DRD.viewObject.activityFunctionPreviewTips, view => {
      view.setEventCallback(event => event === ViewEvent.close && this.#goOn());
      view.show();
      view.init(id);
    });
  }

  #goOn = (): void => {
    this.#isBusy = false;
    this.checkActivityFunctionPreviewTips();
  };
}
