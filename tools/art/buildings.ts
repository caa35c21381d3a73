/*
 * Draws houses, treasure chests, plants, rocks and a pennant as SVG text, once, while the module
 * loads. Shapes are strings joined in painting order, so whatever comes later in a list covers
 * what came before it. Castle, hall and fort feed tower records through walls and roof, and
 * outlined adds a dark contour around a joined group. For most drawings stands then makes the
 * picture, moving the drawing's own origin to its place in the frame. The results are gathered by
 * name in one record at the end; helpers held in constants must stand above the first drawing that
 * needs them.
 */
import { box } from './forms';
import { emojiAt } from './icon-sets';
import type { Picture } from './picture';
import { fillBox, path, radial, sparkle, stroke } from './shapes';

/** What stands on grounds and maps. Each is drawn around the middle of its lower edge, y down from there. */

export const OUTLINE = '#6b3f26';
const WINDOW = '#ffe08a';

/**
 * In walls and roof the first shade fills the whole shape and the second goes over its right part,
 * so the light seems to come from the left. The pair is unpacked by position, and swapping the two
 * turns the light around.
 */
type Shades = readonly [light: string, dark: string];

const stone: Shades = ['#fff0d8', '#dfc6a4'];
const blue: Shades = ['#5db4ff', '#2f7fd6'];
/**
 * Shared by the fort's roofs, the flags of hall and camp, and the stall's stripes and sign. The
 * disc on the fort repeats the dark value as a literal, so a change here has to be made there as
 * well.
 */
const red: Shades = ['#ff7d6b', '#d8402f'];
const violet: Shades = ['#ece2f6', '#bcaed6'];
/** Takes the colour of whoever owns it. */
const own: Shades = ['#ffffff', '#bdbdc6'];

interface Frame {
  /** To each side of the middle, above the lower edge and below it. */
  half: number;
  above: number;
  below: number;
}

const OUTLINE_WIDTH = 9;

/** The same shapes once more underneath, with a broad line around them. */
export const outlined = (body: string, width = OUTLINE_WIDTH) =>
  `<g stroke="${OUTLINE}" stroke-width="${width}" stroke-linejoin="round">${body}</g>${body}`;

/**
 * Reaches half + 4 to the right and 6 + 0.2 * half below the ground line, and the frame has to
 * leave room for both. For the castle 124 gives 128 and 30.8, within its 134 and 32.
 */
export const shadow = (half: number, color = '#1f4a2a') =>
  `<ellipse cx="4" cy="6" rx="${half}" ry="${half * 0.2}" fill="${color}" fill-opacity=".28"/>`;

/**
 * Point (0, 0) of the body lands at (half, above) in the picture. With the castle's frame that is
 * (134, 272) in a picture of 268 by 304, so y stays negative for whatever rises above the ground.
 */
export function stands({ half, above, below }: Frame, body: string, density = 1.5): Picture {
  return {
    width: 2 * half,
    height: above + below,
    density,
    body: `<g transform="translate(${half} ${above})">${body}</g>`,
  };
}

// Castles

interface Tower {
  x: number;
  /**
   * Half the width of the wall; the roof is made 1.32 times as wide and so juts out on both sides.
   */
  radius: number;
  /**
   * A y value, negative above the ground line, so a higher tower has a smaller number.
   */
  top: number;
  /**
   * The y where the straight sides end. The rounded bottom hangs 0.3 * radius lower in the middle.
   * Towers further back have a foot above the ground line, front ones slightly below it.
   */
  foot: number;
}

/**
 * Keeps one decimal, which makes the path text shorter: -104.56 becomes -104.6.
 */
const round = (value: number) => Math.round(value * 10) / 10;

/**
 * Paints a round wall in four layers: the whole drum, its dark right part, a faint shadow below
 * the roof and a window 64% of the way down. It calls lit, a constant declared further below, so
 * nothing may call walls before that declaration has run.
 */
