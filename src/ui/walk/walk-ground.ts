import { Component, type Reshaped } from '#engine/component';
import { Node } from '#engine/node';
import { Prefab } from '#engine/prefab';
import { ref } from '#engine/refs';
import type { TouchEvent } from '#engine/touch';
import type { Vec2 } from '#engine/vec3';
import { Crowd } from './crowd';
import { footOf, orderByDepth } from './depth';
import { JoyStick } from './joy-stick';
import type { MapFigure } from './map-figure';
import { Obstacle } from './obstacle';
import { WalkArea } from './walk-area';

/** Design units that a finger may slip in a tap. */
const TAP = 20;
/** Shares of the way that the picture catches up in a second. */
const FOLLOWING = 5;
/** Design units between a house and who stands beside it. */
const ASIDE = 30;
/** Design units beyond the edges of the window within which figures are still drawn. */
const MARGIN = 140;

/**
 * A place larger than the window that it is seen through, on which figures walk. It follows the player's hero, who goes
 * where the player taps; dragged aside it shows what else there is, until the hero walks again.
 */
export class WalkGround extends Component {
  /** All of it: the floor, and what stands there. */
  stage = ref(Node);
  /** Reaches beyond the ground, for high and broad screens. */
  floor = ref(Node);
  standing = ref(Node);
  figure = ref(Prefab);
  /** Corners of the part where one can walk, from the middle: lower left and upper right. */
  from: readonly [x: number, y: number] = [0, 0];
  to: readonly [x: number, y: number] = [0, 0];
  /** How large figures are at the far end and at the near one. */
  sizes: readonly [far: number, near: number] = [1, 1];
  /** Design units from the middle within which the picture stays as it is: it shows all that is there. */
  still = 0;
  /** Steers the hero; without one the finger drags the picture. */
  joystick: JoyStick | null = null;
  hero: MapFigure | null = null;
  /** In place of sending the hero there. */
  tapped: ((place: Vec2) => void) | null = null;
  #crowd: Crowd | null = null;
  /** How far the player has dragged the picture from where the hero is in the middle. */
  #aside: Vec2 = { x: 0, y: 0 };
  #seen: Vec2 = { x: 0, y: 0 };

  /** The others. Where anybody can walk is settled when it is first asked for. */
  get crowd(): Crowd {
    this.#crowd ??= new Crowd(this.standing, this.figure, this.#measure());
    return this.#crowd;
  }

