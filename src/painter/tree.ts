import { Container } from 'pixi.js';
import { Change, takeChanged } from '#engine/changes';
import type { Node } from '#engine/node';
import { Visual } from '#engine/ui/visual';
import { Picture } from './picture';

/** Draws what a node shows into its picture. */
export type DrawLook = (visual: Visual | null, picture: Picture) => void;

/**
 * Keeps a tree of pictures beside the tree of nodes. Each frame touches only what has changed; a picture goes when its
 * node leaves the tree, and is made afresh should the node return.
 */
export class PictureTree {
  /** Holds the picture of the scene. */
  readonly top = new Container();
  /** By node, without keeping nodes alive that are out of the tree and forgotten. */
  readonly #pictures = new WeakMap<Node, Picture>();
  readonly #drawLook: DrawLook;
  #scene: Picture | null = null;
  #leaving: Picture[] = [];
  /** Parents whose children may have to change places because one moved in depth. */
  readonly #unsorted = new Set<Picture>();

  constructor(drawLook: DrawLook) {
    this.#drawLook = drawLook;
  }

  pictureOf(node: Node): Picture | undefined {
    return this.#pictures.get(node);
  }

  /** Brings the pictures up to date; says whether there is anything new to see. */
  update(scene: Node): boolean {
    let news = false;
    if (this.#scene?.node !== scene) {
      if (this.#scene) this.#drop(this.#scene);
      this.#scene = this.#add(scene);
      this.top.addChild(this.#scene);
      news = true;
    }
    for (const node of takeChanged()) {
      const picture = this.#pictures.get(node);
      if (picture) {
        this.#apply(node, picture);
        news = true;
      } else node.changes = Change.all;
    }
    for (const picture of this.#unsorted) if (!picture.destroyed) this.#placeChildren(picture.node, picture);
    this.#unsorted.clear();
    if (this.#leaving.length > 0) {
      // A node that only changed its parent is in the tree again by now.
      for (const picture of this.#leaving) if (!picture.parent && !picture.destroyed) this.#drop(picture);
      this.#leaving = [];
    }
    return news;
  }

  /** Draws every look again, for instance because texts need more pixels now. */
  redraw(): void {
    if (this.#scene) this.#redraw(this.#scene);
  }

  #redraw(picture: Picture): void {
    if (!picture.built) return;
    this.#draw(picture.node, picture);
    for (const child of picture.children) this.#redraw(child as Picture);
  }

  #add(node: Node): Picture {
    const picture = new Picture(node);
    this.#pictures.set(node, picture);
    node.changes = Change.all;
    this.#apply(node, picture);
    return picture;
  }

  #apply(node: Node, picture: Picture): void {
    let changes = node.changes;
    node.changes = 0;
    if (changes & Change.active) picture.visible = node.active;
    if (!picture.built) {
      if (!node.active) return;
      picture.built = true;
      changes = Change.all;
    }
    if (changes & Change.place) {
      picture.moved();
      const parent = picture.parent as Picture | null;
      if (parent?.node?.childOrder === 'depth') this.#unsorted.add(parent);
    }
    if (changes & Change.opacity) picture.alpha = node.opacity / 255;
    if (changes & (Change.look | Change.size)) this.#draw(node, picture);
    if (changes & Change.children) this.#placeChildren(node, picture);
  }

  #draw(node: Node, picture: Picture): void {
    let shown: Visual | null = null;
    for (const component of node.components) {
      if (component instanceof Visual && component.enabled) {
        shown = component;
        break;
      }
    }
    this.#drawLook(shown, picture);
  }

  #placeChildren(node: Node, picture: Picture): void {
    const pictures = picture.children as Picture[];
    for (let i = pictures.length - 1; i >= 0; i--) {
      const child = pictures[i]!;
      if (child.node.parent === node) continue;
      picture.removeChildAt(i);
      this.#leaving.push(child);
    }
    const nodes = node.drawOrder;
    for (let i = 0; i < nodes.length; i++) {
      const child = nodes[i]!;
      const known = this.#pictures.get(child);
      if (known && known === pictures[i]) continue;
      picture.addChildAt(known ?? this.#add(child), i);
    }
  }

  /** The picture's end. Its nodes are as if never drawn. */
  #drop(picture: Picture): void {
    for (const child of [...picture.children]) this.#drop(child as Picture);
    const { node } = picture;
    this.#pictures.delete(node);
    node.changes = Change.all;
    picture.begin();
    picture.end();
    picture.destroy();
  }
}
