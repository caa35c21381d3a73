import type { SpriteFrame } from '#engine/asset';
import { Node } from '#engine/node';
import { Sprite } from '#engine/ui/sprite';
import type { Vec2 } from '#engine/vec3';

/** From one place to another, with its middle swinging out to the left. */
export class BentWay {
  readonly length: number;

  constructor(
    readonly from: Readonly<Vec2>,
    readonly to: Readonly<Vec2>,
    /** How far it swings out. */
    readonly bend = 0,
  ) {
    this.length = Math.max(1, Math.hypot(to.x - from.x, to.y - from.y));
  }

  /** From 0 to 1. */
  at(share: number): Vec2 {
    const { from, to, bend, length } = this;
    const out = (4 * share * (1 - share) * bend) / length;
    const [dx, dy] = [to.x - from.x, to.y - from.y];
    return { x: from.x + dx * share - dy * out, y: from.y + dy * share + dx * out };
  }

  /** About as far apart as `step`, both ends among them. */
  points(step: number): Vec2[] {
    const count = Math.ceil(this.length / step);
    return Array.from({ length: count + 1 }, (_, i) => this.at(i / count));
  }

  get reversed(): BentWay {
    return new BentWay(this.to, this.from, -this.bend);
  }
}

/** Draws a line with round ends from each point to the next. */
export function drawLine(
  points: readonly Readonly<Vec2>[],
  { frame, thickness, color }: { frame: SpriteFrame; thickness: number; color: string },
): Node {
  const line = new Node('line');
  for (const [i, to] of points.entries()) {
    const from = points[i - 1];
    if (!from) continue;
    const piece = new Node('piece');
    const [dx, dy] = [to.x - from.x, to.y - from.y];
    piece.setSize(Math.hypot(dx, dy) + thickness, thickness);
    piece.setPosition((from.x + to.x) / 2, (from.y + to.y) / 2);
    piece.angle = (Math.atan2(dy, dx) * 180) / Math.PI;
    piece.addComponent(Sprite, { frame, mode: 'sliced', color });
    line.addChild(piece);
  }
  return line;
}
