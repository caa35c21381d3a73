import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { oneAtATime } from '#state/one-at-a-time';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { ViewObject } from '#ui/views/view-object';
import { GuideFishingId } from '../names';
import { isBefore, pass, show } from './steps';

const { Start, Bag, Store } = GuideFishingId;

/** Shows how to cast, and where the fish go. */
export class GuideFishing extends Component {
  nodeStart = ref(Node);
  nodeBag = ref(Node);
  nodeStore = ref(Node);
  /** Keeps taps away until the first fish is caught. */
  nodeBlock = ref(Node);
  /** Runs when the guided cast is out. */
  started: (() => void) | null = null;

  override start(): void {
    this.nodeBlock.active = false;
    const on = overallEventTarget.onFor(this);
    on('FishingTeamEnterRoom', () => this.scheduleOnce(this.#checkStart));
    // After a catch, once that has been looked at.
    on('FishingTeamPlayerPullFishing', ({ playerId }, fish) => {
      if (playerId === playerData.getPlayerId() && !fish) this.checkBag();
    });
    on('ViewObjectClose', name => name === 'fishing_bag_view' && this.#checkStore());
    this.scheduleOnce(() => {
      this.#checkStart();
      this.checkBag();
      this.#checkStore();
    });
  }

  get #view(): ViewObject | null {
    return this.getComponent(ViewObject);
  }

  #checkStart = (): void => {
    if (isBefore(Start, 'GuideFishing.start') && playerData.fishingData.isInPond)
      show(this.nodeStart, this.#view);
  };

  checkBag(): void {
    this.nodeBlock.active = false;
    if (!isBefore(Bag, 'GuideFishing.bag')) return;
    show(this.nodeBag, this.#view, () => playerData.fishingData.reqRecordFishingGuide(Bag));
  }

  #checkStore(): void {
    if (!isBefore(Store, 'GuideFishing.store')) return;
    show(this.nodeStore, this.#view, () => playerData.fishingData.reqRecordFishingGuide(Store));
  }

  /** True if the guide has taken over. */
  exeStartFishing(): boolean {
    const { fishingData } = playerData;
    // Without a ticket the usual way offers one.
    if (!isBefore(Start, 'GuideFishing.exeStartFishing') || !fishingData.canCast) return false;
    void this.#cast();
    return true;
  }

  readonly #cast = oneAtATime(async () => {
    const { fishingData } = playerData;
    await fishingData.reqStartFishing();
    if (!fishingData.isFishing) return;
    pass(Start, 'GuideFishing.exeStartFishing');
    if (!this.valid) return;
    this.started?.();
    this.nodeBlock.active = true;
  });
}