function walls({ x, radius: r, top, foot }: Tower, [light, dark]: Shades): string {
  // Serves twice: as the vertical radius of the curved edges, and as the distance from the middle
  // at which the dark part begins. There, 0.3 of the radius out, the ellipse still has sqrt(1 -
  // 0.09), about 0.95, of its depth, hence the factor 0.95 that keeps the dark corner on the lower
  // edge.
  const hang = 0.3 * r;
  return [
    path(`M${x - r} ${top}V${foot}a${r} ${hang} 0 0 0 ${2 * r} 0V${top}Z`, light),
    path(
      `M${x + hang} ${top}V${round(foot + 0.95 * hang)}A${r} ${hang} 0 0 0 ${x + r} ${foot}V${top}Z`,
      dark,
    ),
    path(
      `M${x - r} ${top}v${round(0.34 * r)}A${r} ${hang} 0 0 0 ${x + r} ${round(top + 0.34 * r)}V${top}Z`,
      '#3b2a1a',
      'fill-opacity=".16"',
    ),
    lit(x - 0.06 * r, top + (foot - top) * 0.64, 0.23 * r, 0.56 * r),
  ].join('');
}

/** A window with a round top; its lower edge lies at y. */
const lit = (x: number, y: number, half: number, high: number) =>
  path(
    `M${round(x - half)} ${round(y)}v${round(-high)}a${round(half)} ${round(half)} 0 0 1 ${round(2 * half)} 0v${round(high)}Z`,
    WINDOW,
  );

/**
 * Paints a pointed roof and then its dark right part. Its lower edge is an arc that sags like the
 * one of the wall, so the cone looks round; call it after walls for the same tower, as it has to
 * cover the wall's upper edge.
 */
function roof({ x, radius, top }: Tower, [light, dark]: Shades): string {
  const r = 1.32 * radius;
  // The eaves lie 4 units below the top of the wall, so no gap opens between the two.
  const [eaves, high, hang] = [top + 4, 1.7 * r, 0.3 * r];
  // For the castle's middle tower: r is 44.88, the eaves lie at -162, the height is 76.3, and the
  // tip comes to -238.3.
  const tip = round(eaves - high);
  const left = `${round(x - r)} ${eaves}`;
  const right = `${round(x + r)} ${eaves}`;
  // A straight side would be at 0.62 of the height where the control points lie, 0.38 * r from the
  // middle. Putting them at only 0.42 draws the sides inwards, like a tent.
  const bend = round(eaves - 0.42 * high);
  return [
    path(
      `M${left}Q${round(x - 0.38 * r)} ${bend} ${x} ${tip}Q${round(x + 0.38 * r)} ${bend} ${right}A${round(r)} ${round(hang)} 0 0 1 ${left}Z`,
      light,
    ),
    path(
      `M${x} ${tip}Q${round(x + 0.38 * r)} ${bend} ${right}A${round(r)} ${round(hang)} 0 0 1 ${round(x + 0.25 * r)} ${round(eaves + 0.97 * hang)}Q${round(x + 0.2 * r)} ${round(eaves - 0.4 * high)} ${x} ${tip}Z`,
      dark,
    ),
  ].join('');
}

/**
 * The pole stands on foot and the cloth flies to the right, up to 34 units from x. Where the pole
 * rises from a roof, foot lies a little below the tip and the roof is painted afterwards, which
 * hides the pole's end.
 */
function flag(x: number, foot: number, high: number, color: string): string {
  const top = foot - high;
  return (
    path(`M${x - 2} ${foot}V${top}a2 2 0 0 1 4 0V${foot}Z`, '#8a5a36') +
    path(`M${x + 2} ${top}q14 -6 32 3q-8 6 -2 15q-14 -8 -30 0Z`, color)
  );
}

/**
 * Nested arches around x = 0: a frame 7 wider on each side, the dark opening, then the leaf 6
 * narrower. The slit has a fixed height of 60, while the leaf ends at half + high - 8: 60 for the
 * castle, 68 for the hall. A lower door needs a shorter slit, and half must stay above 6.
 */
const doorway = (half: number, high: number, frame: string) =>
  [
    path(`M${-half - 7} 2V${-high - 1}a${half + 7} ${half + 7} 0 0 1 ${2 * half + 14} 0V2Z`, frame),
    path(`M${-half} 2V${-high}a${half} ${half} 0 0 1 ${2 * half} 0V2Z`, OUTLINE),
    path(`M${-half + 6} 2V${2 - high}a${half - 6} ${half - 6} 0 0 1 ${2 * half - 12} 0V2Z`, '#8f5a37'),
    path('M-2.5 2V-60H2.5V2Z', OUTLINE),
  ].join('');

