import { game } from '#engine/game';
import { audioManage } from '#state/audio-manage';

/** Frames between two sounds of one kind. */
const APART = 8;

/** Thirty pets that attack at once are not thirty times as loud. */
export class CrowdSounds {
  readonly #last = new Map<string, number>();

  play(sound: string, volume: number): void {
    if (game.frame - (this.#last.get(sound) ?? -APART) < APART) return;
    this.#last.set(sound, game.frame);
    audioManage.playOneShot(sound, volume);
  }
}
