import { element } from '../element';
import { image, type Part, pin } from '../part';

/** Over the upper right corner of what it stands in. */
export const dot = (): Part => image('kit/dot', undefined, { name: 'red', pin: pin('top', 'right', -5, -5) });

export const red = element({
  about: 'A red dot over the corner of what it stands in. `red="name"` on any element adds a hidden one.',
  attributes: {},
  build: dot,
});
