import { Node } from '#engine/node';
import { Prefab } from '#engine/prefab';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { audioManage } from '#state/audio-manage';
import { overallEventTarget } from '#state/overall-event-target';
import type { DisplayItem } from '#state/utils';
import { showRows } from '../../kit/row-list';
import { FullScreenView } from '../../views/full-screen-view';
import { PropItem } from '../../widgets/prop-item';

export interface PassRecord {
  rewards: readonly DisplayItem[];
  /** Seconds until it goes on by itself; 0 for never. */
  totalTime?: number;
  maxLevel: number;
}

type Continuation = (() => void) | null | undefined;

/** A floor, chapter or stage has been cleared. */
export class CommonPassSuccess extends FullScreenView {
  item = ref(Prefab);
  itemParentNodes = ref(Node);
  passTxt = ref(Label);
  timeTxt = ref(Label);
  nextBtnNodes = ref(Node);
  noRewardHideNode = refs(Node);
  txtNextBtn = ref(Label);
  callback: Continuation = null;
  totalTime = 0;
  /** Runs when the view has ended, whatever ended it. */
  closeCallback: (() => void) | null = null;

  override onLoad(): void {
    overallEventTarget.on('WildBossSubscribeClick', this.close, this);
    void audioManage.playOneShot('sound/sound_3');
  }

  override onDestroy(): void {
    this.closeCallback?.();
  }

  init({ rewards, totalTime = 0, maxLevel }: PassRecord, next?: Continuation): void {
    this.callback = next;
    this.totalTime = totalTime;
    showRows(this.itemParentNodes, this.item, rewards, PropItem, (cell, reward) => cell.setData(reward));
    this.passTxt.text = `通关第${maxLevel}层`;
    for (const node of this.noRewardHideNode) node.active = true;
    this.timeTxt.node.active = totalTime > 0;
    if (totalTime <= 0) return;
    this.#showTime();
    this.schedule(this.refreshTime, 1);
  }

  initNoRewardView(text: string, next?: Continuation): void {
    this.callback = next;
    for (const node of this.noRewardHideNode) node.active = false;
    this.passTxt.text = text;
  }

  /** For an end of the way. In automatic mode the time still runs, and then tells the player why it ends here. */
  hideNext(): void {
    this.nextBtnNodes.active = false;
    this.timeTxt.node.active = false;
  }

  onClickBtnCB(): void {
    this.callback?.();
    this.close();
  }

  refreshTime = (): void => {
    this.totalTime--;
    if (this.totalTime > 0) this.#showTime();
    else this.onClickBtnCB();
  };

  #showTime(): void {
    this.timeTxt.text = `${this.totalTime}秒后自动挑战`;
  }
}
