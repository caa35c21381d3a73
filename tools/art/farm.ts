/*
 * Draws the farm as SVG markup in `Picture` records: houses, mill sails, beds of earth, crops,
 * sacks, plates and the yard behind them. Single pictures are constants, while `bed`, `crop`,
 * `plate` and `sack` are functions that the closing record calls once for each variant. Within a
 * body the order of the pieces is the order of painting, so what comes later covers what came
 * before. All of it is computed while the module loads, and an icon name that `emojiAt` can't find
 * therefore stops the import with an error. Only the record `farm` leaves this module; kit.ts puts
 * its keys under `scene/`.
 */
import { gradients } from '#ui/theme';
import { OUTLINE, shadow, stands } from './buildings';
import { disc, pill, plusSign } from './forms';
import { emojiAt } from './icon-sets';
import { cloud, tuft } from './land';
import type { Picture } from './picture';
import { fillBox, inset, path, radial, stroke } from './shapes';

/** The manor: its houses, its field and what grows there. */

const edge = `stroke="${OUTLINE}" stroke-width="7" stroke-linejoin="round"`;
/**
 * For doors and sails: 5 units against the 7 of `edge`. Half of a stroke falls inside its shape,
 * so the full width would eat up small parts.
 */
const thin = `stroke="${OUTLINE}" stroke-width="5" stroke-linejoin="round"`;

/**
 * The foot is at y 0 and heights are negative. The same glass contour is drawn twice: first filled
 * and outlined, then, after the plants, in white at 22 %, which puts them behind the pane. Drawn
 * earlier, that second pane would leave them standing in front of the glass.
 */
const greenhouse = stands(
  { half: 92, above: 142, below: 22 },
  [
    shadow(84),
    path('M-68 0V-66Q-64 -128 0 -132Q64 -128 68 -66V0Z', '#c8f3ff', edge),
    emojiAt('potted-plant', -64, -56, 52),
    emojiAt('tulip', -26, -59, 54),
    emojiAt('sunflower', 12, -60, 56),
    path('M-68 0V-66Q-64 -128 0 -132Q64 -128 68 -66V0Z', '#fff', 'fill-opacity=".22"'),
    path('M-56 -70Q-48 -108 -18 -118L-44 -40L-58 -36Z', '#fff', 'fill-opacity=".55"'),
    stroke('M-66 -66H66M-22 -128V0M22 -128V0', '#fff4dc', 6),
    stroke('M-65 -3V-66Q-61 -125 0 -129Q61 -125 65 -66V-3', '#fff4dc', 5),
    `<rect x="-78" y="-9" width="156" height="13" rx="5" fill="#c98a52" stroke="${OUTLINE}" stroke-width="5"/>`,
  ].join(''),
);

/** Its sails turn: their middle lies 130 units above the foot. */
const mill = stands(
  { half: 74, above: 176, below: 18 },
  [
    shadow(66),
    path('M-42 0L-28 -122H28L42 0Z', '#ffeccb', edge),
    path('M10 0V-122H28L42 0Z', '#f0d09c'),
    path('M-38 -118Q-30 -160 0 -166Q30 -160 38 -118Z', '#4f9fe6', edge),
    path('M10 -121Q14 -152 5 -163Q29 -156 34 -121Z', '#3583cc'),
    path('M-16 0V-34A16 16 0 0 1 16 -34V0Z', '#a5623c', thin),
    `<circle cy="-74" r="10" fill="#8fd0ff" stroke="${OUTLINE}" stroke-width="4"/>`,
  ].join(''),
);

/**
 * One blade, pointing up from a hub at 0 0. It has to be drawn about that point, because
 * `millSails` makes the other three by turning it there.
 */
const sail = [
  stroke('M0 0V-90', OUTLINE, 9),
  path('M3 -24L26 -28V-88H3Z', '#fffaf0', thin),
  stroke('M5 -45H24M5 -66H24', '#e2c493', 3.5),
].join('');

