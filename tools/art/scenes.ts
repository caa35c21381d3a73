/*
 * Turns a table of looks, each a set of colours and places, into SVG pictures of landscapes.
 * `drawLayers` draws a look as three strings from back to front: air, heights and ground. `scene`
 * stacks them into one picture, while `layersOf` cuts them into three strips that can move apart
 * from each other. All of it is worked out once, when the module loads. Clouds, tufts and stars
 * stand at fixed places, shared by the looks that show them.
 */
import type { Gradient } from '#ui/theme';
import { emojiAt } from './icon-sets';
import type { Picture } from './picture';
import { fillBox, path, radial } from './shapes';

/**
 * Grounds that fights and maps stand on: sky above, from the horizon down a field to walk on. The sides fit together,
 * so that a wide map repeats one scene.
 */

const width = 750;
const height = 620;
/**
 * The sky reaches 60 below it, the peaks stand 30 below it and the field begins 24 below it, so
 * each layer overlaps the one behind and no gap opens. The heights of things and the cuts in
 * `layersOf` are plain numbers (432 is 372 + 60), so they have to be changed along with it.
 */
const horizon = 372;

type Colors = [light: string, dark: string];

interface Scene {
  sky: Gradient;
  field: Gradient;
  /** Of the hills on the horizon, far and near. */
  hills: [far: string, near: string];
  /** Middle, width and height of each. */
  peaks: [x: number, w: number, h: number][];
  rock: Colors;
  /**
   * Left out, the peaks are bare rock. It need not be snow: the volcano has orange here.
   */
  cap?: Colors;
  /** Icons by where they stand. */
  things: [name: string, x: number, y: number, size: number][];
  clouds?: string;
  stars?: boolean;
  /** The middle of a sun or moon. */
  sun?: [x: number, y: number, color: string];
  tufts: string;
}

/** One mountain as a path with its foot on y 0; the left side lies in the shade. */
function peak([x, w, h]: [number, number, number], rock: Colors, cap?: Colors): string {
  // Drawn 200 wide and about 160 high around x 0, which is why `peak` divides by these two. The
  // curve at the top reaches -158, halfway between its ends at -146 and its control point at -170.
  const body = 'M-100 0L-17 -146Q0 -170 17 -146L100 0Z';
  const shade = 'M-100 0L-17 -146Q-8 -160 2 -158Q-22 -122 -28 -92Q-36 -46 -52 0Z';
  // The ragged edge starts and ends at y -97 on x 45 and -45, which are points on the slopes, so
  // the cap keeps to the outline of the rock.
  const snow = 'M-17 -146Q0 -170 17 -146L45 -97Q33 -112 20 -101T-6 -98T-45 -97Z';
  const snowShade = 'M-17 -146Q-8 -160 2 -158Q-14 -132 -22 -100Q-34 -110 -45 -97Z';
  const drawn = [path(body, rock[0]), path(shade, rock[1])];
  if (cap) drawn.push(path(snow, cap[0]), path(snowShade, cap[1]));
  // A peak of 170 by 96 is scaled by 0.85 and 0.6. Its foot lands on 402, where the far hills
  // cover it: their crest dips no lower than 383.
  return `<g transform="translate(${x} ${horizon + 30}) scale(${w / 200} ${h / 160})">${drawn.join('')}</g>`;
}

/** Hills of one colour; both ends lie at the same height. */
const hills = (color: string, top: number, swell: number, shift: number) => {
  // 51 points at steps of 15 run from 0 to 750, so count and step depend on `width`. The two waves
  // make one and two whole turns on the way, which gives the last point the height of the first.
  const points = Array.from({ length: 51 }, (_, i) => {
    const turn = (i / 50) * 2 * Math.PI;
    // Together the waves reach at most 1.45 times the swell: the far hills, with top 364 and swell
    // 13, stay between 345 and 383.
    const y = top - swell * (Math.sin(turn + shift) + 0.45 * Math.sin(2 * turn + 1.7 * shift));
    return `${i * 15} ${y.toFixed(1)}`;
  });
  // The fill goes down to 442, past the cut at 440 in `layersOf`, so the middle strip is filled to
  // its lower edge.
  return path(`M${points.join('L')}V${horizon + 70}H0Z`, color);
};

/**
 * The opacity sits on the group, so the bar and the circles blend as one shape and their overlaps
 * don't show.
 */
const cloud = (x: number, y: number, w: number, color: string) =>
  `<g fill="${color}" opacity=".8" transform="translate(${x} ${y}) scale(${w / 100})"><rect y="20" width="100" height="24" rx="12"/><circle cx="36" cy="22" r="19"/><circle cx="63" cy="20" r="15"/></g>`;

/**
 * Two blades that begin and end on the height y. It starts with its own M, so many can be joined
 * into one path with one fill.
 */
const tuft = (x: number, y: number) => `M${x} ${y}q2 -9 -3 -14q7 3 7 10q2 -9 8 -12q-3 7 -4 16Z`;

