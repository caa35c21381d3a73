/*
 * Draws scenery and stage pieces as strings of SVG, wraps them in Pictures with their sizes and
 * gathers them by name in the record at the end. Small helpers return the markup of one motif, and
 * the larger pictures join such strings; as SVG paints in order, the place of a piece in its list
 * decides what covers what. The two grounds share a backdrop and the height of their long road, so
 * that they fit side by side. The craters share one drawing and differ in colour alone. The
 * pictures are worked out while the module loads, so a constant has to stand above the pictures
 * that use it.
 */
import { box } from './forms';
import type { Picture } from './picture';
import { beams, fillBox, path, radial, rect, type Stop, shaded, stroke } from './shapes';

/** Floors that heroes walk on, seen from above: `<ground src="scene/grounds" sides="scene/grounds_side">`. */

const WIDTH = 750;
/**
 * Height without the extra strips. The country adds MORE above and below, which makes 1334 + 2 *
 * 150 = 1634, while the show and the sea take this height as it is.
 */
const HEIGHT = 1334;
/** Seen at both ends on higher screens. */
const MORE = 150;
/**
 * Shared by the grounds with the stage, the two halves, the posts and the marquee. The side
 * grounds set 1 for themselves, so a change here does not reach them.
 */
const density = 1.2;

/**
 * A cloud is 100 wide at size 1, with x at its left end, so size 1.1 at x 136 reaches to 246. The
 * opacity belongs to the group and not to its shapes; otherwise the bar and the circles would show
 * through each other where they overlap.
 */
export const cloud = (x: number, y: number, size: number) =>
  `<g fill="#fff" opacity=".85" transform="translate(${x} ${y}) scale(${size})"><rect y="20" width="100" height="24" rx="12"/><circle cx="36" cy="22" r="19"/><circle cx="63" cy="20" r="15"/></g>`;

// An open place in the country

export const tuft = (x: number, y: number, size: number) =>
  `<path d="M-10 0q2 -9 -4 -15q8 3 9 11q0 -10 5 -17q4 7 3 16q3 -8 10 -10q-5 6 -5 15Z" fill="#63b552" transform="translate(${x} ${y}) scale(${size})"/>`;

/**
 * Five petals stand around the point given, about 17 units across in all, and the yellow middle
 * comes last to cover where they meet. Unlike tufts and clouds it takes no size.
 */
export const blossom = (x: number, y: number) =>
  `<g transform="translate(${x} ${y})" fill="#fff"><circle cy="-5" r="3.8"/><circle cx="4.8" cy="-1.5" r="3.8"/><circle cx="2.9" cy="4" r="3.8"/><circle cx="-2.9" cy="4" r="3.8"/><circle cx="-4.8" cy="-1.5" r="3.8"/><circle r="3" fill="#ffc94d"/></g>`;

/**
 * Also the colour of the roads on the small map, so that both change together.
 */
const SAND = '#f5e1b0';
/**
 * The small map repeats this colour as a literal around its plaza, so a new value has to be
 * entered there too.
 */
const SAND_EDGE = '#cfae6c';

/** First all edges, then all ways, so that they run into each other. */
export function roads(ways: readonly [d: string, width: number][]): string {
  // An edge is 10 wider than its way and so shows 5 on either side: a road of 64 lies on a strip
  // of 74. Where two ways cross, the sand of both lies over both edges, which leaves the crossing
  // open.
  return [
    ...ways.map(([d, width]) => stroke(d, SAND_EDGE, width + 10)),
    ...ways.map(([d, width]) => stroke(d, SAND, width)),
  ].join('');
}

/** Where the road along all pieces leaves one and enters the next. */
const LONG_ROAD = 862;

/** Sky, hills and fields, which go on at both sides. */
export const country = (clouds: string, onTop: string): Picture => ({
  width: WIDTH,
  height: HEIGHT + 2 * MORE,
  body: `<g transform="translate(0 ${MORE})">${sceneryOf(clouds)}${onTop}</g>`,
});

/**
 * Painted from back to front, in coordinates that run from -MORE to HEIGHT + MORE before the
 * country shifts them down. The sky reaches to 360 although the fields begin at 278, so no gap can
 * open behind the hills. Each curve has the same height at x 0 as at x 750; keep this when
 * reshaping one, or neighbouring pieces will show a step. The country may use this constant from
 * above because it is first called further down, once the constant is set.
 */