function battlement(half: number, top: number, [light, dark]: Shades): string {
  // Six teeth of 0.6 steps with five gaps of 0.4 make 5.6 steps. For a half of 74 that is 152 /
  // 5.6, about 27.1 for a step and 16.3 for a tooth.
  const step = (2 * half + 4) / 5.6;
  // Each tooth is 18 high and starts 16 above the wall, so it ends 2 units inside it. The wall is
  // painted later and hides that overlap.
  const teeth = Array.from({ length: 6 }, (_, i) =>
    fillBox(box(step * 0.6, 18, [4, 0], -half + i * step, top - 16), light),
  );
  // The height of the wall is -top, so top has to be negative: -96 gives a wall 96 high that ends
  // on the ground line.
  return [
    ...teeth,
    fillBox(box(2 * half, -top, 0, -half, top), [light, dark]),
    fillBox(box(2 * half, 9, 0, -half, top), '#3b2a1a', 'fill-opacity=".12"'),
  ].join('');
}

const castleTowers: Tower[] = [
  { x: 0, radius: 34, top: -166, foot: -70 },
  { x: -88, radius: 26, top: -122, foot: -26 },
  { x: 88, radius: 26, top: -122, foot: -26 },
];
const castleFront: Tower[] = [
  { x: -66, radius: 24, top: -66, foot: 8 },
  { x: 66, radius: 24, top: -66, foot: 8 },
];

/**
 * The width is set by the shadow, which reaches 128 to the right; the roofs of the outer towers
 * end at about 122, or 128 with their contour.
 */
const castleFrame: Frame = { half: 134, above: 272, below: 32 };

/**
 * From back to front: the wall with its teeth covers the foot of the middle tower, and the front
 * towers cover the ends of the wall.
 */
const castleWalls = [
  ...castleTowers.map(tower => walls(tower, stone)),
  battlement(74, -96, stone),
  doorway(26, 42, stone[1]),
  ...castleFront.map(tower => walls(tower, stone)),
].join('');

/**
 * The flag comes first so that the middle roof hides the end of its pole. Painting the roofs after
 * all walls does no harm, because the back roofs hang down to about -108 at most and the front
 * walls begin only at -66.
 */
const castleRoofs = [
  flag(0, -230, 34, own[0]),
  ...[...castleTowers, ...castleFront].map(tower => roof(tower, own)),
].join('');

/** The roofs lie apart, over the rest, so that they can change their colour. */
const castle = stands(castleFrame, shadow(124, '#3a2a5a') + outlined(castleWalls + castleRoofs, 12));
/**
 * Has the same frame as the castle, so laid over it at the same place and size it covers the roofs
 * painted there exactly. It carries no contour of its own; the one in the castle shows around it.
 */
const castleRoof = stands(castleFrame, castleRoofs);

/**
 * The middle foot at -110 ends up behind the hall's wall, which begins at -114 and is painted
 * later.
 */
const hallTowers: Tower[] = [
  { x: 0, radius: 40, top: -200, foot: -110 },
  { x: -122, radius: 30, top: -142, foot: -30 },
  { x: 122, radius: 30, top: -142, foot: -30 },
];
const hallFront: Tower[] = [
  { x: -92, radius: 25, top: -88, foot: 8 },
  { x: 92, radius: 25, top: -88, foot: 8 },
];

/**
 * Joins wall and roof, so a tower painted later covers an earlier one completely. The castle can't
 * use it, as its roofs are needed on their own.
 */
const tower = (place: Tower, wall: Shades, cover: Shades) => walls(place, wall) + roof(place, cover);

/**
 * Painted from the back: flag, rear towers, main roof, wall, gable, windows, door, steps, front
 * towers. The door reaches 2 units below the ground line, and the upper step, which follows it,
 * covers that end.
 */
