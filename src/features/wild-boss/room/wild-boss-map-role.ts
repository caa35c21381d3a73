import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { ProgressBar } from '#engine/ui/progress-bar';
import type { Vec2 } from '#engine/vec3';
import type { WildBossPlayer } from '#messages/records/wild-boss';
import { MapFigure } from '#ui/walk/map-figure';

/** What the fight for a boss adds to a hero who walks: his health, and a crown for the boss's owner. */
export class WildBossMapRole extends Component {
  health = ref(ProgressBar);
  crown = ref(Node);
  ownerMark = ref(Node);
  /** Where he came in, and comes back to after a defeat. */
  home: Readonly<Vec2> = { x: 0, y: 0 };

  get figure(): MapFigure {
    return this.getComponent(MapFigure)!;
  }

  init(player: WildBossPlayer, isOwner: boolean): void {
    const { x, y } = this.node;
    this.home = { x, y };
    this.flush(player, isOwner);
  }

  flush({ life = 0, lifeTot = 1 }: WildBossPlayer, isOwner: boolean): void {
    this.health.progress = life / lifeTot;
    this.crown.active = isOwner;
    this.ownerMark.active = isOwner;
    // Who was beaten lies somewhere until he gets up.
    this.node.opacity = life > 0 ? 255 : 90;
  }

  resetPos(): void {
    this.figure.stop();
    this.node.setPosition(this.home.x, this.home.y);
  }
}
