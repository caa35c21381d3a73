import type { Component } from '#engine/component';
import { audioManage } from '#state/audio-manage';

/** Seconds. */
const CHECK = 0.04;
const FIRST_STEP = 0.02;
const SLOWER = 0.005;

/** A light that goes from prize to prize, slower with each step, until it has come to the one that was won. */
export class RunningLight {
  #done = 0;
  #steps = 0;
  #wait = 0;
  #ended: () => void = () => {};

  /** `light` hears of each step, from 0 on. */
  constructor(
    readonly owner: Component,
    readonly light: (step: number) => void,
  ) {}

  run(steps: number, ended: () => void): void {
    this.stop();
    this.#steps = steps;
    this.#ended = ended;
    void audioManage.playLoopAudio('sound/sound_5');
    this.owner.schedule(this.#check, CHECK);
  }

  /** Before its end, for instance when the player leaves. */
  stop(): void {
    this.owner.unschedule(this.#check);
    audioManage.stopLoopAudio();
    this.#done = 0;
    this.#wait = FIRST_STEP;
  }

  #check = (): void => {
    this.#wait -= CHECK;
    if (this.#wait > 0) return;
    this.light(this.#done);
    this.#done++;
    this.#wait = FIRST_STEP + SLOWER * this.#done;
    if (this.#done < this.#steps) return;
    this.stop();
    this.#ended();
  };
}