const sceneryOf = (clouds: string) =>
  [
    fillBox(box(WIDTH, 360 + MORE, 0, 0, -MORE), ['#4fb2ee', '#e4f7ff']),
    clouds,
    path('M0 250Q94 206 188 236T375 236T562 240T750 250V340H0Z', '#a9dca0'),
    path('M0 278Q130 244 280 266T540 262T750 278V350H0Z', '#8fd07a'),
    fillBox(box(WIDTH, HEIGHT + MORE - 278, 0, 0, 278), ['#a8df80', '#68b752']),
    path('M0 440Q180 396 375 440T750 440V520Q560 556 375 520T0 520Z', '#b6e78c', 'fill-opacity=".55"'),
    path(
      'M0 1010Q190 1046 375 1010T750 1010V1110Q560 1146 375 1110T0 1110Z',
      '#93d873',
      'fill-opacity=".45"',
    ),
  ].join('');

/** Slabs in rings. */
export function plaza(x: number, y: number, rx: number): string {
  // Half as high as it is wide, so that the circle looks laid on the ground. With rx 272 the plaza
  // reaches 136 up and down from its middle.
  const ry = rx / 2;
  // 24 joints, 15 degrees apart, make one full turn. They become a single path, so one stroke
  // draws them together.
  const joints = Array.from({ length: 24 }, (_, i) => {
    const [dx, dy] = [Math.cos((i * Math.PI) / 12), Math.sin((i * Math.PI) / 12)];
    // A point on the current ray, at a share of the way from the middle to the rim. Both radii are
    // scaled by the same share, which keeps the point on an ellipse of the same shape as the rim.
    const at = (share: number) => `${(x + dx * rx * share).toFixed(0)} ${(y + dy * ry * share).toFixed(0)}`;
    // The shares are those of the two slab rings below, so the joints end exactly on the rings;
    // change them together. For the plaza at 375, 862 with rx 272 the first joint runs from 575
    // 862 to 627 862.
    return `M${at(0.735)}L${at(0.926)}`;
  });
  const slab = (share: number) =>
    `<ellipse cx="${x}" cy="${y}" rx="${rx * share}" ry="${ry * share}" fill="none" stroke="#e3c68c" stroke-width="4"/>`;
  // The shadow on the grass comes first, then the rim, 10 lower than the surface, of which a
  // crescent stays visible as the thickness of the stone. Rings and joints have to follow the
  // surface, or it would hide them.
  return [
    `<ellipse cx="${x}" cy="${y + 16}" rx="${rx + 10}" ry="${ry + 6}" fill="#4f9a48" fill-opacity=".5"/>`,
    `<ellipse cx="${x}" cy="${y + 10}" rx="${rx}" ry="${ry}" fill="#b98f5a"/>`,
    `<ellipse cx="${x}" cy="${y}" rx="${rx}" ry="${ry}" fill="#f7e6c0"/>`,
    slab(0.926),
    slab(0.735),
    stroke(joints.join(''), '#e3c68c', 4),
  ].join('');
}

/**
 * The last two digits of a colour are its opacity. The end repeats the yellow of the middle stop
 * with opacity 00, so the glow fades out without changing its tint and without a visible border.
 */
const warm: Stop[] = [
  { at: 0, color: '#fff7c4' },
  { at: 0.45, color: '#ffe58acc' },
  { at: 1, color: '#ffe58a00' },
];

