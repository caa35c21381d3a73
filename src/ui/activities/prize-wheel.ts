import { Component } from '#engine/component';
import { Prefab } from '#engine/prefab';
import { type RefTarget, ref } from '#engine/refs';
import { showRows } from '../kit/row-list';

/** Of the circle that is drawn on a `ring` of the style `chart`. */
const RADIUS = 178;
/** From the middle of a prize to that of the next one, while both have their full size. */
const ROOM = 136;

/** Prizes on a chart of stars, clockwise from the top: as many as there are, and the smaller the more. */
export class PrizeWheel extends Component {
  place = ref(Prefab);

  /** Answers the places in their order. */
  show<T, Place extends Component>(
    prizes: readonly T[],
    type: RefTarget<Place>,
    fill: (place: Place, prize: T, index: number) => void,
  ): Place[] {
    const places: Place[] = [];
    const count = prizes.length;
    const size = Math.min(1, (2 * RADIUS * Math.sin(Math.PI / Math.max(2, count))) / ROOM);
    showRows(this.node, this.place, prizes, type, (place: Place, prize, i) => {
      const angle = (2 * Math.PI * i) / count;
      place.node.setPosition(Math.round(RADIUS * Math.sin(angle)), Math.round(RADIUS * Math.cos(angle)));
      place.node.setScale(size, size);
      fill(place, prize, i);
      places.push(place);
    });
    return places;
  }
}
