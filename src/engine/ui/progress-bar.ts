import { Component } from '../component';
import { ref } from '../refs';
import { Sprite } from './sprite';

/** `fill` cuts the bar's picture off, `length` shortens it, so that rounded ends stay whole. */
export type ProgressMode = 'fill' | 'length';

export class ProgressBar extends Component {
  bar = ref(Sprite);
  mode: ProgressMode = 'fill';
  private value = 0;

  /** Any number; shown between 0 and 1. */
  get progress(): number {
    return this.value;
  }
  set progress(progress: number) {
    this.value = progress;
    this.#show();
  }

  override onLoad(): void {
    this.#show();
  }

  #show(): void {
    this.bar.mode = this.mode === 'fill' ? 'filled' : 'sliced';
    this.bar.fillAmount = this.value || 0;
  }
}