const tufts = [
  [52, 470],
  [176, 566],
  [318, 452],
  [420, 590],
  [512, 508],
  [640, 472],
  [706, 572],
  [262, 518],
] as const;

const stars = [
  [40, 60, 2],
  [96, 170, 1.5],
  [150, 40, 1.5],
  [210, 120, 2.4],
  [300, 60, 1.6],
  [352, 190, 1.6],
  [420, 90, 2.2],
  [498, 40, 1.5],
  [540, 150, 2],
  [610, 80, 1.6],
  [672, 190, 2.2],
  [720, 50, 1.8],
] as const;

/** Four of them fill a page of the atlas. */
const density = 1.36;

/** What of a scene moves together when it passes by, from the back. */
function drawLayers({ sky, field, hills: [far, near], peaks, rock, cap, things, ...more }: Scene) {
  const all = { x: 0, y: 0, w: width, h: height, r: 0 };
  // Stars and tufts are read through `more`: taken out by name, they would hide the lists of
  // places that are needed below.
  const { clouds, sun } = more;
  const air = [fillBox({ ...all, h: horizon + 60 }, sky)];
  if (more.stars)
    air.push(
      ...stars.map(([x, y, r]) => `<circle cx="${x}" cy="${y}" r="${r}" fill="#fff" fill-opacity=".85"/>`),
    );
  if (sun) {
    const [x, y, color] = sun;
    // Two hex digits of alpha are appended, so the colour has to be written as #rrggbb; a short
    // form would give a broken one. At 0.4 of 110, which is 44 and just outside the disc of 38,
    // the glow has fallen to a third.
    const glow = [
      { at: 0, color },
      { at: 0.4, color: `${color}55` },
      { at: 1, color: `${color}00` },
    ];
    air.push(radial(x, y, 110, 110, glow), `<circle cx="${x}" cy="${y}" r="38" fill="${color}"/>`);
  }
  if (clouds)
    air.push(
      cloud(352, 34, 110, clouds),
      cloud(566, 132, 120, clouds),
      cloud(196, 226, 92, clouds),
      cloud(404, 238, 76, clouds),
    );
  // Later peaks cover earlier ones, and both rows of hills come after them to hide their feet.
  const heights = [
    ...peaks.map(place => peak(place, rock, cap)),
    hills(far, horizon - 8, 13, 0.6),
    hills(near, horizon + 14, 9, 3.4),
  ];
  // A thing is placed by the middle of its foot, with 6 percent of the icon below that height. The
  // cactus at 84, 428 with size 92 gets its upper left corner at 38, 341.5.
  const ground = [
    fillBox({ ...all, y: horizon + 24, h: height - horizon - 24 }, field),
    path(tufts.map(([x, y]) => tuft(x, y)).join(''), more.tufts),
    ...things.map(([name, x, y, size]) => emojiAt(name, x - size / 2, y - size * 0.94, size)),
  ];
  return { air: air.join(''), heights: heights.join(''), ground: ground.join('') };
}

function scene(look: Scene): Picture {
  const { air, heights, ground } = drawLayers(look);
  return { width, height, density, body: air + heights + ground };
}

/** A scene as layers for a backdrop that moves: what lies between two heights of the whole picture. */
function layersOf(name: string, look: Scene): Record<string, Picture> {
  const { air, heights, ground } = drawLayers(look);
  // Shifts the body up so that `from` becomes 0: the cut from 180 to 440 gives a picture 260 high.
  // The start isn't kept in the picture, so whoever stacks the strips has to know it.
  const strip = (from: number, to: number, body: string): Picture => ({
    width,
    height: to - from,
    density,
    body: `<g transform="translate(0 ${-from})">${body}</g>`,
  });
  // The far strip ends where the box of the sky does. The middle one starts above the tallest
  // peak, the volcano's, whose tip is near 195.
  return {
    [`${name}_far`]: strip(0, 432, air),
    [`${name}_middle`]: strip(180, 440, heights),
    [`${name}_near`]: strip(280, height, ground),
  };
}

