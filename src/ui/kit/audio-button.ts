/*
 * Adds an optional clip to the engine's button and plays it through the shared audio manager.
 */
import type { AudioClip } from '#engine/asset';
import type { TouchEvent } from '#engine/touch';
import { Button } from '#engine/ui/button';
import { audioManage } from '#state/audio-manage';

/** Sounds as soon as it is touched. */
export class AudioButton extends Button {
  audio: AudioClip | null = null;

  protected override touchStarted(event: TouchEvent): void {
    super.touchStarted(event);
    // Without a clip the button is silent; nothing waits for the sound.
    if (this.audio) void audioManage.playOneShot(this.audio);
  }
}