/** In the middle a stage for what is to be seen; roads lead to seven houses. */
const grounds: Picture = {
  ...country(
    cloud(136, 126, 1.1) + cloud(500, 112, 1.1),
    [
      roads([
        [`M0 ${LONG_ROAD}H750`, 64],
        ['M122 492Q150 560 250 600T372 700', 44],
        ['M630 492Q604 560 500 600T378 700', 44],
        ['M110 690Q160 736 240 766', 50],
        ['M642 694Q590 736 510 766', 50],
        ['M96 1130Q150 1060 250 960', 58],
        ['M656 1130Q600 1060 500 960', 58],
        ['M375 400V760', 84],
      ]),
      plaza(375, LONG_ROAD, 272),
      radial(375, LONG_ROAD, 250, 124, warm),
      path('M229 854v14a146 70 0 0 0 292 0v-14Z', ['#d9a85c', '#b37f3c']),
      '<ellipse cx="375" cy="854" rx="146" ry="70" fill="#ffe9b4"/><ellipse cx="375" cy="854" rx="132" ry="62" fill="none" stroke="#f0b84a" stroke-width="5"/>',
      tuft(210, 400, 0.9),
      tuft(560, 396, 0.9) + blossom(586, 390),
      tuft(250, 560, 0.9),
      tuft(520, 540, 0.9) + blossom(546, 534),
      tuft(60, 780, 1) + tuft(692, 780, 1) + blossom(718, 774),
      tuft(190, 1020, 1.1) + tuft(560, 1026, 1.1) + blossom(586, 1020),
      tuft(300, 1060, 1.1),
    ].join(''),
  ),
  density,
};

/** On a road between two houses above and two below. */
const groundsSide: Picture = {
  ...country(
    cloud(60, 150, 0.9) + cloud(420, 96, 1.2),
    [
      roads([
        [`M0 ${LONG_ROAD}H750`, 64],
        ['M180 560Q200 700 300 800', 50],
        ['M570 560Q550 700 450 800', 50],
        ['M160 1130Q220 1030 310 930', 58],
        ['M590 1130Q530 1030 440 930', 58],
      ]),
      plaza(375, LONG_ROAD, 170),
      tuft(80, 420, 0.9) + tuft(380, 470, 0.9) + blossom(406, 464),
      tuft(676, 460, 0.9) + tuft(60, 690, 1) + tuft(700, 720, 1),
      tuft(370, 1060, 1.1) + blossom(340, 1054) + tuft(60, 1020, 1.1) + tuft(690, 1010, 1.1),
    ].join(''),
  ),
  density: 1,
};

// Where great monsters wait

interface CraterColors {
  /** From far away to the edge. */
  ground: readonly [string, string, string];
  /**
   * Drawn at half opacity with the radii of the floor but 20 lower, so that it shows as a shaded
   * crescent beneath it.
   */
  edge: string;
  /**
   * The outer floor first, then the smaller inner one that is laid over it.
   */
  floor: readonly [string, string];
  /** From their edges to the glow in them. */
  cracks: readonly [string, string, string];
}

/** Cracks run outward from the middle, thinner and thinner, always the same. */
function cracks(x: number, y: number, rx: number, ry: number, colors: CraterColors['cracks']): string {
  // Stands in for a random number: the same i gives the same value, from -0.5 up to but not
  // including 0.5. With Math.random the cracks would take another course at each build. For i = 0
  // the sine is 0 and the result exactly -0.5.
  const luck = (i: number) => {
    const value = Math.sin(i * 12.9898) * 43758.5453;
    return value - Math.floor(value) - 0.5;
  };
  const count = 14;
  const arms = Array.from({ length: count }, (_, i) => {
    const steps = 7;
    // Between 0.71 and 1.01 of the radii. With the 500 and 360 that the crater passes, even the
    // longest arm ends within its floor of 560 and 410. The offset of 50 keeps the length of an
    // arm from following its angle, which uses luck(i).
    const reach = 0.86 + 0.3 * luck(i + 50);
    const points = Array.from({ length: steps + 1 }, (_, j) => {
      // Goes in even steps from 0.26 to the reach. The middle stays free, and as the share grows
      // with each step, no two points of an arm coincide.
      const share = 0.26 + (j / steps) * (reach - 0.26);
      // An arm has a sector of about 25.7 degrees and strays from its place by a quarter of it at
      // most, so the starts of neighbours stay at least half a sector apart. From the second point
      // on, up to 0.17 radians either way make the arm jagged. Arm 0 starts at -0.25 / 14 of a
      // turn, about -6.4 degrees.
      const turn = ((i + 0.5 * luck(i)) / count) * 2 * Math.PI + (j > 0 ? 0.34 * luck(i * 9 + j) : 0);
      return [x + Math.cos(turn) * rx * share, y + Math.sin(turn) * ry * share] as const;
    });
    // One bank of a crack: the points of the arm, pushed sideways by half its width there. The
    // sign chooses the bank.
    const side = (sign: number, width: number) =>
      points.map(([px, py], j) => {
        // The direction at a point is taken from its neighbours on both sides. At the ends the
        // index is held within the array, so the first and the last point use themselves and their
        // one neighbour.
        const [ax, ay] = points[Math.max(0, j - 1)]!;
        const [bx, by] = points[Math.min(steps, j + 1)]!;
        // Cannot be 0, as the two points differ in their share; the division below relies on this.
        const length = Math.hypot(bx - ax, by - ay);
        // Falls evenly from half the width at the start to 0 at the tip. A width of 30 gives 15 at
        // j = 0 and nothing at j = 7, where both banks meet in one point.
        const half = (sign * width * (1 - j / steps)) / 2;
        return `${(px - ((by - ay) / length) * half).toFixed(1)} ${(py + ((bx - ax) / length) * half).toFixed(1)}`;
      });
    // Goes out along one bank and back along the other, which is why the second is reversed;
    // without that the outline would cross itself. The points are already fixed, so every width
    // asked for follows the same course.
    return (width: number) => `M${[...side(1, width), ...side(-1, width).toReversed()].join('L')}Z`;
  });
  const layer = (width: number, color: string) => path(arms.map(arm => arm(width)).join(''), color);
  // Dark edge, glow and bright core lie inside one another. A layer holds all arms in one path, so
  // the dark edge of one arm cannot cover the glow of another.
  return layer(30, colors[0]) + layer(20, colors[1]) + layer(9, colors[2]);
}

