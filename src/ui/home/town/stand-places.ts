import { application } from '#engine/application';
import type { Node } from '#engine/node';
import type { Vec2 } from '#engine/vec3';

interface StandPlace {
  name: string;
  position: Readonly<Vec2>;
}

/** Of the free places, those with the most room around them are given first. */
const ROOMIEST = 1 / 3;

/** Places of the town where figures stand; one is free as long as its node is active. */
export class StandPlaces {
  constructor(
    readonly node: Node,
    readonly ownPlace: Vec2,
  ) {}

  /** Takes a free place by chance. In a full town there is room beside somebody. */
  take(): StandPlace {
    const free = this.#roomiest();
    const places = free.length > 0 ? free : this.node.children;
    const place = places[Math.floor(application.random() * places.length)]!;
    const { name, position } = place;
    if (place.active) {
      place.active = false;
      return { name, position };
    }
    const aside = (application.random() - 0.5) * 80;
    return { name: '', position: { x: position.x + aside, y: position.y } };
  }

  #roomiest(): Node[] {
    const { children } = this.node;
    const free = children.filter(({ active }) => active);
    const taken = [this.ownPlace, ...children.filter(({ active }) => !active)];
    const roomAt = ({ x, y }: Vec2) => Math.min(...taken.map(other => Math.hypot(other.x - x, other.y - y)));
    free.sort((a, b) => roomAt(b) - roomAt(a));
    return free.slice(0, Math.ceil(free.length * ROOMIEST));
  }

  free(name: string): void {
    const place = name && this.node.child(name);
    if (place) place.active = true;
  }

  freeAll(): void {
    for (const place of this.node.children) place.active = true;
  }
}