const looks: Record<string, Scene> = {
  meadow: {
    sky: ['#7fd0ff', '#c9f0ff'],
    clouds: '#ffffff',
    peaks: [
      [108, 170, 96],
      [206, 250, 150],
      [596, 300, 186],
      [470, 170, 90],
    ],
    rock: ['#9a6450', '#84513f'],
    cap: ['#ffffff', '#dcd6e4'],
    hills: ['#86cc74', '#98d877'],
    field: ['#a5dd7c', '#73c158'],
    tufts: '#62b04b',
    things: [
      ['deciduous-tree', 60, 412, 74],
      ['evergreen-tree', 186, 426, 92],
      ['deciduous-tree', 672, 440, 112],
    ],
  },
  forest: {
    sky: ['#5d5fa8', '#ffc39a'],
    clouds: '#ffe3d0',
    sun: [410, 300, '#ffe7ac'],
    peaks: [
      [150, 300, 150],
      [600, 280, 130],
    ],
    rock: ['#6b5a92', '#594a80'],
    hills: ['#4b7d63', '#5a9468'],
    field: ['#6fae6c', '#3f8057'],
    tufts: '#356f4b',
    things: [
      ['evergreen-tree', 40, 410, 96],
      ['evergreen-tree', 120, 424, 124],
      ['evergreen-tree', 232, 404, 84],
      ['evergreen-tree', 540, 404, 88],
      ['evergreen-tree', 628, 428, 130],
      ['evergreen-tree', 704, 412, 84],
      ['brown-mushroom', 300, 436, 30],
      ['mushroom', 470, 444, 34],
    ],
  },
  desert: {
    sky: ['#6fc3f2', '#ffe9bd'],
    sun: [560, 130, '#fff3c0'],
    peaks: [
      [140, 260, 110],
      [320, 200, 80],
      [612, 260, 130],
    ],
    rock: ['#e0a35c', '#c98644'],
    hills: ['#eec27a', '#f3d08c'],
    field: ['#f7dca0', '#e3b366'],
    tufts: '#c99a4c',
    things: [
      ['cactus', 84, 428, 92],
      ['cactus', 690, 414, 70],
      ['palm-tree', 610, 440, 120],
      ['rock', 260, 430, 40],
    ],
  },
  snow: {
    sky: ['#8fb8e8', '#eaf5ff'],
    clouds: '#ffffff',
    peaks: [
      [120, 260, 150],
      [300, 220, 110],
      [580, 330, 200],
    ],
    rock: ['#8ea4c4', '#768cae'],
    cap: ['#ffffff', '#d8e4f4'],
    hills: ['#d3e3f5', '#e3eefa'],
    field: ['#f3f9ff', '#c3d8ee'],
    tufts: '#a9c3de',
    things: [
      ['evergreen-tree', 70, 420, 104],
      ['evergreen-tree', 160, 408, 76],
      ['snowman-without-snow', 690, 430, 76],
      ['evergreen-tree', 590, 414, 92],
    ],
  },
  volcano: {
    sky: ['#3a2340', '#e8754a'],
    clouds: '#6b3c4e',
    peaks: [
      [130, 260, 130],
      [430, 380, 210],
      [630, 230, 110],
    ],
    rock: ['#5b3942', '#472a34'],
    cap: ['#ff9a3c', '#e8503f'],
    hills: ['#6a3f44', '#7b4a48'],
    field: ['#96604f', '#5d3a3d'],
    tufts: '#4e2f34',
    things: [
      ['fire', 96, 424, 54],
      ['rock', 206, 416, 52],
      ['fire', 668, 432, 66],
      ['rock', 590, 412, 44],
    ],
  },
  night: {
    sky: ['#151a3c', '#4b4f95'],
    stars: true,
    sun: [590, 110, '#f5efc6'],
    peaks: [
      [170, 300, 160],
      [560, 260, 120],
    ],
    rock: ['#3a3f74', '#2f3362'],
    hills: ['#32406e', '#3b4c7c'],
    field: ['#4a5c8c', '#2a3560'],
    tufts: '#27325b',
    things: [
      ['headstone', 92, 420, 58],
      ['evergreen-tree', 180, 412, 84],
      ['headstone', 600, 412, 46],
      ['jack-o-lantern', 680, 432, 56],
    ],
  },
  town: {
    sky: ['#7fd0ff', '#fff0cf'],
    clouds: '#ffffff',
    peaks: [[380, 320, 110]],
    rock: ['#8fbf90', '#7cae82'],
    hills: ['#8fd07a', '#a2dc80'],
    field: ['#f0d9a4', '#d8b675'],
    tufts: '#9fbf5f',
    things: [
      ['house-with-garden', 84, 416, 118],
      ['deciduous-tree', 178, 404, 70],
      ['castle', 376, 398, 140],
      ['house', 560, 408, 100],
      ['deciduous-tree', 688, 424, 100],
    ],
  },
  shore: {
    sky: ['#6fc8ff', '#d6f6ff'],
    clouds: '#ffffff',
    sun: [150, 120, '#fff6cc'],
    peaks: [[590, 200, 70]],
    rock: ['#79b98a', '#66a87a'],
    hills: ['#3fa7e0', '#5cbcec'],
    field: ['#f9e6b4', '#e8c883'],
    tufts: '#d2ad66',
    things: [
      ['palm-tree', 76, 428, 132],
      ['sailboat', 420, 392, 52],
      ['palm-tree', 688, 420, 104],
      ['spiral-shell', 250, 450, 32],
    ],
  },
};

/** Each as a whole, and as layers: `meadow_far`, `meadow_middle`, `meadow_near`. */
export const scenes: Record<string, Picture> = Object.assign(
  {},
  ...Object.entries(looks).map(([name, look]) => ({ [name]: scene(look), ...layersOf(name, look) })),
);
