import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { copyNode } from '#engine/prefab';
import { type TouchEvent, touches } from '#engine/touch';
import type { ScrollView } from '#engine/ui/scroll-view';
import type { Vec2 } from '#engine/vec3';
import { viewManage } from '../../views/view-manage';

/** Design units that a finger may move and still only taps. */
const TAP = 10;

/** Seconds for which a finger rests on something in a list before it picks it up; until then it scrolls. */
const HOLD = 0.25;

type Told = (place: Vec2) => void;

/** Lets the player carry what lies under the finger to another place. A tap stays a tap. */
export class CommonTouchMoveItem extends Component {
  /** What a copy of is carried; without one, what the node stands in. */
  picture: Node | null = null;
  /** The copy under the finger. */
  moveItemTemp: Node | null = null;
  #list: ScrollView | null = null;
  #mayMove: () => boolean = () => false;
  #clicked: () => void = () => {};
  #dropped: Told = () => {};
  #started: () => void = () => {};
  #ended: () => void = () => {};
  /** The finger that may still pick it up. */
  #finger: TouchEvent | null = null;

  /** Inside a list, pass its scroll view. Places are those of the screen. */
  init(
    list: ScrollView | null,
    mayMove: () => boolean,
    clicked: () => void,
    dropped: Told,
    started: () => void = () => {},
    ended: () => void = () => {},
  ): void {
    this.#list = list;
    this.#mayMove = mayMove;
    this.#clicked = clicked;
    this.#dropped = dropped;
    this.#started = started;
    this.#ended = ended;
  }

  override onEnable(): void {
    this.node.on('touch-start', this.#touched);
    this.node.on('touch-move', this.#moved);
    this.node.on('touch-end', this.#tapped);
    this.node.on('touch-cancel', this.#cancelled);
  }

  override onDisable(): void {
    this.node.off('touch-start', this.#touched);
    this.node.off('touch-move', this.#moved);
    this.node.off('touch-end', this.#tapped);
    this.node.off('touch-cancel', this.#cancelled);
    this.#left();
    this.#drop();
  }

  #touched = (event: TouchEvent): void => {
    if (this.moveItemTemp) return;
    this.#finger = event;
    if (this.#list) this.scheduleOnce(this.#pickUp, HOLD);
  };

  #moved = ({ x, y, startX, startY }: TouchEvent): void => {
    if (Math.hypot(x - startX, y - startY) < TAP) return;
    if (this.#list) this.#left();
    else this.#pickUp();
  };

  #tapped = (event: TouchEvent): void => {
    const isTap = this.#finger !== null;
    this.#left();
    // A finger that has not moved since the copy came still belongs to this node.
    this.#drop(event);
    if (isTap) this.#clicked();
  };

  #cancelled = ({ id }: TouchEvent): void => {
    this.#left();
    if (touches.ownerOf(id) !== this.moveItemTemp) this.#drop();
  };

  #left = (): void => {
    this.#finger = null;
    this.unschedule(this.#pickUp);
  };

  /** The copy takes the touch over, so that no list follows the finger any more. */
  #pickUp = (): void => {
    const finger = this.#finger;
    const picture = this.picture ?? this.node.parent;
    if (!finger || !picture || !this.#mayMove()) return;
    this.#left();
    const copy = copyNode(picture);
    const carried = new Node('carried');
    carried.setSize(picture.width, picture.height);
    carried.addChild(copy);
    copy.setPosition(0, 0);
    copy.active = true;
    carried.on('touch-move', event => place(carried, event));
    carried.on('touch-end', event => this.#drop(event));
    carried.on('touch-cancel', () => this.#drop());
    viewManage.tipsNode.addChild(carried);
    place(carried, finger);
    this.moveItemTemp = carried;
    touches.takeOver(finger.id, carried);
    this.#started();
  };

  /** Without a place it goes back to where it came from. */
  #drop(at?: Vec2): void {
    if (!this.moveItemTemp) return;
    this.moveItemTemp.destroy();
    this.moveItemTemp = null;
    this.#ended();
    if (at) this.#dropped({ x: at.x, y: at.y });
  }
}

function place(node: Node, at: Vec2): void {
  const { x, y } = node.parent!.fromWorld({ x: at.x, y: at.y, z: 0 });
  node.setPosition(x, y);
}