const hall = stands(
  { half: 186, above: 318, below: 44 },
  shadow(180) +
    outlined(
      [
        flag(0, -280, 34, red[0]),
        ...hallTowers.map(place => tower(place, stone, blue)),
        path(
          'M-90 -112Q-98 -112 -94 -119L-76 -153Q-72 -160 -64 -160H64Q72 -160 76 -153L94 -119Q98 -112 90 -112Z',
          blue[0],
        ),
        path(
          'M28 -112Q20 -112 20 -120V-152Q20 -160 28 -160H64Q72 -160 76 -153L94 -119Q98 -112 90 -112Z',
          blue[1],
        ),
        fillBox(box(196, 116, 0, -98, -114), stone),
        fillBox(box(196, 12, 0, -98, -114), '#3b2a1a', 'fill-opacity=".15"'),
        path('M-46 -104Q-52 -104 -48 -108L-4 -154Q0 -158 4 -154L48 -108Q52 -104 46 -104Z', '#ffe3a8'),
        path(
          'M-53 -100Q-58 -100 -55 -104L-3 -160Q0 -164 3 -160L55 -104Q58 -100 53 -100H51Q46 -100 42 -104L4 -144Q0 -148 -4 -144L-42 -104Q-46 -100 -51 -100Z',
          blue[1],
        ),
        ...[-78, -58, 58, 78].map(x => lit(x, -40, 6.5, 27)),
        doorway(30, 46, '#d3ad72'),
        path('M-50 0H50L58 10H-58Z', '#fff6e0'),
        path('M-58 10H58L66 21H-66Z', '#e9cfa0'),
        ...hallFront.map(place => tower(place, stone, blue)),
      ].join(''),
    ),
);

/**
 * The swords are added after outlined and so get no broad contour. Their corner lies half of 38
 * left of and above (0, -108), which centres them on the disc; move both together.
 */
const fort = stands(
  { half: 118, above: 170, below: 30 },
  shadow(112) +
    outlined(
      [
        battlement(62, -104, violet),
        path('M-42 2V-36a42 42 0 0 1 84 0V2Z', violet[1]),
        path('M-34 2V-34a34 34 0 0 1 68 0V2Z', '#935a34'),
        ...[-70, 70].map(x => tower({ x, radius: 26, top: -108, foot: 4 }, violet, red)),
        '<circle cy="-108" r="32" fill="#ffd65a"/><circle cy="-108" r="26" fill="#d8402f"/>',
      ].join(''),
    ) +
    emojiAt('crossed-swords', -19, -127, 38),
);

// Other houses

const stripes = Array.from({ length: 7 }, (_, i) => {
  // Left edges of stripe i above and below. Steps of 18.9 and 26.9 spread seven stripes from about
  // -66 to 66 at the top and from -94 to 94 at the bottom, so the awning widens downwards. With an
  // odd number both outer stripes are red.
  const [top, foot] = [-66 + i * 18.9, -94 + i * 26.9];
  return path(
    `M${round(top)} -126h18.9L${round(foot + 26.9)} -82v6a13.4 12 0 0 1 -26.9 0v-6Z`,
    i % 2 ? '#fff6e2' : red[0],
  );
});

/**
 * The three goods differ in size but all end at y = -41, as -71 + 30 and -73 + 32 show. The
 * stripes come last because their scallops hang down to -64, over the tops of the goods.
 */
const stall = stands(
  { half: 108, above: 158, below: 28 },
  shadow(102) +
    outlined(
      [
        path(
          'M-76 -142Q-74 -150 -66 -150H66Q74 -150 76 -142L82 -120Q84 -112 76 -112H-76Q-84 -112 -82 -120Z',
          red[1],
        ),
        fillBox(box(156, 116, 4, -78, -112), '#f7dfb2'),
        fillBox(box(124, 40, 4, -62, -76), '#6b4526'),
        emojiAt('gem-stone', -51, -71, 30),
        emojiAt('red-apple', -13, -71, 30),
        emojiAt('wrapped-gift', 22, -73, 32),
        fillBox(box(172, 16, 5, -86, -38), '#e2a96c'),
        fillBox(box(156, 26, 0, -78, -24), '#a5673a'),
        ...[-52, -26, 0, 26, 52].map(x => fillBox(box(3, 26, 0, x, -24), '#7d4a28')),
        ...stripes,
      ].join(''),
    ),
);

