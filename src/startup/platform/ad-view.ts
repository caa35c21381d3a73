import type { CustomAd } from '#host/services';

export const AdType = { banner: 1, customAd: 2, gridAd: 2, interstitialAd: 3 } as const;
export type AdType = (typeof AdType)[keyof typeof AdType];

export const AdEvent = { onLoad: 1, onError: 2 } as const;
export type AdEvent = (typeof AdEvent)[keyof typeof AdEvent];

/** A list of one number is in pixels; of two, the second is a part of the screen. */
interface AdStyle {
  left: number[];
  top: number[];
  fixed: boolean;
}

/** A place for advertisements on the screen. The platform's adapter puts the host's own object into it. */
export class AdView {
  adObject: Pick<CustomAd, 'show' | 'hide' | 'destroy'> | null = null;
  /** It is meant to be visible, whether or not there is anything to show yet. */
  isShow = false;
  banner_force_time: number | null = null;
  banner_count = 0;

  constructor(
    readonly type: AdType,
    readonly adunit: string,
    readonly style: AdStyle,
  ) {}

  show(): void {
    this.isShow = true;
    this.adObject?.show();
  }

  hide(): void {
    if (!this.isShow) return;
    this.isShow = false;
    this.adObject?.hide();
  }

  destroy(): void {
    this.adObject?.destroy();
  }

  setAdCallback(_event: AdEvent): void {}

  update(): void {}
}
