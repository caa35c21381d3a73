/*
 * Keeps whether a falling packet is special, shows the matching background and hands taps to the
 * game. The packets are pooled, so the game calls init and setRpState before each fall, which
 * overwrites what the last one left.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import type { ActivityRedPacketRainGameView } from './game-view';

/** A packet that falls. */
export class ActivityRedPakcetRainGameItem extends Component {
  normalRpBg = ref(Node);
  specialRpBg = ref(Node);
  #game: ActivityRedPacketRainGameView | null = null;
  #isSpecial = false;

  get special(): boolean {
    return this.#isSpecial;
  }

  init(game: ActivityRedPacketRainGameView): void {
    this.#game = game;
  }

  setRpState(special: boolean): void {
    this.#isSpecial = special;
    this.normalRpBg.active = !special;
    this.specialRpBg.active = special;
  }

  onclickCatch(): void {
    this.#game?.catchRedPacket(this);
  }
}