/** Two screens wide. */
const crater = ({ ground, edge, floor, cracks: colors }: CraterColors): Picture => ({
  width: 1500,
  height: 1700,
  density: 0.9,
  body: [
    rect(0, 0, 1500, 1700, ground[0]),
    `<ellipse cx="750" cy="880" rx="740" ry="640" fill="${ground[1]}"/>`,
    `<ellipse cx="750" cy="876" rx="660" ry="520" fill="${ground[2]}"/>`,
    `<ellipse cx="750" cy="870" rx="560" ry="410" fill="${edge}" fill-opacity=".5"/>`,
    `<ellipse cx="750" cy="850" rx="560" ry="410" fill="${floor[0]}"/>`,
    `<ellipse cx="750" cy="850" rx="448" ry="318" fill="${floor[1]}"/>`,
    cracks(750, 850, 500, 360, colors),
    radial(750, 850, 330, 220, [
      { at: 0, color: `${colors[1]}cc` },
      { at: 0.5, color: `${colors[1]}66` },
      { at: 1, color: `${colors[1]}00` },
    ]),
  ].join(''),
});

// A show

const BULB = ['#fff3b0', '#ffd65a'] as const;

/**
 * The paler disc is the rim and the inner one, 0.6 of its radius, the light. Only the middle is
 * rounded, which keeps long fractions from sines and cosines out of the markup.
 */
const bulb = (x: number, y: number, r = 9) =>
  `<circle cx="${x.toFixed(1)}" cy="${y.toFixed(1)}" r="${r}" fill="${BULB[0]}"/><circle cx="${x.toFixed(1)}" cy="${y.toFixed(1)}" r="${r * 0.6}" fill="${BULB[1]}"/>`;

/**
 * Drawn for the left side, with its straight edge at x 0. The show uses it again mirrored, where x
 * becomes 750 - x, so a change here appears on both sides.
 */
const curtain = [
  path('M0 0H92Q96 190 58 290T0 470Z', ['#e84f43', '#b52f3a']),
  path('M0 0H52Q60 200 30 300T0 420Z', ['#f4705c', '#cf4038']),
  path('M0 262L56 250L62 272L0 286Z', '#6b3f26'),
  path('M0 266L54 254L58 270L0 282Z', '#ffd65a'),
].join('');

