import type { FF } from '#battle/field/ff';
import { Component } from '#engine/component';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';

const STOPPED = -1;

/** The time left for a boss, in seconds of the fight: it follows its speed and its pauses. */
export class LevelBossCountDown extends Component {
  countDown = ref(Label);
  ff: FF | null = null;
  time = STOPPED;
  endCb: (() => void) | null = null;

  setTime(seconds: number): void {
    this.time = seconds;
    this.node.active = true;
  }

  stopTime(): void {
    this.time = STOPPED;
    this.node.active = false;
  }

  override update(dt: number): void {
    if (!this.ff || this.ff.pause || this.time <= 0) return;
    this.time -= dt * this.ff.timeScale;
    this.countDown.text = `${Math.ceil(this.time)}s`;
    if (this.time > 0) return;
    this.stopTime();
    this.endCb?.();
  }
}
