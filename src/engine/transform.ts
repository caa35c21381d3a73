import { Change } from './changes';
import type { Rect, Vec2, Vec3 } from './vec3';

const RADIANS = Math.PI / 180;

/** Takes points of a node's space to that of its root: x' = a x + c y + tx, y' = b x + d y + ty. */
export interface Matrix {
  a: number;
  b: number;
  c: number;
  d: number;
  tx: number;
  ty: number;
  /** z' = z scaleZ + tz. */
  scaleZ: number;
  tz: number;
}

/**
 * Place, turn, scale and size within the parent. Pictures are flat: a turn about the vertical axis only narrows or
 * mirrors them, and z says what lies in front.
 */
export abstract class Transform {
  #x = 0;
  #y = 0;
  #z = 0;
  #scaleX = 1;
  #scaleY = 1;
  #scaleZ = 1;
  #angleX = 0;
  #angleY = 0;
  #angle = 0;
  #width = 0;
  #height = 0;
  #anchorX = 0.5;
  #anchorY = 0.5;
  #flat = false;

  abstract readonly parent: Transform | null;
  protected abstract changed(change: number): void;

  get x(): number {
    return this.#x;
  }
  set x(value: number) {
    this.setPosition(value, this.#y, this.#z);
  }
  get y(): number {
    return this.#y;
  }
  set y(value: number) {
    this.setPosition(this.#x, value, this.#z);
  }
  get z(): number {
    return this.#z;
  }
  set z(value: number) {
    this.setPosition(this.#x, this.#y, value);
  }

  /** A copy; writing to it moves nothing. */
  get position(): Vec3 {
    return { x: this.#x, y: this.#y, z: this.#z };
  }
  set position(value: Readonly<Vec3>) {
    this.setPosition(value.x, value.y, value.z);
  }
  setPosition(x: number, y: number, z = this.#z): void {
    if (x === this.#x && y === this.#y && z === this.#z) return;
    this.#x = x;
    this.#y = y;
    this.#z = z;
    this.changed(Change.place);
  }

  get scaleX(): number {
    return this.#scaleX;
  }
  get scaleY(): number {
    return this.#scaleY;
  }
  /** A copy; writing to it changes nothing. */
  get scale(): Vec3 {
    return { x: this.#scaleX, y: this.#scaleY, z: this.#scaleZ };
  }
  set scale(value: Readonly<Vec3>) {
    this.setScale(value.x, value.y, value.z);
  }
  setScale(x: number, y = x, z = 1): void {
    if (x === this.#scaleX && y === this.#scaleY && z === this.#scaleZ) return;
    this.#scaleX = x;
    this.#scaleY = y;
    this.#scaleZ = z;
    this.changed(Change.turn);
  }

  /** Degrees, counter-clockwise. */
  get angle(): number {
    return this.#angle;
  }
  set angle(value: number) {
    this.setEulerAngles(this.#angleX, this.#angleY, value);
  }
  /** Degrees about the three axes; z is `angle`. A copy. */
  get eulerAngles(): Vec3 {
    return { x: this.#angleX, y: this.#angleY, z: this.#angle };
  }
  set eulerAngles(value: Readonly<Vec3>) {
    this.setEulerAngles(value.x, value.y, value.z);
  }
  setEulerAngles(x: number, y: number, z: number): void {
    if (x === this.#angleX && y === this.#angleY && z === this.#angle) return;
    this.#angleX = x;
    this.#angleY = y;
    this.#angle = z;
    this.changed(Change.turn);
  }

  /**
   * Figures of the fight are drawn facing right and only mirror: a negative turn about the vertical axis faces left.
   * Other nodes narrow as they turn, like a card.
   */
  get flat(): boolean {
    return this.#flat;
  }
  set flat(value: boolean) {
    if (value === this.#flat) return;
    this.#flat = value;
    this.changed(Change.turn);
  }

  /** Factor on the horizontal scale that comes from the turn about the vertical axis. */
  get turnFactor(): number {
    if (this.#angleY === 0) return 1;
    if (this.#flat) return this.#angleY < 0 ? -1 : 1;
    return Math.cos(this.#angleY * RADIANS);
  }

  get width(): number {
    return this.#width;
  }
  set width(value: number) {
    this.setSize(value, this.#height);
  }
  get height(): number {
    return this.#height;
  }
  set height(value: number) {
    this.setSize(this.#width, value);
  }
  setSize(width: number, height: number): void {
    if (width === this.#width && height === this.#height) return;
    this.#width = width;
    this.#height = height;
    this.changed(Change.size);
  }

  /** The point of the area that lies on the position: 0, 0 is its lower left corner, 1, 1 the upper right. */
  get anchorX(): number {
    return this.#anchorX;
  }
  get anchorY(): number {
    return this.#anchorY;
  }
  setAnchor(x: number, y: number): void {
    if (x === this.#anchorX && y === this.#anchorY) return;
    this.#anchorX = x;
    this.#anchorY = y;
    this.changed(Change.size);
  }

  // World

  get worldPosition(): Vec3 {
    const { tx, ty, tz } = this.worldMatrix();
    return { x: tx, y: ty, z: tz };
  }
  set worldPosition(value: Readonly<Vec3>) {
    this.position = this.parent ? this.parent.fromWorld(value) : value;
  }

  /** From this node's space to that of its root. */
  toWorld(point: Readonly<Vec3> | Readonly<Vec2>): Vec3 {
    return moved(point, this.worldMatrix());
  }

  /** From the root's space into this node's; a node without extent gives its own origin. */
  fromWorld(point: Readonly<Vec3> | Readonly<Vec2>): Vec3 {
    return this.#fromWorld(point) ?? { x: 0, y: 0, z: 0 };
  }

  #fromWorld(point: Readonly<Vec3> | Readonly<Vec2>): Vec3 | null {
    const m = this.worldMatrix();
    const determinant = m.a * m.d - m.b * m.c;
    if (determinant === 0) return null;
    const x = point.x - m.tx;
    const y = point.y - m.ty;
    const z = 'z' in point ? point.z : 0;
    return {
      x: (m.d * x - m.c * y) / determinant,
      y: (m.a * y - m.b * x) / determinant,
      z: m.scaleZ === 0 ? 0 : (z - m.tz) / m.scaleZ,
    };
  }

  /** The upright rectangle around the node's area, without its children. */
  get worldBox(): Rect {
    const left = -this.#anchorX * this.#width;
    const bottom = -this.#anchorY * this.#height;
    const corners = [
      this.toWorld({ x: left, y: bottom }),
      this.toWorld({ x: left + this.#width, y: bottom }),
      this.toWorld({ x: left, y: bottom + this.#height }),
      this.toWorld({ x: left + this.#width, y: bottom + this.#height }),
    ];
    const xs = corners.map(corner => corner.x);
    const ys = corners.map(corner => corner.y);
    const x = Math.min(...xs);
    const y = Math.min(...ys);
    return { x, y, width: Math.max(...xs) - x, height: Math.max(...ys) - y };
  }

  /** Whether a point of the root's space lies on the node's area. */
  contains(point: Readonly<Vec2>): boolean {
    const place = this.#fromWorld(point);
    if (!place) return false;
    const { x, y } = place;
    const left = -this.#anchorX * this.#width;
    const bottom = -this.#anchorY * this.#height;
    return x >= left && x <= left + this.#width && y >= bottom && y <= bottom + this.#height;
  }

  /** For callers that have several points to take there. */
  worldMatrix(): Readonly<Matrix> {
    const m: Matrix = { a: 1, b: 0, c: 0, d: 1, tx: 0, ty: 0, scaleZ: 1, tz: 0 };
    // From the node up: each ancestor is applied to what its descendants have given so far.
    for (let node: Transform | null = this; node; node = node.parent) node.#applyTo(m);
    return m;
  }

  #applyTo(m: Matrix): void {
    const sx = this.#scaleX * this.turnFactor;
    const sy = this.#scaleY;
    const cos = this.#angle === 0 ? 1 : Math.cos(this.#angle * RADIANS);
    const sin = this.#angle === 0 ? 0 : Math.sin(this.#angle * RADIANS);
    const { a, b, c, d, tx, ty } = m;
    m.a = cos * sx * a - sin * sy * b;
    m.b = sin * sx * a + cos * sy * b;
    m.c = cos * sx * c - sin * sy * d;
    m.d = sin * sx * c + cos * sy * d;
    m.tx = cos * sx * tx - sin * sy * ty + this.#x;
    m.ty = sin * sx * tx + cos * sy * ty + this.#y;
    m.tz = m.tz * this.#scaleZ + this.#z;
    m.scaleZ *= this.#scaleZ;
  }
}

export function moved(point: Readonly<Vec3> | Readonly<Vec2>, m: Readonly<Matrix>): Vec3 {
  const z = 'z' in point ? point.z : 0;
  return {
    x: m.a * point.x + m.c * point.y + m.tx,
    y: m.b * point.x + m.d * point.y + m.ty,
    z: m.scaleZ * z + m.tz,
  };
}
