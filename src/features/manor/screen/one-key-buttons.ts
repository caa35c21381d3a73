/*
 * Shows three buttons for work on all plots at once, each one only while the card is held and some
 * plot is in the state it works on. A scheduled check keeps them in step with the grounds. A press
 * looks at the plots again, sends one request through `manorData`, and plays the result on the
 * plots that the answer names. `init` has to come first, since the check and the handlers read the
 * view that it stores.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { playerData } from '#state/player-data';
import { viewManage } from '#ui/views/view-manage';
import { openManureView, openPlantView } from '../goods/open-choice';
import { GroundState, hasManorCard } from '../manor';
import type { ManorView } from './manor-view';

/** Look after all plots at once, for who has the manor's card. */
export class OneKeyButtons extends Component {
  manure = ref(Node);
  reap = ref(Node);
  seed = ref(Node);
  #view!: ManorView;

  init(view: ManorView): void {
    this.#view = view;
    // Crops ripen, and thieves come.
    this.schedule(this.checkOneKeyBtnStatus, 1);
  }

  #has(state: GroundState): boolean {
    return this.#view.field.grounds.some(ground => ground.state === state);
  }

  /**
   * An arrow function, so that `this` stays bound when `schedule` calls it.
   */
  checkOneKeyBtnStatus = (): void => {
    const isOpen = hasManorCard();
    this.manure.active = isOpen && this.#has(GroundState.growing);
    this.reap.active = isOpen && this.#has(GroundState.mature);
    this.seed.active = isOpen && this.#has(GroundState.ready);
  };

  onclickSeed(): void {
    if (!this.#has(GroundState.ready)) viewManage.showTips('没有可用的空地');
    else openPlantView(seed => this.#show(playerData.manorData.seedAll(seed), 'playSowingAnimation'));
  }

  onclickManure(): void {
    if (!this.#has(GroundState.growing)) viewManage.showTips('没有成长中的菜地');
    else
      openManureView(null, item => this.#show(playerData.manorData.manureAll(item), 'playManureAnimation'));
  }

  async onclickReap(): Promise<void> {
    if (!this.#has(GroundState.mature)) {
      viewManage.showTips('没有成熟的菜地');
      return;
    }
    const plots = await playerData.manorData.reapAll();
    if (plots?.length && this.valid) this.#view.showHarvest(plots);
  }

  async #show(
    done: Promise<readonly number[] | undefined>,
    animation: 'playSowingAnimation' | 'playManureAnimation',
  ): Promise<void> {
    const plots = await done;
    // The component may be gone by the time the answer is here.
    if (!plots || !this.valid) return;
    // Plots count from 1, grounds from 0: plot 3 is `grounds[2]`.
    for (const plot of plots) this.#view.field.grounds[plot - 1]![animation]();
    this.checkOneKeyBtnStatus();
  }
}
