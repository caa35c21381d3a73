/*
 * Brings units onto the field with a tween: each waits at a far place, jumps to its start, then
 * runs to its goal and idles there. Places are written for the left side, and `enter` mirrors them
 * for the right.
 */
import { tween } from '#engine/motion/tween';
import type { Vec3 } from '#engine/vec3';
import type { CObject } from '../units/c-object';
import { AnimationName } from '../units/unit-kinds';

const FAR_LEFT: Vec3 = { x: -20, y: 0, z: 0 };

/** The unit runs in from the left, or mirrored from the right, in real seconds. */
export function enter(
  unit: CObject,
  isRight: boolean,
  from: Readonly<Vec3>,
  to: Readonly<Vec3>,
  seconds: number,
): void {
  const side = isRight ? -1 : 1;
  // Only x changes sign: a run from -7 to -2 becomes one from 7 to 2.
  const placed = ({ x, y, z }: Readonly<Vec3>) => ({ x: x * side, y, z });
  unit.setLR(!isRight);
  // Keeps the unit far out during the delay, until the jump to `from`.
  unit.node.position = placed(FAR_LEFT);
  tween(unit.node)
    .delay(0.5)
    .call(() => {
      unit.__playAnimation(AnimationName.Run);
      unit.node.position = placed(from);
    })
    .to(seconds, { position: placed(to) })
    .call(() => unit.__playAnimation(AnimationName.Idle))
    .start();
}

const alone = { from: { x: -7, y: 0, z: 0 }, to: { x: -2, y: 0, z: 0 } };

export const enterAlone = (unit: CObject, isRight = false): void =>
  enter(unit, isRight, alone.from, alone.to, 0.7);

/** By place in the team. */
const team = [
  { from: { x: -7, y: 0, z: 0 }, to: { x: 0, y: 0, z: 0 } },
  { from: { x: -9, y: 0, z: 3 }, to: { x: -1, y: 0, z: 3 } },
  { from: { x: -9, y: 0, z: -3 }, to: { x: -1, y: 0, z: -3 } },
];

export function enterAsTeam(units: readonly CObject[]): void {
  units.forEach((unit, i) => {
    const way = team[i];
    // A unit beyond the third has no place here and is left untouched.
    if (way) enter(unit, false, way.from, way.to, 1);
  });
}
