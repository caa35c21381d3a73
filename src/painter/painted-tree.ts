import { Container, Sprite as Picture } from 'pixi.js';
import { Change, takeChanged } from '#engine/changes';
import { cameraOf } from '#engine/field/camera';
import { TILT } from '#engine/field/projection';
import type { Node } from '#engine/node';
import { screen } from '#engine/screen';
import { Sprite } from '#engine/ui/sprite';
import { Visual } from '#engine/ui/visual';
import type { Look } from './look';
import { lookOf, MaskLook } from './looks';
import { isSimple } from './sprite-looks';
import type { Textures } from './textures';
import { alphaOf, tintOf } from './tint';

const RADIANS = Math.PI / 180;

/** Rows of lists and numbers of the fight leave the tree and return. Seconds that they are kept, and how many. */
const KEPT_SECONDS = 5;
const MOST_KEPT = 300;

/** How the camera of a field moves its root: design units for one of the field, and the place of its origin. */
interface Lens {
  scale: number;
  x: number;
  y: number;
}

/** What PixiJS draws for a node. */
class Painted {
  /** Has the place of the node; a picture without children is drawn by its view itself. */
  view: Container;
  /** The lowest child of the view. */
  look: Look | null = null;
  children: Painted[] = [];
  /** Nodes that were never active have no look or children yet. */
  isBuilt = false;
  lens: Lens | null = null;

  constructor(
    readonly node: Node,
    /** In a field, what lies nearer to the viewer is drawn lower. */
    readonly isInField: boolean,
  ) {
    this.view = isPicture(node) ? new Picture() : new Container();
  }
}

/**
 * Keeps a tree of PixiJS objects beside the tree of nodes. A frame touches only what has changed: `changes` of a node
 * tells what. No other code writes to these objects.
 */
export class PaintedTree {
  /** Holds the scene. */
  readonly top = new Container();
  #scene: Painted | null = null;
  #time = 0;
  /** By the nodes' numbers. Looking them up in a map would take a third of the time in which thousands move. */
  readonly #painted: (Painted | null)[] = [null];
  readonly #freeNumbers: number[] = [];
  /** Out of the tree, with the time at which they left it. */
  readonly #kept = new Map<Painted, number>();
  /** Whose children may have to change their order. */
  readonly #unsorted = new Set<Painted>();
  readonly #moving = new Set<Look>();

  constructor(readonly textures: Textures) {}

  /** Says whether there is anything new to see. */
  update(scene: Node, seconds: number): boolean {
    this.#time += seconds;
    let isNew = this.#show(scene);
    for (const node of takeChanged()) {
      const painted = this.#painted[node.drawnAs];
      if (!painted) {
        // A node that returns to the tree is painted afresh.
        node.changes = Change.all;
        continue;
      }
      isNew ||= this.#isSeen(painted.view);
      // Parents paint their new children at once. What has ended has nothing left to show.
      if (node.changes !== 0 && node.valid) this.#repaint(painted);
      isNew ||= this.#isSeen(painted.view);
    }
    for (const painted of this.#unsorted) this.#placeChildren(painted);
    this.#unsorted.clear();
    isNew = this.#followCameras() || isNew;
    for (const look of this.#moving) {
      if (!this.#isSeen(look.object)) continue;
      look.animate!(this.#time);
      isNew = true;
    }
    this.#forget();
    return isNew;
  }

  /** Under a view that fills the screen much still moves, for which nothing has to be drawn. */
  #isSeen(view: Container): boolean {
    let over: Container | null = view;
    while (over?.visible && over !== this.top) over = over.parent;
    return over === this.top;
  }

  /** Paints everything again: the screen has another size, or the graphics card has lost it all. */
  restart(): void {
    if (this.#scene) this.#drop(this.#scene);
    this.#scene = null;
    for (const painted of this.#kept.keys()) this.#drop(painted);
  }

  /** The fields and the interface. */
  get roots(): readonly Painted[] {
    return this.#scene?.children ?? [];
  }

  #show(scene: Node): boolean {
    if (this.#scene?.node === scene) {
      // Cameras enter the scene when their field is first active.
      const isOther = this.roots.some(({ node, isInField }) => isField(node) !== isInField);
      if (!isOther) return false;
      // Also a field that has ended is none any more.
      this.#dropLost(this.#scene);
      this.#placeChildren(this.#scene);
      return true;
    }
    if (this.#scene) this.#drop(this.#scene);
    this.#scene = this.#paint(scene, false);
    this.top.addChild(this.#scene.view);
    return true;
  }

  #paint(node: Node, isInField: boolean): Painted {
    const painted = new Painted(node, isInField);
    node.drawnAs = this.#freeNumbers.pop() ?? this.#painted.length;
    this.#painted[node.drawnAs] = painted;
    node.changes = Change.all;
    this.#repaint(painted);
    return painted;
  }

  #repaint(painted: Painted): void {
    const { node } = painted;
    const changes = painted.isBuilt ? node.changes : Change.all;
    node.changes = 0;
    if (!painted.isBuilt && !node.active) {
      painted.view.visible = false;
      return;
    }
    painted.isBuilt = true;
    if (changes & Change.place) this.#place(painted);
    if (changes === Change.place) return;
    if (changes & Change.children) this.#dropLost(painted);
    if (changes & (Change.look | Change.size | Change.children)) this.#look(painted);
    if (changes & Change.children) this.#placeChildren(painted);
    this.#turn(painted);
    painted.view.visible = node.active && node.opacity > 0;
  }

  #place({ node, view, isInField, lens }: Painted): void {
    const y = isInField ? node.y - node.z * TILT : node.y;
    if (lens) view.position.set(node.x * lens.scale + lens.x, -y * lens.scale - lens.y);
    else view.position.set(node.x, -y);
    const { parent } = node;
    if (parent && parent.childOrder !== 'tree') this.#sortLater(parent);
  }

  #turn({ node, view, lens }: Painted): void {
    const unit = lens?.scale ?? 1;
    let scaleX = node.scaleX * node.turnFactor * unit;
    let scaleY = node.scaleY * unit;
    let alpha = node.opacity / 255;
    if (view instanceof Picture) {
      scaleX *= node.width / view.texture.width;
      scaleY *= node.height / view.texture.height;
      alpha *= alphaOf((visualOf(node) as Sprite).color);
    }
    view.alpha = alpha;
    view.scale.set(scaleX, scaleY);
    view.rotation = -node.angle * RADIANS;
  }

  #sortLater(parent: Node): void {
    const painted = this.#painted[parent.drawnAs];
    if (painted) this.#unsorted.add(painted);
  }

