import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import type { FishingProcess } from '#messages/records/fish';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { getSecond } from '#state/utils';
import { GuideFishingPull } from '../guide/guide-fishing-pull';
import { FishingState } from '../names';
import { biteOf, PullValue } from '../rules';

/** Half the way of the needle, and parts of it up to which the rod is pulled well. */
const REACH = 306;
const GREEN = 0.2;
const ORANGE = 0.6;
/** Seconds that the needle takes there and back. */
const SWING = 2.4;
/** Automatic fishing pulls after so many seconds, also while the player watches. */
const REACTION = 3;
const FRAME = 1 / 30;

/** A fish bites: the player pulls while the needle is in the middle. */
export class FishingPullCom extends Component {
  needle = ref(Node);
  txtTime = ref(Label);
  /** What lies under it, and is hidden meanwhile. */
  covered: Node | null = null;
  #since = 0;
  #end = 0;
  #start = 0;
  #isPulled = false;
  /** The server has refused a pull: the next one is for the player himself. */
  #isRefused = false;

  open(process: FishingProcess): void {
    const { start, end } = biteOf(process, sysData.sysFishing.fishParameter);
    if (this.node.active && this.#start === start) return;
    this.#start = start;
    this.#end = end;
    this.#since = 0;
    this.#isPulled = false;
    this.#isRefused = false;
    this.node.active = true;
    if (this.covered) this.covered.active = false;
    this.getComponent(GuideFishingPull)?.check();
  }

  close(): void {
    this.node.active = false;
    if (this.covered) this.covered.active = true;
  }

  override onEnable(): void {
    this.schedule(this.#move, FRAME);
  }

  override onDisable(): void {
    this.unschedule(this.#move);
  }

  #move = (): void => {
    this.#since += FRAME;
    this.needle.x = REACH * Math.sin((2 * Math.PI * this.#since) / SWING);
    const left = this.#end - getSecond();
    this.txtTime.text = `${Math.max(0, left)}秒`;
    if (left <= 0) this.close();
    else if (
      playerData.fishingData.isAutoFishing &&
      !this.#isRefused &&
      getSecond() >= this.#start + REACTION
    )
      void this.#pull(PullValue.Good);
  };

  get pullValue(): PullValue {
    const off = Math.abs(this.needle.x) / REACH;
    return off <= GREEN ? PullValue.Perfect : off <= ORANGE ? PullValue.Good : PullValue.Poor;
  }

  async btnPullClick(): Promise<void> {
    this.getComponent(GuideFishingPull)?.exePull();
    await this.#pull(this.pullValue);
  }

  async #pull(value: PullValue): Promise<void> {
    if (this.#isPulled) return;
    this.#isPulled = true;
    overallEventTarget.emit('FishingTeamPullRod');
    const isDone = await playerData.fishingData.pull(value);
    if (!this.valid) return;
    if (isDone || playerData.fishingData.getFishingState() !== FishingState.Bait) this.close();
    else {
      this.#isPulled = false;
      this.#isRefused = true;
    }
  }
}
