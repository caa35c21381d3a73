/*
 * Animates a floating number or word with two tweens side by side, one for movement and one for
 * fading, and destroys the node at the end.
 */
import { Component } from '#engine/component';
import { tween } from '#engine/motion/tween';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';

/** A text that rises once from where it stands, and is gone. */
export class FloatHp extends Component {
  label = ref(Label);

  run(value: number, timeScale: number): void {
    const { node } = this;
    this.label.text = `-${value}`;
    node.setScale(0.1, 0.1, 0.1);
    tween(node)
      .to(0.1 / timeScale, { scale: 1.1 })
      .to(0.2 / timeScale, { scale: 0.7 })
      .delay(0.2)
      .by(0.4 / timeScale, { y: 100 })
      .start();
    // At time scale 1 both tweens end after 0.9 seconds; at 2 the movement takes 0.55 and the fade
    // 0.7.
    tween(node)
      .delay(0.4 / timeScale)
      .to(0.5, { opacity: 0 })
      .call(() => node.destroy())
      .start();
  }

  runWord(text: string, timeScale: number): void {
    const { node } = this;
    this.label.text = text;
    // Here the rise, not the fade, removes the node.
    tween(node)
      .by(1 / timeScale, { y: 150 }, 'quadOut')
      .call(() => node.destroy())
      .start();
    tween(node)
      .delay(0.5 / timeScale)
      .to(0.5, { opacity: 0 })
      .start();
  }
}
