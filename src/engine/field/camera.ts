import { Component } from '../component';
import type { Node } from '../node';
import { screen } from '../screen';
import type { Vec2, Vec3 } from '../vec3';
import { FIELD_HALF_HEIGHT, flatten, raise } from './projection';

const fieldCameras = new Set<Camera>();

/**
 * Shows the root that it lies under as a field, with its node's place in the middle of the screen. Other roots are
 * interface: their units are design units, counted from the lower left corner of the screen.
 */
export class Camera extends Component {
  /** Half the visible height in units of the root. */
  orthoHeight = FIELD_HALF_HEIGHT;
  /** A camera that belongs to the interface: it changes nothing and converts places as they are. */
  flat = false;

  override onLoad(): void {
    if (!this.flat) fieldCameras.add(this);
  }

  override dispose(): void {
    fieldCameras.delete(this);
  }

  /** Design units for one unit of the root. */
  get scale(): number {
    return this.flat ? 1 : screen.visibleHeight / (2 * this.orthoHeight);
  }

  /** Design units from the lower left corner of the visible area. */
  worldToScreen(point: Readonly<Vec3>): Vec2 {
    if (this.flat) return { x: point.x, y: point.y };
    const middle = this.node.worldPosition;
    const { x, y } = flatten(point);
    return {
      x: (x - middle.x) * this.scale + screen.visibleWidth / 2,
      y: (y - middle.y) * this.scale + screen.visibleHeight / 2,
    };
  }

  /** The point at a depth that is drawn there. */
  screenToWorld(place: Readonly<Vec2>, z = 0): Vec3 {
    if (this.flat) return { x: place.x, y: place.y, z };
    const middle = this.node.worldPosition;
    const x = (place.x - screen.visibleWidth / 2) / this.scale + middle.x;
    const y = (place.y - screen.visibleHeight / 2) / this.scale + middle.y;
    return raise({ x, y }, z);
  }

  /** Where a child of the node has to be to lie over the point, whether the node is interface or in this field. */
  worldToNode(point: Readonly<Vec3>, node: Node): Vec3 {
    if (this.flat || rootOf(node) !== rootOf(this.node)) return node.fromWorld(this.worldToScreen(point));
    // The camera may have moved since the layers before it were placed.
    for (let above: Node | null = node; above; above = above.parent) {
      above.getComponent(ScreenLayer)?.follow();
    }
    return node.fromWorld(flatten(point));
  }
}

/**
 * A layer of a field that stays before its camera and is laid out in design units from the middle of the screen:
 * backdrops, health bars, floating numbers.
 */
export class ScreenLayer extends Component {
  override lateUpdate(): void {
    this.follow();
  }

  follow(): void {
    const camera = cameraOf(rootOf(this.node));
    if (!camera) return;
    const { x, y } = camera.node.worldPosition;
    const node = this.node;
    const unit = 1 / camera.scale;
    node.setScale(unit, unit, unit);
    node.worldPosition = { x, y, z: 0 };
  }
}

export function rootOf(node: Node): Node {
  let root = node;
  while (root.parent?.parent) root = root.parent;
  return root;
}

/** The camera that shows a root: null while all its cameras are off, undefined when it has none and is interface. */
export function cameraOf(root: Node): Camera | null | undefined {
  let found: Camera | null | undefined;
  for (const camera of fieldCameras) {
    if (rootOf(camera.node) !== root) continue;
    if (camera.enabled && camera.node.activeInScene) return camera;
    found = null;
  }
  return found;
}
