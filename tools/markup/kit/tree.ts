/*
 * Builds scenery that other elements stand on or before: a tree, an altar and a set of fires, each
 * a box of fixed size. The branches are different: they are no pictures placed here but a
 * component that gets its two ends.
 */
import { element } from '../element';
import { needed, number, pair, yesNo } from '../kinds';
import { box, component, image, pin, plain } from '../part';

export const tree = element({
  about: 'A tree whose seats and branches stand inside, placed by `at`; 750 units wide and 800 high.',
  attributes: {},
  holds: true,
  // The picture comes first so that seats and branches lie over it.
  build: (_, content) =>
    box({ name: 'tree', width: 750, height: 800, stretches: false, tone: 'dark' }, [
      image('scene/tree', undefined, { pin: pin('middle', 'center') }),
      ...content,
    ]),
});

export const altar = element({
  about:
    'A stage of stone out of which light rises around what stands inside; it belongs before `scene="scene/dusk"`.',
  attributes: {},
  holds: true,
  build: (_, content) =>
    box({ name: 'altar', width: 660, height: 690, stretches: false, tone: 'dark' }, [
      image('scene/altar', undefined, { pin: pin('bottom', 'center') }),
      ...content,
    ]),
});

/** Beside the way of `scene/gate`: how far from its middle, how far down their tops are, and how high they are. */
const BRAZIERS = [
  [174, 338, 114],
  [237, 431, 152],
  [320, 553, 200],
] as const;

export const braziers = element({
  about:
    'Fires beside the way of `scene="scene/gate"`, for screens where only a boss or a treasure stands on it. They come ' +
    'first in the screen, so that they lie behind the rest.',
  attributes: {},
  // Each entry gives two fires at the same distance from the middle: the first stands at -174 and
  // 174, both 338 down and 114 high. The box itself starts 20 above the upper edge, which moves
  // all of them with it.
  build: () =>
    box(
      { name: 'braziers', width: 750, height: 760, pin: pin('top', 'center', 0, -20) },
      BRAZIERS.flatMap(([x, y, height]) =>
        [-x, x].map(at => image('scene/brazier', height, { pin: pin('top', 'center', at, y) })),
      ),
    ),
});

export const branch = element({
  about:
    'A branch between two places, counted as `at` is, whose middle swings out by `bend`. Light runs along it while ' +
    '`Branch.lit` is set. It lies under what follows it.',
  attributes: { from: needed(pair), to: needed(pair), bend: number, thickness: number, lit: yesNo },
  // An attribute that is not given is left out rather than passed as `undefined`, so that the
  // component can keep its own value. A `bend` of 0 is passed on, as it is compared with
  // `undefined`; `lit` is passed only when it is true. The part has no size, so it takes no room
  // among the seats.
  build: ({ from, to, bend, thickness, lit }) =>
    plain('branch', { width: 0, height: 0, pin: pin('middle', 'center') }, [
      {
        ...component('Branch', {
          from,
          to,
          ...(bend !== undefined && { bend }),
          ...(thickness !== undefined && { thickness }),
          ...(lit && { lit }),
        }),
        assets: {
          piece: { kind: 'frame', path: 'scene/twig' },
          spark: { kind: 'frame', path: 'kit/particle' },
        },
      },
    ]),
});