/** Behind a stage; it goes on to the lower edge of the screen. */
const show: Picture = {
  width: WIDTH,
  height: HEIGHT,
  density: 1,
  slice: [0, HEIGHT - 16, 0, 8],
  body: [
    shaded(
      [
        { at: 0, color: '#2340a8' },
        { at: 0.45, color: '#3f7fe0' },
        { at: 0.75, color: '#7cc4f8' },
        { at: 1, color: '#4a86d8' },
      ],
      fill => rect(0, 0, WIDTH, HEIGHT, fill),
    ),
    beams(375, 300, 1000, 20, [
      { at: 0.1, color: '#bfe4ff66' },
      { at: 0.7, color: '#bfe4ff1a' },
      { at: 1, color: '#bfe4ff00' },
    ]),
    curtain,
    `<g transform="translate(750 0) scale(-1 1)">${curtain}</g>`,
    path('M0 0H750V22Q687 62 625 28Q562 66 500 28Q437 66 375 28Q312 66 250 28Q187 66 125 28Q62 62 0 22Z', [
      '#ff8373',
      '#d5453c',
    ]),
    stroke(
      'M0 20Q62 60 125 26Q187 64 250 26Q312 64 375 26Q437 64 500 26Q562 64 625 26Q687 60 750 20',
      '#ffd65a',
      6,
    ),
    ...[125, 250, 375, 500, 625].map(x => bulb(x, 27)),
  ].join(''),
};

/** A round stage in two halves, right and wrong. */
const halves: Picture = (() => {
  // The middle 368 is half of the width 736, and rx 362 leaves 6 at each side, just enough for the
  // outline, which sticks out by 5. Deep is how far the wall drops below the surface.
  const [x, y, rx, ry, deep] = [368, 244, 362, 236, 44];
  // A half of the surface, cut off straight at a gap from the middle. The gap has to stay smaller
  // than the scaled radius, or the root below gets a negative number and the path NaN.
  const half = (side: 1 | -1, share: number, gap: number, fill: readonly [string, string]) => {
    const [w, h] = [rx * share, ry * share];
    const edge = x + side * gap;
    // How far above and below the middle the cut meets the ellipse. For share 0.9 and gap 18 this
    // is 212.4 * sqrt(1 - (18 / 325.8)²), or 212.1, so the right half runs from about 31.9 to
    // 456.1 at x 386. The result is a string, hence Number before it is added.
    const dy = (h * Math.sqrt(1 - (gap / w) ** 2)).toFixed(1);
    return path(
      `M${edge} ${y - Number(dy)}A${w} ${h} 0 0 ${side > 0 ? 1 : 0} ${edge} ${y + Number(dy)}Z`,
      fill,
    );
  };
  // The front of the stage under one half: along the rim from the lowest point to the side, down
  // by deep, and back on the same arc. The sweep flags swap with the side, as the right wall
  // mirrors the left. On the right it goes from 368 480 to 730 244, then 730 288 and 368 524.
  const wall = (side: 1 | -1, fill: readonly [string, string]) =>
    path(
      `M${x} ${y + ry}A${rx} ${ry} 0 0 ${side > 0 ? 0 : 1} ${x + side * rx} ${y}v${deep}A${rx} ${ry} 0 0 ${side > 0 ? 1 : 0} ${x} ${y + ry + deep}Z`,
      fill,
    );
  // Squeezed to 0.62 of its height, line width included, so that the mark seems to lie on the
  // floor.
  const sign = (cx: number, d: string) =>
    `<g opacity=".75" transform="translate(${cx} ${y + 10}) scale(1 .62)">${stroke(d, '#fff', 40)}</g>`;
  // 15 lamps from 12 to about 168 degrees. As y grows downward, these angles follow the front rim,
  // with the eighth lamp almost exactly at its lowest point. The shift of 22 is half of deep and
  // puts them at mid-height on the wall.
  const lights = Array.from({ length: 15 }, (_, i) => {
    const turn = ((12 + i * 11.14) * Math.PI) / 180;
    return bulb(x + Math.cos(turn) * (rx + 2), y + 22 + Math.sin(turn) * (ry + 2));
  });
  // The outlined ellipses come early, so that walls and halves cover their insides and leave just
  // the outline. The bar has to come after the halves: it is 10 wide and hides the strip of 8
  // between them, from the top rim at 8 down to the foot of the wall at 524.
  return {
    width: 736,
    height: 560,
    density,
    body: [
      `<ellipse cx="${x}" cy="${y + 70}" rx="${rx}" ry="${ry}" fill="#1d3a86" fill-opacity=".45"/>`,
      `<g stroke="#6b3f26" stroke-width="10"><ellipse cx="${x}" cy="${y}" rx="${rx}" ry="${ry}"/><ellipse cx="${x}" cy="${y + deep}" rx="${rx}" ry="${ry}"/></g>`,
      wall(-1, ['#3c9a45', '#2f7f3a']),
      wall(1, ['#cf4032', '#a82f28']),
      half(-1, 1, 4, ['#a5ec8e', '#6fd062']),
      half(1, 1, 4, ['#ffa594', '#f4705c']),
      half(-1, 0.9, 18, ['#bff5a8', '#8be07a']),
      half(1, 0.9, 18, ['#ffc0b2', '#ff8f7c']),
      sign(x - 178, 'M-84 6L-24 70L88 -66'),
      sign(x + 178, 'M-66 -66L66 66M66 -66L-66 66'),
      rect(x - 5, y - ry, 10, 2 * ry + deep, '#6b3f26'),
      ...lights,
    ].join(''),
  };
})();

