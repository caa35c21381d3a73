import type { Collider } from '#engine/field/collider';
import { CampType } from '../units/unit-kinds';

/** Of the bodies of units, by camp. */
export const BodyGroup = { AA: 4, BB: 8 } as const;

/** Of the shapes of effects. */
export const ColliderGroup = { AA: 1, BB: 2 } as const;

/** What the shapes of each camp touch: the bodies of the other. */
export const ColliderMask = { AA: BodyGroup.BB, BB: BodyGroup.AA } as const;

export function setShapeCamp(shape: Collider, camp: CampType): void {
  const side = camp === CampType.A ? 'AA' : 'BB';
  shape.group = ColliderGroup[side];
  shape.mask = ColliderMask[side];
}