  // Looks

  #look(painted: Painted): void {
    const { node } = painted;
    const visual = visualOf(node);
    if (visual instanceof Sprite && isPicture(node)) {
      this.#setLook(painted, null);
      const view = painted.view instanceof Picture ? painted.view : new Picture();
      if (view !== painted.view) this.#setView(painted, view);
      view.texture = this.textures.of(visual.frame, node, visual.grey);
      view.tint = tintOf(visual.color);
      view.anchor.set(node.anchorX, 1 - node.anchorY);
      return;
    }
    if (painted.view instanceof Picture) this.#setView(painted, new Container());
    const Kind = visual && lookOf(visual);
    if (Kind !== (painted.look?.constructor ?? null))
      this.#setLook(painted, Kind ? new Kind(this.textures) : null);
    if (visual) painted.look?.update(visual, node);
  }

  #setLook(painted: Painted, look: Look | null): void {
    const { look: before, view } = painted;
    if (before) {
      this.#moving.delete(before);
      if (view.mask) view.mask = null;
      before.end?.();
      before.object.destroy({ children: true });
    }
    painted.look = look;
    if (!look) return;
    view.addChildAt(look.object, 0);
    if (look.animate) this.#moving.add(look);
    if (look instanceof MaskLook) view.setMask({ mask: look.object, inverse: look.isHole });
  }

  #setView(painted: Painted, view: Container): void {
    const { view: before } = painted;
    const { parent } = before;
    if (parent) parent.addChildAt(view, parent.getChildIndex(before));
    view.position.copyFrom(before.position);
    before.destroy();
    painted.view = view;
  }

  // Children

  /** Takes out what has left the node. */
  #dropLost(painted: Painted): void {
    // Not their parents are asked: destroyed nodes keep theirs until the frame ends, and pictures may be taken before.
    const staying = new Set(painted.node.children);
    painted.children = painted.children.filter(child => {
      if (staying.has(child.node)) return true;
      // It may have another place already.
      if (child.view.parent === painted.view) {
        child.view.removeFromParent();
        this.#kept.set(child, this.#time);
      }
      return false;
    });
  }

  #placeChildren(painted: Painted): void {
    const { node, view, look } = painted;
    if (!painted.isBuilt) return;
    painted.children = node.drawOrder.map(child => this.#paintedFor(child, painted));
    const first = look ? 1 : 0;
    for (const [i, child] of painted.children.entries()) {
      if (view.children[first + i] !== child.view) view.addChildAt(child.view, first + i);
    }
  }

  #paintedFor(node: Node, parent: Painted): Painted {
    const isInField = parent === this.#scene ? isField(node) : parent.isInField;
    const known = this.#painted[node.drawnAs];
    if (known) {
      this.#kept.delete(known);
      if (known.isInField === isInField) return known;
      this.#drop(known);
    }
    return this.#paint(node, isInField);
  }

  #forget(): void {
    for (const [painted, since] of this.#kept) {
      const isLate = this.#time - since > KEPT_SECONDS || this.#kept.size > MOST_KEPT;
      if (isLate || !painted.node.valid) this.#drop(painted);
    }
  }

  #drop(painted: Painted): void {
    const { node, view, children } = painted;
    // Some may have found another parent in this frame.
    for (const child of children) if (child.view.parent === view) this.#drop(child);
    this.#kept.delete(painted);
    this.#unsorted.delete(painted);
    this.#painted[node.drawnAs] = null;
    this.#freeNumbers.push(node.drawnAs);
    node.drawnAs = 0;
    node.changes = Change.all;
    this.#setLook(painted, null);
    view.destroy();
  }

  // Fields

  #followCameras(): boolean {
    let isNew = false;
    for (const root of this.roots) {
      const { node, view, lens } = root;
      const camera = cameraOf(node);
      const isSeen = node.active && node.opacity > 0 && camera !== null;
      if (view.visible !== isSeen) {
        view.visible = isSeen;
        isNew = true;
      }
      if (!camera) continue;
      const { scale } = camera;
      const middle = camera.node.worldPosition;
      const x = screen.visibleWidth / 2 - middle.x * scale;
      const y = screen.visibleHeight / 2 - middle.y * scale;
      if (lens && lens.x === x && lens.y === y && lens.scale === scale) continue;
      root.lens = { scale, x, y };
      this.#place(root);
      this.#turn(root);
      isNew ||= isSeen;
    }
    return isNew;
  }
}

const isField = (root: Node): boolean => cameraOf(root) !== undefined;

/** Whether one PixiJS object can be both the node and what it shows. */
function isPicture(node: Node): boolean {
  const visual = visualOf(node);
  return visual instanceof Sprite && node.children.length === 0 && isSimple(visual);
}

function visualOf(node: Node): Visual | null {
  for (const component of node.components) {
    if (component instanceof Visual && component.enabled) return component;
  }
  return null;
}