/** A sign on a post, for one half of the stage. */
const post = (fill: readonly [string, string], light: string, d: string): Picture => ({
  width: 240,
  height: 300,
  density,
  body: [
    fillBox(box(18, 160, 4, 111, 140), '#6b3f26') + fillBox(box(8, 156, 2, 116, 142), '#e2ac70'),
    radial(120, 120, 120, 120, [
      { at: 0, color: `${light}cc` },
      { at: 0.45, color: `${light}55` },
      { at: 1, color: `${light}00` },
    ]),
    '<circle cx="120" cy="125" r="64" fill-opacity=".25"/><circle cx="120" cy="120" r="64" fill="#6b3f26"/><circle cx="120" cy="120" r="60" fill="#ffe27a"/>',
    fillBox(box(106, 106, 53, 67, 67), fill),
    stroke(d, '#fff', 15),
  ].join(''),
});

/** A board in a frame of lamps, for a question. Its middle can be higher. */
const marquee: Picture = {
  width: 620,
  height: 240,
  density,
  body: [
    fillBox(box(620, 232, 30, 0, 8), '#1d2440', 'fill-opacity=".3"'),
    fillBox(box(620, 232, 30), '#6b3f26'),
    fillBox(box(612, 224, 26, 4, 4), ['#ffe27a', '#f0962a']),
    fillBox(box(572, 184, 12, 24, 24), '#6b3f26'),
    fillBox(box(566, 178, 10, 27, 27), '#fdf1d8'),
    ...Array.from({ length: 15 }, (_, i) => bulb(40 + i * 38.6, 14, 7) + bulb(40 + i * 38.6, 218, 7)),
    ...Array.from({ length: 4 }, (_, i) => bulb(14, 52 + i * 43, 7) + bulb(606, 52 + i * 43, 7)),
  ].join(''),
};

// Under the feet, and behind them

/** Under a hero who is to be found at once. */
const place = (color: string, edge: string): Picture => ({
  width: 136,
  height: 50,
  body: `<ellipse cx="68" cy="25" rx="65" ry="22" fill="${color}" fill-opacity=".55"/><ellipse cx="68" cy="25" rx="65" ry="22" fill="none" stroke="${edge}" stroke-width="4"/>`,
});

/** Runs along a lit road. */
const chevron: Picture = {
  width: 14,
  height: 20,
  body: stroke('M4 4L10 10L4 16', '#fff', 5),
};

/** Around islands. */
const sea: Picture = {
  width: WIDTH,
  height: HEIGHT,
  density: 0.8,
  slice: [0, HEIGHT - 16, 0, 8],
  body: [
    fillBox(box(WIDTH, HEIGHT), ['#5cc0f2', '#3b93dc']),
    ...(
      [
        [22, 70],
        [600, 130],
        [300, 260],
        [12, 420],
        [668, 480],
        [330, 640],
        [80, 760],
        [620, 860],
        [260, 980],
        [520, 1120],
        [60, 1180],
      ] as const
    ).map(([x, y]) => stroke(`M${x} ${y}q9 -9 18 0t18 0`, '#a9e2ff', 4)),
  ].join(''),
};

/** A ring with a knob in it, which the finger draws aside. */
const stick: Picture = {
  width: 260,
  height: 260,
  density: 1,
  body: '<circle cx="130" cy="130" r="124" fill="#141c33" fill-opacity=".28"/><circle cx="130" cy="130" r="124" fill="none" stroke="#fff" stroke-opacity=".7" stroke-width="6"/><path d="M130 22L144 40H116ZM130 238L144 220H116ZM22 130L40 116V144ZM238 130L220 116V144Z" fill="#fff" fill-opacity=".7"/>',
};