/**
 * The hub sits in the exact middle, so the picture can turn about its centre without wobbling. The
 * farthest corner of the cloth, 26 across and 88 up, is about 92 units from the hub, 94 with its
 * outline; that stays within the 100 to each side at every angle.
 */
const millSails: Picture = {
  width: 200,
  height: 200,
  density: 1.5,
  body: `<g transform="translate(100 100)">${[0, 90, 180, 270]
    .map(angle => `<g transform="rotate(${angle})">${sail}</g>`)
    .join('')}<circle r="12" fill="#f7a823" stroke="${OUTLINE}" stroke-width="5"/></g>`,
};

/**
 * An open line, stroked twice by `barn`: 19 wide in the dark colour, then 11 in brown, which
 * leaves 4 units of outline along both sides.
 */
const BARN_ROOF = 'M-76 -82L-54 -126L0 -156L54 -126L76 -82';

const barn = stands(
  { half: 92, above: 172, below: 22 },
  [
    shadow(84),
    path('M-66 0V-86L-48 -122L0 -148L48 -122L66 -86V0Z', '#e8584a', edge),
    path('M12 0V-142L48 -122L66 -86V0Z', '#cc4035'),
    stroke(BARN_ROOF, OUTLINE, 19),
    stroke(BARN_ROOF, '#a5624a', 11),
    `<rect x="-17" y="-124" width="34" height="30" rx="15" fill="${OUTLINE}"/><rect x="-12" y="-119" width="24" height="22" rx="11" fill="#ffe08a"/>`,
    '<rect x="-35" y="-66" width="70" height="66" rx="6" fill="#fff4dc"/><rect x="-28" y="-59" width="56" height="59" rx="3" fill="#b53328"/>',
    stroke('M-25 -56L25 -3M25 -56L-25 -3', '#fff4dc', 7),
    stroke('M0 -59V0', '#fff4dc', 6),
  ].join(''),
);

/**
 * The boards end at x 52 and 60 on either side, so the middle stays open for the house. With its
 * stroke of 12 the drawing reaches at most 98 + 6 = 104, inside the `half` of 106.
 */
const POLES = 'M-86 6V-132M86 6V-132M-98 -54H-60M98 -54H60M-98 -108H-52M98 -108H52';

/** Stands around a house that grows. */
const scaffold = stands(
  { half: 106, above: 142, below: 14 },
  stroke(POLES, OUTLINE, 12) + stroke(POLES, '#f1c58c', 5.5),
);

/** A bed of earth in a wooden frame; its slant leads the eye to the horizon. */
function bed(lean: number): Picture {
  // Only the far edge follows `lean`, by 13 % of it; the near edge stays at 92 to either side. A
  // lean of 100 puts the far edge at -75 to 101, and -100 puts it at -101 to 75.
  const [left, right, half] = [-88 + lean * 0.13, 88 + lean * 0.13, 92];
  // `dy` moves the whole outline down and keeps its shape, so shadow, front, rim and earth all fit
  // each other.
  const frame = (dy: number) => `M${left} ${dy}H${right}L${half} ${114 + dy}H${-half}Z`;
  // Filled and stroked in one colour, so the line thickens the shape outwards. A board of 25 over
  // one of 36 leaves 5.5 units of dark outline.
  const board = (dy: number, color: string, width: number, more = '') =>
    path(frame(dy), color, `stroke="${color}" stroke-width="${width}" stroke-linejoin="round" ${more}`);
  // `share` says how far the furrow lies between the far edge (0) and the near one (1). Nothing
  // derives it from `y`, so whoever moves a furrow has to change both.
  const furrow = (y: number, share: number) => {
    // With no lean and a share of 0.2 the left side is at -88 - 0.8 = -88.8, and 14 units of
    // margin make it start at -74.8.
    const [from, to] = [left + (-half - left) * share + 14, right + (half - right) * share - 14];
    return stroke(`M${from} ${y + 7}H${to}`, '#6f3f24', 15) + stroke(`M${from} ${y}H${to}`, '#bd8152', 9);
  };
  // The 24 units above the far edge hold the upper half of its stroke, which is 18. The list goes
  // from the ground up: shadow, front, rim, and the earth last, as it must cover the filled middle
  // of the boards.
  return {
    width: 236,
    height: 176,
    density: 1.5,
    body: `<g transform="translate(118 24)">${[
      board(28, '#2f6a26', 32, 'opacity=".4"'),
      board(15, OUTLINE, 36),
      board(13, '#b87a42', 25),
      board(0, OUTLINE, 36),
      board(0, '#e8b274', 25),
      path(frame(4), '#6f3f24'),
      path(frame(6), ['#a76b3d', '#8a5330']),
      furrow(26, 0.2),
      furrow(93, 0.85),
    ].join('')}</g>`,
  };
}

