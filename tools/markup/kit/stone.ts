/*
 * Builds the stones that figures stand on and the podium for three. A stone sets the pin of its
 * content and works out its height from it; the podium then reads the heights of its children to
 * find its own.
 */
import { element } from '../element';
import { oneOf } from '../kinds';
import { box, component, image, pin } from '../part';

const scales = { medium: 1, small: 0.8, large: 1.2, huge: 1.7 };

/**
 * The component gets all four frames, whatever style it starts with, as its state can change
 * later.
 */
const looks = ['plain', 'free', 'waiting', 'ready'].map(state => ({
  kind: 'frame' as const,
  path: `scene/stone_${state}`,
}));

/** Units from the lower edge of the picture to where the feet stand. */
const FEET = 52;

export const stone = element({
  about:
    'A round stone with the figure on it that stands inside, such as a `model`. `Stone.state` changes its `style`: ' +
    'around who is `ready` light rises.',
  attributes: {
    style: oneOf('plain', 'free', 'waiting', 'ready'),
    size: oneOf('medium', 'small', 'large', 'huge'),
  },
  holds: true,
  build({ style, size }, content) {
    const scale = scales[size];
    // Content without a height counts as 0. A figure 100 high on a medium stone makes 100 + 52 =
    // 152; an empty stone makes 32 + 52 = 84, just the height of its picture.
    const heights = content.map(({ height = 0 }) => height);
    // Content that already has a pin keeps it; the rest stands 52 above the lower edge on a medium
    // stone, 41.6 on a small one.
    for (const figure of content) figure.pin ??= pin('bottom', 'center', 0, FEET * scale);
    return box(
      {
        name: 'stone',
        width: 220 * scale,
        height: Math.max(32 * scale, ...heights) + FEET * scale,
        stretches: false,
      },
      [
        { ...component('Stone', { state: style }), assets: { looks } },
        image(`scene/stone_${style}`, 84 * scale, { mark: 'base', pin: pin('bottom', 'center') }),
        image('scene/stone_light', 190 * scale, {
          name: 'light',
          mark: 'light',
          pin: pin('bottom', 'center', 0, 26 * scale),
        }),
        ...content,
      ],
    );
  },
});

/** The first of three stands so much higher than the others. */
const RISE = 26;

export const podium = element({
  about: 'The best three, each as high as it says: the first in the middle, the second at its left.',
  attributes: {},
  holds: true,
  build(_, content) {
    // Children take their places by order, whatever pin they had.
    const places = [pin('top', 'center'), pin('bottom', 'left'), pin('bottom', 'right')];
    for (const [i, one] of content.entries()) one.pin = places[i];
    // Three children 150 high give 176: the first hangs from the top and so ends 26 above the
    // others.
    const height = RISE + Math.max(...content.map(({ height = 0 }) => height));
    return box({ name: 'podium', width: 710, height, stretches: false }, content);
  },
});
