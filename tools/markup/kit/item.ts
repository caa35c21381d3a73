/*
 * Builds a square cell whose picture and count are measured from its side. `ItemCell` receives the
 * quality together with the list of plates.
 */
import { qualities } from '#ui/theme';
import { element } from '../element';
import { number, oneOf, picture, text } from '../kinds';
import { box, component, image, label, pin, sprite } from '../part';

const sizes = { small: 72, medium: 92, large: 104, huge: 120 };

/**
 * The index names the frame, not the value. The extra 0 in front makes the list one longer than
 * `qualities`, so that plate 0 means no quality and quality 3 finds kit/cell_3 at index 3.
 */
const plates = [0, ...qualities.keys()].map((_, quality) => ({
  kind: 'frame' as const,
  path: `kit/cell_${quality}`,
}));

export const item = element({
  about:
    'A square cell for an item, with the plate of its quality (1 to 10, 0 for none), its picture and its count.',
  attributes: {
    icon: picture,
    quality: number,
    count: text,
    size: oneOf('medium', 'small', 'large', 'huge'),
  },
  holds: true,
  build({ icon, quality = 0, count, size }, content) {
    const side = sizes[size];
    // A medium cell of 92 gets a picture of 58.88.
    const iconSize = side * 0.64;
    return box({ name: 'item', width: side, height: side, tone: 'dark' }, [
      sprite('', { mode: 'sliced' }),
      { ...component('ItemCell', { quality }), assets: { plates } },
      image(icon, iconSize, { name: 'icon', mark: 'icon', width: iconSize, height: iconSize }),
      label(count, 'count', {
        name: 'count',
        mark: 'count',
        width: side - 12,
        pin: pin('bottom', 'left', 7, 2),
      }),
      ...content,
    ]);
  },
});
