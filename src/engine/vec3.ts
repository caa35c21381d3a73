/** A place, a size factor or three angles in degrees. y points up, z toward the viewer. */
export interface Vec3 {
  x: number;
  y: number;
  z: number;
}

export interface Vec2 {
  x: number;
  y: number;
}

/** x and y are the lower left corner. */
export interface Rect {
  x: number;
  y: number;
  width: number;
  height: number;
}

export const vec3 = (x = 0, y = 0, z = 0): Vec3 => ({ x, y, z });
