import type { Vec2, Vec3 } from '../vec3';

/** A field is seen from slightly above: what lies one unit nearer to the viewer is drawn this much lower. */
export const TILT = 0.35;

/** Half the height of the visible field in its own units: some 125 design units for one on a high screen. */
export const FIELD_HALF_HEIGHT = 6.5;

/** Design units, in which models and effects are drawn, for one unit of a field. */
export const FIELD_UNIT = 125;

/** The place of a point of a field on the plane that is drawn. */
export const flatten = ({ x, y, z }: Readonly<Vec3>): Vec2 => ({ x, y: y - z * TILT });

/** The point of the field at a depth that is drawn at a place of the plane. */
export const raise = ({ x, y }: Readonly<Vec2>, z: number): Vec3 => ({ x, y: y + z * TILT, z });