/** Ground on which nothing has been laid out yet. */
const plotFree: Picture = {
  width: 236,
  height: 176,
  density: 1.2,
  body: [
    path('M26 14H210Q218 14 220 24L230 146Q230 160 216 160H20Q6 160 6 146L16 24Q18 14 26 14Z', '#5fae4c'),
    path(
      'M28 18H208Q214 18 216 26L226 144Q226 156 214 156H22Q10 156 10 144L20 26Q22 18 28 18Z',
      '#8fd070',
      'fill-opacity=".8"',
    ),
    tuft(44, 62, 0.9),
    tuft(196, 56, 0.9),
    tuft(60, 140, 0.9),
    tuft(188, 144, 0.9),
  ].join(''),
};

/** Plants on the two furrows of a bed, each over its small shadow. */
function crop(name: string, size: number, perRow: number): Picture {
  // The y of the plants' feet and half the width of the row. The far row comes first and is
  // narrower; the near one is painted over it.
  const rows = [
    [64, 58],
    [130, 66],
  ] as const;
  const plants = rows.flatMap(([foot, half]) =>
    Array.from({ length: perRow }, (_, i) => {
      // Spreads the row evenly from 100 - half to 100 + half: three plants with a half of 58 stand
      // at 42, 100 and 158. `perRow` must be at least 2, as 1 would divide zero by zero and put
      // NaN into the markup.
      const x = 100 + half * ((2 * i) / (perRow - 1) - 1);
      // Icons are placed by their upper left corner, so half the size is taken off x and the whole
      // size off the foot. The shadow goes first to lie under its plant.
      return `<ellipse cx="${x}" cy="${foot - 2}" rx="${size * 0.28}" ry="${size * 0.09}" fill="#3a1f10" fill-opacity=".4"/>${emojiAt(name, x - size / 2, foot - size, size)}`;
    }),
  );
  return { width: 200, height: 136, density: 1.6, body: plants.join('') };
}

/** What stands on the edge of a bed: its text lies over it. */
const plate = (fill: readonly [string, string]) =>
  pill(40, body => fillBox(body, OUTLINE) + fillBox(inset(body, 4), [...fill]));

/** Of manure, with a sign on it. */
function sack(cloth: readonly [string, string], label: string, sign: string): Picture {
  // The outlines are no strokes: each dark shape is followed by a slightly smaller one in cloth.
  // The sign, 24 wide at 24 32, has its middle at 36 44, the centre of the label.
  return {
    width: 72,
    height: 72,
    body: [
      path('M14 18Q4 42 12 62Q14 69 24 69H48Q58 69 60 62Q68 42 58 18Z', OUTLINE),
      path('M17 20Q9 42 16 60Q18 65 25 65H47Q54 65 56 60Q63 42 55 20Z', cloth),
      path('M14 6Q22 12 28 5Q36 11 44 5Q50 12 58 6L55 20H17Z', OUTLINE),
      path('M18 11Q24 14 29 10Q36 15 43 10Q48 14 54 11L52 17H20Z', cloth[0]),
      path('M15 17H57V23H15Z', '#8a5330'),
      `<circle cx="36" cy="44" r="15" fill="${label}"/>`,
      emojiAt(sign, 24, 32, 24),
    ].join(''),
  };
}