/**
 * Rock, its light and dark faces, the cave and its teeth share one contour. The dragon follows
 * outside it, without a broad line, and is painted last so that it lies over the teeth.
 */
const den = stands(
  { half: 116, above: 140, below: 30 },
  shadow(110) +
    outlined(
      [
        path(
          'M-80 4Q-104 4 -100 -20L-96 -38Q-92 -62 -78 -82L-72 -92Q-58 -112 -36 -123L-32 -125Q-10 -136 13 -130L21 -128Q44 -122 60 -104L70 -92Q86 -74 91 -50L97 -20Q102 4 78 4Z',
          '#8d86a3',
        ),
        path(
          'M-79 -4Q-94 -4 -90 -24L-86 -40Q-82 -60 -70 -76L-62 -88Q-50 -104 -33 -114L-25 -118Q-8 -128 11 -122L15 -121Q34 -116 20 -104T-12 -83L-28 -75Q-46 -66 -52 -47L-58 -23Q-64 -4 -79 -4Z',
          '#aea8c2',
        ),
        path(
          'M46 -105Q40 -118 50 -108L74 -82Q84 -72 87 -58L97 -10Q100 4 88 4T74 -10L68 -46Q66 -60 60 -73Z',
          '#746d8c',
        ),
        path('M-56 4V-34Q-52 -78 2 -80Q56 -78 60 -34V4Z', '#2c2140'),
        path('M-44 4V-30Q-40 -66 2 -68Q44 -66 48 -30V4Z', '#4a2a52'),
        path('M-38 -67l8 16l8 -15ZM-16 -71l8 12l8 -15ZM8 -71l8 16l8 -15ZM32 -67l8 12l8 -15Z', '#8d86a3'),
      ].join(''),
    ) +
    emojiAt('dragon-face', -24, -62, 62),
);

/**
 * Each tent is a dark shape, a light left face along the same edge, and an opening on top. The
 * small tent comes first, since the large one overlaps its right side.
 */
const camp = stands(
  { half: 106, above: 156, below: 28 },
  shadow(98) +
    outlined(
      [
        path('M-84 2Q-92 2 -88 -5L-50 -67Q-46 -74 -42 -67L-2 -5Q2 2 -6 2Z', '#e8862a'),
        path('M-84 2Q-92 2 -88 -5L-50 -67Q-46 -74 -45 -66L-41 -6Q-40 2 -48 2Z', '#ffb65c'),
        path('M-62 2L-46 -44L-32 2Z', '#6b3a1c'),
        path('M-36 4Q-46 4 -41 -5L15 -107Q20 -116 25 -107L87 -5Q92 4 82 4Z', '#d98436'),
        path('M-36 4Q-46 4 -41 -5L15 -107Q20 -116 21 -106L29 -6Q30 4 20 4Z', '#ffcf7d'),
        path('M-8 4L16 -70Q20 -76 22 -66L34 4Z', '#7d4423'),
        flag(20, -110, 34, red[0]),
      ].join(''),
    ),
);

/**
 * Only the base and the ring get the contour. The glow, the swirl and the sparkles follow outside
 * it, so that their soft or thin shapes aren't edged in brown.
 */
const portal = stands(
  { half: 100, above: 172, below: 28 },
  shadow(94) +
    outlined(
      [
        fillBox(box(168, 32, 10, -84, -22), '#8a84b8'),
        fillBox(box(140, 18, [8, 0], -70, -38), '#a9a3d4'),
        '<ellipse cy="-88" rx="68" ry="76" fill="#7f79b4"/><ellipse cx="-3" cy="-91" rx="62" ry="70" fill="#b5b0de"/>',
      ].join(''),
    ) +
    radial(0, -86, 48, 56, [
      { at: 0, color: '#fff6ff' },
      { at: 0.3, color: '#e6a8ff' },
      { at: 0.7, color: '#8d4fe0' },
      { at: 1, color: '#4b2fa0' },
    ]) +
    stroke('M0 -86q14 -10 20 6q2 22 -22 22q-30 -4 -26 -34q8 -30 42 -24', '#ffffffaa', 5) +
    sparkle(-26, -52, 8) +
    sparkle(26, -122, 9),
);

