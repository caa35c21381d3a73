import { SpineView } from '#engine/motion/spine';
import { ref } from '#engine/refs';
import { ViewObject } from './view-object';

/** Plays once and closes itself. */
export class LevelUpEffectView extends ViewObject {
  levelUpAnimation = ref(SpineView);
  _callback: (() => void) | null = null;

  /** The callback runs when the effect is over. */
  init(callback: (() => void) | null): void {
    this._callback = callback;
  }

  override onLoad(): void {
    this.levelUpAnimation.setCompleteListener(() => {
      this._callback?.();
      this.close();
    });
  }

  override onEnable(): void {
    this.levelUpAnimation.clearTracks();
    this.levelUpAnimation.setAnimation(0, '01');
  }
}
