import { application } from '#engine/application';
import type { Node } from '#engine/node';
import type { Vec2 } from '#engine/vec3';
import { pick } from '#state/utils';
import { distance } from '../../walk/walk-area';

interface StandPlace {
  name: string;
  position: Readonly<Vec2>;
}

/** Of the free places, those with the most room around them are given first. */
const ROOMIEST = 1 / 6;
/** Of a figure with its name. Design units. */
const SIZE: Readonly<Vec2> = { x: 100, y: 170 };
/** So near, somebody would hide the player's own hero or be hidden by him. Design units. */
const OWN_ROOM = 100;
/** Who finds no free place stands so far from somebody else, and further from the own hero. */
const BESIDE = 50;

/** From 1 on, neither of two who stand there hides anything of the other. */
const apart = (a: Readonly<Vec2>, b: Readonly<Vec2>): number =>
  Math.max(Math.abs(a.x - b.x) / SIZE.x, Math.abs(a.y - b.y) / SIZE.y);

/** Places of the town where figures stand; one is free as long as its node is active. */
export class StandPlaces {
  constructor(
    readonly node: Node,
    /** Of the player's own hero. */
    readonly ownPlace: Readonly<Vec2>,
    /** Where the town has a place now: it gets narrow on high screens. */
    readonly among: (place: Readonly<Vec2>) => Vec2,
  ) {}

  /** Takes a free place by chance. In a full town there is room beside somebody. */
  take(): StandPlace {
    const apart = this.node.children.filter(place => distance(this.among(place), this.ownPlace) > OWN_ROOM);
    const free = this.#roomiest(apart.filter(({ active }) => active));
    const place = (pick(free) ?? pick(apart))!;
    const position = this.among(place);
    if (place.active) {
      place.active = false;
      return { name: place.name, position };
    }
    const aside = application.random() * BESIDE * Math.sign(position.x - this.ownPlace.x);
    return { name: '', position: { x: position.x + aside, y: position.y } };
  }

  #roomiest(free: Node[]): Node[] {
    const taken = this.node.children.filter(({ active }) => !active).map(this.among);
    const roomAt = (place: Node) => {
      const here = this.among(place);
      return Math.min(...[this.ownPlace, ...taken].map(other => apart(other, here)));
    };
    return free.toSorted((a, b) => roomAt(b) - roomAt(a)).slice(0, Math.ceil(free.length * ROOMIEST));
  }

  free(name: string): void {
    const place = name && this.node.child(name);
    if (place) place.active = true;
  }

  freeAll(): void {
    for (const place of this.node.children) place.active = true;
  }
}