// Treasure

const coins = [
  [-62, -104],
  [-34, -118],
  [-6, -130],
  [26, -126],
  [56, -108],
  [-18, -102],
  [12, -106],
  [38, -98],
  [-46, -92],
  [72, -94],
] as const;

/**
 * Three ellipses, from the bottom up: a dark rim, the face 3 units higher, and a smaller inner
 * disc. Number(dy) changes no value; it is there for the compiler, which sees each entry of these
 * mixed rows as a string or a number.
 */
const coin = ([x, y]: readonly [number, number]) =>
  [
    [0, 15, 11, '#e8951f'],
    [-3, 15, 11, '#ffe27a'],
    [-3, 9, 6, '#ffcb45'],
  ]
    .map(
      ([dy, rx, ry, fill]) =>
        `<ellipse cx="${x}" cy="${y + Number(dy)}" rx="${rx}" ry="${ry}" fill="${fill}"/>`,
    )
    .join('');

const GOLD: Shades = ['#ffdf7a', '#eea02a'];

/** The lower half, with its lock. */
const coffer = [
  path('M-108 -92H108L98 -6Q97 2 88 2H-88Q-97 2 -98 -6Z', '#b5652f'),
  path('M-104 -60H104L102 -46H-102ZM-101 -28H101L99 -14H-99Z', '#8f4a20'),
  path('M-112 -98H112Q116 -98 115 -92L113 -78H-113L-115 -92Q-116 -98 -112 -98Z', GOLD[0]),
  path('M-114 -86H114L113 -78H-113Z', GOLD[1]),
  path('M-109 -78H-76L-72 2H-88Q-97 2 -98 -6Z', GOLD[0]),
  path('M109 -78H76L72 2H88Q97 2 98 -6Z', GOLD[1]),
  path('M-26 -92H26V-52Q26 -34 0 -30Q-26 -34 -26 -52Z', GOLD[1]),
  path('M-26 -92H26V-58Q26 -42 0 -38Q-26 -42 -26 -58Z', '#fff0b0'),
  '<circle cy="-70" r="8" fill="#5b2c14"/>',
  path('M-4 -68H4L6 -50H-6Z', '#5b2c14'),
].join('');

/**
 * Shared by both chests, so that the lower half stays in place when one picture is swapped for the
 * other. The height is for the open lid, which rises to -190; the closed one ends at -166.
 */
const chestFrame: Frame = { half: 134, above: 200, below: 34 };

/**
 * The lower half is painted last: its rim starts at -98 and hides the foot of the heap, which goes
 * down to -84, and parts of the lower coins. Thus the treasure seems to lie inside.
 */
const chestOpen = stands(
  chestFrame,
  shadow(130, '#7a4a16') +
    outlined(
      [
        path('M-104 -96L-92 -168Q-88 -190 -66 -190H66Q88 -190 92 -168L104 -96Z', '#8a4a22'),
        path('M-92 -100L-82 -160Q-79 -176 -62 -176H62Q79 -176 82 -160L92 -100Z', '#5b2c14'),
        path('M-104 -96L-92 -168Q-88 -190 -66 -190H-52L-66 -96Z', GOLD[0]),
        path('M104 -96L92 -168Q88 -190 66 -190H52L66 -96Z', GOLD[1]),
        path('M-88 -84Q-84 -124 -50 -122Q-30 -148 0 -140Q34 -150 50 -122Q86 -124 88 -84Z', '#ffc93d'),
        ...coins.map(coin),
        emojiAt('gem-stone', -60, -156, 44),
        coffer,
      ].join(''),
    ),
);

/**
 * The lid ends at -92, below the rim's upper edge at -98, so the lower half has to follow it to
 * cover the seam.
 */
const chest = stands(
  chestFrame,
  shadow(130, '#7a4a16') +
    outlined(
      [
        path('M-108 -92Q-110 -160 -70 -166H70Q110 -160 108 -92Z', '#b5652f'),
        path('M-106 -120H106L104 -134H-104Z', '#8f4a20'),
        path('M-108 -92Q-110 -160 -70 -166H-50Q-80 -150 -76 -92Z', GOLD[0]),
        path('M108 -92Q110 -160 70 -166H50Q80 -150 76 -92Z', GOLD[1]),
        coffer,
      ].join(''),
    ),
);

