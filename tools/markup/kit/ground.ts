/*
 * Builds the places where heroes walk, with the paving and the buildings on them. `ground` sorts
 * its content by the mark that `paving` leaves, gives the flat parts its own size and lifts the
 * upright ones from their lower edge to their middle. `floor` lays pictures side by side until the
 * broadest screens are covered. The whole is one box with the `WalkGround` component, the stage
 * and, if wanted, a stick.
 */
import { resolveIcon } from '../../art/icons';
import { element } from '../element';
import { needed, number, pair, picture, prefab, text, usually, yesNo } from '../kinds';
import {
  box,
  component,
  everywhere,
  image,
  label,
  type Part,
  pin,
  ground as plate,
  row,
  sounding,
} from '../part';

/** Design units across that the broadest screens show. */
const BROADEST = 1050;

/** As many pictures side by side as cover the width; the one in the middle is `src`. */
function floor([width, height]: [number, number], src: string, sides: string): Part {
  // Not every icon resolves to a picture with a size. The measures of the ground itself then take
  // its place.
  const found = resolveIcon(src);
  const picture = 'picture' in found ? found.picture : { width, height };
  // The number of pictures on either side. For a ground and a picture both 750 wide, (1050 / 750 -
  // 1) / 2 is 0.2 and rounds up to 1, which makes three pieces. Without a `src` it is -1, and the
  // negative length below gives an empty list.
  const aside = src ? Math.ceil((Math.max(width, BROADEST) / picture.width - 1) / 2) : -1;
  const pieces = Array.from({ length: 2 * aside + 1 }, (_, i) => {
    const place = i - aside;
    return {
      ...image(place === 0 ? src : sides),
      pin: pin('middle', 'center', place * picture.width, 0),
    };
  });
  // Never narrower than the ground, even when there are no pieces.
  const whole = Math.max(width, pieces.length * picture.width);
  const options = { name: 'floor', mark: 'floor', width: whole, height: picture.height };
  return box({ ...options, roams: true, pin: pin('middle', 'center') }, pieces);
}

export const ground = element({
  about:
    'A place where heroes walk (`WalkGround`), seen through a window and as large as `size`. `src` paints it, `sides` ' +
    'what lies left and right of that. One can walk between the corners `from` and `to`, where figures are as large as ' +
    '`sizes` say: far away, and near. What stands inside is `at` the place of its lower edge. Places count from the ' +
    'middle, or from `origin`. A `stick` steers the hero.',
  attributes: {
    size: needed(pair),
    src: picture,
    sides: picture,
    from: needed(pair),
    to: needed(pair),
    origin: pair,
    figure: usually(prefab, 'walk/figure'),
    sizes: pair,
    stick: yesNo,
  },
  holds: true,
  build({ size, src, sides, from, to, origin, figure, sizes = [1, 1], stick }, content, around) {
    const [width, height] = size;
    // The mark is all that tells flat from upright, so what is wrapped in `paving` must keep it.
    const lying = content.filter(({ mark }) => mark === PAVING);
    const upright = content.filter(part => !lying.includes(part));
    // Paving gets the same size and origin as the box of upright parts, so that places inside
    // either count from the same point.
    for (const part of lying) Object.assign(part, { width, height, point: origin });
    for (const part of upright) {
      const { point, height = 0, node } = part;
      const scale = typeof node?.scale === 'number' ? node.scale : 1;
      // The markup names the lower edge, but a point means the middle. A part 80 high with scale
      // 1.5 at [100, 50] moves up by 60 to [100, 110]. A scale that is not a plain number counts
      // as 1.
      if (point) part.point = [point[0]!, point[1]! + (height * scale) / 2];
    }
    // Only upright parts get the `priority` order; paving stays outside this box, so it is not
    // sorted among them.
    const standing = box(
      {
        name: 'standing',
        mark: 'standing',
        width,
        height,
        roams: true,
        point: origin,
        node: { childOrder: 'priority' },
      },
      upright,
    );
    // Floor, paving and upright parts follow each other from the lowest to the highest. Without
    // `sides` the middle picture is repeated.
    const stage = box(
      { name: 'stage', mark: 'stage', width, height, roams: true, pin: pin('middle', 'center') },
      [floor(size, src, sides || src), ...lying, standing],
    );
    // The `JoyStick` component and the parts it marks depend on the same flag, so that neither
    // comes without the other.
    return box({ name: 'ground', ...everywhere }, [
      {
        ...component('WalkGround', { from, to, sizes }),
        assets: { figure: around.asset('prefab', figure) },
      },
      stick && component('JoyStick', { hideInIdle: true }),
      stage,
      ...(stick ? stickParts() : []),
    ]);
  },
});

/** Appears where the finger touches the ground. */
const stickParts = (): Part[] => [
  box(
    {
      name: 'stick',
      mark: 'joyStickBg',
      width: 260,
      height: 260,
      roams: true,
      pin: pin('bottom', 'center', 0, 160),
    },
    [
      image('scene/stick', undefined, { pin: pin('middle', 'center') }),
      { ...image('scene/stick_knob'), mark: 'thumbnail', roams: true, pin: pin('middle', 'center') },
    ],
  ),
];

/**
 * Set by `paving` and looked for by `ground`. If the two differed, flat parts would be sorted
 * among the upright ones.
 */
const PAVING = 'paving';

export const paving = element({
  about: 'What lies flat on a `ground`, such as a stage or a road: nobody stands behind it.',
  attributes: {},
  holds: true,
  build: (_, content) =>
    box({ name: PAVING, mark: PAVING, roams: true, pin: pin('middle', 'center') }, content),
});

/** Its name hangs this far below. */
const PLATE = 44;

export const building = element({
  about:
    'A way into something on a `ground`: its picture, as high as `high`, over a plate with its name. Heroes walk ' +
    'around it.',
  attributes: { src: needed(picture), text, high: number },
  holds: true,
  build({ src, text, high }, content) {
    const front = image(src, high, { name: 'front', mark: 'picture', pin: pin('top', 'center') });
    // The box takes its size from the picture; where the picture has none, both fall back to 0.
    const { width = 0, height = 0 } = front;
    const below = text ? PLATE : 0;
    // With 40 of the 44 units for the plate, 4 remain between it and the picture.
    const name = row(
      { name: 'plate', height: PLATE - 4, padding: [14, 0], stretches: false, pin: pin('bottom', 'center') },
      [plate('scene/nameplate'), label(text, 'body', { mark: 'label', stretches: false })],
    );
    // The obstacle is narrower than the picture and takes in just a fifth of its height, plus the
    // plate. A named building of 200 by 300 gives a breadth of 160 and a depth of 44 + 60 = 104.
    // Without a text there is neither plate nor `corner`.
    return {
      ...box({ name: 'building', width, height: height + below, stretches: false }, [
        component('Obstacle', { breadth: width * 0.8, deep: below + height * 0.2 }),
        sounding(),
        front,
        ...content,
        text && name,
      ]),
      ...(text && { corner: name }),
    };
  },
});
