import { SpriteFrame } from '#engine/asset';
import { Component } from '#engine/component';
import { ParticleView } from '#engine/motion/particles';
import { tween } from '#engine/motion/tween';
import { optional } from '#engine/refs';

/** Light and sparks around a card that has been raised; they fade by themselves. */
export class RaiseEffect extends Component {
  /** Of the sparks; without one there are none. */
  sparks = optional(SpriteFrame);

  override onLoad(): void {
    if (this.sparks) {
      const shower = this.node.addComponent(ParticleView);
      shower.frame = this.sparks;
      shower.settings = {
        duration: 0.4,
        rateOverTime: 60,
        startLifetime: [0.4, 0.8],
        startSpeed: [120, 320],
        startSize: [14, 34],
        spin: [-180, 180],
        opacityOverLifetime: [1, 0],
        shape: { width: 120, height: 180, direction: 90, arc: 160 },
      };
    }
    tween(this.node).delay(0.5).to(0.4, { opacity: 0 }).start();
  }
}