// Plants and rocks

const crown: [x: number, y: number, radius: number][] = [
  [0, -70, 25],
  [-22, -52, 22],
  [22, -52, 22],
  [0, -42, 24],
];

function leafy(dark: string, middle: string, light: string): Picture {
  // Paints the crown's circles in one colour, moved by x and y, with radii multiplied by share.
  // The middle layer sits 5 higher and leaves a dark lower edge; the light one turns the top
  // circle (0, -70, 25) into (-4, -80, 17.5), a bright spot at the upper left.
  const cloud = (color: string, x: number, y: number, share: number) =>
    `<g fill="${color}">${crown.map(([cx, cy, r]) => `<circle cx="${cx + x}" cy="${cy + y}" r="${r * share}"/>`).join('')}</g>`;
  return stands(
    { half: 50, above: 104, below: 14 },
    [
      shadow(38),
      path('M-6 2V-40H6V2Q0 5 -6 2Z', '#8a5636'),
      path('M1 3.5V-40H6V2Q4 3.5 1 3.5Z', OUTLINE),
      cloud(dark, 0, 0, 1),
      cloud(middle, 0, -5, 1),
      cloud(light, -4, -10, 0.7),
    ].join(''),
  );
}

/**
 * Tiers of half width, top and foot, from the lowest up. Each is painted over the one before and
 * overlaps it: the second ends at -36, while the first begins at -62. Every tier gives a full
 * shape and a dark right side.
 */
const pine = stands(
  { half: 38, above: 104, below: 12 },
  [
    shadow(30),
    path('M-5 2V-18H5V2Q0 4 -5 2Z', '#7d4c30'),
    ...(
      [
        [30, -62, -12],
        [25, -82, -36],
        [19, -100, -60],
      ] as const
    ).flatMap(([half, top, foot]) => [
      path(
        `M-4 ${top + 7}Q0 ${top} 4 ${top + 7}L${half - 4} ${foot - 7}Q${half} ${foot} ${half - 8} ${foot}H${8 - half}Q${-half} ${foot} ${4 - half} ${foot - 7}Z`,
        '#5cb957',
      ),
      path(
        `M0 ${top + 3}L${half - 3} ${foot - 6}Q${half} ${foot} ${half - 6} ${foot}H${half / 3}Z`,
        '#3f9a4a',
      ),
    ]),
  ].join(''),
);

/**
 * The dark shade fills the whole rock, and two smaller light faces leave it visible as edges and
 * clefts. The light shapes must stay inside the dark outline.
 */
const crag = ([light, dark]: Shades) =>
  stands(
    { half: 66, above: 130, below: 18 },
    [
      '<ellipse cy="2" rx="60" ry="14" fill="#2b1f5c" fill-opacity=".4"/>',
      path(
        'M-46 4Q-56 4 -55 -6L-51 -40Q-50 -50 -44 -58L-36 -66Q-30 -74 -25 -65L-15 -49Q-10 -40 -8 -50L2 -100Q4 -110 12 -115L22 -121Q30 -126 32 -116L42 -70Q44 -60 50 -52T58 -30L60 -6Q60 4 50 4Z',
        dark,
      ),
      path(
        'M-43 -2Q-50 -2 -49 -9L-45 -41Q-44 -48 -40 -54L-34 -62Q-30 -68 -28 -61L-22 -37Q-20 -30 -22 -23L-24 -9Q-26 -2 -33 -2Z',
        light,
      ),
      path(
        'M10 -24Q6 -30 7 -37L11 -99Q12 -106 18 -110L22 -114Q28 -118 28 -111L30 -67Q30 -60 29 -53L21 -17Q20 -10 16 -16Z',
        light,
      ),
    ].join(''),
  );

/**
 * Four pieces that overlap, with the shades alternating so that neighbours stand apart: a dark
 * shard, the light middle one with its dark right half, and a light shard in front.
 */
