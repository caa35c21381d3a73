import { inFlow, isBox, type Placed } from './layout';
import type { Part } from './part';

/** Whether a length can be changed from outside while the game runs, as by another screen. */
export interface Elastic {
  width: boolean;
  height: boolean;
}

type Length = keyof Elastic;

/** Settings of a widget. */
export type Pins = Partial<Record<'left' | 'right' | 'top' | 'bottom' | 'centerX' | 'centerY', number>>;

const own = { width: 'ownWidth', height: 'ownHeight' } as const;
const fill = { width: 'fillWidth', height: 'fillHeight' } as const;
const along = { width: 'row', height: 'column' } as const;

/**
 * What of a finished layout can change while the game runs. Only there are components needed that place things anew;
 * all else keeps the places that the build has found.
 */
export class Liveness {
  readonly #changing = { width: new Map<Part, boolean>(), height: new Map<Part, boolean>() };

  constructor(readonly places: ReadonlyMap<Part, Placed>) {}

  /** A text will be another one, or something inside comes and goes. */
  changes(part: Part, length: Length): boolean {
    if (!this.#place(part)[own[length]]) return false;
    if (part.text) return length === 'width' || part.text.overflow === 'wrap';
    return this.#contentChanges(part, length);
  }

  #contentChanges(part: Part, length: Length): boolean {
    const known = this.#changing[length].get(part);
    if (known !== undefined) return known;
    const isLine = !isBox(part);
    const found =
      !!part.flow?.isOpen ||
      inFlow(part).some(child => this.changes(child, length) || (isLine && child.comesAndGoes));
    this.#changing[length].set(part, found);
    return found;
  }

  needsLayout(part: Part, elastic: Elastic): boolean {
    if (this.#contentChanges(part, 'width') || this.#contentChanges(part, 'height')) return true;
    return (['width', 'height'] as const).some(length => {
      if (!elastic[length]) return false;
      const isAlong = part.flow!.type === along[length];
      return inFlow(part).some(child => isAlong || !this.#isStretched(child, part, length));
    });
  }

  /** Which lengths of a container follow its content. */
  resize(part: Part): string {
    const lengths = (['width', 'height'] as const).filter(length => this.changes(part, length));
    return lengths.length === 2 ? 'both' : (lengths[0] ?? 'none');
  }

  grows(child: Part, parent: Part): boolean {
    const length = parent.flow!.type === 'row' ? 'width' : 'height';
    return parent.flow!.type !== 'grid' && (!!child.grow || !!child[fill[length]]);
  }

  /** Whether the lengths of a container may change, from outside or with what it holds. */
  moves(part: Part, elastic: Elastic): Elastic {
    return {
      width: elastic.width || this.changes(part, 'width'),
      height: elastic.height || this.changes(part, 'height'),
    };
  }

  /** `moving` is what `moves` says of the parent. */
  elasticIn(child: Part, parent: Part, moving: Elastic): Elastic {
    const follows = (length: Length) => {
      const isLine = !child.pin && parent.flow?.type === along[length];
      if (isLine)
        return this.grows(child, parent) && (moving[length] || this.#contentChanges(parent, length));
      return moving[length] && this.#isStretched(child, parent, length);
    };
    return { width: follows('width'), height: follows('height') };
  }

  /**
   * What keeps a part in its place when its container changes. A layout does so for those in line, and knows the others
   * by their pins.
   */
  pins(part: Part, parent: Part, elastic: Elastic): Pins {
    const moving = this.moves(parent, elastic);
    if (part.pin && !isBox(parent) && this.needsLayout(parent, elastic)) {
      moving[parent.flow!.type === 'row' ? 'width' : 'height'] = true;
    }
    const place = this.#place(part);
    const around = this.#place(parent);
    const isFree = (!!part.pin || isBox(parent)) && !part.roams;
    const right = around.width - place.x - place.width;
    const bottom = around.height - place.y - place.height;
    const pins: Pins = {};
    if (moving.width) {
      const side = part.pin?.across ?? 'center';
      if (this.#isStretched(part, parent, 'width')) Object.assign(pins, { left: place.x, right });
      else if (isFree && side === 'left') pins.left = place.x;
      else if (isFree && side === 'right') pins.right = right;
      else if (isFree) pins.centerX = (place.x - right) / 2;
    }
    if (moving.height) {
      const side = part.pin?.down ?? 'middle';
      if (this.#isStretched(part, parent, 'height')) Object.assign(pins, { top: place.y, bottom });
      else if (isFree && side === 'top') pins.top = place.y;
      else if (isFree && side === 'bottom') pins.bottom = bottom;
      else if (isFree) pins.centerY = (bottom - place.y) / 2;
    }
    return pins;
  }

  /** What changes its size on its own grows away from the side that it is pinned to. */
  anchor(part: Part): [x: number, y: number] {
    const { pin } = part;
    const x = pin && this.changes(part, 'width') ? { left: 0, center: 0.5, right: 1 }[pin.across] : 0.5;
    const y = pin && this.changes(part, 'height') ? { top: 1, middle: 0.5, bottom: 0 }[pin.down] : 0.5;
    return [x, y];
  }

  #isStretched(child: Part, parent: Part, length: Length): boolean {
    if (child[fill[length]]) return true;
    // A row is as high as its texts. Taking their height from it, they would come back without any after it was empty.
    if (length === 'height' && child.text && child.text.overflow !== 'wrap') return false;
    const isCross = !child.pin && !isBox(parent) && parent.flow?.type !== along[length];
    return isCross && !!child.stretches && child[length] === undefined;
  }

  #place(part: Part): Placed {
    return this.places.get(part)!;
  }
}