/** Down to where the dark ground with the buttons begins. */
const MEADOW = 904;
/** Begins below the title bar. */
const BAR = 96;

/** Sky, hills and a yard with the houses on it; below lies the field. */
const yard: Picture = {
  width: 750,
  height: MEADOW,
  density: 1,
  slice: [0, MEADOW - 30, 0, 8],
  body: `<g transform="translate(0 -${BAR})">${[
    path('M0 0H750V480H0Z', ['#58b6f4', '#fff1cb']),
    radial(506, 236, 230, 210, [
      { at: 0, color: '#fffbe0f2' },
      { at: 0.4, color: '#fffbe055' },
      { at: 1, color: '#fffbe000' },
    ]),
    '<circle cx="506" cy="236" r="32" fill="#fff8d0"/>',
    cloud(176, 226, 0.95) + cloud(566, 262, 0.7) + cloud(-40, 272, 1.15) + cloud(684, 250, 1.1),
    path('M0 380Q90 326 190 360T390 346T590 358T750 334V480H0Z', '#9fd6a0'),
    path('M0 404Q120 360 260 392T520 386T750 380V490H0Z', '#8fd07a'),
    ...(
      [
        ['deciduous-tree', 8, 84],
        ['deciduous-tree', 236, 66],
        ['evergreen-tree', 284, 46],
        ['evergreen-tree', 474, 48],
        ['deciduous-tree', 516, 62],
        ['deciduous-tree', 746, 92],
      ] as const
    ).map(([name, x, size]) => emojiAt(name, x - size / 2, 412 - size, size)),
    path(`M0 412Q180 392 375 404T750 408V${MEADOW + BAR}H0Z`, ['#addf7c', '#69ba54']),
    path('M28 470Q44 436 140 434H612Q706 436 722 472Q650 494 375 494T28 470Z', '#f0dca6'),
    ...(
      [
        [30, 700],
        [730, 706],
        [256, 936],
        [506, 940],
        [648, 944],
        [38, 952],
      ] as const
    ).map(([x, y]) => tuft(x, y, 1)),
  ].join('')}</g>`,
};

/**
 * `plate_fill` is 32 high because a plate of 40 loses 4 units to its outline at the top and at the
 * bottom. Renaming a key here renames the picture for whoever asks for `scene/` and that key.
 */
export const farm: Record<string, Picture> = {
  greenhouse,
  mill,
  mill_sails: millSails,
  barn,
  scaffold,
  bed_left: bed(100),
  bed: bed(0),
  bed_right: bed(-100),
  plot_free: plotFree,
  young_rice: crop('seedling', 40, 4),
  young_corn: crop('herb', 50, 3),
  young_sunflower: crop('shamrock', 42, 3),
  crop_rice: crop('sheaf-of-rice', 82, 3),
  crop_corn: crop('ear-of-corn', 66, 3),
  crop_sunflower: crop('sunflower', 72, 3),
  sow: disc(72, gradients.green, plusSign(72)),
  plate_gold: plate(['#fff6d0', '#ffdb78']),
  plate_green: plate(['#86dd72', '#3fa648']),
  plate_red: plate(['#ff8b7a', '#e8503f']),
  plate_dark: plate(['#2b3a6b', '#1f2c56']),
  plate_fill: pill(32, body => fillBox(body, ['#86dd72', '#3fa648'])),
  sack_green: sack(['#e8cfa0', '#c8a46c'], '#dff5d0', 'herb'),
  sack_gold: sack(['#ffe7a8', '#f0b650'], '#fff6cf', 'sun'),
  farm: yard,
};