/**
 * A picture apart from its ring, so that it can be moved over it. The 4 units of extra height make
 * room for its shadow.
 */
const stickKnob: Picture = {
  width: 104,
  height: 108,
  density: 1.5,
  body: '<circle cx="52" cy="56" r="50" fill-opacity=".25"/><circle cx="52" cy="52" r="50" fill="#fff"/><circle cx="52" cy="52" r="44" fill="#dfe8f8"/><circle cx="52" cy="46" r="38" fill="#fff"/>',
};

/**
 * The tinted circles lie lower than the white ones and end together at y 35, which gives the cloud
 * a level, shaded underside.
 */
const puff: Picture = {
  width: 76,
  height: 36,
  density: 1.5,
  body: '<g fill="#e6d3de"><circle cx="14" cy="24" r="11"/><circle cx="32" cy="22" r="13"/><circle cx="50" cy="26" r="9"/></g><g fill="#fff"><circle cx="12" cy="20" r="11"/><circle cx="30" cy="16" r="13"/><circle cx="50" cy="22" r="8.5"/><circle cx="66" cy="18" r="4.5"/></g>',
};

/** The grounds as a small map for a corner of the screen. */
const miniGrounds: Picture = {
  width: 96,
  height: 96,
  density: 2,
  body: [
    '<circle cx="48" cy="48" r="47" fill="#3b2a1a"/><circle cx="48" cy="48" r="44" fill="#fff"/>',
    '<circle cx="48" cy="48" r="38" fill="#8fd073"/>',
    stroke('M48 20V48M24 34L48 50L72 34M22 62L48 50L74 62M12 50H84', SAND, 6),
    '<ellipse cx="48" cy="51" rx="14" ry="9" fill="#f7e6c0" stroke="#cfae6c" stroke-width="2"/>',
  ].join(''),
};

/**
 * The keys are the names by which the pictures are found, so renaming one breaks whoever asks for
 * it. The four craters have the same cracks, because the course of these depends on counters and
 * not on colours.
 */
export const land: Record<string, Picture> = {
  grounds,
  grounds_side: groundsSide,
  crater: crater({
    ground: ['#7b68c4', '#6f5cb8', '#6350ab'],
    edge: '#47378c',
    floor: ['#b09cf0', '#c6b5fa'],
    cracks: ['#7a4f86', '#ff8a3c', '#ffd76e'],
  }),
  crater_moss: crater({
    ground: ['#6aa860', '#5f9c57', '#548f4e'],
    edge: '#2c5a36',
    floor: ['#a5d98c', '#bfe9a4'],
    cracks: ['#5c7a3a', '#e8c23c', '#fff3a0'],
  }),
  crater_ice: crater({
    ground: ['#7aaee6', '#6c9fdb', '#5f90ce'],
    edge: '#2f5594',
    floor: ['#b9dcfa', '#d6edff'],
    cracks: ['#5a86c4', '#45c4ff', '#eafcff'],
  }),
  crater_fire: crater({
    ground: ['#a45a48', '#94503f', '#844636'],
    edge: '#471f1e',
    floor: ['#dc9c78', '#edb48e'],
    cracks: ['#7c3222', '#ff5a28', '#ffd95e'],
  }),
  show,
  halves,
  post_yes: post(['#8fe07a', '#45b14a'], '#c6ffae', 'M93 122L112 142L148 100'),
  post_no: post(['#ff8b7a', '#e8503f'], '#ffc9bd', 'M99 99L141 141M141 99L99 141'),
  marquee,
  sea,
  chevron,
  own_place: place('#5db4ff', '#fff'),
  /** Takes the colour of whose troop stands there. */
  troop_place: place('#fff', '#fff'),
  owner_place: place('#ffe28a', '#fff6c8'),
  stick,
  stick_knob: stickKnob,
  puff,
  mini_grounds: miniGrounds,
  here: {
    width: 24,
    height: 24,
    density: 2,
    body: '<circle cx="12" cy="12" r="11" fill="#3b2a1a"/><circle cx="12" cy="12" r="8" fill="#2f8fe8"/><circle cx="12" cy="12" r="3.5" fill="#fff"/>',
  },
};
