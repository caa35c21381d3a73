import type { ShortLoadView } from './short-load-view';

/** Shares the one overlay: it stays as long as a view is on its way or other code waits for something. */
export class Waiting {
  #coming = 0;
  #isAsked = false;

  constructor(readonly overlay: ShortLoadView) {}

  get isViewComing(): boolean {
    return this.#coming > 0;
  }

  start(caption: string): void {
    // Asked for once more, it goes on without fading in again.
    if (this.#isAsked && caption && this.overlay.title.text === caption) return;
    this.#isAsked = true;
    this.overlay.show();
    this.overlay.title.text = caption;
  }

  startRequest(): void {
    this.#isAsked = true;
    this.overlay.netLoad();
    this.overlay.title.text = '';
  }

  /** May be called without a `start` before. */
  end(): void {
    this.#isAsked = false;
    this.#closeUnneeded();
  }

  viewComing(): void {
    this.#coming++;
    if (this.overlay.node.active) return;
    this.overlay.show();
    this.overlay.title.text = '';
  }

  viewCame(): void {
    this.#coming--;
    this.#closeUnneeded();
  }

  #closeUnneeded(): void {
    if (!this.#isAsked && this.#coming === 0) this.overlay.close();
  }
}