const crystal = ([light, dark]: Shades) =>
  stands(
    { half: 44, above: 92, below: 14 },
    [
      '<ellipse cy="1" rx="40" ry="9" fill="#2b1f5c" fill-opacity=".4"/>',
      path('M-34 2L-38 -30L-26 -46L-12 -26L-10 2Z', dark),
      path('M-14 2L-18 -62L0 -88L16 -60L14 2Z', light),
      path('M2 2V-84L16 -60L14 2Z', dark),
      path('M12 2L16 -34L30 -44L38 -24L34 2Z', light),
    ].join(''),
  );

/** A way into a hill that is full of crystals. */
const ore = stands(
  { half: 92, above: 156, below: 28 },
  [
    shadow(84, '#3a2a5a'),
    outlined(
      [
        path(
          'M-78 4Q-88 -34 -60 -58Q-52 -98 -16 -100Q10 -124 40 -100Q66 -92 66 -62Q90 -36 78 4Q0 16 -78 4Z',
          ['#c9a27c', '#8f6a4c'],
        ),
        path('M-60 -58Q-52 -98 -16 -100Q10 -124 40 -100Q4 -96 -6 -70Q-34 -76 -60 -58Z', '#e6c7a0'),
        path('M-34 6V-34Q-34 -64 0 -64Q34 -64 34 -34V6Q0 10 -34 6Z', '#b97c46'),
        path('M-24 7V-32Q-24 -54 0 -54Q24 -54 24 -32V7Q0 10 -24 7Z', '#2c1c3c'),
        path('M-74 8L-82 -20L-70 -36L-56 -18L-54 8Z', '#9df3ff'),
        path('M46 10L42 -32L60 -54L76 -30L74 10Z', '#d7a8ff'),
        path('M60 10V-54L76 -30L74 10Z', '#a06ae0'),
        path('M-68 8V-34L-56 -18L-54 8Z', '#3fb4e8'),
      ].join(''),
      10,
    ),
    sparkle(58, -44, 10),
    sparkle(-8, -26, 8),
  ].join(''),
);

/** Hangs at a golden rod and takes a colour; its sign has its middle 36 units below the rod. */
const pennant: Picture = {
  width: 88,
  height: 100,
  density: 1.6,
  body: `<g transform="translate(44 10)">${path(
    'M-29 4H29V62Q29 66 25 68L0 84L-25 68Q-29 66 -29 62Z',
    OUTLINE,
    `stroke="${OUTLINE}" stroke-width="9" stroke-linejoin="round"`,
  )}${path('M-29 4H29V62Q29 66 25 68L0 84L-25 68Q-29 66 -29 62Z', own[1])}${path('M-29 4H29V56L0 74L-29 56Z', own[0])}</g>`,
};

/**
 * As wide and dense as the pennant, whose origin at y = 10 is the middle of this rod. Both bars
 * are centred there: 1 + 18 / 2 and 5 + 10 / 2. Being separate, the rod stays golden when the
 * cloth is coloured.
 */
const pennantRod: Picture = {
  width: 88,
  height: 20,
  density: 1.6,
  body: fillBox(box(84, 18, 9, 2, 1), OUTLINE) + fillBox(box(76, 10, 5, 6, 5), '#ffd65a'),
};

/**
 * The type allows any string as a key, so the compiler doesn't know which names exist. Entries in
 * short form take their key from the constant, and renaming that constant changes the key too.
 */
export const buildings: Record<string, Picture> = {
  hall,
  stall,
  den,
  camp,
  fort,
  portal,
  castle,
  castle_roof: castleRoof,
  chest,
  chest_open: chestOpen,
  tree_green: leafy('#3f9a4a', '#5cb957', '#7fd46c'),
  tree_pink: leafy('#d9689a', '#f08fb8', '#ffb9d3'),
  tree_gold: leafy('#d98a24', '#f5b13c', '#ffd56e'),
  pine,
  crag: crag(['#8a78d2', '#6a58b4']),
  crag_moss: crag(['#8f9a86', '#6d7a68']),
  crag_ice: crag(['#cfe6ff', '#86b4e6']),
  crag_fire: crag(['#a8604e', '#7c3f36']),
  crystal_blue: crystal(['#9df3ff', '#3fb4e8']),
  crystal_pink: crystal(['#ffb3ec', '#e060b8']),
  ore,
  pennant,
  pennant_rod: pennantRod,
};
