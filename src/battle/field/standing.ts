import { TILT } from '#engine/field/projection';
import type { CObject } from '../units/c-object';
import { facing } from '../units/moves';

/** Units so near each other along the field share a place, in units of the field. */
const PLACE = 0.9;
/** How far they are drawn apart in depth, and all of a place together. */
const GAP = 0.3;
const REACH = 1.1;
/** Every second one stands in another file, so far behind the first. */
const FILE = 0.85;
/** Shares of the way that they move aside in a second. */
const HASTE = 5;

/**
 * Monsters that press around the hero come to stand in one place. They are drawn as a crowd of two files, so that each
 * can be seen; the rules of the fight know nothing of it.
 */
export function standApart(units: readonly CObject[], dt: number): void {
  // As they are drawn: the furthest first.
  const standing = units.filter(unit => unit.isAlive).sort((a, b) => a.node.z - b.node.z);
  const second = new Set<CObject>();
  for (const [i, unit] of standing.entries()) {
    const before = standing.slice(0, i).findLast(({ node }) => Math.abs(node.x - unit.node.x) < PLACE);
    if (before && !second.has(before)) second.add(unit);
    const beside = standing.filter(({ node }) => Math.abs(node.x - unit.node.x) < PLACE);
    const step = Math.min(1, HASTE * dt);
    const { aside } = unit;
    const file = second.has(unit) ? -FILE * facing(unit) : 0;
    aside.x += (file - aside.x) * step;
    aside.y += (heightOf(unit, beside) - aside.y) * step;
    for (const drawn of [unit.skeletalAnimation.node, unit.buffNode]) {
      if (drawn?.valid) drawn.setPosition(aside.x, aside.y);
    }
  }
}

/** How much higher or lower the unit is drawn than it stands, when all those beside it have room. */
function heightOf(unit: CObject, beside: readonly CObject[]): number {
  const gap = Math.min(GAP, REACH / Math.max(1, beside.length - 1));
  let last = Number.POSITIVE_INFINITY;
  let goal = 0;
  let sum = 0;
  for (const other of beside) {
    const height = -other.node.z * TILT;
    last = Math.min(height, last - gap);
    sum += last - height;
    if (other === unit) goal = last - height;
  }
  return goal - sum / beside.length;
}