  #measure(): WalkArea {
    const [[left, bottom], [right, top]] = [this.from, this.to];
    const bounds = { x: left, y: bottom, width: right - left, height: top - bottom };
    const obstacles = this.standing.children.flatMap(node => node.getComponent(Obstacle)?.floor ?? []);
    return new WalkArea(bounds, obstacles);
  }

  /** The player's own hero; the picture goes with him. */
  placeHero(place: Readonly<Vec2>): MapFigure {
    this.hero = this.crowd.place(place);
    this.hero.setIsSelfNode(true);
    this.showHero();
    return this.hero;
  }

  /** At once, as after a leap. */
  showHero(): void {
    this.#aside = { x: 0, y: 0 };
    this.#seen = this.#wanted();
    this.#place();
  }

  override onLoad(): void {
    this.joystick = this.getComponent(JoyStick);
    if (this.joystick)
      this.joystick.onControlCb = direction => {
        if (this.hero) this.hero.virtualInput = direction;
      };
    this.node.on('touch-start', this.#touched, this);
    this.node.on('touch-move', this.#dragged, this);
    this.node.on('touch-end', this.#released, this);
  }

  /** The hero may have walked on while the ground was hidden: the window jumps to him. */
  override onEnable(): void {
    this.showHero();
    this.lateUpdate(0);
  }

  override reshaped(what: Reshaped): void {
    // Sizes may change before the prefab has set its references.
    if (what === 'node' && this.stage instanceof Node) this.showHero();
  }

  override lateUpdate(dt: number): void {
    orderByDepth(this.standing, this.#sizeAt);
    if (this.hero?.isWalking) this.#aside = { x: 0, y: 0 };
    const wanted = this.#wanted();
    const share = Math.min(1, dt * FOLLOWING);
    this.#seen.x += (wanted.x - this.#seen.x) * share;
    this.#seen.y += (wanted.y - this.#seen.y) * share;
    this.#place();
    this.#hideFar();
  }

  #sizeAt = (foot: number): number => {
    const [far, near] = this.sizes;
    const [bottom, top] = [this.from[1], this.to[1]];
    const depth = top > bottom ? Math.min(1, Math.max(0, (foot - bottom) / (top - bottom))) : 0;
    return near + (far - near) * depth;
  };

  // The picture

  /** What he looks at. Places on the ground may count from elsewhere than its middle. */
  get #focus(): Vec2 {
    const { hero, standing } = this;
    if (!hero) return { x: 0, y: 0 };
    const x = hero.node.x + standing.x;
    const far = Math.abs(x);
    // Once he leaves the middle, the picture soon catches up with him.
    return {
      x: Math.sign(x) * Math.min(far, 2 * Math.max(0, far - this.still)),
      y: hero.node.y + standing.y,
    };
  }

  /** Large enough to fill the window. */
  get #scale(): number {
    const { node, floor } = this;
    return Math.max(1, node.width / floor.width, node.height / floor.height);
  }

  /** What is in the middle, as far as the edges allow. */
  #wanted(): Vec2 {
    const { node, stage } = this;
    const scale = this.#scale;
    const within = (place: number, room: number, whole: number) => {
      const most = Math.max(0, (whole - room / scale) / 2);
      return Math.min(most, Math.max(-most, place));
    };
    const { x, y } = this.#focus;
    return {
      x: within(x + this.#aside.x, node.width, stage.width),
      y: within(y + this.#aside.y, node.height, stage.height),
    };
  }

  #place(): void {
    const scale = this.#scale;
    this.stage.setScale(scale);
    this.stage.setPosition(-this.#seen.x * scale, -this.#seen.y * scale);
  }

  /** Who can't be seen needs no picture: on large grounds that is most of them. */
  #hideFar(): void {
    const room = this.node.width / 2 / this.#scale + MARGIN;
    for (const figure of this.crowd.figures)
      figure.isSeen = Math.abs(figure.node.x + this.standing.x - this.#seen.x) < room;
  }

  // Touch

  #touched = (): void => this.#stayHere();

  #stayHere(): void {
    const { x, y } = this.#focus;
    this.#aside = { x: this.#seen.x - x, y: this.#seen.y - y };
  }

  #dragged = (event: TouchEvent): void => {
    if (this.joystick || event.touches.length > 1 || isTap(event)) return;
    const scale = this.#scale;
    this.#aside.x -= event.dx / scale;
    this.#aside.y -= event.dy / scale;
    this.#seen = this.#wanted();
    // What was pulled beyond the edge doesn't count.
    this.#stayHere();
    this.#place();
  };

  #released = (event: TouchEvent): void => {
    if (!isTap(event)) return;
    const place = event.placeIn(this.standing);
    if (this.tapped) this.tapped(place);
    else this.hero?.walkTo(this.doorAt(place) ?? place);
  };

  /** Before the house whose picture is there: the ground under the finger lies behind it. */
  doorAt(place: Readonly<Vec2>): Vec2 | undefined {
    const house = this.#houseAt(place);
    if (!house) return undefined;
    const step = { x: house.x, y: footOf(house) };
    const door = this.crowd.area?.nearest(step) ?? step;
    const before = this.#houseAt(door);
    if (!before) return door;
    // Another house hides it: he stops beside that one, on the side from which he comes.
    const side = (this.hero?.node.x ?? 0) < before.x ? -1 : 1;
    return { x: before.x + side * (before.width / 2 + ASIDE), y: door.y };
  }

  #houseAt({ x, y }: Readonly<Vec2>): Node | undefined {
    const houses = this.standing.children.filter(node => {
      const foot = footOf(node);
      const isThere = Math.abs(x - node.x) < node.width / 2 && y > foot && y < foot + node.height;
      return isThere && node.active && node.getComponent(Obstacle);
    });
    return houses.sort((a, b) => footOf(a) - footOf(b))[0];
  }
}

const isTap = ({ x, y, startX, startY }: TouchEvent): boolean => Math.hypot(x - startX, y - startY) < TAP;
