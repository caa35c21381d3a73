import { Component } from '#engine/component';

/** Has the look of the quality of what it shows; 0 stands for none. */
export abstract class QualityLook extends Component {
  private shownQuality = 0;

  get quality(): number {
    return this.shownQuality;
  }
  set quality(quality: number) {
    this.shownQuality = quality;
    this.showQuality();
  }

  protected abstract showQuality(): void;
}
