/*
 * Shows a function's name, picture, lock and red dot, and goes to the function on a click. Events
 * do not bring the state of the dot: they only make the cell ask `hasDot` again, where they
 * concern the row it holds at that time. An empty place looks locked and has neither picture nor
 * dot.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Sprite } from '#engine/ui/sprite';
import { hasDot } from '#state/dots';
import { DRD } from '#state/drd';
import type { RedPointNotice } from '#state/event-payloads';
import { overallEventTarget } from '#state/overall-event-target';
import { Functions } from '#state/public-def/functions';
import { RedPointType } from '#state/public-def/red-points';
import { sysData } from '#state/sys-data';
import type { FunctionOpenRow } from '#state/tables/sys-func-open';
import { setSprite } from '#state/utils';

/** One of the further functions of the home screen, or an empty place for one. */
export class OtherFunctionOpenItem extends Component {
  nameTxt = ref(Label);
  red = ref(Node);
  lock = ref(Node);
  icon = ref(Sprite);
  info: FunctionOpenRow | null = null;

  override onLoad(): void {
    overallEventTarget.on('BagItemChange', this.#bagChanged, this);
    overallEventTarget.on('RED_HOMEVIEW_OTHER', this.#otherChanged, this);
    overallEventTarget.on('updateDayAlarmClock', this.#dayChanged, this);
    overallEventTarget.on('UpdateRedPoint', this.#redChanged, this);
  }

  setData(row: FunctionOpenRow | null, isLocked: boolean): void {
    this.info = row;
    this.nameTxt.text = row?.name ?? '';
    // Has to be set before `#showRed` runs below, which reads the lock from this node.
    this.lock.active = isLocked || !row;
    this.icon.node.active = !!row;
    if (row) void setSprite(this.icon, `${DRD.icon.homeMore}${row.refId}`);
    this.#showRed();
  }

  onClickBtn(): void {
    if (this.info) sysData.sysFuncOpen.goHome(this.info.refId);
  }

  #showRed(): void {
    this.red.active = !!this.info && !this.lock.active && hasDot(this.info.refId);
  }

  /**
   * A change of the bag, for instance, asks again only in the cell whose row is `Functions.BAG`.
   * An empty place matches no function, as its id is undefined.
   */
  #changed(functionId: number): void {
    if (this.info?.refId === functionId) this.#showRed();
  }

  #bagChanged = (): void => this.#changed(Functions.BAG);
  #otherChanged = ({ id }: { id: number }): void => this.#changed(id);
  #dayChanged = (): void => this.#changed(Functions.PAVILION);
  #redChanged = ({ type }: RedPointNotice): void => {
    // This type is tied to no single function, so the dot is asked for again whatever the cell
    // holds.
    if (type === RedPointType.homeEnter) this.#showRed();
    else if (type === RedPointType.friendAdd || type === RedPointType.friendSend)
      this.#changed(Functions.FRIENDS);
  };
}
