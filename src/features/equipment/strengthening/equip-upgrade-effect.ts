/*
 * Plays a hammer animation over a piece and then reports its end. init draws the piece and starts
 * the tween, each blow calls #hit, and after a pause #finish calls onFinishEffect and closes the
 * view.
 */
import { tween } from '#engine/motion/tween';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import type { EquipRecord } from '#messages/records/equipment';
import { audioManage } from '#state/audio-manage';
import { FullScreenView } from '#ui/views/full-screen-view';
import { EquipItem } from '../equip-item';

/** Seconds from the last blow until the result comes. */
const PAUSE = 0.4;
const BLOWS = 2;

/** The hammer falls on the piece while its owner hopes. */
export class EquipUpgradeEffect extends FullScreenView {
  cell = ref(EquipItem);
  hammer = ref(Node);
  onFinishEffect: (() => void) | null = null;

  init(equip: EquipRecord): void {
    this.cell.init(equip, null, true);
    // A blow takes 0.16 + 0.08 = 0.24 seconds; two blows and the pause make about 0.88.
    tween(this.hammer)
      .sequence(blow =>
        blow
          .to(0.16, { angle: 50 }, 'quadOut')
          .to(0.08, { angle: -20 }, 'quadIn')
          .call(() => this.#hit()),
      )
      .repeat(BLOWS)
      .call(() => this.scheduleOnce(this.#finish, PAUSE))
      .start();
  }

  #hit(): void {
    void audioManage.playOneShot('sound/sound_13');
    // Lasts 0.17 seconds, so the piece is back at 1.6 before the next blow lands.
    tween(this.cell.node)
      .to(0.05, { scale: { x: 1.75, y: 1.45 } })
      .to(0.12, { scale: 1.6 })
      .start();
  }

  #finish = (): void => {
    this.onFinishEffect?.();
    this.close();
  };
}
